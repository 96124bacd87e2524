#pragma once
#include "core/Id.h"
#include "model/orders/Price.h"
#include <optional>
#include <string>

/// What an official asks of the ruler in a meeting. It keeps ids and is tested again when it is answered.
struct Proposal {
    int type = 0; ///< 1 to 20, a row of the table in Proposal.cpp
    HeroId hero;  ///< who speaks
    HeroId accused;
    CityId city;
    ArmyId army;
    ActionId work;
    std::string name; ///< of what is to be built, or of a people
    int people = 0, money = 0, food = 0;

    /// The next who has something to say; he has acted, whatever the ruler answers. None: nobody speaks up in
    /// this meeting any more.
    static std::optional<Proposal> next();

    std::string words() const; ///< marked-up, as news is
    /// The ruler himself says how much money and food he grants, and hears what they would do.
    bool wantsGrant() const { return type <= 5; }
    std::string expected(int money, int food) const;
    Prices prices() const; ///< of a yes: who loses his post

    struct Reply {
        std::string words; ///< "": nothing is said
        bool ofRuler = false;
    };
    Reply accept(int money = 0, int food = 0) const;
    Reply refuse() const; ///< whoever has brought a false charge goes to prison, as he was warned
};
