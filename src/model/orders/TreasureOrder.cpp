#include "model/orders/TreasureOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

std::vector<Item*> TreasureOrder::offered(InfluenceId power) { return story().getInfluenceItemList(power); }
std::vector<Hero*> TreasureOrder::bearers(InfluenceId power) { return story().getOfficalList(power); }

static Hero* bearerOf(const Item& item) { return story().getItemFromHero(item.ItemID, item.StyleID); }
const Hero* TreasureOrder::owner() const {
    const Item* treasure = getItem(item);
    return treasure ? bearerOf(*treasure) : nullptr;
}

std::string TreasureOrder::refusal() const {
    const Item* treasure = getItem(item);
    const Influence* power = treasure ? getInfluence(treasure->InfluenceID) : nullptr;
    if (!power || !power->isPlayer()) return "请选择我方的宝物。";
    const Hero *now = owner(), *next = getHero(bearer);
    const auto ours = bearers(power->InfluenceID);
    if (now && !std::ranges::count(ours, now)) return treasure->Name + "流落在外，无从收回。";
    if (next ? !std::ranges::count(ours, next) : !now) return "请选择受赐的人物。";
    if (!next) return "";
    if (now == next) return treasure->Name + "已在" + next->getFullName() + "手中。";
    return next->isSetItem(*treasure) ? "" : Hero::refusal("装备", *treasure);
}

Prices TreasureOrder::prices() const {
    const Hero *now = owner(), *next = getHero(bearer);
    const Item* treasure = getItem(item);
    if (!treasure || now == next || story().config().NoDead) return {};
    Prices all;
    auto lose = [&](const Hero* loser, const Item* lost, int gained) {
        const int year = 36, less = loser && lost ? lost->Round - gained : 0;
        if (less > 0 && loser->DeathRound - less - story().nGameRounds <= year)
            all.push_back({Price::Official,
                           {loser->getFullName()},
                           "断送{}的性命：他全赖" + lost->Name + "续命，失之不出一年必死"});
    };
    lose(now, treasure, 0);
    if (next) lose(next, next->laidDownFor(*treasure, object), treasure->Round);
    return all;
}

Outcome TreasureOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Item& treasure = *getItem(item);
    Hero *old = bearerOf(treasure), *next = getHero(bearer);
    if (old && !old->deleteItem(treasure)) return refused(Hero::refusal("卸下", treasure));
    if (!next) return done("臣已将" + treasure.Name + "交还内府。");
    if (std::string why = next->addItem(treasure, object); !why.empty()) {
        if (old) old->addItem(treasure); // he keeps it
        return refused(why);
    }
    return done("谢陛下赐宝！臣必不离左右。");
}
