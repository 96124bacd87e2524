#pragma once
#include <map>
#include <string>
#include <vector>

/// A piece as `content/sounds/README.md` describes it, unfolded into notes.
struct Note {
    double start, length; ///< seconds
    int channel, key, velocity;
    char ornament = 0; ///< '^' slides up into the note, '~' repeats it fast, '/' runs up to it
};

struct Voice {
    int channel = 0, program = 0, volume = 90, pan = 0, reverb = 50, octave = 0;
};

struct Score {
    std::string title;
    bool once = false;     ///< a sound that ends, not a piece that goes round
    double length = 0;     ///< seconds until it begins again
    double loudness = -20; ///< decibels below full
    std::map<std::string, Voice> voices;
    std::vector<Note> notes; ///< in the order of their starts
};

/// Ends the program with the file and the line when something is wrong, such as a bar that doesn't fill its
/// beats.
Score readScore(const std::string& path);
