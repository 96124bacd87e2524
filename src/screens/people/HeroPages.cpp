#include "screens/people/HeroPages.h"
#include "screens/people/Treasures.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesHero.h"
#include "kit/Figures.h"
#include "kit/Pickers.h"
#include "kit/Portrait.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Influence.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <algorithm>
#include <map>

using namespace stage;

namespace {

TextField& addText(Box& into, const std::string& text, const char* style = "text") {
    auto& field = into.add<Placed<TextField>>(text, Theme::current().text(style));
    field.multiline = true;
    field.stretchX = true;
    return field;
}

std::string orNone(const std::string& text) { return text.empty() ? "无" : text; }

} // namespace

void showHeroData(const Container& window, const Hero& hero) {
    const Influence* power = hero.getInfluence();
    const City* place = hero.getPosition();
    auto armies = story().getArmyJob(hero.HeroID);
    auto ability = [](const char* name, int value) {
        return Figure{name, std::to_string(value), "", true, double(value), Hero::MAX_HERO_PROPERTY};
    };
    showFigures(part<Box>(window, "mAbilities"),
                {ability("统帅", hero.Control), ability("武艺", hero.Power),
                 ability("智谋", hero.Intelligence), ability("学识", hero.Knowledge)});
    const std::string title = story().isHeroTitle(hero.Name3) ? " · " + hero.Name3 : "";
    Box& standing = part<Box>(window, "mStanding");
    if (hero.HealthyID == health::Dead)
        showFigures(standing, {{"身份", hero.getIdentity()}, {"功勋", doNumber(hero.Credit)}});
    else
        showFigures(standing, {{"势力", power ? power->InfluenceName : "在野"},
                               {"身份", hero.getIdentity() + title},
                               {"所在", place            ? place->Name
                                        : armies.empty() ? "途中"
                                                         : armies[0]->Name},
                               {"官职", orNone(hero.getOffical())},
                               {"忠诚", std::to_string(hero.Honor)},
                               {"功勋", doNumber(hero.Credit)},
                               {"带兵", doNumber(hero.getArmyCount())},
                               {"俸禄", doNumber(hero.getTotalIncome())}});
    showFigures(part<Box>(window, "mNature"), {{"性格", orNone(hero.getPersonality())},
                                               {"志向", orNone(hero.getAmbition())},
                                               {"理义", orNone(hero.getQuality())},
                                               {"天赋", orNone(hero.getGift())}});
}

std::vector<std::pair<const HeroSkillRow*, int>> skillsOf(const Hero& hero) {
#define NAMED(skill) {#skill, &HeroFields::skill},
    static const std::pair<const char*, int HeroFields::*> all[] = {SPECIAL_SKILLS(NAMED)};
#undef NAMED
    std::vector<std::pair<const HeroSkillRow*, int>> his;
    for (auto& [column, level] : all)
        if (auto* skill = hero.*level > 0 ? story().getHeroSkill(column) : nullptr)
            his.emplace_back(skill, hero.*level);
    return his;
}

namespace {

/// What his figure does for the army that he leads.
std::string usesOf(const HeroSoloRow& figure) {
    static constexpr std::pair<const char*, double HeroSoloRow::*> factors[] = {
        {"陆战", &HeroSoloRow::Attack},       {"水战", &HeroSoloRow::NavyAttack},
        {"攻城", &HeroSoloRow::CityAttack},   {"防御", &HeroSoloRow::Defense},
        {"士气", &HeroSoloRow::Morale},       {"复员", &HeroSoloRow::Recover},
        {"俘虏", &HeroSoloRow::CatchPrisoner}};
    std::vector<std::string> uses;
    for (auto& [name, factor] : factors)
        if (const int more = halfUp(100 * (figure.*factor - 1)); more)
            uses.push_back(name + std::string(more > 0 ? "+" : "") + std::to_string(more) + "%");
    if (figure.Chaos > 0) uses.push_back("不会混乱");
    if (figure.Excited > 0) uses.push_back("永久激昂");
    return uses.empty() ? "" : "任主帅则" + join(uses, "、") + "。";
}

/// Where a battle skill works, and with whom.
std::string usesOf(const ArmySkillRow& skill) {
    std::vector<std::string> where, troops;
    if (skill.Land > 0) where.push_back("陆战");
    if (skill.Water > 0) where.push_back("水战");
    if (skill.City > 0) where.push_back("攻城");
    for (ArmyStyleId id : skill.ArmyStyleID)
        if (auto* style = story().getArmyStyle(id)) troops.push_back(style->Style);
    return "兵法，用于" + join(where, "、") +
           (troops.empty() ? "" : "，队中须有" + join(troops, "、") + (troops.size() > 1 ? "之一" : "")) +
           "。";
}

} // namespace

void showHeroSkills(const Container& window, const Hero& hero) {
    static const std::pair<const char*, int HeroFields::*> arms[] = {
        {"步兵", &Hero::BuBing}, {"骑兵", &Hero::QiBing},   {"弓弩", &Hero::GongNu},
        {"骑射", &Hero::QiShe},  {"水兵", &Hero::ShuiBing}, {"攻城", &Hero::GongCheng},
        {"谋略", &Hero::MouLue}, {"工艺", &Hero::GongYi}};
    std::vector<Figure> figures;
    for (auto& [name, skill] : arms)
        figures.push_back({name, std::to_string(hero.*skill), "", true, double(hero.*skill), 10000});
    showFigures(part<Box>(window, "mTroops"), figures, 4);

    TextField& note = part<TextField>(window, "txtSkill");
    auto explain = [&note](Button& button, const std::string& text) {
        button.onClick([&note, text] { note.setText(text); });
    };
    Box& skills = part<Box>(window, "mSkills");
    skills.clear();
    if (auto* duel = story().getHeroSolo(hero.SoloID)) {
        explain(skills.add<Button>("★" + duel->Name, "choice"),
                duel->Name + "：" + duel->Introduction + usesOf(*duel));
        for (SkillId id : story().getHeroArmySkill(hero.SoloID))
            if (auto* skill = story().getArmySkill(id))
                explain(skills.add<Button>("★" + skill->Name, "choice"),
                        skill->Name + "：" + skill->Introduction + usesOf(*skill));
    }
    std::map<std::string, const ArmySkillRow*> battle; // he has them or not
    for (SkillId id : hero.getHeroSkill())
        if (auto* skill = story().getArmySkill(id)) battle[skill->Name] = skill;
    for (auto& [skill, level] : skillsOf(hero)) {
        const ArmySkillRow* fights = battle[skill->Skill];
        explain(skills.add<Button>(skill->Skill + (level > 1 && !fights ? " " + std::to_string(level) : ""),
                                   "choice"),
                skill->Skill + "：" + skill->Introduction + (fights ? usesOf(*fights) : ""));
    }

    Box& items = part<Box>(window, "mItems");
    items.clear();
    // What our people carry is given and taken back where treasures are.
    static constexpr struct {
        ItemId HeroFields::*item;
        const char* kind;
        int object = 0;
    } places[] = {{&Hero::BingShu, "兵书"}, {&Hero::BingQi, "兵器"},    {&Hero::JingShu, "经书"},
                  {&Hero::ShiShu, "史书"},  {&Hero::WuPin1, "物品", 1}, {&Hero::WuPin2, "物品", 2}};
    const Influence* power = hero.getInfluence();
    const City* seat = power && power->isPlayer() && hero.isShow > 0 && isOfficial(hero.IdentityID)
                           ? power->getCapital()
                           : nullptr;
    for (auto& place : places) {
        const Item* item = getItem(hero.*place.item);
        if (!item && !seat) continue;
        auto& button = items.add<Button>(item ? item->Name : std::string(place.kind) + "　－", "icon");
        if (item) button.setIcon(item->IconPath);
        if (seat)
            button.onClick([city = seat->CityID, id = hero.*place.item, person = hero.HeroID,
                            object = place.object] { openTreasures(city, id, person, object); });
        else explain(button, item->Name + "：" + item->Effect + "。" + item->Introduction);
    }
    if (items.childCount() == 0) addText(items, "没有随身的兵器、书籍或宝物。", "note");
}

void showHeroLife(const Container& window, const Hero& hero) {
    Box& life = part<Box>(window, "mLife");
    life.clear();
    const HeroHistory& history = story().getHeroHistory(hero.HeroID);
    addText(life, hero.Introduction.empty() ? "史书没有记下此人的来历。" : hero.Introduction);
    if (history.battle_days || history.annihiation_army || history.annihiation_city ||
        history.be_annihiation) {
        life.add<Heading>("战绩");
        Box& row = life.add<Box>();
        row.flow = Box::Flow::Row;
        row.gap = 40;
        showFigures(row, {{"征战", std::to_string(history.battle_days) + "天"},
                          {"歼灭部队", std::to_string(history.annihiation_army)},
                          {"攻克据点", std::to_string(history.annihiation_city)},
                          {"全军覆没", std::to_string(history.be_annihiation)},
                          {"撤退", std::to_string(history.retreat_count)}});
    }
    // One chronicle of what he did, whom he served and which posts he held.
    std::vector<std::pair<int, std::string>> chronicle;
    for (auto& event : history.history) chronicle.emplace_back(event.round, event.content);
    for (auto& service : history.influence)
        chronicle.emplace_back(service.round, "效力于" + service.name + "。");
    for (auto& post : history.offical)
        chronicle.emplace_back(post.round, post.influence + "，" + post.offical + "。");
    if (chronicle.empty()) return;
    std::stable_sort(chronicle.begin(), chronicle.end(), [](auto& a, auto& b) { return a.first > b.first; });
    life.add<Heading>("履历");
    for (auto& [round, text] : chronicle) addText(life, getYearAndMonth2String(round) + "　" + text, "note");
}

void addPersonCard(Box& into, const Hero& hero, const std::string& note, std::function<void()> open) {
    Box& card = into.add<Box>();
    card.flow = Box::Flow::Row;
    card.setSkin("card");
    card.gap = 14, card.valign = Placement::Place::Middle;
    card.padLeft = card.padRight = card.padTop = card.padBottom = 10;
    card.buttonMode = true;
    auto& face = card.add<Portrait>();
    face.fixedWidth = face.fixedHeight = 84;
    face.close = true;
    face.show(&hero);
    Box& words = card.add<Box>();
    words.flow = Box::Flow::Column;
    words.grow = 1;
    addText(words, hero.getFullName());
    addText(words, note, "note");
    card.onClick(std::move(open));
}

// Relatives

namespace {

struct Relative {
    std::string relation;
    Hero* hero;
};

/// Cards of people, a tap opens their own pages. Who isn't born yet is nobody's son.
void showRelatives(Box& into, const std::string& title, std::vector<Relative> people) {
    std::erase_if(people, [](auto& one) { return !one.hero || one.hero->BirthRound > story().nGameRounds; });
    if (people.empty()) return;
    into.add<Heading>(title);
    Box& cards = into.add<Box>();
    cards.flow = Box::Flow::Grid;
    cards.columns = 3;
    cards.gap = Theme::current().size("tight");
    std::vector<HeroId> ids;
    for (auto& one : people) ids.push_back(one.hero->HeroID);
    for (std::size_t i = 0; i < people.size(); ++i) {
        const Hero& hero = *people[i].hero;
        addPersonCard(
            cards, hero,
            people[i].relation + (people[i].relation.empty() ? "" : " · ") +
                (hero.HealthyID == health::Dead ? "已故" : std::to_string(hero.getHeroAge()) + "岁"),
            [ids, i] { windows::open("InfluenceHeroWin", ids, int(i)); });
    }
}

std::vector<Relative> all(const std::string& relation, const std::vector<Hero*>& people,
                          const Hero& without) {
    std::vector<Relative> list;
    for (Hero* one : people)
        if (one != &without) list.push_back({relation, one});
    return list;
}

std::vector<Relative> childrenOf(const Hero& hero) {
    std::vector<Relative> list;
    for (Hero* child : hero.Sex == "女" ? hero.getHeroChildren_Mother() : hero.getHeroChildren())
        list.push_back({child->Sex == "女" ? "女儿" : "儿子", child});
    return list;
}

void sayIfEmpty(Box& page, const char* text) {
    if (page.childCount() == 0) addText(page, text, "note");
}

} // namespace

void showHeroClan(const Container& window, const Hero& hero) {
    Box& page = part<Box>(window, "mClan");
    page.clear();
    Hero* father = getHero(hero.ParentID);
    showRelatives(page, "先辈", {{"祖父", father ? getHero(father->ParentID) : nullptr}, {"父亲", father}});
    if (father) showRelatives(page, "兄弟姐妹", all("", father->getHeroChildren(), hero));
    std::vector<Relative> offspring = childrenOf(hero);
    for (auto& child : childrenOf(hero))
        for (auto& grandchild : childrenOf(*child.hero)) offspring.push_back({"孙辈", grandchild.hero});
    showRelatives(page, "后代", offspring);
    if (hero.FamilyID)
        showRelatives(page, hero.getFamily(), all("", story().getHero2Family(hero.FamilyID), hero));
    sayIfEmpty(page, "没有宗族中人的消息。");
}

void showHeroFamily(const Container& window, const Hero& hero) {
    Box& page = part<Box>(window, "mFamily");
    page.clear();
    showRelatives(page, "父母", {{"父亲", getHero(hero.ParentID)}, {"母亲", getHero(hero.MotherID)}});
    bool woman = hero.Sex == "女";
    showRelatives(page, "配偶",
                  all(woman ? "丈夫" : "妻子",
                      woman ? story().getHeroHusband(hero.HeroID) : story().getHeroWife(hero.HeroID), hero));
    showRelatives(page, "子女", childrenOf(hero));
    sayIfEmpty(page, "还没有成家，也没有家人的消息。");
}
