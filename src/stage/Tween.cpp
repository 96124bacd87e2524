#include "stage/Tween.h"
#include "stage/DisplayObject.h"
#include <cmath>
#include <numbers>

namespace stage {

static double bounced(double t) {
    const double k = 7.5625;
    if (t < 1 / 2.75) return k * t * t;
    if (t < 2 / 2.75) return t -= 1.5 / 2.75, k * t * t + 0.75;
    if (t < 2.5 / 2.75) return t -= 2.25 / 2.75, k * t * t + 0.9375;
    return t -= 2.625 / 2.75, k * t * t + 0.984375;
}

double eased(Ease curve, double t) {
    using std::numbers::pi;
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    const double back = 1.70158, rest = 1 - t;
    auto bothWays = [t](auto in) { return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; };
    switch (curve) {
    case Ease::Linear: return t;
    case Ease::SineIn: return 1 - std::cos(t * pi / 2);
    case Ease::SineOut: return std::sin(t * pi / 2);
    case Ease::SineInOut: return (1 - std::cos(t * pi)) / 2;
    case Ease::QuadIn: return t * t;
    case Ease::QuadOut: return 1 - rest * rest;
    case Ease::QuadInOut: return bothWays([](double u) { return u * u; });
    case Ease::CubicIn: return t * t * t;
    case Ease::CubicOut: return 1 - rest * rest * rest;
    case Ease::CubicInOut: return bothWays([](double u) { return u * u * u; });
    case Ease::CircIn: return 1 - std::sqrt(1 - t * t);
    case Ease::CircOut: return std::sqrt(1 - rest * rest);
    case Ease::CircInOut: return bothWays([](double u) { return 1 - std::sqrt(1 - u * u); });
    case Ease::BackIn: return t * t * ((back + 1) * t - back);
    case Ease::BackOut: return 1 - rest * rest * ((back + 1) * rest - back);
    case Ease::ElasticOut: return std::pow(2, -10 * t) * std::sin((t - 0.075) * 2 * pi / 0.3) + 1;
    case Ease::BounceOut: return bounced(t);
    case Ease::ExpoOut: return 1 - std::pow(2, -10 * t);
    }
    return t;
}

static double read(const DisplayObject& o, Motion property) {
    switch (property) {
    case Motion::X: return o.x;
    case Motion::Y: return o.y;
    case Motion::ScaleX: return o.scaleX;
    case Motion::ScaleY: return o.scaleY;
    case Motion::Rotation: return o.rotation;
    case Motion::Alpha: return o.alpha;
    case Motion::Width: return o.width();
    case Motion::Height: return o.height();
    }
    return 0;
}

static void write(DisplayObject& o, Motion property, double value) {
    switch (property) {
    case Motion::X: o.x = value; break;
    case Motion::Y: o.y = value; break;
    case Motion::ScaleX: o.scaleX = value; break;
    case Motion::ScaleY: o.scaleY = value; break;
    case Motion::Rotation: o.rotation = value; break;
    case Motion::Alpha: o.alpha = value; break;
    case Motion::Width: o.setWidth(value); break;
    case Motion::Height: o.setHeight(value); break;
    }
}

namespace tweens {

struct Running {
    Ref<DisplayObject> object;
    Tween tween;
    double begin;
    std::vector<double> from; // read when the delay is over
    TimerId timer = 0;        // calls `finish` at exactly the end
};
static std::vector<std::shared_ptr<Running>> all;
static TimerId ticking = 0;

static void follow(const std::shared_ptr<Running>& run, bool atGoal = false) {
    Clock& clock = Clock::main();
    double passed = clock.now() - run->begin, length = run->tween.seconds * 1000;
    if ((passed < 0 && !atGoal) || !run->object) return;
    DisplayObject& object = *run->object;
    auto& goals = run->tween.goals;
    if (run->from.empty())
        for (auto& goal : goals) run->from.push_back(read(object, goal.property));
    double t = length > 0 && !atGoal ? eased(run->tween.ease, passed / length) : 1;
    for (std::size_t i = 0; i < goals.size(); ++i)
        write(object, goals[i].property,
              t == 1 ? goals[i].value : run->from[i] + (goals[i].value - run->from[i]) * t);
    if (run->tween.step) run->tween.step();
}

void update() {
    for (auto& run : std::vector(all))
        if (run->object && run->timer) follow(run);
    std::erase_if(all, [](auto& run) { return !run->object || !run->timer; });
    if (all.empty()) Clock::main().cancel(std::exchange(ticking, 0));
}

static void end(Running& run) {
    if (run.object) run.object->cancel(run.timer);
    run.timer = 0;
}

void start(DisplayObject& object, Tween tween) {
    for (auto& run : all) {
        if (run->object.get() != &object || !run->timer) continue;
        auto& goals = run->tween.goals;
        if (goals.empty()) continue;
        for (std::size_t i = goals.size(); i-- > 0;)
            for (auto& goal : tween.goals)
                if (goal.property == goals[i].property) {
                    goals.erase(goals.begin() + i);
                    if (!run->from.empty()) run->from.erase(run->from.begin() + i);
                    break;
                }
        if (goals.empty()) end(*run);
    }
    Clock& clock = Clock::main();
    double delay = std::max(tween.delay, 0.0) * 1000, length = std::max(tween.seconds, 0.0) * 1000;
    auto run = std::make_shared<Running>(
        Running{Ref<DisplayObject>(object), std::move(tween), clock.now() + delay, {}});
    run->timer = object.after(delay + length, [run = std::weak_ptr(run)] {
        auto ended = run.lock();
        if (!ended) return;
        follow(ended, true);
        ended->timer = 0;
        if (ended->tween.done && ended->object) ended->tween.done();
    });
    all.push_back(run);
    if (!delay) follow(run);
    if (!clock.running(ticking)) ticking = clock.everyTick(update);
}

void stop(DisplayObject& object) {
    for (auto& run : all)
        if (run->object.get() == &object) end(*run);
}

} // namespace tweens
} // namespace stage
