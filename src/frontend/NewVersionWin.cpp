#include "kit/Window.h"
#include "online/NetData.h"

/// A newer version is out: which, since when, what is new in it, and its page.
class NewVersionWin : public Window {
  public:
    NewVersionWin(const std::string& version, const std::string& date, const std::string& description,
                  const std::string& download);
};

template <>
const bool entered<NewVersionWin> =
    enterWindow<NewVersionWin, std::string, std::string, std::string, std::string>({}, [] {
        return &openWindow<NewVersionWin>("1.3.0", "2027-01-01", "新的剧本，更快的回合。", "");
    });

NewVersionWin::NewVersionWin(const std::string& version, const std::string& date,
                             const std::string& description, const std::string& download)
    : Window("NewVersionWin") {
    setText("txtVersion", version);
    setText("txtDateTime", date);
    setText("txtDescription", description);
    onClick("mConfirm", [this, download] {
        close();
        if (!download.empty()) visitPage(download);
    });
}
