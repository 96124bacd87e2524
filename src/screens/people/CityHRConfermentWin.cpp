#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesHero.h"
#include "data/rules/RulesInfluence.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include "model/orders/OfficeOrder.h"
#include "screens/people/HeroPages.h"

/// "封官加爵": first the official, then one of the free offices that he deserves.
struct CityHRConfermentWin : FormOf<ConfermentOrder> {
    explicit CityHRConfermentWin(CityId city);
    void show() override;
    std::string advice() const override;
};
template <> const bool entered<CityHRConfermentWin> = enterWindow<CityHRConfermentWin, CityId>({"封官加爵"});

struct OfficeLine {
    const OfficeRow* office;
    bool held = false; ///< by him, now
};

/// What an office adds to who holds it: "统帅+2 仁德".
static std::string gains(const OfficeRow& office) {
    std::string text;
    auto add = [&](const std::string& what) { text += (text.empty() ? "" : " ") + what; };
    for (auto& [name, gain] : {std::pair{"统帅", office.Control}, std::pair{"武艺", office.Power},
                               std::pair{"智谋", office.Intelligence}, std::pair{"学识", office.Knowledge},
                               std::pair{"忠诚", office.Honor}})
        if (gain) add(std::string(name) + "+" + std::to_string(gain));
    Hero bare; // who has nothing but the office
    addBonus(bare, office, 1);
    for (auto& [skill, level] : skillsOf(bare)) add(skill->Skill);
    return text;
}

CityHRConfermentWin::CityHRConfermentWin(CityId city) : FormOf("CityHRConfermentWin", city) {
    officer("mHero", order.official, HeroWish{});
    auto& slot = part<OfficerSlot>("mHero");
    slot.choose = [this, &slot] {
        const City* place = getCity(this->city);
        if (!place) return;
        chooseFrom<Hero>("选择人物", heroColumns(slot.figures), officialsOf(place->InfluenceID),
                         {getHero(order.official)}, 1, whileOpen([this](const std::vector<Hero*>& chosen) {
                             order.choose(chosen.empty() ? HeroId() : chosen.front()->HeroID);
                             refresh();
                         }));
    };
    auto& offices = part<SortedList>("mOffices");
    offices.setColumns<OfficeLine>(
        {{"官爵", 300,
          [this](const OfficeLine& line) {
              const Influence* power = getCity(this->city)->getInfluence();
              return Cell(line.office->Offical.of(power ? power->CultureID : CultureId()) +
                          (line.held ? "（现任）" : ""));
          }},
         {"类别", 110, [](const OfficeLine& line) { return Cell(line.office->Type == 1 ? "武" : "文"); }},
         {"可带兵力", 170, [](const OfficeLine& line) { return Cell(line.office->ArmyCount); }, nullptr,
          true},
         {"月俸", 130, [](const OfficeLine& line) { return Cell(line.office->Income); }, nullptr, true},
         {"加成", 0, [](const OfficeLine& line) { return Cell(gains(*line.office)); }}});
    offices.most = 1;
    offices.onChoice = [this, &offices] {
        const auto chosen = offices.chosen<OfficeLine>();
        order.office = chosen.empty() ? OfficeId() : chosen.front()->office->ID;
        refresh();
    };
}

void CityHRConfermentWin::show() {
    const Hero* hero = getHero(order.official);
    const auto all = hero ? ConfermentOrder::deserved(*hero) : std::vector<const OfficeRow*>();
    auto& offices = part<SortedList>("mOffices");
    std::vector<OfficeLine> lines;
    if (const OfficeRow* held = hero ? story().getOffical(hero->OfficalID) : nullptr)
        lines.push_back({held, true});
    for (const OfficeRow* office : all) lines.push_back({office});
    offices.setRows(lines);
    const auto chosen = std::ranges::find_if(
        lines, [this](const OfficeLine& line) { return line.office->ID == order.office; });
    offices.choose(chosen == lines.end() ? -1 : int(chosen - lines.begin()));
}

std::string CityHRConfermentWin::advice() const {
    const Hero& hero = *getHero(order.official);
    const std::string now = hero.getOffical();
    return hero.getFullName() + (now.empty() ? "尚无官爵，" : "现为" + now + "，受封后原职空出，") +
           "能带的兵、俸禄与能力随官爵而变，另得一份田宅。" +
           heirAfterAppointing(*hero.getInfluence(), hero, order.office);
}
