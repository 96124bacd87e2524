#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/hero/Hero.h"
#include "data/Lookup.h"
#include "data/rules/RulesHero.h"
#include <array>
#include <algorithm>

/// The battle skills S1 to S22 and the levels that say who has them. Higher codes come with a duel profile
/// only.
static constexpr int HeroFields::*battleSkills[] = {
    &HeroFields::ChongFeng, &HeroFields::TuJi,    &HeroFields::FeiShe,  &HeroFields::KuangNu,
    &HeroFields::TianHuo,   &HeroFields::MieJue,  &HeroFields::ZhenShi, &HeroFields::HuiTian,
    &HeroFields::HuiQiang,  &HeroFields::FuYan,   &HeroFields::JuShi,   &HeroFields::FengRen,
    &HeroFields::BenShou,   &HeroFields::YuSui,   &HeroFields::CheMie,  &HeroFields::TouXi,
    &HeroFields::FenLiang,  &HeroFields::RaoLuan, &HeroFields::GongXin, &HeroFields::YiShu,
    &HeroFields::JiLi,      &HeroFields::JunXin};
static constexpr int battleSkillCount = std::size(battleSkills);

static const std::array<SkillId, battleSkillCount>& codes() {
    static const auto ids = [] {
        std::array<SkillId, battleSkillCount> made;
        for (int i = 0; i < battleSkillCount; ++i) made[i] = SkillId("S" + std::to_string(i + 1));
        return made;
    }();
    return ids;
}
static int HeroFields::*levelOf(SkillId skill) {
    for (int i = 0; i < battleSkillCount; ++i)
        if (codes()[i] == skill) return battleSkills[i];
    return nullptr;
}

std::vector<SkillId> Hero::getHeroSkill() const {
    std::vector<SkillId> skills;
    for (int i = 0; i < battleSkillCount; ++i)
        if (this->*battleSkills[i] > 0) skills.push_back(codes()[i]);
    return skills;
}
bool Hero::isMatchHeroSkill(SkillId skill) const {
    if (!skill) return false;
    if (auto level = levelOf(skill); level && this->*level > 0) return true;
    auto granted = story().getHeroArmySkill(SoloID);
    return std::find(granted.begin(), granted.end(), skill) != granted.end();
}
int Hero::getHeroSkillLevel(SkillId skill) const {
    auto level = levelOf(skill);
    return level ? this->*level : 1;
}
void Hero::getHeroSkillByID(SkillId skill) {
    if (auto level = levelOf(skill)) ++(this->*level);
    dealData();
}

// Duel profiles

std::string Hero::getHeroSolo() const {
    const std::string& code = SoloID.text();
    const bool common = code.size() == 2 && code[0] == 'S' && code[1] >= '1' && code[1] <= '7';
    return common ? "" : code;
}
/// Nothing in the game calls it.
std::string Hero::getSoloImage() const {
    auto* image = story().getHeroSoloImage(SoloID);
    return image ? image->SoloPath : "";
}
/// Nothing in the game calls it.
std::string Hero::getSoloName() const {
    auto* profile = story().getHeroSolo(SoloID);
    return profile ? profile->Name : "";
}

/// Who stands out may get a profile of his own: from the first row that he fits and whose chance he has.
struct ProfileDraw {
    const char* culture;
    bool man;
    struct Least { ///< he must exceed all of them
        int control = 70, power = -1, intelligence = -1, wallBreaking = -1;
    } least;
    double unlikely; ///< it comes when the draw is above this
    std::vector<const char*> profiles;
    enum { Anybody, SouthernChief, SouthernFighter } who = Anybody;
};
static const std::vector<ProfileDraw>& profileDraws() {
    static const std::vector<const char*> breakers = {"H161", "H168", "H169"};
    static const std::vector<ProfileDraw> draws = {
        {"C1", true, {.wallBreaking = 0}, 0.4, breakers},
        {"C1", true, {.intelligence = 80}, 0.4, {"H91", "H93", "H98", "H99"}},
        {"C1", true, {.power = 85}, 0.4, {"H80", "H81", "H83", "H118", "H121", "H110"}},
        {"C1", true, {.control = 90}, 0.4, {"H87", "H94", "H101", "H113", "H116", "H155"}},
        {"C1", true, {.control = 80}, 0.7, {"H85", "H89", "H100", "H106", "H108", "H115", "H111"}},
        {"C1", true, {}, 0.9, {"H84", "H104", "H105", "H107", "H119", "H124", "H125", "H119", "H134"}},
        {"C1", false, {.power = 80}, 0.85, {"H137", "H138", "H157", "H162", "M13"}},
        {"C1", false, {.intelligence = 70}, 0.85, {"H88", "H90", "H109"}},
        {"C1", false, {.control = 80}, 0.85, {"M13", "M12"}},
        {"C1", false, {}, 0.9, {"H95", "H103", "H117", "H166"}},
        {"C2", true, {.wallBreaking = 0}, 0.4, breakers},
        {"C2",
         true,
         {.control = 80},
         0.85,
         {"H135", "H146", "H147", "H148", "H150", "H153", "H158"},
         ProfileDraw::SouthernChief},
        {"C2",
         true,
         {},
         0.9,
         {"H136", "H80", "H86", "H42", "H41", "H40", "H38"},
         ProfileDraw::SouthernFighter},
        {"C2", true, {.control = 90}, 0.4, {"H44", "H46", "H51", "H56"}},
        {"C2", true, {.control = 80}, 0.7, {"H47", "H55", "H54", "H58"}},
        {"C2", true, {}, 0.9, {"H48", "H49", "H50", "H53", "H58", "H60"}},
        {"C2", false, {}, 0.9, {"M4", "M6", "M7", "H166"}},
        {"C3", true, {.wallBreaking = 0}, 0.4, breakers},
        {"C3", true, {.control = 90}, 0.4, {"H164"}},
        {"C3", true, {}, 0.9, {"H128", "H129", "H146", "H25", "H26", "H36", "H37", "H39", "H40"}},
        {"C3", false, {.control = 80}, 0.85, {"M13", "M12", "M6"}},
        {"C3", false, {}, 0.9, {"H151", "H157", "H166", "H130"}},
        {"C5", true, {.wallBreaking = 0}, 0.4, breakers},
        {"C5", true, {.control = 90}, 0.4, {"H165", "H158", "H139"}},
        {"C5",
         true,
         {},
         0.9,
         {"H131", "H13", "H136", "H143", "H144", "H152", "H156", "H149", "H146", "H147"}},
        {"C5", false, {}, 0.9, {"H151", "H157", "M6", "M3"}}};
    return draws;
}

SoloId Hero::getNewHeroSoloID() const {
    if (Control <= 70) return {};
    auto fits = [this](const ProfileDraw& d) {
        if (CultureID != d.culture || (Sex == "男") != d.man || Control <= d.least.control ||
            Power <= d.least.power || Intelligence <= d.least.intelligence ||
            HuiQiang <= d.least.wallBreaking)
            return false;
        if (d.who == ProfileDraw::Anybody) return true;
        static constexpr const char* south[] = {"南蛮", "马儿敢", "脱思麻", "山越", "朵甘"};
        return std::find(std::begin(south), std::end(south), Place) != std::end(south) &&
               (Control > 80) == (d.who == ProfileDraw::SouthernChief);
    };
    for (auto& draw : profileDraws())
        if (fits(draw) && randomReal() > draw.unlikely) return SoloId(*randomOf(draw.profiles));
    return {};
}
