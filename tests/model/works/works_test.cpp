#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/action/Remembered.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/research/TechnologyEffects.h"
#include "model/search/SearchOrder.h"
#include "model/works/GreatWorks.h"
#include "model/works/PlaceRules.h"
#include "model/works/Settlements.h"
#include "model/works/WorkNeeds.h"
#include "model/works/WorkOrder.h"
#include "model/world/ReportKinds.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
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
            all->tInfluenceEvent.push_back(
                {work.done, "工程" + work.kind, "", "",
                 IdList<CityKind>(work.kind == "R41" || work.kind == "R24" ? "C28" : "")});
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

TEST_F(Works, whatACorpsHoldsIsHeldForItsLord) {
    City &own = *power.getCityList().front(), &far = *power.getCityList().back();
    const Need held{.what = Need::Held, .amount = 1, .of = far.CityID.text()},
        reserves{.what = Need::Reserves, .amount = 100000, .of = far.CityID.text()};
    far.InfluenceID = InfluenceId("C2"), far.NormalSoldier = 100000, far.dealData();
    EXPECT_FALSE(isMet(held, own, power) || isMet(reserves, own, power));
    getInfluence(far.InfluenceID)->setCorps(power);
    EXPECT_TRUE(isMet(held, own, power) && isMet(reserves, own, power));
}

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
                    EXPECT_EQ(std::ranges::count(GlobalConstant::world->reports<TurnResult>(), place.CityID,
                                                 &TurnResult::city),
                              place.ArmyCount ? 0 : 1)
                        << "who guards it?";
                    EXPECT_EQ(place.nX, cornerOf(row, from).x);
                    EXPECT_EQ(place.nY, cornerOf(row, from).y);
                }
    }
    EXPECT_EQ(founded, 148);
}

TEST_F(Works, CanalAndDykesDoWhatTheyPromise) {
    auto& lines = GlobalConstant::world->reports<TurnResult>();
    power.setEvents(marker::Canal);
    power.Food = 0, lines.clear();
    power.addFoodByCanal();
    EXPECT_GT(power.Food, 0);
    ASSERT_EQ(lines.size(), 1);
    EXPECT_NE(lines[0].content.find("大运河"), std::string::npos);

    City& town = *getCity(CityId("C11"));
    EXPECT_FALSE(isProofAgainst(town, state::Flood));
    beginWork(*greatWork(ActionStyleId("R65")), power.InfluenceID);
    runToEnd(*greatWork(ActionStyleId("R65")));
    EXPECT_TRUE(isProofAgainst(town, state::Flood));
    EXPECT_FALSE(isProofAgainst(town, state::Storm));
    EXPECT_FALSE(isProofAgainst(*getCity(CityId("C55")), state::Flood)) << "on the other river";
}

TEST_F(Works, AreAskedForWithFiguresAndPaidOnce) {
    City& city = *getCity(CityId("C28"));
    const WorkOrder order{city.CityID, officer.HeroID};
    const GreatWork& work = *greatWork(ActionStyleId("R41"));
    city.Name = "襄阳", city.LevelID = level::Four;
    city.dealData();
    power.Money = 4999999;
    EXPECT_EQ(order.refusal(),
              "陛下，城市等级达到五级才能扩建襄阳城\n城市等级 四级 / 五级\n库金 4,999,999 / 5,000,000");
    EXPECT_EQ(aboutWork(work, city),
              "陛下，若襄阳达到五级，可以拨款五百万两库金和五万青砖扩建襄阳城。探索本城事件，展开建设。\n"
              "城市等级 四级 / 五级\n库金 4,999,999 / 5,000,000");
    EXPECT_EQ(SearchOrder::proposal(city).aim, 0);
    officer.isAction = 0;
    EXPECT_EQ(meetAt(city.CityID, {officer.HeroID}).kind, Encounter::Nothing)
        << "while something is missing he searches as everywhere";
    EXPECT_EQ(officer.isAction, 0);
    city.LevelID = level::Five;
    city.dealData();
    EXPECT_EQ(order.refusal(), "陛下，资源不足以扩建襄阳城。\n库金 4,999,999 / 5,000,000");
    EXPECT_EQ(meetAt(city.CityID, {officer.HeroID}).kind, Encounter::Nothing);
    EXPECT_FALSE(order.carryOut().done);

    ++power.Money;
    const Encounter question = meetAt(city.CityID, {officer.HeroID});
    EXPECT_EQ(question.kind, Encounter::Question);
    EXPECT_EQ(question.words,
              "陛下，襄阳已颇具规模，恳请拨款五百万两库金和五万青砖扩建襄阳城，耗时六个月。"
              "工程期间，襄阳须出徭役，农工商和民心将随之衰落。"
              "襄阳若易主，工程照旧，增益归新主，新建据点仍归我方。若命暂缓，一年内不再奏请。是否执行？");
    order.putOff();
    EXPECT_EQ(meetAt(city.CityID, {officer.HeroID}).kind, Encounter::Nothing) << "for a year";
    EXPECT_EQ(placeRuleAt(city).waitsFor, "陛下已命暂缓，一年内不再奏请");
    runningOf(styleOf<Remembered>()).front()->deleteAction();
    EXPECT_EQ(placeRuleAt(city).kind, PlaceRule::Work);
    EXPECT_EQ(SearchOrder::proposal(city).aim, 2) << "as the place says";
    EXPECT_EQ(aboutWork(work, city),
              "陛下，若襄阳达到五级，可以拨款五百万两库金和五万青砖扩建襄阳城。探索本城事件，展开建设。");
    const double coins = city.ExtraContent.money;
    EXPECT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(city.ExtraContent.money, coins + 5000000);
    EXPECT_EQ(orderOf(work)->Days, 180);
    EXPECT_EQ(aboutWork(work, city), "陛下，正在扩建襄阳，预计180天后竣工。");
    EXPECT_EQ(placeRuleAt(city).kind, PlaceRule::Nothing) << "once";
    EXPECT_EQ(meetAt(city.CityID, {officer.HeroID}).kind, Encounter::Nothing);
}

/// A store holds 9,999: five full ones pay for fifty thousand, and four never will.
TEST_F(Works, TellWhenNoWaitingHelps) {
    const WorkOrder order{CityId("C28"), officer.HeroID};
    auto addFull = [&](int count) {
        for (; count > 0; --count) stock("青砖", City::MAX_SPECIALITY);
        City& depot = *getCity(CityId("C7777"));
        depot.LookID = look::City2, depot.dealData();
    };
    for (Speciality* store : story().getCitySpecialityByName(power.InfluenceID, "青砖"))
        store->CityID.clear(), store->dealData();
    addFull(4);
    EXPECT_EQ(order.waitsFor(), "条件未齐（青砖 39,996 / 50,000，库房至多能存39,996，须另建砖窑）");
    addFull(1);
    EXPECT_TRUE(order.carryOut().done);
}

TEST_F(Works, WaitForOneAnotherAndForTheirTime) {
    // Without the canal the sea works can't be thought of for long, and that costs nobody a day.
    officer.isAction = 0;
    EXPECT_EQ(meetAt(CityId("C96"), {officer.HeroID}).kind, Encounter::Nothing);
    const std::string early = WorkOrder{CityId("C96"), officer.HeroID}.refusal();
    EXPECT_TRUE(early.starts_with("陛下，必须先建成大运河才能扩建地C96城\n尚未完成：工程R25")) << early;
    EXPECT_EQ(officer.isAction, 0);

    struct Case {
        const char *place, *mark; ///< that has to be there first
    };
    for (const Case& c : {Case{"C309", "E41"},
                          {"C74", "E53"},
                          {"C7", "E29"},
                          {"C36", "E43"},
                          {"C988", "E35"},
                          {"C41", "E82"},
                          {"C602", "E92"}}) {
        const City& place = *getCity(CityId(c.place));
        EXPECT_EQ(placeRuleAt(place).kind, PlaceRule::Nothing) << c.place;
        power.setEvents(PowerEventId(c.mark));
        EXPECT_EQ(meetAt(place.CityID, {officer.HeroID}).kind, Encounter::Question) << c.place;
    }
    EXPECT_EQ(placeRuleAt(*getCity(CityId("C372"))).kind, PlaceRule::Nothing) << "later than 500";
    EXPECT_EQ(workOf(*getCity(CityId("C372"))), nullptr);
    EXPECT_EQ(workOf(*getCity(CityId("C7")))->kind, "R81");
}

TEST_F(Works, ARoadWhoseOfficeStandsIsOpen) {
    const City& site = *getCity(CityId("C604"));
    const GreatWork& road = *workOf(site);
    City& office = *getCity(CityId("C7777")); // where the stores are
    office.Name = "互市监", office.InfluenceID = InfluenceId("C2"), office.dealData();
    EXPECT_EQ(WorkOrder({site.CityID, officer.HeroID}).work(), nullptr);
    EXPECT_NE(aboutWork(road, site).find("互市监掌管，现归"), std::string::npos) << aboutWork(road, site);
    office.LookID = look::City2, office.dealData();
    EXPECT_EQ(WorkOrder({site.CityID, officer.HeroID}).work(), &road);
    EXPECT_EQ(aboutWork(road, site).find("互市监"), std::string::npos);
}

TEST_F(Works, TheCanalServesWhoeverHoldsItsLandAndLeavesCitiesWhatTheyAre) {
    const GreatWork& canal = *greatWork(ActionStyleId("R25"));
    const Influence& other = *getInfluence(InfluenceId("C2"));
    hold("C291");
    City& harbour = *getCity(CityId("C291"));
    harbour.YiXue = harbour.KaiHua = 900, harbour.dealData();
    const City before = harbour;
    ASSERT_FALSE(stands(marker::Canal, other));
    beginWork(canal, power.InfluenceID);
    Action& last = *runningOf(ActionStyleId("R25")).front();
    last.Days = 0, last.doAction();
    EXPECT_TRUE(stands(marker::Canal, power) && stands(marker::Canal, other));
    EXPECT_FALSE(other.isEvent(marker::Canal));
    EXPECT_EQ(harbour.Name, "嘉兴港");
    EXPECT_TRUE(harbour.isMatchCityLook(PlaceKind::AnyCity));
    EXPECT_GE(harbour.People, before.People);
    for (auto& craft : City::DEVELOPMENT) EXPECT_GE(harbour.*craft.value, before.*craft.value);
}

TEST_F(Works, WallsAreFedLostAndBuiltAgain) {
    const GreatWork& wall = *greatWork(ActionStyleId("R22"));
    const WorkOrder order{CityId("C2005"), officer.HeroID};
    City &pass = *getCity(CityId("C2000")), &other = *getCity(CityId("C1221"));
    Influence& enemy = *getInfluence(InfluenceId("C2"));
    pass.InfluenceID = enemy.InfluenceID, pass.dealData();
    EXPECT_EQ(order.work(), nullptr) << "one pass is missing";
    pass.InfluenceID = power.InfluenceID, pass.dealData();
    pass.ChengFang = 900, pass.dealData();
    const std::string question = order.question(), season = doNumber(upkeepOf(wall, power), 2, "两");
    EXPECT_NE(question.find("付到库金用尽为止，首季约需" + season + "。"), std::string::npos) << question;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(order.news().type, notice::WallBegun);
    EXPECT_EQ(pass.BuildingID, "B207");

    // A payment missed costs ten days, and tells what it was.
    const int money = power.Money;
    auto run = [&](int days) {
        for (int i = 0; i < days; ++i) orderOf(wall)->doAction();
    };
    run(10);
    EXPECT_EQ(orderOf(wall)->Days, 710);
    EXPECT_EQ(power.Money, money - 50000);
    power.Money = 49999;
    EXPECT_EQ(lackingNow(*orderOf(wall)), std::vector<std::string>{"库金 49,999 / 50,000"});
    run(10);
    EXPECT_EQ(orderOf(wall)->Days, 710);
    EXPECT_EQ(power.Money, 49999);
    power.Money = money;

    // A pass lost on the last day, though all was paid, puts the end off.
    orderOf(wall)->Days = 0;
    other.InfluenceID = enemy.InfluenceID, other.dealData();
    run(1);
    ASSERT_TRUE(orderOf(wall));
    EXPECT_EQ(orderOf(wall)->Days, 10);
    other.InfluenceID = power.InfluenceID, other.dealData();
    runToEnd(wall);
    EXPECT_TRUE(power.isEvent(wall.done));
    EXPECT_NE(aboutWork(wall, pass).find("下次修缮沿线城防约需"), std::string::npos) << aboutWork(wall, pass);
    EXPECT_EQ(pass.BuildingID, "B217");
    EXPECT_EQ(count("军都镇"), 1);

    const IdList<CityKind> passes(wall.places);
    for (CityId id : passes) getCity(id)->InfluenceID = enemy.InfluenceID, getCity(id)->dealData();
    power.checkMoNanGreatWall();
    EXPECT_FALSE(power.isEvent(wall.done));
    EXPECT_EQ(pass.BuildingID, "B200");
    hold(wall.places);
    ASSERT_TRUE(order.carryOut().done);
    runToEnd(wall);
    EXPECT_TRUE(power.isEvent(wall.done));
    EXPECT_EQ(count("军都镇"), 1) << "it stands already";
}

TEST_F(Works, LastAsLongAsTheirPeopleCanBear) {
    // One place does the labour. What is asked of it, for each man it has, decides.
    const GreatWork& work = *greatWork(ActionStyleId("R41"));
    City& city = *getCity(CityId("C28"));
    beginWork(work, power.InfluenceID);
    Action& order = *orderOf(work);
    GlobalConstant::world->nActionDays = 1; // the ninth day of a month's first round
    auto day = [&](int people, int reserves) {
        city.People = people, city.ExtraContent.household_big = 0, city.ExtraContent.household_farm = 0;
        city.ChengFang = city.MinSheng = reserves, city.dealData();
        order.Days = 171; // dues are paid today
        order.doAction();
        return order.Days - 170;
    };
    const int shorter = day(4000000, 100), longer = day(20, 900);
    EXPECT_TRUE(shorter <= -5 && shorter >= -20) << shorter;
    EXPECT_TRUE(longer >= 7 && longer <= 20) << longer;
    auto advises = [] {
        return GlobalConstant::world->reports<Notice>().back().content.ends_with(
            "请到徭役窗口安排调拨劳动力。");
    };
    EXPECT_TRUE(advises());
    city.CultureID = culture::Nomad, day(20, 900);
    EXPECT_FALSE(advises()) << "the book lists the Han alone";
    story().nGameRounds += 1, story().setGameTime();
    EXPECT_EQ(day(20, 900), 0) << "only once a month";
}

TEST_F(Works, EndWithThePowerThatBeganThem) {
    const GreatWork &town = *greatWork(ActionStyleId("R41")), &river = *greatWork(ActionStyleId("R65"));
    City& site = *getCity(CityId(river.place));
    Influence& builder = *getInfluence(InfluenceId("C2"));
    for (const GreatWork* work : {&town, &river}) beginWork(*work, builder.InfluenceID);
    site.setEvent(CityEventId(river.begun.text()));
    const WorkOrder again{site.CityID, officer.HeroID};
    EXPECT_EQ(again.work(), nullptr);
    const int places = story().tCity.size();
    builder.setInfluenceTerminal();
    for (const GreatWork* work : {&town, &river}) EXPECT_EQ(runToEnd(*work), 1);
    EXPECT_EQ(story().tCity.size(), places);
    EXPECT_EQ(again.work(), &river) << "its new owner can begin there";
}

TEST_F(Works, NeitherGainNorLoseDaysWhileNothingIsPaid) {
    const GreatWork& wall = *greatWork(ActionStyleId("R24"));
    City& city = *getCity(CityId("C28")); // does the labour with ease
    city.People = 4000000, city.ChengFang = city.MinSheng = 100, city.dealData();
    beginWork(wall, power.InfluenceID);
    auto month = [&](bool pays) { // from a first round to the next
        power.Money = pays ? 500000000 : 0;
        for (auto goods : {"青砖", "粘土", "木材"})
            for (Speciality* stock : story().getCitySpecialityByName(power.InfluenceID, goods))
                stock->Count = pays ? 30000000 : 0;
        GlobalConstant::world->reports<Notice>().clear();
        const int before = orderOf(wall)->Days;
        for (int day = 1; day <= 30; ++day) {
            GlobalConstant::world->nActionDays = day == 30 ? 1 : 5;
            orderOf(wall)->doAction();
        }
        return before - orderOf(wall)->Days;
    };
    auto& news = GlobalConstant::world->reports<Notice>();
    EXPECT_EQ(month(false), 0);
    ASSERT_EQ(news.size(), 1u);
    EXPECT_NE(news[0].content.find("停工。库金 0 / "), std::string::npos) << news[0].content;
    EXPECT_GT(month(true), 30);
    EXPECT_EQ(month(false), 0);
    city.People = 20, city.dealData(); // nobody is there to work
    EXPECT_EQ(month(false), 0);
    EXPECT_TRUE(news.empty()) << "told once";
}

TEST_F(Works, KeepOutNomadsWhoComeWhereSoldiersAre) {
    const IdList<CityKind>& exposed = City::GUANZHONGCHANGCHENG_NOMAD_CITY;
    hold(exposed.text());
    City& empty = *getCity(*exposed.begin());
    empty.ArmyCount = 0, empty.dealData();
    auto& news = GlobalConstant::world->reports<Notice>();
    auto raids = [&] {
        news.clear();
        for (int winter = 0; winter < 20; ++winter) power.setNomadAttack();
        return news.size();
    };
    EXPECT_GT(raids(), 3u);
    for (const Notice& raid : news)
        EXPECT_EQ(raid.content.find("直扑" + empty.Name + "，"), std::string::npos) << "no army would come";
    power.CultureID = culture::Nomad;
    EXPECT_GT(raids(), 3u) << "his own kind is hungry too";
    auto buildWalls = [](Influence& builder) {
        for (const char* wall : {"R22", "R23", "R24"})
            builder.setEvents(greatWork(ActionStyleId(wall))->done);
    };
    buildWalls(*getInfluence(InfluenceId("C2")));
    EXPECT_GT(raids(), 3u) << "those guard another's land";
    buildWalls(power);
    EXPECT_EQ(raids(), 0u);
}

TEST_F(Works, TakeMenAloneWhereNoGoodsAreNamed) {
    const int bricks = story().getCitySpecialityCountByName(power.InfluenceID, {"青砖"})["青砖"];
    City& farms = *getCity(CityId("C528"));
    ASSERT_TRUE((WorkOrder{farms.CityID, officer.HeroID}).carryOut().done);
    EXPECT_EQ(farms.ArmyCount, 70000);
    EXPECT_EQ(story().getCitySpecialityCountByName(power.InfluenceID, {"青砖"})["青砖"], bricks);
}

TEST_F(Works, AreFinishedWhoeverHoldsTheirPlaceAndStandForAll) {
    const GreatWork &work = *greatWork(ActionStyleId("R41")), &river = *greatWork(ActionStyleId("R65"));
    City& site = *getCity(CityId("C28"));
    Influence& enemy = *getInfluence(InfluenceId("C2"));
    beginWork(work, power.InfluenceID), power.setEvents(work.begun);
    EXPECT_EQ(aboutWork(work, site).find("易主"), std::string::npos);
    site.InfluenceID = enemy.InfluenceID, site.dealData();
    EXPECT_NE(aboutWork(work, site).find(site.Name + "已易主，工程照旧，增益归新主"), std::string::npos);
    EXPECT_EQ(underAnotherLord(*greatWork(ActionStyleId("R29")), site, "若"),
              site.Name + "若易主，工程照旧，新建据点仍归我方。")
        << "a kiln is all that it brings";
    EXPECT_EQ(runToEnd(work), work.days);
    EXPECT_TRUE(isFinished(work));
    EXPECT_EQ(site.InfluenceID, enemy.InfluenceID);
    const std::string end = GlobalConstant::world->reports<Notice>().back().content;
    EXPECT_TRUE(end.ends_with("（" + site.Name + "现归" + enemy.InfluenceName + "所有）")) << end;

    // But for an instalment some ask for their places.
    City& bank = *getCity(CityId("C27"));
    beginWork(river, power.InfluenceID);
    bank.InfluenceID = enemy.InfluenceID, bank.dealData();
    for (int day = 0; day < 400; ++day) orderOf(river)->doAction();
    EXPECT_EQ(orderOf(river)->Days, river.days);
    const std::string why = GlobalConstant::world->reports<Notice>().back().content;
    EXPECT_NE(why.find("停工。尚未占据：" + bank.Name), std::string::npos) << why;
    City& lake = *getCity(CityId("C144")); // it stands at none of them
    power.setEvents(river.begun), lake.InfluenceID = enemy.InfluenceID, lake.dealData();
    EXPECT_NE(aboutWork(river, lake).find("我方正在治理荆江水患"), std::string::npos)
        << "wherever it was begun";

    // Whoever holds the place later, also when its builder is no more.
    hold("C28"), site.InfluenceID = enemy.InfluenceID, site.dealData();
    GlobalConstant::InfluenceID = enemy.InfluenceID;
    const WorkOrder again{site.CityID, officer.HeroID};
    EXPECT_EQ(again.work(), nullptr);
    power.setInfluenceTerminal();
    EXPECT_EQ(again.work(), nullptr);
}
