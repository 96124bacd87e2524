#pragma once
#include "model/influence/Bonds.h"
#include <functional>
#include <string>

class City;
class Hero;
class Item;

/// What powers do with one another, as events and envoys bring it about.

int pay(Influence& from, Influence& to, double money);    ///< no more than he has; answers what has passed
int payFood(Influence& from, Influence& to, double food); ///< likewise
std::string inWords(double money, double food); ///< without what is nothing: "金钱5两，军粮6石"
double sizeOf(const Influence& power);          ///< people and troops
bool canSwallow(const Influence& power, const Influence& weaker); ///< whole, because he is larger
void crown(Influence& power, int level);                          ///< emperor at 1, king at 2
void restore(Hero& captive);                                      ///< he serves his own power again
void hand(Item& treasure, Influence& to);                         ///< whoever carries it takes it off

/// A neighbour comes to the player with this type of request: the first place of his, and place beside it,
/// that fit and between which there is a way. False when none does.
bool demandFrom(Influence& player, int type,
                const std::function<bool(const City& ours, const City& theirs)>& fits);
