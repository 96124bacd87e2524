#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/CourtOrder.h"
#include "model/court/Subjects.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

/// What the meeting orders for a boy and for an army.

namespace {
struct Teaching : CourtKind { ///< "教导子弟"
    Teaching() {
        number = 5, target = Pupil, wanted = "子弟", figures = "智谋 武艺 学识", brings = "", grants = false;
        terms = {}, noTarget = "势力中没有未成年的男孩。";
    }
    std::vector<Hero*> children(const Meeting& court) const override {
        return court.getPower()->getInfluenceChildren();
    }
    std::vector<std::string> choices(const CourtOrder&) const override { return namesOf(subjects()); }
    int choicesToTry(const std::vector<City*>&) const override { return int(subjects().size()); }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return subjects()[std::size_t(order.choice)].knows(hero);
    }
    std::string gains(const CourtOrder& order) const override { return order.gain() > 0 ? "能教" : "不能教"; }
    Merit merit(const CourtOrder& order, bool) const override {
        return {"能否胜任", gains(order), order.gain()};
    }
    std::string vain(const CourtOrder& order) const override {
        return order.gain() <= 0 ? "此人不擅长这一科，孩子学不到东西。" : "";
    }
    std::string advice(const CourtOrder&) const override { return "一位官员教一课，当场见效。"; }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        const Hero& teacher = *getHero(order.official);
        Hero& pupil = *getHero(order.child);
        court.settle(order.official);
        const std::string learned = teach(subjects()[std::size_t(order.choice)], teacher, pupil);
        pupil.dealData();
        return done("陛下，" + pupil.getFullName() + "在" + teacher.getFullName() + "教导下，学有所成。" +
                    learned);
    }
};

struct Drilling : CourtKind { ///< "训练部队"
    Drilling() {
        number = 10, target = Troops, wanted = "部队", figures = "统帅 武艺 军心", terms = {{"", 30}};
        noTarget = "与会者中没有部队的主帅、副将或参谋，太守兼领的不算。";
    }
    std::vector<Army*> armies(const Meeting& court) const override {
        std::vector<Army*> all;
        for (const Hero* hero : court.present())
            if (hero->getMeetingOffical() > 1)
                if (Army* army = story().getArmyJob(hero->HeroID).front();
                    !std::ranges::count(all, army) && running<Drill>(army->ArmyID).empty())
                    all.push_back(army);
        return all;
    }
    std::vector<std::string> choices(const CourtOrder&) const override { return namesOf(drills()); }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return std::floor(std::sqrt(1 + order.money * 0.0001) *
                          (1 + hero.Control * 0.02 + hero.Power * 0.001 + (hero.JunXin > 0 ? 0.05 : 0) +
                           (hero.JiLi > 0 ? 0.03 : 0)));
    }
    std::string expected(const CourtOrder& order) const override {
        return "30天后" + std::string(drills()[std::size_t(order.choice)].raises) + "增加" + gains(order);
    }
    double worth(const CourtOrder& order) const override { // the largest of those that gain as much
        const Army* troops = getArmy(order.army);
        return order.gain() + (troops ? troops->getArmyCount() / 1e7 : 0);
    }
    std::string advice(const CourtOrder&) const override { return "期满时在任的主帅、副将、参谋受训。"; }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        const Army& troops = *getArmy(order.army);
        return order.commission(
            court, Drill{order.army, order.choice, cut(order.gain())}, getCity(troops.Position),
            "陛下，" + troops.Name + "将" + std::to_string(order.days()) + "天后完成部队训练。");
    }
};
} // namespace

std::vector<const CourtKind*> ordersForPeople() {
    static const Teaching teaching;
    static const Drilling drilling;
    return {&teaching, &drilling};
}
