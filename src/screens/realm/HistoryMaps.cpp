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
#include <set>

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
    int count() const { return int(leaves.size()); }
    void show(int leaf);
    void play(bool on);
    std::string chronicle() const; ///< of the leaf that is shown; the first tells of all before it as well
    const std::vector<HistoryLeaf> leaves = historyLeaves();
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
    void dyeLand(const HistoryPage& page);
    void change(const HistoryPage& page); ///< the place takes its new owner's colour
    void tell(const HistoryPage& page);
    void clearStep();
    const std::vector<HistoryLeaf> leaves = historyLeaves();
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
    shown = std::clamp(leaf, 0, count() - 1);
    auto& [from, land] = leaves[std::size_t(shown)];
    map().clearColors();
    dye(land);
    map().repaint();
    part<Slider>("mTime").set(shown);

    setText("txtDate", (shown + 1 == count() ? "今日 · " : "") + getYearAndMonth2String(from));
    auto realm = land;
    std::ranges::stable_sort(realm, std::greater(), &Territory::places);
    Box& powers = part<Box>("mPowers");
    powers.clear();
    for (std::size_t i = 0; i < std::min<std::size_t>(realm.size(), 8); ++i) {
        Box& row = powers.add<Box>();
        row.flow = Box::Flow::Row, row.gap = 12, row.valign = Place::Middle;
        auto& seal = row.add<Plate>("", "badge");
        seal.color = ColorTransform::solid(colorOf(realm[i].color));
        auto& value = row.add<ValueField>();
        value.grow = 1, value.fixedHeight = 46; // eight leave the chronicle its room
        value.setCaption(realm[i].name);
        value.set(std::to_string(realm[i].places));
    }
    setText("txtChronicle", chronicle());
    part<ScrollArea>("mChronicle").scrollTo(0);
}

/// The records tell of the player; which powers came and went stands in the leaves themselves.
std::string VicissitudeMapWin::chronicle() const {
    auto& [from, realm] = leaves[std::size_t(shown)];
    const int next = shown + 1 == count() ? from + 1 : leaves[std::size_t(shown) + 1].from;
    std::set<int> rounds; // a loaded game holds the newest first
    for (auto* row : story().getInformationVicissitudeByName(""))
        if ((!shown || row->GameRounds >= from) && row->GameRounds < next) rounds.insert(row->GameRounds);
    std::vector<std::string> lines;
    for (int round : rounds)
        for (auto& line : story().getInformationVicissitude(round, round + 1))
            lines.push_back(round < from ? getYearAndMonth2String(round) + "：" + line : line);
    if (shown) {
        auto& before = leaves[std::size_t(shown) - 1].realm;
        auto onlyIn = [&](auto& here, auto& there, const char* what) {
            std::vector<std::string> names;
            for (auto& land : here)
                if (land.places &&
                    std::ranges::none_of(there, [&](auto& other) { return land.isSamePower(other); }))
                    names.push_back(land.name);
            if (!names.empty()) lines.push_back(join(names, "、") + what);
        };
        onlyIn(realm, before, "自立。"), onlyIn(before, realm, "败亡。");
    }
    return lines.empty() ? "这一季没有大事。" : join(lines, "\n");
}

// 发展史

VicissitudeMap2Win::VicissitudeMap2Win()
    : HistoryMapWin("VicissitudeMap2Win", [this] {
          months = historyMonths();
          if (months.empty()) {
              dye(leaves.back().realm);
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
    onClosed([this] { // what is being told ends with it
        waiting = false;
        if (notice) notice->close();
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

/// Pages leave out mines, scenic places and the like; who held those stands in the season's leaf.
void VicissitudeMap2Win::dyeLand(const HistoryPage& page) {
    auto leaf = std::ranges::upper_bound(leaves, page.rounds, {}, &HistoryLeaf::from);
    map().clearColors();
    for (auto& land : (leaf == leaves.begin() ? leaf : leaf - 1)->realm)
        for (int i = 0; i < land.places; ++i) dye(land.parts[std::size_t(i)], land.color);
    dye(page.realm);
    if (page.before.color) dye(page.place, *page.before.color);
}

void VicissitudeMap2Win::playPage() {
    const HistoryPage& now = months[std::size_t(month)].pages[std::size_t(page)];
    dyeLand(now);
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
