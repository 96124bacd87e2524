#pragma once
#include "kit/Window.h"

class Hero;

/// An officer tells the player something. A click anywhere closes it, and so does the back key; `then`
/// follows however it closed. Without a speaker the player's counsellor speaks, or the steward where there is
/// none.
///     showAlert("金钱不足。");
///     showAlert("臣立即办理，请陛下耐心等候。", hero, [this] { close(); });
void showAlert(const std::string& text, const Hero* speaker = nullptr, std::function<void()> then = nullptr);
void showAlert(const std::string& text, std::function<void()> then);

/// An officer asks: 确定 or 取消. What follows runs after the question has left; one that leaves in another
/// way, as when a game ends, was not answered. With `markup` the text is marked up, and names in it pass
/// through `stage::escapeMarkup`.
void showConfirm(const std::string& text, std::function<void()> yes, std::function<void()> no = nullptr,
                 const Hero* speaker = nullptr, bool markup = false);

/// A question that comes unbidden, from an envoy or a passer-by. Whoever still clicks or types at what was
/// there before answers nothing: it hears after a second, when it has been seen, and Enter, which turns
/// pages, gives no answer until Tab has chosen one. Who asks "this or that?" is given both answers for the
/// buttons; then Esc isn't the second.
void showPetition(const std::string& text, std::function<void()> yes, std::function<void()> no,
                  const Hero* speaker = nullptr, const std::string& first = "",
                  const std::string& second = "");

/// What both are: somebody's face, his name, his words.
class SpokenWin : public Window {
  public:
    SpokenWin(const std::string& layout, const std::string& text, const Hero* speaker, bool markup = false);
    static stage::Container* layer() { return GlobalConstant::infoContainer; }

  protected:
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override;
};

class AlertWin : public SpokenWin {
  public:
    AlertWin(const std::string& text, const Hero* speaker, std::function<void()> then);
};

class ConfirmWin : public SpokenWin {
  public:
    ConfirmWin(const std::string& text, const Hero* speaker, std::function<void()> yes,
               std::function<void()> no, bool markup);
    bool mustBeAnswered() const override { return true; }
    bool press(int key, bool held) override; ///< Esc is 取消, if it says so; Tab reddens the other
    void nameAnswers(const std::string& first, const std::string& second);
    void redden(std::string_view answer); ///< "mConfirm" or "mRefuse", which Enter gives then; "" for neither

  private:
    bool isEitherOr = false;
};
