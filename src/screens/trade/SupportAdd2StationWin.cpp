#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/StationOrder.h"

/// A new standing order of support: which army, and the men for each of its troops.
struct SupportAdd2StationWin : FormOf<SupportOrder> {
    explicit SupportAdd2StationWin(CityId station);
    void show() override;
    std::string advice() const override;
};
template <> const bool entered<SupportAdd2StationWin> = enterWindow<SupportAdd2StationWin, CityId>();

static std::string numbered(const char* name, int slot) { return name + std::to_string(slot + 1); }

SupportAdd2StationWin::SupportAdd2StationWin(CityId station) : FormOf("SupportAdd2StationWin", station) {
    onClick("mArmy", [this] {
        chooseFrom<Army>(
            "选择部队",
            {{"部队", 0, [](const Army& a) { return Cell(a.Name); }},
             {"兵力", 160, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
             {"伤兵", 130, [](const Army& a) { return Cell(a.getHurtSoldier()); }, nullptr, true}},
            order.armies(), {getArmy(order.army)}, 1, whileOpen([this](auto chosen) {
                order.setArmy(chosen.empty() ? ArmyId() : chosen.front()->ArmyID);
                refresh();
            }));
    });
    part<OfficerSlot>("mHero").choose = [this] {
        chooseFrom<Hero>("执行人", heroColumns(part<OfficerSlot>("mHero").figures), order.officers(),
                         {getHero(order.officer)}, 1, whileOpen([this](const std::vector<Hero*>& chosen) {
                             order.officer = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                             refresh();
                         }));
    };
    speaker = [this] { return order.officer; };
    for (int i = 0; i < 5; ++i) amount(numbered("mMen", i), order.men[i], [] { return 50000; });
}

void SupportAdd2StationWin::show() {
    const Army* army = getArmy(order.army);
    setText("mArmy", army ? army->Name : "点此选择");
    part<OfficerSlot>("mHero").set(order.officer ? std::vector{order.officer} : std::vector<HeroId>());
    for (int i = 0; i < 5; ++i) {
        const bool used = army && army->ArmyStyle[i] && army->ArmyCount[i] > 0;
        setShown(numbered("mMen", i), used);
        if (used) part<Amount>(numbered("mMen", i)).setCaption(army->getArmyStyleName(army->ArmyStyle[i]));
    }
    const City& place = *getCity(city);
    const Influence* power = place.getInfluence();
    const auto stations = power ? stationsNear(*power, place.nX, place.nY) : std::vector<City*>();
    int recruits = 0;
    for (const City* station : stations) recruits += station->ArmyCount;
    const SupportCost cost = order.cost();
    auto beside = [&](const char* part, double need, double there) {
        this->part<stage::ValueField>(part).set(doNumber(need) + " / " + doNumber(there), "", need <= there);
    };
    beside("mRecruits", cost.men, recruits);
    beside("mMoney", cost.money, power ? power->Money : 0);
    std::string goods;
    for (auto& [name, need] : cost.goods)
        goods += (goods.empty() ? "驿站须备：" : "、") + name + doNumber(need) + "（存" +
                 doNumber(storedAt(stations, name)) + "）";
    setText("txtGoods", goods.empty() ? "这些兵种不须另备物资。" : goods);
}
std::string SupportAdd2StationWin::advice() const {
    return "每十日一次，驿站从驻军中派出援兵，并把伤兵接回。部队离驿站太远时送不到。";
}
