#include "data/RuleLookups.h"
#include "core/Random.h"
#include "data/rules/Rules.h"
#include <algorithm>
#include <strings.h>
#include <unordered_map>

/// Rows by their id. Where two rows share one, the last counts.
template <class Row, auto Member> class ByKey {
  public:
    explicit ByKey(const std::vector<Row>& table) {
        for (auto& row : table) rows[row.*Member] = &row;
    }
    template <class Id> const Row* find(const Id& id) const {
        auto found = rows.find(id);
        return found == rows.end() ? nullptr : found->second;
    }

  private:
    std::unordered_map<std::remove_cvref_t<decltype(std::declval<Row>().*Member)>, const Row*> rows;
};

struct RuleLookups::Keys {
    explicit Keys(const Rules& r)
        : looks(r.tCityLook), levels(r.tCityLevel), technologies(r.tCityTechnology), events(r.tCityEvent),
          areas(r.tArea), offices(r.tInfluenceOffical), armyStyles(r.tArmyStyle), boats(r.tArmyBoat),
          formations(r.tArmyFormation), skills(r.tArmySkill), solos(r.tHeroSolo),
          goods(r.tCitySpecialityIcon), paths(r.tPath), actions(r.tRoundActionStyle) {}
    ByKey<CityLookRow, &CityLookRow::ID> looks;
    ByKey<CityLevelRow, &CityLevelRow::ID> levels;
    ByKey<CityTechnologyRow, &CityTechnologyRow::ID> technologies;
    ByKey<CityEventRow, &CityEventRow::ID> events;
    ByKey<AreaRow, &AreaRow::ID> areas;
    ByKey<OfficeRow, &OfficeRow::ID> offices;
    ByKey<ArmyStyleRow, &ArmyStyleRow::ID> armyStyles;
    ByKey<ArmyBoatRow, &ArmyBoatRow::ID> boats;
    ByKey<ArmyFormationRow, &ArmyFormationRow::ID> formations;
    ByKey<ArmySkillRow, &ArmySkillRow::ID> skills;
    ByKey<HeroSoloRow, &HeroSoloRow::SoloID> solos;
    ByKey<SpecialityIconRow, &SpecialityIconRow::Name> goods;
    ByKey<PathRow, &PathRow::ID> paths;
    ByKey<ActionStyleRow, &ActionStyleRow::ID> actions;
};

Rules::Rules() = default;
Rules::Rules(const Rules&) = default;
Rules& Rules::operator=(const Rules&) = default;
Rules::~Rules() = default;

static std::shared_ptr<const Rules> orEmpty(std::shared_ptr<const Rules> rules) {
    static const auto none = std::make_shared<const Rules>();
    return rules ? std::move(rules) : none;
}
RuleLookups::RuleLookups(std::shared_ptr<const Rules> rules)
    : held(orEmpty(std::move(rules))), keys(std::make_unique<const Keys>(*held)) {}
RuleLookups::~RuleLookups() = default;

// The small tables have a handful of rows each and are searched from the front.

template <class Row, class Test>
static std::vector<const Row*> which(const std::vector<Row>& table, Test test) {
    std::vector<const Row*> result;
    for (auto& row : table)
        if (test(row)) result.push_back(&row);
    return result;
}
template <class Row> static std::vector<const Row*> all(const std::vector<Row>& table) {
    return which(table, [](auto&) { return true; });
}
template <class Row, class Id> static const Row* first(const std::vector<Row>& table, const Id& id) {
    for (auto& row : table)
        if (row.ID == id) return &row;
    return nullptr;
}

// Places

const CityLookRow* RuleLookups::getCityLook(LookId look) const { return keys->looks.find(look); }
const CityLevelRow* RuleLookups::getCityLevel(LevelId level) const { return keys->levels.find(level); }
const CityDevelopmentRow* RuleLookups::getCityDevelopment(DevelopmentId plan) const {
    return first(held->tCityDevelopment, plan.text());
}
const CityTechnologyRow* RuleLookups::getCityTechnology(TechnologyId id) const {
    return keys->technologies.find(id);
}
std::vector<const CityTechnologyRow*> RuleLookups::getCityTechnologyList() const {
    auto board = all(held->tCityTechnology); // by text T10 comes before T2
    std::ranges::sort(board, {}, [](auto* row) { return std::pair(row->ID.text().size(), row->ID.text()); });
    return board;
}
std::vector<const CityTitleRow*> RuleLookups::getCityTitleList(CityId city) const {
    return which(held->tCityTitle, [=](auto& row) { return row.CityID == city; });
}
std::string RuleLookups::getCityTitle(const std::string& id) const {
    const CityTitleRow* title = first(held->tCityTitle, id);
    return title ? title->Title : "";
}
const CityEventRow* RuleLookups::getCityEvent(CityEventId event) const { return keys->events.find(event); }
const CityBuildingRow* RuleLookups::getCityBuildingView(BuildingId id) const {
    return first(held->tCityBuilding, id);
}
std::vector<const AreaRow*> RuleLookups::getAllArea() const { return all(held->tArea); }
const AreaRow* RuleLookups::getCityArea(AreaId area) const { return keys->areas.find(area); }
const CultureRow* RuleLookups::getCulture(CultureId culture) const { return first(held->tCulture, culture); }
std::vector<const CityNameStyleRow*> RuleLookups::getCityNameStyle() const {
    return all(held->tCityNameStyle);
}
std::vector<const CityNameRow*> RuleLookups::getCityNameList(const std::string& style) const {
    return which(held->tCityName, [&](auto& row) { return row.Style == style; });
}
std::vector<const CityNameRow*> RuleLookups::getCityName_Random() const {
    return randomSort(all(held->tCityName));
}
std::vector<const CityStationRow*> RuleLookups::getCityStationList() const { return all(held->tCityStation); }
const CityStationRow* RuleLookups::getCityStation(CityId station) const {
    return first(held->tCityStation, station);
}
std::vector<const ViewRow*> RuleLookups::getViewList() const { return all(held->tView); }
std::string RuleLookups::getPath(CityId from, CityId to) const {
    const PathRow* path = keys->paths.find(from.text() + to.text());
    return path ? path->Path : "";
}

// Powers

const OfficeRow* RuleLookups::getOffical(OfficeId post) const { return keys->offices.find(post); }
const OfficeRow* RuleLookups::getAreaConferment(AreaId area) const {
    return area ? keys->offices.find(OfficeId("H" + area.text())) : nullptr;
}
const RankRow* RuleLookups::getInfluenceStyle(RankId rank) const {
    return first(held->tInfluenceStyle, rank);
}
std::vector<const PowerEventRow*> RuleLookups::getInfluenceEvent() const {
    return which(held->tInfluenceEvent, [](auto& row) { return row.isShow > 0; });
}
const PowerEventRow* RuleLookups::getInfluenceEventByID(PowerEventId id) const {
    return first(held->tInfluenceEvent, id);
}

// Persons

const HeroStatusRow* RuleLookups::getStatus(HeroStatusId id) const { return first(held->tHeroStatus, id); }
const HeroIdentityRow* RuleLookups::getIdentity(IdentityId id) const {
    return first(held->tHeroIdentity, id);
}
const HeroPersonalityRow* RuleLookups::getPersonality(PersonalityId id) const {
    return first(held->tHeroPersonality, id);
}
const HeroAmbitionRow* RuleLookups::getAmbition(AmbitionId id) const {
    return first(held->tHeroAmbition, id);
}
const HeroGiftRow* RuleLookups::getGift(GiftId id) const { return first(held->tHeroGift, id); }
const HeroQualityRow* RuleLookups::getQuality(QualityId id) const { return first(held->tHeroQuality, id); }
const HeroHealthyRow* RuleLookups::getHealthy(HealthId id) const { return first(held->tHeroHealthy, id); }
const HeroSkillRow* RuleLookups::getHeroSkill(const std::string& column) const {
    return first(held->tHeroSkill, column);
}
const HeroSoloRow* RuleLookups::getHeroSolo(SoloId profile) const { return keys->solos.find(profile); }
const HeroSoloImageRow* RuleLookups::getHeroSoloImage(SoloId profile) const {
    return first(held->tHeroSoloImage, profile);
}
const HeroFamilyRow* RuleLookups::getFamily(FamilyId clan) const { return first(held->tHeroFamily, clan); }
std::vector<const HeroPersonalityRow*> RuleLookups::getPersonalityList() const {
    return all(held->tHeroPersonality);
}
std::vector<const HeroAmbitionRow*> RuleLookups::getAmbitionList() const { return all(held->tHeroAmbition); }
std::vector<const HeroGiftRow*> RuleLookups::getGiftList() const { return all(held->tHeroGift); }
std::vector<const HeroQualityRow*> RuleLookups::getQualityList() const { return all(held->tHeroQuality); }
std::vector<const HeroTitleRow*> RuleLookups::getHeroTitleList() const { return all(held->tHeroTitle); }
bool RuleLookups::isHeroTitle(const std::string& name) const {
    return std::ranges::count(held->tHeroTitle, name, &HeroTitleRow::Name) > 0;
}
std::vector<const HeroFamilyRow*> RuleLookups::getFamilyList() const { return all(held->tHeroFamily); }
std::vector<const HeroShowRow*> RuleLookups::getShowHero(int round) const {
    return which(held->tHeroShow, [=](auto& row) { return row.ShowRound == round; });
}

// New persons

template <class Row> static auto drawId(const std::vector<Row>& table) {
    auto row = randomOf(table);
    return row ? row->ID : decltype(row->ID)();
}
PersonalityId RuleLookups::getHeroPersonality_Random() const { return drawId(held->tHeroPersonality); }
AmbitionId RuleLookups::getHeroAmbition_Random() const { return drawId(held->tHeroAmbition); }
GiftId RuleLookups::getHeroGift_Random() const { return drawId(held->tHeroGift); }
QualityId RuleLookups::getHeroQuality_Random() const { return drawId(held->tHeroQuality); }

template <class Row, class Test>
static std::string draw(const std::vector<Row>& table, std::string Row::*text, Test test) {
    auto rows = which(table, test);
    auto row = randomOf(rows);
    return row ? (*row)->*text : "";
}
std::string RuleLookups::getHeroFamilyName_Random(CultureId culture) const {
    return draw(held->tHeroFamilyName, &HeroFamilyNameRow::FamilyName,
                [=](auto& row) { return row.CultureID == culture; });
}
std::string RuleLookups::getHeroLastName_Random(const std::string& sex, CultureId culture,
                                                const std::string& family) const {
    return draw(held->tHeroLastName, &HeroLastNameRow::LastName, [&](auto& row) {
        return row.Sex == (sex.empty() ? "男" : sex) && row.CultureID == culture &&
               (family.empty() || !row.LastName.starts_with(family));
    });
}
std::string RuleLookups::getHeroName2_Random(CultureId culture) const {
    auto ofCulture = [=](auto& row) { return row.CultureID == culture; };
    std::string first = draw(held->tHeroName2, &HeroName2Row::Name2, ofCulture);
    return first + draw(held->tHeroName2, &HeroName2Row::Name3, ofCulture);
}
std::vector<const HeroChildNameStyleRow*> RuleLookups::getHeroChildNameStyle() const {
    return all(held->tHeroChildNameStyle);
}
std::vector<const HeroChildNameRow*> RuleLookups::getHeroChildNameList(const std::string& style) const {
    return which(held->tHeroChildName, [&](auto& row) { return row.Style == style; });
}
std::vector<const HeroChildNameRow*> RuleLookups::getHeroChildName_Random() const {
    return randomSort(all(held->tHeroChildName));
}
std::vector<const HeroChildEducationRow*> RuleLookups::getChlidEducationContent() const {
    return randomSort(all(held->tHeroChildEducation));
}

// Portraits

const HeroIconStyleRow* RuleLookups::getHeroIconStyle_Random() const {
    return randomOf(held->tHeroIconStyle);
}
std::vector<const HeroIconStyleRow*> RuleLookups::getHeroImageStyle() const {
    return all(held->tHeroIconStyle);
}
std::vector<std::string> RuleLookups::searchHeroImageStyle(const std::string& path) const {
    std::vector<std::string> styles;
    for (auto& row : held->tHeroIconPath)
        if (row.Path == path) styles.push_back(row.Style);
    return styles;
}
std::vector<const HeroIconPathRow*> RuleLookups::getHeroImagePath(const std::string& style,
                                                                  const std::string& order) const {
    auto rows =
        which(held->tHeroIconPath, [&](auto& row) { return row.Style == style && row.Order == order; });
    std::stable_sort(rows.begin(), rows.end(),
                     [](auto* a, auto* b) { return strcasecmp(a->Name.c_str(), b->Name.c_str()) < 0; });
    return rows;
}
std::string RuleLookups::getNameByImagePath(const std::string& style, const std::string& order) const {
    for (auto& row : held->tHeroIconPath)
        if (row.Style == style && row.Order == order) return row.Name;
    return "";
}
std::string RuleLookups::getNameByImageStyle(const std::string& style) const {
    auto row = first(held->tHeroIconStyle, style);
    return row ? row->Name : "";
}
std::string RuleLookups::getNameByImageOrder(const std::string& order) const {
    auto row = first(held->tHeroIconOrder, order);
    return row ? row->Name : "";
}

// What people say

std::vector<const HeroDialogRow*> RuleLookups::getHeroDialog(const std::string& scene,
                                                             const Speaker& who) const {
    auto fits = [](const std::string& condition, const std::string& value) {
        return condition.empty() || condition == value;
    };
    auto among = [](const auto& list, auto id) { return list.empty() || list.has(id); };
    return randomSort(which(held->tHeroDialog, [&](auto& row) {
        return row.Type == scene && fits(row.isLeader, who.isLeader ? "1" : "0") &&
               fits(row.isWife, who.isWife ? "1" : "0") && fits(row.Sex, who.sex) &&
               among(row.Personality, who.personality) && among(row.Ambition, who.ambition) &&
               among(row.Quality, who.quality) && (!row.CultureID || row.CultureID == who.culture);
    }));
}
std::vector<const HeroDialogRow*> RuleLookups::getHeroDialog2(const std::string& scene, HeroId hero) const {
    return randomSort(
        which(held->tHeroDialog, [&](auto& row) { return hero && row.Type == scene && row.HeroID == hero; }));
}
std::vector<const HeroWifeDialogRow*> RuleLookups::getHeroWifeDialogByRandom() const {
    return randomSort(all(held->tHeroWifeDialog));
}

// Armies

const ArmyStyleRow* RuleLookups::getArmyStyle(ArmyStyleId style) const {
    return keys->armyStyles.find(style);
}
std::vector<const ArmyStyleRow*> RuleLookups::getArmyStyleList() const { return all(held->tArmyStyle); }
const ArmyBoatRow* RuleLookups::getArmyBoat(BoatId boat) const { return keys->boats.find(boat); }
std::vector<const ArmyBoatRow*> RuleLookups::getArmyBoatStyle() const { return all(held->tArmyBoat); }
const ArmyFormationRow* RuleLookups::getArmyFormation(FormationId id) const {
    return keys->formations.find(id);
}
std::vector<const ArmyFormationRow*> RuleLookups::getArmyFormationList() const {
    return which(held->tArmyFormation, [](auto& row) { return row.isShow > 0; });
}
const ArmySkillRow* RuleLookups::getArmySkill(SkillId skill) const { return keys->skills.find(skill); }
std::vector<const ArmySkillDialogRow*> RuleLookups::getArmySkillDialog(SkillId skill) const {
    return which(held->tArmySkillDialog, [=](auto& row) { return row.SkillID == skill; });
}
std::vector<SkillId> RuleLookups::getArmyStyle2Skill(ArmyStyleId style) const {
    std::vector<SkillId> skills;
    for (auto& row : held->tArmySkill)
        if (style && row.ArmyStyle_Skill.has(style)) skills.push_back(row.ID);
    return skills;
}
std::vector<SkillId> RuleLookups::getHeroArmySkill(SoloId profile) const {
    std::vector<SkillId> skills;
    for (auto& row : held->tHeroArmySkill)
        if (row.Hero == profile) skills.push_back(row.Skill);
    return skills;
}
const ArmyStatusRow* RuleLookups::getArmyStatus(ArmyStatusId status) const {
    return first(held->tArmyStatus, status);
}
std::vector<const ArmyStatusRow*> RuleLookups::getArmyStatusList() const { return all(held->tArmyStatus); }
const ArmyTypeRow* RuleLookups::getArmyLook(ArmyTypeId type) const { return first(held->tArmyType, type); }
std::vector<const ArmyNameStyleRow*> RuleLookups::getArmyNameStyle() const {
    return all(held->tArmyNameStyle);
}
std::vector<const ArmyNameRow*> RuleLookups::getArmyNameList(const std::string& style) const {
    return which(held->tArmyName, [&](auto& row) { return row.Style == style; });
}
std::vector<const ArmyNameRow*> RuleLookups::getArmyName_Random() const {
    return randomSort(all(held->tArmyName));
}

// Goods and treasures

std::vector<const SpecialityIconRow*> RuleLookups::getAllCitySpecialityIcon() const {
    return all(held->tCitySpecialityIcon);
}
const SpecialityIconRow* RuleLookups::getCitySpecialityIconByName(const std::string& name) const {
    return keys->goods.find(name);
}
std::vector<const SpecialityStyleRow*> RuleLookups::getAllCitySpecialityStyle() const {
    return all(held->tCitySpecialityStyle);
}
const ItemStyleRow* RuleLookups::getItemStyle(ItemStyleId style) const {
    return first(held->tItemStyle, style);
}

// What happens

const ActionStyleRow* RuleLookups::getActionStyle(ActionStyleId kind) const {
    return keys->actions.find(kind);
}

/// In these lists every code is followed by a comma, so the last one of a list that lacks it never counts.
static bool listed(const TextList& list, const std::string& code) {
    if (list.items.empty()) return true;
    return std::find(list.items.begin(), list.items.end() - 1, code) != list.items.end() - 1;
}
std::vector<const SearchEventRow*> RuleLookups::getEventCityInside(CityId place, const std::string& scene,
                                                                   int round, int season) const {
    return randomSort(which(held->tEventsInside, [&](auto& row) {
        return row.BeginRound <= round && round <= row.EndRound && (!row.Position || row.Position == place) &&
               listed(row.Season, std::to_string(season)) && listed(row.Scene, scene);
    }));
}
std::vector<const LandEventRow*> RuleLookups::getEventCityOutside(int x1, int y1, int x2, int y2, int round,
                                                                  int season) const {
    return randomSort(which(held->tEventsOutside, [&](auto& row) {
        return row.PositionX >= x1 && row.PositionX <= x2 && row.PositionY >= y1 && row.PositionY <= y2 &&
               row.BeginRound <= round && round <= row.EndRound && listed(row.Season, std::to_string(season));
    }));
}
std::vector<const HeroEventRow*> RuleLookups::heroEventsOf(int round) const {
    return which(held->tHeroEvent, [=](auto& row) { return row.GameRound == round; });
}
std::vector<const AttackEventRow*> RuleLookups::attackEventsOf(int round) const {
    return which(held->tAttackEvent, [=](auto& row) { return row.GameRound == round; });
}
