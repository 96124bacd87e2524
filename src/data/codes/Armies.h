#pragma once
#include "core/Id.h"

namespace armyType {
inline const ArmyTypeId Field{"T1"};
inline const ArmyTypeId Caravan{"T2"};
inline const ArmyTypeId Explorers{"T3"};
inline const ArmyTypeId Transport{"T4"};
inline const ArmyTypeId Camp{"T5"};
inline const ArmyTypeId Tower{"T6"};
inline const ArmyTypeId Fortress{"T7"};
inline const ArmyTypeId Trap{"T8"};
inline const ArmyTypeId Ambush{"T9"};
inline const ArmyTypeId Escort{"T10"};
inline const ArmyTypeId Settlers{"T11"};
inline const ArmyTypeId Bandits{"T12"};
inline const ArmyTypeId Migrants{"T13"};
} // namespace armyType

namespace spirits {
inline const ArmyStatusId Normal{"S1"};
inline const ArmyStatusId High{"S2"};
inline const ArmyStatusId Chaos{"S3"};
} // namespace spirits

namespace boat {
inline const BoatId Skiff{"B1"}; ///< which every place has
inline const BoatId TowerShip{"B2"};
inline const BoatId Warship{"B3"};
inline const BoatId Gunship{"B4"};
inline const BoatId OceanSailer{"B5"};
inline const BoatId Barge{"B6"};
inline const BoatId TreasureShip{"B7"};
inline const BoatId Mengchong{"B8"};
} // namespace boat
