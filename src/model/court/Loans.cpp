#include "model/court/Loans.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/GovernorOrder.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Loan> = enterKind<Loan>();

static constexpr double interest = 0.05;

static void addToStore(City& place, double money) {
    place.addExtraContent(City::money, place.getExtraContent(City::money) + money);
}

int Loan::due() const {
    const Influence* power = getInfluence(debtor);
    const double price = isFood() && power ? std::max(1, power->FoodPrice) : 1;
    const double late = overdue > 0 ? std::ceil(rest * rate * overdue / price) : 0;
    return cut(std::ceil(payment / price) + late);
}

/// From the treasury, and what it lacks from the granary; nothing when both together can't.
bool Loan::pay() const {
    Influence& power = *getInfluence(debtor);
    const double owed = due(), price = std::max(1, power.FoodPrice);
    const double money = std::min(owed, double(power.Money)), food = (owed - money) * price;
    if (food > 0 && food > forecastOf(power).spare()) return false; // his men eat first
    power.setMoney(-money);
    power.setFood(-food);
    if (City* place = getCity(lender); place && story().isOneHouse(place->InfluenceID, debtor))
        addToStore(*place, money);
    if (money > 0) bookMoney(power, "loanmoney", money);
    if (food > 0) bookFood(power, "loanfood", food);
    return true;
}

/// Who stood surety kept his seat, wherever he marched. With the last debt he gives it up if he lives
/// elsewhere. What the player should hear of it, if anything.
static std::string releaseGovernor(CityId lender) {
    City* place = getCity(lender);
    const Hero* governor = place ? place->Leader() : nullptr;
    if (!governor || !Loan::bindsGovernor(*place).empty()) return "";
    const City* home = governor->getPosition();
    if (home ? home == place : !governor->isArmyJob()) return "";
    const std::string name = governor->getFullName();
    place->removeLeader();
    return place->isOfPlayer()
               ? place->Name + "的债务已清，为此担保的太守" + name + "已领兵他往，请另委太守。"
               : "";
}

bool Loan::onDay(Action& loan) {
    const Influence* power = getInfluence(debtor);
    if (!power) return false;
    if (!loan.countDown()) return true;
    if (left <= 0) return false;
    const std::string what = "向" + placeName + "募集的" + (isFood() ? "军粮" : "金钱");
    if (pay()) rest = std::max(0, rest - payment), --left, overdue = 0;
    else if (++overdue, power->isPlayer()) tellDecree(what + "本月无力偿还，逾期加收利息。", lender);
    if (left <= 0) {
        if (power->isPlayer()) tellDecree(what + "已全部还清。", lender);
        loan.deleteAction();
        if (const std::string words = releaseGovernor(lender); !words.empty()) tellDecree(words, lender);
        return false;
    }
    loan.Days = 30;
    keep(loan, *this);
    return true;
}

std::string Loan::line() const {
    const Influence* power = getInfluence(debtor);
    if (!power || !power->isPlayer()) return "";
    return "偿还" + placeName + (isFood() ? "军粮" : "金钱") + "，本月须付" + std::to_string(due()) +
           "两，剩" + std::to_string(left) + "个月。";
}

std::string Loan::bindsGovernor(const City& lender) {
    for (const Action* loan : running<Loan>(lender.InfluenceID))
        if (contentOf<Loan>(*loan).lender == lender.CityID) return "本据点有债务待需结算，不能更换太守。";
    return "";
}

std::string Loan::binds(const Hero& official) {
    const City* seat = official.getPosition();
    return seat && seat->LeaderID == official.HeroID ? bindsGovernor(*seat) : "";
}

bool isBoundByLoan(const City& seat) { return !Loan::bindsGovernor(seat).empty(); }

int Loan::settlement() const { return cut(std::max(rest, payment) + std::ceil(rest * rate * overdue)); }
std::string Loan::refusal() const {
    const Influence* power = getInfluence(debtor);
    if (!power) return "借款的势力已不复存在。";
    if (isFood()) return power->Food < settlement() ? "粮食不足。" : "";
    return power->Money < settlement() ? "金钱不足。" : "";
}
Outcome Loan::settle(ActionId id) {
    Action* action = getAction(id);
    if (!action || action->Style != styleOf<Loan>()) return refused("这笔账目已经结清。");
    const Loan loan = contentOf<Loan>(*action);
    if (std::string why = loan.refusal(); !why.empty()) return refused(why);
    Influence& power = *getInfluence(loan.debtor);
    action->deleteAction();
    if (loan.isFood()) power.setFood(-loan.settlement());
    else {
        power.setMoney(-loan.settlement());
        if (City* place = getCity(loan.lender)) addToStore(*place, loan.settlement());
    }
    return done(releaseGovernor(loan.lender));
}

// A new one

LoanOrder LoanOrder::proposal(bool food) {
    LoanOrder order{food, {}, 0, 0};
    if (const City* richest = bestOf(order.places(), [order](const City& place) mutable {
            order.place = place.CityID;
            return order.most();
        }))
        order.place = richest->CityID;
    return order;
}
const std::vector<int>& LoanOrder::terms() {
    static const std::vector<int> months = {6, 12, 24, 36};
    return months;
}
std::vector<City*> LoanOrder::places() const {
    auto all = governedAtCourt();
    std::erase_if(all, [](const City* city) { // who is about to be replaced is no surety
        return city->Leader()->isAction > 0 || GovernorOrder::onHisWay(*city);
    });
    return all;
}

/// Money lies in the place's store; grain is what its people keep of a harvest, less what they have lent.
int LoanOrder::most() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    if (!power) return 0;
    if (!food) return clamped(city->getExtraContent(City::money), 0, Influence::MAX_MONEY - power->Money);
    double lent = 0;
    for (const Action* action : running<Loan>(power->InfluenceID))
        if (const Loan loan = contentOf<Loan>(*action); loan.isFood() && loan.lender == place)
            lent += loan.rest;
    return clamped(city->getCityPerFoodForPeople() - lent, 0, Influence::MAX_FOOD - power->Food);
}
/// The sum and a tenth of it in equal parts.
int LoanOrder::payment() const {
    return int((std::int64_t(amount) * 11 + 10 * months() - 1) / (10 * months()));
}

Prospects LoanOrder::prospects() const {
    const std::string unit = food ? "石" : "两";
    return {{"可募集", std::to_string(most()) + unit},
            {"每月偿还", std::to_string(payment()) + unit},
            {"还款期", std::to_string(months()) + "个月"},
            {"共须偿还", std::to_string(std::int64_t(payment()) * months()) + unit}};
}
std::string LoanOrder::advice() const {
    const Hero* guarantor = getCity(place)->Leader();
    return guarantor->getFullName() + "为此担保，还清之前不能更换太守。" +
           (food ? "军粮按粮价折成金钱偿还，归当地百姓。" : "金钱取自当地百姓，逐月归还。") +
           "逾期一月，加收余额的百分之五。";
}
std::string LoanOrder::refusal() const {
    if (!Meeting::held()) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty()) return "与会者中没有尚无任务的太守，无从募集。";
    if (!std::ranges::count(places, getCity(place))) return "请选择募集地。";
    if (most() <= 0) return food ? "当地百姓没有余粮。" : "当地百姓没有余钱。";
    if (amount <= 0) return "请选择募集数额。";
    return amount > most() ? "当地至多能募集" + std::to_string(most()) + (food ? "石。" : "两。") : "";
}

Outcome LoanOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    City& city = *getCity(place);
    const Hero& guarantor = *city.Leader();
    const Loan loan{
        court.power, food, amount,  payment(), amount, city.Name, place, interest, guarantor.getFullName(),
        months(),    0,    months()};
    if (!court.commission(loan, 30, guarantor.HeroID)) return refused("此令未能下达。");
    if (food) court.getPower()->setFood(amount);
    else court.getPower()->setMoney(amount), addToStore(city, -amount);
    const std::string what = food ? "军粮" : "金钱", unit = food ? "石。" : "两。";
    return done("陛下，" + city.Name + "已募集到" + what + std::to_string(amount) + unit + "还款期" +
                std::to_string(months()) + "个月，月还" + what + std::to_string(payment()) + unit);
}
