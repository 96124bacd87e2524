#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "model/city/City.h"
#include "model/world/World.h"
#include "screens/city/PlaceWindow.h"

/// The full record of any place, whoever holds it: opened from lists and pickers. Nothing can be ordered
/// here.
class CityDetailsWin : public PlaceWindow {
  public:
    explicit CityDetailsWin(CityId city);

  protected:
    void showAdvice(const City& city) override;

  private:
    stage::Button* mark; ///< chosen while the finder lists the place
};

template <> const bool entered<CityDetailsWin> = enterWindow<CityDetailsWin, CityId>();

/// Every good in the store of a place: the page of its market.
struct CityAffairStoreListWin : CityDetailsWin {
    explicit CityAffairStoreListWin(CityId city) : CityDetailsWin(city) {
        part<stage::Tabs>("mTabs").choose(2);
    }
};
template <> const bool entered<CityAffairStoreListWin> = enterWindow<CityAffairStoreListWin, CityId>();

static const windows::Captions detailOrders = "本城人物 资产信息 民户构成";

CityDetailsWin::CityDetailsWin(CityId id) : PlaceWindow(id) {
    knowsAll = true;
    const City* here = place();
    for (auto& caption : detailOrders)
        if (caption != "民户构成" || (here && !here->isMatchCityLook(PlaceKind::StateWork)))
            addOrder(caption);
    mark = &addOrder("定位", [this] {
        if (City* here = getCity(city)) {
            here->setGetPosition(!here->isGetPosition());
            if (GlobalConstant::world) GlobalConstant::world->uncover(*here);
        }
        refresh();
    });
    addOrder("取消", [this] { close(); });
}

void CityDetailsWin::showAdvice(const City& here) {
    mark->setChosen(here.isGetPosition());
    setText("txtAdvice", here.isGetPosition() ? "已记入定位名单，可从地图上的定位随时回到这里。"
                         : here.Introduction.empty() ? here.getCityArea() + "之地。"
                                                     : here.Introduction);
}
