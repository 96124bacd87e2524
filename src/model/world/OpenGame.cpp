#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "model/world/Game.h"
#include "model/world/World.h"

bool openGame(const std::string& path, std::string& error) {
    auto story = StoryInfo::open(path, error);
    if (!story) return false;
    openGame(std::move(story));
    return true;
}

void openGame(std::unique_ptr<StoryInfo> story) {
    InfluenceId player(story->config().InfluenceID);
    RunningGame& game = playGame(std::move(story), player);
    for (Hero& hero : game.story->tHero) // or he would lose his dignity with the power that he served
        if (hero.IdentityID == identity::PastEmperor) hero.InfluenceID.clear();
    // Values from a file are put in order once, here: powers and persons first, whom places and armies ask.
    auto order = [](auto& table) {
        for (auto& record : table) record.dealData();
    };
    order(game.story->tInfluence), order(game.story->tHero), order(game.story->tCity),
        order(game.story->tArmy), order(game.story->tItem), order(game.story->tCitySpeciality),
        order(game.story->tTradeCountry);
    // Armies with which a story begins stand in their place, as those raised later do.
    for (Army& army : game.story->tArmy)
        if (const City* place = army.isOut || army.ArmyX || army.ArmyY ? nullptr : getCity(army.Position)) {
            const MapPoint gate = World::getCenterPoint(*place);
            army.savePosition(gate.x, gate.y);
        }
    game.world->foundStations();
    game.world->refreshCity2Influence();
    game.story->markSaved(); // none of this was the player's order
}
