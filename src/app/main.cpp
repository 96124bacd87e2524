#include "frontend/Game.h"
#include "stage/Stage.h"

int main() {
    stage::Stage stage(stage::Stage::Output::Window, 1280, 720, "山河");
    Game game(stage);
    game.start();
    stage.run();
}
