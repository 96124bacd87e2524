#pragma once
#include "core/GlobalConstant.h"
#include "core/WindowTable.h"
#include "stage/Widgets.h"

/// What all windows share: the darkened screen behind, the place and size on it, the slot by which others
/// find it, closing, the back key. A window's own file holds only what is its own:
///
///     class CityTaxWin : public Window {
///       public:
///         explicit CityTaxWin(CityId city);   // names its layout and says what its buttons do
///         void refresh() override;            // shows the records as they are now
///       private:
///         CityId city;                        // the id, never the record: it may vanish meanwhile
///     };
///
/// The parts "btnClose" (the round one of a panel with `close=yes`) and "mCancel" close it without more.
class Window : public stage::Box {
  public:
    /// Called when it opens, when a window above it has closed, and by `windows::refresh()` after an order.
    /// What the player has chosen so far stays in members, so that it survives. If the record is gone:
    /// `return close();`
    virtual void refresh() {}

    /// Closing is the same for everybody: buttons, the back key, another part of the program. What was given
    /// to `onClosed` follows exactly once, while the window leaves: `findWindow` no longer knows it, and a
    /// window that opens then comes up on top.
    void close() { remove(); }
    void onClosed(std::function<void()> then);

    /// For what somebody else keeps and calls later: nothing happens once this window has closed.
    /// `showConfirm("…", whileOpen([this] { sell(); }));`
    template <class F> auto whileOpen(F action) {
        return [action = std::move(action), window = stage::Ref<Window>(this)](auto&&... arguments) {
            if (window) action(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    static stage::Container* layer() { return GlobalConstant::winContainer; }
    virtual bool mustBeAnswered() const {
        return false;
    }                                 ///< then neither the back key nor another window closes it
    virtual void leave() { close(); } ///< its own buttons for that; a window may ask first
    virtual void back() {             ///< the back key
        if (!mustBeAnswered()) leave();
    }

    /// A key, while the window lies on top and nobody writes: Enter is its red button, or closes what is only
    /// read. A held one turns pages; it answers nothing and gives no order. True when the window has a use
    /// for it: Esc isn't the back key then.
    virtual bool press(int key, bool held);
    /// Hears nothing for a moment: whoever still clicks or types at what was there before decides nothing.
    void rest(double ms = 400);

    static const std::vector<Window*>& open(); ///< all that are open, the topmost last

  protected:
    explicit Window(const std::string& layout);

    template <class T = stage::DisplayObject> T& part(std::string_view name) const {
        return stage::part<T>(*this, name);
    }
    void onClick(std::string_view part, std::function<void()> action);
    void clickPart(std::string_view part); ///< as the player does, sound and all
    /// Writes a text, a value, a button, a plate, a heading, an input or the panel's title, whatever has that
    /// name.
    void setText(std::string_view part, const std::string& text);
    void setMarkup(std::string_view part,
                   const std::string& markup); ///< names in it pass through `escapeMarkup`
    void setShown(std::string_view part, bool shown);
    void setOn(std::string_view button, bool on,
               const std::string& reason = ""); ///< the reason is shown when it is off
    /// On exactly when there is no refusal; what an order's "may it be done" answers.
    void allow(std::string_view button, const std::string& refusal) {
        setOn(button, refusal.empty(), refusal);
    }
    stage::Box& panel() const { return *mPanel; }
    void closeOnBackdrop(); ///< a tap beside the panel closes it

    /// Where the panel stands, in units of the canvas: in the middle, unless a window wants it elsewhere.
    virtual stage::Point panelPlace(stage::Point panel, stage::Point screen) const {
        return (screen - panel) * 0.5;
    }
    /// A round takes four taps: unfold the menu, "执行", "确定", "继续". They lie under one another, so that
    /// the hand can rest: this is where the panel stands with that button there.
    stage::Point underHand(std::string_view button, stage::Point panel, stage::Point screen) const;
    double fit = 0.9; ///< the part of the screen that it takes at most

    void onAdded() override;
    void onRemoved() override;

  public:
    stage::Point naturalSize(double) const override;
    void setSize(stage::Point size) override;

  private:
    stage::Box* mPanel = nullptr;
    double panelHeight = 0;            // as the layout wants it
    double tallest = 0, tallestOn = 0; // the panel so far, and the height of the screen it stood on
};

/// A window darkens what lies below: what lives there for its looks alone stands still.
bool isCovered();

/// Opens a window on the layer that its class wants, on top of what is there.
template <class W, class... Args> W& openWindow(Args&&... args) {
    return W::layer()->template add<W>(std::forward<Args>(args)...);
}

/// The open window of that class, the topmost if there are several; null when none is open.
template <class W> W* findWindow() {
    for (auto window = Window::open().rbegin(); window != Window::open().rend(); ++window)
        if (W* found = dynamic_cast<W*>(*window)) return found;
    return nullptr;
}

/// A window enters itself in its own .cpp, under the name of its class, with the types that its constructor
/// takes and, where menus list it, how they offer it:
///     template <> const bool entered<CityTaxWin> = enterWindow<CityTaxWin, CityId>({"调整税率", mayTax});
/// A menu hands it the place and the player's power. `sample` opens one to look at, for a window whose types
/// alone don't say what it needs; a test opens them all.
template <class W> const bool entered = false;

template <class W, class... Args, std::size_t... i>
stage::DisplayObject* openWith(const void* const* arguments, std::index_sequence<i...>) {
    return &openWindow<W>(*static_cast<const Args*>(arguments[i])...);
}
template <class W, class... Args>
bool enterWindow(windows::Offer offer = {}, std::function<stage::DisplayObject*()> sample = nullptr) {
    if constexpr (((std::is_same_v<Args, CityId> || std::is_same_v<Args, InfluenceId>)&&...)) {
        if (!offer.open)
            offer.open = []([[maybe_unused]] CityId place) {
                openWindow<W>(std::get<Args>(std::pair(place, GlobalConstant::InfluenceID))...);
            };
    }
    windows::offer(offer);
    auto open = [](const void* const* arguments) {
        return openWith<W, Args...>(arguments, std::index_sequence_for<Args...>());
    };
    return windows::enter(windows::className(typeid(W)),
                          {{typeid(Args)...}, open, offer.places, std::move(sample)});
}

/// What the back key and the right click do first: one window closes, or nothing happens because the game is
/// busy or the window on top wants an answer. False when nothing is open, and the caller asks about the end
/// of the turn or the game.
bool goBack();

/// Lets the keyboard reach the windows, as long as the stage lives.
void listenToKeys();

/// Makes the kit's own kinds of part (`portrait`, `help` …) known to layouts. Windows do it by themselves.
void registerKitParts();
/// What the interface needs once, after `openScreen`: the click of buttons, the keyboard, and the box that
/// shows what rules wait for.
void startKit();
