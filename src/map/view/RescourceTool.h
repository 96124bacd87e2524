#pragma once
#include "core/Id.h"
#include "stage/Widgets.h"

/// The bar on top: date, money, food, fame and places of the player's power, with what the last round
/// changed. A tap on a figure opens its book; the other books stand in a menu.
class RescourceTool : public stage::Box {
  public:
    RescourceTool();
    void updateRecourceTool();
    void beginRound();       ///< changes are counted from here
    void setOpen(bool open); ///< may the books be opened now? Marked places are found at any time
    class DateTimeTool& date() {
        return *dateTool;
    }

  private:
    DateTimeTool* dateTool;
    stage::Container* bar;
    struct Figures {
        InfluenceId power = {};
        int money = 0, food = 0, fame = 0, cities = 0, places = 0;
        friend bool operator==(const Figures&, const Figures&) = default;
    };
    Figures shown, before;
    bool known = false;
    static Figures now();
    void openBooks();
};

/// A number as the treasury writes it: 123456 is "12" and "万".
struct ShortFigure {
    std::string number, unit;
};
ShortFigure shortFigure(int value);
