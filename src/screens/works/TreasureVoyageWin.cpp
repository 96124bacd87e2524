#include "core/Text.h"
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/works/TreasureVoyage.h"
#include "model/works/VoyageStages.h"

/// "船队出海": the ports, their days and what the first stage takes.
struct TreasureVoyageWin : FormOf<VoyageOrder> {
    explicit TreasureVoyageWin(CityId city) : FormOf("TreasureVoyageWin", city) {
        struct Port {
            int number;
            const VoyageStage* stage;
        };
        auto& ports = part<SortedList>("mPorts");
        ports.setColumns<Port>({{"程", 90, [](const Port& port) { return port.number; }},
                                {"前往", 0, [](const Port& port) { return port.stage->port; }},
                                {"天数", 130, [](const Port& port) { return port.stage->days; }}});
        std::vector<Port> all;
        for (const VoyageStage& stage : voyageStages()) all.push_back({int(all.size()) + 1, &stage});
        ports.setRows(all);
        speaker = [admiral = admiral()] { return admiral; };
    }
    HeroId admiral() const {
        const Army* fleet = order.fleet();
        return fleet ? fleet->LeaderID : HeroId();
    }
    void show() override {
        std::vector<Figure> figures;
        for (const VoyageOrder::Price& price : order.firstPrice())
            figures.push_back({price.what, doNumber(price.needed),
                               price.have < price.needed ? "现有" + doNumber(price.have) : "", false});
        showFigures(part<stage::Box>("mPrice"), figures, 1, 1);
    }
    std::string advice() const override {
        const Army* fleet = order.fleet();
        const Hero* leader = fleet ? fleet->Leader() : nullptr;
        if (!leader) return "";
        int days = 0;
        for (const VoyageStage& stage : voyageStages()) days += stage.days;
        return leader->getFullName() + "率船队出海，往返约" + std::to_string(days) + "天。" +
               VoyageOrder::wholePrice() + "，逐程支取；不敷时船队在港中等候。" + leader->fateOfArmy() + "。";
    }
};
template <>
const bool entered<TreasureVoyageWin> = enterWindow<TreasureVoyageWin, CityId>({"船队出海",
                                                                                VoyageOrder::refusalAt});
