#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/family/AbdicationOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Kin.h"
#include "screens/family/PalaceForm.h"

/// "退位让贤": the ruler names who follows him, and goes.
struct InfluenceLeaderRetireWin : PalaceForm<AbdicationOrder> {
    explicit InfluenceLeaderRetireWin(CityId city)
        : PalaceForm("InfluenceLeaderRetireWin", city, "InfluenceLeaderRetireResultWin") {
        officer("mHero", order.heir, {.source = Offer::Heirs, .title = "选择继任"});
    }
    std::string advice() const override {
        return std::string("陛下退位后即为庶民，离开我方；此后由继任者号令天下。") +
               (order.hasHeirs() ? "" : getHero(order.heir)->getFullName() + "尚无子嗣。");
    }
    std::string question() override {
        const Influence& we = *getCity(city)->getInfluence();
        const Hero& heir = *getHero(order.heir);
        const Influence* corps = corpsOfHeir(heir, we);
        return "传位之后，再无回头之路。" + (corps ? "此举将" + endOfCorps(we, *corps) : "") +
               "当真要让位给" + heir.getFullName() + "吗？";
    }
};
template <>
const bool entered<InfluenceLeaderRetireWin> =
    enterWindow<InfluenceLeaderRetireWin, CityId>({"退位让贤", AbdicationOrder::refusalAt});
