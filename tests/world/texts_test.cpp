#include "Check.h"
#include "stage/TempFolder.h"
#include <algorithm>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace fs = std::filesystem;

static Problems problemsOf(const fs::path& content) {
    Problems problems;
    makeAndCheck({content, problems, fs::path(GAME_FOLDER) / "land" / "terrain.txt"});
    return problems;
}

TEST(Texts, HoldTogether) {
    for (auto& problem : problemsOf(fs::path(SOURCE_FOLDER) / "content")) ADD_FAILURE() << problem;
}

static void copyTexts(const fs::path& to) {
    for (auto folder : {"rules", "places", "people", "stories", "faces", "land"})
        if (fs::path from = fs::path(SOURCE_FOLDER) / "content" / folder; fs::exists(from))
            fs::copy(from, to / folder, fs::copy_options::recursive);
}

TEST(Texts, AreAllRead) {
    const TempFolder folder;
    const fs::path copy = folder.path;
    copyTexts(copy);
    std::ofstream(copy / "stories" / "E00016" / "hero_dialogue.tsv") << "Type\tContent\nS17\t遵命。\n";
    std::ofstream(copy / "people" / "bond.tsv") << "ID\nH1\n";
    const Problems found = problemsOf(copy);
    for (auto table : {"E00016/hero_dialogue.tsv", "people/bond.tsv"})
        EXPECT_EQ(std::ranges::count(found, std::string(table) + ": nobody reads this table"), 1) << table;
}

namespace {
struct Mistake {
    const char *name, *file, *right, *wrong; ///< the first `right` of the file becomes `wrong`
    const char *where, *what;                ///< what the complaint must name
};
void PrintTo(const Mistake& mistake, std::ostream* out) { *out << mistake.name; }
class Mistakes : public testing::TestWithParam<Mistake> {};
} // namespace

TEST_P(Mistakes, AreFound) {
    auto& mistake = GetParam();
    const TempFolder folder;
    const fs::path copy = folder.path;
    copyTexts(copy);
    std::stringstream text;
    text << std::ifstream(copy / mistake.file).rdbuf();
    std::string all = text.str();
    auto at = all.find(mistake.right);
    ASSERT_NE(at, std::string::npos) << "the text has changed: write this mistake anew";
    std::ofstream(copy / mistake.file) << all.replace(at, std::string(mistake.right).size(), mistake.wrong);

    auto found = problemsOf(copy);
    EXPECT_TRUE(std::ranges::any_of(found,
                                    [&](auto& problem) {
                                        return problem.find(mistake.where) != std::string::npos &&
                                               problem.find(mistake.what) != std::string::npos;
                                    }))
        << found.size() << " problems, the first: " << (found.empty() ? "" : found.front());
}

INSTANTIATE_TEST_SUITE_P(
    Texts, Mistakes,
    testing::Values(
        Mistake{"number", "rules/army_boat.tsv", "\t3000\t", "\t3000 coins\t", "B2", "Price"},
        Mistake{"goods", "rules/army_style.tsv", "战马 0.1", "木马 0.1", "S3", "Resource"},
        Mistake{"technology", "rules/city_technology.tsv", "\tT1\t", "\tT9\t", "T2", "Condition"},
        Mistake{"dialogue", "rules/events_inside.tsv", "/#/", "/", "E1", "Dialog"},
        Mistake{"eitherOr", "rules/events_inside.tsv", "/#/连夜升堂/#/等他们打完", "", "E24", "Dialog"},
        Mistake{"labour", "rules/influence_event.tsv", "C313,C61", "C313", "E17", "AchievementCity"},
        Mistake{"look", "places/places.tsv", "\tL2\t", "\tL99\t", "C50", "LookID"},
        Mistake{"quietCity", "places/places.tsv", "\tE4,E5,E6,E7,E9,E10,E11,E12,E13,E14\tS1,S2,S9",
                "\t\tS1,S2,S9", "C50", "nothing would"},
        Mistake{"good", "places/places.tsv", "布匹,铁矿", "布头,铁矿", "C50", "布头"},
        Mistake{"market", "places/places.tsv", "姑臧胡市\tL32\t\tL4\t-2700", "姑臧胡市\tL32\t\tL4\t-11000",
                "武威", "no market"},
        Mistake{"trait", "people/persons/196.tsv", "\tP2\tA1\t", "\tP9\tA1\t", "H1", "PersonalityID"},
        Mistake{"treasure", "stories/E00008/hero.tsv", "\tI1,", "\tI9999,", "H1", "Wears"},
        Mistake{"gift", "stories/E00016/item.tsv", "I401\t1", "I401\t0", "I401", "never gives it"},
        Mistake{"misspelt", "stories/E00016/influence_event.tsv", "\nE7\t", "\nE777\t",
                "E00016/influence_event.tsv", "no common one has this id"},
        Mistake{"troops", "stories/E00016/army_style.tsv", "\nS13\t", "\nS99\t",
                "stories/E00016/army_style.tsv: S99", "Defense"},
        Mistake{"rank", "stories/E00008/influence.tsv", "\tS7\t", "\tS77\t", "C1", "StyleID"}),
    [](auto& info) { return std::string(info.param.name); });
