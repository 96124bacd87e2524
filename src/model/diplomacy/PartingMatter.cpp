#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/influence/Dealings.h"
#include "model/diplomacy/Matters.h"
#include "model/influence/Codes.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// "断交退盟": we end a bond. How the other ruler takes it depends on his ambition and on who is stronger.

/// Everybody who is no friend of ours may fall upon us.
static Influences besiegers(const Hall& hall) {
    return which(story().getInfluenceList_NoLeague(hall.we.InfluenceID),
                 [&](const Influence& one) { return hall.we.getLeagueFriendly(one.InfluenceID) < 30; });
}
static std::size_t armiesAgainst(const Influence& power) {
    return which(story().tArmy,
                 [&](const Army& army) {
                     const City* target = getCity(army.AttackCity);
                     return target && target->InfluenceID == power.InfluenceID;
                 })
        .size();
}
static Answers siege(const Hall& hall) {
    std::vector<InfluenceId> enemies;
    for (const Influence* one : besiegers(hall)) enemies.push_back(one->InfluenceID);
    const std::size_t before = armiesAgainst(hall.we);
    hall.we.setInfluenceBesiege(enemies);
    const std::size_t armies = armiesAgainst(hall.we) - before;
    return report("陛下，我方已与" + hall.they.InfluenceName + "断交，" +
                  (armies ? "各方敌军" + std::to_string(armies) + "支正来围攻。" : "各方尚未出兵。"));
}

/// He marches with all he has, by the shortest way from a place of his to one of our cities.
static Answers march(const Hall& hall) {
    World& world = *GlobalConstant::world;
    City *from = nullptr, *target = nullptr;
    std::string way;
    for (City* ours : hall.we.getCityList(PlaceKind::AnyCity))
        for (City* theirs : ours->getNearCity2Influence(hall.they.InfluenceID)) {
            const std::string path = world.getPath2City(*theirs, *ours).path;
            if (!path.empty() && (way.empty() || path.size() < way.size()))
                way = path, from = theirs, target = ours;
        }
    if (!from) return siege(hall);
    from->sendAllArmy2AttackCity(hall.they.getAllArmyCountFromInfluence(*from), *target, way);
    return report("陛下，" + hall.they.InfluenceName + "倾国之力攻打我方据点" + target->Name + "。");
}

static Answers arm(const Hall& hall) {
    for (City* place : hall.they.getCityList()) {
        place->ArmyCount = sum(place->ArmyCount, cut(place->ArmyCount * 0.2));
        place->dealData();
    }
    return report("陛下，" + hall.they.InfluenceName + "的所有据点驻军有所增长。");
}

/// One of those who don't like us: the strongest, whom he joins, or the weakest, who joins him.
static Influence* partner(const Hall& hall, bool heJoins) {
    const auto others = which(story().getInfluenceList_NoLeague(hall.we.InfluenceID), [&](Influence& one) {
        return &one != &hall.they && hall.we.getLeagueFriendly(one.InfluenceID) < 50;
    });
    if (others.empty()) return nullptr;
    auto [weakest, strongest] =
        std::minmax_element(others.begin(), others.end(), [](const Influence* a, const Influence* b) {
            return a->getArmyCount() < b->getArmyCount();
        });
    return heJoins ? *strongest : *weakest;
}
static Answers unite(const Hall& hall, bool heJoins) {
    Influence* other = partner(hall, heJoins);
    if (!other) return hall.we.setInfluenceFriendly(hall.they, 0), Answers();
    const std::string text =
        hall.they.InfluenceName + (heJoins ? "投靠" : "拉拢") + other->InfluenceName + "，实力有所增长。";
    if (heJoins) hall.they.setSurrender(*other, {});
    else other->setSurrender(hall.they, {});
    return report("陛下，" + text);
}

static Prices merger(const Hall& hall, bool heJoins) {
    const Influence* other = partner(hall, heJoins);
    if (!other) return {};
    return {{Price::War, {other->InfluenceName}, "使其" + std::string(heJoins ? "投靠" : "兼并") + "{}"}};
}

static Answers farewellGift(const Hall& hall) {
    const double total = hall.envoy.getHeroTotal();
    const int gift = pay(hall.they, hall.we, total * total);
    return report("陛下，" + hall.they.InfluenceName + "送来金钱" + doNumber(gift) + "两。");
}
static Answers submit(const Hall& hall) {
    hall.they.setAttached(hall.we);
    return report("陛下，" + hall.they.InfluenceName + "主动归附我方。");
}

static const struct Parting {
    const char* words;
    int friendly; ///< what remains of the friendship at most
    Answers (*follow)(const Hall&);
    Prices (*threat)(const Hall&) = nullptr; ///< beside the bond
} partings[] = {
    {"好，汝等背信弃义，吾必倾国伐之。", 0, march,
     [](const Hall& hall) {
         return Prices{{Price::War, {hall.they.InfluenceName}, "招致{}倾国来攻"}};
     }},
    {"好，汝等背信弃义，必招天下围攻。", 0, siege,
     [](const Hall& hall) {
         Influences all = besiegers(hall);
         all.insert(all.begin(), &hall.they);
         return Prices{{Price::War, namesOf(all), "或遭{}围攻"}};
     }},
    {"好，使者请回，战场见。", 0, arm,
     [](const Hall& hall) {
         return Prices{{Price::War, {hall.they.InfluenceName}, "使{}增兵两成"}};
     }},
    {"好的，虽然不成好友，但愿双方不动兵戈。", 50, nullptr},
    {"多年患难，竟到如斯地步。稍以薄礼，从此恩断义绝。", 50, farewellGift},
    {"好，汝等背信弃义，战场见。", 100, [](const Hall& hall) { return unite(hall, false); },
     [](const Hall& hall) { return merger(hall, false); }},
    {"好，汝等背信弃义，必遭强邻讨伐。", 100, [](const Hall& hall) { return unite(hall, true); },
     [](const Hall& hall) { return merger(hall, true); }},
    {"多年患难，竟到如斯地步。汝家主公心意我懂，我当附庸便是。", 100, submit},
};

static double strength(const Influence& power) {
    return getMathSQRT(power.Famous) + getMathSQRT(power.getArmyCount()) + std::cbrt(power.getPeopleCount()) +
           10.0 * power.getCityCount(PlaceKind::AnyCity) + 2.0 * power.getAllCityCount();
}

std::string refuseParting(const Hall& hall) {
    const InfluenceId id = hall.they.InfluenceID, head = story().headOf(id);
    if (const Influence* lord = getInfluence(head); lord && head != id)
        return hall.they.InfluenceName + "是" + lord->InfluenceName + "的军团，盟约须向其主断绝。";
    return hall.they.isLeagueWithInfluence(hall.we.InfluenceID)
               ? ""
               : "我方与" + hall.they.InfluenceName + "并无盟约。";
}
Verdict judgeParting(const Hall& hall) {
    if (!hall.they.isLeagueWithInfluence(hall.we.InfluenceID)) return {"吾甚疑惑，曾几何时与汝等结盟。"};
    const std::string ambition = hall.ruler.AmbitionID.text();
    const int theirs = cut(byCode(ambition, {300, 100, 50, 10, 0}) + hall.friendly() + hall.apart() +
                           strength(hall.they)),
              ours = cut(strength(hall.we) + getMathSQRT(hall.envoy.getHeroTotal()) + hall.eloquence());
    const int ratio = ours ? theirs / ours : 0;
    // He is six times as strong, as strong, or weaker: by ambition.
    const int kind = ratio >= 6  ? byCode(ambition, {1, 2, 3, 4, 5})
                     : ratio > 0 ? byCode(ambition, {2, 2, 3, 4, 5})
                                 : byCode(ambition, {6, 3, 7, 4, 8});
    if (!kind) return {"吾尚无可谈之事，请回。"};
    const Parting& parting = partings[kind - 1];
    Prices prices{{Price::Friend, {hall.they.InfluenceName}, "与{}断绝盟约"}};
    if (parting.threat)
        for (Price& price : parting.threat(hall)) prices.push_back(std::move(price));
    return {parting.words, prices,
            [&parting, petition = hall.petition] {
                const Hall hall(petition);
                const int friendly = hall.friendly();
                hall.sendHome();
                part(hall.we, hall.they);
                hall.we.setInfluenceFriendly(hall.they, std::min(friendly, parting.friendly));
                return parting.follow ? parting.follow(hall) : Answers();
            },
            "罢了，盟约如旧。"};
}
