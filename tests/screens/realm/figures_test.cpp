#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/Focus.h"
#include "model/court/Loans.h"
#include "model/court/Mourning.h"
#include "model/court/Tillage.h"
#include "model/court/Tombs.h"
#include "model/diplomacy/Agreements.h"
#include "model/diplomacy/Missions.h"
#include "model/events/Deadlines.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeActions.h"
#include "model/works/WorkActions.h"
#include "model/world/Game.h"
#include "screens/realm/CityYears.h"
#include "screens/realm/Rankings.h"
#include <gtest/gtest.h>

namespace {

/// What the overviews say, without a window.
struct Figures : testing::Test {
    Figures() { GlobalConstant::InfluenceID = power.InfluenceID; }
    RunningGame game;
    Influence& power = *getInfluence(InfluenceId("C1"));
    Influence& other = *getInfluence(InfluenceId("C2"));
    City& place = *power.getCityList(2)[0];
    City& foreign = *other.getCityList(2)[0];
};

TEST_F(Figures, everyMeasureRanksTheGreatestFirst) {
    for (int category = 0; category < 7; ++category)
        for (int measure = 0; measure < 13; ++measure) {
            const auto list = rankingOf(category, measure);
            EXPECT_TRUE(std::ranges::is_sorted(list, std::greater(), &RankEntry::value))
                << rankCategories()[std::size_t(category)].measures[measure];
        }
    // Each kind of record, with a figure that only it can have.
    place.People = 5999999;
    place.dealData();
    Hero& ruler = *power.Leader();
    ruler.Control = 999, power.Famous = 12345;
    EXPECT_EQ(rankingOf(0, 1)[0].name, power.InfluenceName);
    EXPECT_EQ(rankingOf(2, 1)[0].name, ruler.getFullName());
    EXPECT_EQ(cityRanking(8)[0].value, 5999999);
    EXPECT_TRUE(cityRanking(8)[0].isOurs());

    // Seats: where a ruler stays in a city of his own.
    ruler.Position = place.CityID;
    ruler.dealData();
    auto isSeat = [&] { return std::ranges::count(cityRanking(12), place.CityID, &RankEntry::place) == 1; };
    EXPECT_TRUE(isSeat());
    ruler.Position = foreign.CityID;
    EXPECT_FALSE(isSeat());
}

TEST_F(Figures, yearsStandNewestFirst) {
    story().nGameRounds = 180;
    StatisticsRow row;
    row.AllMoney = 5000000000, row.PeopleFluctuate = 88;
    story().addInformationStatistic(row);
    story().nGameRounds = 216;
    row.PeopleFluctuate = 105;
    story().addInformationStatistic(row);
    const auto changes = rankingOf(7, 1);
    ASSERT_EQ(changes.size(), 2u);
    EXPECT_EQ(changes[0].name, "6年");
    EXPECT_EQ(changes[0].text, "5%");
    EXPECT_EQ(changes[1].text, "-12%");
    EXPECT_EQ(rankingOf(7, 11)[1].value, 5000000000) << "more than 32 bits hold";
}

TEST_F(Figures, aYearCountsForWhoHeldThePlaceThen) {
    CityYear& year = story().editCityYear(place.CityID, 5);
    year.influence_id = power.InfluenceID, year.year = "5";
    year.people = 1000, year.fund = 10, year.use_speciality = 20, year.tax_value = 30.9,
    year.build_money = 40;
    story().editCityYear(place.CityID, 6).build_money = 9; // the running year, not yet written
    place.InfluenceID = other.InfluenceID;
    place.dealData();
    const auto lines = cityYear(power.InfluenceID, 5);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].economy, 100);
    EXPECT_EQ(lines[0].tax, 30);
    const auto totals = yearTotals(power.InfluenceID);
    ASSERT_EQ(totals.size(), 1u);
    EXPECT_EQ(totals[0].caption, "5年");
    EXPECT_EQ(totals[0].people, 1000);
}

/// What the player reads of an order that takes days; "" for one that isn't his business.
template <class Kind> std::string lineOf(Kind order, int days = 30) {
    const ActionId id = file(order, days, GlobalConstant::InfluenceID);
    const Action* action = getAction(id);
    const std::string line = actionKind(action->Style)->line(*action);
    getAction(id)->deleteAction();
    return line;
}

TEST_F(Figures, pendingOrdersTellTheirLines) {
    const std::string we = power.InfluenceName, they = other.InfluenceName, here = place.Name,
                      there = foreign.Name;
    Army* ours = nullptr;
    Army* theirs = nullptr;
    for (Army& army : story().tArmy) (army.isPlayer() ? ours : theirs) = &army;
    ASSERT_TRUE(ours && theirs);
    const CityId city = place.CityID, target = foreign.CityID;
    const InfluenceId ally = other.InfluenceID;
    const auto places = story().getAllCity();
    const City& thirds = **std::ranges::find_if(places, [&](City* one) {
        return one->InfluenceID && one->InfluenceID != power.InfluenceID && one->InfluenceID != ally;
    });
    const struct {
        std::string line, expected;
    } cases[] = {
        {lineOf(Encouragement{ours->ArmyID, 10}), "即将对部队" + ours->Name + "实施激励军心。"},
        {lineOf(Encouragement{theirs->ArmyID, 10}), ""},
        {lineOf(Confusion{{theirs->ArmyID, power.InfluenceID}, 10}),
         "即将对部队" + theirs->Name + "实施扰乱军心。"},
        {lineOf(Confusion{{theirs->ArmyID, ally}, 10}), ""},
        {lineOf(SaveAlly{ally, target}), "友方" + they + "请求支援" + there + "。"},
        {lineOf(FightBeside{ally, target}), "友方" + they + "请求向" + there + "发动攻击。"},
        {lineOf(TakeForOverlord{{ally, target}}), "宗主国" + they + "要求攻陷" + there + "。"},
        {lineOf(EmperorsGift{{ally, thirds.CityID}}), they + "要求替其攻陷" + thirds.Name + "。"},
        {lineOf(EmperorsGift{{ally, target}}), there + "已归" + they + "，等候酬谢。"},
        {lineOf(EmperorsGift{{ally, city}}), here + "已归我方，清空后可以“赠予交好”割让给" + they + "。"},
        {lineOf(CampaignForMoney{{ally, {}, thirds.CityID, {}}}),
         they + "请求攻取" + thirds.Name + "并赠送给他。"},
        {lineOf(SaveAlly{ally, CityId("C9999")}), ""},
        {lineOf(TributeDemand{ally, 250000, 80000}), "宗主国" + they + "要求进贡金钱25万两，粮食80000石。"},
        {lineOf(EndOfPower{power.InfluenceID, ally}), "我方奉命讨伐" + they + "。"},
        {lineOf(Embassy{power.LeaderID, ally}), power.Leader()->getFullName() + "出使" + they},
        {lineOf(Embassy{other.LeaderID, ally}), ""},
        {lineOf(LoanOfState{power.InfluenceID, ally, {}, 130000}), "向" + they + "归还金钱13万两。"},
        {lineOf(LoanOfState{power.InfluenceID, ally, 5000, {}}), "向" + they + "归还军粮5000石。"},
        {lineOf(PitchedBattle{power.InfluenceID, ally, city, target}),
         "我方与" + they + "在" + here + "和" + there + "两城之间进行决战。"},
        {lineOf(Mourning{ally, 0.5}), ""},
        {lineOf(Transfer{city, {}, 500}), "往" + here + "输送兵役500。"},
        {lineOf(Transfer{city, 2000, 500}), "往" + here + "输送兵力2000，输送兵役500。"},
        {lineOf(Transfer{city}), ""},
        {lineOf(Transfer{target, 2000}), "往" + there + "输送兵力2000。"}, // it may have fallen by then
        {lineOf(Labourers{city, 19}), "我方正在调拨19民夫前往" + here + "。"},
        {lineOf(Boost{city, 0.05}), here + "特产每旬增产5%。"},
        {lineOf(Boost{city, 0.05}, 1), ""},
        {lineOf(Boost{target, 0.05}), ""}, // it serves its new lord
        {lineOf(Loan{.debtor = power.InfluenceID, .payment = 1200, .placeName = here, .left = 3}),
         "偿还" + here + "金钱，本月须付1200两，剩3个月。"},
        {lineOf(Tillage{city, 100, 5000}), here + "雇耕官田100亩，每次收成军粮5000石。"},
        {lineOf(Focus{power.InfluenceID, {{"漆器", 0.2}}}), "集中生产漆器，产量预计增加20%。"},
        {lineOf(ForeignBuyers{city, ally, power.InfluenceID}),
         they + "国正在大量购买我国“" + here + "”城物资。"},
        {lineOf(ForeignBuyers{target, power.InfluenceID, ally}), ""}};
    for (auto& one : cases) EXPECT_EQ(one.line, one.expected);

    const Action* dig = getAction(file(TombDig{city, power.LeaderID, 500, city}, 10));
    EXPECT_EQ(actionKind(dig->Style)->daysLeft(*dig), "无");

    // A tap on the line leads to what it is about.
    for (ActionId id : {file(SaveAlly{ally, target}, 30), file(Boost{target, 0.05}, 30)}) {
        const Action* order = getAction(id);
        EXPECT_EQ(std::get<CityId>(actionKind(order->Style)->about(*order).first), target)
            << order->Style.text();
    }
}

} // namespace
