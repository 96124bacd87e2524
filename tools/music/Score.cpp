#include "Score.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <utility>

namespace {

using Words = std::vector<std::string>;

const std::map<std::string, int> instruments = {
    {"celesta", 8}, {"glockenspiel", 9}, {"bells", 14},     {"yangqin", 15}, {"violin", 40},  {"cello", 42},
    {"bass", 43},   {"tremolo", 44},     {"pizzicato", 45}, {"harp", 46},    {"timpani", 47}, {"strings", 48},
    {"slow", 49},   {"choir", 52},       {"horn", 60},      {"oboe", 68},    {"dizi", 73},    {"xiao", 77},
    {"pipa", 106},  {"guzheng", 107},    {"erhu", 110},     {"suona", 111},  {"wood", 115},   {"drum", 116},
    {"rush", 121},  {"surf", 122},       {"crackle", 126},  {"blast", 127},  {"cymbal", 119}};

/// The three tones of a harmony in half tones above 1. They stay near the five tones of the melodies.
const std::map<std::string, std::vector<int>> harmonies = {{"1", {0, 4, 7}},   {"2", {2, 7, 9}},
                                                           {"3", {4, 7, 11}},  {"4", {5, 9, 12}},
                                                           {"5", {7, 14, 16}}, {"6", {9, 12, 16}}};

const int steps[] = {0, 0, 2, 4, 5, 7, 9, 11}; // of the degrees 1 to 7

struct Tone {
    std::vector<int> tones; // half tones above 1, or with a pattern numbers of chord tones; none: a rest
    double beats = 1;
    char ornament = 0;
    bool bar = false;
    int strength = 0; // a change of it: p 1, mp 2, mf 3, f 4
};

class Reader {
  public:
    explicit Reader(const std::string& path) : path(path), file(path) {
        if (!file) fail("can't be read");
    }
    Score read() {
        std::string text;
        while (std::getline(file, text)) {
            ++line;
            if (text.starts_with('#')) continue;
            text = text.substr(0, text.find(" #")); // "F#" is a key
            std::istringstream stream(text);
            Words words;
            for (std::string word; stream >> word;) words.push_back(word);
            if (!words.empty()) take(words);
        }
        for (auto& name : order) play(name);
        score.length = at * 60 / tempo;
        std::stable_sort(score.notes.begin(), score.notes.end(),
                         [](auto& a, auto& b) { return a.start < b.start; });
        return std::move(score);
    }

  private:
    struct Section {
        Words chords; // one a bar
        std::map<std::string, std::vector<Tone>> lines;
        std::map<std::string, std::string> patterns; // a voice that plays the same in every bar
    };
    std::string path;
    std::ifstream file;
    int line = 0, beats = 4, key = 60;
    double tempo = 72, at = 0;
    Score score;
    std::map<std::string, Section> sections;
    std::map<std::string, std::vector<Tone>> patterns;
    Section* section = nullptr;
    Words order;

    [[noreturn]] void fail(const std::string& what) {
        std::fprintf(stderr, "%s, line %d: %s\n", path.c_str(), line, what.c_str());
        std::exit(1);
    }

    void take(const Words& words) {
        const std::string& first = words[0];
        auto number = [&] {
            return words.size() > 1 ? std::atof(words[1].c_str()) : (fail(first + " of what"), 0.0);
        };
        if (first == "title") score.title = words.at(1);
        else if (first == "tempo") tempo = number();
        else if (first == "beats") beats = int(number());
        else if (first == "loudness") score.loudness = number();
        else if (first == "once") score.once = true;
        else if (first == "key") key = 60 + keyOf(words.at(1));
        else if (first == "voice") addVoice(words);
        else if (first == "pattern") patterns[words.at(1)] = tonesOf(words, 2, true);
        else if (first == "section") section = &sections[words.at(1)];
        else if (first == "order") order.assign(words.begin() + 1, words.end());
        else if (!section) fail("\"" + first + "\" before the first section");
        else if (first == "chords")
            std::copy_if(words.begin() + 1, words.end(), std::back_inserter(section->chords),
                         [](auto& word) { return word != "|"; });
        else if (!score.voices.contains(first)) fail("no voice is called " + first);
        else if (words.size() == 2 && patterns.contains(words[1])) section->patterns[first] = words[1];
        else
            for (Tone& tone : tonesOf(words, 1, false)) section->lines[first].push_back(tone);
    }

    int keyOf(const std::string& name) {
        const std::string letters = "C D EF G A B";
        std::size_t place = letters.find(name[0]);
        if (name.empty() || place == letters.npos) fail("no key " + name);
        int half = int(place) + (name.ends_with('#') ? 1 : name.ends_with('b') ? -1 : 0);
        return half > 6 ? half - 12 : half;
    }

    void addVoice(const Words& words) {
        Voice voice;
        auto instrument = instruments.find(words.at(2));
        if (instrument == instruments.end()) fail("no instrument " + words[2]);
        voice.program = instrument->second;
        voice.channel = int(score.voices.size());
        if (voice.channel >= 9) ++voice.channel; // the tenth is for drums
        for (std::size_t i = 3; i < words.size(); ++i) {
            std::size_t equal = words[i].find('=');
            std::string property = words[i].substr(0, equal);
            int value = equal == std::string::npos ? 0 : std::atoi(words[i].c_str() + equal + 1);
            if (property == "volume") voice.volume = value;
            else if (property == "pan") voice.pan = value;
            else if (property == "reverb") voice.reverb = value;
            else if (property == "octave") voice.octave = value;
            else fail("a voice knows no " + property);
        }
        score.voices[words[1]] = voice;
    }

    std::vector<Tone> tonesOf(const Words& words, std::size_t from, bool pattern) {
        std::vector<Tone> all;
        double filled = 0;
        auto endBar = [&] {
            if (std::abs(filled - std::round(filled / beats) * beats) > 1e-6 || filled == 0)
                fail(
                    "the bar before \"|\" number " +
                    std::to_string(std::count_if(all.begin(), all.end(), [](auto& t) { return t.bar; }) + 1) +
                    " has " + std::to_string(filled) + " beats");
            filled = 0;
            if (!all.empty()) all.back().bar = true;
        };
        int strength = 0;
        for (std::size_t i = from; i < words.size(); ++i) {
            static const Words strengths = {"", "p", "mp", "mf", "f"};
            if (words[i] == "|") endBar();
            else if (auto found = std::find(strengths.begin(), strengths.end(), words[i]);
                     found != strengths.end())
                strength = int(found - strengths.begin());
            else {
                all.push_back(toneOf(words[i], pattern));
                all.back().strength = std::exchange(strength, 0);
                filled += all.back().beats;
            }
        }
        if (filled > 0) endBar();
        return all;
    }

    Tone toneOf(const std::string& word, bool pattern) {
        Tone tone;
        std::size_t i = 0;
        if (word[i] == '^' || word[i] == '~' || word[i] == '/') tone.ornament = word[i++];
        while (i < word.size()) {
            if (word[i] < '0' || word[i] > '9') fail("\"" + word + "\" is no tone");
            int degree = word[i++] - '0';
            if (!pattern && degree > 7) fail("\"" + word + "\" is no tone");
            int half = pattern ? degree : steps[degree];
            for (; i < word.size() && (word[i] == '\'' || word[i] == ','); ++i)
                half += word[i] == ',' ? -12 : 12;
            if (degree > 0) tone.tones.push_back(half);
            if (i >= word.size() || word[i] != '+') break;
            ++i;
        }
        double last = 1;
        for (; i < word.size(); ++i) {
            if (word[i] == '-') tone.beats += 1, last = 1;
            else if (word[i] == '_') tone.beats = last = 0.5;
            else if (word[i] == '=') tone.beats = last = 0.25;
            else if (word[i] == '.') tone.beats += last / 2;
            else fail("\"" + word + "\" is no tone");
        }
        return tone;
    }

    void play(const std::string& name) {
        if (!sections.contains(name)) fail("no section " + name);
        const Section& part = sections[name];
        double length = double(part.chords.size()) * beats;
        for (auto& [voice, tones] : part.lines) {
            double end = 0;
            for (auto& tone : tones) end += tone.beats;
            if (length > 0 && std::abs(end - length) > 1e-6)
                fail("section " + name + ": " + voice + " plays " + std::to_string(int(end / beats)) +
                     " bars of " + std::to_string(part.chords.size()));
            length = std::max(length, end);
            perform(score.voices[voice], tones, at, 0, 0);
        }
        for (auto& [voice, pattern] : part.patterns)
            for (std::size_t bar = 0; bar < part.chords.size(); ++bar) {
                auto chord = harmonies.find(part.chords[bar]);
                if (chord == harmonies.end()) fail("section " + name + ": no harmony " + part.chords[bar]);
                perform(score.voices[voice], patterns[pattern], at + double(bar) * beats, &chord->second,
                        double(bar));
            }
        at += length;
    }

    /// Notes of one voice. The first of a bar is a little stronger, and four bars make one breath.
    void perform(const Voice& voice, const std::vector<Tone>& tones, double from,
                 const std::vector<int>* chord, double bar) {
        double place = 0;
        int strength = 74;
        for (const Tone& tone : tones) {
            if (tone.strength) strength = 44 + 14 * tone.strength;
            double inBar = std::fmod(place, beats),
                   breath = std::sin(M_PI * std::fmod(bar + place / beats, 4) / 4);
            int velocity = int(strength + 8 * breath +
                               (inBar == 0                   ? 7
                                : inBar == std::floor(inBar) ? 2
                                                             : -4));
            for (int half : tone.tones) {
                int tones3 = 0;
                if (chord) { // the n-th tone of the harmony, upward
                    int octave = (half + 120) / 12 - 10, index = half - octave * 12;
                    if (index <= 0) index += 12, --octave;
                    tones3 = (*chord)[std::size_t(index - 1) % 3] + 12 * ((index - 1) / 3 + octave);
                } else {
                    tones3 = half;
                }
                score.notes.push_back({(from + place) * 60 / tempo, tone.beats * 60 / tempo, voice.channel,
                                       key + tones3 + 12 * voice.octave, std::clamp(velocity, 1, 127),
                                       tone.ornament});
            }
            place += tone.beats;
        }
    }
};

} // namespace

Score readScore(const std::string& path) { return Reader(path).read(); }
