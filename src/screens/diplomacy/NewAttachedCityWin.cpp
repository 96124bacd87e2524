#include "model/action/Timed.h"
#include "model/court/Capital.h"
#include "screens/diplomacy/LandForm.h"

/// What is being built there ends when another lord gets the place.
static std::string lostWorks(const FiefOrder& order) {
    std::string text;
    if (const Influence* power = order.we())
        for (const Action* works : running<CapitalWorks>(power->InfluenceID))
            if (const City* place = getCity(contentOf<CapitalWorks>(*works).place);
                place && std::ranges::count(order.places, place->CityID))
                text += place->Name + "兴建国都将中止，物料尽失。";
    return text;
}

/// "赐地封侯": an officer becomes our vassal, with land of his own.
struct NewAttachedCityWin : LandForm<FiefOrder> {
    explicit NewAttachedCityWin(CityId city) : LandForm("赐地封侯", city) {}
    std::string advice() const override {
        return lostWorks(order) + LandForm::advice() + "受封者自立一方，成为我方属国，每季进贡。";
    }
};
template <>
const bool entered<NewAttachedCityWin> = enterWindow<NewAttachedCityWin, CityId>({"赐地封侯",
                                                                                  FiefOrder::refusalAt});
