#include "Story.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <set>

/// The 32 special skills by name, as members of persons, treasures and offices alike.
static const StoredColumn* skillColumn(const Sheet& skills, const TableInfo& table, const std::string& name) {
    for (auto& line : skills)
        if (line["Name"] == name)
            for (auto& column : table.columns)
                if (line["Column"] == column.name) return &column;
    return nullptr;
}
static void readSkills(const Sheet::Row& line, const Sheet& skills, const TableInfo& table, void* record) {
    for (auto& name : line.list("Skills"))
        if (auto* column = skillColumn(skills, table, name)) column->set(record, Value(1));
        else line.wrong("Skills", "no skill is called " + name);
}

/// Experience with arms: "骑5,步3" is thousands of each.
static void readArms(const Sheet::Row& line, HeroFields& person) {
    static const std::map<std::string, int HeroFields::*> arms = {
        {"步", &HeroFields::BuBing}, {"骑", &HeroFields::QiBing},   {"弩", &HeroFields::GongNu},
        {"射", &HeroFields::QiShe},  {"水", &HeroFields::ShuiBing}, {"城", &HeroFields::GongCheng},
        {"谋", &HeroFields::MouLue}, {"艺", &HeroFields::GongYi}};
    for (auto& arm : line.list("Arms")) {
        auto known = arms.find(arm.substr(0, 3));
        if (known == arms.end() || arm.size() < 4) line.wrong("Arms", "can't read " + arm);
        else person.*known->second = int(std::stod(arm.substr(3)) * 1000);
    }
}

/// What an office or a treasure gives stands in the person's record, on top of his own.
static void addGains(HeroFields& person, const TableInfo& giver, const void* record, const Sheet& skills) {
    for (auto& line : skills)
        for (auto& column : giver.columns)
            if (line["Column"] == column.name)
                for (auto& own : tableOf<Hero>().columns)
                    if (line["Column"] == own.name)
                        own.set(&person, Value(own.get(&person).integer() + column.get(record).integer()));
}

/// Newcomers' abilities grow with their age when they enter; this is the seed that ends at the given value.
static int seedOf(int ability, int age) {
    return std::max(0, int(std::ceil(ability / std::cbrt(std::max(age, 1)))) - 5);
}

namespace {
struct Builder {
    Story& story;
    const Texts& texts;
    Sheet skills{texts.folder / "people" / "skills.tsv", texts.problems};
    Sheet persons{texts.folder / "people" / "persons", texts.problems};
    Sheet treasures{texts.folder / "people" / "treasures.tsv", texts.problems};
    Sheet marriages{texts.folder / "people" / "marriages.tsv", texts.problems};
    Sheet roles{texts.folder / "stories" / story.code / "hero.tsv", texts.problems};
    int now = story.config.GameRound;

    /// Long after the story nobody remembers who was born later still.
    bool belongsHere(const Sheet::Row& line) const { return birthOf(line) <= now + 100 * year; }
    bool lives(const Sheet::Row* line) const { return line && belongsHere(*line) && endOf(*line) >= now; }
    bool isRelative(const std::string& id) const { ///< of somebody who still counts
        return std::ranges::any_of(persons,
                                   [&](auto& line) {
                                       return (line["ParentID"] == id || line["MotherID"] == id) &&
                                              lives(&line);
                                   }) ||
               std::ranges::any_of(marriages, [&](auto& line) {
                   return (line["HeroID"] == id && lives(persons.find(line["WifeID"]))) ||
                          (line["WifeID"] == id && lives(persons.find(line["HeroID"])));
               });
    }
    static int endOf(const Sheet::Row& line) {
        return line.has("Until") ? roundOf(line.number("Until"), 12, 3) : roundOf(line.number("Died"), 12, 3);
    }
    static int birthOf(const Sheet::Row& line) {
        double born = line.real("Born");
        int when = int(std::floor(born)), month = int(std::lround((born - when) * 100));
        if (month > 12) month /= 10; // 155.3 is the third month as well as 155.03
        return roundOf(when, std::max(month, 1));
    }

    void read(const Sheet::Row& line, HeroFields& person) {
        line.fill(person, tableOf<Hero>());
        person.HeroID = HeroId(line.id());
        person.BirthRound = birthOf(line), person.DeathRound = endOf(line);
        readSkills(line, skills, tableOf<Hero>(), &person);
        readArms(line, person);
        person.StatusID = HeroStatusId("S4");
        person.Income = 10, person.ArmyCount = 10000;
        person.ThumbPath =
            "{\"thumb\":[{\"type\":0,\"path\":\"story/Roziz_IzaVav/images/role/" + line.id() + ".jpg\"}]}";
    }

    /// What a lord rules, or whom he serves when the story begins.
    InfluenceId powerUnder(const std::string& lord) const {
        if (auto* power = story.powerOf(HeroId(lord))) return power->InfluenceID;
        auto* role = roles.find(lord);
        return role ? InfluenceId((*role)["InfluenceID"]) : InfluenceId();
    }

    void add(const Sheet::Row& line) {
        HeroFields person;
        read(line, person);
        auto* role = roles.find(line.id());
        if (!role && (story.settings["Persons"] == "listed" || !belongsHere(line))) return;
        auto* home = story.placeNamed(person.Place);
        if (home) person.Place = home->Name;
        if (role && role->has("Position")) home = story.place(CityId((*role)["Position"]));
        if (role && !role->has("InfluenceID") && !role->has("IdentityID"))
            role = nullptr; // only says where he appears
        person.InfluenceID = powerUnder(line["Serves"]);
        if (auto* own = story.powerOf(person.HeroID)) person.InfluenceID = own->InfluenceID;
        int age = (now - person.BirthRound) / year;

        if (!role && roundOf(line.number("Died"), 12, 3) < now) { // dead before the story begins
            person.HealthyID = HealthId("H3"), person.IdentityID = IdentityId("I1");
            person.InfluenceID.clear();
            person.DeathRound = roundOf(line.number("Died"), 12, 3);
            if (isRelative(line.id())) story.persons.push_back(std::move(person));
            return;
        }
        int appears = line.has("Appears") ? roundOf(line.number("Appears")) : person.BirthRound + 18 * year;
        bool unborn = person.BirthRound > now;
        if (!role && (unborn || (line.has("Appears") && appears > now))) {
            HeroShowRow newcomer;
            static_cast<HeroFields&>(newcomer) = std::move(person);
            newcomer.ShowRound = appears;
            newcomer.HealthyID = HealthId("H2"), newcomer.isShow = 1;
            newcomer.IdentityID = IdentityId(newcomer.InfluenceID ? "I2" : "I1");
            newcomer.Honor = newcomer.InfluenceID ? 80 : 0;
            int then = (appears - newcomer.BirthRound) / year;
            for (auto ability : {&HeroFields::Control, &HeroFields::Power, &HeroFields::Intelligence,
                                 &HeroFields::Knowledge})
                newcomer.*ability = seedOf(newcomer.*ability, then);
            if (home) newcomer.Position = home->CityID;
            story.rules.tHeroShow.push_back(std::move(newcomer));
            return;
        }
        if (!role && age < 15) {
            person.HealthyID = HealthId("H1"), person.IdentityID = IdentityId("I1");
            if (home) person.Position = home->CityID;
            story.persons.push_back(std::move(person));
            return;
        }
        person.HealthyID = HealthId("H2"), person.isShow = 1;
        if (role) takeRole(*role, person);
        else person.InfluenceID.clear(), person.IdentityID = IdentityId("I1");
        if (!person.Position && home) person.Position = home->CityID;
        if (!story.place(person.Position)) return; // he lives beyond this story's map
        if (role && role->number("Hidden")) person.isShow = 0;
        if (person.IdentityID == "I2" || person.IdentityID == "I5" || person.IdentityID == "I4" ||
            person.IdentityID == "I6")
            person.ExtraContent.propertyIn(person.Position) = {0, 10 + (role ? role->real("Savings") : 0), 1,
                                                               3, 0};
        story.persons.push_back(std::move(person));
    }

    void takeRole(const Sheet::Row& role, HeroFields& person) {
        std::string name = person.FamilyName + person.Name;
        if (role.has("Name") && role["Name"] != name) role.wrong("Name", "is called " + name);
        person.InfluenceID = InfluenceId(role["InfluenceID"]);
        person.Position = CityId(role["Position"]);
        auto* power = story.power(person.InfluenceID);
        if (person.InfluenceID && !power) role.wrong("InfluenceID", "no power " + role["InfluenceID"]);
        bool rules = power && power->LeaderID == person.HeroID;
        person.IdentityID = IdentityId(role.has("IdentityID") ? role["IdentityID"]
                                       : rules                ? "I5"
                                       : power                ? "I2"
                                                              : "I1");
        person.Honor = rules ? 100 : role.number("Honor", power ? 80 : 0);
        person.Credit = role.number("Credit");

        int men = 10000;
        if (rules) {
            person.Income = 0;
            for (auto& rank : story.rules.tInfluenceStyle)
                if (rank.ID == power->StyleID) men = rank.ArmyCount;
        } else if (role.has("OfficalID")) {
            auto& offices = story.rules.tInfluenceOffical;
            auto office = std::ranges::find(offices, OfficeId(role["OfficalID"]), &OfficeRow::ID);
            if (office == offices.end()) role.wrong("OfficalID", "no office " + role["OfficalID"]);
            else {
                person.OfficalID = office->ID, person.Income = office->Income;
                if (office->ArmyCount) men = office->ArmyCount;
                person.Control += office->Control, person.Power += office->Power;
                person.Intelligence += office->Intelligence, person.Knowledge += office->Knowledge;
                person.Honor = std::min(100, person.Honor + office->Honor);
                addGains(person, tableOf<OfficeRow>(), &*office, skills);
            }
        }
        men += std::min(9000, int(std::sqrt(person.Credit * 0.1)) * 1000);
        for (auto& id : role.list("Wears")) men += wear(role, person, id);
        person.ArmyCount = men;
        for (auto ability :
             {&HeroFields::Control, &HeroFields::Power, &HeroFields::Intelligence, &HeroFields::Knowledge})
            person.*ability = std::clamp(person.*ability, 1, 150);
    }

    static std::string effectOf(const ItemFields& item, const Sheet::Row& line) { ///< "统帅+10 智谋+6 天机"
        std::string effect;
        auto add = [&](const std::string& words) { effect += (effect.empty() ? "" : " ") + words; };
        for (auto [name, value] : {std::pair{"统帅", item.Control},
                                   {"武艺", item.Power},
                                   {"智谋", item.Intelligence},
                                   {"学识", item.Knowledge},
                                   {"忠诚", item.Honor},
                                   {"统兵", item.ArmyCount},
                                   {"寿命", line.number("Years")}})
            if (value) add(name + std::string(value > 0 ? "+" : "") + std::to_string(value));
        for (auto& skill : line.list("Skills")) add(skill);
        return effect;
    }

    ItemFields* treasure(const std::string& id) { ///< read into the story when first asked for
        for (auto& item : story.items)
            if (item.ItemID == id) return &item;
        auto* line = treasures.find(id);
        if (!line) return nullptr;
        ItemFields& item = story.items.emplace_back();
        line->fill(item, tableOf<Item>());
        item.Round = line->number("Years") * year;
        readSkills(*line, skills, tableOf<Item>(), &item);
        item.IconPath = "story/Roziz_IzaVav/images/item/" + id + ".jpg";
        if (item.Effect.empty()) item.Effect = effectOf(item, *line);
        return &item;
    }

    int wear(const Sheet::Row& role, HeroFields& person,
             const std::string& id) { ///< answers the men it lets him lead
        ItemFields* item = treasure(id);
        if (!item) return role.wrong("Wears", "no treasure " + id), 0;
        static const std::map<std::string, ItemId HeroFields::*> slots = {{"S1", &HeroFields::BingShu},
                                                                          {"S2", &HeroFields::BingQi},
                                                                          {"S3", &HeroFields::JingShu},
                                                                          {"S4", &HeroFields::ShiShu},
                                                                          {"S5", &HeroFields::WuPin1}};
        auto slot = slots.find(item->StyleID.text());
        if (slot == slots.end()) return role.wrong("Wears", id + " is of no kind"), 0;
        auto member = slot->second;
        if (member == &HeroFields::WuPin1 && person.WuPin1) member = &HeroFields::WuPin2;
        if (person.*member) role.wrong("Wears", "two treasures of one kind");
        person.*member = item->ItemID;
        item->InfluenceID = person.InfluenceID, item->DiscoverType = 0, item->isShow = 1;
        person.Control += item->Control, person.Power += item->Power;
        person.Intelligence += item->Intelligence, person.Knowledge += item->Knowledge;
        if (!(person.IdentityID == "I5")) person.Honor = std::clamp(person.Honor + item->Honor, 0, 100);
        person.DeathRound += item->Round;
        addGains(person, tableOf<Item>(), item, skills);
        return item->ArmyCount;
    }

    void bind(const Sheet& bonds) {
        bonds.expect({"HeroID", "Kind", "OtherID", "Since", "Both", "Why"});
        static const std::map<std::string, Relation> kinds = {{"benefactor", Relation::benefactor},
                                                              {"teacher", Relation::teacher},
                                                              {"bole", Relation::bole},
                                                              {"brother", Relation::brother},
                                                              {"friend", Relation::friend_},
                                                              {"student", Relation::student},
                                                              {"leader", Relation::leader},
                                                              {"subordinate", Relation::subordinate},
                                                              {"colleague", Relation::colleague},
                                                              {"avoidance", Relation::avoidance},
                                                              {"disagreement", Relation::disagreement},
                                                              {"dissident", Relation::dissident},
                                                              {"political_enemy", Relation::political_enemy},
                                                              {"deadly_enemy", Relation::deadly_enemy},
                                                              {"old_enemy", Relation::old_enemy},
                                                              {"family_hatred", Relation::family_hatred},
                                                              {"family_feud", Relation::family_feud}};
        for (auto& line : bonds) {
            auto kind = kinds.find(line["Kind"]);
            if (kind == kinds.end()) line.wrong("Kind", "no bond is called " + line["Kind"]);
            for (auto column : {"HeroID", "OtherID"})
                if (!persons.find(line[column])) line.wrong(column, "no person " + line[column]);
            if (kind == kinds.end() || (line.has("Since") && roundOf(line.number("Since"), 1, 1) > now))
                continue;
            auto *one = story.person(HeroId(line["HeroID"])), *other = story.person(HeroId(line["OtherID"]));
            if (!one || !other) continue;
            one->ExtraContent.related(kind->second).push_back(other->HeroID);
            if (line.number("Both")) other->ExtraContent.related(kind->second).push_back(one->HeroID);
        }
    }

    void marry() {
        for (auto& line : marriages) {
            auto *man = story.person(HeroId(line["HeroID"])), *wife = story.person(HeroId(line["WifeID"]));
            for (auto column : {"HeroID", "WifeID"})
                if (!persons.find(line[column])) line.wrong(column, "no person " + line[column]);
            if (!man || !wife || roundOf(line.number("Since"), 12, 3) > now) continue;
            if (std::max(man->BirthRound, wife->BirthRound) > now - 18 * year) continue;
            story.marriages.push_back({line["HeroID"] + line["WifeID"], man->HeroID, wife->HeroID, {}, 0});
        }
    }

    void placeTreasures() {
        Sheet lying(texts.folder / "stories" / story.code / "item.tsv", texts.problems);
        for (auto& line : lying) {
            ItemFields* item = treasure(line.id());
            if (!item) {
                line.wrong("ID", "no treasure " + line.id());
                continue;
            }
            line.fill(*item, tableOf<Item>());
            if (item->DiscoverType == 2) item->PositionX -= story.west, item->PositionY -= story.north;
            item->isShow = item->DiscoverType == 0 && item->InfluenceID;
            if (item->CityID && !story.place(item->CityID))
                std::erase_if(story.items, [&](auto& i) { return &i == item; });
        }
    }
};
} // namespace

void addPersons(Story& story, const Texts& texts) {
    Builder build{story, texts};
    build.persons.expect(tableOf<Hero>(),
                         {"Born", "Died", "Until", "Appears", "Serves", "Skills", "Arms", "face"});
    build.treasures.expect(tableOf<Item>(), {"Years", "Skills", "Icon"});
    for (auto& line : build.persons) build.add(line);
    for (auto& line : build.roles)
        if (!build.persons.find(line.id())) line.wrong("ID", "no person " + line.id());
    build.bind(Sheet(texts.folder / "people" / "bonds.tsv", texts.problems));
    build.bind(Sheet(texts.folder / "stories" / story.code / "bonds.tsv", texts.problems));
    build.marry();
    build.placeTreasures();

    // Fathers and mothers whom the story leaves out are nobody.
    std::set<std::string> known;
    for (auto& person : story.persons) known.insert(person.HeroID.text());
    for (auto& person : story.persons) {
        if (!known.contains(person.ParentID.text())) person.ParentID.clear();
        if (!known.contains(person.MotherID.text())) person.MotherID.clear();
    }
}
