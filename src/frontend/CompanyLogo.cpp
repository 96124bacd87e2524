#include "frontend/CompanyLogo.h"

static const WindowEntry<CompanyLogo> entry("CompanyLogo");

CompanyLogo::CompanyLogo() : OpeningScreen("CompanyLogo") {
    auto goOn = [this] {
        windows::open("PublicTipsWin");
        close();
    };
    onTouch(goOn);
    fade(true, 1, [this, goOn] { after(1000, [this, goOn] { fade(false, 1, goOn); }); });
}
