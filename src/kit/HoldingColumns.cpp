#include "kit/HoldingColumns.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/HeroColumns.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

std::vector<HoldingLine> holdingsOf(const Hero& owner) {
    std::vector<HoldingLine> all;
    for (auto& [place, owned] : owner.ExtraContent.properties)
        if (getCity(place)) all.push_back({owner.HeroID, place, owned});
    return all;
}

std::vector<HoldingLine> holdingsIn(CityId place) {
    std::vector<HoldingLine> all;
    for (const Hero* owner : story().getAllHero())
        if (const Property* owned = owner->ExtraContent.property(place); owned && !owned->empty())
            all.push_back({owner->HeroID, place, *owned});
    return all;
}

std::vector<Column<HoldingLine>> holdingColumns(HoldingsBy first) {
    std::vector<Column<HoldingLine>> all;
    if (first == HoldingsBy::Place)
        all.push_back({"城市", 0, [](const HoldingLine& line) {
                           const City* place = getCity(line.place);
                           return Cell(place ? place->Name : "");
                       }});
    else
        all.push_back({"姓名", 0, [name = heroNameColumn()](const HoldingLine& line) {
                           const Hero* owner = getHero(line.owner);
                           return owner ? name.cell(*owner) : Cell("");
                       }});
    static constexpr std::pair<const char*, double Property::*> goods[] = {{"金钱", &Property::money},
                                                                           {"房屋", &Property::house},
                                                                           {"土地", &Property::area},
                                                                           {"仆人", &Property::servant},
                                                                           {"家口", &Property::people}};
    for (auto& [caption, member] : goods)
        all.push_back({caption, 170,
                       [member = member](const HoldingLine& line) { return Cell(line.owned.*member); },
                       nullptr, true});
    return all;
}
