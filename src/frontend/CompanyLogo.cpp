#include "frontend/CompanyLogo.h"

static const WindowEntry<CompanyLogo> entry("CompanyLogo");

CompanyLogo::CompanyLogo() : OpeningScreen("CompanyLogo") {
    fade(true, 1, [this] {
        after(1000, [this] {
            fade(false, 1, [this] {
                windows::open("PublicTipsWin");
                close();
            });
        });
    });
}
