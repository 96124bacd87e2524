#include "data/Lists.h"
#include <strings.h>

TradeCountries StoryInfo::getTradeCountryList() const {
    TradeCountries list = all(tTradeCountry);
    std::stable_sort(list.begin(), list.end(),
                     [](auto* a, auto* b) { return strcasecmp(a->Name.c_str(), b->Name.c_str()) < 0; });
    return list;
}
std::vector<const TradeRecordRow*> StoryInfo::getTradeCountryRecordByID(CountryId country) const {
    std::vector<const TradeRecordRow*> result;
    for (auto& record : tTradeCountryRecord)
        if (record.CountryID == country) result.push_back(&record);
    return result;
}
std::int64_t StoryInfo::getTradeGain2Year(int year) const {
    std::int64_t gain = 0;
    for (auto& record : tTradeCountryRecord)
        if (record.GameRounds >= year * 36 && record.GameRounds < year * 36 + 36) gain += record.Gain;
    return gain;
}
void StoryInfo::addTradeCountryRecord(TradeRecordRow record) {
    record.GameRounds = nGameRounds;
    tTradeCountryRecord.push_back(std::move(record));
}
