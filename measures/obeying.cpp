#include "Apart.h"
#include "Options.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Screen.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Beginning.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/Rescue.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "screens/city/Advised.h"
#include "stage/Files.h"
#include <sstream>

/// ./bench obeying [--powers N] [--luck N] [--rounds N] [--years N] [--sieges 0] [--together N]: whoever
/// obeys the red buttons of his places shall not be worse off than who ignores them. So many powers of both
/// stories, so many years after these begin, are played on twice from the same moment, once obeying and once
/// idle: for a year, unless `--rounds` says otherwise, and for six rounds whenever an idle ruler's place is
/// attacked, there by its panel alone (`--sieges 0` leaves that out, which ten years ask for). Tells each
/// place that falls to one of the two only, with the orders given.

namespace {
const char* const stories[] = {"E00008", "E00016"};

std::vector<CityId> places(InfluenceId of) {
    std::vector<CityId> all;
    for (const City* place : story().getInfluenceCity(of)) all.push_back(place->CityID);
    return all;
}

/// Confirms what the red button opens, as it opens, as long as something comes of it.
void obey(Advised& adviser, CityId id, std::string& orders) {
    for (int forms = 0; forms < 6; ++forms) {
        const City* place = getCity(id);
        if (!place || !place->isOfPlayer()) return;
        const PlaceAdvice advice = adviceFor(*place).front();
        const int given = adviser.given;
        if (advice.action) adviser.follow(advice, true);
        if (adviser.given == given) return;
        orders += advice.button + " ";
    }
}

/// Plays on from here in a program of its own. Of the realm, or of one place that is attacked.
void playOn(CityId place, bool obeys, int rounds, int luck) {
    std::fflush(nullptr);
    if (const pid_t child = fork()) {
        int status = 0;
        waitpid(child, &status, 0);
        if (status) std::exit(1);
        return;
    }
    const InfluenceId we = GlobalConstant::InfluenceID;
    const std::string name = place ? getCity(place)->Name : "";
    stage::Stage stage{stage::Stage::Output::None, 1600, 900};
    stage::Driver player{stage};
    openScreen(stage);
    startKit();
    Advised adviser{player};
    std::string orders;
    const std::vector<CityId> first = places(we);
    for (int round = 0; round < rounds && getInfluence(we); ++round) {
        for (CityId id : places(we))
            if (obeys && (!place || id == place)) obey(adviser, id, orders);
        setRandomSeed(std::uint64_t(1000 * luck + round)); // the same for both
        Round().finish();
        GlobalConstant::world->forgetReports(); // nobody answers envoys here
    }
    auto isLost = [&](CityId id) { return !getCity(id) || getCity(id)->InfluenceID != we; };
    const Influence* power = getInfluence(we);
    std::fprintf(stderr, "%s\t%d %d %d %d %d\t%s\n", name.c_str(), int(obeys),
                 power ? power->getAllCityCount() : 0, power ? power->getArmyCount() : 0,
                 int(std::ranges::count_if(first, isLost)), place && isLost(place), orders.c_str());
    std::fflush(nullptr);
    _exit(0);
}

/// `size`: 0 is the greatest power, 1 would be behind the smallest.
void play(const char* code, double size, int luck, int rounds, int years, bool sieges) {
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error)) std::exit(1);
    setRandomSeed(std::uint64_t(luck));
    GlobalConstant::InfluenceID = GOD_MODE;
    for (int round = 0; round < years * 36; ++round) Round().finish();
    Influences powers = story().getInfluenceList();
    std::erase_if(powers, [](const Influence* power) { return power->Selectable <= 0; });
    std::ranges::stable_sort(powers, std::greater(), [](auto* power) { return power->getAllCityCount(); });
    const InfluenceId we = powers[std::size_t(size * double(powers.size()))]->InfluenceID;
    GlobalConstant::InfluenceID = we;
    story().setInfluenceID(we);
    std::fprintf(stderr, "%s\n", getInfluence(we)->InfluenceName.c_str());
    for (bool obeys : {false, true}) playOn({}, obeys, rounds, luck);
    std::vector<CityId> before;
    for (int round = 0; sieges && round < rounds && getInfluence(we); ++round) {
        std::vector<CityId> attacked = places(we);
        std::erase_if(attacked, [](CityId id) { return Threat::to(*getCity(id)).armies.empty(); });
        for (CityId place : attacked)
            if (!std::ranges::count(before, place))
                for (bool obeys : {false, true}) playOn(place, obeys, 6, luck);
        before = attacked;
        Round().finish();
    }
}
} // namespace

int main(int count, char** words) {
    int powers = 12, luck = 2, rounds = 36, years = 0, sieges = 1, together = 2;
    readOptions(count, words,
                {{"--powers", powers},
                 {"--luck", luck},
                 {"--rounds", rounds},
                 {"--years", years},
                 {"--sieges", sieges},
                 {"--together", together}});
    struct Sum {
        int games = 0, places = 0, fallen = 0, lost = 0;
        double men = 0;
    } sums[2][2]; // of a year and of sieges, idle and obeying
    runApart(
        2 * powers * luck, together,
        [&](int job) {
            play(stories[job % 2], double(job / 2 % powers) / powers, 1 + job / 2 / powers, rounds, years,
                 sieges);
        },
        [&](int job, const std::string& told, bool whole) {
            std::istringstream lines(told);
            std::string who, line;
            std::getline(lines, who);
            if (!whole)
                std::printf("%s, luck %d: no end\n%s\n", who.c_str(), 1 + job / 2 / powers, told.c_str());
            bool idleLost = false;
            while (std::getline(lines, line)) {
                const std::string place = line.substr(0, line.find('\t'));
                int obeys = 0, places = 0, men = 0, fallen = 0, lost = 0;
                if (std::sscanf(line.c_str() + place.size(), "\t%d %d %d %d %d", &obeys, &places, &men,
                                &fallen, &lost) != 5)
                    continue;
                Sum& sum = sums[!place.empty()][obeys];
                ++sum.games, sum.places += places, sum.men += men, sum.fallen += fallen, sum.lost += lost;
                if (obeys && lost != int(idleLost))
                    std::printf("%s, luck %d: %s falls to who %s: %s\n", who.c_str(), 1 + job / 2 / powers,
                                place.c_str(), lost ? "obeys" : "is idle",
                                line.substr(line.rfind('\t') + 1).c_str());
                idleLost = lost;
            }
        });
    for (int ofPlace : {0, 1})
        for (int obeys : {0, 1}) {
            const Sum& sum = sums[ofPlace][obeys];
            const double games = std::max(1, sum.games);
            std::printf("%s %s  %d games  %.2f places  %.0f men  %.2f first places lost  %d sieges lost\n",
                        ofPlace ? "siege" : "year", obeys ? "obeying" : "idle", sum.games, sum.places / games,
                        sum.men / games, sum.fallen / games, sum.lost);
        }
}
