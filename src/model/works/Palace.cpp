#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/works/WorkActions.h"
#include "model/works/WorkNeeds.h"

static constexpr int RESERVES = 40000;

static bool payForTenDays(Influence& power, const City& place, int days) {
    static const WorkPrice price{0, {{"青砖", 5000}, {"粘土", 3000}, {"木材", 10000}}};
    if (place.NormalSoldier < RESERVES || !lackingFor(price, place, power).empty()) return false;
    payFor(price, power, nullptr);
    announce(news::CapitalGrows,
             "修建宫殿，每旬消耗青砖五千、粘土三千、木材一万。预计" + std::to_string((days + 29) / 30) +
                 "月完工。",
             power.InfluenceID, place.CityID);
    return true;
}

bool Palace::onDay(Action& order) {
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const City* city = getCity(place);
    if (!power || !city || !city->isOfOurHouse()) return tellOfLoss(), false;
    Hero* host = getHero(emperor);
    if (!host || host->HealthyID == health::Dead) {
        notify(notice::PalaceBuilt, "天子已崩，" + city->Name + "修建皇宫的工程就此中止。");
        return false;
    }
    if (host->Position && host->Position != place) {
        notify(notice::PalaceBuilt, "天子已不在" + city->Name + "，修建皇宫的工程就此中止。");
        return false;
    }
    if (order.Days > 0 && --order.Days % 10 == 0 && !payForTenDays(*power, *city, order.Days))
        order.Days += 10;
    if (order.Days > 0) return true;
    if (Hero* ruler = power->Leader()) {
        host->AmbitionID = ambition::None;
        host->Friendly = product(ruler->Friendly, 0.8);
        host->dealData();
        ruler->setCredit(3000);
    }
    notify(notice::PalaceBuilt, "修建皇宫完成。");
    return false;
}
void Palace::tellOfLoss() const {
    const City* city = getCity(place);
    notify(notice::PalaceBuilt, (city ? city->Name : "") + "已不归我方管辖，修建皇宫的工程就此中止。");
}
void City::removeKingPalaceAction() {
    for (Action* order : running<Palace>())
        if (const auto palace = contentOf<Palace>(*order); palace.place == CityID) {
            palace.tellOfLoss();
            order->deleteAction();
        }
}
std::string Palace::line() const {
    const City* city = getCity(place);
    return city && getHero(emperor) ? city->Name + "修建皇宫。" : "";
}
template <> const bool runs<Palace> = enterKind<Palace>();
