#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/events/Deadlines.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/influence/Dealings.h"
#include "model/events/Neighbours.h"
#include "model/family/Marriage.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cstdlib>

/// The player's place beside this one that has an army, or expects one; null when there is none.
static City* helperOf(const City& place, const Influence& we) {
    const std::vector<Army*> marching = story().getInfluenceArmyOutList(we.InfluenceID);
    for (City* near : place.getNearCity2Influence(we.InfluenceID))
        if (!near->getCityFightArmyList().empty() || std::ranges::any_of(marching, [&](const Army* army) {
                return army->kind() == Army::Field &&
                       (army->TargetCity == near->CityID || army->AttackCity == place.CityID);
            }))
            return near;
    return nullptr;
}

void askForSaveCity(Influence& we, const Powers& they) {
    for (Influence* power : they)
        for (City* place : power->getCityList()) {
            City* helper = place->EventID == state::War ? helperOf(*place, we) : nullptr;
            if (!helper || isWanted<SaveAlly>(power->InfluenceID, place->CityID)) continue;
            file(SaveAlly{power->InfluenceID, place->CityID}, 90);
            return notify(notice::CallForHelp, place->Name + "受到攻击，友方" + power->InfluenceName + "向" +
                                                   helper->Name +
                                                   "请求支援。如90天后此据点仍在其手中，陛下将声名大振。");
        }
}

bool askForAttackCity(Influence& we, const Powers& they) {
    for (Influence* power : they)
        for (Army* army : randomSort(power->getArmyList())) {
            City* target =
                army->kind() == Army::Field && army->isOutside() ? getCity(army->AttackCity) : nullptr;
            if (!target || target->isOfPlayer() || target->InfluenceID == power->InfluenceID) continue;
            if (target->InfluenceID && we.isLeagueWithInfluence(target->InfluenceID)) continue;
            City* helper = helperOf(*target, we);
            if (!helper || isWanted<FightBeside>(power->InfluenceID, target->CityID)) continue;
            file(FightBeside{power->InfluenceID, target->CityID}, 90);
            notify(notice::CallToSiege, "友方" + power->InfluenceName + "正向" + target->Name +
                                            "发动攻击，并邀请我方据点" + helper->Name +
                                            "合围攻击。如90天后此据点归其所有，陛下将声名大振。");
            return true;
        }
    return false;
}

void setFriendlyMarry(Influence& we, const Powers& they) {
    Hero* groom = nullptr;
    for (Hero* man : story().getInfluenceMaleHero(we.InfluenceID, we.LeaderID))
        if (!groom && man->getHeroAge() >= 25 && man->getPosition() &&
            story().getHeroWife(man->HeroID).empty())
            groom = man;
    if (!groom) return;
    for (Influence* power : they) {
        if (we.getLeagueFriendly(power->InfluenceID) < 80) continue;
        for (Hero* bride : story().getInfluenceSingleGirl(power->InfluenceID, power->LeaderID)) {
            if (bride->getHeroAge() > 25 || std::abs(bride->Friendly - groom->Friendly) >= 100 ||
                !wed(*groom, *bride))
                continue;
            delight(*groom), delight(*bride);
            return notify(notice::HappyMatch, "友方" + power->InfluenceName + "促成" + bride->getFullName() +
                                                  "与我方" + groom->getFullName() +
                                                  "喜结良缘，结为夫妇。两人能力与功绩有所上升。");
        }
    }
}

void askForSetFreePrisoner(Influence& we, const Powers& they) {
    for (Hero* captive : captivesOf(we))
        for (Influence* power : they) {
            Influence* home = captive->getInfluence();
            City* place = home && !power->isEnemyWithInfluence(home->InfluenceID)
                              ? shelterFor(*home, Guest::Captive, captive->getPosition())
                              : nullptr;
            if (!place) continue;
            Request plea{.type = request::AllyFreesCaptive};
            plea.hero = captive->HeroID, plea.city = place->CityID, plea.influence = power->InfluenceID;
            return GlobalConstant::world->reports<Request>().push_back(plea);
        }
}

/// A treasure that lies in the ally's land, for the head of his enemy.
void killPrisonerForItem(Influence& we, const Powers& they) {
    const Heroes captives = captivesOf(we);
    if (captives.empty()) return;
    for (Item* treasure : story().getAllItemCityInside()) {
        const City* place = getCity(treasure->CityID);
        for (Influence* power : they) {
            if (!place || place->InfluenceID != power->InfluenceID) continue;
            for (Hero* captive : captives) {
                if (!power->isEnemyWithInfluence(captive->InfluenceID)) continue;
                Request plea{.type = request::TreasureForExecution};
                plea.hero = captive->HeroID, plea.item = treasure->ItemID,
                plea.influence = power->InfluenceID;
                return GlobalConstant::world->reports<Request>().push_back(plea);
            }
        }
    }
}

void getFoodGift(Influence& we, const Powers& they) {
    if (we.UseFoodPerDay > 0 && we.Food / we.UseFoodPerDay >= 60) return;
    for (Influence* power : they) {
        if (we.getLeagueFriendly(power->InfluenceID) < 60) continue;
        const int gift = power->Food / 10;
        power->setFood(-gift), we.setFood(gift);
        for (City* city : we.getCityList())
            if (city->NongYe > 900) city->updateEvent(state::Relief);
        return notify(notice::FoodGift, "友方" + power->InfluenceName + "向我方赠送军粮" +
                                            std::to_string(gift) +
                                            "石，我方农业值大于900的据点均触发特殊事件。");
    }
}

void shareMapMask(Influence& we, const Powers& they) {
    const Powers enemies = story().getInfluenceList_Enemy(we.InfluenceID);
    for (Influence* power : they) { // they come in random order
        if (std::none_of(enemies.begin(), enemies.end(),
                         [&](Influence* e) { return power->isEnemyWithInfluence(e->InfluenceID); }))
            continue;
        const auto places = randomSort(power->getCityList());
        if (places.empty()) return;
        if (GlobalConstant::world->uncover(*places.front()))
            notify(notice::SharedScouting,
                   "友方" + power->InfluenceName + "向我方分享了据点" + places.front()->Name + "的情报。");
        return;
    }
}

void recommendNewLeague(Influence& we, const Powers& they) {
    for (Influence* power : they)
        for (Influence* other : randomSort(story().getInfluenceList_Simple(we.InfluenceID)))
            if (power->isAttachedWithInfluence(other->InfluenceID)) {
                Request offer{.type = request::MeetAlly};
                offer.friendInfluence = power->InfluenceID, offer.influence = other->InfluenceID;
                return GlobalConstant::world->reports<Request>().push_back(offer);
            }
}
