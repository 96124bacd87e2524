#include "core/DataFolder.h"
#include "core/Random.h"
#include "frontend/Game.h"
#include "stage/Services.h"
#include "stage/Stage.h"
#include <cstdio>
#include <malloc.h>
#include <random>

int main() {
    // Two programs would overwrite each other's options and automatic saves.
    if (!stage::platform::claim(stage::files::userFolder() + datafolder::NAME + ".lock"))
        return std::fputs("游戏已经打开了。\n", stderr), 1;
    // Else the allocator keeps ever larger pieces for itself, and each round that is drawn adds some.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    setRandomSeed(std::random_device{}()); // else all games would have the same luck
    stage::Stage stage(stage::Stage::Output::Window, 1280, 720, "山河");
    Game game(stage);
    game.start();
    stage.run();
}
