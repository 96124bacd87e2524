#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/Powers.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "kit/Menu.h"
#include "kit/News.h"
#include "kit/Pickers.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/court/InfluenceMeetingOption1Win.h"
#include "stage/Movie.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include <SDL2/SDL_keycode.h>
#include <algorithm>

using namespace stage;

/// The hall where the ruler holds court: who sits there, and the offices to which he gives his orders. Only
/// "朝会结束" ends the meeting.
class InfluenceMeetingWin : public Window {
  public:
    InfluenceMeetingWin();
    void refresh() override;
    bool mustBeAnswered() const override { return true; }
    bool press(int key, bool held) override;

  private:
    static constexpr int SEATS = 36;
    std::vector<std::pair<HeroId, Ref<Container>>> seats;
    void furnish(const Meeting& court);
    Container& stand(std::unique_ptr<Movie> figure, double x, double foot, double size);
    void seat(const Hero& hero, int number, int count);
    void openMinistry(DisplayObject& button, Ministry ministry);
    void choose(const AgendaItem& item);
    void hear();
};
template <> const bool entered<InfluenceMeetingWin> = enterWindow<InfluenceMeetingWin>();

/// What stands on the buttons, with the title that the ministers of a power of that rank bear.
static const std::pair<Ministry, const char*> ministries[] = {
    {Ministry::Officials, "吏部"}, {Ministry::Works, "工部"}, {Ministry::Revenue, "户部"},
    {Ministry::Rites, "礼部"},     {Ministry::War, "兵部"},   {Ministry::Justice, "刑部"}};
static std::string ministerOf(const Influence& power) {
    static const char* titles[] = {"尚书", "侍郎", "大夫", "主事", "议郎", "郎中",
                                   "长史", "主簿", "主记", "议曹", "书佐", "侍从"};
    const int level = power.level();
    return level >= 1 && level <= 12 ? titles[level - 1] : "";
}

InfluenceMeetingWin::InfluenceMeetingWin() : Window("InfluenceMeetingWin") {
    const Meeting* court = Meeting::held();
    if (!court || !court->getPower() || !court->getPlace()) return;
    furnish(*court);
    int number = 2;
    auto menu = [this](const std::string& name, Ministry ministry) {
        onClick(name, [this, name, ministry] { openMinistry(part(name), ministry); });
    };
    for (auto [ministry, name] : ministries) {
        const std::string button = "mMeeting" + std::to_string(number++);
        setText(button, name + ministerOf(*court->getPower()));
        menu(button, ministry);
    }
    menu("mMeeting8", Ministry::Land);
    onClick("mMeeting1", [this] { hear(); });
    for (auto [button, item] : {std::pair{"mMeeting9", 29}, {"mMeeting10", 30}})
        onClick(button, [this, item] { choose(agendaItem(item)); });
    onClick("mMeeting11", [this] { close(); });
    onClosed(Meeting::end);
}

/// Enter confirms the orders given here; pressed once too often, it doesn't end the meeting.
bool InfluenceMeetingWin::press(int key, bool held) {
    if (key != SDLK_RETURN && key != SDLK_KP_ENTER) return Window::press(key, held);
    if (held) return true;
    showConfirm("陛下，朝会就此结束？", whileOpen([this] { close(); }));
    findWindow<ConfirmWin>()->rest();
    return true;
}

void InfluenceMeetingWin::refresh() {
    const Meeting* court = Meeting::held();
    if (!court) return close();
    const auto present = court->present(), free = court->free();
    for (auto& [hero, seat] : seats) {
        if (!seat) continue;
        seat->visible = std::ranges::count(present, getHero(hero));
        seat->alpha = std::ranges::count(free, getHero(hero)) ? 1 : 0.6;
    }
    const int standing =
        int(present.size() - std::size_t(std::ranges::count(present, court->ruler()))) - SEATS;
    setText("txtAdvice", "尚可差遣" + std::to_string(free.size()) + "人" +
                             (standing > 0 ? "，另有" + std::to_string(standing) + "人侍立殿外。" : "。"));
    for (auto [button, item] : {std::pair{"mMeeting9", 29}, {"mMeeting10", 30}})
        setOn(button, windows::exists(agendaItem(item).window), "尚未开放");
}

/// The hall by the size of the place, and the ruler by the rank of his power.
void InfluenceMeetingWin::furnish(const Meeting& court) {
    const Influence& power = *court.getPower();
    const int level = court.getPlace()->getValue2Level();
    const int hall = level == 7 && power.StyleID == rank::Emperor ? 8 : std::max(1, level);
    part<Panel>("mPanel").setTitle(court.getPlace()->Name + " · 朝会");
    part<Picture>("mGround").load("asset/court/" + std::to_string(hall) + ".jpg");
    Box& room = part<Box>("mHall");
    room.clip = Rect{0, 0, room.fixedWidth, room.fixedHeight};
    if (auto throne = loadMovie("asset/court/boss.movie")) {
        if (!throne->gotoAndStop(power.StyleID.text())) throne->gotoAndStop(throne->frameCount());
        stand(std::move(throne), room.fixedWidth / 2, 226, 220);
    }
    auto guests = court.present();
    std::erase(guests, court.ruler()); // he has the throne
    const int count = std::min(int(guests.size()), SEATS);
    for (int i = 0; i < count; ++i) seat(*guests[std::size_t(i)], i, count);
}

/// A figure of that size whose feet are at this point of the hall.
Container& InfluenceMeetingWin::stand(std::unique_ptr<Movie> figure, double x, double foot, double size) {
    auto& place = part<Box>("mHall").add<Placed<Container>>();
    place.byHand = true;
    place.moveTo(x - size / 2, foot - size);
    figure->setScale(size / 300); // as it is drawn
    place.adopt(std::move(figure));
    return place;
}

/// Two wings in rows, the first nearest to the throne; a small court sits closer to the player.
void InfluenceMeetingWin::seat(const Hero& hero, int number, int count) {
    const bool small = count <= 16;
    const int wing = small ? 4 : 6, row = number / (2 * wing), column = number % (2 * wing) / 2;
    const double pitch = small ? 180 : 120, size = small ? 220 : 150, depth = small ? 210 : 144;
    const double away = 110 + row * 14 + (column + 0.5) * pitch, foot = (small ? 340 : 294) + row * depth;
    auto figure = loadMovie("asset/court/seat.movie");
    if (!figure) return;
    const bool leadsTroops = hero.getMeetingOffical() > 1;
    figure->gotoAndStop(hero.Sex == "女" ? (leadsTroops ? 16 : 18) + cut(2 * randomReal())
                                         : (leadsTroops ? 2 : 9) + cut(7 * randomReal()));
    auto& place =
        stand(std::move(figure), part<Box>("mHall").fixedWidth / 2 + (number % 2 ? away : -away), foot, size);
    auto& name = place.add<Plate>(hero.getFullName(), "name");
    name.setSize(measure(name, canvasWidth));
    const double shrunk =
        std::min(1.0, (pitch - 6) / name.size().x); // a long name leaves its neighbours theirs
    name.setScale(shrunk);
    name.moveTo((size - name.size().x * shrunk) / 2, size - 4);
    place.buttonMode = true;
    place.on(Event::Click, [id = hero.HeroID](EventInfo&) {
        const Hero* who = getHero(id);
        if (const Meeting* court = Meeting::held(); court && who) openHeroProfile(court->present(), *who);
    });
    seats.emplace_back(hero.HeroID, Ref<Container>(place));
}

void InfluenceMeetingWin::openMinistry(DisplayObject& button, Ministry ministry) {
    std::vector<MenuEntry> entries;
    for (const AgendaItem& item : agenda()) {
        if (item.ministry != ministry) continue;
        MenuEntry entry{item.label, whileOpen([this, &item] { choose(item); })};
        if (item.number && !windows::exists(item.window)) entry.refusal = "尚未开放";
        else if (item.off) entry.refusal = item.off(*Meeting::held());
        entries.push_back(entry);
    }
    openMenu(button, entries);
}

void InfluenceMeetingWin::choose(const AgendaItem& item) {
    const std::string why = refusalOf(item, *Meeting::held());
    if (!why.empty()) return showAlert(why);
    windows::open(item.window);
}

/// "卿家启奏": the next official who has something to propose. The ruler answers him at once.
void InfluenceMeetingWin::hear() {
    const auto proposal = Proposal::next();
    if (!proposal) return showAlert("陛下，堂下无人启奏，请您指派任务。");
    windows::refresh();
    showConfirm(
        newsMarkup(proposal->words(), ReadOn::Paper),
        [proposal = *proposal] {
            if (proposal.wantsGrant()) openWindow<InfluenceMeetingOption1Win>(proposal);
            else sayReply(proposal.accept());
        },
        [proposal = *proposal] { sayReply(proposal.refuse()); }, whoAnswers(proposal->hero), true);
    if (proposal->accused) findWindow<ConfirmWin>()->nameAnswers("准奏", "驳回"); // either may jail somebody
}
