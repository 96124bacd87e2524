#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Execution.h"
#include "model/court/Meeting.h"
#include "model/court/Proposal.h"
#include "model/diplomacy/AllianceOrder.h"
#include "model/diplomacy/GiftOrder.h"
#include "model/diplomacy/JointAttackOrder.h"
#include "model/diplomacy/MarriageOrder.h"
#include "model/diplomacy/Petition.h"
#include "model/diplomacy/SubmissionOrder.h"
#include "model/diplomacy/ThreatOrder.h"
#include "model/events/Requests.h"
#include "model/family/ImperialAudience.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Throne.h"
#include "model/orders/Price.h"
#include "model/orders/TreasureOrder.h"
#include "model/world/Books.h"
#include "model/world/World.h"
#include <gtest/gtest.h>
#include <map>

namespace {

/// All that a ruler can lose, by the price that has to name it.
class Holdings {
  public:
    explicit Holdings(const Influence& power) {
        const InfluenceId id = power.InfluenceID;
        for (const Influence* other : story().getInfluenceList_Other(id)) {
            if (power.isEnemyWithInfluence(other->InfluenceID)) wars.insert(other->InfluenceName);
            if (power.isLeagueWithInfluence(other->InfluenceID))
                all[Price::Friend].insert(other->InfluenceName);
            if (power.isAttachedWithInfluence2(other->InfluenceID)) lords.insert(other->InfluenceName);
        }
        for (const Hero& one : story().tHero) {
            const City* place = one.getPosition();
            if (one.HealthyID == health::Dead || !one.isShow) continue;
            if (one.IdentityID == identity::Captive && place && place->InfluenceID == id &&
                one.InfluenceID != id)
                all[Price::Captive].insert(one.getFullName());
            if (one.InfluenceID == id && isOfficial(one.IdentityID))
                all[Price::Official].insert(one.getFullName());
        }
        for (const City* place : power.getCityList()) all[Price::Place].insert(place->Name);
        for (const Item* treasure : power.getItemList()) all[Price::Treasure].insert(treasure->Name);
        for (const Army* army : power.getArmyList()) all[Price::Army].insert(army->Name);
        for (const Action* order : story().getActionList())
            if (isOfPlayer(*order)) orders.insert(order->ActionID.text());
        money = power.Money, food = power.Food;
    }
    /// What has gone since, or has come upon him, and stands neither in the prices nor in these words.
    std::vector<std::string> lostUnnamed(const Prices& prices, const std::string& words = "") const {
        std::vector<std::string> missing;
        const Influence* power = getInfluence(GlobalConstant::InfluenceID);
        const Holdings now(*power);
        auto name = [&](std::initializer_list<Price::Kind> kinds, const std::string& lost) {
            for (const Price& price : prices)
                for (const std::string& named : price.names)
                    if (std::ranges::count(kinds, price.kind) && named.find(lost) != named.npos) return;
            if (words.find(lost) == words.npos)
                missing.push_back(std::to_string(*kinds.begin()) + " " + lost);
        };
        for (auto& [kind, had] : all)
            for (auto& one : had)
                if (!now.has(kind, one))
                    name(kind == Price::Friend ? std::initializer_list{kind, Price::War}
                                               : std::initializer_list{kind},
                         one);
        for (auto& one : now.wars)
            if (!wars.contains(one)) name({Price::War}, one);
        for (auto& one : now.lords)
            if (!lords.contains(one)) name({Price::Treaty}, one);
        for (auto& one : wars) // he can't be attacked any more
            if (now.has(Price::Friend, one)) name({Price::Treaty}, one);
        for (auto& one : orders)
            if (!now.orders.contains(one)) missing.push_back("order " + one);
        const bool paid = std::ranges::count(prices, Price::Money, &Price::kind);
        if ((now.money < money || now.food < food) && !paid && words.find("两") == words.npos &&
            words.find("款") == words.npos)
            missing.push_back("money");
        return missing;
    }

  private:
    bool has(Price::Kind kind, const std::string& name) const {
        auto found = all.find(kind);
        return found != all.end() && found->second.contains(name);
    }
    std::map<Price::Kind, std::set<std::string>> all;
    std::set<std::string> wars, lords, orders;
    int money, food;
};
const std::vector<std::string> nothing;

/// C1 is the player's. C2 fights him and has people in his prison, C3 is his ally, C4 his vassal, C5 a
/// stranger of other blood, C6 neutral.
struct Realm {
    RunningGame game;
    Influence &we = *getInfluence(InfluenceId("C1")), &enemy = power(2), &ally = power(3), &vassal = power(4),
              &stranger = power(5), &neutral = power(6);
    Hero& ruler = *we.Leader();
    City& seat = *ruler.getPosition();

    explicit Realm(unsigned seed = 5) {
        setRandomSeed(seed);
        GlobalConstant::InfluenceID = we.InfluenceID;
        for (Influence* one : story().getInfluenceList())
            one->CultureID = one == &stranger ? culture::Nomad : culture::Han, one->dealData();
        int number = 0;
        for (Hero& one : story().tHero)
            one.FamilyName = "欧", one.Name = "阳" + std::to_string(1000 + number++);
        we.Money = we.Food = 50'000'000;
        we.StyleID = RankId("S8"), we.dealData();
        we.setInfluenceEnemy(enemy.InfluenceID);
        ::ally(we, ally, 180);
        vassal.setAttached(we);
        int captives = 0;
        for (Hero* one : enemy.getOffical())
            if (one->IdentityID == identity::Official && captives++ < 6)
                one->setSlave(), one->Position = seat.CityID, one->dealData();
        ruler.BirthRound = story().nGameRounds - 50 * 36, ruler.Friendly = 300, ruler.dealData();
    }
    static Influence& power(int number) { return *getInfluence(InfluenceId("C" + std::to_string(number))); }
    Hero& person(const char* sex, int age, IdentityId identity, const City& place) {
        Hero draft;
        draft.FamilyName = "司马", draft.Name = sex + std::to_string(story().tHero.size()), draft.Sex = sex;
        draft.BirthRound = story().nGameRounds - age * 36, draft.DeathRound = story().nGameRounds + 40 * 36;
        draft.Control = draft.Power = draft.Intelligence = draft.Knowledge = 50;
        draft.AmbitionID = ambition::None, draft.PersonalityID = personality::Timid,
        draft.QualityID = quality::Loyal;
        draft.HealthyID = health::Adult, draft.isShow = 1, draft.Honor = 80, draft.ArmyCount = 10000;
        draft.Friendly = 300, draft.IdentityID = identity, draft.Position = place.CityID;
        if (identity != identity::PastEmperor && identity != identity::Free)
            draft.InfluenceID = we.InfluenceID;
        Hero& filed = *story().addHero(draft);
        filed.dealData();
        return filed;
    }
    /// He has nobody who could take over, so it ends with his leaving.
    void lead(const Hero& one) {
        Army draft = seat.makeArmyToFight();
        draft.Name = one.Name + "军", draft.LeaderID = one.HeroID, draft.ArmyCount[0] = 3000;
        story().addArmy(draft);
    }
    Item& seal() {
        Item draft;
        draft.ItemID = ItemId("I104"), draft.Name = "玉玺", draft.InfluenceID = we.InfluenceID;
        draft.isShow = 1, draft.StyleID = ItemStyleId("S5");
        Item& filed = story().tItem.add(draft.ItemID, std::make_unique<Item>(draft));
        story().changed(filed);
        return filed;
    }
};

} // namespace

TEST(Prices, anEmperorsFavoursNameWhatTheyCost) {
    using A = ImperialAudience;
    for (int favour = A::Greeting; favour <= A::Depose; ++favour)
        for (int fame : {500, 2500, 3500, 4500}) {
            if (fame > 500 && favour != A::Depose) continue;
            SCOPED_TRACE(std::string(A::captions[favour]) + " " + std::to_string(fame));
            Realm r;
            r.person("男", 25, identity::PastEmperor, r.seat);
            Hero& daughter = r.person("女", 19, identity::Official, r.seat);
            daughter.ParentID = r.ruler.HeroID, r.lead(daughter);
            if (fame > 500) {
                r.seal(), r.we.Famous = fame;
                r.seat.LookID = look::HarbourCity, r.seat.LevelID = level::Capital, r.seat.dealData();
            }
            A audience{r.seat.CityID};
            audience.power = favour == A::DeclareWar ? r.neutral.InfluenceID : r.enemy.InfluenceID;
            if (favour == A::Restore)
                for (Army* army : story().getCityFightArmyList(r.seat.CityID)) army->setArmyDismiss();
            const auto people = audience.people(A::Favour(favour));
            const auto places = audience.places(A::Favour(favour));
            if (!people.empty()) audience.person = people.front()->HeroID;
            if (!places.empty()) audience.place = places.front()->CityID;
            if (!audience.refusal(A::Favour(favour)).empty() && favour != A::Depose) continue;
            const Prices prices = audience.prices(A::Favour(favour));
            const Holdings before(r.we);
            EXPECT_EQ(before.lostUnnamed({}), nothing) << "asking is free";
            const std::string report = audience.conclude(A::Favour(favour));
            EXPECT_EQ(before.lostUnnamed(prices), nothing) << report << "\n" << listed(prices);
        }
}

/// For every answer that an envoy may get: what is asked before it costs anything.
TEST(Prices, anEnvoysMattersNameWhatTheyCost) {
    std::set<std::string> heard;
    for (int matter = Petition::Captives; matter <= Petition::Throne; ++matter)
        for (const char* ambition : {"A1", "A2", "A3", "A4", "A5"})
            for (int fame : {0, 900, 10000, 22500, 100'000'000}) {
                Realm r;
                Influence& host = matter == Petition::Captives  ? r.enemy
                                  : matter == Petition::Parting ? r.ally
                                                                : r.neutral;
                SCOPED_TRACE(std::string(Petition::captions[matter]) + ambition + std::to_string(fame));
                if (matter == Petition::Throne) r.seal(), r.we.setAttached(r.stranger);
                Hero& lord = *host.Leader();
                lord.AmbitionID = AmbitionId(ambition), host.Famous = fame;
                Hero& envoy = r.person("男", 40, identity::Official, r.seat);
                Hero& lost = r.person("男", 30, identity::Official, r.seat);
                if (matter == Petition::Captives)
                    lost.setSlave(), lost.Position = lord.Position, lost.dealData();
                const Petition petition{envoy.HeroID, host.InfluenceID, lord.Position};
                const Holdings before(r.we);
                const Verdict verdict = petition.verdict(Petition::Matter(matter));
                EXPECT_EQ(before.lostUnnamed({}), nothing) << "his answer is free";
                if (!verdict.agreed) continue;
                verdict.agreed();
                // For the worst of them no yes is needed: they keep the envoy, or kill somebody.
                const bool forced = verdict.words.find("双方不共戴天") != std::string::npos;
                if (!forced) {
                    EXPECT_EQ(before.lostUnnamed(verdict.prices), nothing) << verdict.words;
                }
                heard.insert(verdict.words.substr(0, 30));
            }
    EXPECT_GT(heard.size(), 12u);
}

TEST(Prices, whoFollowsAnotherKnowsWhomHeFights) {
    for (bool foreign : {false, true}) {
        Realm r;
        r.we.setAttached(r.neutral);
        Influence& lord = foreign ? r.stranger : r.ally;
        lord.StyleID = RankId("S3"), lord.dealData();
        SubmissionOrder order = SubmissionOrder::proposal(r.seat);
        order.target = lord.InfluenceID;
        ASSERT_EQ(order.refusal(), "");
        const Prices prices = order.prices();
        const std::string asked = order.forecast();
        EXPECT_NE(asked.find("与现宗主" + r.neutral.InfluenceName + "开战"), std::string::npos) << asked;
        EXPECT_NE(asked.find("下次约"), std::string::npos) << asked;
        const Holdings before(r.we);
        ASSERT_TRUE(order.carryOut().done);
        EXPECT_EQ(before.lostUnnamed(prices), nothing) << asked;
        EXPECT_EQ(r.we.isEnemyWithInfluence(r.ally.InfluenceID), foreign);
    }
}

/// Whom they visit and what they bring he has chosen himself. Whatever else it takes the form foretells.
template <class Order> static void sendEnvoy(const char* foretold) {
    SCOPED_TRACE(foretold);
    Realm r;
    r.we.StyleID = RankId("S3"), r.we.Famous = 90000, r.we.dealData();
    r.seat.NearCity = IdList<CityKind>(r.neutral.getCityList().front()->CityID.text()), r.seat.dealData();
    Order order = Order::proposal(r.seat);
    if (const std::string why = order.refusal(); !why.empty()) FAIL() << why;
    std::string told = order.forecast();
    if constexpr (requires { order.outlook(); }) told += order.outlook();
    EXPECT_NE(told.find(foretold), std::string::npos) << told;
    const Holdings before(r.we);
    if constexpr (requires { order.money; }) r.we.Money += order.money;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(before.lostUnnamed({}, told), nothing) << told;
}
TEST(Prices, envoysTakeWhatTheirFormForetells) {
    sendEnvoy<AllianceOrder>("同盟的成功率很高");
    sendEnvoy<GiftOrder>("预计友好度+");
    sendEnvoy<JointAttackOrder>("开战");
    sendEnvoy<ThreatOrder>("兼并");
}

/// Whatever is asked of him: who and what a yes or a no takes stands in the question.
TEST(Prices, aRequestSaysWhatBothAnswersCost) {
    int asked = 0;
    for (int type = request::Ransom; type <= request::ForeignTribute; ++type)
        for (bool yes : {true, false}) {
            SCOPED_TRACE(std::to_string(type) + (yes ? " yes" : " no"));
            Realm r;
            const bool ofLord = type >= request::DismissOfficial && type <= request::PayTribute;
            const bool ofFriend = type == request::AllyFreesCaptive || type == request::TreasureForExecution;
            const bool ofCaptives = type <= request::TreasureForExecution ||
                                    type == request::LordFreesCaptive || type == request::LordWantsExecution;
            Influence& they = ofLord                    ? r.stranger
                              : ofFriend                ? r.ally
                              : type == request::Ransom ? r.enemy
                                                        : r.neutral;
            if (ofLord) r.we.setAttached(r.stranger);
            they.Money = 50'000'000;
            Hero& captive = *r.we.getAllPrisoner().front();
            Hero& governor = r.person("男", 40, identity::Official, r.seat);
            r.seat.setLeader(governor.HeroID);
            governor.OfficalID = OfficeId("O1");
            r.lead(governor);
            Hero& friendly = r.person("男", 40, identity::Official, r.seat);
            Request one{.type = type};
            one.influence = they.InfluenceID;
            one.friendInfluence =
                type == request::HandOverVassal ? r.vassal.InfluenceID : r.stranger.InfluenceID;
            one.hero = ofCaptives                         ? captive.HeroID
                       : type == request::PleaForPrisoner ? friendly.HeroID
                                                          : governor.HeroID;
            one.prisoner = captive.HeroID, one.father = friendly.HeroID, one.closeness = 9;
            const Holdings before(r.we); // without the sentence whose end is asked for
            if (type == request::PleaForPrisoner) file(Execution{captive.HeroID, governor.HeroID}, 20);
            one.city = ofCaptives ? they.getCityList().front()->CityID : r.seat.CityID;
            one.nearcity = they.getCityList().front()->CityID;
            one.target = r.enemy.getCityList().front()->CityID;
            for (const Item& item : story().tItem)
                if (item.InfluenceID != r.we.InfluenceID) one.item = item.ItemID;
            one.money = one.food = 100;
            one.content = "请陛下开恩，放过" + captive.getFullName() + "。";
            for (City* place : they.getCityList()) place->NormalSoldier = 200'000; // he could come in force
            const std::int64_t men = everybody();
            const std::string question = questionOf(one);
            EXPECT_EQ(everybody(), men) << "asking costs nobody";
            if (question.empty()) continue;
            ++asked;
            yes ? acceptRequest(one) : refuseRequest(one);
            EXPECT_EQ(before.lostUnnamed({}, question), nothing) << question;
        }
    EXPECT_GT(asked, 40);
}

TEST(Prices, theCourtNamesWhomAYesRuins) {
    for (int type = 9; type <= 20; ++type)
        for (bool yes : {true, false}) {
            SCOPED_TRACE(std::to_string(type) + (yes ? " yes" : " no"));
            Realm r;
            Hero &speaker = r.person("男", 40, identity::Official, r.seat),
                 &other = r.person("男", 40, identity::Official, r.seat),
                 &clerk = r.person("男", 40, identity::Official, r.seat);
            clerk.CultureID = culture::India, clerk.dealData();
            r.lead(speaker), r.lead(other);
            ASSERT_TRUE(Meeting::begin(r.seat.CityID, {speaker.HeroID, other.HeroID, clerk.HeroID}).done);
            Proposal proposal{type, speaker.HeroID};
            if (type == 10 || type == 12 || type == 16 || type == 20) proposal.accused = other.HeroID;
            if (type == 14 || type == 17 || type == 18) proposal.city = r.we.getCityList().back()->CityID;
            if (type == 14) proposal.name = "中阳仓";
            if (type == 13 || type == 15 || type == 19) continue; // feasts, goods and tools
            const Prices prices = yes          ? proposal.prices()
                                  : type == 20 ? pricesOfArrest(speaker) // as he is warned
                                               : Prices();
            const std::string words = proposal.words();
            const Holdings before(r.we);
            yes ? proposal.accept() : proposal.refuse();
            EXPECT_EQ(before.lostUnnamed(prices, type == 14 || type == 17 || type == 18 ? words : ""),
                      nothing)
                << words;
            EXPECT_TRUE(yes || words.find(listed(prices)) != std::string::npos) << words;
            EXPECT_EQ(speaker.IdentityID == identity::Captive, type == 20 && !yes);
            Meeting::end();
        }
}

TEST(Prices, theTreasuresOfAPrincessGoWithHer) {
    Realm r;
    Hero& bride = r.person("女", 20, identity::Official, r.seat);
    bride.ParentID = r.ruler.HeroID, bride.dealData();
    Item* book = nullptr;
    for (Item* one : story().getItemListWithoutHero(r.we.InfluenceID))
        if (!book && bride.addItem(*one).empty() && bride.getArmyCountByItems() >= 0) book = one;
    ASSERT_TRUE(book);
    MarriageOrder order = MarriageOrder::proposal(r.seat);
    order.target = r.neutral.InfluenceID, order.bride = bride.HeroID, r.lead(bride);
    order.money = 40'000'000;
    Hero& groom = *r.neutral.Leader();
    groom.Sex = "男", groom.BirthRound = story().nGameRounds - 30 * 36, groom.dealData();
    ASSERT_EQ(order.refusal(), "");
    const Holdings before(r.we);
    const Prices prices = order.prices();
    ASSERT_TRUE(order.carryOut().done);
    ASSERT_EQ(bride.InfluenceID, r.neutral.InfluenceID);
    EXPECT_EQ(before.lostUnnamed(prices, bride.getFullName() + "，两"), nothing);
    EXPECT_EQ(book->InfluenceID, r.neutral.InfluenceID);
}

TEST(Prices, whoLivesOnATreasureIsNamedBeforeItGoes) {
    Realm r;
    Hero& old = r.person("男", 70, identity::Official, r.seat);
    Item& elixir = r.seal();
    elixir.Round = 144;
    old.DeathRound = story().nGameRounds + 20;
    old.dealData();
    ASSERT_EQ(old.addItem(elixir), "");
    EXPECT_EQ(old.DeathRound, story().nGameRounds + 164);
    EXPECT_EQ(listed(TreasureOrder{elixir.ItemID, old.HeroID}.prices()), "");
    EXPECT_NE(listed(TreasureOrder{elixir.ItemID, {}}.prices()).find(old.getFullName()), std::string::npos);
    old.DeathRound += 100;
    EXPECT_EQ(listed(TreasureOrder{elixir.ItemID, {}}.prices()), "");
}
