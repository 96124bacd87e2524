#include "Story.h"
#include "data/PlaceKinds.h"
#include <algorithm>
#include <set>

// What a story's people, powers and events must keep to, or the game moves, dismisses or forgets them without
// a word.

static constexpr int grown = 18 * year;
static constexpr int imperialSeal = 197 * year + 4; ///< the first event that the rules themselves date

namespace {
struct Check {
    Story& story;
    const Texts& texts;
    int now = story.config.GameRound;

    void wrong(const std::string& who, const std::string& what) const {
        texts.problems.push_back(story.code + ": " + who + " " + what);
    }
    static std::string nameOf(const HeroFields& person) {
        return person.HeroID.text() + " " + person.FamilyName + person.Name;
    }

    void powers() {
        for (auto& power : story.powers) {
            auto* ruler = story.person(power.LeaderID);
            auto* seat = ruler ? story.place(ruler->Position) : nullptr;
            if (!ruler || ruler->HealthyID != "H2" || ruler->IdentityID != "I5")
                wrong(power.InfluenceName, "has no living ruler");
            else if (!seat || seat->InfluenceID != power.InfluenceID)
                wrong(nameOf(*ruler), "does not stand in his own realm");
            if (std::ranges::none_of(story.places, [&](auto& place) {
                    return place.InfluenceID == power.InfluenceID &&
                           isMatchCityLook(place.LookID, PlaceKind::SettledPlace);
                }))
                wrong(power.InfluenceName, "holds no settled place, so the game would end it at once");
            if (power.CounsellorID && !serves(power.CounsellorID, power.InfluenceID))
                wrong(power.InfluenceName, "has a counsellor who serves somebody else");
        }
        if (std::ranges::none_of(story.powers, [](auto& power) { return power.Selectable > 0; }))
            wrong("the story", "offers no power to the player");

        std::set<std::set<std::string>> pairs;
        for (auto& bond : story.leagues) {
            std::string name = bond.InfluenceID1.text() + " and " + bond.InfluenceID2.text();
            if (!story.power(bond.InfluenceID1) || !story.power(bond.InfluenceID2))
                wrong(name, "are not both powers");
            if (!pairs.insert({bond.InfluenceID1.text(), bond.InfluenceID2.text()}).second)
                wrong(name, "stand here twice");
            if (bond.Friendly == 49) wrong(name, "know each other, so their friendliness can't be 49");
            if (bond.isLeague >= 2 && !bond.Attached) wrong(name, "lack the side that is above the other");
        }
        for (auto& place : story.places)
            if (place.LeaderID && !serves(place.LeaderID, place.InfluenceID, place.CityID))
                wrong(place.Name, "is governed by somebody who is not there");
    }
    bool serves(HeroId id, InfluenceId power, CityId place = {}) const {
        auto* person = story.person(id);
        return person && person->InfluenceID == power && (!place || person->Position == place);
    }

    void persons() {
        for (auto& person : story.persons) {
            int age = now - person.BirthRound;
            bool adult = person.HealthyID == "H2";
            if (person.HealthyID == "H1" && age >= 15 * year) wrong(nameOf(person), "is too old for a child");
            if (adult && person.isShow > 0 && age < 15 * year &&
                person.IdentityID != "I7") // an emperor serves nobody
                wrong(nameOf(person), "is too young for service");
            if (adult && person.DeathRound <= now) wrong(nameOf(person), "would die at once");
            if (!story.placeNamed(person.Place) && story.settings["Tiles"].empty())
                wrong(nameOf(person), "has no known home");
            if (adult && person.InfluenceID) {
                auto* place = story.place(person.Position);
                if (!place || place->InfluenceID != person.InfluenceID)
                    wrong(nameOf(person), "does not stand with his power");
            }
            if (person.IdentityID == "I6" &&
                std::ranges::none_of(story.marriages, [&](auto& m) { return m.WifeID == person.HeroID; }))
                wrong(nameOf(person), "is a consort without a marriage");
            for (auto id : {person.ParentID, person.MotherID})
                if (auto* parent = story.person(id); parent && person.BirthRound - parent->BirthRound < grown)
                    wrong(nameOf(person), "has a parent who was no adult yet");
        }
        for (auto& newcomer : story.rules.tHeroShow) {
            if (newcomer.ShowRound - newcomer.BirthRound < 15 * year)
                wrong(nameOf(newcomer), "appears as a child");
            if (newcomer.DeathRound <= newcomer.ShowRound) wrong(nameOf(newcomer), "appears after his death");
        }
    }

    void dated(const std::string& name, int round) const {
        if (round <= now) wrong(name, "is dated before the story's first round has passed");
    }
    void events() {
        for (auto& event : story.rules.tHeroEvent) {
            std::string name = "the event " + (event.Name.empty() ? event.ID : event.Name);
            dated(name, event.GameRound);
            auto* target = story.person(event.TargetHero);
            if (!story.person(event.ActiveHero) || !target)
                wrong(name, "names somebody who is not in the story");
            // A realm that goes over and a place that changes bring no page by themselves.
            static const std::set<std::string> silent = {"active_city_event", "enermy_influence_surrender",
                                                         "get_influence_surrender"};
            if (std::ranges::all_of(event.Effect.effects,
                                    [](auto& effect) { return silent.contains(effect.kind); }))
                wrong(name, "has no effect that is told, so nobody will read it");
            if (event.Effect.find("get_young") && event.TargetHeroHealth == "H2")
                wrong(name, "makes somebody grow up who must be grown up already");
            for (auto& effect : event.Effect.effects) {
                auto* person = effect.has("hero_id") ? story.person(HeroId(effect.text("hero_id"))) : nullptr;
                if (effect.has("hero_id") && !person)
                    wrong(name, "touches " + effect.text("hero_id") + ", who is not in the story");
                if (effect.has("item_id") && std::ranges::find(story.items, ItemId(effect.text("item_id")),
                                                               &ItemFields::ItemID) == story.items.end())
                    wrong(name, "gives the unknown treasure " + effect.text("item_id"));
                if (effect.kind == "enermy_hero_wife" && person && target &&
                    event.GameRound - std::max(person->BirthRound, target->BirthRound) < grown)
                    wrong(name, "marries somebody below 18");
            }
        }
        // In his first year every player reads a page at least every fourth round, and until the first event
        // that the rules themselves date.
        if (int until = now < imperialSeal ? imperialSeal : now + year; story.type == 1) {
            std::set<int> pages{now, until};
            for (auto& event : story.rules.tHeroEvent)
                if (!event.ActiveHeroInfluence && !event.TargetHeroInfluence && !event.Image.empty())
                    pages.insert(event.GameRound);
            for (auto page = pages.begin(); *page < until; ++page)
                if (*std::next(page) - *page > 4)
                    wrong("round " + std::to_string(*page), "is followed by a long silence");
        }
        for (auto& attack : story.rules.tAttackEvent) {
            std::string name = "the attack " + attack.ID;
            dated(name, attack.GameRound);
            if (!story.power(attack.FromInfluence) || !story.place(attack.FromCity) ||
                !story.place(attack.TargetCity))
                wrong(name, "names a power or place that is not in the story");
            if (attack.Army.armies.empty()) wrong(name, "has no army");
        }
    }
};
} // namespace

void checkPeople(Story& story, const Texts& texts) {
    Check check{story, texts};
    check.powers();
    check.persons();
    check.events();
}
