#pragma once
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// People of a small realm. The player rules the power C1, the computer all others. Offices, treasures and
/// clans are added to the sample's rules.
class PeopleTest : public testing::Test {
  protected:
    PeopleTest() : game(sampleGame({}, rules())) { setRandomSeed(7); }
    RunningGame game;

    /// An official of the power C3 in its place C21, healthy and average; he holds no post.
    static Hero& plain(int n, const char* power = "C3", const char* place = "") {
        Hero& h = *getHero(HeroId("H" + std::to_string(n)));
        h.clearOffical2();
        const HeroId id = h.HeroID;
        static_cast<HeroFields&>(h) = HeroFields();
        h.HeroID = id, h.FamilyName = "甲" + std::to_string(n), h.Name = "乙";
        h.HealthyID = health::Adult, h.StatusID = HeroStatusId("S4"), h.IdentityID = identity::Official,
        h.isShow = 1;
        h.BirthRound = story().nGameRounds - 30 * 36, h.DeathRound = h.BirthRound + 70 * 36;
        h.Control = h.Power = h.Intelligence = h.Knowledge = 50;
        h.InfluenceID = InfluenceId(power), h.ArmyCount = 10000, h.Friendly = 500;
        h.Position = *place ? CityId(place) : story().getInfluenceCity(h.InfluenceID).front()->CityID;
        h.dealData();
        return h;
    }
    static Item& treasure(int n, const char* kind) {
        Item item;
        item.ItemID = ItemId("T" + std::to_string(n));
        item.Name = "宝", item.StyleID = ItemStyleId(kind), item.isShow = 1;
        story().changed(story().tItem.add(item.ItemID, std::make_unique<Item>(item)));
        return *getItem(item.ItemID);
    }
    static Army& armyOf(const Hero& leader, HeroId lieutenant = {}, HeroId counsellor = {}) {
        Army draft;
        draft.Name = "军", draft.ArmyType = armyType::Field, draft.InfluenceID = leader.InfluenceID;
        draft.LeaderID = leader.HeroID, draft.LieutenantID = lieutenant, draft.CounsellorID = counsellor;
        draft.Position = leader.Position, draft.ArmyCount[0] = 1000;
        return *story().addArmy(draft);
    }
    static const OfficeRow& office(const char* id) { return *story().getOffical(OfficeId(id)); }

  private:
    static std::shared_ptr<const Rules> rules() {
        static const auto made = [] {
            auto r = std::make_shared<Rules>(*sampleRules());
            OfficeRow marshal;
            marshal.ID = OfficeId("O1"), marshal.Offical = TextList("大将,,都统,"), marshal.Type = 1;
            marshal.StyleID = IdList<RankKind>("S6"), marshal.ArmyCount = 20000, marshal.Income = 2000;
            marshal.MinCredit = 300, marshal.Control = 5, marshal.Honor = 10, marshal.ShenSu = 1;
            OfficeRow empress;
            empress.ID = OfficeId("O2"), empress.Offical = TextList("皇后"), empress.Type = 4;
            empress.StyleID = IdList<RankKind>("S6");
            r->tInfluenceOffical = {marshal, empress};
            r->tHeroArmySkill.push_back({SoloId("H161"), SkillId("S16")});
            r->tHeroArmySkill.push_back({SoloId("H161"), SkillId("S40")});
            r->tHeroFamily.push_back({FamilyId("F1"), "甲氏", HeroId("H50"), 321});
            for (auto [id, father, lord] : {std::tuple{"H901", "H60", "C2"}, // both live
                                            {"H902", "H3", "C2"},            // his father rules C3
                                            {"H903", "H60", "C99"},          // his lord has fallen
                                            {"H904", "", "C99"}}) {
                HeroShowRow newcomer;
                newcomer.HeroID = HeroId(id), newcomer.ParentID = HeroId(father);
                newcomer.InfluenceID = InfluenceId(lord), newcomer.IdentityID = identity::Official;
                newcomer.HealthyID = health::Adult, newcomer.ShowRound = 9000;
                newcomer.BirthRound = 9000 - 18 * 36, newcomer.DeathRound = 9000 + 36;
                r->tHeroShow.push_back(newcomer);
            }
            return r;
        }();
        return made;
    }
};
