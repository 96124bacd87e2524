#include "data/rules/RulesEvents.h"
#include "data/rules/RuleColumn.h"

RULE_TABLE(EventRow, "events", "ID", "order by ID asc", ID, Event)
RULE_TABLE(SearchEventRow, "events_inside", "", "order by ID asc", ID, BeginRound, EndRound, Position, Season,
           Scene, Probability, EventTitle, EventImage, isOption, Dialog, RoleName, RoleImage)
RULE_TABLE(LandEventRow, "events_outside", "", "order by ID asc", ID, PositionX, PositionY, BeginRound,
           EndRound, Season, Probability, EventTitle, EventImage, isOption, Dialog, RoleName, RoleImage)
RULE_TABLE(ActionStyleRow, "round_action_style", "ID", "order by ID asc", ID, Style)
RULE_TABLE(AttackEventRow, "attack_event", "ID", "", ID, GameRound, FromInfluence, TargetInfluence, FromCity,
           TargetCity, Army, Cost, Path, Name, Content, Image)
RULE_TABLE(HeroEventRow, "hero_event", "ID", "", ID, GameRound, ActiveHero, TargetHero, ActiveHeroOffical,
           TargetHeroOffical, ActiveHeroHealth, TargetHeroHealth, ActiveHeroCity, TargetHeroCity,
           ActiveHeroInfluence, TargetHeroInfluence, Effect, Name, Content, Image)
