#include "screens/realm/CityYears.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include <cmath>

std::vector<YearTotal> yearTotals(InfluenceId power) {
    std::vector<YearTotal> all;
    const auto years = story().getInfluenceCityData(power);
    for (auto year = years.rbegin(); year != years.rend(); ++year) {
        YearTotal total{year->first, std::to_string(year->first) + "年"};
        if (GlobalConstant::isPlayer(power)) total.trade = double(story().getTradeGain2Year(year->first));
        total.economy = total.trade;
        for (auto& [city, record] : year->second) {
            total.people += record->people;
            total.economy += std::trunc(record->fund) + std::trunc(record->use_speciality) +
                             std::trunc(record->build_money) + std::trunc(record->tax_value);
            if (!record->year.empty()) total.caption = record->year + "年";
        }
        all.push_back(std::move(total));
    }
    return all;
}

std::vector<CityYearLine> cityYear(InfluenceId power, int year) {
    std::vector<CityYearLine> lines;
    const auto years = story().getInfluenceCityData(power);
    auto found = years.find(year);
    if (found == years.end()) return lines;
    for (auto& [id, record] : found->second) {
        if (!getCity(id)) continue;
        CityYearLine line{id,
                          0,
                          std::trunc(record->fund),
                          std::trunc(record->use_speciality),
                          std::trunc(record->tax_value),
                          std::trunc(record->production)};
        line.economy = line.trade + line.use + line.tax + std::trunc(record->build_money);
        lines.push_back(line);
    }
    return lines;
}
