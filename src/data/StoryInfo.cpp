#include "data/StoryInfo.h"
#include "core/GlobalConstant.h"
#include "data/Lists.h"
#include "data/codes/Powers.h"
#include "model/world/World.h"
#include "stage/Clock.h"
#include "stage/Services.h"
#include <string>

StoryInfo::StoryInfo(std::shared_ptr<const Rules> rules)
    : RuleLookups(std::move(rules)), lists(std::make_unique<Lists>()) {}
StoryInfo::~StoryInfo() = default;

void StoryInfo::sweep() {
    tHero.sweep(), tCity.sweep(), tArmy.sweep(), tInfluence.sweep(), tItem.sweep(), tCitySpeciality.sweep(),
        tRoundAction.sweep(), tTradeCountry.sweep(), tInfluenceLeague.sweep(), tHeroHistory.sweep(),
        tCityData.sweep();
}

ConfigRow& StoryInfo::config() {
    if (tConfig.empty()) tConfig.emplace_back();
    return tConfig.front();
}
const ConfigRow& StoryInfo::config() const {
    static const ConfigRow none;
    return tConfig.empty() ? none : tConfig.front();
}
void StoryInfo::setInfluenceID(InfluenceId player) { config().InfluenceID = player.text(); }
void StoryInfo::updateRound(int rounds) {
    nGameRounds += rounds;
    setGameTime();
    config().GameRound = nGameRounds;
}

// A record that stands in no list yet is filed if it is the live one; a draft or a removed record never is.

template <class Record, class Key>
static bool isLive(const Table<Record, Key>& table, Key key, const Record& record) {
    return record.filed.serial || table.find(key) == &record;
}
/// The land hears of its own game only, not of a file that is being read.
static World* landOf(const StoryInfo* game) {
    return game == GlobalConstant::dataStoryInfo ? GlobalConstant::world : nullptr;
}

bool StoryInfo::changed(Hero& h) {
    if (!isLive(tHero, h.HeroID, h)) return false;
    lists->heroes.file(h, Lists::keysOf(h));
    return true;
}
bool StoryInfo::changed(City& c) {
    if (!isLive(tCity, c.CityID, c)) return false;
    if (!c.filed.serial || c.filed.under[Lists::cityLook] != c.LookID.key()) lists->kinds.fill({});
    const bool changesHands = !c.filed.serial || c.filed.under[Lists::cityPower] != c.InfluenceID.key();
    lists->cities.file(c, Lists::keysOf(c));
    if (World* land = landOf(this)) {
        land->touched(c);
        if (changesHands && c.isOfPlayer()) land->uncover(c); // whoever gave it to him
    }
    return true;
}
bool StoryInfo::changed(Army& a) {
    if (!isLive(tArmy, a.ArmyID, a)) return false;
    lists->armies.file(a, Lists::keysOf(a));
    if (World* land = landOf(this)) land->touched(a);
    return true;
}
bool StoryInfo::changed(Action& a) {
    if (!isLive(tRoundAction, a.ActionID, a)) return false;
    lists->actions.file(a, Lists::keysOf(a));
    return true;
}
bool StoryInfo::changed(Item& i) {
    if (!isLive(tItem, i.ItemID, i)) return false;
    lists->items.file(i, Lists::keysOf(i));
    return true;
}
bool StoryInfo::changed(Speciality& g) {
    if (!isLive(tCitySpeciality, g.SpecialityID, g)) return false;
    lists->goods.file(g, Lists::keysOf(g));
    return true;
}
bool StoryInfo::changed(Influence& power) { return tInfluence.find(power.InfluenceID) == &power; }

std::vector<std::string> StoryInfo::misfiled() const {
    std::vector<std::string> ids;
    auto search = [&](const auto& table, auto id) {
        for (const auto& record : table)
            if (!std::ranges::equal(record.filed.under, Lists::keysOf(record)))
                ids.push_back((record.*id).text());
    };
    search(tHero, &Hero::HeroID), search(tCity, &City::CityID), search(tArmy, &Army::ArmyID),
        search(tRoundAction, &Action::ActionID), search(tItem, &Item::ItemID),
        search(tCitySpeciality, &Speciality::SpecialityID);
    return ids;
}

// Ids. The highest number that a list has given away is kept with the game, so what has gone never comes back
// under the name of something new.

template <class Id, class Record>
static Id newId(StoryInfo& story, const Table<Record, Id>& table, const char* letters, int first) {
    int& used = story.config().StoryOpenning.used[letters];
    used = std::max(used + 1, first);
    while (table.find(Id(letters + std::to_string(used)))) ++used;
    return Id(letters + std::to_string(used));
}

Hero* StoryInfo::addHero(const Hero& draft) {
    HeroId id = draft.HeroID ? draft.HeroID : newId(*this, tHero, "N", tHero.size() + 1);
    Hero& hero = file(tHero, lists->heroes, id, draft);
    hero.HeroID = id;
    if (hero.Sex.empty()) hero.Sex = "男";
    if (!hero.CultureID) hero.CultureID = culture::Han;
    changed(hero);
    return &hero;
}
City* StoryInfo::addCity(const City& draft) {
    CityId id = draft.CityID ? draft.CityID : newId(*this, tCity, "CN", tCity.size() + 1);
    City& city = file(tCity, lists->cities, id, draft);
    city.CityID = id;
    changed(city);
    return &city;
}
Army* StoryInfo::addArmy(const Army& draft) {
    ArmyId id = draft.LeaderID ? ArmyId("A" + draft.LeaderID.text()) : draft.ArmyID;
    if (!id) return nullptr;
    Army& army = file(tArmy, lists->armies, id, draft);
    army.ArmyID = id;
    if (!army.CultureID) army.CultureID = culture::Han;
    changed(army);
    return &army;
}
Influence* StoryInfo::addInfluence(const Influence& draft) {
    InfluenceId id = draft.InfluenceID ? draft.InfluenceID
                                       : newId(*this, tInfluence, "C", int(getInfluenceList().size()) + 1);
    auto record = std::make_unique<Influence>(draft);
    record->InfluenceID = id;
    if (record->TextColor.empty()) record->TextColor = "0x000000";
    if (record->Color.empty()) record->Color = "0x000000";
    if (!record->CultureID) record->CultureID = culture::Han;
    return &tInfluence.add(id, std::move(record));
}
Speciality* StoryInfo::addSpeciality(const Speciality& draft) {
    SpecialityId id = draft.SpecialityID ? draft.SpecialityID
                                         : newId(*this, tCitySpeciality, "S", tCitySpeciality.size() + 1);
    Speciality& goods = file(tCitySpeciality, lists->goods, id, draft);
    goods.SpecialityID = id;
    changed(goods);
    return &goods;
}
Action* StoryInfo::addAction(const Action& draft) {
    ActionId id = draft.ActionID;
    while (!id || (!draft.ActionID && tRoundAction.find(id)))
        id = ActionId("R" + stage::sha1(config().ID + std::to_string(++config().StoryOpenning.used["R"])));
    Action& action = file(tRoundAction, lists->actions, id, draft);
    action.ActionID = id;
    changed(action);
    return &action;
}

/// In a running program the memory of what was removed goes when everything under way has ended.
static void sweepLater(const StoryInfo* game) {
    static bool waiting = false;
    if (waiting || game != GlobalConstant::dataStoryInfo) return;
    waiting = true;
    stage::Clock::main().atEndOfTick([] {
        waiting = false;
        if (GlobalConstant::dataStoryInfo) GlobalConstant::dataStoryInfo->sweep();
    });
}

template <class Record, class Key, class Lists>
static bool remove(const StoryInfo* game, Table<Record, Key>& table, Lists& lists, Key key) {
    if (Record* record = table.find(key)) lists.drop(*record);
    sweepLater(game);
    return table.remove(key);
}
bool StoryInfo::deleteHero(HeroId hero) { return remove(this, tHero, lists->heroes, hero); }
bool StoryInfo::deleteCity(CityId city) {
    lists->kinds.fill({});
    return remove(this, tCity, lists->cities, city);
}
bool StoryInfo::deleteInfluence(InfluenceId power) {
    sweepLater(this);
    return tInfluence.remove(power);
}
bool StoryInfo::deleteSpeciality(SpecialityId goods) {
    return remove(this, tCitySpeciality, lists->goods, goods);
}
bool StoryInfo::deleteAction(ActionId action) { return remove(this, tRoundAction, lists->actions, action); }

bool StoryInfo::deleteInfluenceArmy(ArmyId id) {
    Army* army = getArmy(id);
    if (!army) return false;
    // The next army of this leader has the same id and must not inherit anything.
    for (Action* action : getActionAbout(id.text())) deleteAction(action->ActionID);
    for (Army* hunter : Armies(lists->armies.under(Lists::armyTarget, id.key()))) {
        hunter->AttackArmy.clear();
        changed(*hunter);
    }
    config().StoryOpenning.markedArmies.remove(id);
    if (World* land = landOf(this)) land->removeArmyItem(*army);
    return remove(this, tArmy, lists->armies, id);
}

bool StoryInfo::renameArmy(Army& army) {
    ArmyId from = army.ArmyID, to = army.LeaderID ? ArmyId("A" + army.LeaderID.text()) : from;
    if (to == from) return true;
    if (getArmy(from) != &army || !tArmy.rename(from, to)) return false;
    army.ArmyID = to;
    changed(army);
    for (Action* action : getActionAbout(from.text())) {
        if (action->ObjectID == from.text()) action->ObjectID = to.text();
        if (action->Target == from.text()) action->Target = to.text();
        changed(*action);
    }
    for (Army* hunter : Armies(lists->armies.under(Lists::armyTarget, from.key()))) {
        hunter->AttackArmy = to;
        changed(*hunter);
    }
    auto& marks = config().StoryOpenning.markedArmies;
    if (marks.remove(from)) marks.add(to);
    if (World* land = landOf(this)) land->renamed(from, to);
    return true;
}
