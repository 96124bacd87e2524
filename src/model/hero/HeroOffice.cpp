#include "core/Numbers.h"
#include "core/Distance.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/RulesInfluence.h"
#include "model/hero/SpecialSkills.h"
#include <algorithm>

static constexpr int OFFICIALS_PAY = 10; ///< of who holds no office

bool Hero::isCityLeader() const {
    City* here = getPosition();
    return here && here->LeaderID == HeroID;
}
bool Hero::isInfluenceLeader() const {
    Influence* power = getInfluence();
    return power && power->LeaderID == HeroID;
}
bool Hero::isArmyJob() const { return story().isInArmy(HeroID); }
bool Hero::isOffical() const {
    return IdentityID != identity::Free && IdentityID != identity::Captive && IdentityID != identity::Ruler;
}

int Hero::getMeetingOffical() const {
    if (isCityLeader()) return 1;
    if (!isArmyJob()) return 0;
    const Army& army = *story().getArmyJob(HeroID).front();
    return army.LeaderID == HeroID ? 2 : army.LieutenantID == HeroID ? 3 : 4;
}
int Hero::getMinCredit2Offical() const {
    auto* office = story().getOffical(OfficalID);
    return office ? office->MinCredit : 0;
}

int Hero::getArmyCount() const {
    int men = 10000;
    if (IdentityID == identity::Ruler) {
        Influence* power = getInfluence();
        auto* rank = power ? story().getInfluenceStyle(power->StyleID) : nullptr;
        men = rank && rank->ArmyCount ? rank->ArmyCount : 15000;
    } else if (isServing(IdentityID) || IdentityID == identity::Captive)
        if (auto* office = story().getOffical(OfficalID); office && office->ArmyCount)
            men = office->ArmyCount;
    return men + std::min(9000, cut(getMathSQRT(Credit * 0.1)) * 1000) + getArmyCountByItems();
}

int Hero::loyaltyTo(const Hero& ruler) const { return 100 - std::abs(ruler.Friendly - Friendly); }

bool Hero::setOffical(InfluenceId id, CityId city) {
    Influence* power = ::getInfluence(id);
    Hero* ruler = power ? getHero(power->LeaderID) : nullptr;
    if (!ruler) return false;
    if (InfluenceID != id) Credit = 0;
    setInfluence(id);
    IdentityID = identity::Official;
    if (city) clearAction(); // he has arrived, wherever he was bound
    Position = city;
    ArmyCount = getArmyCount();
    Income = OFFICIALS_PAY;
    Honor = loyaltyTo(*ruler);
    dealData();
    setHistory2Influence(story().nGameRounds, ruler->ThumbPath, power->InfluenceName);
    return true;
}
void Hero::getEmployed(InfluenceId power, CityId city) {
    const Influence* lord = ::getInfluence(power);
    if (!lord || !getHero(lord->LeaderID)) return; // whom nobody hires keeps what he has
    if (!clearOffical2()) removeArmyLeader();      // a commoner may lead a band
    setOffical(power, city);
}

bool Hero::setOffical2(InfluenceId id, OfficeId post) {
    Influence* power = ::getInfluence(id);
    if (!post || !power) return false;
    const bool isNews = power->isPlayer() || OfficalID != post;
    for (Hero* holder : story().getHeroOfficalList(id, post))
        if (holder != this) holder->clearOffical();
    clearOffical();
    if (auto* office = story().getOffical(post)) {
        addBonus(*this, *office, 1);
        Honor += std::max(office->Honor, 0);
        Income = std::max(office->Income, 0);
    }
    OfficalID = post;
    setInfluence(id);
    IdentityID = identity::Official;
    ArmyCount = getArmyCount();
    dealData();
    addExtraContent2Conferment();
    if (isNews) setHistory2Offical(story().nGameRounds, power->InfluenceName, "封" + getOffical());
    return true;
}

bool Hero::clearOffical() {
    if (!isServing(IdentityID) && IdentityID != identity::Captive) return false;
    if (auto* office = story().getOffical(OfficalID)) {
        addBonus(*this, *office, -1);
        Honor -= office->Honor;
    }
    OfficalID.clear();
    Income = OFFICIALS_PAY;
    ArmyCount = getArmyCount();
    dealData();
    return true;
}

bool Hero::clearOffical2() {
    if (IdentityID == identity::Free) return false;
    if (auto* office = story().getOffical(OfficalID)) addBonus(*this, *office, -1);
    OfficalID.clear();
    removeArmyLeader();
    removeCityLeader();
    removeInfluenceCounsellor();
    Honor = Income = 0;
    IdentityID = identity::Free;
    setInfluence({});
    ArmyCount = getArmyCount();
    dealData();
    return true;
}

void Hero::beInfluenceLeader(InfluenceId power) {
    if (!power) return;
    clearOffical(); // a throne is no office, and his own is free for another
    setInfluence(power);
    IdentityID = identity::Ruler;
    Income = 0;
    ArmyCount = getArmyCount();
    dealData();
}
