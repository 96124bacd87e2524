#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesHero.h"
#include "model/action/Timed.h"
#include "model/influence/Shelter.h"
#include "model/round/Round.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include <cmath>
#include <unordered_map>

/// "A1" to "A5", or as many as there are, each as likely.
template <class Id> static void drawIfOpen(Id& code, char letter, int count) {
    if (!code) code = Id(letter + std::to_string(1 + cut(randomReal() * count)));
}

CityId whereHeAppears(const Hero& newcomer, const Hero* father) {
    if (getCity(newcomer.Position)) return newcomer.Position;
    if (father && getCity(father->Position)) return father->Position;
    if (!newcomer.Place.empty())
        if (auto homes = story().getCityByName(newcomer.Place); !homes.empty()) return homes.front()->CityID;
    auto& cities = story().getNormalCityList2();
    City* const* any = randomOf(cities);
    return any ? (*any)->CityID : CityId();
}

/// Who has a lord comes to one of his places, the nearest to where he would have appeared.
static CityId whereHeServes(const Influence& lord, CityId home) {
    const City* place = getCity(home);
    if (place && place->InfluenceID == lord.InfluenceID) return home;
    const City* court = shelterFor(lord, Guest::Official, place);
    return court ? court->CityID : home;
}

static void tellOf(const Hero& newcomer, InfluenceId whose = {}) {
    const City* place = getCity(newcomer.Position);
    const std::string name = newcomer.getFullName();
    if (place && GlobalConstant::isPlayer(newcomer.InfluenceID))
        return announce(news::ChildServes, name + "初出茅庐，在" + place->Name + "为我方效力。",
                        newcomer.InfluenceID, place->CityID);
    announce({.type = news::Rumour,
              .content = place ? "据闻在" + place->Name + "出现了一位贤良" + name + "，当地民众非常拥护。"
                               : "据闻坊间能人" + name + "民众深受爱戴，但是行踪不明。",
              .city = newcomer.Position,
              .influence2 = whose});
}

namespace {
/// Word of somebody who came before the game began reaches the player with the first results.
struct FirstWord {
    static constexpr auto kind = "R150";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    HeroId hero;
    void describe(auto& form) { form.object(hero); }
    void onLastDay() {
        if (const Hero* known = getHero(hero); known && !GlobalConstant::isPlayer(known->InfluenceID))
            tellOf(*known, GlobalConstant::InfluenceID);
    }
};
} // namespace
template <> const bool runs<FirstWord> = enterKind<FirstWord>();
void tellLater(HeroId newcomer) { file(FirstWord{newcomer}, 1); }

/// He serves his father when that one rules, else the lord of whom history tells, else whom his father
/// serves.
static void chooseLord(Hero& newcomer, const Hero* father) {
    const bool kin = father && father->HealthyID == health::Adult &&
                     father->IdentityID != identity::Captive &&
                     story().getInfluenceToShow(father->InfluenceID);
    const bool lordLives = story().getInfluenceToShow(newcomer.InfluenceID);
    if (kin && (father->IdentityID == identity::Ruler || !lordLives)) {
        newcomer.InfluenceID = father->InfluenceID;
        if (newcomer.IdentityID == identity::Free) newcomer.Honor = 80;
        newcomer.IdentityID = identity::Official;
    } else if (!lordLives) {
        newcomer.InfluenceID.clear();
        newcomer.IdentityID = identity::Free;
        newcomer.Income = newcomer.Honor = 0;
    }
}

void showNewHero() {
    std::unordered_map<InfluenceId, std::vector<const Hero*>> joined;
    for (const HeroShowRow* row : story().getShowHero(story().nGameRounds)) {
        Hero newcomer;
        static_cast<HeroFields&>(newcomer) = *row;
        // His own lines and his children ask for him by the id that he has in the table.
        if (getHero(newcomer.HeroID)) newcomer.HeroID.clear();
        Hero *father = getHero(newcomer.ParentID), *mother = getHero(newcomer.MotherID);
        if (newcomer.Friendly <= 0)
            newcomer.Friendly = father   ? father->Friendly
                                : mother ? mother->Friendly
                                         : halfUp(randomReal() * Hero::MAX_FRIENDLY);
        drawIfOpen(newcomer.PersonalityID, 'P', 4);
        drawIfOpen(newcomer.AmbitionID, 'A', 5);
        drawIfOpen(newcomer.GiftID, 'G', 5);
        drawIfOpen(newcomer.QualityID, 'Q', 5);
        newcomer.Position = whereHeAppears(newcomer, father);
        const bool adult = newcomer.HealthyID == health::Adult;
        chooseLord(newcomer, father);
        const Influence* lord = story().getInfluenceToShow(newcomer.InfluenceID);
        if (lord && adult) newcomer.Position = whereHeServes(*lord, newcomer.Position);
        newcomer.isShow = adult;
        // The table gives what he will be worth; he still has to grow into it.
        const double age = newcomer.getHeroAge(),
                     factor = adult ? std::cbrt(age) : std::sqrt(std::max(0.0, age));
        for (auto ability : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
            newcomer.*ability = cut((newcomer.*ability + (adult ? 5 : 2)) * factor);
        Hero* filed = story().addHero(newcomer);
        if (!filed) continue;
        filed->dealData();
        if (!adult) continue;
        if (lord) joined[lord->InfluenceID].push_back(filed);
        else tellOf(*filed);
    }
    for (auto& [id, people] : joined) {
        std::vector<std::string> names;
        for (const Hero* one : people) names.push_back(one->getFullName());
        const bool ours = GlobalConstant::isPlayer(id);
        announce({.type = ours ? news::NewBond : news::Rumour,
                  .content = someOf(names, "人") + "前来投效" +
                             (ours ? "我方" : getInfluence(id)->InfluenceName) + "。",
                  .city = people.front()->Position,
                  .influence2 = id});
    }
}
