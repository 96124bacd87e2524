#include "Check.h"
#include "Maps.h"
#include "Tiles.h"
#include "InParallel.h"
#include "art/Scenery.h"
#include <chrono>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

using namespace land;

/// Pictures to look at: the whole map and every region in full size, or the parts that are asked for.
static void paintSheets(const Scene& scene, const std::string& folder,
                        const std::vector<std::string>& wanted) {
    std::filesystem::create_directories(folder);
    for (const std::string& part : wanted) { // left,top,width,height[,endings]
        std::vector<std::string> words = split(part, ',');
        double left = std::stod(words.at(0)), top = std::stod(words.at(1)), wide = std::stod(words.at(2)),
               high = std::stod(words.at(3));
        art::Canvas canvas(int(std::min(wide, 1600.0)), int(high * std::min(1.0, 1600 / wide)));
        paintMap(canvas, scene, {left, top, left + wide, top + high},
                 words.size() > 4 ? split(words[4], '.') : std::vector<std::string>());
        double scale = canvas.width() / wide;
        for (const Place& place : scene.ground.texts.places) // as the game shows them
            if (place.isCity())
                canvas.at((place.box.left - left) * scale, (place.box.top - 45 - top) * scale, scale,
                          [&] { art::city(canvas, art::Culture::Han, place.level, false); });
        canvas.savePng(folder + "/" + part + ".png");
    }
    if (!wanted.empty()) return;
    art::Canvas whole(2800, 1900);
    paintMap(whole, scene, {west, north, east, south});
    whole.savePng(folder + "/map.png");
    const Texts& texts = scene.ground.texts;
    std::vector<std::string> areas;
    for (const auto& [id, name] : texts.areas) areas.push_back(id);
    inParallel(areas.size(), [&](int i) {
        Box all = nowhere;
        for (const Place& place : texts.places)
            if (place.area == areas[i]) all = all.with(place.box);
        all = all.grown(150);
        all = {std::max<double>(west, all.left), std::max<double>(north, all.top),
               std::min<double>(east, all.right), std::min<double>(south, all.bottom)};
        art::Canvas canvas(int(all.right - all.left), int(all.bottom - all.top));
        paintMap(canvas, scene, {all.left, all.top, all.left + canvas.width(), all.top + canvas.height()});
        canvas.saveJpeg(folder + "/" + texts.areas.at(areas[i]) + ".jpg");
    });
}

/// The move cells of the whole sheet, a line a row. Written only when it has changed.
static void writeTerrain(const std::string& folder, const std::string& terrain) {
    std::string text;
    for (int row = 0; row < cellsDown; row++)
        text += terrain.substr(size_t(row) * cellsAcross, cellsAcross) + '\n';
    std::filesystem::create_directories(folder);
    if (readText(folder + "/terrain.txt") != text)
        std::ofstream(folder + "/terrain.txt", std::ios::binary) << text;
}

static std::string digest(const std::string& text) { return std::to_string(std::hash<std::string>()(text)); }

/// All that the pictures depend on, and how many there are: as long as it stays, there is nothing to do.
static std::string stateOf(const std::string& content, const std::string& target, const std::string& brush) {
    namespace fs = std::filesystem;
    std::string all = brush;
    for (const char* folder : {"land", "places", "stories"})
        for (auto& entry : fs::recursive_directory_iterator(content + "/" + folder))
            if (entry.is_regular_file())
                all += entry.path().string() +
                       std::to_string(entry.last_write_time().time_since_epoch().count());
    size_t pictures = 0;
    for (const char* folder : {"/story/Roziz_IzaVav/map", "/story/Roziz_IzaVav/images/map"})
        if (fs::exists(target + folder))
            pictures += size_t(std::distance(fs::recursive_directory_iterator(target + folder), {}));
    return digest(all) + " " + std::to_string(pictures);
}

/// land CONTENT TARGET [--sheets FOLDER [PART...]]
int main(int count, char** words) {
    if (count < 3)
        return std::cerr << "land CONTENT TARGET [--sheets FOLDER [LEFT,TOP,WIDTH,HEIGHT[,ENDINGS]...]]\n", 2;
    try {
        std::string target = words[2], brush = digest(readText("/proc/self/exe"));
        std::string made = target + "/land/made", state = stateOf(words[1], target, brush);
        if (count == 3 && readText(made) == state) return 0;
        Texts texts(words[1]);
        Ground ground(texts);
        Scene scene(ground);
        if (count > 4 && !std::strcmp(words[3], "--sheets")) {
            paintSheets(scene, words[4], {words + 5, words + count});
            return 0;
        }
        std::string terrain = ground.terrain();
        std::vector<std::string> problems = check(texts, terrain);
        for (const std::string& problem : problems) std::cerr << words[1] << '/' << problem << '\n';
        if (!problems.empty()) return 1;
        writeTerrain(target + "/land", terrain);
        if (int changed = paintTiles(scene, target + "/story/Roziz_IzaVav/map", brush))
            std::cout << changed << " tiles drawn\n";
        if (int changed = paintMaps(scene, words[1], target, brush))
            std::cout << "small maps of " << changed << " stories drawn\n";
        std::ofstream(made, std::ios::binary) << stateOf(words[1], target, brush);
    } catch (const std::exception& error) {
        return std::cerr << error.what() << "\n", 1;
    }
}
