#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "model/world/Reports.h"
#include "stage/Text.h"
#include <algorithm>

using namespace stage;

/// The player's power has risen high enough to bear the name of a state: names of the regions that it holds
/// whole, or holds most of, of the ruler's house, and the endings that its rank allows.
class InfluenceNameListWin : public Window {
  public:
    explicit InfluenceNameListWin(InfluenceId power);
    bool mustBeAnswered() const override { return true; } // it wants a name

  private:
    void offer(const char* place, const std::vector<std::string>& texts, std::string* choice);
    std::string chosen() const; ///< the old name as long as nothing else is
    void confirm();
    InfluenceId power;
    std::string name, ending;
};

template <> const bool entered<InfluenceNameListWin> = enterWindow<InfluenceNameListWin, InfluenceId>();

static std::size_t letters(std::string_view text) {
    return std::size_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xc0) != 0x80; }));
}

/// Who holds none whole speaks for the two in which most of his cities lie.
static std::vector<AreaId> regionsOf(const Influence& power) {
    if (auto whole = power.getWholeArea(); !whole.empty()) return whole;
    auto areas = power.getInfluenceArea();
    std::ranges::stable_sort(areas, std::greater(), [&](AreaId area) {
        return std::ranges::count(power.getCityList(PlaceKind::AnyCity), area, &City::AreaID);
    });
    areas.resize(std::min<std::size_t>(areas.size(), 2));
    return areas;
}

InfluenceNameListWin::InfluenceNameListWin(InfluenceId id) : Window("InfluenceNameListWin"), power(id) {
    const Influence* ours = getInfluence(power);
    if (!ours) return;
    std::vector<std::string> regions, names;
    auto add = [&](const std::string& candidate) {
        if (!candidate.empty() && !std::ranges::count(names, candidate) && !isNameTaken(candidate, power))
            names.push_back(candidate);
    };
    for (AreaId area : regionsOf(*ours))
        if (const AreaRow* row = story().getCityArea(area)) {
            regions.push_back(row->Area);
            for (auto& candidate : row->Reigning.items) add(candidate);
        }
    if (ours->CultureID == culture::Han) {
        const std::string dynasty = ours->getNewInfluenceName();
        add(dynasty.substr(0, dynasty.rfind("朝")));
    }
    std::stable_sort(names.begin(), names.end(), [](auto& a, auto& b) { return letters(a) < letters(b); });
    setText("txtContent", regions.empty()
                              ? "陛下，我军已雄踞一方，立足于世。理应定出旗号，以彰出师之名。"
                              : "陛下，我军已雄踞一方，立足于世。理应定出旗号，以彰出师之名。今吾等坐镇" +
                                    join(regions, "、") + "。应取旗号为：");
    // An empire isn't called after its ruler.
    if (ours->level() == 1 && !names.empty() && isNamedAfterSomebody(*ours)) name = names.front();
    offer("mNames", names, &name);
    std::vector<std::string> endings{""};
    if (const RankRow* rank = story().getInfluenceStyle(ours->StyleID))
        for (auto& one : rank->NameStyle.items)
            if (!one.empty()) endings.push_back(one);
    // An ending needs a name before it.
    if (!names.empty() && endings.size() > 1) offer("mEndings", endings, &ending);
    setShown("mNames", !names.empty());
    setShown("mEndings", !names.empty() && endings.size() > 1);
    setText("txtName", chosen());
    onClick("mConfirm", [this] { confirm(); });
}

void InfluenceNameListWin::offer(const char* place, const std::vector<std::string>& texts,
                                 std::string* choice) {
    auto& box = part<Box>(place);
    for (auto& text : texts) {
        auto& chip = box.add<Button>(text.empty() ? "无" : text, "choice");
        chip.setChosen(text == *choice);
        chip.onClick([this, &box, &chip, text, choice] {
            *choice = text;
            for (auto& other : box.children())
                if (auto* button = dynamic_cast<Button*>(other.get())) button->setChosen(button == &chip);
            setText("txtName", chosen());
        });
    }
}

std::string InfluenceNameListWin::chosen() const {
    const Influence* ours = getInfluence(power);
    return ours && name.empty() && ending.empty() ? ours->InfluenceName : name + ending;
}

void InfluenceNameListWin::confirm() {
    Influence* ours = getInfluence(power);
    if (!ours) return close();
    const std::string chosen = this->chosen();
    if (chosen.empty() || (name.empty() && !ending.empty())) return showAlert("请选择国号！");
    ours->InfluenceName = chosen;
    // The flag bears the second letter, or the only one.
    auto start = [&](std::size_t letter) {
        std::size_t at = 0;
        for (; letter > 0; --letter) do
                ++at;
            while (at < chosen.size() && (chosen[at] & 0xc0) == 0x80);
        return at;
    };
    const std::size_t from = letters(chosen) > 1 ? start(1) : 0;
    ours->FlagName = chosen.substr(from, (letters(chosen) > 1 ? start(2) : start(1)) - from);
    ours->dealData();
    ours->refreshAllCityFlag();
    showAlert("国号已定为" + chosen + "！", whileOpen([this] { close(); }));
}
