#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/RulesInfluence.h"
#include "model/hero/SpecialSkills.h"
#include <algorithm>

/// Where he carries what, and the ability by which a power decides who needs it most.
struct Slot {
    ItemId HeroFields::*item;
    const char* kind;
    int HeroFields::*worth;
};
static constexpr Slot slots[] = {{&HeroFields::BingShu, "S1", &HeroFields::Control},
                                 {&HeroFields::BingQi, "S2", &HeroFields::Power},
                                 {&HeroFields::JingShu, "S3", &HeroFields::Intelligence},
                                 {&HeroFields::ShiShu, "S4", &HeroFields::Knowledge},
                                 {&HeroFields::WuPin1, "S5", &HeroFields::Control},
                                 {&HeroFields::WuPin2, "S5", &HeroFields::Control}};
static constexpr int LEAST_ARMY = 10000; ///< nobody changes his things and then commands fewer men

/// What an item gives is added in full and bounded afterwards, when he is saved.
static void give(Hero& h, const Item& item, int times) {
    addBonus(h, item, times);
    if (h.IdentityID != identity::Ruler) h.Honor += times * item.Honor;
    h.DeathRound += times * item.Round;
    h.ArmyCount = h.getArmyCount();
}
static void equip(Hero& h, const Slot& slot, const Item& item) {
    h.*slot.item = item.ItemID;
    give(h, item, 1);
    h.dealData();
}

static bool bears(const Hero& h, const Item& item, int times) {
    return h.Control + h.ControlLost + times * item.Control >= 0 &&
           h.Power + h.PowerLost + times * item.Power >= 0 &&
           h.Intelligence + h.IntelligenceLost + times * item.Intelligence >= 0 &&
           h.Knowledge + h.KnowledgeLost + times * item.Knowledge >= 0 &&
           h.ArmyCount + times * item.ArmyCount >= LEAST_ARMY;
}
bool Hero::isSetItem(const Item& item) const { return bears(*this, item, 1); }
bool Hero::isOffItem(const Item& item) const { return bears(*this, item, -1); }

std::string Hero::refusal(const char* deed, const Item& item) {
    return std::string("此人不能") + deed + item.Name + "！";
}

bool Hero::hasRoomFor(const Item& item) const {
    return std::any_of(std::begin(slots), std::end(slots),
                       [&](auto& s) { return item.StyleID == s.kind && !(this->*s.item); });
}

/// Where he would wear it; null for what nobody wears.
static const Slot* slotFor(const Hero& h, const Item& item, int object) {
    const Slot* slot = std::ranges::find_if(slots, [&](auto& s) { return item.StyleID == s.kind; });
    if (slot == std::end(slots)) return nullptr;
    const bool isFirst = slot->item == &HeroFields::WuPin1;
    return slot + (isFirst && (object == 2 || (object == 0 && h.WuPin1 && !h.WuPin2)));
}
const Item* Hero::laidDownFor(const Item& item, int object) const {
    const Slot* slot = slotFor(*this, item, object);
    return slot ? getItem(this->*slot->item) : nullptr;
}
std::string Hero::addItem(Item& item, int object) {
    const Slot* slot = slotFor(*this, item, object);
    if (!slot || this->*slot->item == item.ItemID) return "";
    if (!isSetItem(item)) return refusal("装备", item);
    if (Item* old = getItem(this->*slot->item); old && !deleteItem(*old)) return refusal("卸下", *old);
    equip(*this, *slot, item);
    return "";
}
bool Hero::deleteItem(Item& item) {
    for (auto& slot : slots)
        if (this->*slot.item == item.ItemID && isOffItem(item)) {
            removeItem(item);
            return true;
        }
    return false;
}
void Hero::removeItem(Item& item) {
    bool carried = false;
    for (auto& slot : slots)
        if (this->*slot.item == item.ItemID) (this->*slot.item).clear(), carried = true;
    if (!carried) return;
    give(*this, item, -1);
    dealData();
}

/// Calls `use(slot, item)` for everything that he carries.
template <class Use> static void eachItem(const Hero& h, Use use) {
    for (auto& slot : slots)
        if (ItemId id = h.*slot.item)
            if (Item* item = getItem(id)) use(slot, *item);
}
int bonusOf(const Hero& hero, int HeroFields::*ability) {
    HeroFields bonus;
    if (auto* office = story().getOffical(hero.OfficalID)) addBonus(bonus, *office, 1);
    eachItem(hero, [&](const Slot&, const Item& item) { addBonus(bonus, item, 1); });
    return bonus.*ability;
}
void Hero::removeAllItem() {
    bool carried = false;
    eachItem(*this, [&](const Slot& slot, Item& item) {
        (this->*slot.item).clear();
        give(*this, item, -1);
        carried = true;
    });
    if (carried) dealData();
}
int Hero::getArmyCountByItems() const {
    int men = 0;
    eachItem(*this, [&](const Slot&, const Item& item) { men += item.ArmyCount; });
    return men;
}

/// What goes with its bearer to another power, or is lost with him, the player reads by name.
static void tellOfTreasures(const Hero& bearer, InfluenceId to) {
    std::vector<std::string> lost, won;
    eachItem(bearer, [&](const Slot&, const Item& item) {
        if (item.InfluenceID == to || story().isOneHouse(item.InfluenceID, to)) return;
        if (GlobalConstant::isPlayer(item.InfluenceID)) lost.push_back(item.Name);
        if (GlobalConstant::isPlayer(to)) won.push_back(item.Name);
    });
    const Influence* power = getInfluence(to);
    const std::string whose = bearer.getFullName() + "的";
    if (!lost.empty())
        announce({.type = news::Captives,
                  .content = whose + join(lost, "、") +
                             (power ? "落入" + power->InfluenceName + "之手。" : "下落不明。"),
                  .city = bearer.Position,
                  .influence1 = GlobalConstant::InfluenceID});
    if (!won.empty()) announce(news::Captives, whose + join(won, "、") + "归我方所有。", to, bearer.Position);
}

void Hero::setItem2Free(CityId city) {
    tellOfTreasures(*this, {});
    eachItem(*this, [&](const Slot&, Item& item) {
        item.InfluenceID.clear();
        item.CityID = city, item.DiscoverType = 1, item.isShow = 0; // it can be found again
        item.dealData();
    });
}
void Hero::setItem2Influence(InfluenceId power) {
    tellOfTreasures(*this, power);
    eachItem(*this, [&](const Slot&, Item& item) {
        if (item.InfluenceID == power) return;
        item.InfluenceID = power;
        item.dealData();
    });
}
void Hero::setItem2InfluenceAI(InfluenceId power) {
    Heroes officials = ::getInfluence(power) ? story().getOfficalList(power) : Heroes();
    std::erase(officials, this);
    tellOfTreasures(*this, power);
    eachItem(*this, [&](const Slot& slot, Item& item) {
        item.InfluenceID = power;
        item.dealData();
        (this->*slot.item).clear();
        give(*this, item, -1);
        dealData();
        std::stable_sort(officials.begin(), officials.end(),
                         [&](Hero* a, Hero* b) { return a->*slot.worth > b->*slot.worth; });
        for (Hero* official : officials)
            if (!(official->*slot.item) && official->isSetItem(item)) return equip(*official, slot, item);
    });
}
