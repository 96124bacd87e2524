#pragma once
#include "stage/Box.h"

/// Wild geese that cross the sky of the title, in a wedge, again and again.
class Birds : public stage::Placed<stage::Container> {
  public:
    Birds();

  private:
    void fly();
};
