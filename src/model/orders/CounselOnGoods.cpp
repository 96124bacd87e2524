#include "model/orders/PlaceNeeds.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "model/court/Meeting.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Granary.h"
#include "model/orders/DischargeOrder.h"
#include "model/orders/FoodOrder.h"
#include "model/orders/GovernmentOrder.h"
#include "model/orders/TaxOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/research/ResearchOrder.h"
#include "model/trade/Caravan.h"
#include "model/trade/GoodsOrder.h"
#include <algorithm>

/// The granary won't last until the harvest: grain is bought while there is some to be had, and whom it can't
/// feed goes home by and by.
Counsel feed(const City& city, const Influence& power) {
    const double missing = forecastOf(power).missing();
    const std::string text = missing > 0 ? "军粮撑不到下次收成，还缺" + doNumber(missing, 2, "石") + "。"
                                         : std::string("粮仓已空，招来的兵也无粮可吃。");
    const FoodOrder buy = FoodOrder::bestFor(city);
    const DischargeOrder home = DischargeOrder::proposal(city);
    if (const City* market = getCity(buy.city); buy.refusal().empty())
        return advise<FoodOrder>(text +
                                     (market == &city
                                          ? "不如趁早买入。"
                                          : market->Name + "的" + getHero(buy.trader)->getFullName() +
                                                "一次能买" + doNumber(buy.food, 2, "石") + "。") +
                                     (home.men > 0 ? "光靠买粮仍养不起全军，还须让闲兵归田。" : ""),
                                 Matter::BuyFood, *market);
    if (home.refusal().empty())
        return advise<DischargeOrder>(text + "买不来这么多，不如先让" + doNumber(home.men) + "名闲兵归田。",
                                      Matter::Discharge, city);
    const std::string later = whyFoodWaits(city);
    return {text + (!later.empty()     ? later
                    : power.Money <= 0 ? "库金已空，买不起粮。"
                                       : "能买到的不够吃一天，只有减少兵员。")};
}
std::string whyFoodWaits(const City& city) {
    if (!FoodOrder::refusalAt(city).empty()) return "下一旬再买。";
    return story().getInfluenceOfficalNoAction(city.InfluenceID).empty() ? "官员本旬都已行动，下一旬再买。"
                                                                         : "";
}

void PlaceNeeds::buyGoods() {
    if (!city.isMatchCityLook(PlaceKind::Market)) return;
    if (city.getCityOffical().empty()) {
        const auto isMissed = [this](const Speciality* goods) {
            return wantedByCities(city.InfluenceID, goods->Name) > goods->Count;
        };
        if (std::ranges::none_of(city.getCitySpeciality(), isMissed)) return;
        if (isSomebodyComingTo(city)) all.push_back({"派来的官员正在路上，到了便可购买特产。"});
        else if (canBeGiven<SummonsOrder>(city))
            all.push_back({"此地卖我方城池升级所缺的特产，却没有官员采办，不如传召一位来。", Matter::Summon,
                           city.CityID});
    } else if (MarketOrder::refusalAt(city).empty()) {
        const MarketOrder order = MarketOrder::proposal(city);
        if (const Speciality* goods = getSpeciality(order.goods); goods && order.count > 0)
            suggest<MarketOrder>("我方城池升级还缺" + goods->Name + "，此地买得到。", Matter::BuyGoods);
    }
}
/// Said once a month and at the seat alone, from where the rate reaches all places, and only while another
/// one would be better: it can be set once a year.
void PlaceNeeds::setTaxes() {
    const Hero* ruler = power ? power->Leader() : nullptr;
    if (ruler && ruler->Position == city.CityID && story().isFstRoundOfMonth() && !city.isModifyTax &&
        TaxOrder::refusalAt(city).empty() && TaxOrder::proposal(city).rate != city.Tax)
        suggest<TaxOrder>("今年的税率还没有设定，可以在此一并推广到各地。", Matter::SetTaxes);
}
/// What a city lacks to rise.
void PlaceNeeds::fetchGoods() {
    const auto missing = shortageOf(city);
    if (!missing) return;
    const std::string text = "升级还缺" + missing->goods + doNumber(double(int(missing->count)));
    if (const City* source = missing->source; source && source->ArmyCount > 0) // who guards them
        all.push_back(
            {text + "，" + source->Name + "有货。", Matter::SendCaravan, source->CityID, city.CityID});
    else if (missing->stock > 0 && isInReachOfCourt(city))
        all.push_back({text + "，商队不会带来，可在朝会上命工部“物资调配”拨给。"});
    else if (const City* market = missing->market)
        all.push_back({text + "，可在" + market->Name + "买到。", Matter::VisitMarket, market->CityID});
    else if (const City* maker = missing->maker) {
        const Influence* owner = maker->getInfluence();
        all.push_back({text + "，最近的产地是" + maker->Name +
                       (owner ? "（" + owner->InfluenceName + "）。" : "（无主）。")});
    }
}
void PlaceNeeds::govern() {
    const bool canGrow = std::ranges::any_of(
        GovernmentOrder::fields(), [&](auto& field) { return city.*field.work.value < City::MAX_PROPERTY; });
    if (isCity && canGrow && GovernmentOrder::proposal(city).official)
        suggest<GovernmentOrder>("城中还有官员本旬未行动，可以派去治理。", Matter::Govern);
}
void PlaceNeeds::research() {
    if (const ResearchOrder next = ResearchOrder::proposal(city); isCity && next.isWorthwhile())
        suggest<ResearchOrder>("库金充裕，不妨在此研发" + next.row()->Name + "。", Matter::Research);
}
