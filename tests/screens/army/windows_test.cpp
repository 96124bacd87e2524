#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "kit/Menu.h"
#include "kit/Pickers.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/orders/ArmyCommand.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/round/Round.h"
#include "model/world/World.h"
#include "screens/army/InfluenceAddArmyWin.h"
#include "screens/army/InfluenceArmyPlanWin.h"
#include "screens/army/StoryTest.h"

struct OrderWindows : StoryTest {
    template <class... A> void open(const char* name, A... arguments) {
        windows::open(name, arguments...);
        look(name);
        closeAll();
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, OrderWindows, testing::Values(900, 1200));

/// An army of ours in its city and on the march, a foreign one, and several in one spot.
TEST_P(OrderWindows, armiesAreShownWhateverTheyDo) {
    play("C16");
    ArmyOrder order = ArmyOrder::proposal(seat());
    ASSERT_TRUE(order.carryOut().done);
    const ArmyId id = order.raised;
    open("InfluenceArmyListWin", seat().CityID);
    open("InfluenceArmyPlanWin", id);
    open("InfluenceArmyEditActionWin", id);
    MarchOrder::proposal(*getArmy(id)).carryOut();
    open("InfluenceArmyEditActionWin", id);
    const ArmyId foreign = story().getInfluenceArmyList(InfluenceId("C1")).front()->ArmyID;
    open("InfluenceArmyEditActionWin", foreign);
    open("ArmyPositionListWin", std::vector<ArmyId>{id, foreign});
}

/// Who taps the place that is proposed takes it; another tap frees it, and then no army goes there.
TEST_P(OrderWindows, aGoalThatIsTakenBackIsNoneAnyMore) {
    play("C16");
    GlobalConstant::world->setAILevel(1); // no neighbour waits for the army to leave
    ArmyOrder order = ArmyOrder::proposal(seat());
    ASSERT_TRUE(order.carryOut().done);
    seat().ArmyCount = 0;
    const City* goal = getCity(MarchOrder::proposal(*getArmy(order.raised)).city);
    ASSERT_TRUE(goal);
    auto& plan = openWindow<InfluenceArmyPlanWin>(order.raised);
    player.wait(0.3);
    EXPECT_TRUE(player.sees("攻打" + goal->Name));
    plan.chooseNear();
    look("near-places");
    player.tap(goal->Name);
    player.tap("ChooseWin/mConfirm");
    EXPECT_TRUE(player.sees("攻打" + goal->Name));
    plan.chooseNear();
    player.tap(goal->Name), player.tap(goal->Name);
    player.tap("ChooseWin/mConfirm");
    EXPECT_TRUE(player.sees("尚未选择目的地"));
    EXPECT_TRUE(player.sees("可先整编")) << "there is a button for it";
    EXPECT_FALSE(plan.find<stage::Button>("mConfirm")->isOn());
    closeAll();
}

/// Armies that stay behind man the walls as well.
TEST_P(OrderWindows, aPlaceIsBareOnlyWhenTheLastArmyLeaves) {
    play("C16");
    GlobalConstant::world->setAILevel(1); // no neighbour waits for the army to leave
    ArmyOrder first = ArmyOrder::proposal(seat());
    first.share(5000);
    ASSERT_TRUE(first.carryOut().done) << first.refusal();
    ArmyOrder second = ArmyOrder::proposal(seat());
    second.share(5000);
    ASSERT_TRUE(second.carryOut().done) << second.refusal();
    seat().ArmyCount = 0;
    openWindow<InfluenceArmyPlanWin>(first.raised);
    EXPECT_FALSE(player.sees("大军一走"));
    closeAll();
    getArmy(second.raised)->removeArmy();
    seat().ArmyCount = 0;
    openWindow<InfluenceArmyPlanWin>(first.raised);
    EXPECT_TRUE(player.sees("大军一走，" + seat().Name + "只剩0人守城"));
    look("InfluenceArmyPlanWin-bare");
    player.tap("InfluenceArmyPlanWin/mRegroup"); // and back to the plan, with fewer men
    const auto& form = *findWindow<InfluenceAddArmyWin>();
    const stage::Rect panel = form.find("mPanel")->boundsIn(form),
                      last = form.find("mConfirm")->boundsIn(form);
    EXPECT_LT(panel.y + panel.height - last.y - last.height, last.height) << "a face that is shown cut";
    form.find<Amount>("mTotal")->set(3000);
    form.find<Amount>("mTotal")->changed();
    player.tap("InfluenceAddArmyWin/mConfirm");
    player.wait(0.3);
    Window::open().back()->close(); // what his officer says
    player.wait(0.3);
    EXPECT_EQ(Window::open().back()->name, "InfluenceArmyPlanWin");
    EXPECT_FALSE(player.sees("大军一走"));
    closeAll();
}

/// The harbour next door had a new city as soon as the army had left.
TEST_P(OrderWindows, whoWaitsForTheArmyToLeaveIsNamed) {
    play("C16");
    ArmyOrder order = ArmyOrder::proposal(seat());
    ASSERT_TRUE(order.carryOut().done);
    City& near = *seat().getNearCity().front();
    near.InfluenceID = InfluenceId("C1");
    power().setInfluenceEnemy(near.InfluenceID);
    for (const int men : {100, 90000}) {
        near.ArmyCount = men;
        openWindow<InfluenceArmyPlanWin>(order.raised);
        look("InfluenceArmyPlanWin-needed");
        EXPECT_EQ(player.sees(near.Name + "的敌军就在近旁"), men > 100);
        closeAll();
    }
}

/// Nobody governs from the saddle, and the player knows it before he sends the governor away.
TEST_P(OrderWindows, whoMarchesOutOfHisSeatIsNamedAsItsFormerGovernor) {
    play("C16");
    GlobalConstant::world->setAILevel(1); // no neighbour waits for the army to leave
    ArmyOrder order = ArmyOrder::proposal(seat());
    ASSERT_TRUE(order.carryOut().done);
    City& place = *getCity(getArmy(order.raised)->Position);
    const Hero& leader = *getArmy(order.raised)->Leader();
    place.setLeader(leader.HeroID);
    auto& plan = openWindow<InfluenceArmyPlanWin>(order.raised);
    player.wait(0.3);
    const std::string words = leader.getFullName() + "将卸任" + place.Name + "太守。";
    EXPECT_NE(plan.find<stage::TextField>("txtAdvice")->text().find(words), std::string::npos) << words;
    closeAll();
}

TEST_P(OrderWindows, aPlaceRecruitsOnceARoundAndATrainingGroundAgainAndAgain) {
    play("C16");
    seat().setRecruitSoldier(true);
    EXPECT_EQ(MenuEntry::offered("招募兵员", &seat()).refusal, "每回合只能招兵一次！");
    EXPECT_EQ(MenuEntry::offered("招募学员", &seat()).refusal, "");
    seat().NormalSoldier = 0;
    EXPECT_NE(MenuEntry::offered("招募学员", &seat()).refusal, "") << "there are no pupils";
}

/// Who leads them decides how many can go, so he comes first, and with another one the number is asked again.
TEST_P(OrderWindows, migrantsAreLedByWhomThePlayerChooses) {
    play("C16");
    City& home = seat();
    home.Area = 0;
    windows::open("CityImmigrantWin", home.CityID);
    for (auto [part, words] : {std::pair{"mAmount", "请先选择执行人物！"}, {"列表", "请先选择目标人物！"}}) {
        player.tap(part);
        EXPECT_TRUE(player.sees(words));
        player.tap(words);
    }
    for (int officer : {0, 1}) {
        player.tap(officer ? "CityImmigrantWin/mHero/row0" : "点此选择人物");
        findWindow<CityAffairHeroListWin>()->list().list().rowClicked(officer);
        player.tap("确认");
        EXPECT_TRUE(player.sees("请选择移民人数！"));
        player.tap("mAmount");
        player.tap("最大");
        player.tap("mKeyboardWin/mConfirm");
        EXPECT_TRUE(player.sees("请选择目标据点！"));
    }
    player.tap("CityImmigrantWin/mHero/row0"), player.tap("确认");
    EXPECT_TRUE(player.sees("请选择目标据点！")) << "it is the same one still";
    City& pit = *story().getCityByCityLook(PlaceKind::Mine).at(0);
    pit.InfluenceID = home.InfluenceID, pit.dealData();
    home.getInfluence()->Money = home.getInfluence()->Food = 900'000'000;
    player.tap("列表"), player.tap(pit.Name), player.tap("确认");
    EXPECT_TRUE(player.sees(pit.Name + "无田可耕，百姓到后不再繁衍。"));
    look("settlers");
}

/// From Xiaopei the way to the Juye marsh leads below the walls of Shanyang, which cost a third of the men.
TEST_P(OrderWindows, theWayPastStrongWallsIsTold) {
    play("C16");
    auto named = [](const char* name) { return story().getCityByName(name).at(0); };
    GlobalConstant::InfluenceID = named("小沛")->InfluenceID;
    ArmyOrder raising = ArmyOrder::proposal(*named("小沛"));
    raising.share(9000);
    ASSERT_TRUE(raising.carryOut().done);
    Army* army = getArmy(raising.raised);
    MarchOrder order = MarchOrder::proposal(*army);
    order.city = named("巨野泽")->CityID;
    EXPECT_EQ(order.way().worst, named("山阳")->CityID);
    const int lost = order.way().lost;
    EXPECT_GT(lost, army->getArmyCount() / 4);
    LeagueRow& bond = *army->getInfluence()->getLeagueInfo(named("山阳")->InfluenceID);
    bond.isLeague = 0, bond.Friendly = 80;
    EXPECT_EQ(order.way().lost, lost) << "the order ends the peace";
    EXPECT_EQ(bond.isLeague, 0) << "and not its plan";
    Army& prey = *story().getInfluenceArmyList(named("山阳")->InfluenceID).front();
    const MapPoint marsh = World::getCenterPoint(*named("巨野泽"));
    prey.isOut = 1, prey.ArmyX = marsh.x, prey.ArmyY = marsh.y, prey.dealData();
    MarchOrder hunt = order;
    hunt.city.clear(), hunt.enemy = prey.ArmyID;
    EXPECT_EQ(hunt.way().worst, named("山阳")->CityID) << "so does the hunt for one of his armies";
    bond.isLeague = -1;
    file(SafeConduct{army->ArmyID, named("山阳")->InfluenceID}, 90);
    EXPECT_EQ(order.way().lost, lost) << "who attacks the seller isn't let go any more";

    army->ArmyCount = {}, army->ArmyCount[0] = 1200;
    openWindow<InfluenceArmyPlanWin>(army->ArmyID).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-lost");
    EXPECT_TRUE(player.sees("恐受其守军攻击，全军恐将覆没于途中。"));
    closeAll();
}

/// Nobody there outwits anybody.
static void makeDull(const City& place) {
    for (Hero& one : story().tHero)
        if (one.InfluenceID == place.InfluenceID) one.Intelligence = 50;
}
/// Armies that arrive together are foretold what they can do together.
TEST_P(OrderWindows, armiesOfOneLordKnowOfOneAnother) {
    play("C10");
    City& home = seat();
    home.ArmyCount = 90000, power().Money = 10000000;
    City& target = *story().getCityByName("会稽").at(0);
    makeDull(target);
    std::vector<int> days;
    for (int i = 0; i < 3; ++i) {
        ArmyOrder raising = ArmyOrder::proposal(home);
        raising.share(15000);
        ASSERT_TRUE(raising.carryOut().done) << raising.refusal();
        MarchOrder order = MarchOrder::proposal(*getArmy(raising.raised));
        order.city = target.CityID;
        const MarchOrder::Siege siege = order.siege(order.way());
        EXPECT_EQ(int(siege.friends.size()), i);
        days.push_back(siege.days ? siege.days : 1000);
        ASSERT_TRUE(order.carryOut().done);
    }
    EXPECT_EQ(days[0], 1000);
    EXPECT_LT(days[2], days[0]);
}
/// Who was sent first counts, however much sooner or later he arrives.
TEST_P(OrderWindows, theNextPlanKnowsWhoIsOnHisWayAlready) {
    play("C19");
    City& target = *story().getCityByName("寿春").at(0);
    target.ArmyCount = 8000;
    for (Army* army : target.getCityFightArmyList()) army->ArmyCount = {}, army->dealData();
    std::string first, said;
    for (const char* from : {"下邳", "彭城"}) {
        ArmyOrder raising = ArmyOrder::proposal(*story().getCityByName(from).at(0));
        raising.share(first.empty() ? 17000 : 8000);
        ASSERT_TRUE(raising.carryOut().done) << raising.refusal();
        auto& plan = openWindow<InfluenceArmyPlanWin>(raising.raised);
        plan.setDestination({.city = target.CityID});
        look("InfluenceArmyPlanWin-friends");
        said = plan.find<stage::TextField>("txtAdvice")->text();
        if (!first.empty()) break;
        first = getArmy(raising.raised)->Name;
        player.tap("出征");
        player.wait(0.4);
        closeAll();
    }
    EXPECT_NE(said.find(first), std::string::npos) << said;
    closeAll();
}
static City& named(const char* name) { return *story().getCityByName(name).at(0); }
static MarchOrder raiseAgainst(City& home, int men, const City& target) {
    ArmyOrder raising = ArmyOrder::proposal(home);
    raising.share(men);
    EXPECT_TRUE(raising.carryOut().done) << raising.refusal();
    MarchOrder order = MarchOrder::proposal(*getArmy(raising.raised));
    order.city = target.CityID;
    return order;
}
/// A careful leader of few men turns round before strong walls, or lets go once they fire at him, unless he
/// is told to strike back.
TEST_P(OrderWindows, aPlanCountsOnlyOnWhoWillStay) {
    play("C19");
    City& target = named("盐渎");
    target.ArmyCount = 3500;
    MarchOrder order = raiseAgainst(named("下邳"), 4200, target);
    Army& careful = *getArmy(order.army);
    careful.Leader()->PersonalityID = PersonalityId("P4");
    for (const bool isTold : {false, true}) {
        order.reactions[1] = isTold ? MarchOrder::Always : MarchOrder::Leader;
        const MarchOrder::Siege siege = order.siege(order.way());
        EXPECT_GT(siege.days, 0);
        EXPECT_EQ(siege.refuses, !isTold);
        EXPECT_EQ(siege.isSure(), isTold);
    }
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-careful");
    EXPECT_TRUE(player.sees("恐不肯强攻"));
    closeAll();

    target.ArmyCount = 10500, named("下邳").ArmyCount = 40000;
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    const MarchOrder next = raiseAgainst(named("下邳"), 8000, target);
    for (const bool isTold : {true, false}) {
        careful.BeBeated = isTold ? 2 : 0;
        EXPECT_EQ(next.siege(next.way()).isSure(), isTold);
    }
    openWindow<InfluenceArmyPlanWin>(next.army).setDestination({.city = next.city});
    look("InfluenceArmyPlanWin-faint");
    EXPECT_TRUE(player.sees(careful.Name + "恐不肯强攻，未计在内"));
    closeAll();
}
/// Whom nobody outwits stands alone before the walls until his friends are there.
TEST_P(OrderWindows, aPlanKnowsWhomARuseHoldsUp) {
    play("C19");
    City &home = named("下邳"), &target = named("寿春");
    home.ArmyCount = 40000, target.ArmyCount = 8500;
    for (Army* army : target.getCityFightArmyList()) army->ArmyCount = {}, army->dealData();
    const MarchOrder first = raiseAgainst(home, 13000, target), second = raiseAgainst(home, 7000, target);
    const Army* late = getArmy(second.army);
    ASSERT_GT(second.way().delayed, first.way().delayed);
    EXPECT_FALSE(first.siegeOf(target.CityID, first.way(), late).isSure());
    makeDull(target);
    EXPECT_TRUE(first.siegeOf(target.CityID, first.way(), late).isSure());
}
/// On open ground it fights whom it reaches from there, be it that this costs nobody.
TEST_P(OrderWindows, aPlanNamesWhomItFightsOnOpenGround) {
    play("C19");
    City& target = named("盐渎");
    power().setInfluenceEnemy(target.InfluenceID);
    const MarchOrder order = raiseAgainst(named("下邳"), 16000, target);
    const MapPoint gate = World::getCenterPoint(target);
    for (const int men : {750, 20000}) {
        target.ArmyCount = men;
        auto& plan = openWindow<InfluenceArmyPlanWin>(order.army);
        plan.setDestination({.point = {gate.x - 90, gate.y}});
        look("InfluenceArmyPlanWin-open" + std::to_string(men));
        EXPECT_TRUE(player.sees("此后会攻打近旁的盐渎"));
        EXPECT_EQ(player.sees("旬内可破，扎营可免"), men == 750);
        EXPECT_EQ(player.sees("旬内难破，约再折损"), men != 750);
        closeAll();
    }
}
/// Who outnumbers each of three armies doesn't wait behind his walls until they are all there.
TEST_P(OrderWindows, aPlanCountsAGarrisonThatComesOut) {
    play("C10");
    seat().ArmyCount = 90000, power().Money = 10000000;
    for (bool isFirst : {true, false, false}) {
        const MarchOrder order = raiseAgainst(seat(), 14000, named("嘉兴"));
        openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
        look("InfluenceArmyPlanWin-sally");
        EXPECT_EQ(player.sees("恐出城各个击破"), !isFirst);
        EXPECT_FALSE(order.siege(order.way()).isSure());
        closeAll();
        ASSERT_TRUE(order.carryOut().done) << order.refusal();
    }
}
/// From Xiapi, where 8,000 men hold the walls.
static MarchOrder againstShouchun() {
    City& target = *story().getCityByName("寿春").at(0);
    for (Army* army : target.getCityFightArmyList()) army->ArmyCount = {}, army->dealData();
    target.ArmyCount = 8000;
    ArmyOrder raising = ArmyOrder::proposal(*story().getCityByName("下邳").at(0));
    EXPECT_TRUE(raising.carryOut().done) << raising.refusal();
    MarchOrder order{raising.raised};
    order.city = target.CityID;
    return order;
}
/// Two armies of 25,000 before Shouchun were lost because one of 4,600 was on its way home to it.
TEST_P(OrderWindows, aPlanCountsWhoIsMarchingToTheWallsAlready) {
    play("C19");
    const MarchOrder order = againstShouchun();
    City& target = *getCity(order.city);
    const MarchOrder::Siege before = order.siege(order.way());
    ASSERT_GT(before.days, 0);
    EXPECT_EQ(before.coming, 0);

    Army& late = *target.getInfluence()->getArmyList().front();
    late.ArmyCount = {}, late.ArmyCount[0] = 20000;
    late.isOut = 1, late.Position.clear(), late.TargetCity = target.CityID;
    late.ArmyX = target.nX - 1000, late.ArmyY = target.nY;
    late.MovePath = GlobalConstant::world->getPath(late, target).path;
    late.dealData();
    const MarchOrder::Siege after = order.siege(order.way());
    EXPECT_EQ(after.coming, late.getArmyCount());
    EXPECT_TRUE(!after.days || after.days > before.days) << after.days;
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-coming");
    EXPECT_TRUE(player.sees("正赶往城中"));
    closeAll();
}
/// 299 men held the walls, and 11,900 who travelled as an order reached them a day later.
TEST_P(OrderWindows, aPlanCountsMenWhoTravelToTheWallsWithoutAnArmy) {
    play("C19");
    const MarchOrder order = againstShouchun();
    const City& target = *getCity(order.city);
    const int days = order.siege(order.way()).days;
    ASSERT_TRUE(
        file(Transfer{target.CityID, 20000, std::nullopt, {}, false, target.CityID, target.InfluenceID}, 1));
    const MarchOrder::Siege after = order.siege(order.way());
    EXPECT_EQ(after.coming, 20000);
    EXPECT_TRUE(!after.days || after.days > days) << after.days;
}
/// 2,600 men were sent past 29,000 who besieged a town beside their goal.
TEST_P(OrderWindows, aPlanCountsWhoStandsBesideItsWay) {
    play("C19");
    const MarchOrder order = againstShouchun();
    City &target = *getCity(order.city), &home = named("陈国");
    ASSERT_TRUE(order.siege(order.way()).isSure());
    Army besieger = home.makeArmyToFight();
    besieger.ArmyCount[0] = 40000, besieger.LeaderID = home.getArmyOtherHero().at(0)->HeroID;
    besieger.Name = "袁军", besieger.isOut = 1, besieger.Position.clear();
    besieger.ArmyX = target.nX + 100, besieger.ArmyY = target.nY;
    const Army* enemy = story().addArmy(besieger);
    ASSERT_TRUE(enemy);
    EXPECT_FALSE(order.siege(order.way()).waiting) << "there is peace";
    power().setInfluenceEnemy(home.InfluenceID);
    const MarchOrder::Siege siege = order.siege(order.way());
    EXPECT_EQ(siege.waiting, enemy->ArmyID);
    EXPECT_FALSE(siege.isSure());
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-waiting");
    EXPECT_TRUE(player.sees("就在沿途"));
    closeAll();
}
/// 16,000 men were wiped out on their way to a sure siege by an army that had rested a day away from it.
TEST_P(OrderWindows, aPlanCountsWhoIsAboutToCrossItsWay) {
    play("C19");
    const MarchOrder order = againstShouchun();
    City &target = *getCity(order.city), &near = named("陈国");
    near.NearCity = IdList<CityKind>(target.CityID.text());
    near.ArmyCount = 90000;
    Army resting = near.makeArmyToFight();
    resting.ArmyCount[0] = 40000, resting.LeaderID = near.getArmyOtherHero().at(0)->HeroID;
    story().addArmy(resting);
    EXPECT_TRUE(order.siege(order.way()).isSure()) << "there is peace";
    power().setInfluenceEnemy(near.InfluenceID);
    const MarchOrder::Siege siege = order.siege(order.way());
    EXPECT_EQ(siege.lurking, near.CityID);
    EXPECT_FALSE(siege.isSure());
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-lurking");
    EXPECT_TRUE(player.sees("陈国驻有敌军"));
    closeAll();
}
/// A siege was promised for the tenth day, and on the eleventh a new season manned the walls with 12,000 men.
TEST_P(OrderWindows, aPlanCountsWhomTheSeasonCallsUp) {
    play("C19");
    const MarchOrder order = againstShouchun();
    City& target = *getCity(order.city);
    story().nGameRounds += 2, story().setGameTime(); // ten days are left of January, and of winter
    target.isAutoNormalSoldier = 0;
    const MarchOrder::Siege quiet = order.siege(order.way());
    ASSERT_GT(quiet.days, 0);
    EXPECT_EQ(quiet.called, 0);
    target.isAutoNormalSoldier = 1;
    const MarchOrder::Siege called = order.siege(order.way());
    EXPECT_GT(called.called, 0);
    EXPECT_TRUE(!called.days || called.days > quiet.days) << called.days;
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-season");
    EXPECT_TRUE(player.sees("换季时城中还将征兵"));
    closeAll();
    const int before = target.ArmyCount;
    Round().finish();
    EXPECT_GT(target.ArmyCount, before + called.called / 2) << "and they come, though some may march on";
}
/// Kuaiji has a cleverer head than an army without advisers, and confuses it on its way.
TEST_P(OrderWindows, aPlanCountsTheDaysThatRusesCost) {
    play("C10");
    City& home = seat();
    home.ArmyCount = 90000, power().Money = 10000000;
    ArmyOrder raising = ArmyOrder::proposal(home);
    raising.lieutenant.clear(), raising.counsellor.clear();
    raising.share(15000);
    ASSERT_TRUE(raising.carryOut().done) << raising.refusal();
    MarchOrder order = MarchOrder::proposal(*getArmy(raising.raised));
    order.city = story().getCityByName("会稽").at(0)->CityID;
    const MarchOrder::Way way = order.way();
    ASSERT_GT(way.delayed, 0);
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = order.city});
    look("InfluenceArmyPlanWin-ruse");
    EXPECT_TRUE(player.sees("恐中计耽误约" + std::to_string(way.delayed) + "日"));
    closeAll();
    ASSERT_TRUE(order.carryOut().done);
    Round().finish();
    const Army& confused = *getArmy(order.army);
    ASSERT_EQ(confused.Status, spirits::Chaos);
    const int days = recoversIn(confused); // whatever he orders now, it first has to recover
    openWindow<InfluenceArmyPlanWin>(order.army).setDestination({.city = home.CityID});
    look("InfluenceArmyPlanWin-confused");
    EXPECT_TRUE(player.sees("还需" + std::to_string(days) + "日方能前行"));
    order.city = home.CityID;
    EXPECT_GE(order.way().days, days);
}
TEST_P(OrderWindows, theNextArmyIsSentElsewhere) {
    play("C10");
    CityId besieged;
    for (int i = 0; i < 2; ++i) {
        ArmyOrder raising = ArmyOrder::proposal(seat());
        ASSERT_TRUE(raising.carryOut().done);
        const MarchOrder order = MarchOrder::proposal(*getArmy(raising.raised));
        if (i == 0) ASSERT_TRUE(order.carryOut().done) << order.refusal();
        else {
            EXPECT_NE(order.city, besieged);
            EXPECT_NE(order.way().worst, besieged) << "nor past the first one's siege";
        }
        besieged = order.city;
    }
}

/// It used to march past the first one's siege to a kiln.
TEST_P(OrderWindows, theNextArmyHelpsWhereTheFirstMayFail) {
    play("C10");
    MarchOrder first = raiseAgainst(named("吴郡"), 14000, named("乌程"));
    const MarchOrder second = raiseAgainst(named("吴郡"), 14000, named("乌程"));
    ASSERT_FALSE(first.siege(first.way()).isSure());
    openWindow<InfluenceArmyPlanWin>(first.army).setDestination({.city = first.city});
    look("InfluenceArmyPlanWin-help");
    EXPECT_TRUE(player.sees("若与吴郡的" + getArmy(second.army)->Name + "同往"));
    closeAll();
    EXPECT_NE(MarchOrder::proposal(*getArmy(second.army)).city, first.city);
    ASSERT_TRUE(first.carryOut().done) << first.refusal();
    const MarchOrder next = MarchOrder::proposal(*getArmy(second.army));
    EXPECT_EQ(next.city, first.city);
    EXPECT_TRUE(next.siege(next.way()).isSure());

    // Not when an enemy waits for him to leave a greater place.
    const auto helper = [&] { return first.companion(first.city, first.way()).army; };
    EXPECT_EQ(helper(), getArmy(second.army));
    City& enemy = named("成都");
    enemy.ArmyCount = 300000, power().setInfluenceEnemy(enemy.InfluenceID);
    enemy.getInfluence()->Leader()->AmbitionID = ambition::Throne;
    named("吴郡").NearCity.add(enemy.CityID);
    EXPECT_EQ(helper(), nullptr);
    EXPECT_NE(MarchOrder::proposal(*getArmy(second.army)).city, first.city);
}

/// Without a war one is found; then no other begins against more men than ours while an enemy is near.
TEST_P(OrderWindows, warsAreEndedBeforeOthersBegin) {
    play("C4", "E00016");
    ArmyOrder raising = ArmyOrder::proposal(seat());
    ASSERT_TRUE(raising.carryOut().done);
    const Army& army = *getArmy(raising.raised);
    const MarchOrder first = MarchOrder::proposal(army);
    ASSERT_TRUE(first.breaksPeace());
    for (City* near : MarchOrder::targets(army))
        if (near->InfluenceID != first.opponent()) {
            if (near->InfluenceID) power().setInfluenceEnemy(near->InfluenceID);
            near->ArmyCount += 1000000; // too strong to be attacked
        }
    ASSERT_FALSE(story().getInfluenceList_Enemy(power().InfluenceID).empty());
    EXPECT_FALSE(MarchOrder::proposal(army).city);
    auto& plan = openWindow<InfluenceArmyPlanWin>(army.ArmyID);
    plan.setDestination({.city = first.city});
    look("another-war");
    EXPECT_NE(plan.find<stage::TextField>("txtAdvice")->text().find("开战，我方已与"), std::string::npos);
    closeAll();
}

/// What an army meets before its goal is in the plan, and nothing is promised beyond it.
TEST_P(OrderWindows, aPlanNamesWhatTheArmyMeets) {
    auto named = [](const char* name) { return story().getCityByName(name).at(0); };
    std::string said;
    auto says = [&](const char* words) { return said.find(words) != std::string::npos; };
    auto march = [&](const char* from, const char* to) {
        City& home = seat();
        ArmyOrder raising = ArmyOrder::proposal(home);
        EXPECT_TRUE(raising.carryOut().done) << from;
        Army& army = *getArmy(raising.raised);
        army.FormationID = FormationId("F1"), army.Position = named(from)->CityID;
        MarchOrder order = MarchOrder::proposal(army);
        order.city = named(to)->CityID;
        auto& window = openWindow<InfluenceArmyPlanWin>(army.ArmyID);
        window.setDestination({.city = order.city});
        look(std::string("InfluenceArmyPlanWin-") + to);
        said = window.find<stage::TextField>("txtAdvice")->text();
        closeAll();
        return order;
    };
    play("C10");
    MarchOrder order = march("秣陵", "彭泽"); // a port on the river bars the way
    EXPECT_EQ(order.way().barrier, named("芜湖")->CityID);
    EXPECT_TRUE(says("芜湖扼守去路") && !says("破城")) << said;
    order = march("牛渚矶", "巢湖"); // the same port, passed at a distance
    EXPECT_FALSE(order.way().barrier);
    EXPECT_EQ(order.formation(), ArmyOrder::stormingFormation());
    play("C30", "E00016");
    order = march("曹州", "鄄城"); // from where it lies there it strikes a marsh of others as well
    EXPECT_TRUE(says("巨野泽") && says("徐圆朗")) << said;
    play("C3", "E00016");
    order = march("洛阳", "函谷关"); // past a mine of others, into a place of one's own
    EXPECT_TRUE(order.newEnemies(order.way()).empty() && !says("开战")) << said;
    EXPECT_EQ(order.formation(), "F1");
}

/// Sieges are played as they were planned: what the scouts say is what comes true, but for luck.
TEST_P(OrderWindows, aPlanForetellsWhatThenHappens) {
    int right = 0, taken = 0, all = 0;
    for (const char* who : {"C1", "C2", "C5", "C10", "C16", "C17"})
        for (std::size_t which : {0, 5}) { // the weakest around, and a stronger one
            play(who);
            auto places = power().getCityList();
            std::erase_if(places, [](City* one) { return !ArmyOrder::proposal(*one).refusal().empty(); });
            if (places.empty()) continue;
            ArmyOrder raising = ArmyOrder::proposal(
                **std::ranges::max_element(places, {}, [](City* place) { return place->ArmyCount; }));
            ASSERT_TRUE(raising.carryOut().done);
            MarchOrder march = MarchOrder::proposal(*getArmy(raising.raised));
            auto targets = MarchOrder::targets(*getArmy(raising.raised));
            std::erase_if(targets, [&](City* one) {
                return march.city = one->CityID, one->getArmyCount() < 500 || !march.refusal().empty();
            });
            if (targets.size() <= which) continue;
            march.city = targets[which]->CityID;
            const bool foretold = march.siege(march.way()).days > 0;
            march.carryOut();
            const Army* army = getArmy(raising.raised);
            for (int round = 0;
                 round < 12 && getArmy(raising.raised) == army && army->AttackCity == march.city; ++round)
                Round().finish();
            const bool ours = getCity(march.city)->isOfPlayer();
            right += ours == foretold, taken += ours, ++all;
        }
    EXPECT_GE(all, 8);
    EXPECT_GE(right * 4, all * 3);
    EXPECT_GT(taken, 0);
}
