#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/RewardOrder.h"
#include "model/orders/TreasureOrder.h"
#include "screens/people/Treasures.h"

using namespace stage;

/// "赏赐奖励": money for those whose loyalty isn't full, and the power's treasures for whom they suit.
struct CityHRRewardWin : OrderForm {
    explicit CityHRRewardWin(CityId city);
    bool givesTreasures() const { return part<Tabs>("mTabs").chosen() == 1; }
    void showTreasures() { part<Tabs>("mTabs").choose(1), refresh(); }
    void show() override;
    std::string refusal() const override { return givesTreasures() ? treasure.refusal() : money.refusal(); }
    std::string advice() const override;
    std::string question() override { return givesTreasures() ? questionFor(treasure.prices()) : ""; }
    void takeBack();
    Outcome carryOut() override { return givesTreasures() ? treasure.carryOut() : money.carryOut(); }
    void answer(const std::string& words) override;

    RewardOrder money;
    TreasureOrder treasure;
};
template <>
const bool entered<CityHRRewardWin> = enterWindow<CityHRRewardWin, CityId>({"赏赐奖励",
                                                                            RewardOrder::refusalAt});

void openTreasures(CityId place, ItemId item, HeroId bearer, int object) {
    auto& window = openWindow<CityHRRewardWin>(place);
    window.treasure = {item, bearer, object};
    window.showTreasures();
}

CityHRRewardWin::CityHRRewardWin(CityId city) : OrderForm("CityHRRewardWin", city) {
    if (const City* place = getCity(city)) money = RewardOrder::proposal(*place);
    part("mTabs").on(Event::Change, [this](EventInfo&) {
        setText("txtDone", "");
        refresh();
    });
    auto& people = part<SortedList>("mPeople");
    people.setColumns(heroColumns("忠诚 功勋 能力 官职 所在"));
    people.sortBy(1), people.sortBy(1); // the least loyal first
    officers("mPeople", money.people, [city] { return RewardOrder::offered(*getCity(city)); });
    choices("mPurse", money.purse, [] {
        std::vector<std::string> names;
        for (auto& purse : RewardOrder::purses())
            names.push_back(std::to_string(purse.money) + "两 忠诚+" + std::to_string(purse.loyalty));
        return names;
    });

    auto& items = part<SortedList>("mItems");
    items.setColumns<Item>(
        {{"宝物", 240, [](const Item& item) { return Cell(item.Name); }},
         {"类别", 110, [](const Item& item) { return Cell(item.getStyle()).sortedBy(item.StyleID.text()); }},
         {"功效", 0, [](const Item& item) { return Cell(item.Effect); }},
         {"持有", 200, [](const Item& item) {
              const Hero* owner = TreasureOrder{item.ItemID}.owner();
              return Cell(owner ? owner->getFullName() : "内府");
          }}});
    items.most = 1;
    items.onChoice = [this, &items] {
        const auto chosen = items.chosen<Item>();
        treasure.item = chosen.empty() ? ItemId() : chosen.front()->ItemID;
        refresh();
    };
    officer("mBearer", treasure.bearer, HeroWish{.source = Offer::AllOfficials});
    onClick("mTake", [this] {
        treasure.bearer.clear();
        const std::string question = questionFor(treasure.prices());
        if (question.empty()) takeBack();
        else showConfirm(question, whileOpen([this] { takeBack(); }));
    });
    speaker = [this] { return givesTreasures() ? treasure.bearer : HeroId(); };
}

void CityHRRewardWin::takeBack() { answer(treasure.carryOut().words); }

void CityHRRewardWin::show() {
    setText("mCost", doNumber(money.cost(), 2, "两"));
    auto& items = part<SortedList>("mItems");
    items.setRows(TreasureOrder::offered(getCity(city)->InfluenceID));
    items.setChosen(std::vector{getItem(treasure.item)});
    const bool treasures = givesTreasures();
    setShown("mTake", treasures);
    allow("mTake", treasures ? TreasureOrder{treasure.item, {}}.refusal() : "");
    setText("mConfirm", treasures ? "赐予" : "赏赐");
}

std::string CityHRRewardWin::advice() const {
    if (!givesTreasures()) return "赏金归各人自家所有。受赏的官员本旬不能再行动。";
    const Hero* now = treasure.owner();
    const std::string price = listed(treasure.prices());
    return !price.empty() ? "此举将" + price + "。"
           : now          ? now->getFullName() + "先要交出此物。"
                          : "赐宝不费钱财，也不占官员的时间。";
}

/// The window stays for the next one.
void CityHRRewardWin::answer(const std::string& words) {
    if (!givesTreasures()) money = RewardOrder::proposal(*getCity(city));
    setText("txtDone", words);
    windows::refresh();
}
