#pragma once
#include "stage/DisplayObject.h"
#include <memory>
#include <string>

class Member;
namespace stage {
class Stage;
}

/// The program on its stage: the screen and its layers, the player's options, the data folder, and what the
/// back key means. Made once, after the stage; whatever the program shows lives between its making and its
/// end.
class Game {
  public:
    explicit Game(stage::Stage& stage);
    ~Game();
    void start(); ///< prepares the data folder and opens the first screen

    /// The back key, Esc and the right click before a game: closes what is on top, or asks whether to leave.
    void doBackAction();
    void exitApplication();

  private:
    void initFiles();
    void checkDataFiles();
    void initGame();
    void fail(const std::string& why); // nothing works without that step: says so and ends
    bool isUpgrade() const;

    stage::Stage& stage;
    std::unique_ptr<Member> member;
    stage::Ref<stage::DisplayObject> leaving; ///< the question whether to leave rounds unsaved
    stage::TimerId closing = 0;               ///< the window closes when work under way has ended
};
