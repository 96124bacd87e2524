#include "Check.h"
#include <algorithm>
#include <gtest/gtest.h>

// A story speaks of its own age: nobody is called what was not there yet, or is long gone.

namespace {

struct Text {
    std::string where, text;
};

/// Everything in a story that a player reads as a name, a title or the description of a place or a person.
std::vector<Text> wordsOf(const Story& story) {
    std::vector<Text> all;
    auto add = [&](const char* list, const std::string& who, const std::string& text) {
        all.push_back({story.code + " " + list + " " + who, text});
    };
    const Rules& rules = story.rules;
    for (auto& rank : rules.tInfluenceStyle) add("title", rank.ID.text(), rank.Style.text());
    for (auto& office : rules.tInfluenceOffical)
        if (!office.ID.text().starts_with("HA") || // the governor of a region that is there
            std::ranges::any_of(rules.tArea,
                                [&](auto& area) { return "H" + area.ID.text() == office.ID.text(); }))
            add("office", office.ID.text(), office.Offical.text());
    for (auto& row : rules.tHeroFamilyName) add("family", row.CultureID.text(), row.FamilyName);
    for (auto& row : rules.tHeroLastName) add("name", row.CultureID.text(), row.LastName);
    for (auto& title : rules.tHeroTitle) add("merit", title.ID.text(), title.Name);
    for (auto& country : story.countries)
        add("country", country.CountryID.text(), country.Name + " " + country.LeaderName);
    for (auto& power : story.powers) add("power", power.InfluenceID.text(), power.InfluenceName);
    for (auto& place : story.places) add("place", place.Name, place.Name + "：" + place.Introduction);
    for (auto& person : story.persons) add("person", person.HeroID.text(), person.FamilyName + person.Name);
    return all;
}

/// What the title of a power is in its people's tongue.
std::string titleOf(Story& story, const char* power) {
    auto* one = story.power(InfluenceId(power));
    auto rank = std::ranges::find(story.rules.tInfluenceStyle, one->StyleID, &RankRow::ID);
    return rank->Style.of(one->CultureID);
}

class Names : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        Problems problems;
        stories = makeStories({std::filesystem::path(SOURCE_FOLDER) / "content", problems,
                               std::filesystem::path(GAME_FOLDER) / "land" / "terrain.txt"});
    }
    static void TearDownTestSuite() { stories.clear(); }
    static Story& story(std::string_view code) { return *std::ranges::find(stories, code, &Story::code); }
    static void expectNone(const std::vector<Text>& texts, std::initializer_list<const char*> words) {
        for (auto& [where, text] : texts)
            for (auto* word : words)
                EXPECT_EQ(text.find(word), std::string::npos) << where << " says " << word << ": " << text;
    }
    static inline std::vector<Story> stories;
};

TEST_F(Names, AreNoneOfLaterCenturies) {
    for (Story& one : stories)
        expectNone(wordsOf(one),
                   {"瓜尔佳", "章佳",   "郭络罗", "佟佳", "完颜", "钮祜禄", "富察",   "阿骨打",
                    "粘罕",   "兀术",   "努尔",   "巴图", "贝勒", "左固山", "甲喇",   "牛录",
                    "福晋",   "拨什库", "无论",   "义经", "清盛", "法蒂玛", "哈罗德", "洗宝彻"});
    expectNone(wordsOf(story("E00016")), {"安北", "北庭", "宥州", "单州"}); // of the centuries after it
    expectNone(wordsOf(story("E00008")), {"赞普", "天皇", "拂林", "拂菻", "契丹", "突厥"});
}

TEST_F(Names, Of618AreNotThoseOf196) {
    expectNone(wordsOf(story("E00016")),
               {"贤王",     "骨都侯", "谷蠡",     "日逐王", "单于庭",   "典户",     "典农",     "三公曹",
                "督邮",     "中郎将", "未央",     "荆州牧", "从事史",   "鲁诗",     "贵霜",     "安息",
                "大秦国",   "条支",   "康居",     "大宛",   "乌孙",     "扶南",     "叶调",     "卑弥呼",
                "波调",     "躬耕",   "士燮兄弟", "阎柔",   "乌桓骑兵", "辽东属国", "徐州牧",   "刺史部",
                "黄巾余部", "黑山军", "公孙氏养", "女王",   "鲜卑各部", "东部鲜卑", "乌桓人赶", "臧霸诸将"});
}

TEST_F(Names, OfRulersFitTheirPeople) {
    Story& tang = story("E00016");
    for (auto [power, title] : {std::pair{"C1", "皇帝"},
                                {"C14", "可汗"},
                                {"C24", "可汗"},
                                {"C20", "赞普"},
                                {"C21", "王"},
                                {"C23", "王"},
                                {"C37", "大君"}})
        EXPECT_EQ(titleOf(tang, power), title) << tang.power(InfluenceId(power))->InfluenceName;
}

/// A life that says "last month" still says so ten years later.
TEST_F(Names, LivesTellDates) {
    for (Story& one : stories)
        for (auto& person : one.persons)
            for (auto* word : {"如今", "上个月", "去年", "前年"})
                EXPECT_EQ(person.Introduction.find(word), std::string::npos)
                    << person.FamilyName << person.Name << ": " << person.Introduction;
}

} // namespace
