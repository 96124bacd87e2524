#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/GreatWorks.h"
#include "model/works/PlaceRules.h"
#include "model/works/Settlements.h"
#include "model/works/WorkOrder.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// The player's power C1 holds all places that great works name, and its stores are full.
class Works : public testing::Test {
  protected:
    Works() : game(sampleGame({}, rules())) {
        setRandomSeed(7);
        for (const GreatWork& work : greatWorks()) {
            hold(work.place), hold(work.laterPlace), hold(work.places), hold(work.dues.paidTo);
            for (auto& need : work.needs)
                if (need.what != Need::Mark) hold(need.of);
            for (auto& need : work.dues.needs) hold(need.of);
        }
        for (auto& group : settlementGroups())
            for (auto& row : group.places) hold(row.from), hold(row.senders);
        for (auto goods : {"青砖", "粘土", "木材", "银矿", "骆驼"}) stock(goods, 30000000);
        power.Money = 500000000, power.Famous = 2000;
        power.dealData();
    }
    static std::shared_ptr<const Rules> rules() {
        auto all = std::make_shared<Rules>(*sampleRules());
        for (const GreatWork& work : greatWorks())
            all->tInfluenceEvent.push_back({work.done, "工程" + work.kind});
        return all;
    }
    RunningGame game;
    Influence& power = *getInfluence(InfluenceId("C1"));
    Hero& officer = *getHero(HeroId("H7"));

    void hold(const std::string& places) {
        for (CityId id : IdList<CityKind>(places)) {
            City* there = getCity(id);
            if (!there) {
                City draft;
                draft.CityID = id, draft.Name = "地" + id.text();
                draft.nX = 20000 + 6000 * nextSpot,
                draft.nY = 9000; // far from the others, so that all have room
                draft.LookID = look::City2;
                there = story().addCity(draft);
                ++nextSpot;
            }
            there->InfluenceID = power.InfluenceID, there->LevelID = level::Five;
            there->People = 4000000, there->Area = 4000000, there->ArmyCount = 150000,
            there->NormalSoldier = 100000, there->GongYe = 999;
            there->CultureID = culture::Han;
            there->dealData();
        }
    }
    int nextSpot = 0;
    void stock(const char* goods, int count) {
        hold("C7777");
        City& depot = *getCity(CityId("C7777"));
        depot.LookID = look::LandTradeOffice; // nobody else stores so much
        depot.dealData();
        Speciality store;
        store.Name = goods, store.CityID = depot.CityID, store.Count = count;
        story().addSpeciality(store);
    }
    static int count(const std::string& name) { return int(story().getCityByName(name).size()); }
    static Action* orderOf(const GreatWork& work) {
        const auto all = runningOf(ActionStyleId(work.kind));
        return all.empty() ? nullptr : all.front();
    }
    static int runToEnd(const GreatWork& work) { ///< days
        int days = 0;
        while (Action* order = orderOf(work)) {
            if (++days > 2000) break;
            order->doAction();
        }
        return days;
    }
};

TEST_F(Works, EveryOneEndsWithItsMarkItsNewsAndItsPlaces) {
    ASSERT_EQ(greatWorks().size(), 43);
    std::size_t founded = 0;
    for (const GreatWork& work : greatWorks()) {
        SCOPED_TRACE(work.kind);
        auto& news = GlobalConstant::world->reports<Notice>();
        news.clear();
        beginWork(work, power.InfluenceID);
        EXPECT_EQ(lackingNow(*orderOf(work)), std::vector<std::string>());
        EXPECT_EQ(runToEnd(work), work.days);
        EXPECT_TRUE(power.isEvent(work.done));
        ASSERT_EQ(news.size(), 1);
        EXPECT_EQ(news[0].type, work.notice ? work.notice : notice::MonkReturns);
        for (auto& group : settlementGroups())
            if (group.work == work.kind)
                for (auto& row : group.places) {
                    ++founded;
                    const Cities there = story().getCityByName(row.name);
                    ASSERT_EQ(there.size(), 1) << row.name;
                    const City &place = *there[0], &from = *getCity(CityId(row.from));
                    EXPECT_EQ(place.InfluenceID, power.InfluenceID);
                    EXPECT_EQ(place.nX - from.nX, row.x);
                    EXPECT_EQ(place.nY - from.nY, row.y);
                }
    }
    EXPECT_EQ(founded, 148);
}
