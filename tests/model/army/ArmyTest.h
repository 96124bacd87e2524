#pragma once
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/rules/Rules.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/army/PlaceFire.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// A small realm without any army but those that a test raises. The player rules the power C1.
class ArmyTest : public testing::Test {
  protected:
    explicit ArmyTest(std::shared_ptr<const Rules> rules = sampleRules())
        : game(sampleGame({}, std::move(rules)), InfluenceId("C1")) {
        setRandomSeed(7);
        for (Army* army : story().getAllArmyList()) army->removeArmy();
    }
    RunningGame game;

    /// An officer of the power, free for a post.
    static Hero& officer(const char* power, int ability = 80) {
        Hero draft;
        draft.FamilyName = "韩", draft.Name = "信";
        draft.Control = draft.Power = draft.Intelligence = draft.Knowledge = ability;
        draft.HealthyID = HealthId("H2"), draft.isShow = 1, draft.PersonalityID = PersonalityId("P1");
        draft.InfluenceID = InfluenceId(power), draft.IdentityID = IdentityId(*power ? "I2" : "I1");
        draft.ArmyCount = 20000, draft.Credit = 10000, draft.Friendly = 500,
        draft.StatusID = HeroStatusId("S4");
        return *story().addHero(draft);
    }
    /// An army that stands on the map, on open land, and has no task.
    Army& army(const char* power, int men, int x = 500, int y = 500, const char* type = "T1") {
        Army draft;
        draft.Name = "韩信军", draft.LeaderID = officer(power).HeroID, draft.InfluenceID = InfluenceId(power);
        draft.ArmyType = ArmyTypeId(type), draft.ArmyStyle[0] = ArmyStyleId("S1"), draft.ArmyCount[0] = men;
        draft.Status = ArmyStatusId("S1"), draft.FormationID = FormationId("F1"),
        draft.BoatStyle = BoatId("B1");
        draft.Morale = 80, draft.isOut = 1, draft.ArmyX = x, draft.ArmyY = y;
        for (City* home : story().getInfluenceCity(draft.InfluenceID))
            draft.FromCity = draft.RetreatCity = home->CityID;
        Army& live = *story().addArmy(draft);
        game.world->addArmy(live);
        return live;
    }
    void day(int n = 9) {
        game.world->nActionDays = n;
        for (ArmyId id : std::vector<ArmyId>(game.world->armiesOnMap()))
            if (Army* acting = getArmy(id)) acting->moveRound();
        firePlaces();
    }
    /// Ten days with all that they bring to armies, and what follows them.
    void round() {
        game.world->beginRound(), game.world->forgetReports();
        for (int left = 9; left >= 0; --left) {
            game.world->nActionDays = left;
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
            for (ArmyId id : std::vector<ArmyId>(game.world->armiesOnMap()))
                if (Army* a = getArmy(id))
                    a->kind() >= Army::Tower && a->kind() <= Army::Ambush ? a->actionStayAttack()
                                                                          : a->moveRound();
            firePlaces();
            for (Army* a : story().getAllArmyList())
                if (a->isAlive()) a->refreshMoralePerTurn();
        }
        for (Army* a : story().getAllArmyList())
            if (a->isAlive() && a->fixArmy())
                a->sendRescueArmyToCity(), a->recoverHurtSoldier(), a->useMoneyForArmy(), a->refreshAction();
        story().updateRound(1);
        story().sweep();
    }
    /// Nothing may name an army that is gone, and everybody who is not under way stands somewhere.
    static void everythingHolds() {
        for (Army& a : story().tArmy) {
            EXPECT_TRUE(getHero(a.LeaderID)) << a.ArmyID.text();
            EXPECT_EQ(a.ArmyID.text(), "A" + a.LeaderID.text());
            EXPECT_EQ(story().getArmyJob2Leader(a.LeaderID).size(), 1u);
            EXPECT_TRUE(!a.AttackArmy || getArmy(a.AttackArmy)) << a.ArmyID.text();
            EXPECT_EQ(a.isOut > 0, GlobalConstant::world->isOnMap(a.ArmyID));
        }
        for (Action* order : story().getActionList())
            EXPECT_TRUE(!order->ObjectID.starts_with("A") || getArmy(ArmyId(order->ObjectID)))
                << order->Style.text();
        auto leadsRelief = [](const Hero& h) { // under way with soldiers for another place
            for (Action* relief : story().getActionByStyle(ActionStyleId("R63")))
                if (relief->Target.find('"' + h.HeroID.text() + '"') != std::string::npos) return true;
            return false;
        };
        for (Hero& h : story().tHero)
            EXPECT_TRUE(h.HealthyID == "H3" || !h.isShow || getCity(h.Position) ||
                        story().isLeaving(h.HeroID) || story().isInArmy(h.HeroID) || leadsRelief(h))
                << h.HeroID.text();
    }
};
