#pragma once
#include "core/Id.h"

/// What a place is; kinds of place by several looks: PlaceKinds.h.
namespace look {
inline const LookId HarbourCity{"L1"};
inline const LookId City2{"L2"};
inline const LookId City3{"L3"};
inline const LookId WaterCity{"L4"};
inline const LookId City5{"L5"};
inline const LookId City6{"L6"};
inline const LookId BorderCity{"L7"};
inline const LookId PaintedPort{"L8"}; ///< a part of the land
inline const LookId Town{"L9"};
inline const LookId Village{"L10"};
inline const LookId PaintedPass{"L11"}; ///< a part of the land
inline const LookId TrainingGround{"L12"};
inline const LookId Scenic{"L13"};
inline const LookId Mine{"L14"};
inline const LookId JapaneseCity{"L15"};
inline const LookId ManchuCity{"L16"};
inline const LookId NomadCourt{"L17"};
inline const LookId WesternCity{"L18"};
inline const LookId IndianCity{"L19"};
inline const LookId SiegeSchool{"L20"};
inline const LookId TroopSchool{"L21"};
inline const LookId MilitaryFarm{"L22"};
inline const LookId RecruitingTown{"L23"};
inline const LookId Pastures{"L24"};
inline const LookId WeavingMill{"L25"};
inline const LookId Academy{"L26"};
inline const LookId AncestralTemple{"L27"};
inline const LookId Kiln{"L28"};
inline const LookId AltarOfHeaven{"L29"};
inline const LookId Pottery{"L30"};
inline const LookId NavalSchool{"L31"};
inline const LookId BorderMarket{"L32"};
inline const LookId EuropeanCity{"L33"};
inline const LookId SouthSeaCity{"L34"};
inline const LookId RussianCity{"L35"};
inline const LookId LandTradeOffice{"L36"}; ///< 都护府
inline const LookId SeaTradeOffice{"L37"};  ///< 船舶司
inline const LookId AlchemistsHall{"L38"};
inline const LookId Port{"L39"};
inline const LookId PostStation{"L40"};
inline const LookId Pass{"L42"};
inline const LookId TeaGarden{"L43"};
inline const LookId HerbGarden{"L44"};
inline const LookId SaltWorks{"L45"};
inline const LookId IronWorks{"L46"};
inline const LookId CopperWorks{"L47"};
inline const LookId HorseFarm{"L48"};
inline const LookId Forestry{"L49"};
inline const LookId Fishery{"L50"};
inline const LookId PaperMill{"L51"};
} // namespace look

namespace level {
inline const LevelId Unknown{"L1"};
inline const LevelId Empty{"L2"};
inline const LevelId One{"L3"};
inline const LevelId Two{"L4"};
inline const LevelId Three{"L5"};
inline const LevelId Four{"L6"};
inline const LevelId Five{"L7"};
inline const LevelId Six{"L8"};
inline const LevelId Seven{"L9"};
inline const LevelId Capital{"L10"};
} // namespace level

/// In what state a place is.
namespace state {
inline const CityEventId Calm{"E1"};
inline const CityEventId Normal{"E2"};
inline const CityEventId War{"E3"};
inline const CityEventId Harvest{"E4"};
inline const CityEventId Flood{"E5"};
inline const CityEventId Earthquake{"E6"};
inline const CityEventId Locusts{"E7"};
inline const CityEventId Storm{"E8"};
inline const CityEventId Plague{"E9"};
inline const CityEventId Riot{"E10"};
inline const CityEventId Relief{"E11"};
inline const CityEventId FamousGuest{"E12"};
inline const CityEventId Ore{"E13"};
inline const CityEventId Temple{"E14"};
} // namespace state

/// By which a governor works.
namespace plan {
inline const DevelopmentId Economy{"D1"};
inline const DevelopmentId Welfare{"D2"};
inline const DevelopmentId Walls{"D3"};
inline const DevelopmentId War{"D4"};
inline const DevelopmentId Everything{"D5"};
} // namespace plan
