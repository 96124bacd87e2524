#pragma once
#include "model/hero/HeroFields.h"
#include <optional>
#include <vector>

class Army;
class City;
class Influence;
class Item;

/// The four abilities, as experience counts them.
enum class Ability { Control = 1, Power, Intelligence, Knowledge };
/// What a person owns in a place.
enum class Holding { Area = 1, Money, House, People, Servant = 6 };

/// A person and his rules. The record is live. Every change ends in `dealData`, which keeps the values in
/// their bounds, recomputes the derived ones and refreshes the lists by which people are found.
class Hero : public HeroFields {
  public:
    static constexpr int MIN_HERO_PROPERTY = 1, MAX_HERO_PROPERTY = 150, MAX_HERO_HONOR = 100,
                         UPDATE_PROPERTY = 1000, MAX_FRIENDLY = 999;

    // Record (Hero.cpp)
    int Attack = 0, Fighting = 0, Defense = 0, Agility = 0, Skill = 0, Spirit = 0; ///< derived
    bool isChengXiang = false, isJunShi = false, isTongShuai = false, isJiangJun = false, isXianRen = false,
         isDiShi = false, isXiaKe = false, isNengJiang = false; ///< what he is famous for
    void dealData();
    bool addHero(); ///< files a new person under a new "N" id
    bool isNewHero() const;
    std::string getFullName() const { return FamilyName + Name; }
    Influence* getInfluence() const;
    City* getPosition() const;
    void setInfluence(InfluenceId power);
    bool isGetPosition() const; ///< marked for the position finder
    void setGetPosition(bool mark);

    // Figures (HeroFigures.cpp)
    int getHeroAge() const;
    int getHeroLongevity() const;
    int getHeroTotal() const { return Control + Power + Intelligence + Knowledge; }
    double getTotalIncome() const;
    int getCreditIncome() const, getFamilyIncome() const, getAblityIncome() const,
        getExperienceIncome() const;
    int getFamilyFriendly() const;
    int getFriendlyDValue(const Hero* other) const; ///< 0 like minds to 500

    // Words (HeroWords.cpp)
    std::string getHeroShortIntroduction() const;
    std::string getIdentity() const, getPersonality() const, getAmbition() const, getGift() const,
        getQuality() const, getHealthy() const, getFamily() const, getStatus() const, getOffical() const,
        getJobName() const, getMeetingOfficalName() const, getHeroStatusName() const, getCultureName() const;
    int getLifeStage() const; ///< by the years that are left to him, 1 "少年" to 8 "枯年"
    void getNewHeroIntroduction();

    // Posts (HeroOffice.cpp, HeroDeath.cpp)
    bool isCityLeader() const, isInfluenceLeader() const, isArmyJob() const, isOffical() const;
    int loyaltyTo(const Hero& ruler) const;          ///< with which he begins to serve him
    static constexpr int LOYAL = 70;                 ///< below this he may leave
    bool setOffical(InfluenceId power, CityId city); ///< hires him as an official
    void getEmployed(InfluenceId power, CityId city);
    bool setOffical2(InfluenceId power, OfficeId office);
    bool clearOffical();  ///< loses his office, stays in the power
    bool clearOffical2(); ///< loses everything and is a commoner
    void beInfluenceLeader(InfluenceId power);
    int getArmyCount() const; ///< the troops he may lead
    int getMinCredit2Offical() const;
    int getMeetingOffical() const;
    void removeCityLeader(), removeInfluenceCounsellor(), removeArmyLeader();
    std::string
    fateOfArmy() const; ///< what `removeArmyLeader` does to one of the player's; "" when he has none

    // Condition and repair (HeroCondition.cpp)
    bool setStatus(HeroStatusId condition); ///< false, and nothing changes, when it can't be
    void recoverHeroStatus();
    void refreshHeroStatus();
    void checkNormal();
    void checkHeroPosition();

    // Skills (HeroSkills.cpp)
    std::vector<SkillId> getHeroSkill() const;
    bool isMatchHeroSkill(SkillId skill) const;
    int getHeroSkillLevel(SkillId skill) const;
    void getHeroSkillByID(SkillId skill); ///< grants it once more
    std::string getHeroSolo() const, getSoloImage() const, getSoloName() const;
    SoloId getNewHeroSoloID() const;

    // Equipment (HeroEquipment.cpp)
    /// Puts it on, in place of what he carried there. Answers why he can't, "" when it is done. Of the two
    /// places for objects 1 or 2 can be named; 0 is the free one.
    std::string addItem(Item& item, int object = 0);
    const Item* laidDownFor(const Item& item, int object = 0) const; ///< when he gets it; null for nothing
    bool deleteItem(Item& item);                                     ///< takes it off if he can do without it
    bool isSetItem(const Item&item) const, isOffItem(const Item&item) const;
    /// "此人不能装备…" or "此人不能卸下…", as `deed` says.
    static std::string refusal(const char* deed, const Item& item);
    bool hasRoomFor(const Item& item) const; ///< he carries nothing in its place yet
    void removeItem(Item& item);             ///< without asking
    void removeAllItem();
    int getArmyCountByItems() const;
    void setItem2Free(CityId city);
    void setItem2Influence(InfluenceId power);
    void setItem2InfluenceAI(InfluenceId power);

    // Growth (HeroGrowth.cpp)
    bool setHeroAction(bool acted);
    void updateHeroExperience(Ability ability, int points, bool show = true);
    void updateHeroProperty(bool show = true);
    void updateHeroHonor(int amount);
    void setCredit(int amount);
    void updateByGenius();

    // Travel (HeroTravel.cpp)
    int getMoveDays(const City* target, const City* from) const;
    bool moveCity(CityId target);
    bool moveCity2(CityId target, int days);
    bool moveCityByPosition(CityId target, int x, int y);
    void addMoveAction(CityId target, int days = 0);
    void deleteMoveAction();
    void clearAction();
    void updateSimplePeoplePosition(const std::vector<City*>& cities);

    // Family (HeroFamily.cpp)
    void addHeroChild();
    void addHeroChild2(Hero& mother);
    Hero makeChild(const Hero* mother) const; ///< of this father; not yet filed
    void beWife(), beAdult(), beGrowing(), beGrowingPosition();
    std::vector<Hero*> getHeroChildren() const, getHeroChildren_Mother() const;
    std::string getChildIntelligence() const, getChildPower() const, getChildComment(int value) const;
    std::string getHeroImageType() const;
    Hero getFamilyBrother() const; ///< a cousin, not yet filed
    bool refreshSetupBrother();
    Hero* getHeroFamilyLeader() const;
    bool callsKin() const; ///< as the head of a clan: they serve where he does from the end of the month on
    std::string getHeroFamily() const;

    // Death and captivity (HeroDeath.cpp)
    void setDeath();
    void setSlave();
    void bePutToDeath(InfluenceId by);
    void deleteHero();

    // Life's record (HeroHistory.cpp)
    bool setHistory(int round, const std::string& text);
    bool setHistory2Influence(int round, const std::string& portrait, const std::string& power);
    bool setHistory2Offical(int round, const std::string& power, const std::string& post);
    bool setHistory2City(LookId look);
    bool setHistory2Skill(SkillId skill, int kills);
    bool setHistory2BattleDays(int days);
    bool setHistory2AnnihiationArmy(int count);
    bool setHistory2AnnihiationCity(int count);
    bool setHistory2BeAnnihiation(int count);
    bool setHistory2RetreatCount(int count);
    bool setHistory2TerminalInfluence(int round, const std::string& text, const std::string& power);

    // Loyalty (HeroLoyalty.cpp)
    double getJoinOrNot(const Hero& otherRuler) const;        ///< below 0 he goes over
    double getSurrenderOrFree(const Influence& captor) const; ///< below 0 he surrenders
    int getHero2ArmyWeight() const;
    void refreshPrisoner();
    void refreshPastKingFriendly();
    void refreshPastKing();

    // Relations (HeroRelations.cpp)
    struct Bond {
        Hero* hero = nullptr;
        double value = 0;
    };
    static const char* getRelationName(Relation kind);
    static int getRelationValue(Relation kind); ///< 8 a benefactor to -8 a feud
    void addRelation(Relation kind, HeroId other);
    std::vector<Relation> getHeroRelation2ExtraContent(HeroId other) const;
    int getHeroRelationTotalValue2ExtraContent() const;
    std::vector<HeroId> getTotalRelation2Hero() const;
    double getTotalHeroRelationValue() const;
    Bond getAgainstHeroRelation() const;
    std::vector<Hero*> getRelationHeros(int mode = 0);
    int getCloseValue(const Hero& other) const;
    /// His close friends and his family turn against somebody. With a place it is the officials there, and
    /// only who is closer still.
    void resent(HeroId whom, std::optional<Relation> friendsAs, std::optional<Relation> familyAs = {},
                const City* friendsIn = nullptr);
    void meetOfficials(const City& city); ///< as their new governor: some become friends, others enemies
    using Chain = std::vector<HeroId>;    ///< from him to the other, both included
    std::vector<Chain> getHeroRelation(HeroId target, int depth = 4); ///< who knows whom between the two
    int getCloseValue2HeroRelation(const Hero& other, int depth = 4);
    double getAttackAmplification2Relation(const Hero& other) const;

    // Property (HeroProperty.cpp)
    void addExtraContent(Holding kind, CityId city, double value); ///< sets it
    double getExtraContent(Holding kind, CityId city) const;
    void removeExtraContent(Holding kind, CityId city);
    double getHeroServant() const;
    bool isCity2ExtraContent(CityId city) const;
    std::vector<City*> getCity2ExtraContent() const;
    void removeCity2ExtraContent(CityId city);
    void addExtraContent2NewHero(CityId city);
    void addExtraContent2Conferment();
    void addExtraContent2CityLeader(City& city);
    double getAllProperty2Influence(InfluenceId power, const Hero* assessor = nullptr) const;
    void getAllProperty2Hero(InfluenceId power, Hero& receiver);
    void removeAllProperty2Influence(InfluenceId power);
    double getHeroCorruptedValue() const;
    double getProperty2HeroCorrupted() const; ///< 0 to 1
};
