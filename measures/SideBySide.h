#pragma once
#include "data/Lists.h"
#include "data/StoryInfo.h"
#include <map>
#include <string>

/// Makes a realm several times as large: copies of the map and of all that lives on it, side by side, for
/// measuring how the time of a round grows. Treasures stay in the first one. Before the story is played.
inline void placeSideBySide(StoryInfo& story, int times) {
    ConfigRow& map = story.config();
    const int width = map.MoveColumns * map.MoveUnitWidth;
    const Heroes people = all(story.tHero);
    const Cities places = all(story.tCity);
    const Influences powers = all(story.tInfluence);
    const Armies armies = all(story.tArmy);
    const Specialities goods = all(story.tCitySpeciality);
    std::vector<LeagueRow> bonds;
    for (LeagueRow& bond : story.tInfluenceLeague) bonds.push_back(bond);
    const auto marriages = story.tHeroMarry;
    for (int copy = 1; copy < times; ++copy) {
        auto to = [mark = "x" + std::to_string(copy)](auto& id) {
            if (id) id = std::decay_t<decltype(id)>(id.text() + mark);
        };
        for (Influence* p : powers) {
            Influence draft = *p;
            to(draft.InfluenceID), to(draft.LeaderID), to(draft.CounsellorID);
            story.addInfluence(draft);
        }
        for (City* c : places) {
            City draft = *c;
            to(draft.CityID), to(draft.InfluenceID), to(draft.LeaderID);
            draft.NearCity.clear();
            for (CityId near : c->NearCity) to(near), draft.NearCity.add(near);
            draft.nX += copy * width;
            story.addCity(draft);
        }
        for (Hero* h : people) {
            Hero draft = *h;
            to(draft.HeroID), to(draft.InfluenceID), to(draft.Position), to(draft.ParentID),
                to(draft.MotherID);
            for (ItemId HeroFields::*slot :
                 {&Hero::BingShu, &Hero::BingQi, &Hero::JingShu, &Hero::ShiShu, &Hero::WuPin1, &Hero::WuPin2})
                (draft.*slot).clear();
            for (auto& relation : draft.ExtraContent.relations)
                for (HeroId& other : relation) to(other);
            for (auto& property : draft.ExtraContent.properties) to(property.first);
            story.addHero(draft);
        }
        for (Army* a : armies) {
            Army draft = *a;
            to(draft.LeaderID), to(draft.LieutenantID), to(draft.CounsellorID), to(draft.InfluenceID),
                to(draft.Position);
            to(draft.RetreatCity), to(draft.FromCity), to(draft.TargetCity), to(draft.AttackCity);
            draft.ArmyID.clear(), draft.AttackArmy.clear();
            story.addArmy(draft);
        }
        for (Speciality* s : goods) {
            if (!story.getCity(s->CityID)) continue;
            Speciality draft = *s;
            draft.SpecialityID.clear(), to(draft.CityID);
            story.addSpeciality(draft);
        }
        for (const LeagueRow& bond : bonds) {
            InfluenceId one = bond.InfluenceID1, other = bond.InfluenceID2;
            to(one), to(other);
            LeagueRow* held = story.getInfluenceLeague(one, other);
            held->Friendly = bond.Friendly, held->isLeague = bond.isLeague, held->Attached = bond.Attached;
            held->BeginRound = bond.BeginRound, held->Rounds = bond.Rounds;
        }
        for (auto& pair : marriages) {
            HeroId husband = pair.HeroID, wife = pair.WifeID;
            to(husband), to(wife);
            story.addHeroMarry(husband, wife);
        }
    }
    std::string land;
    for (int row = 0; row < map.MoveRows; ++row)
        for (int copy = 0; copy < times; ++copy)
            land += map.MapMatrix.substr(std::size_t(row) * std::size_t(map.MoveColumns),
                                         std::size_t(map.MoveColumns));
    map.MapMatrix = std::move(land);
    map.MoveColumns *= times, map.MapColumns *= times;
}
