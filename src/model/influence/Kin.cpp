#include "model/influence/Kin.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

Kin kinOf(const Hero& person, const Influence& power) {
    const Hero* ruler = power.Leader();
    const HeroId id = person.HeroID;
    if (ruler) {
        if (id == ruler->HeroID) return Kin::Himself;
        if (story().getHeroMarry(ruler->HeroID, id) || story().getHeroMarry(id, ruler->HeroID)) return Kin::Spouse;
    }
    const City* home = person.getPosition();
    const bool isGuest = home && home->InfluenceID == power.InfluenceID;
    if (isGuest && person.IdentityID == identity::PastEmperor) return Kin::Emperor;
    if (isGuest && person.ExtraContent.retired) return Kin::Founder;
    if (!ruler) return Kin::Nobody;
    if (person.ParentID == ruler->HeroID || person.MotherID == ruler->HeroID) return Kin::Child;
    if (id == ruler->ParentID || id == ruler->MotherID) return Kin::Parent;
    return Kin::Nobody;
}

bool may(Kin kin, Fate fate) {
    /// A column for each fate: resigns, goes over, is given away, runs errands, is hired, takes office,
    /// inherits, is named first.
    static constexpr bool table[][8] = {
        /* Nobody  */ {1, 1, 1, 1, 1, 1, 1, 0},
        /* Himself */ {0, 0, 0, 1, 0, 0, 0, 1},
        /* Spouse  */ {0, 0, 0, 0, 0, 0, 0, 1},
        /* Child   */ {0, 0, 0, 0, 1, 1, 1, 1},
        /* Parent  */ {0, 0, 0, 0, 1, 1, 0, 1},
        /* Founder */ {0, 0, 0, 0, 0, 0, 0, 1},
        /* Emperor */ {0, 0, 0, 0, 0, 0, 0, 1}};
    return table[int(kin)][int(fate)];
}
