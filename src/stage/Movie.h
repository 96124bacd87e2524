#pragma once
#include "stage/DisplayObject.h"

namespace stage {

/// A container whose children change from frame to frame. Frames are counted from 1 and may carry labels.
/// Children that belong to no frame are always there. A movie plays at the stage's frame rate as soon as it
/// stands on the stage, unless it is stopped; at the last frame it begins again. Movies are written as
/// layouts (see Layout.h).
class Movie : public Container {
  public:
    int frameCount() const { return std::max<int>(1, int(frames.size())); }
    int currentFrame() const { return frame; }
    const std::string& currentLabel() const; ///< of this frame or the last labelled one before it
    bool hasLabel(std::string_view label) const;
    std::vector<std::string> labels() const;
    void gotoAndStop(int number);
    bool gotoAndStop(std::string_view label); ///< false, and nothing changes, when there is no such label
    void gotoAndPlay(int number);
    bool gotoAndPlay(std::string_view label);
    void play();
    void stop();
    bool playing() const { return isPlaying; }
    /// Called whenever the frame is entered; the way to learn that a clip has come to its end.
    void onFrameReached(int number, std::function<void()> action);

    /// Adds a frame, or several alike, and answers its container, which is shown while the frame is current.
    Container& addFrame(const std::string& label = "", int count = 1);

  protected:
    void onAdded() override;

  private:
    friend class Stage;
    struct Frame {
        std::string label;
        Ref<Container> content;
        std::vector<std::function<void()>> reached;
    };
    void enter(int number);
    void step();
    std::vector<Frame> frames;
    int frame = 1;
    bool isPlaying = true;
    ListenerId listening = 0;
};

} // namespace stage
