#pragma once
#include "kit/Window.h"

class Hero;

/// Somebody stands before a ruler and brings forward one matter. A tap anywhere brings the ruler's answer,
/// the next one what follows from it. Whoever has come may take his leave, by the last button or the back
/// key, until he has spoken.
class AudienceWin : public Window {
  public:
    struct Matter {
        std::string caption, refusal; ///< why it can't be brought forward; empty when it can
    };
    bool mustBeAnswered() const override { return true; }
    void refresh() final;
    void back() final;

  protected:
    AudienceWin(const std::string& title, const Hero& guest, const Hero& host);
    virtual std::vector<Matter> matters() const = 0;
    virtual std::string plead(int matter) = 0; ///< the guest's words; the matter counted from 0
    virtual std::string reply() = 0;           ///< the ruler's
    virtual void conclude() = 0;               ///< ends with `close`
    virtual void takeLeave() { close(); }      ///< without having brought anything forward
    /// A tap on a matter. Where it is about somebody, a window asks for him first, and then brings it
    /// forward.
    virtual void chosen(int matter) { bring(matter); }
    void bring(int matter);
    void speakFor(const std::string& name,
                  const std::string& face); ///< somebody answers in the ruler's place
    void setNote(const std::string& text);  ///< how the two stand to each other

  private:
    void next();
    enum { Waiting, Pleading, Answered, Over } step = Waiting;
    std::vector<stage::Button*> buttons;
    std::string guest, host, said;
};
