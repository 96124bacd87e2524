#include "model/army/Conduct.h"
#include "model/army/Army.h"

bool mayBeginWar(const Army& army) {
    const bool changesQuarters = army.kind() == Army::Field && army.TargetCity && !army.AttackCity;
    return !army.isRetreat && !changesQuarters;
}
bool defends(const Army& army) { return army.getArmyCount() > 0; }
bool isForce(const Army& army) { return army.isFighting() && army.getArmyCount() > 0; }

bool isUnarmed(const Army& army) {
    const int kind = army.kind();
    return kind == Army::Caravan || kind == Army::Explorers || kind == Army::Transport;
}
bool isWilling(const Army& army, int enemies) {
    return army.whenBeBeated(enemies) || army.whenEnemyClosed(enemies) || army.whenFollowEnemy(enemies) ||
           army.whenFriendAttacked(enemies);
}
std::string refusalToMarch(const Army& army) {
    if (army.kind() != Army::Field && !army.isFieldWork()) return "此队另有任务，不能出战。";
    if (army.getArmyCount() <= 0) return "此军已无可战之兵。";
    return army.Leader() ? "" : "此军尚无主帅，请先整编。";
}
