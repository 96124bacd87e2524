#include "model/court/Agenda.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/court/Capital.h"
#include "model/court/Favour.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Forging.h"
#include "model/court/Lease.h"
#include "model/court/Subsidies.h"
#include "model/court/Meeting.h"
#include "model/court/Overseers.h"
#include "model/court/Resettlement.h"
#include "model/influence/Influence.h"
#include <algorithm>

static std::string noLandToSell(const Meeting& meeting) {
    const Influence* power = meeting.getPower();
    const PowerEventId system = power ? power->getFarmlandSystem() : PowerEventId();
    return system == farmland::WellField || system == farmland::Household
               ? "井田制与户田制之下，官田不得出售。"
               : "";
}
static std::string poorBuyers(const Meeting& meeting) {
    const Influence* power = meeting.getPower();
    return power && power->FoodPrice > 5 ? "" : "目前粮价低于6，百姓穷苦，没有余钱购买田地。";
}
static std::string leaseRuns(const Meeting& meeting) {
    return running<Lease>(meeting.power).empty()
               ? ""
               : "陛下，当前已有官田出租政策正在实施，如需更改，请先撤销当前出租政策。";
}
static bool isEmperor(const Meeting& meeting) {
    return meeting.getPower() && meeting.getPower()->StyleID == rank::Emperor;
}
static bool isHanEmperor(const Meeting& meeting) {
    return isEmperor(meeting) && meeting.getPower()->CultureID == culture::Han;
}
static std::string noConsorts(const Meeting& meeting) {
    return isHanEmperor(meeting) ? "" : "陛下，势力需要称帝且为汉族才能执行册封。";
}
static std::string noPrinces(const Meeting& meeting) {
    return isHanEmperor(meeting) ? "" : "陛下，势力需要称帝且为汉族才能执行敕封。";
}
static std::string noThrone(const Meeting& meeting) {
    return isEmperor(meeting) ? "" : "陛下，势力等级不足以执行封后立储。";
}
static std::string notJanuary(const Meeting&) {
    return story().nGameMonth == 0 ? "" : "官田雇耕只在每年一月举行。";
}

std::span<const AgendaItem> agenda() {
    using enum Ministry;
    static const AgendaItem items[] = {
        {1, Throne, "卿家启奏", "", false},
        {13, Officials, "军功论赏", "InfluenceHeroTitleWin", false},
        {23, Officials, "地方监察", "InfluenceOfficalSuperviseWin"},
        {31, Officials, "关港税赋", "InfluenceSetPortAndPassTaxWin", true, LevyOrder::refusalAt},
        {32, Officials, "官营监督", "InfluenceResourceSuperviseWin", true, OverseerOrder::refusalAt},
        {42, Officials, "封疆大臣", "InfluenceArea2HeroWin"},
        {24, Officials, "官吏目录", "InfluenceHeroCatalogueWin", false},
        {2, Works, "加强生产", "InfluenceMeetingOption2Win"},
        {6, Works, "改进商品", "InfluenceMeetingOption6Win"},
        {3, Works, "组织垦荒", "InfluenceMeetingOption3Win"},
        {8, Works, "物资调配", "InfluenceMeetingOption8Win"},
        {15, Works, "治理蝗灾", "InfluenceRecoverCityEvent_E7"},
        {0, Works, "治理水患", ""},
        {25, Works, "锻造兵器", "SetupSpecialArmyWin", true, ForgingOrder::refusalAt},
        {39, Works, "集中生产", "Encourage2SpecialityProduceWin"},
        {4, Revenue, "清点民户", "InfluenceMeetingOption4Win"},
        {16, Revenue, "抗击瘟疫", "InfluenceRecoverCityEvent_E9"},
        {33, Revenue, "官窖移民", "InfluenceResourceImmigrateWin", true, ResettlementOrder::refusalAt},
        {34, Revenue, "官库拨款", "InfluenceStimulateBuildingWin", true, SubsidyOrder::refusalAt},
        {12, Revenue, "募集钱粮", "InfluenceLoanWin"},
        {36, Revenue, "物资采购", "InfluencePurchaseResourceWin"},
        {5, Rites, "教导子弟", "InfluenceMeetingOption5Win"},
        {7, Rites, "育民兴教", "InfluenceMeetingOption7Win"},
        {26, Rites, "册封妃嫔", "InfluenceConferment2WifeWin", false, noConsorts},
        {27, Rites, "敕封皇族", "InfluenceConferment2SonWin", false, noPrinces},
        {40, Rites, "施恩故土", "SetCity2InfluenceCultureWin", false, FavourOrder::refusalAt<40>},
        {41, Rites, "怀柔远夷", "SetCity2InfluenceCulture2Win", false, FavourOrder::refusalAt<41>},
        {9, War, "刺探敌情", "InfluenceMeetingOption9Win"},
        {10, War, "训练部队", "InfluenceMeetingOption10Win"},
        {28, War, "盗墓摸金", "InfluenceRobTombWin"},
        {14, War, "镇压暴乱", "InfluenceRecoverCityEvent_E10"},
        {35, War, "掠夺资源", "InfluenceRobResourceWin", true, PlunderOrder::refusalAt},
        {0, War, "远征外族", ""},
        {37, Justice, "处斩官员", "InfluenceSuperviseKillWin", false},
        {38, Justice, "查没家产", "InfluenceConfiscatedPropertyWin"},
        {17, Land, "颁布制度", "InfluenceFarmLandSystemWin", false},
        {18, Land, "官田出售", "InfluenceOfficalField2SellWin", true, poorBuyers, noLandToSell},
        {19, Land, "官田出租", "InfluenceOfficalField2HireWin", true, leaseRuns},
        {20, Land, "官田雇耕", "InfluenceOfficalField2EmployWin", true, nullptr, notJanuary},
        {21, Land, "强征私田", "InfluencePrivateField2RobWin"},
        {22, Land, "实施细则", "InfluenceFarmLandSystemDetailWin", false},
        {29, Throne, "封后立储", "InfluenceGetQueenAndPrinceWin", false, noThrone},
        {30, Throne, "兴建国都", "InfluenceSetupCapitalWin", true, CapitalOrder::refusalAt},
        {11, Throne, "朝会结束", "", false}};
    return items;
}
const AgendaItem& agendaItem(int number) { return *std::ranges::find(agenda(), number, &AgendaItem::number); }

std::string refusalOf(const AgendaItem& item, const Meeting& meeting) {
    if (!item.number) return "此功能尚未开放。";
    if (item.needsOfficial && meeting.free().empty()) return "陛下，堂下各人已有任务。";
    return item.refusal ? item.refusal(meeting) : "";
}
