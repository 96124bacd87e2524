#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/events/Events.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/round/Round.h"
#include "model/works/GreatWorks.h"
#include "model/works/PlaceRules.h"
#include "model/works/WorkOrder.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include "stage/TempFolder.h"
#include <algorithm>
#include <gtest/gtest.h>

/// The story of 618, played by the house of Li: what no game that began in 196 has met.
struct LaterAge : testing::Test {
    const std::string path = stage::files::programFolder() + "data/sqlite/new/E00016.sqlite";
    Influence* tang = nullptr;
    void SetUp() override { open(path); }
    ~LaterAge() override { closeGame(); }
    void open(const std::string& file) {
        std::string error;
        setRandomSeed(5);
        ASSERT_TRUE(openGame(file, error)) << error;
        GlobalConstant::InfluenceID = InfluenceId("C1");
        tang = getInfluence(GlobalConstant::InfluenceID);
    }
    static void goTo(int year, int month) {
        story().updateRound(year * 36 + (month - 1) * 3 - story().nGameRounds);
    }
    City& take(const char* id) const {
        City& place = *getCity(CityId(id));
        place.InfluenceID = tang->InfluenceID;
        place.dealData();
        return place;
    }
    HeroId anyOfficial() const { return tang->getOffical().back()->HeroID; }
};

TEST_F(LaterAge, hasAPageAtLeastEveryFourthRound) {
    for (const char* power : {"C1", "C2", "C4", "C11", "C15", "C34"}) {
        open(path);
        setRandomSeed(6); // whom a page is about may be in prison, which is rare
        GlobalConstant::InfluenceID = InfluenceId(power);
        for (int round = 0, quiet = 0; round < 36; ++round) {
            Round().finish();
            World& world = *GlobalConstant::world;
            quiet =
                world.reports<CampaignPage>().size() + world.reports<EncounterPage>().size() ? 0 : quiet + 1;
            EXPECT_LT(quiet, 4) << power << ", round " << round;
        }
    }
}

TEST_F(LaterAge, theMonkComesHomeAfterTwoYearsAmongFriends) {
    const CityId gate = take("C613").CityID;
    auto kind = [&] { return meetAt(gate, {anyOfficial()}).kind; };
    goTo(636, 12);
    EXPECT_EQ(kind(), Encounter::Nothing) << "he is still learning";
    goTo(637, 1);
    ASSERT_EQ(kind(), Encounter::Question);
    ASSERT_TRUE((WorkOrder{gate, anyOfficial()}.carryOut().done));
    auto journey = [] { return runningOf(ActionStyleId("R62")); };
    ASSERT_EQ(journey().size(), 1u);
    std::vector<Influence*> hosts;
    for (const char* id : {"C879", "C865", "C902", "C909"}) {
        Influence* host = getCity(CityId(id))->getInfluence();
        ASSERT_TRUE(host) << id;
        tang->setInfluenceFriendly(*host, 80);
        hosts.push_back(host);
    }
    getCity(gate)->InfluenceID = InfluenceId("C14"); // and nobody asks who holds the place that heard of him
    for (int day = 0; day < 20; ++day) journey()[0]->doAction();
    EXPECT_EQ(journey()[0]->Days, 720) << "80 isn't enough, he waits";
    for (Influence* host : hosts) tang->setInfluenceFriendly(*host, 81);
    int days = 0;
    for (; !journey().empty() && days < 1000; ++days) journey()[0]->doAction();
    EXPECT_EQ(days, 720);
    EXPECT_TRUE(tang->isEvent(PowerEventId("E62")));
    for (const char* faithful : {"C37", "C39"})
        EXPECT_TRUE(tang->isAttachedWithInfluence(InfluenceId(faithful))) << faithful;
}

TEST_F(LaterAge, thePrincessMarriesOnlyAGrownManAndOnlyOnce) {
    const CityId town = take("C600").CityID;
    Hero& bride = *getHero(HeroId("N900"));
    Influence& snow = *getInfluence(InfluenceId("C20"));
    for (int year = 618; year < 622; ++year) { // she grows up unseen
        goTo(year + 1, 1);
        bride.beAdult();
    }
    EXPECT_EQ(bride.isShow, 0);
    tang->Famous = 1501, tang->setEvents(marker::SkyRoad);
    auto meets = [&] { return meetAt(town, {anyOfficial()}).notice.type == notice::PrincessWencheng; };
    EXPECT_FALSE(meets()) << "before autumn 622";
    story().updateRound(22420 - story().nGameRounds);
    struct Case {
        const char* why;
        int* value;
        int wrong;
    };
    for (const Case& c : {Case{"too young", &bride.BirthRound, story().nGameRounds - 18 * 36 + 1},
                          {"she is seen at court", &bride.isShow, 1},
                          {"the khan is a boy", &snow.Leader()->BirthRound, story().nGameRounds - 17 * 36},
                          {"nobody has heard of us", &tang->Famous, 1500}}) {
        const int right = std::exchange(*c.value, c.wrong);
        EXPECT_FALSE(meets()) << c.why;
        *c.value = right;
    }
    const int money = tang->Money;
    EXPECT_TRUE(meets());
    EXPECT_EQ(tang->Money, money + 5000);
    EXPECT_EQ(bride.InfluenceID, snow.InfluenceID);
    EXPECT_TRUE(tang->isAttachedWithInfluence(snow.InfluenceID));
    EXPECT_FALSE(meets());
}

TEST_F(LaterAge, raidersFromTheIslesComeInSummerAgainstTheWeakest) {
    goTo(620, 1);
    for (int year : {618, 619})
        story().tPlayerAchievement[year].GameRounds = year; // who has just begun is spared
    auto raiders = [] { return story().getInfluenceArmyOutList(InfluenceId("C37")).size(); };
    City* home = nullptr;
    for (const char* id : {"C324", "C325", "C323"})
        if (City* isle = getCity(CityId(id));
            isle->InfluenceID == "C37" && (!home || isle->People > home->People))
            home = isle;
    ASSERT_TRUE(home);
    City& weakest = *getCity(CityId("C320"));
    for (Army* army : weakest.getCityArmyList()) army->Position.clear(), army->dealData();
    weakest.ArmyCount = 1;
    const int people = home->People;
    for (int month : {5, 7, 9}) {
        goTo(620, month);
        doJapanThief();
        EXPECT_EQ(raiders(), 0u) << month;
    }
    goTo(620, 6);
    doJapanThief();
    ASSERT_GT(raiders(), 0u);
    EXPECT_EQ(home->People, people - people / 20);
    for (const Army* army : story().getInfluenceArmyOutList(InfluenceId("C37")))
        EXPECT_EQ(army->AttackCity, weakest.CityID);
    EXPECT_EQ(GlobalConstant::world->reports<Notice>().back().type, notice::Pirates);
}

TEST_F(LaterAge, whatScoutsArmiesAndSpiesHaveSeenStaysSeen) {
    World* world = GlobalConstant::world;
    world->layFog();
    auto isCovered = [](MapPoint at) {
        const ConfigRow& map = story().config();
        const int tile = at.y / map.MapUnitHeight * map.MapColumns + at.x / map.MapUnitWidth;
        return ("," + map.MaskArea + ",").find("," + std::to_string(tile) + ",") != std::string::npos;
    };
    const City &far = *getCity(CityId("C9")), &spied = *getCity(CityId("C909")),
               &unseen = *getCity(CityId("C74"));
    for (const City* place : {&far, &spied, &unseen}) ASSERT_TRUE(isCovered(World::getCenterPoint(*place)));

    ArmyOrder levy = ArmyOrder::proposal(*tang->getCapital());
    ASSERT_TRUE(levy.carryOut().done);
    const auto armies = tang->getArmyList();
    ASSERT_GE(armies.size(), 2u);
    for (auto [army, type] : {std::pair{armies[0], "T1"}, {armies[1], "T3"}}) {
        army->ArmyType = ArmyTypeId(type);
        army->setArmyOutside(army->Position ? army->Position : tang->getCapital()->CityID);
        const MapPoint gate = World::getCenterPoint(far);
        army->savePosition(gate.x + 200, gate.y - (type == std::string("T1") ? 1200 : 2600));
        army->saveMovePath(world->getPath(*army, far).path);
        world->addArmy(*army);
        const MapPoint before{army->ArmyX, army->ArmyY};
        EXPECT_TRUE(isCovered(before)) << type;
        army->moveRound();
        EXPECT_FALSE(isCovered({army->ArmyX, army->ArmyY})) << type;
    }
    file(Spying{spied.CityID}, 1);
    runningOf(ActionStyleId("R73"))[0]->doAction();
    EXPECT_FALSE(isCovered(World::getCenterPoint(spied)));

    TempFolder folder;
    std::string error;
    const std::string save = folder / "seen.sqlite", seen = story().config().MaskArea;
    ASSERT_TRUE(story().saveNow(save, error)) << error;
    open(save);
    GlobalConstant::world->layFog();
    EXPECT_EQ(story().config().MaskArea, seen);
    EXPECT_TRUE(isCovered(World::getCenterPoint(*getCity(CityId("C74")))));
}

TEST_F(LaterAge, aCorpsTearsNoClanApart) {
    std::vector<std::pair<Hero*, int>> kinsmen;
    for (const HeroFamilyRow* clan : story().getFamilyList()) {
        Hero* head = getHero(clan->HeroID);
        if (!head || head->InfluenceID != tang->InfluenceID || head->isInfluenceLeader()) continue;
        const std::size_t before = kinsmen.size();
        for (Hero* one : story().getHero2Family(clan->ID))
            if (one != head && one->InfluenceID == tang->InfluenceID && !one->isInfluenceLeader())
                kinsmen.emplace_back(one, one->Credit = 500);
        if (kinsmen.size() == before) continue;
        City* land = nullptr;
        for (City* city : tang->getCityList(PlaceKind::AnyCity))
            if (city->CityID != tang->Leader()->Position &&
                std::ranges::none_of(kinsmen, [&](auto& one) { return one.first->Position == city->CityID; }))
                land = city;
        ASSERT_TRUE(land);
        ASSERT_TRUE(tang->addInfluenceCorps(*head, {land}, 0, 0, {}));
        break;
    }
    ASSERT_FALSE(kinsmen.empty());
    doHeroFamily();
    for (auto [one, merit] : kinsmen) {
        EXPECT_EQ(one->InfluenceID, tang->InfluenceID) << one->getFullName();
        EXPECT_EQ(one->Credit, merit);
    }
}

TEST_F(LaterAge, whoeverIsCalledServesTheHeadOfHisClan) {
    int called = 0;
    for (const HeroFamilyRow* clan : story().getFamilyList()) {
        const Hero* head = getHero(clan->HeroID);
        if (!head || !head->getInfluence() || !head->getPosition()) continue;
        for (Hero* kinsman : story().getHero2Family(clan->ID)) {
            if (kinsman == head || kinsman->InfluenceID != head->InfluenceID || kinsman->isInfluenceLeader())
                continue;
            kinsman->clearOffical2();
            doHeroFamily();
            EXPECT_EQ(kinsman->InfluenceID, head->InfluenceID);
            ++called;
            break;
        }
    }
    EXPECT_GT(called, 0);
}
