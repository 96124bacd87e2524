#include "core/DataFolder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/works/GreatWorks.h"
#include "model/works/Settlements.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"

/// How great works found places.

static int upTo(int least, int more) { return least + cut(more * randomReal()); }

static void giveSkills(City& place, const City& senders, const SettlerSkill& skill) {
    for (int i = 0; i < 12; ++i) {
        auto craft = City::DEVELOPMENT[i].value;
        place.*craft = skill.kind == SettlerSkill::Learnt
                           ? cut(senders.*craft * (skill.most - skill.spread * randomReal()))
                           : upTo(0, 100);
    }
    auto masters = [&](std::initializer_list<int City::*> crafts) {
        for (auto craft : crafts) place.*craft = upTo(900, 99);
    };
    if (skill.kind == SettlerSkill::Workshop) place.GongYi = upTo(600, 200), place.YiShu = upTo(500, 200);
    if (skill.kind == SettlerSkill::LandOffice) masters({&City::JunShi, &City::WuQi, &City::KaiHua});
    if (skill.kind == SettlerSkill::SeaOffice) masters({&City::KaiHua, &City::HangHai});
}

/// A place as all begin: without soldiers, governor or neighbours.
static City newcomer(const City* pattern) {
    City place = pattern ? *pattern : City();
    place.CityID.clear(), place.LeaderID.clear(), place.NearCity.clear(), place.Introduction.clear();
    place.LevelID = level::One;
    place.EventID = state::Normal;
    place.NormalSoldier = place.HurtSoldier = place.ArmyCount = 0;
    place.ExtraContent = {}, place.Store = {}, place.filed = {};
    return place;
}
static City draftOf(const Settlement& row, const SettlementGroup& group, const City& senders,
                    const Influence* power) {
    if (row.skill.kind == SettlerSkill::Copied) return newcomer(&senders);
    City place = newcomer(nullptr);
    place.BuildingID = BuildingId(row.building);
    place.People = upTo(row.size.people, row.size.morePeople);
    place.Area = upTo(row.size.land, row.size.moreLand);
    place.ArmyCount = row.extra.garrison, place.Tax = row.extra.tax;
    place.ArmyStyle = IdList<ArmyStyleKind>("S1"), place.BoatStyle = IdList<BoatKind>("B1");
    place.SpecialSkill = SkillId("S9");
    place.TechnologyID = IdList<TechnologyKind>(row.extra.technologies);
    place.Introduction = row.extra.introduction;
    place.MinZhong = place.NongYe = place.GongYe = place.ShangYe = place.ChengFang = place.ZhiAn =
        place.MinSheng = row.extra.government ? row.extra.government : group.government;
    place.ShengYu = group.renown;
    place.FoodPrice = power ? power->FoodPrice : 1;
    place.CultureID = group.culture == SettlementGroup::Han         ? culture::Han
                      : group.culture == SettlementGroup::OfSenders ? senders.CultureID
                      : power                                       ? power->CultureID
                                                                    : CultureId();
    giveSkills(place, senders, row.skill);
    const City* region = getCity(CityId(row.extra.region));
    place.AreaID = (region ? *region : senders).AreaID;
    return place;
}

/// A market that sells at its own prices and buys nothing.
static void setPrices(const City& market, const std::string& prices) {
    for (Speciality* goods : market.getCitySpeciality()) {
        goods->Sell = 0;
        if (prices[0] == 'x') goods->Buy *= std::atoi(prices.c_str() + 1);
        for (auto& price : split(prices, ','))
            if (price.starts_with(goods->Name + " "))
                goods->Buy = std::atoi(price.c_str() + goods->Name.size());
        goods->dealData();
    }
}

/// The land was painted when these were towns. Where one has become a city, its corner lies elsewhere.
static const IdList<CityKind> paintedAsTowns("C99,C195,C267,C721,C729");
MapPoint cornerOf(const Settlement& site, const City& from) {
    MapPoint corner{from.nX, from.nY};
    if (paintedAsTowns.has(from.CityID)) {
        const PlaceShape &now = shapeOf(from.LookID), &then = shapeOf(look::Town);
        corner.x += int(now.x) - int(then.x), corner.y += int(now.y) - int(then.y);
    }
    return {corner.x + site.x, corner.y + site.y};
}

static void found(const Settlement& row, const SettlementGroup& group, InfluenceId owner) {
    const City *from = getCity(CityId(row.from)), *senders = getCity(CityId(row.senders));
    if (!from || !senders)
        return Log(std::string("Nobody founds ") + row.name + ": there is no " +
                   (from ? row.senders : row.from));
    const auto [x, y] = cornerOf(row, *from);
    for (const City& other : story().tCity)
        if (other.nX == x && other.nY == y) return; // it stands already

    City draft = draftOf(row, group, *senders, getInfluence(owner));
    draft.Name = row.name;
    for (auto& later : row.extra.later)
        if (story().nGameYear >= later.year) draft.Name = later.name;
    draft.InfluenceID = owner;
    draft.LookID = LookId(row.look);
    draft.nX = x, draft.nY = y;
    City* place = draft.addCity();
    if (!place) return;
    if (row.skill.kind == SettlerSkill::Copied) place->setNextNeed();
    place->setNearCity(x, y, 1000);
    place->setNewCityToNearCity();
    if (row.goods == std::string("*")) place->setNewCitySpeciality();
    else
        for (auto& goods : split(row.goods, ',')) place->setNewSpeciality2City(goods);
    if (*row.extra.prices) setPrices(*place, row.extra.prices);
    if (place->isOfPlayer() && !place->ArmyCount) announceOf(news::Reminder, *place, "新设，尚无守军。");
}

void foundPlaces(const GreatWork& work, InfluenceId power) {
    for (const SettlementGroup& group : settlementGroups())
        if (group.work == work.kind)
            for (const Settlement& row : group.places) found(row, group, power);
}
