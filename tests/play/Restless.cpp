#include "play/Restless.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Random.h"
#include "data/GameFile.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/DataArchives.h"
#include "frontend/EnterGame.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "kit/OrderForm.h"
#include "kit/Pickers.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/court/Meeting.h"
#include "model/diplomacy/LandOrders.h"
#include "model/influence/Influence.h"
#include "model/orders/RevokeOrder.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "play/Accounts.h"
#include "play/Crash.h"
#include "play/Differences.h"
#include "screens/city/PlaceOrders.h"
#include "stage/Services.h"
#include <SDL2/SDL_keycode.h>
#include <cstdio>
#include <map>

using namespace stage;
using G = GlobalConstant;

static std::string writtenOn(const DisplayObject& object) {
    if (auto* field = dynamic_cast<const TextField*>(&object)) return field->text();
    if (auto* button = dynamic_cast<const Button*>(&object)) return button->text();
    if (auto* container = dynamic_cast<const Container*>(&object))
        for (auto& child : container->children())
            if (std::string text = writtenOn(*child); !text.empty()) return text;
    return "";
}

// What he does

Restless::Restless(std::uint64_t luck, int years)
    : luck(luck), years(years), dice(luck),
      stage(std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None, 1600, 900) {
    platform::setPageOpener([](const std::string&) { return true; }); // no browser
    OrderForm::carriedOut = [this](const std::string&) { carriedOut = true, ++ordersGiven; };
    copyEditFiles(true);
    crash::watch([this] { return lastTaps(); });
    begin();
}

Restless::~Restless() {
    crash::watch(nullptr);
    OrderForm::carriedOut = nullptr;
    platform::setPageOpener(nullptr);
}

void Restless::begin() {
    resetGame();
    const std::string code = maybe(50) ? "E00008" : "E00016";
    std::string error;
    if (!openGame(files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return tell("a story doesn't open", error);
    setRandomSeed(dice());
    G::InfluenceID = GOD_MODE;
    for (int rounds = draw(36 * years + 1); rounds > 0; --rounds) Round().finish(), crash::stillAlive();
    Influences powers = story().getInfluenceList();
    std::erase_if(powers, [](const Influence* power) { return !power->Selectable || power->isShow <= 0; });
    std::ranges::stable_sort(powers, std::ranges::greater(),
                             [](auto* power) { return power->getAllCityCount(); });
    const Influence& power =
        *powers[std::size_t(maybe(60) ? draw(std::min(8, int(powers.size()))) : draw(int(powers.size())))];
    who = code + " " + power.InfluenceName + " in " + std::to_string(story().nGameYear);
    note("begins as " + who);
    enterNewGame(power.InfluenceID);
    if (maybe(50))
        getInfluence(G::InfluenceID)->Money = 9000000, getInfluence(G::InfluenceID)->Food = 9000000;
    wait(1);
    goHome();
}

void Restless::play(int rounds) {
    for (int round = 0; round < rounds; ++round) {
        const bool ruled = maybe(70) && holdCourt();
        for (int visits = draw(10); visits > 0; --visits) visit();
        if (maybe(10)) resize();
        if (maybe(25)) giveLand();
        // Whoever has just ordered much may leave it all behind.
        if (maybe(ruled ? 60 : 15)) {
            if (ruled || maybe(50)) giveUpPlaces();
            takeOver();
        } else if (maybe(20)) giveUpPlaces();
        endRound();
        if (maybe(40)) saveAndLoad();
    }
}

void Restless::visit() {
    const int way = draw(100), given = ordersGiven;
    if (way < 80) tapTheLand();
    else step();
    if (way < 55) orderSomething();
    const Window* top = topWindow();
    for (int steps = 2 + draw(top && top->mustBeAnswered() ? 40 : 12); steps > 0 && !isHome(); --steps)
        step();
    goHome();
    if (given == ordersGiven || !maybe(30)) return;
    tapTheLand(getCity(CityId(here))); // and the same once more
    orderSomething(lastEntry);
    fillIn();
    goHome();
}

/// One of the orders behind the buttons of the place whose panel is open; half of them as they are proposed.
void Restless::orderSomething(const std::string& wanted) {
    const City* place = getCity(CityId(here));
    auto menus = parts();
    std::erase_if(menus, [&](const Part& part) {
        auto* button = dynamic_cast<Button*>(part.object.get());
        const auto orders = button && place ? placeMenu(button->text(), *place) : std::vector<MenuEntry>();
        return wanted.empty() ? orders.empty()
                              : std::ranges::find(orders, wanted, &MenuEntry::text) == orders.end();
    });
    if (menus.empty()) return;
    tap(one(menus));
    if (wanted.empty()) return tapEntry();
    tapWritten(wanted);
}

/// Of a menu what he has chosen least, so that he comes to everything; half of the orders as they are
/// proposed.
void Restless::tapEntry() {
    auto entries = parts();
    if (!stage.find("menu") || entries.empty()) return;
    std::shuffle(entries.begin(), entries.end(), dice);
    const Part& entry =
        *std::ranges::min_element(entries, {}, [&](const Part& part) { return chosen[part.group]; });
    ++chosen[entry.group];
    lastEntry = writtenOn(*entry.object);
    tap(entry);
    if (maybe(60)) fillIn();
}

/// Until the form can be confirmed: people, places and amounts as they come.
void Restless::fillIn() {
    const Ref<Window> form(topWindow());
    if (!dynamic_cast<OrderForm*>(form.get())) return;
    for (int tries = 0; tries < 12 && form; ++tries) {
        if (dynamic_cast<KeyboardWin*>(topWindow())) tapNamed("mKeyMax");
        if (topWindow() == form.get() || tries % 2) // a list first needs a choice
            if (tapNamed("mConfirm") && topWindow() != form.get()) continue;
        auto all = parts();
        std::erase_if(all, [](const Part& part) {
            return part.group == "btnClose" || part.group == "mCancel" || part.group == "help" ||
                   part.group == "captions";
        });
        if (!all.empty()) tap(one(all));
    }
}

/// Early in a month the ruler may call his officials, and give many orders at once.
bool Restless::holdCourt() {
    const Influence* power = getInfluence(G::InfluenceID);
    const Hero* ruler = power ? power->Leader() : nullptr;
    const City* seat = ruler ? ruler->getPosition() : nullptr;
    if (!seat || !Meeting::refusalAt(*seat).empty()) return false;
    tapTheLand(seat);
    orderSomething("朝堂议政");
    for (int guests = 2 + draw(4); guests > 0; --guests) tapRow();
    tapNamed("mConfirm");
    const Ref<Window> hall(topWindow());
    for (int orders = 6 + draw(18); orders > 0 && Meeting::held() && hall; --orders) {
        auto ministries = parts();
        std::erase_if(ministries, [](const Part& part) {
            return !part.group.starts_with("mMeeting") || part.group == "mMeeting11";
        });
        if (ministries.empty()) break;
        tap(one(ministries));
        tapEntry();
        for (int steps = draw(8); steps > 0 && topWindow() != hall.get(); --steps) step();
        goBackTo(hall.get());
    }
    goHome();
    return true;
}

/// Places of his own of which orders under way speak: those have to bear it.
void Restless::giveUpPlaces() {
    const Influence* power = getInfluence(G::InfluenceID);
    if (!power) return;
    std::vector<CityId> busy;
    for (const City* place : power->getCityList())
        if (!story().getActionAbout(place->CityID.text()).empty()) busy.push_back(place->CityID);
    for (int left = 2 + draw(8); left > 0 && !busy.empty(); --left) {
        const CityId place = one(busy);
        std::erase(busy, place);
        if (!RevokeOrder::refusalAt(*getCity(place)).empty()) continue;
        note("gives up " + getCity(place)->Name);
        windows::open("CityRevokeWin", place);
        wait(0.3);
        tapNamed("mConfirm");
        goHome();
    }
}

/// Some of his places, full of men whom nobody but the player may keep there, go to a corps or a vassal; or a
/// corps comes home.
void Restless::giveLand() {
    const Influence* power = getInfluence(G::InfluenceID);
    const Hero* ruler = power ? power->Leader() : nullptr;
    const City* seat = ruler ? ruler->getPosition() : nullptr;
    if (!seat || seat->InfluenceID != power->InfluenceID) return;
    if (maybe(30)) {
        windows::open("InfluenceCorpsListWin", seat->CityID);
        const Accounts before;
        if (tapWritten("解散") && tapNamed("mConfirm")) check(before, "dissolving a corps", true);
        return goHome();
    }
    const bool fief = maybe(50);
    if (fief && !FiefOrder::refusalAt(*seat).empty()) return;
    auto places = citiesOffered(CityWish::ToGive, *seat);
    std::erase_if(places, [](const City* place) { return !place->getCityArmyList().empty(); });
    std::ranges::stable_sort(places, {}, &City::People);
    places.resize(std::min(places.size(), std::size_t(1 + draw(4))));
    for (City* place : places)
        place->ArmyCount = place->garrisonLimit(false) + draw(60000), place->dealData();
    note(fief ? "gives a fief" : "founds a corps");
    windows::open(fief ? "NewAttachedCityWin" : "InfluenceAddCorpsWin", seat->CityID);
    wait(0.3);
    tapNamed("mPlaces");
    tapNamed("人口"); // the smallest first
    for (const City* place : places) tapWritten(place->Name);
    tapNamed("mConfirm"); // the places
    tapNamed("mConfirm");
    goHome();
}

/// Mostly a place of his own, and the same for a while: so its orders meet one another.
void Restless::tapTheLand(const City* place) {
    const Influence* power = getInfluence(G::InfluenceID);
    if (!power || !G::myGameMap) return;
    if (place) here = place->CityID.text();
    place = getCity(CityId(here));
    if (!place || place->InfluenceID != power->InfluenceID || maybe(10)) {
        const auto own = power->getCityList();
        const Hero* ruler = power->Leader();
        const City* seat = ruler ? ruler->getPosition() : nullptr;
        if (seat && maybe(40)) place = seat; // where court is held
        else place = own.empty() || maybe(15) ? one(story().getAllCityList()) : one(own);
        here = place->CityID.text();
    }
    G::myGameMap->centerOn(place->CityID);
    wait(0.3);
    note("the land at " + place->Name);
    player.tap(Point{stage.stageWidth() * 0.5, stage.stageHeight() * 0.5});
    wait(0.4);
    look();
}

void Restless::step() {
    switch (draw(30)) {
    case 0: return key(SDLK_RETURN, "Enter");
    case 1: return isHome() ? void() : key(SDLK_ESCAPE, "Esc");
    case 2: return key(SDLK_TAB, "Tab");
    case 3: {
        const Point p{stage.stageWidth() * (draw(80) + 10) / 100.0,
                      stage.stageHeight() * (draw(80) + 10) / 100.0};
        const int notches = draw(7) - 3;
        note("the wheel by " + std::to_string(notches));
        stage.wheel(p, notches);
        return wait(0.3);
    }
    }
    if (stage.find("menu")) return tapEntry();
    const auto all = parts();
    if (all.empty()) return wait(0.5);
    if (maybe(35) && tapNamed("mConfirm")) return;
    // First what kind of part, then which: a long list is one thing among others.
    std::map<std::string, std::vector<const Part*>> groups;
    for (auto& part : all) groups[part.group].push_back(&part);
    std::vector<std::string> names;
    for (auto& [name, members] : groups) {
        const bool out = name == "btnClose" || name == "mCancel" || name == "help" || name == "captions";
        const auto* button = dynamic_cast<const Button*>(members.front()->object.get());
        const City* place = getCity(CityId(here));
        const bool orders = button && place && !placeMenu(button->text(), *place).empty();
        const int weight = out                                          ? 1
                           : orders                                     ? 12
                           : name == "rows"                             ? 10
                           : name == "mMeeting11"                       ? 0
                           : button && button->styleName() == "primary" ? 12
                                                                        : 3;
        names.insert(names.end(), std::size_t(weight), name);
    }
    if (!names.empty()) tap(*one(groups[one(names)]));
}

void Restless::tap(const Part& part) {
    Window* window = topWindow();
    const std::string name = window ? window->name : "";
    auto* button = dynamic_cast<Button*>(part.object.get());
    const bool order = dynamic_cast<OrderForm*>(window) && button && button->styleName() == "primary";
    const auto before = order ? records() : std::vector<SqlTable>();
    const Accounts accounts;
    const InfluenceId power = G::InfluenceID;
    carriedOut = false;
    note(part.name);
    player.tap(part.at);
    if (auto* field = dynamic_cast<TextField*>(stage.focus()); field && field->editable) {
        const char* words[] = {"建安", "二〇〇", "12", ""};
        stage.typeText(words[draw(4)]);
        stage.setFocus(nullptr);
    }
    wait(0.2);
    if (order) {
        if (dynamic_cast<ConfirmWin*>(topWindow())) tapNamed("mConfirm"); // it asks once more
        if (!carriedOut)
            for (auto& difference : differences(before, records()))
                tell("a refused order changes the game: " + name + " " + kindOf(difference), difference);
    }
    if (power == G::InfluenceID) check(accounts, name, order && carriedOut);
    look();
}

/// Unless time has passed meanwhile.
void Restless::check(const Accounts& before, const std::string& window, bool order) {
    if (!G::dataStoryInfo || G::myActionStatus) return;
    for (auto& error : before.errors(window, order))
        tell("the books of " + (window.empty() ? "the map" : window) + ": " + kindOf(error), error);
}

bool Restless::tapNamed(const std::string& name) {
    for (auto& part : parts())
        if (part.object->name == name) return tap(part), true;
    return false;
}
bool Restless::tapWritten(const std::string& text) {
    for (auto& part : parts())
        if (writtenOn(*part.object) == text) return tap(part), true;
    return false;
}
void Restless::tapRow() {
    auto rows = parts();
    std::erase_if(rows, [](const Part& part) { return !part.object->name.starts_with("row"); });
    if (!rows.empty()) tap(one(rows)); // not what a cell leads to
}

void Restless::key(int key, const std::string& name) {
    note("the key " + name);
    stage.keyDown(key);
    stage.keyUp(key);
    wait(0.3);
    look();
}

void Restless::wait(double seconds) { player.wait(seconds); }

void Restless::note(const std::string& tap) {
    ++taps;
    crash::stillAlive();
    if (std::getenv("TAPS")) std::fprintf(stderr, "%s\n", tap.c_str());
    last.push_back(tap);
    if (last.size() > 20) last.pop_front();
}

// The way back to the map

bool Restless::isHome() const {
    return G::myGameMap && !G::myActionStatus && !G::myArmyMoveStatus && !stage.find("menu") && !topWindow();
}

Window* Restless::topWindow() const {
    for (Container* layer : {G::infoContainer, G::winContainer, G::openningContainer})
        if (layer && layer->visible && layer->childCount())
            if (auto* window = dynamic_cast<Window*>(layer->children().back().get())) return window;
    return nullptr;
}

/// One window after the other closes, by mouse or by key, and what wants an answer gets one.
void Restless::goBackTo(Window* goal) {
    std::map<Window*, Tried> tried;
    const Ref<Window> open(goal);
    for (int i = 0; i < 400 && !isHome() && !(open && topWindow() == goal && !stage.find("menu")); ++i) {
        if (!G::dataStoryInfo) return begin();
        if (G::myActionStatus) {
            wait(1);
            continue;
        }
        Window* window = topWindow();
        if (stage.find("menu") || !window) key(SDLK_ESCAPE, "Esc");
        else leave(*window, tried[window]);
    }
    if (!isHome() && !open) {
        tell("the map doesn't come back", topWindow() ? topWindow()->name : "nothing is open");
        begin();
    }
}

void Restless::leave(Window& window, Tried& tried) {
    const Ref<Window> open(window);
    const std::string name = window.name;
    auto stays = [&] { return open && topWindow() == open.get() && !stage.find("menu"); };
    const int tries = tried[""]++;
    if (tries > 60) {
        tell(name + " can't be left", "none of its answers leads on");
        return window.close(), wait(0.3);
    }
    if (!window.mustBeAnswered()) {
        if (maybe(50)) {
            key(SDLK_ESCAPE, "Esc");
            if (stays()) wait(1), key(SDLK_ESCAPE, "Esc");
            if (stays()) tell(name + " isn't closed by Esc", "");
        } else {
            const bool button = tapNamed("btnClose") || tapNamed("mCancel");
            if (!button) note("beside " + name), player.tap(Point{3, stage.stageHeight() * 0.5}), wait(0.3);
            if (stays() && !button) wait(1), player.tap(Point{3, stage.stageHeight() * 0.5}), wait(0.3);
            if (stays() && tries > 4) tell(name + " isn't closed by the mouse", "");
        }
        return;
    }
    // What he has tapped least comes first, so that each answer is tried.
    auto all = parts();
    std::erase_if(all, [](const Part& part) { return part.group == "help"; });
    if (all.empty()) return wait(0.5);
    std::shuffle(all.begin(), all.end(), dice);
    const Part& next =
        *std::ranges::min_element(all, {}, [&](const Part& part) { return tried[part.group]; });
    ++tried[next.group];
    tap(next);
}

// What can be tapped

std::vector<Restless::Part> Restless::parts() const {
    std::vector<Part> all;
    const Container* from = stage.find<Container>("menu");
    Window* window = from ? nullptr : topWindow();
    if (window) from = window;
    if (!from && G::objContainer)
        from = G::objContainer->find<Container>(G::myArmyMoveStatus ? "GetPath" : "mMainTool");
    if (!from) return all;
    collect(*from, "", all);
    if (window && window->listensTo(Event::Click)) // words that go on with a tap anywhere
        all.push_back({*window, {3, stage.stageHeight() * 0.5}, window->name, window->name});
    return all;
}

void Restless::collect(const Container& in, const std::string& group, std::vector<Part>& into) const {
    for (auto& child : in.children()) {
        if (!child->visible || !child->enabled || child->alpha < 0.1) continue;
        auto* button = dynamic_cast<Button*>(child.get());
        auto* field = dynamic_cast<TextField*>(child.get());
        if (button && !button->isOn()) continue;
        if (child->listensTo(Event::Click) || (field && field->editable) ||
            dynamic_cast<Slider*>(child.get()) || dynamic_cast<Switch*>(child.get())) {
            const Rect place = child->boundsIn(stage);
            const Point p{place.x + place.width / 2, place.y + place.height / 2};
            const DisplayObject* above = stage.objectAt(p);
            const std::string text = writtenOn(*child);
            const std::string own = button && button->styleName() == "help" ? "help"
                                    : !child->name.empty()                  ? child->name
                                    : button                                ? text
                                                                            : "others";
            if (above && above->isInside(*child))
                into.push_back({*child, p,
                                (G::winContainer && topWindow() ? topWindow()->name + ": " : "") +
                                    child->name + " \"" + text + "\"",
                                group.empty() ? own : group});
        }
        const bool list = dynamic_cast<ListView*>(child.get()),
                   inTable = dynamic_cast<const SortedList*>(&in);
        if (auto* container = dynamic_cast<Container*>(child.get()); container && !button)
            collect(*container, list ? "rows" : inTable ? "captions" : group, into);
    }
}

// Greater things

void Restless::endRound() {
    goHome();
    if (Member* member = G::myMember) member->DoRunning = maybe(70) ? 0 : 3, member->AutoSave = maybe(20);
    key(SDLK_ESCAPE, "Esc");
    if (!tapNamed("mConfirm")) return tell("Esc on the map doesn't ask for the next ten days", "");
    if (!player.waitUntil([] { return !G::myActionStatus; }, 300)) tell("a round doesn't end", "");
    ++roundsPlayed;
    wait(1);
    for (int steps = draw(6); steps > 0 && !isHome(); --steps) step();
    goHome();
    checkGame("a round");
}

void Restless::takeOver() {
    goHome();
    if (!windows::open("GameFunctionWin")) return;
    wait(0.3);
    if (!tapNamed("mView")) return tell("no other power can be taken over", "");
    tapRow(), tapNamed("mConfirm");
    wait(0.5);
    goHome();
    checkGame("taking over");
}

void Restless::saveAndLoad() {
    goHome();
    note("saves");
    const std::string path = home / "saved.sqlite";
    std::string error;
    refreshWarnings(); // loading reckons anew who marches on whom
    if (!story().saveNow(path, error)) return tell("the game can't be saved", error);
    const auto saved = records();
    note("loads");
    if (!loadGame(path)) return tell("a saved game doesn't open", "");
    for (auto& difference : differences(saved, records()))
        tell("a saved game isn't the running one: " + kindOf(difference), difference);
    wait(1);
    goHome();
    checkGame("loading");
}

void Restless::resize() {
    static constexpr std::pair<int, int> sizes[] = {
        {1600, 900}, {1280, 960}, {2048, 1152}, {1366, 768}, {2560, 1080}};
    const auto [width, height] = sizes[draw(int(std::size(sizes)))];
    note("the window is " + std::to_string(width) + " x " + std::to_string(height));
    stage.resize(width, height);
    wait(0.3);
}

// What he tells

void Restless::look() {
    const Window* window = topWindow();
    if (dynamic_cast<const ConfirmWin*>(window) && player.sees("确定"))
        if (const std::string asked = writtenOn(*window->find("txtContent"));
            asked.find("还是") != asked.npos)
            tell("this or that is answered with yes", asked);
    if (!window || (!seen.insert(window->name).second && !maybe(10))) return;
    wait(0.5);
    window = topWindow();
    if (!window) return;
    for (auto& fault : player.textFaults(window->name))
        tell("text in " + window->name + ": " + kindOf(fault), fault);
}

void Restless::checkGame(const std::string& after) {
    for (auto& order : ordersGivenTwice())
        tell("an order is given twice: " + order.substr(0, order.find(' ')), order);
    for (auto& fault : findFaults()) tell("the records after " + after + ": " + kindOf(fault), fault);
    const auto log = files::read(datafolder::path(datafolder::LOG));
    if (!log || log->size() <= logged) return;
    const std::string fresh(log->begin() + long(logged), log->end());
    logged = log->size();
    tell("the log: " + kindOf(fresh.substr(0, fresh.find('\n'))), fresh);
}

std::string Restless::lastTaps() const {
    std::string text = "  luck " + std::to_string(luck) + ", " + who + ", round " +
                       std::to_string(roundsPlayed) + ", " + std::to_string(stage.stageWidth()) + " x " +
                       std::to_string(stage.stageHeight()) + ", after:";
    for (auto& tap : last) text += "\n    " + tap;
    return text;
}

void Restless::tell(const std::string& kind, const std::string& words) {
    if (!known.insert(kind).second) return;
    player.picture("fault-" + std::to_string(luck) + "-" + std::to_string(known.size()) + ".png");
    faults.push_back("fault: " + kind + "\n  " + words + "\n" + lastTaps());
    std::fprintf(stderr, "%s\n", faults.back().c_str());
}
