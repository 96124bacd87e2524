#pragma once
#include "core/Id.h"
#include <map>
#include <string>

class City;
class Influence;
class Speciality;

/// What the stores of a power still hold. A good that is made, bought or seized beyond that is no gain, so no
/// form may promise it.
int roomFor(const std::string& goods, InfluenceId power);
int mostOf(const std::string& goods, InfluenceId power); ///< that all its places can store together

/// What comes of goods: most are stored, and what finds no room is eaten, sold on the market or pays the
/// people. All that orders promise, propose and refuse about produce is counted here.
struct GoodsGain {
    double stored = 0, market = 0; ///< goods
    double grain = 0, coins = 0;   ///< for the granary; for the people
    double worth = 0;              ///< all together
    GoodsGain operator-(const GoodsGain& less) const;
    GoodsGain& operator+=(const GoodsGain& more);
    std::string surplus() const; ///< what becomes of those without room, as the player reads it
};
/// What more comes of a good in so many times ten days if its makers work harder by this share.
GoodsGain gainedBy(double share, const Speciality& stock, int rounds);
GoodsGain gainedBy(double share, const City& place, int rounds); ///< of all that it makes

/// What cities lack for their next level and works for being finished, beyond what the stores will hold a
/// season later anyway. Only that is worth paying for: more of all other goods fills them sooner.
class Demand {
  public:
    explicit Demand(const Influence& power);
    double worthOf(const std::string& goods, const GoodsGain& more) const;

  private:
    struct Lack {
        double count = 0;
        int price = 0; ///< where we make it ourselves
    };
    std::map<std::string, Lack> lacking;
};
