#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/diplomacy/Agreements.h"
#include "model/diplomacy/Missions.h"
#include "model/diplomacy/Petition.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Bonds.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Soundness.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

namespace {

/// An envoy of C1 before the ruler of C2, who holds two of our officials if `capture` was called.
struct Hearing {
    RunningGame game;
    Influence &we = *getInfluence(InfluenceId("C1")), &they = *getInfluence(InfluenceId("C2"));
    Hero& host = *they.Leader();
    City& court = *host.getPosition();
    Hero* envoy = nullptr;
    std::vector<Hero*> captives;

    Hearing() {
        GlobalConstant::InfluenceID = we.InfluenceID;
        setRandomSeed(7);
        for (Hero* one : we.getOffical())
            if (one->IdentityID == identity::Official && !one->isArmyJob() && !one->isCityLeader() &&
                one->getPosition())
                (envoy ? captives.emplace_back() : envoy) = one;
        captives.resize(2);
        we.Money = they.Money = 50'000'000, we.Food = they.Food = 50'000'000;
        envoy->ShuiKe = 0, envoy->Friendly = host.Friendly;
        host.AmbitionID = ambition::None;
    }
    void capture() {
        for (Hero* one : captives) one->setSlave(), one->Position = court.CityID, one->dealData();
    }
    /// All else is level, so that only his renown counts.
    void makeHarsh(int harshness) {
        we.setInfluenceFriendly(they, 0);
        we.Famous = 0;
        envoy->Control -= envoy->getHeroTotal() % 4;
        const int fame = harshness + envoy->getHeroTotal() / 4;
        they.Famous = fame * fame;
    }
    Petition petition() const { return {envoy->HeroID, they.InfluenceID, court.CityID}; }
    long long wealth() const { return 1LL * we.Money + they.Money + we.Food + they.Food; }
    bool inPrison(const Hero& one) const { return one.IdentityID == identity::Captive; }
};

} // namespace

TEST(Audience, isGivenToARulerToo) {
    Hearing h;
    EXPECT_EQ(missedAudience(h.we.LeaderID, h.they.InfluenceID), "");
    h.capture();
    EXPECT_NE(missedAudience(h.captives[0]->HeroID, h.they.InfluenceID), "") << "who is in prison can't ask";
}

TEST(Audience, theHarsherTheRulerTheDearerAreCaptives) {
    struct Case {
        int harshness;
        bool captives;
        const char* words;
        int inPrison, dead, soldTo; ///< of our people afterwards, and places that have gone
        bool price = false;
    };
    for (const Case& c :
         {Case{250, true, "斩立决", 1, 1, 0}, Case{250, false, "斩立决", 0, 1, 0},
          Case{200, true, "一并囚禁", 3, 0, 0}, Case{160, true, "一人换一人", 2, 0, 0, true},
          Case{150, true, "拿出“", 0, 0, 1, true}, Case{60, true, "给我解散", 0, 0, 0, true},
          Case{30, true, "赎金", 0, 0, 0, true}, Case{10, true, "必须结盟一年", 0, 0, 0, true},
          Case{0, true, "立马放人", 0, 0, 0}, Case{30, false, "没人员被吾收监", 0, 0, 0}}) {
        SCOPED_TRACE(std::to_string(c.harshness) + (c.captives ? "" : ", no captives"));
        Hearing h;
        if (c.captives) h.capture();
        h.makeHarsh(c.harshness);
        const long long wealth = h.wealth();
        const int places = h.we.getAllCityCount(), armies = int(h.we.getArmyList().size());
        const auto faults = findFaults();
        const Verdict verdict = h.petition().verdict(Petition::Captives);
        EXPECT_NE(verdict.words.find(c.words), std::string::npos) << verdict.words;
        EXPECT_EQ(!verdict.prices.empty(), c.price);
        EXPECT_EQ(h.inPrison(*h.captives[0]), c.captives) << "nothing has happened yet";
        const auto answers = verdict.agreed();

        int inPrison = 0, dead = 0;
        for (const Hero* one : {h.envoy, h.captives[0], h.captives[1]}) {
            inPrison += h.inPrison(*one) && one->HealthyID != health::Dead;
            dead += one->HealthyID == health::Dead;
        }
        EXPECT_EQ(inPrison, c.inPrison);
        EXPECT_EQ(dead, c.dead);
        EXPECT_EQ(h.we.getAllCityCount(), places - c.soldTo);
        EXPECT_EQ(int(h.we.getArmyList().size()) < armies, c.harshness == 60);
        EXPECT_EQ(h.wealth(), wealth) << "what one pays the other gets";
        EXPECT_EQ(h.we.isLeagueWithInfluence(h.they.InfluenceID), c.harshness == 10);
        EXPECT_EQ(findFaults(), faults);
    }
}

TEST(Audience, nobodyIsAskedForHisLastPlace) {
    Hearing h;
    h.capture();
    h.makeHarsh(150);
    const CityId home = h.we.Leader()->Position;
    for (City* place : h.we.getCityList())
        if (place->CityID != home) place->InfluenceID.clear(), place->dealData();
    EXPECT_NE(h.petition().verdict(Petition::Captives).words.find("无可谈之事"), std::string::npos);
}

TEST(Audience, aLoanIsPaidBackWithInterest) {
    for (bool money : {true, false}) {
        Hearing h;
        h.we.UseFoodPerDay = money ? 1 : 10'000'000; // he asks for what he lacks
        h.we.setInfluenceFriendly(h.they, 60);
        ally(h.we, h.they, money ? 180 : 18);
        int Influence::*store = money ? &Influence::Money : &Influence::Food;
        const int had = h.we.*store;
        const long long wealth = h.wealth();
        EXPECT_EQ(h.petition().refusal(Petition::Loan), "");
        const Verdict verdict = h.petition().verdict(Petition::Loan);
        ASSERT_TRUE(verdict.agreed) << verdict.words;
        verdict.agreed();
        const int lent = h.we.*store - had;
        EXPECT_GT(lent, 0);
        EXPECT_EQ(h.wealth(), wealth);
        EXPECT_EQ(roundsLeft(*h.we.stance(h.they.InfluenceID)), money ? 180 : 36) << "the longer treaty";
        EXPECT_NE(h.petition().refusal(Petition::Loan), "") << "one at a time";

        const auto loans = running<LoanOfState>();
        ASSERT_EQ(loans.size(), 1u);
        LoanOfState loan = contentOf<LoanOfState>(*loans[0]);
        const int owed = (money ? loan.money : loan.food).value_or(0);
        EXPECT_EQ(owed, int(lent * (1 + 0.0002 * loans[0]->Days)));
        loan.onLastDay();
        EXPECT_EQ(h.we.*store, had + lent - owed);

        // Who can't pays with what else he has, at the lender's price of food.
        for (Action* one : running<LoanOfState>()) one->deleteAction();
        for (City* one : h.we.getCityList()) one->ArmyCount = 0; // nobody eats, so all grain can be spared
        for (Army* army : h.we.getArmyList()) army->removeArmy();
        h.we.Food = 1000, h.we.Money = 1000, h.they.FoodPrice = 2;
        LoanOfState{h.we.InfluenceID, h.they.InfluenceID, 3000, {}}.onLastDay();
        EXPECT_EQ(h.we.Food + h.we.Money, 0);
        EXPECT_TRUE(running<LoanOfState>().empty());
        EXPECT_TRUE(h.we.isLeagueWithInfluence(h.they.InfluenceID));
    }
    Hearing h;
    h.we.setInfluenceFriendly(h.they, 0);
    EXPECT_FALSE(h.petition().verdict(Petition::Loan).agreed) << "not to who dislikes us";
    h.we.setInfluenceFriendly(h.they, 100), h.we.UseFoodPerDay = 10'000'000;
    h.they.Food = int(h.they.getUseFood() * Influence::getLastDays2Year());
    EXPECT_FALSE(h.petition().verdict(Petition::Loan).agreed) << "his own men eat what he has";
    h.they.Food *= 2;
    EXPECT_TRUE(h.petition().verdict(Petition::Loan).agreed);
    h.we.setInfluenceEnemy(h.they.InfluenceID);
    EXPECT_NE(h.petition().refusal(Petition::Loan), "");
}

TEST(Audience, whoDoesntPayHasLostAFriend) {
    for (bool money : {true, false}) {
        Hearing h;
        Influence& third = *getInfluence(InfluenceId("C3"));
        ally(h.we, h.they, 36);
        h.we.setInfluenceFriendly(h.they, 80), h.we.setInfluenceFriendly(third, 49);
        h.we.Money = 100, h.we.Food = 100, h.they.FoodPrice = 1;
        LoanOfState loan{h.we.InfluenceID, h.they.InfluenceID, {}, {}};
        (money ? loan.money : loan.food) = 1200;
        loan.onLastDay();
        EXPECT_EQ(h.we.Money, 0);
        EXPECT_EQ(h.we.Food, 100) << "his men eat first";
        EXPECT_FALSE(h.we.isLeagueWithInfluence(h.they.InfluenceID));
        EXPECT_EQ(h.we.getLeagueFriendly(h.they.InfluenceID), 50);
        const auto rest = current<LoanOfState>(h.we.InfluenceID);
        ASSERT_TRUE(rest);
        EXPECT_EQ((money ? rest->money : rest->food).value_or(0), 1119) << "with the interest of a season";
        const Petition elsewhere{h.envoy->HeroID, third.InfluenceID, third.Leader()->Position};
        EXPECT_NE(elsewhere.refusal(Petition::Loan).find("拖欠"), std::string::npos);
        h.we.Money = h.we.Food = 1'000'000;
        for (Action* order : running<LoanOfState>()) order->Days = 1, order->doAction();
        EXPECT_EQ(h.we.Money + h.we.Food, 2'000'000 - 1119);
        EXPECT_EQ(elsewhere.refusal(Petition::Loan), "");
    }
}

TEST(Audience, nobodyBorrowsMoreThanHeEarns) {
    Hearing h;
    h.we.UseFoodPerDay = 1;
    const int had = h.we.Money;
    for (Influence* lender : story().getInfluenceList_Other(h.we.InfluenceID)) {
        lender->Money = 2'000'000'000, h.we.setInfluenceFriendly(*lender, 49);
        const Petition plea{h.envoy->HeroID, lender->InfluenceID, lender->Leader()->Position};
        if (!plea.refusal(Petition::Loan).empty()) continue;
        const Verdict verdict = plea.verdict(Petition::Loan);
        if (verdict.agreed) verdict.agreed();
        EXPECT_EQ(h.we.isLeagueWithInfluence(lender->InfluenceID), bool(verdict.agreed));
    }
    EXPECT_GT(h.we.Money, had);
    EXPECT_LE(h.we.Money - had, 6 * h.we.getInfluenceAddMoney());
}

/// A league of half a year against somebody with two places, and what has become of him.
TEST(Audience, aSmallEnemyIsBeatenOnlyWhenHeHasLostSomething) {
    enum Fate { Untouched, LostMen, Follows, Allied };
    for (Fate fate : {Untouched, LostMen, Follows, Allied}) {
        SCOPED_TRACE(fate);
        Hearing h;
        h.we.StyleID = Influence::getInfluenceLevelID(7);
        const Cities places = h.they.getCityList();
        for (std::size_t i = 2; i < places.size(); ++i) places[i]->InfluenceID.clear(), places[i]->dealData();
        const int men = h.they.getArmyCount(), credit = h.we.Leader()->Credit;
        Coalition war{h.they.InfluenceID, "", 2, fate == LostMen ? men * 3 : men};
        if (fate == Follows) h.they.setAttached(h.we);
        if (fate == Allied) ally(h.we, h.they, 36);
        war.onLastDay();
        EXPECT_EQ(h.we.level(), fate == Untouched ? 8 : 7);
        EXPECT_EQ(h.we.Leader()->Credit > credit, fate == LostMen || fate == Follows);
        EXPECT_EQ(h.they.isShow > 0 && !h.we.isAttachedWithInfluence(h.they.InfluenceID),
                  fate == Untouched || fate == Allied);
    }
}

/// Whoever submitted to him served nobody any more.
TEST(Audience, aFallenRulersWarIsOver) {
    Hearing h;
    const Cities places = h.they.getCityList();
    for (std::size_t i = 2; i < places.size(); ++i) places[i]->InfluenceID.clear(), places[i]->dealData();
    Coalition war{h.they.InfluenceID, "", 2, h.they.getArmyCount() * 3};
    h.we.setInfluenceTerminal();
    war.onLastDay();
    EXPECT_GT(h.they.isShow, 0);
    EXPECT_FALSE(h.they.isAttachedWithInfluence2(h.we.InfluenceID));
}

TEST(Audience, whoHasNoArmyGetsNobodyAndWhoIsPoorPaysWhatHeHas) {
    Hearing h;
    h.capture();
    h.makeHarsh(60);
    for (Army* army : h.we.getArmyList()) army->setArmyDismiss();
    const Verdict refusal = h.petition().verdict(Petition::Captives);
    EXPECT_NE(refusal.words.find("无可谈之事"), std::string::npos) << refusal.words;
    refusal.agreed();
    EXPECT_TRUE(h.inPrison(*h.captives[0]));

    h.makeHarsh(30);
    Influence& corps = *getInfluence(InfluenceId("C3"));
    corps.setCorps(h.we);
    h.we.Money = 100, corps.Money = 50;
    const Verdict verdict = h.petition().verdict(Petition::Captives);
    EXPECT_NE(verdict.words.find("赎金150两"), std::string::npos) << verdict.words;
    verdict.agreed();
    EXPECT_FALSE(h.inPrison(*h.captives[0]));
    EXPECT_EQ(h.we.Money + corps.Money, 0);
}

TEST(Audience, onlyAWarThatSucceedsBringsFame) {
    Hearing h;
    Hero& ruler = *h.we.Leader();
    ruler.Credit = 1'000'000;
    Coalition{h.they.InfluenceID, ""}.onLastDay();
    EXPECT_EQ(ruler.Credit, 1'000'000);
    const Cities places = h.they.getCityList(PlaceKind::SettledPlace);
    for (std::size_t i = 2; i < places.size(); ++i) places[i]->LookID = look::Mine, places[i]->dealData();
    ASSERT_GT(h.they.getAllCityCount(), 2);
    Coalition{h.they.InfluenceID, ""}.onLastDay();
    EXPECT_EQ(ruler.Credit, 1'001'800) << "and not more than calling it could";
}

TEST(Audience, anArmyForATreasure) {
    Hearing h;
    const auto treasures = story().getItemListWithoutHero(h.we.InfluenceID);
    ASSERT_GT(treasures.size(), 2u);
    const auto faults = findFaults();
    auto men = [&] { return h.we.getArmyCount() + h.they.getArmyCount(); };
    const int all = men(), ours = h.we.getArmyCount();
    const Verdict verdict = h.petition().verdict(Petition::Troops);
    ASSERT_FALSE(verdict.prices.empty()) << verdict.words;
    ConfigRow& header = story().config();
    header.ShowMask = 1;
    for (int tile = 0; tile < header.MapRows * header.MapColumns; ++tile)
        header.MaskArea += (tile ? "," : "") + std::to_string(tile);
    const auto answers = verdict.agreed();
    EXPECT_EQ(men(), all);
    EXPECT_GT(h.we.getArmyCount(), ours);
    EXPECT_EQ(story().getItemListWithoutHero(h.we.InfluenceID).size(), treasures.size() - 1);
    const auto led = story().getArmyJob2Leader(h.envoy->HeroID);
    ASSERT_EQ(led.size(), 1u);
    EXPECT_EQ(led[0]->InfluenceID, h.we.InfluenceID);
    EXPECT_FALSE(GlobalConstant::world->uncover(MapPoint{led[0]->ArmyX, led[0]->ArmyY}))
        << "no cloud hides what is ours";
    EXPECT_EQ(findFaults(), faults);

    // The seller's people let it go home, though he doesn't like us.
    Army& bought = *led[0];
    const auto leave = running<SafeConduct>(bought.ArmyID);
    ASSERT_EQ(leave.size(), 1u);
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_NE(answers.back().words.find(std::to_string(leave[0]->Days) + "天"), std::string::npos);
    const City& home = *h.we.getCapital();
    MarchOrder march = MarchOrder::proposal(bought);
    march.city = home.CityID, march.enemy.clear(), march.spot.reset();
    EXPECT_LT(march.way().days, leave[0]->Days);
    ASSERT_TRUE(march.carryOut().done) << march.refusal();
    Influence &corps = *getInfluence(InfluenceId("C3")), &vassal = *getInfluence(InfluenceId("C4")),
              &third = *getInfluence(InfluenceId("C5"));
    corps.setCorps(h.they), vassal.setAttached(h.they);
    Influence& friendly = *getInfluence(InfluenceId("C6"));
    ally(h.we, friendly, 36);
    bought.FriendAttacked = 1;
    for (Influence* one : {&h.they, &corps, &vassal, &third}) {
        SCOPED_TRACE(one->InfluenceID.text());
        h.we.setInfluenceEnemy(one->InfluenceID), h.we.setInfluenceFriendly(*one, 0);
        City& place = *one->getCityList().front();
        Army draft = place.makeArmyToFight();
        draft.LeaderID = place.getCityOffical().front()->HeroID, draft.ArmyCount[0] = 30000;
        draft.EnemyClosed = 2;
        Army& guard = *story().addArmy(draft);
        guard.AttackCity = friendly.getCityList().front()->CityID;
        bought.AttackCity = place.CityID; // which barred its way, and is theirs since today
        const bool strikes = one == &third;
        EXPECT_EQ(aimAt(guard, bought) != Aim::None, strikes);
        EXPECT_EQ(aimAt(bought, guard) != Aim::None, strikes) << "whomever he attacks";
        EXPECT_EQ(aimAt(bought, place) != Aim::None, strikes) << "and it strikes nobody itself";
        EXPECT_FALSE(aimAt(bought, place, false, {leave[0]->Days}) == Aim::None) << "once its time is over";
    }
    for (const City* place : h.they.getCityList())
        if (march.city = place->CityID; march.refusal().empty()) break;
    ASSERT_TRUE(march.carryOut().done) << march.refusal();
    march.city = home.CityID;
    ASSERT_TRUE(march.carryOut().done) << march.refusal();
    EXPECT_NE(aimAt(bought, h.court), Aim::None) << "it has turned on the seller";
}

TEST(Audience, whatBecomesOfTheEnvoysOwnArmyIsSaidFirst) {
    Hearing h;
    Army draft = h.we.getCapital()->makeArmyToFight();
    draft.LeaderID = h.envoy->HeroID, draft.ArmyCount[0] = 1000;
    const Army& own = *story().addArmy(draft);
    h.capture();
    h.makeHarsh(160);
    for (auto matter : {Petition::Troops, Petition::Captives}) {
        const std::string price = listed(h.petition().verdict(matter).prices);
        EXPECT_NE(price.find(own.Name + "1000人就此解散"), std::string::npos) << price;
    }
}

TEST(Audience, howAFriendTakesTheEndOfABond) {
    struct Case {
        AmbitionId ambition;
        int fame; ///< his, which makes him the stronger one
        const char* words;
        int friendly;
    };
    constexpr int great = 100'000'000;
    for (const Case& c :
         {Case{AmbitionId("A1"), great, "吾必倾国伐之", 0}, Case{AmbitionId("A2"), great, "必招天下围攻", 0},
          Case{AmbitionId("A3"), great, "使者请回，战场见", 0}, Case{AmbitionId("A4"), 0, "不动兵戈", 50},
          Case{AmbitionId("A5"), great, "稍以薄礼", 50}}) {
        SCOPED_TRACE(c.words);
        Hearing h;
        story().updateInfluenceLeague(h.we.getLeagueInfo(h.they.InfluenceID), 1, story().nGameRounds, 36);
        h.we.setInfluenceFriendly(h.they, 80);
        h.host.AmbitionID = c.ambition, h.they.Famous = c.fame;
        const long long wealth = h.wealth();
        const auto faults = findFaults();
        const Verdict verdict = h.petition().verdict(Petition::Parting);
        EXPECT_NE(verdict.words.find(c.words), std::string::npos) << verdict.words;
        verdict.agreed();
        EXPECT_FALSE(h.we.isLeagueWithInfluence(h.they.InfluenceID));
        EXPECT_EQ(h.we.getLeagueFriendly(h.they.InfluenceID), c.friendly);
        EXPECT_EQ(h.wealth(), wealth);
        EXPECT_EQ(findFaults(), faults);
    }
    Hearing h;
    EXPECT_FALSE(h.petition().verdict(Petition::Parting).agreed) << "no bond, nothing to end";
}

/// He is so weak beside us that he looks for a master.
TEST(Audience, theWeakSeekShelterWhenABondEnds) {
    for (auto [ambition, words] :
         {std::pair("A1", "战场见"), {"A3", "必遭强邻讨伐"}, {"A5", "我当附庸便是"}}) {
        SCOPED_TRACE(ambition);
        Hearing h;
        story().updateInfluenceLeague(h.we.getLeagueInfo(h.they.InfluenceID), 1, story().nGameRounds, 36);
        h.host.AmbitionID = AmbitionId(ambition);
        h.we.Famous = 2'000'000'000, h.they.Famous = 0;
        const std::size_t powers = story().getInfluenceList().size();
        const auto faults = findFaults();
        const Verdict verdict = h.petition().verdict(Petition::Parting);
        EXPECT_NE(verdict.words.find(words), std::string::npos) << verdict.words;
        verdict.agreed();
        const bool vassal = h.we.isAttachedWithInfluence(h.they.InfluenceID);
        EXPECT_EQ(vassal, std::string(ambition) == "A5");
        EXPECT_EQ(story().getInfluenceList().size(), powers - !vassal);
        EXPECT_EQ(findFaults(), faults);
    }
}

TEST(Audience, whoGetsTheSealBecomesEmperor) {
    Hearing h;
    EXPECT_NE(h.petition().refusal(Petition::Throne), "") << "without the seal";
    Item seal;
    seal.ItemID = ItemId("I104"), seal.Name = "玉玺", seal.InfluenceID = h.we.InfluenceID, seal.isShow = 1;
    seal.StyleID = ItemStyleId("S5");
    story().changed(story().tItem.add(seal.ItemID, std::make_unique<Item>(seal)));
    EXPECT_EQ(h.petition().refusal(Petition::Throne), "");
    h.they.Famous = 0;
    EXPECT_FALSE(h.petition().verdict(Petition::Throne).agreed);
    h.they.Famous = 5000;
    const auto faults = findFaults();
    const Verdict verdict = h.petition().verdict(Petition::Throne);
    ASSERT_TRUE(verdict.agreed) << verdict.words;
    verdict.agreed();
    EXPECT_EQ(h.they.StyleID, rank::Emperor);
    EXPECT_EQ(getItem(seal.ItemID)->InfluenceID, h.they.InfluenceID);
    EXPECT_EQ(story().isSetItem2Hero(seal.ItemID), std::vector<Hero*>{&h.host});
    EXPECT_TRUE(h.they.isAttachedWithInfluence(h.we.InfluenceID));
    EXPECT_NE(h.petition().refusal(Petition::Throne), "") << "he has what he wants";
    EXPECT_EQ(findFaults(), faults);
}

TEST(Audience, aPitchedBattleIsForTheMighty) {
    Hearing h;
    City& capital = *h.we.getCapital();
    City& beside = *capital.getNearCity().front();
    beside.LookID = capital.LookID, beside.InfluenceID = h.they.InfluenceID;
    beside.dealData();
    const auto places = h.they.getCityList();
    auto arm = [&](int men) {
        for (City* place : places) place->LookID = capital.LookID, place->ArmyCount = men, place->dealData();
    };
    arm(1000);
    EXPECT_FALSE(h.petition().verdict(Petition::Battle).agreed);
    arm(300'000);
    const auto faults = findFaults();
    const auto armies = h.they.getArmyList().size();
    const Verdict verdict = h.petition().verdict(Petition::Battle);
    ASSERT_TRUE(verdict.agreed) << verdict.words;
    verdict.agreed();
    int towers = 0;
    for (const Army* army : h.they.getArmyList())
        if (army->ArmyType == armyType::Tower) {
            ++towers;
            EXPECT_EQ(army->getArmyCount(), 24000);
        }
    EXPECT_LE(towers, 8);
    EXPECT_EQ(h.they.getArmyList().size(), armies + 5 + towers);
    EXPECT_EQ(findFaults(), faults);
    EXPECT_FALSE(h.petition().verdict(Petition::Battle).agreed) << "one at a time";

    const auto battles = running<PitchedBattle>();
    ASSERT_EQ(battles.size(), 1u);
    PitchedBattle battle = contentOf<PitchedBattle>(*battles[0]);
    battle.onLastDay();
    EXPECT_TRUE(GlobalConstant::world->objCityStatus.empty()) << "each still holds his own";
    beside.InfluenceID = h.we.InfluenceID, beside.dealData();
    battle.onLastDay();
    EXPECT_EQ(GlobalConstant::world->objCityStatus.size(), h.they.getCityList().size());
}
