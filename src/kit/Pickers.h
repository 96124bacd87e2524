#pragma once
#include "core/Id.h"
#include "kit/Choose.h"
#include "kit/HeroFilter.h"

/// Who carries an order out. `source` says which persons are offered around the place (1 to 26, see
/// Pickers.cpp), `set` which three figures stand beside their names (see HeroColumns.h).
///     pickHeroes({.city = city, .source = 1, .set = 17, .chosen = officers},
///                whileOpen([this](auto heroes) { officers = heroes; }));
struct HeroWish {
    CityId city;
    int source = 1, set = 1;
    int most = 1; ///< how many can be chosen
    std::vector<HeroId> chosen;
    std::string title = "选择人物";
};
void pickHeroes(const HeroWish& wish, std::function<void(std::vector<HeroId>)> then);
std::vector<Hero*> heroesOffered(int source, const City& place);

/// Which place. `source`: 1 the power's others, 2 all of it, 3 those that trade, 4 small towns to give away,
/// 5 empty ones, 6 seats fit for a king, 7 as 1.
struct CityWish {
    CityId city;
    int source = 1;
    int most = 1;
    std::vector<CityId> chosen;
    std::string title = "选择据点";
};
void pickCities(const CityWish& wish, std::function<void(std::vector<CityId>)> then);
std::vector<City*> citiesOffered(int source, const City& place);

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
class InfluenceOfficalFilterWin : public Window {
  public:
    explicit InfluenceOfficalFilterWin(std::function<void(const HeroFilter&)> then);

  private:
    HeroFilter filter;
};
