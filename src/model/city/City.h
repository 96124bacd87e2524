#pragma once
#include "model/city/CityFields.h"
#include <string>
#include <utility>
#include <vector>

class Army;
class Hero;
class Influence;
class Speciality;

/// A place of the map and its rules. The record is live: what one rule changes, the next one sees. Every
/// change ends in `dealData`, which keeps the values in their bounds, refreshes the lists by which places are
/// found, and tells the map. Lists of persons, armies and goods hold live records too: use them at once, keep
/// ids.
class City : public CityFields {
  public:
    static constexpr int MAX_PROPERTY = 999, MIN_PROPERTY = 1, MAX_PEOPLE = 6000000, MAX_ARMYCOUNT = 600000,
                         MAX_NORMALSOLDIER = 600000, MAX_NEED_VALUE = 999999999, ATTACKRANGE_UNIT = 50,
                         MAX_SPECIALITY = 9999;

    /// The twenty development values, each 1 to 999: the twelve of its culture, then the eight of its
    /// government.
    struct Development {
        int CityFields::*value;
        const char* name;
    };
    static constexpr Development DEVELOPMENT[20] = {
        {&CityFields::NongGeng, "农耕"}, {&CityFields::XuMu, "畜牧"},      {&CityFields::GongYi, "工艺"},
        {&CityFields::JunShi, "军事"},   {&CityFields::WuQi, "武器"},      {&CityFields::YiShu, "艺术"},
        {&CityFields::JianZhu, "建筑"},  {&CityFields::XueShu, "学术"},    {&CityFields::ZongJiao, "宗教"},
        {&CityFields::KaiHua, "开化"},   {&CityFields::HangHai, "航海"},   {&CityFields::YiXue, "医学"},
        {&CityFields::MinZhong, "民忠"}, {&CityFields::NongYe, "农业"},    {&CityFields::GongYe, "工业"},
        {&CityFields::ShangYe, "商业"},  {&CityFields::ChengFang, "城防"}, {&CityFields::ZhiAn, "治安"},
        {&CityFields::MinSheng, "民生"}, {&CityFields::ShengYu, "声誉"}};

    // Record (City.cpp)
    void dealData();
    City* addCity() const; ///< files a copy of this draft as a new place, with a new id if it has none
    bool removeCity();    ///< the place and its yearly figures; whoever calls it has cleared the place before
    Hero* Leader() const; ///< the governor
    Influence* getInfluence() const;
    bool isOfPlayer() const, isOfOurHouse() const; ///< the latter also counts his corps
    bool isOfComputer() const;                     ///< of a power, but not the player's
    bool isMatchCityLook(int group) const;
    void setLeader(HeroId governor, bool withHoldings = false);
    void removeLeader();
    void setDevelopment(DevelopmentId plan);
    void setRecruitSoldier(bool on = true);
    void setModifyTax(bool on = true);
    void updateCityTax(int rate);
    void setVisable(bool on); ///< an undiscovered place becomes empty land, or the place is hidden again
    void recoverHurtSoldier();
    /// Of the computer's the garrison can't outnumber the people who feed it: two men for each at most.
    int garrisonLimit() const { return garrisonLimit(isOfPlayer()); }
    int garrisonLimit(bool ofPlayer) const; ///< he may keep as many as he likes anywhere
    void takeSoldiers(int men); ///< who finds no place in the garrison goes home and can be called again

    // Levels: L1 is -1 (undiscovered), L2 is 0 (empty land), L3 to L9 are 1 to 7, L10 is 8 (capital).
    // (CityLevel.cpp, model/trade/CityMarket.cpp)
    bool isLevel(int n) const;
    int getValue2Level() const; ///< 0 to 8
    static int getLevelValue(LevelId level);
    static LevelId getLevelStringName(int n);
    static const char* getLevel2Name(LevelId level);
    int getLevelFrame() const;
    bool isTopLevel() const;
    std::string getLevelName() const;
    void updateLevel();     ///< the season's test
    double getBoom() const; ///< prosperity; counts for the player's places only
    void setBoom(int delta);
    void resetBoom();
    void setNeed(const std::string& goods, int delta);
    void getNeedByBusiness(const Army& caravan); ///< a caravan's cargo counts for what the next level asks
    void getNeedBySelf();
    bool risesByGoods() const; ///< all others rise by their government alone, whatever their list says
    bool isNeedOK() const;
    void setNextNeed();

    // Who and what is here (CityQueries.cpp)
    std::vector<Hero*> getCityOffical() const; ///< officers on the spot, not on a journey or an embassy
    std::vector<Hero*> getCityOfficalWithoutLeader() const; ///< without the power's ruler
    std::vector<Hero*> getCityHero() const;                 ///< everyone of the place's power
    std::vector<Hero*> getCityNoOffical() const;            ///< commoners who serve nobody
    std::vector<Hero*> getCityChildren() const;
    std::vector<Hero*> getCityPrisoner() const;
    std::vector<Hero*> getArmyOtherHero() const; ///< officers who serve in no army; without the governor
    std::vector<Hero*> getHerobyYiShu() const;
    std::vector<Hero*> getHerobyShenNong() const;
    Hero* getOfficalByMostControl() const; ///< of `getArmyOtherHero`, as the next three
    Hero* getOfficalByMostPower() const;
    Hero* getOfficalByMostIntelligence() const;
    Hero* getOfficalByMostKnowledge() const;
    Hero* getOfficalByMostTotal(bool withLeader = false) const;
    Hero* getMaxControlHero() const;
    Hero* getCommander() const; ///< who leads the defence: the governor, else the most commanding man here
    Hero* getHero2Mutiny() const;
    std::vector<Army*> getCityArmyList() const;
    std::vector<Army*> getCityFightArmyList() const;
    int getArmyCount() const;                           ///< the garrison and all armies here
    std::vector<Speciality*> getCitySpeciality() const; ///< the goods that the industry here can make
    Speciality* getCitySpecialityByName(const std::string& name) const;
    bool isHaveSpeciality(SpecialityId id) const;
    bool isHaveSpecialityByName(const std::string& name) const;
    void clearCitySpeciality();
    bool isFree2Speciality() const; ///< a state-run place of a power of rank: goods cost nothing
    std::string getCityLookName() const;
    std::string getCityIcon() const;
    std::string getCityArea() const;
    int getCityRipe() const; ///< harvests a year
    std::string getCityDevelopmentName() const;
    double getAdvisePrisonerSuccessful(const Hero* person, const Hero* adviser) const; ///< below 0 he joins

    // Money, food and recruits (CityTax.cpp)
    double getCityPerWithoutTax() const;
    double getCityPerTax() const;
    double tradeDuty() const; ///< part of that tax: what its trades pay at any rate
    double getCityPerTaxForPeople() const;
    double getCityPerWithoutTaxAvg() const; ///< for 100 people
    double getBusinessValue() const;        ///< what passes and ports take
    int getFoodPrice();
    double getCityPerFoodWithoutTax() const;
    double getCityPerFood() const;
    double getCityPerFood(PowerEventId system) const; ///< if its power had that farm-land system
    double getCityPerFoodForPeople() const;
    double getCityPerFoodWithoutTaxAvg() const; ///< for 100 people
    double getFoodProduce();
    double getLevelValue2Food() const;
    double useFoodPerTurn() const;
    int getCityPerSoldier() const;
    void refreshMoney();
    void refreshFood();

    // Households, land and coins (CityLand.cpp)
    enum Extra {
        household = 1,
        household_big,
        household_farm,
        offical_fields,
        private_fields,
        earth,
        per_food,
        hire_fields,
        employ_fields,
        supervise,
        money,
        debit_coin,
        credit_coin
    };
    double getExtraContent(Extra key) const;
    void addExtraContent(Extra key, double value); ///< sets it, within its bounds
    int getCityFarmer() const;
    double getCityWorker() const;
    double getCityBusinessMan() const;
    int getHouseHold2Offical() const; ///< walks all officers: for windows
    int getOfficalField() const;
    int getHireFieldEnabled() const;
    double getFieldPrice() const;
    double getPrice2FieldHire(int rent, double time, int foodPrice) const;
    double getCityPeopleDensity() const;
    void refreshCityEarth();

    // People, recruits, technologies and troops (CityGrowth.cpp)
    void updatePeople();
    double getCityAddPeople() const;
    int getPeopleLimit2AI() const;
    void updateNormalSoldier();
    void updateHurtSoldier2Army();
    void updateLeaderCredit();
    void setFriendlyMatchLeader();
    bool addTechnology(TechnologyId id, int bonusPercent = 0); ///< false when it was known
    bool isHaveTechnologyByName(TechnologyId id) const { return TechnologyID.has(id); }
    void getNongGengZhiTao(bool skip = false);
    bool isBoatStyle(BoatId boat) const { return BoatStyle.has(boat); }
    void addBoatStyle(BoatId boat);
    void addArmyStyle(ArmyStyleId style);
    void addNewArmyStyle2AI();
    bool isHaveArmyStyle(ArmyStyleId style) const;
    std::string getSpecialArmyName() const;

    // What every ten days bring (CityRound.cpp)
    /// Everything a place does after the ten days, by the calendar. `powers` and `banditArmies`: how many
    /// there were when the first place had its turn.
    void refreshCity(int powers, int banditArmies);
    void refreshSpeciality();
    double getCityProduceValue() const;
    /// What becomes of goods for which the store has no room: they are eaten, go to the market, or are sold
    /// for the people's coins.
    struct Surplus {
        double grain = 0, coins = 0;
        int market = 0;
    };
    Surplus surplusOf(const Speciality& goods, int made) const;
    void refreshCityDevelopment();
    void refreshCityLeader();
    void refreshTrainningArmyExperience();
    void setEmployHeroAI();
    void refreshNewBuilding();

    // Events and scores (CityEvents.cpp, CityScores.cpp)
    void setCityEvent();
    void updateEvent(CityEventId event);
    void recoverFromAttackStatus();
    bool isEvent(CityEventId event) const { return Events.has(event); }
    void setEvent(CityEventId event);
    void removeEvent(CityEventId event);
    int getCitySize() const;
    int getCityFighting() const;
    int getCityEconomy() const;
    int getCityCulture() const;
    int getCityManage() const;
    int getCityPower() const;
    double getCitySpecialityPrice() const;

    // The place in battle (CityDefense.cpp)
    struct Damage {
        int total = 0, killed = 0, wounded = 0;
    };
    double getCityAttack(int strength) const;
    double getCityDefense() const;
    Damage getAttackArmyDamage(const Army& army) const; ///< one volley
    int getAttackRange() const;
    int getAttackTotalRange() const; ///< map pixels
    int getHitRange() const;         ///< how far the place itself reaches around its point, in map pixels
    void setCityKillToCredit(int killed);
    void setCityAnnihiationToCredit();
    void setCityDeathToCredit(int dead);
    void addFightArmyAction(ArmyId army, int days = 0);
    void deleteFightArmyAction(ArmyId army = {}); ///< without an army: all of them

    // Siege and fall (CitySiege.cpp, CitySurrender.cpp); what ends then (works/Palace.cpp, court/Favour.cpp)
    bool beAttacked(Army& attacker, int killed, int wounded); ///< false when the place exists no more
    void setCityDestroyed(Army& attacker);
    void setCitySurrender(Army& attacker);
    void removeKingPalaceAction();
    void deleteActions();

    // Armies raised here (CityArmies.cpp). What is made is a draft: it stands nowhere until its maker files
    // it.
    struct TroopStyle {
        ArmyStyleId style;
        std::string name;
        double defense = 0, attack = 0, cityattack = 0;
    };
    enum Composition { siege, field };
    std::vector<TroopStyle> getTargetArmyStyle() const;
    /// Fills the slots with the army's men and `extra` more. False, and nothing changed, when the place has
    /// no troops to offer or the player can't pay.
    bool autoSetUpArmy(Army& army, int extra, Composition mode, bool ai = false) const;
    Army makeArmyToFight() const;
    Army makeArmyToSendSoldier() const;
    Army makeArmyToExplore() const;
    Army makeArmyToBuild() const;
    Army makeArmyToBusiness() const;
    Army makeArmyToVolunteer(InfluenceId power) const;
    Army makeArmyToThief() const;
    Army makeArmyToNomad() const;
    Army makeArmyToTradeThief(CultureId culture) const;

    // War of the computer's places (CityAttack.cpp, CityAnswer.cpp)
    int sendArmyToAttackCity(); ///< armies sent
    bool sendArmyToAttackArmy(Army& army);
    void callNearCityToAttackArmy(Army& army);
    Hero* plotterAgainst(const Army& army) const; ///< who can confuse it
    void setEnemyArmyChaos(Army& army);

    // Armies for reasons of state (CityCampaigns.cpp)
    void makeLargeBattle2City(int men, int armies, const std::string& path, CityId target);
    void setBesiegeToCity(std::vector<City*> senders);
    void sendAllArmy2AttackCity(int men, City& target, const std::string& path);
    bool sendArmyToCityByGiveFriendly(InfluenceId giver);
    void setThiefArmyToJapan(int men, City& target, const std::string& path);

    // Bandits, nomads, volunteers, raiders (CityBandits.cpp)
    void setThiefToCity(int banditArmies); ///< how many are on the map
    void makeThief2City(int strength);
    void setThiefToCityByNomad();
    void makeVolunteer2City(InfluenceId power, int strength, int armies = 0);
    void setTradeThiefToCity(CultureId culture, const std::string& country);

    // People who appear (YoungOfficers.cpp); drafts but for the first
    enum Post { leader, lieutenant, counsellor, anyone };
    void makeNewHero(); ///< an officer of the place's power
    Hero makeThiefHero(Post post, CultureId culture = {}) const;
    Hero makeVolunteerHero(Post post, InfluenceId power, CultureId culture = {}) const;
    Hero makeBesiegeHero(Post post) const;
    Hero makeHero2GiveFriendly(Post post) const;
    Hero makeHero2Training(const Hero& mentor) const;
    Hero makeHero2PastKingEffect() const;

    // Neighbours and goods of new places (CityFounding.cpp)
    std::vector<City*> getNearCity() const;
    std::vector<City*> getNearCity2Influence(InfluenceId power) const;
    void setNearCity(int x, int y, int radius);
    void setNewCityToNearCity();
    void setNewCitySpeciality();
    void setNewSpeciality2City(const std::string& name);

    // Market and titles (CityMarket.cpp)
    static void addSpeciality2Store(CityStore& store, const std::string& name, int count, int price);
    static void removeSpeciality2Store(CityStore& store, const std::string& name, int count);
    struct Load {
        SpecialityId goods;
        int count = 0;
    };
    static std::vector<Load> cargo(const Army& caravan);
    void addBusinessStore(const Army& caravan);
    double useStoreUseValue() const; ///< what the people can spend on stored goods
    double getSpecialitySellPriceByStore(const std::string& name) const; ///< 0 none in store, above 10 a glut
    int roomInStore(const Speciality& goods) const; ///< before there is a glut, and its price falls
    const char* useStoreInfo(const std::string& name) const;
    double useStoreValue(const std::string& name) const;
    double worthInStore(const Speciality& goods, int count) const; ///< what the people pay for so many more
    bool isNeedBusiness(const std::string& name) const;
    bool isHaveSpeciality2Store(const std::string& name) const;
    double getCityStoreValue() const;
    void refreshStore();
    static const char* getCityTitleName(int n);
    void saveCityTitle(int n); ///< 0 takes all titles away

    // Caravans (model/trade/Caravan.cpp)
    void setBusinessTeam(City& target, Hero& leader, Army& caravan);
    void refreshBusinessTeam();
    int getFund4BusinessTeam() const;

    // Coins, migration, prison (CityCoins.cpp)
    void refreshCityDebitAndCredit();
    void setCityCoin2AreaCity1();
    void setCityCoin2AreaCity2();
    void setCityCoin2AreaCity3();
    void autoImmigrantPeople();
    void refreshPrisonerEscape();

    // Labour for the great works (model/works/Labour.cpp)
    int getPeople2BuildingEvent() const;
    int getMovePeople2BuildingEvent() const;
    int getNowPeople2BuildingEvent() const;
    int getPeople2BuildingAction() const;
    std::vector<std::string> getName2BuildingEvent() const;
    void setEffect2Building();

    // Yearly figures, history and bookmarks (CityYear.cpp, CityHistory.cpp)
    void setCityData();
    /// A page of the replay: the place passes from one power to another, 4 as a gift, 5 to a restored
    /// emperor.
    void recordHandover(int type, const Influence& from, const Influence& to) const;
    void setCityData2UseMoney(double amount);
    void setCityData2UseSpeciality(double amount);
    bool isGetPosition() const;
    void setGetPosition(bool on);

    // What walls, canal and great works ask of places (CityTables.cpp)
    static const IdList<CityKind> MONANCHANGCHENG_NOMAD_CITY, GUANZHONGCHANGCHENG_NOMAD_CITY,
        LIANGZHOUCHANGCHENG_NOMAD_CITY, DAYUNHE_FOOD_TO_CITY;
    static const std::vector<std::string> CITYSPECIALITY_BUSINESS_FOOD;
    static const std::vector<std::pair<PowerEventId, int>>
        DATA_FARMER;                              ///< labourers that a great work asks for
    static int getDataFarmer(PowerEventId event); ///< 0 for what is no great work
    static bool isFood(const std::string& goods);
};
