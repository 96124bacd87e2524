#include "editor/NewHeroIconStyleWin.h"
#include "editor/NewHeroIconWin.h"
#include "editor/PictureFileWin.h"
#include "stage/Files.h"

template <>
const bool entered<NewHeroIconStyleWin> =
    enterWindow<NewHeroIconStyleWin, std::string, CultureId, OnPortrait>({}, [] {
        return &openWindow<NewHeroIconStyleWin>("男", CultureId(), [](auto&) {});
    });

NewHeroIconStyleWin::NewHeroIconStyleWin(const std::string& sex, CultureId culture, OnPortrait chosen)
    : Window("NewHeroIconStyleWin") {
    closeOnBackdrop();
    onClick("mGallery", [=, this] {
        openWindow<NewHeroIconWin>(sex, culture, chosen);
        close();
    });
    onClick("mFile", [=, this] {
        openWindow<PictureFileWin>(whileOpen([=, this](const std::string& file) {
            const auto bytes = stage::files::read(file);
            close();
            chosen({.picture = bytes ? decodePicture(*bytes) : nullptr});
        }));
    });
}
