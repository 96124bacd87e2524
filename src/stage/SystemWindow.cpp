#include "stage/SystemWindow.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace stage {

// One context for the whole program, so that textures outlive a window.
static SDL_GLContext context = nullptr;
static SDL_Window* drawing = nullptr; // the window it belongs to at present

[[noreturn]] static void fail(const char* what) {
    std::fprintf(stderr, "%s: %s\n", what, SDL_GetError());
    std::exit(1);
}

static void drawInto(SDL_Window* window) {
    if (drawing == window) return;
    if (!context) context = SDL_GL_CreateContext(window);
    if (!context || SDL_GL_MakeCurrent(window, context)) fail("OpenGL can't be started");
    drawing = window;
}

static SDL_Window* open(int width, int height, const std::string& title, unsigned flags) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) fail("no display can be opened");
    // The library's last resort is a screen that nobody sees.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
        SDL_SetError("there is none");
        fail("no display can be opened");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          width, height, SDL_WINDOW_OPENGL | flags);
    if (!window) fail("no window can be opened");
    [[maybe_unused]] static const int kept =
        SDL_GL_LoadLibrary(nullptr); // else it goes with the first window
    return window;
}

void SystemWindow::needGraphics() {
    if (drawing) return;
    if (!SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    static SDL_Window* hidden = open(64, 64, "", SDL_WINDOW_HIDDEN); // lives as long as the program
    drawInto(hidden);
}

SystemWindow::SystemWindow(int width, int height, const std::string& title) {
    window = open(width, height, title, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    drawInto(window);
    SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();
}

SystemWindow::~SystemWindow() {
    if (drawing == window) {
        SDL_GL_MakeCurrent(nullptr, nullptr);
        drawing = nullptr;
    }
    SDL_DestroyWindow(window);
}

Point SystemWindow::size() const {
    int width, height;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {double(width), double(height)};
}

/// Pixels to one of the units in which the system counts; above 1 on fine displays.
static double density(SDL_Window* window) {
    int units, pixels;
    SDL_GetWindowSize(window, &units, nullptr);
    SDL_GL_GetDrawableSize(window, &pixels, nullptr);
    return units > 0 ? double(pixels) / units : 1;
}

void SystemWindow::setSize(int width, int height) {
    ownStage = size() != Point{double(width), double(height)} && fullScreen();
    if (size() == Point{double(width), double(height)} || fullScreen()) return;
    double k = density(window);
    SDL_SetWindowSize(window, int(std::lround(width / k)), int(std::lround(height / k)));
    SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

void SystemWindow::setFullScreen(bool on) {
    // Where no window manager runs, nobody enlarges it: then it covers the screen as a plain window.
    if (SDL_Rect screen;
        on && !SDL_GetDisplayBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &screen)) {
        SDL_SetWindowSize(window, screen.w, screen.h);
        SDL_SetWindowPosition(window, screen.x, screen.y);
    }
    SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
bool SystemWindow::fullScreen() const { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN; }

bool SystemWindow::shown() const {
    return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void SystemWindow::begin(Stage& stage) {
    drawInto(window);
    Point free = size() - Point{double(stage.stageWidth()), double(stage.stageHeight())};
    place = {std::floor(free.x / 2), std::floor(free.y / 2)};
}

void SystemWindow::show() {
    SDL_GL_SwapWindow(window);
    wiped = false;
}

void SystemWindow::showHand(bool wanted) {
    if (wanted == hand) return;
    static SDL_Cursor* cursors[] = {SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW),
                                    SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND)};
    SDL_SetCursor(cursors[hand = wanted]);
}

void SystemWindow::showKeyboard(const TextField* field) {
    if (!field) {
        if (SDL_IsTextInputActive()) SDL_StopTextInput();
        return;
    }
    const Rect box = field->matrixToStage().apply(field->bounds());
    if (SDL_IsTextInputActive() && box == written) return;
    written = box;
    double k = density(window);
    SDL_Rect where{int((box.x + place.x) / k), int((box.y + place.y) / k), int(box.width / k),
                   int(box.height / k)};
    SDL_SetTextInputRect(&where);
    SDL_StartTextInput();
}

Point SystemWindow::toStage(double x, double y) const { return Point{x, y} * density(window) - place; }

void SystemWindow::pump(Stage& stage) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(stage, event);
}

void SystemWindow::handle(Stage& stage, const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: stage.closeWindow(); break;
    case SDL_WINDOWEVENT:
        wiped = true;
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED && !ownStage)
            stage.resize(int(size().x), int(size().y));
        break;
    case SDL_MOUSEMOTION: stage.pointerMove(toStage(event.motion.x, event.motion.y)); break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
            stage.pointerDown(toStage(event.button.x, event.button.y));
        if (event.button.button == SDL_BUTTON_RIGHT)
            stage.rightClick(toStage(event.button.x, event.button.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) stage.pointerUp(toStage(event.button.x, event.button.y));
        break;
    case SDL_MOUSEWHEEL: { // fine wheels and pads send parts of a notch
        wheelRest += event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1);
        int notches = int(wheelRest);
        wheelRest -= notches;
        if (notches) stage.wheel(toStage(event.wheel.mouseX, event.wheel.mouseY), notches);
        break;
    }
    case SDL_KEYDOWN:
        stage.keyDown(event.key.keysym.sym, event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI),
                      event.key.keysym.mod & KMOD_SHIFT, event.key.repeat);
        break;
    case SDL_KEYUP: stage.keyUp(event.key.keysym.sym); break;
    case SDL_TEXTINPUT: stage.typeText(event.text.text); break;
    case SDL_TEXTEDITING: stage.composeText(event.edit.text); break;
    }
}

} // namespace stage
