#include "core/Text.h"
#include "model/court/Favour.h"
#include "screens/court/DecreeForm.h"

/// "施恩故土" and "怀柔远夷": which place.
struct FavourWin : DecreeForm<FavourOrder> {
    explicit FavourWin(int number) : DecreeForm(number, FavourOrder::proposal(number)) {
        place("选择据点", &FavourOrder::place, [this] { return order.places(); },
              {"共需金钱", [](const FavourOrder& order) {
                   const double money = order.course().money;
                   return Cell(doNumber(money), -money);
               }});
        rulerDecides = true;
    }
};
template <> const bool entered<FavourWin> = enterDecrees<FavourWin>({40, 41});
