#pragma once
#include "model/influence/InfluenceFields.h"
#include <map>
#include <vector>

class Army;
class City;
class Hero;
class Item;
struct LeagueRow;
struct OfficeRow;

/// A power and its rules. The record is live. Every change ends in `dealData`.
class Influence : public InfluenceFields {
  public:
    static constexpr int MAX_MONEY = 999999999, MAX_FOOD = 999999999;

    // Record (Influence.cpp)
    int UseFoodPerDay = 0;    ///< recomputed each round, not saved
    int AllArmyCount = 0;     ///< as last counted, not saved
    bool isFoodShort = false; ///< as the player is warned of it, not saved
    void dealData();
    bool addInfluence();
    void deleteInfluence();
    bool isPlayer() const;
    Hero* Leader() const;
    Hero* Counsellor() const;
    void setMoney(double change), setFood(double change), setFamous(int change);
    std::string getMoney() const, getFood() const;
    void setEvents(PowerEventId code), removeEvents(PowerEventId code);
    bool isEvent(PowerEventId code) const;
    void refreshInfluenceEvents();
    struct Farmland {
        double initiative = 0, grow = 0, merger = 0;
    };
    PowerEventId getFarmlandSystem() const;
    static Farmland getFarmlandValue(PowerEventId system);
    void clearFarmlandSystem();
    static int getInfluenceLevel(RankId rank); ///< 1 emperor to 12; -1 for no rank
    static RankId getInfluenceLevelID(int level);
    int level() const { return getInfluenceLevel(StyleID); }
    void refreshCityTrainingCount(), refreshBuyFoodCount(), setFoodBusiness(bool on = true),
        setSelectGenius(bool on = true);
    void setLeader(HeroId ruler), setCounsellor(HeroId counsellor), updateLeaderCredit();
    void refreshAllCityFlag() const; ///< its places are drawn anew
    static int getLastDays2Year();   ///< days left until the next year: 360 to 10
    /// Everything a power does after the ten days, by the calendar. One that ended meanwhile leaves the game
    /// instead.
    void refreshInfluence();
    /// A power as it begins: named after its first ruler, without a place. Not yet filed.
    static Influence founded(const Hero& ruler, RankId rank, int money, int food);
    void nameAfter(const Hero& ruler); ///< name and flag

    // Who and what belongs to it (InfluenceLists.cpp); live records in the order of their tables
    std::vector<City*> getCityList(int lookGroup = 0) const;
    std::vector<Hero*> getHeroList() const, getOffical() const, getNoOffical() const,
        getInfluenceArmyOtherHeroList() const, getInfluenceOutSideHeroList() const, getAllPrisoner() const,
        getAllSimpleHeroAndPrisoner() const, getLeaderWife() const, getLeaderFamily() const,
        getInfluenceChildren() const, getChildrenInLaw() const;
    std::vector<Army*> getArmyList() const, getInfluenceOutSideArmyList() const;
    std::vector<Item*> getItemList() const;
    City* getCapital() const;
    std::vector<AreaId> getInfluenceArea() const, getWholeArea() const, getArea2Capital() const;
    City* getTradeLandCity() const;
    City* getTradeWaterCity() const;
    City* getAddBoatTargetCity() const;
    City* getTargetCity2Speciality(const std::string& goods) const;
    std::map<std::string, int> getStore2Station() const;

    // Sums and scores (InfluenceFigures.cpp)
    int getCityCount(int lookGroup = 0) const;
    int getAllCityCount() const, getArmyCount() const;
    double getPeopleCount() const, getResourcePeopleCount() const, getSoldierCount() const, getArea() const,
        getInfluencePower() const, getInfluenceFoodWithoutTax() const, getInfluenceMoneyWithoutTax() const,
        getInfluenceAddSoldier() const;
    double getHeroTotal() const; ///< the four abilities of all of them
    double getOfficalCredit() const, getArmyPower() const, getArmyAttack() const, getOfficalAvgAge() const,
        getCityAvgManagement() const, getCityAvgCulture() const, getYiXueAvg() const,
        getDivisionValue() const, getInfluenceTotal() const;

    // Other powers (Bonds.cpp)
    const LeagueRow* stance(InfluenceId other) const;  ///< to read; null toward nobody and itself
    LeagueRow* getLeagueInfo(InfluenceId other) const; ///< to change; made on first use
    int getLeagueFriendly(InfluenceId other) const;
    bool isNoLeagueWithInfluence(InfluenceId other) const, isLeagueWithInfluence(InfluenceId other) const,
        isEnemyWithInfluence(InfluenceId other) const;
    bool isAttachedWithInfluence(InfluenceId other) const;  ///< this one is the overlord
    bool isAttachedWithInfluence2(InfluenceId other) const; ///< the other is
    bool isCorpsByForInfluence(InfluenceId other) const;
    struct Opponent {
        Influence* power;
        const LeagueRow* relation;
    };
    std::vector<Opponent> getNoLeagueInfluence() const; ///< at war, or neutral and rather unfriendly
    void setInfluenceEnemy(InfluenceId other);
    void setInfluenceFriendly(Influence& other, int value);
    bool setAttached(Influence& overlord); ///< false for his corps, which stays one
    void removeAttached(Influence&other), setCorps(Influence&commander),
        removeCorps(Influence&corps, CityId place);
    void setSurrender(Influence& winner, CityId place); ///< everything it has goes to the winner
    bool restoreHero(InfluenceId former, CityId place);
    void clearLeagueInfo();

    // Rank (InfluenceRank.cpp, InfluenceThrone.cpp, diplomacy/ForeignGuests.cpp)
    void updateInfluenceLevel();
    /// Every way up: tells the new title, and asks the player what his state is called (1 is the emperor).
    bool riseTo(int rank);
    bool isExitPastKing() const;
    City* getPastKingCity() const;
    void removePastKing(), updateLevelByPastKing();
    City* movePastKingMoveCity(int x, int y, CityId except = {}) const;
    std::string titleOf(RankId rank) const; ///< as its culture calls it
    std::string getInfluenceStyle() const, getNextLevelName() const, getInfluenceCulture() const;
    bool isUpdateLevelEnabled() const;
    bool isReadyToKing() const, isReadyToKing2(const City&seat) const;
    void setToKing(), setToKing2(City&seat);
    std::string getNewInfluenceName() const, getItemNameToKing2(const City&seat) const,
        getInfluenceNameToKing2(const City&seat) const;
    void refreshInfluenceFamous(), refreshCityCulture2AI(), refreshChaoGong();

    // Money (InfluenceMoney.cpp)
    void refreshMoney();
    double getInfluenceAddMoney() const, getExtraFood2AI() const, getAllHeroIncome() const;
    void setAllOfficalHonorByNoMoney(), setAllOfficalHonorByIncome();
    void useSpecialitybyName(const std::string&goods, int amount),
        useOfficalSpecialitybyName(const std::string&goods, int amount);
    int storeSpeciality(const std::string& goods, int amount); ///< what found room, the smallest stock first
    void useSpecialityForArmy(const std::map<std::string, double>& changes);

    // Food (InfluenceFood.cpp)
    void refreshFood(), refreshFood2AI(), refreshUseFoodPerDay(), useFood(), setAllArmyDismissByFood(),
        refreshFoodPrice(), refreshLostFood(), refreshFoodStatus(), refreshInfluenceSellFoodBusiness(),
        refreshInfluenceBuyFoodBusiness(int mode = 0), refreshInfluenceInfo();
    double getInfluenceAddFood2Player();
    /// What all places together would bring the player's granary when they are reaped, if he had that
    /// farm-land system; with his private land, or after it was taken back.
    double harvestUnder(PowerEventId system, bool landTakenBack) const;
    double getInfluenceAddFood() const, getAllArmyFood() const, getAllCityFood() const, getUseFood() const,
        getInfluenceFoodCapacity() const;
    double surplusFood() const; ///< for which the granaries have no room; below 0 while there is some left
    int getFoodPrice() const;
    int usualFoodPrice() const; ///< around which it moves in this season

    // What computer powers do with troops, officers and items (InfluenceMind.cpp)
    struct Danger {
        City* city;
        double danger = 0, surplus = 0;
    };
    std::vector<Danger> getInfluenceDangerousCity() const;
    void refreshInfluenceArmyDistribution(), refreshInfluenceMoveHero(), setFree2ArmyCount(), getNewHero(),
        refreshSetItem2Hero();
    City* getNearestOtherCity(int x, int y) const; ///< where he can banish people to
    bool isSentAgainst(InfluenceId enemy) const;   ///< as a corps, by its lord
    InfluenceId getAttackCityByInfluence() const;
    int canCallUp(const City& target) const;              ///< against that place; 0 when he lacks the people
    int getAllArmyCountFromInfluence(const City& target); ///< calls them up

    // Walls, nomads, the canal (InfluenceWalls.cpp)
    void checkMoNanGreatWall(), checkGuanZhongGreatWall(), checkLiangZhouGreatWall(), setNomadAttack(),
        addFoodByCanal(), useResourceByConstruction();

    // Vassals and coalitions (InfluenceVassals.cpp)
    void refreshAttachedInfluence(), refreshAttachedInfluenceResign(), takeBackPrisoner(),
        refreshInfluenceLeague(), setInfluenceBesiege(const std::vector<InfluenceId>&powers);
    bool addInfluenceCorps(Hero& leader, const std::vector<City*>& cities, int money, int food,
                           InfluenceId enemy);
    bool addAttachInfluence(Hero& leader, const std::vector<City*>& cities, int money, int food);
    /// A new power takes its first place. Whatever they were before, its people serve there.
    void takeSeat(Hero& ruler, City& place, const std::vector<Hero*>& followers);

    // Officials (InfluenceOfficials.cpp)
    void refreshHeroResign();
    bool doHeroMutiny(Hero& mutineer, City& place);
    void refreshInfluenceCounsellor(), refreshInfluenceOfficalCommission(), setFriendlyMatchLeader();
    static bool checkConferment(const Hero& officer, const OfficeRow& post); ///< is he able and deserving?
    static bool checkConfermentForAI(const Hero& officer, const OfficeRow& post); ///< able is enough
    void gatherFriends(City& place); ///< the friends of a new ruler come to serve him there

    // The ruler's house (model/family/RulersHouse.cpp)
    void refreshGetWifebyOffical(), getWifeByOffical(Hero&father, Hero&husband, City&place), refreshQueen(),
        refreshTeacherAndStudent();

    // Succession and end (InfluenceEnd.cpp)
    bool setSuccessionLeader(HeroId heir = {});
    /// Does it end now? Before it does, its corps come back to it with all that they have.
    bool isTerminal(bool leaderLost = false);
    bool hasNothingLeft(bool leaderLost) const;
    bool recallCorps(); ///< false when it has none
    bool setSuccession();
    /// It is no more, and the round's report says so, with the reason before it: "…身后无人继位，部众离散。"
    bool setInfluenceTerminal(const std::string& because = "", InfluenceId winner = {});
};
