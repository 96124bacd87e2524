/*
 * Plays sounds through SDL_mixer and hands out numbers by which they can be stopped or asked
 * about. The first loop is streamed as music; short sounds, and loops started while the stream is
 * taken, are loaded whole and played on a channel. All functions share one `Mixer`, made at first
 * use, with the running tracks and the loaded sounds. Without a real device a pretended one takes
 * its place, and the clock decides when a sound has ended.
 */
#include "stage/Clock.h"
#include "stage/Services.h"
#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>

namespace stage::sound {

namespace {

struct Track {
    Mix_Music* stream = nullptr; // what loops is read bit by bit; one at a time
    int channel = -1;
    double ends = 0;
    bool loop = false;
};

struct Mixer {
    bool open = false;   // a device, or one that pretends
    bool silent = false; // it pretends: the program's clock says when a sound is over
    int frequency = 44100;
    SoundId last = 0;
    std::map<SoundId, Track> tracks;
    std::map<std::string, Mix_Chunk*> chunks;

    Mixer() {
        open = start();
        silent = !open || std::string_view(SDL_GetCurrentAudioDriver()) == "dummy";
        if (!open) {
            SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
            open = start();
        }
        if (open) {
            Mix_AllocateChannels(32);
            Mix_QuerySpec(&frequency, nullptr, nullptr);
        }
    }
    static bool start() {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 2048) == 0) return true;
        // Undoes the start, so that a second try chooses its driver afresh.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }

    Mix_Chunk* chunk(const std::string& path) {
        auto found = chunks.find(path);
        if (found != chunks.end()) return found->second;
        Mix_Chunk* made = Mix_LoadWAV(path.c_str());
        // Makes room before the new sound is listed, so that it can't be thrown out itself.
        if (made) keepFew();
        return made ? chunks[path] = made : nullptr;
    }
    // Four bytes make one moment: two channels of 16 bits. At 44100 a second, 176400 bytes last
    // one second.
    double seconds(const Mix_Chunk* chunk) const { return chunk->alen / (4.0 * frequency); }

    /// Short sounds stay, long ones would fill the memory: only what sounds now is safe from leaving.
    void keepFew() {
        std::size_t bytes = 0;
        for (auto& [path, chunk] : chunks) bytes += chunk->alen;
        for (auto it = chunks.begin(); it != chunks.end() && bytes > (32u << 20);) {
            bool sounds = false;
            // A channel still names its last sound after that has ended, so it must also be
            // playing. -1 asks for the number of channels without changing it.
            for (int i = 0; i < Mix_AllocateChannels(-1); ++i)
                sounds = sounds || (Mix_Playing(i) && Mix_GetChunk(i) == it->second);
            if (sounds) {
                ++it;
                continue;
            }
            bytes -= it->second->alen;
            Mix_FreeChunk(it->second);
            it = chunks.erase(it);
        }
    }

    bool sounds(const Track& track) const {
        // Loops last until `stop`. This also covers the stream, whose channel of -1 would ask
        // about all channels at once.
        if (track.loop) return true;
        if (silent) return Clock::main().now() < track.ends;
        return Mix_Playing(track.channel);
    }
    void forgetEnded() {
        std::erase_if(tracks, [this](auto& entry) { return !sounds(entry.second); });
    }
    void end(Track& track, double fade) {
        int ms = int(fade * 1000);
        if (!track.stream) {
            ms > 0 ? Mix_FadeOutChannel(track.channel, ms) : Mix_HaltChannel(track.channel);
            return;
        }
        // The mixer waits for a fading stream before it frees it; the player must not.
        ms > 0 ? Mix_FadeOutMusic(ms) : Mix_HaltMusic();
        // `track` is gone by the time the clock calls, so the pointer is copied. A fade of 0.5
        // seconds frees the stream after 600 ms.
        if (ms <= 0) Mix_FreeMusic(track.stream);
        else Clock::main().after(ms + 100, [stream = track.stream] { Mix_FreeMusic(stream); });
    }
};

Mixer& mixer() {
    static Mixer* mixer = new Mixer; // lives until the process ends: the sound thread may still look at it
    return *mixer;
}

int loudness(double volume) { return int(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME + 0.5); }

} // namespace

SoundId play(const std::string& name, double volume, bool loop) {
    Mixer& m = mixer();
    const std::string path = files::contentFile(name);
    if (!m.open || !files::exists(path)) return 0;
    m.forgetEnded();
    Track track;
    track.loop = loop;
    // A stream that fades out no longer has a track, so a new loop may take over at once.
    bool streamFree = std::none_of(m.tracks.begin(), m.tracks.end(), [](auto& t) { return t.second.stream; });
    if (loop && streamFree) {
        track.stream = Mix_LoadMUS(path.c_str());
        if (!track.stream) return 0;
        Mix_HaltMusic(); // one that fades out would be waited for
        Mix_VolumeMusic(loudness(volume));
        if (Mix_PlayMusic(track.stream, -1) != 0) {
            Mix_FreeMusic(track.stream);
            return 0;
        }
    } else {
        Mix_Chunk* chunk = m.chunk(path);
        if (!chunk) return 0;
        // Takes a free channel, and fails when all 32 are busy.
        track.channel = Mix_PlayChannel(-1, chunk, loop ? -1 : 0);
        if (track.channel < 0) return 0;
        Mix_Volume(track.channel, loudness(volume));
        track.ends = Clock::main().now() + m.seconds(chunk) * 1000;
        // The channel was free again, so whoever held it has ended.
        std::erase_if(m.tracks,
                      [&](auto& t) { return !t.second.stream && t.second.channel == track.channel; });
    }
    // Numbers start at 1, which leaves 0 for a sound that couldn't start.
    m.tracks[++m.last] = track;
    return m.last;
}

void stop(SoundId id, double fadeSeconds) {
    Mixer& m = mixer();
    auto found = m.tracks.find(id);
    if (found == m.tracks.end()) return;
    m.end(found->second, fadeSeconds);
    // Forgotten at once, even while it fades, so `playing` says no from here on.
    m.tracks.erase(found);
}

bool playing(SoundId id) {
    Mixer& m = mixer();
    auto found = m.tracks.find(id);
    return found != m.tracks.end() && m.sounds(found->second);
}

void pauseAll(bool paused) {
    if (!mixer().open) return;
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

double length(const std::string& name) {
    Mixer& m = mixer();
    const std::string path = files::contentFile(name);
    if (!m.open || !files::exists(path)) return 0;
    // Loads the whole sound and keeps it, so playing it on a channel next needn't read the file
    // again.
    Mix_Chunk* chunk = m.chunk(path);
    return chunk ? m.seconds(chunk) : 0;
}

} // namespace stage::sound
