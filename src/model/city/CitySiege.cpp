#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/HandOver.h"
#include "model/army/Conduct.h"
#include "model/city/Fall.h"
#include "model/influence/Dealings.h"
#include "model/hero/Casualties.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"

/// What a siege does to a place, hit by hit, until it falls; and how a place that nobody wants to keep is
/// razed.

bool isPlayers(const Army& army) { return GlobalConstant::isPlayer(army.InfluenceID); }
std::string nameOf(const Influence* power) { return power ? power->InfluenceName : ""; }

void countConquest(const Army& army, const City& place) {
    for (Hero* officer : army.officers()) {
        officer->setHistory2City(place.LookID);
        officer->setHistory2AnnihiationCity(1);
    }
}
void loseItems(Hero& loser, const Army& victor) {
    if (!isPlayers(victor)) return loser.setItem2InfluenceAI(victor.InfluenceID);
    loser.setItem2Influence(victor.InfluenceID);
    loser.removeAllItem();
}
void welcomeEmperor(InfluenceId power) {
    if (!power || !GlobalConstant::world) return;
    power = story().headOf(power);
    auto& hosts = GlobalConstant::world->ofRound<std::vector<EmperorsHost>>();
    if (std::find(hosts.begin(), hosts.end(), EmperorsHost{power}) == hosts.end()) hosts.push_back({power});
}
void deposeEmperor(Hero& emperor, const Influence& old, int x, int y, CityId except) {
    City* refuge = old.movePastKingMoveCity(x, y, except);
    emperor.clearOffical2();
    emperor.IdentityID = identity::PastEmperor;
    if (refuge) emperor.Position = refuge->CityID;
    emperor.dealData();
    if (!refuge) return;
    welcomeEmperor(refuge->InfluenceID);
    notify(notice::EmperorFlees, old.InfluenceName + "被消灭，天子" + emperor.getFullName() +
                                     "在混乱中被护送到" + refuge->Name + "。");
}
void endPower(Influence& old, Influence* winner) {
    World* world = GlobalConstant::world;
    if (winner) {
        double money = std::min(old.Money, 500000), food = std::min(old.Food, 1000000);
        old.Money -= cut(money), old.Food -= cut(food);
        winner->setMoney(money), winner->setFood(food);
        if (world && winner->isPlayer())
            world->addUseMoney("surrender", money), world->addUseFood("surrender", food);
        if (Hero* ruler = winner->Leader())
            ruler->setHistory2TerminalInfluence(
                story().nGameRounds, winner->InfluenceName + "击败" + old.InfluenceName + "，致其灭亡。",
                old.InfluenceName);
    }
    old.setInfluenceTerminal("", winner ? winner->InfluenceID : InfluenceId());
}

/// Friends who attack are friends no longer, and the dead cost the player's treasury.
static void offend(City& city, const Army& attacker, int killed) {
    Influence* power = city.getInfluence();
    World* world = GlobalConstant::world;
    if (!power) return;
    if (attacker.InfluenceID && world && world->nActionDays == 9)
        if (int friendly = power->getLeagueFriendly(attacker.InfluenceID); friendly > 0)
            power->setInfluenceFriendly(*::getInfluence(attacker.InfluenceID), std::min(49, friendly - 1));
    if (city.isOfPlayer()) {
        double pay = std::min(double(power->Money), std::ceil(double(killed) * power->Famous * 0.02));
        power->setMoney(-pay);
        city.ExtraContent.money += pay;
        if (world) {
            world->addUseMoney("armydead", pay);
            world->addUseInfo("city_dead", city.CityID.text(), killed);
            world->addUseInfo("city_dead_money", city.CityID.text(), pay);
        }
    }
    if (attacker.InfluenceID) power->setInfluenceEnemy(attacker.InfluenceID);
}

/// First the garrison falls, then the armies in the place, each its share.
static void takeLosses(City& city, int losses) {
    int ofGarrison = std::min(losses, std::max(0, city.ArmyCount));
    city.ArmyCount -= ofGarrison;
    losses -= ofGarrison;
    Armies armies = city.getCityArmyList();
    std::erase_if(armies, [](const Army* army) { return !defends(*army); }); // a robbed caravan waits
    if (losses <= 0 || armies.empty()) return;
    int share = (losses - 1) / int(armies.size()) + 1, carry = 0;
    for (Army* army : armies) {
        int men = std::min(army->getArmyCount(), share + carry);
        carry += share - men;
        army->setArmyCountKill(men, false);
        if (army->getArmyCount() > 0) continue;
        if (army->isPlayer())
            announce({.type = news::ArmyBeaten,
                      .content = army->Name + "在" + city.Name + "守城，全军覆没",
                      .city = city.CityID,
                      .army = army->ArmyID,
                      .influence1 = GlobalConstant::InfluenceID});
        army->removeArmy();
    }
}

void breakWalls(City& city, const Army& attacker) {
    static constexpr const char* siegeTroops[] = {"S55", "S51", "S52", "S54", "S10", "S9", "S57", "S11"};
    int engines = 0;
    for (int i = 0; i < 5; ++i)
        for (auto* style : siegeTroops)
            if (attacker.ArmyStyle[i] == style) engines += attacker.ArmyCount[i];
    Hero* h = city.getCommander();
    double firmness = 1 + 0.002 * city.JianZhu + 0.001 * city.GongYi +
                      (h ? 1 + 0.02 * h->Control + 0.01 * h->Intelligence : 1);
    // Engines tell more the more there are; beyond a point there is no room for others at the walls.
    int damage = cut(std::ceil(attacker.getCityAttack() / std::max(20000.0, 200000.0 - engines) / firmness));
    if (city.ChengFang < 100) { // breached: now it is the town that suffers
        damage /= 6;
        for (int CityFields::*value : {&CityFields::MinZhong, &CityFields::NongYe, &CityFields::GongYe,
                                       &CityFields::ShangYe, &CityFields::ZhiAn, &CityFields::MinSheng})
            city.*value = sum(city.*value, -damage);
    }
    city.ChengFang = sum(city.ChengFang, -damage);
}

bool City::beAttacked(Army& attacker, int killed, int wounded) {
    if (attacker.InfluenceID == InfluenceID && attacker.ArmyType != armyType::Bandits) return true;
    World* world = GlobalConstant::world;
    attacker.Kills = sum(attacker.Kills, killed);
    attacker.setArmyKillToCredit(killed);
    attacker.dealData();
    setCityDeathToCredit(killed);
    offend(*this, attacker, killed);
    takeLosses(*this, sum(killed, wounded));
    breakWalls(*this, attacker);
    HurtSoldier = sum(HurtSoldier, wounded);
    dealData();

    Influence* power = attacker.getInfluence();
    const std::string whose = power ? power->InfluenceName + "的" : "";
    const MapPoint here = World::getCenterPoint(*this);
    if (world)
        world->addInformationItem(inYellow(Name) + "受到" + inGreen(whose + "部队" + attacker.Name) +
                                      "攻击，伤亡" + inRed(std::to_string(killed + wounded)) + "人",
                                  here, InfluenceID, attacker.InfluenceID);
    if (world && isOfPlayer())
        world->reports<Assault>().push_back(
            {CityID, attacker.InfluenceID, attacker.Name, sum(killed, wounded)});
    if (getArmyCount() > 0) return true;

    const bool isRazed = isMatchCityLook(PlaceKind::Facility);
    const std::string end =
        inYellow(Name) + "已被" + inGreen(whose + attacker.Name) + (isRazed ? "摧毁" : "占领");
    const InfluenceId lord = story().headOf(InfluenceID); // a corps may end with its last place
    announce({.type = news::PlaceTaken,
              .content = withoutColours(end),
              .city = CityID,
              .army = attacker.ArmyID,
              .influence1 = GlobalConstant::isPlayer(lord) ? lord : InfluenceID,
              .influence2 = attacker.InfluenceID,
              .point = here});
    if (isOfPlayer() || isPlayers(attacker)) story().addInformationVicissitude(withoutColours(end));
    if (world) {
        world->addInformationItem(end, here, InfluenceID, attacker.InfluenceID);
        if (world->watched) world->happenings.push_back({Happening::CityFalls, attacker.ArmyID, {}, CityID});
    }
    if (!isRazed) return setCitySurrender(attacker), true;
    setCityDestroyed(attacker);
    return false;
}

/// The fall of a sacred site shortens the lives of the ruler's house.
static void curse(Influence& power) {
    Hero* ruler = power.Leader();
    if (!ruler) return;
    Heroes house = story().getHeroWife(ruler->HeroID);
    for (Hero* child : story().getHeroBrother(ruler->HeroID)) house.push_back(child);
    house.push_back(ruler);
    for (Hero* h : house) {
        h->DeathRound -= 50 + cut(50 * randomReal());
        h->dealData();
    }
}

/// His rank goes with the sacred site, and with it the men whom he may command.
static void changeRank(Influence& power, RankId to, const std::string& lost) {
    if (power.StyleID == to) return;
    const std::string title = power.getInfluenceStyle();
    crown(power, Influence::getInfluenceLevel(to));
    announce({.type = news::RankOfPower,
              .content = lost + "被毁，" + power.Leader()->getFullName() + "由" + title + "改称" +
                         power.getInfluenceStyle() + "。",
              .influence1 = power.InfluenceID});
}

/// Everyone who is in a place that is about to vanish finds another. Those of the beaten power go to their
/// own, or are free men somewhere else when it has none; captives go home.
static void moveEveryone(City& city, Army& attacker, Influence* old, Influence* winner, City* refuge,
                         bool& powerEnds, bool ofPlayer) {
    Casualties casualties;
    Cities elsewhere = story().getNormalCityList();
    std::erase(elsewhere, &city);
    City* spare = elsewhere.empty() ? nullptr : *randomOf(elsewhere);
    Heroes people = story().getCityHero(city.CityID);
    for (auto& more : {city.getCityChildren(), city.getCityNoOffical(), city.getCityPrisoner()})
        people.insert(people.end(), more.begin(), more.end());
    for (Hero* h : people) {
        if (h->Position != city.CityID) continue; // listed twice, and gone already
        bool official = h->IdentityID == identity::Official || h->IdentityID == identity::Retainer ||
                        h->IdentityID == identity::Ruler || h->IdentityID == identity::Consort;
        Influence* power = h->getInfluence();
        const bool rules = old && h->HeroID == old->LeaderID;
        City* home = rules          ? shelterInHouse(old, city, Guest::Ruler)
                     : power == old ? refuge
                     : power        ? shelterFor(*power, Guest::Official, city)
                                    : nullptr;
        if (h->IdentityID == identity::PastEmperor) {
            City* place = winner ? shelterFor(*winner, Guest::Emperor, city) : nullptr;
            if (!place && old) place = shelterFor(*old, Guest::Emperor, city);
            if (!place) place = spare;
            if (!place) continue;
            h->Position = place->CityID;
            h->dealData();
            welcomeEmperor(place->InfluenceID);
            notify(notice::EmperorTaken,
                   city.Name + "被摧毁，天子" + h->getFullName() + "在混乱中被护送到" + place->Name + "。");
        } else if (h->IdentityID == identity::Captive && home) {
            restore(*h);
            h->moveCity(home->CityID);
        } else if (official && home) {
            h->moveCity(home->CityID);
            if (ofPlayer && power == old) casualties.add(*h, "逃往" + home->Name);
        } else if (official || h->IdentityID == identity::Captive) {
            if (power && power == old && h->HeroID == old->LeaderID) {
                if (!powerEnds) powerEnds = !old->setSuccessionLeader(); // he has nowhere left to rule from
                if (powerEnds && old->StyleID == rank::Emperor) {
                    loseItems(*h, attacker);
                    deposeEmperor(*h, *old, city.nX, city.nY, city.CityID);
                    continue;
                }
            }
            loseItems(*h, attacker);
            h->clearOffical2();
            if (spare) h->moveCity(spare->CityID);
            if (ofPlayer && power == old) casualties.add(*h, "被贬为庶民");
        } else if (spare) {
            h->Position = spare->CityID;
            h->dealData();
        }
    }
    casualties.tell(World::getCenterPoint(city));
}

void City::setCityDestroyed(Army& attacker) {
    Influence *old = getInfluence(), *winner = attacker.getInfluence();
    City* refuge = shelterInHouse(old, *this);
    for (Army* army : getCityArmyList()) army->removeArmy();
    removeLeader();
    deleteActions();
    const bool ofPlayer = isOfPlayer();
    handOver(*this, {}); // a heap of stones belongs to nobody, and keeps no power alive
    bool powerEnds = old && !refuge && old->isTerminal();
    moveEveryone(*this, attacker, old, winner, refuge, powerEnds, ofPlayer);

    countConquest(attacker, *this);
    if (attacker.isOut > 0 && attacker.AttackCity == CityID) {
        attacker.AttackCity.clear();
        Army* next = getArmy(attacker.AttackArmy);
        if (!next || next->InfluenceID == attacker.InfluenceID ||
            !attacker.whenTaskCompleted(next->getArmyCount()))
            attacker.AttackArmy.clear();
        attacker.dealData();
    }
    if (ofPlayer && GlobalConstant::world)
        GlobalConstant::world->addSelfInfo2(inYellow(Name) + "被" + inRed(attacker.Name) + "摧毁。",
                                            World::getCenterPoint(*this));
    if (old && old->Leader()) {
        bool ancestors = isMatchCityLook(PlaceKind::AncestralSite),
             heaven = isMatchCityLook(PlaceKind::ImperialSite);
        if (ancestors) changeRank(*old, rank::GreatGeneral, Name);
        else if (heaven && old->StyleID == rank::Emperor) changeRank(*old, rank::King, Name);
        if (ancestors || heaven) curse(*old);
    }
    removeCity();
    if (powerEnds) endPower(*old, winner);
}
