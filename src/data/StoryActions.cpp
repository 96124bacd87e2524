#include "data/Lists.h"

Actions StoryInfo::getActionList() const { return all(tRoundAction); }
Actions StoryInfo::getActionByStyle(ActionStyleId kind) const {
    return lists->actions.under(Lists::actionStyle, kind.key());
}
Actions StoryInfo::getActionByObject(const std::string& object, ActionStyleId kind) const {
    return which(lists->actions.under(Lists::actionObject, keyOfId(object)),
                 [&](Action& a) { return a.Style == kind && a.ObjectID == object; });
}
Actions StoryInfo::getActionAbout(const std::string& id) const {
    Actions result = which(lists->actions.under(Lists::actionObject, keyOfId(id)),
                           [&](Action& a) { return a.ObjectID == id; });
    for (Action* action : lists->actions.under(Lists::actionTarget, keyOf(id)))
        if (action->Target == id && action->ObjectID != id) result.push_back(action);
    return result;
}
