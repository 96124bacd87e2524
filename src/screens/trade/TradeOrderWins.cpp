#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/GoodsTable.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeOrders.h"
#include <cmath>

/// What an office of far trade orders in a foreign country: goods by name, and how much of each.
template <class Order> struct AbroadForm : FormOf<Order> {
    AbroadForm(const std::string& layout, CityId office, CountryId country)
        : FormOf<Order>(layout, office, proposal(office, country)) {}

  protected:
    using FormOf<Order>::order;
    static Order proposal(CityId office, CountryId country) {
        const City* place = getCity(office);
        const TradeCountry* partner = getTradeCountry(country);
        return place && partner ? Order::proposal(*place, *partner) : Order{office, country};
    }
    SortedList& goods() const { return this->template part<SortedList>("mGoods"); }
    /// A tap on a row opens the keypad, unless `refusal` speaks against it.
    void bindGoods(std::vector<Column<GoodsCount>> figures, std::function<std::string()> refusal = nullptr) {
        figures.insert(figures.begin(),
                       {"商品", 0, [](const GoodsCount& load) { return goodsCell(load.name); }});
        figures.push_back({"数量", 170,
                           [](const GoodsCount& load) {
                               Cell cell(load.count);
                               if (load.count > 0) cell.color = "jade";
                               return cell;
                           },
                           nullptr, true});
        goods().setColumns(figures);
        goods().template onRow<GoodsCount>([this, refusal](GoodsCount& load) {
            if (std::string why = refusal ? refusal() : ""; !why.empty()) return showAlert(why);
            askNumber({.to = order.most(load), .value = load.count},
                      this->whileOpen([this, name = load.name](int count) {
                          for (GoodsCount& one : order.loads)
                              if (one.name == name) one.count = count;
                          this->refresh();
                      }));
        });
    }
    void emptyLoads() {
        for (GoodsCount& load : order.loads) load.count = 0;
    }
    void show() override {
        const TradeCountry* partner = getTradeCountry(order.country);
        if (!partner) return this->close();
        this->setText("txtCountry", partner->Name + "　友好 " + std::to_string(partner->Friendly) + "　" +
                                        partner->getEventName());
        goods().setRows(order.loads);
        this->setText("mLoad", doNumber(order.capacity()));
        showFigures(*partner);
    }
    virtual void showFigures(const TradeCountry& partner) = 0;
};
static std::string daysText(int days) { return std::to_string(days) + "天"; }
static Column<GoodsCount> ownStock() {
    return {"我方存量", 170,
            [](const GoodsCount& load) {
                return Cell(double(story().getCitySpecialityCountByName(GlobalConstant::InfluenceID,
                                                                        {load.name})[load.name]));
            },
            nullptr, true};
}

/// "派遣商队"
struct InfluenceTradeTeamWin : AbroadForm<ExportOrder> {
    InfluenceTradeTeamWin(CityId office, CountryId country)
        : AbroadForm("InfluenceTradeTeamWin", office, country) {
        speaker = [office] {
            const City* place = getCity(office);
            return place ? place->LeaderID : HeroId();
        };
        bindGoods({ownStock(),
                   {"预计单价", 170,
                    [this](const GoodsCount& load) {
                        return Cell(order.priceOf(load.count > 0 ? load : GoodsCount{load.name, 1}));
                    },
                    nullptr, true}});
    }
    void showFigures(const TradeCountry& partner) override {
        const City* place = getCity(order.office);
        part<OfficerSlot>("mHero").set({place->LeaderID});
        setText("mValue", doNumber(order.value(), 2, "两"));
        setText("mDays", daysText(partner.daysBy(wayOf(*place))));
        setText("mDemand", doNumber(std::ceil(partner.getMaxExportValue()), 2, "两"));
    }
    std::string advice() const override {
        const ExportPlan plan = order.plan();
        if (plan.cargo.empty())
            return plan.refusal.empty() ? "所订商品眼下没有存货，商队会空手往返。"
                                        : "点选商品设置数量。" + plan.refusal;
        const ExportOrder::Season season = order.season();
        const int year = season.friendshipInYear;
        return "采购" + doNumber(plan.cost, 2, "两") + "，每季约满足外贸需求的" +
               std::to_string(int(season.share * 100)) + "%，友好每年" +
               (year ? "约" + std::string(year > 0 ? "+" : "") + std::to_string(year) : "不变") + "。" +
               plan.refusal;
    }
};
template <>
const bool entered<InfluenceTradeTeamWin> = enterWindow<InfluenceTradeTeamWin, CityId, CountryId>();

/// "商品买入"
struct BuySpecialityTradeWin : AbroadForm<ImportOrder> {
    BuySpecialityTradeWin(CityId office, CountryId country)
        : AbroadForm("BuySpecialityTradeWin", office, country) {
        officer("mHero", order.officer, {.source = Offer::Idle}, [this] { emptyLoads(); });
        auto priceOf = [country](const GoodsCount& load, int ForeignGood::*figure) {
            const TradeCountry* seller = getTradeCountry(country);
            for (auto& good : seller->sold().value_or(std::vector<ForeignGood>()))
                if (good.name == load.name) return good.*figure;
            return 0;
        };
        bindGoods(
            {{"该国存量", 170,
              [priceOf](const GoodsCount& load) { return Cell(double(priceOf(load, &ForeignGood::count))); },
              nullptr, true},
             {"买价 / 国内", 200,
              [priceOf](const GoodsCount& load) {
                  const int price = priceOf(load, &ForeignGood::buy);
                  return Cell(std::to_string(price) + " / " +
                                  std::to_string(priceOf(load, &ForeignGood::sell)),
                              price);
              },
              nullptr, true},
             ownStock()},
            [this] { return order.officer ? "" : "请先选择执行人！"; });
    }
    void showFigures(const TradeCountry&) override {
        setText("mCost", doNumber(order.cost(), 2, "两"));
        setText("mDays", daysText(order.days()));
        setText("mValue", doNumber(order.value(), 2, "两"));
    }
    std::string advice() const override {
        return order.cost() > 0
                   ? "商队往返不息，每次出发时付款；存量不足时，等该国备齐再走。途中官署失守，货物尽失。"
                   : "数量全为零时，不再从该国进货。";
    }
};
template <>
const bool entered<BuySpecialityTradeWin> = enterWindow<BuySpecialityTradeWin, CityId, CountryId>();

/// "援助赠予"
struct SupportTradeCountryWin : AbroadForm<AidOrder> {
    SupportTradeCountryWin(CityId office, CountryId country)
        : AbroadForm("SupportTradeCountryWin", office, country) {
        officer("mHero", order.officer, {.source = Offer::Idle}, [this] { emptyLoads(); });
        auto chosen = [this] { return order.officer ? "" : "请先选择执行人！"; };
        bindGoods({ownStock()}, chosen);
        auto power = [office] {
            const City* place = getCity(office);
            return place ? place->getInfluence() : nullptr;
        };
        amount("mMoney", order.money, [this, power] {
            return power() ? std::max(0, int(power()->Money - order.cost() + order.money)) : 0;
        }).refusal = chosen;
        amount("mFood", order.food, [power] { return power() ? power()->Food : 0; }).refusal = chosen;
    }
    void showFigures(const TradeCountry&) override {
        setText("mCost", doNumber(order.cost(), 2, "两"));
        setText("mDays", daysText(order.days()));
        setText("mFriendly", "+" + std::to_string(order.friendship()));
    }
    std::string advice() const override { return "货款付给产地的百姓；互市与官署里的货物早已付过钱。"; }
};
template <>
const bool entered<SupportTradeCountryWin> = enterWindow<SupportTradeCountryWin, CityId, CountryId>();
