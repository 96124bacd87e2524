#pragma once
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesEvents.h"
#include "data/rules/RulesHero.h"
#include "data/rules/RulesInfluence.h"

/// The 62 tables that a game reads and never writes, in the order in which they are loaded.
struct Rules {
    Rules(); // these four are much code, compiled once
    Rules(const Rules&);
    Rules& operator=(const Rules&);
    ~Rules();

    std::vector<AreaRow> tArea;
    std::vector<ArmyBoatRow> tArmyBoat;
    std::vector<ArmyFormationRow> tArmyFormation;
    std::vector<ArmyNameRow> tArmyName;
    std::vector<ArmyNameStyleRow> tArmyNameStyle;
    std::vector<ArmySkillRow> tArmySkill;
    std::vector<ArmySkillDialogRow> tArmySkillDialog;
    std::vector<ArmyStatusRow> tArmyStatus;
    std::vector<ArmyStyleRow> tArmyStyle;
    std::vector<ArmyTypeRow> tArmyType;
    std::vector<CityNameRow> tCityName;
    std::vector<CityNameStyleRow> tCityNameStyle;
    std::vector<CityBuildingRow> tCityBuilding;
    std::vector<CityDevelopmentRow> tCityDevelopment;
    std::vector<CityEventRow> tCityEvent;
    std::vector<CityLevelRow> tCityLevel;
    std::vector<CityLookRow> tCityLook;
    std::vector<CityTechnologyRow> tCityTechnology;
    std::vector<CityTitleRow> tCityTitle;
    std::vector<CultureRow> tCulture;
    std::vector<EventRow> tEvents;
    std::vector<SearchEventRow> tEventsInside;
    std::vector<LandEventRow> tEventsOutside;
    std::vector<HeroChildNameRow> tHeroChildName;
    std::vector<HeroChildNameStyleRow> tHeroChildNameStyle;
    std::vector<HeroChildEducationRow> tHeroChildEducation;
    std::vector<HeroShowRow> tHeroShow;
    std::vector<HeroAmbitionRow> tHeroAmbition;
    std::vector<HeroSoloImageRow> tHeroSoloImage;
    std::vector<HeroDialogRow> tHeroDialog;
    std::vector<HeroDialogSceneRow> tHeroDialogScene;
    std::vector<HeroFamilyRow> tHeroFamily;
    std::vector<HeroFamilyNameRow> tHeroFamilyName;
    std::vector<HeroGiftRow> tHeroGift;
    std::vector<HeroHealthyRow> tHeroHealthy;
    std::vector<HeroIconTypeRow> tHeroIconType;
    std::vector<HeroIconStyleRow> tHeroIconStyle;
    std::vector<HeroIconPathRow> tHeroIconPath;
    std::vector<HeroIconOrderRow> tHeroIconOrder;
    std::vector<HeroIdentityRow> tHeroIdentity;
    std::vector<HeroLastNameRow> tHeroLastName;
    std::vector<HeroName2Row> tHeroName2;
    std::vector<HeroPersonalityRow> tHeroPersonality;
    std::vector<HeroQualityRow> tHeroQuality;
    std::vector<HeroSkillRow> tHeroSkill;
    std::vector<HeroStatusRow> tHeroStatus;
    std::vector<HeroWifeDialogRow> tHeroWifeDialog;
    std::vector<OfficeRow> tInfluenceOffical;
    std::vector<RankRow> tInfluenceStyle;
    std::vector<PowerEventRow> tInfluenceEvent;
    std::vector<ItemStyleRow> tItemStyle;
    std::vector<ActionStyleRow> tRoundActionStyle;
    std::vector<ViewRow> tView;
    std::vector<PathRow> tPath;
    std::vector<SpecialityIconRow> tCitySpecialityIcon;
    std::vector<SpecialityStyleRow> tCitySpecialityStyle;
    std::vector<HeroArmySkillRow> tHeroArmySkill;
    std::vector<HeroSoloRow> tHeroSolo;
    std::vector<AttackEventRow> tAttackEvent;
    std::vector<HeroTitleRow> tHeroTitle;
    std::vector<HeroEventRow> tHeroEvent;
    std::vector<CityStationRow> tCityStation;

    /// Calls `visit(rows)` for every table; `tableOf<Row>()` describes its columns.
    template <class Visitor> void each(Visitor&& visit) {
        visit(tArea), visit(tArmyBoat), visit(tArmyFormation), visit(tArmyName), visit(tArmyNameStyle),
            visit(tArmySkill), visit(tArmySkillDialog), visit(tArmyStatus), visit(tArmyStyle),
            visit(tArmyType), visit(tCityName), visit(tCityNameStyle), visit(tCityBuilding),
            visit(tCityDevelopment), visit(tCityEvent), visit(tCityLevel), visit(tCityLook),
            visit(tCityTechnology), visit(tCityTitle), visit(tCulture), visit(tEvents), visit(tEventsInside),
            visit(tEventsOutside), visit(tHeroChildName), visit(tHeroChildNameStyle),
            visit(tHeroChildEducation), visit(tHeroShow), visit(tHeroAmbition), visit(tHeroSoloImage),
            visit(tHeroDialog), visit(tHeroDialogScene), visit(tHeroFamily), visit(tHeroFamilyName),
            visit(tHeroGift), visit(tHeroHealthy), visit(tHeroIconType), visit(tHeroIconStyle),
            visit(tHeroIconPath), visit(tHeroIconOrder), visit(tHeroIdentity), visit(tHeroLastName),
            visit(tHeroName2), visit(tHeroPersonality), visit(tHeroQuality), visit(tHeroSkill),
            visit(tHeroStatus), visit(tHeroWifeDialog), visit(tInfluenceOffical), visit(tInfluenceStyle),
            visit(tInfluenceEvent), visit(tItemStyle), visit(tRoundActionStyle), visit(tView), visit(tPath),
            visit(tCitySpecialityIcon), visit(tCitySpecialityStyle), visit(tHeroArmySkill), visit(tHeroSolo),
            visit(tAttackEvent), visit(tHeroTitle), visit(tHeroEvent), visit(tCityStation);
    }
};
