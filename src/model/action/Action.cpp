#include "model/action/Action.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"

bool Action::addAction() {
    ActionID = story().addAction(*this)->ActionID;
    return true;
}
void Action::deleteAction() { story().deleteAction(ActionID); }
