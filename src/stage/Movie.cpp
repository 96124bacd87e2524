#include "stage/Movie.h"

namespace stage {

Container& Movie::addFrame(const std::string& label, int count) {
    Container& content = add<Container>();
    content.visible = frames.empty();
    frames.push_back({label, content, {}});
    while (--count > 0) frames.push_back({"", content, {}});
    if (stage()) onAdded();
    return content;
}

/// Only what can move listens: a map holds hundreds of movies with a single frame.
void Movie::onAdded() {
    if (frames.size() > 1 && !listening) listening = onFrame([this] { step(); });
}

void Movie::step() {
    if (isPlaying && frames.size() > 1) enter(frame % frameCount() + 1);
}

void Movie::enter(int number) {
    number = std::clamp(number, 1, frameCount());
    if (frames.empty()) return;
    if (auto* before = frames[frame - 1].content.get()) before->visible = false;
    frame = number;
    if (auto* now = frames[frame - 1].content.get()) now->visible = true;
    for (auto& action : std::vector(frames[frame - 1].reached)) {
        if (removed() || frame != number) return; // an action went elsewhere
        action();
    }
}

static auto labelled(auto& frames, std::string_view label) {
    return std::find_if(frames.begin(), frames.end(), [label](auto& frame) { return frame.label == label; });
}

const std::string& Movie::currentLabel() const {
    static const std::string none;
    for (int i = std::min(frame, int(frames.size())); i > 0; --i)
        if (!frames[i - 1].label.empty()) return frames[i - 1].label;
    return none;
}

bool Movie::hasLabel(std::string_view label) const {
    return !label.empty() && labelled(frames, label) != frames.end();
}

std::vector<std::string> Movie::labels() const {
    std::vector<std::string> all;
    for (auto& frame : frames)
        if (!frame.label.empty()) all.push_back(frame.label);
    return all;
}

void Movie::gotoAndStop(int number) { isPlaying = false, enter(number); }
void Movie::gotoAndPlay(int number) { isPlaying = true, enter(number); }

bool Movie::gotoAndStop(std::string_view label) {
    if (!hasLabel(label)) return false;
    gotoAndStop(int(labelled(frames, label) - frames.begin()) + 1);
    return true;
}

bool Movie::gotoAndPlay(std::string_view label) {
    if (!hasLabel(label)) return false;
    gotoAndPlay(int(labelled(frames, label) - frames.begin()) + 1);
    return true;
}

void Movie::play() { isPlaying = true; }
void Movie::stop() { isPlaying = false; }

void Movie::onFrameReached(int number, std::function<void()> action) {
    if (number >= 1 && number <= int(frames.size())) frames[number - 1].reached.push_back(std::move(action));
}

} // namespace stage
