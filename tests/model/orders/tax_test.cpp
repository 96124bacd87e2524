#include "OrdersTest.h"
#include "data/codes/Places.h"
#include "model/city/Unrest.h"
#include "model/orders/TaxOrder.h"

/// Who confirms the form each January has peace where a little less buys it, and his money back later.
TEST_F(Orders, taxIsProposedAsThePeopleBearIt) {
    struct Case {
        int order, tax, proposed;
        const char* why;
    };
    place.LookID = look::City2, place.CultureID = power.CultureID, place.MinZhong = place.ZhiAn = 0;
    for (const Case& c : {Case{1725, 25, 21, "robbers would rise above it"},
                          {3000, 21, 25, "order has improved"},
                          {3000, 10, 20, "by ten at once"},
                          {3000, 40, 33, "a time of need is over"},
                          {1100, 25, 25, "peace would cost nearly all"},
                          {900, 25, 25, "no rate brings peace"}}) {
        place.Tax = c.tax;
        place.ArmyCount = 100 * (c.order - 10 * int(place.getCityOffical().size()));
        TaxOrder order = TaxOrder::proposal(place);
        EXPECT_EQ(order.rate, c.proposed) << c.why;
        EXPECT_EQ(order.refusalAt(place), "");
        EXPECT_EQ(order.robbed().empty(), c.order > 1100) << c.why;
    }
    place.LookID = look::Town, place.Tax = 10;
    EXPECT_EQ(TaxOrder::proposal(place).rate, 10) << "nobody rises there";
}
