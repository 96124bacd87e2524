#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/city/Fall.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/hero/Casualties.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesInfluence.h"
#include "model/influence/Announce.h"
#include "model/influence/Codes.h"
#include "model/influence/Kin.h"
#include "model/influence/Mutiny.h"
#include "model/influence/Shelter.h"
#include <tuple>
#include <algorithm>

/// The officials of a power: their posts, their affinity to the ruler, and how they leave him.

static bool isMinister(const Hero& h) {
    return h.IdentityID == identity::Official || h.IdentityID == identity::Retainer;
}

// Resignation and mutiny

static bool mayLeave(const Influence& power, const Hero& h) {
    return isMinister(h) && h.Honor < Hero::LOYAL && may(h, power, Fate::Resigns);
}
/// `doubt` is from 0 to 1: how black he sees on the day.
static bool wantsToLeave(const Influence& power, const Hero& ruler, const Hero& h, double doubt) {
    return halfUp(h.Honor + getMathSQRT(power.Famous) + (ruler.RenDe > 0 ? 50 : 0) + h.Income +
                  byCode(h.QualityID.text(), {100, 10, 30, 50, 0}) - std::abs(h.Friendly - ruler.Friendly) -
                  (80 - h.getHeroAge()) / 4.0 - byCode(h.AmbitionID.text(), {100, 80, 30, 0, 50}) -
                  30 * doubt) < 0;
}
/// What weighed most, in his own words.
static const char* whyHeLeaves(const Hero& ruler, const Hero& h) {
    const int apart = std::abs(h.Friendly - ruler.Friendly),
              ambition = byCode(h.AmbitionID.text(), {100, 80, 30, 0, 50});
    if (apart >= std::max(ambition, 40)) return "我与主公性情不合，道不同，不相为谋。";
    return ambition >= 80 ? "大丈夫当自有一番作为，不愿久居人下。" : "俸禄微薄，又无寸功，留下也无颜面。";
}
bool daresMutiny(const Hero& ruler, const Hero& h, const City& place) {
    if (place.CityID == ruler.Position || h.Sex != "男") return false;
    const int weight = h.getHeroTotal() + byCode(h.QualityID.text(), {0, 40, 20, 0, 60}) +
                       byCode(h.AmbitionID.text(), {60, 40, 20, 0, 0});
    const Heroes others = place.getCityOffical();
    return std::none_of(others.begin(), others.end(), [&](Hero* other) {
        return other != &h && other->Sex == "男" && isMinister(*other) && other->getHeroTotal() > weight;
    });
}

static bool mayDesert(const Hero& h) {
    const Influence* power = h.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    return settings().AIMutiny > 0 && ruler && h.Sex == "男" && !h.isArmyJob() && mayLeave(*power, h) &&
           wantsToLeave(*power, *ruler, h, 1);
}
bool mightRiseIn(const City& place, const Hero& official) {
    return mayDesert(official) && daresMutiny(*official.getInfluence()->Leader(), official, place);
}
Heroes mutineersIn(const City& place) {
    const Heroes all = which(place.getCityOffical(), mayDesert);
    const bool isDanger = std::ranges::any_of(all, [&](const Hero* h) { return mightRiseIn(place, *h); });
    return isDanger ? all : Heroes();
}

std::string fearOfMutiny(const City& place) {
    const Heroes all = mutineersIn(place);
    if (all.empty()) return "";
    return all.front()->getFullName() + (all.size() > 1 ? "等" + std::to_string(all.size()) + "人" : "") +
           "忠诚不足，恐怕会据" + place.Name + "自立";
}
void tellOfMutineers(const Influence& power) {
    Cities places = which(power.getCityList(), [](const City& place) { return !mutineersIn(place).empty(); });
    std::ranges::stable_sort(places, std::greater(), &City::ArmyCount); // the men would go with them
    std::vector<std::string> others;
    for (std::size_t i = 0; i < places.size(); ++i)
        if (i < 3) announce(news::Reminder, fearOfMutiny(*places[i]), power.InfluenceID, places[i]->CityID);
        else others.push_back(places[i]->Name);
    if (!others.empty())
        announce(news::Reminder, someOf(others, "处") + "也有官员忠诚不足，恐怕会据城自立", power.InfluenceID,
                 places[3]->CityID);
}

void Influence::refreshHeroResign() {
    Hero* ruler = Leader();
    if (settings().AIMutiny <= 0 || !ruler) return;
    Heroes candidates = getInfluenceArmyOtherHeroList();
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](Hero* a, Hero* b) { return a->Honor < b->Honor; });
    for (Hero* h : candidates) {
        if (!h->Position || !mayLeave(*this, *h) || !wantsToLeave(*this, *ruler, *h, randomReal())) continue;
        const std::string name = h->getFullName(), power = InfluenceName;
        h->clearOffical2();
        City* place = h->getPosition();
        if (place && daresMutiny(*ruler, *h, *place) && doHeroMutiny(*h, *place)) {
            const std::string deed = name + "在" + place->Name + "叛变了，自立为“" + name + "”。";
            if (isPlayer()) notify(notice::Mutiny, "陛下，" + deed);
            else announce(news::Mutiny, power + "的部下" + deed, InfluenceID, place->CityID);
        } else {
            if (isPlayer())
                notify(notice::Resignation,
                       "陛下，" + name + "向您辞官了！临行有言：“" + whyHeLeaves(*ruler, *h) + "”");
            else announce(news::Resignation, power + "的部下" + name + "辞官了。", InfluenceID);
            remember(*h, name + "从" + power + "下野了。");
        }
        return;
    }
}

void Influence::gatherFriends(City& place) {
    Hero* ruler = Leader();
    if (!ruler) return;
    Casualties casualties;
    std::vector<HeroId> friends;
    for (int kind = int(Relation::benefactor); kind <= int(Relation::subordinate); ++kind)
        for (HeroId id : ruler->ExtraContent.related(Relation(kind)))
            if (std::find(friends.begin(), friends.end(), id) == friends.end()) friends.push_back(id);
    for (HeroId id : friends) {
        Hero* h = getHero(id);
        if (!h || h == ruler || h->HealthyID != health::Adult || h->isShow <= 0 ||
            h->IdentityID == identity::Ruler || h->InfluenceID == InfluenceID || h->ExtraContent.retired)
            continue;
        // Who serves nobody comes, but not out of a cell, and a deposed emperor serves nobody ever.
        if (!h->InfluenceID && (h->IdentityID == identity::Captive || h->IdentityID == identity::PastEmperor))
            continue;
        if (h->InfluenceID && (staysTrue(*h) || h->getJoinOrNot(*ruler) >= 0)) continue;
        if (GlobalConstant::isPlayer(h->InfluenceID)) casualties.add(*h, "投奔" + InfluenceName);
        h->getEmployed(InfluenceID, place.CityID);
    }
    casualties.tell(place.CityID);
}

/// What a mutiny means for somebody of the old power who is there.
static void decide(Hero& h, const City& place, const Influence& rebels, City* refuge,
                   Casualties& casualties) {
    const Influence* power = h.getInfluence();
    const bool wife = power && kinOf(h, *power) == Kin::Spouse; // a rank makes her an official
    const bool captive = h.IdentityID == identity::Captive, minister = isMinister(h) && !wife;
    if (!isServing(h.IdentityID) && !captive) return;
    const bool goes = !minister && !captive;
    if (!goes && h.getSurrenderOrFree(rebels) < 0) {
        casualties.add(h, "投敌");
        h.getEmployed(rebels.InfluenceID, place.CityID);
    } else if (goes || randomReal() > 0.9) {
        casualties.add(h, refuge ? "逃往" + refuge->Name : "流落民间");
        if (!refuge) h.clearOffical2();
        else if (h.Position = refuge->CityID; !goes) h.IdentityID = identity::Official;
    } else if (minister) {
        casualties.add(h, "被囚");
        h.setItem2Influence(rebels.InfluenceID);
        h.setSlave();
        remember(h, h.getFullName() + "在" + place.Name + "被" + rebels.InfluenceName + "抓住囚禁。");
    }
    h.dealData();
}

/// The ruler himself was there.
static void flee(Hero& ruler, Influence& old, City* refuge) {
    if (refuge) {
        ruler.Position = refuge->CityID;
        return ruler.dealData();
    }
    if (!old.isTerminal(true) && old.setSuccessionLeader()) return;
    old.setInfluenceTerminal();
}

/// The player's armies there go with the place: who has lost them reads it in one line.
static void tellOfLoss(const City& place, const Influence& rebels) {
    std::vector<std::string> armies;
    double men = 0;
    for (const Army* army : place.getCityArmyList())
        if (army->isPlayer()) armies.push_back(army->Name), men += army->getArmyCount();
    announce({.type = news::Mutiny,
              .content = place.Name + "失守！" + rebels.InfluenceName + "据城自立" +
                         (armies.empty()
                              ? ""
                              : "，城中" + someOf(armies, "支部队") + doNumber(men, 2, "人") + "就此溃散") +
                         "。",
              .city = place.CityID,
              .influence1 = place.InfluenceID});
}

bool Influence::doHeroMutiny(Hero& mutineer, City& place) {
    Influence* rebels = story().addInfluence(founded(mutineer, rank::Lowest, 30000, 60000));
    if (!rebels) return false;
    Influence* old = place.getInfluence();
    if (place.isOfPlayer()) tellOfLoss(place, *rebels);
    for (Army* army : place.getCityArmyList()) army->setArmyDismiss(); // before it looks for a new leader
    mutineer.clearOffical2();
    mutineer.Position = place.CityID; // though he may have led an army in the field
    mutineer.setInfluence(rebels->InfluenceID);
    rebels->setLeader(mutineer.HeroID);
    remember(mutineer, "在" + place.Name + "叛变了，自立为“" + rebels->InfluenceName + "”。");
    place.removeLeader();
    rebels->gatherFriends(place);

    City *refuge = shelterInHouse(old, place), *court = shelterInHouse(old, place, Guest::Ruler);
    Hero* ruler = old ? old->Leader() : nullptr;
    if (ruler &&
        (ruler == &mutineer || ruler->Position != place.CityID || ruler->IdentityID != identity::Ruler))
        ruler = nullptr;
    Casualties casualties;
    if (ruler && court) casualties.add(*ruler, flightOf(*old, *court));
    if (old)
        for (Hero* h : place.getCityHero())
            if (h != &mutineer && h != ruler) decide(*h, place, *rebels, refuge, casualties);
    if (place.isOfPlayer()) casualties.tell(place.CityID);
    handOver(place, rebels->InfluenceID);
    for (const Hero* emperor : story().getPastKing2())
        if (emperor->Position == place.CityID) {
            notify(notice::EmperorTaken, rebels->InfluenceName + "在" + place.Name + "叛变，天子" +
                                             emperor->getFullName() + "落入其手。");
            welcomeEmperor(rebels->InfluenceID);
        }
    if (ruler) flee(*ruler, *old, court);
    return true;
}

// Posts

void Influence::refreshInfluenceCounsellor() {
    if (isPlayer()) return;
    Hero* cleverest = nullptr;
    for (Hero* h : getOffical())
        if (h->HeroID != LeaderID && (!cleverest || h->Intelligence > cleverest->Intelligence)) cleverest = h;
    if (!cleverest || cleverest->HeroID == CounsellorID) return;
    setCounsellor(cleverest->HeroID);
    remember(*cleverest, "被" + InfluenceName + "任命为军师。");
}

bool Influence::checkConfermentForAI(const Hero& h, const OfficeRow& post) {
    return h.Control >= post.MinControl && h.Power >= post.MinPower &&
           h.Intelligence >= post.MinIntelligence && h.Knowledge >= post.MinKnowledge;
}
bool Influence::checkConferment(const Hero& h, const OfficeRow& post) {
    return h.Credit >= post.MinCredit && checkConfermentForAI(h, post);
}

/// Who may get a post, with the merit that is his own: what his office adds would make two men change places
/// for ever. Titles of the house are no state offices, and the ruler's wives hold none.
struct Candidate {
    Hero* hero;
    std::tuple<int, int, int> wit, command;
};
static std::vector<Candidate> candidatesOf(InfluenceId power) {
    std::vector<Candidate> all;
    for (Hero* h : story().getOfficalListWithoutLeader(power)) {
        static const OfficeRow none;
        const OfficeRow* found = h->OfficalID ? story().getOffical(h->OfficalID) : nullptr;
        const OfficeRow& office = found ? *found : none;
        const bool isOfTheHouse = office.Type > 1;
        if (isOfTheHouse) continue;
        if (!may(*h, *getInfluence(power), Fate::TakesOffice)) {
            if (h->OfficalID && story().headOf(power) == power)
                h->clearOffical(); // she had one before he ruled
            continue;
        }
        all.push_back({h,
                       {h->Intelligence - office.Intelligence, h->Knowledge - office.Knowledge, h->Credit},
                       {h->Control - office.Control, h->Power - office.Power, h->Credit}});
    }
    return all;
}

void Influence::refreshInfluenceOfficalCommission() {
    if (isPlayer()) return;
    auto posts = story().getInfluenceAllConfermentList(InfluenceID, {0, 1});
    std::stable_sort(posts.begin(), posts.end(),
                     [](auto* a, auto* b) { return a->ArmyCount > b->ArmyCount; });
    auto candidates = candidatesOf(InfluenceID);
    if (story().headOf(InfluenceID) != InfluenceID) { // whoever came with an office has it from his lord
        for (const Candidate& one : candidates)
            std::erase_if(posts, [&](auto* post) { return post->ID == one.hero->OfficalID; });
        std::erase_if(candidates, [](const Candidate& one) { return bool(one.hero->OfficalID); });
    }
    while (!posts.empty() && !candidates.empty()) {
        const OfficeRow* next = posts.front();
        const auto merit = next->Type == 0 ? &Candidate::wit : &Candidate::command;
        const Candidate* best = nullptr;
        for (const Candidate& one : candidates)
            if (checkConfermentForAI(*one.hero, *next) && (!best || one.*merit > best->*merit)) best = &one;
        if (best) {
            // He keeps an office with a command up to a tenth smaller, or takes such a one that nobody holds,
            // else that of the least: each newcomer would push everybody below him out of theirs.
            Hero& chosen = *best->hero;
            auto suits = [&](const OfficeRow& post) {
                return post.Type == next->Type && post.ArmyCount >= next->ArmyCount * 0.9 &&
                       checkConfermentForAI(chosen, post);
            };
            const auto own = std::ranges::find(posts, chosen.OfficalID, &OfficeRow::ID);
            if (own != posts.end() && suits(**own)) next = *own;
            else {
                const Candidate* least = nullptr;
                for (const OfficeRow* post : which(posts, suits)) {
                    const auto holder = std::ranges::find_if(
                        candidates, [&](const Candidate& one) { return one.hero->OfficalID == post->ID; });
                    if (holder != candidates.end() && least && (*holder).*merit >= least->*merit) continue;
                    next = post;
                    if (holder == candidates.end()) break;
                    least = &*holder;
                }
                chosen.setOffical2(InfluenceID, next->ID);
            }
            std::erase_if(candidates, [&](const Candidate& one) { return one.hero == &chosen; });
        }
        posts.erase(std::ranges::find(posts, next)); // most often the first
    }
}

void Influence::setFriendlyMatchLeader() {
    Hero* ruler = Leader();
    if (!ruler) return;
    for (Hero* h : getOffical()) {
        const bool together = ruler->Position && h->Position == ruler->Position;
        if (h != ruler && (together || randomReal() > 0.8)) approach(*h, *ruler, 1);
    }
}
