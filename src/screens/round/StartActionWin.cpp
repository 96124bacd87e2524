#include "kit/Music.h"
#include "kit/Window.h"
#include "screens/round/RoundPlay.h"
#include "screens/round/RunningInformationWin.h"
#include "stage/Movie.h"

using namespace stage;

/// "号令已出": a short clip between the player's command and the ten days. When it has gone, however it went,
/// the round begins.
class StartActionWin : public Window {
  public:
    StartActionWin();
    bool mustBeAnswered() const override { return true; }
};

template <> const bool entered<StartActionWin> = enterWindow<StartActionWin>();

StartActionWin::StartActionWin() : Window("StartActionWin") {
    GlobalConstant::myActionStatus = true;
    if (!findWindow<RunningInformationWin>()) openWindow<RunningInformationWin>();
    bringToFront();
    setGameMusic(Music::Action);
    onClosed(playRound);
    auto clip = loadMovie("asset/start.movie");
    if (!clip) { // the round doesn't hang on a picture
        after(1, [this] { close(); });
        return;
    }
    auto& place = add<Placed<Container>>();
    place.byHand = true;
    place.moveTo(0, (canvasHeight() - 1152) / 2); // it is drawn for a broad screen
    auto& movie = static_cast<Movie&>(place.adopt(std::move(clip)));
    movie.onFrameReached(movie.frameCount(), [this] { close(); });
    movie.gotoAndPlay(2);
}
