#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Distance.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "data/GameFile.h"
#include "data/Lists.h"
#include "data/RuleFile.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include <ctime>
#include <filesystem>
#include <tuple>
#include <unordered_set>

// A game file opens whole or not at all, so that a save never writes a damaged game over a good one.

static std::string baseName(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::shared_ptr<const Rules> openRules(const std::string& relative, std::string& error) {
    namespace files = stage::files;
    std::optional<std::string> path;
    for (auto& folder : {files::programFolder() + "data/", datafolder::path()})
        if (auto inside =
                relative.empty() || folder.empty() ? std::nullopt : files::safeBelow(folder, relative);
            inside && files::exists(*inside) && !files::isFolder(*inside)) {
            path = inside;
            break;
        }
    if (!path) {
        error = "缺少剧本规则文件：" + (relative.empty() ? "（未注明）" : relative);
        return nullptr;
    }
    // The next game is most often of the same story, and reading its rules is a third of opening it.
    static std::shared_ptr<const Rules> last;
    static std::tuple<std::string, std::string, std::filesystem::file_time_type> lastFile;
    std::error_code none;
    const std::tuple file(*path, settings().MemberInfoCode, std::filesystem::last_write_time(*path, none));
    if (last && file == lastFile) return last;
    auto database = Database::open(*path, settings().MemberInfoCode, error);
    auto rules = std::make_shared<Rules>();
    bool whole = database != nullptr;
    if (whole) rules->each([&](auto& table) { whole = gamefile::load(*database, table) && whole; });
    if (whole) {
        lastFile = file;
        return last = rules;
    }
    error = "剧本规则文件" + relative + "无法读取：" + (database ? database->lastError : error);
    return nullptr;
}

std::unique_ptr<StoryInfo> StoryInfo::open(const std::string& path, std::string& error) {
    auto database = Database::open(path, settings().MemberSecretCode, error);
    if (!database) {
        error = baseName(path) + "：" + error;
        return nullptr;
    }
    std::vector<ConfigRow> header;
    bool whole = gamefile::load(*database, header);
    if (!whole || header.empty()) {
        error = baseName(path) + "没有可读取的基本信息。" + database->lastError;
        return nullptr;
    }
    if (error = saveformat::refusal(header.front()); !error.empty()) return nullptr;
    auto rules = openRules(header.front().BaseInfoPath, error);
    if (!rules) return nullptr;

    auto game = std::make_unique<StoryInfo>(std::move(rules));
    game->tConfig = std::move(header);
    if (!game->load(*database)) {
        error = baseName(path) + "已损坏：" + database->lastError;
        return nullptr;
    }
    if (!game->hasSoundLand()) {
        error = baseName(path) + "已损坏：地图格数有误。";
        return nullptr;
    }
    saveformat::bringUpToDate(*game, *database);
    game->releaseStrays();
    return game;
}

bool StoryInfo::hasSoundLand() const {
    const ConfigRow& header = tConfig.front();
    return header.MoveColumns >= 0 && header.MoveRows >= 0 &&
           double(header.MoveColumns) * header.MoveRows <= 10'000'000;
}

/// No rule could live with somebody whose power isn't there, and one such slip must not cost a game. Whoever
/// leads something serves its power; else a place belongs to nobody, an army disbands and a person is free.
/// Smaller faults are left to the game, which plays on well with them.
void StoryInfo::releaseStrays() {
    auto isGone = [&](InfluenceId power) { return power && !tInfluence.find(power); };
    auto tell = [](const std::string& who, const char* what) { Log(who + " served no power; " + what); };
    auto adopt = [&](HeroId id, InfluenceId power) {
        Hero* hero = tHero.find(id);
        if (!hero || hero->HealthyID != health::Adult || !isGone(hero->InfluenceID) || !power) return;
        hero->InfluenceID = power;
        changed(*hero);
        tell(hero->getFullName(), "his post tells whom he serves.");
    };
    for (const Influence& power : tInfluence) adopt(power.LeaderID, power.InfluenceID);
    for (City& city : tCity) {
        if (isGone(city.InfluenceID)) {
            city.InfluenceID.clear(), city.LeaderID.clear();
            changed(city);
            tell(city.Name, "it belongs to nobody now.");
        }
        adopt(city.LeaderID, city.InfluenceID);
    }
    for (Army& army : tArmy) {
        const HeroId officers[] = {army.LeaderID, army.LieutenantID, army.CounsellorID};
        if (!isGone(army.InfluenceID)) {
            for (HeroId officer : officers) adopt(officer, army.InfluenceID);
            continue;
        }
        auto away = [&](const City& c) { return getLineDistance(c.nX - army.ArmyX, c.nY - army.ArmyY); };
        const City* near = tCity.find(army.Position);
        if (!near)
            for (const City& city : tCity)
                if (!near || away(city) < away(*near)) near = &city;
        for (HeroId officer : officers)
            if (Hero* hero = tHero.find(officer); hero && near && !tCity.find(hero->Position))
                hero->Position = near->CityID, changed(*hero);
        tell(army.Name, "it has disbanded.");
        deleteInfluenceArmy(army.ArmyID);
    }
    for (Hero& hero : tHero) {
        if (hero.HealthyID != health::Adult || !isGone(hero.InfluenceID)) continue;
        hero.InfluenceID.clear(), hero.OfficalID.clear();
        if (isOfficial(hero.IdentityID)) hero.IdentityID = identity::Free;
        changed(hero);
        tell(hero.getFullName(), "he is free now.");
    }
}

bool StoryInfo::load(Database& database) {
    // Live records keep the order in which they were written, so a loaded game goes on as if it had never
    // been saved.
    constexpr const char* asWritten = "order by rowid";
    bool whole = true;
    auto twice = [](const std::string& id) { Log("Two rows have the id " + id + "; the later one counts."); };
    auto live = [&](auto& table, auto& lists, auto key) {
        using Row = std::decay_t<decltype(*table.begin())>;
        whole = gamefile::load<Row>(
                    database,
                    [&](Row& row) {
                        if (table.find(row.*key)) twice((row.*key).text());
                        changed(file(table, lists, row.*key, row));
                    },
                    asWritten) &&
                whole;
    };
    auto keyed = [&](auto& table, auto keyOf) {
        using Row = std::decay_t<decltype(*table.begin())>;
        whole =
            gamefile::load<Row>(
                database, [&](Row& row) { table.add(keyOf(row), std::make_unique<Row>(row)); }, asWritten) &&
            whole;
    };
    auto listed = [&](auto& list) { whole = gamefile::load(database, list) && whole; };
    live(tCity, lists->cities, &City::CityID);
    live(tHero, lists->heroes, &Hero::HeroID);
    live(tArmy, lists->armies, &Army::ArmyID);
    live(tCitySpeciality, lists->goods, &Speciality::SpecialityID);
    live(tItem, lists->items, &Item::ItemID);
    live(tRoundAction, lists->actions, &Action::ActionID);
    keyed(tInfluence, [](Influence& row) { return row.InfluenceID; });
    keyed(tTradeCountry, [](TradeCountry& row) { return row.CountryID; });
    keyed(tInfluenceLeague, [](LeagueRow& row) { return PowerPair{row.InfluenceID1, row.InfluenceID2}; });
    for (LeagueRow& row : tInfluenceLeague) {
        row.ID =
            row.InfluenceID1.text() + row.InfluenceID2.text(); // two of one name could never be saved again
        const InfluenceId lord = row.Attached == 1 ? row.InfluenceID1 : row.InfluenceID2;
        if (row.Attached && row.isLeague == 3) updateInfluenceLeagueCorps(&row, lord);
        if (row.Attached && row.isLeague == 2) updateInfluenceLeagueAttached(&row, lord);
    }
    keyed(tHeroHistory, [](HeroHistoryRow& row) { return row.ID; });
    keyed(tCityData, [](CityDataRow& row) { return row.CityID; });
    whole = gamefile::load<AchievementRow>(database,
                                           [&](auto& row) {
                                               auto& deeds = row.InfluenceID
                                                                 ? formerDeeds[row.InfluenceID.text()]
                                                                 : tPlayerAchievement;
                                               deeds[row.GameRounds] = row;
                                           }) &&
            whole;
    listed(tHeroIcon), listed(tHeroMarry), listed(tMap), listed(tInformationStatistics),
        listed(tThumbVicissitude), listed(tInformationVicissitude), listed(tTradeCountryRecord),
        listed(tInfluenceDevelopment);

    ConfigRow& header = config();
    if (header.Version.empty()) header.Version = "1.1.8";
    nGameRounds = header.GameRound;
    setGameTime();
    return whole;
}

/// The whole game at this moment, in the order in which its tables are written.
std::vector<SqlTable> StoryInfo::tables() const {
    std::vector<SqlTable> result;
    auto begin = [&](const TableInfo& table, std::size_t rows) -> SqlTable& {
        result.push_back(gamefile::empty(table));
        result.back().values.reserve(rows * std::size_t(result.back().columns));
        return result.back();
    };
    auto keyed = [&](auto& table) {
        const TableInfo& info = tableOf<std::decay_t<decltype(*table.begin())>>();
        SqlTable& rows = begin(info, std::size_t(table.size()));
        for (auto& record : table) gamefile::add(rows, info, &record);
    };
    auto listed = [&](auto& list) {
        const TableInfo& info = tableOf<typename std::decay_t<decltype(list)>::value_type>();
        SqlTable& rows = begin(info, list.size());
        // A key that came twice would make the file refuse the row, and with it the whole save.
        auto key = std::find_if(info.columns.begin(), info.columns.end(),
                                [&](auto& c) { return !info.numbered && c.name == std::string(info.key); });
        std::unordered_set<std::string> seen;
        for (auto& row : list)
            if (key == info.columns.end() || seen.insert(key->get(&row).text()).second)
                gamefile::add(rows, info, &row);
    };
    std::vector<ConfigRow> header = tConfig;
    if (header.empty()) header.emplace_back();
    char now[32];
    std::time_t time = std::time(nullptr);
    std::tm local{};
    localtime_r(&time, &local);
    std::strftime(now, sizeof now, "%Y-%m-%d %H:%M:%S", &local);
    for (auto& row : header) row.SaveTime = now;
    std::vector<AchievementRow> years;
    for (auto& [year, row] : tPlayerAchievement) years.push_back(row);
    for (auto& [power, deeds] : formerDeeds)
        for (auto& [year, row] : deeds) years.push_back(row), years.back().InfluenceID = InfluenceId(power);

    listed(header), keyed(tHero), keyed(tArmy), keyed(tCity), keyed(tInfluence), keyed(tCitySpeciality),
        keyed(tHeroHistory), listed(tHeroIcon), listed(tHeroMarry), keyed(tInfluenceLeague), keyed(tItem),
        keyed(tTradeCountry), listed(tTradeCountryRecord), keyed(tRoundAction),
        listed(tInformationStatistics), listed(years), listed(tThumbVicissitude),
        listed(tInformationVicissitude), keyed(tCityData), listed(tMap), listed(tInfluenceDevelopment);
    return result;
}

bool StoryInfo::isChanged() const {
    const Moment now = moment();
    return now.round > saved.round || now.records != saved.records;
}
StoryInfo::Moment StoryInfo::markSaved() { return std::exchange(saved, moment()); }
/// Without what a place notes when somebody asks for it: its price of food, and how it grows.
StoryInfo::Moment StoryInfo::moment() const {
    using namespace std::literals;
    std::size_t all = 0;
    auto add = [&](const auto&... tables) {
        auto digest = [&](const auto& table) {
            const TableInfo& info = tableOf<std::decay_t<decltype(*table.begin())>>();
            for (auto& record : table)
                for (auto& column : info.columns)
                    if (column.name != "FoodPrice"sv && column.name != "DefaultLeaderIcon"sv)
                        all = all * 1099511628211u + column.get(&record).hash();
        };
        (digest(tables), ...);
    };
    add(tHero, tCity, tArmy, tInfluence, tItem, tCitySpeciality, tRoundAction, tTradeCountry,
        tInfluenceLeague, tHeroMarry, tTradeCountryRecord);
    return {nGameRounds, all};
}

static std::string saveTarget(const std::string& path) {
    const std::string target = path.starts_with('/') ? path : datafolder::path(path);
    saveformat::spare(target);
    return target;
}

void StoryInfo::saveData(const std::string& path, std::function<void()> done,
                         std::function<void(const std::string&)> failed, bool automatic) {
    releaseStrays();
    const std::string saving = automatic ? "自动保存中..." : "保存中...";
    Waiting::say(automatic ? saving : "正在保存...");
    databasewriter::write(
        tables(), saveTarget(path), settings().MemberSecretCode,
        [done] {
            Waiting::end();
            if (done) done();
        },
        [failed, path](const std::string& why) {
            Waiting::end();
            Log("The game was not saved to " + path + ": " + why);
            if (failed) failed(why);
        },
        [saving](double share) { Waiting::say(saving + std::to_string(halfUp(share * 100)) + "%"); });
}
/// Nothing in the game calls it.
bool StoryInfo::saveNow(const std::string& path, std::string& error) {
    releaseStrays();
    return databasewriter::writeNow(tables(), saveTarget(path), settings().MemberSecretCode, error);
}
