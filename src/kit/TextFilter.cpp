#include "kit/TextFilter.h"
#include "core/DataFolder.h"
#include "core/Text.h"
#include "stage/Files.h"
#include <unordered_map>

namespace {

/// Entries by their first byte: a text is looked through once.
using Words = std::unordered_map<char, std::vector<std::string>>;

/// Could the replacement, once it stands in a text, become part of a match? Then filtering twice would change
/// the text.
bool meetsReplacement(const std::string& word) {
    const std::string phrase = DEFAULT_TEXT_FILTER;
    if (phrase.find(word) != phrase.npos) return true;
    for (std::size_t n = 1; n < std::min(word.size(), phrase.size() + 1); ++n)
        if (phrase.ends_with(word.substr(0, n)) || phrase.starts_with(word.substr(word.size() - n)))
            return true;
    return false;
}

const Words& words() {
    static const Words all = [] {
        Words list;
        auto text = stage::files::readText(stage::files::programFile("text/banned-words.txt"));
        for (std::string& word : split(text.value_or(""), '\n')) {
            if (word.ends_with('\r')) word.pop_back();
            if (word.empty() || word.starts_with("# ")) continue;
            if (meetsReplacement(word))
                Log("text/banned-words.txt: \"" + word + "\" would meet the replacement and is left out");
            else list[word[0]].push_back(word);
        }
        return list;
    }();
    return all;
}

} // namespace

std::string useTextFilter(const std::string& text, const std::string& replacement) {
    std::string clean;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t match = 0;
        if (auto found = words().find(text[at]); found != words().end())
            for (auto& word : found->second)
                if (text.compare(at, word.size(), word) == 0) {
                    match = word.size();
                    break;
                }
        if (match) clean += replacement;
        else clean += text[at], match = 1;
        at += match;
    }
    return clean;
}
