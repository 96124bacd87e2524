#pragma once
#include "kit/Window.h"

/// The player takes over another power; his own goes on by itself.
class ExchangeInfluenceWin : public Window {
  public:
    ExchangeInfluenceWin();
};
