#pragma once
#include "core/Id.h"

void sendSoldiers(CityId from, CityId to); ///< opens "输送兵力" with the place that needs them
