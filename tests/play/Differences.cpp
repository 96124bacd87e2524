#include "play/Differences.h"
#include "data/GameFile.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <cctype>

std::vector<SqlTable> records() {
    const StoryInfo& game = story();
    std::vector<SqlTable> all;
    auto take = [&](const auto&... tables) {
        auto copy = [&](const auto& table) {
            const TableInfo& info = tableOf<std::decay_t<decltype(*table.begin())>>();
            all.push_back(gamefile::empty(info));
            for (auto& record : table) gamefile::add(all.back(), info, &record);
        };
        (copy(tables), ...);
    };
    take(game.tHero, game.tCity, game.tArmy, game.tInfluence, game.tItem, game.tCitySpeciality,
         game.tRoundAction, game.tTradeCountry, game.tInfluenceLeague, game.tHeroMarry,
         game.tTradeCountryRecord);
    return all;
}

/// The names between the first brackets of "insert into hero (ID, Name …) values (…)".
static std::vector<std::string> columnsOf(const SqlTable& table) {
    std::vector<std::string> names{""};
    for (char c : table.insert.substr(table.insert.find('(') + 1)) {
        if (c == ')') break;
        if (c == ',') names.emplace_back();
        else if (c != ' ' && c != '"' && c != '`') names.back() += c;
    }
    return names;
}

std::vector<std::string> differences(const std::vector<SqlTable>& before,
                                     const std::vector<SqlTable>& after) {
    std::vector<std::string> all;
    for (std::size_t i = 0; i < before.size(); ++i) {
        const SqlTable &was = before[i], &is = after[i];
        if (was.rows() != is.rows())
            all.push_back(was.name + " had " + std::to_string(was.rows()) + " rows and has " +
                          std::to_string(is.rows()));
        if (was.rows() != is.rows() || was.values == is.values) continue;
        const auto names = columnsOf(was);
        const std::size_t width = std::size_t(was.columns);
        for (std::size_t column = 0; column < width; ++column)
            for (std::size_t at = column; at < was.values.size(); at += width)
                if (!(was.values[at] == is.values[at])) {
                    all.push_back(was.name + " " + was.values[at - column].text() + ": " + names[column] +
                                  " was " + was.values[at].text().substr(0, 60) + " and is " +
                                  is.values[at].text().substr(0, 60));
                    break;
                }
    }
    return all;
}

std::string kindOf(const std::string& words) {
    std::string kind, word;
    auto end = [&] {
        bool named = word.empty();
        for (unsigned char c : word) named |= c >= 0x80 || std::isdigit(c);
        if (!named) kind += (kind.empty() ? "" : " ") + word;
        word.clear();
    };
    bool quoted = false;
    for (char c : words) {
        if (c == '"') quoted = !quoted;
        else if (quoted) continue;
        else if (c == ' ' || c == '\n') end();
        else word += c;
    }
    end();
    return kind;
}
