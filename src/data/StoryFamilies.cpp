#include "data/Lists.h"
#include "data/codes/People.h"
#include <unordered_set>

/// Nobody is offered for marriage before this age.
static constexpr int MARRIAGE_AGE = 18;

static int ageOf(const Hero& h, int now) {
    return ((h.HealthyID == health::Dead ? h.DeathRound : now) - h.BirthRound) / 36;
}

bool StoryInfo::addHeroMarry(HeroId husband, HeroId wife) {
    if (!husband || !wife || getHeroMarry(husband, wife)) return false;
    HeroMarryRow row;
    row.ID = husband.text() + wife.text();
    row.HeroID = husband;
    row.WifeID = wife;
    tHeroMarry.push_back(row);
    return true;
}
HeroMarryRow* StoryInfo::getHeroMarry(HeroId husband, HeroId wife) {
    for (int row : marriagesOf(husband, true))
        if (tHeroMarry[row].WifeID == wife) return &tHeroMarry[row];
    return nullptr;
}

/// Rows of the marriages in which he is the husband, or she the wife. New rows are taken in when somebody
/// asks.
const std::vector<int>& StoryInfo::marriagesOf(HeroId hero, bool asHusband) const {
    Lists& l = *lists;
    if (l.marriages > tHeroMarry.size()) l.husbands.clear(), l.wives.clear(), l.marriages = 0;
    for (; l.marriages < tHeroMarry.size(); ++l.marriages) {
        l.husbands[tHeroMarry[l.marriages].HeroID].push_back(int(l.marriages));
        l.wives[tHeroMarry[l.marriages].WifeID].push_back(int(l.marriages));
    }
    static const std::vector<int> none;
    auto& rows = asHusband ? l.husbands : l.wives;
    auto found = rows.find(hero);
    return found == rows.end() || !hero ? none : found->second;
}

Heroes StoryInfo::getHeroWife(HeroId husband) const {
    Heroes result;
    for (int row : marriagesOf(husband, true))
        if (Hero* wife = getHero(tHeroMarry[row].WifeID)) result.push_back(wife);
    return result;
}
Heroes StoryInfo::getHeroHusband(HeroId wife) const {
    Heroes result;
    for (int row : marriagesOf(wife, false))
        if (Hero* man = getHero(tHeroMarry[row].HeroID)) result.push_back(man);
    return result;
}
bool StoryInfo::isWife(HeroId woman) const { return !marriagesOf(woman, false).empty(); }

/// Nothing in the game calls it.
Heroes StoryInfo::getLeaderWifeByCity(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [=](Hero& h) {
        return h.InfluenceID == power && h.IdentityID == identity::Consort && h.isShow > 0;
    });
}

// Whom he may not marry: mothers of his line, sisters, daughters, and whoever is or was a wife.

bool StoryInfo::isOlderWife(HeroId id, HeroId woman) const {
    if (!woman) return false;
    std::unordered_set<HeroId> seen; // a father line may loop in a story that was written wrongly
    for (Hero* hero = getHero(id); hero && seen.insert(hero->HeroID).second; hero = getHero(hero->ParentID))
        if (hero->MotherID == woman) return true;
    return false;
}
bool StoryInfo::isHeroSister(HeroId id, HeroId father, HeroId mother) const {
    Hero* hero = getHero(id);
    return hero &&
           ((hero->ParentID && hero->ParentID == father) || (hero->MotherID && hero->MotherID == mother));
}
bool StoryInfo::isMarriageable(const Hero& woman, HeroId hero) const {
    return woman.Sex == "女" && woman.isShow > 0 && ageOf(woman, nGameRounds) >= MARRIAGE_AGE &&
           !isOlderWife(hero, woman.HeroID) && !isHeroSister(hero, woman.ParentID, woman.MotherID) &&
           !(woman.ParentID && woman.ParentID == hero) && !isWife(woman.HeroID);
}

/// Of a captive nobody disposes but who holds him.
static bool isAtHand(const StoryInfo& story, const Hero& h, InfluenceId power) {
    if (h.IdentityID != identity::Captive) return h.InfluenceID == power;
    const City* prison = story.getCity(h.Position);
    return prison && prison->InfluenceID == power;
}

Heroes StoryInfo::getCitySingleGirl(CityId city, HeroId hero) const {
    return which(lists->heroesAt(city), [&](Hero& h) { return isMarriageable(h, hero); });
}
Heroes StoryInfo::getInfluenceSingleGirl(InfluenceId power, HeroId hero) const {
    auto ofPower = [&](const auto& records) {
        return std::any_of(records.begin(), records.end(), [&](auto* r) { return r->InfluenceID == power; });
    };
    return which(lists->heroesOf(power), [&](Hero& h) {
        return isMarriageable(h, hero) && isAtHand(*this, h, power) &&
               !ofPower(lists->cities.under(Lists::cityGovernor, h.HeroID.key())) &&
               !ofPower(getArmyJob(h.HeroID));
    });
}

/// Women who seal an alliance: the ruler's daughters, and ladies of merit of his power or among his captives.
static bool isPrincess(const StoryInfo& story, const Hero& h, InfluenceId power, HeroId ruler,
                       const int* affinity) {
    if (!isAtHand(story, h, power) || h.Sex != "女" || h.isShow <= 0 || h.HealthyID != health::Adult)
        return false;
    int age = ageOf(h, story.nGameRounds);
    if (age < MARRIAGE_AGE || story.isWife(h.HeroID)) return false;
    if (h.ParentID && h.ParentID == ruler) return true;
    return age < 32 && h.Credit > 2000 && (!affinity || std::abs(h.Friendly - *affinity) < 30);
}
/// Nothing in the game calls it.
Heroes StoryInfo::getInfluenceSinglePrincess(InfluenceId power, HeroId ruler, int affinity) const {
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()),
                 [&](Hero& h) { return isPrincess(*this, h, power, ruler, &affinity); });
}
Heroes StoryInfo::getInfluenceSinglePrincess2(InfluenceId power, HeroId ruler) const {
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()),
                 [&](Hero& h) { return isPrincess(*this, h, power, ruler, nullptr); });
}
Heroes StoryInfo::getInfluenceLittlePrincess(HeroId father) const {
    return which(lists->heroes.under(Lists::heroFather, father.key()), [&](Hero& h) {
        return h.Sex == "女" && h.HealthyID == health::Adult && h.IdentityID != identity::Captive &&
               !isWife(h.HeroID) && ageOf(h, nGameRounds) >= MARRIAGE_AGE;
    });
}
Heroes StoryInfo::getInfluenceMaleHero(InfluenceId power, HeroId hero) const {
    if (!getInfluenceInfo(power)) return {};
    return which(lists->heroesOf(power), [&](Hero& h) {
        return h.HeroID != hero && h.ParentID != hero && h.Sex == "男" && h.isShow > 0 &&
               isAtHand(*this, h, power) && h.HealthyID == health::Adult &&
               ageOf(h, nGameRounds) >= MARRIAGE_AGE && getHeroWife(h.HeroID).empty();
    });
}

// Children and siblings

Heroes StoryInfo::getAllChildren() const {
    return lists->heroes.under(Lists::heroHealth, health::Child.key());
}
Heroes StoryInfo::getCityChildrenByCity(CityId city) const {
    return which(lists->heroesAt(city), [](Hero& h) { return h.HealthyID == health::Child; });
}
Heroes StoryInfo::getNonageChildren(HeroId father) const {
    return which(lists->heroes.under(Lists::heroFather, father.key()), [this](Hero& h) {
        return h.HealthyID == health::Child && nGameRounds - h.BirthRound > 8 * 36;
    });
}
Heroes StoryInfo::getHeroBrother(HeroId father) const {
    return father ? lists->heroes.under(Lists::heroFather, father.key()) : Heroes();
}
Heroes StoryInfo::getHeroBrotherRetire(HeroId father) const {
    return which(getHeroBrother(father), [](Hero& h) { return h.Sex == "男" && h.isShow > 0; });
}
Heroes StoryInfo::getHeroBrotherByMother(HeroId mother) const {
    return mother ? lists->heroes.under(Lists::heroMother, mother.key()) : Heroes();
}
Heroes StoryInfo::getHero2Family(FamilyId clan) const {
    return which(lists->heroes.under(Lists::heroClan, clan.key()), [this](Hero& h) {
        return h.IdentityID != identity::Ruler && h.IdentityID != identity::PastEmperor &&
               h.IdentityID != identity::Captive && h.HealthyID == health::Adult && h.isShow > 0 &&
               !h.ExtraContent.retired && !isWife(h.HeroID); // she belongs to her husband's house
    });
}
