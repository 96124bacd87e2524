#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/city/HandOver.h"
#include "model/influence/Dealings.h"
#include "model/influence/Shelter.h"
#include "model/diplomacy/Matters.h"
#include "model/influence/Codes.h"
#include <cmath>

/// "归还俘虏": the envoy asks for our captives. The harsher the ruler, the higher the price, and for the
/// worst of them the envoy pays himself.

static Heroes captivesOf(const Hall& hall) {
    return which(story().getHeroByPrisonerFromInfluence(hall.we.InfluenceID), [&](const Hero& captive) {
        const City* prison = captive.getPosition();
        return captive.HealthyID == health::Adult && prison &&
               story().isOneHouse(prison->InfluenceID, hall.they.InfluenceID);
    });
}

static Army* bestArmy(const Influence& power) {
    Army* best = nullptr;
    for (Army* army : power.getArmyList())
        if (army->ArmyType == armyType::Field && (!best || army->Experience > best->Experience)) best = army;
    return best;
}

static void release(const Hall& hall) {
    if (City* home = hall.home()) hall.they.restoreHero(hall.we.InfluenceID, home->CityID), hall.sendHome();
}

/// The throne passes on when it was the ruler himself who went.
static void lose(Hero& person, Influence& power) {
    if (power.LeaderID != person.HeroID || power.setSuccessionLeader()) return;
    power.setLeader({});
    power.setSuccession();
}
static void imprison(const Hall& hall) {
    hall.envoy.setSlave();
    hall.envoy.Position = hall.court.CityID;
    hall.envoy.dealData();
    lose(hall.envoy, hall.we);
}

/// Its people leave it, with the armies that can march.
static void cede(City& place, Influence& from, const Influence& to) {
    const Heroes officials = place.getCityOffical(), prisoners = place.getCityPrisoner();
    const Armies armies = place.getCityArmyList();
    place.removeLeader();
    handOver(place, to.InfluenceID);
    const City *refuge = shelterFor(from, Guest::Official, place),
               *court = shelterFor(from, Guest::Ruler, place);
    auto move = [&](auto& who) { who.Position = refuge->CityID, who.dealData(); };
    moveEmperor(from, place);
    for (Army* army : armies)
        if (refuge && army->ArmyType == armyType::Field) {
            move(*army);
            for (Hero* officer : army->officers()) move(*officer);
        } else army->setArmyDismiss();
    for (Hero* prisoner : prisoners)
        if (refuge) move(*prisoner);
        else prisoner->clearOffical2();
    for (Hero* official : officials)
        if (!refuge) official->clearOffical2();
        else if (official->Position == place.CityID)
            official->moveCity((official->HeroID == from.LeaderID ? court : refuge)->CityID);
}

/// Our people come home for a price.
static Verdict exchange(const Petition& petition, std::string words, Price price,
                        std::function<void(const Hall&)> pay, const char* agreed = "哎，实属无可奈何！",
                        const char* refused = "如此欺人太甚！") {
    return {std::move(words),
            {std::move(price)},
            [=] {
                const Hall hall(petition);
                pay(hall);
                release(hall);
                return Answers{{hall.we.LeaderID, agreed}};
            },
            refused};
}

std::string refuseCaptives(const Hall& hall) {
    return captivesOf(hall).empty() ? hall.they.InfluenceName + "没有关押我方人物。" : "";
}

// His verdicts, the harshest first

static Verdict dismiss(const Hall& hall, std::string words) {
    return {
        std::move(words), {}, [petition = hall.petition] { return Hall(petition).sendHome(), Answers(); }};
}
static Verdict putToDeath(const Hall& hall, const Hero& victim) {
    return {"双方不共戴天，无需再谈。来人，" + victim.getFullName() + "斩立决！",
            {},
            [petition = hall.petition, they = hall.they.InfluenceName, victim = victim.HeroID] {
                const Hall hall(petition);
                Hero& person = *getHero(victim);
                const std::string name = person.getFullName();
                person.bePutToDeath(hall.they.InfluenceID);
                lose(person, hall.we);
                return Answers{{victim, "啊！！！！！！", "S79"}, {{}, name + "已被" + they + "处决。"}};
            }};
}
static Verdict keepEnvoy(const Hall& hall) {
    const std::string envoy = hall.envoy.getFullName();
    return {"双方不共戴天，无需再谈。来人，将" + envoy + "一并囚禁！",
            {},
            [petition = hall.petition, envoy, they = hall.they.InfluenceName] {
                imprison(Hall(petition));
                return report("陛下，" + envoy + "已被" + they + "囚禁。");
            }};
}
static Verdict swapFor(const Hall& hall, const Hero& captive) {
    const std::string envoy = hall.envoy.getFullName();
    return {"放人可以，一人换一人吧。",
            {{Price::Official, {envoy}, "以{}换回" + captive.getFullName()}, priceOfLeaders({&hall.envoy})},
            [petition = hall.petition, envoy, they = hall.they.InfluenceName, freed = captive.HeroID] {
                const Hall hall(petition);
                Hero& captive = *getHero(freed);
                if (City* home = hall.home()) restore(captive), captive.moveCity(home->CityID);
                imprison(hall);
                return report("陛下，" + captive.getFullName() + "已被释放，但" + envoy + "却被" + they +
                              "囚禁。");
            },
            "如此欺人太甚！"};
}
static Verdict askPlace(const Hall& hall, const City& asked) {
    return exchange(hall.petition, "放人可以，拿出“" + asked.Name + "”。",
                    {Price::Place, {asked.Name}, "割让{}，以换取我方囚犯"},
                    [place = asked.CityID](const Hall& hall) { cede(*getCity(place), hall.we, hall.they); });
}
static Verdict askArmy(const Hall& hall, const Army& army) {
    return exchange(hall.petition, "放人可以，汝之精锐“" + army.Name + "”给我解散！",
                    {Price::Army, {army.Name}, "解散精锐“{}”，以换取我方囚犯"},
                    [id = army.ArmyID](const Hall&) { getArmy(id)->setArmyDismiss(); });
}
static Verdict askRansom(const Hall& hall, const Heroes& captives) {
    double squares = 0, purse = 0;
    for (const Hero* captive : captives) squares += std::pow(captive->getHeroTotal(), 2);
    for (const Influence* one : houseOf(hall.we)) purse += one->Money;
    const int ransom = cut(std::min(squares, purse));
    const std::string sum = doNumber(ransom) + "两";
    return exchange(hall.petition, "放人可以，赎金" + sum + "。",
                    {Price::Money, {sum}, "支付赎金{}，以换取我方囚犯"}, [=](const Hall& hall) {
                        drawOnCorps(hall.we, ransom, 0);
                        pay(hall.we, hall.they, ransom);
                    });
}
static Verdict askPeace(const Hall& hall) {
    return exchange(
        hall.petition, "放人可以，双方必须结盟一年，停战休兵。",
        {Price::Treaty, {hall.they.InfluenceName}, "与{}停战结盟一年，以换取我方囚犯"},
        [](const Hall& hall) {
            ally(hall.we, hall.they, 36);
            hall.we.setInfluenceFriendly(hall.they, 100);
        },
        "非常好，立即执行！", "让吾考虑片刻。");
}
static Verdict sendWithGift(const Hall& hall, const Heroes& captives) {
    double totals = 0;
    for (const Hero* captive : captives) totals += captive->getHeroTotal();
    const int gift = cut(std::min<double>(hall.they.Money, totals * 100));
    return {"立马放人，附送车马费" + doNumber(gift) + "两，希望双方永结友好。",
            {},
            [petition = hall.petition, they = hall.they.InfluenceName, gift] {
                const Hall hall(petition);
                pay(hall.they, hall.we, gift);
                release(hall);
                return report("陛下，" + they + "已释放我方囚犯，并附送车马费" + doNumber(gift) +
                              "两，以结友好。");
            }};
}

Verdict judgeCaptives(const Hall& hall) {
    const Heroes captives = randomSort(captivesOf(hall));
    const double harshness = byCode(hall.ruler.AmbitionID.text(), {100, 50, 30, 10, 0}) - hall.friendly() +
                             hall.apart() - getMathSQRT(hall.we.Famous) + getMathSQRT(hall.they.Famous) -
                             hall.envoy.getHeroTotal() / 4.0 - hall.eloquence();
    if (harshness > 200) return putToDeath(hall, captives.empty() ? hall.envoy : *captives[0]);
    if (harshness > 170) return keepEnvoy(hall);
    if (captives.empty()) return dismiss(hall, "吾甚疑惑，汝等没人员被吾收监。");
    if (harshness > 150) return swapFor(hall, *captives[0]);
    constexpr const char* nothing = "吾尚无可谈之事，请回。"; // we don't have what he wants
    if (harshness > 100) {                                    // our last place would be our end
        const City* place = hall.we.getAllCityCount() > 1 ? hall.home() : nullptr;
        return place ? askPlace(hall, *place) : dismiss(hall, nothing);
    }
    if (harshness > 50) {
        const Army* army = bestArmy(hall.we);
        return army ? askArmy(hall, *army) : dismiss(hall, nothing);
    }
    if (harshness > 20) return askRansom(hall, captives);
    return harshness > 0 ? askPeace(hall) : sendWithGift(hall, captives);
}
