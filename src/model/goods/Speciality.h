#pragma once
#include "model/goods/SpecialityFields.h"
#include <string>

class City;

/// Goods held by a place.
class Speciality : public SpecialityFields {
  public:
    void dealData();
    int most() const; ///< that its store holds
    std::string getSpecialityIcon() const;
    /// Made in ten days, with what the player's orders do to it; `harder` is what one more would.
    int getSpecialityAdd(double harder = 1) const;
    int getSpecialityAdd2Pure() const; ///< without orders
    int landFor(int made) const;       ///< what a mine digs away from its hill
    bool isDugOut() const;             ///< too little of it is left: the vein gives nothing any more
};

/// What the stores of a power can pay now, and at most. Prices name round sums, so a full store, 9,999,
/// counts as ten thousand.
int payable(const std::string& goods, InfluenceId power);
int mostPayable(const std::string& goods, InfluenceId power);

/// Goods that come to a place. What isn't made there too, or finds no room in the store, is sold on the
/// market.
void takeGoods(City& place, const std::string& name, int count, int price);
