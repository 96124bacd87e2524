#include "kit/Choose.h"
#include "kit/Alerts.h"

using namespace stage;

void chooseOne(const std::string& title, const std::vector<Option>& options, int chosen,
               std::function<void(int)> then) {
    auto& window = openWindow<CommonSelectWin>(title, options, chosen, std::move(then));
    if (chosen > 0) window.find<ListView>("mContent")->showRow(chosen); // it may stand far down
}

CommonSelectWin::CommonSelectWin(const std::string& title, const std::vector<Option>& options, int chosen,
                                 std::function<void(int)> then)
    : Window("CommonSelectWin") {
    setText("mCommonSelectWin", title);
    auto& list = part<ListView>("mContent");
    list.makeRow = [options](Box& row, int index) {
        auto& made = buildLayout(row, "CommonSelectItem");
        stage::part<TextField>(made, "txtName").setText(options[index].name);
        stage::part<TextField>(made, "txtNote").setText(options[index].note);
        if (!options[index].on) row.alpha = 0.5;
    };
    list.setCount(int(options.size()));
    list.setChosen(chosen);
    list.rowClicked = [&list, options, isFirst = true](int index) mutable {
        if (!options[index].on) return;
        const bool frees = !std::exchange(isFirst, false) && index == list.chosen(); // as in a SortedList
        list.setChosen(frees ? -1 : index);
    };
    onClick("mConfirm", [this, &list, then = std::move(then)] {
        auto next = then;
        int choice = list.chosen();
        close();
        if (next) next(choice);
    });
}

ChooseWin::ChooseWin(const std::string& title, int most) : Window("ChooseWin") {
    setText("mPanel", title);
    setShown("mFilter", false);
    setShown("mSelectAll", most > 1);
    list().most = most;
    list().isOwnChoice = most > 1;
    list().onChoice = [this] { showChoice(); };
    onClick("mSelectAll", [this] { list().chooseAll(); });
    onClick("mConfirm", [this] { answer(); });
    showChoice();
}

void ChooseWin::answer() {
    auto then = confirmed;
    close();
    if (then) then();
}

void ChooseWin::setFilter(std::function<void()> open) {
    setShown("mFilter", true);
    onClick("mFilter", std::move(open));
}

void ChooseWin::offerNone(const std::string& text) {
    setText("mNone", text);
    setShown("mNone", true);
    onClick("mNone", [this] { list().choose(-1), answer(); });
}

void ChooseWin::refresh() { allow("mConfirm", list().count() ? "" : list().empty); }

void ChooseWin::showChoice() {
    int chosen = int(list().chosen<void>().size()), most = list().most;
    setText("txtChosen",
            most > 1 && most < 1000 ? "已选 " + std::to_string(chosen) + "／" + std::to_string(most) : "");
}
