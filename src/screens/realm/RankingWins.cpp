/*
 * Shows a ranking as a row of measure buttons and a strip of entries, with a shortcut to the
 * player's foremost entry. A subclass hands its captions to setMeasures(), which builds the
 * buttons and picks the first. A pick goes through choose(), which asks the subclass's ranking()
 * for entries and brings strip, shortcut and advice up to date. In the statistics window a change
 * of tab swaps the captions and starts the same path again.
 */
#include "kit/Window.h"
#include "screens/realm/Lead.h"
#include "screens/realm/Rankings.h"

using namespace stage;

/// Measures to choose from, and the ranking by the one that is chosen.
class RankingWin : public Window {
  protected:
    RankingWin() : Window("RankingWin") {
        onClick("mOurs", [this] { strip().showEntry(strip().firstOfOurs()); });
    }
    RankStrip& strip() const { return part<RankStrip>("mRanks"); }
    void setMeasures(std::vector<const char*> captions);
    void choose(int measure); ///< nothing for the one that is chosen: the strip stays where it is
    virtual std::vector<RankEntry> ranking(int measure) const = 0;
    virtual std::string whyEmpty() const { return "没有可以排名的对象。"; }

  private:
    int chosen = -1;
};

/// "情报": powers, armies, officials, places, and the years.
class InformationStatisticsWin : public RankingWin {
  public:
    InformationStatisticsWin();

  private:
    int category() const { return part<Tabs>("mType").chosen(); }
    void open();
    std::vector<RankEntry> ranking(int measure) const override { return rankingOf(category(), measure); }
    std::string whyEmpty() const override;
};

/// "城市排名"
class CityRankWin : public RankingWin {
  public:
    CityRankWin();

  private:
    std::vector<RankEntry> ranking(int measure) const override { return cityRanking(measure); }
};

template <> const bool entered<InformationStatisticsWin> = enterWindow<InformationStatisticsWin>();
template <> const bool entered<CityRankWin> = enterWindow<CityRankWin>();

// Reaches the pure virtual ranking() through choose(), so a subclass's constructor may call it but
// RankingWin's own must not.
void RankingWin::setMeasures(std::vector<const char*> captions) {
    // Forgets the old choice. If measure 0 was chosen before, choose(0) would otherwise return at
    // once and leave the previous category's entries in the strip.
    chosen = -1;
    Box& measures = part<Box>("mMeasures");
    measures.clear();
    for (int i = 0; i < int(captions.size()); ++i)
        measures.add<Button>(captions[i], "choice").onClick([this, i] { choose(i); });
    choose(0);
}

void RankingWin::choose(int measure) {
    if (measure == chosen) return;
    chosen = measure;
    int i = 0;
    // The counter moves on only for buttons, so it stays in step with the captions even if the box
    // holds other children.
    for (auto& child : part<Box>("mMeasures").children())
        if (auto* button = dynamic_cast<Button*>(child.get())) button->setChosen(i++ == measure);
    strip().setEntries(ranking(measure));
    // Counted from 0 and negative when nothing is ours, hence the + 1 below: index 4 of 20 entries
    // reads as place 5 of 20.
    const int ours = strip().firstOfOurs(), count = int(strip().entries().size());
    setShown("mOurs", ours >= 0);
    if (ours >= 0)
        setText("mOurs", "我方最前：第" + std::to_string(ours + 1) + "位，共" + std::to_string(count) + "位");
    setText("txtAdvice", count ? "" : whyEmpty());
}

InformationStatisticsWin::InformationStatisticsWin() {
    setText("mPanel", "情报");
    auto& types = part<Tabs>("mType");
    types.visible = true;
    for (auto& one : rankCategories()) types.addTab(one.caption);
    // Chosen before the Change handler is attached; the open() at the end of the constructor fills
    // the window for it.
    types.choose(8);
    types.on(Event::Change, [this](EventInfo&) { open(); });
    for (auto [button, window] :
         {std::pair("mHistory", "VicissitudeMapWin"), {"mDevelopment", "VicissitudeMap2Win"}}) {
        setShown(button, true);
        setOn(button, windows::exists(window), "尚未开放");
        onClick(button, [window = window] { windows::open(window); });
    }
    open();
}
void InformationStatisticsWin::open() {
    auto& measures = rankCategories()[category()].measures;
    setMeasures({std::begin(measures), std::end(measures)});
}
std::string InformationStatisticsWin::whyEmpty() const {
    return category() == 8
               ? "每年从第一次收成、招兵或商队交易起，记下我方这一年的成就。各家强弱请看“政权情报”。"
           : category() == 7 ? "每逢新年记下全境的总数，明年起可以比较。"
                             : RankingWin::whyEmpty();
}

CityRankWin::CityRankWin() {
    setText("mPanel", "城市排名");
    setMeasures(cityMeasures());
    setShown("mCities", true), setShown("mData", true);
    onClick("mCities", [this] { switchTo(*this, "InfluenceCityWin"); });
    onClick("mData", [this] { switchTo(*this, "InfluenceCityDataWin"); });
}
