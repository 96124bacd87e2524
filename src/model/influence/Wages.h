#pragma once

class City;
class Influence;

/// What the workers of a state-run place get in a month. Powers of rank pay them, others don't.
bool paysWorkers(const Influence& power);
double workersWage(const Influence& power, const City& works);
double monthlyTax(const City& place); ///< what it owes the state each month, if its people have the coins
