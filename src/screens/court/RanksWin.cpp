#include "kit/Alerts.h"
#include "data/Lookup.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Cards.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "model/court/Agenda.h"
#include "model/court/HouseRank.h"
#include "model/hero/Hero.h"
#include "model/world/Reports.h"
#include "screens/court/StratagemLists.h"
#include "stage/Theme.h"

using namespace stage;

/// Ranks of the emperor's house, with the faces of those who hold them. A tap on an empty one offers it.
class RanksWin : public Window {
  public:
    RanksWin(int number, const std::vector<HouseRank::Kind>& kinds);
    void refresh() override;

  private:
    struct Slot {
        HouseRank::Kind kind;
        const OfficeRow* rank;
    };
    static void show(Box& card, const Slot& slot);
    void choose(const Slot& slot);
    void give(HouseRank order);
    std::vector<HouseRank::Kind> kinds;
};

/// Each is entered under the name that the agenda gives it.
template <>
const bool entered<RanksWin> = [] {
    using enum HouseRank::Kind;
    for (auto& [number, kinds] :
         {std::pair<int, std::vector<HouseRank::Kind>>{26, {Consort}}, {27, {Prince}}, {29, {Empress, Heir}}})
        windows::enter(agendaItem(number).window, {{}, [number, kinds](const void* const*) -> DisplayObject* {
                                                       return &openWindow<RanksWin>(number, kinds);
                                                   }});
    return true;
}();

RanksWin::RanksWin(int number, const std::vector<HouseRank::Kind>& kinds) : Window("RanksWin"), kinds(kinds) {
    setText("mPanel", agendaItem(number).label);
    closeOnBackdrop();
}

void RanksWin::refresh() {
    std::vector<Slot> slots;
    int open = 0;
    for (auto kind : kinds)
        for (auto* rank : HouseRank::ranks(kind))
            if (slots.size() < 12) slots.push_back({kind, rank}), open += HouseRank::isOpen(*rank);
    ListView& list = part<ListView>("mContent");
    const int across = slots.size() > 2 ? 6 : 2;
    list.fixedHeight =
        list.rowHeight * std::max(1, int((slots.size() + std::size_t(across) - 1) / std::size_t(across)));
    showCards(
        list, int(slots.size()), across, [slots](Box& card, int i) { show(card, slots[std::size_t(i)]); },
        [this, slots](int i) { choose(slots[std::size_t(i)]); });
    setText("txtAdvice", slots.empty() ? "本势力尚无名位可封。"
                         : open ? "点选空缺的名位，即可册封。册封无需花费，一经宣告便不再更改。"
                                : "名位皆已册封。");
}

void RanksWin::show(Box& card, const Slot& slot) {
    const Theme& theme = Theme::current();
    const Hero* holder = HouseRank::holder(*slot.rank);
    card.align = Box::Place::Middle, card.valign = Box::Place::Middle;
    card.gap = theme.size("tight");
    card.add<Placed<TextField>>(HouseRank::nameOf(*slot.rank), theme.text("heading")).shrinkToFit = true;
    auto& face = card.add<Portrait>();
    face.fixedWidth = face.fixedHeight = 200;
    face.show(holder);
    const bool open = HouseRank::isOpen(*slot.rank);
    const std::string name = holder ? holder->getFullName() + (open ? "（被囚）" : "") : "空缺";
    card.add<Placed<TextField>>(name, theme.text(open ? "hint" : "text")).shrinkToFit = true;
}

void RanksWin::choose(const Slot& slot) {
    if (!HouseRank::isOpen(*slot.rank)) return showAlert(HouseRank::nameOf(*slot.rank) + "已被册封。");
    const auto candidates = HouseRank::candidates(slot.kind);
    if (candidates.empty()) return showAlert(HouseRank::whyNobody(slot.kind));
    chooseOfficial(candidates, {}, "官职 年龄 功勋 能力", {}, whileOpen([this, slot](HeroId person) {
                       if (person) give({slot.kind, slot.rank->ID, person});
                   }));
}

void RanksWin::give(HouseRank order) {
    const Outcome outcome = order.carryOut();
    refresh();
    showAlert(outcome.words, outcome.done ? getHero(order.person) : nullptr, [order] {
        if (order.picture) windows::open("CityAffairHeroResignWin", Notice{order.picture, order.notice});
    });
}
