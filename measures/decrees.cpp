#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Capital.h"
#include "model/court/ConfiscationOrder.h"
#include "model/court/Execution.h"
#include "model/court/Favour.h"
#include "model/court/FieldSale.h"
#include "model/court/FieldSeizure.h"
#include "model/court/Focus.h"
#include "model/court/ForeignGoods.h"
#include "model/court/Forging.h"
#include "model/court/LandSystem.h"
#include "model/court/Lease.h"
#include "model/court/Loans.h"
#include "model/court/Meeting.h"
#include "model/court/Overseers.h"
#include "model/court/Relief.h"
#include "model/court/Resettlement.h"
#include "model/court/Subsidies.h"
#include "model/court/Supervision.h"
#include "model/court/Tillage.h"
#include "model/court/Tombs.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <cstdio>
#include <string>

/// ./bench decrees [--story CODE] [--power ID] [--years N] [--seed N]: what the court's decrees would cost
/// and bring a ruler who only ends his turns, each January. A decree that can't be given says why.

template <class Order> static void show(int number, Order order, const std::string& which = "") {
    std::string line;
    for (auto& prospect : order.prospects()) {
        line += " " + prospect.caption + " " + prospect.text;
        if (!prospect.change.empty()) line += " (" + prospect.change + ")";
    }
    const std::string why = order.refusal();
    std::printf("  %s%s:%s%s\n", agendaItem(number).label, which.c_str(), line.c_str(),
                why.empty() ? "" : (" [" + why + "]").c_str());
}

/// With as much as can be dealt with.
template <class Order> static Order whole(Order order, int Order::*amount) {
    order.*amount = order.most();
    return order;
}

/// A thousand men with the arms that only smiths make.
static ForgingOrder forging() {
    ForgingOrder order = ForgingOrder::proposal();
    if (const auto kinds = order.kinds(); !kinds.empty()) order.troops[0] = kinds.back();
    order.men[0] = std::min(1000, order.most(0));
    return order;
}

static void showAll() {
    for (bool food : {false, true})
        show(12, whole(LoanOrder::proposal(food), &LoanOrder::amount), food ? "军粮" : "金钱");
    for (int calamity : {14, 15, 16}) show(calamity, ReliefOrder::proposal(calamity));
    show(25, forging());
    show(28, whole(TombOrder::proposal(), &TombOrder::soldiers));
    show(30, CapitalOrder::proposal());
    show(31, LevyOrder::proposal());
    show(32, OverseerOrder::proposal());
    show(33, whole(ResettlementOrder::proposal(), &ResettlementOrder::people));
    show(34, whole(SubsidyOrder::proposal(), &SubsidyOrder::money));
    show(35, PlunderOrder::proposal());
    show(36, AcquisitionOrder::proposal());
    show(39, FocusOrder::proposal());
    for (int people : {40, 41}) show(people, FavourOrder::proposal(people));
    show(18, whole(FieldSale::proposal(), &FieldSale::land));
    show(19, LeaseOrder::proposal());
    show(20, whole(TillageOrder::proposal(), &TillageOrder::land));
    for (int level = 0; level < int(std::size(FieldSeizure::levels)); ++level) {
        FieldSeizure seizure = FieldSeizure::proposal();
        seizure.level = level;
        std::string answers = " ";
        for (auto& verdict : seizure.verdicts())
            answers += char('0' + verdict.answer); // 0 rebels, 5 and 6 obey
        show(21, seizure, FieldSeizure::levels[level].name + answers);
    }
    for (auto& system : LandSystemOrder::systems()) show(17, LandSystemOrder{system.code}, system.name);
    show(23, SupervisionOrder::proposal());
    show(37, ExecutionOrder::proposal());
    show(38, ConfiscationOrder::proposal());
}

int main(int count, char** words) {
    std::string code = "E00008", power = "C1";
    int seed = 1, years = 5;
    readOptions(count, words, {{"--story", code}, {"--power", power}, {"--years", years}, {"--seed", seed}});
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(std::uint64_t(seed));
    GlobalConstant::InfluenceID = InfluenceId(power);
    story().setInfluenceID(GlobalConstant::InfluenceID);
    for (int round = 0; round < years * 36; ++round, Round().finish()) {
        const Influence* we = getInfluence(GlobalConstant::InfluenceID);
        if (!we || we->isShow <= 0) return std::printf("the power has ended\n"), 0;
        const City* seat = we->Leader() ? we->Leader()->getPosition() : nullptr;
        if (!seat || !story().isFstRoundOfYear()) continue;
        std::vector<HeroId> attendees;
        for (const Hero* hero : Meeting::invited(*seat))
            if (int(attendees.size()) < Meeting::quota(*seat)) attendees.push_back(hero->HeroID);
        if (!Meeting::begin(seat->CityID, attendees).done) continue;
        std::printf("%s, %s: money %s, grain %s, grain is %d\n", we->InfluenceName.c_str(),
                    getYearAndMonth2String(story().nGameRounds).c_str(), doNumber(we->Money).c_str(),
                    doNumber(we->Food).c_str(), we->FoodPrice);
        showAll();
        Meeting::end();
    }
}
