#include "frontend/CompanyLogo.h"

template <> const bool entered<CompanyLogo> = enterWindow<CompanyLogo>();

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
