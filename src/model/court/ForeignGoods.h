#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/court/Errand.h"

class Meeting;
class Speciality;

/// Goods of foreign places that the state buys or seizes: only what it makes itself, for there it has stores.
struct GoodsErrand : Errand {
    SpecialityId goods; ///< the stock of one place
    void describe(auto& form) { form.object(goods), Errand::describe(form); }

  protected:
    bool goesOn(const char* what, const std::string& lost,
                bool hostile = false) const; ///< not against our own corps
};
/// "物资采购"
struct Acquisition : GoodsErrand {
    static constexpr auto kind = "R110";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    int count = 0, price = 0; ///< price for each
    void describe(auto& form) {
        GoodsErrand::describe(form), form.member("count", count), form.member("price", price);
    }
    bool onDay(Action&) const { return goesOn("采购", ""); }
    void onLastDay() const;
    std::string line() const;
};
/// "掠夺资源"
struct Plunder : GoodsErrand {
    static constexpr auto kind = "R109";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CityId from;
    int soldiers = 0;
    void describe(auto& form) {
        GoodsErrand::describe(form), form.member("city", from), form.member("armycount", soldiers);
    }
    bool onDay(Action&) const; ///< whatever stops them, its men come home
    void onLastDay() const;
    std::string line() const;
    double attack() const, defence() const; ///< it succeeds when the first is greater

  private:
    City* home() const; ///< where its men return to; null when their power holds nothing
    void dismiss() const;
};

struct AcquisitionOrder {
    HeroId official;
    SpecialityId goods;
    int count = 0;

    static AcquisitionOrder proposal();
    std::vector<Hero*> officials() const;
    std::vector<Speciality*> offered() const; ///< by whoever isn't at war with us
    int days() const, price() const;          ///< price for each: friends sell cheaply, thieves pay dearly
    int room() const;                         ///< in our stores
    int most() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
struct PlunderOrder {
    CityId place;
    SpecialityId goods;
    int soldiers = 0;

    static PlunderOrder proposal();
    static std::string refusalAt(const Meeting& court);
    std::vector<City*> places() const;        ///< whose governors attend; they lead the men
    std::vector<Speciality*> offered() const; ///< of all peoples of another culture, but for our corps
    int days() const, most() const;
    int room() const; ///< in our stores
    Plunder plunder() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
