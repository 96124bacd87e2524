#include "model/court/Focus.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/court/Meeting.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Focus> = enterKind<Focus>();

std::string Focus::names() const {
    std::string all;
    for (auto& [name, more] : goods) all += (all.empty() ? "" : "、") + name;
    return all;
}
void Focus::onLastDay() const {
    if (const Influence* ours = getInfluence(power); ours && ours->isPlayer())
        tellDecree(names() + "集中生产期满，产量复归平常。");
}
std::string Focus::line() const {
    return goods.empty() ? ""
                         : "集中生产" + names() + "，产量预计增加" +
                               std::to_string(cut(goods.begin()->second * 100)) + "%。";
}

FocusOrder FocusOrder::proposal() {
    FocusOrder order;
    if (const Hero* able = bestForErrand(order.officials(), [](const Hero& hero) {
            return hero.getHeroTotal() + 100 * (hero.ShenGong > 0);
        }))
        order.official = able->HeroID;
    const Meeting* court = Meeting::held(); // what is worth its price, if we can spare the money
    if (!court) return order;
    const Demand demand(*court->getPower());
    double most = 0;
    FocusOrder trial = order;
    for (const std::string& name : order.offered())
        for (trial.goods = name, trial.boost = 0; trial.boost < int(std::size(boosts)); ++trial.boost)
            if (const double gain = demand.worthOf(name, trial.more()) - trial.price();
                gain > most && trial.price() <= court->getPower()->Money / 10)
                order = trial, most = gain;
    return order;
}
std::vector<Hero*> FocusOrder::officials() const { return freeAtCourt(); }
std::vector<std::string> FocusOrder::offered() const {
    std::vector<std::string> all;
    const Meeting* court = Meeting::held();
    if (!court) return all;
    const auto ours = story().getInfluenceResource(court->power);
    for (const Speciality* sample : story().getNewCitySpecialityList2Stratagem())
        if (ours.contains(sample->Name) && !std::ranges::count(all, sample->Name) &&
            std::ranges::none_of(running<Focus>(court->power), [&](const Action* action) {
                return contentOf<Focus>(*action).goods.contains(sample->Name);
            }))
            all.push_back(sample->Name);
    return all;
}

static std::vector<Speciality*> stocksOf(const std::string& goods) {
    const Meeting* court = Meeting::held();
    return court ? story().getCitySpecialityByName(court->power, goods) : std::vector<Speciality*>();
}
int FocusOrder::made() const {
    int all = 0;
    for (const Speciality* stock : stocksOf(goods)) all = sum(all, stock->getSpecialityAdd());
    return all;
}
GoodsGain FocusOrder::more() const {
    GoodsGain all;
    for (const Speciality* stock : stocksOf(goods)) all += gainedBy(boosts[boost].more, *stock, days / 10);
    return all;
}
int FocusOrder::moreStored() const { return cut(more().stored / (days / 10)); }
int FocusOrder::price() const {
    const Meeting* court = Meeting::held();
    const Hero* hero = getHero(official);
    if (!court || !hero) return 0;
    const double skill = hero->getHeroTotal() + court->getPower()->Famous + (hero->ShenGong > 0 ? 100 : 0);
    double value = 0;
    for (const Speciality* stock : stocksOf(goods))
        value += stock->getSpecialityAdd2Pure() * std::pow(1 + boosts[boost].more, 3) * stock->Buy * 50000;
    return skill > 0 ? cut(std::ceil(value / skill)) : 0;
}

Prospects FocusOrder::prospects() const {
    return {{"需要金钱", std::to_string(price()) + "两"},
            {"所得共值", std::to_string(cut(more().worth)) + "两"},
            {"每旬产量", std::to_string(made()) + "份"},
            {"每旬多存", std::to_string(moreStored()) + "份"},
            {"持续时间", std::to_string(days) + "天"}};
}
std::string FocusOrder::vain() const {
    if (made() <= 0) return "各地眼下产不出" + goods + "，督办也无用。";
    return more().worth < 1 ? "我方库房将满，多产的无处可用。" : "";
}
std::string FocusOrder::advice() const {
    const GoodsGain more = this->more();
    return (price() > more.worth ? "所费远多于所得，急需此物才值得。" : "") + more.surplus() +
           "各地都加紧生产。金钱留在朝会所在的城市，负责的官员随即离席督办。";
}
std::string FocusOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择人物。";
    const auto offered = this->offered();
    if (offered.empty()) return "我方没有可以集中生产的特产。";
    if (!std::ranges::count(offered, goods)) return "请选择特产。眼下没有值得催办的，不如缓行。";
    return court->getPower()->Money < price() ? "金钱不足。" : vain();
}
Outcome FocusOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    if (!court.commission(Focus{court.power, {{goods, boosts[boost].more}}}, days, official, court.getPlace(),
                          price()))
        return refused("此令未能下达。");
    std::erase(court.attendees, official);
    return done("爱卿乃吾之左膀右臂，就按卿家的意思去办。");
}
