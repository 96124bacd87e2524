#include "kit/Search.h"
#include "core/Member.h"
#include "stage/Font.h"
#include "stage/Utf8.h"

static std::string drawn(const std::string& text, const stage::Forms& forms) {
    const std::u32string written = stage::fromUtf8(text);
    std::u32string all;
    for (std::size_t at = 0; at < written.size(); ++at) all += forms.drawn(written, at);
    return stage::toUtf8(all);
}

bool isFoundBy(const std::string& name, const std::string& typed) {
    if (name.find(typed) != name.npos) return true;
    const stage::Forms* forms = stage::findForms(settings().TextFont);
    return forms && drawn(name, *forms).find(drawn(typed, *forms)) != name.npos;
}
