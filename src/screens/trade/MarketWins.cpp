#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/GoodsTable.h"
#include "kit/OrderForm.h"
#include "model/action/Action.h"
#include "model/goods/Speciality.h"
#include "model/trade/GoodsOrder.h"
#include "screens/trade/CitySpecialityWin.h"

/// What a border market buys: of its own goods once, or every ten days, and from friends nearby.

template <class Order> struct MarketForm : FormOf<Order> {
    using FormOf<Order>::FormOf;

  protected:
    using FormOf<Order>::order;
    void chooseGoods() {
        openWindow<CitySpecialityWin>(this->city, order.goods, this->whileOpen([this](SpecialityId goods) {
            order.goods = goods;
            goodsChosen();
            this->refresh();
        }));
    }
    virtual void goodsChosen() {}
    void showGoods() {
        const Speciality* goods = getSpeciality(order.goods);
        this->setText("mSpeciality", goods ? goods->Name : "选择");
    }
};

/// "特产交易"
struct CityAffairSpecialityBusinessWin : MarketForm<MarketOrder> {
    explicit CityAffairSpecialityBusinessWin(CityId market)
        : MarketForm("CityAffairSpecialityBusinessWin", market) {
        officer("mHero", order.officer, {.source = Offer::Idle},
                [this] { order.goods = {}, order.count = 0; });
        onClick("mSpeciality", [this] { chooseGoods(); });
        amount("mCount", order.count, [this] { return order.most(); }).refusal = [this] {
            return !order.officer ? "请先选择执行人物！" : !order.goods ? "请先选择交易特产！" : "";
        };
    }
    void goodsChosen() override { order.count = 0; }
    void show() override {
        showGoods();
        setText("txtTips", order.goods && order.count > 0 ? "总计：" + doNumber(order.cost()) + "金" : "");
    }
    std::string advice() const override {
        return StandingOrder::runningAt(city) ? "此举会终止这里的自动交易。"
                                              : "购入的特产存放在此，请组建商队运出。";
    }
};
template <>
const bool entered<CityAffairSpecialityBusinessWin> =
    enterWindow<CityAffairSpecialityBusinessWin, CityId>({"特产交易", MarketOrder::refusalAt});

/// "自动交易": whoever leaves it by 取消 is asked whether the order that runs shall end.
struct CityAffairAutoBusinessWin : MarketForm<StandingOrder> {
    explicit CityAffairAutoBusinessWin(CityId market) : MarketForm("CityAffairAutoBusinessWin", market) {
        speaker = nullptr;
        onClick("mSpeciality", [this] { chooseGoods(); });
        amount("mCount", order.count, [] { return StandingOrder::MOST; }).refusal = [this] {
            return order.goods ? "" : "请先选择特产！";
        };
        onClick("mLeave", [this] {
            if (!StandingOrder::runningAt(city)) return close();
            auto leave = whileOpen([this] { close(); });
            showConfirm(
                "陛下，是否撤销自动交易，选“确定”直接撤销，选“取消”则关闭窗口。",
                [market = city, leave] {
                    if (Action* running = StandingOrder::runningAt(market)) running->deleteAction();
                    leave();
                },
                leave);
        });
    }
    void show() override {
        showGoods();
        setText("txtTips", order.goods && order.count > 0 ? "预计：" + doNumber(order.cost()) + "金" : "");
    }
    std::string advice() const override {
        const City* market = getCity(city);
        return market && market->isRecruitSoldier
                   ? "此地本旬已招兵或购货，现在安排，隔一旬开始。"
                   : "每旬末由这里未行动的官员购入。此后若在此地招兵或另行购货，自动交易随即终止。";
    }
};
template <>
const bool entered<CityAffairAutoBusinessWin> = enterWindow<CityAffairAutoBusinessWin, CityId>({"自动交易"});

/// "友邦贸易"
struct NearCitySpecialityWin : FormOf<FriendsOrder> {
    explicit NearCitySpecialityWin(CityId market) : FormOf("NearCitySpecialityWin", market) {
        officer("mHero", order.officer, {.source = Offer::Idle}, [this] { order.loads.clear(); });
        auto& goods = part<GoodsTable>("mGoods");
        goods.refusal = [this] { return order.officer ? "" : "请先选择执行人。"; };
        goods.mostOf = [this](const Speciality& one) { return order.most(one); };
        goods.bind(
            order.loads, [this] { return order.capacity(); }, [this] { refresh(); }, "购买",
            {{"产地", 170,
              [](const Speciality& one) {
                  const City* seller = getCity(one.CityID);
                  return Cell(seller ? seller->Name : "－");
              }},
             {"我方所需", 170,
              [market](const Speciality& one) {
                  const City* place = getCity(market);
                  const double wanted = place ? wantedByCities(place->InfluenceID, one.Name) : 0;
                  return Cell(wanted >= 1 ? doNumber(wanted) : "－", wanted);
              },
              nullptr, true},
             {"到达", 110,
              [this](const Speciality& one) {
                  const int days = order.days(one);
                  return Cell(std::to_string(days) + "日", days);
              },
              nullptr, true}});
    }
    void show() override {
        part<GoodsTable>("mGoods").setRows(order.offers());
        int load = 0;
        for (auto& one : order.loads) load += one.count;
        setText("mLoad", std::to_string(load) + " / " + std::to_string(order.capacity()));
        setText("mCost", doNumber(order.cost(), 2, "两"));
    }
};
template <>
const bool entered<NearCitySpecialityWin> = enterWindow<NearCitySpecialityWin, CityId>({"友邦贸易"});
