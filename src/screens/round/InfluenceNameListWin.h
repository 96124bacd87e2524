#pragma once
#include "kit/Window.h"

/// The player's power has risen high enough to bear the name of a state: names of the regions that it holds
/// whole, and the endings that its rank allows.
class InfluenceNameListWin : public Window {
  public:
    explicit InfluenceNameListWin(InfluenceId power);
    void back() override {} // it wants a name

  private:
    void offer(const char* place, const std::vector<std::string>& texts, std::string* choice);
    void confirm();
    InfluenceId power;
    std::string name, ending;
};
