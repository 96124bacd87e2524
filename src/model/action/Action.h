#pragma once
#include "model/action/ActionFields.h"

/// An order that runs for a number of days. It is filled, filed with `addAction`, and from the next day on
/// its kind says what it does (Timed.h).
class Action : public ActionFields {
  public:
    bool addAction();    ///< files this draft as a new order; two equal ones in one moment are two
    void saveAction();   ///< after a change of what lists find it by: kind, object or target
    void deleteAction(); ///< it doesn't run again, not even later the same day
    void doAction();     ///< one day
    std::string getActionStyle() const; ///< its kind's name, as the player reads it

    bool countDown();          ///< one day less; true when it is due
    static double getRandom(); ///< 0.5, 0.75, 1, 1.25 or 1.5: how well a piece of work goes
};
