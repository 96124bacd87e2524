#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Flags.h"
#include "screens/realm/HistoryNotices.h"
#include "screens/realm/LandWin.h"
#include "stage/Movie.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>

using namespace stage;

/// The land as it once was.
class HistoryMapWin : public LandWin {
  protected:
    using LandWin::LandWin;
    void dye(const std::string& part, const std::string& color); ///< no colour: nobody's
    void dye(const std::vector<Territory>& realm);
};

/// "兴亡史": who held what, season by season, and what the chronicle says of it. The last leaf is today.
class VicissitudeMapWin : public HistoryMapWin {
  public:
    VicissitudeMapWin();

  private:
    int count() const { return int(story().getThumbVicissitudeList().size()) + 1; }
    void show(int leaf);
    void play(bool on);
    int shown = 0;
    TimerId playing = 0;
};

/// "发展史": how places came to us and left us, page after page.
class VicissitudeMap2Win : public HistoryMapWin {
  public:
    VicissitudeMap2Win();
    void showNextAction();

  private:
    void showMonth(int number);
    void playPage();
    void change(const HistoryPage& page); ///< the place takes its new owner's colour
    void tell(const HistoryPage& page);
    void clearStep();
    std::vector<HistoryMonth> months;
    int month = 0, page = -1;
    Ref<Container> boom;
    Ref<Picture> fading;
    Ref<HistoryNotice> notice;
    bool waiting = false; ///< for the notice to go
};

template <> const bool entered<VicissitudeMapWin> = enterWindow<VicissitudeMapWin>();
template <> const bool entered<VicissitudeMap2Win> = enterWindow<VicissitudeMap2Win>();

void HistoryMapWin::dye(const std::string& part, const std::string& color) {
    map().paint(part, color.empty() ? std::nullopt : std::optional(colorOf(color)));
}
void HistoryMapWin::dye(const std::vector<Territory>& realm) {
    for (auto& land : realm)
        for (auto& part : land.parts) dye(part, land.color);
}

// 兴亡史

VicissitudeMapWin::VicissitudeMapWin()
    : HistoryMapWin("VicissitudeMapWin", [this] {
          show(0);
          play(true);
      }) {
    auto& time = part<Slider>("mTime");
    time.from = 0, time.to = count() - 1, time.step = 1;
    time.on(Event::Change, [this, &time](EventInfo&) {
        play(false);
        show(int(time.value));
    });
    onClick("mPlay", [this] {
        if (!playing && shown == count() - 1) show(0);
        play(!playing);
    });
    setShown("mBar", count() > 1);
}

void VicissitudeMapWin::play(bool on) {
    if (playing) cancel(std::exchange(playing, 0));
    if (on && count() > 1)
        playing = every(600, [this] { shown + 1 < count() ? show(shown + 1) : play(false); });
    setText("mPlay", playing ? "暂停" : "播放");
}

void VicissitudeMapWin::show(int leaf) {
    auto& leaves = story().getThumbVicissitudeList();
    shown = std::clamp(leaf, 0, count() - 1);
    const bool today = shown == int(leaves.size());
    auto realm = today ? territoriesNow() : territoriesOf(leaves[std::size_t(shown)]);
    map().clearColors();
    dye(realm);
    map().repaint();
    part<Slider>("mTime").set(shown);

    const int from = today ? story().nGameRounds : leaves[std::size_t(shown)].GameRounds,
              to = today                             ? from + 1
                   : shown + 1 == int(leaves.size()) ? story().nGameRounds
                                                     : leaves[std::size_t(shown) + 1].GameRounds;
    setText("txtDate", today ? "今日 · " + getYearAndMonth2String(from) : getYearAndMonth2String(from));
    std::ranges::stable_sort(realm, std::greater(), &Territory::places);
    Box& powers = part<Box>("mPowers");
    powers.clear();
    for (std::size_t i = 0; i < std::min<std::size_t>(realm.size(), 8); ++i) {
        Box& row = powers.add<Box>();
        row.flow = Box::Flow::Row, row.gap = 12, row.valign = Place::Middle;
        auto& seal = row.add<Plate>("", "badge");
        seal.color = ColorTransform::solid(colorOf(realm[i].color));
        auto& value = row.add<ValueField>();
        value.grow = 1;
        value.setCaption(realm[i].name);
        value.set(std::to_string(realm[i].places));
    }
    // The chronicle tells of the player; which powers came and went stands in the leaves themselves.
    auto lines = story().getInformationVicissitude(from, to);
    if (shown > 0) {
        const auto before = territoriesOf(leaves[std::size_t(shown) - 1]);
        auto onlyIn = [&](auto& here, auto& there, const char* what) {
            for (auto& land : here)
                if (land.places && !std::ranges::count(there, land.name, &Territory::name))
                    lines.push_back(land.name + what);
        };
        onlyIn(realm, before, "自立"), onlyIn(before, realm, "败亡");
    }
    if (lines.size() > 6) lines.erase(lines.begin(), lines.end() - 6);
    setText("txtChronicle", lines.empty() ? "这一季没有大事。" : join(lines, "\n"));
}

// 发展史

VicissitudeMap2Win::VicissitudeMap2Win()
    : HistoryMapWin("VicissitudeMap2Win", [this] {
          months = historyMonths();
          if (months.empty()) {
              dye(territoriesNow());
              map().repaint();
          } else showMonth(0);
          setText("txtDateTime",
                  months.empty() ? "我方还没有得到或失去过据点。" : months[std::size_t(month)].caption);
      }) {
    onClick("mLast", [this] {
        if (month > 0) showMonth(month - 1);
    });
    onClick("mNext", [this] {
        if (month + 1 < int(months.size())) showMonth(month + 1);
    });
}

void VicissitudeMap2Win::clearStep() {
    if (boom) boom->remove();
    if (fading) fading->remove();
    waiting = false;
    if (notice) notice->close();
}

void VicissitudeMap2Win::showMonth(int number) {
    clearStep();
    month = number, page = 0;
    setText("txtDateTime", months[std::size_t(month)].caption);
    playPage();
}

void VicissitudeMap2Win::playPage() {
    const HistoryPage& now = months[std::size_t(month)].pages[std::size_t(page)];
    dye(now.realm);
    if (now.before.color) dye(now.place, *now.before.color);
    map().repaint();
    if (!map().has(now.place)) return tell(now);
    auto movie = now.conquered ? loadMovie("asset/figures/burst.movie") : nullptr;
    if (!movie) return change(now);

    const Rect box = map().boxOf(now.place);
    auto& burst = map().marks().add<Container>();
    burst.moveTo(std::trunc(box.x + box.width / 2), std::trunc(box.y + box.height / 2));
    burst.enabled = false, burst.alpha = 0;
    auto& flames = static_cast<Movie&>(burst.adopt(std::move(movie)));
    flames.gotoAndStop(1);
    boom = burst;
    burst.tween(
        {.seconds = 0.5, .goals = {{Motion::Alpha, 1}}, .done = [&flames] { flames.gotoAndPlay(2); }});
    flames.onFrameReached(flames.frameCount(), [this, &burst, &flames, now] {
        flames.stop();
        burst.tween({.seconds = 0.5, .goals = {{Motion::Alpha, 0}}, .done = [this, &burst, now] {
                         burst.remove();
                         change(now);
                     }});
    });
}

void VicissitudeMap2Win::change(const HistoryPage& now) {
    if (!now.after.color) return tell(now);
    auto& copy = map().lift(now.place);
    if (!now.after.color->empty()) copy.color = ColorTransform::solid(colorOf(*now.after.color));
    copy.alpha = 0;
    fading = copy;
    copy.tween({.seconds = 0.5, .goals = {{Motion::Alpha, 1}}, .done = [this, &copy, now] {
                    dye(now.place, *now.after.color);
                    map().repaint();
                    copy.remove();
                    tell(now);
                }});
}

void VicissitudeMap2Win::tell(const HistoryPage& now) {
    if (now.conquered) notice = openWindow<InfluenceCityBattleInformationWin>(now);
    else notice = openWindow<InfluenceCityEventInformationWin>(now);
    waiting = true;
    notice->onClosed(whileOpen([this] {
        if (waiting) showNextAction(); // a month that is left tells nothing more
    }));
}

void VicissitudeMap2Win::showNextAction() {
    waiting = false;
    if (++page < int(months[std::size_t(month)].pages.size())) return playPage();
    if (month + 1 < int(months.size())) showMonth(month + 1);
}
