#include "data/SaveFormat.h"
#include "core/DataFolder.h"
#include "data/SaveHeader.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "sql/Database.h"
#include "stage/Files.h"

/// Games from before formats had a number.
static void numberFormats(StoryInfo& game, Database& file) {
    for (Action& order : game.tRoundAction)
        if (const std::string kind = order.Style.text();
            (kind == "R50" || kind == "R51") && order.Target.find(',') == std::string::npos)
            order.Target += ",1",
                game.changed(order); // nobody noted whether help had come: it counts as given

    // Two formations changed places a little after a place's tax was last declared as a whole number.
    bool swapped = true;
    for (auto& column : file.query("pragma table_info(city)"))
        if (column["name"].text() == "Tax") swapped = column["type"].text() != "INTEGER";
    if (swapped) return;
    const FormationId siege("F7"), hook("F11");
    for (Army& army : game.tArmy)
        if (army.FormationID == siege) army.FormationID = hook;
        else if (army.FormationID == hook) army.FormationID = siege;
}

/// Orders of which nobody noted who gave them: men on their way know it, all others were the player's.
static void nameGivers(StoryInfo& game, Database&) {
    for (Action& order : game.tRoundAction)
        if (!order.InfluenceID) {
            order.InfluenceID = order.Style == styleOf<Transfer>() ? contentOf<Transfer>(order).power
                                                                   : InfluenceId(game.config().InfluenceID);
            game.changed(order);
        }
}

/// Whose beginning nobody noted is told apart by story and power, so that all its saves get one name.
static void nameGame(StoryInfo& game, Database&) {
    ConfigRow& header = game.config();
    if (header.Game.empty()) header.Game = header.ID + " " + header.InfluenceID;
}

/// Settlers carry what they will build with; an older program would make them pay again. Nothing is to be
/// done for those of older games: they carry nothing, and pay when they are there.
static void leaveSettlers(StoryInfo&, Database&) {}

/// Each leads to a format from the one before. What a later version of a step's rules would do differently
/// doesn't concern it: it names what files hold.
static constexpr struct {
    int format;
    void (*mend)(StoryInfo& game, Database& file);
} steps[] = {{1, numberFormats}, {2, nameGivers}, {2, nameGame}, {3, leaveSettlers}};
static_assert(std::end(steps)[-1].format == SAVE_FORMAT, "a new format says how older games reach it");

void saveformat::bringUpToDate(StoryInfo& game, Database& file) {
    for (auto& step : steps)
        if (game.config().Format < step.format) step.mend(game, file);
    game.config().Format = SAVE_FORMAT;
}

std::string saveformat::refusal(const ConfigRow& header) {
    if (header.Format > SAVE_FORMAT) return "此存档由较新版本保存，请先更新游戏。";
    // The first map of this story ended at the passes. Its ways have been drawn anew since.
    const bool isSmall = header.ID == "E00008" && header.MapColumns == 16 && header.MapRows == 15;
    if (!header.Format && isSmall) return "此存档早于地图扩大，不能继续。";
    return "";
}

void saveformat::spare(const std::string& path) {
    namespace files = stage::files;
    if (!files::exists(path) || refusal(SaveHeader::read(path).config).empty()) return;
    const std::string folder = datafolder::path(datafolder::SAVES);
    const std::string name =
        path.starts_with(folder) ? path.substr(folder.size(), path.rfind('.') - folder.size()) : "自动存档";
    auto place = [&](int number) { return folder + name + " 其他版本" + std::to_string(number) + ".sqlite"; };
    int number = 1;
    while (files::exists(place(number))) ++number;
    files::makeFolder(folder);
    files::move(path, place(number));
}
