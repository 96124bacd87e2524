#include "stage/Stage.h"

int main() {
    stage::Stage stage(stage::Stage::Output::Window, 1280, 720, "山河");
    stage.run();
}
