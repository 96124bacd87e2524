#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// Armies as they leave the drawing board of a place, and the men and weapons it gives them.

static Army draft(const City& city, const char* name, const char* type, const char* styles,
                  const char* formation, const char* boat = "B1") {
    Army army;
    army.Name = name;
    army.ArmyType = ArmyTypeId(type);
    army.ArmyStyle = ArmySlots<ArmyStyleId>(styles);
    army.FormationID = FormationId(formation);
    army.BoatStyle = BoatId(boat);
    army.Morale =
        cut(50 + city.JunShi * 0.03 + city.WuQi * 0.015 + city.ZongJiao * 0.02 + city.MinZhong * 0.015);
    army.Status = spirits::Normal;
    army.InfluenceID = city.InfluenceID;
    army.Position = army.FromCity = army.RetreatCity = city.CityID;
    const MapPoint gate = World::getCenterPoint(city);
    army.ArmyX = gate.x, army.ArmyY = gate.y;
    army.AddRound = story().nGameRounds;
    army.CultureID = city.CultureID ? city.CultureID : culture::Han;
    return army;
}
Army City::makeArmyToFight() const {
    Army army = draft(*this, "", "T1", ",,,,", "F1");
    army.Experience = (JunShi + WuQi) / 10;
    return army;
}
/// Nothing in the game calls it.
Army City::makeArmyToSendSoldier() const {
    Army army = draft(*this, "输送部队", "T4", "S1,,,,", "F16", "B6");
    army.Business = "Return"; // the escort comes home
    return army;
}
Army City::makeArmyToExplore() const { return draft(*this, "探索队", "T3", "S1,,,,", "F16"); }
Army City::makeArmyToBuild() const {
    Army army = draft(*this, "城镇建设", "T11", "S1,,,,", "F16");
    army.Business = LookID.text();
    return army;
}
Army City::makeArmyToBusiness() const { return draft(*this, "商队", "T2", "S1,,,,", "F3"); }

/// Armies that rise in the land around the place: they belong to nobody here, and are bold.
static Army rising(const City& city, const char* name, const char* type, const char* styles,
                   const char* formation) {
    Army army = draft(city, name, type, styles, formation);
    army.InfluenceID.clear();
    army.Position.clear();
    army.Morale = 100;
    army.EnemyClosed = army.BeBeated = army.FollowEnemy = army.TaskCompleted = army.FriendAttacked = 2;
    return army;
}
Army City::makeArmyToVolunteer(InfluenceId power) const {
    Army army = rising(*this, "义军", "T1", "S9,S9,S7,S7,S7", "F8");
    army.InfluenceID = power;
    return army;
}
Army City::makeArmyToThief() const { return rising(*this, "贼兵", "T12", "S1,S6,S6,S6,S6", "F6"); }
Army City::makeArmyToNomad() const {
    Army army = rising(*this, "游牧贼兵", "T12", "S5,S5,S5,S5,S5", "F5");
    army.Status = spirits::High;
    army.CultureID = culture::Nomad;
    return army;
}
Army City::makeArmyToTradeThief(CultureId culture) const {
    auto* row = story().getCulture(culture);
    return rising(*this, row ? (row->Culture + "入侵者").c_str() : "贼兵", "T12", "S9,S9,S9,S9,S9", "F6");
}

std::vector<City::TroopStyle> City::getTargetArmyStyle() const {
    static const ArmyStyleId everywhere[] = {ArmyStyleId("S7"), ArmyStyleId("S9")};
    std::vector<TroopStyle> styles;
    auto offer = [&](ArmyStyleId id) {
        if (auto* row = story().getArmyStyle(id))
            styles.push_back({id, row->Style, double(row->Defense) * row->Blood, double(row->Attack),
                              double(row->CityAttack)});
    };
    for (ArmyStyleId id : everywhere) offer(id);
    for (ArmyStyleId id : ArmyStyle) offer(id);
    offer(SpecialArmy);
    return styles;
}

/// For each slot the troops that serve its purpose best: shields in front, behind them what strikes men or
/// walls.
static std::array<ArmyStyleId, 5> bestTroops(const City& city, City::Composition mode) {
    auto styles = city.getTargetArmyStyle();
    if (styles.empty()) return {};
    auto best = [&](double City::TroopStyle::*value) {
        const City::TroopStyle* found = &styles.front();
        for (auto& style : styles)
            if (style.*value > found->*value) found = &style;
        return found->style;
    };
    ArmyStyleId shield = city.SpecialArmy ? city.SpecialArmy : best(&City::TroopStyle::defense);
    ArmyStyleId sword = best(&City::TroopStyle::attack), ram = best(&City::TroopStyle::cityattack);
    if (mode == City::field) ram = sword;
    return {shield, sword, ram, ram, ram};
}

bool City::autoSetUpArmy(Army& army, int extra, Composition mode, bool ai) const {
    if (ArmyStyle.empty()) return false;
    ArmySlots<ArmyStyleId> styles = army.ArmyStyle;
    ArmySlots<int> counts = army.ArmyCount;
    std::vector<int> slots;
    if (ai || isMatchCityLook(PlaceKind::AnyCity)) {
        auto troops = bestTroops(*this, mode);
        for (int i = 0; i < 5; ++i) {
            slots.push_back(i);
            if (!styles[i]) styles[i] = troops[i];
        }
    } else
        for (int i = 0; i < 5; ++i)
            if (styles[i] || counts[i]) slots.push_back(i);
    if (slots.empty()) return false;

    int total = sum(army.getArmyCount(), extra), share = total / int(slots.size());
    for (int i : slots) counts[i] = share;
    counts[slots.back()] += total - share * int(slots.size());

    int before = army.getArmyPrice();
    std::swap(army.ArmyStyle, styles), std::swap(army.ArmyCount, counts);
    if (ai) {
        static constexpr const char* formations[2][4] = {{"F4", "F10", "F6", "F11"},
                                                         {"F4", "F10", "F3", "F9"}};
        army.FormationID = FormationId(formations[mode][randomNumber(0, 3)]);
        int dearest = 0;
        for (BoatId boat : BoatStyle)
            if (auto* row = story().getArmyBoat(boat); row && row->Price > dearest)
                dearest = row->Price, army.BoatStyle = boat;
    } else if (GlobalConstant::isPlayer(army.InfluenceID)) {
        Influence* power = army.getInfluence();
        if (!power || army.getArmyPrice() - before > power->Money) {
            std::swap(army.ArmyStyle, styles), std::swap(army.ArmyCount, counts);
            return false;
        }
    }
    return true;
}
