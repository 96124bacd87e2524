#pragma once
#include "model/trade/TradeCountry.h"
#include "stage/Box.h"
#include <functional>

namespace stage {
class Movie;
}

/// The world from the eastern sea to Rome: its countries, the ways there and the caravans on them.
class TradeMap : public stage::Box {
  public:
    explicit TradeMap(TradeWay way); ///< the other ways stay hidden
    std::function<void(CountryId)> tapped;
    void refresh(); ///< with whom we trade, how they fare, how far the caravans are

    stage::Point naturalSize(double availableWidth) const override;
    void setSize(stage::Point size) override;

  private:
    void showRealm(); ///< the powers, each in its colour
    stage::Rect ground() const;
    const TradeWay way;
    stage::Movie* land = nullptr;
};
