#pragma once
#include "stage/DisplayObject.h"
#include "stage/Image.h"

namespace stage {

/// The root of everything shown. One stage at a time; it opens the window, or draws off screen, or not at
/// all.
class Stage : public Container {
  public:
    enum class Output {
        Window,    ///< a real window
        Offscreen, ///< drawn without a display, when `draw` or `capture` asks for it: `capture` sees what a
                   ///< player would
        None       ///< nothing is ever drawn, everything else runs: for rules and fast tests
    };
    Stage(Output output, int width, int height, const std::string& title = "");
    ~Stage() override;
    static Stage* current(); ///< null while there is none

    int stageWidth() const;
    int stageHeight() const;
    /// In a window this is the window's size. On a full screen the stage stands in the middle, with black
    /// around it.
    void resize(int width, int height);
    void setFullScreen(bool on); ///< afterwards the stage has the size of the screen or of the window
    bool fullScreen() const;
    Color background = 0x2e2923;

    double frameRate = 24; ///< of frame events and movies; drawing and tweens follow the display
    void run();            ///< events, time and drawing until `quit`
    void quit();
    void closeWindow();   ///< as the player does: `Event::Quit` comes first
    void tick(double ms); ///< one turn by hand: input, time, and drawing into a window
    bool draw();          ///< false: the window shows all this already, and is left alone
    /// Does a tick wait for pictures that load in the background? So it is without a window, where a virtual
    /// clock would run ahead of them.
    bool waitsForPictures;

    ImagePtr capture(); ///< the stage as it is now
    ImagePtr capture(DisplayObject& object, int width, int height,
                     const Matrix& place); ///< any object, on nothing

    // Input as it comes from the system or from a test; coordinates are pixels of the stage.
    void pointerDown(Point p);
    void pointerMove(Point p);
    void pointerUp(Point p);
    /// Would a press there be the second of a double click? Such a one reaches only the window that heard the
    /// first: whatever has appeared under the pointer since, nobody has seen yet.
    bool isSecondPress(Point p) const;
    void cancelClick(); ///< what is under way is a drag: no click follows the release
    void rightClick(Point p);
    void wheel(Point p, int notches);
    /// Of two quick Enters the second, too, reaches only the window that heard the first. A held key repeats
    /// itself, and says so.
    void keyDown(int key, bool control = false, bool shift = false, bool held = false);
    void keyUp(int key);
    void back(); ///< the back key or Esc
    void typeText(const std::string& utf8);
    void composeText(const std::string& utf8); ///< what an input method shows before the player has chosen
    Point pointer() const;
    bool pointerIsDown() const;

    DisplayObject*
    objectAt(Point p) const; ///< the one that a press there would go to; null: the stage itself
    void setFocus(DisplayObject* object);
    DisplayObject* focus() const;

    Rect bounds() const override;

  private:
    friend class DisplayObject;
    void watchFrames(DisplayObject& object);
    void startFrame();
    void pointAt(Point p);
    struct State;
    std::unique_ptr<State> state;
};

} // namespace stage
