#include "CourtTest.h"
#include "core/Numbers.h"
#include "data/codes/Armies.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/Forging.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Loans.h"
#include "model/court/Overseers.h"
#include "model/court/Relief.h"
#include "model/court/Resettlement.h"
#include "model/court/Subsidies.h"
#include "model/court/Tombs.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

/// All that there is on both sides: in treasuries, granaries, stores and armies, and in the hands of the
/// people. What a decree moves stays the same in sum; it changes only by what the decree says it takes or
/// gives.
struct Wealth {
    double money = 0, grain = 0, goods = 0, men = 0, people = 0;
    static Wealth all() {
        Wealth sum;
        for (const Influence* power : story().getInfluenceList())
            sum.money += power->Money, sum.grain += power->Food;
        for (City& city : story().tCity) {
            sum.money += city.getExtraContent(City::money);
            sum.men += city.ArmyCount, sum.people += city.People;
            for (const Speciality* goods : city.getCitySpeciality()) sum.goods += goods->Count;
        }
        for (const Army& army : story().tArmy) sum.men += army.getArmyCount();
        return sum;
    }
    Wealth operator-(const Wealth& b) const {
        return {money - b.money, grain - b.grain, goods - b.goods, men - b.men, people - b.people};
    }
    bool operator==(const Wealth&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Wealth& w) {
        return out << "money " << w.money << ", grain " << w.grain << ", goods " << w.goods << ", men "
                   << w.men << ", people " << w.people;
    }
};

/// What happens while a decree runs.
enum class Mishap { Nothing, PlaceLost, OfficialDead, TreasuryEmpty, StoresFull };

/// A realm in which every decree can be given: two state works, the second a port as well, a market abroad, a
/// tomb.
struct Balance : HeldCourt {
    using ArmyTest::officer;
    City &work = *getCity(CityId("C4")), &port = *getCity(CityId("C5")), &abroad = *getCity(CityId("C9")),
         &tomb = addTomb();
    Speciality *ours = add(seat, 100), *theirs = add(abroad, 3000);
    HeroId sent;                    ///< the official of the decree
    City* target = nullptr;         ///< the place that it needs
    Wealth taken, brought, salvage; ///< when it is given; in the end; when it lapses
    Wealth inKind;                  ///< what an empty treasury pays instead

    Balance() {
        power.StyleID = rank::Emperor, power.Money = power.Food = 5000000;
        for (City* city : {&work, &port}) {
            city->InfluenceID = power.InfluenceID, city->LookID = look::IronWorks;
            city->nX = seat.nX, city->nY = seat.nY, city->People = 10000;
            city->dealData();
        }
        abroad.InfluenceID = InfluenceId("C2"), abroad.CultureID = culture::Nomad, abroad.ArmyCount = 100;
        abroad.GongYe = seat.GongYe = 999;
        getInfluence(abroad.InfluenceID)->CultureID = culture::Nomad;
        abroad.dealData(), seat.dealData();
        place.ArmyCount = seat.ArmyCount = 20000, place.People = 100000;
        place.addExtraContent(City::money, 30000);
        for (Hero* hero : {&governor, &official, &other}) // honest men
            hero->GongXin = 1, hero->Friendly = ruler.Friendly, hero->ExtraContent.properties.clear();
    }
    City& addTomb() {
        City draft = *getCity(CityId("C6"));
        draft.CityID = CityId("C117"), draft.InfluenceID = power.InfluenceID, draft.LeaderID.clear();
        return *story().addCity(draft);
    }
    static Speciality* add(City& city, int count) {
        Speciality goods;
        goods.Name = "漆器", goods.CityID = city.CityID, goods.Count = count;
        goods.Buy = 10, goods.Sell = 20, goods.Capacity = 20, goods.Upgrade = 1;
        return story().addSpeciality(goods);
    }
    /// Who governs the place of an order that he leads himself.
    void led(City& by) { sent = by.LeaderID; }
    void strike(Mishap mishap) {
        if (mishap == Mishap::PlaceLost) {
            target->InfluenceID = InfluenceId(target == &abroad ? "C1" : "C2");
            target->dealData();
        }
        if (mishap == Mishap::OfficialDead) getHero(sent)->setDeath();
        if (mishap == Mishap::TreasuryEmpty) power.Money = 0, brought.grain += inKind.grain;
        if (mishap == Mishap::StoresFull) ours->Count = City::MAX_SPECIALITY;
    }
};

struct Decree {
    const char* name;
    int days;
    std::function<Outcome(Balance&)> give;
    std::vector<Mishap> lapses = {Mishap::PlaceLost,
                                  Mishap::OfficialDead}; ///< after these it comes to nothing
};
static const Decree decrees[] = {
    {"levy", 360,
     [](Balance& b) {
         b.port.LookID = look::Port, b.port.dealData();
         Army caravan = b.port.makeArmyToBusiness();
         caravan.LeaderID = Balance::officer("C1").HeroID;
         Army& trading = *story().addArmy(caravan);
         trading.addBusinessFund(8000000), trading.dealData();
         LevyOrder order{b.port.CityID, b.official.HeroID};
         b.sent = order.official, b.target = &b.port;
         b.brought.money = order.levy().yield();
         EXPECT_GT(b.brought.money, 0);
         return order.carryOut();
     }},
    {"overseer", 360,
     [](Balance& b) {
         OverseerOrder order{b.work.AreaID, b.official.HeroID};
         b.sent = order.official, b.target = &b.work;
         return order.carryOut();
     }},
    {"resettlement", 9,
     [](Balance& b) {
         ResettlementOrder order{b.work.CityID, b.port.CityID, b.official.HeroID, 2000};
         b.sent = order.official, b.target = &b.port;
         b.taken.grain = -order.food(), b.taken.people = -2000;
         b.brought.people = order.resettlement().arriving();
         return order.carryOut();
     }},
    {"subsidy", 30,
     [](Balance& b) {
         b.sent = b.governor.HeroID, b.target = &b.place;
         return SubsidyOrder{b.place.CityID, 1000, 0}.carryOut();
     }},
    {"acquisition", 60,
     [](Balance& b) {
         b.sent = b.official.HeroID, b.target = &b.abroad;
         return AcquisitionOrder{b.official.HeroID, b.theirs->SpecialityID, 500}.carryOut();
     }},
    {"plunder", 60,
     [](Balance& b) {
         b.sent = b.governor.HeroID, b.target = &b.abroad;
         b.taken.men = -5000, b.brought.men = b.salvage.men = 5000;
         return PlunderOrder{b.place.CityID, b.theirs->SpecialityID, 5000}.carryOut();
     }},
    {"forging",
     30,
     [](Balance& b) {
         ForgingOrder order = ForgingOrder::proposal();
         order.place = b.place.CityID, order.troops[0] = ArmyStyleId("S1"), order.men[0] = 3000;
         b.sent = b.governor.HeroID, b.target = &b.place;
         b.taken.men = -3000, b.brought.men = 3000;
         return order.carryOut();
     },
     {Mishap::PlaceLost}},
    {"tomb", 10,
     [](Balance& b) {
         b.tomb.ShengYu = 1; // nothing is left to find, and everybody returns
         b.sent = b.official.HeroID, b.target = &b.tomb;
         b.taken.men = -1000, b.brought.men = b.salvage.men = 1000;
         return TombOrder{b.official.HeroID, b.tomb.CityID, 1000}.carryOut();
     }},
    {"riot", 90,
     [](Balance& b) {
         b.place.EventID = state::Riot;
         ReliefOrder order = ReliefOrder::proposal(14);
         b.sent = order.official, b.target = &b.place;
         b.taken.grain = -order.food();
         return order.carryOut();
     }},
    {"loan",
     180,
     [](Balance& b) {
         b.sent = b.governor.HeroID, b.target = &b.place;
         LoanOrder order{false, b.place.CityID, 6000, 0};
         b.salvage.money = -order.payment() * 6; // who has taken the place gets nothing back
         b.inKind.grain = b.salvage.money * b.power.FoodPrice;
         return order.carryOut();
     },
     {Mishap::PlaceLost}},
    {"census",
     30,
     [](Balance& b) {
         b.sent = b.official.HeroID, b.target = &b.place;
         b.brought.people = 700;
         Meeting::held()->commission(Census{b.place.CityID, 700}, 30, b.sent, &b.place, 500);
         return done();
     },
     {Mishap::PlaceLost}},
    {"reclamation", 30, [](Balance& b) {
         b.sent = b.official.HeroID, b.target = &b.place;
         Meeting::held()->commission(Reclamation{b.place.CityID, 700}, 30, b.sent, &b.place, 500);
         return done();
     }}};

struct EveryDecree : Balance, testing::WithParamInterface<std::tuple<Decree, Mishap>> {
    static std::string nameOf(const testing::TestParamInfo<ParamType>& info) {
        static const char* const after[] = {"", "PlaceLost", "OfficialDead", "TreasuryEmpty", "StoresFull"};
        return std::string(std::get<0>(info.param).name) + after[int(std::get<1>(info.param))];
    }
};
INSTANTIATE_TEST_SUITE_P(Court, EveryDecree,
                         testing::Combine(testing::ValuesIn(decrees),
                                          testing::Values(Mishap::Nothing, Mishap::PlaceLost,
                                                          Mishap::OfficialDead, Mishap::TreasuryEmpty,
                                                          Mishap::StoresFull)),
                         EveryDecree::nameOf);

TEST_P(EveryDecree, addsUp) {
    auto& [decree, mishap] = GetParam();
    const Wealth before = Wealth::all();
    const Outcome given = decree.give(*this);
    ASSERT_TRUE(given.done) << given.words;
    EXPECT_EQ(Wealth::all() - before, taken);
    strike(mishap);
    const Wealth running = Wealth::all();
    pass(decree.days + 1);
    const bool lapses = std::ranges::count(decree.lapses, mishap);
    EXPECT_EQ(Wealth::all() - running, lapses ? salvage : brought) << testing::PrintToString(told());
    EXPECT_FALSE(told().empty()) << "it says what came of it";
}
