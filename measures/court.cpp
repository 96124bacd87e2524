#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/CourtOrder.h"
#include "model/court/Proposal.h"
#include "model/family/WeddingOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/court/Meeting.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <cstdio>
#include <map>
#include <string>

/// ./bench court [--story CODE] [--seed N] [--months N] [--power ID]: what meetings offer to each power that
/// can be chosen, whose player only ends his turns. How many can attend at first, how many the hall has room
/// for, which orders are closed, and in how many of the first meetings somebody proposed something. Whom the
/// ruler could marry where he lives.

struct Court {
    std::string name, closed;
    int invited = 0, quota = 0, meetings = 0, crowded = 0, proposals = 0, brides = 0;
    std::map<int, int> types;
};

/// The governors first, then whoever is there.
static std::vector<HeroId> attendees(const City& seat) {
    std::vector<HeroId> all;
    for (bool governs : {true, false})
        for (const Hero* hero : Meeting::invited(seat))
            if (hero->isCityLeader() == governs && int(all.size()) < Meeting::quota(seat))
                all.push_back(hero->HeroID);
    return all;
}

/// Calls everybody together and hears the first who speaks; he is refused, and nobody has acted.
static void hold(const Influence& power, Court& court) {
    const City* seat = power.Leader() ? power.Leader()->getPosition() : nullptr;
    if (!seat || !Meeting::begin(seat->CityID, attendees(*seat)).done) return;
    const auto present = Meeting::held()->present();
    if (!court.meetings++) {
        court.invited = int(Meeting::invited(*seat).size()), court.quota = Meeting::quota(*seat);
        for (const CourtKind* kind : CourtOrder::kinds())
            if (!CourtOrder::proposal(kind->number).refusal().empty())
                court.closed += std::string(" ") + agendaItem(kind->number).label;
    }
    const bool crowded = present.size() >= 10;
    court.crowded += crowded;
    if (const auto proposal = Proposal::next()) {
        ++court.types[proposal->type], court.proposals += crowded;
        proposal->refuse();
    }
    Meeting::end();
    for (Hero* hero : present) hero->setHeroAction(false);
    power.Leader()->setHeroAction(false);
}

int main(int count, char** words) {
    std::string code = "E00008", only;
    int seed = 1, months = 24;
    readOptions(count, words, {{"--story", code}, {"--seed", seed}, {"--months", months}, {"--power", only}});
    const std::string file = stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite";
    std::string error;
    if (!openGame(file, error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    std::map<std::string, Court> courts;
    for (const Influence* power : story().getInfluenceList())
        if (power->Selectable && (only.empty() || power->InfluenceID == only))
            courts[power->InfluenceID.text()].name = power->InfluenceName;
    for (auto& [id, court] : courts) {
        openGame(file, error);
        setRandomSeed(std::uint64_t(seed));
        GlobalConstant::InfluenceID = InfluenceId(id);
        story().setInfluenceID(GlobalConstant::InfluenceID);
        if (const Hero* ruler = getInfluence(GlobalConstant::InfluenceID)->Leader())
            if (const City* seat = ruler->getPosition())
                court.brides = int(WeddingOrder::brides(*seat).size());
        for (int round = 0; round < months * 3 && getInfluence(GlobalConstant::InfluenceID); ++round) {
            if (round % 3 == 0) hold(*getInfluence(GlobalConstant::InfluenceID), court);
            Round().finish();
        }
    }
    int silent = 0, large = 0, suitors = 0;
    for (auto& [id, court] : courts) {
        std::string types;
        for (auto [type, times] : court.types)
            types += " " + std::to_string(type) + (times > 1 ? "x" + std::to_string(times) : "");
        std::printf("%-5s %s: %d brides, %d can attend, room for %d, %d meetings, proposals%s%s%s\n",
                    id.c_str(), court.name.c_str(), court.brides, court.invited, court.quota, court.meetings,
                    types.empty() ? " none" : types.c_str(),
                    court.closed.empty() ? "" : "; closed at first:", court.closed.c_str());
        suitors += court.brides > 0;
        if (court.crowded) ++large, silent += court.proposals * 3 < court.crowded;
    }
    std::printf("courts %d count\nrulers_with_brides %d count\ncourts_of_ten %d count\n"
                "silent_courts_of_ten %d count\n",
                int(courts.size()), suitors, large, silent);
}
