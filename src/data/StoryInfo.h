#pragma once
#include "core/Id.h"
#include "data/Calendar.h"
#include "data/GameRows.h"
#include "data/PlaceKinds.h"
#include "data/RuleLookups.h"
#include "data/Table.h"
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Action;
class Army;
class City;
class Database;
class Hero;
class Influence;
class Item;
class Speciality;
class TradeCountry;
struct SqlTable;

using Heroes = std::vector<Hero*>;
using Cities = std::vector<City*>;
using Armies = std::vector<Army*>;
using Influences = std::vector<Influence*>;
using Actions = std::vector<Action*>;
using Items = std::vector<Item*>;
using Specialities = std::vector<Speciality*>;
using TradeCountries = std::vector<TradeCountry*>;

/// The tables of the running game, live in memory, and the questions that rules and windows ask of them. A
/// question answers the held records themselves; a list is a new vector, in the order of its table, so its
/// reader may change the game while he walks it. Nothing reaches a file until a save.
///
/// Comparing with an empty id means what it says: `getInfluenceCity({})` are the places that nobody owns.
/// "Shown" people and powers are those in play (`isShow` above 0).
///
/// A rule that has changed a record says so with `changed`; the records' own `dealData` does that.
class StoryInfo : public Calendar, public RuleLookups {
  public:
    /// Opens a game file and its rules. Null when it can't be opened whole; `error` then says which file and
    /// why.
    static std::unique_ptr<StoryInfo> open(const std::string& path, std::string& error);
    explicit StoryInfo(std::shared_ptr<const Rules> rules = nullptr); ///< an empty game
    ~StoryInfo();

    // Tables
    Table<Hero, HeroId> tHero;
    Table<City, CityId> tCity;
    Table<Army, ArmyId> tArmy;
    Table<Influence, InfluenceId> tInfluence;
    Table<Item, ItemId> tItem;
    Table<Speciality, SpecialityId> tCitySpeciality;
    Table<Action, ActionId> tRoundAction;
    Table<TradeCountry, CountryId> tTradeCountry;
    Table<LeagueRow, PowerPair> tInfluenceLeague;
    Table<HeroHistoryRow, HeroId> tHeroHistory;
    Table<CityDataRow, CityId> tCityData;
    std::map<int, AchievementRow> tPlayerAchievement;                 ///< by game year
    std::map<std::string, std::map<int, AchievementRow>> formerDeeds; ///< by power: those that he led before
    std::vector<ConfigRow> tConfig;
    std::vector<HeroIconRow> tHeroIcon;
    std::vector<HeroMarryRow> tHeroMarry;
    std::vector<MapTileRow> tMap;
    std::vector<StatisticsRow> tInformationStatistics;
    std::vector<ThumbVicissitudeRow> tThumbVicissitude;
    std::vector<InformationVicissitudeRow> tInformationVicissitude;
    std::vector<TradeRecordRow> tTradeCountryRecord;
    std::vector<DevelopmentRow> tInfluenceDevelopment;

    // Keeping the lists right. False for a record that isn't in its table (any more), such as a draft.
    bool changed(Hero& hero);
    bool changed(City& city);
    bool changed(Army& army); ///< a new leader means a new id: use `renameArmy`
    bool changed(Influence& power);
    bool changed(Item& item);
    bool changed(Speciality& goods);
    bool changed(Action& action);
    std::vector<std::string> misfiled() const; ///< ids of those that stand in a wrong list
    void sweep();                              ///< frees removed records; between rules only

    // The game's header
    ConfigRow& config(); ///< columns and rows of the map, pictures, opening, version …
    const ConfigRow& config() const;
    void setInfluenceID(InfluenceId player);
    void updateRound(int rounds); ///< lets time pass

    // Saving, as the game is at this moment. One callback is called, once; the old file stays until the new
    // one is whole. A path that doesn't begin with "/" lies in the data folder.
    void saveData(const std::string& path, std::function<void()> done,
                  std::function<void(const std::string& why)> failed, bool automatic = false);
    bool saveNow(const std::string& path,
                 std::string& error); ///< the same without letting the screen live meanwhile
    /// Tells whether the game has changed: by the round, and by all that orders change in people, land and
    /// powers.
    struct Moment {
        int round = 0;
        std::size_t records = 0;
    };
    Moment moment() const;
    // What the player would lose by leaving: all since he saved or opened it last
    bool isChanged() const;
    Moment markSaved(); ///< also after changes that were no order of his; answers the mark before
    void markSaved(const Moment& before) { saved = before; } ///< again, since the file couldn't be written
    void markNeverSaved() { saved.records = 0; }
    bool isNeverSaved() const { return !saved.records; }
    int savedRound() const { return saved.round; }

    // New records. Each files a copy of the draft and answers the live record; an empty id gets a new one,
    // which nobody has had in this game.
    Hero* addHero(const Hero& draft);
    City* addCity(const City& draft);
    Army* addArmy(const Army& draft); ///< named after its leader
    Influence* addInfluence(const Influence& draft);
    Speciality* addSpeciality(const Speciality& draft);
    Action* addAction(const Action& draft);
    // Removing touches no other table, except that an army takes its orders and all that aim at it along.
    bool deleteHero(HeroId hero);
    bool deleteCity(CityId city);
    bool deleteInfluenceArmy(ArmyId army);
    bool deleteInfluence(InfluenceId power);
    bool deleteSpeciality(SpecialityId goods);
    bool deleteAction(ActionId action);
    /// After its leader has changed: orders, targets and marks follow to the new id. False when another army
    /// has it.
    bool renameArmy(Army& army);

    // Powers (StoryPowers.cpp)
    Influences getAllInfluenceList() const;
    Influences getInfluenceList() const; ///< shown
    Influence* getInfluenceInfo(InfluenceId power) const;
    Influence* getInfluenceToShow(InfluenceId power) const; ///< null when it has ended
    Influences getKingdom(CultureId culture) const;         ///< emperors of that culture, shown or not
    Influences getInfluenceList_Culture(CultureId culture) const;
    Influences getInfluenceList_Other(InfluenceId power) const;
    // Shown powers by how they stand to this one
    Influences
    getInfluenceList_OtherWithoutAttachedAndCorps(InfluenceId power) const; ///< war, neutral, alliance
    Influences getInfluenceList_NoLeague(InfluenceId power) const;          ///< war, neutral
    Influences getInfluenceList_Enemy(InfluenceId power) const;             ///< war
    Influences getInfluenceList_League(InfluenceId power) const;            ///< alliance, vassalage, corps
    /// Nothing in the game calls it.
    Influences getInfluenceList_Close(InfluenceId power) const { return getInfluenceList_League(power); }
    Influences getInfluenceList_Simple(InfluenceId power) const;   ///< neutral
    Influences getInfluenceList_Attach(InfluenceId power) const;   ///< its vassals
    Influences getInfluenceList_Attached(InfluenceId power) const; ///< its overlords
    std::vector<InfluenceId> getInfluenceCorpsList(InfluenceId power) const;
    InfluenceId headOf(InfluenceId power) const;               ///< the lord of a corps, else the power itself
    bool isOneHouse(InfluenceId one, InfluenceId other) const; ///< a lord and his corps, and these together
    // Relations: one for each pair that is no longer strange to each other
    /// To read: what counts between the two, so for a corps what its lord has agreed. Null for an empty id or
    /// twice the same.
    const LeagueRow* stance(InfluenceId one, InfluenceId other) const;
    std::vector<LeagueRow*> getInfluenceLeagueList() const;
    LeagueRow* getInfluenceLeague(InfluenceId one,
                                  InfluenceId other); ///< to change; made when there is none; null likewise
    bool updateInfluenceLeague(LeagueRow* relation, int state = 0, int beginRound = 0, int rounds = 0);
    bool updateInfluenceLeagueAttached(LeagueRow* relation, InfluenceId overlord, bool attach = true);
    bool updateInfluenceLeagueCorps(LeagueRow* relation, InfluenceId master, bool on = true);
    bool updateInfluenceLeagueFriendly(LeagueRow* relation, int value = 0); ///< held to 0 to 100
    void clearInfluenceLeague(InfluenceId power);
    // Posts open to the power's rank
    std::vector<const OfficeRow*> getInfluenceConfermentList(InfluenceId power) const; ///< that nobody holds
    std::vector<const OfficeRow*> getInfluenceAllConfermentList(InfluenceId power,
                                                                const std::vector<int>& types) const;
    bool isOwnAreaByInfluence(AreaId area,
                              InfluenceId power) const; ///< does it hold all cities of the region?

    // Places (StoryPlaces.cpp)
    City* getCity(CityId city) const { return tCity.find(city); }
    Cities getCityByName(const std::string& name) const;
    const Cities&
    getCityByCityLook(int kind) const; ///< a PlaceKind; stays as it is until a place changes its look
    Cities getAllCity() const;
    const Cities& getNormalCityList() const { return getCityByCityLook(PlaceKind::SettledPlace); }
    const Cities& getNormalCityList2() const { return getCityByCityLook(PlaceKind::AnyCity); }
    const Cities& getAllCityList() const { return getCityByCityLook(PlaceKind::AnyCity); }
    const Cities& getAllTownList() const { return getCityByCityLook(PlaceKind::Town); }
    const Cities& getAllCountryList() const { return getCityByCityLook(PlaceKind::Village); }
    const Cities& getAllPortList() const { return getCityByCityLook(PlaceKind::PortLook); }
    const Cities& getAllPassList() const { return getCityByCityLook(PlaceKind::PassLook); }
    const Cities& getAllTrainingList() const { return getCityByCityLook(PlaceKind::TrainingGround); }
    const Cities& getAllViewList() const { return getCityByCityLook(PlaceKind::ScenicPlace); }
    const Cities& getAllOreList() const { return getCityByCityLook(PlaceKind::Mine); }
    Cities getAllEmptyCity() const; ///< unowned regular cities and towns
    Cities getInfluenceCity(InfluenceId power) const;
    Cities getInfluenceCity(InfluenceId power, int kind) const;
    Cities getInfluenceCityWithout(InfluenceId power, CityId city) const;
    Cities getInfluenceCityBusiness(InfluenceId power, CityId without) const;
    City* getInfluenceLeaderCity(InfluenceId power) const; ///< where its ruler stands
    Cities getKingCityList(InfluenceId power) const;       ///< of level seven and its own culture
    Cities getAllCityFromArea(AreaId area) const;
    Cities getAllCityFromArea2Influence(AreaId area, InfluenceId power) const;

    // Persons (StoryPersons.cpp). "Officials" are I2, I4, the ruler and his consorts; "idle" has not acted
    // this round.
    Hero* getHero(HeroId hero) const { return tHero.find(hero); }
    bool updateHeroAction(HeroId hero, int value = 0);
    Heroes getAllHeroList() const;
    Heroes getAllHero() const; ///< shown
    Heroes getAllShowHeroList() const { return getAllHero(); }
    Heroes getAllAdultHeroList() const;
    Heroes getDeadHero() const;
    Heroes getAllHeroBesides(HeroId hero) const;
    // A power's people, shown
    Heroes getHeroList(InfluenceId power) const;
    /// Nothing in the game calls it.
    Heroes getNoOfficalList(InfluenceId power) const { return getHeroList(power); }
    Heroes getHeroListWithoutTitle(InfluenceId power) const;
    Heroes getOfficalList(InfluenceId power) const;
    Heroes getOfficalListWithoutLeader(InfluenceId power) const;
    Heroes getAllOfficalList() const;
    Heroes getInfluenceHeroBesides(InfluenceId power, HeroId hero) const;
    Heroes getInfluenceHeroRetire(InfluenceId power, HeroId ruler) const; ///< men
    Heroes getInfluenceOfficalNoAction(InfluenceId power) const;
    Heroes getHeroLowHonor(InfluenceId power) const; ///< idle officials whose loyalty can grow
    Heroes getHeroOfficalList(InfluenceId power, OfficeId post) const; ///< shown or not
    Heroes getOffical2Hero(InfluenceId power, OfficeId post) const;
    Heroes getCityOffical2Conferment(InfluenceId power) const; ///< idle, with a post, in no army
    Heroes getAllArmyOtherHero(InfluenceId power) const;       ///< officials in no army, without the ruler
    Heroes getAllOtherHero_NoArmy_NoLeader(InfluenceId power) const; ///< and governing no place
    // People at a place
    Heroes getCityHero(CityId city) const; ///< of every power and of none
    Heroes getCityHero(InfluenceId power, CityId city) const;
    Heroes getCityOffical(InfluenceId power, CityId city) const;   ///< not about to leave
    Heroes getArmyOtherHero(InfluenceId power, CityId city) const; ///< the same, in no army
    Heroes getCityHeroNoAction(InfluenceId power, CityId city) const;
    Heroes getCityOfficalNoAction(InfluenceId power, CityId city) const {
        return getCityHeroNoAction(power, city);
    }
    Heroes getCityHeroAction(InfluenceId power, CityId city) const;
    Heroes getCityOfficalAction(InfluenceId power, CityId city) const {
        return getCityHeroAction(power, city);
    }
    Heroes getCityNoActionHeroBesides(InfluenceId power, CityId city, HeroId hero) const;
    Heroes getCityHeroTechnologyDevelopment(int minKnowledge, CityId city, InfluenceId power) const;
    Heroes getCityNoOffical(CityId city) const;
    Heroes getCityPrisoner(CityId city) const;
    Heroes getCityHeroFire(CityId city, HeroId governor) const;
    Heroes getArmyHero(ArmyId army) const; ///< its leader, lieutenant and counsellor
    // Free persons and captives
    Heroes getAllSimpleHero() const;
    Heroes getSimpleHero() const; ///< adults, of any power
    Heroes getAllSimpleHeroForThief() const;
    Heroes getHeroRecommend(CityId city) const;
    Heroes getHeroNoEmploy(InfluenceId power) const;                ///< whom it can try to win over
    Heroes getHeroByPrisonerFromInfluence(InfluenceId power) const; ///< its own people in captivity
    Heroes getHeroByPrisonerFromCity(CityId city) const;
    Heroes getHeroByPrisonerByInfluence(InfluenceId power) const; ///< whom it holds
    Heroes getSimpleHeroAndPrisonerByInfluence(InfluenceId power, CultureId culture) const;
    Heroes getPastKing(CultureId culture) const;
    Heroes getPastKing2() const;
    // Is he in an army, a governor, about to leave his place?
    bool isInArmy(HeroId hero) const;
    bool isGovernor(HeroId hero) const;
    bool isLeaving(HeroId hero) const;
    // A portrait package may change how people look, and nothing else.
    struct Replacement {
        std::string id, column, content; ///< content: a portrait description as JSON
    };
    void replaceTableHero(const std::vector<Replacement>& list, const std::string& package);
    void replaceTableHeroIcon(const std::vector<Replacement>& list);
    std::string getHeroIcon_Random(const std::string& sex, const std::string& type, CultureId culture) const;
    bool updateHeroIconCount(const std::string& id);
    void resetHeroIconCount(const std::string& type);

    // Families (StoryFamilies.cpp). Whoever may be married off is at least 18.
    bool addHeroMarry(HeroId husband, HeroId wife); ///< once for each pair
    HeroMarryRow* getHeroMarry(HeroId husband, HeroId wife);
    Heroes getHeroWife(HeroId husband) const;
    Heroes getHeroHusband(HeroId wife) const;
    bool isWife(HeroId woman) const; ///< or was
    Heroes getLeaderWifeByCity(InfluenceId power, CityId city) const;
    Heroes getCitySingleGirl(CityId city, HeroId hero) const;
    Heroes getInfluenceSingleGirl(InfluenceId power, HeroId hero) const;
    Heroes getInfluenceSinglePrincess(InfluenceId power, HeroId ruler, int affinity) const;
    Heroes getInfluenceSinglePrincess2(InfluenceId power, HeroId ruler) const;
    Heroes getInfluenceLittlePrincess(HeroId father) const;
    Heroes getInfluenceMaleHero(InfluenceId power, HeroId hero) const;
    bool isOlderWife(HeroId hero, HeroId woman) const; ///< his mother, or that of a forebear
    bool isHeroSister(HeroId hero, HeroId father, HeroId mother) const;
    Heroes getAllChildren() const;
    Heroes getCityChildrenByCity(CityId city) const;
    Heroes getNonageChildren(HeroId father) const; ///< over eight years old
    Heroes getHeroBrother(HeroId father) const;    ///< his children
    Heroes getHeroBrotherRetire(HeroId father) const;
    Heroes getHeroBrotherByMother(HeroId mother) const;
    Heroes getHero2Family(FamilyId clan) const;

    // Armies (StoryArmies.cpp)
    Army* getArmy(ArmyId army) const { return tArmy.find(army); }
    Armies getAllArmyList() const;
    Armies getAllArmyList(const std::vector<ArmyTypeId>& types) const;
    Armies getThiefArmyList() const;
    Armies getArmyJob(HeroId hero) const; ///< where he leads, or stands second or third
    Armies getArmyJob2Leader(HeroId hero) const;
    Armies getCityArmyList(CityId city) const; ///< standing inside
    Armies getCityFightArmyList(CityId city) const;
    Armies getCityBusinessArmyList(CityId city) const;
    Armies getInfluenceArmyList(InfluenceId power) const;
    Armies getInfluenceBusinessArmyList(InfluenceId power) const;
    Armies getInfluenceBusinessArmyList(InfluenceId power, CityId city) const; ///< trading from or to it
    Armies getInfluenceArmyInsideList(InfluenceId power) const;
    Armies getInfluenceArmyOutList(InfluenceId power) const;
    Armies getOtherInfluenceArmyOutList(InfluenceId power) const;
    Armies getArmyOutsideList() const;
    Armies getArmyOutsideListWithoutPlayer() const;

    // Orders under way (StoryActions.cpp)
    Actions getActionList() const;
    Action* getAction(ActionId action) const { return tRoundAction.find(action); }
    Actions getActionByStyle(ActionStyleId kind) const;
    Actions getActionByObject(const std::string& object, ActionStyleId kind) const;
    Actions getActionAbout(const std::string& id) const; ///< all that work on it or aim at it
    std::vector<const HeroEventRow*> getHeroEvent() const { return heroEventsOf(nGameRounds); }
    std::vector<const AttackEventRow*> getAttackEvent() const { return attackEventsOf(nGameRounds); }
    std::vector<const AttackEventRow*> getAttackEventBefore() const {
        return attackEventsOf(nGameRounds + 3);
    }

    // Goods and treasures (StoryGoods.cpp). A good is available where industry has reached its `Upgrade`.
    using Stock = std::map<std::string, int>; ///< by name
    Speciality* getCitySpeciality(SpecialityId goods) const { return tCitySpeciality.find(goods); }
    Specialities getAllCitySpecialityList() const;
    Specialities getAllCitySpecialityList2() const; ///< those of real places
    Specialities getNewCitySpecialityList() const;  ///< templates for what a place can gain
    Specialities getNewCitySpecialityList2Stratagem() const;
    Speciality* getNewCitySpeciality(const std::string& name) const;
    Specialities getCitySpecialityList(CityId city, int industry) const;
    Specialities getCitySpecialityByName(InfluenceId power, const std::string& name) const;
    Stock getCitySpecialityCountByName(InfluenceId power, const std::vector<std::string>& names) const;
    Stock getOfficalSpecialityCountByName(InfluenceId power, const std::vector<std::string>& names) const;
    Stock getInfluenceResource(InfluenceId power) const;
    Cities getCity2SpecialityByName(const std::string& name) const;
    Item* getItem(ItemId item) const { return tItem.find(item); }
    Items getInfluenceItemList(InfluenceId power) const;
    Items getItemList(ItemStyleId kind) const; ///< found
    Items getAllItemList(ItemStyleId kind) const;
    Items getAllItemList2(ItemStyleId kind) const;         ///< without gifts of foreign trade
    Items getItemListWithoutHero(InfluenceId power) const; ///< that nobody of the power carries
    Items getBingShuListWithoutHero(InfluenceId power, ItemStyleId kind) const;
    Heroes isSetItem2Hero(ItemId item) const; ///< who carries it
    Hero* getItemFromHero(ItemId item, ItemStyleId kind) const;
    Items getItemCityInside(CityId city) const; ///< hidden there; shuffled, like the next two
    Items getAllItemCityInside() const;
    Items getItemCityOutside(int minX, int minY, int maxX, int maxY) const;
    Items getItem4TradeGift() const;

    // Biographies (StoryHistories.cpp). A person without one has an empty one.
    const HeroHistory& getHeroHistory(HeroId hero) const;
    void addHeroHistory(HeroId hero, int round, const std::string& content);
    void addHeroHistory2TerminalInfluence(HeroId hero, int round, const std::string& content,
                                          const std::string& power);
    void addHeroHistory2Influence(HeroId hero, int round, const std::string& thumb, const std::string& power);
    void addHeroHistory2Offical(HeroId hero, int round, const std::string& power, const std::string& post);
    void addHeroHistory2City(HeroId hero, LookId look);
    void addHeroHistory2Skill(HeroId hero, SkillId skill, int kill);
    void addHeroHistory2BattleDays(HeroId hero, int days);
    void addHeroHistory2RetreatCount(HeroId hero, int n);
    void addHeroHistory2BeAnnihiation(HeroId hero, int n);
    void addHeroHistory2AnnihiationCity(HeroId hero, int n);
    void addHeroHistory2AnnihiationArmy(HeroId hero, int n);
    bool deleteHeroHistory(HeroId hero);
    void clearHeroHistory();

    // Statistics and chronicle (StoryHistories.cpp)
    const CityYears& getCityData(CityId city) const;
    CityYear& editCityYear(CityId city, int year); ///< made when missing
    void deleteCityData(CityId city);
    struct PlaceYear {
        CityId city;
        const CityYear* record;
    };
    std::map<int, std::vector<PlaceYear>> getInfluenceCityData(InfluenceId power) const; ///< by year
    const std::vector<StatisticsRow>& getInformationStatistic();                         ///< newest first
    void addInformationStatistic(StatisticsRow values);              ///< stamped with this round
    std::vector<const AchievementRow*> getPlayerAchievement() const; ///< newest first
    int getPlayerYears() const; ///< that he has reigned: each has a record, from the one in which he began
    const AchievementRow* getPlayerAchievementByRound(int year) const;
    void addPlayerAchievement(AchievementRow values); ///< replaces this year's
    void addThumbVicissitude(const std::string& content);
    void addInformationVicissitude(const std::string& line);
    const std::vector<ThumbVicissitudeRow>& getThumbVicissitudeList() const { return tThumbVicissitude; }
    std::vector<std::string> getInformationVicissitude(int from, int to) const; ///< rounds, without `to`
    std::vector<const InformationVicissitudeRow*>
    getInformationVicissitudeByName(const std::string& part) const;
    void doClearVcissitude();
    const std::vector<DevelopmentRow>& getInfluenceDevelopment() const { return tInfluenceDevelopment; }
    void addInfluenceDevelopment(int rounds, const std::string& content);
    void clearInfluenceDevelopment();

    // Foreign trade (StoryTrade.cpp)
    TradeCountry* getTradeCountry(CountryId country) const { return tTradeCountry.find(country); }
    TradeCountries getTradeCountryList() const; ///< by name
    /// Nothing in the game calls it.
    const std::vector<TradeRecordRow>& getTradeCountryRecord() const { return tTradeCountryRecord; }
    std::vector<const TradeRecordRow*> getTradeCountryRecordByID(CountryId country) const;
    std::int64_t getTradeGain2Year(int year) const;
    void addTradeCountryRecord(TradeRecordRow record); ///< stamped with this round

    // The picture of the land (StoryMap.cpp)
    const std::vector<MapTileRow>& getMapPath() const { return tMap; }
    void setNewMapPath(int kind, bool done = true); ///< a great work, a flood or a lost wall changes tiles
    int nMapChanges = 0; ///< grows with every such change: an open map draws its tiles anew

  private:
    bool load(Database& database);
    bool hasSoundLand() const;
    void releaseStrays();
    std::vector<SqlTable> tables() const;
    const std::vector<int>& marriagesOf(HeroId hero, bool asHusband) const;
    bool isMarriageable(const Hero& woman, HeroId hero) const;

    Moment saved; ///< without records: never
    struct Lists;
    std::unique_ptr<Lists> lists; ///< by which the questions find their records
};
