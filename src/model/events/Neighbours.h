#pragma once
#include "model/influence/Influence.h"

class Hero;

/// How other powers turn to the player, by what binds them to him. One of these is drawn; each looks for an
/// occasion and brings one thing, or nothing.
using Powers = std::vector<Influence*>;
using Approach = void (*)(Influence& we, const Powers& they);

// Neutral neighbours (Neighbours.cpp)
void requestForLeague(Influence&we, const Powers&they), requestForAttach(Influence&we, const Powers&they),
    requestForAttack(Influence&we, const Powers&they), requestForAttached(Influence&we, const Powers&they);
// Allies (Allies.cpp)
bool askForAttackCity(Influence& we, const Powers& they); ///< asked before all others; false: no occasion
void askForSaveCity(Influence&we, const Powers&they), setFriendlyMarry(Influence&we, const Powers&they),
    askForSetFreePrisoner(Influence&we, const Powers&they),
    killPrisonerForItem(Influence&we, const Powers&they), getFoodGift(Influence&we, const Powers&they),
    shareMapMask(Influence&we, const Powers&they), recommendNewLeague(Influence&we, const Powers&they);
// Overlords (Overlords.cpp)
void order2AttackCity(Influence&we, const Powers&they), order2FireHero(Influence&we, const Powers&they),
    order2RemoveCityLeader(Influence&we, const Powers&they),
    order2SetFreePrisoner(Influence&we, const Powers&they),
    order2KillPrisoner(Influence&we, const Powers&they), order2GetItem(Influence&we, const Powers&they),
    order2LimitArmyCount(Influence&we, const Powers&they),
    order2GetMoneyAndFood(Influence&we, const Powers&they), giveCityAsGift(Influence&we, const Powers&they);
// Vassals, and help for a place under attack (Overlords.cpp)
void shareMapMaskByAttachArmy(Influence&we, const Powers&they),
    giveResource2AttachCity(Influence&we, const Powers&they),
    sendAttachArmy2AttackArmy(Influence&we, const Powers&they);
bool reinforce(Influence& we, Influence& giver, City& place, double base, const std::string& whoSent);

std::vector<Hero*> captivesOf(const Influence& power); ///< in random order
