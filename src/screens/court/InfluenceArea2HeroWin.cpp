#include "core/Text.h"
#include "data/Lookup.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Choose.h"
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "model/court/RegionOrder.h"
#include "model/hero/Hero.h"
#include "model/orders/OfficeOrder.h"
#include "screens/court/StratagemLists.h"

using namespace stage;

/// "封疆大臣": the title of a whole region, and what it gives the official who gets it.
struct InfluenceArea2HeroWin : FormOf<RegionOrder> {
    InfluenceArea2HeroWin();
    void show() override;
    std::string advice() const override;
    void chooseRegion();
};
template <> const bool entered<InfluenceArea2HeroWin> = enterWindow<InfluenceArea2HeroWin>();

InfluenceArea2HeroWin::InfluenceArea2HeroWin() : FormOf("InfluenceArea2HeroWin") {
    order = RegionOrder::proposal();
    officer("mHero", order.official);
    part<OfficerSlot>("mHero").choose = [this] {
        chooseOfficial(RegionOrder::officials(), order.official, "官职 功勋 能力", {},
                       whileOpen([this](HeroId id) { order.official = id, refresh(); }));
    };
    onClick("mArea", [this] { chooseRegion(); });
}

void InfluenceArea2HeroWin::chooseRegion() {
    std::vector<Option> options;
    std::vector<AreaId> ids;
    int now = -1;
    for (auto* area : RegionOrder::regions()) {
        if (area->ID == order.region) now = int(ids.size());
        const Hero* holder = RegionOrder::holder(area->ID);
        options.emplace_back(area->Area, holder ? holder->getFullName() : "");
        ids.push_back(area->ID);
    }
    chooseOne("选择地区", options, now, whileOpen([this, ids](int chosen) {
                  order.region = chosen < 0 ? AreaId() : ids[std::size_t(chosen)];
                  refresh();
              }));
}

void InfluenceArea2HeroWin::show() {
    const AreaRow* region = nullptr;
    for (auto* area : RegionOrder::regions())
        if (area->ID == order.region) region = area;
    setText("mArea", region ? region->Area : "选择");
    const OfficeRow* title = order.title();
    setShown("mFigures", title);
    if (!title) return;
    auto figure = [&](const char* caption, int OfficeRow::*value) {
        return Figure{caption, "+" + std::to_string(title->*value)};
    };
    showFigures(part<Box>("mFigures"),
                {{"官爵名称", RegionOrder::nameOf(*title)},
                 figure("带兵数", &OfficeRow::ArmyCount),
                 figure("统帅", &OfficeRow::Control),
                 figure("武力", &OfficeRow::Power),
                 figure("智谋", &OfficeRow::Intelligence),
                 figure("学识", &OfficeRow::Knowledge)},
                3);
}

std::string InfluenceArea2HeroWin::advice() const {
    const Hero *official = getHero(order.official), *holder = RegionOrder::holder(order.region);
    if (!official) return "";
    std::string text = "无需花费。";
    if (holder && holder != official) text += holder->getFullName() + "将失去此爵。";
    if (!official->OfficalID) return text;
    text += official->getFullName() + "须卸下现任的" + official->getOffical();
    if (const OfficeRow* title = order.title()) {
        const int more = ConfermentOrder{{}, official->HeroID, title->ID}.moreMen();
        text += more ? (more > 0 ? "，实则多带" : "，反而少带") + doNumber(std::abs(more), 2, "人")
                     : "，带兵不增";
    }
    return text + "。";
}
