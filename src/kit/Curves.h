#pragma once
#include "kit/SortedList.h"

/// A row of figures through the years, the oldest first.
struct Curve {
    std::string caption;
    std::vector<double> values;
    bool drawn = true; ///< otherwise it stands in the table alone
};

/// `curves` in a layout: several figures as lines over the years, each as high as its own greatest value,
/// with their names above and all numbers in a table below, the latest year on top.
class Curves : public stage::Box {
  public:
    Curves();
    bool oneScale = false; ///< for figures in the same unit: all lines as high as the greatest of them
    void show(std::vector<std::string> years, std::vector<Curve> curves);
    void onYear(std::function<void(int index)> action); ///< a tap on its row; counted from the oldest
    std::string& empty() { return table->empty; }

  private:
    struct Year {
        int index;
        std::string caption;
        std::vector<double> values;
    };
    class Chart;
    stage::Box* legend;
    Chart* chart;
    SortedList* table;
};
