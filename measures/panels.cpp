#include "Apart.h"
#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Screen.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Beginning.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "screens/city/Advised.h"
#include "stage/Files.h"
#include <map>
#include <sstream>

/// ./bench panels [--years N] [--powers N]: what the panels of places advise, and whether it can be done. So
/// many powers of both stories are played by somebody who does what his largest places advise first; every
/// button of every panel is tried. A line for each kind of button: how often it was there, how often its form
/// couldn't be confirmed as it opened, and why.

namespace {
const char* const stories[] = {"E00008", "E00016"};

void play(const char* code, int rank, int years) {
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error)) std::exit(1);
    Influences powers = story().getInfluenceList();
    std::erase_if(powers, [](const Influence* power) { return power->Selectable <= 0; });
    std::ranges::stable_sort(powers, std::greater(), [](auto* power) { return power->getAllCityCount(); });
    const std::size_t step = std::max<std::size_t>(1, powers.size() / 6); // great ones and small ones
    const InfluenceId we = powers[std::size_t(rank) * step % powers.size()]->InfluenceID;
    GlobalConstant::InfluenceID = we;
    story().setInfluenceID(we);
    setRandomSeed(std::uint64_t(rank + 1));
    stage::Stage stage{stage::Stage::Output::None, 1600, 900};
    stage::Driver player{stage};
    openScreen(stage);
    startKit();
    Advised adviser{player};
    for (int round = 0; round < years * 36 && getInfluence(we); ++round) {
        std::vector<CityId> places;
        for (const City* place : story().getInfluenceCity(we)) places.push_back(place->CityID);
        int given = 0;
        for (CityId id : places) {
            const City* place = getCity(id);
            if (!place || !place->isOfPlayer()) continue;
            const auto all = adviceFor(*place);
            for (std::size_t i = 0; i < std::min<std::size_t>(3, all.size()); ++i) {
                if (!all[i].action) continue;
                const bool confirms = !i && given < 5;
                const std::string why = adviser.follow(all[i], confirms);
                given += confirms;
                std::string button = all[i].button, text = all[i].text;
                if (button.starts_with("从") || button.starts_with("在"))
                    button = button.substr(button.size() - 6);
                for (const char* order : {"前往", "驰援", "移驻"}) // whichever place they name
                    if (button.starts_with(order)) button = order;
                std::ranges::replace(text, '\n', ' ');
                std::fprintf(stderr, "%s\t%s\t%s: %s\n", button.c_str(),
                             why.substr(0, why.find('\n')).c_str(), place->Name.c_str(), text.c_str());
                if (confirms) break; // the rest was said before it
            }
        }
        Round().finish();
    }
    closeScreen();
}
} // namespace

int main(int count, char** words) {
    int years = 3, powers = 6;
    readOptions(count, words, {{"--years", years}, {"--powers", powers}});
    struct Tally {
        int shown = 0, closed = 0;
        std::map<std::string, int> reasons;
        std::string example;
    };
    std::map<std::string, Tally> all;
    runApart(
        2 * powers, 3, [&](int job) { play(stories[job % 2], job / 2, years); },
        [&](int job, const std::string& told, bool whole) {
            if (!whole) std::fprintf(stderr, "%s, %d:\n%s\n", stories[job % 2], job / 2, told.c_str());
            std::istringstream lines(told);
            for (std::string line; std::getline(lines, line);) {
                const std::size_t first = line.find('\t'), second = line.find('\t', first + 1);
                if (second == line.npos) continue;
                Tally& button = all[line.substr(0, first)];
                const std::string why = line.substr(first + 1, second - first - 1);
                ++button.shown;
                if (why.empty()) continue;
                ++button.closed, ++button.reasons[why];
                if (button.example.empty()) button.example = line.substr(second + 1);
            }
        });
    int shown = 0, closed = 0;
    for (auto& [caption, button] : all) {
        shown += button.shown, closed += button.closed;
        std::printf("%s  %d  %d closed", caption.c_str(), button.shown, button.closed);
        for (auto& [why, times] : button.reasons) std::printf("  %d x %s", times, why.c_str());
        std::printf("  %s\n", button.example.c_str());
    }
    std::printf("advised %d buttons\nclosed %d buttons\n", shown, closed);
}
