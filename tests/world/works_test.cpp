#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/AskAbove.h"
#include "model/works/GreatWorks.h"
#include "model/works/Settlements.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <map>

static std::string tileUnder(const City& place) {
    const ConfigRow& map = story().config();
    const PlaceShape& shape = shapeOf(place.LookID);
    const int column = (place.nX + shape.width / 2) / map.MapUnitWidth,
              row = (place.nY + shape.height / 2) / map.MapUnitHeight;
    return story().getMapPath()[std::size_t(row * map.MapColumns + column)].MapPath;
}

/// The same land is painted for all stories.
TEST(WorksOnTheMap, NewPlacesStandOnTheSameGroundInEveryStory) {
    std::map<const Settlement*, std::pair<int, int>> ground;
    for (const char* code : {"E00008", "E00016"}) {
        std::string error;
        ASSERT_TRUE(openGame(std::string(GAME_FOLDER) + "/data/sqlite/new/" + code + ".sqlite", error))
            << error;
        for (const SettlementGroup& work : settlementGroups())
            for (const Settlement& row : work.places)
                if (const City* from = getCity(CityId(row.from))) {
                    const MapPoint corner = cornerOf(row, *from);
                    const auto spot = std::pair(corner.x, corner.y);
                    EXPECT_EQ(ground.try_emplace(&row, spot).first->second, spot)
                        << row.name << " in " << code;
                }
    }
    EXPECT_EQ(ground.size(), 148u);
}

/// In whatever order they are built, the land shows what stands there.
TEST(WorksOnTheMap, EveryNewPlaceIsPaintedWhereItStands) {
    for (int order = 1; order <= 6; ++order) {
        std::string error;
        ASSERT_TRUE(openGame(std::string(GAME_FOLDER) + "/data/sqlite/new/E00008.sqlite", error)) << error;
        setRandomSeed(std::uint64_t(order));
        for (City& place : story().tCity) place.InfluenceID = InfluenceId("C1"), place.dealData();
        Influence& power = *getInfluence(InfluenceId("C1"));
        power.setEvents(PowerEventId("E2"));
        std::vector<const GreatWork*> works;
        for (const GreatWork& work : greatWorks()) works.push_back(&work);
        works = randomSort(works);
        for (std::size_t next = 0, waits = 0; !works.empty(); ++next) {
            const GreatWork& work = *works[next %= works.size()];
            if (!std::ranges::all_of(work.needs, [&](const Need& need) {
                    return need.what != Need::Mark || power.isEvent(PowerEventId(need.of));
                })) {
                ASSERT_LT(++waits, 1000) << work.kind << " waits for something that never comes";
                continue;
            }
            beginWork(work, power.InfluenceID);
            Action& last = *runningOf(ActionStyleId(work.kind)).front();
            last.Days = 0;
            last.doAction();
            works.erase(works.begin() + std::ptrdiff_t(next));
        }
        for (const MapTileRow& tile : story().getMapPath())
            EXPECT_TRUE(stage::files::exists(std::string(GAME_FOLDER) + "/" + tile.MapPath)) << tile.MapPath;
        for (const SettlementGroup& work : settlementGroups())
            for (const Settlement& row : work.places)
                for (const City* place : story().getCityByName(row.name)) {
                    const std::string tile = tileUnder(*place);
                    EXPECT_NE(tile.find("." + std::string(work.pictures)), std::string::npos)
                        << row.name << " on " << tile;
                }
    }
}
