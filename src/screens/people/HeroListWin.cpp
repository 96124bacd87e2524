#include "core/Id.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/Entry.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "kit/Search.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Picture.h"
#include "stage/Theme.h"

using namespace stage;

class Hero;

/// "人物资料": a list of people, to be sorted, searched and narrowed; a tap opens somebody's page.
class HeroListWin : public Window {
  public:
    void refresh() override;

  protected:
    explicit HeroListWin(const char* posts); ///< what the column of offices is called
    virtual std::vector<Hero*> people() const = 0;
    virtual bool sortsFiltered() const { return true; } ///< or they stand as they were given
};

/// Everybody who stays in a place, whomever he serves.
class CityHeroWin : public HeroListWin {
  public:
    explicit CityHeroWin(CityId city);

  private:
    std::vector<Hero*> people() const override;
    bool sortsFiltered() const override { return false; }
    CityId city;
};

/// The people of a power, or all there are.
class InfluenceOfficalWin : public HeroListWin {
  public:
    explicit InfluenceOfficalWin(InfluenceId power);

  private:
    std::vector<Hero*> people() const override;
    InfluenceId power;
    bool everybody = false;
};

template <>
const bool entered<CityHeroWin> = enterWindow<CityHeroWin, CityId>({"本城人物", nullptr,
                                                                    windows::Places::All});
template <> const bool entered<InfluenceOfficalWin> = enterWindow<InfluenceOfficalWin, InfluenceId>();

/// His office, or what he is without one.
static std::string post(const Hero& hero) {
    const std::string office =
        hero.IdentityID == identity::Free || hero.IdentityID == identity::Captive ? "" : hero.getOffical();
    if (!office.empty()) return office;
    const Influence* power = hero.getInfluence();
    const bool advises = hero.IdentityID == identity::Official && power && power->CounsellorID == hero.HeroID;
    return advises ? "军师" : hero.getIdentity();
}

/// Beside the post stands how much of his life somebody has before him, unless nobody dies in this story.
static Cell postAndLife(const Hero& hero) {
    const int life = story().config().NoDead ? 0 : hero.getLifeStage();
    return Cell([post = post(hero), life](Box& place) {
               auto& text = place.add<Placed<TextField>>(post, Theme::current().text("text"));
               text.grow = 1;
               text.multiline = false, text.shrinkToFit = true;
               if (!life) return;
               auto& badge =
                   place.add<Placed<Picture>>("asset/figures/life-" + std::to_string(life) + ".png");
               badge.name = "mLife";
               badge.fixedWidth = badge.fixedHeight = 56;
               badge.size = {56, 56};
           })
        .sortedBy(hero.OfficalID.text());
}

HeroListWin::HeroListWin(const char* posts) : Window("HeroListWin") {
    setShown("txtLife", !story().config().NoDead);
    auto& list = part<SortedList>("mList");
    std::vector<Column<Hero>> columns{heroNameColumn()};
    for (const char* caption : {"年龄", "性别", "统帅", "武艺", "智谋", "学识"})
        columns.push_back(heroColumn(caption, 106));
    columns.push_back(
        {"状态", 160, [](const Hero& h) { return Cell(h.getStatus()).sortedBy(h.StatusID.text()); }});
    columns.push_back(heroColumn("功勋", 140));
    columns.push_back({posts, 280, postAndLife});
    list.setColumns(columns);
    list.sortBy(0);
    list.onRow<Hero>([&list](Hero& hero) { openHeroProfile(list.shown<Hero>(), hero); });
    // Searching and filtering begin again with everybody, each in place of the other.
    onClick("mFilter", [this, &list] {
        askHeroFilter(whileOpen([this, &list](const HeroFilter& filter) {
            if (!sortsFiltered()) list.unsort();
            list.keep<Hero>([filter](const Hero& hero) { return fitsHeroFilter(hero, filter); });
        }));
    });
    onClick("mSearch", [this, &list] {
        askText({.title = "请输入关键字"}, whileOpen([&list](const std::string& key) {
                    list.keep<Hero>([key](const Hero& hero) {
                        for (auto& name : {hero.getFullName(), hero.Name2, hero.Name3})
                            if (isFoundBy(name, key)) return true;
                        return false;
                    });
                }));
    });
}

void HeroListWin::refresh() { part<SortedList>("mList").setRows(people()); }

CityHeroWin::CityHeroWin(CityId id) : HeroListWin("官职"), city(id) {
    setShown("mScope", false), setShown("mSearch", false);
    if (const City* place = getCity(city)) setText("mPanel", place->Name + " · 人物资料");
}
std::vector<Hero*> CityHeroWin::people() const { return story().getCityHero(city); }

InfluenceOfficalWin::InfluenceOfficalWin(InfluenceId id) : HeroListWin("官爵"), power(id) {
    if (const Influence* owner = getInfluence(power); owner && !owner->isPlayer())
        setText("mPanel", owner->InfluenceName + " · 人物资料");
    onClick("mScope", [this] {
        everybody = !everybody;
        setText("mScope", everybody ? "政权人物" : "全部人物"); // what the next tap shows
        part<SortedList>("mList").keep<Hero>(nullptr);
        refresh();
    });
}
std::vector<Hero*> InfluenceOfficalWin::people() const {
    return everybody ? story().getAllHero() : story().getHeroList(power);
}
