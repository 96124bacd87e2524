#include "server/Service.h"
#include "InParallel.h"
#include "online/Addresses.h"
#include "sql/Database.h"
#include "stage/Files.h"
#include "stage/Image.h"
#include <algorithm>
#include <zip.h>

using namespace service;
using namespace stage;

// What the service delivers: a package of portraits, and a story with a land of its own. Both are drawn from
// the game's own pictures when somebody first asks for the list in which they stand.

namespace {

constexpr const char* CONTENT = "home/game/content/"; // the archives and pictures, by name

std::string addressOf(const Service& service, const std::string& name) {
    return service.address() + CONTENT + name;
}
std::string fileOf(const Service& service, const std::string& name) {
    return service.file("content/" + name);
}

Answer giveContent(Service& service, const Call& call) {
    auto file = files::safeBelow(service.file("content"), call.path.substr(std::string(CONTENT).size() + 1));
    return sendFile(file.value_or(""));
}

using Colour = std::uint32_t (*)(int red, int green, int blue);

/// Half as wide and high, in other colours.
files::Bytes redrawn(const std::string& picture, int halvings, Colour colour) {
    ImagePtr image = Image::load(picture);
    for (; image && halvings > 0; --halvings) image = image->halved();
    if (!image) return {};
    Image drawn(image->width(), image->height());
    std::ranges::transform(image->pixels(), drawn.pixels().begin(), [colour](std::uint32_t p) {
        return colour(int(p >> 16 & 255), int(p >> 8 & 255), int(p & 255));
    });
    return drawn.toJpeg(82);
}

/// On several threads, as there are more than a thousand faces.
std::vector<files::Bytes> redrawn(const std::vector<std::string>& pictures, int halvings, Colour colour) {
    std::vector<files::Bytes> all(pictures.size());
    inParallel(pictures.size(), [&](std::size_t i) { all[i] = redrawn(pictures[i], halvings, colour); });
    return all;
}

bool pack(const std::string& path, const std::vector<std::string>& names,
          const std::vector<files::Bytes>& contents) {
    files::makeFolder(path.substr(0, path.rfind('/')));
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive) return false;
    for (std::size_t i = 0; i < names.size(); ++i) {
        auto* source = zip_source_buffer(archive, contents[i].data(), contents[i].size(), 0);
        const zip_int64_t entry = zip_file_add(archive, names[i].c_str(), source, ZIP_FL_ENC_UTF_8);
        if (entry >= 0 && names[i].ends_with(".jpg"))
            zip_set_file_compression(archive, zip_uint64_t(entry), ZIP_CM_STORE, 0); // it is small already
    }
    return zip_close(archive) == 0;
}

std::string sizeOf(const std::string& file) { return std::to_string((files::size(file) >> 20) + 1) + "MB"; }

// Portraits

/// Grey ink: as if somebody had drawn them with one brush.
std::uint32_t greyInk(int red, int green, int blue) {
    const int light = (red * 30 + green * 59 + blue * 11) / 100;
    const std::uint32_t grey = std::uint32_t(std::clamp((light - 128) * 5 / 4 + 140, 20, 245));
    return 0xff000000 | grey << 16 | grey << 8 | grey;
}

Answer listPackages(Service& service, const Call&) {
    const std::string archive = fileOf(service, "ink.zip"), faces = "story/Roziz_IzaVav/images/role/";
    if (!files::exists(archive)) {
        std::vector<std::string> names;
        for (auto& name : files::list(files::programFile(faces)))
            if (name.ends_with(".jpg") && name.find('-') == name.npos)
                names.push_back(faces + name); // not each age
        const auto drawn = redrawn(names, 1, greyInk);
        if (names.empty() || !pack(archive, names, drawn)) return refuse("服务器上还没有头像包。");
        if (auto face = Image::decode(drawn[0])) { // its upper part, in the shape of a thumbnail
            Image cut(face->width(), face->width() * 2 / 3);
            std::copy_n(face->pixels().begin(), cut.pixels().size(), cut.pixels().begin());
            const auto thumbnail = cut.toJpeg();
            files::write(fileOf(service, "ink.jpg"), thumbnail.data(), thumbnail.size());
        }
        files::writeText(fileOf(service, "ink.json"), Json{{"faces", names.size()}}.dump());
    }
    return Json{{"result", true},
                {"packages",
                 {{{"id", "grey-ink"},
                   {"name", "淡墨人物"},
                   {"author", "本机服务器"},
                   {"date", "2026-1-1"},
                   {"description", "各剧本的人物都换成淡墨画像。"},
                   {"zip_size", sizeOf(archive)},
                   {"zip_url", addressOf(service, "ink.zip")},
                   {"thumbnail_url", addressOf(service, "ink.jpg")},
                   {"json_url", addressOf(service, "ink.json")}}}}};
}

// Stories

constexpr const char* MOON = "S10001"; // of the story, and of its package

/// Bright colours shine in the light of the moon, all others sink into blue.
std::uint32_t moonlight(int red, int green, int blue) {
    const int light = std::min(255, 60 + std::max({red, green, blue}) * 3 / 4);
    return 0xff000000 | std::uint32_t(light * 74 / 100) << 16 | std::uint32_t(light * 86 / 100) << 8 |
           std::uint32_t(light);
}

/// The battle of Guandu once more, with its own cover and its own tiles.
bool makeStory(Service& service) {
    const std::string game = service.file("story.sqlite");
    std::string error;
    auto file = files::copy(files::programFile("data/sqlite/new/S00001.sqlite"), game)
                    ? Database::open(game, "", error, Database::Write)
                    : nullptr;
    if (!file) return false;
    std::vector<std::string> pictures, names{"story/moon/cover.jpg"};
    for (auto& tile : file->query("SELECT DISTINCT MapPath FROM map")) {
        pictures.push_back(tile["MapPath"].text());
        names.push_back("story/moon/map/" + pictures.back().substr(pictures.back().rfind('/') + 1));
        file->executeSql("UPDATE map SET MapPath = @new WHERE MapPath = @old",
                         {{"@new", names.back()}, {"@old", pictures.back()}});
    }
    file->executeSql("UPDATE config SET ID = @ID, StoryName = '月夜官渡', StoryIntroduction = "
                     "'建安五年秋，月色如霜。袁绍与曹操隔河相持，都在等对方的粮草用尽。'",
                     {{"@ID", MOON}});
    if (!file->lastError.empty()) return false;
    file = nullptr;
    auto drawn = redrawn(pictures, 1, moonlight);
    const auto cover = redrawn("story/Roziz_IzaVav/images/battle.jpg", 0, moonlight);
    drawn.insert(drawn.begin(), cover);
    names.push_back(std::string("sqlite/new/") + MOON + ".sqlite");
    drawn.push_back(files::read(game).value_or(files::Bytes()));
    return pack(fileOf(service, "moon.zip"), names, drawn) &&
           pack(fileOf(service, "covers.zip"), {names[0]}, {cover});
}

Answer listStories(Service& service, const Call&) {
    if (!files::exists(fileOf(service, "covers.zip")) && !makeStory(service))
        return refuse("服务器上还没有剧本。");
    std::string error;
    auto known = Database::open(files::programFile("edit/story.sqlite"), "", error);
    if (!known) return refuse("服务器上还没有剧本。");
    Json stories = Json::array();
    for (auto& row : known->query("SELECT * FROM game_story ORDER BY Number"))
        stories.push_back({{"id", row["ID"].text()},
                           {"story_name", row["StoryName"].text()},
                           {"database_path", row["DatabasePath"].text()},
                           {"background_path", row["BackgroundPath"].text()},
                           {"frozen", row["isFrozen"].integer()},
                           {"story_music", row["StoryMusic"].text()},
                           {"extra", row["isExtra"].integer()},
                           {"number", row["Number"].integer()},
                           {"game_code", row["GameCode"].text()},
                           {"type", row["Type"].integer()}});
    stories.push_back({{"id", MOON},
                       {"story_name", "月夜官渡"},
                       {"database_path", std::string("sqlite/new/") + MOON + ".sqlite"},
                       {"background_path", "story/moon/cover.jpg"},
                       {"number", 1},
                       {"game_code", MOON},
                       {"type", 2}});
    return Json{
        {"result", true}, {"story", stories}, {"opennning_package", addressOf(service, "covers.zip")}};
}

Answer givePackageOfStory(Service& service, const Call& call) {
    if (call["game_id"] != MOON || !files::exists(fileOf(service, "moon.zip")))
        return refuse("服务器上没有这个剧本。");
    return Json{{"result", true}, {"game_package", addressOf(service, "moon.zip")}};
}

const bool contentEntered = enter({{"POST", URL_DOWNLOADPACKAGE, listPackages},
                                   {"POST", URL_NEWEST_STORY, listStories},
                                   {"POST", URL_STORY_PACKAGE, givePackageOfStory},
                                   {"GET", CONTENT, giveContent}});

} // namespace
