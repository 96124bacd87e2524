#pragma once
#include "model/influence/TradeCountryFields.h"

/// A foreign trading country.
class TradeCountry : public TradeCountryFields {
  public:
    void dealData();
};
