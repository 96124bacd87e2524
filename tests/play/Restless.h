#pragma once
#include "frontend/Game.h"
#include "stage/Driver.h"
#include "stage/Stage.h"
#include "stage/TempFolder.h"
#include <deque>
#include <functional>
#include <map>
#include <random>
#include <set>

class Accounts;
class City;
class Window;

/// A player without an aim who never tires. He opens a story as some power, gives orders, taps whatever he
/// finds in forms, lists, menus and on the map, answers questions at random, resizes the window, takes over
/// other powers, saves, loads and ends rounds, and watches what can't be right in any game. His luck is
/// fixed: with the same one he does the same again.
class Restless {
  public:
    /// He begins up to so many years after the story.
    explicit Restless(std::uint64_t luck, int years = 0);
    ~Restless();
    void play(int rounds);

    /// What he found, each once: its kind, what he saw, his luck and the last twenty taps. It also goes to
    /// the standard error at once, and so does a crash or a program that hangs.
    std::vector<std::string> faults;
    int taps = 0, ordersGiven = 0, roundsPlayed = 0;
    std::string lastTaps() const;

  private:
    struct Part { ///< something that answers a tap
        stage::Ref<stage::DisplayObject> object;
        stage::Point at;
        std::string name;
        std::string group; ///< the rows of a list count as one part
    };
    void begin();
    void visit();
    void step();
    void orderSomething(const std::string& wanted = "");
    bool holdCourt();
    void giveUpPlaces();
    void giveLand();
    void tapTheLand(const City* place = nullptr);
    void endRound();
    void takeOver();
    void saveAndLoad();
    void resize();
    void goHome() { goBackTo(nullptr); }
    void goBackTo(Window* window);            ///< null: the bare map
    using Tried = std::map<std::string, int>; ///< how often which part was tapped
    void leave(Window& window, Tried& tried);

    bool isHome() const;
    Window* topWindow() const;
    std::vector<Part> parts() const; ///< of what lies on top
    void collect(const stage::Container& in, const std::string& group, std::vector<Part>& into) const;
    bool tapNamed(const std::string&name), tapWritten(const std::string&text);
    void tapRow();
    void tapEntry();
    void fillIn();
    void tap(const Part& part);
    void key(int key, const std::string& name);
    void note(const std::string& tap);
    void wait(double seconds);

    void look(); ///< at the window on top: is each text whole?
    void checkGame(const std::string& after);
    void check(const Accounts& before, const std::string& window, bool order);
    void tell(const std::string& kind, const std::string& words);

    int draw(int most) { return int(dice() % std::uint64_t(std::max(1, most))); } ///< 0 up to `most` - 1
    bool maybe(int percent) { return draw(100) < percent; }
    template <class T> const T& one(const std::vector<T>& list) {
        return list[std::size_t(draw(int(list.size())))];
    }

    const std::uint64_t luck;
    const int years;
    std::mt19937_64 dice;
    TempFolder home;
    stage::Stage stage;
    stage::Driver player{stage};
    Game game{stage};
    std::deque<std::string> last;
    Tried chosen; ///< entries of menus
    std::string lastEntry;
    std::set<std::string> known, seen;
    std::string who;        ///< story and power
    std::string here;       ///< the place that he minds for a while, so that its orders meet one another
    std::size_t logged = 0; ///< how much of the error log was there already
    bool carriedOut = false;
};
