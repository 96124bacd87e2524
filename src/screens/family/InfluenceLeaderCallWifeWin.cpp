#include "model/family/EveningOrder.h"
#include "model/family/Household.h"
#include "screens/family/PalaceForm.h"

/// "传唤妃子": the ruler spends an evening with a consort.
struct InfluenceLeaderCallWifeWin : PalaceForm<EveningOrder> {
    explicit InfluenceLeaderCallWifeWin(CityId city)
        : PalaceForm("InfluenceLeaderCallWifeWin", city, "InfluenceLeaderCallWifeResultWin") {
        officer("mHero", order.consort, {.source = Offer::Consorts, .title = "选择妃子"});
    }
    std::string advice() const override { return "陛下与她共度一晚，或有所得，本旬不再行动。"; }
};
template <>
const bool entered<InfluenceLeaderCallWifeWin> =
    enterWindow<InfluenceLeaderCallWifeWin, CityId>({"传唤妃子", rulerTakesNoWife});
