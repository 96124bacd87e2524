#pragma once
#include <string_view>
#include <vector>

/// A heading under which the player's treasury or granary books what a round brings and takes. Rules book
/// under the keys, the two books show the rows in this order.
struct LedgerHeading {
    const char *key, *caption; ///< without a caption it counts and has no row
    int sign;                  ///< 1: it came in, -1: it went out, 0: told beside the sums
    const char* unit;
};

enum class Ledger { Money, Food };
const std::vector<LedgerHeading>& headingsOf(Ledger book);
const LedgerHeading* headingOf(Ledger book, std::string_view key); ///< null for a key that the book lacks

/// What no rule has booked between the two, such as gifts among powers and the costs of an event, stands
/// under headings of its own: a balance always is what the player has gained or lost.
void openLedgers();
void closeLedgers();

double bookedIn(Ledger book, std::string_view key); ///< in the last round; 0 when no game runs
double balanceOf(Ledger book);                      ///< of the last round: what came in less what went out
