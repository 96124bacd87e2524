#pragma once
#include "model/goods/ItemFields.h"

class City;

/// Where a search can bring a hidden treasure to light: markets and stations know none.
bool isSearched(const City& place);

/// A treasure or piece of equipment.
class Item : public ItemFields {
  public:
    void dealData();
    std::string getStyle() const;            ///< its kind as the player reads it
    bool isEquipment() const;                ///< somebody carries it
    std::string getItemIntroduction() const; ///< with its owner and where it was found
};
