#include "model/diplomacy/Agreements.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/diplomacy/JointAttackOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

static Influence* standing(InfluenceId id) {
    Influence* power = getInfluence(id);
    return power && power->isShow > 0 ? power : nullptr;
}
static std::string amount(int number, const char* unit) { return doNumber(number) + unit; }

Debts debtsOf(const Influence& borrower) {
    Debts all;
    for (const Action* order : running<LoanOfState>(borrower.InfluenceID)) {
        const LoanOfState loan = contentOf<LoanOfState>(*order);
        const Influence* lender = standing(loan.lender);
        if (!lender) continue;
        all.food += loan.food.value_or(0), all.money += loan.money.value_or(0);
        if (loan.isLate) all.waiting = lender;
    }
    return all;
}

/// Whoever has to wait for his money is a friend no longer, and comes for the rest each season.
static std::string fallBehind(const LoanOfState& loan, double food, double money) {
    constexpr int days = 90, colder = -30;
    Influence &we = *getInfluence(loan.borrower), &they = *getInfluence(loan.lender);
    LoanOfState rest{loan.borrower, loan.lender, {}, {}, 1};
    const double grown = 1 + LoanOfState::interest * days;
    (food > 0 ? rest.food : rest.money) = cut((food > 0 ? food : money) * grown);
    file(rest, days);
    const bool allied = we.stance(loan.lender) && we.stance(loan.lender)->isLeague == 1;
    if (allied) part(we, they);
    befriend(we, they, colder);
    return "，尚欠" + (food > 0 ? amount(*rest.food, "石") : amount(*rest.money, "两")) + "，三月后再收。" +
           (allied ? "盟约就此作罢，" : "") + "双方友好度" + std::to_string(colder);
}

/// What one store lacks the other gives, at the lender's price of food.
void LoanOfState::onLastDay() {
    Influence *we = getInfluence(borrower), *they = standing(lender);
    if (!we || !we->isPlayer() || !they) return;
    const int price = they->FoodPrice;
    drawOnCorps(*we, money.value_or(0), food.value_or(0));
    if (const int owed = food.value_or(0); owed > 0) {
        const int paid = payFood(*we, *they, std::min<double>(owed, forecastOf(*we).spare()));
        std::string text = "向" + they->InfluenceName + "归还粮食" + amount(owed, "石");
        if (paid < owed) {
            const int money = price > 0 ? pay(*we, *they, std::ceil(double(owed - paid) / price)) : 0;
            text = "应" + text + "，但因粮食不足，实际归还粮食" + amount(paid, "石") +
                   (money ? "，金钱" + amount(money, "两") : "");
            if (const double rest = owed - paid - double(money) * price; rest > 0)
                text += fallBehind(*this, rest, 0);
        }
        announce(news::AidArrives, text + "。");
    }
    if (const int owed = money.value_or(0); owed > 0) {
        const int paid = pay(*we, *they, owed);
        std::string text = "向" + they->InfluenceName + "归还金钱" + amount(owed, "两");
        if (paid < owed) {
            const double grain = std::min(double(owed - paid) * price, forecastOf(*we).spare());
            const int food = payFood(*we, *they, grain);
            text = "应" + text + "，但因金钱不足，实际归还金钱" + amount(paid, "两") +
                   (food ? "，军粮" + amount(food, "石") : "，军粮要留给将士");
            if (const double rest = owed - paid - (price > 0 ? double(food) / price : 0); rest >= 1)
                text += fallBehind(*this, 0, rest);
        }
        announce(news::AidArrives, text + "。");
    }
}

std::string LoanOfState::line() const {
    const Influence* they = getInfluence(lender);
    if (!they || !GlobalConstant::isPlayer(borrower)) return "";
    return (isLate ? "偿清拖欠，向" : "向") + they->InfluenceName +
           (money ? "归还金钱" + doNumber(*money, 2, "两。")
                  : "归还军粮" + doNumber(food.value_or(0), 2, "石。"));
}

static void celebrate(const Influence& winner) {
    for (Army* army : winner.getArmyList()) {
        for (int i = 0; i < 5; ++i) army->ArmyCount[i] = sum(army->ArmyCount[i], army->HurtSoldier[i]);
        army->HurtSoldier = {};
        if (army->isOutside()) {
            army->Morale = Army::MAX_MORALE_PROPERTY;
            army->Status = spirits::High;
            army->addRecoverAction(10);
        }
        army->dealData();
    }
}
static void mourn(const Influence& loser) {
    World& world = *GlobalConstant::world;
    for (Hero* official : loser.getOffical()) {
        official->setStatus(condition::Wounded);
        world.objHeroStatus[official->HeroID] = condition::Wounded;
    }
    for (const City* place : loser.getCityList()) world.objCityStatus[place->CityID] = state::Riot;
}

void PitchedBattle::onLastDay() {
    const Influence *we = standing(power), *they = standing(enemy);
    const City *ours = getCity(capital), *theirs = getCity(city);
    if (!we || !we->isPlayer() || !they || they == we || !ours || !theirs || !GlobalConstant::world) return;
    if (!story().isOneHouse(ours->InfluenceID, theirs->InfluenceID)) return;
    const Influence* winner = story().isOneHouse(ours->InfluenceID, power)   ? we
                              : story().isOneHouse(ours->InfluenceID, enemy) ? they
                                                                             : nullptr;
    if (!winner) return;
    celebrate(*winner);
    mourn(winner == we ? *they : *we);
    announce(news::BattleWon,
             winner->InfluenceName + "赢得了" + ours->Name + "与" + theirs->Name + "的决战。",
             GlobalConstant::InfluenceID, ours->CityID);
}

std::string PitchedBattle::line() const {
    const Influence* they = getInfluence(enemy);
    const City *ours = getCity(capital), *theirs = getCity(city);
    return GlobalConstant::isPlayer(power) && they && ours && theirs
               ? "我方与" + they->InfluenceName + "在" + ours->Name + "和" + theirs->Name +
                     "两城之间进行决战。"
               : "";
}

/// A war's end makes its ruler more famous, but not more than calling it could.
static void honour(Influence& power, double share) {
    if (Hero* ruler = power.Leader())
        ruler->setCredit(std::min(product(ruler->Credit, share), JointAttackOrder::mostMerit));
}
static void submit(Influence& loser, Influence& winner) {
    if (loser.getArmyCount() > 30000) {
        loser.setAttached(winner);
        return notifySubmission({&loser}, winner);
    }
    const City* seat = shelterFor(winner, Guest::Ruler);
    loser.setSurrender(winner, seat ? seat->CityID : CityId());
    notify(notice::Surrender, loser.InfluenceName + "已被" + winner.InfluenceName + "劝降。");
}

void Coalition::onLastDay() {
    Influence *we = standing(GlobalConstant::InfluenceID), *they = standing(enemy);
    if (!we) return;
    const int level = we->level();
    if (they && we->isLeagueWithInfluence(enemy)) {
        const bool follows = we->isAttachedWithInfluence(enemy) || we->isCorpsByForInfluence(enemy);
        if (follows) honour(*we, 0.2);
        return announce(news::RankOfPower, "讨伐" + they->InfluenceName + "的联盟期满，" +
                                               (follows ? "其已归附我方。" : "双方已结盟约，就此罢兵。"));
    }
    // A small power isn't beaten yet because it is small.
    const bool hurt = they && (!places || they->getAllCityCount() < places || they->getArmyCount() < men / 2);
    if (they && (they->getAllCityCount() > remnant || !hurt)) {
        const bool failed = they->getCityCount(PlaceKind::SettledPlace) > remnant || !hurt;
        if (!failed) honour(*we, 0.1);
        std::string text = "讨伐" + they->InfluenceName + "的联盟期满，";
        text += failed ? "未能重创敌方" : "敌方元气大伤";
        if (failed && level >= 5 && level <= 11) {
            we->StyleID = Influence::getInfluenceLevelID(level + 1);
            we->dealData();
            text += "，我方爵位降为" + we->getInfluenceStyle();
        }
        return announce(news::RankOfPower, text + "。");
    }
    if (they) return honour(*we, 0.2), submit(*they, *we);
    Influences vassals;
    for (auto& id : split(members, ','))
        if (Influence* member = standing(InfluenceId(id));
            member && member != we && level > 0 && (member->level() > level || member->level() <= 0) &&
            member->setAttached(*we))
            vassals.push_back(member);
    if (!vassals.empty()) notifySubmission(vassals, *we);
}

template <> const bool runs<LoanOfState> = enterKind<LoanOfState>();
template <> const bool runs<PitchedBattle> = enterKind<PitchedBattle>();
template <> const bool runs<Coalition> = enterKind<Coalition>();
