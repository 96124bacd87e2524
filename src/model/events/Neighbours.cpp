#include "model/events/Neighbours.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/events/Deadlines.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/world/ReportKinds.h"
#include "model/world/World.h"
#include <algorithm>

static bool has(const Powers& list, InfluenceId power) {
    return std::any_of(list.begin(), list.end(), [&](Influence* one) { return one->InfluenceID == power; });
}

void requestForLeague(Influence& we, const Powers& they) {
    auto& requests = GlobalConstant::world->reports<Request>();
    if (!demandFrom(we, request::AllianceWithGold, [&](const City&, const City& near) {
            const Influence* power = near.getInfluence();
            const Hero* ruler = power->Leader();
            return has(they, near.InfluenceID) && ruler && ruler->AmbitionID.text() >= "A3" &&
                   we.level() > 0 && power->level() > we.level(); // the modest seek those above them
        }))
        return;
    Request& offer = requests.back();
    const int wished =
        std::max(10000, product((100 - we.getLeagueFriendly(offer.influence)) * 10, we.Famous));
    offer.money = std::min<double>(wished, getInfluence(offer.influence)->Money); // he sends what he has
}

void requestForAttach(Influence& we, const Powers& they) {
    const int limit = we.getArmyCount() / 10;
    demandFrom(we, request::TheySubmit, [&](const City&, const City& near) {
        const Influence* power = near.getInfluence();
        return has(they, near.InfluenceID) && !we.isLeagueWithInfluence(near.InfluenceID) &&
               power->getCityList(PlaceKind::SettledPlace).size() == 1 && power->getArmyCount() < limit;
    });
}

void requestForAttached(Influence& we, const Powers&) {
    demandFrom(we, request::SubmitOrFight, [&](const City&, const City& near) {
        const int level = near.getInfluence()->level();
        return !we.isLeagueWithInfluence(near.InfluenceID) && level >= 0 && level < 4 && level < we.level();
    });
}

/// Two neighbours of the player's strongest place: the friendlier one wants the other one's place attacked.
void requestForAttack(Influence& we, const Powers& they) {
    const Cities places = we.getCityList();
    auto strongest = std::max_element(places.begin(), places.end(),
                                      [](City* a, City* b) { return a->getArmyCount() < b->getArmyCount(); });
    if (strongest == places.end()) return;
    Cities near = (*strongest)->getNearCity();
    std::erase_if(near, [&](City* city) { return !has(they, city->InfluenceID); });
    std::stable_sort(near.begin(), near.end(), [&](City* a, City* b) {
        return we.getLeagueFriendly(a->InfluenceID) > we.getLeagueFriendly(b->InfluenceID);
    });
    auto target = std::find_if(near.begin(), near.end(), [&](City* city) {
        const InfluenceId asks = near.front()->InfluenceID;
        return city->InfluenceID != asks && city->People > 0 && !isWanted<PaidCampaign>(asks, city->CityID) &&
               !isWanted<CampaignForMoney>(asks, city->CityID);
    });
    if (target == near.end()) return;
    Request wish{.type = chance(0.5) ? 12 : 13};
    wish.path = GlobalConstant::world->getPath2City(*near.front(), **target).path;
    if (wish.path.empty()) return;
    wish.city = (*strongest)->CityID, wish.nearcity = near.front()->CityID, wish.target = (*target)->CityID;
    wish.influence = near.front()->InfluenceID;
    GlobalConstant::world->reports<Request>().push_back(wish);
}

Heroes captivesOf(const Influence& power) {
    const World& world = *GlobalConstant::world;
    Heroes captives;
    if (world.isSearchPrisonerByPlayer) // whom the rules have looked up in this round
        for (HeroId id : world.arrPrisonerByPlayer) captives.push_back(getHero(id));
    if (captives.empty()) captives = power.getAllPrisoner();
    std::erase_if(captives, [&](Hero* hero) {
        return !hero || hero->IdentityID != identity::Captive || !hero->InfluenceID ||
               hero->InfluenceID == power.InfluenceID;
    });
    return randomSort(captives);
}

template <std::size_t count>
static void draw(const Approach (&ways)[count], Influence& we, const Powers& they) {
    if (!they.empty()) ways[std::size_t(randomReal() * count)](we, they);
}

void approachPlayer() {
    StoryInfo& game = story();
    Influence* we = getInfluence(GlobalConstant::InfluenceID);
    if (!we || we->isShow <= 0) return;
    const InfluenceId player = we->InfluenceID;
    City* besieged = nullptr;
    for (City* city : randomSort(we->getCityList()))
        if (city->EventID == state::War) besieged = city;

    if (game.isFstRoundOfMonth()) {
        Powers allies = game.getInfluenceList_League(player);
        std::erase_if(allies, [&](Influence* power) {
            const LeagueRow* bond = we->stance(power->InfluenceID);
            return !bond || bond->isLeague != 1 || bond->Rounds <= 0;
        });
        static constexpr Approach ways[] = {askForSaveCity,      setFriendlyMarry, askForSetFreePrisoner,
                                            killPrisonerForItem, getFoodGift,      shareMapMask,
                                            recommendNewLeague};
        const Powers they = randomSort(allies);
        if (!askForAttackCity(*we, they)) draw(ways, *we, they);
    }
    if (game.isSecRoundOfMonth()) {
        const Powers overlords = game.getInfluenceList_Attached(player);
        static constexpr Approach orders[] = {
            order2AttackCity,      order2FireHero,        order2RemoveCityLeader,
            order2SetFreePrisoner, order2KillPrisoner,    order2GetItem,
            order2LimitArmyCount,  order2GetMoneyAndFood, giveCityAsGift};
        if (!besieged) draw(orders, *we, overlords);
        else if (!overlords.empty()) reinforce(*we, *overlords.front(), *besieged, 0.8, "我们的宗主国");
        static constexpr Approach wishes[] = {requestForLeague, requestForAttach, requestForAttack,
                                              requestForAttached};
        Powers neutral = game.getInfluenceList_Simple(player);
        std::erase_if(neutral,
                      [&](Influence* one) { return game.headOf(one->InfluenceID) != one->InfluenceID; });
        draw(wishes, *we, neutral); // a corps' lord speaks for it
    }
    if (game.isThirdRoundOfMonth()) {
        Powers vassals = randomSort(game.getInfluenceList_Attach(player));
        static constexpr Approach services[] = {shareMapMaskByAttachArmy, giveResource2AttachCity,
                                                sendAttachArmy2AttackArmy};
        if (!besieged) draw(services, *we, vassals);
        else {
            for (InfluenceId corps : game.getInfluenceCorpsList(player))
                vassals.push_back(getInfluence(corps));
            if (Influence* const* helper = randomOf(vassals))
                reinforce(*we, **helper, *besieged, 0.3,
                          we->isCorpsByForInfluence((*helper)->InfluenceID) ? "我方军团" : "附属国");
        }
    }
}
