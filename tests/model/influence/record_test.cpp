/*
 * Checks the lasting record of a power: its money, food and fame, its yearly marks, rank, name,
 * capital and emperor. Most of the tests circle around rank, where updateInfluenceLevel compares
 * people, money, fame and the ruler's credit with what the next title asks, raises the power or
 * reports what is missing, and collects the fee. Ranks are counted downwards, from S12 to S1 at
 * the top. Changed cities and heroes usually pass through dealData before the power is asked
 * again.
 */
#include "PowerTest.h"
#include "data/PlaceKinds.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/influence/Bonds.h"
#include "model/influence/Throne.h"

TEST_F(PowerTest, TreasuryAndGranaryKeepTheirBounds) {
    struct Case {
        int before;
        double change;
        int after;
    };
    // Both stores stay between 0 and 999999999. Fractions are rounded down, not towards the old
    // value: 10 + 0.5 stays 10, but 10 - 0.5 becomes 9.
    for (auto& c :
         {Case{100, -150, 0}, Case{999999990, 50, 999999999}, Case{10, 0.5, 10}, Case{10, -0.5, 9}}) {
        player.Money = player.Food = c.before;
        player.setMoney(c.change), player.setFood(c.change);
        EXPECT_EQ(player.Money, c.after);
        EXPECT_EQ(player.Food, c.after);
    }
    player.Famous = 20;
    player.setFamous(-50);
    EXPECT_EQ(player.Famous, 0);
}

TEST_F(PowerTest, MarksAndFarmland) {
    player.Events = IdList<PowerEventKind>("E3,U4,U2,E1,E13");
    // Two farmland marks stand in the list, and U4 is the one that counts. Clearing takes out
    // both; after that U1 is reported although the list doesn't hold it, so it is the default.
    EXPECT_EQ(player.getFarmlandSystem(), "U4");
    EXPECT_EQ(Influence::getFarmlandValue(PowerEventId("U4")).merger, 0.94);
    EXPECT_EQ(Influence::getFarmlandValue(PowerEventId("E3")).merger, 0);
    EXPECT_FALSE(player.isEvent({}));
    player.clearFarmlandSystem();
    EXPECT_EQ(player.Events.text(), "E3,E1,E13");
    EXPECT_EQ(player.getFarmlandSystem(), "U1");
    // The marks of yearly deeds last until the year turns: a refresh at (1, 0) keeps all three,
    // one at (0, 0) drops E1 and E13 but leaves E3.
    at(1, 0), player.refreshInfluenceEvents();
    EXPECT_EQ(player.Events.size(), 3);
    at(0, 0), player.refreshInfluenceEvents();
    EXPECT_EQ(player.Events.text(), "E3") << "deeds that can be done once a year";
}

TEST_F(PowerTest, DaysUntilTheNextYear) {
    at(0, 0);
    EXPECT_EQ(Influence::getLastDays2Year(), 360);
    // A year has 360 days, and the second number counts steps of ten days: 11 months and 2 steps
    // are 330 + 20 = 350 days, which leaves 10.
    at(11, 2);
    EXPECT_EQ(Influence::getLastDays2Year(), 10);
}

TEST_F(PowerTest, RisesWhenItHoldsWhatTheNextRankAsks) {
    struct Case {
        const char* rank;
        bool ofPlayer;
        int people, money, fame, credit;
        const char* after;
    };
    Hero &ruler = hero("H1"), &second = hero("H2");
    // Each limit is tried on both sides: 3000 people are enough where 2999 are not. The ruler's
    // credit is asked of the player but not of the computer, so the same 150000 people and fame of
    // 200 raise the one at once and the other only with 1000 credit. S1 has nothing above it and
    // stays.
    for (auto& c :
         {Case{"S12", false, 3000, 0, 0, 0, "S11"}, Case{"S12", false, 2999, 0, 0, 0, "S12"},
          Case{"S9", false, 150000, 0, 200, 0, "S8"}, Case{"S9", true, 150000, 0, 200, 999, "S9"},
          Case{"S9", true, 150000, 0, 200, 1000, "S8"}, Case{"S8", true, 500000, 1099999, 300, 3000, "S8"},
          Case{"S8", true, 500000, 1100000, 300, 3000, "S7"}, Case{"S1", false, 6000000, 0, 999, 0, "S1"}}) {
        Influence& p = c.ofPlayer ? player : other;
        bool first = true;
        for (City* place : p.getCityList()) {
            // All the people live in the first place, so the sum over the power is exactly the
            // number of the case.
            place->People = first ? c.people : 0, first = false;
            place->ArmyCount = 0, place->dealData();
        }
        p.StyleID = RankId(c.rank), p.Money = c.money, p.Famous = c.fame;
        (c.ofPlayer ? ruler : second).Credit = c.credit;
        p.updateInfluenceLevel();
        EXPECT_EQ(p.StyleID, c.after) << c.rank << " " << c.money << " " << c.credit;
    }
}

/// He reads what the next title asks for, and each season what alone is missing and what it will cost. It
/// comes by itself, to vassals too.
TEST_F(PowerTest, WhoWouldRiseKnowsWhatIsMissing) {
    City& seat = *player.getCityList(PlaceKind::AnyCity).front();
    Hero& ruler = hero("H1");
    for (City* place : player.getCityList()) {
        place->People = 40000000, place->LookID = LookId("L1"), place->AreaID = seat.AreaID;
        place->dealData();
    }
    // Strangers are moved to another area and the player is then given cities until he has 25, so
    // that land and people can't be what is missing.
    for (City* stranger : story().getAllCity())
        if (stranger->InfluenceID != player.InfluenceID)
            stranger->AreaID = AreaId("A99"), stranger->dealData();
    for (City* more : story().getAllCity())
        if (more->InfluenceID != third.InfluenceID && player.getCityCount() < 25)
            more->InfluenceID = player.InfluenceID, more->LookID = LookId("L1"), more->dealData();
    player.StyleID = RankId("S3"), player.Money = 900000000, player.Famous = 5000, ruler.Credit = 90000;
    seat.LevelID = level::Capital, seat.dealData();
    ruler.Position = seat.CityID, ruler.dealData();
    // He rises as a vassal, too; the bond to the third power must not hold him back.
    player.setAttached(third);
    auto& told = game.world->reports<TurnResult>();

    // Everything else is plentiful, so the level of the seat is the one unmet condition, and the
    // report must name it alone.
    seat.LevelID = level::Three, seat.dealData();
    told.clear();
    player.updateInfluenceLevel();
    EXPECT_EQ(player.StyleID, "S3");
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told[0].content.find("现驻" + seat.Name), std::string::npos);
    EXPECT_EQ(std::ranges::count(nextRankAsks(player), false, &Condition::met), 1);
    // Other cities still have a suitable level, so the advice is to move the court. Once every
    // city is lowered, the same gap is answered with the advice to build a capital.
    EXPECT_NE(told[0].content.find("，可移驻"), std::string::npos) << told[0].content;
    for (City* city : player.getCityList()) city->LevelID = level::Three, city->dealData();
    told.clear();
    player.updateInfluenceLevel();
    EXPECT_NE(told.back().content.find("，可在朝会上兴建国都"), std::string::npos) << told.back().content;

    seat.LevelID = level::Capital, seat.dealData();
    // Saving makes sense between two bounds: at 40 million the goal is too far off, at 900 million
    // it is already paid for. The loop ends with 900, which the rise below relies on.
    for (auto [money, saves] : {std::pair(40, false), {60, true}, {120, true}, {900, false}}) { // millions
        player.Money = money * 1000000;
        EXPECT_EQ(savesForNextRank(player), saves) << money;
    }
    player.updateInfluenceLevel();
    EXPECT_EQ(player.StyleID, "S2");

    // A former emperor living in the seat adds a consequence to the last step. Fame is lowered to
    // 10 so that the rise fails once and the report can announce the fee and his fate beforehand.
    Hero& fallen = hero("H20");
    fallen.IdentityID = identity::PastEmperor, fallen.CultureID = player.CultureID;
    fallen.Position = seat.CityID, fallen.dealData();
    player.Famous = 10, told.clear();
    player.updateInfluenceLevel();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told[0].content.find("缴纳1000万两，城中旧帝废为庶民"), std::string::npos) << told[0].content;
    const int money = player.Money;
    player.Famous = 5000;
    player.updateInfluenceLevel();
    EXPECT_EQ(player.StyleID, "S1");
    // The fee equals the 1000万 announced above, which is ten million.
    EXPECT_EQ(player.Money, money - 10000000);
    EXPECT_EQ(fallen.IdentityID, identity::Free);
    EXPECT_EQ(game.world->reports<NewKingdom>().size(), 1u) << "his court tells the land";
}

TEST_F(PowerTest, FeeOfARankGoesToTheCourt) {
    City& seat = *player.getCityList().front();
    seat.People = 600000, seat.dealData();
    player.StyleID = RankId("S8"), player.Money = 2000000, player.Famous = 900;
    hero("H1").Credit = 3000;
    Hero& emperor = hero("H40"); // he lives in another power's land
    emperor.IdentityID = IdentityId("I7"), emperor.Position = third.getCityList().front()->CityID;
    emperor.dealData();
    // The sum over all powers and cities shows that the fee is moved and not destroyed: 100000
    // leave the player's 2000000 and appear in the city where the emperor lives, though it belongs
    // to another power.
    const double money = moneyOfAll();
    player.updateInfluenceLevel();
    EXPECT_EQ(player.StyleID, "S7");
    EXPECT_EQ(player.Money, 1900000);
    EXPECT_EQ(emperor.getPosition()->ExtraContent.money, 100000);
    EXPECT_EQ(moneyOfAll(), money);
    EXPECT_EQ(game.world->objUseMoney["influencelevel"], 100000);
    ASSERT_FALSE(game.world->reports<TurnResult>().empty());
    EXPECT_EQ(game.world->reports<TurnResult>().back().type, 4);

    // The answer is false for the player while the emperor lives in the third power's land, yet
    // true as soon as he is emperor no more. So true doesn't prove that the power shelters one.
    EXPECT_FALSE(player.isExitPastKing());
    EXPECT_TRUE(third.isExitPastKing());
    third.updateLevelByPastKing();
    EXPECT_EQ(third.StyleID, "S4");
    third.removePastKing();
    EXPECT_EQ(emperor.IdentityID, "I1");
    EXPECT_TRUE(player.isExitPastKing());
}

TEST_F(PowerTest, WhoeverRisesReadsHisTitleAndNamesHisState) {
    auto& asked = game.world->reports<NewRank>();
    auto& lines = game.world->reports<TurnResult>();
    player.StyleID = rank::Inspector, other.StyleID = rank::Inspector;
    const struct {
        Influence& power;
        int rank;
        bool rises, names;
    } steps[] = {{player, 5, true, false},  {player, 6, false, false}, {player, 4, true, true},
                 {player, 4, false, false}, {player, 2, true, true},   {other, 2, true, false}};
    for (auto& step : steps) {
        asked.clear(), lines.clear();
        EXPECT_EQ(step.power.riseTo(step.rank), step.rises) << step.rank;
        EXPECT_EQ(asked.size(), std::size_t(step.names)) << step.rank;
        ASSERT_EQ(lines.size(), std::size_t(step.rises)) << step.rank;
        if (step.rises) {
            EXPECT_NE(lines[0].content.find(step.power.getInfluenceStyle()), std::string::npos);
        }
    }
}

TEST_F(PowerTest, OnlyUnderComputersDoPeopleTakeTheirLordsWays) {
    auto& told = game.world->reports<TurnResult>();
    // The other power becomes the player's corps: it is still led by the computer, so it converts
    // its city, while the player's own city keeps its ways under the same culture.
    other.setCorps(player);
    for (Influence* power : {&player, &other}) {
        City& taken = *power->getCityList(PlaceKind::HanCity).front();
        taken.CultureID = culture::Japan, taken.dealData();
        power->CultureID = culture::Han;
        power->refreshCityCulture2AI();
        EXPECT_EQ(taken.CultureID, culture::Japan) << "the people of the plains convert nobody";
        power->CultureID = culture::Nomad;
        told.clear();
        power->refreshCityCulture2AI();
        EXPECT_EQ(taken.CultureID, power == &player ? culture::Japan : culture::Nomad);
        EXPECT_EQ(told.size(), power == &player ? 0u : 1u) << "a corps wins them for its lord";
    }
}

TEST_F(PowerTest, NoTwoLivingPowersBearOneName) {
    other.InfluenceName = "唐", third.InfluenceName = "梁师都";
    const struct {
        const char *wished, *given;
    } cases[] = {{"唐", "后唐"}, {"唐朝", "后唐朝"}, {"梁", "梁"}, {"国", "国"}};
    for (auto& one : cases) EXPECT_EQ(nameOfItsOwn(one.wished, player.InfluenceID), one.given);
    EXPECT_EQ(nameOfItsOwn("唐国", other.InfluenceID), "唐国") << "it is his own";
    // With 后唐 taken as well, the next prefix is tried. A power that is no longer shown gives its
    // name free again.
    third.InfluenceName = "后唐";
    EXPECT_EQ(nameOfItsOwn("唐", player.InfluenceID), "新唐");
    other.isShow = 0, other.dealData();
    EXPECT_EQ(nameOfItsOwn("唐", player.InfluenceID), "唐");
}

TEST_F(PowerTest, DisplacedEmperorGoesToTheNearestCapital) {
    city("C4").Name = "咸阳", city("C5").Name = "周", city("C6").Name = "邯郸";
    // Read before anything is moved, since C4 itself is shifted by the first call of the helper
    // below; all distances count from its old spot.
    const int x = city("C4").nX, y = city("C4").nY;
    auto to = [&](const char* id, int dx) { city(id).nX = x + dx, city(id).nY = y, city(id).dealData(); };
    hero("H1").CultureID = culture::Han;
    to("C4", 5), to("C5", 0), to("C6", 9);
    EXPECT_EQ(player.movePastKingMoveCity(x, y), &city("C6")) << "he can't stay where he is";
    EXPECT_EQ(player.movePastKingMoveCity(x, y, CityId("C5")), &city("C4"));
    // C4 and C5 are now equally far away, and C4 wins the tie.
    to("C5", 5);
    EXPECT_EQ(player.movePastKingMoveCity(x, y), &city("C4"));
}

TEST_F(PowerTest, ARulerInTheFieldKeepsOneCapital) {
    Cities cities = other.getCityList(PlaceKind::RegularCity);
    ASSERT_GT(cities.size(), 1u);
    Hero& ruler = *other.Leader();
    ruler.Position = cities.back()->CityID;
    EXPECT_EQ(other.getCapital(), cities.back());
    // A ruler in the field has no position to go by, so the city with the most people counts. It
    // is asked twenty times because a choice that changes from call to call would pass a single
    // check.
    ruler.Position.clear();
    cities[1]->People = 5000000;
    for (int asked = 0; asked < 20; ++asked) ASSERT_EQ(other.getCapital(), cities[1]);
}

TEST_F(PowerTest, FameFollowsPeopleRulerAndRank) {
    // Without places there are no people to add fame, which leaves the ruler and the rank. Rank S1
    // alone is worth 640; better quality, ambition and 1000 credit together add the other 63.
    for (City* place : other.getCityList()) place->InfluenceID.clear(), place->dealData();
    Hero& ruler = hero("H2");
    ruler.Credit = ruler.RenDe = ruler.TianJi = 0;
    ruler.QualityID = QualityId("Q2"), ruler.AmbitionID = AmbitionId("A1");
    other.StyleID = RankId("S12"), other.refreshInfluenceFamous();
    EXPECT_EQ(other.Famous, 0);
    other.StyleID = RankId("S1"), other.refreshInfluenceFamous();
    EXPECT_EQ(other.Famous, 640);
    ruler.QualityID = QualityId("Q3"), ruler.AmbitionID = AmbitionId("A3"), ruler.Credit = 1000;
    other.refreshInfluenceFamous();
    EXPECT_EQ(other.Famous, 703);
}

TEST_F(PowerTest, ProclaimsAnEmperorAtThePriceOfItsFriends) {
    player.Famous = 4500, player.CultureID = other.CultureID = culture::Han,
    third.CultureID = CultureId("C2");
    for (Influence* ally : {&other, &third}) {
        story().updateInfluenceLeague(player.getLeagueInfo(ally->InfluenceID), 1, 0, 0);
        player.setInfluenceFriendly(*ally, 60);
    }
    // A copy is changed and added under its own id, so I2 itself stays in the world.
    Item seal = *getItem(ItemId("I2"));
    seal.ItemID = ItemId("I104"), seal.DiscoverType = 0, seal.InfluenceID = player.InfluenceID;
    story().changed(story().tItem.add(seal.ItemID, std::make_unique<Item>(seal)));
    City& best = *player.getCityList(PlaceKind::AnyCity).front();
    // Level L7 everywhere is not enough; a single city at L8 makes the difference.
    for (City* c : player.getCityList(PlaceKind::AnyCity)) c->LevelID = LevelId("L7");
    EXPECT_FALSE(player.isReadyToKing());
    best.LevelID = LevelId("L8");
    EXPECT_TRUE(player.isReadyToKing());
    player.setToKing();
    EXPECT_EQ(player.level(), 1);
    // The ally of the same culture breaks the league and his liking falls from 60 to 30, while the
    // one of another culture keeps his 60.
    EXPECT_FALSE(player.isLeagueWithInfluence(other.InfluenceID));
    EXPECT_EQ(player.getLeagueFriendly(other.InfluenceID), 30);
    EXPECT_EQ(player.getLeagueFriendly(third.InfluenceID), 60);
    EXPECT_EQ(game.world->reports<Notice>().back().content,
              player.InfluenceName + "已称帝。各势力纷纷与之解除盟约。");
    EXPECT_FALSE(player.isReadyToKing());
}
