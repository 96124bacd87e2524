/*
 * Compares six kinds of troop by asking the rules of battle for the damage of single attacks; no
 * round is played. Each row musters three new armies under the same general: one of the troop, one
 * of swordsmen to meet it, and one of the troop before a city. Because they are new, no row
 * carries over the losses of another.
 */
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <string>

/// ./bench troops: the table of war in content/rules/README.md. Twenty thousand of each troop under 曹仁 meet
/// as many swordsmen in the first formation, and stand before a city of some thirty thousand in that of
/// siege.

int main() {
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(1);
    const Hero& general = *getHero(HeroId("H4"));
    const City& home = *getCity(general.Position);
    GlobalConstant::InfluenceID = general.InfluenceID;
    // Only the first slot of troops is set, on the army that the general's own city makes, and it
    // is placed at that city's centre.
    auto muster = [&](ArmyStyleId troop, const char* formation) {
        Army army = home.makeArmyToFight();
        const MapPoint gate = World::getCenterPoint(home);
        army.ArmyX = gate.x, army.ArmyY = gate.y, army.isOut = 1;
        army.LeaderID = general.HeroID, army.FormationID = FormationId(formation);
        army.ArmyStyle[0] = troop, army.ArmyCount[0] = 20000;
        return army;
    };
    const Cities& cities = story().getAllCityList();
    // The city whose garrison is nearest to 30000: one of 28500 is 1500 away and goes before one
    // of 33000. The player's cities and those without a ruler count as a million away.
    const City& city = **std::ranges::min_element(cities, {}, [](const City* one) {
        return one->isOfPlayer() || !one->InfluenceID ? 1000000 : std::abs(one->getArmyCount() - 30000);
    });
    std::printf("before %s: %d men, walls %d\n", city.Name.c_str(), city.getArmyCount(), city.ChengFang);
    std::printf("                fells  loses | of the city  loses | cost\n");
    for (const char* id : {"S1", "S7", "S4", "S12", "S9", "S10"}) {
        const ArmyStyleRow& troop = *story().getArmyStyle(ArmyStyleId(id));
        Army army = muster(troop.ID, "F1"), swords = muster(ArmyStyleId("S1"), "F1"),
             besieger = muster(troop.ID, "F7");
        // The targets are set before any damage is asked for; only the besieger is given a city.
        army.AttackArmy = swords.AttackArmy = ArmyId("A"), besieger.AttackCity = city.CityID;
        // Pads the name to ten columns. A Chinese sign takes three bytes but two columns, so a
        // name of two signs has 6 bytes, fills 4 columns and gets 6 spaces.
        std::printf("%s %*s %6.0f %6.0f | %11.0f %6.0f | %.0f\n", troop.Style.c_str(),
                    int(10 - troop.Style.size() * 2 / 3), "",
                    double(army.getAttackArmyDamage(swords).casualties),
                    double(swords.getAttackArmyDamage(army).casualties),
                    double(besieger.getAttackCityDamage(city).casualties),
                    double(city.getAttackArmyDamage(besieger).total), 20000 * troop.Price);
    }
}
