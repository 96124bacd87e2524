#pragma once
#include "core/GlobalConstant.h"
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include <string>

/// How the rules of the powers tell what happened. Without a loaded game nobody listens.

/// A line of the list at the end of the round. Whoever reports says whose matter it is, since the player
/// reads his own first: what he has lost (`influence1`) stands among the alarms.
void announce(TurnResult line);
void announce(const NewsKind& type, const std::string& text, InfluenceId whose = GlobalConstant::InfluenceID,
              CityId place = {});
/// The same about a place, by what stands behind its name; several of a round are one line:
/// "长安、洛阳升级了！". A `gain` ends it, and is added up.
void announceOf(const NewsKind& type, const City& place, const std::string& words, int gain = 0);
/// "甲、乙、丙、丁等7人": a line has room for so many names. The first `least` are named in any case.
std::string someOf(std::vector<std::string> names, const std::string& unit, std::size_t least = 0);
/// Whose army it is says more than its name, which few players know.
std::string withOwner(InfluenceId power, const std::string& army);
/// A page with a picture, which gives the title if nobody else does.
void notify(Notice page);
void notify(int type, const std::string& text, const std::string& title = "");
/// The same about a person; several of a round are one page: "李元吉、李神通等44人在狱中向梁投诚。".
void notifyOf(int type, const Hero& person, const std::string& fate);
/// Who follows this lord from now on, on one page.
void notifySubmission(const std::vector<Influence*>& vassals, const Influence& lord);
/// The player's ledgers of money and food; other powers keep none.
void bookMoney(const Influence& power, const char* key, double amount);
void bookFood(const Influence& power, const char* key, double amount);
void remember(Hero& person, const std::string& text); ///< a line in his biography
