#include "frontend/LessonGuide.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/events/Lessons.h"
#include "stage/Driver.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>

using namespace stage;

/// In the order of the story's pages: the way to the window in which a lesson is done, by captions and by the
/// names of parts. Where the last step is an order, it counts when the order is given. What follows a lesson
/// ends with a question, known by its words.
struct Lesson {
    const char *way, *window;
    bool isOrder = true;
    const char* question = nullptr;
};
static const Lesson lessons[] = {{"C18 城市治理 开垦农田", "CityAffairManageWin"},
                                 {"C18 城市治理 调整税率", "CityTaxModifyWin"},
                                 {"C18 人事任命 录用人才", "CityHREmployWin"},
                                 {"C18 城市治理 任命太守", "CityHRLeaderWin"},
                                 {"C18 军事战略 招募兵员", "InfluenceArmyRecruitWin"},
                                 {"C18 军事战略 管理部队 组建部队", "InfluenceAddArmyWin"},
                                 {"C18 人事任命 派遣人才", "CityHRMoveHeroWin"},
                                 {"现 人物", "InfluenceHeroWin", false},
                                 {"军情", "BeAttackedInformationWin", false},
                                 {"C18 军事战略 派兵出战", "InfluenceArmyPlanWin"}};
static const Lesson tenDays{"现 执行", "", false, "即将结束操作界面"},
    onwards{"现 功能 退出征途", "GameFunctionWin", false, "返回到开场画面"};

static bool isAllLearnt() { return Lessons::current().done >= int(std::size(lessons)); }
bool LessonGuide::wouldBeLost() {
    return GlobalConstant::isTrainingMode && Lessons::current().done > 0 && !isAllLearnt();
}

/// Who comes late finds the land of the first lesson tilled to the last corner.
static bool isNothingLeftToDo(int lesson) {
    const City* place = lesson == 0 ? getCity(CityId("C18")) : nullptr;
    return place && place->NongYe >= City::MAX_PROPERTY;
}

LessonGuide::LessonGuide() {
    name = "LessonGuide";
    enabled = false; // all taps go to what it points at
    ring = &add<Container>();
    words = &add<Plate>("", "hint");
    OrderForm::carriedOut = [this](const std::string& window) { used.insert(window); };
    every(200, [this] { look(); });
}

void LessonGuide::onRemoved() { OrderForm::carriedOut = nullptr; }

void LessonGuide::notice() {
    Lessons& all = Lessons::current();
    for (const Window* window : Window::open())
        for (auto& lesson : lessons)
            if (!lesson.isOrder && window->name == lesson.window) used.insert(lesson.window);
    while (all.done < all.given && all.done < int(std::size(lessons)) &&
           (used.contains(lessons[all.done].window) || isNothingLeftToDo(all.done)))
        ++all.done;
}

/// What the player would tap for this step, if he can see and reach it now.
static const DisplayObject* reachable(const std::string& step) {
    Stage& stage = *Stage::current();
    const Driver eyes(stage);
    const DisplayObject* found = eyes.find(step);
    if (!found)
        if (auto* text = dynamic_cast<const TextField*>(eyes.findText(step)); text && text->text() == step)
            found = text;
    if (!found) return nullptr;
    for (auto* at = found; at; at = at->parent())
        if (auto* button = dynamic_cast<const Button*>(at)) {
            if (!button->isOn()) return nullptr;
            found = button;
            break;
        }
    return eyes.reach(*found) ? found : nullptr;
}

void LessonGuide::look() {
    if (!GlobalConstant::isTrainingMode) return remove();
    notice();
    bringToFront();
    const Lessons& all = Lessons::current();
    const Lesson& now = isAllLearnt() ? onwards : all.done < all.given ? lessons[all.done] : tenDays;
    std::vector<std::string> steps = split(now.way, ' ');
    std::string way;
    for (auto& step : steps) {
        const City* place = getCity(CityId(step));
        way += (way.empty() ? "" : " → ") + (place ? place->Name : step);
    }
    const bool free = Window::open().empty() && !GlobalConstant::myActionStatus;
    words->visible = free;
    words->text().setText(&now == &onwards ? "十课都已学会，可以去逐鹿天下了：" + way + " → 新的征途"
                          : &now == &tenDays ? way + "，或在地图上点右键、按 Esc：过十天，学下一课"
                                             : "第" + std::to_string(all.done + 1) + "课：" + way);
    const Stage& stage = *Stage::current();
    const double scale = stage.stageWidth() / canvasWidth;
    words->setSize(measure(*words, canvasWidth));
    words->setScale(scale);
    words->moveTo((stage.stageWidth() - words->size().x * scale) / 2, 130 * scale);

    // The last tap is the order's own "确认"; while it is off, the line above says what is still missing.
    const auto& open = Window::open();
    const bool asked = now.question && Driver(*Stage::current()).sees(now.question);
    if (now.question ? asked : std::ranges::any_of(open, [&](auto* one) { return one->name == now.window; }))
        steps.insert(steps.end(), {"txtAdvice", "mConfirm"});
    else if (!now.isOrder && !now.question) steps.push_back("row0"); // of the list that leads there
    // A march asks first which army goes, then where to.
    if (&now == &std::end(lessons)[-1] && !open.empty() && open.back()->name == "InfluenceArmyListWin")
        steps.push_back("row0");
    if (GlobalConstant::myArmyMoveStatus) steps = {"mNear", "mConfirm"};
    const DisplayObject* next = nullptr;
    const bool elsewhere = // he does something of his own
        now.question && !asked &&
        (GlobalConstant::myArmyMoveStatus || (!open.empty() && open.back()->name != now.window));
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
