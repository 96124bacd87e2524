#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesEvents.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/events/Lessons.h"
#include "model/family/Marriage.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/goods/Item.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>
#include <numeric>

/// What history dates: campaigns, and hours in which two people meet. A row is tried in its own round only.

// Campaigns

/// The ablest of those who are free; when nobody is, the ruler trains somebody.
static Hero* takeBest(Heroes& free, int HeroFields::*ability, const City& from, const Hero& ruler) {
    auto best = std::max_element(free.begin(), free.end(),
                                 [&](Hero* a, Hero* b) { return a->*ability < b->*ability; });
    if (best == free.end()) return enlist(from.makeHero2Training(ruler), from);
    Hero* chosen = *best;
    free.erase(best);
    return chosen;
}

/// Men in proportion to what stands in the target, though never a handful nor half the realm.
static ArmySlots<int> troopsFor(const std::vector<double>& shares, int strength) {
    constexpr int least = 10000, most = 60000;
    const double sum = std::accumulate(shares.begin(), shares.end(), 0.0);
    if (!(sum > 0)) return ArmySlots<int>("2000,2000,2000,2000,2000");
    ArmySlots<int> men;
    const int count = std::min<int>(5, int(shares.size()));
    for (int i = 0; i < count; ++i) men[i] = product(strength, shares[i]);
    const int total = std::accumulate(men.begin(), men.end(), 0);
    for (int i = 0; i < count; ++i) {
        if (total > most) men[i] = cut(shares[i] * most / sum);
        if (total < least) men[i] = cut(std::ceil(shares[i] * least / sum));
    }
    return men;
}

/// False when no way leads there, or nobody can lead them.
static bool sendArmies(const AttackEventRow& row, City& from, const City& target, Influence& power,
                       Hero& ruler) {
    Heroes free = power.getInfluenceArmyOtherHeroList();
    std::erase_if(free, [](Hero* h) { return !h->Position || story().isLeaving(h->HeroID); }); // under way
    const int strength = target.getArmyCount();
    const std::string path =
        !row.Path.empty() ? row.Path : GlobalConstant::world->getPath2City(from, target).path;
    bool marched = false;
    if (path.empty()) return false;
    for (auto& plan : row.Army.armies) {
        Army draft = from.makeArmyToFight();
        Officers officers;
        officers.leader = takeBest(free, &HeroFields::Control, from, ruler);
        officers.lieutenant = takeBest(free, &HeroFields::Power, from, ruler);
        officers.counsellor = takeBest(free, &HeroFields::Intelligence, from, ruler);
        if (!officers.leader) break;
        setOfficers(draft, officers);
        draft.ArmyCount = troopsFor(plan.share, strength);
        draft.Morale = plan.Morale, draft.Experience = plan.Experience;
        draft.FormationID = FormationId(plan.FormationID), draft.Status = ArmyStatusId(plan.Status);
        draft.ArmyStyle = ArmySlots<ArmyStyleId>(plan.ArmyStyle), draft.BoatStyle = BoatId(plan.BoatStyle);
        if (Army* army = raise(draft, &power)) marchOut(*army, from, path, target.CityID), marched = true;
    }
    return marched;
}

static void payFor(const AttackCost& cost, City& from, Influence& power) {
    from.ArmyCount = std::max(0, from.ArmyCount - cost.ArmyCount);
    from.People = std::max(0, from.People - cost.People);
    from.NormalSoldier = std::max(0, from.NormalSoldier - cost.NormalSoldier);
    from.dealData();
    power.setMoney(cost.Money), power.setFood(cost.Food);
}

template <class Page>
static void tell(std::vector<Page>& pages, const std::string& title, const std::string& image,
                 const std::string& content) {
    if (!image.empty()) pages.push_back({{title, image, content}});
}

void refreshAttackEvent() {
    for (const AttackEventRow* row : story().getAttackEvent()) {
        Influence* power = getInfluence(row->FromInfluence);
        City *from = getCity(row->FromCity), *target = getCity(row->TargetCity);
        Hero* ruler = power ? power->Leader() : nullptr;
        if (!ruler || power->isPlayer() || row->Army.armies.empty() || !from || !target) continue;
        if (row->TargetInfluence == row->FromInfluence || from->InfluenceID != row->FromInfluence) continue;
        if (target->InfluenceID == row->FromInfluence) continue;
        if (row->TargetInfluence && target->InfluenceID != row->TargetInfluence) continue;
        if (target->InfluenceID && power->isLeagueWithInfluence(target->InfluenceID)) continue;
        if (!sendArmies(*row, *from, *target, *power, *ruler)) continue;
        payFor(row->Cost, *from, *power);
        tell(GlobalConstant::world->reports<CampaignPage>(), row->Name, row->Image, row->Content);
    }
}

void refreshAttackEventBefore() {
    for (const AttackEventRow* row : story().getAttackEventBefore()) {
        Influence* power = getInfluence(row->FromInfluence);
        City *from = getCity(row->FromCity), *target = getCity(row->TargetCity);
        if (!power || !from || !target || row->Army.armies.empty()) continue;
        if (!GlobalConstant::isPlayer(row->TargetInfluence) || power->isPlayer()) continue;
        if (from->InfluenceID != row->FromInfluence || !target->isOfPlayer()) continue;
        GlobalConstant::world->addSelfInfo(inYellow(power->InfluenceName) + "势力可能在一个月内从" +
                                           inGreen(from->Name) + "出发攻击我方的" + inGreen(target->Name) +
                                           "。");
    }
}

// Two people

namespace {

using Values = Effects::Effect;

/// An event serves the power of its active officer, whoever plays. It takes nothing from the player, nor from
/// who is bound to him, nor anybody whom he holds captive; every effect asks `mayTouch` first.
struct Hour {
    Hero &active, &target;
    bool asks = false;                        ///< whether a deed can be done; nothing happens yet
    Influence* power = active.getInfluence(); ///< null when he serves nobody
    bool mayTouch(InfluenceId owner) const {
        const Influence* one = getInfluence(owner);
        const bool his = one && (one->isPlayer() || std::ranges::any_of(lordsOf(*one), &Influence::isPlayer));
        return !his || (power && (power == one || power->isPlayer()));
    }
    /// The dead are past it, and rulers keep their thrones.
    bool mayTouch(const Hero* hero) const {
        const City* prison = hero && hero->IdentityID == identity::Captive ? hero->getPosition() : nullptr;
        return hero && hero->HealthyID != health::Dead && !hero->isInfluenceLeader() &&
               mayTouch(hero->InfluenceID) && (!prison || mayTouch(prison->InfluenceID));
    }
    /// Where a newcomer reports: the place named, if it is the power's own.
    City* seat(const Hero& at) const {
        City* place = at.getPosition();
        if (place && place->InfluenceID == power->InfluenceID) return place;
        place = active.getPosition();
        return place && place->InfluenceID == power->InfluenceID ? place : power->getCapital();
    }
};

Hero* freeTo(const Hour& hour, const Values& values) {
    Hero* hero = getHero(HeroId(values.text("hero_id")));
    return hour.mayTouch(hero) ? hero : nullptr;
}

bool join(const Hour& hour, const Values& values) {
    Hero* hero = hour.power ? freeTo(hour, values) : nullptr;
    City* place = hero && hero->HealthyID == health::Adult ? hour.seat(hour.target) : nullptr;
    if (!place) return false;
    if (story().isOneHouse(hero->InfluenceID, hour.power->InfluenceID) &&
        hero->IdentityID != identity::Free && hero->IdentityID != identity::Captive)
        return false; // he has long been there
    if (!hour.asks) hero->getEmployed(hour.power->InfluenceID, place->CityID);
    return true;
}

bool comeOfAge(const Hour& hour, const Values& values) {
    Hero* child = hour.power ? freeTo(hour, values) : nullptr;
    City* place = child ? hour.seat(hour.active) : nullptr;
    if (!place) return false;
    if (hour.asks) return true;
    child->HealthyID = health::Adult, child->isShow = 1;
    child->dealData();
    child->getEmployed(hour.power->InfluenceID, place->CityID);
    return true;
}

/// He goes and lives elsewhere. Whoever stays with the player isn't taken from him.
bool moveTo(const Hour& hour, const Values& values) {
    Hero* hero = freeTo(hour, values);
    if (!hero || hero->IdentityID == identity::Captive) return false;
    const City *from = hero->getPosition(), *to = getCity(CityId(values.text("city_id")));
    if (!from || !to || from == to || !hour.mayTouch(from->InfluenceID)) return false;
    if (hour.asks) return true;
    hero->clearAction();
    hero->Position = to->CityID;
    hero->dealData();
    Influence* host =
        hero->IdentityID == identity::PastEmperor ? getInfluence(story().headOf(to->InfluenceID)) : nullptr;
    if (host) host->updateLevelByPastKing();
    return true;
}

bool getTreasure(const Hour& hour, const Values& values) {
    Item* item = getItem(ItemId(values.text("item_id")));
    if (!hour.power || !item || !hour.mayTouch(item->InfluenceID)) return false;
    if (!hour.asks && item->InfluenceID != hour.power->InfluenceID) hand(*item, *hour.power);
    return true;
}

/// History lifts a power to this rank; one that has risen higher by itself keeps what it has.
bool rise(const Hour& hour, const Values& values) {
    const int level = Influence::getInfluenceLevel(RankId(values.text("level_id")));
    if (!hour.power || level < 1) return false;
    if (!hour.asks) hour.power->riseTo(level);
    return true;
}

bool die(const Hour& hour, const Values& values) {
    Hero* hero = getHero(HeroId(values.text("hero_id")));
    if (!hero || hero->HealthyID == health::Dead || GlobalConstant::isPlayer(hero->InfluenceID)) return false;
    const Influence* ruled = hero->isInfluenceLeader() ? hero->getInfluence() : nullptr;
    if (ruled ? isPledged(*ruled) : !hour.mayTouch(hero)) return false;
    if (!hour.asks) hero->setDeath();
    return true;
}

bool capture(const Hour& hour, const Values& values) {
    Hero* hero = hour.power ? freeTo(hour, values) : nullptr;
    City* prison = hero ? hour.seat(hour.active) : nullptr;
    if (!prison || hero->InfluenceID == hour.power->InfluenceID) return false;
    if (hour.asks) return true;
    hero->setItem2Influence(hour.power->InfluenceID);
    hero->setSlave();
    hero->Position = prison->CityID;
    hero->dealData();
    return true;
}

bool retire(const Hour& hour, const Values& values) {
    Hero* hero = freeTo(hour, values);
    return hero && (hour.asks || hero->clearOffical());
}

bool findWife(const Hour& hour, const Values& values) {
    Hero* bride = hour.power ? freeTo(hour, values) : nullptr;
    Hero& groom = hour.target;
    if (!bride || (groom.IdentityID != identity::Ruler && groom.IdentityID != identity::Official) ||
        groom.InfluenceID != hour.power->InfluenceID || story().isWife(bride->HeroID) ||
        !mayWed(groom, *bride))
        return false;
    if (hour.asks) return true;
    bride->HealthyID = health::Adult, bride->isShow = 1;
    return wed(groom, *bride);
}

/// Followers without a leader of their own, ready to be given one.
bool getTroops(const Hour& hour, const Values& values) {
    City* place = hour.power ? hour.seat(hour.active) : nullptr;
    if (!place) return false;
    Army troops = place->makeArmyToFight();
    if (values.has("army_style")) troops.ArmyStyle = ArmySlots<ArmyStyleId>(values.text("army_style"));
    if (values.has("army_count")) troops.ArmyCount = ArmySlots<int>(values.text("army_count"));
    if (values.has("morale")) troops.Morale = values.number("morale");
    if (values.has("army_name")) troops.Name = values.text("army_name");
    if (values.has("experience")) troops.Experience = values.number("experience");
    if (values.has("formation_id")) troops.FormationID = FormationId(values.text("formation_id"));
    // An army goes by its leader. Without a free officer the men join the garrison.
    for (Hero* officer : place->getArmyOtherHero()) {
        troops.LeaderID = officer->HeroID;
        return raise(troops, hour.power);
    }
    place->ArmyCount = sum(place->ArmyCount, troops.getArmyCount());
    place->dealData();
    return true;
}

bool improve(const Hour& hour, const Values& values) {
    Hero* hero = getHero(HeroId(values.text("hero_id")));
    if (!hero || hero->HealthyID == health::Dead) return false;
    for (SkillId skill : IdList<SkillKind>(values.text("skill"))) hero->getHeroSkillByID(skill);
    static constexpr std::pair<const char*, int HeroFields::*> gains[] = {
        {"Control", &HeroFields::Control},     {"Power", &HeroFields::Power},
        {"Knowledge", &HeroFields::Knowledge}, {"Intelligence", &HeroFields::Intelligence},
        {"BuBing", &HeroFields::BuBing},       {"QiBing", &HeroFields::QiBing},
        {"GongNu", &HeroFields::GongNu},       {"QiShe", &HeroFields::QiShe},
        {"ShuiBing", &HeroFields::ShuiBing},   {"GongCheng", &HeroFields::GongCheng},
        {"MouLue", &HeroFields::MouLue},       {"GongYi", &HeroFields::GongYi},
        {"Age", &HeroFields::DeathRound}};
    for (auto& [name, field] : gains) hero->*field = sum(hero->*field, values.number(name));
    hero->setCredit(values.number("Credit")); // with it he may lead more men
    if (values.has("SoloID")) hero->SoloID = SoloId(hero->SoloID.text() + values.text("SoloID"));
    const Hero* ruler = hour.power ? hour.power->Leader() : nullptr;
    if (const int steps = values.number("Friendly"); steps > 0 && ruler) approach(*hero, *ruler, steps);
    hero->dealData();
    return true;
}

// These change the land without a page of their own.

bool changePlace(const Hour&, const Values& values) {
    City* city = getCity(CityId(values.text("city_id")));
    if (!city) return false;
    if (values.has("event_id")) city->EventID = CityEventId(values.text("event_id"));
    static constexpr std::pair<const char*, int CityFields::*> gains[] = {
        {"NongGeng", &CityFields::NongGeng},   {"GongYi", &CityFields::GongYi},
        {"JunShi", &CityFields::JunShi},       {"WuQi", &CityFields::WuQi},
        {"YiShu", &CityFields::YiShu},         {"JianZhu", &CityFields::JianZhu},
        {"XueShu", &CityFields::XueShu},       {"ZongJiao", &CityFields::ZongJiao},
        {"KaiHua", &CityFields::KaiHua},       {"HangHai", &CityFields::HangHai},
        {"YiXue", &CityFields::YiXue},         {"NongYe", &CityFields::NongYe},
        {"GongYe", &CityFields::GongYe},       {"ShangYe", &CityFields::ShangYe},
        {"ChengFang", &CityFields::ChengFang}, {"ZhiAn", &CityFields::ZhiAn},
        {"MinSheng", &CityFields::MinSheng},   {"MinZhong", &CityFields::MinZhong},
        {"ShengYu", &CityFields::ShengYu},     {"XuMu", &CityFields::XuMu},
        {"Area", &CityFields::Area},           {"ArmyCount", &CityFields::ArmyCount},
        {"People", &CityFields::People}};
    for (auto& [name, field] : gains) city->*field = sum(city->*field, values.number(name));
    city->dealData();
    return true;
}

/// Whoever comes over means it, and the beaten ruler leaves for the winner's court: in his own capital he
/// would rise again within the month.
bool submit(const Hour& hour, InfluenceId loser, Influence* winner) {
    Influence* power = getInfluence(loser);
    if (!power || !winner || power == winner || power->isShow <= 0 || !hour.mayTouch(loser)) return false;
    if (isPledged(*power) && !winner->isPlayer())
        return false; // nor is a treaty ended over the player's head
    if (hour.asks) return true;
    Hero* ruler = power->Leader();
    const Heroes people = power->getHeroList();
    power->setSurrender(*winner, hour.target.Position);
    for (Hero* one : people)
        if (one->InfluenceID == winner->InfluenceID)
            one->Honor = std::max(one->Honor, Hero::LOYAL + 10), one->dealData();
    const City* court = winner->getCapital();
    if (ruler && ruler->InfluenceID == winner->InfluenceID && court && ruler->Position != court->CityID) {
        for (Army* army : story().getArmyJob(ruler->HeroID)) army->removeOfficer(ruler->HeroID);
        ruler->moveCity(court->CityID);
    }
    return true;
}
bool submitTo(const Hour& hour, const Values& values) {
    return submit(hour, InfluenceId(values.text("influenceB")),
                  getInfluence(InfluenceId(values.text("influenceA"))));
}
bool submitToUs(const Hour& hour, const Values& values) {
    return submit(hour, InfluenceId(values.text("influence_id")), hour.power);
}

struct EffectKind {
    const char* name;
    bool (*apply)(const Hour&, const Values&);
    enum { Deed, Gain, Silent } weight; ///< without its deeds a page would lie; a gain alone is worth one
};
const EffectKind effectKinds[] = {{"get_item", getTreasure, EffectKind::Deed},
                                  {"get_young", comeOfAge, EffectKind::Deed},
                                  {"upgrade_influence_level", rise, EffectKind::Deed},
                                  {"enermy_hero_dead", die, EffectKind::Deed},
                                  {"enermy_hero_slave", capture, EffectKind::Deed},
                                  {"enermy_hero_retire", retire, EffectKind::Deed},
                                  {"enermy_hero_employ", join, EffectKind::Deed},
                                  {"retire_hero_employ", join, EffectKind::Deed},
                                  {"enermy_hero_wife", findWife, EffectKind::Deed},
                                  {"hero_move", moveTo, EffectKind::Deed},
                                  {"get_special_army", getTroops, EffectKind::Gain},
                                  {"get_target_hero", improve, EffectKind::Gain},
                                  {"active_city_event", changePlace, EffectKind::Silent},
                                  {"enermy_influence_surrender", submitTo, EffectKind::Deed},
                                  {"get_influence_surrender", submitToUs, EffectKind::Deed}};

/// Of the deeds of one row none happens without the others.
bool canHappen(const HeroEventRow& row, Hour hour) {
    hour.asks = true;
    for (auto& effect : row.Effect.effects)
        for (auto& kind : effectKinds)
            if (effect.kind == kind.name && kind.weight == EffectKind::Deed && !kind.apply(hour, effect))
                return false;
    return true;
}

bool isAs(const Hero& hero, OfficeId office, HealthId health, CityId city, InfluenceId power) {
    return (!office || hero.OfficalID == office) && (!health || hero.HealthyID == health) &&
           (!city || hero.Position == city) && (!power || hero.InfluenceID == power);
}

/// A prisoner has no hours of his own, but he may be whom one is about.
bool isInPrison(const HeroEventRow& row, const Hero& active, const Hero& target) {
    if (active.IdentityID == identity::Captive) return true;
    return target.IdentityID == identity::Captive &&
           std::ranges::none_of(row.Effect.effects, [&](const Values& effect) {
               return effect.kind != "get_target_hero" && effect.text("hero_id") == target.HeroID.text();
           });
}

/// Answers whether its page tells the truth: all deeds have happened, and there is more to tell than how the
/// land looks.
bool bringAbout(const HeroEventRow& row, const Hour& hour) {
    bool page = false, isTrue = true;
    for (auto& effect : row.Effect.effects)
        for (auto& kind : effectKinds) {
            if (effect.kind != kind.name) continue;
            const bool done = kind.apply(hour, effect);
            page |= done && kind.weight != EffectKind::Silent;
            isTrue &= done || kind.weight != EffectKind::Deed;
        }
    return page && isTrue;
}

/// The next lesson comes whatever the player has done with those whom it names. Its last line, in brackets,
/// tells of a gift, and goes with it.
void teach() {
    Lessons& lessons = Lessons::current();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    Hero* ruler = power ? power->Leader() : nullptr;
    for (const HeroEventRow* row : lessons.next()) {
        const bool given = ruler && bringAbout(*row, {*ruler, *ruler});
        tell(GlobalConstant::world->reports<EncounterPage>(), row->Name, row->Image,
             given ? row->Content : row->Content.substr(0, row->Content.find("\n（")));
        ++lessons.given, lessons.givenIn = story().nGameRounds;
    }
}

} // namespace

void refreshHeroEvent() {
    if (GlobalConstant::isTrainingMode) return teach();
    for (const HeroEventRow* row : story().getHeroEvent()) {
        Hero *active = getHero(row->ActiveHero), *target = getHero(row->TargetHero);
        if (!active || !target ||
            !isAs(*active, row->ActiveHeroOffical, row->ActiveHeroHealth, row->ActiveHeroCity,
                  row->ActiveHeroInfluence) ||
            !isAs(*target, row->TargetHeroOffical, row->TargetHeroHealth, row->TargetHeroCity,
                  row->TargetHeroInfluence))
            continue;
        const Hour hour{*active, *target};
        if (isInPrison(*row, *active, *target) || !canHappen(*row, hour) || !bringAbout(*row, hour)) continue;
        if (!row->Content.empty())
            tell(GlobalConstant::world->reports<EncounterPage>(), row->Name, row->Image, row->Content);
    }
}
