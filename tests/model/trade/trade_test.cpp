#include "model/influence/PowerTest.h"
#include "core/Json.h"
#include "data/codes/Powers.h"
#include <nlohmann/json.hpp>

/// The player holds a hub on the land road, and one country lies at its end.
class TradeTest : public PowerTest {
  protected:
    TradeTest() {
        hub.LookID = LookId("L36");
        hub.dealData();
        hub.setLeader(player.getOffical().back()->HeroID);
        player.Money = 1000000;
    }
    static TradeCountry& makeCountry() {
        TradeCountry draft;
        draft.CountryID = CountryId("K1"), draft.Name = "大宛", draft.CultureID = CultureId("C1");
        draft.People = 100000, draft.isFriendly = 1, draft.Friendly = 150, draft.LandDays = 20,
        draft.WaterDays = 90;
        draft.SpecialitySell =
            R"([{"name":"战马","sell":60,"buy":25,"count":100,"capacity":40,"buy_count":60}])";
        draft.Events = "E2", draft.EventID = "E1";
        return story().tTradeCountry.add(draft.CountryID, std::make_unique<TradeCountry>(draft));
    }
    static void travel(const char* kind, int days) {
        for (int day = 0; day < days; ++day)
            for (Action* caravan : story().getActionByStyle(ActionStyleId(kind))) caravan->doAction();
    }
    TradeCountry& country = makeCountry();
    City& hub = *player.getCityList().front();
};

TEST_F(TradeTest, ExportsAreBoughtAtHomeAndPaidAbroad) {
    for (Speciality* goods : story().getCitySpecialityByName(player.InfluenceID, "木材"))
        goods->Count = 100, goods->dealData();
    country.AutoLandBusiness = R"({"木材":150})";
    const double money = moneyOfAll();
    country.refreshTradeTeam();
    EXPECT_EQ(player.Money, 1000000 - 50 * 10) << "what lay at the office was bought before";
    EXPECT_EQ(moneyOfAll(), money) << "the people who made them have it";
    EXPECT_EQ(story().getTradeCountryRecord().back().Total, 150 * 10) << "it is sold all the same";
    EXPECT_EQ(country.isLandTrade, 1);
    country.refreshTradeTeam();
    EXPECT_EQ(story().getActionByStyle(ActionStyleId("R35")).size(), 1u) << "one caravan at a time";
    travel("R35", 19);
    EXPECT_EQ(country.isLandTrade, 1);
    travel("R35", 1);
    EXPECT_EQ(country.isLandTrade, 0);
    EXPECT_EQ(player.Money, 1000000 + 150 * 12 - 50 * 10);
    EXPECT_EQ(game.world->reports<TurnResult>().back().content,
              "已完成与大宛的外贸交易，获得金钱1800两，纯利1300两。");
}

TEST_F(TradeTest, NoCaravanLeavesWithNothing) {
    for (Speciality* goods : story().getCitySpecialityByName(player.InfluenceID, "木材"))
        goods->Count = 0, goods->dealData();
    country.AutoLandBusiness = R"({"木材":150})";
    country.refreshTradeTeam();
    EXPECT_TRUE(story().getActionByStyle(ActionStyleId("R35")).empty());
    EXPECT_NE(country.planExport(TradeWay::Land).refusal, "");
}

TEST_F(TradeTest, ImportsComeWholeOrNotAtAll) {
    country.addSpeciality2Trade(hub);
    country.refreshTrade2Buy();
    EXPECT_EQ(player.Money, 1000000 - 60 * 25);
    EXPECT_EQ(jsonInt(decodeJSON(country.SpecialitySell)[0], "count"), 40);
    travel("R37", 20);
    EXPECT_EQ(hub.getCitySpecialityByName("战马")->Count, 60);
    country.refreshTrade2Buy();
    EXPECT_TRUE(story().getActionByStyle(ActionStyleId("R37")).empty())
        << "40 horses are left, 60 are wanted";
}

TEST_F(TradeTest, FriendshipFollowsWhatWasSold) {
    for (int TradeCountryFields::*value :
         {&TradeCountryFields::GongYi, &TradeCountryFields::MinSheng, &TradeCountryFields::ShangYe})
        country.*value = 400;
    const double most = country.getMaxExportValue();
    ASSERT_GT(most, 100);
    country.refreshTradeCountryFriendly();
    EXPECT_EQ(country.Friendly, 150) << "nobody trades yet";
    struct Case {
        double share;
        int change;
    };
    for (auto& c : {Case{1.01, 10}, Case{0.9, 6}, Case{0.45, 0}, Case{0.01, -10}}) {
        story().tTradeCountryRecord.clear();
        TradeRecordRow record;
        record.CountryID = country.CountryID, record.Mode = 2, record.Total = int(most * c.share) + 1;
        story().addTradeCountryRecord(record);
        story().updateRound(9), country.Friendly = 100;
        country.refreshTradeCountryFriendly();
        EXPECT_EQ(country.Friendly, 100 + c.change) << c.share;
    }
}

TEST_F(TradeTest, GiftsUseUpFriendship) {
    country.Friendly = 201;
    const LookId office = hub.LookID;
    hub.LookID = LookId("L1"), hub.dealData();
    country.refreshTradeEvent();
    EXPECT_EQ(country.Friendly, 201) << "without a silk road nobody comes";
    hub.LookID = office, hub.dealData(); // he has taken the office from who built the road
    country.refreshTradeEvent();
    EXPECT_EQ(country.Friendly, 151);
    EXPECT_EQ(hub.getCitySpecialityByName("战马")->Count, 10000);
    country.Friendly = 301;
    const std::size_t people = player.getOffical().size();
    country.refreshTradeEvent();
    EXPECT_EQ(player.getOffical().size(), people + 6);
    country.EventID = "E2";
    country.refreshTradeEvent();
    ASSERT_EQ(game.world->reports<TradeCountryEvent>().size(), 1u);
    country.getWifeByTradeCountry(hub);
    EXPECT_EQ(story().getHeroWife(player.LeaderID).back()->getHeroAge(), 18);
}

TEST_F(TradeTest, SeasonsKeepTheValuesInBounds) {
    country.Events = "E2,E3,E4,E5,E6,E7,E8";
    for (int i = 0; i < 400; ++i) at(1, 1), refreshTradeCountries();
    for (int value : {country.GongYi, country.ShangYe}) EXPECT_TRUE(value >= 1 && value <= 999);
    EXPECT_TRUE(country.People >= 0 && country.People <= 999999999);
    EXPECT_FALSE(country.getEventName().empty());
}

TEST_F(TradeTest, EnvoysOfferMoneyUntilTheyAreFriends) {
    player.CultureID = culture::Han, player.Famous = 1001;
    hub.LookID = LookId("L1"), hub.dealData();
    for (City& c : story().tCity) c.AreaID = AreaId("A1"), c.dealData();
    for (Influence* guest : story().getInfluenceList_Other(player.InfluenceID)) {
        player.setInfluenceFriendly(*guest, 40);
        guest->Money = 10000000;
        Hero& ruler = *guest->Leader();
        ruler.Control = ruler.Power = ruler.Intelligence = 60, ruler.Knowledge = 70;
    }
    player.refreshChaoGong();
    ASSERT_EQ(game.world->reports<Request>().size(), 1u);
    EXPECT_EQ(game.world->reports<Request>()[0].money, 2000000);
    EXPECT_EQ(game.world->reports<Request>()[0].friendly, 2);
    for (Influence* guest : story().getInfluenceList_Other(player.InfluenceID))
        player.setInfluenceFriendly(*guest, 51);
    for (int i = 0; i < 40; ++i) player.refreshChaoGong();
    const Actions buyers = story().getActionByStyle(ActionStyleId("R146"));
    ASSERT_FALSE(buyers.empty());
    City& market = *getCity(CityId(buyers.front()->ObjectID));
    const double coins = market.ExtraContent.money;
    travel("R146", 3);
    EXPECT_GT(market.ExtraContent.money, coins);
    travel("R146", 357);
    EXPECT_TRUE(story().getActionByStyle(ActionStyleId("R146")).empty());
}
