#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Dialogue.h"
#include "kit/HeroFilter.h"
#include "kit/MapNames.h"
#include "kit/Portrait.h"
#include "kit/SortedList.h"
#include "kit/StaffPicker.h"
#include "kit/TextFilter.h"
#include "KitTest.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/TempFolder.h"
#include <filesystem>
#include <fstream>
#include <numeric>

using namespace stage;

TEST(HeroFilter, marksOfOneKindAreAlternativesSkillsAddUp) {
    RunningGame game;
    auto hero = [](const char* id) { return getHero(HeroId(id)); };
    Hero &one = *hero("H10"), &two = *hero("H11"), &three = *hero("H12");
    City &own = *getCity(CityId("C1")), &other = *getCity(CityId("C2"));
    own.InfluenceID = InfluenceId("C1"), other.InfluenceID = InfluenceId("C2");
    for (Hero* each : {&one, &two, &three}) {
        each->ChongFeng = each->TuJi = 0;
        each->Position = own.CityID;
        each->IdentityID = IdentityId("I3");
        each->PersonalityID = PersonalityId("P3");
        each->CultureID = CultureId("C1");
    }
    one.ChongFeng = one.TuJi = two.ChongFeng = 1;
    one.PersonalityID = PersonalityId("P1"), two.PersonalityID = PersonalityId("P2");
    one.ArmyCount = 20000, two.ArmyCount = 20001, three.ArmyCount = -1;
    two.CultureID = CultureId("C10"), three.CultureID = CultureId("C8");
    one.InfluenceID = two.InfluenceID = InfluenceId("C1"), three.InfluenceID = InfluenceId("C2");
    two.Position = other.CityID;
    std::vector<Hero*> all{&one, nullptr, &two, &three};
    const std::pair<HeroFilter, std::vector<Hero*>> cases[] = {
        {{}, {&one, &two, &three}},   {{"ChongFeng"}, {&one, &two}}, {{"ChongFeng", "TuJi"}, {&one}},
        {{"P1", "P2"}, {&one, &two}}, {{"P1", "TuJi"}, {&one}},      {{"ArmyCount1"}, {&one}},
        {{"ArmyCount2"}, {&two}},     {{"Culture6"}, {&two}},        {{"Culture8"}, {&three}},
        {{"Identity5"}, {&one}},   // ours, in our own place
        {{"Identity4"}, {&two}},   // ours, in another's
        {{"Identity6"}, {&three}}, // another's, in ours
    };
    for (auto& [filter, fitting] : cases)
        EXPECT_EQ(getHeroFilter(all, filter), fitting) << (filter.empty() ? "" : *filter.begin());
}

TEST(TextFilter, whatIsFilteredStaysAsItIs) {
    const std::pair<const char*, const char*> cases[] = {{"", ""},
                                                         {"赵子龙", "赵子龙"},
                                                         {"我是管理员", "我是感谢国家感谢党"},
                                                         {"admin和ADMIN", "感谢国家感谢党和感谢国家感谢党"},
                                                         {"aDmin", "aDmin"},
                                                         {"系统管理员", "感谢国家感谢党"}};
    for (auto [text, clean] : cases) {
        EXPECT_EQ(useTextFilter(text), clean);
        EXPECT_EQ(useTextFilter(clean), clean);
    }
    EXPECT_EQ(useTextFilter("大傻逼王", ""), "大王");
}

TEST(Portraits, pathsStayInTheirFolders) {
    auto files = [](const std::string& entries) { return portraitFiles("{\"thumb\":[" + entries + "]}"); };
    EXPECT_EQ(files(R"({"type":0,"path":"a.png"},{"type":7,"path":"b.png"})").size(), 1u);
    EXPECT_TRUE(files(R"({"type":0,"path":"../../etc/passwd"})").empty());
    for (const char* broken :
         {"", "no text", "{}", "{\"thumb\":3}", "{\"thumb\":[]}", "{\"thumb\":[3,null]}"})
        EXPECT_TRUE(portraitFiles(broken).empty()) << broken;
    EXPECT_TRUE(files(R"({"type":1,"id":"../..","path":"x.png"})").empty());
}

TEST(Portraits, everyLayerIsAsOldAsThePerson) {
    TempFolder folder;
    files::setContentFolder(folder.path);
    for (const char* name :
         {"dress.png", "dress-1.png", "head.png", "head-1.png", "head-2.png", "head-6.png"})
        std::ofstream(folder / name) << "a picture";
    const std::vector<std::pair<int, std::string>> ages = {
        {-1, "dress head"}, {2, "dress-1 head-1"}, {14, "dress head-2"}, {25, "dress head"},
        {50, "dress head"}, {55, "dress head-6"},  {90, "dress head-6"}};
    for (auto& [age, expected] : ages) {
        std::string shown;
        for (auto& file :
             portraitFiles(R"({"thumb":[{"type":0,"path":"dress.png"},{"type":0,"path":"head.png"}]})", age))
            shown += (shown.empty() ? "" : " ") + std::filesystem::path(file).stem().string();
        EXPECT_EQ(shown, expected) << age;
    }
    files::setContentFolder("");
}

TEST(SortedList, everySortTurnsTheDirectionRoundWhicheverColumnItIs) {
    Screen screen;
    struct Line {
        std::string name;
        int men;
    };
    auto& list = screen.stage.add<SortedList>();
    list.setColumns<Line>({{"名称", 300, [](const Line& l) { return l.name; }},
                           {"兵力", 0, [](const Line& l) { return l.men; }}});
    std::vector<Line> lines{{"b", 300}, {"C", 20}, {"a", 1000}};
    list.setSize({900, 600});
    list.setRows(lines);
    auto names = [&] {
        std::string all;
        for (auto* line : list.shown<Line>()) all += line->name;
        return all;
    };
    EXPECT_EQ(names(), "bCa") << "as given";
    screen.player.tap("兵力");
    EXPECT_EQ(names(), "abC") << "the greatest first";
    screen.player.tap("名称");
    EXPECT_EQ(names(), "abC") << "the other way round, large letters like small ones";
    screen.player.tap("名称");
    EXPECT_EQ(names(), "Cba");
    lines.push_back({"d", 5});
    list.setRows(lines);
    EXPECT_EQ(names(), "dCba") << "what comes later finds its place";
    lines[1].men = 300; // as many as b, which was given first
    list.setRows(lines);
    screen.player.tap("兵力"), screen.player.tap("兵力");
    EXPECT_EQ(names(), "abCd") << "equal ones stand as given, whatever was sorted before";
    list.setRows(lines);
    EXPECT_EQ(names(), "abCd") << "and stay when a page above has closed";
    screen.player.tap("名称"), screen.player.tap("名称");
    lines[1].men = 20;
    list.setRows(lines);
    list.keep<Line>([](const Line& l) { return l.men < 500; });
    EXPECT_EQ(names(), "dCb");
    int tapped = 0;
    list.onRow<Line>([&](Line& line) { tapped = line.men; });
    list.keep<Line>(nullptr);
    screen.player.wait(0.1);
    screen.player.tap("a");
    EXPECT_EQ(tapped, 1000);
    list.setRows(std::vector<Line>());
    EXPECT_TRUE(screen.player.sees(list.empty));
}

TEST(SortedList, whatAFormProposesStandsInView) {
    Screen screen;
    auto& list = screen.stage.add<SortedList>();
    list.setColumns<int>({{"号", 300, [](const int& i) { return "第" + std::to_string(i); }}});
    std::vector<int> lines(100);
    std::iota(lines.begin(), lines.end(), 1);
    list.setRows(lines);
    list.choose(70); // before it has a size, as in a window that opens
    list.setSize({900, 400});
    screen.player.wait(0.1);
    EXPECT_TRUE(screen.player.sees("第71"));
    list.choose(2);
    screen.player.wait(0.1);
    EXPECT_TRUE(screen.player.sees("第3"));
    list.sortBy(0);
    screen.player.wait(0.1);
    EXPECT_TRUE(screen.player.sees("第3")) << "wherever it stands now";

    // Of several the first, until the player taps one himself.
    RunningGame game;
    std::vector<Hero*> people = story().getAllHero();
    auto& several = screen.stage.add<SortedList>();
    several.setColumns<Hero>({{"名", 300, [](const Hero& h) { return h.HeroID.text(); }}});
    several.most = 1000;
    several.setRows(people);
    several.setSize({900, 220});
    several.setChosen(people);
    screen.player.wait(0.1);
    EXPECT_EQ(several.list().position(), 0);
    several.list().scrollTo(several.list().furthest());
    const double down = several.list().position();
    ASSERT_GT(down, 0);
    several.list().rowClicked(int(people.size()) - 1);
    several.setRows(people);
    several.setSize({900, 230});
    EXPECT_GE(several.list().position(), down - 10) << "his hand stays where it is";
}

TEST(StaffPicker, offersPeopleByTheirAbilities) {
    RunningGame game;
    Screen screen;
    City& place = *getCity(CityId("C1"));
    Influence& power = *place.getInfluence();
    std::vector<Hero*> here = story().getArmyOtherHero(power.InfluenceID, place.CityID);
    std::erase(here, power.Leader());
    ASSERT_GE(here.size(), 3u);
    place.setLeader(power.LeaderID);
    for (Hero* one : story().getHeroList(power.InfluenceID))
        one->ShenGong = 0, one->Control = one->Power = one->Intelligence = one->Knowledge = 75;
    auto has = [&](Staff::Source source, const Hero* person) {
        return bool(std::ranges::count(staffOffered(source, &place), person));
    };
    Hero &able = *here[0], &great = *here[1], &exact = *here[2];
    able.ShenGong = great.ShenGong = exact.ShenGong = 1;
    able.Control = able.Knowledge = 81, great.Control = great.Knowledge = 91, exact.Control = 100,
    exact.Knowledge = 80;
    struct Case {
        Staff::Source source;
        bool able, great, exact, ruler;
    };
    for (auto [source, first, second, third, ruler] :
         std::vector<Case>{{Staff::Builders, true, true, false, false},
                           {Staff::Architects, false, true, false, false},
                           {Staff::Craftsmen, true, true, true, false},
                           {Staff::Free, true, true, true, false},
                           {Staff::Elsewhere, false, false, false, false},
                           {Staff::Idle, true, true, true, true},
                           {Staff::Overlooked, false, false, false, false},
                           {Staff::Strategists, false, false, false, false}}) {
        EXPECT_EQ(has(source, &able), first) << source;
        EXPECT_EQ(has(source, &great), second) << source;
        EXPECT_EQ(has(source, &exact), third) << source;
        EXPECT_EQ(has(source, power.Leader()), ruler) << source;
    }
    able.Power = 1, great.Intelligence = 76;
    EXPECT_TRUE(has(Staff::Overlooked, &able));
    EXPECT_TRUE(has(Staff::Strategists, &great));
    EXPECT_TRUE(staffOffered(Staff::Subjects, nullptr).empty());
    EXPECT_EQ(staffOffered(Staff::Commoners, nullptr), story().getSimpleHero());

    std::vector<HeroId> chosen;
    pickStaff({place.CityID, Staff::Architects}, [&](auto people) { chosen = people; });
    screen.player.tap(great.getFullName());
    screen.player.tap("确认");
    EXPECT_EQ(chosen, std::vector{great.HeroID});
}

TEST(MapNames, coverNeitherEachOtherNorTheirPlaces) {
    const Point size{60, 20};
    std::vector<Rect> all;
    MapNames room({400, 300});
    std::vector<Point> places;
    for (int i = 0; i < 20; ++i) places.push_back({i % 5 * 70.0 + 40, i / 5 * 60.0 + 20 + i % 3 * 15});
    places.push_back({399, 299});
    for (Point place : places) all.push_back({place.x - 4, place.y - 4, 8, 8}), room.keep(all.back());
    for (Point place : places) {
        const Rect name = room.place(place, size, 5);
        for (const Rect& other : all) EXPECT_FALSE(name.touches(other)) << place.x << " " << place.y;
        EXPECT_TRUE(!name.empty() && name.x >= 0 && name.y >= 0 && name.right() <= 400 &&
                    name.bottom() <= 300);
        all.push_back(name);
    }

    room.keep(Rect{0, 0, 400, 300});
    EXPECT_TRUE(room.place({200, 150}, size, 5).empty()) << "rather none than one over others";

    MapNames beside({400, 300});
    beside.keep(std::vector<Point>{{200, 0}, {200, 300}});
    const Rect name = beside.place({200, 150}, size, 5);
    EXPECT_TRUE(name.right() <= 200 || name.x >= 200) << "the line stays in view";
}
