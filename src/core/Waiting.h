#pragma once
#include <functional>
#include <string>

/// What the player reads while something takes a moment. The interface kit shows it; without a screen nobody
/// does.
struct Waiting {
    static std::function<void(const std::string& text)> show; ///< "保存中...42%"; an empty text ends it
    static void say(const std::string& text) {
        if (show) show(text);
    }
    static void end() { say(""); }
};
