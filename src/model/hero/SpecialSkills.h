#pragma once
#include "model/hero/HeroFields.h"
#include <span>

class Hero;

/// The 32 special skills in the order of the record. Persons have them as levels; treasures, offices and
/// newcomers name them alike.
#define SPECIAL_SKILLS(X)                                                                                    \
    X(ChongFeng)                                                                                             \
    X(TuJi)                                                                                                  \
    X(FeiShe)                                                                                                \
    X(KuangNu)                                                                                               \
    X(TianHuo)                                                                                               \
    X(MieJue) X(ZhenShi) X(HuiTian) X(HuiQiang) X(FuYan) X(JuShi) X(ShenSu) X(FengRen) X(BenShou) X(YuSui)   \
        X(CheMie) X(FuBing) X(TouXi) X(FenLiang) X(XianJing) X(ShangCai) X(ShuiKe) X(RenDe) X(ShenNong)      \
            X(RaoLuan) X(GongXin) X(YiShu) X(JiLi) X(JunXin) X(TianJi) X(ShenGong) X(TanSuo)

#define MEMBER(skill) &HeroFields::skill,
inline constexpr int HeroFields::*specialSkills[] = {SPECIAL_SKILLS(MEMBER)};
#undef MEMBER
static_assert(std::size(specialSkills) == 32);

inline constexpr int HeroFields::*abilities[] = {&HeroFields::Control, &HeroFields::Power,
                                                 &HeroFields::Intelligence, &HeroFields::Knowledge};
/// What each of them lacks until he is well, and what office and treasures lift above the limit. Whoever adds
/// to an ability leaves this alone, so that the healthy man has all of it.
inline constexpr int HeroFields::*lostAbilities[] = {&HeroFields::ControlLost, &HeroFields::PowerLost,
                                                     &HeroFields::IntelligenceLost,
                                                     &HeroFields::KnowledgeLost};

int bonusOf(const Hero& hero, int HeroFields::*ability); ///< what his office and treasures add to it now
/// Adds what a treasure or an office gives to abilities and skills; with -1 takes it back.
template <class Source> void addBonus(HeroFields& hero, const Source& source, int times) {
    hero.Control += times * source.Control, hero.Power += times * source.Power;
    hero.Intelligence += times * source.Intelligence, hero.Knowledge += times * source.Knowledge;
#define ADD(skill) hero.skill += times * source.skill;
    SPECIAL_SKILLS(ADD)
#undef ADD
}
