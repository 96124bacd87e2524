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
