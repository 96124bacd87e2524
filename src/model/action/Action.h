#pragma once
#include "model/action/ActionFields.h"

/// An order that runs for a number of days. What a kind does on each day stands in the table of kinds.
class Action : public ActionFields {
  public:
    bool addAction();    ///< files a new order; two equal ones in one moment are two
    void deleteAction(); ///< it doesn't run again, not even later the same day
    void doAction();     ///< one day
};
