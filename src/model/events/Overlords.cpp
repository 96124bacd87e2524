#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/events/Deadlines.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/influence/Dealings.h"
#include "model/events/Neighbours.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Codes.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cstdlib>

static void send(Request request) { GlobalConstant::world->reports<Request>().push_back(std::move(request)); }
static void say(const std::string& text) { send({.content = text}); }
static Request demand(int type, const Influence& overlord) {
    Request request{.type = type};
    request.influence = overlord.InfluenceID;
    return request;
}
static int gap(const Hero& one, const Hero* other) {
    return other ? std::abs(one.Friendly - other->Friendly) : 0;
}

void order2AttackCity(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (City* city : randomSort(we.getCityList()))
        for (City* near : city->getNearCity()) {
            if (near->isOfPlayer() || !lord.isEnemyWithInfluence(near->InfluenceID) ||
                we.isLeagueWithInfluence(near->InfluenceID) ||
                isWanted<TakeForOverlord>(lord.InfluenceID, near->CityID))
                continue;
            file(TakeForOverlord{lord.InfluenceID, near->CityID}, 120);
            return say("陛下，宗主国" + lord.InfluenceName + "要求我方120天内攻陷据点" + near->Name +
                       "，如失败，恐难以交代。");
        }
}

void order2FireHero(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (Hero* official : randomSort(story().getOfficalListWithoutLeader(we.InfluenceID))) {
        if (!official->OfficalID ||
            (gap(*official, lord.Leader()) <= 80 && gap(*official, lord.Counsellor()) <= 80))
            continue;
        Request request = demand(request::DismissOfficial, lord);
        request.hero = official->HeroID;
        return send(request);
    }
}

void order2RemoveCityLeader(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (City* city : randomSort(we.getCityList())) {
        const Hero* governor = city->Leader();
        if (!governor || governor->isInfluenceLeader() || gap(*governor, lord.Leader()) <= 120) continue;
        if (governor->QualityID != quality::Loyal && governor->QualityID != quality::Upright) continue;
        Request request = demand(request::BanishGovernor, lord);
        request.hero = governor->HeroID, request.city = city->CityID;
        return send(request);
    }
}

void order2SetFreePrisoner(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (Hero* captive : captivesOf(we)) {
        Influence* home = captive->getInfluence();
        const City* place = home && !lord.isEnemyWithInfluence(home->InfluenceID)
                                ? shelterFor(*home, Guest::Captive, captive->getPosition())
                                : nullptr;
        if (!place) continue;
        Request request = demand(request::LordFreesCaptive, lord);
        request.hero = captive->HeroID, request.city = place->CityID;
        return send(request);
    }
}

void order2KillPrisoner(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (Hero* captive : captivesOf(we)) {
        if (!lord.isEnemyWithInfluence(captive->InfluenceID)) continue;
        Request request = demand(request::LordWantsExecution, lord);
        request.hero = captive->HeroID;
        return send(request);
    }
}

void order2GetItem(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (Item* treasure : story().getAllItemCityInside()) {
        const City* place = getCity(treasure->CityID);
        if (!place || !place->isOfPlayer() || isWanted<TreasureDemand>(lord.InfluenceID, treasure->ItemID))
            continue;
        file(TreasureDemand{lord.InfluenceID, treasure->ItemID}, 60);
        return say("陛下，宗主国" + lord.InfluenceName + "要求我方60天寻得宝物" + treasure->Name +
                   "（传闻在" + place->Name + "），并上贡宗主国，如失败，恐难以交代。");
    }
}

void order2LimitArmyCount(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    for (City* city : randomSort(we.getCityList())) {
        if (city->ArmyCount <= 3000 || city->getNearCity2Influence(lord.InfluenceID).size() < 2) continue;
        Request request = demand(request::ReduceGarrison, lord);
        request.city = city->CityID;
        return send(request);
    }
}

void order2GetMoneyAndFood(Influence& we, const Powers& they) {
    Request request = demand(request::PayTribute, *they.front());
    request.money = product(we.Money, 0.2), request.food = product(we.Food, 0.1);
    send(request);
}

/// A vassal without land gets the least of the great cities, from a lord who can afford it.
void giveCityAsGift(Influence& we, const Powers& they) {
    Influence& lord = *they.front();
    const Hero* ruler = lord.Leader();
    const Cities great = lord.getCityList(PlaceKind::AnyCity);
    if (!ruler || ruler->AmbitionID != ambition::None || !we.getCityList().empty() || great.size() < 4)
        return;
    City& gift = **std::min_element(great.begin(), great.end(), [](City* a, City* b) {
        return a->People + a->NormalSoldier < b->People + b->NormalSoldier;
    });
    gift.removeLeader();
    handOver(gift, we.InfluenceID);
    say("陛下，宗主国" + lord.InfluenceName + "得知我方难处，特意赠送据点" + gift.Name + "。");
}

bool reinforce(Influence& we, Influence& giver, City& place, double base, const std::string& whoSent) {
    const Hero* ruler = giver.Leader();
    if (!ruler) return false;
    const int tenths = byCode(ruler->QualityID.text(), {6, -3, 0, 0, -5}) +
                       byCode(ruler->PersonalityID.text(), {0, 3, 0, -4, 0}) +
                       byCode(ruler->AmbitionID.text(), {-2, 0, 0, 0, 0});
    const double factor = base + we.getLeagueFriendly(giver.InfluenceID) * 0.01 + tenths * 0.1;
    const int defenders = place.getArmyCount();
    int men = product(defenders, factor);
    City* from = nullptr; // our own corps has to part with them
    if (story().isOneHouse(we.InfluenceID, giver.InfluenceID)) {
        for (City* one : giver.getCityList())
            if (!from || one->ArmyCount > from->ArmyCount) from = one;
        men = from ? std::min(men, from->ArmyCount / 2) : 0;
    }
    for (ArmyId id : GlobalConstant::world->armiesOnMap()) {
        const Army* army = getArmy(id);
        if (!army || army->AttackCity != place.CityID || army->getArmyCount() < defenders * 1.5 || men <= 0)
            continue;
        if (from) from->ArmyCount -= men, from->dealData();
        place.ArmyCount = sum(place.ArmyCount, men);
        place.dealData();
        say("陛下，" + whoSent + "给我们送来" + std::to_string(men) + "名援军，已经到达" + place.Name +
            "城下了。");
        return true;
    }
    return false;
}

void giveResource2AttachCity(Influence& we, const Powers& they) {
    static const PowerEventId works[] = {marker::MonanWallBegun, marker::GuanzhongWallBegun,
                                         marker::LiangzhouWallBegun, marker::CanalBegun,
                                         marker::SkyRoad}; // that eat bricks and clay
    if (std::none_of(std::begin(works), std::end(works), [&](PowerEventId work) { return we.isEvent(work); }))
        return;
    bool given = false;
    for (const char* name : {"青砖", "粘土"})
        for (Speciality* goods : story().getCitySpecialityByName(we.InfluenceID, name)) {
            City* city = getCity(goods->CityID);
            if (!city ||
                (!city->isMatchCityLook(PlaceKind::TownLook) &&
                 !city->isMatchCityLook(PlaceKind::VillageLook) && !city->isMatchCityLook(PlaceKind::Port)))
                continue;
            if (std::none_of(they.begin(), they.end(), [&](Influence* vassal) {
                    return !city->getNearCity2Influence(vassal->InfluenceID).empty();
                }))
                continue;
            goods->Count = City::MAX_SPECIALITY;
            goods->dealData();
            given = true;
        }
    if (given) notify(notice::VassalsGifts, "附属国向我方进贡了青砖和粘土。");
}

/// Where the vassals' armies stand the land lies open.
void shareMapMaskByAttachArmy(Influence&, const Powers& they) {
    bool seen = false;
    for (Influence* vassal : they)
        for (const Army* army : vassal->getArmyList())
            if (army->isOutside()) seen |= GlobalConstant::world->uncover(MapPoint{army->ArmyX, army->ArmyY});
    if (seen) notify(notice::SharedScouting, "附属国的部队向我方分享了情报。");
}

void sendAttachArmy2AttackArmy(Influence&, const Powers& they) {
    const std::vector<ArmyId> armies = GlobalConstant::world->armiesOnMap();
    for (ArmyId id : armies) {
        Army* army = getArmy(id);
        City* target = army && army->kind() == Army::Field ? getCity(army->AttackCity) : nullptr;
        if (!target || !target->isOfOurHouse()) continue;
        for (Influence* vassal : they)
            for (City* near : target->getNearCity2Influence(vassal->InfluenceID)) {
                const std::string name = army->Name;
                if (army->InfluenceID != vassal->InfluenceID && near->sendArmyToAttackArmy(*army))
                    return notify(notice::VassalsTroops, "附属国的据点" + near->Name + "派兵截击进攻" +
                                                             target->Name + "的部队" + name + "。");
            }
    }
}
