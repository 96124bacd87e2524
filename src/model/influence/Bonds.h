#pragma once
#include "model/influence/Influence.h"
#include <climits>

/// How powers bind and part. Whoever changes a bond says only who and why; what always holds is kept here,
/// and in `setAttached`, `setInfluenceEnemy` and `setSurrender`, which stand in the same file:
///
/// - A closer bond stays: corps before vassal before ally. A longer treaty runs on until `renew` replaces it.
/// - A corps stays one until it is dissolved or leaves by its own will.
/// - Who follows another lord has his former one against him, so forms and questions name `pricesOfFollowing`
///   (model/orders/Price.h).
/// - Who changes his lord gives up whatever the new one has no war with.
/// - What a friend or an overlord had asked for ends with the bond (model/events/Deadlines.h looks for
/// itself).

/// Would such a treaty change anything? Not when they stand closer already, or for longer.
bool wouldBind(const Influence& one, const Influence& other, int rounds);
/// A treaty for so many rounds; 0: without an end. False when it changes nothing.
bool ally(Influence& one, Influence& other, int rounds);
/// A treaty from today on, whatever stood between the two; only who follows `one` still does.
void renew(Influence& one, Influence& other, int rounds);
/// Rounds until a treaty runs out; `noEnd` where nothing runs out by itself.
int roundsLeft(const LeagueRow& bond);
inline constexpr int noEnd = INT_MAX;
/// No bond between them any more, and no war.
void part(Influence& one, Influence& other);
void befriend(Influence& one, Influence& other, int change);
/// A lord and his corps, himself first.
std::vector<Influence*> houseOf(const Influence& lord);
/// What ending a corps brings back and costs, for the question: "解散军团“曹昂”，……功勋全部清零。"
std::string endOfCorps(const Influence& lord, const Influence& corps);
/// Before he pays so much: what his own stores lack his corps hand in.
void drawOnCorps(Influence& lord, double money, double food);
/// From a lord to his corps or back.
void serveWithin(Hero& person, const Influence& power);

/// Neighbours win over vassals and allies, however friendly these are (round/Leagues.cpp): so says whoever
/// offers the player one.
inline constexpr const char* mayChangeLord = "可能改奉邻国为宗主，与我方开战";

/// Whom it holds of that power's people.
std::vector<Hero*> captivesOf(const Influence& keeper, InfluenceId home);
/// Who is above it: its overlord, or the lord of the corps. As a rule there is one at most.
std::vector<Influence*> lordsOf(const Influence& power);
/// The player's corps, vassals and allies: history and omens hand them to nobody else while their bond runs.
bool isPledged(const Influence& power);
