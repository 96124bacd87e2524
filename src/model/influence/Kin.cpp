#include "model/influence/Kin.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

static Kin kinOf(const Hero& person, const Hero& ruler) {
    const HeroId id = person.HeroID;
    if (id == ruler.HeroID) return Kin::Himself;
    if (story().getHeroMarry(ruler.HeroID, id) || story().getHeroMarry(id, ruler.HeroID)) return Kin::Spouse;
    if (person.ParentID == ruler.HeroID || person.MotherID == ruler.HeroID) return Kin::Child;
    return id == ruler.ParentID || id == ruler.MotherID ? Kin::Parent : Kin::Nobody;
}

Kin kinOf(const Hero& person, const Influence& power) {
    const Hero* ruler = power.Leader();
    const Kin kin = ruler ? kinOf(person, *ruler) : Kin::Nobody;
    if (kin == Kin::Himself || kin == Kin::Spouse) return kin;
    const City* home = person.getPosition();
    const bool isGuest = home && story().isOneHouse(home->InfluenceID, power.InfluenceID);
    if (isGuest && person.IdentityID == identity::PastEmperor) return Kin::Emperor;
    if (isGuest && person.ExtraContent.retired) return Kin::Founder;
    if (kin != Kin::Nobody) return kin;
    const Influence* lord = getInfluence(story().headOf(power.InfluenceID));
    const Hero* head = lord && lord != &power ? lord->Leader() : nullptr;
    return head ? kinOf(person, *head) : Kin::Nobody;
}

bool may(Kin kin, Fate fate) {
    /// A column for each fate: resigns, goes over, is given away, joins the emperor, runs errands, is hired,
    /// takes office, inherits, is named first.
    static constexpr bool table[][9] = {/* Nobody  */ {1, 1, 1, 1, 1, 1, 1, 1, 0},
                                        /* Himself */ {0, 0, 0, 0, 1, 0, 0, 0, 1},
                                        /* Spouse  */ {0, 0, 0, 0, 0, 1, 0, 1, 1},
                                        /* Child   */ {1, 1, 1, 0, 0, 1, 1, 1, 1},
                                        /* Parent  */ {1, 1, 1, 0, 0, 1, 1, 1, 1},
                                        /* Founder */ {0, 0, 1, 0, 0, 0, 0, 0, 1},
                                        /* Emperor */ {0, 0, 1, 0, 0, 0, 0, 0, 1}};
    return table[int(kin)][int(fate)];
}

bool staysTrue(const Hero& person) {
    const Influence* power = person.getInfluence();
    return power && !may(person, *power, Fate::GoesOver);
}
std::vector<Hero*> forErrands(std::vector<Hero*> people) {
    std::erase_if(people, [](const Hero* one) {
        const Influence* power = one->getInfluence();
        return power && !may(*one, *power, Fate::RunsErrands);
    });
    return people;
}

Influence* corpsOfHeir(const Hero& person, const Influence& power) {
    Influence* led = person.isInfluenceLeader() ? person.getInfluence() : nullptr;
    const bool isHis = led && !led->isPlayer() && power.isCorpsByForInfluence(led->InfluenceID);
    return isHis && kinOf(person, power) == Kin::Child ? led : nullptr;
}
bool passesToSons(const Influence& power) { return power.level() >= 1 && power.level() <= 3; }
bool mayInherit(const Hero& person, const Influence& power) {
    const Kin kin = kinOf(person, power);
    return person.HealthyID != health::Dead && person.IdentityID != identity::Captive &&
           (person.InfluenceID == power.InfluenceID || kin == Kin::Child) && may(kin, Fate::Inherits) &&
           (person.IdentityID != identity::Ruler || corpsOfHeir(person, power));
}
