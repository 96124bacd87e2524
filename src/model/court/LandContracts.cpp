#include "model/court/LandContracts.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Lease.h"
#include "model/court/Meeting.h"
#include "model/court/Tillage.h"
#include "model/influence/Influence.h"

std::vector<LandContract> LandContract::running() {
    std::vector<LandContract> all;
    if (!courtPower()) return all;
    for (const Action* action : ::running<Lease>(courtPower()->InfluenceID)) {
        const Lease lease = contentOf<Lease>(*action);
        LandContract contract{action->ActionID, "出租", "全势力"};
        for (const Lease::Due& due : lease.due(action->Days))
            contract.land += due.land, contract.money += due.money;
        contract.compensation = lease.compensation(action->Days), contract.days = action->Days;
        all.push_back(contract);
    }
    for (const Action* action : ::running<Tillage>()) {
        const Tillage tillage = contentOf<Tillage>(*action);
        const City* city = getCity(tillage.place);
        if (!city || !story().isOneHouse(city->InfluenceID, courtPower()->InfluenceID)) continue;
        all.push_back({action->ActionID, "雇耕", city->Name, double(tillage.land), -3 * tillage.wages(),
                       double(tillage.food), 0, action->Days});
    }
    return all;
}

std::string LandContract::refusal() const {
    if (!courtPower() || !getAction(id)) return "此约已经终止。";
    return courtPower()->Food < compensation ? "陛下，粮食不足以赔偿，不能撤销任务。" : "";
}
Outcome LandContract::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Action& action = *getAction(id);
    if (action.Style == styleOf<Lease>()) {
        courtPower()->setFood(-compensation);
        contentOf<Lease>(action).giveBack();
    } else contentOf<Tillage>(action).giveBack();
    action.deleteAction();
    return compensation > 0
               ? done("陛下，已撤销约定，并按照约定赔偿了粮食" + std::to_string(cut(compensation)) + "石。")
               : done("陛下，已成功撤销任务。");
}
