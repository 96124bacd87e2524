#include "CourtTest.h"
#include "model/city/City.h"
#include "model/court/Tombs.h"
#include "model/goods/Item.h"
#include "model/influence/Influence.h"

struct Tombs : HeldCourt {
    City& tomb = add("C117");
    Tombs() {
        tomb.ZongJiao = 60, tomb.ShengYu = 40, tomb.ChengFang = 800;
        seat.ArmyCount = 8000;
        official.Control = official.Power = official.Intelligence = official.Knowledge = 75;
        official.AmbitionID = ambition::None;
    }
    City& add(const char* id) {
        City draft = *getCity(CityId("C6"));
        draft.CityID = CityId(id), draft.Name = "陵", draft.InfluenceID = power.InfluenceID;
        draft.LeaderID.clear(), draft.ArmyCount = 0;
        return *story().addCity(draft);
    }
};

TEST_F(Tombs, giveMoneyAndCostMen) {
    TombOrder order = TombOrder::proposal();
    EXPECT_EQ(order.tomb, tomb.CityID);
    order.official = official.HeroID, official.ArmyCount = 5000;
    EXPECT_EQ(order.refusal(), "请选择执行士兵。");
    order.soldiers = 5001;
    EXPECT_NE(order.refusal(), "");
    order.soldiers = 5000;
    EXPECT_EQ(order.dig().yield(0), 7300);
    EXPECT_EQ(order.dig().yield(1), 9300);
    EXPECT_EQ((TombDig{tomb.CityID, official.HeroID, 150, seat.CityID}).lost(0.5), 100);

    const int purse = power.Money;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(seat.ArmyCount, 3000);
    EXPECT_EQ(power.Money, purse);
    pass(10);
    EXPECT_GE(power.Money, purse + 7300);
    EXPECT_LT(power.Money, purse + 9300);
    EXPECT_EQ(tomb.ChengFang, 300);
    EXPECT_GE(tomb.ZongJiao, 60 - 24);
    EXPECT_LE(tomb.ZongJiao, 60 - 10);
    ASSERT_EQ(running<TombDig>().size(), 1u);
    EXPECT_TRUE(says("从陵挖掘金钱"));
    const int left = contentOf<TombDig>(*running<TombDig>().front()).men;
    EXPECT_LT(left, 5000);
    EXPECT_GE(left, 4800);
}

/// The last of them finds what was buried there, and all who are left come home; so do those whose work ends
/// for another reason.
TEST_F(Tombs, sendEverybodyHomeInTheEnd) {
    Item draft;
    draft.ItemID = ItemId("I901"), draft.Name = "古镜", draft.StyleID = ItemStyleId("S4");
    draft.CityID = tomb.CityID, draft.DiscoverType = 1, draft.isShow = 0;
    Item& mirror = story().tItem.add(draft.ItemID, std::make_unique<Item>(draft));
    story().changed(mirror);
    official.ShiShu.clear();
    struct Case {
        const char* told;
        std::function<void()> happens;
    };
    for (const Case& c :
         {Case{"（已结束）", [&] { tomb.ShengYu = 3; }}, Case{"墓中已空", [&] { tomb.ShengYu = 1; }},
          Case{"已不归我方管辖", [&] { tomb.InfluenceID = InfluenceId("C2"), tomb.dealData(); }},
          Case{"已故", [&] {
                   tomb.InfluenceID = power.InfluenceID, tomb.dealData();
                   tomb.ShengYu = 300, official.setDeath();
               }}}) {
        SCOPED_TRACE(c.told);
        game.world->reports<TurnResult>().clear();
        const int garrison = seat.ArmyCount;
        ::file(TombDig{tomb.CityID, official.HeroID, 2000, seat.CityID}, 10);
        c.happens();
        pass(10);
        EXPECT_TRUE(running<TombDig>().empty());
        EXPECT_TRUE(says(c.told)) << testing::PrintToString(told());
        const int home = seat.ArmyCount - garrison;
        if (c.told == std::string("（已结束）")) {
            EXPECT_EQ(official.ShiShu, mirror.ItemID);
            EXPECT_LT(home, 2000);
            EXPECT_GT(home, 1800);
        } else EXPECT_EQ(home, 2000);
    }
}

TEST_F(Tombs, makeEnemiesOfDescendantsAndNeighbours) {
    Hero &heir = officer("C2"), &native = man(seat), &visitor = officer("C3"), &stranger = officer("C3");
    heir.FamilyName = "张", native.FamilyName = visitor.FamilyName = stranger.FamilyName = "钱";
    native.Place = tomb.Name, other.Place = "无";
    visitor.Position = tomb.CityID, stranger.Position = CityId("C1");
    tomb.AreaID = AreaId("A77");
    for (Hero* hero : {&native, &visitor, &stranger}) hero->dealData();
    TombOrder order{official.HeroID, tomb.CityID, 1000};
    ASSERT_TRUE(order.carryOut().done);
    using Kinds = std::vector<Relation>;
    struct Case {
        const Hero& hero;
        Kinds ruler, official;
    };
    for (const Case& c : {Case{heir, {Relation::family_feud}, {Relation::deadly_enemy}},
                          {native, {}, {Relation::deadly_enemy}},
                          {visitor, {Relation::deadly_enemy}, {Relation::dissident}},
                          {stranger, {}, {}}}) {
        EXPECT_EQ(c.hero.getHeroRelation2ExtraContent(ruler.HeroID), c.ruler) << c.hero.FamilyName;
        EXPECT_EQ(c.hero.getHeroRelation2ExtraContent(official.HeroID), c.official) << c.hero.FamilyName;
    }
}
