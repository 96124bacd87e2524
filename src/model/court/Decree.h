#pragma once
#include "core/Id.h"
#include "model/influence/Kin.h"
#include "model/orders/Outcome.h"
#include "model/world/ReportKinds.h"
#include <string>
#include <vector>

class Action;
class City;

/// What the decrees of the court share. Each is a struct of what the player chooses, with `proposal`,
/// `refusal` and `carryOut`; beside that it lists whom and what it can be given, and answers with `prospects`
/// what it costs and what it will bring, worked out by the rule that pays and collects later.

struct Prospect {
    std::string caption, text;
    std::string change = ""; ///< small beside it
    bool good = true;        ///< of the change
};
using Prospects = std::vector<Prospect>;

/// How long some of them run.
struct DecreeTerm {
    const char* name;
    int days;
};
inline constexpr DecreeTerm decreeTerms[] = {{"壹月", 30}, {"壹季", 90}, {"半年", 180}, {"壹年", 360}};

/// The record that is worth most; null when there is none.
template <class Record, class Worth> Record* bestOf(const std::vector<Record*>& records, Worth worth) {
    Record* best = nullptr;
    double most = 0;
    for (Record* record : records)
        if (const double value = worth(*record); !best || value > most) best = record, most = value;
    return best;
}

/// Whom a form proposes for an errand.
template <class Worth> Hero* bestForErrand(const std::vector<Hero*>& officials, Worth worth) {
    return bestOf(forErrands(officials), worth);
}

/// How a decree has ended, for the list at the end of the round; a tap leads to the place.
void tellDecree(const std::string& words, CityId place = {}, const NewsKind& kind = news::DecreeEnds);
void tellDecreeOf(const City& place, const std::string& words); ///< they stand behind its name
/// It has come to nothing: why, and what is lost with it.
void tellLapse(const std::string& decree, const std::string& why, const std::string& lost = "",
               CityId place = {});
void tellLapseOf(CityId place, const std::string& decree, const std::string& why,
                 const std::string& lost = "");

/// The place went to a friend, as a fief or a gift: whoever was away from its garrison for us returns there.
bool isGivenAway(const City& place);

/// What an order is about that comes to nothing once a place isn't ours any more: `Then::Ends`.
struct AtOurPlace {
    CityId place;
    InfluenceId giver() const;              ///< who has the place when the order is given
    bool isLost(const Action& order) const; ///< another power has it now

  protected:
    void tellEnd(const char* order, const std::string& lost = "") const;
};
