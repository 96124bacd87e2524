#pragma once
#include <string>
#include <vector>

/// The sums of the whole world at one moment. Whatever a player does afterwards, nothing may come from
/// nothing and nothing may vanish but by a rule.
class Accounts {
  public:
    Accounts();
    /// What doesn't add up since then, each "men: 104300 vanish"; `order`: the window's form was carried out.
    std::vector<std::string> errors(const std::string& window, bool order) const;

  private:
    std::vector<double> sums;
    int round = 0;
};

/// Orders under way of one kind about one thing, of which nobody could say which counts.
std::vector<std::string> ordersGivenTwice();
