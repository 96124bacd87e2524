#include "data/rules/RulesHero.h"
#include "data/rules/RuleColumn.h"

class Hero;

RULE_TABLE(HeroChildNameRow, "hero_child_name", "ID", "order by ID asc", ID, Style, Name)
RULE_TABLE(HeroChildNameStyleRow, "hero_child_name_style", "ID", "order by ID asc", ID, Style)
RULE_TABLE(HeroChildEducationRow, "hero_child_education", "ID", "order by ID asc", ID, Content,
           ControlExperience, PowerExperience, IntelligenceExperience, KnowledgeExperience)
RULE_TABLE(HeroAmbitionRow, "hero_ambition", "ID", "order by ID asc", ID, Ambition, Introduction)
RULE_TABLE(HeroSoloImageRow, "hero_solo_image", "ID", "", ID, SoloPath)
RULE_TABLE(HeroDialogRow, "hero_dialog", "ID", "order by ID asc", ID, Type, HeroID, isLeader, isWife, Sex,
           Personality, Ambition, Quality, CultureID, Content, AdultVoice, ChildVoice)
RULE_TABLE(HeroDialogSceneRow, "hero_dialog_scene", "ID", "order by ID asc", ID, Scene)
RULE_TABLE(HeroFamilyRow, "hero_family", "ID", "order by ID asc", ID, Family, HeroID, Friendly)
RULE_TABLE(HeroFamilyNameRow, "hero_familyname", "ID", "order by ID asc", ID, CultureID, FamilyName)
RULE_TABLE(HeroGiftRow, "hero_gift", "ID", "order by ID asc", ID, Gift, Introduction)
RULE_TABLE(HeroHealthyRow, "hero_healthy", "ID", "order by ID asc", ID, Healthy)
RULE_TABLE(HeroIconTypeRow, "hero_icon_type", "ID", "order by ID asc", ID, Type)
RULE_TABLE(HeroIconStyleRow, "hero_icon_style", "ID", "order by ID asc", ID, Style, Name)
RULE_TABLE(HeroIconPathRow, "hero_icon_path", "ID", "order by ID asc", ID, Path, Style, Order, Name)
RULE_TABLE(HeroIconOrderRow, "hero_icon_order", "ID", "order by ID asc", ID, Name)
RULE_TABLE(HeroIdentityRow, "hero_identity", "ID", "order by ID asc", ID, Identity)
RULE_TABLE(HeroLastNameRow, "hero_lastname", "ID", "order by ID asc", ID, CultureID, Sex, LastName)
RULE_TABLE(HeroName2Row, "hero_name2", "ID", "order by ID asc", ID, CultureID, Name2, Name3)
RULE_TABLE(HeroPersonalityRow, "hero_personality", "ID", "order by ID asc", ID, Personality, Introduction)
RULE_TABLE(HeroQualityRow, "hero_quality", "ID", "order by ID asc", ID, Quality, Introduction)
RULE_TABLE(HeroSkillRow, "hero_skill", "ID", "order by ID asc", ID, Skill, Introduction)
RULE_TABLE(HeroStatusRow, "hero_status", "ID", "order by ID asc", ID, Status)
RULE_TABLE(HeroWifeDialogRow, "hero_wife_dialog", "ID", "order by ID asc", ID, Dialog, ControlExperience,
           PowerExperience, IntelligenceExperience, KnowledgeExperience)
RULE_TABLE(HeroArmySkillRow, "hero_army_skill", "", "", Hero, Skill)
RULE_TABLE(HeroSoloRow, "hero_solo", "SoloID", "", SoloID, Name, Sex, Introduction, Attack, NavyAttack,
           CityAttack, Defense, Morale, Recover, CatchPrisoner, Chaos, Excited)
RULE_TABLE(HeroTitleRow, "hero_title", "ID", "", ID, Name, Introduction, Count, HeroCredit, HeroControl,
           HeroPower, HeroIntelligence, HeroKnowledge, FriendlyValue, HeroAgeMin, HeroAgeMax, BornPlace, Area,
           InfluenceFamous, InfluenceStyle)

/// Newcomers have all the columns of a person.
template <> const TableInfo& tableOf<HeroShowRow>() {
    static const TableInfo table = [] {
        TableInfo all{"hero_show", "ID", "order by ID asc", tableOf<Hero>().columns};
        all.columns.push_back(ruleColumn<HeroShowRow, &HeroShowRow::ShowRound>("ShowRound"));
        return all;
    }();
    return table;
}
