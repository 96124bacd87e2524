#pragma once
#include "core/Id.h"
#include "kit/Menu.h"
#include "kit/Window.h"

class City;

/// What every window about a place shows: the place seen from near, who governs it, and its figures on pages.
/// Whoever derives from it adds what can be done there, as buttons in one row. Whose place it is, is asked
/// again at each refresh: it may fall while the window is open.
class PlaceWindow : public Window {
  public:
    void refresh() override;

  protected:
    explicit PlaceWindow(CityId city);

    /// An order in the row at the foot. `refusal` says why it can't be given; it is asked at each refresh.
    stage::Button& addOrder(const std::string& caption, std::function<void()> action,
                            std::function<std::string()> refusal = nullptr);
    /// The order or the menu of orders of that caption (screens/city/PlaceOrders.h).
    void addOrder(const std::string& caption);
    void addMenu(const std::string& caption, std::function<std::string()> refusal = nullptr);

    const City* place() const;
    std::string notOurs() const; ///< the refusal of orders that only the owner can give; else empty
    virtual void showAdvice(const City& city); ///< what the place needs now, and the buttons that do it

    CityId city;
    bool knowsAll = false; ///< shows also what others keep to themselves, and changes nothing

  private:
    struct Order {
        stage::Ref<stage::Button> button;
        std::function<std::string()> refusal;
    };
    std::vector<Order> orders;
    void showGovernor(const City& city);
    void showState(const City& city);
    void showGoods(const City& city);
    void showGrowth(const City& city);
    void dismissGovernor();
};
