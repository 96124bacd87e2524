#pragma once
#include "model/hero/ItemFields.h"

/// A treasure or piece of equipment.
class Item : public ItemFields {
  public:
    void dealData();
};
