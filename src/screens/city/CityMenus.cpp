#include "screens/city/CityMenus.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/GovernmentOrder.h"
#include "model/orders/TaxOrder.h"
#include <algorithm>

/// Opens a window with these arguments, unless something speaks against it.
template <class... Args>
static MenuEntry order(std::string text, std::string window, std::string refusal, Args... args) {
    MenuEntry entry = MenuEntry::window(std::move(text), std::move(window), args...);
    if (entry.refusal.empty()) entry.refusal = std::move(refusal);
    return entry;
}

static std::string unless(bool possible, const char* why) { return possible ? "" : why; }

static const char* const foreign = "此地不归我方管辖。";

std::vector<MenuEntry> governanceMenu(const City& city) {
    const CityId id = city.CityID;
    std::vector<MenuEntry> all{
        order("任命太守", "CityHRLeaderWin", "", id),
        order("调整税率", "CityTaxModifyWin", TaxOrder{id, city.Tax, {}}.refusal(), id)};
    int number = 0;
    for (auto& field : GovernmentOrder::fields())
        all.push_back(order(field.name, "CityAffairWorkWin",
                            unless(city.*field.work.value < City::MAX_PROPERTY, "已经做到极致。"), id,
                            number++));
    return all;
}

std::vector<MenuEntry> personnelMenu(const City& city) {
    const CityId id = city.CityID;
    const bool ours = city.isOfPlayer();
    const Influence* power = ours ? city.getInfluence() : nullptr;
    const std::string refusal = unless(ours, foreign);
    const std::string unhappy =
        !ours ? foreign
              : unless(!story().getHeroLowHonor(city.InfluenceID).empty(), "没有未行动而忠诚不足的官员。");
    return {order("本城人物", "CityHeroWin", "", id),
            order("任命军师", "CityHRCounsellorWin", refusal, id),
            order("选拔人才", "CityHRSelectWin",
                  ours ? unless(!power || power->isSelectGenius <= 0, "本季已经选拔过人才。") : refusal, id),
            order("录用人才", "CityHREmployWin", refusal, id),
            order("派遣人才", "CityHRMoveHeroWin", refusal, id),
            order("传召人才", "CityHRCallHeroWin", refusal, id),
            order("赏赐奖励", "CityHRRewardWin", unhappy, id),
            order("举办宴会", "CityHRPartyWin", unhappy, id),
            order("封官加爵", "CityHRConfermentWin", refusal, id),
            order("剥夺官爵", "CityHRRemoveConfermentWin", refusal, id),
            order("革职流放", "CityHRFireWin", refusal, id)};
}

std::vector<MenuEntry> militaryMenu(const City& city) {
    const CityId id = city.CityID;
    const bool ours = city.isOfPlayer();
    const std::string refusal = unless(ours, foreign);
    auto oursAnd = [&](bool possible, const char* why) { return ours ? unless(possible, why) : refusal; };
    return {
        order("管理部队", "InfluenceArmyListWin", refusal, id),
        order("管理军团", "InfluenceCorpsListWin", refusal, id),
        order("派兵出战", "InfluenceArmyGoListWin", refusal, id),
        order("招募兵员", "InfluenceArmyRecruitWin",
              oursAnd(city.isRecruitSoldier <= 0, "每回合只能招兵一次！"), id),
        order("输送兵力", ours ? "InfluenceArmySendSoldierWin" : "CitySendSoldierActionWin", "", id),
        order("假传指令", "InfluenceArmyFakeOrderWin", refusal, id),
        order("扰乱敌军", "InfluenceArmyDisturbWin", refusal, id),
        order("救援增兵", "InfluenceArmyRescueWin", refusal, id),
        order("激励军心", "InfluenceArmyEncourageWin", refusal, id),
        order("解甲归田", "InfluenceArmyDismissSoldierWin", refusal, id),
        order("处斩俘虏", "CityHRKillWin", oursAnd(!city.getCityPrisoner().empty(), "此地没有俘虏。"), id),
        order("弃城屠城", "CityRevokeWin",
              oursAnd(city.getCityArmyList().empty(),
                      "陛下，本城尚有部队驻扎，请先撤离所有部队后，再执行指令。"),
              id)};
}

std::vector<MenuEntry> tradeMenu(const City& city) {
    const CityId id = city.CityID;
    const InfluenceId power = city.InfluenceID;
    const Influence* owner = city.getInfluence();
    const std::string traded = unless(owner && !owner->isFoodBusiness, "每回合只能交易一次！");
    const bool great = owner && (owner->Famous > 500 || (owner->level() >= 1 && owner->level() <= 4));
    return {order("同盟联盟", "CityAffairBuildLeaugeWin", "", id, power),
            order("赠予交好", "CityAffairAddFriendlyWin", "", id, power),
            order("联姻和亲", "CityAffairLeagueMarriageWin", "", id, power),
            order("派遣使者", "CityAffairRemoveLeaugeWin", "", id, power),
            order("联合作战", "CityAffairBuildLeaugeFightWin", "", id, power),
            order("威胁劝降", "CityAffairInfluenceSurrenderWin", "", id, power),
            order("称臣纳贡", "CityAffairAttachedLeaugeWin", "", id, power),
            order("赐地封侯", "NewAttachedCityWin",
                  unless(great, "陛下，目前您的势力规模尚不足以执行赐地封侯。"), id),
            order("商队管理", "InfluenceBusinessArmyListWin", "", id),
            order("买入军粮", "CityAffairBuyFoodWin", traded, id),
            order("卖出军粮", "CityAffairSellFoodWin", traded, id),
            order("周边据点", "NearCityWin", "", id)};
}

std::vector<MenuEntry> explorationMenu(const City& city) {
    const CityId id = city.CityID;
    return {order("组派探索", "CityAffairExploreWin", "", id),
            order("城内探索", "CityAffairExploreInsideWin", "", id),
            order("研发科技", "CityAffairTechnologyListWin", "", id),
            order("能力修练", "CityAffairTrainingWin", "", id),
            {"祈福祭天", nullptr, "功能即将开放，敬请关注！"}};
}

std::vector<MenuEntry> buildingMenu(const City& city) {
    const CityId id = city.CityID;
    // What building costs beyond the walls, in goods of the whole power.
    auto supplied = [&] {
        const Influence* owner = city.getInfluence();
        auto goods = story().getCitySpecialityCountByName(city.InfluenceID, {"木材", "青砖", "粘土"});
        return owner && owner->Money >= 1000000 && goods["木材"] >= 100000 && goods["青砖"] >= 10000 &&
               goods["粘土"] >= 10000;
    };
    std::string founding;
    if (city.isMatchCityLook(PlaceKind::NoFlagCity)) founding = "此地不能分建新城。";
    else if (!(city.isLevel(7) || city.isLevel(8)) || city.People <= 500000 || city.JianZhu <= 500)
        founding =
            "陛下，如需建设城市，需本城等级为七级，人口多于五十万，建筑文明大于五百，并带队武将必有神农和神"
            "工。队伍出发后，本城治理值（除声誉）会降低三成。新城取址不能与其他据点过近。";
    else if (story().tCity.size() >= 2800) founding = "陛下，版图目前已经没有建造的区域了。";
    return {
        order("建造设施", "InfluenceNewBuildingWin", "", id),
        order("建造城市", "CityAffairBuildWin", founding, id),
        order("建造港口", "CityAffairBuildPortWin",
              unless(city.HangHai >= 800 && supplied(), "陛下，如需建设港口，需本城航海值大于等于800，金钱100"
                                                        "0000两，木材100000，青砖10000，粘土10000。"),
              id),
        order("建造关口", "CityAffairBuildPassWin",
              unless(supplied(), "陛下，如需建设关口，金钱需1000000两，木材100000，青砖10000，粘土10000。"),
              id),
        order("组织移民", "CityImmigrantWin", "", id)};
}

std::vector<MenuEntry> palaceMenu(const City& city) {
    const CityId id = city.CityID;
    const Influence* power = city.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    const std::string acted = unless(!ruler || ruler->isAction <= 0, "陛下本回合已经行动过了。");
    const std::string courting = acted.empty() && ruler && ruler->Sex == "女" ? "女主不纳妃妾。" : acted;
    auto isOneOf = [&](std::initializer_list<const char*> cultures) {
        return power && std::any_of(cultures.begin(), cultures.end(),
                                    [&](const char* one) { return power->CultureID == one; });
    };
    std::string meeting = acted;
    if (meeting.empty() &&
        !(ruler && ruler->Sex == "男" && isOneOf({"C1", "C6", "C8"}) && story().isFstRoundOfMonth()))
        meeting = "朝会在每月上旬举行。";
    std::string audience = "天子不在本城。";
    if (power && power->StyleID != "S1" && isOneOf({"C1"}))
        for (const Hero* king : story().getPastKing(CultureId("C1")))
            if (king->Position == id)
                audience = unless(story().getCityHeroNoAction(city.InfluenceID, id).size() >= 12,
                                  "本城未行动人员不足12人，不能进行觐见天子。");
    const std::string inArmy = unless(!ruler || story().getArmyJob(ruler->HeroID).empty(),
                                      "陛下仍在部队中任职，不能进行退位让贤的操作。");
    return {order("娶妻纳妾", "InfluenceLeaderMarryWin", courting, id),
            order("传唤妃子", "InfluenceLeaderCallWifeWin", courting, id),
            order("拜访会友", "InfluenceLeaderVisitWin", acted, id),
            order("觐见天子", "InfluenceVisitKingWin", audience, id),
            order("朝堂议政", "InfluenceMeetingSelectWin", meeting, id),
            order("结缘赐婚", "InfluenceHeroMarryWin", acted, id),
            {"教导子女", nullptr, "尚未开放"},
            order("子女出仕", "InfluenceLeaderTeacherWin", acted, id),
            order("大赦天下", "InfluenceAmnestyWin", acted),
            order("退位让贤", "InfluenceLeaderRetireWin", inArmy, id)};
}
