#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/influence/Mutiny.h"
#include "model/orders/EmployOrder.h"

/// "录用人才": an official talks to free persons and prisoners.
struct CityHREmployWin : FormOf<EmployOrder> {
    explicit CityHREmployWin(CityId city);
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;
};
template <>
const bool entered<CityHREmployWin> = enterWindow<CityHREmployWin, CityId>({"录用人才",
                                                                            EmployOrder::refusalAt});

CityHREmployWin::CityHREmployWin(CityId id) : FormOf("CityHREmployWin", id) {
    auto& list = part<SortedList>("mList");
    list.setColumns<Hero>({heroNameColumn(),
                           {"忠诚", 120,
                            [this](const Hero& hero) {
                                const City* place = getCity(city);
                                Cell cell(place ? EmployOrder::loyalty(*place, hero) : 0);
                                if (*cell.order < Hero::LOYAL) cell.color = "seal";
                                return cell;
                            },
                            nullptr, true},
                           {"意愿", 140,
                            [this](const Hero& hero) {
                                const City* place = getCity(city);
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
    list.sortBy(2);
    list.empty = "我方境内目前没有在野之士，也没有俘虏。";
    officer(
        "mList", order.person, [this] { return EmployOrder::offered(*getCity(city)); },
        [this] {
            if (const Hero* person = getHero(order.person))
                order.adviser = EmployOrder::bestAdviser(*getCity(city), person);
        });
    officer("mHero", order.adviser, {.title = "选择说客"});
}

/// Red, and Enter's, only for who comes at once; anybody else the player asks by his own hand.
void CityHREmployWin::show() {
    const Hero *person = getHero(order.person), *adviser = getHero(order.adviser);
    const bool mayRefuse =
        person && adviser && EmployOrder::mood(*getCity(city), *person, *adviser) != EmployOrder::Willing;
    part<stage::Button>("mConfirm").setStyle(mayRefuse ? "" : "primary");
}

std::string CityHREmployWin::advice() const {
    const Hero &person = *getHero(order.person), &adviser = *getHero(order.adviser);
    const City& place = *getCity(order.city);
    const int loyalty = EmployOrder::loyalty(place, person);
    const Hero* head = EmployOrder::callOf(place, person);
    const Hero* ruler = place.getInfluence() ? place.getInfluence()->Leader() : nullptr;
    const bool mayRise = ruler && daresMutiny(*ruler, person, place);
    const std::string doubt = head ? "其族长" + head->getFullName() + "在世，月底必应召而去。"
                              : loyalty >= Hero::LOYAL
                                  ? ""
                                  : "只是与主公性情不合，来后忠诚仅" + std::to_string(loyalty) +
                                        "，若不笼络，恐难久留" +
                                        (mayRise ? "，甚至据" + place.Name + "自立。" : "。");
    switch (EmployOrder::mood(place, person, adviser)) {
    case EmployOrder::Willing:
        return person.getFullName() + "早有投效之心，一请便来。" + doubt +
               (head ? "" : heirAfterAppointing(*place.getInfluence(), person, {}));
    case EmployOrder::Wavering: return person.getFullName() + "尚在犹豫，成否难料。" + doubt;
    default: return person.getFullName() + "眼下无意出仕；常去走动，或能渐渐回心转意。" + (head ? doubt : "");
    }
}

/// The window stays for the next one.
void CityHREmployWin::answer(const std::string& words) {
    const Hero* person = getHero(order.person);
    order = EmployOrder::proposal(*getCity(city));
    windows::refresh();
    showAlert(words, person, whileOpen([this] { refresh(); }));
}
