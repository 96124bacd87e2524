#include "stage/Clock.h"
#include <algorithm>
#include <map>
#include <unordered_map>
#include <utility>
#include <vector>

namespace stage {

struct Clock::State {
    struct Timer {
        double time;   // when it is due; of a tick's listener: none
        double period; // 0: once; below 0: at the end of every tick
        std::shared_ptr<std::function<void()>> action;
    };
    double now = 0;
    TimerId next = 1;
    int underWay = 0;
    std::unordered_map<TimerId, Timer> timers;
    std::map<std::pair<double, TimerId>, TimerId> due; // of the same time, the older one first
    std::vector<TimerId> ticks;
    std::vector<std::function<void()>> endings;

    TimerId add(double ms, double period, std::function<void()> action) {
        TimerId id = next++;
        double time = now + std::max(ms, 1.0);
        timers[id] = {time, period, std::make_shared<std::function<void()>>(std::move(action))};
        if (period < 0) ticks.push_back(id);
        else due[{time, id}] = id;
        return id;
    }
};

Clock::Clock() : state(std::make_unique<State>()) {}
Clock::~Clock() = default;

Clock& Clock::main() {
    static Clock* clock =
        new Clock; // never destroyed: objects that die with the program still cancel their timers
    return *clock;
}

double Clock::now() const { return state->now; }
TimerId Clock::after(double ms, std::function<void()> action) { return state->add(ms, 0, std::move(action)); }
TimerId Clock::every(double ms, std::function<void()> action) {
    return state->add(ms, std::max(ms, 1.0), std::move(action));
}
TimerId Clock::everyTick(std::function<void()> action) { return state->add(0, -1, std::move(action)); }

void Clock::cancel(TimerId id) {
    auto found = state->timers.find(id);
    if (found == state->timers.end()) return;
    if (found->second.period < 0) std::erase(state->ticks, id);
    else state->due.erase({found->second.time, id});
    state->timers.erase(found);
}

bool Clock::running(TimerId id) const { return state->timers.contains(id); }

void Clock::advance(double ms) {
    double end = state->now + std::max(ms, 0.0);
    {
        UnderWay guard;
        while (!state->due.empty() && state->due.begin()->first.first <= end) {
            TimerId id = state->due.begin()->second;
            auto& timer = state->timers.at(id);
            auto action = timer.action; // stays alive when the timer cancels itself
            state->now = std::max(state->now, timer.time);
            state->due.erase(state->due.begin());
            if (timer.period > 0) {
                timer.time += timer.period;
                state->due[{timer.time, id}] = id;
            } else {
                state->timers.erase(id);
            }
            (*action)();
        }
        state->now = std::max(state->now, end);
        for (TimerId id : std::vector(state->ticks))
            if (auto found = state->timers.find(id); found != state->timers.end()) {
                auto action = found->second.action;
                (*action)();
            }
    }
    if (state->underWay == 0) endTick();
}

void Clock::atEndOfTick(std::function<void()> action) { state->endings.push_back(std::move(action)); }

void Clock::endTick() {
    while (!state->endings.empty()) {
        auto endings = std::exchange(state->endings, {});
        for (auto& action : endings) action();
    }
}

Clock::UnderWay::UnderWay() { ++main().state->underWay; }
Clock::UnderWay::~UnderWay() { --main().state->underWay; }

void Clock::reset() {
    endTick();
    state->timers.clear();
    state->due.clear();
    state->ticks.clear();
    state->now = 0;
}

} // namespace stage
