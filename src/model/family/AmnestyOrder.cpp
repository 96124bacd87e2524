#include "model/family/AmnestyOrder.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Dealings.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include <algorithm>

AmnestyOrder AmnestyOrder::proposal(const City& city) { return {city.CityID}; }

/// Men beyond `keep` become people, as many as the place has room for. Answers how many went and how many of
/// them are lost.
static std::pair<int, int> sendHome(int& men, int keep, int& people) {
    const int leaving = std::max(0, men - keep), room = std::max(0, City::MAX_PEOPLE - people);
    men -= leaving, people += std::min(leaving, room);
    return {leaving, std::max(0, leaving - room)};
}
static int garrisonOf(const City& place) {
    return place.isMatchCityLook(PlaceKind::SettledPlace) ? 10000
           : place.isMatchCityLook(PlaceKind::Mine)       ? 500
                                                          : 3000;
}

/// Measure after measure over the whole realm. What isn't ordered is only reckoned, and later ones don't see
/// it.
AmnestyOrder::Effects AmnestyOrder::run(bool inEarnest) const {
    Effects all;
    const City* seat = getCity(city);
    Influence* power = seat ? seat->getInfluence() : nullptr;
    if (!power) return all;
    double people = 0;
    std::vector<std::pair<City*, int>> places; // and how many live there after the first two measures
    for (City* place : power->getCityList()) {
        int inhabitants = place->People, reserves = place->NormalSoldier, garrison = place->ArmyCount;
        auto measure = [&](int ordered, int& men, int keep, int& leaving, int& lost) {
            int left = men, grown = inhabitants;
            const auto [gone, surplus] = sendHome(left, keep, grown);
            leaving += gone, lost += surplus;
            if (ordered) men = left, inhabitants = grown;
        };
        measure(dismissReserves, reserves, 0, all.reserves, all.lostReserves);
        measure(cutGarrisons, garrison, garrisonOf(*place), all.garrisons, all.lostGarrisons);
        people += inhabitants;
        places.push_back({place, inhabitants});
        if (!inEarnest) continue;
        place->People = inhabitants, place->NormalSoldier = reserves, place->ArmyCount = garrison;
        place->dealData();
    }

    for (Hero* captive : power->getAllPrisoner()) {
        const Influence* home = captive->getInfluence();
        const bool homeless = !home || home->getCityList().empty();
        ++all.prisoners, all.homeless += homeless;
        if (!inEarnest || !freePrisoners) continue;
        if (homeless) {
            captive->IdentityID = identity::Free;
            captive->dealData();
            continue;
        }
        captive->Position = (staysTrue(*captive) ? shelterFor(*home, Guest::Ruler)
                                                 : shelterFor(*home, Guest::Captive, captive->getPosition()))
                                ->CityID;
        restore(*captive);
    }

    const double daily = power->UseFoodPerDay > 0 ? power->UseFoodPerDay : power->getUseFood();
    all.food = std::max(0, cut(power->Food - daily * 400));
    if (people <= 0) all.food = 0;
    if (all.food == 0) return all;
    all.growth = std::min(all.food / (10 * people), 0.3), all.relief = all.food / people > 3;
    if (!inEarnest || !openGranaries) return all;
    for (auto& [place, inhabitants] : places) {
        place->People = cut(inhabitants * (1 + all.growth));
        if (all.relief && place->isMatchCityLook(PlaceKind::RegularCity)) place->EventID = state::Relief;
        place->dealData();
    }
    power->setFood(-all.food);
    return all;
}
AmnestyOrder::Effects AmnestyOrder::effects() const { return run(false); }

std::string AmnestyOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerActed(*place); !why.empty()) return why;
    return dismissReserves || cutGarrisons || freePrisoners || openGranaries
               ? ""
               : "陛下，请选择大赦天下的执行内容。";
}

Outcome AmnestyOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& ruler = *rulerOf(*getCity(city));
    const Effects all = run(true);
    // Only granaries in which there is nothing to spare leave him the time for something else.
    if (dismissReserves || cutGarrisons || freePrisoners || all.food > 0) ruler.setHeroAction(true);
    std::string text = "宇内四海升平，国泰民安。" + ruler.getFullName() + "勅降恩命，大赦天下。";
    if (dismissReserves) text += "兹无战事，役员还乡。";
    if (cutGarrisons) text += "遣散雄师，馈赠田宅。";
    if (freePrisoners) text += "轻罪囚徒，一切释放。";
    if (openGranaries) text += "开仓济民，瑞泽天下。";
    notify(notice::Amnesty, text);
    hailAsKhagan(*ruler.getInfluence());
    return done();
}
