#pragma once
#include "model/hero/SpecialityFields.h"

/// Goods held by a place.
class Speciality : public SpecialityFields {
  public:
    void dealData();
};
