#include "model/court/Decree.h"
#include "core/GlobalConstant.h"
#include "model/world/World.h"

void tellDecree(const std::string& words, CityId place, int kind) {
    if (!GlobalConstant::world) return;
    TurnResult line{.type = kind, .content = words, .city = place, .influence1 = GlobalConstant::InfluenceID};
    GlobalConstant::world->reports<TurnResult>().push_back(line);
}
void tellLapse(const std::string& decree, const std::string& why, const std::string& lost, CityId place) {
    tellDecree(decree + "中止：" + why + (lost.empty() ? "。" : "，" + lost + "。"), place);
}
