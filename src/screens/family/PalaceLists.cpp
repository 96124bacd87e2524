#include "screens/family/PalaceLists.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/HeroColumns.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

using namespace stage;

static Column<Hero> distanceTo(HeroId person) {
    return {"心意相距", 190,
            [person](const Hero& hero) {
                const Hero* from = getHero(person);
                return Cell(from ? VisitOrder::distance(*from, hero) : 0);
            },
            nullptr, true};
}
static void offer(SortedList& list, const std::string& figures, HeroId from, const std::vector<Hero*>& people,
                  HeroId chosen, const char* nobody) {
    auto columns = heroColumns(figures);
    columns.insert(columns.begin() + 1, distanceTo(from));
    list.setColumns(columns);
    list.empty = nobody;
    list.setRows(people);
    list.setChosen(std::vector{getHero(chosen)});
}
static std::function<void()> confirm(SortedList& list, std::function<void(HeroId)> then) {
    return [&list, then = std::move(then)] {
        const auto chosen = list.chosen<Hero>();
        then(chosen.empty() ? HeroId() : chosen.front()->HeroID);
    };
}

CityAffairHeroMarryListWin::CityAffairHeroMarryListWin(const MatchOrder& match,
                                                       std::function<void(HeroId)> then)
    : ChooseWin("选择女方", 1) {
    offer(list(), "年龄 能力 身份 所在", match.groom, match.brides(), match.bride,
          "我方境内没有合适的女子：须年满十八、未婚，也不是他的亲族。");
    confirmed = confirm(list(), std::move(then));
}
CityAffairHeroInformationListWin::CityAffairHeroInformationListWin(const VisitOrder& visit,
                                                                   std::function<void(HeroId)> then)
    : ChooseWin("选择拜访对象", 1) {
    const City* place = getCity(visit.city);
    const Hero* ruler = place ? rulerOf(*place) : nullptr;
    offer(list(), "能力 忠诚 身份 政权 所在", ruler ? ruler->HeroID : HeroId(),
          place ? VisitOrder::hosts(*place) : std::vector<Hero*>(), visit.person,
          "我方境内没有可以拜访的人。");
    list().sortBy(1); // whoever is near already needs no visit
    confirmed = confirm(list(), std::move(then));
}

template <>
const bool entered<CityAffairHeroMarryListWin> =
    enterWindow<CityAffairHeroMarryListWin, MatchOrder, std::function<void(HeroId)>>({}, [] {
        const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
        const City& seat = *we.Leader()->getPosition();
        const auto men = MatchOrder::grooms(seat);
        return &openWindow<CityAffairHeroMarryListWin>(
            MatchOrder{seat.CityID, men.empty() ? HeroId() : men.front()->HeroID}, [](HeroId) {});
    });
template <>
const bool entered<CityAffairHeroInformationListWin> =
    enterWindow<CityAffairHeroInformationListWin, VisitOrder, std::function<void(HeroId)>>({}, [] {
        const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
        return &openWindow<CityAffairHeroInformationListWin>(VisitOrder{we.Leader()->Position},
                                                             [](HeroId) {});
    });
