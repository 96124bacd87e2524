#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class City;

/// The state's land in many places is let to tenants, who pay each month out of the stores of their places.
struct Lease {
    static constexpr auto kind = "R96";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    InfluenceId power;
    int rent = 1;     ///< 1 to 8, the dearest
    double share = 1; ///< of the tenants to whom it was offered
    int days = 0;     ///< as agreed
    std::vector<CityId> places;
    void describe(auto& form) {
        form.object(power), form.member("rent", rent), form.member("farmer", share);
        form.member("days", days), form.member("city", places);
    }
    bool onDay(Action& order);
    void onLastDay() { giveBack(); }
    std::string line() const;

    struct Due {
        City* place;
        int land = 0;
        double price = 0, money = 0;
    };
    std::vector<Due> due(int daysLeft) const; ///< this month, in the places that the power still has
    double compensation(int daysLeft) const;  ///< in grain, for ending it early
    void giveBack() const;                    ///< the land is the state's to use again
};

/// "官田出租"
struct LeaseOrder {
    int share = 0, rent = 0, term = 0; ///< places in the tables

    struct Choice {
        const char* name;
        double value;
    };
    static constexpr Choice shares[] = {
        {"全部", 1}, {"八成", 0.8}, {"五成", 0.5}, {"三成", 0.3}, {"一成", 0.1}};
    static constexpr Choice rents[] = {{"昂贵", 8}, {"较高", 6}, {"适中", 4}, {"较低", 2}, {"实惠", 1}};
    static constexpr Choice terms[] = {
        {"十年", 3600}, {"八年", 2880}, {"五年", 1800}, {"三年", 1080}, {"一年", 360}};

    static LeaseOrder proposal() { return {.rent = 4, .term = 4}; } ///< what costs no loyalty
    double tenants() const;                                         ///< households that it reaches
    double offered() const;                                         ///< land for them, ten mu each
    double let() const;                                             ///< as far as the places have any
    double income() const; ///< in the first month, if the places can pay
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    Lease lease() const;
};
