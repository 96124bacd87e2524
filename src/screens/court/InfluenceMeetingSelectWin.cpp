#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include <algorithm>

/// "朝堂议政": the ruler chooses who comes to court. Orders reach only the places of governors who attend,
/// and those around them, so the window counts them.
class InfluenceMeetingSelectWin : public Window {
  public:
    explicit InfluenceMeetingSelectWin(CityId place);
    void refresh() override;

  private:
    CityId place;
    std::vector<HeroId> chosen() const;
    void showChoice();
    void confirm();
    SortedList& list() const { return part<SortedList>("mList"); }
};
template <>
const bool entered<InfluenceMeetingSelectWin> =
    enterWindow<InfluenceMeetingSelectWin, CityId>({"朝堂议政", Meeting::refusalAt});

/// How many places orders reach when these people attend.
static int reached(const City& seat, const std::vector<HeroId>& attendees) {
    return int(Meeting{seat.CityID, seat.InfluenceID, attendees}.places(Meeting::Neighbours).size());
}

InfluenceMeetingSelectWin::InfluenceMeetingSelectWin(CityId id)
    : Window("InfluenceMeetingSelectWin"), place(id) {
    std::vector<Column<Hero>> columns{heroNameColumn()};
    for (auto [caption, width] : {std::pair{"职务或官爵", 270.0}, {"所在", 150.0}, {"理义", 160.0}})
        columns.push_back(heroColumn(caption, width));
    for (auto caption : {"统帅", "武艺", "智谋", "学识"}) columns.push_back(heroColumn(caption, 120));
    columns.push_back({"辖地", 120,
                       [id](const Hero& hero) {
                           const City* seat = getCity(id);
                           const int count = seat ? reached(*seat, {hero.HeroID}) : 0;
                           return count ? Cell(count) : Cell("", 0);
                       },
                       nullptr, true});
    list().setColumns(columns);
    list().sortBy(int(columns.size()) - 1);
    list().most = 1000; // more than there is room for: the player takes away whom he can spare
    list().onChoice = [this] { showChoice(); };
    onClick("mSelectAll", [this] {
        const City* seat = getCity(place);
        if (!seat) return;
        auto hall = Meeting::fullHall(*seat, list().shown<Hero>());
        if (std::ranges::is_permutation(list().chosen<Hero>(), hall)) hall.clear();
        list().setChosen(hall);
        showChoice();
    });
    onClick("mFilter", [this] {
        askHeroFilter(whileOpen([this](const HeroFilter& filter) {
            list().setChosen(std::vector<Hero*>());
            list().keep<Hero>([filter](const Hero& hero) { return fitsHeroFilter(hero, filter); });
            showChoice();
        }));
    });
    onClick("mConfirm", [this] { confirm(); });
}

void InfluenceMeetingSelectWin::refresh() {
    const City* seat = getCity(place);
    if (!seat || !seat->isOfPlayer()) return close();
    list().setRows(Meeting::invited(*seat));
    showChoice();
}

std::vector<HeroId> InfluenceMeetingSelectWin::chosen() const {
    std::vector<HeroId> all;
    for (const Hero* hero : list().chosen<Hero>()) all.push_back(hero->HeroID);
    return all;
}

void InfluenceMeetingSelectWin::showChoice() {
    const City* seat = getCity(place);
    if (!seat) return;
    const auto attendees = chosen();
    const int count = int(attendees.size()), quota = Meeting::quota(*seat);
    part<stage::ValueField>("txtSelect").set(std::to_string(count) + " / " + std::to_string(quota));
    part<stage::ValueField>("txtReach").set(std::to_string(reached(*seat, attendees)) + "处");
    setText("txtAdvice", count > quota ? "朝堂只容得下" + std::to_string(quota) + "人，请减去" +
                                             std::to_string(count - quota) + "人。"
                                       : "政令可达与会太守所辖之地及其周边。与会者本旬不能再做他事。");
}

void InfluenceMeetingSelectWin::confirm() {
    const Outcome outcome = Meeting::begin(place, chosen());
    if (!outcome.done) return showAlert(outcome.words);
    close();
    windows::open("InfluenceMeetingWin");
}
