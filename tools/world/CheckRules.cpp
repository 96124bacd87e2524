#include "Check.h"
#include <algorithm>
#include <set>

namespace {
struct RuleChecker {
    Problems& problems;
    void wrong(const std::string& table, const std::string& row, const std::string& column,
               const std::string& what) {
        problems.push_back(table + ".tsv: " + row + ", " + column + ": " + what);
    }
    /// Every code from PREFIX first to last must have a row.
    template <class Row>
    void codes(const std::vector<Row>& rows, const char* table, char prefix, int first, int last) {
        std::set<std::string> known;
        for (auto& row : rows)
            if (!known.insert(idOf(row)).second) wrong(table, idOf(row), "ID", "stands twice");
        for (int i = first; i <= last; ++i)
            if (std::string code = prefix + std::to_string(i); !known.contains(code))
                wrong(table, code, "ID", "is missing");
    }
    template <class Row> static std::string idOf(const Row& row) {
        if constexpr (requires { row.ID.text(); }) return row.ID.text();
        else return row.ID;
    }
    template <class Row> static bool has(const std::vector<Row>& rows, auto id) {
        return std::ranges::any_of(rows, [&](auto& row) { return row.ID == id; });
    }
    void above(double value, double least, const char* table, const std::string& row, const char* column) {
        if (!(value > least)) wrong(table, row, column, "must be above " + std::to_string(int(least)));
    }

    void troops(const Rules& rules);
    void skills(const Rules& rules);
    void technologies(const Rules& rules);
    void powers(const Rules& rules);
    void people(const Rules& rules);
    void places(const Rules& rules);
    void events(const Rules& rules);
};

void RuleChecker::troops(const Rules& rules) {
    codes(rules.tArmyStyle, "army_style", 'S', 1, 58);
    codes(rules.tArmyBoat, "army_boat", 'B', 1, 8);
    codes(rules.tArmyFormation, "army_formation", 'F', 1, 16);
    codes(rules.tArmyType, "army_type", 'T', 1, 13);
    codes(rules.tArmyStatus, "army_status", 'S', 1, 3);
    codes(rules.tItemStyle, "item_style", 'S', 1, 5);
    static const IdList<struct GoodsOfWar> war(
        "铁矿,铜矿,金矿,布匹,皮毛,木材,战马,战象,硫磺,石脂,皮革,铁甲,铁鞍,盾牌,铁剑,钢枪,钢弩,弩炮");
    for (auto& style : rules.tArmyStyle) {
        auto& id = style.ID.text();
        // Without any of these troops have no defence.
        above(style.Defense, 0, "army_style", id, "Defense");
        above(style.Blood, 0, "army_style", id, "Blood");
        above(style.Hurt, 0, "army_style", id, "Hurt");
        above(style.Price, 0, "army_style", id, "Price");
        for (auto factor : {style.Plain, style.Territory, style.Water, style.Swamp, style.Desert,
                            style.Grassland, style.Snowland, style.Invisible})
            if (!(factor > 0)) wrong("army_style", id, "Plain to Invisible", "no attack on some ground");
        if (style.AttackRange < 1 || style.AttackRange > 6)
            wrong("army_style", id, "AttackRange", "pictures exist for 1 to 6");
        for (auto& [good, amount] : style.Resource.goods) {
            if (!war.has(good)) wrong("army_style", id, "Resource", good + " is no good of war");
            if (amount > 0.2)
                wrong("army_style", id, "Resource",
                      "20,000 men would need more " + good + " than a place can hold");
        }
    }
    for (std::size_t i = 1; i < 5 && i < rules.tArmyBoat.size(); ++i)
        if (rules.tArmyBoat[i].Price <= rules.tArmyBoat[i - 1].Price)
            wrong("army_boat", rules.tArmyBoat[i].ID.text(), "Price", "must rise from B1 to B5");
    for (auto& formation : rules.tArmyFormation)
        above(formation.Speed, 0, "army_formation", formation.ID.text(), "Speed");
}

void RuleChecker::skills(const Rules& rules) {
    codes(rules.tArmySkill, "army_skill", 'S', 1, 60);
    static const std::set<std::string> forOwn = {"S20", "S21", "S22", "S32", "S57", "S58"},
                                       tricks = {"S17", "S18", "S19", "S31", "S34"};
    for (auto& skill : rules.tArmySkill) {
        auto& id = skill.ID.text();
        if (!(skill.Success > 0) || skill.Success > 1)
            wrong("army_skill", id, "Success", "must be above 0 and at most 1");
        bool damage = !forOwn.contains(id) && !tricks.contains(id);
        if (damage && (skill.Min <= 0 || skill.Max < 2 * skill.Min))
            wrong("army_skill", id, "Max", "must be at least twice Min");
        if (damage && (skill.Damage < skill.Min || skill.Damage > skill.Max))
            wrong("army_skill", id, "Damage", "lies between Min and Max");
        for (auto* styles : {&skill.ArmyStyleID, &skill.ArmyStyle_Skill})
            for (auto style : *styles)
                if (!has(rules.tArmyStyle, style))
                    wrong("army_skill", id, "ArmyStyleID", "no troops " + style.text());
        for (auto formation : skill.FormationID)
            if (!has(rules.tArmyFormation, formation))
                wrong("army_skill", id, "FormationID", "no formation " + formation.text());
        for (auto style : skill.ArmyStyle_Skill)
            if (!skill.ArmyStyleID.empty() && !skill.ArmyStyleID.has(style))
                wrong("army_skill", id, "ArmyStyle_Skill", style.text() + " brings it, but can't use it");
    }
    for (auto& line : rules.tArmySkillDialog)
        if (!has(rules.tArmySkill, line.SkillID))
            wrong("army_skill_dialog", line.Content, "SkillID", "no such skill");
}

void RuleChecker::technologies(const Rules& rules) {
    auto& all = rules.tCityTechnology;
    codes(all, "city_technology", 'T', 1, 108);
    std::set<std::string> known = {"T1", "T19"};
    for (std::size_t before = 0; before != known.size();) {
        before = known.size();
        for (auto& technology : all)
            if (!technology.Condition.empty() &&
                std::ranges::all_of(technology.Condition, [&](auto id) { return known.contains(id.text()); }))
                known.insert(technology.ID.text());
    }
    for (auto& technology : all) {
        if (!known.contains(technology.ID.text()))
            wrong("city_technology", technology.ID.text(), "Condition", "does not lead back to T1 and T19");
        if (technology.Introduction.empty())
            wrong("city_technology", technology.ID.text(), "Introduction", "is empty");
    }
}

void RuleChecker::powers(const Rules& rules) {
    codes(rules.tInfluenceStyle, "influence_style", 'S', 1, 12);
    for (auto& rank : rules.tInfluenceStyle) {
        auto& id = rank.ID.text();
        if (rank.Style.items.size() != 10)
            wrong("influence_style", id, "Style", "needs ten titles, one a culture");
        int held[6] = {};
        for (auto& office : rules.tInfluenceOffical)
            if (office.StyleID.has(rank.ID) && office.Type < 6) ++held[office.Type];
        if (!held[0] && !held[1])
            wrong("influence_offical", id, "StyleID", "this rank has no office, so its powers find no heir");
        for (int type = 2; id == "S1" && type < 6; ++type)
            if (!held[type] || held[type] > 12)
                wrong("influence_offical", id, "Type",
                      "an emperor needs one to twelve rows of type " + std::to_string(type));
    }
    std::set<std::string> ids;
    for (auto& office : rules.tInfluenceOffical) {
        auto& id = office.ID.text();
        if (!ids.insert(id).second) wrong("influence_offical", id, "ID", "stands twice");
        if (office.Offical.items.empty() || office.Offical.items.front().empty())
            wrong("influence_offical", id, "Offical", "has no name");
        if (office.Income < 10) wrong("influence_offical", id, "Income", "pays less than no office does");
        for (auto& figure : office.SoloID.items)
            if (!figure.empty() &&
                std::ranges::none_of(rules.tHeroSolo, [&](auto& solo) { return solo.SoloID == figure; }))
                wrong("influence_offical", id, "SoloID", "no such figure");
    }
    for (auto duty : {"O54", "O55", "O56", "O57", "O58", "O59"})
        if (!ids.contains(duty))
            wrong("influence_offical", duty, "ID", "is missing: its holder speaks in court");
    if (std::ranges::none_of(rules.tInfluenceOffical,
                             [](auto& office) { return office.Type < 2 && office.MinCredit > 5000; }))
        wrong("influence_offical", "all", "MinCredit",
              "nobody may accuse a colleague: that takes an office above 5000");
    for (auto& title : rules.tHeroTitle) {
        auto& id = title.ID.text();
        if (id.empty() || id[0] == 'E' || id[0] == 'U')
            wrong("hero_title", id, "ID", "is a mark or a system of land");
        above(title.Count, 0, "hero_title", id, "Count");
        above(title.InfluenceFamous, 0, "hero_title", id, "InfluenceFamous");
        if (title.HeroAgeMin < 15 || title.HeroAgeMax <= title.HeroAgeMin)
            wrong("hero_title", id, "HeroAgeMax", "no such age");
    }
}

void RuleChecker::people(const Rules& rules) {
    codes(rules.tHeroIdentity, "hero_identity", 'I', 1, 7);
    codes(rules.tHeroHealthy, "hero_healthy", 'H', 1, 3);
    codes(rules.tHeroStatus, "hero_status", 'S', 1, 6);
    codes(rules.tHeroPersonality, "hero_personality", 'P', 1, 4);
    codes(rules.tHeroAmbition, "hero_ambition", 'A', 1, 5);
    codes(rules.tHeroGift, "hero_gift", 'G', 1, 5);
    codes(rules.tHeroQuality, "hero_quality", 'Q', 1, 5);
    codes(rules.tCulture, "culture", 'C', 1, 10);
    // The traits are drawn from the whole table, so it may hold nothing else.
    if (rules.tHeroPersonality.size() != 4 || rules.tHeroAmbition.size() != 5 ||
        rules.tHeroGift.size() != 5 || rules.tHeroQuality.size() != 5)
        wrong("hero_personality", "all", "ID", "the tables of traits hold their codes and no others");
    for (auto& culture : rules.tCulture) {
        auto& id = culture.ID.text();
        auto of = [&](auto& row) { return row.CultureID == culture.ID; };
        if (std::ranges::none_of(rules.tHeroFamilyName, of))
            wrong("hero_familyname", id, "FamilyName", "this culture has none");
        if (std::ranges::none_of(rules.tHeroName2, of))
            wrong("hero_name2", id, "Name2", "this culture has none");
        for (auto sex : {"男", "女"})
            if (std::ranges::none_of(rules.tHeroLastName,
                                     [&](auto& row) { return of(row) && row.Sex == sex; }))
                wrong("hero_lastname", id, "LastName", std::string("this culture has none for ") + sex);
    }
    std::set<std::string> scenes;
    for (auto& scene : rules.tHeroDialogScene) scenes.insert(scene.ID);
    for (auto& line : rules.tHeroDialog) {
        if (!scenes.contains(line.Type)) wrong("hero_dialog", line.Content, "Type", "no scene " + line.Type);
        if (line.HeroID && !(line.CultureID == "C0"))
            wrong("hero_dialog", line.Content, "CultureID",
                  "others would say it too: a line of one's own needs C0");
    }
    scenes.erase("S24"); // the built-in answer tells how much friendlier the two have become
    for (auto& scene : scenes)
        if (std::ranges::none_of(rules.tHeroDialog, [&](auto& line) {
                return line.Type == scene && line.Sex.empty() && line.Personality.empty() &&
                       line.Ambition.empty() && line.Quality.empty() && !line.CultureID &&
                       line.isLeader.empty() && line.isWife.empty();
            }))
            wrong("hero_dialog", scene, "Type", "has no line that anybody can say");
    for (auto& granted : rules.tHeroArmySkill) {
        if (!has(rules.tArmySkill, granted.Skill))
            wrong("hero_army_skill", granted.Hero.text(), "Skill", "no skill " + granted.Skill.text());
        if (std::ranges::none_of(rules.tHeroSolo, [&](auto& solo) { return solo.SoloID == granted.Hero; }))
            wrong("hero_army_skill", granted.Hero.text(), "Hero", "no such figure");
    }
}

void RuleChecker::places(const Rules& rules) {
    codes(rules.tCityLevel, "city_level", 'L', 1, 10);
    codes(rules.tCityEvent, "city_event", 'E', 1, 14);
    std::set<std::string> goods, kinds;
    for (auto& kind : rules.tCitySpecialityStyle) kinds.insert(kind.ID);
    if (kinds.size() > 11)
        wrong("city_speciality_style", "all", "ID", "the bar of kinds has room for eleven");
    for (auto& good : rules.tCitySpecialityIcon) {
        if (!goods.insert(good.Name).second) wrong("city_speciality_icon", good.Name, "Name", "stands twice");
        if (!kinds.contains(good.StyleID))
            wrong("city_speciality_icon", good.Name, "StyleID", "no kind " + good.StyleID);
    }
    auto known = [&](const std::string& good, const char* table, const std::string& row, const char* column) {
        if (!goods.contains(good)) wrong(table, row, column, "no good is called " + good);
    };
    for (auto& good : rules.tCitySpecialityIcon)
        for (auto& [name, amount] : good.Resource.goods)
            known(name, "city_speciality_icon", good.Name, "Resource");
    for (auto& boat : rules.tArmyBoat)
        for (auto& [name, amount] : boat.Resource.goods) {
            known(name, "army_boat", boat.ID.text(), "Resource");
            above(amount, 0, "army_boat", boat.ID.text(), "Resource");
        }
    for (auto& level : rules.tCityLevel) {
        auto& id = level.ID.text();
        for (auto& need : level.Need.goods) known(need.name, "city_level", id, "Need");
        if (id != "L1" && id != "L2" && level.Frame < 2)
            wrong("city_level", id, "Frame", "a place of this level could not be opened");
    }
    for (auto& event : rules.tCityEvent) above(event.ZhiAn, 0, "city_event", event.ID.text(), "ZhiAn");
    // Buildings that works and settlers hand out.
    for (int code : {2,   4,   5,   7,   30,  52,  63,  69,  70,  77,  101, 106, 107, 108, 109, 110, 111,
                     112, 113, 114, 115, 116, 117, 118, 121, 129, 200, 201, 202, 203, 204, 206, 207, 208,
                     209, 211, 212, 213, 214, 216, 217, 218, 219, 301, 302, 303, 400, 401, 500, 998, 999})
        if (!has(rules.tCityBuilding, BuildingId("B" + std::to_string(code))))
            wrong("city_building", "B" + std::to_string(code), "ID", "is missing");
}

void RuleChecker::events(const Rules& rules) {
    codes(rules.tRoundActionStyle, "round_action_style", 'R', 1, 149);
    codes(rules.tEventsInside, "events_inside", 'E', 1, 28);
    for (auto& event : rules.tEventsInside) {
        for (auto [column, list] : {std::pair{"Season", &event.Season}, {"Scene", &event.Scene}})
            if (!list->items.empty() && !list->items.back().empty())
                wrong("events_inside", event.ID, column, "must end with a comma");
        above(event.Probability, 0, "events_inside", event.ID, "Probability");
        std::size_t parts = 1;
        for (auto at = event.Dialog.find("/#/"); at != std::string::npos;
             at = event.Dialog.find("/#/", at + 3))
            ++parts;
        const std::string question = event.Dialog.substr(0, event.Dialog.find("/#/"));
        const bool isEitherOr = question.find("还是") != std::string::npos; // "yes" would answer nothing
        if (event.isOption ? parts != 5 && (parts != 3 || isEitherOr) : parts != 2)
            wrong("events_inside", event.ID, "Dialog", "has " + std::to_string(parts) + " parts");
    }
    static const std::pair<const char*, const char*> works[] = {
        // under way, done
        {"E14", "E17"}, {"E15", "E18"}, {"E16", "E19"}, {"E20", "E21"},
        {"E22", "E23"}, {"E24", "E25"}, {"E26", "E27"}};
    auto& marks = rules.tInfluenceEvent;
    auto mark = [&](const std::string& id) {
        return std::ranges::find(marks, PowerEventId(id), &PowerEventRow::ID);
    };
    auto compare = [&](const std::string& begun, const std::string& done) {
        auto one = mark(begun), other = mark(done);
        if (one == marks.end() || other == marks.end())
            return wrong("influence_event", begun, "ID", begun + " or " + done + " is missing");
        if (!(one->AchievementCity == other->AchievementCity))
            wrong("influence_event", done, "AchievementCity", "must be that of " + begun);
    };
    for (auto [begun, done] : works) compare(begun, done);
    for (int i = 28; i < 100; i += i == 58 ? 5 : 2)
        compare("E" + std::to_string(i), "E" + std::to_string(i + 1));
    for (auto& event : marks)
        if (event.Event.starts_with("修建") || event.Event.ends_with("。"))
            wrong("influence_event", event.ID.text(), "Event", "is a bare noun");
}
} // namespace

void checkRules(const Rules& rules, Problems& problems) {
    RuleChecker check{problems};
    check.troops(rules);
    check.skills(rules);
    check.technologies(rules);
    check.powers(rules);
    check.people(rules);
    check.places(rules);
    check.events(rules);
}
