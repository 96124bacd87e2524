#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Granary.h"
#include "model/orders/FoodOrder.h"
#include <cmath>

/// Food is bought and sold in a place: two windows with one layout.
struct FoodTradeWin : FormOf<FoodOrder> {
    FoodTradeWin(CityId city, FoodOrder::Side side);
    void show() override { setText("mMoney", doNumber(order.money(), 2, "两")); }
    std::string advice() const override;
};
struct CityAffairBuyFoodWin : FoodTradeWin {
    explicit CityAffairBuyFoodWin(CityId city) : FoodTradeWin(city, FoodOrder::Buy) {}
};
struct CityAffairSellFoodWin : FoodTradeWin {
    explicit CityAffairSellFoodWin(CityId city) : FoodTradeWin(city, FoodOrder::Sell) {}
};
template <>
const bool
    entered<FoodTradeWin> = enterWindow<CityAffairBuyFoodWin, CityId>({"买入军粮", FoodOrder::refusalAt}) &&
                            enterWindow<CityAffairSellFoodWin, CityId>({"卖出军粮", FoodOrder::refusalAt});

FoodTradeWin::FoodTradeWin(CityId city, FoodOrder::Side side) : FormOf("FoodTradeWin", city) {
    const bool buys = side == FoodOrder::Buy;
    if (const City* place = getCity(city)) order = FoodOrder::proposal(*place, side);
    setText("mPanel", buys ? "买入军粮" : "卖出军粮");
    part<stage::ValueField>("mMoney").setCaption(buys ? "花费金钱" : "收入金钱");
    officer("mHero", order.trader, HeroWish{}, [this] { order.haggle(); });
    auto& food = amount("mFood", order.food, [this] { return order.most(); });
    food.setCaption(buys ? "买入数量" : "卖出数量");
    food.refusal = [this] { return order.trader ? "" : "请选择执行人物！"; };
    speaker = [] { return HeroId(); };
}

std::string FoodTradeWin::advice() const {
    City& place = *getCity(city);
    const bool buys = order.side == FoodOrder::Buy;
    const double left = forecastOf(*place.getInfluence()).least + (buys ? order.food : -order.food);
    return "本城今日粮价: " + std::to_string(place.getFoodPrice()) + "石每两，经" +
           getHero(order.trader)->getFullName() + "议价后优惠粮价：" + std::to_string(order.price) +
           "石每两。" +
           (buys ? "每两换得的粮越多越合算；一年之内买得越勤，粮价越贵。"
                 : "每两换去的粮越少越合算；货款由本地民间支付。") +
           (left < 0 ? "成交之后，军粮到下次收成还缺" + doNumber(std::ceil(-left), 2, "石") + "。"
                     : "成交之后，军粮足够支撑到下次收成。");
}
