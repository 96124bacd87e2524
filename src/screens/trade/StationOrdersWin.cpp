#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Entry.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/StationOrder.h"

/// The standing orders of a post station: each says how it stands, and can be ended. Three windows with one
/// layout.
struct StationOrdersWin : Window {
    using Orders = std::function<std::vector<Action*>()>;
    struct Kind {
        const char *title, *begins; ///< the window that gives a new order
        const char* from;           ///< what stands in the second column
        const char* empty;
    };
    StationOrdersWin(CityId station, const Kind& kind);
    void refresh() override;

  protected:
    virtual std::vector<Action*> orders() const = 0;
    virtual Cell officer(const Action& order) const = 0;
    virtual Cell from(const Action& order) const = 0;
    virtual Cell every(const Action& order) const = 0;
    virtual std::string state(const Action& order) const = 0; ///< empty: all is well
    const CityId station;
};

static Cell nameOf(HeroId id) {
    const Hero* hero = getHero(id);
    return Cell(hero ? hero->getFullName() : "－");
}

StationOrdersWin::StationOrdersWin(CityId id, const Kind& kind) : Window("StationOrdersWin"), station(id) {
    setText("mPanel", kind.title);
    auto& list = part<SortedList>("mList");
    Column<Action> end{"操作", 130, [](const Action&) {
                           Cell cell("取消");
                           cell.color = "seal";
                           return cell;
                       }};
    end.open = [this](Action& order) {
        order.deleteAction();
        refresh();
    };
    list.setColumns<Action>(
        {{"执行人", 200, [this](const Action& order) { return officer(order); }},
         {kind.from, 0, [this](const Action& order) { return from(order); }},
         {"状态", 300,
          [this](const Action& order) {
              const std::string trouble = state(order);
              Cell cell(trouble.empty() ? std::to_string(std::max(1, order.Days)) + "日后发运" : trouble);
              if (!trouble.empty()) cell.color = "seal";
              return cell;
          }},
         {"周期", 130, [this](const Action& order) { return every(order); }},
         end});
    list.empty = kind.empty;
    onClick("mAdd", [this, begins = kind.begins] { windows::open(begins, station); });
}
void StationOrdersWin::refresh() {
    const City* place = getCity(station);
    if (!place) return close();
    part<SortedList>("mList").setRows(orders());
    allow("mAdd", !place->isOfPlayer() ? "此地不归我方管辖。" : noMessenger(*place));
}

/// "物资管理", "军粮转运": goods that come from a place, again and again.
template <class Transport> struct TransportsWin : StationOrdersWin {
    using StationOrdersWin::StationOrdersWin;
    /// One whose place was lost stays hidden until it is ours again.
    std::vector<Action*> orders() const override {
        const City* here = getCity(station);
        auto all = running<Transport>(station);
        std::erase_if(all, [&](const Action* order) {
            const City* source = getCity(contentOf<Transport>(*order).from);
            return !here || !source || source->InfluenceID != here->InfluenceID;
        });
        return all;
    }
    Cell officer(const Action& order) const override { return nameOf(contentOf<Transport>(order).officer); }
    Cell from(const Action& order) const override {
        const City* source = getCity(contentOf<Transport>(order).from);
        return Cell(source ? source->Name : "－");
    }
    Cell every(const Action& order) const override {
        const int days = contentOf<Transport>(order).every;
        return Cell(std::to_string(days) + "日", days);
    }
    std::string state(const Action& order) const override {
        return contentOf<Transport>(order).state.value_or("");
    }
};
struct Transport2StationWin : TransportsWin<GoodsTransport> {
    explicit Transport2StationWin(CityId station)
        : TransportsWin(station, {"物资调拨", "TransportAdd2StationWin", "出发地",
                                  "还没有调拨物资。点“新增”，从各地往驿站运送。"}) {}
};
struct TransportFood2StationWin : TransportsWin<FoodTransport> {
    explicit TransportFood2StationWin(CityId station)
        : TransportsWin(station, {"军粮转运", "TransportFoodAdd2StationWin", "出发地",
                                  "还没有转运军粮。点“新增”，用各地的货物换取军粮。"}) {}
};

/// "作战支援": men for armies in the field, from all stations.
struct SupportArmy2StationWin : StationOrdersWin {
    explicit SupportArmy2StationWin(CityId station)
        : StationOrdersWin(station, {"作战支援", "SupportAdd2StationWin", "部队",
                                     "还没有支援的部队。点“新增”，让驿站为在外的部队补充兵员。"}) {}
    std::vector<Action*> orders() const override {
        auto all = running<ArmySupport>();
        std::erase_if(all, [](const Action* order) {
            const Army* army = getArmy(contentOf<ArmySupport>(*order).army);
            return !army || !army->isPlayer();
        });
        return all;
    }
    Cell officer(const Action& order) const override { return nameOf(contentOf<ArmySupport>(order).officer); }
    Cell from(const Action& order) const override {
        const Army* army = getArmy(contentOf<ArmySupport>(order).army);
        return Cell(army ? army->Name : "－");
    }
    Cell every(const Action&) const override { return Cell(std::to_string(ArmySupport::EVERY) + "日"); }
    std::string state(const Action& order) const override {
        return contentOf<ArmySupport>(order).state.value_or("");
    }
};

template <>
const bool entered<StationOrdersWin> = enterWindow<Transport2StationWin, CityId>({"物资管理", noMessenger}) &&
                                       enterWindow<TransportFood2StationWin, CityId>({"军粮转运",
                                                                                      noMessenger}) &&
                                       enterWindow<SupportArmy2StationWin, CityId>({"作战支援", noMessenger});
