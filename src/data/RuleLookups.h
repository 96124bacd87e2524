#pragma once
#include "core/Id.h"
#include <memory>
#include <string>
#include <vector>

struct Rules; // data/rules/: the 62 tables that a game reads and never writes
struct ActionStyleRow;
struct AreaRow;
struct ArmyBoatRow;
struct ArmyFormationRow;
struct ArmyNameRow;
struct ArmyNameStyleRow;
struct ArmySkillDialogRow;
struct ArmySkillRow;
struct ArmyStatusRow;
struct ArmyStyleRow;
struct ArmyTypeRow;
struct AttackEventRow;
struct CityBuildingRow;
struct CityDevelopmentRow;
struct CityEventRow;
struct CityLevelRow;
struct CityLookRow;
struct CityNameRow;
struct CityNameStyleRow;
struct CityStationRow;
struct CityTechnologyRow;
struct CityTitleRow;
struct CultureRow;
struct HeroAmbitionRow;
struct HeroChildEducationRow;
struct HeroChildNameRow;
struct HeroChildNameStyleRow;
struct HeroDialogRow;
struct HeroEventRow;
struct HeroFamilyRow;
struct HeroGiftRow;
struct HeroHealthyRow;
struct HeroIconPathRow;
struct HeroIconStyleRow;
struct HeroIdentityRow;
struct HeroPersonalityRow;
struct HeroQualityRow;
struct HeroShowRow;
struct HeroSkillRow;
struct HeroSoloImageRow;
struct HeroSoloRow;
struct HeroStatusRow;
struct HeroTitleRow;
struct HeroWifeDialogRow;
struct ItemStyleRow;
struct LandEventRow;
struct OfficeRow;
struct PowerEventRow;
struct RankRow;
struct SearchEventRow;
struct SpecialityIconRow;
struct SpecialityStyleRow;
struct ViewRow;

/// What rules and windows ask of the rule tables. A lookup answers the row itself, null when there is none; a
/// list comes in the order of its table. "Shuffled": in random order, so the first one is a fair draw.
class RuleLookups {
  public:
    explicit RuleLookups(std::shared_ptr<const Rules> rules); ///< null: all tables are empty
    ~RuleLookups();
    const Rules& rules() const { return *held; }

    // Places
    const CityLookRow* getCityLook(LookId look) const;
    const CityLevelRow* getCityLevel(LevelId level) const;
    const CityDevelopmentRow* getCityDevelopment(DevelopmentId plan) const;
    const CityTechnologyRow* getCityTechnology(TechnologyId technology) const;
    std::vector<const CityTechnologyRow*> getCityTechnologyList() const; ///< in the order of the board
    std::vector<const CityTitleRow*> getCityTitleList(CityId city) const;
    std::string getCityTitle(const std::string& title) const;
    const CityEventRow* getCityEvent(CityEventId event) const;
    const CityBuildingRow* getCityBuildingView(BuildingId building) const;
    std::vector<const AreaRow*> getAllArea() const;
    const AreaRow* getCityArea(AreaId area) const;
    const CultureRow* getCulture(CultureId culture) const;
    std::vector<const CityNameStyleRow*> getCityNameStyle() const;
    std::vector<const CityNameRow*> getCityNameList(const std::string& style) const;
    std::vector<const CityNameRow*> getCityName_Random() const; ///< shuffled
    std::vector<const CityStationRow*> getCityStationList() const;
    const CityStationRow* getCityStation(CityId station) const;
    std::vector<const ViewRow*> getViewList() const;
    std::string getPath(CityId from, CityId to) const; ///< stored route, "" for none

    // Powers
    const OfficeRow* getOffical(OfficeId post) const;
    const OfficeRow* getAreaConferment(AreaId area) const; ///< the post tied to a region
    const RankRow* getInfluenceStyle(RankId rank) const;
    std::vector<const PowerEventRow*> getInfluenceEvent() const; ///< those shown to the player
    const PowerEventRow* getInfluenceEventByID(PowerEventId event) const;

    // Persons
    const HeroStatusRow* getStatus(HeroStatusId id) const;
    const HeroIdentityRow* getIdentity(IdentityId id) const;
    const HeroPersonalityRow* getPersonality(PersonalityId id) const;
    const HeroAmbitionRow* getAmbition(AmbitionId id) const;
    const HeroGiftRow* getGift(GiftId id) const;
    const HeroQualityRow* getQuality(QualityId id) const;
    const HeroHealthyRow* getHealthy(HealthId id) const;
    const HeroSkillRow* getHeroSkill(const std::string& column) const;
    const HeroSoloRow* getHeroSolo(SoloId profile) const;
    const HeroSoloImageRow* getHeroSoloImage(SoloId profile) const;
    const HeroFamilyRow* getFamily(FamilyId clan) const;
    std::vector<const HeroPersonalityRow*> getPersonalityList() const;
    std::vector<const HeroAmbitionRow*> getAmbitionList() const;
    std::vector<const HeroGiftRow*> getGiftList() const;
    std::vector<const HeroQualityRow*> getQualityList() const;
    std::vector<const HeroTitleRow*> getHeroTitleList() const;
    bool isHeroTitle(const std::string& name) const; ///< others are called by a name of their own
    std::vector<const HeroFamilyRow*> getFamilyList() const;
    std::vector<const HeroShowRow*> getShowHero(int round) const; ///< who enters the game on that round

    // New persons. Draws answer nothing when their table is empty.
    PersonalityId getHeroPersonality_Random() const;
    AmbitionId getHeroAmbition_Random() const;
    GiftId getHeroGift_Random() const;
    QualityId getHeroQuality_Random() const;
    std::string getHeroFamilyName_Random(CultureId culture) const;
    /// A given name. None begins with the family's: nobody is called twice by his clan.
    std::string getHeroLastName_Random(const std::string& sex, CultureId culture,
                                       const std::string& family = "") const;
    std::string getHeroName2_Random(CultureId culture) const;
    std::vector<const HeroChildNameStyleRow*> getHeroChildNameStyle() const;
    std::vector<const HeroChildNameRow*> getHeroChildNameList(const std::string& style) const;
    std::vector<const HeroChildNameRow*> getHeroChildName_Random() const;       ///< shuffled
    std::vector<const HeroChildEducationRow*> getChlidEducationContent() const; ///< shuffled

    // Portraits
    const HeroIconStyleRow* getHeroIconStyle_Random() const;
    std::vector<const HeroIconStyleRow*> getHeroImageStyle() const;
    std::vector<std::string> searchHeroImageStyle(const std::string& path) const;
    std::vector<const HeroIconPathRow*> getHeroImagePath(const std::string& style,
                                                         const std::string& order) const;
    std::string getNameByImagePath(const std::string& style, const std::string& order) const;
    std::string getNameByImageStyle(const std::string& style) const;
    std::string getNameByImageOrder(const std::string& order) const;

    // What people say
    struct Speaker {
        bool isLeader = false, isWife = false;
        std::string sex;
        PersonalityId personality;
        AmbitionId ambition;
        QualityId quality;
        CultureId culture;
    };
    std::vector<const HeroDialogRow*> getHeroDialog(const std::string& scene,
                                                    const Speaker& who) const; ///< shuffled
    std::vector<const HeroDialogRow*> getHeroDialog2(const std::string& scene,
                                                     HeroId hero) const;     ///< his own
    std::vector<const HeroWifeDialogRow*> getHeroWifeDialogByRandom() const; ///< shuffled

    // Armies
    const ArmyStyleRow* getArmyStyle(ArmyStyleId style) const;
    std::vector<const ArmyStyleRow*> getArmyStyleList() const;
    const ArmyBoatRow* getArmyBoat(BoatId boat) const;
    std::vector<const ArmyBoatRow*> getArmyBoatStyle() const;
    const ArmyFormationRow* getArmyFormation(FormationId formation) const;
    std::vector<const ArmyFormationRow*> getArmyFormationList() const; ///< those offered for choice
    const ArmySkillRow* getArmySkill(SkillId skill) const;
    std::vector<const ArmySkillDialogRow*> getArmySkillDialog(SkillId skill) const;
    std::vector<SkillId> getArmyStyle2Skill(ArmyStyleId style) const;
    std::vector<SkillId> getHeroArmySkill(SoloId profile) const;
    const ArmyStatusRow* getArmyStatus(ArmyStatusId status) const;
    std::vector<const ArmyStatusRow*> getArmyStatusList() const;
    const ArmyTypeRow* getArmyLook(ArmyTypeId type) const;
    std::vector<const ArmyNameStyleRow*> getArmyNameStyle() const;
    std::vector<const ArmyNameRow*> getArmyNameList(const std::string& style) const;
    std::vector<const ArmyNameRow*> getArmyName_Random() const; ///< shuffled

    // Goods and treasures
    std::vector<const SpecialityIconRow*> getAllCitySpecialityIcon() const;
    const SpecialityIconRow* getCitySpecialityIconByName(const std::string& name) const;
    std::vector<const SpecialityStyleRow*> getAllCitySpecialityStyle() const;
    const ItemStyleRow* getItemStyle(ItemStyleId style) const;

    // What happens. Seasons are 1 to 4; both finds come shuffled.
    const ActionStyleRow*
    getActionStyle(ActionStyleId kind) const; ///< null: the story doesn't know this work
    std::vector<const SearchEventRow*> getEventCityInside(CityId place, const std::string& scene, int round,
                                                          int season) const;
    std::vector<const LandEventRow*> getEventCityOutside(int x1, int y1, int x2, int y2, int round,
                                                         int season) const;
    std::vector<const HeroEventRow*> heroEventsOf(int round) const;

  protected:
    std::vector<const AttackEventRow*> attackEventsOf(int round) const;

  private:
    struct Keys;
    std::shared_ptr<const Rules> held;
    std::unique_ptr<const Keys> keys;
};
