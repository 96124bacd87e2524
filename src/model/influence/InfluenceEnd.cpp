#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/RulesInfluence.h"
#include "model/hero/Captives.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include "model/influence/Throne.h"
#include "model/world/World.h"
#include <algorithm>

/// Who follows a ruler, and what remains when nobody does.

static bool isChildOf(const Hero& h, HeroId parent) {
    return parent && (h.ParentID == parent || h.MotherID == parent);
}

/// The first of the greatest; who measures 0 is nobody.
template <class Value> static Hero* greatest(const Heroes& people, Value value) {
    Hero* found = nullptr;
    int most = 0;
    for (Hero* h : people)
        if (value(*h) > most) most = value(*h), found = h;
    return found;
}

/// Those whose time has come die one after the other in the first round of a year.
static bool survivesThisRound(const Hero& h) {
    return !story().isFstRoundOfYear() || h.DeathRound > story().nGameRounds || story().config().NoDead;
}

using Titles = std::vector<std::string>;
/// Who has no son is followed by the ablest holder of one of these, greatest first: in the order of their
/// table no office before asks for more merit or leads more men. Some peoples call dozens of offices the
/// same, so the name counts, by which the player knows them.
static Titles titlesOfHeirs(const Influence& power) {
    Titles all;
    const OfficeRow* last = nullptr;
    for (auto* post : story().getInfluenceAllConfermentList(power.InfluenceID, {0, 1}))
        if (!last || (post->MinCredit >= last->MinCredit && post->ArmyCount >= last->ArmyCount)) {
            last = post;
            if (std::string name = post->Offical.of(power.CultureID); !std::ranges::count(all, name))
                all.push_back(name);
        }
    std::ranges::reverse(all);
    return all;
}
/// Whoever leads a corps has his office again when he comes home.
static const OfficeRow* ownOffice(const Hero& h) {
    return story().getOffical(h.isInfluenceLeader() ? h.ExtraContent.commission.office : h.OfficalID);
}
static bool isHeldBy(const Titles& titles, const Hero& h, const Influence& power) {
    const OfficeRow* office = ownOffice(h);
    return office && std::ranges::count(titles, office->Offical.of(power.CultureID)) > 0;
}
static int ability(const Hero& h) { return h.getHeroTotal(); }

static bool couldInherit(const Hero& h, const Influence& power) {
    return h.Sex == "男" && h.HealthyID == health::Adult && may(h, power, Fate::Inherits);
}
/// The corps that he can call home: the player rules his own.
static std::vector<Influence*> corpsOf(const Influence& lord) {
    auto all = houseOf(lord);
    std::erase_if(all, [&](auto* one) { return one == &lord || one->isPlayer(); });
    return all;
}
/// All who could follow, if nobody were before them. Nobody in a corps does while somebody at home can; a son
/// who leads one counts as at home.
struct Heirs {
    Heroes atHome, inCorps;
};
static Heirs possibleHeirs(const Influence& power) {
    Heirs all{power.getOffical(), {}};
    for (const Influence* corps : corpsOf(power))
        for (Hero* one : corps->getOffical())
            (corpsOfHeir(*one, power) ? all.atHome : all.inCorps).push_back(one);
    for (Heroes* men : {&all.atHome, &all.inCorps}) {
        *men = which(*men, [&](Hero& h) { return couldInherit(h, power); });
        if (Heroes lasting = which(*men, survivesThisRound); !lasting.empty()) *men = lasting;
    }
    return all;
}
/// Of these: the crown prince, else the oldest son in office, else the holder of a high post, else the best
/// man.
static Hero* naturalHeir(const Influence& power, const Heirs& heirs) {
    const Heroes& men = heirs.atHome.empty() ? heirs.inCorps : heirs.atHome;
    for (auto* title : story().getInfluenceAllConfermentList(power.InfluenceID, {5}))
        for (Hero* h : men)
            if (ownOffice(*h) == title) return h;
    Heroes sons = which(
        men, [&](Hero& h) { return isChildOf(h, power.LeaderID) && h.IdentityID != identity::Consort; });
    if (Hero* son = greatest(sons, [](Hero& h) { return h.getHeroAge(); })) return son;

    const Titles titles = titlesOfHeirs(power);
    if (titles.empty()) return nullptr;
    Hero* holder = greatest(which(men, [&](Hero& h) { return isHeldBy(titles, h, power); }), ability);
    return holder ? holder : greatest(men, ability);
}
static Hero* naturalHeir(const Influence& power) { return naturalHeir(power, possibleHeirs(power)); }

/// In words, when these would follow him otherwise than today.
static std::string changeOfHeir(const Influence& power, const Heirs& then) {
    const Hero *now = naturalHeir(power), *next = naturalHeir(power, then);
    if ((now ? now->HeroID : HeroId()) == (next ? next->HeroID : HeroId())) return "";
    return "陛下身后" + (next ? "改由" + next->getFullName() : std::string("无人")) + "继位" +
           (now ? "，不再是" + now->getFullName() : "") + "。";
}
std::string heirWithout(const Influence& power, const std::function<bool(const Hero&)>& leaves,
                        bool forCorps) {
    Heirs then = possibleHeirs(power);
    const auto gone =
        std::ranges::stable_partition(then.atHome, [&](const Hero* one) { return !leaves(*one); });
    if (forCorps) then.inCorps.insert(then.inCorps.end(), gone.begin(), gone.end());
    then.atHome.erase(gone.begin(), gone.end());
    return changeOfHeir(power, then);
}
std::string heirAfterAppointing(const Influence& power, const Hero& official, OfficeId office) {
    Hero then = official;
    then.InfluenceID = power.InfluenceID, then.IdentityID = identity::Official;
    for (auto [id, times] : {std::pair{official.OfficalID, -1}, std::pair{office, 1}})
        if (auto* row = story().getOffical(id)) addBonus(then, *row, times);
    then.OfficalID = office;
    Heirs heirs = possibleHeirs(power);
    Heroes& men = heirs.atHome;
    if (const auto old = std::ranges::find(men, &official); old != men.end()) *old = &then;
    else if (couldInherit(then, power)) men.push_back(&then);
    return changeOfHeir(power, heirs);
}

/// Empress and consorts were the old ruler's wives and the crown prince his choice: the new one names his
/// own. The wives stay as officials.
static void vacateHouse(const Influence& power, const Hero* old) {
    for (auto* title : story().getInfluenceAllConfermentList(power.InfluenceID, {2, 4, 5}))
        for (Hero* holder : story().getOffical2Hero(power.InfluenceID, title->ID)) holder->clearOffical();
    if (!old) return;
    for (Hero* wife : story().getHeroWife(old->HeroID))
        if (wife->InfluenceID == power.InfluenceID && wife->IdentityID == identity::Consort)
            wife->IdentityID = identity::Official, wife->dealData();
}
/// The ruler's child, who served another lord or nobody, is at his father's court.
static void comeHome(Hero& heir, const Influence& power, const Hero* old) {
    if (!heir.clearOffical2()) heir.removeArmyLeader();
    heir.clearAction();
    const City* seat = old ? old->getPosition() : nullptr;
    if (!seat || seat->InfluenceID != power.InfluenceID) seat = shelterFor(power, Guest::Ruler, seat);
    if (seat) heir.Position = seat->CityID;
}
/// Who was close to the old ruler serves his heir as he served him.
static void passOnTies(const Influence& power, const Hero& ruler, const Hero& heir) {
    for (Hero* official : power.getOffical())
        if (official->getCloseValue(ruler) > 1 && official->getCloseValue(heir) <= 1)
            official->addRelation(Relation::leader, heir.HeroID);
}

/// It comes home with all that it has; its lord, when he is the player, reads why.
static void takeBack(Influence& lord, Influence& corps, const std::string& why) {
    const City* seat = shelterFor(corps, Guest::Ruler);
    const CityId place = seat ? seat->CityID : CityId();
    if (lord.isPlayer())
        announce(news::Reminder,
                 corps.InfluenceName + why +
                     (corps.getAllCityCount() ? "，其据点、兵马和官员重归我方" : "，据点尽失，余众重归我方") +
                     "，官员功勋清零。",
                 lord.InfluenceID, place);
    lord.removeCorps(corps, place);
}
bool Influence::recallCorps() {
    const auto all = corpsOf(*this);
    for (Influence* corps : all) takeBack(*this, *corps, "的军团率部回归");
    return !all.empty();
}

bool Influence::setSuccessionLeader(HeroId named) {
    Hero* ruler = Leader();
    Hero* heir = getHero(named);
    if (!named) {
        const Heirs heirs = possibleHeirs(*this);
        heir = naturalHeir(*this, heirs);
        if (heirs.atHome.empty()) recallCorps();
    }
    if (!heir || !mayInherit(*heir, *this)) return false;
    if (named && passesToSons(*this) && !isChildOf(*heir, LeaderID)) return false;

    const std::string predecessor = ruler ? ruler->getFullName() : InfluenceName;
    if (heir->HeroID == CounsellorID) setCounsellor({});
    Influence* corps = corpsOfHeir(*heir, *this);
    if (corps) takeBack(*this, *corps, "率部继位");
    const City* home = heir->getPosition(); // a child may live where we rule no more
    if ((corps && !heir->isArmyJob()) || heir->InfluenceID != InfluenceID ||
        (home && home->InfluenceID != InfluenceID))
        comeHome(*heir, *this, ruler);
    heir->HealthyID = health::Adult;
    heir->isShow = 1;
    heir->dealData();
    setLeader(heir->HeroID);
    vacateHouse(*this, ruler);
    if (ruler) {
        passOnTies(*this, *ruler, *heir);
        for (City* city : getCityList())
            if (city->LeaderID == ruler->HeroID) city->removeLeader();
        ruler->removeAllItem();
        if (ruler->IdentityID != identity::Captive) {
            ruler->clearOffical2();
            ruler->ArmyCount = ruler->Income = ruler->Honor = 0;
            ruler->dealData();
        }
    }
    if (level() < 1 || level() > 4 || isNamedAfterSomebody(*this)) nameAfter(*heir);
    dealData();
    const std::string story = "继承了" + predecessor + "的衣钵";
    remember(*heir, story);
    if (GlobalConstant::myActionStatus) announce(news::Succession, heir->getFullName() + story, InfluenceID);
    refreshAllCityFlag();
    if (World* world = GlobalConstant::world)
        for (Army* army : getInfluenceOutSideArmyList()) world->touched(*army);
    return true;
}

bool Influence::isTerminal(bool leaderLost) {
    return hasNothingLeft(leaderLost) && (!recallCorps() || hasNothingLeft(leaderLost));
}
bool Influence::hasNothingLeft(bool leaderLost) const {
    if (!Leader()) return true;
    const Heroes officials = getOffical();
    const bool carried = std::any_of(officials.begin(), officials.end(), [&](Hero* h) {
        return h->HeroID == LeaderID ? !leaderLost : h->Sex == "男";
    });
    return !carried || (getCityList().empty() && getArmyList().empty());
}

/// He himself, his father and his grandfather.
static std::vector<HeroId> forefathersOf(const Hero& h) {
    std::vector<HeroId> all{h.HeroID};
    for (const Hero* one = &h; one && one->ParentID && all.size() < 3; one = getHero(one->ParentID))
        all.push_back(one->ParentID);
    return all;
}
/// Brothers, nephews and cousins too; a clan also has sworn brothers and cousins of another name.
static bool isOfHisHouse(const Hero& h, const Influence& power) {
    const Hero& ruler = *power.Leader();
    const auto ours = forefathersOf(ruler), his = forefathersOf(h);
    return kinOf(h, power) != Kin::Nobody || std::ranges::find_first_of(his, ours) != his.end() ||
           (h.FamilyID && h.FamilyID == ruler.FamilyID && h.FamilyName == ruler.FamilyName);
}
/// The first of these that nobody holds and that he deserves; "" without one.
static std::string titleFor(const Hero& h, const Titles& titles, const Influence& power) {
    const auto vacant = story().getInfluenceConfermentList(power.InfluenceID);
    for (const std::string& title : titles)
        for (const OfficeRow* office : vacant)
            if (office->Type <= 1 && office->Offical.of(power.CultureID) == title &&
                Influence::checkConferment(h, *office))
                return title;
    return "";
}
/// What makes him the heir: a title, unless he has one, and the dismissal of all who are abler. The next ones
/// are named when the first have gone. "" when he deserves no title.
static std::string wayToThrone(const Hero& kinsman, Heroes holders, const Titles& titles,
                               const Influence& power) {
    const std::string he = "宗室" + kinsman.getFullName();
    const bool serves = isHeldBy(titles, kinsman, power);
    const std::string title = serves ? "" : titleFor(kinsman, titles, power);
    if (!serves && title.empty()) return "";
    std::erase_if(holders, [&](Hero* h) { return h == &kinsman || ability(*h) < ability(kinsman); });
    std::ranges::stable_sort(holders, std::greater(), [](Hero* h) { return ability(*h); });
    std::vector<std::string> abler;
    for (const Hero* h : holders) abler.push_back(h->getFullName());
    std::string deeds = serves ? "" : "封" + he + "为" + title;
    if (!abler.empty()) deeds += (serves ? "免去" : "，并免去") + someOf(abler, "人", 5) + "之职";
    return "若" + deeds + "，便由" + (serves ? he : "他") + "继位。";
}
/// Who follows, and how one of the house could follow instead; else by which rule.
static std::string aboutStranger(const Hero& heir, const Influence& power) {
    const Hero& ruler = *power.Leader();
    const Heroes sons = which(ruler.getHeroChildren(), [](const Hero& one) {
        return one.Sex == "男" && one.HealthyID != health::Dead;
    });
    const auto boy = std::ranges::find(sons, health::Child, &Hero::HealthyID);
    const Titles titles = titlesOfHeirs(power);
    const Heroes men = possibleHeirs(power).atHome;
    const Heroes holders = which(men, [&](Hero& h) { return isHeldBy(titles, h, power); });
    const Hero* kinsman = greatest(which(men, [&](Hero& h) { return isOfHisHouse(h, power); }), ability);
    const std::string text = (sons.empty() ? "陛下无子，" : "陛下之子尚不能继位，") +
                             std::string("身后将由") + heir.getFullName() + "继位";
    const std::string inLife = boy == sons.end() || !passesToSons(power)
                                   ? ""
                                   : "陛下在世时，也可以退位让贤于" + (*boy)->getFullName() + "。";
    const std::string way = kinsman ? wayToThrone(*kinsman, holders, titles, power) : "";
    if (!way.empty() || men.empty()) return text + "。" + way + inLife;
    return text + (holders.empty() ? "：眼下无人任" : "：任") + someOf(titles, "职") +
           (holders.empty() ? "，便" : "的官员中，") + "以能力最高的一人为嗣。" +
           (kinsman ? "宗室" + kinsman->getFullName() + "须再立功绩，才能任其中一职而继位。" : "") + inLife;
}
/// Forgets that the player has been warned of an heir who isn't of his house; whether he was.
static bool forgetStrangers() {
    bool any = false;
    for (Action* one : running<Remembered>())
        if (contentOf<Remembered>(*one).matter.starts_with("stranger")) one->deleteAction(), any = true;
    return any;
}
/// Once a year for each heir with whom his throne would leave his house, and when it won't any more.
static void warnOfSuccession(const Influence& power) {
    const Hero* heir = naturalHeir(power);
    if (!heir && !isRemembered("heir")) {
        remember("heir", 360);
        announce(news::Reminder,
                 "我方没有可以继位的男子，君主一旦故去，社稷将倾。请选拔或录用人才，以备后事。");
    }
    const bool isLearning = GlobalConstant::isTrainingMode; // he has other worries
    if (!heir || isLearning) return;
    const std::string stranger = "stranger " + heir->HeroID.text();
    if (isOfHisHouse(*heir, power)) {
        if (forgetStrangers())
            announce(news::Reminder, "如今陛下身后将由" + heir->getFullName() + "继位，社稷不出本家。");
    } else if (!isRemembered(stranger)) {
        remember(stranger, 360);
        announce(news::Reminder, aboutStranger(*heir, power));
    }
}

bool Influence::setSuccession() {
    // Who has become a free man, on a journey to a place that fell, rules no more.
    if (Hero* ruler = Leader(); ruler && ruler->IdentityID == identity::Free && !setSuccessionLeader())
        setLeader({});
    const bool ruled = Leader() || setSuccessionLeader();
    if (!ruled || isTerminal()) {
        setInfluenceTerminal(ruled ? "" : "君位无人继承，部众离散。");
        return false;
    }
    if (isPlayer()) warnOfSuccession(*this);
    return true;
}

/// Where somebody stays who stands in no place when his power ends.
static City* lastKnownPlace(const Hero& h, const Cities& home) {
    if (World* world = GlobalConstant::world)
        for (Army* army : story().getArmyJob(h.HeroID)) {
            if (City* inside = getCity(army->Position)) return inside;
            auto near = world->getNearestCityFromPosition(*army, PlaceKind::SettledPlace);
            if (!near.empty()) return near.front().city;
        }
    const Cities& places = home.empty() ? story().getNormalCityList() : home;
    City* const* any = randomOf(places);
    return any ? *any : nullptr;
}

bool Influence::setInfluenceTerminal(const std::string& because, InfluenceId winner) {
    if (isShow <= 0) return false;
    Influence* lord = getInfluence(story().headOf(InfluenceID));
    if (lord && lord != this && lord->isShow > 0 && !isPlayer())
        return takeBack(*lord, *this, "的军团无以为继"), true;
    announce({.type = news::PowerEnds,
              .content = because + InfluenceName + "的势力灭亡了！",
              .influence1 = InfluenceID,
              .influence2 = winner});
    if (Hero* ruler = Leader()) remember(*ruler, "统治的" + InfluenceName + "灭亡。");
    Money = Food = isShow = 0;
    LeaderID.clear(), CounsellorID.clear();
    clearLeagueInfo();

    const Cities places = getCityList();
    for (Hero* h : getHeroList()) {
        if (!isOfficial(h->IdentityID) && h->IdentityID != identity::Captive) continue;
        City* here = getCity(h->Position);
        const bool held = h->IdentityID == identity::Captive && here &&
                          story().isOneHouse(here->InfluenceID, GlobalConstant::InfluenceID);
        City* refuge = here || story().isLeaving(h->HeroID) ? nullptr : lastKnownPlace(*h, places);
        h->clearOffical2();
        if (held) h->IdentityID = identity::Captive;
        if (refuge) h->Position = refuge->CityID;
        h->Honor = 0;
        h->InfluenceID.clear();
        h->dealData();
    }
    for (City* city : places) {
        city->removeLeader();
        handOver(*city, {});
        for (Hero* captive : city->getCityPrisoner()) sendHome(*captive, *city); // nobody guards them
    }
    for (Army* army : getArmyList())
        if (story().getArmy(army->ArmyID) == army) army->setArmyDismiss();

    const Items treasures = getItemList();
    const Cities everywhere = which(story().getAllCity(), [](City& place) { return isSearched(place); });
    if (City* const* hidden = randomOf(everywhere))
        for (Item* item : treasures) {
            item->InfluenceID.clear();
            item->DiscoverType = 1, item->isShow = 0, item->CityID = (*hidden)->CityID;
            item->dealData();
        }
    dealData();
    if (isPlayer()) GlobalConstant::isGameOver = true;
    else deleteInfluence();
    return true;
}
