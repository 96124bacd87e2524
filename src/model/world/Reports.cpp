#include "model/world/Reports.h"
#include "stage/Text.h"
#include "stage/Utf8.h"
#include "stage/TextLayout.h"

static std::string in(const char* color, const std::string& text) {
    return std::string("<font color='") + color + "'>" + stage::escapeMarkup(text) + "</font>";
}
std::string inYellow(const std::string& text) { return in("#FFFF00", text); }
std::string inGreen(const std::string& text) { return in("#00FF00", text); }
std::string inRed(const std::string& text) { return in("#FF0000", text); }
std::string withoutColours(const std::string& markup) { return stage::toUtf8(stage::parseMarkup(markup).letters); }
