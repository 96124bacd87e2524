#include "Story.h"
#include <algorithm>

static std::filesystem::path own(const Story& story, const Texts& texts, const char* file) {
    return texts.folder / "stories" / story.code / file;
}

static void addArmies(Story& story, const Texts& texts) {
    Sheet sheet(own(story, texts, "army.tsv"), texts.problems);
    sheet.expect(tableOf<Army>());
    for (auto& line : sheet) {
        ArmyFields army;
        army.BoatStyle = BoatId("B1"), army.Status = ArmyStatusId("S1"), army.ArmyType = ArmyTypeId("T1");
        army.FormationID = FormationId("F1"), army.Morale = 80, army.AddRound = story.config.GameRound;
        line.fill(army, tableOf<Army>());
        auto* leader = story.person(army.LeaderID);
        if (!leader || !story.place(army.Position)) {
            if (!leader) line.wrong("LeaderID", "no such person in the story");
            continue;
        }
        army.ArmyID = ArmyId("A" + army.LeaderID.text());
        if (army.Name.empty()) army.Name = leader->FamilyName + leader->Name + "军";
        army.InfluenceID = leader->InfluenceID, army.CultureID = leader->CultureID;
        army.FromCity = army.RetreatCity = army.Position;
        story.armies.push_back(std::move(army));
    }
}

static void addFamilies(Story& story, const Texts& texts) {
    Sheet sheet(own(story, texts, "hero_family.tsv"), texts.problems);
    sheet.expect(tableOf<HeroFamilyRow>(), {"Members"});
    auto& newcomers = story.rules.tHeroShow;
    for (auto& line : sheet) {
        HeroFamilyRow family;
        line.fill(family, tableOf<HeroFamilyRow>());
        if (!story.person(family.HeroID)) { // who isn't there yet can't head a clan
            if (std::ranges::find(newcomers, family.HeroID, &HeroShowRow::HeroID) == newcomers.end())
                line.wrong("HeroID", "the head is not in the story");
            continue;
        }
        auto members = line.list("Members");
        members.push_back(family.HeroID.text());
        for (auto& id : members)
            if (auto* member = story.person(HeroId(id))) member->FamilyID = family.ID;
        story.rules.tHeroFamily.push_back(std::move(family));
    }
    // Whoever has no clan to follow is the head of his own house.
    for (HeroFields& person : story.persons) {
        if (person.FamilyID) continue;
        HeroFamilyRow& house = story.rules.tHeroFamily.emplace_back();
        house.ID = person.FamilyID = FamilyId("F" + person.HeroID.text());
        house.HeroID = person.HeroID, house.Friendly = person.Friendly;
        house.Family = person.Place + (person.FamilyName.empty() ? person.Name : person.FamilyName) +
                       (person.CultureID == "C1" || !person.FamilyName.empty() ? "氏" : "部");
    }
}

/// Rows of a dated event's own columns; `Date` stands for the round, `Image` for a picture of the events'
/// folder.
template <class Row>
static void addEvents(std::vector<Row>& events, const Story& story, const Texts& texts, const char* file) {
    Sheet sheet(own(story, texts, file), texts.problems);
    sheet.expect(tableOf<Row>(), {"Date"});
    for (auto& line : sheet) {
        Row& event = events.emplace_back();
        line.fill(event, tableOf<Row>());
        if (event.ID.empty()) event.ID = std::to_string(events.size());
        if (line.has("Date")) event.GameRound = roundOf(line, "Date");
        if (!event.Image.empty() && event.Image.find('/') == std::string::npos)
            event.Image = "story/Roziz_IzaVav/images/events/" + event.Image + ".jpg";
    }
}

/// What the map shows beside a place: something that lives there, or a note brushed on a slip of paper. Each
/// note is a small movie and the slip that fits its words.
static void addViews(Story& story, const Texts& texts) {
    Sheet sheet(own(story, texts, "view.tsv"), texts.problems);
    sheet.expect({"ID", "CityID", "X", "Y", "Text", "Living", "Click", "Events"});
    auto living = [](const std::string& name) { return "asset/figures/living/" + name + ".movie"; };
    constexpr int letter = 34, lineHeight = 48; // of the style "heading"
    for (auto& line : sheet) {
        auto* beside = story.place(CityId(line["CityID"]));
        if (!beside) {
            line.wrong("CityID", "no place " + line["CityID"]);
            continue;
        }
        ViewRow& note = story.rules.tView.emplace_back();
        note.ID = int(story.rules.tView.size());
        note.PositionX = beside->nX + line.number("X"), note.PositionY = beside->nY + line.number("Y");
        note.Events = IdList<PowerEventKind>(line["Events"]);
        note.Probability = 100;
        if (line.has("Click")) note.Click = living(line["Click"]);
        if (line.has("Living")) {
            note.Path = living(line["Living"]);
            continue;
        }
        std::string text;
        int width = 0, height = 36;
        for (auto& words : split(line["Text"], '\n')) {
            text += (text.empty() ? "" : "\\n") + words;
            auto letters = std::ranges::count_if(words, [](char c) { return (c & 0xC0) != 0x80; });
            width = std::max(width, int(letters) * letter + 54), height += lineHeight;
        }
        std::string name = story.code + "-" + line.id(), folder = "story/Roziz_IzaVav/swfs/view/";
        note.Path = folder + name + ".movie";
        story.notes.emplace_back(note.Path, "movie\n  picture src=./" + name +
                                                ".svg\n  text x=28 y=16 style=heading text=\"" + text +
                                                "\"\n");
        std::string right = std::to_string(width - 3), low = std::to_string(height - 3);
        story.notes.emplace_back(
            folder + name + ".svg",
            "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) + "\" height=\"" +
                std::to_string(height) + "\"><path d=\"M3 6L" + right + " 3V" + low +
                "H3Z\" fill=\"#f6efdf\" stroke=\"#6b5f4d\" stroke-width=\"2\"/><path d=\"M3 6H13V" + low +
                "H3Z\" fill=\"#a8322a\"/></svg>\n");
    }
}

/// "胡椒 45 18 12000 30;宝石 …" and "K03 100" are easier to write than what the game reads.
static std::string asObjects(const std::string& cell, std::initializer_list<const char*> members) {
    std::string json;
    for (auto& entry : split(cell, ';')) {
        std::string object;
        auto member = members.begin();
        for (auto& value : split(entry, ' '))
            if (member != members.end()) {
                object += object.empty() ? "" : ",";
                object += "\"" + std::string(*member) +
                          "\":" + (member == members.begin() ? "\"" + value + "\"" : value);
                ++member;
            }
        json += (json.empty() ? "{" : ",{") + object + "}";
    }
    return json.empty() ? "" : "[" + json + "]";
}

/// Those beyond the map, in the words of the story's own table where it has one.
static void addCountries(Story& story, const Texts& texts) {
    for (auto& folder : {texts.folder / "rules", texts.folder / "stories" / story.code}) {
        Sheet sheet(folder / "trade_country.tsv", texts.problems);
        sheet.expect(tableOf<TradeCountry>());
        for (auto& line : sheet) {
            auto known = std::ranges::find(story.countries, line.id(),
                                           [](auto& country) { return country.CountryID.text(); });
            TradeCountryFields& country =
                known == story.countries.end() ? story.countries.emplace_back() : *known;
            line.fill(country, tableOf<TradeCountry>());
            if (line.has("SpecialitySell"))
                country.SpecialitySell =
                    asObjects(country.SpecialitySell, {"name", "sell", "buy", "count", "capacity"});
            if (line.has("NeedCountry"))
                country.NeedCountry = asObjects(country.NeedCountry, {"country", "friendly"});
        }
    }
}

void addOthers(Story& story, const Texts& texts) {
    addCountries(story, texts);
    addViews(story, texts);
    addArmies(story, texts);
    addFamilies(story, texts);
    addEvents(story.rules.tHeroEvent, story, texts, "hero_event.tsv");
    addEvents(story.rules.tAttackEvent, story, texts, "attack_event.tsv");

    Sheet chronicle(own(story, texts, "chronicle.tsv"), texts.problems);
    chronicle.expect({"Date", "Content"});
    for (auto& line : chronicle) story.chronicle.push_back({0, roundOf(line, "Date"), line["Content"]});

    Sheet actions(own(story, texts, "round_action.tsv"), texts.problems);
    actions.expect(tableOf<Action>());
    for (auto& line : actions) line.fill(story.actions.emplace_back(), tableOf<Action>());
}
