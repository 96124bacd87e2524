#include "screens/trade/CitySpecialityWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/GoodsTable.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/GoodsOrder.h"

template <>
const bool entered<CitySpecialityWin> =
    enterWindow<CitySpecialityWin, CityId, SpecialityId, std::function<void(SpecialityId)>>(
        {.places = windows::Places::All}, []() -> stage::DisplayObject* {
            const Hero* ruler = getInfluence(GlobalConstant::InfluenceID)->Leader();
            return &openWindow<CitySpecialityWin>(ruler->Position, SpecialityId(), [](SpecialityId) {});
        });

CitySpecialityWin::CitySpecialityWin(CityId market, SpecialityId chosen,
                                     std::function<void(SpecialityId)> then)
    : ChooseWin("选择特产", 1) {
    const City* place = getCity(market);
    const InfluenceId power = place ? place->InfluenceID : InfluenceId();
    list().setColumns<Speciality>({goodsNameColumn(),
                                   {"我方所需", 180,
                                    [power](const Speciality& goods) {
                                        const double wanted = wantedByCities(power, goods.Name);
                                        Cell cell(wanted >= 1 ? doNumber(wanted) : "－", wanted);
                                        if (wanted >= 1) cell.color = "jade";
                                        return cell;
                                    },
                                    nullptr, true},
                                   goodsStockColumn(),
                                   goodsPriceColumn()});
    list().sortBy(1);
    list().empty = "此地还没有可以购入的特产。";
    if (place) list().setRows(place->getCitySpeciality());
    list().setChosen(std::vector<Speciality*>{getSpeciality(chosen)});
    confirmed = [this, then = std::move(then)] {
        const auto goods = list().chosen<Speciality>();
        then(goods.empty() ? SpecialityId() : goods.front()->SpecialityID);
    };
}
