#pragma once
#include <functional>
#include <string>

/// What an order's `carryOut` answers: whether it was done, and the words that go with it. What else it
/// yields stands in the order or is found through it.
struct Outcome {
    bool done = false;
    std::string words; ///< why not; or how it went, said by the officer. Empty when there is nothing to say
    std::string scene; ///< he may have a line of his own for it ("S94"), which then replaces these words
    std::function<void()> then; ///< what follows once the words have been read
};
inline Outcome refused(std::string why) { return {false, std::move(why), "", nullptr}; }
inline Outcome done(std::string words = "", std::string scene = "", std::function<void()> then = nullptr) {
    return {true, std::move(words), std::move(scene), std::move(then)};
}
