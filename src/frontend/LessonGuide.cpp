#include "frontend/LessonGuide.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/OrderForm.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/events/Lessons.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "stage/Driver.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>

using namespace stage;

/// In the order of the story's pages: the way to the window in which a lesson is done, by captions and by the
/// names of parts; 城 is the place where he learns. Where the last step is an order, it counts when the order
/// is given. What follows a lesson ends with a question, known by its words.
struct Lesson {
    const char *way, *window;
    bool isOrder = true;
    const char* question = nullptr;
    const char* amount = nullptr; ///< in the window, to be changed first
};
static const Lesson lessons[] = {{"城 城市治理 开垦农田", "CityAffairManageWin"},
                                 {"城 城市治理 调整税率", "CityTaxModifyWin", true, nullptr, "mNewTax"},
                                 {"城 人事任命 录用人才", "CityHREmployWin"},
                                 {"城 城市治理 任命太守", "CityHRLeaderWin"},
                                 {"城 军事战略 招募兵员", "InfluenceArmyRecruitWin"},
                                 {"城 军事战略 管理部队 组建部队", "InfluenceAddArmyWin"},
                                 {"城 人事任命 派遣人才", "CityHRMoveHeroWin"},
                                 {"现 人物 点一个名字", "InfluenceHeroWin", false},
                                 {"军情", "BeAttackedInformationWin", false},
                                 {"城 军事战略 派兵出战", "InfluenceArmyPlanWin"}};
static const Lesson tenDays{"现 执行", "", false, "即将结束操作界面"},
    onwards{"现 功能 退出征途", "GameFunctionWin", false, "返回到开场画面"};

static bool isAllLearnt() { return Lessons::current().done >= int(std::size(lessons)); }
bool LessonGuide::wouldBeLost() {
    return GlobalConstant::isTrainingMode && Lessons::current().done > 0 && !isAllLearnt();
}

/// The capital, which 平原 is at first, or what he has left.
static const City* school() {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const City* seat = power ? power->getCapital() : nullptr;
    const auto left = power && !seat ? power->getCityList() : std::vector<City*>();
    return left.empty() ? seat : left.front();
}

/// Who comes late may find the land tilled to the last corner, nobody left to hire, or all his men in armies.
static bool isNothingLeftToDo(const Lesson& lesson) {
    const std::string way = lesson.way;
    const City* place = school();
    const auto* offer = windows::offered(way.substr(way.rfind(' ') + 1), windows::Places::Ours);
    return lesson.isOrder && place && offer && offer->refusal && !offer->refusal(*place).empty();
}

/// Of all his places together: whoever confirms the rate that he found has learnt nothing yet.
static int taxRates() {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    int sum = 0;
    for (const City* place : power ? power->getCityList() : std::vector<City*>()) sum += place->Tax;
    return sum;
}

/// The last lesson ends when the army has got there, or after twenty days before strong walls.
static const Army* onTheMarch() {
    if (story().nGameRounds > Lessons::current().givenIn + 1) return nullptr;
    for (const Army* army : story().getInfluenceArmyOutList(GlobalConstant::InfluenceID))
        if (army->AttackCity) return army;
    return nullptr;
}

/// Whoever has chosen the goal from a list has the land before him where he left it.
static void showWayOf(const Army& army) {
    const City* goal = getCity(army.AttackCity);
    if (!goal || !GlobalConstant::myGameMap) return;
    const MapPoint there = World::getCenterPoint(*goal); // where the fight will be: nearer the middle
    auto between = [](int from, int to) { return from + (to - from) * 3 / 5; };
    GlobalConstant::myGameMap->centerOn(
        MapPoint{between(army.ArmyX, there.x), between(army.ArmyY, there.y)});
}

LessonGuide::LessonGuide() {
    name = "LessonGuide";
    enabled = false; // all taps go to what it points at
    ring = &add<Container>();
    words = &add<Plate>("", "hint");
    rates = taxRates();
    OrderForm::carriedOut = [this](const std::string& window) {
        const bool isSame = window == "CityTaxModifyWin" && std::exchange(rates, taxRates()) == taxRates();
        if (!isSame) used.insert(window);
    };
    every(200, [this] { look(); });
}

void LessonGuide::onRemoved() { OrderForm::carriedOut = nullptr; }

void LessonGuide::notice() {
    Lessons& all = Lessons::current();
    for (const Window* window : Window::open())
        for (auto& lesson : lessons)
            if (!lesson.isOrder && window->name == lesson.window) used.insert(lesson.window);
    const std::pair now(all.given, story().nGameRounds);
    const bool isNew = now != seen && !GlobalConstant::myActionStatus; // everybody is still free
    while (all.done < all.given && all.done < int(std::size(lessons)) &&
           (used.contains(lessons[all.done].window) || (isNew && isNothingLeftToDo(lessons[all.done])) ||
            story().nGameRounds >= all.givenIn + PATIENCE))
        ++all.done;
    if (isNew) seen = now;
}

/// What the player would tap for this step, if he can see and reach it now.
static const DisplayObject* reachable(const std::string& step) {
    Stage& stage = *Stage::current();
    const Driver eyes(stage);
    const DisplayObject* found = eyes.find(step);
    const auto* text = found ? nullptr : dynamic_cast<const TextField*>(eyes.findText(step));
    if (text && text->text() != step) return nullptr;
    const DisplayObject* button = found ? found : text;
    while (button && !dynamic_cast<const Button*>(button)) button = button->parent();
    if (button) found = static_cast<const Button*>(button)->isOn() ? button : nullptr; // else a title, say
    return found && eyes.reach(*found) ? found : nullptr;
}

static bool isStillToChange(const char* amount) {
    const auto* field = amount ? Stage::current()->find<Amount>(amount) : nullptr;
    const City* place = school();
    return field && place && field->value() == place->Tax;
}

/// His officials have acted already, or he has tried since the last ten days.
static bool mayHaveToWait() {
    const City* place = school();
    return story().nGameRounds > Lessons::current().givenIn + 1 ||
           (place && story().getCityOfficalNoAction(place->InfluenceID, place->CityID).empty());
}

void LessonGuide::look() {
    if (!GlobalConstant::isTrainingMode) return remove();
    notice();
    bringToFront();
    const Lessons& all = Lessons::current();
    const Army* marching = isAllLearnt() ? onTheMarch() : nullptr;
    const bool watches = marching;
    if (watches && !std::exchange(hasShownWay, true)) showWayOf(*marching);
    const Lesson& now = watches                ? tenDays
                        : isAllLearnt()        ? onwards
                        : all.done < all.given ? lessons[all.done]
                                               : tenDays;
    std::vector<std::string> steps = split(now.way, ' ');
    std::string way;
    for (std::string& step : steps) {
        const City* place = step == "城" ? school() : nullptr;
        way += (way.empty() ? "" : " → ") + (place ? place->Name : step);
        if (place) step = place->CityID.text();
    }
    const bool free = Window::open().empty() && !GlobalConstant::myActionStatus;
    words->visible = free;
    words->text().setText(&now == &onwards ? "十课都已学会，可以去逐鹿天下了：" + way + " → 新的征途"
                          : watches ? way + "：大军已经出发，看它走过去"
                          : &now == &tenDays
                              ? way + "，或在地图上点右键、按 Esc：过十天，学下一课"
                              : "第" + std::to_string(all.done + 1) + "课：" + way +
                                    (now.isOrder && mayHaveToWait() ? "（一时办不到，就先过十天）" : ""));
    const Stage& stage = *Stage::current();
    const double scale = stage.stageWidth() / canvasWidth;
    words->setSize(measure(*words, canvasWidth));
    words->setScale(scale);
    words->moveTo((stage.stageWidth() - words->size().x * scale) / 2, 130 * scale);

    // The last tap is the order's own "确认"; while it is off, the line above says what is still missing.
    const auto& open = Window::open();
    const bool asked = now.question && Driver(*Stage::current()).sees(now.question);
    if (now.question ? asked : std::ranges::any_of(open, [&](auto* one) { return one->name == now.window; }))
        steps.insert(steps.end(),
                     {"txtAdvice", "mList", isStillToChange(now.amount) ? now.amount : "mConfirm"});
    else if (!now.isOrder && !now.question) steps.push_back("row0"); // of the list that leads there
    // A march asks first which army goes, then where to. Who has none left raises one.
    const std::string top = open.empty() ? "" : open.back()->name;
    if (&now == &std::end(lessons)[-1] && top == "InfluenceArmyListWin")
        steps.insert(steps.end(), {"mAdd", "row0"});
    if (&now == &std::end(lessons)[-1] && top == "InfluenceAddArmyWin")
        steps.insert(steps.end(), {"txtAdvice", "mConfirm"});
    const City* place = school(); // it may lie out of view
    if (place && steps.front() == place->CityID.text())
        steps.insert(steps.begin(), {"mPosition", "to" + steps.front()});
    if (GlobalConstant::myArmyMoveStatus) steps = {"mNear", "mConfirm"};
    const DisplayObject* next = nullptr;
    const bool elsewhere = // he does something of his own
        now.question && !asked && (GlobalConstant::myArmyMoveStatus || (!open.empty() && top != now.window));
    if (!GlobalConstant::myActionStatus && !elsewhere)
        for (std::size_t i = steps.size(); i-- > 0 && !next;) next = reachable(steps[i]);
    point(next);
}

void LessonGuide::point(const DisplayObject* at) {
    const Rect place = at ? at->boundsIn(*Stage::current()) : Rect{};
    if (place == ringed) return;
    ringed = place;
    ring->clear();
    if (!at) return;
    constexpr double gap = 7;
    auto& line = ring->add<Shape>();
    line.rect({place.x - gap, place.y - gap, place.width + 2 * gap, place.height + 2 * gap},
              {.line = Theme::current().color("seal"), .lineWidth = 5}, 12);
    line.every(1000 / 30.0, [&line] { line.alpha = 0.6 + 0.4 * std::sin(Clock::main().now() / 200); });
}
