#include "data/Lists.h"

// Biographies

static HeroHistory& lifeOf(StoryInfo& story, HeroId hero) {
    HeroHistoryRow* row = story.tHeroHistory.find(hero);
    if (!row) {
        row = &story.tHeroHistory.add(hero, std::make_unique<HeroHistoryRow>());
        row->ID = hero;
    }
    return row->History.edit();
}

const HeroHistory& StoryInfo::getHeroHistory(HeroId hero) const {
    static const HeroHistory none;
    HeroHistoryRow* row = tHeroHistory.find(hero);
    return row ? row->History.look() : none;
}
void StoryInfo::addHeroHistory(HeroId hero, int round, const std::string& content) {
    lifeOf(*this, hero).history.push_back({round, content, ""});
}
void StoryInfo::addHeroHistory2TerminalInfluence(HeroId hero, int round, const std::string& content,
                                                 const std::string& power) {
    lifeOf(*this, hero).history.push_back({round, content, power});
}
void StoryInfo::addHeroHistory2Influence(HeroId hero, int round, const std::string& thumb,
                                         const std::string& power) {
    lifeOf(*this, hero).influence.push_back({round, HeroHistory::layers(thumb), power});
}
void StoryInfo::addHeroHistory2Offical(HeroId hero, int round, const std::string& power,
                                       const std::string& post) {
    lifeOf(*this, hero).offical.push_back({round, power, post});
}
void StoryInfo::addHeroHistory2City(HeroId hero, LookId look) {
    if (!look) return;
    auto& taken = lifeOf(*this, hero).city;
    auto entry = std::find_if(taken.begin(), taken.end(), [=](auto& e) { return e.look == look; });
    if (entry == taken.end()) taken.push_back({look, 1});
    else ++entry->count;
}
void StoryInfo::addHeroHistory2Skill(HeroId hero, SkillId skill, int kill) {
    if (!skill) return;
    auto& used = lifeOf(*this, hero).skill;
    auto entry = std::find_if(used.begin(), used.end(), [=](auto& e) { return e.skill == skill; });
    if (entry == used.end()) entry = used.insert(entry, {skill, 0, 0});
    ++entry->count;
    entry->kill += kill;
}
void StoryInfo::addHeroHistory2BattleDays(HeroId hero, int days) { lifeOf(*this, hero).battle_days += days; }
void StoryInfo::addHeroHistory2RetreatCount(HeroId hero, int n) { lifeOf(*this, hero).retreat_count += n; }
void StoryInfo::addHeroHistory2BeAnnihiation(HeroId hero, int n) { lifeOf(*this, hero).be_annihiation += n; }
void StoryInfo::addHeroHistory2AnnihiationCity(HeroId hero, int n) {
    lifeOf(*this, hero).annihiation_city += n;
}
void StoryInfo::addHeroHistory2AnnihiationArmy(HeroId hero, int n) {
    lifeOf(*this, hero).annihiation_army += n;
}
bool StoryInfo::deleteHeroHistory(HeroId hero) { return tHeroHistory.remove(hero); }
/// Nothing in the game calls it.
void StoryInfo::clearHeroHistory() {
    for (auto& row : tHeroHistory) tHeroHistory.remove(row.ID);
}

// Places, year by year

const CityYears& StoryInfo::getCityData(CityId city) const {
    static const CityYears none;
    CityDataRow* row = tCityData.find(city);
    return row ? row->Content.look() : none;
}
CityYear& StoryInfo::editCityYear(CityId city, int year) {
    CityDataRow* row = tCityData.find(city);
    if (!row) {
        row = &tCityData.add(city, std::make_unique<CityDataRow>());
        row->CityID = city;
    }
    return row->Content.edit().years[year].edit();
}
void StoryInfo::deleteCityData(CityId city) { tCityData.remove(city); }
std::map<int, std::vector<StoryInfo::PlaceYear>> StoryInfo::getInfluenceCityData(InfluenceId power) const {
    std::map<int, std::vector<PlaceYear>> result;
    if (power)
        for (auto& row : tCityData)
            for (auto& [year, record] : row.Content.look().years)
                if (record.look().influence_id == power) result[year].push_back({row.CityID, &record.look()});
    return result;
}

// The realm and the player, year by year

const std::vector<StatisticsRow>& StoryInfo::getInformationStatistic() {
    std::stable_sort(tInformationStatistics.begin(), tInformationStatistics.end(),
                     [](auto& a, auto& b) { return a.GameRounds > b.GameRounds; });
    return tInformationStatistics;
}
void StoryInfo::addInformationStatistic(StatisticsRow values) {
    values.GameRounds = nGameRounds;
    std::erase_if(tInformationStatistics, [=](auto& row) { return row.GameRounds == values.GameRounds; });
    tInformationStatistics.push_back(values);
}
std::vector<const AchievementRow*> StoryInfo::getPlayerAchievement() const {
    std::vector<const AchievementRow*> result;
    for (auto year = tPlayerAchievement.rbegin(); year != tPlayerAchievement.rend(); ++year)
        result.push_back(&year->second);
    return result;
}
int StoryInfo::getPlayerYears() const {
    return tPlayerAchievement.empty() ? 0 : std::max(0, nGameYear - tPlayerAchievement.begin()->first);
}
const AchievementRow* StoryInfo::getPlayerAchievementByRound(int year) const {
    auto found = tPlayerAchievement.find(year);
    return found == tPlayerAchievement.end() ? nullptr : &found->second;
}
void StoryInfo::addPlayerAchievement(AchievementRow values) {
    values.GameRounds = nGameYear;
    tPlayerAchievement[nGameYear] = values;
}

// The chronicle

void StoryInfo::addThumbVicissitude(const std::string& content) {
    tThumbVicissitude.push_back({0, nGameRounds, content});
}
void StoryInfo::addInformationVicissitude(const std::string& line) {
    tInformationVicissitude.push_back({0, nGameRounds, line});
}
std::vector<std::string> StoryInfo::getInformationVicissitude(int from, int to) const {
    std::vector<std::string> result;
    for (auto& row : tInformationVicissitude)
        if (row.GameRounds >= from && row.GameRounds < to) result.push_back(row.Content);
    return result;
}
std::vector<const InformationVicissitudeRow*>
StoryInfo::getInformationVicissitudeByName(const std::string& part) const {
    std::vector<const InformationVicissitudeRow*> result;
    for (auto& row : tInformationVicissitude)
        if (row.Content.find(part) != std::string::npos) result.push_back(&row);
    return result;
}
/// Nothing in the game calls it.
void StoryInfo::doClearVcissitude() {
    tThumbVicissitude.clear();
    tInformationVicissitude.clear();
}
void StoryInfo::addInfluenceDevelopment(int rounds, const std::string& content) {
    tInfluenceDevelopment.push_back({int(tInfluenceDevelopment.size()) + 1, rounds, content});
}
/// Nothing in the game calls it.
void StoryInfo::clearInfluenceDevelopment() { tInfluenceDevelopment.clear(); }
