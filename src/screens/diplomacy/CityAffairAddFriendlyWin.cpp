#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/city/City.h"
#include "model/diplomacy/GiftOrder.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "赠予交好": an envoy brings gifts.
struct CityAffairAddFriendlyWin : EnvoyForm<GiftOrder> {
    explicit CityAffairAddFriendlyWin(CityId city) : EnvoyForm("赠予交好", city, Counterparts::Others) {
        gift("mMoney", order.money, &Influence::Money);
        gift("mFood", order.food, &Influence::Food);
        extra("割让城池", [this] {
            showAlert("割让的据点必须先清空城内官员、部队和囚犯。" + order.hindrance(),
                      whileOpen([this] { choosePlace(); }));
        });
    }
    /// What one has asked for isn't given to another by mistake.
    void targetChosen() override { order.offerReady(); }
    void choosePlace() {
        pickCities({.city = city,
                    .source = CityWish::Empty,
                    .chosen = {order.place},
                    .also = order.ready(),
                    .none = "不割让"},
                   whileOpen([this](const std::vector<CityId>& places) {
                       order.place = places.empty() ? CityId() : places.front();
                       refresh();
                   }));
    }
    void show() override {
        EnvoyForm::show();
        const City* place = getCity(order.place);
        setText("mExtra", place ? place->Name : "选择据点");
    }
};
template <>
const bool entered<CityAffairAddFriendlyWin> = enterWindow<CityAffairAddFriendlyWin, CityId>({"赠予交好"});
