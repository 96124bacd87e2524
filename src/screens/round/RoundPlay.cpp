#include "screens/round/RoundPlay.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "data/AutoSaves.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Loading.h"
#include "kit/Music.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/world/World.h"
#include "screens/round/EndActionWin.h"
#include "screens/round/RunningInformationWin.h"
#include "stage/Stage.h"
#include <algorithm>
#include <chrono>

using namespace stage;
using G = GlobalConstant;

/// Seconds in which the map shows a day, by the setting. Thirty armies take no longer than one: they all move
/// at once.
static double daySeconds() {
    static constexpr double seconds[] = {0, 1.6, 0.85, 0.36};
    int speed = settings().DoRunning;
    return seconds[speed < 0 || speed > 3 ? 1 : speed];
}
static constexpr double leastDay = 300, unseenDay = 50; // ms: long enough to read the day's number
/// Without the map a round is faster, but one that is short anyway would only flash: how long the last took
/// that nobody watched, in ms.
static double lastTook = 0;
static constexpr double worthHiding = 1500;

RealmFigures RealmFigures::now() {
    Influence* power = getInfluence(G::InfluenceID);
    if (!power) return {};
    RealmFigures now{double(power->Money),          double(power->Food),      power->getPeopleCount(),
                     double(power->getArmyCount()), power->getAllCityCount(), power->Famous};
    const StoryInfo& game = story();
    const InfluenceId we = power->InfluenceID;
    for (auto& [bond, powers] : {std::pair{War, game.getInfluenceList_Enemy(we)},
                                 {Vassal, game.getInfluenceList_Attach(we)},
                                 {Overlord, game.getInfluenceList_Attached(we)},
                                 {Ally, game.getInfluenceList_League(we)}})
        for (Influence* one : powers)
            if (!std::ranges::count(now.bonds, one->InfluenceID, &Tie::power) &&
                (bond == War || game.headOf(one->InfluenceID) == one->InfluenceID)) { // a corps has its lord's
                const LeagueRow& row = *power->stance(one->InfluenceID);
                const auto lords = lordsOf(*one);
                now.bonds.push_back({one->InfluenceID, bond,
                                     bond == Ally && row.Rounds > 0 ? row.BeginRound + row.Rounds : 0,
                                     lords.empty() ? InfluenceId() : lords.front()->InfluenceID});
            }
    for (const Hero* captive : power->getAllPrisoner()) now.captives.push_back(captive->HeroID);
    return now;
}

void playRound() {
    static Ref<RoundPlay> running;
    if (running) return;
    G::myActionStatus = G::world && G::objContainer;
    if (!G::myActionStatus) return;
    auto& play = G::objContainer->add<RoundPlay>();
    running = play;
    play.start();
}

void RoundPlay::start() {
    if (G::myGameMap) G::myGameMap->setRunning(true);
    if (settings().AutoSave > 0 && !G::isTrainingMode) save(); // a lesson overwrites no real game
    else begin();
}

/// A round is never lost to a full disk: it runs all the same, and the player reads at its end what went
/// wrong.
void RoundPlay::save() {
    Ref<RoundPlay> self(this);
    autosaves::save(
        story(),
        [self] {
            if (self) self->begin();
        },
        [self](const std::string& why) {
            if (!self) return;
            self->warning = "自动保存失败：" + why + "本旬照常进行，请手动保存一次。";
            self->begin();
        });
}

void RoundPlay::begin() {
    before = RealmFigures::now();
    round = std::make_unique<Round>();
    G::world->news.clear();
    G::world->watched = daySeconds() > 0;
    if (Stage* stage = Stage::current()) stage->frameRate = FRAMES_ROUND;
    began = Clock::main().now();
    if (daySeconds() == 0 && lastTook > worthHiding) {
        if (G::myGameMap) G::myGameMap->setShown(false), G::myGameMap->setBarsShown(false);
        openWindow<RunningTipsWin>();
    }
    work();
}

/// A few milliseconds of rules, then the screen has its turn.
void RoundPlay::work() {
    using Time = std::chrono::steady_clock;
    const auto until = Time::now() + std::chrono::milliseconds(6);
    const int day = round->day();
    do {
        if (!round->step()) return finish();
        if (round->day() != day) return showDay();
    } while (Time::now() < until);
    after(8, [this] { work(); });
}

void RoundPlay::showDay() {
    World& world = *G::world;
    const int day = round->day();
    dayBegan = Clock::main().now();
    if (auto* ticker = findWindow<RunningInformationWin>()) {
        ticker->setDays(day);
        ticker->addInformation(std::exchange(world.news, {}));
    }
    const double seconds = daySeconds();
    if (seconds == 0) return void(after(unseenDay, [this, day] { dayShown(day); }));
    if (!G::myGameMap) return void(after(leastDay, [this, day] { dayShown(day); }));
    // The next day comes when this one has been shown, and also if that should never be said.
    after(seconds * 1000 + 2000, [this, day] { dayShown(day); });
    G::myGameMap->play(std::exchange(world.happenings, {}), seconds, [self = Ref<RoundPlay>(this), day] {
        if (self) self->dayShown(day);
    });
}

void RoundPlay::dayShown(int day) {
    if (day <= shown) return;
    shown = day;
    const double least = daySeconds() == 0 ? unseenDay : std::min(leastDay, daySeconds() * 1000);
    after(std::max(1.0, dayBegan + least - Clock::main().now()), [this] { work(); });
}

void RoundPlay::finish() {
    G::world->watched = false;
    if (daySeconds() == 0) lastTook = Clock::main().now() - began;
    if (Stage* stage = Stage::current()) stage->frameRate = FRAMES_OPERATION;
    if (auto* ticker = findWindow<RunningInformationWin>()) ticker->leave();
    if (auto* tips = findWindow<RunningTipsWin>()) tips->close();
    if (G::myGameMap) {
        G::myGameMap->setShown(true);
        G::myGameMap->setBarsShown(true);
        G::myGameMap->refresh();
        G::myGameMap->setRunning(false);
    }
    setGameMusic(Music::Season);
    const RealmFigures was = before;
    const std::string said = warning;
    remove();
    G::myActionStatus = false; // from here on the player reads, and the back key works
    openWindow<EndActionWin>(was, said);
}
