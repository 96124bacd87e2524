#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "kit/Portrait.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/people/HeroPages.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

/// "人物关系": whom a person holds for what, his friends beside his enemies; and how he is bound to a second
/// one.
class InfluenceHeroRelationWin : public Window {
  public:
    explicit InfluenceHeroRelationWin(HeroId person);
    void refresh() override;

  private:
    void showKinds(const char* list, Relation first, Relation last);
    void choosePower();
    void choosePerson(InfluenceId power);
    void ask();
    HeroId person, target;
};

/// "双方关系图": every chain of people between two, and how close each holds the next.
class InfluenceHero2HeroRelationWin : public Window {
  public:
    explicit InfluenceHero2HeroRelationWin(const std::vector<Hero::Chain>& chains);
};

template <> const bool entered<InfluenceHeroRelationWin> = enterWindow<InfluenceHeroRelationWin, HeroId>();
template <>
const bool entered<InfluenceHero2HeroRelationWin> =
    enterWindow<InfluenceHero2HeroRelationWin, std::vector<Hero::Chain>>({}, [] {
        Hero::Chain chain;
        for (const Hero* one : story().getAllHero())
            if (chain.size() < 5) chain.push_back(one->HeroID);
        return &openWindow<InfluenceHero2HeroRelationWin>(std::vector<Hero::Chain>{chain});
    });

InfluenceHeroRelationWin::InfluenceHeroRelationWin(HeroId id)
    : Window("InfluenceHeroRelationWin"), person(id) {
    closeOnBackdrop();
    onClick("mSelectHero", [this] { choosePower(); });
    onClick("mGetRelation", [this] { ask(); });
}

void InfluenceHeroRelationWin::refresh() {
    const Hero *hero = getHero(person), *other = getHero(target);
    if (!hero) return close();
    part<Portrait>("mHeroIcon").show(hero);
    setText("txtHeroName", hero->getFullName());
    showKinds("mFriends", Relation::benefactor, Relation::subordinate);
    showKinds("mEnemies", Relation::avoidance, Relation::family_feud);
    part<Portrait>("mTargetHeroIcon").show(other);
    const Influence* power = other ? other->getInfluence() : nullptr;
    setText("txtTargetHeroName", other ? other->getFullName() : "");
    allow("mGetRelation", other ? "" : "请先选择目标人物。");
    setText("txtTargetHeroInfluence", power ? power->InfluenceName : "");
}

/// A line for each kind, also for those in which he holds nobody.
void InfluenceHeroRelationWin::showKinds(const char* list, Relation first, Relation last) {
    Box& page = part<Box>(list);
    page.clear();
    const Theme& theme = Theme::current();
    for (int kind = int(first); kind <= int(last); ++kind) {
        std::vector<HeroId> ids;
        for (HeroId id : getHero(person)->ExtraContent.related(Relation(kind)))
            if (getHero(id)) ids.push_back(id);
        Box& line = page.add<Box>();
        line.flow = Box::Flow::Row;
        line.gap = theme.size("gap");
        line.add<Placed<TextField>>(Hero::getRelationName(Relation(kind)),
                                    theme.text(ids.empty() ? "hint" : "heading"))
            .fixedWidth = 90;
        if (ids.empty()) {
            line.add<Placed<TextField>>("－", theme.text("hint"));
            continue;
        }
        Box& cards = line.add<Box>();
        cards.flow = Box::Flow::Grid;
        cards.columns = 2;
        cards.gap = theme.size("tight");
        cards.grow = 1;
        for (std::size_t i = 0; i < ids.size(); ++i) {
            const Hero& one = *getHero(ids[i]);
            const Influence* power = one.getInfluence();
            addPersonCard(cards, one,
                          power && one.HealthyID != health::Dead ? power->InfluenceName : one.getIdentity(),
                          [ids, i] { windows::open("InfluenceHeroWin", ids, int(i)); });
        }
    }
}

/// Ours first; whoever serves nobody comes last.
void InfluenceHeroRelationWin::choosePower() {
    std::vector<InfluenceId> powers;
    for (const Influence* power : story().getInfluenceList())
        powers.insert(power->isPlayer() ? powers.begin() : powers.end(), power->InfluenceID);
    powers.emplace_back();
    std::vector<Option> options;
    for (InfluenceId id : powers)
        options.emplace_back(id ? getInfluence(id)->InfluenceName : "在野",
                             std::to_string(story().getHeroList(id).size()) + "人");
    chooseOne("选择政权", options, -1, whileOpen([this, powers](int chosen) {
                  if (chosen >= 0) choosePerson(powers[std::size_t(chosen)]);
              }));
}
void InfluenceHeroRelationWin::choosePerson(InfluenceId power) {
    const auto people = story().getHeroList(power);
    if (people.empty()) return;
    auto& window = chooseFrom<Hero>("选择人物", heroColumns("统帅 武艺 智谋 学识"), people, {getHero(target)},
                                    1, whileOpen([this](const std::vector<Hero*>& chosen) {
                                        target = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                                        refresh();
                                    }));
    window.list().sortBy(0);
}

void InfluenceHeroRelationWin::ask() {
    if (target == person) return showAlert("请选择不同的目标人物。");
    const auto chains = getHero(person)->getHeroRelation(target);
    if (chains.empty()) return showAlert("双方不存在任何关系。");
    openWindow<InfluenceHero2HeroRelationWin>(chains);
}

// The chains

InfluenceHero2HeroRelationWin::InfluenceHero2HeroRelationWin(const std::vector<Hero::Chain>& chains)
    : Window("InfluenceHero2HeroRelationWin") {
    closeOnBackdrop();
    using Chain = Hero::Chain;
    static constexpr const char* levels[] = {"第一层", "第二层", "第三层", "第四层", "第五层"};
    const Column<Hero> name = heroNameColumn();
    std::vector<Column<Chain>> columns;
    for (std::size_t i = 0; i < std::size(levels); ++i) {
        columns.push_back({levels[i], 0, [name, i](const Chain& chain) {
                               const Hero* hero = i < chain.size() ? getHero(chain[i]) : nullptr;
                               return hero ? name.cell(*hero) : Cell("");
                           }});
        if (i + 1 == std::size(levels)) break;
        columns.push_back({"关系", 100, [i](const Chain& chain) {
                               const Hero* hero = i + 1 < chain.size() ? getHero(chain[i]) : nullptr;
                               if (!hero) return Cell("");
                               const auto kinds = hero->getHeroRelation2ExtraContent(chain[i + 1]);
                               if (kinds.empty()) return Cell("");
                               Cell cell(Hero::getRelationName(kinds.front())); // the closest
                               const int value = Hero::getRelationValue(kinds.front());
                               cell.color = value > 0 ? "jade" : value < 0 ? "seal" : "";
                               return cell;
                           }});
    }
    columns.push_back({"亲密度", 130,
                       [](const Chain& chain) {
                           int close = 0;
                           for (std::size_t i = 1; i < chain.size(); ++i)
                               if (const Hero* one = getHero(chain[i - 1]), *next = getHero(chain[i]);
                                   one && next)
                                   close += one->getCloseValue(*next);
                           return Cell(close);
                       },
                       nullptr, true});
    auto& list = part<SortedList>("mContent");
    list.setColumns(columns);
    list.onRow<Chain>([](Chain& chain) { windows::open("InfluenceHeroWin", chain, int(chain.size()) - 1); });
    list.setRows(chains);
}
