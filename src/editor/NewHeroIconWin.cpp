#include "editor/NewHeroIconWin.h"
#include "core/DataFolder.h"
#include "core/Json.h"
#include "data/GameFile.h"
#include "data/GameRows.h"
#include "editor/OfficerRules.h"
#include "editor/OfficerSteppers.h"
#include "kit/Cards.h"
#include "kit/Portrait.h"
#include "stage/Files.h"
#include <algorithm>
#include <nlohmann/json.hpp>

using namespace stage;

template <>
const bool entered<NewHeroIconWin> = enterWindow<NewHeroIconWin, std::string, CultureId, OnPortrait>({}, [] {
    return &openWindow<NewHeroIconWin>("男", culture::Han, [](auto&) {});
});

NewHeroIconWin::NewHeroIconWin(const std::string& wishedSex, CultureId wishedCulture, OnPortrait then)
    : Window("NewHeroIconWin"), sex(wishedSex), culture(wishedCulture), chosen(std::move(then)) {
    pages[0] = storyFaces();
    pages[1] = packageFaces(pages[0]);
    auto changed = [this] { refresh(); };
    showSex = bindSex(part<Stepper>("mSex"), sex, changed);
    showCulture = bindCulture(part<Stepper>("mCulture"), officerRules(), culture, changed);
    part("mTabs").on(Event::Change, [this](EventInfo&) { refresh(); });
}

void NewHeroIconWin::refresh() {
    showSex(), showCulture();
    const int page = part<Tabs>("mTabs").chosen();
    auto fits = [this](const Face& face) {
        return (face.sex.empty() || sex.empty() || face.sex == sex) &&
               (!face.culture || !culture || face.culture == culture);
    };
    std::vector<std::string> shown;
    for (const Face& face : pages[page])
        if (fits(face)) shown.push_back(face.description);
    setShown("txtEmpty", shown.empty());
    setText("txtEmpty", pages[page].empty() ? "还没有头像包。在功能设置的“默认头像”中可以下载。"
                                            : "没有这样的头像，请换一个性别或文化圈。");
    showCards(
        part<ListView>("mFaces"), int(shown.size()), 7,
        [shown](Box& card, int i) {
            card.align = Box::Place::Middle;
            card.padTop = card.padBottom = 8;
            auto& face = card.add<Portrait>();
            face.fixedWidth = face.fixedHeight = 190;
            face.show(shown[std::size_t(i)]);
        },
        [this, shown](int i) {
            auto then = chosen;
            close();
            then({.description = shown[std::size_t(i)]});
        });
}

static std::string describe(const Json& entry) { return encodeJSON({{"thumb", Json::array({entry})}}); }

/// The catalogue lies in the data folder, like the officers. What is a layer there is no face.
std::vector<NewHeroIconWin::Face> NewHeroIconWin::storyFaces() {
    std::vector<Face> faces;
    for (const std::string& path :
         {datafolder::path(datafolder::HERO_ICON_LIST), files::programFile(datafolder::HERO_ICON_LIST)}) {
        std::string error;
        auto file = faces.empty() ? Database::open(path, "", error) : nullptr;
        if (!file) continue;
        gamefile::load<HeroIconRow>(*file, [&](const HeroIconRow& row) {
            const Json entry = decodeJSON(row.ThumbPath);
            if (row.PhotoPath.empty() && entry.is_object())
                faces.push_back({jsonText(entry, "path"), describe(entry), row.Sex, row.CultureID});
        });
    }
    return faces;
}

static void findPictures(const std::string& folder, const std::string& below,
                         std::vector<std::string>& found) {
    for (const std::string& name : files::list(folder + below)) {
        if (files::isFolder(folder + below + name)) findPictures(folder, below + name + "/", found);
        else if (name.ends_with(".jpg") || name.ends_with(".png")) found.push_back(below + name);
    }
}

/// A package that draws the stories' people anew calls its files as they are called there: so their sex and
/// culture are known, and pictures of other ages are none of their own.
std::vector<NewHeroIconWin::Face> NewHeroIconWin::packageFaces(const std::vector<Face>& known) {
    std::vector<Face> faces;
    const std::string packages = datafolder::path(datafolder::PACKAGE_IMAGES);
    for (const std::string& package : files::list(packages)) {
        std::vector<std::string> pictures;
        findPictures(packages + package + "/", "", pictures);
        for (const std::string& path : pictures) {
            const auto dash = path.rfind('-'), dot = path.rfind('.');
            const bool otherAge = dash != path.npos && dash + 2 == dot &&
                                  std::ranges::count(pictures, path.substr(0, dash) + path.substr(dot));
            if (otherAge) continue;
            auto same = std::ranges::find(known, path, &Face::path);
            Face& face = faces.emplace_back(same == known.end() ? Face() : *same);
            face.description = describe({{"type", 1}, {"path", path}, {"id", package}});
        }
    }
    return faces;
}
