#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Cards.h"
#include "kit/Window.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

/// "势力物产": what a power has of each good.
class InfluenceResourceWin : public Window {
  public:
    explicit InfluenceResourceWin(InfluenceId power);
    void refresh() override;

  private:
    struct Goods {
        std::string name, icon;
        int count;
    };
    void show(); ///< from the top
    InfluenceId power;
    bool owned = false; ///< only what it has
    std::string kind;   ///< none: all
    std::vector<std::pair<std::string, Button*>> kinds;
};

template <>
const bool entered<InfluenceResourceWin> = enterWindow<InfluenceResourceWin, InfluenceId>({"势力物产"});

InfluenceResourceWin::InfluenceResourceWin(InfluenceId id) : Window("InfluenceResourceWin"), power(id) {
    auto rows = story().getAllCitySpecialityStyle();
    std::ranges::sort(rows, {}, [](auto* row) { return row->ID; });
    auto addKind = [this](const std::string& id, const std::string& caption) {
        auto& button = part<Box>("mStyle").add<Button>(caption, "choice");
        kinds.push_back({id, &button});
        button.onClick([this, id] {
            if (kind != id) kind = id, show();
        });
    };
    addKind("", "全部");
    for (auto* row : rows) addKind(row->ID, row->Style);
    for (const char* mode : {"mAll", "mInfluence"})
        onClick(mode, [this, only = mode == std::string_view("mInfluence")] {
            if (owned != only) owned = only, show();
        });
}

void InfluenceResourceWin::show() {
    refresh();
    part<ListView>("mContent").scrollTo(0);
}

void InfluenceResourceWin::refresh() {
    part<Button>("mAll").setChosen(!owned), part<Button>("mInfluence").setChosen(owned);
    const auto held = story().getInfluenceResource(power);
    for (auto& [id, button] : kinds) button->setChosen(id == kind);
    std::vector<Goods> goods;
    for (auto* row : story().getAllCitySpecialityIcon()) {
        auto found = held.find(row->Name);
        if ((kind.empty() || row->StyleID == kind) && (!owned || found != held.end()))
            goods.push_back({row->Name, row->IconPath, found == held.end() ? 0 : found->second});
    }
    std::ranges::sort(goods, {}, &Goods::name);
    setShown("txtEmpty", goods.empty());
    std::function<void(int)> openMap;
    if (windows::exists("SpecialityMapWin"))
        openMap = [this, goods](int i) { windows::open("SpecialityMapWin", power, goods[i].name); };
    showCards(
        part<ListView>("mContent"), int(goods.size()), 8,
        [goods](Box& card, int i) {
            const Theme& theme = Theme::current();
            card.align = Box::Place::Middle, card.valign = Box::Place::Middle;
            card.gap = theme.size("tight");
            auto& picture = card.add<Placed<Picture>>();
            picture.fixedWidth = picture.fixedHeight = 110, picture.size = {110, 110};
            picture.loadLater(goods[i].icon);
            card.add<Placed<TextField>>(goods[i].name, theme.text("caption")).shrinkToFit = true;
            auto& count = card.add<Placed<TextField>>(doNumber(goods[i].count), theme.text("value"));
            if (!goods[i].count) count.format.color = theme.color("faint");
        },
        openMap);
}
