#pragma once

class City;
class Influence;

/// The place's power pays, and the money stays with the people there. Nothing for a place that nobody owns.
void spendOn(City& place, double money);
/// Whoever promised it pays, also when the place is his corps' by now.
void spendOn(City& place, double money, Influence& payer);
