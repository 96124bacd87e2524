/*
 * Checks where people and goods go when the place they are in, or travel to, is lost. The fixture
 * cuts the player down to four places in a row, and shelterFor picks among them by the kind of
 * guest. The later tests follow the same choice through razing a place, revoking it and moving the
 * emperor, and the last one sends a captive home. Since the expected places depend on distance and
 * kind, the row must keep its order.
 */
#include "PowerTest.h"
#include "data/PlaceKinds.h"
#include "data/codes/Places.h"
#include "model/hero/Captives.h"
#include "model/hero/Journeys.h"
#include "model/influence/Shelter.h"
#include "model/orders/RevokeOrder.h"
#include <algorithm>

/// The player's places in a row, 100 apart: a city that is lost, a mine, a village, a city.
struct ShelterTest : PowerTest {
    City *lost, *mine, *village, *capital;
    ShelterTest() {
        Cities places = player.getCityList();
        // Places beyond the fourth are given away, since any of them could otherwise turn up as a
        // shelter.
        for (std::size_t i = 4; i < places.size(); ++i) places[i]->InfluenceID.clear(), places[i]->dealData();
        const LookId looks[] = {LookId("L3"), look::Mine, look::Village, LookId("L3")};
        for (int i = 0; i < 4; ++i)
            places[i]->LookID = looks[i], places[i]->nX = 1000 + 100 * i, places[i]->nY = 1000,
            places[i]->dealData();
        lost = places[0], mine = places[1], village = places[2], capital = places[3];
        for (Hero* one : player.getOffical()) one->Position = capital->CityID, one->dealData();
    }
    Hero& emperorIn(const City& place) {
        // He is created as the player's man to get a post in the city, and only then loses his
        // power, because an emperor serves none.
        Hero& he = official(player, place.CityID, "I7");
        he.setInfluence({});
        return he;
    }
};

TEST_F(ShelterTest, everyGuestFindsWhatSuitsHim) {
    // The mine is nearest at 100, but it is taken only when nothing else is left. Officials and
    // captives go to the village at 200; rulers, the emperor and goods pass it by for the city at
    // 300 as long as there is one.
    const struct {
        Guest guest;
        const City* first;
        const City* withoutCity;
        const City* withMineAlone;
    } cases[] = {{Guest::Ruler, capital, village, mine},
                 {Guest::Emperor, capital, village, mine},
                 {Guest::Official, village, village, mine},
                 {Guest::Captive, village, village, mine},
                 {Guest::Goods, capital, village, mine}};
    for (auto& c : cases) EXPECT_EQ(shelterFor(player, c.guest, *lost), c.first) << int(c.guest);
    capital->InfluenceID.clear(), capital->dealData();
    for (auto& c : cases) EXPECT_EQ(shelterFor(player, c.guest, *lost), c.withoutCity) << int(c.guest);
    village->InfluenceID.clear(), village->dealData();
    for (auto& c : cases) EXPECT_EQ(shelterFor(player, c.guest, *lost), c.withMineAlone) << int(c.guest);
    mine->InfluenceID.clear(), mine->dealData();
    // The lost place still belongs to the player here, yet it is never offered as a shelter from
    // itself.
    for (auto& c : cases) EXPECT_FALSE(shelterFor(player, c.guest, *lost)) << int(c.guest);
}

TEST_F(ShelterTest, whoTravelsToAPlaceThatIsRazedKeepsHisPost) {
    Hero &ruler = *player.Leader(), &governor = official(player, capital->CityID);
    for (Hero* one : {&ruler, &governor}) {
        // Without a position both exist only through their journey, so razing the goal must not
        // end the ruler's reign or the governor's service.
        one->Position.clear(), one->dealData();
        file(TakingOffice{one->HeroID, lost->CityID, player.InfluenceID, {}}, 1);
    }
    lost->InfluenceID.clear(), lost->removeCity();
    // Several days are played, so that the journeys come to their end after the place is gone.
    for (int day = 0; day < 3; ++day)
        for (Action* way : story().getActionList()) way->doAction();
    EXPECT_EQ(player.LeaderID, ruler.HeroID);
    EXPECT_EQ(ruler.IdentityID, identity::Ruler);
    EXPECT_EQ(ruler.getPosition(), capital) << "his court meets in a city";
    EXPECT_EQ(governor.IdentityID, identity::Official);
    ASSERT_TRUE(governor.getPosition());
    EXPECT_TRUE(governor.getPosition()->isOfPlayer());
}

TEST_F(ShelterTest, theEmperorLivesInCities) {
    Hero& emperor = emperorIn(*lost);
    const Outcome left = RevokeOrder{lost->CityID}.carryOut();
    ASSERT_TRUE(left.done);
    EXPECT_EQ(emperor.getPosition(), capital) << "the garrison went to the village";
    EXPECT_NE(left.words.find("移驾" + capital->Name), std::string::npos) << left.words;

    emperor.Position = village->CityID, emperor.dealData();
    // The capital is recognised by its name, so renaming another power's city is enough to draw
    // him there.
    City& palace = *other.getCityList().front();
    palace.Name = "洛阳", palace.dealData();
    emperor.refreshPastKing();
    EXPECT_EQ(emperor.getPosition(), &palace) << "whoever holds it";
    EXPECT_NE(game.world->reports<Notice>().back().content.find("护送到洛阳"), std::string::npos);
}

TEST_F(ShelterTest, thePlayerReadsOfHisPeopleWhoComeHome) {
    // Identity I3 makes him a captive: he is still the player's man but sits in another power's
    // city.
    Hero& captive = official(player, other.getCityList().front()->CityID, "I3");
    const City& prison = *captive.getPosition();
    ASSERT_TRUE(sendHome(captive, prison));
    const auto& freed = game.world->reports<Freed>();
    ASSERT_EQ(freed.size(), 1u);
    EXPECT_EQ(freed.front().person, captive.HeroID);
}
