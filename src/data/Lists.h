#pragma once
#include "data/Filed.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include <algorithm>
#include <array>
#include <deque>
#include <unordered_map>

/// The lists by which the questions find records without walking a table. Each record stands in one list for
/// each key, in the order of its table. For the sources of `StoryInfo` only.
template <class Record> class Lists {
  public:
    using List = std::vector<Record*>;
    using Keys = std::array<const void*, Filed::most>;

    void file(Record& record, const Keys& keys) {
        Filed& filed = record.filed;
        bool isNew = !filed.serial;
        if (isNew) filed.serial = ++last;
        for (int i = 0; i < Filed::most; ++i) {
            if (!isNew) {
                if (filed.under[i] == keys[i]) continue;
                leave(list(i, filed.under[i]), record);
            }
            List& list = this->list(i, filed.under[i] = keys[i]);
            list.insert(place(list, filed.serial), &record);
        }
    }
    void drop(Record& record) {
        if (!record.filed.serial) return;
        for (int i = 0; i < Filed::most; ++i) leave(list(i, record.filed.under[i]), record);
        record.filed.serial = 0;
    }
    const List& under(int which, const void* key) const {
        static const List none;
        const List* list = by[which][key].thing;
        return list ? *list : none;
    }

  private:
    /// Where the record of that number stands, or would: some lists hold everybody who lives.
    static auto place(List& list, unsigned serial) {
        return std::lower_bound(list.begin(), list.end(), serial,
                                [](Record* r, unsigned s) { return r->filed.serial < s; });
    }
    static void leave(List& list, Record& record) {
        if (auto at = place(list, record.filed.serial); at != list.end() && *at == &record) list.erase(at);
    }
    List& list(int which, const void* key) {
        if (List* list = by[which][key].thing) return *list;
        by[which].add({key, &lists.emplace_back()});
        return lists.back();
    }
    std::deque<List> lists; // a list stays where it is while others are added
    Index<const void*, List> by[Filed::most];
    unsigned last = 0;
};

/// A text as a key. Two texts may share one, so whoever looks it up compares the text as well.
inline const void* keyOf(const std::string& text) {
    return reinterpret_cast<const void*>(std::hash<std::string>()(text));
}

/// The same for a text that is somebody's id, and so has the key that the id itself has.
inline const void* keyOfId(const std::string& text) { return text.empty() ? nullptr : internId(text); }

struct StoryInfo::Lists {
    using Keys = std::array<const void*, Filed::most>;
    enum { heroPower, heroPlace, heroIdentity, heroFather, heroMother, heroClan, heroHealth };
    ::Lists<Hero> heroes;
    static Keys keysOf(const Hero& h) {
        return {h.InfluenceID.key(), h.Position.key(), h.IdentityID.key(), h.ParentID.key(),
                h.MotherID.key(),    h.FamilyID.key(), h.HealthyID.key()};
    }
    enum { cityPower, cityArea, cityGovernor, cityLook };
    ::Lists<City> cities;
    static Keys keysOf(const City& c) {
        return {c.InfluenceID.key(), c.AreaID.key(), c.LeaderID.key(), c.LookID.key()};
    }
    enum { armyPower, armyPlace, armyLeader, armyLieutenant, armyCounsellor, armyOut, armyTarget };
    ::Lists<Army> armies;
    static Keys keysOf(const Army& a) {
        return {a.InfluenceID.key(),  a.Position.key(),    a.LeaderID.key(),  a.LieutenantID.key(),
                a.CounsellorID.key(), outKey(a.isOut > 0), a.AttackArmy.key()};
    }
    enum { actionStyle, actionObject, actionTarget };
    ::Lists<Action> actions;
    static Keys keysOf(const Action& a) { return {a.Style.key(), keyOfId(a.ObjectID), keyOf(a.Target)}; }
    enum { itemPower, itemCity, itemStyle };
    ::Lists<Item> items;
    static Keys keysOf(const Item& i) { return {i.InfluenceID.key(), i.CityID.key(), i.StyleID.key()}; }
    enum { goodsCity, goodsName };
    ::Lists<Speciality> goods;
    static Keys keysOf(const Speciality& g) { return {g.CityID.key(), keyOf(g.Name)}; }
    std::array<std::optional<Cities>, 61> kinds;                  // emptied when a place changes its look
    std::unordered_map<HeroId, std::vector<int>> husbands, wives; // rows of tHeroMarry by husband and by wife
    std::size_t marriages = 0;                                    // rows that stand in these two
    // With their lords; their bond says whether still.
    std::vector<std::pair<InfluenceId, InfluenceId>> corps;

    const Heroes& heroesOf(InfluenceId power) const { return heroes.under(heroPower, power.key()); }
    const Heroes& heroesAt(CityId city) const { return heroes.under(heroPlace, city.key()); }
    const Heroes& heroesAs(IdentityId identity) const { return heroes.under(heroIdentity, identity.key()); }
    const Cities& citiesOf(InfluenceId power) const { return cities.under(cityPower, power.key()); }
    const Armies& armiesOf(InfluenceId power) const { return armies.under(armyPower, power.key()); }
    const Armies& armiesAt(CityId city) const { return armies.under(armyPlace, city.key()); }
    const Armies& armiesOut(bool out) const { return armies.under(armyOut, outKey(out)); }
    static const void* outKey(bool out) { return reinterpret_cast<const void*>(std::uintptr_t(out)); }
};

/// Files a copy of the record. What was filed under the same key leaves the lists.
template <class Record, class Key>
Record& file(Table<Record, Key>& table, Lists<Record>& lists, Key key, const Record& draft) {
    auto record = std::make_unique<Record>(draft);
    if (Record* old = table.find(key)) lists.drop(*old);
    return table.add(key, std::move(record));
}
