#include "model/goods/Item.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/rules/RulesCity.h"

bool isSearched(const City& place) {
    return (place.isMatchCityLook(PlaceKind::SettledPlace) ||
            place.isMatchCityLook(PlaceKind::ScenicOrMine)) &&
           !place.isMatchCityLook(PlaceKind::Market);
}

void Item::dealData() { story().changed(*this); }

std::string Item::getStyle() const {
    auto* style = story().getItemStyle(StyleID);
    return style ? style->Style : "";
}
bool Item::isEquipment() const { return story().getItemFromHero(ItemID, StyleID); }

std::string Item::getItemIntroduction() const {
    std::string text = Introduction;
    if (Influence* power = getInfluence(InfluenceID)) {
        Hero* holder = story().getItemFromHero(ItemID, StyleID);
        text += " 归" + power->InfluenceName + (holder ? "的" + holder->getFullName() : "") + "所拥有。";
    } else text += " 尚未被任何势力所拥有。";
    if (City* place = getCity(CityID)) text += "发现地：" + place->Name + "。";
    return text;
}
