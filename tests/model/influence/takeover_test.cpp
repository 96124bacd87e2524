/*
 * Checks what takeOver does when the user leaves one power to lead another, and what he finds if
 * he returns. Demands on the old ruler lapse, men and caravans under way go home, and the records
 * of expenses and achievements change with him. The tests file orders first, take over, and then
 * run the orders by hand to see that nothing reaches the wrong power. The names player and other
 * stay bound to the same two powers throughout, whoever is being played.
 */
#include "PowerTest.h"
#include "data/codes/Armies.h"
#include "model/court/CourtActions.h"
#include "model/court/Loans.h"
#include "model/court/Supervision.h"
#include "model/court/Tillage.h"
#include "model/court/Tombs.h"
#include "model/events/Deadlines.h"
#include "model/influence/TakeOver.h"
#include "model/round/Round.h"
#include "model/trade/StationActions.h"
#include "model/trade/TradeCountry.h"
#include "model/world/Books.h"
#include "model/world/Soundness.h"

// Joins the lines of all orders that the list would show to whoever is being played now. Orders of
// unknown kinds and those without a line are skipped, so an empty text means that he sees none.
static std::string listed() {
    std::string all;
    for (const Action* order : story().getActionList())
        if (auto* kind = actionKind(order->Style); kind && kind->line && isOfPlayer(*order))
            all += kind->line(*order);
    return all;
}

TEST_F(PowerTest, WhoTakesOverAnotherLeavesHisDebtsAndMenBehind) {
    City &seat = *player.Leader()->getPosition(), &neighbour = *other.Leader()->getPosition();
    Hero &digger = official(player, seat.CityID), &trader = official(player, seat.CityID);
    file(TributeDemand{third.InfluenceID, 70000, 70000}, 5);
    file(EmperorsOrder{{third.InfluenceID, neighbour.CityID}}, 5);
    file(Supervision{seat.CityID}, 90);
    file(Loan{.debtor = player.InfluenceID, .rest = 900, .left = 9}, 5);
    file(TombDig{seat.CityID, digger.HeroID, 3000, seat.CityID}, 10);
    Army draft;
    draft.LeaderID = trader.HeroID, draft.InfluenceID = player.InfluenceID,
    draft.ArmyType = armyType::Caravan;
    draft.Position = draft.FromCity = seat.CityID;
    ASSERT_TRUE(draft.addArmy());
    EXPECT_NE(listed(), "");
    GlobalConstant::world->addUseMoney("armydead", 60292);
    GlobalConstant::world->addPlayerAchievement(World::Achievement::Food, 1000, player.InfluenceID);
    // Read after the dig is filed, so that the 3000 men coming back show up as a plain addition.
    const int garrison = seat.ArmyCount;

    takeOver(other);
    EXPECT_TRUE(other.isPlayer());
    EXPECT_EQ(story().config().InfluenceID, other.InfluenceID.text());
    EXPECT_EQ(listed(), "");
    EXPECT_EQ(seat.ArmyCount, garrison + 3000);
    EXPECT_TRUE(story().getInfluenceBusinessArmyList(player.InfluenceID).empty());
    EXPECT_EQ(trader.Position, seat.CityID);
    EXPECT_TRUE(GlobalConstant::world->objUseMoney.empty());
    EXPECT_TRUE(story().getPlayerAchievement().empty());
    EXPECT_TRUE(GlobalConstant::world->reports<TurnResult>().empty());

    EXPECT_EQ(running<Supervision>(seat.CityID).size(), 1u) << "it is paid, and goes on without him";

    const auto credit = other.Leader()->Credit;
    // The demands were made to the old ruler. If they were still alive, running them out could
    // cost the new one credit.
    for (Action* order : story().getActionList()) order->doAction();
    EXPECT_GE(other.Leader()->Credit, credit) << "nobody asked him for anything";
    EXPECT_EQ(findFaults(), std::vector<std::string>());
}

TEST_F(PowerTest, WhoComesBackFindsWhatHeHadBegun) {
    City &seat = *player.Leader()->getPosition(), &lost = *player.getCityList().back();
    Hero& trader = official(player, seat.CityID);
    file(Reclamation{seat.CityID, 3000}, 30), file(Tillage{lost.CityID, 500, 100, 1}, 300);
    // The field is tilled in a place that has changed hands, so its yield has nowhere to go and
    // must not land in the new owner's granary.
    lost.InfluenceID = other.InfluenceID, lost.dealData(); // not ours any more: it can't arrive
    GlobalConstant::world->addPlayerAchievement(World::Achievement::Food, 1000, player.InfluenceID);
    Army draft;
    draft.LeaderID = trader.HeroID, draft.InfluenceID = player.InfluenceID,
    draft.ArmyType = armyType::Caravan;
    draft.Position = draft.FromCity = seat.CityID;
    const Speciality& goods = *story().getCitySpecialityList(seat.CityID, 999).front();
    draft.Business = goods.SpecialityID.text() + ",120";
    ASSERT_TRUE(draft.addArmy());
    FoodDelivery convoy; // to a station that has fallen
    convoy.station = lost.CityID, convoy.from = seat.CityID, convoy.officer = trader.HeroID;
    convoy.loads = {{goods.SpecialityID, 50}};
    file(convoy, 20);
    // Taken once the caravan and the convoy have left, so the stock must neither grow by the 50
    // units of the convoy nor the food by the harvest.
    const int stock = goods.Count, grain = other.Food;
    TradeCountry abroad;
    abroad.CountryID = CountryId("K1"), abroad.isFriendly = 1, abroad.Friendly = 70;
    abroad.AutoLandBusiness = "战马,2000";
    // This refers to the entry in the story's table, not to the local draft, so the changes made
    // by the takeover can be seen through it.
    const TradeCountry& partner =
        story().tTradeCountry.add(abroad.CountryID, std::make_unique<TradeCountry>(abroad));
    ASSERT_FALSE(endedByLeaving().empty()) << "the question names the caravan";

    takeOver(other);
    EXPECT_EQ(listed(), "") << "the list shows his own orders";
    EXPECT_EQ(goods.Count, stock) << "what can't arrive is lost";
    EXPECT_EQ(other.Food, grain);
    EXPECT_TRUE(!partner.isFriendly && partner.AutoLandBusiness.empty()) << "he has ordered nothing abroad";
    // One day passes while he is away. The reclamation goes on meanwhile, which is why 29 of its
    // 30 days are left when he returns.
    for (Action* order : story().getActionList()) order->doAction();
    takeOver(player);
    EXPECT_EQ(story().getPlayerAchievement().size(), 1u);
    ASSERT_EQ(running<Reclamation>(seat.CityID).size(), 1u);
    EXPECT_EQ(running<Reclamation>(seat.CityID)[0]->Days, 29);
    EXPECT_TRUE(seat.isHaveSpeciality2Store(goods.Name)) << "the caravan's goods came home";
}

/// Recruits whom his army had no room for were still on their way home, and arrived in the new power.
TEST_F(PowerTest, RecruitsOnTheirWayStayWithTheirPower) {
    Army& army = *player.getArmyList().front();
    // The army is at home, so the convoy is the only thing under way.
    army.isOut = 0, army.dealData();
    SupportConvoy convoy;
    convoy.army = army.ArmyID, convoy.from = player.getCityList().front()->CityID;
    convoy.men = {{0, army.ArmyStyle[0], 500}};
    file(convoy, 5);
    // Sums the power he leaves, not the one he goes to: the 500 recruits must turn up here, in the
    // garrisons.
    auto garrisons = [&] {
        int men = 0;
        for (const City* place : player.getCityList()) men += place->ArmyCount;
        return men;
    };
    const int before = garrisons();
    takeOver(other);
    EXPECT_EQ(garrisons(), before + 500);
    EXPECT_EQ(findFaults(), std::vector<std::string>());
}

TEST_F(PowerTest, MenWhomNobodyElseCouldKeepAreNamedBeforeHeLeaves) {
    City& hamlet = *player.getCityList().back();
    // The garrison is far too big for 10000 people, and the list of men liable for service has
    // room for just 1000 more.
    hamlet.People = 10000, hamlet.ArmyCount = 50000, hamlet.NormalSoldier = City::MAX_NORMALSOLDIER - 1000;
    const std::int64_t all = everybody();
    // Asked before the takeover, because it foretells what leaving will do.
    const auto ends = endedByLeaving();
    EXPECT_EQ(ends.back(), "小邑容不下的30000名守军转为兵役") << ends.back();
    takeOver(other), takeOver(player);
    EXPECT_EQ(hamlet.NormalSoldier, City::MAX_NORMALSOLDIER);
    // Of the 30000 dismissed, 1000 fill the list and 29000 join the 10000 people, which gives
    // 39000. The total over everybody stays the same.
    EXPECT_EQ(hamlet.People, 39000) << "a full list leaves them at home";
    EXPECT_EQ(everybody(), all);
}

TEST_F(PowerTest, ThePlayersPlacesLieOpenWhoeverGaveThem) {
    ConfigRow& header = story().config();
    header.ShowMask = 1;
    // The map gets one tile for each step of the movement grid, 100 wide and high, before the fog
    // is laid over it.
    header.MapColumns = header.MoveColumns, header.MapRows = header.MoveRows;
    header.MapUnitWidth = header.MapUnitHeight = 100;
    GlobalConstant::world->layFog();
    auto isCovered = [&](const City& place) {
        const MapPoint centre = World::getCenterPoint(place);
        // Tiles are numbered row by row: with 10 columns, a centre at (200, 100) lies in tile 1 *
        // 10 + 2 = 12. The commas around both texts keep 12 from being found inside 112.
        const int tile = centre.y / header.MapUnitHeight * header.MapColumns + centre.x / header.MapUnitWidth;
        return ("," + header.MaskArea + ",").find("," + std::to_string(tile) + ",") != std::string::npos;
    };
    Cities covered;
    for (City* place : third.getCityList())
        if (isCovered(*place)) covered.push_back(place);
    // Two are needed: one is handed to the player directly and clears its fog through dealData,
    // the others have to be uncovered by the takeover.
    ASSERT_GT(covered.size(), 1u);
    covered[0]->InfluenceID = player.InfluenceID;
    covered[0]->dealData();
    EXPECT_FALSE(isCovered(*covered[0]));
    takeOver(third);
    for (City* place : third.getCityList()) EXPECT_FALSE(isCovered(*place)) << place->Name;
}
