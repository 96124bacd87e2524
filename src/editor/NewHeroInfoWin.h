#pragma once
#include "data/RuleLookups.h"
#include "editor/OfficerPortrait.h"
#include "kit/Window.h"
#include "model/hero/Hero.h"

/// The form in which the player makes an officer. What he enters stays here until it is on the disk.
class NewHeroInfoWin : public Window {
  public:
    NewHeroInfoWin(); ///< a new one, with abilities and traits drawn by lot
    /// One that is there already; a copy without an id becomes another. `saved` follows when he is kept.
    explicit NewHeroInfoWin(const Hero& officer, std::function<void()> saved = nullptr);
    void refresh() override;
    void back() override; ///< asks before what was entered is gone
    bool mustBeAnswered() const override { return true; }
    static Hero newOfficer();

  private:
    void bindNames(), bindPerson(), bindAbilities(), bindTraits(), bindSkills();
    /// A box whose tap opens the keyboard, or a list of the rules.
    void typed(const char* box, const char* title, std::string HeroFields::*text);
    template <class Row, class Id>
    void listed(const char* box, const char* title, const std::vector<Row>& rows, std::string Row::*name,
                Id HeroFields::*chosen);
    void setHeroIcon(const PortraitChoice& face);
    void setHeroType(int type);
    void getHeroPersonality();
    std::string checkCondition() const; ///< what is still missing
    void saveNewHero();

    std::shared_ptr<const RuleLookups> rules;
    Hero officer;            ///< what isn't chosen yet is empty or -1
    int type = 0;            ///< of abilities, 1 to 9; 0 for somebody who wasn't drawn here
    stage::ImagePtr picture; ///< of the player's own, for the portrait; kept when the officer is
    std::vector<std::function<void()>> shows; ///< each writes one part as the officer is now
    std::function<void()> saved;
};
