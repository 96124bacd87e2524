#pragma once
#include "stage/Image.h"
#include <string>

namespace stage {
class DisplayObject;
class Stage;
} // namespace stage

/// Makes the stage the program's own: the registry's layers stand on it, from the map at the bottom to the
/// alerts on top, and its size and scale follow it from now on.
void openScreen(stage::Stage& stage);
void closeScreen(); ///< the registry knows no stage any more

/// Screen modes: each sets the stage's size, and with it `myStageWidth`, `myStageHeight` and `myScale`.
void setFullScreen();
void setBigWindow();                ///< 80 % of the screen, 16:9
void setSmallWindow();              ///< half of the screen, 4:3
void setMobileWindow(double ratio); ///< on phones: a picture of this width to height
void setScreenMode(double mode);    ///< as it is kept: 0, 1, 2, on phones a ratio

void useFont(const std::string& font); ///< the player's choice, also in what is open already

/// Shrinks an object that is larger than the screen to `share` of it, both sides, its form kept. What fits
/// stays as it is.
void fixWindow(stage::DisplayObject* object, double share = 1);

/// An object drawn into a picture of its own, whole (`fit`) or cut so that it fills it.
stage::ImagePtr getZoomDraw(stage::DisplayObject& object, int width, int height, bool fit = true);
/// A text as QR code, dark on white; null when it doesn't fit.
stage::ImagePtr makeQRCode(const std::string& text, int size);
