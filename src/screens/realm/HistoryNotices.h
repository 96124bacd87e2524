#pragma once
#include "kit/Window.h"
#include "screens/realm/History.h"

/// Who took a place from whom, or gave it to whom. It goes by itself after three seconds, or at a tap.
class HistoryNotice : public Window {
  protected:
    explicit HistoryNotice(const HistoryPage& page);
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override {
        return {(screen.x - panel.x) / 2, 40}; // the land stays in view
    }
};
class InfluenceCityBattleInformationWin : public HistoryNotice {
  public:
    explicit InfluenceCityBattleInformationWin(const HistoryPage& page);
};
class InfluenceCityEventInformationWin : public HistoryNotice {
  public:
    explicit InfluenceCityEventInformationWin(const HistoryPage& page);
};
