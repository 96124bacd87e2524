#include "data/rules/RulesArmy.h"
#include "data/rules/RuleColumn.h"

RULE_TABLE(ArmyBoatRow, "army_boat", "ID", "order by ID asc", ID, Boat, Speed, Price, Attack, Defense,
           Resource, Introduction)
RULE_TABLE(ArmyFormationRow, "army_formation", "ID", "order by ID asc", ID, Name, isShow, Speed, Attack,
           CityAttack, Defense, Introduction)
RULE_TABLE(ArmyNameRow, "army_name", "ID", "order by ID asc", ID, Style, Name)
RULE_TABLE(ArmyNameStyleRow, "army_name_style", "ID", "order by ID asc", ID, Style)
RULE_TABLE(ArmySkillRow, "army_skill", "ID", "order by ID asc", ID, Name, Success, City, Land, Water,
           ArmyStyleID, ArmyStyle_Skill, FormationID, Min, Damage, Max, SelfMorale, EnemyMorale,
           SelfDeadSoldier, EnemyDeadSoldier, isRange, ExpBuBing, ExpQiBing, ExpGongNu, ExpQiShe, ExpShuiBing,
           ExpGongCheng, ExpMouLue, ExpGongYi, AttackMovie, UnionMovie, TargetMovie, SkillVoice, Introduction)
RULE_TABLE(ArmySkillDialogRow, "army_skill_dialog", "ID", "order by ID asc", ID, SkillID, Content)
RULE_TABLE(ArmyStatusRow, "army_status", "ID", "order by ID asc", ID, Status)
RULE_TABLE(ArmyStyleRow, "army_style", "ID", "order by ID asc", ID, Style, Attack, NavyAttack, CityAttack,
           Defense, Blood, AttackRange, Food, Price, Hurt, Recover, Plain, Territory, Water, Swamp, Desert,
           Grassland, Snowland, Invisible, Resource, Introduction)
RULE_TABLE(ArmyTypeRow, "army_type", "ID", "order by ID asc", ID, Type, Price, Days)
