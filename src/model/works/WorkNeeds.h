#pragma once
#include "model/works/GreatWorks.h"

/// What a work waits for, measured and told.

/// Whether it is met; what it lacks goes into `why`: "青砖 12,400 / 50,000".
bool isMet(const Need& need, const City& place, const Influence& power, std::string* why = nullptr);
/// Everything that a price lacks, one line each; empty when it can be paid. `spare` has to be left over.
std::vector<std::string> lackingFor(const WorkPrice& price, const City& place, const Influence& power,
                                    int spare = 0);
/// Goods and money are used up; the money comes to the people of a place, if one is named.
void payFor(const WorkPrice& price, Influence& power, City* builders);

/// Its texts, with what stands in braces filled in: `{place}` its place, `{C39}` that place, `{names}` all
/// its places, `{青砖}` the power's stock, `{days}` `{months}` until it is done, and figures of its needs.
/// What stands in brackets is left out when there is nothing to fill in.
std::string worded(const std::string& text, const GreatWork& work, const City* place, const Influence* power);
/// Before the last sentence, which asks whether to begin.
void addTerms(std::string& question, const std::string& terms);
