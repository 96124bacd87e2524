#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/family/WeddingOrder.h"
#include "model/influence/Influence.h"
#include "screens/family/PalaceForm.h"

/// "娶妻纳妾": the ruler beside the woman whom he asks.
struct InfluenceLeaderMarryWin : CoupleForm<WeddingOrder> {
    explicit InfluenceLeaderMarryWin(CityId city)
        : CoupleForm("娶妻纳妾", city, "InfluenceLeaderMarryResultWin") {
        setShown("mChooseLeft", false);
        setText("mChooseRight", "选择对象");
        onClick("mChooseRight", [this, city] {
            pickHeroes({.city = city,
                        .source = Offer::SingleWomen,
                        .figures = "性格 志向 理义",
                        .chosen = {order.bride},
                        .title = "选择对象"},
                       whileOpen([this](const std::vector<HeroId>& chosen) {
                           order.bride = chosen.empty() ? HeroId() : chosen.front();
                           refresh();
                       }));
        });
    }
    void show() override {
        const City& place = *getCity(city);
        const Influence* power = place.getInfluence();
        const Hero* bride = getHero(order.bride);
        showSide("Left", rulerOf(place), {"声望", power ? std::to_string(power->Famous) : "0"});
        showSide("Right", bride, {"身份", bride ? bride->getIdentity() : ""});
    }
    std::string advice() const override {
        if (const int fame = getHero(order.bride) ? order.missingFame() : 0)
            return "陛下与她性情相去太远，她不会点头，声望尚缺" + std::to_string(fame) + "。";
        const std::string sacrifice = order.sacrifice();
        return sacrifice.empty() ? "声望、能力与名位是陛下的底气；两人性情越近，她越容易点头。" : sacrifice;
    }
};
template <>
const bool entered<InfluenceLeaderMarryWin> =
    enterWindow<InfluenceLeaderMarryWin, CityId>({"娶妻纳妾", rulerTakesNoWife});
