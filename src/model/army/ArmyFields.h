#pragma once
#include "core/Id.h"
#include "data/Filed.h"
#include "data/codes/Powers.h"
#include "model/army/ArmySlots.h"
#include <string>

/// An army as the database keeps it.
struct ArmyFields {
    ArmyId ArmyID;                    ///< "A" followed by the leader's officer id
    std::string Name;                 ///< army name
    HeroId LeaderID;                  ///< leading officer
    HeroId LieutenantID;              ///< lieutenant officer, empty for none
    HeroId CounsellorID;              ///< counsellor officer, empty for none
    ArmySlots<ArmyStyleId> ArmyStyle; ///< troop styles of the five slots, comma list
    BoatId BoatStyle;                 ///< boat ("B" code), "0" for none
    ArmySlots<int> ArmyCount;         ///< men of the five slots, comma list
    ArmySlots<int> HurtSoldier;       ///< wounded men of the five slots, comma list
    InfluenceId InfluenceID;          ///< owning power
    CityId Position;         ///< id of the place where the army stands, empty while it is out on the map
    int ArmyX = 0;           ///< map position x while outside
    int ArmyY = 0;           ///< map position y while outside
    int isOut = 0;           ///< 1: the army is on the map
    int Experience = 0;      ///< experience, 0..99,999
    int Kills = 0;           ///< enemies killed
    int Deaths = 0;          ///< own men lost
    int Annihilation = 0;    ///< armies annihilated
    int AnnihiationCity = 0; ///< cities taken
    int Captive = 0;         ///< prisoners taken
    int Morale = 0;          ///< morale, 0..100
    FormationId FormationID; ///< formation ("F" code)
    int EnemyClosed = 0, BeBeated = 0, FollowEnemy = 0; ///< behaviour switch of the computer
    int TaskCompleted = 0;  ///< behaviour switch: 1 never, 2 always, 0 by the leader's personality
    int FriendAttacked = 0; ///< behaviour switch of the computer
    /// path being walked: move-grid cells, each its column and row joined by ",", cells joined by "_"
    std::string MovePath;
    CityId RetreatCity;   ///< city to fall back to
    int StartDays = 0;    ///< days left before the army moves or its building is done
    ArmyTypeId ArmyType;  ///< army type
    CityId FromCity;      ///< city the army set out from
    CityId TargetCity;    ///< city the army marches to
    CityId AttackCity;    ///< city under attack, empty for none
    ArmyId AttackArmy;    ///< army under attack, empty for none
    int isRetreat = 0;    ///< 1: the army is falling back
    int AddRound = 0;     ///< round in which the army was raised
    ArmyStatusId Status;  ///< army status S1 normal, S2 encouraged, S3 chaos
    std::string Intro;    ///< JSON text of a caravan's business settings
    std::string Business; ///< caravan cargo: pairs of goods name and count joined by ",", pairs joined by "_"
    CultureId CultureID{culture::Han}; ///< culture ("C" code)
    Filed filed;
};
