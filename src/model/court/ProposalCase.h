#pragma once
#include "model/court/Meeting.h"
#include "model/court/Proposal.h"
#include "data/Lookup.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Text.h"

/// What the sources of proposals share.
namespace proposals {

using Reply = Proposal::Reply;

/// Everybody and everything that a proposal names, as it is now.
struct Case {
    const Proposal& p;
    Meeting& court = *Meeting::held();
    Influence& we = *court.getPower();
    Hero& ruler = *court.ruler();
    Hero *hero = getHero(p.hero), *accused = getHero(p.accused);
    City* city = getCity(p.city);
    Army* army = getArmy(p.army);
    Action* work = getAction(p.work);
    bool stands() const {
        return hero && (!p.accused || accused) && (!p.city || city) && (!p.army || army) && (!p.work || work);
    }
    std::vector<City*> governed() const { return court.places(); }
};

/// A name as it stands in marked-up words; players give some of them.
inline std::string plain(const std::string& name) { return stage::escapeMarkup(name); }

inline Reply byRuler(const std::string& words) { return {words, true}; }
inline const Reply agreed = byRuler("爱卿乃吾之左膀右臂，就按卿家的意思去办。"),
                   later = byRuler("卿家稍安勿躁，容我稍后定夺。"),
                   inquiry = byRuler("卿家稍安勿躁，容我查后定夺。"),
                   poor = byRuler("卿家稍安，今库房并不充裕，容我日后定夺。");
inline Reply agreedWith(const std::string& outcome) { return byRuler(agreed.words + "（" + outcome + "）"); }

/// On the ring of affinities: toward the ruler, or with less than 0 away from him.
inline void draw(Hero& hero, const Hero& ruler, int by) {
    if (by < 0 || hero.Friendly != ruler.Friendly) hero.Friendly += hero.Friendly > ruler.Friendly ? -by : by;
    hero.dealData();
}

// Governors of stricken places and officers of armies speak up because of their post, types 1 to 8
// (Pleas.cpp)
bool pleads(const Hero& hero, Proposal& p);
std::string pleaOf(const Case& c);
std::string expectedOf(const Case& c, int money, int food);
Reply grantPlea(const Case& c, int money, int food);

// Who accuses whom, and what becomes of the accused (Accusations.cpp)
struct Guilt { ///< how bad he must look to his accuser
    int closeness;
    double corruption, property;
    bool sameplace;
};
bool findThief(Case& c, Proposal& p, const Guilt& guilt);
bool findScapegoat(Case& c, Proposal& p); ///< honest and poor; the ruler hears the same words
bool findForeigners(Case& c, Proposal& p);
bool isForeign(const Hero& hero);
bool mayAccuse(const Hero& hero);
void spare(const Hero& accused);
std::string accusation(const Case& c);
/// What becomes of whom if the ruler agrees, and what else there is to know.
std::string threat(const Case& c, const std::string& more = "");
std::string demandOfPurge(const Case& c);
Reply jailThief(const Case&c), jailGovernor(const Case&c), jailEnemy(const Case&c), jail(const Case&c),
    jailAccuser(const Case&c), purge(const Case&c);
std::vector<Hero*> toBePurged(const Case& c);

} // namespace proposals
