#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "kit/KitTest.h"
#include "core/Random.h"
#include "model/action/Heard.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/HandOver.h"
#include "model/court/Capital.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/influence/Mutiny.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/Rescue.h"
#include "model/orders/SoldierOrder.h"
#include "model/orders/TaxOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "model/world/Reports.h"
#include "screens/city/Advised.h"
#include "stage/Files.h"
#include <cmath>

/// Panels advise; here somebody listens.
struct Advice : testing::Test {
    void open(const char* story_, const char* power) {
        std::string error;
        ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/" + story_ + ".sqlite", error))
            << error;
        GlobalConstant::InfluenceID = InfluenceId(power);
        story().setInfluenceID(GlobalConstant::InfluenceID);
        setRandomSeed(1);
    }
    void TearDown() override { closeGame(); }
    Screen screen;
    Advised adviser{screen.player};
};

TEST_F(Advice, everyButtonOpensWhatCanBeConfirmed) {
    for (auto [code, power] : {std::pair("E00008", "C1"), {"E00016", "C22"}}) {
        open(code, power);
        for (int round = 0; round < 12; ++round, Round().finish()) {
            const bool busy = round % 3 == 2; // all officials have acted
            for (Hero* hero : busy ? story().getOfficalList(InfluenceId(power)) : Heroes())
                hero->setHeroAction(true);
            for (const City* place : story().getInfluenceCity(InfluenceId(power)))
                for (const PlaceAdvice& advice : adviceFor(*place))
                    if (advice.action) {
                        EXPECT_EQ(adviser.follow(advice, false), "")
                            << place->Name << ": " << advice.text << " [" << advice.button << "]";
                    }
        }
        closeGame();
    }
    EXPECT_GT(adviser.opened, 200);
}

TEST_F(Advice, missingGrainIsAWholeNumber) {
    open("E00008", "C19");
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.getCapital()->ArmyCount += 33; // a man eats a hundredth a day
    power.Food -= int(forecastOf(power).least) + 5000, power.isFoodShort = true;
    const std::string text = adviceFor(*power.getCapital()).front().text;
    ASSERT_NE(text.find("还缺"), std::string::npos) << text;
    EXPECT_EQ(text.find('.'), std::string::npos) << text;
}

/// Who has just left another lord is seldom loyal; a city with all its men was lost without a word before.
TEST_F(Advice, whoMightTakeAPlaceIsCalledToTheSeat) {
    open("E00008", "C19");
    const City& town = *story().getCityByName("彭城").at(0);
    const Heroes all = story().getOfficalList(town.InfluenceID);
    Hero& rebel = **std::ranges::find(all, "陈到", &Hero::getFullName);
    rebel.Position = town.CityID, rebel.Power = 120, rebel.dealData();
    EXPECT_TRUE(mutineersIn(town).empty());
    rebel.clearOffical(), rebel.Income = 0, rebel.Honor = 2, rebel.AmbitionID = ambition::Throne;
    rebel.Friendly = getHero(getInfluence(town.InfluenceID)->LeaderID)->Friendly > 500 ? 0 : 999;
    rebel.dealData();
    EXPECT_EQ(mutineersIn(town), Heroes{&rebel});
    tellOfMutineers(*getInfluence(town.InfluenceID));
    EXPECT_EQ(GlobalConstant::world->reports<TurnResult>().back().content, "陈到忠诚不足，恐怕会据彭城自立");
    const PlaceAdvice advice = adviceFor(town).front();
    EXPECT_NE(advice.text.find("陈到忠诚不足，恐怕会据彭城自立"), std::string::npos) << advice.text;
    ASSERT_TRUE(advice.action);
    EXPECT_EQ(adviser.follow(advice, true), "");
    EXPECT_TRUE(mutineersIn(town).empty()) << "he is on his way";

    endAll<Journey>(rebel.HeroID), rebel.Position = getInfluence(town.InfluenceID)->Leader()->Position;
    rebel.Control = 50; // the men there don't need him
    for (Hero* other : all) other->setHeroAction(other != &rebel);
    for (const int loyalty : {2, 100}) {
        rebel.Honor = loyalty;
        EXPECT_EQ(std::ranges::count(SummonsOrder::proposal(town).officers, rebel.HeroID), loyalty == 100)
            << "nobody calls him back";
    }
}

/// A newcomer goes to live in a town, and the governor whom he has just hired takes his capital.
TEST_F(Advice, whoMightTakeTheSeatFollowsHisRuler) {
    open("E00008", "C19");
    const Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    const City &seat = *power.getCapital(), &camp = *story().getCityByName("吕县").at(0);
    Hero &ruler = *power.Leader(), &rebel = *seat.getCityOffical().back();
    rebel.clearOffical(), rebel.Sex = "男", rebel.Power = 300, rebel.Income = 0, rebel.Honor = 2;
    rebel.AmbitionID = ambition::Throne, rebel.Friendly = ruler.Friendly > 500 ? 0 : 999;
    rebel.dealData();
    ASSERT_TRUE(mutineersIn(seat).empty()) << "under his ruler's eyes";
    for (const bool arrived : {false, true}) { // the ruler
        if (arrived) endAll<Journey>(ruler.HeroID), ruler.Position = camp.CityID, ruler.dealData();
        else ruler.moveCity(camp.CityID);
        ASSERT_EQ(mutineersIn(seat), Heroes{&rebel});
        EXPECT_EQ(adviceFor(seat).front().button, "派遣人才") << adviceFor(seat).front().text;
        EXPECT_EQ(TransferOrder::proposal(seat).to, camp.CityID);
    }
}

/// Somebody willing waited for months in a pass that had no men left to call.
TEST_F(Advice, aWarningDoesNotHideWhatCanBeDone) {
    open("E00008", "C50");
    City& pass = *story().getCityByName("潼关").at(0);
    pass.ArmyCount = 500, pass.NormalSoldier = 0;
    const PlaceAdvice advice = adviceFor(pass).front();
    EXPECT_EQ(advice.button, "录用人才") << advice.text;
    EXPECT_TRUE(advice.text.find("守军只有500人") < advice.text.find("招揽")) << advice.text;
}

/// A market took the only general of its neighbour.
TEST_F(Advice, whoIsMissedLeastIsCalledAway) {
    open("E00008", "C19");
    const City& town = *story().getCityByName("盱眙").at(0);
    auto called = [&] { return getHero(SummonsOrder::proposal(town).officers.at(0)); };
    Hero* first = called();
    first->Intelligence += 300;
    EXPECT_NE(called(), first);
    EXPECT_EQ(called()->Position, first->Position) << "as near as he";
}

/// 下邳 is quiet, and a town beside it is about to be stormed.
TEST_F(Advice, helpIsAdvisedAndArrivesBeforeThePlaceFalls) {
    open("E00008", "C19");
    const City& seat = *story().getCityByName("下邳").at(0);
    City *town = nullptr, *camp = nullptr;
    for (City* near : seat.getNearCity2Influence(seat.InfluenceID))
        for (City* foreign : near->getNearCity())
            if (foreign->InfluenceID && foreign->InfluenceID != seat.InfluenceID &&
                !groupOfficers(foreign->getArmyOtherHero(), 80, false).empty())
                town = near, camp = foreign;
    ASSERT_TRUE(town && camp);
    town->ArmyCount = 3000, town->ChengFang = 100, camp->ArmyCount = 40000;
    Army* enemy = raiseFromGarrison(*camp, groupOfficers(camp->getArmyOtherHero(), 80, false).front(), 20000,
                                    City::siege);
    ASSERT_TRUE(enemy);
    marchOut(*enemy, *camp, GlobalConstant::world->getPath2City(*camp, *town).path, town->CityID);

    const auto all = adviceFor(seat);
    ASSERT_EQ(all.front().button, "驰援" + town->Name) << all.front().text;
    EXPECT_NE(all.front().text.find("恐怕守不过"), std::string::npos) << all.front().text;
    EXPECT_TRUE(adviceFor(*town).front().action) << "the town asks for it, too";

    // 射阳 sent two thirds of its men to a neighbour who held out anyway, and fell.
    const Cities beside = seat.getNearCity2Influence(seat.InfluenceID);
    City& border = *beside.at(beside.front() == town);
    const InfluenceId owner = std::exchange(border.InfluenceID, camp->InfluenceID);
    const int men = std::exchange(border.ArmyCount, 200000);
    story().updateInfluenceLeague(seat.getInfluence()->getLeagueInfo(camp->InfluenceID), -1);
    story().config().StoryOpenning.truce = 0;
    const auto best = [&] { return Rescue::proposal(*town, Threat::to(*town)); };
    EXPECT_TRUE(Rescue::proposal(seat, *town, Threat::to(*town))->baresHome()) << border.Name << " waits";
    ASSERT_NE(best()->from, seat.CityID);
    EXPECT_NE(adviceFor(seat).front().button, "驰援" + town->Name) << "others go first";
    border.InfluenceID = owner, border.ArmyCount = men;
    EXPECT_FALSE(Rescue::proposal(seat, *town, Threat::to(*town))->baresHome());
    for (int forms = 0; forms < 2; ++forms) // an army is raised, then it marches
        if (const PlaceAdvice advice = adviceFor(seat).front(); advice.button == all.front().button) {
            EXPECT_EQ(adviser.follow(advice, true), "");
        }
    EXPECT_NE(adviceFor(seat).front().button, all.front().button) << "it is on its way";
    for (int round = 0; round < 2; ++round) Round().finish();
    EXPECT_EQ(town->InfluenceID, seat.InfluenceID);
    EXPECT_FALSE(town->getCityFightArmyList().empty());
}

/// Obeying panels, he sent two thirds of them to an ironworks, and the city fell.
TEST_F(Advice, anAttackedPlaceKeepsItsMen) {
    open("E00008", "C19");
    City& seat = *story().getCityByName("下邳").at(0);
    City* camp = nullptr;
    for (City* near : seat.getNearCity2Influence(seat.InfluenceID))
        for (City* foreign : near->getNearCity())
            if (foreign->InfluenceID && foreign->InfluenceID != seat.InfluenceID &&
                !groupOfficers(foreign->getArmyOtherHero(), 80, false).empty())
                camp = foreign;
    ASSERT_TRUE(camp);
    auto raise = [](City& from, int men) {
        from.ArmyCount = 20000;
        return raiseFromGarrison(from, groupOfficers(from.getArmyOtherHero(), 80, false).front(), men,
                                 City::siege);
    };
    const Army* army = raise(seat, 8000);
    Army* enemy = raise(*camp, 12000);
    ASSERT_TRUE(army && enemy);
    marchOut(*enemy, *camp, GlobalConstant::world->getPath2City(*camp, seat).path, seat.CityID);
    const int men = seat.getArmyCount();
    for (int forms = 0; forms < 5; ++forms)
        if (const PlaceAdvice advice = adviceFor(seat).front(); advice.action) adviser.follow(advice, true);
    EXPECT_GE(seat.getArmyCount(), men);
    EXPECT_FALSE(MarchOrder::proposal(*army).city) << "he isn't told where else it could go";

    enemy->ArmyCount = {}, enemy->ArmyCount[0] = 2000;
    enemy->ArmyX = seat.nX + 300, enemy->ArmyY = seat.nY, enemy->dealData();
    ASSERT_TRUE(raise(seat, 5000)) << "there are two now";
    auto button = [&] { return adviceFor(seat).front().button; };
    ASSERT_EQ(button(), "出城迎敌");
    EXPECT_EQ(adviser.follow(adviceFor(seat).front(), true), "");
    EXPECT_NE(button(), "出城迎敌") << "one is enough against so few";
}

/// 长社 sent its men to a town far away, and 许昌, next door, took it; others marched against a neighbour
/// with whom there was peace.
TEST_F(Advice, aBorderPlaceIsNotStripped) {
    open("E00008", "C1");
    auto place = [](const char* name) -> City& { return *story().getCityByName(name).at(0); };
    City &border = place("长社"), &town = place("巨野泽"), &city = place("泰山郡");
    town.ArmyCount = 0, town.People = 300000, town.LookID = look::Town;
    EXPECT_EQ(SoldierOrder::proposal(border, town).soldiers, 0) << "nobody comes yet: it is the first truce";
    EXPECT_GT(SoldierOrder::proposal(place("陈留"), town).soldiers, 0);
    EXPECT_NE(adviceFor(town).front().button, "从长社调兵");

    story().config().StoryOpenning.truce = 0;
    border.ArmyCount = 2000;
    const PlaceAdvice open = adviceFor(border).front();
    EXPECT_NE(open.text.find("许昌的敌军就在近旁"), std::string::npos) << open.text;
    EXPECT_EQ(open.button, "招募兵员");

    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    for (const Influence* enemy : story().getInfluenceList()) // else these come first
        if (power.isEnemyWithInfluence(enemy->InfluenceID))
            story().updateInfluenceLeague(power.getLeagueInfo(enemy->InfluenceID), 0);
    ArmyOrder order = ArmyOrder::proposal(city);
    ASSERT_TRUE(order.carryOut().done);
    ASSERT_TRUE(MarchOrder::proposal(*getArmy(order.raised)).breaksPeace()) << "it is all that he could take";
    const auto all = adviceFor(city);
    EXPECT_NE(all.front().button, "派兵出战") << all.front().text;
    EXPECT_TRUE(std::ranges::count(all, "派兵出战", &PlaceAdvice::button)) << "the ruler may";
}

/// 邢州 had 70,000 men and only its governor, and nobody spoke of an army.
TEST_F(Advice, menWithoutAGeneralCallOne) {
    open("E00008", "C1");
    City &city = *story().getCityByName("任城").at(0), &seat = *story().getCityByName("陈留").at(0);
    for (Hero* officer : city.getArmyOtherHero()) officer->Position = seat.CityID, officer->dealData();
    city.ArmyCount = 60000;
    auto advised = [&](const std::string& button) {
        const auto all = adviceFor(city);
        const auto found = std::ranges::find(all, button, &PlaceAdvice::button);
        return found == all.end() ? PlaceAdvice() : *found;
    };
    Hero& ruler = *getInfluence(city.InfluenceID)->Leader();
    ruler.Position = city.CityID, ruler.dealData();
    EXPECT_FALSE(ArmyOrder::hasGeneral(city)) << "he is needed at court";
    ruler.Position = seat.CityID, ruler.dealData();
    const Cities prey = MarchOrder::targets(ArmyOrder::proposal(city).draft());
    for (City* near : prey) near->ArmyCount += 1000000;
    EXPECT_FALSE(advised("传召人才").action) << "he would find nothing to take";
    for (City* near : prey) near->ArmyCount -= 1000000;
    const PlaceAdvice call = advised("传召人才");
    ASSERT_TRUE(call.action);
    EXPECT_EQ(adviser.follow(call, true), "");
    EXPECT_FALSE(advised("传召人才").action) << "he is on his way";
    for (int rounds = 0; rounds < 6 && city.getArmyOtherHero().empty(); ++rounds) Round().finish();
    EXPECT_TRUE(ArmyOrder::hasGeneral(city));
}

/// 长安 raised a fourth army of men who had just been sent there, and nothing was left for it to take.
TEST_F(Advice, armiesAreRaisedForAGoal) {
    open("E00016", "C1");
    const City& city = *story().getCityByName("长安").at(0);
    auto raises = [&] { return std::ranges::count(adviceFor(city), "组建部队", &PlaceAdvice::button); };
    EXPECT_EQ(raises(), 1);
    const Army army = ArmyOrder::proposal(city).draft();
    for (City* near : MarchOrder::targets(army)) near->ArmyCount += 1000000;
    EXPECT_EQ(raises(), 0);
}

/// A town of 17,500 men sent all but 2,700 of them to its salt works, which nobody marches on; and officials
/// were called to kilns to recruit some.
TEST_F(Advice, menAreKeptWhereSomebodyMarches) {
    open("E00008", "C51");
    City& enemy = *story().getCityByName("北海").at(0);
    enemy.ArmyCount = 60000;
    int settled = 0, mines = 0;
    for (City* near : Cities(enemy.getNearCity())) {
        handOver(*near, GlobalConstant::InfluenceID);
        const bool isSettled = near->isMatchCityLook(PlaceKind::SettledPlace);
        ++(isSettled ? settled : mines);
        EXPECT_EQ(menToHold(*near) > 0, isSettled) << near->Name;
        near->People = 90000;
        EXPECT_EQ(SoldierOrder::wantedIn(*near) > 0, isSettled) << near->Name;
    }
    EXPECT_TRUE(settled && mines);
}

/// Obeying panels, a governor took half his men to a village 38 days away, and another left his city for two
/// months to bring 1,000.
TEST_F(Advice, noGovernorIsSentAwayForMonths) {
    open("E00016", "C15");
    auto helpFor = [](const char* name, int share) {
        City& town = *story().getCityByName(name).at(0);
        town.InfluenceID = GlobalConstant::InfluenceID, town.NormalSoldier = 0;
        town.ArmyCount = SoldierOrder::wantedIn(town) * share / 100, town.dealData();
        return adviceFor(town).front();
    };
    const PlaceAdvice near = helpFor("当涂", 20), far = helpFor("将乐", 20);
    EXPECT_NE(near.button.find("调兵"), std::string::npos) << near.text;
    EXPECT_FALSE(far.action) << far.text << far.button;
}

/// He marched to a village's help, and no court was held that month.
TEST_F(Advice, theRulerIsNoRescuer) {
    open("E00016", "C15");
    const Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    City& seat = *power.Leader()->getPosition();
    City &town = *story().getCityByName("泾县").at(0), &camp = *story().getCityByName("歙州").at(0);
    town.InfluenceID = power.InfluenceID, town.ArmyCount = 1000, town.dealData(), camp.ArmyCount = 40000;
    Army* enemy = raiseFromGarrison(camp, groupOfficers(camp.getArmyOtherHero(), 80, false).front(), 20000,
                                    City::siege);
    ASSERT_TRUE(enemy);
    marchOut(*enemy, camp, GlobalConstant::world->getPath2City(camp, town).path, town.CityID);
    const Threat threat = Threat::to(town);
    EXPECT_TRUE(Rescue::proposal(seat, town, threat));
    for (Hero* official : seat.getArmyOtherHero())
        if (!official->isInfluenceLeader()) official->Position = CityId("C1"), official->dealData();
    ASSERT_EQ(ArmyOrder::proposal(seat).leader, power.LeaderID);
    EXPECT_FALSE(Rescue::proposal(seat, town, threat));
}

TEST_F(Advice, newOfficialsAreFoundForACityWithoutGovernor) {
    open("E00016", "C15");
    const City& city = *story().getCityByName("寿州").at(0);
    ASSERT_EQ(adviceFor(city).front().button, "任命太守");
    for (Hero* official : story().getOfficalList(city.InfluenceID))
        if (!official->isCityLeader()) official->Position.clear(), official->dealData(); // on his way
    const PlaceAdvice search = adviceFor(city).front();
    EXPECT_EQ(search.text, "此地没有太守，不会自行发展。眼下没有闲员可派，不如选拔新人。");
    EXPECT_EQ(adviser.follow(search, true), "");
    EXPECT_EQ(adviser.given, 1);
    EXPECT_EQ(adviceFor(city).front().button, "任命太守") << "he who was found";
    for (Hero* official : story().getOfficalList(city.InfluenceID))
        if (!official->isCityLeader()) official->Position.clear(), official->dealData();
    EXPECT_EQ(adviceFor(city).front().text, "此地没有太守，不会自行发展。眼下没有闲员可派。")
        << "once a season";
}

/// 射阳 called a general for its men; the next day he led 1,900 of them to the seat, and it called another.
TEST_F(Advice, aCalledGeneralStaysWithHisMen) {
    open("E00008", "C1");
    City &from = *story().getCityByName("任城").at(0), &to = *story().getCityByName("陈留").at(0);
    Heroes people = from.getArmyOtherHero();
    ASSERT_GE(people.size(), 2u);
    from.ArmyCount = 60000, to.ArmyCount = 3000;
    for (Hero* one : people) one->Control = 40, one->setHeroAction(false);
    Hero& general = **std::ranges::find_if(people, [&](auto* one) { return one->HeroID != from.LeaderID; });
    general.Control = 80, general.ArmyCount += 10000;
    const SoldierOrder order = SoldierOrder::proposal(from, to);
    EXPECT_GT(order.soldiers, 0);
    EXPECT_EQ(order.refusal(), "");
    EXPECT_NE(order.officer, general.HeroID);
}

/// 固始 had 54,000 men beside 54,300 of the enemy, and 300 were sent for, 37 days away.
TEST_F(Advice, nobodySendsForAHandful) {
    open("E00008", "C1");
    story().config().StoryOpenning.truce = 0;
    City& border = *story().getCityByName("长社").at(0);
    City& enemy = *story().getCityByName("许昌").at(0);
    border.NormalSoldier = 0, border.ArmyCount = 50000;
    for (auto [lacking, button] : {std::pair(300, false), {15000, true}}) {
        enemy.ArmyCount = 10000 + (border.getArmyCount() + lacking) * 3 / 2;
        story().getCityByName("陈留").at(0)->ArmyCount = 90000;
        const auto all = adviceFor(border);
        EXPECT_EQ(std::ranges::any_of(all, [](auto& one) { return one.button.ends_with("调兵"); }), button)
            << all.front().text;
    }
}

/// Works that wait for 100,000 conscripts lost all that had gathered to the red button beside them.
TEST_F(Advice, aCapitalKeepsItsConscripts) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    seat.NormalSoldier = 9000, seat.ArmyCount = 2000;
    auto calls = [&] { return std::ranges::count(adviceFor(seat), "招募兵员", &PlaceAdvice::button); };
    EXPECT_EQ(calls(), 1);
    ASSERT_TRUE(file(CapitalWorks{seat.InfluenceID, seat.CityID}, 360));
    EXPECT_EQ(calls(), 0);
    seat.EventID = state::War;
    EXPECT_EQ(calls(), 1) << "it is attacked";
}

/// The form opened with the rate that held already, and the year's only chance went for nothing.
TEST_F(Advice, taxesAreSetWhereAnotherRateIsBetter) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    auto asks = [&] { return std::ranges::count(adviceFor(seat), "调整税率", &PlaceAdvice::button); };
    seat.Tax = TaxOrder::proposal(seat).rate;
    EXPECT_EQ(asks(), 0);
    seat.Tax -= 5;
    EXPECT_EQ(asks(), 1);
}

/// 周泰 was called to lead an army; the next panel took him away to recruit, and one more made him governor.
TEST_F(Advice, whoWasJustCalledIsLeftInPeace) {
    open("E00008", "C1");
    const City &town = *story().getCityByName("任城").at(0),
               &village = *story().getCityByName("巨野泽").at(0);
    const SummonsOrder order = SummonsOrder::proposal(town);
    Hero& called = *getHero(order.officers.at(0));
    ASSERT_TRUE(order.carryOut().done);
    endAll<Journey>(called.HeroID), called.Position = town.CityID, called.dealData();
    for (Hero* one : story().getOfficalList(town.InfluenceID)) one->setHeroAction(one != &called);
    EXPECT_NE(SummonsOrder::proposal(village).officers.at(0), called.HeroID);
    for (Action* post : runningOf(styleOf<Heard>(), "post " + called.HeroID.text())) post->deleteAction();
    EXPECT_EQ(SummonsOrder::proposal(village).officers.at(0), called.HeroID) << "two months later";
}

/// A town sent two thirds of its men against a village, and its other neighbour took it.
TEST_F(Advice, whoMustHoldHisWallsSendsNoArmy) {
    open("E00008", "C1");
    story().config().StoryOpenning.truce = 0;
    City &border = *story().getCityByName("长社").at(0), &enemy = *story().getCityByName("许昌").at(0);
    for (City* place : story().getInfluenceCity(border.InfluenceID)) {
        for (Hero* officer : place->getArmyOtherHero())
            officer->Position = border.CityID, officer->dealData();
        for (Army* army : Armies(place->getCityArmyList())) army->removeArmy();
        place->ArmyCount = place == &border ? 60000 : 1000;
    }
    enemy.ArmyCount = 2000;
    EXPECT_EQ(adviceFor(enemy).front().button, "从长社出兵");
    enemy.ArmyCount = 80000;
    const PlaceAdvice advice = adviceFor(enemy).front();
    EXPECT_FALSE(advice.action) << advice.button;
    EXPECT_NE(advice.text.find("长社须防备许昌的敌军"), std::string::npos) << advice.text;
}

/// 陈留 saw nothing to do with 127,000 conscripts and 30 million in the treasury, at war with 16 powers.
TEST_F(Advice, moneyIsSpentWhileThereIsWar) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    Influence& power = *seat.getInfluence();
    power.Money = 30'000'000, seat.ArmyCount = 60000, seat.NormalSoldier = 90000;
    EXPECT_LT(forecastOf(power).days, Granary::endless);
    auto advises = [&](const char* button) {
        return std::ranges::count(adviceFor(seat), button, &PlaceAdvice::button) == 1;
    };
    for (const char* button : {"招募兵员", "封官加爵", "同盟联盟"}) EXPECT_TRUE(advises(button)) << button;
    EXPECT_TRUE(ConfermentOrder::proposal(seat).carryOut().done);
    EXPECT_FALSE(advises("封官加爵")); // dozens deserve one: the next ten days are early enough
    for (const Influence* enemy : story().getInfluenceList_Enemy(power.InfluenceID))
        story().updateInfluenceLeague(power.getLeagueInfo(enemy->InfluenceID), 0);
    EXPECT_FALSE(advises("招募兵员"));
    EXPECT_FALSE(advises("同盟联盟"));
}

/// 袁术's generals stood in mines with the 4,000 men whom their sieges had left them, while 60,000 waited at
/// his seat for somebody to lead them.
TEST_F(Advice, aWornArmyFetchesMen) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    Influence& power = *seat.getInfluence();
    const Cities mines = power.getCityList(PlaceKind::Mine);
    City& mine = **std::ranges::min_element(
        mines, {}, [&](const City* one) { return std::hypot(one->nX - seat.nX, one->nY - seat.nY); });
    for (const Influence* enemy : story().getInfluenceList_Enemy(power.InfluenceID))
        story().updateInfluenceLeague(power.getLeagueInfo(enemy->InfluenceID), 0);
    for (City& place : story().tCity) place.ArmyCount = place.isOfPlayer() ? 0 : 200000;
    seat.ArmyCount = 100000;
    Army* army =
        raiseFromGarrison(seat, groupOfficers(seat.getArmyOtherHero(), 80, false).front(), 3000, City::siege);
    ASSERT_TRUE(army);
    const ArmyId id = army->ArmyID;
    army->setArmyInside(mine.CityID);
    EXPECT_EQ(MarchOrder::quartersFor(*army), &seat);
    auto follow = [&](const City& place, const std::string& button) {
        const auto all = adviceFor(place);
        const auto found = std::ranges::find(all, button, &PlaceAdvice::button);
        return found == all.end() ? "isn't advised" : adviser.follow(*found, true);
    };
    EXPECT_EQ(follow(mine, "移驻陈留"), "");
    EXPECT_EQ(getArmy(id)->TargetCity, seat.CityID);

    getArmy(id)->setArmyInside(seat.CityID);
    EXPECT_FALSE(MarchOrder::quartersFor(*getArmy(id))) << "here are enough";
    EXPECT_EQ(follow(seat, "整编部队"), "");
    EXPECT_GE(getArmy(id)->getArmyCount(), 6000);
    EXPECT_EQ(follow(seat, "整编部队"), "isn't advised");
}

/// 高定 stood still for ten years among empty towns: his only officer is no general, and nobody spoke of
/// finding others.
TEST_F(Advice, smallRealmsGrow) {
    open("E00008", "C40");
    City& seat = *story().getCityByName("朱提").at(0);
    Influence& power = *seat.getInfluence();
    auto advised = [&](const char* button) {
        const auto all = adviceFor(seat);
        const auto found = std::ranges::find(all, button, &PlaceAdvice::button);
        return found == all.end() ? PlaceAdvice() : *found;
    };
    EXPECT_FALSE(advised("选拔人才").action) << "not for his last money";
    power.Money = 900'000;
    const std::size_t officials = officialsOf(power.InfluenceID).size();
    const PlaceAdvice search = advised("选拔人才");
    ASSERT_TRUE(search.action);
    EXPECT_EQ(adviser.follow(search, true), "");
    EXPECT_EQ(officialsOf(power.InfluenceID).size(), officials + 1);
    EXPECT_FALSE(advised("选拔人才").action) << "once a season";

    const Cities empty = MarchOrder::targets(ArmyOrder::proposal(seat).draft());
    for (Hero* official : officialsOf(power.InfluenceID))
        official->Control = 24, official->setHeroAction(false);
    EXPECT_FALSE(ArmyOrder::hasGeneral(seat)) << "two thirds of the men would leave the only city";
    const int men = std::exchange(seat.ArmyCount, 90000);
    EXPECT_TRUE(ArmyOrder::hasGeneral(seat)) << "the power has no better one";
    Hero& general = *officialsOf(power.InfluenceID).back();
    general.Control = 80, general.Position = story().getCityByName("平夷").at(0)->CityID, general.dealData();
    EXPECT_FALSE(ArmyOrder::hasGeneral(seat));
    seat.ArmyCount = men;
    EXPECT_TRUE(advised("组建部队").action) << "nobody rules there";
    for (City* place : empty)
        if (!place->InfluenceID) place->InfluenceID = InfluenceId("C1"), place->dealData();
    EXPECT_FALSE(advised("组建部队").action);
}

/// Seven cities asked for the same order each ten days, and the answer was always yes.
TEST_F(Advice, whoCallsMenEveryTenDaysLeavesItToTheGovernor) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    seat.getInfluence()->Money = 30'000'000, seat.ArmyCount = 60000;
    auto advises = [&](const char* button) {
        return std::ranges::count(adviceFor(seat), button, &PlaceAdvice::button) == 1;
    };
    for (int round = 0; round < 3; ++round) {
        seat.NormalSoldier = 90000;
        EXPECT_TRUE(advises("招募兵员")) << round;
        EXPECT_FALSE(advises("定下方针")) << round;
        ASSERT_TRUE(RecruitOrder::proposal(seat).carryOut().done);
        Round().finish();
    }
    seat.NormalSoldier = 90000;
    const auto all = adviceFor(seat);
    const auto plan = std::ranges::find(all, "定下方针", &PlaceAdvice::button);
    ASSERT_NE(plan, all.end());
    EXPECT_EQ(adviser.follow(*plan, true), "");
    EXPECT_EQ(seat.DevelopmentID, plan::War);
    EXPECT_FALSE(advises("招募兵员")) << "he sees to it";
    for (const Influence* enemy : story().getInfluenceList_Enemy(seat.InfluenceID))
        story().updateInfluenceLeague(seat.getInfluence()->getLeagueInfo(enemy->InfluenceID), 0);
    EXPECT_FALSE(advises("定下方针")) << "men are left to call";
    seat.NormalSoldier = 0;
    EXPECT_TRUE(advises("定下方针"));
    EXPECT_EQ(GovernorOrder::proposal(seat).plan, plan::Everything);
}

/// "一切安好" beside a billion taels, and nobody spoke of what they could build.
TEST_F(Advice, aCalmCityTellsOfItsGreatWork) {
    open("E00008", "C5");
    City& city = *story().getCityByName("襄阳").at(0);
    Influence& power = *city.getInfluence();
    for (Hero* one : story().getOfficalList(power.InfluenceID)) one->setHeroAction(true);
    for (const Influence* enemy : story().getInfluenceList_Enemy(power.InfluenceID))
        story().updateInfluenceLeague(power.getLeagueInfo(enemy->InfluenceID), 0);
    city.NormalSoldier = 0, city.isModifyTax = 1, city.ExtraContent.need.emplace();
    city.ArmyCount = SoldierOrder::wantedIn(city) - 1;
    city.LevelID = level::Five, power.Money = 30'000'000;
    setHeard("office", 10); // somebody has just got one
    EXPECT_TRUE(adviceFor(city).front().text.ends_with("执行本回合。")) << adviceFor(city).front().text;
    for (Speciality* store : story().getCitySpecialityByName(power.InfluenceID, "青砖")) store->Count = 50000;
    const auto text = [&] { return adviceFor(city).front().text; };
    EXPECT_NE(text().find("此地可以修建襄阳"), std::string::npos) << text();
    power.Money = 9'000'000;
    EXPECT_EQ(text().find("此地可以修建襄阳"), std::string::npos) << "more than half of it";
}
