#include "model/search/Changes.h"
#include "core/Text.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <cstdlib>

static void add(std::string& text, const std::string& name, std::int64_t change) {
    if (change == 0) return;
    text += (text.empty() ? "" : "，") + name + (change > 0 ? "+" : "-") + doNumber(double(std::abs(change)));
}

std::string changesOf(const City& before, const City& after) {
    std::string text;
    for (auto& [value, name] : City::DEVELOPMENT) add(text, name, after.*value - before.*value);
    add(text, "人口", after.People - before.People);
    add(text, "田地", after.Area - before.Area);
    add(text, "兵役", after.NormalSoldier - before.NormalSoldier);
    add(text, "驻军", after.ArmyCount - before.ArmyCount);
    add(text, "伤兵", after.HurtSoldier - before.HurtSoldier);
    add(text, "税率", after.Tax - before.Tax);
    return text;
}
std::string changesOf(const Influence& before, const Influence& after) {
    std::string text;
    add(text, "金钱", after.Money - before.Money);
    add(text, "粮食", after.Food - before.Food);
    add(text, "声望", after.Famous - before.Famous);
    return text;
}
std::string changesOf(const Hero& before, const Hero& after) {
    std::string text;
    add(text, "统帅", after.Control - before.Control);
    add(text, "武艺", after.Power - before.Power);
    add(text, "智谋", after.Intelligence - before.Intelligence);
    add(text, "学识", after.Knowledge - before.Knowledge);
    return text;
}
