#include "kit/Beginning.h"
#include "core/GlobalConstant.h"
#include "core/WindowTable.h"
#include "kit/Music.h"
#include "model/world/Game.h"

using G = GlobalConstant;

void resetGame() {
    closeGameMusic();
    G::InfluenceID.clear(); // who is asked while the screens go sees no game of the player's any more
    for (stage::Container* layer : {G::objContainer, G::winContainer})
        for (int i = 0; layer && layer->childCount() > 0 && i < 1000; ++i)
            layer->clear(); // what closes may open the next of its queue
    for (stage::Container* layer : {G::objContainer, G::winContainer, G::openningContainer})
        if (layer) layer->alpha = 1;
    G::myGameCode.clear();
    closeGame();
    G::myActionStatus = G::myArmyMoveStatus = G::myActionEvent = false; // whatever was under way has ended
    G::isExtraStory = G::isTrainingMode = G::isNewGame = G::isGameOver = false;
}

void gotoBeginning() {
    resetGame();
    windows::open("FrontCover"); // he has seen the card and the hint
}
