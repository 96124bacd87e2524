#pragma once
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/court/Decree.h"

class Meeting;

/// "锻造兵器": men of a garrison are armed anew. When the smiths are done they stand in their place as a
/// field army, which waits for somebody to lead it.
struct Forging {
    static constexpr auto kind = "R101";
    static constexpr Ending ending{Then::GoesOn, Then::ComesHome};
    CityId place;
    Army army;
    void describe(auto& form) {
        form.object(place), form.member("Name", army.Name);
        form.member("ArmyStyle", army.ArmyStyle), form.member("ArmyCount", army.ArmyCount);
        form.member("BoatStyle", army.BoatStyle), form.member("FormationID", army.FormationID);
        form.member("ArmyType", army.ArmyType), form.member("Status", army.Status);
        form.member("Morale", army.Morale), form.member("Experience", army.Experience);
        form.member("InfluenceID", army.InfluenceID), form.member("CultureID", army.CultureID);
        form.member("Position", army.Position), form.member("FromCity", army.FromCity);
        form.member("RetreatCity", army.RetreatCity), form.member("AddRound", army.AddRound);
    }
    bool onDay(Action& forging) const;
    void comeHome() const; ///< without their new arms
    std::string line() const;
};

struct ForgingOrder {
    static constexpr int mostMen = 60000;
    CityId place;
    std::string name;
    ArmySlots<ArmyStyleId> troops;
    ArmySlots<int> men;
    int term = 0;

    static ForgingOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<City*> places() const;
    std::vector<ArmyStyleId> kinds() const; ///< the place's own, and all whose arms can be forged
    int most(int slot) const;               ///< men whom the other bodies leave of the garrison
    void clear() { troops = {}, men = {}; } ///< another place has other men

    /// What is needed of a good. One that runs short is made from others, which follow it.
    struct Need {
        std::string goods;
        double amount = 0;
        int stock = 0;
        int depth = 0; ///< 1: a material, 2: a material's material …
        bool covered = true;
        int missing() const;
    };
    std::vector<Need> needs() const;
    static double fee(const std::string& goods); ///< for forging one
    Army army() const;
    int days() const, money() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
