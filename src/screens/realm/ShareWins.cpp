/*
 * Lays out a power's deeds, a single event or a map on a card and saves that card as a PNG. The
 * base constructor fills in what the cards share and hides the optional parts; a subclass then
 * shows and fills its own, so one that finds no data and returns early leaves a card with the
 * common parts alone. The chooser at the end leads to the deeds directly, and to the other two by
 * way of the map and the event list.
 */
#include "screens/realm/ShareWins.h"
#include "core/PictureFolder.h"
#include "core/Screen.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "model/influence/Influence.h"
#include "model/influence/Achievements.h"
#include "screens/realm/InfluenceMapWin.h"
#include "screens/realm/Lead.h"
#include "stage/Picture.h"

using namespace stage;

/// "功业": what is to be shown?
class ShareGameChosenWin : public Window {
  public:
    ShareGameChosenWin();
};

template <>
const bool entered<ShareAchievement2InfluenceWin> = enterWindow<ShareAchievement2InfluenceWin, InfluenceId>();
// The player's power is read inside the lambda, so it is the one at the time of opening and not
// the one at program start, when the window is registered.
template <>
const bool entered<ShareAchievement2InfluenceEventWin> =
    enterWindow<ShareAchievement2InfluenceEventWin, InfluenceId, PowerEventId>({}, [] {
        return &openWindow<ShareAchievement2InfluenceEventWin>(GlobalConstant::InfluenceID,
                                                               PowerEventId("E1"));
    });
template <>
const bool entered<ShareAchievement2InfluenceMapWin> =
    enterWindow<ShareAchievement2InfluenceMapWin, InfluenceId, ImagePtr>({}, [] {
        return &openWindow<ShareAchievement2InfluenceMapWin>(
            GlobalConstant::InfluenceID, std::make_shared<const Image>(1600, 900, 0xff9db7b8));
    });
template <> const bool entered<ShareGameChosenWin> = enterWindow<ShareGameChosenWin>({"功业"});

ShareWin::ShareWin(InfluenceId id) : Window("ShareWin") {
    // An unknown power only skips seal and name; the date is still set and the card can still be
    // saved.
    if (const Influence* power = getInfluence(id)) {
        setText("mSeal", power->FlagName);
        setText("txtName", power->InfluenceName + " · " + power->getInfluenceStyle());
    }
    setText("txtDate", "公元" + getYearAndMonth2String(story().nGameRounds));
    for (const char* name : {"mPicture", "txtTitle", "txtContent", "mFigures", "mDeeds"})
        setShown(name, false);
    onClick("mSave", [this] { save(); });
}

// Adds to the box without clearing it, so a second call on the same window would list the deeds
// after the earlier ones.
void ShareWin::showDeeds(const std::vector<std::string>& deeds) {
    setShown("mDeeds", !deeds.empty());
    for (auto& deed : deeds) part<Box>("mDeeds").add<Plate>(deed, "card");
}

void ShareWin::save() {
    auto& card = part<Box>("mCard");
    const ImagePtr picture = getZoomDraw(card, int(card.size().x), int(card.size().y));
    const std::string file = newPicture("功业");
    // Tested from left to right, so savePng() runs only with both a picture and a file name. A
    // failure of any of the three ends in the same message.
    if (!picture || file.empty() || !picture->savePng(file))
        return showAlert("图片没有存成，请检查磁盘是否已满。");
    showAlert("已存为图片：" + file);
}

ShareAchievement2InfluenceWin::ShareAchievement2InfluenceWin(InfluenceId id) : ShareWin(id) {
    const Influence* power = getInfluence(id);
    if (!power) return;
    setShown("mFigures", true);
    showFigures(part<Box>("mFigures"),
                {{"据点", std::to_string(power->getAllCityCount())},
                 {"人口", doNumber(power->getPeopleCount())},
                 {"兵力", doNumber(power->getArmyCount())},
                 {"官员", std::to_string(power->getOffical().size())},
                 {"声望", std::to_string(power->Famous)},
                 {"库金", power->getMoney()}},
                3);
    std::vector<std::string> deeds;
    for (auto* event : story().getInfluenceEvent())
        if (!event->AchievementName.empty() && isAchieved(*power, event->ID))
            deeds.push_back(event->AchievementName);
    showDeeds(deeds);
    // Either the deeds or this line can be seen: showDeeds() hides its box when the list is empty.
    setShown("txtContent", deeds.empty());
    setText("txtContent", "大业方兴，功名待后人书写。");
}

ShareAchievement2InfluenceEventWin::ShareAchievement2InfluenceEventWin(InfluenceId id, PowerEventId event)
    : ShareWin(id) {
    const PowerEventRow* row = story().getInfluenceEventByID(event);
    if (!row) return;
    setShown("txtTitle", true), setShown("txtContent", true);
    setText("txtTitle", row->AchievementName.empty() ? row->Event : row->AchievementName);
    setText("txtContent", row->Content);
}

ShareAchievement2InfluenceMapWin::ShareAchievement2InfluenceMapWin(InfluenceId id, ImagePtr map)
    : ShareWin(id) {
    if (!map) return;
    auto& picture = part<Placed<Picture>>("mPicture");
    picture.visible = true;
    const double width = 1000;
    // Keeps the proportions at a width of 1000: a map of 1600 by 900 becomes 1000 by 562.5. The
    // map is measured before setImage() below, because it is moved away there.
    picture.size = {width, width * map->height() / map->width()};
    picture.fixedWidth = picture.size.x, picture.fixedHeight = picture.size.y;
    picture.setImage(std::move(map));
}

ShareGameChosenWin::ShareGameChosenWin() : Window("ShareGameChosenWin") {
    closeOnBackdrop();
    // Only a ruler has anything to show.
    auto choose = [this](const char* button, const char* otherwise, std::function<void()> open) {
        onClick(button, [this, otherwise, open = std::move(open)] {
            // Looked up at the click and before closing, so a player without a power gets the
            // message and the chooser stays open.
            if (!getInfluence(GlobalConstant::InfluenceID)) return showAlert(otherwise);
            // A copy on the stack, because close() may destroy this handler together with the
            // function it holds, and next() is called after that.
            auto next = open;
            close();
            next();
        });
    };
    choose("mChosen1", "请选择你所属的势力。",
           [] { openWindow<ShareAchievement2InfluenceWin>(GlobalConstant::InfluenceID); });
    choose("mChosen2", "请选择所属势力。", [] { openWindow<InfluenceMapWin>().share(); });
    choose("mChosen3", "请选择所属势力。", [] { windows::open("AllEventListWin"); });
}
