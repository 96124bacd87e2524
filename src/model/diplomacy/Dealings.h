#pragma once
#include "model/action/Action.h"
#include "model/action/ActionKinds.h"
#include "model/influence/Influence.h"
#include <functional>
#include <string>

class City;
class Item;
struct Request;

/// What powers do with one another, as events and envoys bring it about.

int pay(Influence& from, Influence& to, double money); ///< no more than he has; answers what has passed
void ally(Influence& one, Influence& other, int rounds);
void befriend(Influence& one, Influence& other, int change);
void hand(Item& treasure, Influence& to); ///< whoever carries it takes it off

/// Most orders only wait for their last day, and then `end` says what has come of it.
template <void (*end)(const Action&)> void onLastDay(Action& order) {
    if (!order.countDown()) return;
    const Action done = order;
    order.deleteAction();
    end(done);
}
void fileOrder(const char* kind, const std::string& object, int days, const std::string& target = "");
/// A neighbour comes to the player with this type of request: the first place of his, and place beside it,
/// that fit and between which there is a way. False when none does.
bool demandFrom(Influence& player, int type,
                const std::function<bool(const City& ours, const City& theirs)>& fits);
/// A campaign that a neighbour has asked for, as the order that judges it keeps it.
std::string campaignText(const Request& request);
