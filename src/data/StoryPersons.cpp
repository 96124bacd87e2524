/*
 * Picks people out of the story's heroes by power, place, standing, health and duty, and changes
 * or draws portraits. A query for one power, city, standing or state of health starts from a ready
 * group in lists and narrows it with a filter; a few others run through the whole of tHero. So a
 * hero filed in the wrong group is missed before the filter sees it. The results hold pointers to
 * heroes, not copies. The tests isInArmy, isGovernor and isLeaving answer from armies, cities and
 * actions, since being busy there isn't read from the hero's own fields.
 */
#include "core/Json.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Columns.h"
#include "data/Lists.h"
#include "data/codes/People.h"
#include "data/rules/RulesHero.h"
#include <nlohmann/json.hpp>

// Zero and anything below count as hidden. The filters call it themselves, because the groups in
// lists can hold hidden people too.
static bool shown(const Hero& h) { return h.isShow > 0; }

/// Nothing in the game calls it.
bool StoryInfo::updateHeroAction(HeroId id, int value) {
    Hero* hero = getHero(id);
    if (hero) hero->isAction = value;
    return hero;
}

// Looks the hero up once for each of the three army posts instead of walking through the armies.
// It doesn't matter whether the army is out or at home; getHeroNoEmploy makes that distinction
// itself. An empty id is answered with false before any look-up.
bool StoryInfo::isInArmy(HeroId hero) const {
    if (!hero) return false;
    for (int post : {Lists::armyLeader, Lists::armyLieutenant, Lists::armyCounsellor})
        if (!lists->armies.under(post, hero.key()).empty()) return true;
    return false;
}
bool StoryInfo::isGovernor(HeroId hero) const {
    return hero && !lists->cities.under(Lists::cityGovernor, hero.key()).empty();
}
bool StoryInfo::isLeaving(HeroId hero) const {
    static const IdList<ActionStyleKind> journeys("R1,R140,R148"); // also as an envoy, or to take office
    // Both conditions must hold for the same action: its style is one of the three journeys, and
    // its ObjectID is exactly this hero's id as text. Another kind of action aimed at the hero
    // doesn't count as leaving.
    if (hero)
        for (Action* action : lists->actions.under(Lists::actionObject, hero.key()))
            if (journeys.has(action->Style) && action->ObjectID == hero.text()) return true;
    return false;
}

// Everybody

Heroes StoryInfo::getAllHeroList() const { return all(tHero); }
Heroes StoryInfo::getAllHero() const { return which(tHero, shown); }
// The group already settles the health, so the filter has only to drop the hidden.
Heroes StoryInfo::getAllAdultHeroList() const {
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()), shown);
}
/// Nothing in the game calls it.
Heroes StoryInfo::getDeadHero() const {
    // Here the hidden are wanted, the reverse of the other queries: a dead person who is still
    // shown is left out.
    return which(lists->heroes.under(Lists::heroHealth, health::Dead.key()),
                 [](Hero& h) { return h.isShow == 0; });
}
Heroes StoryInfo::getAllHeroBesides(HeroId hero) const {
    return which(tHero, [=](Hero& h) { return shown(h) && h.HeroID != hero; });
}
Heroes StoryInfo::getAllOfficalList() const {
    return which(tHero, [](Hero& h) { return shown(h) && isOfficial(h.IdentityID); });
}

// A power's people

Heroes StoryInfo::getHeroList(InfluenceId power) const { return which(lists->heroesOf(power), shown); }
Heroes StoryInfo::getHeroListWithoutTitle(InfluenceId power) const {
    return which(lists->heroesOf(power), [](Hero& h) { return shown(h) && h.Name3.empty(); });
}
Heroes StoryInfo::getOfficalList(InfluenceId power) const {
    return which(lists->heroesOf(power), [](Hero& h) { return shown(h) && isOfficial(h.IdentityID); });
}
// Differs from getOfficalList only in asking isServing instead of isOfficial.
Heroes StoryInfo::getOfficalListWithoutLeader(InfluenceId power) const {
    return which(lists->heroesOf(power), [](Hero& h) { return shown(h) && isServing(h.IdentityID); });
}
Heroes StoryInfo::getInfluenceHeroBesides(InfluenceId power, HeroId hero) const {
    return which(lists->heroesOf(power), [=](Hero& h) { return shown(h) && h.HeroID != hero; });
}
Heroes StoryInfo::getInfluenceHeroRetire(InfluenceId power, HeroId ruler) const {
    // The ruler is left out by id, and only men ("男") remain. Neither health nor standing is
    // asked, so the caller gets captives or children as well if the power has them.
    return which(lists->heroesOf(power),
                 [=](Hero& h) { return shown(h) && h.HeroID != ruler && h.Sex == "男"; });
}
// An official is free to act while isAction is 0. getCityHeroAction asks for more than 0, so a
// negative value would put someone in neither of the two lists.
Heroes StoryInfo::getInfluenceOfficalNoAction(InfluenceId power) const {
    return which(lists->heroesOf(power),
                 [](Hero& h) { return shown(h) && !h.isAction && isOfficial(h.IdentityID); });
}
Heroes StoryInfo::getHeroLowHonor(InfluenceId power) const {
    return which(lists->heroesOf(power), [](Hero& h) {
        // The limit itself is outside: an Honor of 99 is listed, 100 is not.
        return shown(h) && h.Honor < 100 && !h.isAction && isOfficial(h.IdentityID);
    });
}
// Takes hidden people too, and an empty post finds those who hold no office. getOffical2Hero is
// the stricter form: it wants both ids and lists only those shown.
Heroes StoryInfo::getHeroOfficalList(InfluenceId power, OfficeId post) const {
    return which(lists->heroesOf(power), [=](Hero& h) { return h.OfficalID == post; });
}
Heroes StoryInfo::getOffical2Hero(InfluenceId power, OfficeId post) const {
    if (!power || !post) return {};
    return which(lists->heroesOf(power), [=](Hero& h) { return shown(h) && h.OfficalID == post; });
}
// Lists those who already hold an office, haven't acted and have no army post. The filter calls
// isInArmy last, so the look-ups are made only for people who pass the plain field tests.
Heroes StoryInfo::getCityOffical2Conferment(InfluenceId power) const {
    return which(lists->heroesOf(power), [&](Hero& h) {
        return shown(h) && !h.isAction && h.OfficalID && isServing(h.IdentityID) && !isInArmy(h.HeroID);
    });
}
Heroes StoryInfo::getAllArmyOtherHero(InfluenceId power) const {
    return which(lists->heroesOf(power),
                 [&](Hero& h) { return shown(h) && isServing(h.IdentityID) && !isInArmy(h.HeroID); });
}
// Narrower than getAllArmyOtherHero by one condition: governors drop out as well.
Heroes StoryInfo::getAllOtherHero_NoArmy_NoLeader(InfluenceId power) const {
    return which(lists->heroesOf(power), [&](Hero& h) {
        return shown(h) && isServing(h.IdentityID) && !isInArmy(h.HeroID) && !isGovernor(h.HeroID);
    });
}

// People at a place

Heroes StoryInfo::getCityHero(CityId city) const { return which(lists->heroesAt(city), shown); }
Heroes StoryInfo::getCityHero(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [=](Hero& h) { return shown(h) && h.InfluenceID == power; });
}
// People about to travel can still be filed under the city, so isLeaving has to take them out.
// getArmyOtherHero does the same and also drops those with an army post.
Heroes StoryInfo::getCityOffical(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [&](Hero& h) {
        return h.InfluenceID == power && shown(h) && isOfficial(h.IdentityID) && !isLeaving(h.HeroID);
    });
}
Heroes StoryInfo::getArmyOtherHero(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [&](Hero& h) {
        return h.InfluenceID == power && shown(h) && isOfficial(h.IdentityID) && !isInArmy(h.HeroID) &&
               !isLeaving(h.HeroID);
    });
}
Heroes StoryInfo::getCityHeroNoAction(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [=](Hero& h) {
        return h.InfluenceID == power && shown(h) && !h.isAction && isOfficial(h.IdentityID);
    });
}
Heroes StoryInfo::getCityHeroAction(InfluenceId power, CityId city) const {
    return which(lists->heroesAt(city), [=](Hero& h) {
        return h.InfluenceID == power && shown(h) && h.isAction > 0 && isOfficial(h.IdentityID);
    });
}
Heroes StoryInfo::getCityNoActionHeroBesides(InfluenceId power, CityId city, HeroId hero) const {
    return which(lists->heroesAt(city), [=](Hero& h) {
        return shown(h) && h.HeroID != hero && h.InfluenceID == power && isOfficial(h.IdentityID);
    });
}
Heroes StoryInfo::getCityHeroTechnologyDevelopment(int minKnowledge, CityId city, InfluenceId power) const {
    // Knowledge may equal the minimum, and one of TianJi and TanSuo above zero is enough.
    return which(lists->heroesAt(city), [=](Hero& h) {
        return h.InfluenceID == power && shown(h) && !h.isAction && isOfficial(h.IdentityID) &&
               h.Knowledge >= minKnowledge && (h.TianJi > 0 || h.TanSuo > 0);
    });
}
Heroes StoryInfo::getCityNoOffical(CityId city) const {
    return which(lists->heroesAt(city), [](Hero& h) {
        return shown(h) && h.HealthyID == health::Adult && h.IdentityID == identity::Free;
    });
}
Heroes StoryInfo::getCityPrisoner(CityId city) const {
    return which(lists->heroesAt(city),
                 [](Hero& h) { return shown(h) && h.IdentityID == identity::Captive; });
}
// The governor comes from the caller and isn't looked up here; with an empty id nobody is spared
// as governor. Free persons never appear, since only captives, officials and retainers are
// accepted.
Heroes StoryInfo::getCityHeroFire(CityId city, HeroId governor) const {
    return which(lists->heroesAt(city), [&](Hero& h) {
        return shown(h) && h.HealthyID == health::Adult && h.HeroID != governor &&
               (h.IdentityID == identity::Captive || h.IdentityID == identity::Official ||
                h.IdentityID == identity::Retainer) &&
               !isInArmy(h.HeroID);
    });
}
/// Nothing in the game calls it.
Heroes StoryInfo::getArmyHero(ArmyId id) const {
    // The order is leader, lieutenant, counsellor, but vacant posts leave no gap: without a
    // lieutenant the counsellor stands second. A place in the list therefore doesn't tell the
    // post.
    Heroes result;
    if (Army* army = getArmy(id))
        for (HeroId post : {army->LeaderID, army->LieutenantID, army->CounsellorID})
            if (Hero* hero = getHero(post)) result.push_back(hero);
    return result;
}

// Free persons and captives

Heroes StoryInfo::getAllSimpleHero() const {
    // Wants no power but accepts any health, while getSimpleHero wants adults and accepts any
    // power.
    return which(lists->heroesAs(identity::Free), [](Hero& h) { return !h.InfluenceID && shown(h); });
}
Heroes StoryInfo::getSimpleHero() const {
    return which(lists->heroesAs(identity::Free),
                 [](Hero& h) { return shown(h) && h.HealthyID == health::Adult; });
}
Heroes StoryInfo::getAllSimpleHeroForThief() const {
    return which(lists->heroesAs(identity::Free), [&](Hero& h) {
        return !h.InfluenceID && shown(h) && h.HealthyID == health::Adult &&
               (h.AmbitionID == ambition::Throne || h.AmbitionID == ambition::SecondToOne) &&
               !isInArmy(h.HeroID) && !isLeaving(h.HeroID);
    });
}
Heroes StoryInfo::getHeroRecommend(CityId city) const {
    // Free persons are taken from anywhere, captives only from the given city. Those marked as
    // retired are passed over in both cases.
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()), [=, this](Hero& h) {
        return shown(h) && !isInArmy(h.HeroID) && !h.ExtraContent.retired &&
               (h.IdentityID == identity::Free || (h.IdentityID == identity::Captive && h.Position == city));
    });
}
Heroes StoryInfo::getHeroNoEmploy(InfluenceId power) const {
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()), [&](Hero& h) {
        // The power's own people are out at once. For the rest, the owner of the city where they
        // stay decides which rule applies, so someone without a known city can't be judged and is
        // left out.
        if (!shown(h) || h.InfluenceID == power) return false;
        City* place = getCity(h.Position);
        if (!place) return false;
        // In the power's own cities free persons and captives qualify, whatever their Honor.
        // Elsewhere it must be an official or retainer with Honor below 90: 89 passes, 90 doesn't.
        if (place->InfluenceID == power) {
            if (h.IdentityID != identity::Free && h.IdentityID != identity::Captive) return false;
        } else if ((h.IdentityID != identity::Official && h.IdentityID != identity::Retainer) ||
                   h.Honor >= 90)
            return false;
        // An army post alone is no hindrance; only an army that is out rules its people out.
        for (Army* army : getArmyJob(h.HeroID))
            if (army->isOut > 0) return false;
        return true;
    });
}
// Goes by the captive's own InfluenceID, wherever they are held. getHeroByPrisonerByInfluence goes
// by the owner of the city that holds them, whichever power they belong to.
Heroes StoryInfo::getHeroByPrisonerFromInfluence(InfluenceId power) const {
    return which(lists->heroesAs(identity::Captive),
                 [=](Hero& h) { return shown(h) && h.InfluenceID == power; });
}
Heroes StoryInfo::getHeroByPrisonerFromCity(CityId city) const {
    return which(lists->heroesAt(city),
                 [](Hero& h) { return h.IdentityID == identity::Captive && h.HealthyID == health::Adult; });
}
Heroes StoryInfo::getHeroByPrisonerByInfluence(InfluenceId power) const {
    return which(lists->heroesAs(identity::Captive), [&](Hero& h) {
        City* place = getCity(h.Position);
        return h.HealthyID == health::Adult && place && place->InfluenceID == power;
    });
}
Heroes StoryInfo::getSimpleHeroAndPrisonerByInfluence(InfluenceId power, CultureId culture) const {
    return which(lists->heroes.under(Lists::heroHealth, health::Adult.key()), [&](Hero& h) {
        // The culture matters for free persons only; captives of any culture pass.
        if (!shown(h) || (h.IdentityID != identity::Captive &&
                          !(h.IdentityID == identity::Free && h.CultureID == culture)))
            return false;
        City* place = getCity(h.Position);
        return place && place->InfluenceID == power;
    });
}
Heroes StoryInfo::getPastKing(CultureId culture) const {
    return which(lists->heroesAs(identity::PastEmperor),
                 [=](Hero& h) { return h.CultureID == culture && shown(h); });
}
Heroes StoryInfo::getPastKing2() const {
    return which(lists->heroesAs(identity::PastEmperor),
                 [](Hero& h) { return h.HealthyID == health::Adult && shown(h); });
}

// Portraits

static const StoredColumn* portraitColumn(const TableInfo& table, const std::string& name) {
    // Only these two columns may be replaced. Any other name gives null, and the callers then skip
    // the entry, so a list can't overwrite other fields.
    if (name != "IconPath" && name != "ThumbPath") return nullptr;
    for (auto& column : table.columns)
        if (column.name == name) return &column;
    return nullptr;
}

/// Nothing in the game calls it.
void StoryInfo::replaceTableHero(const std::vector<Replacement>& list, const std::string& package) {
    for (auto& entry : list) {
        Hero* hero = getHero(HeroId(entry.id));
        const StoredColumn* column = portraitColumn(tableOf<Hero>(), entry.column);
        Json content = decodeJSON(entry.content);
        // An entry with an unknown hero, another column or content that isn't a JSON object is
        // skipped, and the rest of the list still goes through.
        if (!hero || !column || !content.is_object()) continue;
        // Points the portrait's layers to the package. With package "p", {"thumb":[{"id":"a"},5]}
        // becomes {"thumb":[{"id":"p"},5]}: what isn't an object stays as it was. Content without
        // a thumb array is stored with no id changed.
        if (auto layers = content.find("thumb"); layers != content.end() && layers->is_array())
            for (auto& layer : *layers)
                if (layer.is_object()) layer["id"] = package;
        column->set(static_cast<HeroFields*>(hero), Value(encodeJSON(content)));
    }
}
/// Nothing in the game calls it.
void StoryInfo::replaceTableHeroIcon(const std::vector<Replacement>& list) {
    for (auto& entry : list) {
        auto row =
            std::find_if(tHeroIcon.begin(), tHeroIcon.end(), [&](auto& r) { return r.ID == entry.id; });
        const StoredColumn* column = portraitColumn(tableOf<HeroIconRow>(), entry.column);
        // Unlike in replaceTableHero, the content is stored as it comes, without being read as
        // JSON.
        if (row != tHeroIcon.end() && column) column->set(&*row, Value(entry.content));
    }
}

std::string StoryInfo::getHeroIcon_Random(const std::string& sex, const std::string& type,
                                          CultureId culture) const {
    // Without any parts the answer is an empty text. If there are parts but no style, or nothing
    // fits, it is {"thumb":[]} instead, so a caller has to expect both.
    if (tHeroIcon.empty()) return "";
    Json layers = Json::array();
    // One style is drawn for the whole portrait, so that its layers match one another. They are
    // added in the order in which the style names them.
    if (const HeroIconStyleRow* style = getHeroIconStyle_Random())
        for (auto& layer : style->Style.items) {
            if (layer.empty()) continue;
            std::vector<const HeroIconRow*> fitting;
            // A part must agree in layer, style, type, culture and sex. Its PhotoPath is compared
            // with the layer's name and its IconPath with the style's ID. An empty sex is taken as
            // "男".
            for (auto& part : tHeroIcon)
                if (part.PhotoPath == layer && part.IconPath == style->ID && part.Type == type &&
                    part.CultureID == culture && part.Sex == (sex.empty() ? "男" : sex))
                    fitting.push_back(&part);
            // A layer for which nothing fits is left out, and the portrait goes on with the next
            // one.
            if (auto part = randomOf(fitting)) layers.push_back(decodeJSON((*part)->ThumbPath));
        }
    return encodeJSON({{"thumb", std::move(layers)}});
}
/// Nothing in the game calls it.
bool StoryInfo::updateHeroIconCount(const std::string& id) {
    auto part = std::find_if(tHeroIcon.begin(), tHeroIcon.end(), [&](auto& row) { return row.ID == id; });
    // Sets the count to 1 and doesn't add to it, so a second call changes nothing. The result
    // tells whether the id was found.
    if (part != tHeroIcon.end()) part->Count = 1;
    return part != tHeroIcon.end();
}
/// Nothing in the game calls it.
void StoryInfo::resetHeroIconCount(const std::string& type) {
    for (auto& part : tHeroIcon)
        if (part.Type == type) part.Count = 0;
}
