#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/influence/Wages.h"
#include "model/orders/CoinOrder.h"
#include "screens/realm/Lead.h"
#include <cmath>

using namespace stage;

/// "货币": where the realm's goods and coins are, and who owes whom.
class InfluenceCoinInformationWin : public Window {
  public:
    explicit InfluenceCoinInformationWin(InfluenceId power);
    void refresh() override;

  private:
    struct Line {
        CityId city;
        double goods, store, coins, debit, credit;
    };
    InfluenceId power;
};

/// Coins between the treasury and places that the player marks in a list.
class CoinFormWin : public FormOf<CoinOrder> {
  protected:
    CoinFormWin(const char* title, CoinOrder::What there, CoinOrder::What back, InfluenceId power,
                CityId place);
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;

  private:
    CoinOrder::What there, back; ///< the two ways that coins go
};
/// "钱币借入"
struct InfluenceDebit2CoinWin : CoinFormWin {
    InfluenceDebit2CoinWin(InfluenceId power, CityId place)
        : CoinFormWin("钱币借入", CoinOrder::Borrow, CoinOrder::PayBack, power, place) {}
};
/// "钱币贷出"
struct InfluenceCredit2CoinWin : CoinFormWin {
    InfluenceCredit2CoinWin(InfluenceId power, CityId place)
        : CoinFormWin("钱币贷出", CoinOrder::Lend, CoinOrder::CallBack, power, place) {}
};

/// "地方财政": what each place holds beside what it owes in a month.
class InfluenceFinance2CoinWin : public OrderForm {
  public:
    explicit InfluenceFinance2CoinWin(InfluenceId power);

  private:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override { return "从钱币充裕的据点，匀给不足三个月税赋的据点。"; }
    Outcome carryOut() override { return order.carryOut(); }
    void answer(const std::string& words) override {
        showAlert(words, whileOpen([this] { refresh(); }));
    }
    CoinRelief order;
};

/// "钱币铸造"
struct InfluenceMakeCoinWin : FormOf<MintOrder> {
    explicit InfluenceMakeCoinWin(InfluenceId power) : FormOf("InfluenceMakeCoinWin") {
        order.power = power;
        order.lots = order.most();
        amount("mLots", order.lots, [this] { return order.most(); });
    }
    void show() override {
        setText("txtOre", doNumber(order.ore(), 2, "份"));
        setText("txtUse", doNumber(order.lots * MintOrder::ORE, 2, "份"));
        setText("txtDaily", doNumber(order.lots * MintOrder::COINS, 2, "两"));
        setText("txtTotal", doNumber(order.lots * MintOrder::COINS * MintOrder::DAYS, 2, "两"));
    }
};

template <>
const bool
    entered<InfluenceCoinInformationWin> = enterWindow<InfluenceCoinInformationWin, InfluenceId>({"货币"});
template <>
const bool entered<InfluenceDebit2CoinWin> = enterWindow<InfluenceDebit2CoinWin, InfluenceId, CityId>();
template <>
const bool entered<InfluenceCredit2CoinWin> = enterWindow<InfluenceCredit2CoinWin, InfluenceId, CityId>();
template <>
const bool entered<InfluenceFinance2CoinWin> = enterWindow<InfluenceFinance2CoinWin, InfluenceId>();
template <> const bool entered<InfluenceMakeCoinWin> = enterWindow<InfluenceMakeCoinWin, InfluenceId>();

static std::string nameOfPlace(CityId id) {
    const City* city = getCity(id);
    return city ? city->Name : "";
}

InfluenceCoinInformationWin::InfluenceCoinInformationWin(InfluenceId id)
    : Window("InfluenceCoinInformationWin"), power(id) {
    std::vector<Column<Line>> columns = {
        {"城市", 0, [](const Line& line) { return nameOfPlace(line.city); }}};
    static constexpr std::pair<const char*, double Line::*> figures[] = {{"商品值", &Line::goods},
                                                                         {"仓储值", &Line::store},
                                                                         {"钱币量", &Line::coins},
                                                                         {"借入量", &Line::debit},
                                                                         {"贷出量", &Line::credit}};
    for (auto& [caption, value] : figures)
        columns.push_back(
            {caption, 210, [value = value](const Line& line) { return Cell(line.*value); }, nullptr, true});
    auto& list = part<SortedList>("mList");
    list.setColumns(columns);
    list.sortBy(3);
    list.onRow<Line>([](Line& line) {
        if (City* city = getCity(line.city)) showPlace(*city);
    });
    closeOnBackdrop();
    onClick("mMenu01", [this] { openWindow<InfluenceMakeCoinWin>(power); });
    onClick("mMenu02", [this] { openWindow<InfluenceFinance2CoinWin>(power); });
    onClick("mMenu03", [this] { openWindow<InfluenceDebit2CoinWin>(power, CityId()); });
    onClick("mMenu04", [this] { openWindow<InfluenceCredit2CoinWin>(power, CityId()); });
}

void InfluenceCoinInformationWin::refresh() {
    std::vector<Line> lines;
    double stateGoods = 0, goods = 0, stateCoins = 0, coins = 0, debit = 0, credit = 0;
    const Influence* owner = getInfluence(power);
    for (const City* place : owner ? owner->getCityList() : std::vector<City*>()) {
        Line line{place->CityID,
                  0,
                  place->getCityStoreValue(),
                  place->ExtraContent.money,
                  place->ExtraContent.debit_coin,
                  place->ExtraContent.credit_coin};
        for (const Speciality* one : place->getCitySpeciality()) line.goods += double(one->Buy) * one->Count;
        const bool ofState = place->isMatchCityLook(PlaceKind::StateWork);
        (ofState ? stateGoods : goods) += line.goods, (ofState ? stateCoins : coins) += line.coins;
        debit += line.debit, credit += line.credit;
        if (!place->isMatchCityLook(PlaceKind::Station) && !place->isMatchCityLook(PlaceKind::Mine) &&
            !place->isMatchCityLook(PlaceKind::ScenicLook))
            lines.push_back(line);
    }
    part<SortedList>("mList").setRows(lines);
    const double circulating = stateCoins + coins + (owner ? owner->Money : 0);
    showFigures(part<Box>("mTotals"),
                {{"官营商品总值", doNumber(stateGoods)},
                 {"流通钱币总值", doNumber(circulating)},
                 {"借入总值", doNumber(debit)},
                 {"贷出总值", doNumber(credit)},
                 {"私营商品总值", doNumber(goods)},
                 {"民众钱币总值", doNumber(coins)},
                 {"利息月支", doNumber(std::ceil(debit * 0.0012))},
                 {"利息月入", doNumber(std::ceil(credit * 0.0015))}},
                4);
}

// Borrowing and lending

CoinFormWin::CoinFormWin(const char* title, CoinOrder::What there, CoinOrder::What back, InfluenceId power,
                         CityId place)
    : FormOf("CoinFormWin"), there(there), back(back) {
    order.power = power, order.what = there;
    if (const City* city = getCity(place); city && order.most(*city) > 0) order.places = {place};
    setText("mPanel", title);
    const bool borrows = there == CoinOrder::Borrow;
    part<Tabs>("mWhat").addTab(borrows ? "借入" : "贷出");
    part<Tabs>("mWhat").addTab(borrows ? "归还" : "收回");
    part("mWhat").on(Event::Change, [this](EventInfo&) {
        order.what = part<Tabs>("mWhat").chosen() ? this->back : this->there;
        order.places.clear(), order.coins = 0;
        refresh();
    });
    auto& list = part<SortedList>("mPlaces");
    list.setColumns<City>(
        {{"据点", 0, [](const City& c) { return Cell(c.Name); }},
         {"钱币量", 210, [](const City& c) { return Cell(c.ExtraContent.money); }, nullptr, true},
         {borrows ? "已借入" : "已贷出", 210,
          [borrows](const City& c) {
              return Cell(borrows ? c.ExtraContent.debit_coin : c.ExtraContent.credit_coin);
          },
          nullptr, true},
         {"至多", 210, [this](const City& c) { return Cell(order.most(c)); }, nullptr, true}});
    list.sortBy(3);
    list.most = 1000;
    list.onChoice = [this, &list] {
        order.places.clear();
        for (const City* city : list.chosen<City>()) order.places.push_back(city->CityID);
        order.coins = order.proposed();
        refresh();
    };
    order.coins = order.proposed();
    amount("mAmount", order.coins, [this] { return order.most(); });
    onClick("mAll", [&list] { list.chooseAll(); });
}

void CoinFormWin::show() {
    const Influence* owner = getInfluence(order.power);
    if (!owner) return close();
    auto places = owner->getCityList();
    std::erase_if(places, [this](const City* place) { return order.most(*place) <= 0; });
    std::vector<City*> chosen;
    for (CityId id : order.places) chosen.push_back(getCity(id));
    auto& list = part<SortedList>("mPlaces");
    static constexpr const char* none[] = {"各地都没有多余的钱币。", "没有需要归还的借款。",
                                           "各地市面都不缺钱币。", "没有可以收回的贷款。"};
    list.empty = none[order.what];
    list.setRows(places), list.setChosen(chosen);
    setText("txtMoney", owner->getMoney());
}

std::string CoinFormWin::advice() const {
    return order.what == CoinOrder::Lend
               ? "只有仍留在当地的钱币才能收回。窑场、矿山等官营之地，每月有一半钱币散往各城。"
               : "";
}

void CoinFormWin::answer(const std::string& words) {
    order.places.clear(), order.coins = 0;
    showAlert(words, whileOpen([this] { refresh(); }));
}

InfluenceFinance2CoinWin::InfluenceFinance2CoinWin(InfluenceId power)
    : OrderForm("InfluenceFinance2CoinWin") {
    order.power = power;
    auto& list = part<SortedList>("mPlaces");
    list.setColumns<City>(
        {{"据点", 0, [](const City& c) { return Cell(c.Name); }},
         {"钱币量", 230, [](const City& c) { return Cell(c.ExtraContent.money); }, nullptr, true},
         {"每月税赋", 230, [](const City& c) { return Cell(monthlyTax(c)); }, nullptr, true},
         {"可支撑", 230,
          [](const City& c) {
              const double tax = monthlyTax(c),
                           months = tax > 0 ? std::floor(c.ExtraContent.money / tax) : 1e6;
              Cell cell(tax > 0 ? doNumber(months, 2, "个月") : "－", months);
              cell.right = true, cell.color = months < 3 ? "seal" : "";
              return cell;
          },
          nullptr, true}});
    list.sortBy(3), list.sortBy(3); // those in need on top
    list.onRow<City>(showPlace);
}
void InfluenceFinance2CoinWin::show() {
    const Influence* owner = getInfluence(order.power);
    part<SortedList>("mPlaces").setRows(owner ? owner->getCityList() : std::vector<City*>());
}
