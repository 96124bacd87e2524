#include "editor/PictureFileWin.h"
#include "core/Member.h"
#include "core/PictureFolder.h"
#include "kit/Alerts.h"
#include "kit/Cards.h"
#include "stage/Files.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cstdlib>

using namespace stage;

using OnFile = std::function<void(const std::string&)>;
template <>
const bool entered<PictureFileWin> = enterWindow<PictureFileWin, OnFile>({}, [] {
    return &openWindow<PictureFileWin>([](auto&) {});
});

static constexpr std::uint64_t largest = 2 * 1024 * 1024;

static std::string homeFolder() {
    const char* home = std::getenv("HOME");
    return home && *home ? home : "/";
}

PictureFileWin::PictureFileWin(OnFile then)
    : Window("PictureFileWin"), home(homeFolder()), chosen(std::move(then)) {
    onClick("mUp", [this] { enter(folder.substr(0, std::max<std::size_t>(1, folder.rfind('/')))); });
    const std::string last = settings().store.get("picturefolder").value_or("");
    for (const std::string& start : {last, pictureFolder(), home, std::string("/")})
        if (folder.empty() && start.starts_with('/') && files::isFolder(start)) enter(start);
}

static bool isPicture(const std::string& name) {
    std::string ending = name.substr(std::min(name.rfind('.'), name.size()));
    std::ranges::transform(ending, ending.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return ending == ".jpg" || ending == ".jpeg" || ending == ".png";
}

/// A large picture is read on another thread, and only a small copy of it stays.
static void showSmall(Box& card, const std::string& file) {
    constexpr double side = 150;
    Box& place = card.add<Box>();
    place.fixedWidth = place.fixedHeight = side;
    auto& picture = place.add<Placed<Picture>>();
    picture.byHand = true;
    Image::loadLater(file, [picture = Ref<Picture>(picture)](ImagePtr image) {
        if (!picture || !image) return;
        const double scale = side / std::max(image->width(), image->height());
        const Point size{std::max(1.0, image->width() * scale), std::max(1.0, image->height() * scale)};
        picture->setImage(image->scaled(int(size.x), int(size.y)));
        picture->moveTo((side - size.x) / 2, (side - size.y) / 2);
    });
}

void PictureFileWin::enter(const std::string& path) {
    folder = path;
    while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
    if (Member* player = GlobalConstant::myMember) player->store.set("picturefolder", folder);
    const std::string below = folder == "/" ? folder : folder + "/";
    std::vector<std::string> names; // folders first
    for (bool folders : {true, false})
        for (const std::string& name : files::list(folder))
            if (files::isFolder(below + name) == folders && (folders || isPicture(name)))
                names.push_back(name);
    setText("txtFolder", folder == home                   ? "主目录"
                         : folder.starts_with(home + "/") ? folder.substr(home.size() + 1)
                                                          : folder);
    setOn("mUp", folder != "/", "上面没有文件夹了。");
    setShown("txtEmpty", names.empty());
    part<ListView>("mFiles").scrollTo(0);
    showCards(
        part<ListView>("mFiles"), int(names.size()), 6,
        [names, below](Box& card, int i) {
            const std::string &name = names[std::size_t(i)], file = below + name;
            card.align = Box::Place::Middle;
            card.padTop = card.padBottom = card.padLeft = card.padRight = 8;
            if (files::isFolder(file)) {
                Box& place = card.add<Box>();
                place.fixedHeight = 150;
                place.valign = place.align = Box::Place::Middle;
                place.add<Plate>("夹", "token");
            } else showSmall(card, file);
            auto& text = card.add<Placed<TextField>>(name, Theme::current().text("note"));
            text.multiline = false, text.shrinkToFit = true;
        },
        [this, names, below](int i) {
            const std::string file = below + names[std::size_t(i)];
            if (files::isFolder(file)) return enter(file);
            if (files::size(file) > largest) return showAlert("图片大小过大，请选择少于2MB的图片！");
            auto then = chosen;
            close();
            then(file);
        });
}
