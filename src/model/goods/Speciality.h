#pragma once
#include "model/goods/SpecialityFields.h"

/// Goods held by a place.
class Speciality : public SpecialityFields {
  public:
    void dealData();
    int most() const; ///< that its store holds
    std::string getSpecialityIcon() const;
    /// Made in ten days, with what the player's orders do to it; `harder` is what one more would.
    int getSpecialityAdd(double harder = 1) const;
    int getSpecialityAdd2Pure() const; ///< without orders
};
