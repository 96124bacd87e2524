#pragma once
#include "kit/SortedList.h"
#include "kit/Window.h"

/// One of a few names. `then` gets its place in the list when the player confirms, -1 when he has left none
/// chosen.
///     chooseOne("加强幅度", {"增加壹成", "增加两成"}, share, whileOpen([this](int i) { share = i; }));
struct Option {
    std::string name;
    std::string note; ///< small, to the right
    bool on = true;   ///< one that is off can't be chosen
    Option(const char* name) : name(name) {}
    Option(std::string name, std::string note = "", bool on = true)
        : name(std::move(name)), note(std::move(note)), on(on) {}
};
void chooseOne(const std::string& title, const std::vector<Option>& options, int chosen,
               std::function<void(int)> then);

class CommonSelectWin : public Window {
  public:
    CommonSelectWin(const std::string& title, const std::vector<Option>& options, int chosen,
                    std::function<void(int)> then);
};

/// The ground of all pickers: a table, its choice, 全部 where several can be chosen, 筛选 where `filter` is
/// given. A picker of officers or places derives from it, or is one call:
///     chooseFrom<Army>("选择部队", columns, armies, chosen, 1, whileOpen([this](auto armies) { … }));
class ChooseWin : public Window {
  public:
    ChooseWin(const std::string& title, int most);
    SortedList& list() { return part<SortedList>("mList"); }
    std::function<void()> confirmed;
    void setFilter(std::function<void()> open);       ///< shows the button 筛选
    void offerNone(const std::string& text = "不设"); ///< shows a button for it: nobody is an answer, too
    void refresh() override;

  private:
    void answer();
    void showChoice();
};

template <class T>
ChooseWin& chooseFrom(const std::string& title, const std::vector<Column<T>>& columns,
                      const std::vector<T*>& records, const std::vector<T*>& chosen, int most,
                      std::function<void(std::vector<T*>)> then) {
    auto& window = openWindow<ChooseWin>(title, most);
    SortedList& list = window.list();
    list.setColumns(columns);
    if (columns.size() > 1) list.sortBy(1); // the figure that matters most stands first
    list.setRows(records);
    list.setChosen(chosen);
    window.refresh();
    window.confirmed = [&list, then = std::move(then)] { then(list.template chosen<T>()); };
    return window;
}
