#include "model/influence/Announce.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/world/World.h"

void announce(TurnResult line) {
    if (GlobalConstant::world) GlobalConstant::world->reports<TurnResult>().push_back(std::move(line));
}
void announce(const NewsKind& type, const std::string& text, InfluenceId whose, CityId place) {
    announce({.type = type, .content = text, .city = place, .influence2 = whose});
}
void announceOf(const NewsKind& type, const City& place, const std::string& words, int gain) {
    announce({.type = type,
              .content = place.Name + words + (gain ? "+" + std::to_string(gain) + "。" : ""),
              .city = place.CityID,
              .influence2 = place.InfluenceID,
              .alike = {.words = words, .gain = gain}});
}
std::string someOf(std::vector<std::string> names, const std::string& unit, std::size_t least) {
    const std::size_t count = names.size();
    names.resize(std::min(count, std::max<std::size_t>(least, 4)));
    return join(names, "、") + (count > names.size() ? "等" + std::to_string(count) + unit : "");
}
std::string withOwner(InfluenceId power, const std::string& army) {
    if (GlobalConstant::isPlayer(power)) return "我方" + army;
    const Influence* owner = getInfluence(power);
    return owner && !army.starts_with(owner->InfluenceName) ? owner->InfluenceName + "的" + army : army;
}
void notify(Notice page) {
    if (GlobalConstant::world) GlobalConstant::world->reports<Notice>().push_back(std::move(page));
}
void notify(int type, const std::string& text, const std::string& title) {
    notify({.type = type, .content = text, .title = title});
}
void notifyOf(int type, const Hero& person, const std::string& fate) {
    const std::string name = person.getFullName();
    notify({.type = type, .content = name + fate + "。", .person = name, .fate = fate});
}
void notifySubmission(const Influences& vassals, const Influence& lord) {
    Notice page{.type = notice::Submission};
    for (const Influence* one : vassals) {
        page.content += (page.content.empty() ? "" : ",") + one->InfluenceName;
        page.vassals.push_back(one->InfluenceID);
    }
    page.content += "已成为" + lord.InfluenceName + "的附属国。";
    notify(page);
}
void bookMoney(const Influence& power, const char* key, double amount) {
    if (power.isPlayer() && GlobalConstant::world) GlobalConstant::world->addUseMoney(key, amount);
}
void bookFood(const Influence& power, const char* key, double amount) {
    if (power.isPlayer() && GlobalConstant::world) GlobalConstant::world->addUseFood(key, amount);
}
void remember(Hero& person, const std::string& text) { person.setHistory(story().nGameRounds, text); }
