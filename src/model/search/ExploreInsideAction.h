#pragma once
#include "core/Id.h"
#include "data/rules/RulesEvents.h"
#include "model/world/Reports.h"
#include <optional>
#include <string>
#include <vector>

/// Officers of a place look for something there, one after another, until the first has success. What he
/// finds is ours at once; what he meets asks him something, and waits for `answer`.
class ExploreInsideAction {
  public:
    enum Style { Treasure = 1, Money, Event };
    /// `scene` says during which order: "S19" a search, "S1" a new tax rate, "S17" recruiting …
    ExploreInsideAction(Style style, const std::vector<HeroId>& officers, const std::string& scene);

    HeroId finder; ///< empty when nobody had success
    HeroId first() const { return officers.empty() ? HeroId() : officers.front(); }
    ItemId treasure;
    int money = 0;
    std::string words; ///< the finder's, about a treasure or money; of the first officer when all failed

    /// Somebody stands before the finder.
    struct Question {
        std::string speaker, face, words; ///< `face` is a portrait description
        bool isOption = false;            ///< he wants a yes or a no; otherwise he only tells
        std::string yes, no;              ///< what they mean, where he asks "this or that?"
    };
    std::optional<Question> question;
    /// Does what follows, once, and answers the page that tells of it. What is only told counts as accepted.
    EventPage answer(bool accepted);

  private:
    bool tryTreasure(const class Hero&officer), tryMoney(const Hero&officer), tryEvent(const Hero&officer);
    std::vector<HeroId> officers;
    std::string scene;
    std::optional<SearchEventRow> event; ///< his own: the answer may come when the game has closed
    std::size_t culture = 0;             ///< which of the pictures
};
