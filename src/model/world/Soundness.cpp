#include "model/hero/Journeys.h"
#include "model/world/Soundness.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/action/Action.h"
#include <cctype>
#include <set>

namespace {
constexpr int mostPeople = 6'000'000, mostMen = 600'000, mostWealth = 999'999'999;

struct Report {
    std::vector<std::string> lines;
    std::size_t most;

    void add(const std::string& who, const std::string& what) {
        if (lines.size() < most) lines.push_back(who + ": " + what);
    }
    template <class Table, class Key>
    void exists(const Table& table, Key id, const std::string& who, const char* as) {
        if (id && !table.find(id)) add(who, std::string(as) + " " + id.text() + " is gone");
    }
    void within(int value, int least, int most, const std::string& who, const char* what) {
        if (value < least || value > most) add(who, std::string(what) + " is " + std::to_string(value));
    }
};

std::string nameOf(const Hero& h) { return h.HeroID.text() + " " + h.getFullName(); }
std::string nameOf(const City& c) { return c.CityID.text() + " " + c.Name; }
std::string nameOf(const Army& a) { return a.ArmyID.text() + " " + a.Name; }
std::string nameOf(const Influence& p) { return "power " + p.InfluenceID.text() + " " + p.InfluenceName; }

bool lives(InfluenceId power) {
    const Influence* p = getInfluence(power);
    return p && p->isShow > 0;
}

/// Everybody whom an order under way speaks of, as its object or inside its target.
std::set<std::string> peopleUnderWay() {
    std::set<std::string> named;
    for (Action& order : story().tRoundAction)
        for (const std::string* text : {&order.ObjectID, &order.Target})
            for (std::size_t at = 0; at < text->size();) {
                std::size_t end = at;
                while (end < text->size() && std::isalnum(static_cast<unsigned char>((*text)[end]))) ++end;
                if (end > at) named.insert(text->substr(at, end - at));
                at = end + 1;
            }
    return named;
}

void check(const Hero& h, const std::set<std::string>& underWay, Report& report) {
    const std::string who = nameOf(h);
    const StoryInfo& all = story();
    report.exists(all.tCity, h.Position, who, "his place");
    for (ItemId item : {h.BingShu, h.BingQi, h.JingShu, h.ShiShu, h.WuPin1, h.WuPin2})
        report.exists(all.tItem, item, who, "his treasure");
    report.within(h.Honor, 0, 100, who, "his loyalty");
    report.within(h.Friendly, 0, Hero::MAX_FRIENDLY, who, "his affinity");
    for (int ability : {h.Control, h.Power, h.Intelligence, h.Knowledge})
        report.within(ability, 1, 150, who, "an ability");
    const auto posts = all.getArmyJob(h.HeroID);
    if (h.HealthyID != health::Adult) {
        if (!posts.empty() || all.isGovernor(h.HeroID))
            report.add(who, "is a child or dead, and holds a post");
        return;
    }
    if (h.isShow > 0 && h.InfluenceID && !lives(h.InfluenceID)) // who is hidden only waits
        report.add(who, "serves a power that has ended, " + h.InfluenceID.text());
    if (!h.InfluenceID && h.IdentityID != identity::Free && h.IdentityID != identity::Captive &&
        h.IdentityID != identity::PastEmperor)
        report.add(who, "has the rank " + h.IdentityID.text() + " and no power");
    if (const City* prison = h.getPosition();
        h.IdentityID == identity::Captive && prison && !prison->InfluenceID)
        report.add(who, "is a captive where nobody rules");
    if (posts.size() > 1) report.add(who, "is in " + std::to_string(posts.size()) + " armies");
    const bool travels = !running<Journey>(h.HeroID).empty();
    if (travels && (h.Position || !posts.empty()))
        report.add(who, "is on a journey, and has a place or an army");
    if (h.IdentityID == identity::Ruler && h.OfficalID)
        report.add(who, "rules, and holds the office " + h.OfficalID.text());
    const bool outside = !posts.empty() && posts.front()->isOutside();
    // A newcomer without a master has no place until the commoners' next walk.
    const bool comesForward = h.isNewHero() && !h.InfluenceID && h.IdentityID == identity::Free;
    if (h.isShow > 0 && !h.Position && !outside && !comesForward && !underWay.contains(h.HeroID.text()))
        report.add(who, "stands nowhere");
    if (h.IdentityID == identity::Ruler && h.InfluenceID && lives(h.InfluenceID) &&
        getInfluence(h.InfluenceID)->LeaderID != h.HeroID)
        report.add(who, "calls himself ruler of " + h.InfluenceID.text() + ", which has another");
}

void check(const City& c, Report& report) {
    const std::string who = nameOf(c);
    if (c.InfluenceID && !lives(c.InfluenceID))
        report.add(who, "belongs to a power that has ended, " + c.InfluenceID.text());
    for (CityId near : c.NearCity) report.exists(story().tCity, near, who, "its neighbour");
    report.within(c.People, 0, mostPeople, who, "its people");
    report.within(c.ArmyCount, 0, mostMen, who, "its garrison");
    report.within(c.NormalSoldier, 0, mostMen, who, "its recruits");
    report.within(c.HurtSoldier, 0, mostPeople, who, "its wounded"); // a siege can leave more than a garrison
    if (!c.LeaderID) return;
    const Hero* governor = getHero(c.LeaderID);
    if (!governor) return report.add(who, "its governor " + c.LeaderID.text() + " is gone");
    if (governor->HealthyID != health::Adult || governor->InfluenceID != c.InfluenceID)
        report.add(who, "its governor " + nameOf(*governor) + " doesn't serve its power");
}

void check(const Army& a, Report& report) {
    const std::string who = nameOf(a);
    const StoryInfo& all = story();
    const bool waits = a.awaitsLeader() && !a.isOutside();
    if (!waits && a.ArmyID.text() != "A" + a.LeaderID.text())
        report.add(who, "isn't named after its leader " + a.LeaderID.text());
    std::set<std::string> officers;
    for (HeroId id : {waits ? HeroId() : a.LeaderID, a.LieutenantID, a.CounsellorID}) {
        if (!id) continue;
        report.exists(all.tHero, id, who, "its officer");
        if (!officers.insert(id.text()).second) report.add(who, "has " + id.text() + " twice");
        if (const Hero* h = getHero(id); h && a.InfluenceID && h->InfluenceID != a.InfluenceID)
            report.add(who, "its officer " + nameOf(*h) + " serves " + h->InfluenceID.text());
    }
    if (a.InfluenceID && !lives(a.InfluenceID))
        report.add(who, "serves a power that has ended, " + a.InfluenceID.text());
    if (!a.isOutside() && !getCity(a.Position)) report.add(who, "stands nowhere");
    for (auto [place, as] : {std::pair{a.Position, "its place"},
                             {a.TargetCity, "its destination"},
                             {a.AttackCity, "the place it besieges"},
                             {a.RetreatCity, "its place of retreat"},
                             {a.FromCity, "its home"}})
        report.exists(all.tCity, place, who, as);
    report.exists(all.tArmy, a.AttackArmy, who, "the army it fights");
    for (int i = 0; i < 5; ++i) {
        report.within(a.ArmyCount[i], 0, mostMen, who, "a troop body");
        report.within(a.HurtSoldier[i], 0, mostMen, who, "a body's wounded");
    }
    report.within(a.Morale, 0, Army::MAX_MORALE_PROPERTY, who, "its morale");
}

void check(const Influence& p, Report& report) {
    if (p.isShow <= 0) return;
    const std::string who = nameOf(p);
    const Hero* ruler = getHero(p.LeaderID);
    if (!ruler) report.add(who, "has no ruler");
    else if (ruler->HealthyID != health::Adult || ruler->InfluenceID != p.InfluenceID ||
             ruler->IdentityID == identity::Free)
        report.add(who, "its ruler " + nameOf(*ruler) + " doesn't rule");
    if (const Hero* counsellor = getHero(p.CounsellorID);
        p.CounsellorID && (!counsellor || counsellor->InfluenceID != p.InfluenceID))
        report.add(who, "its counsellor " + p.CounsellorID.text() + " doesn't serve it");
    report.within(p.Money, 0, mostWealth, who, "its money");
    report.within(p.Food, 0, mostWealth, who, "its food");
}
} // namespace

std::vector<std::string> findFaults(std::size_t most) {
    Report report{{}, most};
    const StoryInfo& all = story();
    const auto underWay = peopleUnderWay();
    for (const std::string& id : all.misfiled()) report.add(id, "was changed without dealData");
    for (const Hero& h : all.tHero) check(h, underWay, report);
    for (const City& c : all.tCity) check(c, report);
    for (const Army& a : all.tArmy) check(a, report);
    for (const Influence& p : all.tInfluence) check(p, report);
    for (const Item& i : all.tItem) {
        report.exists(all.tCity, i.CityID, "treasure " + i.ItemID.text(), "its place");
        if (i.InfluenceID && !lives(i.InfluenceID))
            report.add("treasure " + i.ItemID.text(), "belongs to a power that has ended");
    }
    for (const Speciality& s :
         all.tCitySpeciality) // the catalogue and foreign countries keep theirs in no place
        if (s.CityID.text().starts_with("C") && !(s.CityID == "C0"))
            report.exists(all.tCity, s.CityID, "goods " + s.SpecialityID.text(), "their place");
    return report.lines;
}
