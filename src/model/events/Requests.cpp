#include "model/events/Requests.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/court/Execution.h"
#include "model/events/Deadlines.h"
#include "model/events/Neighbours.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/influence/Dealings.h"
#include "model/influence/Shelter.h"
#include "model/orders/Price.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace {

/// Everybody whom a request names, as he is now. The table's tests say who must be there.
struct Case {
    const Request& r;
    Influence* we = getInfluence(GlobalConstant::InfluenceID);
    Influence* they = getInfluence(r.influence);
    Influence* third = getInfluence(r.friendInfluence);
    Hero *hero = getHero(r.hero), *father = getHero(r.father), *prisoner = getHero(r.prisoner);
    City *city = getCity(r.city), *nearcity = getCity(r.nearcity), *target = getCity(r.target);
    Item* item = getItem(r.item);
    std::string theirName() const { return they->InfluenceName; }
    std::string heroName() const { return hero->getFullName(); }
};

bool isOurCaptive(const Hero* hero) {
    const City* prison = hero ? hero->getPosition() : nullptr;
    return prison && prison->isOfPlayer() && hero->IdentityID == identity::Captive &&
           hero->HealthyID != health::Dead;
}
bool isOurs(const Hero* hero) {
    return hero && GlobalConstant::isPlayer(hero->InfluenceID) && hero->IdentityID != identity::Captive;
}
bool isOurs(const City* city) { return city && city->isOfPlayer(); }

// Who must be there, and how they must stand to one another
bool captive(const Case& c) { return c.they && isOurCaptive(c.hero); }
bool captiveGoesHome(const Case& c) { return captive(c) && c.city; }
bool ransomed(const Case& c) { return captiveGoesHome(c) && c.they->Money >= c.r.money; }
bool bought(const Case& c) { return captive(c) && c.item && !GlobalConstant::isPlayer(c.item->InfluenceID); }
bool introduced(const Case& c) { return c.third && c.they && !c.we->isLeagueWithInfluence(c.r.influence); }
bool official(const Case& c) { return c.they && isOurs(c.hero) && c.hero->OfficalID; }
bool governor(const Case& c) {
    return c.they && isOurs(c.hero) && isOurs(c.city) && c.city->LeaderID == c.r.hero;
}
bool garrison(const Case& c) { return c.they && isOurs(c.city); }
bool power(const Case& c) { return c.they; }
bool stranger(const Case& c) { return c.they && !c.we->isLeagueWithInfluence(c.r.influence); }
bool campaign(const Case& c) {
    return c.they && c.nearcity && c.target && isOurs(c.city) && !c.target->isOfPlayer() &&
           c.target->InfluenceID != c.r.influence;
}
bool vassal(const Case& c) { return c.they && c.third && c.we->isAttachedWithInfluence(c.r.friendInfluence); }
bool marriage(const Case& c) {
    return isOurs(c.hero) && isOurs(c.father) && isOurs(c.city) && c.hero->HealthyID == health::Adult &&
           c.hero->getHeroAge() >= 18;
}
bool plea(const Case& c) {
    return isOurCaptive(c.prisoner) && isCondemned(*c.prisoner) && isOurs(c.hero) && !c.hero->isArmyJob() &&
           !c.hero->isCityLeader() && !c.hero->isInfluenceLeader();
}

const Reply assent{"求之不得！求之不得也！", "", ""}, rebuff{"尔等货色？竟想与我同列？", "", ""},
    granted{"吾如其所愿！", "S87", ""}, dismissal{"汝等异想天开！", "S88", ""}, silence;

/// A captive serves his own power again, in one of its places.
void sendHome(Hero& captive, CityId place) {
    captive.Position = place;
    restore(captive);
}

/// The greater the power that is given away, the higher the rank that its lord receives for it. It makes a
/// king at most, of an emperor too.
RankId rewardFor(const Influence& player, const Influence& measured) {
    const double size =
        measured.getPeopleCount() + 2 * measured.getSoldierCount() + 5.0 * measured.getArmyCount();
    const int now = player.level() > 0 ? player.level() : 13;
    return Influence::getInfluenceLevelID(std::max(2, now - std::max(1, cut(size / 3000000))));
}
std::string titleOf(const Influence& player, RankId rank) {
    Influence raised = player; // a draft, to ask for its title
    raised.StyleID = rank;
    return rank == player.StyleID
               ? ""
               : (player.level() == 1 ? "我方爵位降为" : "我方爵位升为") + raised.getInfluenceStyle();
}
Reply reward(Influence& player, RankId rank) {
    const int level = Influence::getInfluenceLevel(rank);
    if (player.level() == 1) crown(player, level);
    else player.riseTo(level); // which tells the new title
    return assent;
}

/// They gather what they can and march, because the player said no.
void marchOnUs(const Case& c, int picture, const std::string& refused) {
    if (!isOurs(c.city) || !c.nearcity || c.nearcity->InfluenceID != c.r.influence) return;
    const int men = c.they->getAllArmyCountFromInfluence(*c.city);
    if (men <= 0) return;
    c.nearcity->sendAllArmy2AttackCity(men, *c.city, c.r.path);
    notify(picture, "因拒绝" + refused + "，" + c.theirName() + "倾全国之力，攻打" + c.city->Name + "。");
}

Reply spurned(const Case& c, int picture, const std::string& refused) {
    const int friendly = c.we->getLeagueFriendly(c.r.influence);
    if (friendly <= 0) return marchOnUs(c, picture, refused), rebuff;
    c.we->setInfluenceFriendly(*c.they, friendly - 10);
    return {rebuff.line, "", "(双方友好度-10)"};
}

/// The overlord arms, and remembers it.
Reply defied(const Case& c) {
    for (City* place : c.they->getCityList())
        place->ArmyCount += cut(place->ArmyCount * 0.1), place->dealData();
    befriend(*c.we, *c.they, -10);
    return rebuff;
}
Reply dismissed(const Case&) { return dismissal; }
Reply rebuffed(const Case&) { return rebuff; }

Reply marry(const Case& c) {
    const std::string news = c.heroName() + "迎娶" + c.father->getFullName() + "之女。";
    c.we->getWifeByOffical(*c.father, *c.hero, *c.city);
    notify(notice::Wedding, news);
    return silence;
}

/// Friends in need: a garrison, three able men who wait there to be hired, money, food and a treaty, before
/// the player has moved a soldier.
Reply takeAid(const Case& c) {
    c.city->ArmyCount += 50000;
    c.city->dealData();
    for (int i = 0; i < 3; ++i) {
        Hero helper = c.city->makeHero2PastKingEffect();
        helper.AmbitionID = ambition::None, helper.QualityID = quality::Loyal, helper.Credit = 4000;
        helper.ArmyCount = helper.getArmyCount();
        helper.Position = c.city->CityID;
        helper.addHero();
    }
    c.we->setMoney(100000), c.we->setFood(300000);
    ally(*c.we, *c.they, 36);
    if (GlobalConstant::world->getAILevel() > 2)
        file(PaidCampaign{c.r.influence, c.r.nearcity, c.r.target, c.r.city}, 90);
    return assent;
}

/// Who pleads pays for it, the more the closer he is to the condemned.
Reply spare(const Case& c) {
    endAll<Execution>(c.r.prisoner);
    if (c.r.closeness > 6) {
        if (c.r.closeness > 8) c.hero->removeAllItem(), c.hero->setSlave();
        const double property = c.hero->getAllProperty2Influence(c.we->InfluenceID);
        c.we->setMoney(property);
        c.hero->removeAllProperty2Influence(c.we->InfluenceID);
        c.prisoner->addRelation(Relation(1), c.r.hero);
    } else {
        c.hero->AmbitionID = ambition::None, c.hero->QualityID = quality::Loyal;
        const Hero* ruler = c.we->Leader();
        if (ruler && c.hero->getFriendlyDValue(ruler) == 0) {
            c.hero->addRelation(Relation(1), ruler->HeroID);
            for (auto ability : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
                c.hero->*ability += cut(1 + 2 * randomReal());
        }
        c.hero->dealData();
    }
    return {"吾如其所愿！", "", ""};
}

/// Who may ask this at all, besides the row's own conditions.
enum class Asker { Anybody, Friend, Overlord };
bool isStill(Asker asker, const Case& c) {
    return asker == Asker::Anybody ||
           (c.they && (asker == Asker::Friend ? c.we->isLeagueWithInfluence(c.r.influence)
                                              : c.we->isAttachedWithInfluence2(c.r.influence)));
}

using Words = std::string (*)(const Case&);
struct Kind {
    int type;
    Asker asker;
    bool (*holds)(const Case&);
    Words question;
    Words yes, no; ///< what hangs on the answer and isn't in the question; null or "" for nothing
    Reply (*accept)(const Case&);
    Reply (*refuse)(const Case&);
};

std::string envoy(const Case& c, const std::string& wish) {
    return "陛下，" + c.theirName() + "的使者来访，" + wish;
}
std::string friends(const Case& c, const std::string& wish) {
    return "陛下，友方" + c.theirName() + "的使者来访，" + wish;
}
std::string overlord(const Case& c, const std::string& wish) {
    return "陛下，宗主国" + c.theirName() + "的使者来访，要求" + wish + "，是否执行？";
}

// What hangs on an answer
bool comesInForce(const Case& c) {
    return isOurs(c.city) && c.nearcity && c.nearcity->InfluenceID == c.r.influence &&
           c.they->canCallUp(*c.city) > 0;
}
std::string inForce(const Case& c) { return comesInForce(c) ? "对方将倾全国之力攻打" + c.city->Name : ""; }
std::string angers(const Case& c) {
    return c.we->getLeagueFriendly(c.r.influence) > 0 ? "双方友好度-10" : inForce(c);
}
std::string defies(const Case&) { return "双方友好度-10，宗主国各据点增兵一成"; }
std::string allied(const Case&) { return "两国结盟一年"; }
std::string following(const Case& c) { return listed(pricesOfFollowing(*c.we, *c.they)); }
int insult(const Case& c) { return clamped(2 * c.third->getPeopleCount(), 0, std::max(0, c.we->Money)); }
std::string aid(const Case& c) {
    const bool bound = GlobalConstant::world->getAILevel() > 2;
    const Influence* owner = c.target->getInfluence();
    return c.city->Name + "得兵5万与三位贤才，并得金10万两、粮30万石，两国结盟一年" +
           (bound ? "；90天内未能攻取，" + c.theirName() + (owner ? "与" + owner->InfluenceName : "") +
                        "便向我方开战"
                  : "");
}

const Kind kinds[] = {
    {request::Ransom, Asker::Anybody, ransomed,
     [](const Case& c) {
         return envoy(c, "恳求带回" + c.heroName() + "。赎金为：" + std::to_string(c.r.money) + "。");
     },
     [](const Case& c) { return "得" + doNumber(c.r.money, 2, "两") + "，放" + c.heroName() + "归去"; },
     nullptr,
     [](const Case& c) {
         pay(*c.they, *c.we, c.r.money);
         sendHome(*c.hero, c.r.city);
         return granted;
     },
     dismissed},
    {request::AllyFreesCaptive, Asker::Friend, captiveGoesHome,
     [](const Case& c) { return friends(c, "恳求释放" + c.heroName() + "。"); },
     [](const Case&) { return std::string("双方友好度+20，各地名士来访"); }, nullptr,
     [](const Case& c) {
         befriend(*c.we, *c.they, 20);
         for (City* place : c.we->getCityList()) place->EventID = state::FamousGuest, place->dealData();
         sendHome(*c.hero, c.r.city);
         return granted;
     },
     dismissed},
    {request::TreasureForExecution, Asker::Friend, bought,
     [](const Case& c) {
         return friends(c, "恳求处斩" + c.heroName() + "并献上宝物“" + c.item->Name + "”。");
     },
     nullptr, nullptr,
     [](const Case& c) {
         hand(*c.item, *c.we);
         c.hero->bePutToDeath(c.we->InfluenceID);
         return assent;
     },
     dismissed},
    {request::MeetAlly, Asker::Anybody, introduced,
     [](const Case& c) {
         return "陛下，友方" + c.third->InfluenceName + "的使者来访，引荐其同盟方" + c.theirName() +
                "与我方结盟，是否执行？";
     },
     allied, nullptr, [](const Case& c) { return ally(*c.we, *c.they, 36), assent; }, dismissed},
    {request::DismissOfficial, Asker::Overlord, official,
     [](const Case& c) { return overlord(c, "撤销我方" + c.heroName() + "的官职"); },
     [](const Case& c) {
         return c.hero->Credit > 100 ? "其功绩由" + std::to_string(c.hero->Credit) + "降为100" : "";
     },
     defies,
     [](const Case& c) {
         c.hero->clearOffical();
         c.hero->Credit = std::min(c.hero->Credit, 100);
         c.hero->ArmyCount = c.hero->getArmyCount();
         c.hero->dealData();
         return assent;
     },
     defied},
    {request::BanishGovernor, Asker::Overlord, governor,
     [](const Case& c) { return overlord(c, "放逐我方" + c.city->Name + "的太守" + c.heroName()); },
     [](const Case& c) {
         const std::string army = c.hero->fateOfArmy();
         return "他90天后方能归来" + (army.empty() ? "" : "，" + army);
     },
     defies,
     [](const Case& c) {
         c.city->removeLeader();
         c.hero->removeArmyLeader();
         c.hero->Position.clear();
         c.hero->dealData();
         file(Exile{c.r.hero, c.r.city}, 90);
         return assent;
     },
     defied},
    {request::LordFreesCaptive, Asker::Overlord, captiveGoesHome,
     [](const Case& c) { return overlord(c, "释放" + c.heroName()); }, nullptr, defies,
     [](const Case& c) { return sendHome(*c.hero, c.r.city), assent; }, defied},
    {request::LordWantsExecution, Asker::Overlord, captive,
     [](const Case& c) { return overlord(c, "处决" + c.heroName()); }, nullptr, defies,
     [](const Case& c) { return c.hero->bePutToDeath(c.we->InfluenceID), assent; }, defied},
    {request::ReduceGarrison, Asker::Overlord, garrison,
     [](const Case& c) { return overlord(c, "裁撤" + c.city->Name + "的驻军和兵役"); },
     [](const Case& c) {
         return "驻军只留" + std::to_string(std::min(3000, c.city->ArmyCount)) + "人，其余解甲归田";
     },
     defies,
     [](const Case& c) {
         const int kept = std::min(3000, c.city->ArmyCount);
         c.city->People += c.city->ArmyCount - kept + c.city->NormalSoldier;
         c.city->ArmyCount = kept, c.city->NormalSoldier = 0;
         c.city->dealData();
         return assent;
     },
     defied},
    {request::PayTribute, Asker::Overlord, power,
     [](const Case& c) {
         return overlord(c, "30天内进贡军饷" + std::to_string(c.r.money) + "两，军粮" +
                                std::to_string(c.r.food) + "石");
     },
     nullptr, defies,
     [](const Case& c) {
         file(TributeDemand{c.r.influence, c.r.money, c.r.food}, 30);
         return silence;
     },
     defied},
    {request::AllianceWithGold, Asker::Anybody, stranger,
     [](const Case& c) {
         return envoy(c, "提出结盟两年，附送黄金" + std::to_string(c.r.money) + "两，是否执行？");
     },
     nullptr, angers,
     [](const Case& c) {
         ally(*c.we, *c.they, 72);
         pay(*c.they, *c.we, c.r.money);
         return assent;
     },
     [](const Case& c) { return spurned(c, notice::WholeCountryComes, "同盟"); }},
    {request::TheySubmit, Asker::Anybody, stranger,
     [](const Case& c) { return envoy(c, "提出成为我方的附属国，是否执行？"); },
     [](const Case&) { return std::string("对方每季进贡，但日后") + mayChangeLord; }, angers,
     [](const Case& c) { return c.they->setAttached(*c.we), assent; },
     [](const Case& c) { return spurned(c, notice::LastStand, "归附"); }},
    {request::CampaignWithAid, Asker::Anybody, campaign,
     [](const Case& c) { return envoy(c, "请求我方攻打" + c.target->Name + "，是否执行？"); }, aid, nullptr,
     takeAid, rebuffed},
    {request::CampaignForPlace, Asker::Anybody, campaign,
     [](const Case& c) {
         return envoy(c, "请求我方90天内攻打" + c.target->Name + "，并要求攻陷后无条件赠送，是否执行？");
     },
     [](const Case& c) {
         return "期满时其地归对方，则付给我方约" +
                doNumber(CampaignForMoney::reward(*c.target, *c.they), 2, "两");
     },
     nullptr,
     [](const Case& c) {
         return file(CampaignForMoney{c.r.influence, c.r.nearcity, c.r.target, c.r.city}, 90), assent;
     },
     rebuffed},
    {request::SubmitOrFight, Asker::Anybody, stranger,
     [](const Case& c) { return envoy(c, "要求我方无条件臣服（臣服作为其附庸，向其纳贡纳粮），是否执行？"); },
     following, angers, [](const Case& c) { return c.we->setAttached(*c.they), assent; },
     [](const Case& c) { return spurned(c, notice::WholeCountryComes, "归顺"); }},
    {request::HandOverVassal, Asker::Anybody, vassal,
     [](const Case& c) { return envoy(c, "要求我方把附属国" + c.third->InfluenceName + "奉上，是否执行？"); },
     [](const Case& c) { return titleOf(*c.we, rewardFor(*c.we, *c.third)); },
     [](const Case& c) { return insult(c) ? "须赔付" + doNumber(insult(c), 2, "两") : ""; },
     [](const Case& c) {
         const Reply reply = reward(*c.we, rewardFor(*c.we, *c.third));
         c.third->removeAttached(*c.we);
         const City* seat = shelterFor(*c.they, Guest::Ruler);
         c.third->setSurrender(*c.they, seat ? seat->CityID : CityId());
         return reply;
     },
     [](const Case& c) {
         const int paid = insult(c);
         c.we->setMoney(-paid);
         bookMoney(*c.we, "tribute", paid);
         return rebuff;
     }},
    {request::SubmitToEmperor, Asker::Anybody, stranger,
     [](const Case& c) { return envoy(c, "要求我方归顺，成为其附属国，是否执行？"); },
     [](const Case& c) {
         std::string all = titleOf(*c.we, rewardFor(*c.we, *c.we));
         const std::string war = following(c);
         return all + (all.empty() || war.empty() ? "" : "，") + war;
     },
     inForce,
     [](const Case& c) {
         const Reply reply = reward(*c.we, rewardFor(*c.we, *c.we));
         c.we->setAttached(*c.they);
         return reply;
     },
     [](const Case& c) { return marchOnUs(c, notice::LastStand, "归顺"), rebuff; }},
    {request::MarrySon, Asker::Anybody, marriage,
     [](const Case& c) {
         return "陛下，" + c.father->getFullName() + "的小女初成，亭亭玉立，知书达理，仰慕公子" +
                c.heroName() + "多时，不知能否高攀，与陛下结为亲家？";
     },
     nullptr, nullptr, marry,
     [](const Case&) {
         return Reply{"吾家犬儿生性顽劣，才疏学浅，实在不可断送汝家小女的前程啊！", "", ""};
     }},
    {request::MarryRuler, Asker::Anybody, marriage,
     [](const Case& c) {
         return "陛下，" + c.father->getFullName() +
                "的小女初成，端庄大方，知书达理，仰慕陛下多时，不知能否高攀？";
     },
     nullptr, nullptr, marry,
     [](const Case& c) {
         return Reply{c.hero->getHeroAge() > 40 ? "今年事已高，精力不足，岂能耽误汝家小女呢？"
                                                : "今大业未成，壮志未酬，岂能受缚于儿女之情？",
                      "", ""};
     }},
    {request::PleaForPrisoner, Asker::Anybody, plea, [](const Case& c) { return c.r.content; },
     [](const Case& c) -> std::string {
         if (c.r.closeness <= 6) return "";
         return (c.r.closeness > 8 ? c.heroName() + "代其入狱，" : "") + "家产" +
                doNumber(c.hero->getAllProperty2Influence(c.we->InfluenceID), 2, "两") + "充公";
     },
     nullptr, spare, dismissed},
    {request::Alliance, Asker::Anybody, stranger,
     [](const Case& c) { return envoy(c, "希望我方结盟，是否执行？"); }, allied, nullptr,
     [](const Case& c) { return ally(*c.we, *c.they, 36), assent; }, dismissed},
    {request::TheySurrender, Asker::Anybody, power,
     [](const Case& c) { return envoy(c, "希望归顺我方，是否执行？"); },
     [](const Case& c) { return "其" + std::to_string(c.they->getCityList().size()) + "处据点归我方所有"; },
     nullptr,
     [](const Case& c) {
         const City* seat = shelterFor(*c.we, Guest::Ruler);
         c.they->setSurrender(*c.we, seat ? seat->CityID : CityId());
         return assent;
     },
     dismissed},
    {request::ForeignTribute, Asker::Anybody, power, [](const Case& c) { return c.r.content; }, nullptr,
     nullptr,
     [](const Case& c) {
         befriend(*c.we, *c.they, c.r.friendly);
         bookMoney(*c.we, "scottare", pay(*c.they, *c.we, c.r.money));
         return assent;
     },
     dismissed},
};

/// Null for a request that nobody makes, or that no longer holds.
const Kind* kindOf(const Case& c) {
    auto kind =
        std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind& k) { return k.type == c.r.type; });
    return kind != std::end(kinds) && c.we && c.we->isShow > 0 && kind->holds(c) && isStill(kind->asker, c)
               ? kind
               : nullptr;
}

/// Where his gifts lie. The player holds dozens of captives, and is asked about one by name.
std::string talentsOf(const Hero& captive) {
    std::array abilities{std::pair(captive.Control, "统帅"), std::pair(captive.Power, "武艺"),
                         std::pair(captive.Intelligence, "智谋"), std::pair(captive.Knowledge, "学识")};
    std::ranges::stable_sort(abilities, std::greater(), [](auto& one) { return one.first; });
    return captive.getFullName() + abilities[0].second + std::to_string(abilities[0].first) + "、" +
           abilities[1].second + std::to_string(abilities[1].first);
}

/// Whoever has heard a no doesn't come with the same wish for a year, unless a life hangs on it.
struct RefusedWish {
    static constexpr auto kind = "R151";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    std::string wish;
    void describe(auto& form) { form.object(wish); }
    void onLastDay() {}
    static std::string of(const Request& r) {
        std::string all = std::to_string(r.type);
        for (const std::string& part : {r.influence.text(), r.friendInfluence.text(), r.hero.text(),
                                        r.father.text(), r.prisoner.text(), r.target.text()})
            all += ' ' + part;
        return all;
    }
};

} // namespace

std::string questionOf(const Request& request) {
    const Case now{request};
    const Kind* kind = kindOf(now);
    if (!kind || !runningOf(styleOf<RefusedWish>(), RefusedWish::of(request)).empty()) return "";
    std::vector<std::string> known;
    if (isOurCaptive(now.hero)) known.push_back(talentsOf(*now.hero));
    if (const std::string yes = kind->yes ? kind->yes(now) : ""; !yes.empty())
        known.push_back("应允则" + yes);
    if (const std::string no = kind->no ? kind->no(now) : ""; !no.empty()) known.push_back("拒绝则" + no);
    return kind->question(now) + (known.empty() ? "" : "（" + join(known, "；") + "）");
}
const Hero* speakerOf(const Request& request) {
    return request.type == request::PleaForPrisoner ? getHero(request.hero) : nullptr;
}
Reply acceptRequest(const Request& request) {
    const Case now{request};
    const Kind* kind = kindOf(now);
    return kind ? kind->accept(now) : silence;
}
Reply refuseRequest(const Request& request) {
    const Case now{request};
    const Kind* kind = kindOf(now);
    if (!kind) return silence;
    if (request.type != request::PleaForPrisoner) file(RefusedWish{RefusedWish::of(request)}, 360);
    return kind->refuse(now);
}
template <> const bool runs<RefusedWish> = enterKind<RefusedWish>();
