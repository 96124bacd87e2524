#include "model/influence/Bonds.h"
#include "screens/diplomacy/LandForm.h"

/// "赐地封侯": an officer becomes our vassal, with land of his own.
struct NewAttachedCityWin : LandForm<FiefOrder> {
    explicit NewAttachedCityWin(CityId city) : LandForm("赐地封侯", city) {}
    std::string advice() const override {
        return LandForm::advice() + "受封者自立一方，成为我方属国，每季进贡；再友好，日后也" + mayChangeLord +
               "。";
    }
};
template <>
const bool entered<NewAttachedCityWin> = enterWindow<NewAttachedCityWin, CityId>({"赐地封侯",
                                                                                  FiefOrder::refusalAt});
