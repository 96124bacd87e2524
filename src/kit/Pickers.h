#pragma once
#include "core/Id.h"
#include "kit/Choose.h"
#include "kit/HeroFilter.h"
#include "model/diplomacy/Counterparts.h"

/// Which people a picker offers around a place.
struct Offer {
    enum Source {
        Idle = 1,         ///< officials of the place who haven't acted
        Acted = 2,        ///< those who have
        Officials = 3,    ///< all of the place
        AllOfficials = 4, ///< of the power
        Everybody = 5,    ///< of the power
        Free = 6,         ///< people without a post
        Unhappy = 7,      ///< officials whose loyalty is low
        Movable = 8,      ///< of the place: neither governor nor in an army
        Dismissable = 9,
        SingleWomen = 10, ///< of the place
        Princesses = 11,  ///< unmarried
        Men = 12,         ///< of the power, but the ruler
        AllPeople = 13,   ///< but the ruler
        Consorts = 14,    ///< of the ruler
        Children = 15,    ///< of the ruler, under age
        IdleBesidesRuler = 16,
        PowerBesidesRuler = 17,
        IdleMovable = 18,
        Heirs = 19, ///< who may follow the ruler
        BrothersAsHeirs = 20,
        Builders = 21,     ///< movable, with 神工 and 神农
        IdleDisloyal = 22, ///< of the power
        InNoArmy = 23,     ///< of the power, but the ruler
        WithoutPost = 24,  ///< in no army, no governor, neither ruler nor consort
        LittlePrincesses = 25,
        AmbassadorsOfPower = 26, ///< whom the power can send to another one
        Envoys = 27,             ///< whom the place can send on an errand (model/orders/Envoys.h)
        Travellers = 28,         ///< the same without the governor
        Researchers = 29,        ///< idle people of the place who can search
        Examiners = 30,          ///< who can look for young talents there
        Ambassadors = 31,        ///< whom the place can send to another power
    };
};

/// Who carries an order out. `figures` are the captions of the three columns that matter for it
/// (HeroColumns.h).
///     pickHeroes({.city = city, .source = Offer::Idle, .figures = "学识 商才 攻心", .chosen = officers},
///                whileOpen([this](auto heroes) { officers = heroes; }));
struct HeroWish {
    CityId city;
    Offer::Source source = Offer::Idle;
    std::string figures = {}; ///< none: knowledge and the crafts of the land
    int most = 1;             ///< how many can be chosen
    std::vector<HeroId> chosen;
    std::string title = "选择人物";
    int knowledge = 0; ///< who has less isn't offered
};
void pickHeroes(const HeroWish& wish, std::function<void(std::vector<HeroId>)> then);
std::vector<Hero*> heroesOffered(Offer::Source source, const City& place);

/// Which place.
struct CityWish {
    enum Source {
        Others = 1, ///< all the power's others
        All = 2,
        Trading = 3,
        ToGive = 4, ///< small towns
        Empty = 5,
        RoyalSeats = 6, ///< fit for a king
    };
    CityId city;
    Source source = Others;
    int most = 1;
    std::vector<CityId> chosen;
    std::vector<CityId> also = {}; ///< offered besides, whatever they are
    std::string title = "选择据点";
    std::string none; ///< what the button says for which no place is an answer, too
};
void pickCities(const CityWish& wish, std::function<void(std::vector<CityId>)> then);
std::vector<City*> citiesOffered(CityWish::Source source, const City& place);

/// Which power, among those that come into question for `power` (the player's, unless another is named).
struct InfluenceWish {
    CityId city;
    InfluenceId power = GlobalConstant::InfluenceID;
    Counterparts filter = Counterparts::Others;
    int most = 1;
    std::vector<InfluenceId> chosen;
    std::string title = "选择政权";
    std::string none; ///< what the button says for which no power is an answer, too
};
void pickInfluences(const InfluenceWish& wish, std::function<void(std::vector<InfluenceId>)> then);
std::vector<Influence*> influencesOffered(const InfluenceWish& wish);
/// How a power stands to the player: "58 同盟 17旬".
std::string standing(const Influence& power);

/// The form "人物筛选"; `then` gets the marks when the player confirms.
void askHeroFilter(std::function<void(const HeroFilter&)> then);

/// A person's page, with arrows that leaf through the list he stands in. Nothing while that window doesn't
/// exist.
void openHeroProfile(const std::vector<Hero*>& list, const Hero& hero);

class CityAffairHeroListWin : public ChooseWin {
  public:
    CityAffairHeroListWin(const HeroWish& wish, std::function<void(std::vector<HeroId>)> then);
};
class CityHRMoveCityListWin : public ChooseWin {
  public:
    CityHRMoveCityListWin(const CityWish& wish, std::function<void(std::vector<CityId>)> then);
};
class CityAffairInfluenceListWin : public ChooseWin {
  public:
    CityAffairInfluenceListWin(const InfluenceWish& wish, std::function<void(std::vector<InfluenceId>)> then);
};
class InfluenceOfficalFilterWin : public Window {
  public:
    explicit InfluenceOfficalFilterWin(std::function<void(const HeroFilter&)> then);

  private:
    HeroFilter filter;
};
