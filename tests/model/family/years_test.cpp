#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/family/AbdicationOrder.h"
#include "model/family/AmnestyOrder.h"
#include "model/family/EveningOrder.h"
#include "model/family/ImperialAudience.h"
#include "model/family/KingshipOrder.h"
#include "model/family/MatchOrder.h"
#include "model/family/ServiceOrder.h"
#include "model/family/VisitOrder.h"
#include "model/family/WeddingOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "stage/Files.h"
#include <gtest/gtest.h>
#include <set>

/// The emperor goes where history took him, unless he lives with the player.
TEST(CourtOfHan, goesToLuoyangInTheSeventhMonth) {
    for (const char* ruler : {"H1", "H529"}) {
        std::string error;
        setRandomSeed(1);
        ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error))
            << error;
        GlobalConstant::InfluenceID = getHero(HeroId(ruler))->InfluenceID, GlobalConstant::isGameOver = false;
        const Hero& emperor = *getHero(HeroId("H528"));
        const std::string before = emperor.getPosition()->Name;
        for (int round = 0; round < 19; ++round) Round().finish();
        EXPECT_EQ(emperor.IdentityID, identity::PastEmperor);
        EXPECT_EQ(emperor.getPosition()->Name, ruler == std::string("H1") ? "洛阳" : before);
        closeGame();
    }
}

/// A ruler who follows every whim at his court, month after month.
struct CourtYears : testing::TestWithParam<int> {
    std::set<std::string> done;
    bool lastYear = false; ///< whoever deposes the emperor has the whole land against him

    static HeroId anyOf(const std::vector<Hero*>& people) {
        auto* one = randomOf(people);
        return one ? (*one)->HeroID : HeroId();
    }
    template <class Order> void give(const char* name, Order order) {
        if (order.carryOut().done) done.insert(name);
    }
    /// Everybody is his friend, or the years of somebody who never looks outside would soon be over.
    static void makePeace() {
        Influence& we = *getInfluence(GlobalConstant::InfluenceID);
        for (Influence* other : story().getInfluenceList_Other(we.InfluenceID))
            if (!we.isLeagueWithInfluence(other->InfluenceID)) ally(we, *other, 0);
    }
    void attend(const City& seat) {
        auto all = story().getAllOtherHero_NoArmy_NoLeader(seat.InfluenceID);
        for (Hero* emperor : story().getPastKing2()) all.push_back(emperor);
        for (Hero* one : all) // who has nothing else to do follows the court
            if (one->Position) one->Position = seat.CityID, one->dealData();
        if (!ImperialAudience::refusalAt(seat).empty()) return;
        ImperialAudience audience{seat.CityID};
        audience.attend();
        auto favour = ImperialAudience::Favour(int(11 * randomReal()));
        if (favour == ImperialAudience::Depose && !lastYear) favour = ImperialAudience::Greeting;
        if (!audience.refusal(favour).empty()) return;
        const auto powers = audience.powers(favour);
        const auto places = audience.places(favour);
        if (auto* power = randomOf(powers)) audience.power = (*power)->InfluenceID;
        if (auto* place = randomOf(places)) audience.place = (*place)->CityID;
        audience.person = anyOf(audience.people(favour));
        audience.plea(favour);
        audience.conclude(favour, audience.reply(favour).mood);
        done.insert("audience");
    }
    void orderSomething() {
        const Influence* we = getInfluence(GlobalConstant::InfluenceID);
        const Hero* ruler = we ? we->Leader() : nullptr;
        const City* seat = ruler ? ruler->getPosition() : nullptr;
        if (!seat) return;
        const CityId city = seat->CityID;
        MatchOrder match{city, anyOf(MatchOrder::grooms(*seat))};
        match.bride = anyOf(match.brides());
        switch (int(10 * randomReal())) {
        case 0: return give("wedding", WeddingOrder{city, anyOf(WeddingOrder::brides(*seat))});
        case 1: return give("match", match);
        case 2: return give("evening", EveningOrder{city, anyOf(EveningOrder::consorts(*seat))});
        case 3: return give("visit", VisitOrder{city, anyOf(VisitOrder::hosts(*seat))});
        case 4:
            return give("service", ServiceOrder{city, anyOf(ServiceOrder::children(*seat)),
                                                anyOf(seat->getCityOffical())});
        case 5: return give("amnesty", AmnestyOrder{city, 1, randomReal() < 0.5, 1, 1});
        case 6: // his heir may have neither wives nor children, and less to order
            if (done.size() < 4) return;
            return give("abdication", AbdicationOrder{city, anyOf(AbdicationOrder::heirs(*seat))});
        case 7: return give("kingship", KingshipOrder{city});
        default: return attend(*seat);
        }
    }
};
INSTANTIATE_TEST_SUITE_P(Seeds, CourtYears, testing::Values(1, 2, 3));

TEST_P(CourtYears, leaveTheRealmSound) {
    std::string error;
    setRandomSeed(std::uint64_t(GetParam()));
    ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    GlobalConstant::InfluenceID = getHero(HeroId("H1"))->InfluenceID, GlobalConstant::isGameOver = false;
    for (int round = 1; round <= 360 && !HasFailure() && !GlobalConstant::isGameOver; ++round) {
        lastYear = round > 324;
        if (!lastYear) makePeace();
        if (round % 2 == 1) orderSomething();
        if (round % 6 == 1)
            for (auto& fault : findFaults()) ADD_FAILURE() << "round " << round << ": " << fault;
        Round().finish();
    }
    EXPECT_TRUE(done.contains("audience"));
    EXPECT_GT(done.size(), 4u);
    EXPECT_TRUE(lastYear);
    closeGame();
}
