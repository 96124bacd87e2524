#include "screens/city/PlaceAdvice.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/orders/Counsel.h"
#include "screens/army/InfluenceAddArmyWin.h"
#include "screens/army/InfluenceArmyPlanWin.h"
#include "screens/army/InfluenceArmySendSoldierWin.h"
#include "screens/research/CityAffairTechnologyListWin.h"
#include "screens/trade/CityAffairBusinessTeamWin.h"

/// First the army is raised.
static void raiseFor(CityId from, CityId to) {
    auto& form = openWindow<InfluenceAddArmyWin>(from);
    form.formed = [to](ArmyId army) { startMarch(army, to); };
    if (getCity(to)->isOfPlayer()) form.leaveRams();
}
void openRescue(const Rescue& help) {
    switch (help.who) {
    case Rescue::Ready: return startMarch(help.army, help.to);
    case Rescue::Raised: return raiseFor(help.from, help.to);
    case Rescue::Convoy: return sendSoldiers(help.from, help.to);
    }
}
static void openAttack(const Counsel& one) {
    one.who == Rescue::Ready ? sendAgainst(one.from, one.to) : raiseFor(one.from, one.to);
}
static void openPlan(const Counsel& one) { openWindow<InfluenceArmyPlanWin>(one.army); }
static void fillUp(const Counsel& one) {
    if (const Army* army = getArmy(one.army)) openWindow<InfluenceAddArmyWin>(*army).fillUp();
}

/// What its button says, and what it opens, filled in. `here` is the place whose panel shows it.
static PlaceAdvice withButton(const Counsel& counsel, const City& here) {
    auto opens = [&](const std::string& caption, void (*open)(const Counsel&)) -> PlaceAdvice {
        return {counsel.words, caption, [counsel, open] { open(counsel); }};
    };
    auto form = [&](const std::string& caption, const char* window) -> PlaceAdvice {
        return {counsel.words, caption, [window, at = counsel.from] { windows::open(window, at); }};
    };
    const bool isHere = counsel.from == here.CityID;
    const std::string from = getCity(counsel.from) ? getCity(counsel.from)->Name : "",
                      to = getCity(counsel.to) ? getCity(counsel.to)->Name : "";
    switch (counsel.matter) {
    case Matter::None: break;
    case Matter::Rescue:
        return opens(isHere ? "驰援" + to : "从" + from + "驰援", [](auto& one) {
            openRescue({one.from, one.to, one.who, one.army});
        });
    case Matter::Sally: return opens("出城迎敌", openPlan);
    case Matter::Attack: return opens("从" + from + "出兵", openAttack);
    case Matter::March:
        return counsel.army ? opens("派兵出战", openPlan) : form("派兵出战", "InfluenceArmyGoListWin");
    case Matter::Raise: return form("组建部队", "InfluenceAddArmyWin");
    case Matter::FillUp: return opens("整编部队", fillUp);
    case Matter::Quarter: return opens("移驻" + to, [](auto& one) { startMarch(one.army, one.to); });
    case Matter::Voyage: return form("船队出海", "TreasureVoyageWin");
    case Matter::Ally: return form("同盟联盟", "CityAffairBuildLeaugeWin");
    case Matter::Recruit: return form("招募兵员", "InfluenceArmyRecruitWin");
    case Matter::SendMen:
        return opens("从" + from + "调兵", [](auto& one) { sendSoldiers(one.from, one.to); });
    case Matter::Summon: return form(isHere ? "传召人才" : "传召到" + from, "CityHRCallHeroWin");
    case Matter::Transfer: return form("派遣人才", "CityHRMoveHeroWin");
    case Matter::Appoint: return form("任命太守", "CityHRLeaderWin");
    case Matter::SetPlan: return form("定下方针", "CityHRLeaderWin");
    case Matter::Employ: return form("录用人才", "CityHREmployWin");
    case Matter::Select: return form(isHere ? "选拔人才" : "在" + from + "选拔", "CityHRSelectWin");
    case Matter::Confer: return form("封官加爵", "CityHRConfermentWin");
    case Matter::BuyFood: return form(isHere ? "买入军粮" : "在" + from + "买粮", "CityAffairBuyFoodWin");
    case Matter::Discharge: return form("解甲归田", "InfluenceArmyDismissSoldierWin");
    case Matter::SetTaxes: return form("调整税率", "CityTaxModifyWin");
    case Matter::BuyGoods: return form("特产交易", "CityAffairSpecialityBusinessWin");
    case Matter::SendCaravan:
        return opens("组建商队", [](auto& one) { openWindow<CityAffairBusinessTeamWin>(one.from, one.to); });
    case Matter::VisitMarket: return form("前往" + from, "BusinessAffairWin");
    case Matter::Govern: return form("治理城市", "CityAffairManageWin");
    case Matter::Research:
        return opens("研发科技", [](auto& one) {
            openWindow<CityAffairTechnologyListWin>(one.from).setNextTechnology(); // the one that is named
        });
    case Matter::Search: return form("城内探索", "CityAffairExploreInsideWin");
    }
    return {counsel.words};
}

std::vector<PlaceAdvice> adviceFor(const City& city) {
    std::vector<PlaceAdvice> all;
    for (const Counsel& counsel : counselFor(city)) all.push_back(withButton(counsel, city));
    return all;
}
