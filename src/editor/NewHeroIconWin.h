#pragma once
#include "core/Id.h"
#include "editor/OfficerPortrait.h"
#include "kit/Window.h"

/// The gallery of faces: on one page those of the stories' people, who grow older in play, on the other the
/// pictures of portrait packages. A tap takes one.
class NewHeroIconWin : public Window {
  public:
    NewHeroIconWin(const std::string& sex, CultureId culture, OnPortrait chosen);
    void refresh() override;

  private:
    struct Face {
        std::string path, description;
        std::string sex; ///< empty when nobody knows
        CultureId culture;
    };
    static std::vector<Face> storyFaces(), packageFaces(const std::vector<Face>&known);
    std::string sex; ///< empty: both
    CultureId culture;
    std::vector<Face> pages[2];
    std::function<void()> showSex, showCulture;
    OnPortrait chosen;
};
