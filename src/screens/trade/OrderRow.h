#pragma once
#include "core/WindowTable.h"
#include "stage/Widgets.h"

/// What can be ordered in a station or an office, as buttons below its map: orders and menus of orders, by
/// the captions that menus know.
class OrderRow {
  public:
    struct Other {
        std::string label;                      ///< on the button, instead of the caption
        std::function<void()> action = nullptr; ///< for what no menu lists
    };
    OrderRow(stage::Box& row, CityId place, const windows::Captions& captions,
             std::map<std::string, Other> others = {});
    void refresh(); ///< what can't be ordered now is off and says why

  private:
    const CityId place;
    std::vector<std::pair<std::string, stage::Ref<stage::Button>>> orders;
};
