/*
 * Answers the program's questions about the desktop through SDL and POSIX calls. Screen, browser
 * and clipboard each have a stand-by or a replacement kept in the variables below, so most of this
 * also works before SDL's video is started.
 */
#include "stage/Services.h"
#include <SDL.h>
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/utsname.h>

namespace stage::platform {

static Point chosenScreen;
static std::string copied; // what a system without a clipboard keeps
static std::function<bool(const std::string&)> pageOpener;

std::string description() {
    // Names no kernel: programs take that word for a phone.
    utsname system{};
    // The struct starts zeroed, so if the call fails the answer is just "Desktop " with nothing
    // after it.
    uname(&system);
    return std::string("Desktop ") + system.machine;
}

Point screenResolution() {
    SDL_DisplayMode mode;
    // A screen set by setScreen() goes before the real one; a width of 0 or less brings the real
    // one back.
    if (chosenScreen.x > 0) return chosenScreen;
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDesktopDisplayMode(0, &mode) == 0 && mode.w > 0)
        return {double(mode.w), double(mode.h)};
    return {1920, 1080};
}

Point visibleArea() {
    SDL_Rect area;
    if (chosenScreen.x <= 0 && SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayUsableBounds(0, &area) == 0 &&
        area.w > 0)
        return {double(area.w), double(area.h)};
    return screenResolution();
}

void setScreen(Point resolution) { chosenScreen = resolution; }

void setPageOpener(std::function<bool(const std::string&)> opener) { pageOpener = std::move(opener); }

bool openPage(const std::string& address) {
    if (!http::isPrivate(address)) return false;
    return pageOpener ? pageOpener(address) : SDL_OpenURL(address.c_str()) == 0;
}

void setClipboard(const std::string& text) {
    // Kept in any case, as clipboard() falls back on it when SDL has no video or no text to offer.
    copied = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || !SDL_HasClipboardText()) return copied;
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    // SDL hands over a copy that the caller must free.
    SDL_free(text);
    return result;
}

void keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

bool claim(const std::string& path) {
    // Without a slash rfind() gives npos, and npos + 1 wraps to 0: the folder is then "".
    files::makeFolder(path.substr(0, path.rfind('/') + 1));
    const int file = ::open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600); // open until the program ends
    // Only a lock held elsewhere gives false. The lock belongs to this opening of the file, so a
    // second claim of the same path fails even within one program.
    return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 ||
           errno != EWOULDBLOCK; // some disks know no locks
}

} // namespace stage::platform
