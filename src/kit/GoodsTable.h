#pragma once
#include "core/Id.h"
#include "kit/SortedList.h"
#include <climits>
#include <numeric>

class Speciality;

Cell goodsCell(const std::string& name); ///< with its picture
/// Columns for lists of goods: the name with its picture, the stock, the price.
Column<Speciality> goodsNameColumn();
Column<Speciality> goodsStockColumn();
Column<Speciality> goodsPriceColumn();

/// `goodsTable` in a layout: goods, and how much of each is taken; a tap on a row opens the keypad. The whole
/// load stays below one limit.
///     part<GoodsTable>("mGoods").bind(order.loads, [this] { return order.capacity(); }, [this] { refresh();
///     });
class GoodsTable : public SortedList {
  public:
    std::function<std::string()> refusal;         ///< why nothing can be taken yet
    std::function<int(const Speciality&)> mostOf; ///< of one kind; its stock, if nothing else is said
    /// Loads are any records with `goods` and `count`. Without a `limit` each is bound by its stock alone.
    template <class Load>
    void bind(std::vector<Load>& loads, std::function<int()> limit, std::function<void()> changed,
              const char* taken = "数量", std::vector<Column<Speciality>> more = {}) {
        auto countOf = [&loads](SpecialityId goods) {
            auto load = std::ranges::find(loads, goods, &Load::goods);
            return load == loads.end() ? 0 : load->count;
        };
        auto room = [&loads, countOf, limit](SpecialityId goods) {
            if (!limit) return INT_MAX;
            return std::accumulate(loads.begin(), loads.end(), limit() + countOf(goods),
                                   [](int left, const Load& load) { return left - load.count; });
        };
        auto take = [&loads, changed](SpecialityId goods, int count) {
            std::erase_if(loads, [=](const Load& load) { return load.goods == goods; });
            if (count > 0) loads.push_back({goods, count});
            changed();
        };
        show(countOf, room, take, taken, std::move(more));
    }

  private:
    void show(std::function<int(SpecialityId)> countOf, std::function<int(SpecialityId)> room,
              std::function<void(SpecialityId, int)> take, const char* taken,
              std::vector<Column<Speciality>> more);
};
