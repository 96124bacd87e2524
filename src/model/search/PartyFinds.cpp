#include "model/influence/Announce.h"
#include "model/search/PartyFinds.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/influence/Dealings.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/OrderChance.h"
#include "model/world/World.h"

bool searchAround(const Army& party) {
    const Hero* leader = party.Leader();
    Influence* power = leader ? leader->getInfluence() : nullptr;
    if (!power) return false;
    const int reach = (leader->Knowledge + 3) / 4 + 10 * (leader->TianJi > 0) + 10 * (leader->TanSuo > 0) +
                      10 * ((party.getArmyCount() + 4999) / 5000);
    const Items hidden = story().getItemCityOutside(party.ArmyX - reach, party.ArmyY - reach,
                                                    party.ArmyX + 100 + reach, party.ArmyY + 100 + reach);
    if (hidden.empty() || !chance(hidden.front()->Probability / 100.0)) return false;
    hand(*hidden.front(), *power);
    announce({.type = news::TreasureFound,
              .content = leader->getFullName() + "寻得宝物“ " + hidden.front()->Name + " ”！",
              .army = party.ArmyID,
              .influence2 = power->InfluenceID});
    return true;
}

bool Exploring::onDay(Action& search) {
    Army* party = getArmy(army);
    Hero* leader = party ? party->Leader() : nullptr;
    if (!leader) return true;
    if (!chance(exploringChance(*leader))) return true;
    leader->updateHeroExperience(Ability::Knowledge,
                                 cut(std::ceil((150 - leader->Knowledge) * Action::getRandom() * 0.5)));
    if (searchAround(*party)) search.Days = patience;
    else search.countDown();
    return true;
}
