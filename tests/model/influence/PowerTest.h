#pragma once
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// Six powers of nine or ten places each. The player rules C1; H1 … H6 rule C1 … C6.
class PowerTest : public testing::Test {
  protected:
    PowerTest() : game(sampleGame({}, rules())) { setRandomSeed(7); }
    RunningGame game;
    Influence &player = power("C1"), &other = power("C2"), &third = power("C3");

    static Influence& power(const char* id) { return *getInfluence(InfluenceId(id)); }
    static City& city(const char* id) { return *getCity(CityId(id)); }
    static Hero& hero(const char* id) { return *getHero(HeroId(id)); }
    static void at(int month, int round) {
        story().nGameRounds = 196 * 36 + month * 3 + round;
        story().setGameTime();
    }
    /// Somebody new in the service of a power.
    static Hero& official(Influence& power, CityId place, const char* identity = "I2") {
        Hero draft;
        draft.FamilyName = "欧阳", draft.Name = "修";
        draft.BirthRound = story().nGameRounds - 30 * 36, draft.DeathRound = story().nGameRounds + 40 * 36;
        draft.Control = draft.Power = draft.Intelligence = draft.Knowledge = 50;
        draft.HealthyID = health::Adult, draft.isShow = 1, draft.Honor = 80, draft.ArmyCount = 10000;
        draft.IdentityID = IdentityId(identity), draft.InfluenceID = power.InfluenceID,
        draft.Position = place;
        Hero& h = *story().addHero(draft);
        h.dealData();
        return h;
    }
    static std::shared_ptr<const Rules> rules() {
        auto all = std::make_shared<Rules>(*sampleRules());
        auto add = [&](const char* id, int type, int control, int credit, int men, const char* like = "") {
            OfficeRow office;
            office.ID = OfficeId(id), office.Offical = TextList(std::string("官") + (*like ? like : id));
            office.Type = type;
            office.StyleID = IdList<RankKind>("S1,S2,S3,S4,S5,S6,S7,S8");
            office.MinControl = control, office.MinCredit = credit, office.ArmyCount = men;
            all->tInfluenceOffical.push_back(office);
        };
        add("O1", 0, 10, 0, 12000), add("O2", 1, 10, 500, 20000), add("O3", 1, 10, 100, 15000),
            add("O4", 4, 0, 0, 0), add("O5", 1, 10, 100, 15000, "O2"), add("O6", 5, 0, 0, 0);
        return all;
    }
    static double moneyOfAll() {
        double sum = 0;
        for (Influence& p : story().tInfluence) sum += p.Money;
        for (City& c : story().tCity) sum += c.ExtraContent.money;
        return sum;
    }
    static double foodOfAll() {
        double sum = 0;
        for (Influence& p : story().tInfluence) sum += p.Food;
        return sum;
    }
    static double soldiersOfAll() { ///< and everybody who may become one
        double sum = 0;
        for (City& c : story().tCity) sum += double(c.People) + c.ArmyCount + c.NormalSoldier + c.HurtSoldier;
        for (Army& a : story().tArmy) sum += a.getArmyCount() + a.getHurtSoldier();
        return sum;
    }
    /// Who or what still speaks of a power that is no more.
    static std::string traces(InfluenceId gone) {
        std::string found;
        for (Hero& h : story().tHero)
            if (h.InfluenceID == gone) found += h.HeroID.text() + " ";
        for (City& c : story().tCity)
            if (c.InfluenceID == gone) found += c.CityID.text() + " ";
        for (Army& a : story().tArmy)
            if (a.InfluenceID == gone) found += a.ArmyID.text() + " ";
        for (Item& i : story().tItem)
            if (i.InfluenceID == gone) found += i.ItemID.text() + " ";
        for (LeagueRow& r : story().tInfluenceLeague)
            if (r.InfluenceID1 == gone || r.InfluenceID2 == gone) found += r.ID + " ";
        return found;
    }
};
