#include "core/Text.h"
#include "data/rules/RulesHero.h"
#include "kit/Alerts.h"
#include "kit/Cards.h"
#include "kit/Figures.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/court/TitleOrder.h"
#include "model/hero/Hero.h"
#include "stage/Theme.h"

using namespace stage;

/// "军功论赏": one title, and who deserves it.
struct InfluenceHeroTitleWin : FormOf<TitleOrder> {
    InfluenceHeroTitleWin();
    void show() override;
};
template <> const bool entered<InfluenceHeroTitleWin> = enterWindow<InfluenceHeroTitleWin>();

/// All titles. One that can't be given yet is grey and says what is missing, one that was given names its
/// bearers.
class InfluenceHeroTitleListWin : public Window {
  public:
    explicit InfluenceHeroTitleListWin(std::function<void(PowerEventId)> then);
    void refresh() override;

  private:
    std::function<void(PowerEventId)> then;
};
template <>
const bool entered<InfluenceHeroTitleListWin> =
    enterWindow<InfluenceHeroTitleListWin, std::function<void(PowerEventId)>>({}, [] {
        return &openWindow<InfluenceHeroTitleListWin>([](PowerEventId) {});
    });

InfluenceHeroTitleWin::InfluenceHeroTitleWin() : FormOf("InfluenceHeroTitleWin") {
    auto& list = part<SortedList>("mList");
    auto name = heroNameColumn();
    name.cell = [cell = name.cell](const Hero& hero) { return cell(hero).sortedBy(hero.FamilyName); };
    std::vector<Column<Hero>> columns{name};
    for (const char* figure : {"理义", "统帅", "武艺", "智谋", "学识", "功勋", "年龄"})
        columns.push_back(heroColumn(figure, 140));
    list.setColumns(columns);
    officers("mList", order.heroes, [this] {
        auto* title = order.row();
        part<SortedList>("mList").empty = title ? "没有人合乎此封号的条件。" : "请先选择封号。";
        return title ? TitleOrder::candidates(*title) : std::vector<Hero*>();
    });
    onClick("mTitle", [this] {
        openWindow<InfluenceHeroTitleListWin>(whileOpen([this](PowerEventId title) {
            order.title = title, order.heroes.clear();
            part<SortedList>("mList").sortBy(0);
            refresh();
        }));
    });
}

void InfluenceHeroTitleWin::show() {
    const HeroTitleRow* title = order.row();
    setText("mTitle", title ? title->Name : "选择");
    setText("txtTitle", title ? title->Introduction : "");
    setShown("mFigures", title);
    if (!title) return;
    auto weight = [](double value) { return value ? doNumber(value) : std::string("不计"); };
    const std::string birth = TitleOrder::birthplace(*title);
    showFigures(part<Box>("mFigures"),
                {{"已选人数", std::to_string(order.heroes.size()) + " / " + std::to_string(title->Count)},
                 {"年龄范围", std::to_string(title->HeroAgeMin) + "-" + std::to_string(title->HeroAgeMax)},
                 {"亲密程度", std::to_string(title->FriendlyValue)},
                 {"出生限制", birth.empty() ? "不限" : birth},
                 {"功绩权重", weight(title->HeroCredit)},
                 {"统帅权重", weight(title->HeroControl)},
                 {"武艺权重", weight(title->HeroPower)},
                 {"智谋权重", weight(title->HeroIntelligence)},
                 {"学识权重", weight(title->HeroKnowledge)}},
                3);
}

InfluenceHeroTitleListWin::InfluenceHeroTitleListWin(std::function<void(PowerEventId)> then)
    : Window("InfluenceHeroTitleListWin"), then(std::move(then)) {}

void InfluenceHeroTitleListWin::refresh() {
    struct Entry {
        const HeroTitleRow* title;
        std::string note;
        bool open;
    };
    std::vector<Entry> all;
    for (auto* title : TitleOrder::titles()) {
        const bool given = TitleOrder::isGiven(*title);
        const std::string missing = given ? "" : TitleOrder::missing(*title),
                          names = TitleOrder::bearers(*title);
        all.push_back({title,
                       given ? "已赐予" + (names.empty() ? std::string("故去之人") : names)
                       : !missing.empty() ? missing
                                          : "可以赐封",
                       !given && missing.empty()});
    }
    std::ranges::stable_sort(all, {}, [](const Entry& e) {
        return e.open ? 0 : TitleOrder::isGiven(*e.title) ? 1 : 2;
    });
    showCards(
        part<ListView>("mContent"), int(all.size()), 2,
        [all](Box& card, int i) {
            const Theme& theme = Theme::current();
            const Entry& entry = all[std::size_t(i)];
            card.gap = theme.size("tight");
            card.padLeft = card.padRight = card.padTop = card.padBottom = theme.size("gap");
            card.add<Placed<TextField>>(entry.title->Name + " · " + std::to_string(entry.title->Count) + "人",
                                        theme.text("heading"));
            card.add<Placed<TextField>>(entry.title->Introduction, theme.text("note")).stretchX = true;
            auto& note = card.add<Placed<TextField>>(entry.note, theme.text("small"));
            note.stretchX = true;
            note.format.color = theme.color(entry.open ? "jade" : "soft");
            if (!entry.open) card.alpha = 0.6;
        },
        [this, all](int i) {
            if (!all[std::size_t(i)].open) return showAlert(all[std::size_t(i)].note + "。");
            const auto answer = then;
            const PowerEventId title = all[std::size_t(i)].title->ID;
            close();
            answer(title);
        });
}
