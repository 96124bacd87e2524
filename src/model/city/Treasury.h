#pragma once

class City;

/// The place's power pays, and the money stays with the people there. Nothing for a place that nobody owns.
void spendOn(City& place, double money);
