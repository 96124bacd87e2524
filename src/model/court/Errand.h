#pragma once
#include "core/Id.h"
#include <string>

class City;
class Hero;

/// State business for which the court has sent an official away: the orders that run on until he is done hold
/// one as their first part. What he could do, and what would stick to his hands, was known when he left.
///
///     struct Levy : Errand { …
///         void describe(auto& form) { form.object(place), Errand::describe(form), … } };
///     file(Levy{Errand::of(official), place}, 30);
struct Errand {
    InfluenceId power;
    HeroId hero;
    double corrupted = 0; ///< 0 to 72.4, as `getHeroCorruptedValue` says
    int total = 0;        ///< of his four abilities

    static Errand of(const Hero& official);
    void describe(auto& form) {
        form.member("influence", power), form.member("hero", hero);
        form.member("hero_corrupted", corrupted), form.member("hero_total", total);
    }
    /// Null once he has died or serves somebody else, or the power isn't the player's: his business comes to
    /// nothing.
    Hero* official() const;
    std::string whyLost() const; ///< "张三已故", as part of a sentence; "" while he is there
    /// He enriches himself, by what he was when he left.
    void graft(City* place) const;
};

/// What somebody of this corruption keeps for himself: money, houses and servants, in one of the places where
/// he owns something already, else in the given one. Whoever stays below 15 keeps nothing.
void graft(Hero& official, double corrupted, City* place);
