#include "model/world/Ledger.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

static const std::vector<LedgerHeading> treasury = {{"tax", "税赋", 1, "两"},
                                                    {"scottare", "附庸纳贡", 1, "两"},
                                                    {"tradesell", "出口收入", 1, "两"},
                                                    {"storeuse", "商品销售", 1, "两"},
                                                    {"surrender", "剿灭势力", 1, "两"},
                                                    {"plunder", "", 1, "两"},
                                                    {"businesssell", "", 1, "两"},
                                                    {"armydismiss", "", 1, "两"},
                                                    {"resourcefull", "官窑溢售", 1, "两"},
                                                    {"food2tax", "田丁税", 1, "两"},
                                                    {"field2hire", "官田出租", 1, "两"},
                                                    {"makecoin", "铸造钱币", 1, "两"},
                                                    {"creditrate", "利息收入", 1, "两"},
                                                    {"otherin", "其他收入", 1, "两"},
                                                    {"tribute", "进贡宗主", -1, "两"},
                                                    {"officalincome", "官员俸禄", -1, "两"},
                                                    {"armyuse", "军队粮饷", -1, "两"},
                                                    {"armysetup", "军队建制金", -1, "两"},
                                                    {"armywater", "水战消耗", -1, "两"},
                                                    {"armydead", "军队抚恤", -1, "两"},
                                                    {"autosolider", "自动招兵", -1, "两"},
                                                    {"citydevelopment", "太守内政", -1, "两"},
                                                    {"foundation", "营建支出", -1, "两"},
                                                    {"upkeep", "基建运营", -1, "两"},
                                                    {"businessbuy", "商队支出", -1, "两"},
                                                    {"tradebuy", "出口采购", -1, "两"},
                                                    {"tradegain", "", 0, "两"}, // part of "tradesell"
                                                    {"tradeimport", "进口商品", -1, "两"},
                                                    {"stationuse", "驿站消耗", -1, "两"},
                                                    {"influencelevel", "君主封爵", -1, "两"},
                                                    {"resourceincome", "官窖支出", -1, "两"},
                                                    {"resourcepeople", "官窖工人", 0, "人"},
                                                    {"loanmoney", "偿还金钱", -1, "两"},
                                                    {"field2rob", "强征私田", -1, "两"},
                                                    {"field2employ", "雇耕支出", -1, "两"},
                                                    {"debitrate", "利息支出", -1, "两"},
                                                    {"otherout", "其他支出", -1, "两"}};
static const std::vector<LedgerHeading> granary = {{"tax", "税赋", 1, "石"},
                                                   {"scottare", "纳贡", 1, "石"},
                                                   {"farm", "农场收获", 1, "石"},
                                                   {"business", "商品交易", 1, "石"},
                                                   {"event", "事件触发", 1, "石"},
                                                   {"surrender", "剿灭势力", 1, "石"},
                                                   {"resourcefull", "官窑溢售", 1, "石"},
                                                   {"field2employ", "官田雇耕", 1, "石"},
                                                   {"stationtransport", "驿站转运", 1, "石"},
                                                   {"otherin", "其他收入", 1, "石"},
                                                   {"tribute", "进贡宗主", -1, "石"},
                                                   {"armyuse", "军队消耗", -1, "石"},
                                                   {"loanfood", "偿还军粮", -1, "石"},
                                                   {"lostfood", "岁末丢弃", -1, "石"},
                                                   {"otherout", "其他支出", -1, "石"}};

const std::vector<LedgerHeading>& headingsOf(Ledger book) {
    return book == Ledger::Money ? treasury : granary;
}

const LedgerHeading* headingOf(Ledger book, std::string_view key) {
    auto& all = headingsOf(book);
    auto found = std::ranges::find(all, key, [](auto& heading) { return std::string_view(heading.key); });
    return found == all.end() ? nullptr : &*found;
}

struct Holdings { // when the round began
    InfluenceId power;
    double money = 0, food = 0;
};
void openLedgers() {
    if (const Influence* power = getInfluence(GlobalConstant::InfluenceID))
        GlobalConstant::world->ofRound<Holdings>() = {power->InfluenceID, double(power->Money),
                                                      double(power->Food)};
}
void closeLedgers() {
    World& world = *GlobalConstant::world;
    const Holdings& before = world.ofRound<Holdings>();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power || power->InfluenceID != before.power) return;
    const double money = power->Money - before.money - balanceOf(Ledger::Money),
                 food = power->Food - before.food - balanceOf(Ledger::Food);
    if (money) world.addUseMoney(money > 0 ? "otherin" : "otherout", std::abs(money));
    if (food) world.addUseFood(food > 0 ? "otherin" : "otherout", std::abs(food));
}

double bookedIn(Ledger book, std::string_view key) {
    const World* world = GlobalConstant::world;
    if (!world) return 0;
    auto& amounts = book == Ledger::Money ? world->objUseMoney : world->objUseFood;
    auto found = amounts.find(std::string(key));
    return found == amounts.end() ? 0 : found->second;
}

double balanceOf(Ledger book) {
    double balance = 0;
    for (auto& heading : headingsOf(book)) balance += heading.sign * bookedIn(book, heading.key);
    return balance;
}
