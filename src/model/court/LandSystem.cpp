#include "model/court/LandSystem.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/city/Harvest.h"
#include "model/court/Meeting.h"
#include <algorithm>

std::span<const LandSystemOrder::System> LandSystemOrder::systems() {
    static const System all[] = {
        {farmland::WellField, "井田制",
         "天下之田皆归国有，成年男丁人人授田，自耕自食。约九分之一为公田，众人轮流代耕，所获尽归国库。"
         "官府不卖田，百姓不得占有买卖。贫富相近，秩序安稳；然而耕作不勤，农人困守田间，工商与市集难兴。"},
        {farmland::TaxByLand, "税亩制",
         "田可私有。官府把官田卖给农户，每亩每熟收田租0.2石，此外不再征税。卖不掉的官田可以出租或雇人耕种。"
         "百姓勤于耕作，人口大增；然而田地买卖不禁，兼并日重，破产的农户沦为佃户，或流入城镇。"},
        {farmland::TaxByHead, "丁亩制",
         "田可私有，但一户只能按人丁之数购田。每亩每熟缴丁税，值粮0.4石，折成库金。"
         "卖不掉的官田可以出租或雇人耕种。"
         "百姓较为勤勉，兼并受到抑制，贫富渐近，添丁有利；田地分尽之后，余下的人多往城镇谋生。"},
        {farmland::EqualField, "均田制",
         "田可私有。每户农家授活命田三亩，不收粮税。有余力者可向官府加买，每亩每熟收田租0.2石，此外不再征税。"
         "卖不掉的官田可以出租或雇人耕种。百姓勤于耕作，人口大增；兼并虽有，终归和缓。"},
        {farmland::Household, "户田制",
         "天下之田皆归国有，每户必须耕种五亩，收成一半上缴。官府不卖田，有余力者可向官府租种。"
         "军粮充足，没有兼并；然而百姓无心耕作，逃亡者多，工商几乎不得发展。"}};
    return all;
}
LandSystemOrder LandSystemOrder::proposal() {
    return {courtPower() ? courtPower()->getFarmlandSystem() : farmland::WellField};
}

Prospects LandSystemOrder::prospects() const {
    if (!courtPower()) return {};
    const auto value = Influence::getFarmlandValue(system);
    return {{"劳动积极性", doNumber(value.initiative)},
            {"人口增长率", doNumber(value.grow)},
            {"土地兼并度", doNumber(value.merger)},
            {"现行每次收成",
             doNumber(courtPower()->harvestUnder(courtPower()->getFarmlandSystem(), false), 2, "石")},
            {"改制后收成", doNumber(courtPower()->harvestUnder(system, true), 2, "石")}};
}

std::string LandSystemOrder::refusal() const {
    if (!courtPower()) return "朝会已经结束。";
    if (!story().isFstRoundOfYear()) return "陛下，仅在每年一月更改田亩制度。";
    for (const City* place : courtPower()->getCityList())
        if (place->getExtraContent(City::private_fields) >= 1)
            return "本势力还存在私田，如需更改田亩制度，必须先回收所有私田。";
    return courtPower()->FoodPrice > 8 ? "" : "目前粮价低于9，百姓穷苦，不适宜更改田亩制度。";
}

Outcome LandSystemOrder::carryOut() const {
    const auto all = systems();
    const auto chosen = std::ranges::find(all, system, &System::code);
    if (chosen == all.end()) return refused("请选择制度。");
    if (std::string why = refusal(); !why.empty()) return refused(why);
    courtPower()->clearFarmlandSystem();
    courtPower()->setEvents(system);
    if (system == farmland::EqualField)
        for (City* place : courtPower()->getCityList())
            place->addExtraContent(City::private_fields, allotmentOf(*place));
    return done(std::string("本势力的田亩制度修订为") + chosen->name + "。");
}
