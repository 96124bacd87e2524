#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "kit/PowerColumns.h"
#include "model/city/City.h"
#include "model/family/KingshipOrder.h"
#include "model/influence/Influence.h"
#include "screens/round/ReportQueue.h"

using namespace stage;

/// "割据称王": what a ruler needs to call himself king where he lives.
struct InfluenceToKingWin : FormOf<KingshipOrder> {
    explicit InfluenceToKingWin(CityId city) : FormOf("InfluenceToKingWin", city) {
        auto& list = part<SortedList>("mConditions");
        list.setColumns(conditionColumns(240));
        list.empty = "此地没有王都的旧名。";
    }
    void show() override { part<SortedList>("mConditions").setRows(order.conditions()); }
    std::string advice() const override {
        const City& seat = *getCity(city);
        return "称王之后，国号改为“" + seat.getInfluence()->getInfluenceNameToKing2(seat) + "国”。";
    }
    std::string question() override { return "陛下当真要在" + getCity(city)->Name + "称王吗？"; }
    void answer(const std::string&) override { finish("", showTurnResult); }
};
template <>
const bool entered<InfluenceToKingWin> = enterWindow<InfluenceToKingWin, CityId>({"割据称王",
                                                                                  KingshipOrder::refusalAt});
