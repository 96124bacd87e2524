#include "screens/people/CityHRMoveHeroWin.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <algorithm>
#include <tuple>

using namespace stage;

static const WindowEntry<CityHRMoveHeroWin, CityId> entry("CityHRMoveHeroWin");

CityHRMoveHeroWin::CityHRMoveHeroWin(CityId city) : OrderForm("CityHRMoveHeroWin"), order{city, {}, {}} {
    auto& list = part<SortedList>("mList");
    list.setColumns<Hero>(
        {heroNameColumn(),
         heroColumn("能力"),
         heroColumn("统帅"),
         heroColumn("武艺"),
         heroColumn("智谋"),
         heroColumn("学识"),
         {"现职", 170, [](const Hero& hero) {
              return Cell(hero.isInfluenceLeader() ? "君主" : hero.isCityLeader() ? "太守" : "");
          }}});
    list.sortBy(1);
    list.most = 1000;
    list.empty = "此地没有可以派遣的官员。";
    list.onChoice = [this, &list] {
        order.officers.clear();
        for (const Hero* hero : list.chosen<Hero>()) order.officers.push_back(hero->HeroID);
        refresh();
    };
    onClick("mTarget", [this] {
        pickCities({.city = order.from, .source = 1, .chosen = {order.to}},
                   whileOpen([this](std::vector<CityId> chosen) {
                       if (!chosen.empty()) order.to = chosen.front();
                       refresh();
                   }));
    });
    // A city without a governor needs somebody most, then the one with the fewest officials.
    if (const City* here = getCity(city))
        for (const City* place : citiesOffered(1, *here)) {
            const City* best = getCity(order.to);
            auto need = [](const City* one) {
                const bool city = one->isMatchCityLook(PlaceKind::AnyCity);
                return std::tuple(city && !one->Leader(), city, -int(one->getCityOffical().size()),
                                  one->People);
            };
            if (!best || need(place) > need(best)) order.to = place->CityID;
        }
    // And the best who has no post here could go there.
    const Hero* best = nullptr;
    if (const City* here = getCity(city); here && getCity(order.to) && !getCity(order.to)->Leader())
        for (const Hero* hero : TransferOrder::offered(*here))
            if (hero->isOffical() && hero->IdentityID != "I6" && !hero->isCityLeader() &&
                (!best || hero->getHeroTotal() > best->getHeroTotal()))
                best = hero;
    if (best) order.officers = {best->HeroID};
}

void CityHRMoveHeroWin::show() {
    const City *here = getCity(order.from), *there = getCity(order.to);
    if (!here) return close();
    setText("mPanel", here->Name + " · 派遣人才");
    auto& list = part<SortedList>("mList");
    list.setRows(TransferOrder::offered(*here));
    std::vector<Hero*> chosen;
    for (HeroId id : order.officers) chosen.push_back(getHero(id));
    list.setChosen(chosen);
    setText("mTarget", there ? there->Name : "选择据点");
    setText("txtTarget", !there            ? ""
                         : there->Leader() ? "太守" + there->Leader()->getFullName()
                                           : "尚无太守");
}

std::string CityHRMoveHeroWin::advice() const {
    std::string text = std::to_string(order.officers.size()) + "人前往" + getCity(order.to)->Name + "，约" +
                       std::to_string(order.days()) + "日抵达。";
    for (HeroId id : order.officers)
        if (id == getCity(order.from)->LeaderID) text += getHero(id)->getFullName() + "将卸任太守。";
    return text;
}

void CityHRMoveHeroWin::carryOut() {
    const Hero* first = getHero(order.officers.front());
    const std::string words = order.carryOut();
    finish(words, first);
}
