#pragma once
#include "core/Id.h"
#include <span>
#include <string>
#include <utility>
#include <vector>

class Action;
class City;
class Influence;

/// Great works change the map: a power begins one where its place is, feeds it, and at its end the land is
/// painted anew, new places stand there and goods change. One row of a table says all there is to say about
/// one of them; whoever asks, begins, goes on or ends it reads that row. Its texts hold `{place}`, `{days}`
/// and the like: WorkNeeds.h.

/// Something that a work waits for.
struct Need {
    enum Measure {
        Level,    ///< of its place, or of the one named
        People,   ///< more than that many; so are the next three
        Boom,     ///< prosperity
        Sailing,  ///< skill
        Caravans, ///< their yearly profit
        Fame,     ///< of the power: more than that
        Year,     ///< later than that
        Mark,     ///< another work is done
        Held,     ///< places: all that exist, and at least so many do
        Garrison, ///< men in places, without armies
        Reserves, ///< men who can be called up in places
        Harvest,  ///< a year's food from places: more than that
        Farmers,  ///< people of those places: more than that
        Friends,  ///< places that are held by the power or by friends closer than that
    } what;
    int amount = 0;
    std::string of = {}; ///< place or places, or the mark
    enum Missing {
        Told,  ///< in words: the need's own, or those of the work
        Hidden ///< nobody thinks of the work yet
    } missing = Told;
    std::string words = {};
};
struct WorkPrice {
    int money = 0;
    std::vector<std::pair<std::string, int>> goods = {};
    int soldiers = 0; ///< of the garrison
};

struct GreatWork {
    std::string kind;         ///< code of its order, "R41"
    std::string place;        ///< where it is begun
    PowerEventId begun, done; ///< marks of its power
    int days = 0;
    int tiles = 0;    ///< its change of the map
    int notice = 0;   ///< picture of the news that it is done
    std::string line; ///< among what is under way

    // To begin
    std::string laterPlace = {}; ///< instead of `place`,
    int until = 0;               ///< after that year
    bool (*isTime)(const City& place, const Influence& power) = nullptr;
    int office = 0; ///< the kind of place at its end: while one stands, whoever built it, the road is open
    std::vector<Need> needs = {};
    WorkPrice price = {};
    std::string cost = {}; ///< the same in words: `{cost}`
    int spare = 0;         ///< so much of each good has to be left over
    std::string question = {}, refusal = {};
    std::string begins = {}; ///< news, after the power's name; without them he just sets about it
    int beginsPicture = 0;

    // While it goes on, every ten days
    struct Dues {
        WorkPrice price = {};
        std::vector<Need> needs = {};
        std::string news = {};
        int newsKind = 0;
        std::string paidTo = {}; ///< one of these places gets the money
    } dues = {};
    std::string places = {}; ///< whose names stand in its texts as `{names}`
    std::string comma = "、";

    // At its end
    struct Goods {
        std::string places, lost = {}, gained = {};
        bool everyOne = false; ///< of what is lost; otherwise the first of each name
        bool ours = false;     ///< only where the place belongs to the power
    };
    std::vector<Goods> goods = {};
    bool enlarges = false;                                 ///< the repute of its place grows
    std::string newName = {};                              ///< of its place
    std::vector<std::pair<std::string, int>> passes = {};  ///< with what stands there while it is built
    void (*also)(const GreatWork&, InfluenceId) = nullptr; ///< what no column says
    std::string closing = {};                              ///< of the news

    // What its place says about it
    std::string button = "修建";
    std::string offer = {}, underWay = {}, finished = {};
    bool marksPlace = false; ///< the marks stand on the place too, and count there
    int since = -100000;     ///< nobody speaks of it up to that year

    /// Nothing is built.
    bool isJourney() const { return tiles == 0; }
};
std::span<const GreatWork> greatWorks();
const GreatWork* greatWork(ActionStyleId kind); ///< null for an order that is none
CityId siteOf(const GreatWork& work);           ///< where it is begun in this age
bool isFinished(const GreatWork& work);         ///< whoever has built it, it stands for all
bool stands(PowerEventId mark,
            const Influence& power);         ///< the same by its mark; other marks are each power's own
const City* officeOf(const GreatWork& work); ///< that stands already; null for none

/// The work that a place speaks of, as a pass does of its wall; null for none in this age.
const GreatWork* workOf(const City& place);
const GreatWork* workOf(PowerEventId deed); ///< that one of its two marks tells of; its site stands
std::string aboutWork(const GreatWork& work, const City& place); ///< how far ours is, or what it takes
/// What becomes of one under way if ("若") its place gets another lord, or once ("已") it has.
std::string underAnotherLord(const GreatWork& work, const City& site, const std::string& when);

// What the next season will ask for walls and canal, up to the whole treasury (InfluenceWalls.cpp)
double upkeepOf(const GreatWork& work, const Influence& power); ///< also of one that is only thought of
double upkeepOf(const Influence& power);                        ///< of all that stand

// While it goes on (WorkDays.cpp)
void beginWork(const GreatWork& work, InfluenceId power);
std::vector<std::string> lackingNow(const Action& order); ///< what would hold it up today

/// New places for the power; those that stand already are left alone. (Founders.cpp)
void foundPlaces(const GreatWork& work, InfluenceId power);
