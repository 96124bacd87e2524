#pragma once
#include "core/Id.h"
#include "kit/Window.h"

/// "研发科技": the 108 technologies in twelve groups, as far as a place has come with them.
class CityAffairTechnologyListWin : public Window {
  public:
    explicit CityAffairTechnologyListWin(CityId city);
    void refresh() override;
    /// Offers the first that can be had today; if there is none, one that shows what it lacks.
    void setNextTechnology();

  private:
    enum State { Locked, Ready, Known };
    State stateOf(TechnologyId technology) const;
    void tapped(TechnologyId technology);
    CityId city;
    std::vector<std::pair<TechnologyId, stage::Button*>> slots; ///< in the order of the board
};
