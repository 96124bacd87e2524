#include "CourtTest.h"
#include "core/Numbers.h"
#include "model/city/Expedition.h"
#include "model/court/Loans.h"
#include "model/hero/Journeys.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/TransferOrder.h"

struct Loans : HeldCourt {
    Loans() {
        place.addExtraContent(City::money, 20000);
        power.FoodPrice = 5;
    }
    LoanOrder order(bool food, int amount, int term = 1) {
        governor.isAction = 0;
        return {food, place.CityID, amount, term};
    }
    Action& lend(const Loan& loan) {
        const ActionId id = file(loan, 1);
        return *getAction(id);
    }
    Loan loan(int type, int payment, int rest, int overdue = 0) {
        return {power.InfluenceID, type, rest, payment, rest,    place.Name,
                place.CityID,      0.05, "",   12,      overdue, 12};
    }
};

TEST_F(Loans, areRaisedWhereThereIsSomethingAndPaidBackMonthByMonth) {
    EXPECT_EQ(LoanOrder::proposal(false).place, place.CityID);
    EXPECT_EQ(order(false, 0).most(), 20000);
    EXPECT_NE(order(false, 20001).refusal(), "");
    EXPECT_EQ(order(false, 12000).payment(), 1100) << "in floating point a tael more";
    EXPECT_EQ(order(false, 10, 3).payment(), 1);
    const int treasury = power.Money;
    const Outcome lent = order(false, 12000, 0).carryOut();
    EXPECT_EQ(lent.words, "陛下，" + place.Name + "已募集到金钱12000两。还款期6个月，月还金钱2200两。");
    EXPECT_EQ(power.Money, treasury + 12000);
    EXPECT_EQ(store(place), 8000);
    EXPECT_TRUE(governor.isAction);
    EXPECT_EQ(LoanOrder::proposal(true).places().size(), 0u) << "he has given his word already";
    pass(180);
    EXPECT_EQ(power.Money, treasury - 1200);
    EXPECT_EQ(store(place), 21200);
    EXPECT_TRUE(running<Loan>().empty());
    EXPECT_EQ(told(), std::vector<std::string>{"向" + place.Name + "募集的金钱已全部还清。"});

    const int keep = cut(place.getCityPerFoodForPeople()), granary = power.Food;
    ASSERT_GT(keep, 100);
    ASSERT_TRUE(order(true, keep - 10).carryOut().done);
    EXPECT_EQ(power.Food, granary + keep - 10);
    EXPECT_EQ(store(place), 21200);
    EXPECT_EQ(order(true, 0).most(), 10) << "the rest of the harvest";
}

TEST_F(Loans, areDueInMoneyOrGrainOrOverdue) {
    for (City* one : power.getCityList()) one->ArmyCount = 0; // nobody eats, so all grain can be spared
    for (Army* army : power.getArmyList()) army->removeArmy();
    struct Case {
        const char* what;
        Loan loan;
        int money, food, due, moneyLeft, foodLeft, overdue;
    };
    for (const Case& c : {Case{"grain is paid in money", loan(1, 300, 3000), 100, 0, 60, 40, 0, 0},
                          {"a month late", loan(1, 300, 2700, 1), 100, 0, 87, 13, 0, 0},
                          {"two months late", loan(0, 1000, 9000, 2), 2000, 0, 1900, 100, 0, 0},
                          {"the granary helps out", loan(1, 300, 3000), 40, 500, 60, 0, 400, 0},
                          {"neither can", loan(1, 300, 3000), 10, 20, 60, 10, 20, 1}}) {
        SCOPED_TRACE(c.what);
        power.Money = c.money, power.Food = c.food;
        const double before = store(place);
        Action& action = lend(c.loan);
        EXPECT_EQ(c.loan.due(), c.due);
        action.doAction();
        const Loan after = contentOf<Loan>(action);
        EXPECT_EQ(power.Money, c.moneyLeft);
        EXPECT_EQ(power.Food, c.foodLeft);
        EXPECT_EQ(store(place), before + c.money - c.moneyLeft);
        EXPECT_EQ(after.overdue, c.overdue);
        EXPECT_EQ(after.left, c.overdue ? 12 : 11);
        EXPECT_EQ(after.rest, c.loan.rest - (c.overdue ? 0 : c.loan.payment));
        EXPECT_EQ(action.Days, 30);
        action.deleteAction();
    }
    place.ArmyCount = 30000, power.Money = 40, power.Food = 500;
    lend(loan(1, 300, 3000)).doAction();
    EXPECT_EQ(power.Food, 500) << "his men eat first";
    EXPECT_EQ(power.Money, 40);
}

TEST_F(Loans, canBeSettledAtOnce) {
    power.Money = 500, power.Food = 2999;
    EXPECT_FALSE(Loan::settle(lend(loan(1, 300, 3000)).ActionID).done);
    power.Food = 3000;
    const ActionId grain = running<Loan>().front()->ActionID;
    EXPECT_TRUE(Loan::settle(grain).done);
    EXPECT_FALSE(Loan::settle(grain).done) << "once";
    EXPECT_EQ(power.Food, 0);
    const double before = store(place);
    EXPECT_TRUE(Loan::settle(lend(loan(0, 300, 100)).ActionID).done);
    EXPECT_EQ(power.Money, 200) << "a month's part at least";
    EXPECT_EQ(store(place), before + 300);
    EXPECT_TRUE(running<Loan>().empty());
    EXPECT_EQ(loan(0, 300, 3000, 2).settlement(), 3300) << "nobody escapes the interest so";
}

TEST_F(Loans, bindTheGovernorWhoStandsSurety) {
    const GovernorOrder another{place.CityID, official.HeroID, DevelopmentId("D2")};
    ASSERT_EQ(another.refusal(), "");
    const ActionId owed = lend(loan(0, 1000, 9000)).ActionID;
    EXPECT_EQ(another.refusal(), "本据点有债务待需结算，不能更换太守。");
    EXPECT_EQ((GovernorOrder{place.CityID, governor.HeroID, DevelopmentId("D2")}).refusal(), "")
        << "his plan";
    ArmyOrder army = ArmyOrder::proposal(place);
    army.leader = governor.HeroID, army.lieutenant.clear(), army.counsellor.clear();
    for (const std::string& why : {TransferOrder{place.CityID, seat.CityID, {governor.HeroID}}.refusal(),
                                   SummonsOrder{seat.CityID, {governor.HeroID}}.refusal()})
        EXPECT_EQ(why, another.refusal()) << "nor does he leave";
    EXPECT_EQ(army.refusal(), "") << "he may lead an army";
    ASSERT_TRUE(army.carryOut().done);
    EXPECT_EQ(place.LeaderID, governor.HeroID) << "and keeps his seat";
    getArmy(army.raised)->setArmyInside(seat.CityID);
    ArmyOrder more = ArmyOrder::of(*getArmy(army.raised));
    ASSERT_TRUE(more.carryOut().done) << more.refusal();
    EXPECT_EQ(place.LeaderID, governor.HeroID) << "nor does he lose it by orders that he gets elsewhere";
    EXPECT_TRUE(seatsToLeave(governor).empty()) << "nor does anybody else, when he sets out from there";
    const ActionId last = lend(loan(0, 10, 10)).ActionID;
    ASSERT_TRUE(Loan::settle(owed).done);
    EXPECT_EQ(place.LeaderID, governor.HeroID) << "there is another debt";
    const Outcome settled = Loan::settle(last);
    ASSERT_TRUE(settled.done);
    EXPECT_FALSE(place.LeaderID) << "he lives elsewhere";
    EXPECT_NE(settled.words.find("请另委太守"), std::string::npos) << "he reads it at once";
    governor.Position = place.CityID, governor.dealData(), place.setLeader(governor.HeroID);
    EXPECT_EQ(another.refusal(), "");
    ASSERT_EQ(std::ranges::count(LoanOrder().places(), &place), 1);
    file(TakingOffice{official.HeroID, place.CityID, power.InfluenceID, governor.HeroID}, 30);
    EXPECT_EQ(std::ranges::count(LoanOrder().places(), &place), 0) << "his successor is on the way";
}
