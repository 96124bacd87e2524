#include "model/family/Household.h"
#include "screens/family/PalaceForm.h"
#include "screens/family/PalaceLists.h"

/// "拜访会友": the ruler calls on somebody.
struct InfluenceLeaderVisitWin : PalaceForm<VisitOrder> {
    explicit InfluenceLeaderVisitWin(CityId city)
        : PalaceForm("InfluenceLeaderVisitWin", city, "InfluenceLeaderVisitResultWin") {
        officer("mHero", order.person);
        part<OfficerSlot>("mHero").choose = [this] {
            openWindow<CityAffairHeroInformationListWin>(order, whileOpen([this](HeroId chosen) {
                                                             order.person = chosen;
                                                             refresh();
                                                         }));
        };
    }
    std::string advice() const override {
        return "志向、性格、理义相投的人，一席话便会与陛下亲近；亲近的人更愿投效，也更忠诚。";
    }
};
template <>
const bool entered<InfluenceLeaderVisitWin> = enterWindow<InfluenceLeaderVisitWin, CityId>({"拜访会友",
                                                                                            rulerActed});
