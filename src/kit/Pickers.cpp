#include "kit/Pickers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesCity.h"
#include "kit/CityColumns.h"
#include "kit/HeroColumns.h"
#include "model/city/City.h"
#include "model/diplomacy/EnvoyOrder.h"
#include "model/diplomacy/LandOrders.h"
#include "model/family/AbdicationOrder.h"
#include "model/family/EveningOrder.h"
#include "model/family/MatchOrder.h"
#include "model/family/WeddingOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/orders/Envoys.h"
#include "model/orders/SelectionOrder.h"
#include "stage/Theme.h"

using namespace stage;

template <class Ids, class Find> static auto recordsOf(const Ids& ids, Find find) {
    std::vector<decltype(find(ids[0]))> all;
    for (auto id : ids) all.push_back(find(id));
    return all;
}

// Persons

static std::vector<Hero*> without(std::vector<Hero*> list, HeroId hero) {
    std::erase_if(list, [hero](const Hero* one) { return one->HeroID == hero; });
    return list;
}
template <class Test> static std::vector<Hero*> only(std::vector<Hero*> list, Test test) {
    std::erase_if(list, [&](const Hero* one) { return !test(*one); });
    return list;
}

std::vector<Hero*> heroesOffered(Offer::Source source, const City& place) {
    const StoryInfo& game = story();
    const InfluenceId power = place.InfluenceID;
    const CityId city = place.CityID;
    const Influence* owner = getInfluence(power);
    const HeroId ruler = owner ? owner->LeaderID : HeroId();
    auto idle = [](const Hero& hero) { return hero.isAction <= 0; };
    switch (source) {
    case Offer::Idle: return game.getCityOfficalNoAction(power, city);
    case Offer::Acted: return game.getCityOfficalAction(power, city);
    case Offer::Officials: return game.getCityOffical(power, city);
    case Offer::Free: return game.getHeroNoEmploy(power);
    case Offer::Unhappy: return game.getHeroLowHonor(power);
    case Offer::Movable: return without(game.getArmyOtherHero(power, city), place.LeaderID);
    case Offer::Dismissable: return game.getCityHeroFire(city, place.LeaderID);
    case Offer::IdleMovable: return only(without(game.getArmyOtherHero(power, city), place.LeaderID), idle);
    case Offer::Envoys: return envoysAt(place);
    case Offer::Travellers: return without(envoysAt(place), place.LeaderID);
    case Offer::Researchers: return game.getCityHeroTechnologyDevelopment(0, city, power);
    case Offer::Examiners: return SelectionOrder::examiners(place);
    case Offer::Ambassadors: return ambassadors(place, false);
    case Offer::Builders:
        return only(without(game.getArmyOtherHero(power, city), place.LeaderID),
                    [](const Hero& hero) { return hero.ShenGong > 0 && hero.ShenNong > 0; });
    case Offer::IdleDisloyal:
        return only(game.getInfluenceOfficalNoAction(power),
                    [](const Hero& hero) { return hero.Honor < Hero::MAX_HERO_HONOR; });
    default: break;
    }
    if (!owner) return {}; // the others are asked of a power and its ruler
    switch (source) {
    case Offer::AllOfficials: return game.getOfficalList(power);
    case Offer::Everybody: return game.getHeroList(power);
    case Offer::SingleWomen: return WeddingOrder::brides(place);
    case Offer::Princesses: return game.getInfluenceSinglePrincess2(power, ruler);
    case Offer::Men: return MatchOrder::grooms(place);
    case Offer::AllPeople: return game.getAllHeroBesides(ruler);
    case Offer::Consorts: return EveningOrder::consorts(place);
    case Offer::Children: return game.getNonageChildren(ruler);
    case Offer::IdleBesidesRuler: return game.getCityNoActionHeroBesides(power, city, ruler);
    case Offer::PowerBesidesRuler: return game.getInfluenceHeroBesides(power, ruler);
    case Offer::Heirs: return AbdicationOrder::heirs(place);
    case Offer::BrothersAsHeirs: return game.getHeroBrotherRetire(ruler);
    case Offer::InNoArmy: return without(game.getAllArmyOtherHero(power), ruler);
    case Offer::WithoutPost: return LandOrder::officers(place);
    case Offer::LittlePrincesses: return game.getInfluenceLittlePrincess(ruler);
    case Offer::AmbassadorsOfPower: return ambassadors(place, true);
    default: return {};
    }
}

void openHeroProfile(const std::vector<Hero*>& list, const Hero& hero) {
    std::vector<HeroId> ids;
    int place = 0;
    for (const Hero* one : list) {
        if (one == &hero) place = int(ids.size());
        ids.push_back(one->HeroID);
    }
    windows::open("InfluenceHeroWin", ids, place);
}

void pickHeroes(const HeroWish& wish, std::function<void(std::vector<HeroId>)> then) {
    openWindow<CityAffairHeroListWin>(wish, std::move(then));
}

CityAffairHeroListWin::CityAffairHeroListWin(const HeroWish& wish,
                                             std::function<void(std::vector<HeroId>)> then)
    : ChooseWin(wish.title, wish.most) {
    std::function<void(Hero&)> profile;
    if (windows::exists("InfluenceHeroWin"))
        profile = [this](Hero& hero) { openHeroProfile(list().shown<Hero>(), hero); };
    list().setColumns(heroColumns(wish.figures, profile));
    list().sortBy(1); // the figure that matters most
    list().empty = "没有合适的人物。";
    if (const City* place = getCity(wish.city))
        list().setRows(only(heroesOffered(wish.source, *place),
                            [&](const Hero& hero) { return hero.Knowledge >= wish.knowledge; }));
    list().setChosen(recordsOf(wish.chosen, getHero));
    setFilter([this] {
        askHeroFilter(whileOpen([this](const HeroFilter& filter) {
            list().setChosen(std::vector<Hero*>());
            list().unsort();
            list().keep<Hero>([filter](const Hero& hero) { return fitsHeroFilter(hero, filter); });
        }));
    });
    confirmed = [this, then = std::move(then)] {
        std::vector<HeroId> heroes;
        for (const Hero* hero : list().chosen<Hero>()) heroes.push_back(hero->HeroID);
        if (then) then(heroes);
    };
}

// The filter form

void askHeroFilter(std::function<void(const HeroFilter&)> then) {
    openWindow<InfluenceOfficalFilterWin>(std::move(then));
}

InfluenceOfficalFilterWin::InfluenceOfficalFilterWin(std::function<void(const HeroFilter&)> then)
    : Window("InfluenceOfficalFilterWin") {
    Box& groups = part<Box>("mGroups");
    for (auto& group : heroMarks()) {
        Box& line = groups.add<Box>();
        line.flow = Flow::Row;
        line.gap = Theme::current().size("gap");
        line.valign = Place::Start;
        auto& caption = line.add<Placed<TextField>>(group.title, Theme::current().text("heading"));
        caption.fixedWidth = 90;
        Box& options = line.add<Box>();
        options.flow = Flow::Grid;
        options.columns = 8;
        options.gap = Theme::current().size("tight");
        options.grow = 1;
        std::vector<Button*> buttons;
        for (auto& mark : group.marks) {
            auto& button = options.add<Button>(mark.label, "mark");
            button.name = mark.key;
            buttons.push_back(&button);
        }
        for (Button* button : buttons)
            button->onClick([this, button, buttons, several = group.several] {
                bool chosen = !button->chosen();
                for (Button* other : buttons)
                    if (!several || other == button) {
                        other->setChosen(false);
                        filter.erase(other->name);
                    }
                if (!chosen) return;
                button->setChosen(true);
                filter.insert(button->name);
            });
    }
    onClick("mConfirm", [this, then = std::move(then)] {
        auto next = then;
        close();
        if (next) next(filter);
    });
}

// Places

std::vector<City*> citiesOffered(CityWish::Source source, const City& place) {
    const StoryInfo& game = story();
    const InfluenceId power = place.InfluenceID;
    const Influence* owner = getInfluence(power);
    if (!owner) return {};
    std::vector<City*> all;
    switch (source) {
    case CityWish::Others: return game.getInfluenceCityWithout(power, place.CityID);
    case CityWish::All: return game.getInfluenceCity(power);
    case CityWish::Trading: return game.getInfluenceCityBusiness(power, place.CityID);
    case CityWish::ToGive:
    case CityWish::Empty: all = game.getInfluenceCity(power, PlaceKind::AnyCity); break;
    case CityWish::RoyalSeats: all = game.getKingCityList(power); break;
    }
    const Hero* ruler = getHero(owner->LeaderID);
    std::erase_if(all, [&](const City* city) {
        if (city == &place) return true;
        if (source == CityWish::ToGive) return ruler && city->CityID == ruler->Position;
        return source == CityWish::Empty &&
               !(city->getCityOffical().empty() && city->getCityPrisoner().empty() &&
                 city->getCityArmyList().empty());
    });
    return all;
}

void pickCities(const CityWish& wish, std::function<void(std::vector<CityId>)> then) {
    openWindow<CityHRMoveCityListWin>(wish, std::move(then));
}

CityHRMoveCityListWin::CityHRMoveCityListWin(const CityWish& wish,
                                             std::function<void(std::vector<CityId>)> then)
    : ChooseWin(wish.title, wish.most) {
    // A land of its own lies together, and where armies of ours stand can't be given.
    auto columns =
        cityColumns(wish.source == CityWish::ToGive ? "州 名称 类型 人口 官员 部队" : "名称 类型 人口 官员");
    if (windows::exists("CityDetailsWin")) // a tap anywhere else chooses
        columns.push_back({"", 110, [](const City&) { return "详情"; },
                           [](City& city) { windows::open("CityDetailsWin", city.CityID); }});
    list().setColumns(columns);
    list().sortBy(0);
    list().empty = "没有合适的据点。";
    if (const City* place = getCity(wish.city)) {
        auto cities = citiesOffered(wish.source, *place);
        for (City* one : recordsOf(wish.also, getCity))
            if (one && !std::ranges::count(cities, one)) cities.push_back(one);
        list().setRows(cities);
    }
    list().setChosen(recordsOf(wish.chosen, getCity));
    if (!wish.none.empty()) offerNone(wish.none);
    confirmed = [this, then = std::move(then)] {
        std::vector<CityId> cities;
        for (const City* city : list().chosen<City>()) cities.push_back(city->CityID);
        if (then) then(cities);
    };
}

// Powers

std::vector<Influence*> influencesOffered(const InfluenceWish& wish) {
    const Influence* power = getInfluence(wish.power);
    return power ? counterparts(wish.filter, *power, getCity(wish.city)) : std::vector<Influence*>();
}

std::string standing(const Influence& power) {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    const LeagueRow* relation = we ? we->stance(power.InfluenceID) : nullptr;
    if (!relation) return "";
    std::string text = std::to_string(relation->Friendly);
    switch (relation->isLeague) {
    case 0: return text;
    case 1:
        text += " 同盟";
        if (const int rounds = roundsLeft(*relation); rounds < noEnd)
            text += " " + std::to_string(rounds) + "旬";
        return text;
    case 2: return text + (we->isAttachedWithInfluence(power.InfluenceID) ? " 属国" : " 宗主");
    case 3: return text + (we->isCorpsByForInfluence(power.InfluenceID) ? " 军团" : " 统属");
    default: return text + " 敌对";
    }
}

void pickInfluences(const InfluenceWish& wish, std::function<void(std::vector<InfluenceId>)> then) {
    openWindow<CityAffairInfluenceListWin>(wish, std::move(then));
}

CityAffairInfluenceListWin::CityAffairInfluenceListWin(const InfluenceWish& wish,
                                                       std::function<void(std::vector<InfluenceId>)> then)
    : ChooseWin(wish.title, wish.most) {
    const Influence* centre = getInfluence(wish.power);
    const auto beside = centre ? neighboursOf(*centre) : std::unordered_set<InfluenceId>();
    list().setColumns<Influence>(
        {{"政权名称", 0, [](const Influence& power) { return power.InfluenceName; }},
         {GlobalConstant::isPlayer(wish.power) ? "与我" : "与敌", 130,
          [beside](const Influence& power) {
              const bool isNear = beside.contains(power.InfluenceID);
              return Cell(isNear ? "接壤" : "", isNear);
          }},
         {"君主", 200,
          [](const Influence& power) {
              const Hero* ruler = power.Leader();
              return ruler ? ruler->getFullName() : "";
          }},
         {"声望", 160, [](const Influence& power) { return power.Famous; }, nullptr, true},
         {"友好", 300,
          [](const Influence& power) {
              Cell cell(standing(power), GlobalConstant::isPlayer(power.InfluenceID)
                                             ? 0
                                             : power.getLeagueFriendly(GlobalConstant::InfluenceID));
              if (power.isEnemyWithInfluence(GlobalConstant::InfluenceID)) cell.color = "seal";
              if (power.isLeagueWithInfluence(GlobalConstant::InfluenceID)) cell.color = "jade";
              return cell;
          }},
         {"规模", 300, [](const Influence& power) { // by rank, then by places
              const int places = power.getAllCityCount();
              return Cell(power.getInfluenceStyle() + " " + std::to_string(places) + "地",
                          (power.level() > 0 ? 13 - power.level() : 0) * 10000.0 + places);
          }}});
    list().sortBy(1); // neighbours first, and the largest of them
    list().empty = "没有合适的政权。";
    auto powers = influencesOffered(wish);
    std::ranges::stable_sort(powers, std::greater(), &Influence::getAllCityCount);
    list().setRows(powers);
    list().setChosen(recordsOf(wish.chosen, getInfluence));
    if (!wish.none.empty()) offerNone(wish.none);
    confirmed = [this, then = std::move(then)] {
        std::vector<InfluenceId> powers;
        for (const Influence* power : list().chosen<Influence>()) powers.push_back(power->InfluenceID);
        if (then) then(powers);
    };
}
