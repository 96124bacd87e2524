#include "frontend/NewVersionWin.h"
#include "stage/Services.h"

template <>
const bool
    entered<NewVersionWin> = enterWindow<NewVersionWin, std::string, std::string, std::string, std::string>();

NewVersionWin::NewVersionWin(const std::string& version, const std::string& date,
                             const std::string& description, const std::string& download)
    : Window("NewVersionWin") {
    setText("txtVersion", version);
    setText("txtDateTime", date);
    setText("txtDescription", description);
    onClick("mConfirm", [this, download] {
        if (!download.empty()) stage::platform::openPage(download);
        close();
    });
}
