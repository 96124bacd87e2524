#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/family/Marriage.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "model/world/World.h"
#include <algorithm>
#include <nlohmann/json.hpp>

/// What foreign countries send once a silk road leads to them. The better the gift, the more friendship it
/// uses up.

static int upTo(int count) { return cut(count * randomReal()); }
static void settle(TradeCountry& country, int cost, int type, const std::string& news) {
    country.Friendly -= cost;
    country.dealData();
    notify(type, news);
}
static City* anyHub(const Influence& power) {
    City *land = power.getTradeLandCity(), *sea = power.getTradeWaterCity();
    return land && sea ? (randomReal() < 0.5 ? land : sea) : land ? land : sea;
}

static void sendCraftsmen(TradeCountry& country, const Influence& power) {
    static const ::CultureId west("C7");
    City* hub = anyHub(power);
    if (!hub) return;
    StoryInfo& game = story();
    for (int i = 0; i < 6; ++i) {
        Hero man;
        man.CultureID = west;
        man.FamilyName = game.getHeroFamilyName_Random(west);
        man.Name = game.getHeroLastName_Random(man.Sex, west, man.FamilyName);
        man.Name2 = game.getHeroName2_Random(west);
        man.BirthRound = game.nGameRounds - cut((20 + 15 * randomReal()) * 36);
        man.DeathRound = man.BirthRound + (60 + cut(std::ceil(20 * randomReal()))) * 36;
        man.Place = country.Name;
        man.Introduction = country.Name + "派遣前来的能工巧匠。";
        man.HealthyID = health::Adult, man.StatusID = condition::Well, man.IdentityID = identity::Official;
        man.InfluenceID = power.InfluenceID, man.Position = hub->CityID;
        man.Control = 75 + upTo(15), man.Power = 40 + upTo(20), man.Intelligence = 80 + upTo(15),
        man.Knowledge = 80 + upTo(15);
        man.Honor = 100, man.ArmyCount = 10000, man.Friendly = 30 + upTo(60), man.Income = 10;
        man.PersonalityID = game.getHeroPersonality_Random(), man.GiftID = game.getHeroGift_Random();
        man.AmbitionID = ambition::None, man.QualityID = quality::Loyal;
        man.ShenNong = man.ShenGong = man.isShow = man.isAction = 1;
        const std::string face = "story/Roziz_IzaVav/images/roma/" + std::to_string(upTo(31)) + ".jpg";
        man.ThumbPath = encodeJSON({{"thumb", Json::array({{{"type", 0}, {"path", face}}})}});
        man.addHero();
    }
    settle(country, 200, notice::Craftsmen,
           "为表两国友好，" + country.Name + "送来了六名能工巧匠，供我国差遣。");
}

static void sendTreasures(TradeCountry& country, const Influence& power) {
    Items gifts = story().getItem4TradeGift();
    if (gifts.empty()) return;
    gifts.resize(std::min<std::size_t>(4, gifts.size()));
    std::string names;
    for (Item* gift : gifts) {
        gift->DiscoverType = 0, gift->InfluenceID = power.InfluenceID;
        gift->dealData();
        names += (names.empty() ? "" : "、") + gift->Name;
    }
    settle(country, 100, notice::ForeignGift,
           "为表两国友好，" + country.Name + "送来了宝物（" + names + "）。");
}

void TradeCountry::addSpeciality2Trade(City& place) {
    for (const ForeignGood& good : sold().value_or(std::vector<ForeignGood>())) {
        if (place.isHaveSpecialityByName(good.name)) continue;
        Speciality draft;
        draft.Name = good.name, draft.CityID = place.CityID;
        draft.Sell = good.sell, draft.Capacity = good.capacity;
        story().addSpeciality(draft);
    }
}
static void sendGoods(TradeCountry& country, const Influence& power) {
    City* hub = anyHub(power);
    if (!hub) return;
    country.addSpeciality2Trade(*hub);
    for (const ForeignGood& good : country.sold().value_or(std::vector<ForeignGood>()))
        if (Speciality* stock = hub->getCitySpecialityByName(good.name)) {
            stock->Count = sum(stock->Count, 10000);
            stock->dealData();
        }
    settle(country, 50, notice::ForeignGift,
           "为表两国友好，" + country.Name + "送来了他们国家的特产，每款10000件，已送到" + hub->Name + "。");
}

static void sendShipwrights(TradeCountry& country, const Influence& power) {
    City* place = power.getAddBoatTargetCity();
    if (!place || place->HangHai >= City::MAX_PROPERTY) return;
    place->HangHai += 50;
    place->dealData();
    settle(country, 80, notice::Seafaring,
           country.Name + "的船工到" + place->Name + "参观，城里的航海文化大大提高。");
}
static void sendArtisans(TradeCountry& country, const Influence& power, const char* goods, int City::*craft,
                         const char* what) {
    City* place = power.getTargetCity2Speciality(goods);
    if (!place) return;
    place->*craft += 100;
    place->dealData();
    settle(country, 20, notice::Crafts,
           country.Name + "的工匠到" + place->Name + "参观，城里的" + what + "文化大大提高。");
}
static void sendMissionaries(TradeCountry& country, const Influence& power) {
    const Cities places = power.getCityList();
    if (places.empty()) return;
    for (City* place : places) place->ZongJiao += 1 + upTo(4), place->dealData();
    settle(country, 40, notice::Religion, country.Name + "的传教士到访 ，我国的宗教文化有所提高。");
}

/// Who has built a silk road, or taken the office where it ends.
static bool isOnSilkRoad(const Influence& power) {
    return power.isEvent(marker::LandSilkRoad) || power.isEvent(marker::SeaSilkRoad) ||
           power.getTradeLandCity() || power.getTradeWaterCity();
}

void TradeCountry::refreshTradeEvent() {
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power || !isOnSilkRoad(*power)) return;
    if (EventID == fortune::Normal || EventID == fortune::Harvest) {
        if (Friendly > 300) return power->getTradeLandCity() ? sendCraftsmen(*this, *power) : void();
        if (Friendly > 250) return sendTreasures(*this, *power);
        if (Friendly > 200) return sendGoods(*this, *power);
        if (Friendly > 150) return sendShipwrights(*this, *power);
        if (Friendly > 130) return sendArtisans(*this, *power, "丝绸", &City::GongYi, "工艺");
        if (Friendly > 110) return sendArtisans(*this, *power, "瓷器", &City::YiShu, "艺术");
        if (Friendly > 100) return sendMissionaries(*this, *power);
        if (Friendly <= 30) return;
    } else if (getEventName().empty()) return;
    if (GlobalConstant::world)
        GlobalConstant::world->reports<TradeCountryEvent>().push_back({CountryID, EventID});
}

void TradeCountry::getWifeByTradeCountry(City& place) {
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    Hero* ruler = power ? power->Leader() : nullptr;
    if (!ruler) return;
    Hero bride = makeBride(CultureID);
    bride.Place = Name;
    bride.Control = upTo(20), bride.Power = upTo(20), bride.Intelligence = upTo(80),
    bride.Knowledge = upTo(80);
    bride.Introduction = bride.getFullName() + "，生于" + getYeartoString(bride.BirthRound) + "年，" + Name +
                         "国的公主。在" + getYeartoString(story().nGameRounds) + "年许配给" +
                         power->InfluenceName + "的" + ruler->getFullName() + "作为妃子。";
    bride.ThumbPath = story().getHeroIcon_Random(bride.Sex, "T2", CultureID);
    marry(bride, *ruler, *power, place);
}
