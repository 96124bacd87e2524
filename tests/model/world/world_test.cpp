/*
 * Checks what the world works out from its map: the terrain under a point, the ways between
 * places, who is near, which places are besieged and what land a power holds. Most tests take a
 * running game, change it directly by moving armies and cities, rewriting cells or changing
 * owners, and then ask the world again. Siege marks and the table of holdings are stored results,
 * so after a change the matching call must come before the check.
 */
#include "stage/Text.h"
#include "model/world/World.h"
#include "core/GlobalConstant.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/rules/Rules.h"
#include <gtest/gtest.h>

TEST(TerrainText, saysWhatEachCellIs) {
    // Three columns and two rows of cells, 100 wide and 50 high. The point (150, 20) lies in
    // column 1 of row 0 and so reads 'd'; (250, 60) is cell 1 * 3 + 2 = 5, past the four codes.
    Terrain land("0d7A", 3, 2, 100, 50); // one row and a cell
    EXPECT_EQ(land.under(0, 0).numMove, 1);
    EXPECT_EQ(land.under(150, 20).numMove, 0.8);
    EXPECT_FALSE(land.under(250, 20).isRoad);
    EXPECT_FALSE(land.under(0, 50).isRoad) << "codes are told apart by case";
    EXPECT_EQ(land.under(250, 60).numMove, 0.3) << "the text ends before this cell";
    EXPECT_EQ(land.under(-900, -10).code, '0');
    EXPECT_EQ(land.under(9000, -10).code, '7') << "beyond the map its edge counts";
}

class Realm : public ::testing::Test {
  protected:
    RunningGame game;
    // Both references are bound out of the game, so it must stay declared above them: members are
    // initialised in the order of their declaration.
    World& w = *game.world;
    StoryInfo& s = *game.story;
};

TEST_F(Realm, armiesAreFoundNearAPoint) {
    Army* army = s.getArmyOutsideList().at(0);
    // Counts rather than merely finds, so an army listed twice would fail as well as one left out.
    auto near = [&](int x, int y, double distance) {
        Armies list = w.armiesNear(x, y, distance);
        return std::count(list.begin(), list.end(), army);
    };
    EXPECT_EQ(near(army->ArmyX, army->ArmyY, 0), 1);
    // The limit itself still counts as near: 600 away is outside 599 but inside 600.
    EXPECT_EQ(near(army->ArmyX + 600, army->ArmyY, 599), 0);
    EXPECT_EQ(near(army->ArmyX + 600, army->ArmyY, 600), 1);
    army->ArmyX += 3000;
    s.changed(*army);
    EXPECT_EQ(near(army->ArmyX - 3000, army->ArmyY, 2999), 0);
    EXPECT_EQ(near(army->ArmyX, army->ArmyY, 10), 1);
    EXPECT_EQ(near(army->ArmyX, army->ArmyY, 1e9), 1);
}

TEST_F(Realm, aChangeOfTheLandChangesTheWays) {
    City &from = *getCity(CityId("C1")), &to = *getCity(CityId("C2"));
    auto put = [](City& city, int x, int y) { // with its gate on that point
        MapPoint gate = World::getCenterPoint(city);
        // Shifts the city by what its gate lacks to the wanted point, since the gate is worked out
        // from the city's own position.
        city.nX += x - gate.x, city.nY += y - gate.y;
    };
    put(from, 250, 250), put(to, 950, 250);
    const int columns = w.terrain.columns;
    // Leaves a strip of five open rows, closed below, so the way along row 2 is the straight one.
    for (int column = 0; column < 12; ++column)
        for (int row = 0; row < w.terrain.rows; ++row)
            w.changeMapMatrix(row * columns + column, row < 5 ? '0' : '7');
    EXPECT_EQ(w.getPath2City(from, to).path, "2,2_3,2_4,2_5,2_6,2_7,2_8,2_9,2");
    // Closes column 6 from top to bottom, so no detour is left and the path comes back empty.
    for (int row = 0; row < 5; ++row) w.changeMapMatrix(row * columns + 6, '7');
    EXPECT_EQ(w.getPath2City(from, to).path, "");
    w.changeMapMatrix(0 * columns + 6, '0'); // a pass in the north
    const Route& way = w.getPath2City(from, to);
    EXPECT_NE(way.path.find("_6,0_"), std::string::npos) << way.path;
    // Still eight cells, one for each column from 2 to 9: the climb to row 0 and back is made by
    // diagonal steps.
    EXPECT_EQ(way.grid.size(), 8u);
    EXPECT_EQ(s.config().MapMatrix[6], '0') << "a save keeps the new land";
}

TEST_F(Realm, whoStandsWhereNobodyWalksSetsOutBesideIt) {
    const int columns = w.terrain.columns;
    for (int cell = 0; cell < 4 * columns; ++cell) w.changeMapMatrix(cell, '0');
    w.changeMapMatrix(columns + 1, '7');
    // A last argument of 0 keeps the starting cell in the path, but here that cell is closed and
    // is left out all the same.
    EXPECT_EQ(w.findPath({1, 1}, {4, 1}, {}, 0), "2,1_3,1_4,1");
    EXPECT_EQ(w.findPath({2, 1}, {4, 1}, {}), "3,1_4,1") << "without the cell it stands on";
    EXPECT_EQ(w.findPath({4, 1}, {1, 1}, {}), "") << "nobody can go there";
    EXPECT_EQ(w.findPath({2, 1}, {2, 1}, {}), "");
    EXPECT_EQ(w.findPath({2, 1}, {2, 1}, {}, 0), "2,1");
    // Dipping into row 3 and back diagonally would take as many steps as row 2, so only the cost
    // of the ground decides.
    for (int column = 0; column < 8; ++column) w.changeMapMatrix(3 * columns + column, 'g');
    EXPECT_EQ(w.findPath({1, 2}, {6, 2}, {}), "2,2_3,2_4,2_5,2_6,2") << "a bog is no short cut";
}

TEST(StoredRoutes, comeBeforeFoundOnes) {
    // A copy, so that the added route does not reach the rules other tests share.
    auto rules = std::make_shared<Rules>(*sampleRules());
    rules->tPath.push_back({"C1C2", "3,4_x_5,6"});
    RunningGame game(sampleGame({}, rules), InfluenceId("C1"));
    Army army;
    army.Position = CityId("C1");
    const Route& way = game.world->getPath(army, *getCity(CityId("C2")), 1);
    EXPECT_EQ(way.path, "3,4_x_5,6");
    // The middle part "x" is no cell: it stays in the text but gives no grid point.
    ASSERT_EQ(way.grid.size(), 2u);
    EXPECT_EQ(way.grid[1].y, 6);
}

TEST_F(Realm, scoutsReportWhatThreatensThePlayer) {
    City &ours = *getCity(CityId("C1")), &calm = *getCity(CityId("C2"));
    // Both begin with the same mark, so the one call must keep it where an enemy stands at the
    // gate and take it away elsewhere.
    ours.EventID = calm.EventID = CityEventId("E3");
    // Sends all of them against one place, so the report must have exactly one line for each.
    for (Army* enemy : s.getOtherInfluenceArmyOutList(InfluenceId("C1"))) enemy->AttackCity = ours.CityID;
    Army& besieger = *s.getOtherInfluenceArmyOutList(InfluenceId("C1")).front();
    const MapPoint gate = World::getCenterPoint(ours);
    besieger.ArmyX = gate.x, besieger.ArmyY = gate.y;
    s.getOtherInfluenceArmyOutList(InfluenceId("C1")).front()->Name = "<军"; // as a player may call it
    w.getBeAttackedList();
    w.markSieges();
    EXPECT_TRUE(std::ranges::any_of(w.arrBeAttackedInfo, [](auto& line) {
        return line.content.find(stage::escapeMarkup("<军")) != std::string::npos;
    }));
    EXPECT_EQ(w.arrBeAttackedInfo.size(), s.getOtherInfluenceArmyOutList(InfluenceId("C1")).size());
    EXPECT_EQ(ours.EventID, "E3");
    EXPECT_EQ(calm.EventID, "E2");
    ours.EventID = CityEventId("E2");
    w.markSieges();
    EXPECT_EQ(ours.EventID, "E3") << "he has just come";
    besieger.ArmyX += 3000;
    w.markSieges();
    EXPECT_EQ(ours.EventID, "E2") << "he is on his way";
    w.addUseMoney("tax", 3);
    w.addUseMoney("tax", 4);
    EXPECT_EQ(w.objUseMoney["tax"], 7);
    w.beginRound();
    EXPECT_TRUE(w.objUseMoney.empty() && w.arrBeAttackedInfo.empty());
}

TEST_F(Realm, theNearestPlacesComeFirst) {
    City& city = *getCity(CityId("C1"));
    auto list = w.getNearestCityFromCity(city);
    ASSERT_EQ(list.size(), 60u);
    EXPECT_EQ(list[0].distance, 0);
    // Equal distances may follow each other; only a step back is wrong.
    for (std::size_t i = 1; i < list.size(); ++i) EXPECT_LE(list[i - 1].distance, list[i].distance);
    for (auto& near : w.getNearestCityFromCity(city, PlaceKind::PortLook)) EXPECT_EQ(near.city->LookID, "L8");
}

TEST_F(Realm, theRealmIsSeenAtTheStartOfTheRound) {
    const InfluenceId one("C1");
    w.refreshCity2Influence();
    EXPECT_EQ(w.objCity2Influence[one].citys.size(),
              s.getInfluenceCity(one, PlaceKind::RecordedPlace).size());
    const AreaId home = getCity(CityId("C1"))->AreaID;
    // Looks the power up anew at each call, so it sees what the latest refresh has stored.
    auto holds = [&] {
        auto& areas = w.objCity2Influence[one].areas;
        return std::count(areas.begin(), areas.end(), home) == 1;
    };
    EXPECT_FALSE(holds()) << "others have cities there";
    EXPECT_EQ(w.objCity2Influence[{}].citys.size(), s.getInfluenceCity({}, PlaceKind::RecordedPlace).size());
    for (City* city : s.getAllCityFromArea(home)) city->InfluenceID = one, s.changed(*city);
    w.refreshCity2Influence();
    EXPECT_TRUE(holds());
    w.addThumbVicissitude();
    // The searched text has no closing quote, so further areas may follow, but this one must come
    // first.
    EXPECT_NE(s.getThumbVicissitudeList().at(0).Content.find("\"Areas\":\"" + home.text()),
              std::string::npos);
}
