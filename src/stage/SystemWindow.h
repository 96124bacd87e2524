#pragma once
#include "stage/Geometry.h"
#include <memory>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace stage {

class Stage;
class TextField;

/// The system's window: its size, its events, its place to draw on. Also the invisible one behind pictures
/// that are drawn into memory.
class SystemWindow {
  public:
    SystemWindow(int width, int height, const std::string& title);
    ~SystemWindow();
    /// Makes sure that something can be drawn, with or without a window.
    static void needGraphics();

    Point size() const;                  ///< in pixels
    void setSize(int width, int height); ///< of the stage: a window follows it, a full screen leaves a margin
    void setFullScreen(bool on);
    bool fullScreen() const;
    bool shown() const;
    void pump(Stage& stage);               ///< hands all waiting events to the stage
    void begin(Stage& stage);              ///< the next picture: where the stage stands in the window
    Point corner() const { return place; } ///< of the stage, from the window's lower left
    bool isWiped() const { return wiped; } ///< the system may have lost what it showed
    void show();
    void showHand(bool hand);
    void showKeyboard(const TextField* field); ///< typing goes into it; null: nobody writes

  private:
    void handle(Stage& stage, const SDL_Event& event);
    Point toStage(double x, double y) const;
    SDL_Window* window = nullptr;
    Point place;
    Rect written; // the field that hears what is typed
    double wheelRest = 0;
    bool hand = false, wiped = true;
    bool ownStage = false; // on a full screen the stage has a size of its own
};

} // namespace stage
