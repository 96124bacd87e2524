#include "play/Accounts.h"
#include "model/army/ArmyTasks.h"
#include "model/events/Deadlines.h"
#include "model/world/Books.h"
#include <cmath>
#include <limits>
#include <set>

namespace {

constexpr double any = std::numeric_limits<double>::infinity();

/// How much an order may take from the world, and bring into it. Any other tap changes nothing.
struct Account {
    const char* name;
    double (*sum)();
    double lost, won;
};
constexpr double mostSalary = 3600, mostFinds = 5;
const Account accounts[] = {
    {"men", [] { return double(everybody()); }, 0, 0},
    {"money", everybodysMoney, any, mostSalary}, // prices go abroad; who gets an office brings something
    {"grain", everybodysGrain, any, 0},
    {"goods", everybodysGoods, any, 0}, // materials are used up
    {"treasures", everybodysTreasures, 0, mostFinds},
};

/// Windows whose orders raise, feed or drive away people and money by rule, and those that tell what has
/// happened meanwhile.
struct Exception {
    const char *window, *account; ///< no account: all of them
    double lost = any, won = any;
};
const Exception exceptions[] = {
    {"ConfirmWin", nullptr},
    {"AlertWin", nullptr},
    {"AudienceWin", nullptr},
    {"NewcomersWin", nullptr},
    {"EnvoyForm", "men"},
    {"EnvoyForm", "money"},
    {"DecreeListForm", "men"},
    {"DecreeListForm", "money"},
    {"DecreeListForm", "grain"},
    {"InfluenceAmnestyWin", "men"},
    {"InfluenceAmnestyWin", "money"},
    {"InfluenceOfficalField2HireWin", "men"},
    {"InfluenceOfficalField2HireWin", "money"},
    {"CityRevokeWin", "men"},
    {"CityRevokeWin", "money"},
    {"DecreeForm", "men", 10, 5000},
    {"FoodTradeWin", "grain"},
    {"CityAffairSpecialityBusinessWin", "goods", 0}, // a market sells what its people make
    {"CityAffairBuildSpendWin", "grain"},            // heaven's answer to a gift for a temple
    {"CityAffairTechnologyDevelopmentWin", "men"},   // what a technology brings at once
    {"CityAffairTechnologyDevelopmentWin", "grain"},
    {"CityAffairTechnologyDevelopmentWin", "goods"},
    {"ChooseWin", "money", 0, mostSalary},
    {"ChooseWin", "grain", 10'000, 0}, // a besieged place is fed
};

} // namespace

Accounts::Accounts() : round(story().nGameRounds) {
    for (auto& account : accounts) sums.push_back(account.sum());
}

std::vector<std::string> Accounts::errors(const std::string& window, bool order) const {
    std::vector<std::string> all;
    const Accounts now;
    if (now.round != round) return all;
    for (std::size_t i = 0; i < sums.size(); ++i) {
        const Account& account = accounts[i];
        double lost = order ? account.lost : 0, won = order ? account.won : 0;
        for (auto& one : exceptions)
            if (one.window == window && (!one.account || one.account == std::string(account.name)))
                lost = one.lost, won = one.won;
        const double change = std::round(now.sums[i] - sums[i]);
        if (change < -lost || change > won)
            all.push_back(std::string(account.name) + ": " + std::to_string(std::int64_t(std::abs(change))) +
                          (change < 0 ? " vanish" : " come from nothing"));
    }
    return all;
}

/// Whoever has asked for one place may ask for another, too.
template <class... Demand> static bool isAny(const Action& order) {
    return ((order.Style == styleOf<Demand>()) || ...);
}
std::vector<std::string> ordersGivenTwice() {
    std::vector<std::string> twice;
    std::set<std::string> given;
    for (const Action& order : story().tRoundAction) {
        std::string what = order.Style.text() + " about " + order.ObjectID;
        if (isAny<SaveAlly, FightBeside, TakeForOverlord, EmperorsOrder, EmperorsGift, TreasureDemand,
                  PaidCampaign, CampaignForMoney, EndOfPower, Confusion, FalseOrder>(order))
            what += ": " + order.Target;
        if (order.Style == styleOf<Transfer>() || order.Style == styleOf<Reinforcement>()) continue;
        if (!given.insert(what).second) twice.push_back(what);
    }
    return twice;
}
