/*
 * Counts what the first story of the catalogue contains and then times the programs that make the
 * game's data. The counts come from the opened story and from the picture folders, and without a
 * story nothing is timed. The makers run one after the other on the same temporary folder, which
 * is removed at the end.
 */
#include "data/StoryCatalogue.h"
#include "data/StoryInfo.h"
#include "data/rules/Rules.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "stage/Files.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <set>

// What the first story holds, and how long the makers of the world take when nothing is there yet: seconds on
// the clock.

static int picturesBelow(const std::string& folder) {
    int count = 0;
    for (auto& name : stage::files::list(folder)) count += name.ends_with(".jpg") || name.ends_with(".png");
    return count;
}

// Time on the clock, including the start of the shell. The command's output is thrown away, and -1
// means that it failed.
static double secondsOf(const std::string& command) {
    auto start = std::chrono::steady_clock::now();
    if (std::system((command + " > /dev/null").c_str()) != 0) return -1;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

int main(int, char** arguments) {
    const std::string program = stage::files::programFolder(), pictures = program + "story/Roziz_IzaVav/";
    auto stories = StoryCatalogue(program + "edit/story.sqlite").getNewStoryList();
    std::string error;
    auto game = stories.empty() ? nullptr : StoryInfo::open(program + stories[0].DatabasePath, error);
    if (!game) return std::printf("the stories are not built %s\n", error.c_str()), 1;

    int powers = 0, persons = 0;
    for (auto& power : game->tInfluence) powers += power.isShow > 0;
    for (auto& person : game->tHero) persons += !person.FamilyName.empty();
    // Added to the persons counted above by their family name.
    persons += int(game->rules().tHeroShow.size()); // who comes of age later
    // A set, because the same goods can stand in several rows and should count once.
    std::set<std::string> goods;
    for (auto& good : game->tCitySpeciality) goods.insert(good.Name);
    std::printf("places %d\npowers %d\npersons %d\ngoods %d\n", game->tCity.size(), powers, persons,
                int(goods.size()));
    std::printf("tiles %d\nportraits %d\n", picturesBelow(pictures + "map"),
                picturesBelow(pictures + "images/role"));

    std::string makers = arguments[0];
    // Keeps the folder of this program: build/bench becomes build/. Without a slash rfind gives
    // npos, adding 1 makes it 0, and the shell searches its own path.
    makers.resize(makers.rfind('/') + 1);
    const std::string folder = "/tmp/game-bench-world";
    double whole = 0;
    // The first word is the program, the rest its arguments, to which the folder is added. The
    // name content is relative, so the current folder matters.
    for (std::string step : {"land content ", "art ", "world_tool content "}) {
        double seconds = secondsOf("'" + makers + step.substr(0, step.find(' ')) + "'" +
                                   step.substr(step.find(' ')) + folder);
        std::printf("make_%s %.1f s\n", step.substr(0, step.find(' ')).c_str(), seconds);
        whole += seconds;
    }
    std::printf("clean_build %.1f s\n", whole);
    stage::files::remove(folder);
}
