#include "model/influence/TakeOver.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Capital.h"
#include "model/court/CourtActions.h"
#include "model/court/Execution.h"
#include "model/court/Favour.h"
#include "model/court/Focus.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Forging.h"
#include "model/court/Lease.h"
#include "model/court/Levy.h"
#include "model/court/Overseers.h"
#include "model/court/Plot.h"
#include "model/court/Relief.h"
#include "model/court/Resettlement.h"
#include "model/court/Subsidies.h"
#include "model/court/Supervision.h"
#include "model/court/Tillage.h"
#include "model/court/Tombs.h"
#include "model/diplomacy/Agreements.h"
#include "model/diplomacy/Missions.h"
#include "model/events/Deadlines.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/Purchases.h"
#include "model/trade/StationActions.h"
#include "model/trade/TradeActions.h"
#include "model/works/WorkActions.h"
#include "model/world/World.h"

/// Whoever is on the way for the player's power arrives today.
template <class... Kinds> static void arrive() {
    auto hasten = [](const std::vector<Action*>& orders) {
        for (Action* order : orders) order->Days = 1, order->doAction();
    };
    (hasten(running<Kinds>()), ...);
}
template <class Kind> static void end(void (*settle)(const Kind&) = nullptr) {
    for (Action* order : running<Kind>()) {
        const Kind content = contentOf<Kind>(*order);
        order->deleteAction();
        if (settle) settle(content);
    }
}
template <class... Kinds> static void drop() { (end<Kinds>(), ...); }

static void sendBack(int men, CityId garrison) {
    City* place = getCity(garrison);
    if (!place) return;
    place->ArmyCount = sum(place->ArmyCount, men);
    place->dealData();
}

static void leave(const Influence& old) {
    arrive<Resettlement, Plunder, Exile, Lease, Tillage, Export, Import, Aid, FriendsGoods, SupportConvoy,
           SupportReturn, GoodsDelivery, FoodDelivery>();
    end<TombDig>([](const TombDig& dig) { sendBack(dig.men, dig.from); });
    end<Levy>([](const Levy& levy) { sendBack(levy.men, levy.place); });
    end<Forging>([](const Forging& smiths) { sendBack(smiths.army.getArmyCount(), smiths.place); });
    end<Embassy>([](const Embassy& embassy) {
        Hero* envoy = getHero(embassy.envoy);
        const Influence* power =
            envoy && !envoy->Position && !envoy->isArmyJob() ? envoy->getInfluence() : nullptr;
        if (const City* home = power ? power->getInfluenceTargetCity() : nullptr)
            envoy->moveCity(home->CityID);
    });
    for (Army* caravan : old.getArmyList())
        if (caravan->kind() == Army::Caravan) caravan->setArmyDismiss();
    // Decrees of a court, and the standing orders of stations and markets
    drop<Boost, Reclamation, Census, Refinement, Schooling, Spying, Drill, LocustRelief, PlagueRelief,
         RiotRelief, Supervision, Plot, CapitalWorks, Palace, Collection, Overseer, Subsidy, Acquisition,
         Execution, Focus, FavourAtHome, FavourAbroad, ArmySupport, GoodsTransport, FoodTransport,
         StandingPurchase>();
    // What allies, overlords and emperors want of a player only
    drop<SaveAlly, FightBeside, TakeForOverlord, TreasureDemand, TributeDemand, PaidCampaign,
         CampaignForMoney, EmperorsOrder, EmperorsGift, EndOfPower, Coalition>();
}

void takeOver(Influence& power) {
    StoryInfo& game = story();
    if (const Influence* old = getInfluence(GlobalConstant::InfluenceID)) leave(*old);
    GlobalConstant::InfluenceID = power.InfluenceID;
    game.setInfluenceID(power.InfluenceID);
    game.tPlayerAchievement.clear(), game.tTradeCountryRecord.clear();
    World& world = *GlobalConstant::world;
    world.beginRound(); // its books and reports were the old power's
    world.uncover(power);
}
