#include "model/court/Decree.h"
#include "model/influence/Announce.h"

void tellDecree(const std::string& words, CityId place, int kind) {
    announce(kind, words, GlobalConstant::InfluenceID, place);
}
void tellLapse(const std::string& decree, const std::string& why, const std::string& lost, CityId place) {
    tellDecree(decree + "中止：" + why + (lost.empty() ? "。" : "，" + lost + "。"), place);
}
