#include "Apart.h"
#include "Options.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/DataArchives.h"
#include "frontend/Game.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "screens/city/PlaceOrders.h"
#include "stage/Driver.h"
#include "stage/TempFolder.h"
#include <algorithm>
#include <sstream>

/// ./bench advice [--powers N] [--years "0 2 10"] [--months N] [--only ORDER] [--together N]: what players
/// are told when they want to give an order. The greatest powers of both stories are asked for every order of
/// a place and of the court, in the first month and after some years: how often the order is refused, and
/// why; how often its own proposal is; what the proposal costs; and what the realm is worth so many months
/// later, more than without it. A line for each order, the worst first. Look here before and after a change
/// to a refusal or a proposal.

using namespace stage;
using G = GlobalConstant;

namespace {

int months = 12;
std::string only;

/// Of one order, from all who were asked.
struct Tally {
    int asked = 0, refused = 0, proposed = 0, unfit = 0, given = 0;
    double cost = 0;
    std::vector<double> gains; ///< taels, a year later
    std::map<std::string, int> reasons;
};

const char* const stories[] = {"E00008", "E00016"};

std::string firstLine(std::string text) {
    std::ranges::replace(text, '\t', ' ');
    return text.substr(0, text.find('\n'));
}

/// Money and grain, ten 石 for a tael whatever the market asks today.
double worth(const Influence& power) { return power.Money + power.Food / 10.0; }

/// One power at one moment, which can be returned to as often as one likes.
class Court {
  public:
    Court(const std::string& path, int rank) : path(path) {
        copyEditFiles(true);
        again();
        Influences all = story().getInfluenceList();
        std::erase_if(all, [](Influence* power) { return power->isShow <= 0 || !power->getCapital(); });
        std::ranges::stable_sort(all, std::ranges::greater(),
                                 [](auto* power) { return power->getAllCityCount(); });
        if (rank < int(all.size())) power = all[std::size_t(rank)]->InfluenceID;
    }
    void ask();

  private:
    void again();
    void askAt(const std::string& caption, CityId place, const std::function<void()>& open);
    double later();
    const std::string path;
    InfluenceId power;
    TempFolder home;
    Stage stage{Stage::Output::None, 1600, 900};
    Driver player{stage};
    Game game{stage};
    double idle = 0; ///< what the realm is worth later when nothing is ordered
};

void Court::again() {
    std::string error;
    resetGame();
    if (!openGame(path, error)) std::fprintf(stderr, "%s\n", error.c_str()), std::exit(1);
    G::InfluenceID = power;
    story().setInfluenceID(power);
    setRandomSeed(1);
}

double Court::later() {
    Meeting::end();
    setRandomSeed(2);
    for (int round = 0; round < months * 3 && getInfluence(power); ++round) Round().finish();
    const Influence* now = getInfluence(power);
    return now ? worth(*now) : 0;
}

void Court::ask() {
    if (!power) return;
    again();
    if (months > 0) idle = later(), again();
    const Influence& ours = *getInfluence(power);
    const City* seat = ours.Leader() ? ours.Leader()->getPosition() : nullptr;
    if (!seat) return;
    std::vector<CityId> places{seat->CityID};
    Cities others = ours.getCityList();
    std::erase_if(others,
                  [&](City* city) { return city == seat || !city->isMatchCityLook(PlaceKind::AnyCity); });
    std::ranges::stable_sort(others, std::ranges::greater(), &City::People);
    if (!others.empty()) places.push_back(others.front()->CityID);
    static constexpr const char* menus[] = {"城市治理", "人事任命", "外交贸易", "探索研习",
                                            "城外建筑", "军事战略", "急行转运", "宫廷内务"};
    for (CityId place : places)
        for (const char* menu : menus)
            for (const MenuEntry& entry : placeMenu(menu, *getCity(place)))
                if (only.empty() || entry.text == only) {
                    const std::string caption = entry.text;
                    if (!entry.refusal.empty()) {
                        std::fprintf(stderr, "refused\t%s\t%s\n", caption.c_str(),
                                     firstLine(entry.refusal).c_str());
                        continue;
                    }
                    askAt(caption, place, [=] { placeOrder(caption, *getCity(place)).action(); });
                }
    const CityId hall = places.front();
    if (!Meeting::refusalAt(*getCity(hall)).empty()) return;
    auto gather = [&] {
        std::vector<HeroId> guests;
        for (const Hero* hero : Meeting::invited(*getCity(hall)))
            if (int(guests.size()) < Meeting::quota(*getCity(hall))) guests.push_back(hero->HeroID);
        return Meeting::begin(hall, guests).done;
    };
    for (const AgendaItem& item : agenda()) {
        if (!item.number || !windows::exists(item.window) || (!only.empty() && item.label != only)) continue;
        if (!Meeting::held() && !gather()) return;
        std::string why = item.off ? item.off(*Meeting::held()) : "";
        if (why.empty()) why = refusalOf(item, *Meeting::held());
        if (!why.empty()) std::fprintf(stderr, "refused\t%s\t%s\n", item.label, firstLine(why).c_str());
        else askAt(item.label, hall, [&] { windows::open(item.window); });
    }
}

/// What a list without rows says, which the form needn't repeat.
std::string emptyList(const Container& in) {
    for (auto& child : in.children()) {
        if (auto* list = dynamic_cast<SortedList*>(child.get()); list && list->visible && !list->count())
            return list->empty;
        if (auto* inner = dynamic_cast<Container*>(child.get()))
            if (std::string text = emptyList(*inner); !text.empty()) return text;
    }
    return "";
}

/// The form as it opens: what it says against its own proposal, or what comes of it.
void Court::askAt(const std::string& caption, CityId place, const std::function<void()>& open) {
    open();
    player.wait(0.1);
    auto* form = findWindow<OrderForm>();
    auto* confirm = form ? form->find<Button>("mConfirm") : nullptr;
    auto close = [] {
        for (Container* layer : {G::infoContainer, G::winContainer}) layer->clear();
    };
    if (!confirm) return close(); // no order, or it asks for something first
    if (!confirm->isOn()) {
        std::string why =
            form->find<TextField>("txtAdvice") ? form->find<TextField>("txtAdvice")->text() : "";
        if (why.empty()) why = emptyList(*form);
        // What only the player can say is no fault of the proposal.
        const bool open = why.find("请选择") != why.npos || why.find("请为") != why.npos;
        std::fprintf(stderr, "%s\t%s\t%s\n", open ? "open" : "unfit", caption.c_str(),
                     firstLine(why).c_str());
        return close();
    }
    bool given = false;
    OrderForm::carriedOut = [&](const std::string&) { given = true; };
    const double before = worth(*getInfluence(power));
    EventInfo click{Event::Click, confirm};
    confirm->emit(click);
    if (auto* question = findWindow<ConfirmWin>(); question && !given)
        if (auto* yes = question->find<Button>("mConfirm")) {
            EventInfo sure{Event::Click, yes};
            yes->emit(sure);
        }
    OrderForm::carriedOut = nullptr;
    const Influence* now = getInfluence(power);
    const double cost = now ? before - worth(*now) : before;
    const bool dear = given && months > 0 && cost >= 500; // what costs nothing needn't pay
    close();                                              // what still asks something belongs to this game
    std::fprintf(stderr, "%s\t%s\t%.0f %.0f\n", given ? "given" : "unfit", caption.c_str(), cost,
                 dear ? later() - idle : 0);
    again();
}

double median(std::vector<double> values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return values[values.size() / 2];
}

} // namespace

int main(int count, char** words) {
    int powers = 10, together = 3;
    std::string years = "0 2 10";
    readOptions(count, words,
                {{"--powers", powers},
                 {"--years", years},
                 {"--months", months},
                 {"--only", only},
                 {"--together", together}});
    char name[] = "/tmp/advice-XXXXXX";
    const std::string folder = std::string(mkdtemp(name)) + "/";
    std::vector<std::string> games;
    std::vector<std::pair<std::string, int>> toPlay;
    for (const char* story : stories) {
        std::istringstream list(years);
        for (int year; list >> year;) {
            games.push_back(folder + story + "-" + std::to_string(year) + ".sqlite");
            toPlay.emplace_back(story, year);
        }
    }
    runApart(
        int(games.size()), together,
        [&](int job) {
            std::string error;
            const auto& [code, years] = toPlay[std::size_t(job)];
            if (!openGame(files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
                std::exit(1);
            setRandomSeed(1);
            G::InfluenceID = GOD_MODE;
            for (int round = 0; round < years * 36; ++round) Round().finish();
            if (!story().saveNow(games[std::size_t(job)], error)) std::exit(1);
        },
        [](int, const std::string& told, bool whole) {
            if (!whole) std::fprintf(stderr, "no game to ask in: %s\n", told.c_str());
        });

    std::map<std::string, Tally> all;
    runApart(
        int(games.size()) * powers, together,
        [&](int job) { Court(games[std::size_t(job / powers)], job % powers).ask(); },
        [&](int job, const std::string& told, bool whole) {
            if (!whole)
                std::fprintf(stderr, "%s, power %d:\n%s\n", games[std::size_t(job / powers)].c_str(),
                             job % powers, told.c_str());
            std::istringstream lines(told);
            for (std::string kind, caption, rest; std::getline(lines, kind, '\t') &&
                                                  std::getline(lines, caption, '\t') &&
                                                  std::getline(lines, rest);) {
                Tally& order = all[caption];
                ++order.asked;
                if (kind == "refused") ++order.refused;
                else ++order.proposed;
                if (kind == "unfit") ++order.unfit;
                if (kind == "refused" || kind == "unfit") ++order.reasons[rest];
                double cost = 0, gain = 0;
                if (kind != "given" || std::sscanf(rest.c_str(), "%lf %lf", &cost, &gain) != 2) continue;
                ++order.given, order.cost += cost, order.gains.push_back(gain);
            }
        });
    files::remove(folder);

    // A form that opens with what can't be done weighs as much as one that ruins; a grey entry half of it.
    auto badness = [](const Tally& order) {
        const double dear =
            order.given && median(order.gains) < 0 ? std::min(1.0, -median(order.gains) / 300000) : 0;
        return double(order.refused) / order.asked +
               (order.proposed ? double(order.unfit) / order.proposed : 0) + dear;
    };
    std::vector<std::pair<std::string, Tally>> orders(all.begin(), all.end());
    std::ranges::stable_sort(orders, std::ranges::greater(),
                             [&](auto& order) { return badness(order.second); });
    std::printf("order  asked  refused  proposal refused  costs  a year later  why\n");
    for (auto& [caption, order] : orders) {
        std::string why;
        int most = 0;
        for (auto& [reason, times] : order.reasons)
            if (times > most) most = times, why = std::to_string(times) + " x " + reason;
        std::printf("%s  %d  %d%%  %d%%  %.0f  %+.0f  %s\n", caption.c_str(), order.asked,
                    100 * order.refused / order.asked,
                    order.proposed ? 100 * order.unfit / order.proposed : 0,
                    order.given ? order.cost / order.given : 0, median(order.gains), why.c_str());
    }
    std::printf("orders %d count\n", int(orders.size()));
}
