#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/diplomacy/AllianceOrder.h"
#include "model/diplomacy/GiftOrder.h"
#include "model/diplomacy/JointAttackOrder.h"
#include "model/diplomacy/LandOrders.h"
#include "model/diplomacy/MarriageOrder.h"
#include "model/diplomacy/Missions.h"
#include "model/diplomacy/Petition.h"
#include "model/diplomacy/SubmissionOrder.h"
#include "model/diplomacy/ThreatOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

/// A ruler who sends envoys out of mere whim, with more money than sense.
struct Decade : testing::TestWithParam<int> {
    int given = 0, heard = 0;

    template <class Order> void give(const City& seat) {
        Order order = Order::proposal(seat);
        if constexpr (requires { order.places; }) {
            for (const City* place : getInfluence(GlobalConstant::InfluenceID)->getCityList())
                if (place != &seat && order.places.size() < 2 && place->getCityArmyList().empty())
                    order.places.push_back(place->CityID);
        } else if (!order.target || randomReal() < 0.5) {
            const auto others = story().getInfluenceList_Other(GlobalConstant::InfluenceID);
            if (auto* other = randomOf(others)) order.target = (*other)->InfluenceID;
        }
        if constexpr (requires { order.money; }) order.money = 100'000;
        if constexpr (requires { order.mode; }) order.mode = randomReal() < 0.5;
        given += order.carryOut().done;
    }
    void orderSomething() {
        Influence* we = getInfluence(GlobalConstant::InfluenceID);
        const City* seat = we && we->Leader() ? we->Leader()->getPosition() : nullptr;
        if (!seat) return;
        we->setMoney(1'000'000);
        void (Decade::*const orders[])(const City&) = {
            &Decade::give<AllianceOrder>, &Decade::give<GiftOrder>,        &Decade::give<MarriageOrder>,
            &Decade::give<EmbassyOrder>,  &Decade::give<JointAttackOrder>, &Decade::give<ThreatOrder>,
            &Decade::give<FiefOrder>,     &Decade::give<CorpsOrder>,       &Decade::give<EmbassyOrder>};
        (this->*orders[int(randomReal() * std::size(orders))])(*seat);
    }
    void hearEnvoys() {
        for (auto& arrival : std::exchange(GlobalConstant::world->reports<EnvoyArrival>(), {})) {
            if (!missedAudience(arrival.envoy, arrival.power).empty()) continue;
            const City* court = shelterFor(*getInfluence(arrival.power), Guest::Ruler);
            const Petition petition{arrival.envoy, arrival.power, court ? court->CityID : CityId()};
            for (const auto matter :
                 randomSort(std::vector{Petition::Captives, Petition::Loan, Petition::Troops,
                                        Petition::Battle, Petition::Parting, Petition::Throne}))
                if (petition.stands() && petition.refusal(matter).empty())
                    if (const Verdict verdict = petition.verdict(matter); verdict.agreed) {
                        verdict.agreed(), ++heard;
                        break; // one matter an audience
                    }
        }
    }
};
INSTANTIATE_TEST_SUITE_P(Seeds, Decade, testing::Values(1, 2, 3));

TEST_P(Decade, ofWhimsLeavesTheRealmSound) {
    std::string error;
    setRandomSeed(std::uint64_t(GetParam()));
    ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    GlobalConstant::InfluenceID = getHero(HeroId("H1"))->InfluenceID;
    for (int round = 1; round <= 360 && !HasFailure(); ++round) {
        if (round % 3 == 0) orderSomething();
        Round().finish();
        hearEnvoys();
        if (round % 6 == 0)
            for (auto& fault : findFaults()) ADD_FAILURE() << "round " << round << ": " << fault;
    }
    EXPECT_GT(given, 10);
    EXPECT_GT(heard, 0);
    closeGame();
}
