#include "CourtYears.h"
#include "core/Text.h"
#include "model/court/Capital.h"
#include "model/court/ConfiscationOrder.h"
#include "model/court/CourtOrder.h"
#include "model/court/Execution.h"
#include "model/court/Favour.h"
#include "model/court/FieldSale.h"
#include "model/court/FieldSeizure.h"
#include "model/court/Focus.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Forging.h"
#include "model/court/HouseRank.h"
#include "model/court/LandContracts.h"
#include "model/court/LandSystem.h"
#include "model/court/Lease.h"
#include "model/court/Loans.h"
#include "model/court/Overseers.h"
#include "model/court/Proposal.h"
#include "model/court/RegionOrder.h"
#include "model/court/Relief.h"
#include "model/court/Resettlement.h"
#include "model/court/Subsidies.h"
#include "model/court/Supervision.h"
#include "model/court/Tillage.h"
#include "model/court/TitleOrder.h"
#include "model/court/Tombs.h"
#include "model/world/World.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "data/rules/RulesInfluence.h"

/// Every proposal is answered as the dice fall, and orders are given as long as there are people and money.
TEST(CourtYears, aRealmThatHoldsCourtStaysSound) {
    holdCourtForYears(24, [] {
        const Influence& power = *courtPower();
        while (const auto proposal = Proposal::next())
            if (randomReal() < 0.5) proposal->accept(power.Money / 20, power.Food / 20);
            else proposal->refuse();
        for (int number : {2, 3, 4, 5, 6, 7, 8, 9, 10}) {
            CourtOrder order = CourtOrder::proposal(number);
            if (const int count = int(order.choices().size())) order.choice = randomNumber(0, count - 1);
            if (order.refusal().empty()) {
                EXPECT_TRUE(order.carryOut().done) << number;
            }
        }
    });
}

/// Carries it out, or not, as the dice fall.
template <class Order> static void give(Order order, double chance, int& given) {
    if (randomReal() > chance || !order.refusal().empty()) return;
    EXPECT_TRUE(order.carryOut().done);
    ++given;
}
static HeroId anyOf(const std::vector<Hero*>& people) {
    Hero* const* one = randomOf(people);
    return one ? (*one)->HeroID : HeroId();
}

TEST(CourtYears, aRulerOfWhimsWithLandHonoursAndJusticeLeavesTheRealmSound) {
    int titles = 0, ranks = 0, regions = 0, watches = 0, seizures = 0, deaths = 0, land = 0, systems = 0;
    holdCourtForYears(10, [&] {
        Influence& power = *courtPower();
        power.StyleID = rank::Emperor; // his house has ranks
        for (auto* title : TitleOrder::titles()) {
            TitleOrder order{title->ID, {}};
            for (const Hero* hero : TitleOrder::candidates(*title))
                if (int(order.heroes.size()) < title->Count) order.heroes.push_back(hero->HeroID);
            give(order, 0.05, titles);
        }
        for (auto kind : {HouseRank::Consort, HouseRank::Prince, HouseRank::Empress, HouseRank::Heir})
            for (auto* rank : HouseRank::ranks(kind))
                give(HouseRank{kind, rank->ID, anyOf(HouseRank::candidates(kind))}, 0.2, ranks);
        give(RegionOrder::proposal(), 1, regions);
        for (Hero* hero : Meeting::held()->free()) hero->TanSuo = hero->GongXin = 1;
        give(SupervisionOrder::proposal(), 0.5, watches);
        give(ConfiscationOrder::proposal(), 0.3, seizures);
        give(ExecutionOrder{anyOf(ExecutionOrder::prisoners()), anyOf(ExecutionOrder::officials())}, 0.5,
             deaths);
        give(LeaseOrder{randomNumber(0, 4), randomNumber(2, 4), randomNumber(0, 4)}, 0.3, land);
        FieldSale sale = FieldSale::proposal();
        sale.land = sale.most() / 2, sale.everywhere = randomNumber(0, 1);
        give(sale, 0.3, land);
        TillageOrder tillage = TillageOrder::proposal();
        tillage.land = tillage.most();
        give(tillage, 0.5, land);
        for (auto& contract : LandContract::running()) give(contract, 0.05, land);
        FieldSeizure seizure = FieldSeizure::proposal();
        seizure.level = randomNumber(0, 4);
        give(seizure, 0.02, land);
        if (!courtPower()) return;
        give(LandSystemOrder{LandSystemOrder::systems()[std::size_t(randomNumber(0, 4))].code}, 0.5, systems);
    });
    const std::pair<const char*, int> all[] = {
        {"titles", titles},     {"ranks", ranks},   {"regions", regions}, {"watches", watches},
        {"seizures", seizures}, {"deaths", deaths}, {"land", land}};
    for (auto& [what, given] : all) EXPECT_GT(given, 0) << what;
}

TEST(CourtYears, aRulerWhoLendsBuildsBuysAndSeizesLeavesTheRealmSound) {
    int loans = 0, reliefs = 0, commissions = 0, goods = 0, favours = 0, capitals = 0, armies = 0, digs = 0;
    auto some = [](auto order, auto amount) {
        order.*amount = randomNumber(1, std::max(1, order.most()));
        return order;
    };
    holdCourtForYears(10, [&] {
        for (bool food : {false, true}) {
            LoanOrder loan = some(LoanOrder::proposal(food), &LoanOrder::amount);
            loan.term = randomNumber(0, 3);
            give(loan, 0.2, loans);
        }
        for (const Action* loan : running<Loan>())
            if (randomReal() < 0.05) Loan::settle(loan->ActionID);
        for (int calamity : {14, 15, 16}) give(ReliefOrder::proposal(calamity), 0.7, reliefs);
        SubsidyOrder subsidy = some(SubsidyOrder::proposal(), &SubsidyOrder::money);
        subsidy.term = randomNumber(0, 3);
        give(subsidy, 0.2, commissions);
        give(LevyOrder::proposal(), 0.2, commissions);
        give(OverseerOrder::proposal(), 0.2, commissions);
        give(some(ResettlementOrder::proposal(), &ResettlementOrder::people), 0.2, commissions);
        give(AcquisitionOrder::proposal(), 0.2, goods);
        give(some(PlunderOrder::proposal(), &PlunderOrder::soldiers), 0.2, goods);
        FocusOrder focus = FocusOrder::proposal();
        focus.boost = randomNumber(0, 4);
        give(focus, 0.2, goods);
        for (City* city : Meeting::held()->places()) // nomads have held some of his towns
            if (randomReal() < 0.01) city->CultureID = culture::Nomad, city->dealData();
        for (int people : {40, 41}) give(FavourOrder::proposal(people), 0.3, favours);
        give(CapitalOrder::proposal(), 0.3, capitals);
        ForgingOrder forging = ForgingOrder::proposal();
        if (const auto kinds = forging.kinds(); !kinds.empty()) forging.troops[0] = *randomOf(kinds);
        forging.men[0] = std::min(randomNumber(1, 5000), forging.most(0));
        give(forging, 0.3, armies);
        City& tomb = *getCity(CityId("C95")); // an old one has fallen to him
        if (!tomb.isOfPlayer()) tomb.InfluenceID = courtPower()->InfluenceID, tomb.dealData();
        give(some(TombOrder::proposal(), &TombOrder::soldiers), 0.1, digs);
    });
    const int given[] = {loans, reliefs, commissions, goods, favours, capitals, armies, digs};
    for (std::size_t i = 0; i < std::size(given); ++i) EXPECT_GT(given[i], 0) << "kind " << i;
}

/// 宋建 has one poor town. He keeps grain in store, so that it is worth something, takes the land back in the
/// first January when that is so, and gives it to the farmers.
TEST(CourtYears, aCarefulRulerOfASmallRealmChangesItsLandSystem) {
    ASSERT_TRUE(playFirstStory("C44", 1));
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    GlobalConstant::world->setAILevel(1); // this is about land, not war
    int year = 0;
    for (; year < 4 && power.getFarmlandSystem() != farmland::EqualField; ++year) {
        holdCourt(power, [] {
            FieldSeizure seizure = FieldSeizure::proposal();
            seizure.level = int(std::size(FieldSeizure::levels)) - 1;
            if (courtPower()->FoodPrice < 9 || !seizure.carryOut().done) return;
            EXPECT_TRUE((LandSystemOrder{farmland::EqualField}.carryOut().done));
        });
        for (int round = 0; round < 36; ++round) {
            const double wanted = 3.6 * power.getArmyCount() + 50000 - power.Food;
            if (round > 32 && wanted > 0) {
                const double cost = std::min(power.Money / 2.0, wanted / power.FoodPrice);
                power.setFood(cost * power.FoodPrice), power.setMoney(-cost);
            }
            Round().finish();
            ASSERT_GT(power.getAllCityCount(), 0);
        }
    }
    EXPECT_EQ(power.getFarmlandSystem(), farmland::EqualField);
    EXPECT_GT(power.harvestUnder(farmland::EqualField, false), 3000);
    closeGame();
}
