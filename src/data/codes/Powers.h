#pragma once
#include "core/Id.h"

namespace culture {
inline const CultureId Han{"C1"};
inline const CultureId Nomad{"C2"};
inline const CultureId Japan{"C3"};
inline const CultureId India{"C4"};
inline const CultureId WesternRegions{"C5"};
inline const CultureId Manchuria{"C6"};
inline const CultureId Europe{"C7"};
inline const CultureId Tibet{"C8"};
inline const CultureId SouthSeas{"C9"};
inline const CultureId Russia{"C10"};
} // namespace culture

/// The highest first.
namespace rank {
inline const RankId Emperor{"S1"};
inline const RankId King{"S2"};
inline const RankId Duke{"S3"};
inline const RankId GreatGeneral{"S4"};
inline const RankId General{"S5"};
inline const RankId RegionalGovernor{"S6"};
inline const RankId Inspector{"S7"};
inline const RankId Governor{"S8"};
inline const RankId Commander{"S9"};
inline const RankId Magistrate{"S10"};
inline const RankId Chief{"S11"};
inline const RankId Lowest{"S12"};
} // namespace rank

/// How the land is held and taxed; stored among the marks of a power.
namespace farmland {
inline const PowerEventId WellField{"U1"};  ///< 井田制
inline const PowerEventId TaxByLand{"U2"};  ///< 税亩制
inline const PowerEventId TaxByHead{"U3"};  ///< 丁亩制
inline const PowerEventId EqualField{"U4"}; ///< 均田制
inline const PowerEventId Household{"U5"};  ///< 户田制
} // namespace farmland

/// What a power has done or built, among its marks. Those of single great works stand in the table of the
/// works.
namespace marker {
inline const PowerEventId TaishanSacrifice{"E1"}, YellowEmperor{"E9"}, FlameEmperor{"E10"}, Confucius{"E11"},
    Ancestors{"E12"}, TreasureShips{"E13"};
inline const PowerEventId MonanWallBegun{"E14"}, GuanzhongWallBegun{"E15"}, LiangzhouWallBegun{"E16"},
    MonanWall{"E17"}, GuanzhongWall{"E18"}, LiangzhouWall{"E19"};
inline const PowerEventId CanalBegun{"E20"}, Canal{"E21"}, LandSilkRoad{"E23"}, SeaSilkRoad{"E25"},
    SkyRoad{"E39"};
} // namespace marker
