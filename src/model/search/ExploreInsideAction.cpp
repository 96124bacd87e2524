#include "model/search/ExploreInsideAction.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesEvents.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/search/Changes.h"
#include "model/search/Encounters.h"
#include <algorithm>
#include <charconv>

ExploreInsideAction::ExploreInsideAction(Style style, const std::vector<HeroId>& list,
                                         const std::string& scene)
    : officers(list), scene(scene) {
    std::erase_if(officers, [](HeroId id) { return !getHero(id); });
    for (HeroId id : officers) {
        const Hero& officer = *getHero(id);
        if (style == Treasure ? tryTreasure(officer)
            : style == Money  ? tryMoney(officer)
                              : tryEvent(officer)) {
            finder = id;
            return;
        }
    }
    words = "陛下，臣不才，未能取得任何收获！";
}

bool ExploreInsideAction::tryTreasure(const Hero& officer) {
    Influence* power = officer.getInfluence();
    const Items hidden = story().getItemCityInside(officer.Position);
    if (!power || hidden.empty() || !chance(hidden.front()->Probability / 100.0)) return false;
    hand(*hidden.front(), *power);
    treasure = hidden.front()->ItemID;
    words = "陛下，臣不负所托，寻得宝物“ " + hidden.front()->Name + " ”！";
    return true;
}

bool ExploreInsideAction::tryMoney(const Hero& officer) {
    Influence* power = officer.getInfluence();
    if (!power) return false;
    money = cut(officer.Knowledge + officer.Knowledge * (randomReal() * 1.2 + 0.3));
    power->setMoney(money);
    words = "陛下，臣不负所托，寻得黄金" + std::to_string(money) + "两！";
    return true;
}

/// "C3" has the third picture.
static std::size_t pictureOf(const City* place) {
    int number = 1;
    if (place && !place->CultureID.empty()) {
        const std::string& code = place->CultureID.text();
        std::from_chars(code.data() + 1, code.data() + code.size(), number);
    }
    return std::size_t(std::max(1, number) - 1);
}
static std::string at(const TextList& list, std::size_t i) {
    return i < list.items.size() ? list.items[i] : "";
}
/// Question, what follows a yes, what follows a no, and what the two are called.
static std::string part(const SearchEventRow& event, int i) {
    std::string_view rest = event.Dialog;
    for (; i > 0; --i) {
        const std::size_t end = rest.find("/#/");
        if (end == rest.npos) return "";
        rest.remove_prefix(end + 3);
    }
    return std::string(rest.substr(0, rest.find("/#/")));
}

bool ExploreInsideAction::tryEvent(const Hero& officer) {
    const StoryInfo& game = story();
    auto events = game.getEventCityInside(officer.Position, scene, game.nGameRounds, game.season());
    const Influence* power = officer.getInfluence();
    const Kin kin = power ? kinOf(officer, *power) : Kin::Nobody;
    if (kin == Kin::Himself || kin == Kin::Spouse) // neither runs away
        std::erase_if(events, [](const SearchEventRow* row) { return row->ID == "E22"; });
    if (events.empty() || !chance(events.front()->Probability / 100.0)) return false;
    event = *events.front();
    culture = pictureOf(officer.getPosition());
    question =
        Question{event->RoleName, "", part(*event, 0), event->isOption > 0, part(*event, 3), part(*event, 4)};
    if (const std::string face = at(event->RoleImage, culture); !face.empty())
        question->face = JsonText()
                             .name("thumb")
                             .begin('[')
                             .begin('{')
                             .name("type")
                             .value(0)
                             .name("path")
                             .value(face)
                             .end('}')
                             .end(']')
                             .end('}')
                             .text;
    return true;
}

EventPage ExploreInsideAction::answer(bool accepted) {
    Hero* officer = getHero(finder);
    if (!question || !officer) return {};
    accepted = accepted || !question->isOption;
    question.reset();
    City* place = officer->getPosition();
    Influence* power = officer->getInfluence();
    const Hero* sponsor = getHero(officers.front());
    const Hero heroBefore = *officer;
    const City placeBefore = place ? *place : City();
    const Influence powerBefore = power ? *power : Influence();
    EventPage page{event->EventTitle, at(event->EventImage, culture), part(*event, accepted ? 1 : 2)};
    page.content += applyCityEvent(event->ID, accepted, *officer, *sponsor);

    std::string changes;
    for (const std::string& change :
         {power ? changesOf(powerBefore, *power) : "", place ? changesOf(placeBefore, *place) : "",
          changesOf(heroBefore, *officer)})
        if (!change.empty()) changes += (changes.empty() ? "" : "，") + change;
    if (!changes.empty()) page.content += "\n" + changes + "。";
    return page;
}
