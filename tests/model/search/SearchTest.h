#pragma once
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

/// The player's seat, one officer who stands there, and two treasures that nobody knows of.
struct SearchTest : testing::Test {
    explicit SearchTest(std::shared_ptr<const Rules> rules = sampleRules())
        : game(sampleGame({}, std::move(rules))) {
        setRandomSeed(7);
        for (Hero* hero : place.getCityOffical()) hero->TanSuo = hero->TianJi = 0;
        for (auto value : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
            officer.*value = 80;
        officer.StatusID = condition::Well, officer.isAction = 0, officer.Friendly = power.Leader()->Friendly;
        officer.dealData();
    }
    RunningGame game;
    City& place = *getCity(CityId("C1"));
    Influence& power = *getInfluence(InfluenceId("C1"));
    Hero& officer = *getHero(HeroId("H61"));

    static Item& treasure(const char* id, int chance, int where = 1) {
        Item item;
        item.ItemID = ItemId(id), item.Name = "玉简", item.StyleID = treasure::Classic;
        item.DiscoverType = where, item.Probability = chance;
        if (where == 1) item.CityID = CityId("C1");
        story().changed(story().tItem.add(item.ItemID, std::make_unique<Item>(item)));
        return *getItem(item.ItemID);
    }
};
