#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesHero.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/world/Reports.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// Losses and healing go through an army from the front: the first body of troops takes most, the last what
/// is left.

static constexpr double shares[6][4] = {{}, {}, {0.6}, {0.5, 0.3}, {0.5, 0.3, 0.15}, {0.5, 0.3, 0.15, 0.1}};

/// Parts an amount among the bodies that have room for it. `take` is given the slot and its share, and
/// answers how much of it that body took; what one leaves goes to the last.
template <class Take> static void part(const ArmySlots<int>& room, double amount, Take take) {
    int filled[5], count = 0;
    for (int i = 0; i < 5; ++i)
        if (room[i] > 0) filled[count++] = i;
    double left = amount;
    for (int i = 0; i < count; ++i)
        left -= take(filled[i], std::max(0.0, i + 1 < count ? amount * shares[count][i] : left));
}
static int upTo(double share, int most) { return clamped(std::ceil(share), 0, most); }

void Army::setArmyCountKill(int men, bool wounded) {
    int fallen = 0;
    part(ArmySlots<int>(ArmyCount), men, [&](int i, double share) {
        int lost = upTo(share, ArmyCount[i]);
        ArmyCount[i] -= lost, fallen += lost;
        auto* style = wounded ? story().getArmyStyle(ArmyStyle[i]) : nullptr;
        if (style) HurtSoldier[i] += std::min(lost, cut(std::ceil(lost * style->Hurt)));
        return lost;
    });
    dealData();
    if (World* world = fallen > 0 && isAlive() && isPlayer() ? GlobalConstant::world : nullptr)
        world->reports<Fallen>().push_back({filed.serial, ArmyID, Name, fallen});
}
int Army::wouldFall(int men) const {
    int fallen = 0;
    part(ArmyCount, men, [&](int i, double share) {
        const int lost = upTo(share, ArmyCount[i]);
        fallen += lost;
        return lost;
    });
    return fallen;
}
void Army::setArmyCountFromHurtSoldier(int men) {
    part(ArmySlots<int>(HurtSoldier), men, [&](int i, double share) {
        int back = upTo(share, HurtSoldier[i]);
        HurtSoldier[i] -= back, ArmyCount[i] += back;
        return back;
    });
    dealData();
}
void Army::recoverSoldiers(int points) {
    if (points <= 0 || getHurtSoldier() <= 0) return;
    part(ArmySlots<int>(HurtSoldier), cut(points * getLeaderSolo().Recover), [&](int i, double share) {
        auto* style = story().getArmyStyle(ArmyStyle[i]);
        const double perMan = style ? style->Recover : 1, budget = std::min(share, HurtSoldier[i] * perMan);
        int healed = perMan > 0 ? upTo(budget / perMan, HurtSoldier[i]) : 0;
        HurtSoldier[i] -= healed, ArmyCount[i] += healed;
        return budget;
    });
    dealData();
}
void Army::recoverHurtSoldier() {
    if (!isOut && !isPlayer()) return;
    const int type = kind();
    recoverSoldiers(type == Field      ? (isPlayer() && !isOut ? 3000 : 0)
                    : type == Camp     ? 1000
                    : type == Tower    ? 2000
                    : type == Fortress ? 3500
                                       : 0);
}
void Army::recoverAllSoldiers() {
    if (getHurtSoldier() <= 0) return;
    for (int i = 0; i < 5; ++i) ArmyCount[i] += HurtSoldier[i], HurtSoldier[i] = 0;
    dealData();
}

/// The leader answers for his army, the others for a third of it.
static void credit(const Army& army, int sign, int men) {
    auto give = [&](Hero* officer, double per) {
        if (int points = cut(std::ceil(men / per)); officer && points) officer->setCredit(sign * points);
    };
    give(army.Leader(), 100), give(army.Lieutenant(), 300), give(army.Counsellor(), 300);
}
void Army::setArmyDeathToCredit(int dead) { credit(*this, -1, dead); }
void Army::setArmyKillToCredit(int kills) { credit(*this, 1, kills); }
void Army::setArmyBeAnnihiationToCredit() {
    for (Hero* officer : officers()) officer->setCredit(-20);
}
void Army::setArmyAnnihiationToCredit() {
    for (Hero* officer : officers()) officer->setCredit(20);
}
