#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Portrait.h"
#include "kit/TextFilter.h"
#include "kit/Window.h"
#include "model/hero/Hero.h"
#include "stage/Utf8.h"

using namespace stage;

/// A child is born to the player's ruler, and its mother asks him to name it.
class InfluenceLeaderChildGetNameWin : public Window {
  public:
    InfluenceLeaderChildGetNameWin(HeroId child, HeroId mother);
    bool mustBeAnswered() const override { return true; } // it wants a name
    void refresh() override;

  private:
    void confirm();
    HeroId child, mother;
};

template <>
const bool
    entered<InfluenceLeaderChildGetNameWin> = enterWindow<InfluenceLeaderChildGetNameWin, HeroId, HeroId>();

InfluenceLeaderChildGetNameWin::InfluenceLeaderChildGetNameWin(HeroId child, HeroId mother)
    : Window("InfluenceLeaderChildGetNameWin"), child(child), mother(mother) {
    onClick("mConfirm", [this] { confirm(); });
    const Hero* born = getHero(child);
    if (!born || born->Name.empty()) return;
    // It comes with names of its own; small children are called after the last letter.
    setText("mName", born->Name), setText("mName2", born->Name2);
    const std::u32string letters = fromUtf8(born->Name);
    setText("mName3", "阿" + toUtf8(letters.substr(letters.size() - 1)));
}

void InfluenceLeaderChildGetNameWin::refresh() {
    const Hero* born = getHero(child);
    if (!born) return close();
    part<Portrait>("mMother").show(getHero(mother));
    const bool son = born->Sex == "男";
    setText("txtContent", std::string("夫君，上天赐给我们一个") + (son ? "公子" : "千金") +
                              "，请您替孩子取一个" + (son ? "威武" : "动听") + "名字吧！");
}

void InfluenceLeaderChildGetNameWin::confirm() {
    Hero* born = getHero(child);
    if (!born) return close();
    static constexpr struct {
        const char *part, *missing;
        std::string HeroFields::*name;
    } names[] = {{"mName", "请替子女取名", &HeroFields::Name},
                 {"mName2", "请替子女取字", &HeroFields::Name2},
                 {"mName3", "请替子女取号", &HeroFields::Name3}};
    for (auto& field : names)
        if (part<Input>(field.part).text().empty()) return showAlert(field.missing);
    for (auto& field : names) born->*field.name = useTextFilter(part<Input>(field.part).text());
    born->dealData();
    const std::string what = born->Sex == "男" ? "儿子" : "女儿", name = born->getFullName();
    const Hero* speaker = getHero(mother);
    close();
    showAlert("夫君，我们的" + what + "以后就叫“" + name + "”了", speaker);
}
