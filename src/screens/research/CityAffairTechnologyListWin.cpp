#include "screens/research/CityAffairTechnologyListWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Alerts.h"
#include "model/city/City.h"
#include "model/research/ResearchOrder.h"
#include "model/research/Technology.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

template <>
const bool
    entered<CityAffairTechnologyListWin> = enterWindow<CityAffairTechnologyListWin, CityId>({"研发科技"});

/// Nine technologies each, in the order of the twelve values that they raise.
static constexpr const char* groups[] = {"农业技术", "畜牧技术", "工艺技术", "军事战术",
                                         "武器装备", "艺术文化", "建筑技术", "学术教育",
                                         "宗教文明", "思想教化", "航海造船", "医学民生"};
static constexpr int ofGroup = 9;

CityAffairTechnologyListWin::CityAffairTechnologyListWin(CityId id)
    : Window("CityAffairTechnologyListWin"), city(id) {
    Box& board = part<Box>("mContent");
    const Theme& theme = Theme::current();
    for (int group = 0; group < int(std::size(groups)); ++group) {
        auto& caption = board.add<Placed<TextField>>(groups[group], theme.text("caption"));
        caption.ownValign = Box::Place::Middle;
        for (int i = 1; i <= ofGroup; ++i) {
            const TechnologyId technology("T" + std::to_string(group * ofGroup + i));
            const CityTechnologyRow* row = story().getCityTechnology(technology);
            auto& slot = board.add<Button>(row ? row->Name : "－", "locked");
            slot.name = technology.text();
            slot.grow = 1; // the captions beside them take no more than they need
            slot.onClick([this, technology] { tapped(technology); });
            slots.emplace_back(technology, &slot);
        }
    }
    closeOnBackdrop();
}

CityAffairTechnologyListWin::State CityAffairTechnologyListWin::stateOf(TechnologyId technology) const {
    const City* place = getCity(city);
    const CityTechnologyRow* row = story().getCityTechnology(technology);
    if (!place || !row) return Locked;
    return place->TechnologyID.has(technology) ? Known : isTechnologyReady(*row, place) ? Ready : Locked;
}

void CityAffairTechnologyListWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 研发科技");
    static constexpr const char* styles[] = {"locked", "ready", "known"};
    int counts[3] = {};
    bool able = false;
    for (auto& [technology, slot] : slots) {
        const State state = stateOf(technology);
        slot->setStyle(styles[state]);
        ++counts[state];
        if (state == Ready && !able)
            able = !ResearchOrder::researchers(*place, *story().getCityTechnology(technology)).empty();
    }
    setText("mKnown", "已掌握 " + std::to_string(counts[Known]));
    setText("mReady", "可研发 " + std::to_string(counts[Ready]));
    setText("mLocked", "未解锁 " + std::to_string(counts[Locked]));
    setText("txtAdvice",
            !place->isOfPlayer() ? "此地不归我方管辖。"
            : able
                ? "点选可研发的技术，即刻研发。"
                : "城中此时无人能研发：须有未行动而通“探索”或“天机”之人，学识亦足。可派遣或录用这样的人才。");
}

void CityAffairTechnologyListWin::tapped(TechnologyId technology) {
    const CityTechnologyRow* row = story().getCityTechnology(technology);
    if (!row) return;
    const State state = stateOf(technology);
    if (state == Ready) {
        windows::open("CityAffairTechnologyDevelopmentWin", city, technology);
        return;
    }
    std::string missing;
    if (state == Locked)
        for (TechnologyId needed : row->Condition)
            if (stateOf(needed) != Known)
                if (auto* first = story().getCityTechnology(needed))
                    missing += (missing.empty() ? "须先掌握：" : "、") + ReplaceAll(first->Name, " ", "");
    showAlert(row->Introduction + "（研发费用：" + std::to_string(row->Money) + "）" + missing +
              (missing.empty() ? "" : "。"));
}

void CityAffairTechnologyListWin::setNextTechnology() {
    refresh();
    if (const City* place = getCity(city))
        if (const TechnologyId next = ResearchOrder::proposal(*place).technology) tapped(next);
}
