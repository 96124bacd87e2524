#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Cards.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/people/Treasures.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

/// "宝物名录": the treasures of the realm by kind; what we don't hold lies under a veil.
class AllItemListWin : public Window {
  public:
    AllItemListWin();
    void refresh() override;
};

/// One of them: what it does, what is told of it, who has it.
class ItemDetailsWin : public Window {
  public:
    explicit ItemDetailsWin(ItemId item);
    void refresh() override;

  private:
    const City* seat() const; ///< where ours can be given to somebody; null for those of others
    ItemId item;
};

/// The same for one that has just been found, so that it can be given away at once.
struct GetItemExploreWin : ItemDetailsWin {
    using ItemDetailsWin::ItemDetailsWin;
};

template <> const bool entered<AllItemListWin> = enterWindow<AllItemListWin>({"宝物名录"});
template <> const bool entered<ItemDetailsWin> = enterWindow<ItemDetailsWin, ItemId>();
template <> const bool entered<GetItemExploreWin> = enterWindow<GetItemExploreWin, ItemId>();

static constexpr const char* itemKinds[] = {"S1", "S2", "S3", "S4", "S5"}; // in the order of the tabs

AllItemListWin::AllItemListWin() : Window("AllItemListWin") {
    part("mStyle").on(Event::Change, [this](EventInfo&) {
        refresh();
        part<ListView>("mContent").scrollTo(0);
    });
    closeOnBackdrop();
}

void AllItemListWin::refresh() {
    std::vector<ItemId> all;
    for (const Item* item : story().getAllItemList2(ItemStyleId(itemKinds[part<Tabs>("mStyle").chosen()])))
        all.push_back(item->ItemID);
    showCards(
        part<ListView>("mContent"), int(all.size()), 5,
        [all](Box& card, int i) {
            const Item* item = getItem(all[i]);
            if (!item) return;
            const Theme& theme = Theme::current();
            const bool ours = GlobalConstant::isPlayer(item->InfluenceID);
            card.align = Box::Place::Middle, card.valign = Box::Place::Middle;
            card.gap = theme.size("tight");
            auto& picture = card.add<Placed<Picture>>();
            picture.fixedWidth = picture.fixedHeight = 170, picture.size = {170, 170};
            picture.loadLater(item->IconPath);
            picture.alpha = ours ? 1 : 0.3;
            auto& name = card.add<Placed<TextField>>(item->Name, theme.text(ours ? "heading" : "caption"));
            name.shrinkToFit = true;
        },
        [all](int i) { openWindow<ItemDetailsWin>(all[i]); });
}

ItemDetailsWin::ItemDetailsWin(ItemId id) : Window("ItemDetailsWin"), item(id) {
    onClick("mReward", [this] {
        if (const City* place = seat()) openTreasures(place->CityID, item, {});
    });
}

const City* ItemDetailsWin::seat() const {
    const Item* treasure = getItem(item);
    const Influence* owner = treasure ? getInfluence(treasure->InfluenceID) : nullptr;
    if (!owner || !owner->isPlayer()) return nullptr;
    const City* place = getCity(treasure->CityID);
    return place && place->isOfPlayer() ? place : owner->getCapital();
}

void ItemDetailsWin::refresh() {
    const Item* treasure = getItem(item);
    if (!treasure) return close();
    setText("mPanel", treasure->Name);
    part<Picture>("mIcon").loadLater(treasure->IconPath);
    setText("txtStyle", treasure->getStyle());
    setText("txtEffect", treasure->Effect);
    // Where a hidden one lies is for those to find out who search.
    const bool hidden = treasure->DiscoverType != 0;
    std::vector<std::string> owners; // a power may bear its ruler's name
    if (const Influence* power = getInfluence(treasure->InfluenceID)) owners.push_back(power->InfluenceName);
    if (const Hero* bearer = story().getItemFromHero(item, treasure->StyleID))
        if (!std::ranges::count(owners, bearer->getFullName())) owners.push_back(bearer->getFullName());
    setText("txtOwner", hidden ? "尚未现世" : owners.empty() ? "无主" : join(owners, " · "));
    setText("txtContent", hidden ? treasure->Introduction : treasure->getItemIntroduction());
    setShown("mReward", seat());
}
