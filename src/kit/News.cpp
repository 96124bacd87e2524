#include "kit/News.h"
#include "core/Text.h"
#include "stage/Theme.h"
#include <cstdio>

std::string newsMarkup(std::string markup, ReadOn ground) {
    static constexpr const char* marks[][3] = {{"#FFFF00", "newsName", "newsNameDeep"},
                                               {"#00FF00", "newsPlace", "newsPlaceDeep"},
                                               {"#FF0000", "newsLoss", "newsLossDeep"}};
    for (auto& mark : marks) {
        char color[8];
        std::snprintf(color, sizeof color, "#%06x",
                      stage::Theme::current().color(mark[ground == ReadOn::Paper ? 2 : 1]));
        markup = ReplaceAll(std::move(markup), mark[0], color);
    }
    return markup;
}
