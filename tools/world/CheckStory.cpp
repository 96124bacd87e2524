#include "Check.h"
#include "core/Distance.h"
#include "data/PlaceKinds.h"
#include "data/codes/People.h"
#include "model/court/Forging.h"
#include "model/hero/Hero.h"
#include "model/influence/FlagColor.h"
#include "model/world/Terrain.h"
#include <algorithm>
#include <fstream>
#include <set>

namespace {

struct StoryChecker {
    const Story& story;
    Problems& problems;
    int now = story.config.GameRound;

    void wrong(const std::string& table, const std::string& row, const std::string& column,
               const std::string& what) {
        problems.push_back(story.code + "/" + table + ": " + row + ", " + column + ": " + what);
    }
    const CityFields* place(CityId id) const { return const_cast<Story&>(story).place(id); }
    const HeroFields* person(HeroId id) const { return const_cast<Story&>(story).person(id); }
    const InfluenceFields* power(InfluenceId id) const { return const_cast<Story&>(story).power(id); }
    template <class Row> static bool has(const std::vector<Row>& rows, auto id) {
        return std::ranges::any_of(rows, [&](auto& row) { return row.ID == id; });
    }
    static std::string nameOf(const HeroFields& person) {
        return person.HeroID.text() + " " + person.FamilyName + person.Name;
    }

    void header();
    void places();
    void goods();
    void markets();
    void powers();
    void persons();
    void troops();
    void skills();
    void family(const HeroFields& person);
    void treasures();
    void events();
};

void StoryChecker::header() {
    auto& config = story.config;
    if (config.GameRound >= 0 && config.GameRound < year)
        wrong("config", story.code, "GameRound", "there is no year 0");
    if (config.MapMatrix.size() != std::size_t(config.MoveColumns) * config.MoveRows)
        wrong("config", story.code, "MapMatrix", "does not cover the map");
    if (config.MapMatrix.find_first_not_of("0234567890abdegh") != std::string::npos)
        wrong("config", story.code, "MapMatrix", "unknown ground");
    if (config.MapColumns * config.MapUnitWidth < 2560 || config.MapRows * config.MapUnitHeight < 1920)
        wrong("config", story.code, "MapColumns", "the map must fill the screen");
}

void StoryChecker::places() {
    auto& rules = story.rules;
    std::set<std::string> names;
    static const std::set<std::string> granaries = {"中阳仓", "平凉仓", "新安仓",
                                                    "新野仓", "山都仓", "安丰仓"};
    for (auto& p : story.places) {
        std::string who = p.CityID.text() + " " + p.Name;
        auto say = [&](const char* column, const std::string& what) { wrong("places", who, column, what); };
        if (!names.insert(p.Name).second) say("Name", "another place bears it");
        if (granaries.contains(p.Name)) say("Name", "belongs to a granary that is still to be built");
        if (p.CityID == "C0" || p.CityID == "X0" || p.CityID.text().starts_with("CN"))
            say("ID", "the game uses it itself");
        if (!has(rules.tCityLook, p.LookID)) say("LookID", "no look " + p.LookID.text());
        if (!has(rules.tCityLevel, p.LevelID)) say("LevelID", "no level " + p.LevelID.text());
        if (!has(rules.tArea, p.AreaID)) say("AreaID", "no region " + p.AreaID.text());
        if (!has(rules.tCityBuilding, p.BuildingID)) say("BuildingID", "no building " + p.BuildingID.text());
        if (isMatchCityLook(p.LookID, PlaceKind::AnyCity) && p.BuildingID != "B1")
            say("BuildingID", "a city is seen as something else from near");
        if (!has(rules.tCulture, p.CultureID)) say("CultureID", "no culture " + p.CultureID.text());
        if (p.ArmyStyle.empty()) say("ArmyStyle", "the place could raise no army");
        for (auto style : p.ArmyStyle)
            if (!has(rules.tArmyStyle, style)) say("ArmyStyle", "no troops " + style.text());
        for (auto boat : p.BoatStyle)
            if (!has(rules.tArmyBoat, boat)) say("BoatStyle", "no boat " + boat.text());
        if (p.SpecialArmy && !has(rules.tArmyStyle, p.SpecialArmy))
            say("SpecialArmy", "no troops " + p.SpecialArmy.text());
        if (!p.TechnologyID.has("T1") || !p.TechnologyID.has("T19"))
            say("TechnologyID", "every technology leads back to T1 and T19");
        if (p.People < 0 || p.People > 6000000) say("People", "holds at most 6,000,000");
        if (p.ArmyCount < 0 || p.ArmyCount > 600000 || p.ArmyCount > 2 * p.People)
            say("ArmyCount", "too many for the place");
        for (int value : {p.NongGeng, p.XuMu,     p.GongYi,    p.JunShi,  p.WuQi,     p.YiShu,    p.JianZhu,
                          p.XueShu,   p.ZongJiao, p.KaiHua,    p.HangHai, p.YiXue,    p.MinZhong, p.NongYe,
                          p.GongYe,   p.ShangYe,  p.ChengFang, p.ZhiAn,   p.MinSheng, p.ShengYu})
            if (value < 1 || value > 999) {
                say("NongGeng to ShengYu", "lie between 1 and 999");
                break;
            }
        for (auto event : p.Events)
            if (!has(rules.tCityEvent, event)) say("Events", "no state " + event.text());
        if (p.Events.empty() && isMatchCityLook(p.LookID, PlaceKind::RegularCity))
            say("Events", "nothing would ever happen in this city");
        // An office of far trade ends the road that its owner has opened; without that nobody could ever
        // build it.
        for (auto [kind, opened] :
             {std::pair{PlaceKind::LandTradePlace, "E23"}, {PlaceKind::SeaTradePlace, "E25"}})
            if (auto* owner = power(p.InfluenceID);
                isMatchCityLook(p.LookID, kind) && !(owner && owner->Events.has(opened)))
                say("LookID", "its silk road could never be built");
        if (p.InfluenceID && !power(p.InfluenceID)) say("InfluenceID", "no power " + p.InfluenceID.text());
    }
    for (auto& area : rules.tArea) // only those with places are left
        if (!has(rules.tInfluenceOffical, OfficeId("H" + area.ID.text())))
            wrong("influence_offical", "H" + area.ID.text(), "ID", "nobody could be granted " + area.Area);
    if (story.type == 1 && !place(CityId("C248")))
        wrong("places", "C248", "ID", "without it nobody reads the stars");
    for (auto& station : rules.tCityStation) {
        if (place(station.ID)) wrong("city_station", station.ID.text(), "ID", "is a place's");
    }
}

void StoryChecker::goods() {
    std::set<std::string> made;
    std::map<std::string, double> worth;
    for (auto& good : story.goods) {
        std::string who = good.CityID.text() + " " + good.Name;
        if (good.Buy <= 0 || good.Sell <= good.Buy)
            wrong("goods", who, "Sell", "must be above Buy, and Buy above 0");
        if (good.Capacity * 1.1 < good.Buy || good.Capacity * 1.2 < good.Sell)
            wrong("goods", who, "Capacity", "is about the price");
        if (good.CityID == "C0" || good.CityID == "X0") continue;
        made.insert(good.Name);
        worth[good.CityID.text()] += double(good.Buy) * good.Count;
    }
    if (story.type != 1) return;
    for (auto& p : story.places)
        if (isMatchCityLook(p.LookID, PlaceKind::AnyCity) && worth[p.CityID.text()] < 20000)
            wrong("places", p.CityID.text() + " " + p.Name, "Goods",
                  "no caravan would load them: they are worth less than 20,000");
    for (auto& level : story.rules.tCityLevel)
        for (auto& need : level.Need.goods)
            if (!made.contains(need.name))
                wrong("rules/city_level", level.ID.text(), "Need", "nobody makes " + need.name);
    for (auto name : {"丝绸", "瓷器", "钢弩", "药材", "稻米", "小麦", "木材", "青砖", "粘土", "铁矿", "皮毛",
                      "战马", "战象", "骆驼", "硫磺", "棉花", "铜矿", "皮革", "布匹"})
        if (!made.contains(name)) wrong("places", name, "Goods", "nobody makes it, and rules ask for it");
}

/// From the fourth level on cities ask for goods that hardly any power makes. Markets have them, within reach
/// of everybody who can be played.
void StoryChecker::markets() {
    constexpr double reach = 2500;
    constexpr std::size_t fewest = 4;
    std::set<std::string> wanted;
    for (auto& level : story.rules.tCityLevel)
        for (auto& need : level.Need.goods) wanted.insert(need.name);
    std::vector<const CityFields*> markets;
    for (auto& p : story.places)
        if (isMatchCityLook(p.LookID, PlaceKind::Market)) markets.push_back(&p);
    for (const CityFields* market : markets) {
        std::set<std::string> sold;
        for (auto& good : story.goods)
            if (good.CityID == market->CityID && wanted.contains(good.Name)) sold.insert(good.Name);
        const std::string who = market->CityID.text() + " " + market->Name;
        if (!sold.contains("青砖")) wrong("places", who, "Goods", "a market sells bricks");
        if (sold.size() < fewest) wrong("places", who, "Goods", "too few that cities need to rise");
    }
    if (story.type != 1 || story.year() > 500) return; // later ages have offices of far trade instead
    for (auto& power : story.powers) {
        const HeroFields* ruler = person(power.LeaderID);
        const CityFields* seat = ruler ? place(ruler->Position) : nullptr;
        if (seat && std::ranges::none_of(markets, [&](const CityFields* market) {
                return getLineDistance(market->nX - seat->nX, market->nY - seat->nY) <= reach;
            }))
            wrong("places", seat->CityID.text() + " " + seat->Name, "PositionX",
                  power.InfluenceName + " rules from here, and no market lies within 2,500");
    }
}

void StoryChecker::powers() {
    int islands = 0;
    for (auto& p : story.powers) {
        auto say = [&](const char* column, const std::string& what) {
            wrong("influence.tsv", p.InfluenceID.text() + " " + p.InfluenceName, column, what);
        };
        islands += p.CultureID == "C3";
        if (!has(story.rules.tInfluenceStyle, p.StyleID)) say("StyleID", "no rank " + p.StyleID.text());
        if (!has(story.rules.tCulture, p.CultureID)) say("CultureID", "no culture " + p.CultureID.text());
        if (p.InfluenceName.empty() || p.FlagName.empty()) say("FlagName", "is empty");
        for (auto mark : p.Events)
            if (!has(story.rules.tInfluenceEvent, mark) && mark.text()[0] != 'U')
                say("Events", "no mark " + mark.text());
        for (auto& other : story.powers) // sooner or later they are neighbours, and look like one land
            if (&other > &p && apart(p.Color, other.Color) < 36)
                say("Color", "is nearly that of " + other.InfluenceName);
        // Only a ruler in a city has a court; some lords of a few towns have none.
        const HeroFields* ruler = person(p.LeaderID);
        const CityFields* seat = ruler ? place(ruler->Position) : nullptr;
        auto isCity = [](const CityFields& one) { return isMatchCityLook(one.LookID, PlaceKind::AnyCity); };
        if (story.type == 1 && seat && !isCity(*seat) && std::ranges::any_of(story.places, [&](auto& one) {
                return one.InfluenceID == p.InfluenceID && isCity(one);
            }))
            say("LeaderID", "lives in a town, though he has cities");
        // Whoever rules it would have a coalition against him before his first order.
        auto hates = [&](const LeagueRow& bond) {
            return (bond.InfluenceID1 == p.InfluenceID || bond.InfluenceID2 == p.InfluenceID) &&
                   bond.isLeague <= 0 && bond.Friendly < 30;
        };
        if (std::ranges::count_if(story.leagues, hates) > 3)
            wrong("influence_league.tsv", p.InfluenceID.text() + " " + p.InfluenceName, "Friendly",
                  "more than three powers stand below 30");
    }
    if (islands > 1)
        wrong("influence.tsv", "all", "CultureID", "only one power may be of the eastern islands");
}

void StoryChecker::family(const HeroFields& p) {
    HeroId father = p.ParentID;
    for (int steps = 0; father; ++steps) {
        if (steps > 20) return wrong("persons", nameOf(p), "ParentID", "the line of fathers goes round");
        auto* next = person(father);
        father = next ? next->ParentID : HeroId();
    }
    for (auto& clan : story.rules.tHeroFamily) {
        const auto* head = clan.ID == p.FamilyID ? person(clan.HeroID) : nullptr;
        const auto* lord = power(p.InfluenceID);
        if (head && head->InfluenceID && lord && lord->LeaderID != p.HeroID &&
            head->InfluenceID != p.InfluenceID)
            wrong("hero_family.tsv", nameOf(p), "Members",
                  "leaves his lord for the head's within the first month");
    }
}

void StoryChecker::persons() {
    std::set<std::string> ids;
    for (auto& pair : story.marriages)
        for (auto id : {pair.HeroID, pair.WifeID})
            if (auto* p = person(id); !p || now - p->BirthRound < 18 * year)
                wrong("marriages.tsv", pair.ID, "Since", "nobody marries before 18");
    for (auto& p : story.persons) {
        auto say = [&](const char* column, const std::string& what) {
            wrong("persons.tsv", nameOf(p), column, what);
        };
        if (!ids.insert(p.HeroID.text()).second) say("ID", "stands twice");
        if (p.HeroID.text().starts_with("TN")) say("ID", "belongs to officers that players make");
        for (int ability : {p.Control, p.Power, p.Intelligence, p.Knowledge})
            if (ability < 1 || ability > 150) say("Control to Knowledge", "lie between 1 and 150");
        if (p.Honor < 0 || p.Honor > 100) say("Honor", "lies between 0 and 100");
        if (p.Friendly < 0 || p.Friendly > 999) say("Friendly", "lies between 0 and 999");
        for (auto [column, known] :
             {std::pair{"PersonalityID", has(story.rules.tHeroPersonality, p.PersonalityID)},
              {"AmbitionID", has(story.rules.tHeroAmbition, p.AmbitionID)},
              {"GiftID", has(story.rules.tHeroGift, p.GiftID)},
              {"QualityID", has(story.rules.tHeroQuality, p.QualityID)},
              {"CultureID", has(story.rules.tCulture, p.CultureID)}})
            if (!known) say(column, "no such code");
        if (p.SoloID &&
            std::ranges::none_of(story.rules.tHeroSolo, [&](auto& solo) { return solo.SoloID == p.SoloID; }))
            say("SoloID", "no figure " + p.SoloID.text());
        family(p);
        if (auto* at = place(p.Position); p.IdentityID == "I3" && at && at->InfluenceID == p.InfluenceID)
            say("Position", "a captive of his own power");
        for (Relation kind : {Relation::brother, Relation::friend_, Relation::colleague})
            for (auto id : p.ExtraContent.related(kind)) {
                auto* other = person(id);
                auto both = other ? other->ExtraContent.related(kind) : std::vector<HeroId>();
                if (std::ranges::find(both, p.HeroID) == both.end())
                    say("bonds", id.text() + " does not feel the same");
            }
    }
}

/// Research brings the first twelve kinds of troops, a great wall the eighteenth.
void StoryChecker::troops() {
    if (story.type != 1) return;
    for (auto& kind : story.rules.tArmyStyle) {
        const int number = std::stoi(kind.ID.text().substr(1));
        auto isForged = [](auto& arm) { return ForgingOrder::fee(arm.first) > 0; };
        if (number > 12 && number != 18 && std::ranges::none_of(kind.Resource.goods, isForged) &&
            std::ranges::none_of(story.places, [&](auto& p) { return p.SpecialArmy == kind.ID; }))
            wrong("places", kind.ID.text() + " " + kind.Style, "SpecialArmy", "nobody can raise them");
    }
}

/// Battle skills are brought by persons, now or later, by troops or by the place that teaches them.
void StoryChecker::skills() {
    if (story.type != 1) return;
    std::set<std::string> known;
    auto meet = [&](const HeroFields& person) {
        Hero hero;
        static_cast<HeroFields&>(hero) = person;
        for (SkillId skill : hero.getHeroSkill()) known.insert(skill.text());
        for (auto& granted : story.rules.tHeroArmySkill)
            if (granted.Hero == person.SoloID) known.insert(granted.Skill.text());
    };
    for (auto& p : story.persons)
        if (p.HealthyID != health::Dead) meet(p);
    for (auto& newcomer : story.rules.tHeroShow) meet(newcomer);
    for (auto& p : story.places) known.insert(p.SpecialSkill.text()); // what it teaches
    for (auto& skill : story.rules.tArmySkill)
        if (skill.ArmyStyle_Skill.empty() && !known.contains(skill.ID.text()))
            wrong("persons", skill.ID.text() + " " + skill.Name, "Skills", "nobody knows it");
}

void StoryChecker::treasures() {
    const ConfigRow& map = story.config;
    const Terrain terrain(map.MapMatrix, map.MoveColumns, map.MoveRows, map.MoveUnitWidth,
                          map.MoveUnitHeight);
    static const std::pair<const char*, ItemId HeroFields::*> slots[] = {
        {"S1", &HeroFields::BingShu}, {"S2", &HeroFields::BingQi}, {"S3", &HeroFields::JingShu},
        {"S4", &HeroFields::ShiShu},  {"S5", &HeroFields::WuPin1}, {"S5", &HeroFields::WuPin2}};
    std::set<std::string> worn;
    int gifts = 0;
    for (auto& p : story.persons)
        for (auto [kind, slot] : slots) {
            if (!(p.*slot)) continue;
            auto item = std::ranges::find(story.items, p.*slot, &ItemFields::ItemID);
            if (!worn.insert((p.*slot).text()).second)
                wrong("hero.tsv", nameOf(p), "Wears", "another wears " + (p.*slot).text());
            if (item == story.items.end() || !(item->StyleID == std::string_view(kind)) ||
                item->InfluenceID != p.InfluenceID)
                wrong("hero.tsv", nameOf(p), "Wears", (p.*slot).text() + " is not his, or of another kind");
        }
    for (auto& item : story.items) {
        std::string who = item.ItemID.text() + " " + item.Name;
        gifts += item.DiscoverType == 3;
        if ((item.DiscoverType == 1 || item.DiscoverType == 2) && item.Probability <= 0)
            wrong("treasures", who, "Probability", "could never be found");
        if (item.DiscoverType == 1 && !place(item.CityID))
            wrong("item.tsv", who, "CityID", "lies in no place");
        if (item.DiscoverType == 2) {
            if (!terrain.under(item.PositionX, item.PositionY).isRoad)
                wrong("item.tsv", who, "PositionX", "lies where no party can walk");
            for (auto& p : story.places) { // a tap there chooses the place, and the party ends in it
                const PlaceShape& shape = shapeOf(p.LookID);
                const int reach = isMatchCityLook(p.LookID, PlaceKind::AnyCity) ? 180 : 96;
                if (getLineDistance(p.nX + shape.x - item.PositionX, p.nY + shape.y - item.PositionY) <=
                    reach)
                    wrong("item.tsv", who, "PositionX",
                          "lies within " + p.Name + ", where no party searches");
            }
        }
        if (story.type == 1 && item.DiscoverType == 0 && !item.InfluenceID &&
            std::ranges::none_of(story.rules.tHeroEvent, [&](auto& event) {
                return std::ranges::any_of(event.Effect.effects, [&](auto& effect) {
                    return effect.kind == "get_item" && effect.text("item_id") == item.ItemID.text();
                });
            }))
            wrong("item.tsv", who, "DiscoverType", "waits for an event that never gives it");
    }
    if (story.type == 1 && gifts < 12)
        wrong("item.tsv", "all", "DiscoverType", "foreign countries have too few treasures to give");
    if (story.type == 1 &&
        std::ranges::none_of(story.countries, [](auto& country) { return country.NeedCountry.empty(); }))
        wrong("rules/trade_country", "all", "NeedCountry", "relations with nobody could begin");
    for (auto& country : story.countries)
        if (country.LandDays <= 0 || country.WaterDays <= 0)
            wrong("rules/trade_country", country.CountryID.text(), "LandDays", "0 would be an instant road");
}

void StoryChecker::events() {
    static const std::set<std::string> effects = {"active_city_event",
                                                  "enermy_hero_dead",
                                                  "enermy_hero_employ",
                                                  "retire_hero_employ",
                                                  "enermy_hero_retire",
                                                  "enermy_hero_slave",
                                                  "hero_move",
                                                  "enermy_hero_wife",
                                                  "enermy_influence_surrender",
                                                  "get_influence_surrender",
                                                  "get_item",
                                                  "get_special_army",
                                                  "get_target_hero",
                                                  "get_young",
                                                  "upgrade_influence_level"};
    for (auto& event : story.rules.tHeroEvent)
        for (auto& effect : event.Effect.effects) {
            auto say = [&](const std::string& what) {
                wrong("hero_event.tsv", event.ID + " " + event.Name, "Effect", what);
            };
            if (!effects.contains(effect.kind)) say("no effect is called " + effect.kind);
            if (effect.has("city_id") && !place(CityId(effect.text("city_id"))))
                say("no place " + effect.text("city_id"));
        }
    for (auto& event : story.rules.tAttackEvent)
        if (event.FromInfluence == event.TargetInfluence)
            wrong("attack_event.tsv", event.ID + " " + event.Name, "TargetInfluence", "attacks itself");
}
} // namespace

void checkStory(const Story& story, Problems& problems) {
    StoryChecker check{story, problems};
    check.header();
    check.places();
    check.goods();
    check.markets();
    check.powers();
    check.persons();
    check.troops();
    check.skills();
    check.treasures();
    check.events();
}

std::vector<Story> makeAndCheck(const Texts& texts) {
    auto stories = makeStories(texts);
    if (stories.empty()) texts.problems.push_back("stories/stories.tsv: no story is written");
    std::vector<Problems> own(stories.size());
    for (std::size_t i = 0; i < stories.size(); ++i) checkRules(stories[i].rules, own[i]);
    for (std::size_t i = 0; i < stories.size(); ++i) {
        for (auto& problem : own[i]) {
            const bool isShared = std::ranges::all_of(
                own, [&](const Problems& all) { return std::ranges::count(all, problem) > 0; });
            if (!isShared) texts.problems.push_back("stories/" + stories[i].code + "/" + problem);
            else if (i == 0) texts.problems.push_back("rules/" + problem);
        }
        checkStory(stories[i], texts.problems);
    }
    return stories;
}
