#pragma once
#include "core/Distance.h"
#include "model/army/ArmyFields.h"
#include <map>
#include <vector>

class City;
class Hero;
class Influence;
struct ArmyTypeRow;
struct HeroSoloRow;

/// An army, a caravan or a party on the map, and its rules. The record is live. Every change ends in
/// `dealData`. What a day brings can end it: whoever goes on with an army after a battle asks `isAlive`.
class Army : public ArmyFields {
  public:
    static constexpr int MAX_MORALE_PROPERTY = 100, MAX_EXPERIENCE = 99999, ATTACKRANGE_UNIT = 50,
                         ENCOURAGEMENT = 50; ///< morale

    /// What it is, by the number of its type.
    enum Kind {
        Field = 1,
        Caravan,
        Explorers,
        Transport,
        Camp,
        Tower,
        Fortress,
        Trap,
        Ambush,
        Mission,
        Settlers,
        Bandits,
        Migrants
    };
    int kind() const;
    bool isFighting() const;  ///< field armies, bandits, camps and field works
    bool isFieldWork() const; ///< camp, tower, fortress, trap, ambush
    bool isOfPeople() const;  ///< settlers and migrants: they are no soldiers

    // Record (Army.cpp)
    void dealData();
    bool addArmy();    ///< files a new army under its leader's id; a leader leads one
    bool removeArmy(); ///< with its orders and every reference to it
    bool isAlive() const { return filed.serial; } ///< false once removed, and for a draft
    /// Carries orders, targets and marks to the new id. False when he leads another army.
    bool setLeader(HeroId leader);
    /// A deputy takes over from a lost leader. Without one it is dissolved, and the player reads it: its men
    /// become people of the place that it left or stands in. False when nobody leads it.
    bool removeOfficer(HeroId officer);
    /// What that would do to an army of the player, for the question before it:
    /// "于禁军9000人就此解散，归雍丘为民". Empty when he doesn't lead it.
    std::string fateWithout(HeroId officer) const;
    /// A special army that has just been forged stands in its place under an id of its own, until
    /// `setLeader`.
    void waitForLeader();
    bool awaitsLeader() const { return LeaderID.text() == ArmyID.text(); }
    Hero* Leader() const;
    Hero* Lieutenant() const;
    Hero* Counsellor() const;
    std::vector<Hero*> officers() const; ///< those of the three who exist
    Influence* getInfluence() const;
    bool isPlayer() const;
    int getArmyCount() const;
    int getHurtSoldier() const;
    int getMonths() const;
    int getMaxArmyCount() const; ///< what its officers can command
    bool isOutside() const { return isOut != 0; }
    bool isGetPosition() const;
    void setGetPosition(bool mark);

    // Words (ArmyWords.cpp)
    std::string getArmyStyleName(ArmyStyleId style) const;
    std::string getArmyBoatName() const, getArmyFormationName() const, getArmyStatus() const,
        getArmyType() const, getPositionName() const;

    // Position and path (ArmyPath.cpp)
    double getArmySpeed(bool water, bool sea) const; ///< map pixels a day
    int getBoatSpeed() const, getFormationSpeed() const;
    bool checkWater() const;
    void savePosition(int x, int y);
    void setStartPosition();
    std::vector<MapPoint> getArmyPath() const;
    bool saveMovePath(const std::string& path);
    bool isPassCity(const City& city) const;
    City* getTargetCity(CityId city) const; ///< where a caravan's men return to

    // Orders (ArmyOrders.cpp): timed actions about this army. A new one takes the place of those it
    // contradicts.
    void addMoveAction(int days = 0), addDismissAction(int days = 0), addFightCityAction(int days = 0),
        addFightArmyAction(int days = 0), addStayFightAction(int days = 0),
        addStayExploreAction(int days = 0), addArmyBusinessReturn(int days = 0);
    void addArmyStayAction(int days = 0), addBuildFortressAction(int days = 0),
        addBuildTowerAction(int days = 0), addBuildTrapAction(int days = 0),
        addArmyAmbushAction(int days = 0); ///< the army becomes what it builds
    /// The works that it can begin where it stands: 1 a camp, 2 fortress, 3 tower, 4 trap, 5 ambush.
    static const ArmyTypeRow*
    workRow(int work);                     ///< what it costs and how long it takes; null for any other number
    static const char* workName(int work); ///< "筑垒"; null for any other number
    bool beginWork(int work);              ///< false when its power can't pay
    void addEncourageAction(int days, int lasts), addRecoverAction(int days = 0),
        addChaosAction(int days, int lasts,
                       InfluenceId by); ///< after `days` it is so for as long as it lasts
    void deleteFightArmyAction(ArmyId target = {}), deleteFightCityAction(CityId target = {});
    void clearMoveAction(), clearMotionAction(), clearRescueAction(), clearAction();
    void buildRound();      ///< one day of work on a camp or field work
    void resetNormalArmy(); ///< lifts a camp or a field work

    // Settings (ArmySettings.cpp); what it costs and a caravan carries (model/trade/ArmyBusiness.cpp)
    int getBusinessMode() const, getBusinessQuickMode() const, getBusinessFund() const,
        getBusinessArmyCount() const;
    void setBusinessMode(int mode), setBusinessQuickMode(int mode), resetBusinessFund(),
        addBusinessFund(int amount), addBusinessArmyCount(int men), setArmyReturnMode(int mode);
    int getArmyReturnMode() const;
    bool marchesByPost() const; ///< over the post roads: twice as fast, and tiring
    void setMarchByPost(bool on);
    int getArmyPrice() const, getHurtSoldierPrice() const, getSpecialityBuyPrice() const,
        getSpecialityBuyPrice2() const, getSpecialitySellPrice(CityId city) const,
        getSpecialitySellPriceToFood(CityId city) const;

    // Goods that troops and boats are made from, by name (ArmyGoods.cpp)
    using Goods = std::map<std::string, double>;
    Goods getSpecialityCountByStyle(int slot) const, getAllSpecialityCount() const,
        getSpecialityCountByBoat() const;
    Goods getArmySpecialityCount() const; ///< troops and boat
    bool checkArmyCondition(const Goods&stock) const,
        checkBoatCondition(const Goods&stock) const; ///< does it suffice?
    static Goods addSpeciality(Goods a, const Goods&b), diffSpeciality(Goods a, const Goods&b);

    // Strength (ArmyStrength.cpp)
    int getArmyPower() const, getArmyLandAttack() const, getArmyNavyAttack() const, getArmyCityAttack() const;
    double getLandAttack() const, getNavyAttack() const, getNavyDefense() const, getFightAttack() const,
        getFightCityAttack() const;
    /// Against an army in the open, or against walls and what comes from them.
    double getCityAttack(bool inOpen = false) const, getLandDefense(bool inOpen = false) const,
        getFightDefense(bool inOpen = false) const, getFormationDefense(bool inOpen = false) const;
    struct Damage {
        double casualties = 0, killed = 0, wounded = 0;
    };
    Damage getAttackArmyDamage(const Army& target) const;
    /// When they go on striking each other as today, with those of ours and our friends who strike him too.
    bool wouldBeat(const Army& enemy) const;
    Damage getAttackCityDamage(const City& target) const;
    int getAttackRange() const, getAttackTotalRange() const;
    double getAttackAmplification2Relation() const;
    const HeroSoloRow& getLeaderSolo() const; ///< what the leader's duel profile does for his army
    bool getLeaderSolo2Chaos() const, getLeaderSolo2Excited() const;

    // Losses and recovery (ArmyLosses.cpp)
    void setArmyCountKill(int men, bool wounded);
    int wouldFall(int men) const; ///< of a blow that is meant for so many
    void setArmyCountFromHurtSoldier(int men);
    void recoverSoldiers(int points);
    void recoverHurtSoldier();
    void recoverAllSoldiers();
    void setArmyDeathToCredit(int dead), setArmyBeAnnihiationToCredit(), setArmyKillToCredit(int kills),
        setArmyAnnihiationToCredit();

    // Morale, upkeep, experience (ArmyMorale.cpp, ArmyUpkeep.cpp)
    void refreshMoralePerTurn(); ///< each day; an army without morale dissolves
    void setArmyMorale(int change);
    void setArmyEncourage(), setArmyNormal();
    void setArmyChaos(int days); ///< at least so long: who is confused already isn't woken by it
    double useFoodPerTurn() const, useMoneyPerTurn() const, useMoneyByAddRound() const;
    int useMoneyPerTurnByMapCode(char ground) const;
    void useMoneyForArmy(), useMoneyPerTurnForNavy();
    double spend(double money,
                 const char* ledger); ///< its power pays what it has, which is answered; the money stays
                                      ///< where the army comes from
    void addArmyExp();
    void addTroopExperience(bool siege = false);   ///< what its officers learn from leading these troops
    void addGongYiExp();                           ///< and from building
    int isMatchArmyStyle(ArmyStyleId style) const; ///< its slot, or -1
    void setFriendlyMatchLeader();

    // Defeat (ArmyDefeat.cpp): false when the army was wiped out
    bool beAttackedByCity(City& city, int killed, int lost);
    bool beAttackedByArmy(Army& attacker, int killed, int lost);

    // Out and in (ArmyMarch.cpp)
    void setArmyOutside(CityId from);
    void setArmyInside(CityId city);
    void setRetreat(bool count = true);
    void setArmyDismiss();
    void dissolve(); ///< nobody wants to fight on: the army is dismissed, and it is told
    bool fixArmy();

    // What its leader decides (ArmyMind.cpp)
    void refreshAction();
    bool whenEnemyClosed(int enemies) const, whenBeBeated(int enemies) const,
        whenFollowEnemy(int enemies) const, whenTaskCompleted(int enemies) const,
        whenFriendAttacked(int enemies) const;
    bool isLeagueWithInfluence(InfluenceId power) const;
    void setNewAIArmyExperience();
    void sendRescueArmyToCity();
    void setArmySupportAI();

    // One day on the map (ArmyDay.cpp, ArmyEvening.cpp): it marches, looks for an enemy and fights; what
    // happened is written into the world
    void moveRound();
    void actionStayAttack(); ///< towers, fortresses, traps and ambushes
    void dealAfterMoving();  ///< looks over its orders in the evening
};
