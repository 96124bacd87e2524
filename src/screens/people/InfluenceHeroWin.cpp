#include "screens/people/InfluenceHeroWin.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "model/orders/Whereabouts.h"
#include "model/court/Supervision.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/LookAtMap.h"
#include "kit/OrderForm.h"
#include "kit/Portrait.h"
#include "map/view/GameMap.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/people/HeroPages.h"
#include <nlohmann/json.hpp>

using namespace stage;

template <> const bool entered<InfluenceHeroWin> = enterWindow<InfluenceHeroWin, std::vector<HeroId>, int>();

InfluenceHeroWin::InfluenceHeroWin(std::vector<HeroId> people, int place)
    : Window("InfluenceHeroWin"), list(std::move(people)), index(place) {
    onClick("mPrevious", [this] { leaf(-1); });
    onClick("mNext", [this] { leaf(1); });
    onClick("mGotoPosition", [this] { locate(); });
    onClick("mGetPosition", [this] {
        if (Hero* person = hero()) person->setGetPosition(!person->isGetPosition());
        refresh();
    });
    onClick("mProperty", [this] { supervise(); });
    onClick("mRelation", [this] { windows::open("InfluenceHeroRelationWin", list[index]); });
    setOn("mPrevious", list.size() > 1), setOn("mNext", list.size() > 1);
    allow("mRelation", windows::exists("InfluenceHeroRelationWin") ? "" : "尚未开放");
}

Hero* InfluenceHeroWin::hero() const {
    return index >= 0 && index < int(list.size()) ? getHero(list[index]) : nullptr;
}

void InfluenceHeroWin::refresh() {
    const Hero* person = hero();
    if (!person) return close();
    const Influence* power = person->getInfluence();
    setText("mPanel", person->getFullName());
    part<Panel>("mPanel").setSeal(power ? power->FlagName : "");
    part<Portrait>("mIcon").show(person);
    std::string post = person->getMeetingOfficalName();
    if (post.empty() || person->isInfluenceLeader())
        post = person->getIdentity() + (post.empty() ? "" : " · " + post);
    if (story().isHeroTitle(person->Name3)) post += " · " + person->Name3;
    setText("txtPost", post);
    setText("txtShort", person->getHeroShortIntroduction());
    // What changes his abilities for a while
    setText("txtStatus", "状态：" + person->getStatus());
    setShown("txtStatus",
             person->HealthyID != health::Dead && person->StatusID && person->StatusID != condition::Well);
    const std::string gone = person->HealthyID == health::Dead ? "此人已故。" : "";
    for (const char* button : {"mGotoPosition", "mGetPosition", "mProperty"}) allow(button, gone);
    part<Button>("mGetPosition").setChosen(person->isGetPosition());
    showHeroData(*this, *person);
    showHeroSkills(*this, *person);
    showHeroLife(*this, *person);
    showHeroClan(*this, *person);
    showHeroFamily(*this, *person);
}

void InfluenceHeroWin::resetHeroImage(HeroId person, const std::string& description) {
    Hero* member = std::find(list.begin(), list.end(), person) == list.end() ? nullptr : getHero(person);
    if (!member) return;
    member->ThumbPath = description;
    member->dealData();
    part<Portrait>("mIcon").show(member);
}

/// Skips those who are gone since the list was made.
void InfluenceHeroWin::leaf(int step) {
    int count = int(list.size());
    for (int tries = 1; tries < count; ++tries) {
        index = (index + step + count) % count;
        if (hero()) break;
    }
    part<Tabs>("mTabs").choose(0);
    refresh();
}

// Where is he?

/// An order that is being filled in, or a choice for one.
static bool isHalfDone(Window* window) {
    return dynamic_cast<OrderForm*>(window) || dynamic_cast<ChooseWin*>(window);
}

/// The map shows him, and all windows close, or step aside where one of them holds what the player has chosen
/// so far. One that must be answered can't.
void InfluenceHeroWin::locate() {
    const Hero* person = hero();
    if (!person) return;
    for (Window* window : Window::open())
        if (window->mustBeAnswered()) return showAlert("陛下，请先处理眼前的事务。");
    Whereabouts place = whereIs(*person);
    if (!place.known) return showAlert("武将信息有误，定位失败。可使用“传召人才”功能将其召回。");
    if (GameMap* map = GlobalConstant::myGameMap) {
        if (place.city) map->centerOn(place.city);
        else if (place.army) map->centerOn(place.army);
    }
    const bool comeBack = GlobalConstant::myGameMap && std::ranges::any_of(Window::open(), isHalfDone);
    if (comeBack) lookAtMap();
    if (!place.news.empty()) showAlert(place.news);
    if (comeBack) return;
    std::vector<Ref<Window>> all;
    for (Window* window : Window::open())
        if (window->parent() == Window::layer()) all.push_back(*window);
    for (auto& window : all)
        if (window) window->close();
}

void InfluenceHeroWin::supervise() {
    const Hero* person = hero();
    if (!person) return;
    if (!person->getPosition()) return showAlert("此人不在受监察的城市内。");
    if (running<Supervision>(person->Position).empty()) return showAlert("此人所在城市暂没监察任务。");
    windows::open("InfluenceHeroPropertyWin", person->HeroID);
}
