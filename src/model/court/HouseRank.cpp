#include "model/court/HouseRank.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesInfluence.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include <algorithm>

std::vector<const OfficeRow*> HouseRank::ranks(Kind kind) {
    if (!courtPower()) return {};
    auto all = story().getInfluenceAllConfermentList(courtPower()->InfluenceID, {kind});
    std::erase_if(all, [](auto* rank) { return rank->Offical.items.empty(); });
    if (kind >= Empress) all.resize(std::min<std::size_t>(all.size(), 1));
    std::ranges::stable_sort(all, std::greater(), &OfficeRow::MinCredit);
    return all;
}
std::string HouseRank::nameOf(const OfficeRow& rank) {
    return courtPower() ? rank.Offical.of(courtPower()->CultureID) : "";
}
Hero* HouseRank::holder(const OfficeRow& rank) {
    const auto holders =
        courtPower() ? story().getOffical2Hero(courtPower()->InfluenceID, rank.ID) : std::vector<Hero*>();
    return holders.empty() ? nullptr : holders.front();
}

bool HouseRank::isOpen(const OfficeRow& rank) {
    const Hero* one = holder(rank);
    return !one || one->IdentityID == identity::Captive;
}

std::vector<Hero*> HouseRank::candidates(Kind kind) {
    if (!courtPower()) return {};
    const HeroId ruler = courtPower()->LeaderID;
    const bool women = kind == Consort || kind == Empress;
    std::vector<Hero*> all = women            ? story().getHeroWife(ruler)
                             : kind == Prince ? story().getHeroBrotherRetire(ruler)
                                              : story().getHeroBrother(ruler);
    // Empress and heir rise out of the ranks, and nobody makes them fall back.
    const auto related = ranks(Kind(kind >= Empress ? kind - 2 : kind + 2));
    std::erase_if(all, [&](const Hero* one) {
        return one->HealthyID != health::Adult || one->getHeroAge() < 18 ||
               (one->InfluenceID && one->InfluenceID != courtPower()->InfluenceID) ||
               one->IdentityID == identity::Captive ||
               (std::ranges::count(related, one->OfficalID, &OfficeRow::ID) > 0) != (kind >= Empress);
    });
    return all;
}

std::string HouseRank::whyNobody(Kind kind) {
    const bool women = kind == Consort || kind == Empress;
    if (kind < Empress || candidates(Kind(kind - 2)).empty())
        return women ? "没有年满十八的妃嫔可以册封。" : "没有年满十八的皇子可以册封。";
    return std::string(women ? "皇后从受封的妃嫔中选立。" : "太子从受封的皇子中选立。") +
           (!courtPower() || courtPower()->CultureID != culture::Han ? "唯有汉族的皇帝才能行此册封。"
            : women ? "请先在礼部尚书处册封妃嫔。"
                    : "请先在礼部尚书处敕封皇族。");
}

std::string HouseRank::refusal() const {
    const auto all = ranks(kind);
    const auto chosen = std::ranges::find(all, rank, &OfficeRow::ID);
    if (chosen == all.end()) return "本势力没有这个名位。";
    if (!isOpen(**chosen)) return nameOf(**chosen) + "已被册封。";
    return std::ranges::count(candidates(kind), person, &Hero::HeroID) ? "" : "请选择人物。";
}

Outcome HouseRank::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& one = *getHero(person);
    one.setOffical2(courtPower()->InfluenceID, rank);
    if (kind == Consort) return done("臣妾，谢主隆恩。");
    if (kind == Prince) return done("儿臣，谢主隆恩。");
    const int repute = std::max(1, cut(getMathSQRT(one.Credit * 0.01)));
    for (City* place : courtPower()->getCityList()) place->ShengYu += repute, place->dealData();
    picture = kind == Empress ? notice::QueenNamed : notice::HeirNamed;
    notice = "册封" + one.getFullName() + "为" + one.getOffical() + "。";
    return done("皇恩浩荡，谢主隆恩。");
}
