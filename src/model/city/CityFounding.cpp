#include "core/Distance.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"

/// How a place is tied to those around it, and what goods a new one brings forth.

Cities City::getNearCity() const {
    Cities places;
    for (CityId id : NearCity)
        if (City* place = id == CityID ? nullptr : getCity(id)) places.push_back(place);
    return places;
}
Cities City::getNearCity2Influence(InfluenceId power) const {
    Cities places = getNearCity();
    std::erase_if(places, [&](City* place) { return place->InfluenceID != power; });
    return places;
}

void City::setNearCity(int x, int y, int radius) {
    NearCity.clear();
    for (City* place : story().getNormalCityList())
        if (place != this && isHit(x, y, place->nX, place->nY, radius)) NearCity.add(place->CityID);
    dealData();
}
void City::setNewCityToNearCity() {
    if (NearCity.empty()) return;
    for (City* near : getNearCity())
        if (near->NearCity.add(CityID)) near->dealData();
    if (!isMatchCityLook(PlaceKind::ScenicPlace)) return;
    NearCity.clear();
    dealData();
}

static void addGoods(const City& city, const Speciality& pattern, int count) {
    Speciality goods = pattern;
    goods.SpecialityID.clear();
    goods.CityID = city.CityID;
    goods.Count = count;
    story().addSpeciality(goods);
}
void City::setNewSpeciality2City(const std::string& name) {
    if (Speciality* pattern = story().getNewCitySpeciality(name)) addGoods(*this, *pattern, 0);
}

struct GoodsOfLook {
    LookId look;
    std::vector<std::string> names;
    bool fourOfThem = false; ///< drawn, otherwise all
};
void City::setNewCitySpeciality() {
    static const GoodsOfLook known[] = {
        {look::SiegeSchool, {"钢弩", "铁甲", "弩炮"}},
        {look::TroopSchool, {"铁剑", "钢枪", "铁鞍", "铁甲"}},
        {look::MilitaryFarm, {"鱼肉", "牛肉", "羊肉"}},
        {look::Pastures, {"鱼肉", "牛肉", "羊肉"}},
        {look::RecruitingTown, {"铁甲", "钢枪", "钢弩", "铁鞍"}},
        {look::WeavingMill, {"丝绸", "瓷器", "茶叶", "器皿"}},
        {look::Academy, {"书籍", "字画", "玉雕"}},
        {look::AncestralTemple, {}},
        {look::AltarOfHeaven, {}},
        {look::PostStation, {}},
        {look::Kiln, {"青砖", "青砖", "青砖", "青砖"}},
        {look::Pottery, {"粘土", "粘土", "粘土", "陶瓷"}},
        {look::NavalSchool, {"铁甲", "弩炮", "钢弩"}},
        {look::Port, {"鱼肉", "海盐", "珍珠", "鳖甲", "龟甲", "鱼油", "香料", "玳瑁", "鱼翅"}, true},
        {look::Pass, {"钢弩", "钢枪", "铁鞍", "铁甲", "铁剑", "盾牌"}, true}};
    for (auto& goods : known) {
        if (LookID != goods.look) continue;
        auto names = goods.names;
        if (goods.fourOfThem) names = randomSort(names), names.resize(4);
        for (auto& name : names) setNewSpeciality2City(name);
        return;
    }
    Specialities patterns = story().getNewCitySpecialityList();
    for (std::size_t i = std::min<std::size_t>(4, patterns.size()); i > 0; --i) {
        Speciality* pattern = *randomOf(patterns);
        addGoods(*this, *pattern, pattern->Count);
    }
}
