#include "model/army/Stratagem.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <algorithm>
#include <cmath>

int messengerDays(const City& from, const Army& army) {
    return cut(std::ceil(getLineDistance(army.ArmyX - from.nX, army.ArmyY - from.nY) / 400));
}
int lead(const Hero& plotter, const Army& enemy) {
    int cleverest = 0;
    for (const Hero* officer : enemy.officers()) cleverest = std::max(cleverest, officer->Intelligence);
    return plotter.Intelligence - cleverest;
}
int confusionLasts(const Hero& plotter, const Army& enemy) {
    const Hero* opponent = enemy.Counsellor() ? enemy.Counsellor()
                           : enemy.Leader()   ? enemy.Leader()
                                              : enemy.Lieutenant();
    return 5 + (plotter.Intelligence - (opponent ? opponent->Intelligence : 0)) / 10;
}
void learnFromPlot(Hero& plotter) {
    plotter.setHeroAction(true);
    plotter.MouLue += 5 + cut(5 * randomReal());
    plotter.dealData();
    plotter.updateHeroExperience(Ability::Intelligence,
                                 cut(std::ceil((150 - plotter.Intelligence) * 0.75 * randomReal())));
}
void confuse(Army& enemy, Hero& plotter, int days) {
    const int lasts = confusionLasts(plotter, enemy);
    learnFromPlot(plotter);
    enemy.addChaosAction(days, lasts, plotter.InfluenceID);
}
