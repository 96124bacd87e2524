#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/RulesInfluence.h"
#include "model/family/Marriage.h"
#include "model/world/World.h"
#include <algorithm>

/// The ruler's household: offers of marriage, the favour of his consorts, and teachers for the children.

static void offerMarriage(int type, const Hero& father, const Hero& groom, const City& place) {
    Request offer;
    offer.type = type;
    offer.father = father.HeroID, offer.hero = groom.HeroID, offer.city = place.CityID;
    GlobalConstant::world->reports<Request>().push_back(offer);
}

void Influence::refreshGetWifebyOffical() {
    Hero* ruler = Leader();
    City* court = ruler ? ruler->getPosition() : nullptr;
    if (!isPlayer() || !GlobalConstant::world || !court || !court->isMatchCityLook(PlaceKind::AnyCity))
        return;
    const Heroes fathers = which(story().getOfficalListWithoutLeader(InfluenceID), [&](Hero& h) {
        City* here = h.getPosition();
        return h.Sex == "男" && h.getHeroAge() >= 35 &&
               (h.OfficalID || (here && here->LeaderID == h.HeroID)) && !areKin(*ruler, h);
    });
    if (fathers.empty()) return;
    Hero& father = **randomOf(fathers);
    if (father.getFriendlyDValue(ruler) >= 30 || father.getCloseValue(*ruler) <= 5) return;
    const int age = ruler->getHeroAge();
    if (std::abs(father.getHeroAge() - age) < 10)
        for (Hero* son : randomSort(story().getHeroBrother(LeaderID)))
            if (son->Sex == "男" && son->HealthyID == health::Adult && son->getHeroAge() > 18 &&
                story().getHeroWife(son->HeroID).size() <= 3 && !areKin(*son, father))
                return offerMarriage(17, father, *son, *court);
    if (ruler->Sex == "男" && age >= 18 && age <= 70 && story().getHeroWife(LeaderID).size() < 12)
        offerMarriage(18, father, *ruler, *court);
}

void Influence::getWifeByOffical(Hero& father, Hero& husband, City& place) {
    auto drawn = [](double least, double range) { return cut(least + range * randomReal()); };
    Hero bride = makeBride(father.CultureID, father.FamilyName);
    bride.ParentID = father.HeroID;
    bride.Place = husband.Place, bride.CultureID = CultureID;
    bride.Introduction = bride.getFullName() + "，生于" + getYeartoString(bride.BirthRound) + "年，" +
                         father.getFullName() + "的女儿。在" + getYeartoString(story().nGameRounds) +
                         "年许配给" + husband.getFullName() +
                         (husband.HeroID == LeaderID ? "作为妃子。" : "作为妻子。");
    bride.Control = drawn(10, 10), bride.Power = drawn(1, 8);
    bride.Intelligence = drawn(father.getHeroTotal() / 12.0 + 30, 20);
    bride.Knowledge = drawn(father.getHeroTotal() / 10.0 + 30, 10);
    bride.ThumbPath = story().getHeroIcon_Random(bride.Sex, "T2", husband.CultureID);
    marry(bride, husband, *this, place);
}

// Favour

static bool holdsTitle(const Heroes& people, const std::vector<const OfficeRow*>& titles) {
    return std::any_of(people.begin(), people.end(), [&](Hero* h) {
        return std::any_of(titles.begin(), titles.end(),
                           [&](auto* title) { return h->OfficalID == title->ID; });
    });
}
/// Her gifts, her affinity to the ruler, the rank of her sons and the merit of her father.
static double favour(const Influence& power, const Hero& consort, double credit) {
    double score = consort.getHeroTotal() * 10 + consort.Credit * credit;
    if (Hero* ruler = power.Leader()) score += 500 - consort.getFriendlyDValue(ruler);
    const Heroes children = consort.getHeroChildren_Mother();
    if (holdsTitle(children, story().getInfluenceAllConfermentList(power.InfluenceID, {5}))) score += 10000;
    if (holdsTitle(children, story().getInfluenceAllConfermentList(power.InfluenceID, {3}))) score += 2000;
    if (Hero* father = getHero(consort.ParentID))
        score += father->Credit * (story().isOneHouse(father->InfluenceID, power.InfluenceID) ? 0.1 : -0.1);
    return score;
}
/// Favour gives or takes ten days of life a month, so that it costs nobody her youth.
static void shorten(Hero& consort) {
    consort.DeathRound = std::max(story().nGameRounds, consort.DeathRound - 1);
    consort.dealData();
}

void Influence::refreshQueen() {
    if (!isPlayer()) return;
    const auto titles = story().getInfluenceAllConfermentList(InfluenceID, {4});
    const Heroes queens =
        titles.empty() ? Heroes() : story().getOffical2Hero(InfluenceID, titles.front()->ID);
    if (queens.empty()) return;
    Hero& queen = *queens.front();
    const Heroes rivals = which(story().getHeroWife(LeaderID), [&](Hero& h) {
        return &h != &queen && h.AmbitionID != ambition::None && h.HealthyID != health::Dead;
    });
    if (rivals.empty()) return;
    Hero& rival = **randomOf(rivals);
    const double lead = favour(*this, queen, 0.2) + (queen.AmbitionID == ambition::None ? 2000 : 0) +
                        (queen.PersonalityID == personality::Timid ? 3000 : 0) - favour(*this, rival, 0.1) -
                        (rival.QualityID == quality::Treacherous ? 5000 : 0);
    if (lead > 0) {
        shorten(rival);
        ++queen.DeathRound;
        queen.dealData();
    } else if (lead < 0) shorten(queen);
}

// Teachers

void Influence::refreshTeacherAndStudent() {
    Hero* ruler = Leader();
    City* place = ruler ? ruler->getPosition() : nullptr;
    if (!place) return;
    struct Subject {
        int HeroFields::*ability;
        Hero* (City::*best)() const;
    };
    static constexpr Subject subjects[] = {{&HeroFields::Control, &City::getOfficalByMostControl},
                                           {&HeroFields::Power, &City::getOfficalByMostPower},
                                           {&HeroFields::Intelligence, &City::getOfficalByMostIntelligence},
                                           {&HeroFields::Knowledge, &City::getOfficalByMostKnowledge}};
    const Subject& subject = subjects[cut(4 * randomReal())];
    Hero* teacher = (place->*subject.best)();
    if (!teacher) return;
    Hero* pupil = nullptr;
    int least = 0;
    for (Hero* child : place->getCityChildren()) {
        Hero* father = getHero(child->ParentID);
        const int distance = father ? father->getFriendlyDValue(teacher) : 0;
        if (father && (!pupil || distance < least)) pupil = child, least = distance;
    }
    if (!pupil) return;
    pupil->*subject.ability += 2 + cut(3 * randomReal());
    pupil->dealData();
    pupil->addRelation(Relation::teacher, teacher->HeroID);
    teacher->addRelation(Relation::student, pupil->HeroID);
}
