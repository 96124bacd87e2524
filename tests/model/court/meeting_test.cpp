#include "CourtTest.h"
#include "model/court/Agenda.h"
#include "model/court/CourtActions.h"
#include <algorithm>
#include <set>

TEST_F(CourtMeeting, theGreaterTheCourtTheMoreMayCome) {
    struct Case {
        LevelId level;
        RankId rank;
        int famous, quota;
    };
    for (auto& [level, rank, famous, quota] : {Case{level::Three, rank::General, 400, 30},
                                               {level::Capital, rank::Emperor, 0, 38},
                                               {level::One, rank::Lowest, 26, 5},
                                               {level::Empty, rank::Emperor, 0, 0},
                                               {level::Seven, RankId("?"), -9, 0}}) {
        seat.LevelID = level, power.StyleID = rank, power.Famous = famous;
        EXPECT_EQ(Meeting::quota(seat), quota) << level.text() << rank.text();
        EXPECT_EQ(Meeting::invited(seat).empty(), !quota);
    }
}

TEST_F(CourtMeeting, theMenuNamesWhatIsMissing) {
    EXPECT_EQ(Meeting::refusalAt(seat), "");
    auto says = [&](const char* word) { EXPECT_NE(Meeting::refusalAt(seat).find(word), std::string::npos); };
    story().updateRound(1), says("上旬"), story().updateRound(-1);
    power.CultureID = culture::Nomad, says("文化"), power.CultureID = culture::Han;
    ruler.Sex = "女", says("女主"), ruler.Sex = "男";
    ruler.isAction = 1, says("行动");
}

TEST_F(CourtMeeting, ordersReachThePlacesOfGovernorsWhoAttendAndTheirNeighbours) {
    City &own = *getCity(CityId("C3")), &near = *getCity(CityId("C4")), &lost = *getCity(CityId("C2"));
    Hero &governor = man(own, true), &official = man(seat);
    ASSERT_TRUE(own.NearCity.has(near.CityID) && own.NearCity.has(lost.CityID));
    lost.InfluenceID = InfluenceId("C2"), lost.dealData();
    EXPECT_FALSE(Meeting::begin(seat.CityID, {}).done);
    EXPECT_FALSE(Meeting::begin(seat.CityID, std::vector<HeroId>(99, official.HeroID)).done);
    EXPECT_FALSE(Meeting::held());
    ASSERT_TRUE(Meeting::begin(seat.CityID, {official.HeroID, governor.HeroID}).done);
    Meeting& court = *Meeting::held();

    EXPECT_FALSE(isInReachOfCourt(own)) << "its governor lives too far away";
    const RankId before = std::exchange(power.StyleID, rank::Emperor);
    EXPECT_TRUE(isInReachOfCourt(own));
    power.StyleID = before;

    using Places = std::vector<City*>;
    EXPECT_EQ(court.places(), Places{&own});
    EXPECT_EQ(court.places(Meeting::Neighbours), (Places{&own, &near}));
    EXPECT_EQ(court.places(Meeting::NeighboursOfCities), Places{&own}) << "a village has nothing to share";
    near.Area = 1;
    EXPECT_EQ(court.places(Meeting::Neighbours, [](const City& c) { return c.Area > 1; }), Places{&own});

    const double purse = power.Money, store = own.getExtraContent(City::money);
    ASSERT_TRUE(court.commission(Boost{own.CityID, 0.2}, 31, official.HeroID, &own, 300));
    EXPECT_EQ(power.Money, purse - 300);
    EXPECT_EQ(own.getExtraContent(City::money), store + 300);
    EXPECT_EQ(court.free(), std::vector{&governor});
    EXPECT_EQ(court.places(Meeting::Neighbours, nullptr, styleOf<Boost>()), Places{&near});
    EXPECT_EQ(refusalOf(agendaItem(2), court), "");

    governor.setSlave();
    EXPECT_EQ(court.present(), std::vector{&official});
    EXPECT_EQ(refusalOf(agendaItem(2), court), "陛下，堂下各人已有任务。");
    EXPECT_EQ(refusalOf(agendaItem(24), court), "") << "a book needs nobody";
    governor.isAction = 0;
    Meeting::end();
    EXPECT_FALSE(Meeting::held());
    EXPECT_TRUE(ruler.isAction && official.isAction);
    EXPECT_FALSE(governor.isAction) << "who is in prison has no part in it";
}

TEST_F(CourtMeeting, everyNumberStandsOnTheAgendaOnce) {
    std::multiset<int> numbers;
    for (auto& item : agenda()) numbers.insert(item.number);
    for (int number = 1; number <= 42; ++number) EXPECT_EQ(numbers.count(number), 1u) << number;
    ASSERT_TRUE(Meeting::begin(seat.CityID, {man(seat).HeroID}).done);
    const AgendaItem& sale = agendaItem(18);
    for (auto& [system, price, off, refused] : {std::tuple{farmland::WellField, 6, true, false},
                                                {farmland::TaxByLand, 5, false, true},
                                                {farmland::TaxByLand, 6, false, false}}) {
        power.Events.clear(), power.Events.add(system);
        power.FoodPrice = price;
        EXPECT_EQ(!sale.off(*Meeting::held()).empty(), off);
        EXPECT_EQ(!refusalOf(sale, *Meeting::held()).empty(), refused);
    }
}
