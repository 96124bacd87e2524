#include "kit/Music.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "data/StoryInfo.h"
#include "stage/Services.h"
#include "stage/Widgets.h"

using namespace stage;

static sound::SoundId music = 0, voice = 0;

static void end(sound::SoundId& id, double fade) {
    if (id) sound::stop(std::exchange(id, 0), fade);
}

void setGameMusicByURL(const std::string& path) {
    closeGameMusic();
    if (settings().MusicBackground > 0 && !path.empty()) music = sound::play(path, 1, true);
}

void setGameMusic(Music piece) {
    static const char* seasons[] = {"Spring", "Summer", "Fall", "Winter"};
    std::string name = piece == Music::Title ? "Openning" : "Action";
    if (piece == Music::Season)
        name = GlobalConstant::dataStoryInfo ? seasons[GlobalConstant::dataStoryInfo->season() - 1] : "";
    setGameMusicByURL(name.empty() ? "" : "asset/music/Music" + name + ".ogg");
}

void closeGameMusic() { end(music, 0.4); }
void pauseGameMusic(bool paused) { sound::pauseAll(paused); }

void setGameVoiceByURL(const std::string& path, bool repeat) {
    closeGameVoice();
    if (settings().MusicEffect > 0 && !path.empty()) voice = sound::play(path, 1, repeat);
}

void closeGameVoice() { end(voice, 0); }

void clickMusicEffect() {
    if (settings().MusicEffect > 0) sound::play("asset/music/ButtonVoice.ogg");
}

void startSounds() { Button::clickSound = clickMusicEffect; }
