#include "model/action/Action.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesEvents.h"
#include "model/action/Timed.h"

bool Action::addAction() {
    if (!GlobalConstant::dataStoryInfo) return false;
    Action* filed = story().addAction(*this);
    if (filed) ActionID = filed->ActionID;
    return filed;
}
void Action::saveAction() { story().changed(*this); }
void Action::deleteAction() { story().deleteAction(ActionID); }

bool isOfPlayer(const Action& action) {
    return !action.InfluenceID || GlobalConstant::isPlayer(action.InfluenceID);
}
void Action::doAction() {
    if (auto* kind = actionKind(Style)) kind->day(*this);
}
std::string Action::getActionStyle() const {
    auto* row = story().getActionStyle(Style);
    return row ? row->Style : "";
}

bool Action::countDown() {
    if (Days > 0) --Days;
    return Days <= 0;
}
double Action::getRandom() { return 0.5 + 0.25 * cut(randomReal() * 5); }
