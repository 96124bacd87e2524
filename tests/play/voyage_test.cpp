#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "map/view/GameMap.h"
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/round/Round.h"
#include "model/works/TreasureVoyage.h"
#include "model/world/World.h"
#include "play/Program.h"
#include <algorithm>

using namespace stage;

/// Treasure ships are sent out from their yard, seen on the sea, and asked for in the port of their home.
TEST(TreasureFleet, sailsOutOfTheYardAndIsFollowedFromItsPort) {
    Program program(1600, 900, "fleet-");
    Driver& player = program.player;
    program.toMap();
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.Money = power.Food = 100'000'000;
    City& yard = *getCity(CityId("C9999"));
    City& port = *getCity(CityId("X01"));
    for (City* place : {&yard, &port}) place->InfluenceID = power.InfluenceID, place->dealData();
    for (auto goods : {"木材", "布匹", "丝绸", "瓷器"}) {
        Speciality store = *story().getNewCitySpeciality(goods);
        store.SpecialityID.clear(), store.CityID = yard.CityID, store.Count = 9000;
        story().addSpeciality(store);
    }
    Army* fleet = nullptr;
    for (Army* army : power.getArmyList())
        if (army->Leader() && !army->Leader()->isInfluenceLeader()) fleet = army;
    ASSERT_TRUE(fleet);
    fleet->Position = yard.CityID, fleet->isOut = 0, fleet->BoatStyle = BoatId("B7");
    fleet->dealData();

    windows::open("PortAffairWin", yard.CityID);
    player.wait(0.5);
    program.look("yard", "PlaceWindow");
    player.tap("船队出海");
    player.wait(0.5);
    program.look("order", "TreasureVoyageWin");
    EXPECT_TRUE(player.sees("昆仑洋"));
    player.tap("TreasureVoyageWin/mConfirm");
    player.wait(0.5);
    ASSERT_TRUE(TreasureVoyage::underWay());
    player.back(), player.wait(0.4), player.back(), player.wait(0.4);

    const auto way = TreasureVoyage::wayOf(0);
    EXPECT_LE(std::ranges::count_if(
                  way, [](MapPoint at) { return !GlobalConstant::world->terrain.under(at.x, at.y).isWater; }),
              1)
        << "it leads over water; the strait is narrower than a cell of the land";

    GlobalConstant::myGameMap->refresh();
    GlobalConstant::myGameMap->centerOn(TreasureVoyage::underWay()->position());
    player.wait(0.7);
    program.look("leaves", "mMainTool");
    player.tap("mFleet");
    player.wait(0.5);
    program.look("chart", "LoadExtraContentWin");
    player.back(), player.wait(0.4);

    for (int round = 0; round < 4; ++round) Round().finish();
    ASSERT_GT(TreasureVoyage::underWay()->stage, 0);
    GlobalConstant::myGameMap->refresh();
    windows::open("PortAffairWin", port.CityID);
    player.wait(0.5);
    program.look("port", "PlaceWindow");
    player.tap("mPicture");
    player.wait(0.7);
    player.back(), player.wait(0.4);
    EXPECT_TRUE(player.find("mFleet")) << "the map has gone to the fleet";
    program.look("abroad", "mMainTool");
}
