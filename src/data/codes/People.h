#pragma once
#include "core/Id.h"

namespace identity {
inline const IdentityId Free{"I1"};
inline const IdentityId Official{"I2"};
inline const IdentityId Captive{"I3"};
inline const IdentityId Retainer{"I4"}; ///< an official of an official
inline const IdentityId Ruler{"I5"};
inline const IdentityId Consort{"I6"};
inline const IdentityId PastEmperor{"I7"};
} // namespace identity
inline bool isServing(IdentityId who) {
    return who == identity::Official || who == identity::Retainer || who == identity::Consort;
}
inline bool isOfficial(IdentityId who) { return isServing(who) || who == identity::Ruler; }

/// The player has made him in the workshop of officers.
inline bool isOwnOfficer(HeroId person) { return person.text().starts_with("TN"); }

namespace health {
inline const HealthId Child{"H1"};
inline const HealthId Adult{"H2"};
inline const HealthId Dead{"H3"};
} // namespace health

namespace condition {
inline const HeroStatusId Dying{"S1"};
inline const HeroStatusId Wounded{"S2"};
inline const HeroStatusId Hurt{"S3"};
inline const HeroStatusId Well{"S4"};
inline const HeroStatusId Eager{"S5"};
inline const HeroStatusId Inspired{"S6"};
} // namespace condition

namespace quality {
inline const QualityId Loyal{"Q1"};
inline const QualityId Fickle{"Q2"};
inline const QualityId Cautious{"Q3"};
inline const QualityId Upright{"Q4"};
inline const QualityId Treacherous{"Q5"};
} // namespace quality

namespace ambition {
inline const AmbitionId Throne{"A1"};
inline const AmbitionId SecondToOne{"A2"};
inline const AmbitionId Distinction{"A3"};
inline const AmbitionId Quiet{"A4"};
inline const AmbitionId None{"A5"};
} // namespace ambition

namespace personality {
inline const PersonalityId Rash{"P1"};
inline const PersonalityId Resolute{"P2"};
inline const PersonalityId Composed{"P3"};
inline const PersonalityId Timid{"P4"};
} // namespace personality

/// When his abilities are at their best.
namespace gift {
inline const GiftId Prodigy{"G1"};
inline const GiftId Early{"G2"};
inline const GiftId Steady{"G3"};
inline const GiftId Late{"G4"};
inline const GiftId OldAge{"G5"};
} // namespace gift

namespace treasure {
inline const ItemStyleId BookOfWar{"S1"};
inline const ItemStyleId Weapon{"S2"};
inline const ItemStyleId Classic{"S3"};
inline const ItemStyleId History{"S4"};
inline const ItemStyleId Object{"S5"};
} // namespace treasure
