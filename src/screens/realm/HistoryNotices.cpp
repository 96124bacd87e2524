#include "screens/realm/HistoryNotices.h"
#include "kit/Portrait.h"

using namespace stage;

/// A page to look at.
static HistoryPage samplePage(bool conquered) {
    HistoryPage page;
    page.rounds = 196 * 36 + 6, page.conquered = conquered, page.placeName = "许昌";
    page.before = {"黄巾", "", {"黄邵", ""}}, page.after = {"曹操", "", {"曹操", ""}};
    page.leader.name = "夏侯惇", page.lieutenant.name = "于禁", page.counsellor.name = "荀攸",
    page.governor.name = "何仪";
    return page;
}
template <>
const bool entered<InfluenceCityBattleInformationWin> =
    enterWindow<InfluenceCityBattleInformationWin, HistoryPage>({}, [] {
        return &openWindow<InfluenceCityBattleInformationWin>(samplePage(true));
    });
template <>
const bool entered<InfluenceCityEventInformationWin> =
    enterWindow<InfluenceCityEventInformationWin, HistoryPage>({}, [] {
        return &openWindow<InfluenceCityEventInformationWin>(samplePage(false));
    });

HistoryNotice::HistoryNotice(const HistoryPage& page) : Window("HistoryNotice") {
    setSkin("");
    setText("txtDate", page.date());
    const HistoryPage::Side* sides[] = {&page.after, &page.before};
    for (int i = 0; i < 2; ++i) {
        part<Portrait>(i ? "mOther" : "mWinner").show(sides[i]->ruler.icon);
        setText(i ? "txtOther" : "txtWinner", sides[i]->name.empty() ? "无主之地" : sides[i]->name);
    }
    panel().on(Event::Click, [this](EventInfo&) { close(); }); // beside it lies the history, which goes on
    after(3000, [this] { close(); });
}

InfluenceCityBattleInformationWin::InfluenceCityBattleInformationWin(const HistoryPage& page)
    : HistoryNotice(page) {
    setText("txtContent", "攻占" + page.placeName);
    std::string who;
    int count = 0; // two in a line, so that no name breaks
    for (auto& [post, person] : {std::pair("主帅 ", &page.leader),
                                 {"副将 ", &page.lieutenant},
                                 {"参谋 ", &page.counsellor},
                                 {"守将 ", &page.governor}})
        if (!person->name.empty()) who += (!count++ ? "" : count % 2 ? "\n" : "　") + (post + person->name);
    setText("txtLeaders", who);
}
InfluenceCityEventInformationWin::InfluenceCityEventInformationWin(const HistoryPage& page)
    : HistoryNotice(page) {
    setText("txtContent", "得到" + page.placeName);
    setText("txtLeaders", page.before.name + "把" + page.placeName + "交给了" + page.after.name + "。");
}
