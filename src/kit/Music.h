#pragma once
#include <string>

/// One piece of music and one voice at a time. Nothing sounds while its setting is off.
enum class Music {
    Title,  ///< the title screen and what belongs to it
    Action, ///< while the ten days run
    Season, ///< the map; the season is asked once, when the piece begins
};
void setGameMusic(Music piece);                  ///< ends the piece before
void setGameMusicByURL(const std::string& path); ///< a story's own, from the program folder
void closeGameMusic();
void pauseGameMusic(bool paused); ///< while the program lies in the background
void setGameVoiceByURL(const std::string& path, bool repeat = false);
void closeGameVoice();
void clickMusicEffect(); ///< heard at every click of a button, once `startSounds` ran
void startSounds();
