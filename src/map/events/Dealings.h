#pragma once
#include "model/influence/Influence.h"
#include <string>

class Item;
struct Request;

/// What powers do with one another, as events and envoys bring it about.

int pay(Influence& from, Influence& to, double money); ///< no more than he has; answers what has passed
void ally(Influence& one, Influence& other, int rounds);
void befriend(Influence& one, Influence& other, int change);
void hand(Item& treasure, Influence& to); ///< whoever carries it takes it off

void fileOrder(const char* kind, const std::string& object, int days, const std::string& target = "");
/// A campaign that a neighbour has asked for, as the order that judges it keeps it.
std::string campaignText(const Request& request);
