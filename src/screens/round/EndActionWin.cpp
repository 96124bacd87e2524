#include "screens/round/EndActionWin.h"
#include "core/Constants.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Ledger.h"
#include "model/world/World.h"
#include "screens/army/InfluenceArmyEditActionWin.h"
#include "screens/round/ReportQueue.h"
#include <algorithm>
#include <cmath>
#include <map>

using namespace stage;

template <> const bool entered<EndActionWin> = enterWindow<EndActionWin>();

/// Weeks will pass until it arrives, if it ever does.
static bool isFar(const Army& army) {
    return MarchOrder::along(army, army.MovePath, army.AttackCity).days > 15;
}

/// Who marches against the player's places, a line for each: he still has these ten days to help it.
static std::vector<TurnResult> threats() {
    std::vector<TurnResult> results;
    const auto armies = story().getAllArmyList();
    for (const City* place : story().getInfluenceCity(GlobalConstant::InfluenceID)) {
        double men = 0;
        int bands = 0; // the row has room for two names
        std::string names;
        InfluenceId named; // of two armies of one lord he is named once
        for (const Army* army : armies) {
            if (army->AttackCity != place->CityID || army->isPlayer() || isFar(*army)) continue;
            const std::string name = army->InfluenceID && army->InfluenceID == named
                                         ? army->Name
                                         : withOwner(army->InfluenceID, army->Name);
            if (names.find(name) == std::string::npos && ++bands <= 2) // bands of robbers share theirs
                names += (names.empty() ? "" : "、") + name, named = army->InfluenceID;
            men += army->getArmyCount();
        }
        if (names.empty()) continue;
        const bool grave = men * 3 > place->getArmyCount(); // a few stragglers are no reason for alarm
        results.push_back({.type = news::Threat,
                           .content = place->Name + (grave ? "告急！" : "遭到袭扰，") + names +
                                      (bands > 2 ? "等" + std::to_string(bands) + "路" : "") + "来犯，敌兵" +
                                      doNumber(men, 2, "人") + "，守军" +
                                      doNumber(place->getArmyCount(), 2, "人") + "。",
                           .city = place->CityID,
                           .influence1 = grave ? place->InfluenceID : InfluenceId()});
    }
    return results;
}

/// One line for all armies that wait in the player's places, so that none is forgotten; it names the largest.
static std::vector<TurnResult> waiting() {
    auto armies = story().getInfluenceArmyInsideList(GlobalConstant::InfluenceID);
    std::erase_if(armies,
                  [](const Army* army) { return !getCity(army->Position) || army->kind() != Army::Field; });
    if (armies.empty()) return {};
    std::stable_sort(armies.begin(), armies.end(),
                     [](auto* a, auto* b) { return a->getArmyCount() > b->getArmyCount(); });
    TurnResult line{.type = news::Reminder, .influence2 = GlobalConstant::InfluenceID};
    line.army = armies.front()->ArmyID;
    for (std::size_t i = 0; i < std::min<std::size_t>(armies.size(), 3); ++i)
        line.content += (i ? "、" : "") + getCity(armies[i]->Position)->Name + "的" + armies[i]->Name;
    line.content +=
        (armies.size() > 3 ? "等" + std::to_string(armies.size()) + "支部队" : "") + "正在待命，可以出征。";
    return {line};
}

/// Powers bind themselves to the player, or take up arms against him, without asking: he reads it here, all
/// of a kind in one line, as they stand when the ten days are over.
static std::vector<TurnResult> changedBonds(const RealmFigures& before) {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    std::map<std::pair<RealmFigures::Bond, int>, std::vector<std::string>> all; // and the rounds of a treaty
    const auto bonds = RealmFigures::now().bonds;
    for (auto& bond : bonds) {
        const Influence* power = getInfluence(bond.first);
        if (!power || std::find(before.bonds.begin(), before.bonds.end(), bond) != before.bonds.end())
            continue;
        const int rounds = bond.second == RealmFigures::Ally ? we->stance(bond.first)->Rounds : 0;
        all[{bond.second, rounds}].push_back(power->InfluenceName);
    }
    std::vector<TurnResult> results;
    for (auto& [kind, names] : all) {
        const auto [bond, rounds] = kind;
        const std::string who = someOf(names, "家");
        results.push_back({.type = bond == RealmFigures::War ? news::Threat : news::NewBond,
                           .content = bond == RealmFigures::War      ? who + "与我方开战！"
                                      : bond == RealmFigures::Vassal ? who + "成为我方的附属国。"
                                      : bond == RealmFigures::Overlord
                                          ? "我方成为" + who + "的附属国，须向其纳贡。"
                                          : "我方与" + who + "结为同盟" +
                                                (rounds > 0 ? "，为期" + lengthOfTime(rounds) : "") + "。",
                           .influence2 = GlobalConstant::InfluenceID});
    }
    std::vector<std::string> former;
    for (auto [id, bond] : before.bonds)
        if (const Influence* power = story().getInfluenceToShow(id);
            power && bond == RealmFigures::Ally &&
            std::ranges::none_of(bonds, [&](auto& now) { return now.first == id; }))
            former.push_back(power->InfluenceName);
    if (!former.empty())
        results.push_back({.type = news::BondEnds,
                           .content = "我方与" + someOf(former, "家") + "的盟约期满，彼此不再是盟友。",
                           .influence2 = GlobalConstant::InfluenceID});
    return results;
}

/// Everything else of a book that is worth a word, in one line.
static std::string otherBookings(Ledger book, std::initializer_list<std::string_view> told) {
    std::vector<std::string> parts;
    for (const LedgerHeading& heading : headingsOf(book))
        if (const double amount = bookedIn(book, heading.key);
            heading.sign && *heading.caption && amount >= 10000 &&
            std::find(told.begin(), told.end(), heading.key) == told.end())
            parts.push_back(heading.caption + std::string(heading.sign > 0 ? "+" : "-") + doNumber(amount));
    return join(parts, "，");
}

/// Where much of his money and grain has gone or come from, and what a new season does to his people.
static std::vector<TurnResult> accounts() {
    const World* world = GlobalConstant::world;
    if (!world) return {};
    std::vector<TurnResult> results;
    const InfluenceId we = GlobalConstant::InfluenceID;
    auto tell = [&](int type, const std::string& text, bool isLoss = false) {
        results.push_back({.type = type,
                           .content = text + "。",
                           .influence1 = isLoss ? we : InfluenceId(),
                           .influence2 = we});
    };
    if (auto found = world->objUseInfo.find("season_people"); found != world->objUseInfo.end()) {
        auto people = found->second;
        tell(news::Birth, std::string("新的一季，各地人口自然") + (people["born"] < 0 ? "减少" : "增长") +
                              doNumber(std::abs(people["born"]), 2, "人") + "，应征服兵役" +
                              doNumber(people["called"], 2, "人"));
    }
    for (auto [key, words] : {std::pair("armydead", "抚恤阵亡将士"),
                              {"businessbuy", "商队采买货物"},
                              {"resourceincome", "发放官营工匠月俸"},
                              {"armywater", "舟师水上作战"}})
        if (const double amount = bookedIn(Ledger::Money, key); amount >= 10000)
            tell(news::Money, words + ("，用去" + doNumber(amount, 2, "两")),
                 key == std::string_view("armydead")); // below the losses that it is paid for
    if (auto text = otherBookings(
            Ledger::Money, {"armydead", "businessbuy", "resourceincome", "armywater", "scottare", "tribute"});
        !text.empty())
        tell(news::Money, "库金收支：" + text);
    // What the troops eat day by day is no news: the balance above tells it, as vassals have lines of theirs.
    if (auto text = otherBookings(Ledger::Food, {"armyuse", "scottare", "tribute"}); !text.empty())
        tell(news::Money, "军粮收支：" + text);
    return results;
}

/// What has happened, and before it what threatens the player and where his armies stand now.
static std::vector<TurnResult> takeResults(const RealmFigures& before) {
    std::vector<TurnResult> results;
    if (getInfluence(GlobalConstant::InfluenceID)) {
        results = threats();
        for (TurnResult& line : changedBonds(before)) results.push_back(std::move(line));
        for (const Army* army : story().getInfluenceArmyOutList(GlobalConstant::InfluenceID)) {
            // Caravans go to and fro by themselves: the accounts tell of them, unless they are in trouble.
            if (army->kind() == Army::Caravan && !army->isRetreat && !army->AttackCity) continue;
            TurnResult line{.type = news::Reminder, .content = army->Name + taskOf(*army)};
            line.content += "我军现有" + doNumber(army->getArmyCount(), 2, "人") + "。";
            line.army = army->ArmyID, line.influence2 = army->InfluenceID;
            results.push_back(line);
        }
    }
    if (GlobalConstant::world)
        for (TurnResult& result : std::exchange(GlobalConstant::world->reports<TurnResult>(), {}))
            results.push_back(std::move(result));
    for (auto& more : {accounts(), waiting()}) results.insert(results.end(), more.begin(), more.end());
    return results;
}

EndActionWin::EndActionWin(const RealmFigures& before, const std::string& warning)
    : ActionTurnResultListWin("EndActionWin", takeResults(before)) {
    const StoryInfo& date = story();
    setText("mPanel",
            getYearFormation(date.nGameYear) + ARR_MONTH[date.nGameMonth] + ARR_MONTH_PART[date.nGameRound]);
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    setShown("mBalance", power);
    if (power) {
        const RealmFigures now = RealmFigures::now();
        auto show = [this](const char* name, double amount, double was) {
            const double change = amount - was;
            part<stage::ValueField>(name).set(
                doNumber(amount), change == 0 ? "" : (change > 0 ? "+" : "-") + doNumber(std::abs(change)),
                change >= 0);
        };
        show("mMoney", now.money, before.money);
        show("mFood", now.food, before.food);
        show("mPeople", now.people, before.people);
        show("mSoldiers", now.soldiers, before.soldiers);
        show("mPlaces", now.places, before.places);
        show("mFamous", now.famous, before.famous);
    }
    setText("txtAdvice", warning);
    setShown("txtAdvice", !warning.empty());
    onClosed(showTurnResult);
}
