#include "Score.h"
#include "InParallel.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fluidsynth.h>
#include <fstream>
#include <functional>
#include <random>
#include <set>
#include <sndfile.h>
#include <sstream>

namespace fs = std::filesystem;

constexpr int RATE = 44100;
constexpr const char* SOUNDS = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

/// What the synthesizer does at a moment.
struct Step {
    double time;
    std::function<void(fluid_synth_t*)> act;
};

static std::vector<Step> stepsOf(const Score& score) {
    std::vector<Step> steps;
    std::mt19937 chance(7); // nobody plays like a clock, but always the same way
    auto wander = [&](double most) { return double(chance() % 1000) / 1000 * most; };
    auto note = [&](double from, double length, int channel, int key, int velocity) {
        steps.push_back({from, [=](fluid_synth_t* s) { fluid_synth_noteon(s, channel, key, velocity); }});
        steps.push_back({from + length, [=](fluid_synth_t* s) { fluid_synth_noteoff(s, channel, key); }});
    };
    auto bend = [&](double from, int channel, double halfTones) {
        int value = std::clamp(int(8192 + halfTones / 2 * 8192), 0, 16383);
        steps.push_back({from, [=](fluid_synth_t* s) { fluid_synth_pitch_bend(s, channel, value); }});
    };
    auto control = [&](double from, int channel, int number, double value) {
        steps.push_back({from, [=](fluid_synth_t* s) {
                             fluid_synth_cc(s, channel, number, std::clamp(int(value), 0, 127));
                         }});
    };
    // Bows and breath: a long tone grows, trembles and fades; a short one is simply there.
    static const std::set<int> singing = {40, 42, 60, 68, 73, 77, 110, 111};
    std::set<int> singers;
    for (auto& [name, voice] : score.voices)
        if (singing.contains(voice.program)) singers.insert(voice.channel);
    for (const Note& n : score.notes) {
        double from = n.start + wander(0.012), length = std::max(0.05, n.length * 0.97 - 0.01);
        int velocity = std::clamp(n.velocity + int(wander(9)) - 4, 1, 127);
        if (n.ornament == '~') { // ever the same tone, swelling
            int count = std::max(2, int(n.length / 0.085));
            for (int i = 0; i < count; ++i)
                note(from + n.length * i / count, n.length / count * 0.9, n.channel, n.key,
                     std::clamp(velocity - 22 + 18 * i / count + (i % 2 ? 0 : 5), 1, 127));
            continue;
        }
        if (n.ornament == '/') { // five tones up to it
            static const int below[] = {-12, -10, -8, -5, -3};
            for (int i = 0; i < 5; ++i)
                note(from + i * 0.05, 0.4, n.channel, n.key + below[i], velocity - 26 + 4 * i);
            from += 0.25, length = std::max(0.1, length - 0.25);
        }
        if (n.ornament == '^') {
            for (int i = 0; i <= 8; ++i) bend(from + i * 0.014, n.channel, -2 + i * 0.25);
        }
        note(from, length, n.channel, n.key, velocity);
        if (!singers.contains(n.channel)) continue;
        bool isLong = length > 0.9;
        control(from, n.channel, 11, isLong ? 104 : 120);
        control(from, n.channel, 1, 0);
        for (int i = 1; isLong && i <= 12; ++i) {
            double part = i / 12.0;
            control(from + length * part * 0.95, n.channel, 11,
                    104 + 23 * std::sin(M_PI * std::pow(part, 0.8)) - 12 * part);
            control(from + length * part * 0.95, n.channel, 1,
                    70 * std::clamp((length * part - 0.3) / 0.8, 0.0, 1.0));
        }
    }
    std::stable_sort(steps.begin(), steps.end(), [](auto& a, auto& b) { return a.time < b.time; });
    return steps;
}

static std::vector<float> perform(const Score& score) {
    fluid_settings_t* settings = new_fluid_settings();
    fluid_settings_setnum(settings, "synth.sample-rate", RATE);
    fluid_settings_setnum(settings, "synth.gain", 0.5);
    fluid_settings_setint(settings, "synth.polyphony", 512);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setnum(settings, "synth.reverb.room-size", 0.75);
    fluid_settings_setnum(settings, "synth.reverb.damp", 0.35);
    fluid_settings_setnum(settings, "synth.reverb.width", 0.9);
    fluid_settings_setnum(settings, "synth.reverb.level", 0.7);
    fluid_synth_t* synth = new_fluid_synth(settings);
    if (fluid_synth_sfload(synth, SOUNDS, 1) < 0) {
        std::fprintf(stderr, "%s is missing: install fluid-soundfont-gm\n", SOUNDS);
        std::exit(1);
    }
    for (auto& [name, voice] : score.voices) {
        fluid_synth_program_change(synth, voice.channel, voice.program);
        fluid_synth_cc(synth, voice.channel, 7, voice.volume);
        fluid_synth_cc(synth, voice.channel, 10, 64 + voice.pan * 63 / 100);
        fluid_synth_cc(synth, voice.channel, 91, voice.reverb);
    }
    std::size_t length = std::size_t(score.length * RATE), tail = score.once ? RATE / 4 : 7 * RATE;
    std::vector<float> sound((length + tail) * 2);
    std::size_t done = 0;
    auto play = [&](std::size_t until) {
        until = std::min(until, length + tail);
        if (until <= done) return;
        fluid_synth_write_float(synth, int(until - done), sound.data(), int(done * 2), 2, sound.data(),
                                int(done * 2 + 1), 2);
        done = until;
    };
    for (auto& step : stepsOf(score)) {
        play(std::size_t(step.time * RATE));
        step.act(synth);
    }
    play(length + tail);
    delete_fluid_synth(synth);
    delete_fluid_settings(settings);
    if (score.once) { // what still sounds fades out
        for (std::size_t i = 0; i < tail * 2; ++i) sound[length * 2 + i] *= 1 - float(i) / float(tail * 2);
        return sound;
    }
    // What still sounds after the end sounds at the beginning: so it goes round without a seam.
    for (std::size_t i = 0; i < tail * 2 && i < length * 2; ++i) sound[i] += sound[length * 2 + i];
    sound.resize(length * 2);
    return sound;
}

static double decibels(double value) { return 20 * std::log10(std::max(value, 1e-9)); }

/// The mean of what is heard, in blocks of 0.4 s; quiet ones don't count.
static double loudness(const std::vector<float>& sound) {
    const std::size_t block = RATE * 2 / 5 * 2;
    std::vector<double> powers;
    for (std::size_t at = 0; at < sound.size(); at += block) {
        double sum = 0;
        std::size_t end = std::min(at + block, sound.size());
        for (std::size_t i = at; i < end; ++i) sum += double(sound[i]) * sound[i];
        powers.push_back(sum / double(end - at));
    }
    double all = 0, heard = 0;
    int count = 0;
    for (double power : powers) all += power;
    all /= double(powers.size());
    for (double power : powers)
        if (power > all / 10) heard += power, ++count;
    return decibels(std::sqrt(heard / std::max(1, count)));
}

/// All pieces equally loud; what would be too much bends instead of breaking.
static void level(std::vector<float>& sound, double wanted) {
    double gain = std::pow(10, (wanted - loudness(sound)) / 20);
    for (float& sample : sound) {
        double value = sample * gain, size = std::abs(value);
        constexpr double knee = 0.6, most = 0.89;
        if (size > knee)
            value = std::copysign(knee + (most - knee) * std::tanh((size - knee) / (most - knee)), value);
        sample = float(value);
    }
}

static void report(const Score& score, const std::vector<float>& sound) {
    double peak = 0, longestGap = 0, gap = 0;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        double size = std::abs(sound[i]);
        peak = std::max(peak, size);
        gap = size < 0.001 ? gap + 0.5 / RATE : 0;
        longestGap = std::max(longestGap, gap);
    }
    std::size_t last = sound.size() - 2;
    double seam = std::max(std::abs(sound[0] - sound[last]), std::abs(sound[1] - sound[last + 1]));
    std::printf("%s: %.1f s, loudness %.1f dB, peak %.1f dB, longest silence %.2f s, seam %.4f\n",
                score.title.c_str(), double(sound.size()) / 2 / RATE, loudness(sound), decibels(peak),
                longestGap, seam);
}

static void write(const fs::path& path, const std::vector<float>& sound) {
    fs::path beside = path.string() + ".new";
    SF_INFO info{};
    info.samplerate = RATE, info.channels = 2, info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(beside.c_str(), SFM_WRITE, &info);
    if (!file) {
        std::fprintf(stderr, "%s: %s\n", beside.c_str(), sf_strerror(nullptr));
        std::exit(1);
    }
    double quality = 0.45;
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    for (std::size_t at = 0; at < sound.size(); at += 8192) // the encoder takes no more at once
        sf_writef_float(file, sound.data() + at,
                        sf_count_t(std::min<std::size_t>(8192, sound.size() - at) / 2));
    sf_close(file);
    fs::rename(beside, path);
}

/// music SCORES TARGET: renders every NAME.score to TARGET/NAME.ogg, if the score or this program is newer.
int main(int count, char** arguments) {
    if (count < 3) return std::fprintf(stderr, "music SCORES TARGET\n"), 1;
    fs::path target = arguments[2];
    fs::create_directories(target);
    std::vector<std::pair<fs::path, fs::path>> jobs;
    auto program = fs::last_write_time("/proc/self/exe");
    for (auto& entry : fs::directory_iterator(arguments[1])) {
        fs::path file = target / (entry.path().stem().string() + ".ogg");
        bool old =
            !fs::exists(file) || fs::last_write_time(file) <= std::max(entry.last_write_time(), program);
        if (entry.path().extension() == ".score" && old) jobs.emplace_back(entry.path(), file);
    }
    inParallel(jobs.size(), [&](std::size_t i) {
        Score score = readScore(jobs[i].first.string());
        std::vector<float> sound = perform(score);
        level(sound, score.loudness);
        report(score, sound);
        write(jobs[i].second, sound);
    });
}
