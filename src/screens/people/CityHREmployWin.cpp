#include "screens/people/CityHREmployWin.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

using namespace stage;

static const WindowEntry<CityHREmployWin, CityId> entry("CityHREmployWin");

CityHREmployWin::CityHREmployWin(CityId city) : OrderForm("CityHREmployWin"), order{city} {
    auto& list = part<SortedList>("mList");
    list.setColumns<Hero>({heroNameColumn(),
                           {"意愿", 140,
                            [this](const Hero& hero) {
                                const City* place = getCity(order.city);
                                const Hero* adviser = getHero(order.adviser);
                                if (!place || !adviser) return Cell("－", 0);
                                const auto mood = EmployOrder::mood(*place, hero, *adviser);
                                Cell cell(EmployOrder::name(mood),
                                          -EmployOrder::reluctance(*place, hero, *adviser));
                                cell.color = mood == EmployOrder::Willing     ? "jade"
                                             : mood == EmployOrder::Unwilling ? "seal"
                                                                              : "";
                                return cell;
                            }},
                           heroColumn("能力", 120),
                           heroColumn("统帅", 120),
                           heroColumn("武艺", 120),
                           heroColumn("智谋", 120),
                           heroColumn("学识", 120),
                           heroColumn("身份", 140),
                           {"所在", 160, [](const Hero& hero) {
                                const City* seat = hero.getPosition();
                                return Cell(seat ? seat->Name : "");
                            }}});
    list.sortBy(1);
    list.most = 1;
    list.empty = "我方境内目前没有在野之士，也没有俘虏。";
    list.onChoice = [this, &list] {
        const auto chosen = list.chosen<Hero>();
        order.person = chosen.empty() ? HeroId() : chosen.front()->HeroID;
        if (!chosen.empty()) order.adviser = EmployOrder::bestAdviser(*getCity(order.city), chosen.front());
        refresh();
    };
    part<OfficerSlot>("mHero").choose = [this] {
        pickHeroes(
            {.city = order.city, .source = 1, .set = 12, .chosen = {order.adviser}, .title = "选择说客"},
            whileOpen([this](std::vector<HeroId> chosen) {
                order.adviser = chosen.empty() ? HeroId() : chosen.front();
                refresh();
            }));
    };
    chooseBest();
}

/// The one who would come most gladly, and who could bring him.
void CityHREmployWin::chooseBest() {
    const City* place = getCity(order.city);
    if (!place) return;
    order.person.clear();
    order.adviser = EmployOrder::bestAdviser(*place);
    const Hero* adviser = getHero(order.adviser);
    if (!adviser) return;
    double least = 0;
    for (const Hero* person : EmployOrder::offered(*place)) {
        const double value = EmployOrder::reluctance(*place, *person, *adviser);
        if (!order.person || value < least) least = value, order.person = person->HeroID;
    }
    if (const Hero* person = getHero(order.person)) order.adviser = EmployOrder::bestAdviser(*place, person);
}

void CityHREmployWin::show() {
    const City* place = getCity(order.city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 录用人才");
    auto& list = part<SortedList>("mList");
    list.setRows(EmployOrder::offered(*place));
    list.setChosen<Hero>({getHero(order.person)});
    part<OfficerSlot>("mHero").set(order.adviser ? std::vector{order.adviser} : std::vector<HeroId>());
}

std::string CityHREmployWin::advice() const {
    const Hero &person = *getHero(order.person), &adviser = *getHero(order.adviser);
    switch (EmployOrder::mood(*getCity(order.city), person, adviser)) {
    case EmployOrder::Willing: return person.getFullName() + "早有投效之心，一请便来。";
    case EmployOrder::Wavering: return person.getFullName() + "尚在犹豫，成否难料。";
    default: return person.getFullName() + "眼下无意出仕；常去走动，或能渐渐回心转意。";
    }
}

void CityHREmployWin::carryOut() {
    const HeroId person = order.person;
    const auto answer = order.carryOut();
    chooseBest();
    windows::refresh();
    showAlert(answer.words, getHero(person), whileOpen([this] { refresh(); }));
}
