#include "map/view/RescourceTool.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/DateTimeTool.h"
#include "kit/Menu.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

using namespace stage;

/// Cut to a tenth: whoever has spent fifteen of 200,000 reads 19.9, not 19.
static std::string tenths(int value) {
    const int rest = value % 10;
    return std::to_string(value / 10) + (rest ? "." + std::to_string(rest) : "");
}
ShortFigure shortFigure(int value) {
    if (value >= 1000000000) return {tenths(value / 10000000), "亿"};
    if (value >= 100000) return {tenths(value / 1000), "万"};
    return {std::to_string(value), ""};
}

static const char* const chooseFirst = "请先选定目的地";

RescourceTool::RescourceTool() {
    bar = &buildLayout(*this, "RescourceTool");
    dateTool = &part<Container>(*bar, "mDateTimeTool").add<DateTimeTool>();
    if (auto* ground = dynamic_cast<Box*>(dateTool->children().front().get()))
        ground->setSkin(""); // the bar is its ground
    auto opens = [this](const char* name, const char* window) {
        auto& place = part<Box>(*bar, name);
        place.buttonMode = windows::exists(window);
        place.onClick([window] {
            if (Button::clickSound) Button::clickSound();
            if (GlobalConstant::myArmyMoveStatus) showAlert(chooseFirst + std::string("。"));
            else if (!GlobalConstant::myActionStatus) windows::openOverview(window);
        });
    };
    opens("mMoneyInfo", "InfluenceMoneyInfomationWin");
    opens("mFoodInfo", "InfluenceFoodInfomationWin");
    opens("mCityInfo", "InfluenceCityWin");
    part(*bar, "mBooks").onClick([this] {
        if (!GlobalConstant::myActionStatus) openBooks();
    });
    part(*bar, "mPosition").onClick([] {
        if (GlobalConstant::myActionStatus) return;
        if (!getInfluence(GlobalConstant::InfluenceID)) return showAlert("请选择你所属的势力。");
        windows::open("GetPositionWin");
    });
    part(*bar, "mBeAttackedInfoLogo").onClick([] {
        if (!GlobalConstant::myActionStatus) windows::open("BeAttackedInformationWin");
    });
    updateRecourceTool();
}

static const windows::Captions publicBooks = "待办事务 在途人员 势力物产 宝物名录 徭役工程 历史事件",
                               ownBooks = "货币 商路 功业"; // whoever only watches has none
void RescourceTool::openBooks() {
    std::vector<MenuEntry> books;
    for (auto& caption : publicBooks) books.push_back(MenuEntry::offered(caption));
    for (auto& caption : ownBooks) {
        books.push_back(MenuEntry::offered(caption));
        if (!getInfluence(GlobalConstant::InfluenceID))
            books.back() = {caption, [] { showAlert("请选择你所属的势力。"); }};
    }
    openMenu(part(*bar, "mBooks"), books);
}

RescourceTool::Figures RescourceTool::now() {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power) return {};
    return {power->InfluenceID,
            power->Money,
            power->Food,
            power->Famous,
            power->getCityCount(PlaceKind::AnyCity),
            power->getAllCityCount()};
}

void RescourceTool::setOpen(bool open) {
    for (const char* figure : {"mMoneyInfo", "mFoodInfo", "mCityInfo"})
        part(*bar, figure).alpha = open ? 1 : 0.5;
    for (const char* button : {"mBeAttackedInfoLogo", "mBooks"})
        part<Button>(*bar, button).setOn(open, chooseFirst);
}

void RescourceTool::beginRound() { before = now(); }

void RescourceTool::updateRecourceTool() {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    part(*bar, "mFigures").visible = power;
    const World* world = GlobalConstant::world;
    part<Button>(*bar, "mBeAttackedInfoLogo")
        .setBadge(world && !world->arrBeAttackedInfo.empty() ? std::to_string(world->arrBeAttackedInfo.size())
                                                             : "");
    if (!power) return;
    part(*bar, "mFoodNotice").visible = power->isFoodShort;
    Figures latest = now();
    if (known && latest == shown) return;
    shown = latest, known = true;
    // What he gives away for a treaty is no surplus any more.
    part(*bar, "mFoodNotice2Full").visible = power->surplusFood() > 0;
    // He is told before taxes are lost, not when they are.
    part(*bar, "mMoneyFull").visible = power->Money + power->getInfluenceAddMoney() >= Influence::MAX_MONEY;
    auto write = [&](const char* field, const std::string& text) {
        part<TextField>(*bar, field).setText(text);
    };
    auto change = [&](const char* field, int difference) {
        auto& text = part<TextField>(*bar, field);
        text.visible = before.power == shown.power && difference != 0;
        text.setText((difference > 0 ? "+" : "-") + doNumber(std::abs(double(difference))));
        text.applyFormat({.color = difference > 0 ? 0x9fd0b8u : 0xf0a08cu});
    };
    ShortFigure money = shortFigure(shown.money), food = shortFigure(shown.food);
    write("txtMoney", money.number), write("txtMoneyUint", money.unit + "两");
    write("txtFood", food.number), write("txtFoodUnit", food.unit + "石");
    write("txtFame", std::to_string(shown.fame));
    write("txtCity", std::to_string(shown.cities));
    change("txtMoneyChange", shown.money - before.money), change("txtFoodChange", shown.food - before.food);
    change("txtFameChange", shown.fame - before.fame), change("txtCityChange", shown.cities - before.cities);
}
