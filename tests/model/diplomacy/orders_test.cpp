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
#include "model/city/City.h"
#include "model/army/ArmyTasks.h"
#include "model/court/Capital.h"
#include "model/court/CourtActions.h"
#include "model/court/Forging.h"
#include "model/diplomacy/Agreements.h"
#include "model/diplomacy/AllianceOrder.h"
#include "model/diplomacy/GiftOrder.h"
#include "model/diplomacy/JointAttackOrder.h"
#include "model/diplomacy/LandOrders.h"
#include "model/diplomacy/MarriageOrder.h"
#include "model/diplomacy/Missions.h"
#include "model/diplomacy/Petition.h"
#include "model/diplomacy/SubmissionOrder.h"
#include "model/diplomacy/ThreatOrder.h"
#include "model/events/Deadlines.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Soundness.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// C1 sends an envoy of plain learning to C2. The rulers are of one mind, both powers equally famous.
struct Errand : testing::Test {
    RunningGame game;
    Influence &we = *getInfluence(InfluenceId("C1")), &they = *getInfluence(InfluenceId("C2"));
    City& seat = *we.Leader()->getPosition();
    Hero* envoy = nullptr;
    std::vector<std::string> faults;

    void SetUp() override {
        GlobalConstant::InfluenceID = we.InfluenceID;
        setRandomSeed(3);
        they.Leader()->Friendly = we.Leader()->Friendly;
        we.Money = they.Money = 10'000'000, we.Food = they.Food = 10'000'000;
        for (Hero* one : story().getCityOfficalNoAction(we.InfluenceID, seat.CityID))
            if (one->HeroID != we.LeaderID) envoy = one;
        ASSERT_TRUE(envoy);
        envoy->Knowledge = 80, envoy->ShuiKe = envoy->GongXin = 0;
        faults = findFaults();
    }
    void TearDown() override { EXPECT_EQ(findFaults(), faults); }
    template <class Order> Order order() {
        Order order = Order::proposal(seat);
        order.envoy = envoy->HeroID, order.target = they.InfluenceID;
        return order;
    }
    /// Its governor is on his way to them, and nobody else serves there.
    City* emptyPlace() {
        for (City* place : we.getCityList()) {
            if (place == &seat || !place->LeaderID) continue;
            for (Army* army : place->getCityArmyList()) army->setArmyDismiss();
            for (Hero* one : story().getCityHero(place->CityID))
                if (one->HeroID != place->LeaderID) one->Position = seat.CityID, one->dealData();
            file(Embassy{place->LeaderID, they.InfluenceID}, 90);
            return place;
        }
        return nullptr;
    }
    static Hero& emperorIn(const City& place) {
        Hero draft;
        draft.FamilyName = "刘", draft.Name = "协", draft.HealthyID = health::Adult, draft.isShow = 1;
        draft.IdentityID = identity::PastEmperor, draft.Position = place.CityID, draft.Friendly = 500;
        Hero& emperor = *story().addHero(draft);
        emperor.dealData();
        return emperor;
    }
    void give(int men) { // to them, in all
        const auto places = they.getCityList();
        for (City* place : places) place->ArmyCount = 0;
        places.front()->ArmyCount = men - they.getArmyCount();
    }
};

TEST_F(Errand, onlyAlliesAtTheEnemysBordersMarch) {
    const Influence& ally = *getInfluence(InfluenceId("C3"));
    JointAttackOrder attack = order<JointAttackOrder>();
    attack.allies = {ally.InfluenceID}, attack.money = 5'000'000;
    ASSERT_LT(attack.reluctance(ally), 0);
    std::vector<std::pair<City*, IdList<CityKind>>> borders;
    for (City* place : they.getCityList()) borders.push_back({place, place->NearCity}), place->NearCity = {};
    EXPECT_EQ(attack.marching(), 0);
    EXPECT_NE(attack.outlook().find("无人出兵"), std::string::npos);
    City& border = *borders.front().first;
    border.NearCity = IdList<CityKind>(ally.getCityList().front()->CityID.text());
    EXPECT_EQ(attack.marching(), 1);
    for (Army* army : border.getCityArmyList()) army->setArmyDismiss();
    border.ArmyCount = 0;
    EXPECT_EQ(attack.marching(), 0) << "against nobody";
    EXPECT_NE(attack.outlook().find("没有守军，无人出兵"), std::string::npos);
    for (auto& [place, near] : borders) place->NearCity = near;
}

/// Rich lords signed for half a year, and sent the next envoy ten days later.
TEST_F(Errand, whoIsRichSignsForLonger) {
    int last = -1;
    we.Food = 0;
    for (int treasury : {3'000'000, 30'000'000}) {
        we.Money = treasury;
        const AllianceOrder order = AllianceOrder::proposal(seat);
        EXPECT_LT(order.asked(), 0) << treasury;
        EXPECT_LE(order.money, treasury / 5);
        EXPECT_GT(order.term, last) << treasury;
        last = order.term;
    }
}

/// Granaries were thrown out in December, and the treasury stood empty for its friends.
TEST_F(Errand, grainThatNobodyMissesIsOfferedFirst) {
    we.Money = 30'000'000;
    AllianceOrder paid[2];
    for (int stock : {0, 1'000'000}) {
        we.Food = stock;
        const AllianceOrder& order = paid[stock > 0] = AllianceOrder::proposal(seat);
        EXPECT_LT(order.asked(), 0) << stock;
        EXPECT_LE(order.food, forecastOf(we).spare()) << stock;
    }
    EXPECT_EQ(paid[0].food, 0);
    EXPECT_GT(paid[1].food, 0);
    EXPECT_TRUE(paid[1].term > paid[0].term || paid[1].money < paid[0].money);
}

TEST_F(Errand, anAllianceCostsWhatItIsWorthToThem) {
    auto order = this->order<AllianceOrder>();
    order.term = order.money = order.food = 0;
    give(90'000);
    EXPECT_EQ(order.asked(), 2'310'000);
    envoy->ShuiKe = envoy->GongXin = 1;
    EXPECT_EQ(order.asked(), 2'150'000);
    envoy->ShuiKe = envoy->GongXin = 0;
    we.setInfluenceEnemy(they.InfluenceID);
    EXPECT_EQ(order.asked(), 4'605'000);
    story().updateInfluenceLeague(we.getLeagueInfo(they.InfluenceID));

    order.money = 231'000; // one less than enough
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_FALSE(we.isLeagueWithInfluence(they.InfluenceID));
    EXPECT_EQ(we.Money, 10'000'000);
    EXPECT_EQ(envoy->isAction, 0) << "he can try again";

    order.money = 231'001, order.answers.clear();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(we.stance(they.InfluenceID)->Rounds, 18);
    EXPECT_EQ(we.getLeagueFriendly(they.InfluenceID), 54);
    EXPECT_EQ(we.Money, 10'000'000 - 231'001);
    EXPECT_EQ(they.Money, 10'000'000 + 231'001);
    EXPECT_EQ(envoy->isAction, 1);
    EXPECT_NE(order.refusal(), "") << "an ally is asked for nothing more";
}

TEST_F(Errand, giftsMakeFriendsAndSoldiers) {
    auto order = this->order<GiftOrder>();
    envoy->ShuiKe = 1;
    order.money = 100'000;
    EXPECT_EQ(order.gain(), 12);
    order.money = 1'000'000;
    const int men = they.getArmyCount();
    order.carryOut();
    EXPECT_GE(we.getLeagueFriendly(they.InfluenceID), 90) << "how he likes them is a little luck";
    EXPECT_EQ(we.Money + they.Money, 20'000'000);
    EXPECT_GT(they.getArmyCount(), men);

    City& given = *emptyPlace();
    Hero& away = *getHero(given.LeaderID); // its only official is on a journey, so the place counts as empty
    emperorIn(given);
    we.setInfluenceFriendly(they, 50);
    order.place = given.CityID;
    envoy->setHeroAction(false);
    EXPECT_NE(order.refusal().find("天子"), std::string::npos) << "nobody gives an emperor away";
    story().getPastKing2().front()->clearOffical2();
    ASSERT_EQ(order.refusal(), "");
    order.carryOut();
    EXPECT_EQ(given.InfluenceID, they.InfluenceID);
    EXPECT_FALSE(story().isGovernor(away.HeroID));
}

TEST_F(Errand, aGiftMayMissAndIsntBoughtTwice) {
    auto order = this->order<GiftOrder>();
    order.money = 0;
    EXPECT_NE(order.refusal().find("请备下礼物"), std::string::npos);
    for (int friendly : {20, 49}) {
        we.setInfluenceFriendly(they, friendly);
        for (int more : {1, 12}) {
            order.money = int(order.priceOf(more));
            EXPECT_EQ(order.gain(), more) << friendly;
        }
    }
    struct Case {
        int gain;
        bool taken, refused; ///< it may be
        const char* told;
    };
    for (const Case& c :
         {Case{11, true, false, "预计友好度+1～20"}, Case{3, true, true, "至多+12，对方也可能"},
          Case{-9, false, true, "只会败兴而归"}}) {
        SCOPED_TRACE(c.gain);
        bool taken = false, refused = false;
        const int friendly = c.gain > 0 ? 20 : 0;
        for (int time = 0; time < 60; ++time) {
            we.setInfluenceFriendly(they, friendly);
            order.money = c.gain > 0 ? int(order.priceOf(c.gain)) : 1;
            if (c.gain < 0) envoy->Knowledge = 1;
            const int purse = we.Money;
            EXPECT_NE(order.forecast().find(c.told), std::string::npos) << order.forecast();
            order.answers.clear(), envoy->setHeroAction(false);
            ASSERT_TRUE(order.carryOut().done);
            const int more = we.getLeagueFriendly(they.InfluenceID) - friendly;
            (more ? taken : refused) = true;
            EXPECT_EQ(we.Money, more ? purse - order.money : purse);
            EXPECT_EQ(envoy->isAction, 1);
            if (more) {
                EXPECT_NE(order.answers.front().words.find("友好度+" + std::to_string(more) + "）"),
                          std::string::npos);
            }
        }
        EXPECT_EQ(taken, c.taken);
        EXPECT_EQ(refused, c.refused);
    }
    we.setInfluenceFriendly(they, 100);
    we.Money = 10'000'000, envoy->setHeroAction(false);
    EXPECT_NE(order.refusal().find("不必再赠"), std::string::npos);
    const GiftOrder next = GiftOrder::proposal(seat);
    EXPECT_NE(next.target, they.InfluenceID);
    EXPECT_EQ(next.refusal(), "");

    City& wanted = *emptyPlace(); // a village that they have asked for
    wanted.LookID = look::Village;
    wanted.People = wanted.NormalSoldier = wanted.ArmyCount = 0;
    we.setInfluenceFriendly(they, 0);
    file(CampaignForMoney{{they.InfluenceID, {}, wanted.CityID, {}}}, 90);
    Army& guest = *we.getArmyList().front();
    guest.Position = wanted.CityID;
    for (auto [kind, named] : {std::pair(armyType::Field, "部队"), {armyType::Caravan, "商队"}}) {
        guest.ArmyType = kind, guest.dealData();
        EXPECT_NE(order.hindrance().find(wanted.Name + "尚有" + named), std::string::npos)
            << order.hindrance();
    }
    guest.Position = seat.CityID, guest.ArmyType = armyType::Field, guest.dealData();
    order = GiftOrder::proposal(seat);
    EXPECT_EQ(order.target, they.InfluenceID);
    ASSERT_EQ(order.place, wanted.CityID);
    EXPECT_EQ(order.money, 0);
    EXPECT_TRUE(order.forecast().ends_with("必会收下。")) << order.forecast();
    wanted.People = 9000, wanted.ArmyCount = 900;
    file(Reclamation{{wanted.CityID}, 300}, 30);
    EXPECT_NE(order.forecast().find("中止" + wanted.Name + "组织垦荒，所费尽失，交出守军900人。"),
              std::string::npos)
        << order.forecast();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(wanted.InfluenceID, they.InfluenceID);

    Influence& third = *getInfluence(InfluenceId("C3")); // who holds another one
    file(CampaignForMoney{{they.InfluenceID, {}, third.getCityList().front()->CityID, {}}}, 90);
    EXPECT_EQ(order.hindrance(), "");
    file(EmperorsGift{{they.InfluenceID, seat.CityID}}, 90); // where he opens the form
    EXPECT_TRUE(order.hindrance().starts_with("对方所求的" + seat.Name + "尚有官员")) << order.hindrance();
    third.setAttached(we);
    EXPECT_NE(order.hindrance().find("须先与其断交"), std::string::npos);
    third.setCorps(we);
    EXPECT_NE(order.hindrance().find("须先在“管理军团”中解散军团"), std::string::npos);
}

TEST_F(Errand, aPrincessIsntGivenForABondThatStands) {
    we.Money = 100'000'000;
    for (Influence* other : story().getInfluenceList_Other(we.InfluenceID)) {
        other->Leader()->Friendly = we.Leader()->Friendly;
        if (other != &they) other->setAttached(we);
    }
    auto order = MarriageOrder::proposal(seat);
    EXPECT_EQ(order.target, they.InfluenceID);
    order.target = InfluenceId("C3");
    ASSERT_FALSE(we.getArmyList().empty());
    Army& army = *we.getArmyList().front();
    const Army before = army;
    EXPECT_EQ(GiftOrder::proposal(seat).target, they.InfluenceID);
    army.isOut = 1, army.AttackCity = they.getCityList().front()->CityID;
    EXPECT_FALSE(MarriageOrder::proposal(seat).target) << "an army of ours is on its way to them";
    EXPECT_NE(GiftOrder::proposal(seat).target, they.InfluenceID) << "they would man their walls with it";
    army = before;
    EXPECT_EQ(GiftOrder::proposal(seat).target, they.InfluenceID);
    Influence& corps = *getInfluence(InfluenceId("C3"));
    corps.setCorps(we);
    corps.setInfluenceEnemy(they.InfluenceID), corps.setInfluenceFriendly(they, 0);
    EXPECT_NE(GiftOrder::proposal(seat).target, they.InfluenceID) << "a corps of ours was sent against them";
    they.setAttached(we);
    EXPECT_FALSE(MarriageOrder::proposal(seat).target);
}

TEST_F(Errand, onlyFriendsWhoDontFightTheEnemyYetCanBeCalled) {
    Influence& ally = *getInfluence(InfluenceId("C3"));
    JointAttackOrder attack = order<JointAttackOrder>();
    attack.allies = {ally.InfluenceID};
    seat.NearCity = IdList<CityKind>(they.getCityList().front()->CityID.text());
    EXPECT_NE(attack.refusal().find("还没有盟友"), std::string::npos) << attack.refusal();
    ::ally(we, ally, 36);
    ally.setInfluenceFriendly(they, 90);
    EXPECT_NE(attack.refusal().find("交好"), std::string::npos) << attack.refusal();
    ally.setInfluenceFriendly(they, 0);
    EXPECT_EQ(attack.refusal(), "");
    ally.setInfluenceEnemy(they.InfluenceID);
    EXPECT_NE(attack.refusal().find("无人可邀"), std::string::npos) << attack.refusal();
}

TEST_F(Errand, whoeverJoinsSignsANewTreaty) {
    Influence &old = *getInfluence(InfluenceId("C3")), &vassal = *getInfluence(InfluenceId("C4")),
              &lord = *getInfluence(InfluenceId("C5"));
    seat.NearCity = IdList<CityKind>(they.getCityList().front()->CityID.text());
    we.setAttached(lord), vassal.setAttached(we), ::ally(we, old, 180);
    for (Influence* one : {&old, &vassal, &lord}) {
        one->Leader()->Friendly = we.Leader()->Friendly;
        we.setInfluenceFriendly(*one, 49), one->setInfluenceFriendly(they, 49);
    }
    JointAttackOrder attack = order<JointAttackOrder>();
    attack.callWilling();
    attack.term = 0;
    ASSERT_EQ(attack.allies.size(), 3u);
    EXPECT_NE(attack.forecast().find("以“同盟半年”取代与" + old.InfluenceName + "更长久的盟约，不再向" +
                                     lord.InfluenceName + "称臣"),
              std::string::npos)
        << attack.forecast();
    ASSERT_TRUE(attack.carryOut().done) << attack.refusal();
    EXPECT_EQ(roundsLeft(*we.stance(old.InfluenceID)), 18);
    EXPECT_EQ(roundsLeft(*we.stance(lord.InfluenceID)), 18);
    EXPECT_TRUE(we.isAttachedWithInfluence(vassal.InfluenceID));
    EXPECT_EQ(we.getLeagueFriendly(vassal.InfluenceID), 54);
}

TEST_F(Errand, whomAllRefuseFightsAlone) {
    Influence& ally = *getInfluence(InfluenceId("C3"));
    seat.NearCity = IdList<CityKind>(they.getCityList().front()->CityID.text());
    ::ally(we, ally, 36), we.setInfluenceFriendly(ally, 100), ally.setInfluenceFriendly(they, 0);
    they.Famous = 0;
    ally.Leader()->Friendly = we.Leader()->Friendly;
    JointAttackOrder attack = order<JointAttackOrder>();
    attack.allies = {ally.InfluenceID}, attack.money = 0;
    ASSERT_GE(attack.reluctance(ally), 0);
    EXPECT_NE(attack.outlook().find("独自作战"), std::string::npos);
    const int merit = we.Leader()->Credit;
    ASSERT_TRUE(attack.carryOut().done) << attack.refusal();
    EXPECT_TRUE(we.isEnemyWithInfluence(they.InfluenceID));
    EXPECT_FALSE(ally.isEnemyWithInfluence(they.InfluenceID));
    EXPECT_TRUE(running<Coalition>().empty());
    EXPECT_EQ(we.Leader()->Credit, merit);
    EXPECT_EQ(envoy->isAction, 1);
}

TEST_F(Errand, oneLeagueAgainstAnEnemyIsEnough) {
    Influence &ally = *getInfluence(InfluenceId("C3")), &next = *getInfluence(InfluenceId("C4"));
    City& march = *ally.getCityList().front();
    const City &border = *they.getCityList().front(), &beyond = *next.getCityList().front();
    getCity(border.CityID)->NearCity = IdList<CityKind>(march.CityID.text());
    seat.NearCity = IdList<CityKind>(border.CityID.text() + "," + beyond.CityID.text());
    ::ally(we, ally, 36);
    for (Influence* one : {&they, &next}) ally.setInfluenceFriendly(*one, 49);
    we.setInfluenceFriendly(ally, 0), ally.Leader()->Friendly = we.Leader()->Friendly;
    JointAttackOrder attack = order<JointAttackOrder>();
    attack.callWilling();
    const int garrison = march.ArmyCount;
    ASSERT_TRUE(attack.carryOut().done);
    const int armed = march.ArmyCount;
    EXPECT_GT(armed, garrison);

    envoy->setHeroAction(false);
    attack = order<JointAttackOrder>();
    attack.callWilling();
    EXPECT_NE(attack.refusal().find("联盟尚未期满"), std::string::npos) << attack.refusal();
    EXPECT_FALSE(attack.carryOut().done);
    EXPECT_EQ(march.ArmyCount, armed);
    EXPECT_EQ(running<Coalition>().size(), 1u);
    EXPECT_EQ(JointAttackOrder::proposal(seat).target, next.InfluenceID);
    seat.NearCity = IdList<CityKind>(border.CityID.text());
    EXPECT_NE(JointAttackOrder::proposal(seat).refusal().find("均未期满"), std::string::npos);
}

TEST_F(Errand, nobodyIsSentJustToBreakATreaty) {
    for (Item* treasure : we.getItemList()) // none to exchange for an army
        treasure->InfluenceID.clear(), treasure->dealData();
    EmbassyOrder order = EmbassyOrder::proposal(seat);
    const InfluenceId lender = order.target;
    ally(we, *getInfluence(lender), 36);
    file(LoanOfState{we.InfluenceID, lender, 100, {}}, 90);
    ASSERT_EQ(order.matters(), std::vector<std::string>{Petition::captions[Petition::Parting]});
    order = EmbassyOrder::proposal(seat);
    EXPECT_NE(order.target, lender);
    EXPECT_FALSE(order.matters().empty());
}

TEST_F(Errand, aRulerWhoGoesHimselfKnowsIt) {
    auto order = this->order<EmbassyOrder>();
    EXPECT_EQ(order.forecast().find("陛下亲往"), std::string::npos);
    Petition plea{order.envoy, order.target, seat.CityID};
    EXPECT_NE(plea.words(Petition::Parting).find("吾王"), std::string::npos);
    order.envoy = plea.envoy = we.LeaderID;
    EXPECT_NE(order.forecast().find("陛下亲往"), std::string::npos) << order.forecast();
    EXPECT_EQ(plea.words(Petition::Parting).find("吾王"), std::string::npos);
    we.CultureID = culture::Nomad;
    EXPECT_EQ(plea.words(Petition::Throne).find("胡虏"), std::string::npos) << "he is one";
}

TEST_F(Errand, anEnvoyIsInOnePlaceOnly) {
    Army draft = seat.makeArmyToFight();
    draft.LeaderID = envoy->HeroID, draft.ArmyCount[0] = 1000;
    const Army& army = *story().addArmy(draft);
    auto order = this->order<EmbassyOrder>();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_NE(order.refusal(), "") << "he isn't sent twice";
    EXPECT_EQ(MarchOrder::proposal(army).refusal(), "主帅出使未归。");

    we.Leader()->clearOffical2();
    we.setLeader(envoy->HeroID);
    EXPECT_TRUE(running<Embassy>().empty()) << "a ruler has other cares";
    game.world->reports<EnvoyArrival>().push_back({envoy->HeroID, they.InfluenceID});
    recallEnvoy(*envoy);
    EXPECT_TRUE(game.world->reports<EnvoyArrival>().empty()) << "he was about to be received";
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("中途折返"), std::string::npos);
}

TEST_F(Errand, aPrincessLeavesHerPostsForHerHusband) {
    auto order = this->order<MarriageOrder>();
    Hero& groom = *they.Leader();
    Hero* bride = nullptr;
    for (Hero* one : we.getOffical())
        if (one->Sex == "女" && one->HeroID != envoy->HeroID) bride = one;
    ASSERT_TRUE(bride);
    bride->ParentID = we.LeaderID, bride->FamilyID = groom.FamilyID;
    seat.setLeader(bride->HeroID);
    EXPECT_EQ(order.refusal().find("公主") == std::string::npos, false) << "no kin of the groom";
    bride->FamilyID = FamilyId("F99");
    order.chooseBride();
    ASSERT_EQ(order.refusal(), "");
    order.bride = bride->HeroID;
    order.money = 1'000'000;
    Item& jewel = *story().getItemListWithoutHero(we.InfluenceID).front();
    bride->removeAllItem();
    bride->addItem(jewel);
    ally(we, they, 180), order.term = 1;
    const std::string forecast = order.forecast();
    EXPECT_NE(
        forecast.find("以“同盟一年”取代与" + they.InfluenceName + "更长久的盟约，让公主带走" + jewel.Name),
        std::string::npos)
        << forecast;
    order.carryOut();
    EXPECT_EQ(roundsLeft(*we.stance(they.InfluenceID)), 36);
    EXPECT_EQ(jewel.InfluenceID, they.InfluenceID);
    EXPECT_EQ(bride->InfluenceID, they.InfluenceID);
    EXPECT_EQ(bride->Position, groom.Position);
    EXPECT_EQ(bride->IdentityID, identity::Consort);
    EXPECT_FALSE(seat.LeaderID == bride->HeroID);
    EXPECT_TRUE(story().getHeroMarry(groom.HeroID, bride->HeroID));
    EXPECT_TRUE(we.isLeagueWithInfluence(they.InfluenceID));
}

/// The report says that it can be renewed, and the form proposed somebody else.
TEST_F(Errand, aTreatyThatHasRunOutIsProposedFirst) {
    we.Money = 100'000'000;
    for (const Influence* other : story().getInfluenceList_Other(we.InfluenceID)) {
        const InfluenceId id = other->InfluenceID;
        story().updateInfluenceLeague(we.getLeagueInfo(id), 0, story().nGameRounds - 36, 36);
        EXPECT_EQ(AllianceOrder::proposal(seat).target, id);
        story().updateInfluenceLeague(we.getLeagueInfo(id));
    }
}

/// Nobody's friendship helps from the other end of the land.
TEST_F(Errand, whoIsNearIsProposedFirst) {
    we.Money = 100'000'000;
    const City* beyond = getInfluence(InfluenceId("C3"))->getCityList().front();
    for (Influence* other : story().getInfluenceList_Other(we.InfluenceID)) {
        other->Leader()->Friendly = we.Leader()->Friendly;
        for (City* place : other->getCityList()) place->nX = seat.nX + (other == &they ? 2000 : 9000);
    }
    for (City* place : we.getCityList()) place->NearCity.clear();
    EXPECT_EQ(AllianceOrder::proposal(seat).target, they.InfluenceID);
    seat.NearCity.add(beyond->CityID);
    EXPECT_EQ(AllianceOrder::proposal(seat).target, beyond->InfluenceID) << "who borders us comes first";
}

/// Ten million went to lords of a few thousand men each, while the great enemy stood at the border.
TEST_F(Errand, preyIsNotBoughtOff) {
    we.Money = 100'000'000, we.Food = 0;
    Influence& rival = *getInfluence(InfluenceId("C3"));
    City &weak = *they.getCityList().front(), &strong = *rival.getCityList().front();
    for (City* place : we.getCityList()) place->NearCity.clear();
    for (City* near : {&weak, &strong}) seat.NearCity.add(near->CityID);
    for (const Influence* other : story().getInfluenceList_Other(we.InfluenceID))
        if (other != &they && other != &rival)
            story().updateInfluenceLeague(we.getLeagueInfo(other->InfluenceID), 1);
    for (Influence* near : {&they, &rival})
        for (City* place : near->getCityList()) place->ArmyCount = 0;
    rival.Leader()->Friendly = we.Leader()->Friendly;
    seat.ArmyCount = 400'000, weak.ArmyCount = 2000, strong.ArmyCount = 90'000;
    AllianceOrder order = AllianceOrder::proposal(seat);
    EXPECT_EQ(order.target, rival.InfluenceID);
    EXPECT_TRUE(order.isWorthwhile());
    weak.ArmyCount = 60'000;
    order = AllianceOrder::proposal(seat);
    EXPECT_EQ(order.target, they.InfluenceID) << "who asks least";
    strong.ArmyCount = weak.ArmyCount = 2000;
    order = AllianceOrder::proposal(seat);
    EXPECT_TRUE(order.target) << "the form names somebody all the same";
    EXPECT_FALSE(order.isWorthwhile());
}

TEST_F(Errand, whatIsProposedIsAccepted) {
    we.Money = they.Money = 100'000'000, we.Food = 0;
    for (Influence* other : story().getInfluenceList_Other(we.InfluenceID))
        other->Leader()->Friendly = we.Leader()->Friendly;
    AllianceOrder alliance = AllianceOrder::proposal(seat);
    EXPECT_GT(alliance.money, 0);
    EXPECT_LT(alliance.asked(), 0);
    --alliance.money;
    EXPECT_GE(alliance.asked(), 0) << "a tael less would be too little";
    alliance.term = alliance.money = 0;
    we.Money = int(alliance.asked() * 0.4); // a tael counts ten
    EXPECT_EQ(AllianceOrder::proposal(seat).money, 0) << "more than a quarter of the treasury";

    const Influence* vassal = getInfluence(InfluenceId("C3"));
    for (Influence* other : story().getInfluenceList_Other(we.InfluenceID))
        we.setInfluenceFriendly(*other, other == vassal ? 70 : 40);
    we.StyleID = rank::Duke, we.Famous = vassal->Famous + 2000;
    we.Leader()->Control = we.Leader()->Knowledge = 140, we.Leader()->RenDe = 1;
    const ThreatOrder threat = ThreatOrder::proposal(seat);
    EXPECT_EQ(threat.target, vassal->InfluenceID) << "whoever yields, neighbour or not";
    EXPECT_TRUE(threat.succeeds());
}

TEST_F(Errand, whoSubmitsToStrangersLosesHisKin) {
    they.CultureID = culture::Nomad;
    auto order = this->order<SubmissionOrder>();
    ASSERT_EQ(order.refusal(), "");
    order.carryOut();
    EXPECT_TRUE(they.isAttachedWithInfluence(we.InfluenceID));
    for (const Influence* other : story().getInfluenceList_Other(we.InfluenceID))
        EXPECT_EQ(we.isEnemyWithInfluence(other->InfluenceID), other != &they);
}

TEST_F(Errand, theWeakGiveInToTheGreat) {
    auto order = this->order<ThreatOrder>();
    they.Leader()->AmbitionID = ambition::None;
    we.setInfluenceFriendly(they, 70);
    we.Famous = 1000 + they.Famous;
    we.Leader()->Control = we.Leader()->Knowledge = 120, we.Leader()->RenDe = 1;
    order.mode = 1;
    EXPECT_FALSE(order.succeeds()) << "a governor impresses nobody";
    EXPECT_NE(order.refusal(), "") << "and keeps his envoy";
    we.StyleID = rank::Duke;
    EXPECT_FALSE(order.succeeds()) << "1000 more fame is too little";
    ++we.Famous;
    EXPECT_TRUE(order.succeeds());
    order.forecast();
    EXPECT_EQ(envoy->isAction, 0) << "a form may tell it as often as it likes";
    order.consult();
    EXPECT_EQ(envoy->isAction, 1) << "asking him costs his turn";
    EXPECT_EQ(order.refusal(), "") << "but he can still go";
    order.carryOut();
    EXPECT_TRUE(we.isAttachedWithInfluence(they.InfluenceID));
}

TEST_F(Errand, nobodySubmitsToHisOwnCorps) {
    we.StyleID = rank::Governor, they.StyleID = rank::King;
    EXPECT_EQ(order<SubmissionOrder>().refusal(), "");
    they.setCorps(we);
    EXPECT_NE(order<SubmissionOrder>().refusal(), "");
    const Petition audience{envoy->HeroID, they.InfluenceID, they.Leader()->Position};
    for (auto matter : {Petition::Battle, Petition::Parting, Petition::Throne})
        EXPECT_NE(audience.refusal(matter).find("本是一家"), std::string::npos);
    they.setCorps(*getInfluence(InfluenceId("C3")));
    EXPECT_NE(order<SubmissionOrder>().refusal(), "") << "its lord speaks for it";
}

TEST_F(Errand, forACorpsItsLordSpeaks) {
    Influence& lord = *getInfluence(InfluenceId("C3"));
    seat.NearCity = IdList<CityKind>(they.getCityList().front()->CityID.text()), seat.dealData();
    they.setCorps(lord);
    for (auto kind :
         {Counterparts::Unbound, Counterparts::Others, Counterparts::LowerRanks, Counterparts::Neighbours,
          Counterparts::HigherRanks, Counterparts::Promotable, Counterparts::SameCulture})
        EXPECT_FALSE(std::ranges::count(counterparts(kind, we, &seat), &they)) << int(kind);
    EXPECT_TRUE(std::ranges::count(counterparts(Counterparts::Neighbours, we), &lord))
        << "whose corps is near";
}

TEST_F(Errand, whatEndsWithAPlaceIsNamedBeforeItIsGranted) {
    City* land = nullptr;
    for (City* place : we.getCityList())
        if (place != &seat && place->getCityArmyList().empty()) land = place;
    ASSERT_TRUE(land);
    land->People = 9000, land->ArmyCount = 30000, land->dealData();
    FiefOrder fief = FiefOrder::proposal(seat);
    we.setCounsellor(fief.officer);
    const HeroId next = FiefOrder::proposal(seat).officer;
    EXPECT_NE(next, fief.officer) << "he would lose his post";
    getHero(next)->Honor = Hero::LOYAL - 1;
    EXPECT_NE(CorpsOrder::proposal(seat).officer, next) << "he may leave";
    fief.choose({land->CityID});
    EXPECT_TRUE(
        listed(fief.prices()).ends_with("，免去" + getHero(fief.officer)->getFullName() + "的军师之职"))
        << listed(fief.prices());
    EXPECT_NE(fief.advice().find("12000名守军"), std::string::npos) << fief.advice();
    EXPECT_NEAR(fief.food, 180 * (Influence::getLastDays2Year() + 20), 2) << "who comes home eats at home";

    we.setCounsellor({});
    file(Reclamation{{land->CityID}, 300}, 30);
    file(TakeForOverlord{{they.InfluenceID, land->CityID}}, 90); // a vassal holds it for us
    file(CapitalWorks{we.InfluenceID, land->CityID}, 90);
    file(Reclamation{{seat.CityID}, 300}, 30);
    file(Transfer{land->CityID, 500, {}, {}, 0, seat.CityID, we.InfluenceID}, 5); // they turn back
    const Prices prices = fief.prices();
    ASSERT_EQ(prices.size(), 2u);
    EXPECT_EQ(prices[1].names.size(), 2u) << listed(prices);
    CorpsOrder corps = CorpsOrder::proposal(seat);
    corps.choose({land->CityID});
    EXPECT_EQ(listed(corps.prices()), listed({prices[0]})) << "a corps goes on with it";
    file(Forging{land->CityID}, 30);
    EXPECT_TRUE(listed(corps.prices()).ends_with("中止" + land->Name + "锻造兵器，所费尽失"));
    for (City* place : we.getCityList())
        if (place != &seat && !place->getCityArmyList().empty()) land = place;
    corps.choose({land->CityID});
    EXPECT_NE(corps.refusal().find(land->Name + "驻有我方部队"), std::string::npos) << corps.refusal();
    for (Army* army : land->getCityArmyList()) army->ArmyType = armyType::Caravan, army->dealData();
    EXPECT_NE(corps.refusal().find(land->Name + "（商队）驻有"), std::string::npos) << corps.refusal();
}

/// Without money for grain to lay by he sent them home at the next season.
TEST_F(Errand, whoGetsWhatTheFormProposesKeepsHisMenAndOfficials) {
    City* land = nullptr;
    for (City* place : we.getCityList())
        if (place != &seat && place->getCityArmyList().empty()) land = place;
    ASSERT_TRUE(land);
    land->ArmyCount = 10000, land->Tax = 0, land->dealData();
    we.Money = 1000, we.Food = 10'000'000;
    CorpsOrder order = CorpsOrder::proposal(seat);
    getHero(order.officer)->Credit = 30000;
    order.choose({land->CityID});
    EXPECT_EQ(order.money, 100) << "no more than can be spared";
    we.Money = 10'000'000;
    order.choose({land->CityID});
    ASSERT_TRUE(order.carryOut().done);
    Influence& corps = *land->getInfluence();
    corps.refreshUseFoodPerDay();
    corps.refreshInfluenceBuyFoodBusiness();
    EXPECT_EQ(land->ArmyCount, 10000);
    double salaries = 0;
    for (const Hero* official : corps.getOffical()) salaries += official->getTotalIncome();
    ASSERT_GT(salaries, corps.getInfluenceAddMoney());
    EXPECT_GT(corps.Money, 6 * (salaries - corps.getInfluenceAddMoney())) << "for half a year";
}

TEST_F(Errand, anOfficerBecomesAVassalOrLeadsACorps) {
    for (bool corps : {false, true}) {
        City* land = nullptr;
        for (City* place : we.getCityList())
            if (place != &seat && place->getCityArmyList().empty()) land = place;
        ASSERT_TRUE(land);
        land->ArmyCount = 10000, land->dealData();
        Hero &emperor = emperorIn(*land), &wife = emperorIn(*land);
        wife.Sex = "女", wife.IdentityID = identity::Official, wife.InfluenceID = we.InfluenceID;
        wife.dealData();
        story().addHeroMarry(we.LeaderID, wife.HeroID);
        Hero& son = emperorIn(*land);
        son.IdentityID = identity::Official, son.InfluenceID = we.InfluenceID, son.ParentID = we.LeaderID;
        son.Control = 150, son.dealData();
        land->setLeader(son.HeroID);
        Hero& away = emperorIn(*land);
        away.IdentityID = identity::Official, away.InfluenceID = we.InfluenceID, away.dealData();
        file(Embassy{away.HeroID, they.InfluenceID}, 30);
        const int money = we.Money;
        Outcome outcome;
        HeroId officer;
        auto give = [&](auto order) {
            EXPECT_NE(order.refusal(), "") << "no place is named";
            order.choose({land->CityID});
            EXPECT_GE(order.food, 100 * Influence::getLastDays2Year()) << "what they eat until January";
            order.money = 5000;
            officer = order.officer;
            land->removeLeader();
            EXPECT_NE(decltype(order)::proposal(seat).officer, son.HeroID) << "nobody proposes the heir";
            order.officer = wife.HeroID;
            EXPECT_NE(order.refusal(), "") << "a consort rules no land";
            order.officer = son.HeroID;
            EXPECT_EQ(order.advice().find("不能继位") != std::string::npos, !corps);
            order.officer = officer;
            EXPECT_NE(listed(order.prices()).find("使刘协、"), std::string::npos) << "the ruler's son";
            getHero(officer)->Position.clear(), getHero(officer)->dealData();
            file(Embassy{officer, they.InfluenceID}, 30);
            outcome = order.carryOut();
        };
        if (corps) give(CorpsOrder::proposal(seat));
        else give(FiefOrder::proposal(seat));
        ASSERT_TRUE(outcome.done) << outcome.words;
        const Influence& power = *getHero(officer)->getInfluence();
        EXPECT_EQ(power.LeaderID, officer);
        EXPECT_FALSE(story().isLeaving(officer)) << "he has arrived";
        EXPECT_EQ(emperor.Position, land->CityID);
        EXPECT_EQ(wife.Position, seat.CityID);
        EXPECT_EQ(wife.InfluenceID, we.InfluenceID) << "whatever office she holds";
        EXPECT_EQ(son.InfluenceID, power.InfluenceID);
        EXPECT_EQ(son.Position, land->CityID);
        EXPECT_EQ(away.InfluenceID, we.InfluenceID) << "who is on a mission";
        EXPECT_TRUE(game.world->reports<TurnResult>().back().content.find("出使" + they.InfluenceName +
                                                                          "一事作罢") != std::string::npos);
        EXPECT_EQ(power.Money, 5000);
        EXPECT_EQ(we.Money, money - 5000);
        EXPECT_EQ(land->InfluenceID, power.InfluenceID);
        EXPECT_EQ(corps ? we.isCorpsByForInfluence(power.InfluenceID)
                        : we.isAttachedWithInfluence(power.InfluenceID),
                  true);
    }
}
