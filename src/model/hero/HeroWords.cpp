#include "core/Text.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"

std::string Hero::getHeroShortIntroduction() const {
    std::string text = Sex + ",生于公元" + getYeartoString(BirthRound) + "年,";
    text += HealthyID == health::Dead ? "卒于公元" + getYeartoString(DeathRound) + "年"
                                      : "今" + std::to_string(getHeroAge()) + "岁";
    return Place.empty() ? text : text + "," + Place + "人";
}

// What the codes of his record mean

template <class Row> static std::string nameIn(const Row* row, std::string Row::*column) {
    return row ? row->*column : "";
}

std::string Hero::getIdentity() const {
    if (HealthyID == health::Dead) return "已故";
    return nameIn(story().getIdentity(IdentityID), &HeroIdentityRow::Identity);
}
std::string Hero::getPersonality() const {
    return nameIn(story().getPersonality(PersonalityID), &HeroPersonalityRow::Personality);
}
std::string Hero::getAmbition() const {
    return nameIn(story().getAmbition(AmbitionID), &HeroAmbitionRow::Ambition);
}
std::string Hero::getGift() const { return nameIn(story().getGift(GiftID), &HeroGiftRow::Gift); }
std::string Hero::getQuality() const {
    return nameIn(story().getQuality(QualityID), &HeroQualityRow::Quality);
}
std::string Hero::getHealthy() const {
    return nameIn(story().getHealthy(HealthyID), &HeroHealthyRow::Healthy);
}
std::string Hero::getFamily() const { return nameIn(story().getFamily(FamilyID), &HeroFamilyRow::Family); }
std::string Hero::getStatus() const { return nameIn(story().getStatus(StatusID), &HeroStatusRow::Status); }
std::string Hero::getCultureName() const {
    return nameIn(story().getCulture(CultureID), &CultureRow::Culture);
}

static int yearsLeft(const Hero& h) { return (h.DeathRound - story().nGameRounds) / 36; }

int Hero::getLifeStage() const {
    int stage = 1;
    for (int least : {60, 50, 40, 30, 20, 10, 5}) stage += yearsLeft(*this) < least;
    return stage;
}
std::string Hero::getHeroStatusName() const {
    static constexpr const char* stages[] = {"少年", "青年", "壮年", "英年", "中年", "老年", "暮年", "枯年"};
    if (yearsLeft(*this) >= 0) return stages[getLifeStage() - 1];
    return story().config().NoDead ? "不死" : "已亡";
}

// Posts

std::string Hero::getOffical() const {
    auto* office = story().getOffical(OfficalID);
    Influence* power = getInfluence();
    return office && power ? office->Offical.of(power->CultureID) : "";
}
std::string Hero::getJobName() const {
    static constexpr const char* inArmy[] = {"主帅", "副将", "参谋"};
    int post = getMeetingOffical();
    if (post == 0) return "";
    return post == 1 ? getPosition()->Name + "太守"
                     : story().getArmyJob(HeroID).front()->Name + inArmy[post - 2];
}
std::string Hero::getMeetingOfficalName() const {
    std::string job = getJobName();
    return job.empty() ? getOffical() : job;
}

// What people say of somebody new

static std::string abilityOf(const Hero& h) {
    if (h.Control > 80) {
        if (h.Control > 100) return "是世间少有的将才。";
        if (h.Control > 95) return h.Power > 98 ? "是举世无双的将才。" : "是可靠的领军人才。";
        if (h.Control > 90) return "是不可多得的将才。";
        if (h.Power > 90) return "是阵前杀敌的战将。";
        return h.Intelligence > 80 ? "是文韬武略的帅才。" : "是可靠的领军人才。";
    }
    if (h.Power > 80) {
        if (h.Power > 100) return "拥有举世无双的武艺。";
        if (h.Power > 90) return "是阵前杀敌的良将。";
        return h.Intelligence > 80 ? "是智勇双全的帅才。" : "是可依赖的副将人选。";
    }
    if (h.Intelligence > 80) {
        if (h.Intelligence > 100) return "是世间少有的王佐之才。";
        if (h.Intelligence > 90) return "是不可多得的王佐之才。";
        return h.Knowledge > 80 ? "是治国之能人。" : "是可靠的参谋人选。";
    }
    if (h.Knowledge > 100) return "是世间少有的治国能人。";
    if (h.Knowledge > 90) return "是不可多得的治国能人。";
    return h.Knowledge > 80 ? "是可靠的治国人选。" : "";
}

/// By his quality; an ambition that changes the judgement stands before the general one.
static std::string characterOf(const Hero& h) {
    struct Judgement {
        const char *quality, *ambition, *text;
    };
    static constexpr Judgement judgements[] = {{"Q1", "A1", "为人忠义，但野心不小。奉君则忠诚，在野则自立。"},
                                               {"Q1", "A2", "为人忠义，但自命不凡，需多予关怀，嘘寒问暖。"},
                                               {"Q1", "A5", "为人忠义，赤心奉君，甘为主人赴汤蹈火。"},
                                               {"Q1", "", "为人忠义，值得托付。"},
                                               {"Q2", "A1", "为人摇摆，且野心很大。若有实力，必反自立。"},
                                               {"Q2", "A2", "为人摇摆，且野心不少，不能独理一城，免生变故。"},
                                               {"Q2", "", "为人圆滑世故，但不误大事。"},
                                               {"Q3", "A1", "为人自私自利，见异思迁，且野心很大，不能重用。"},
                                               {"Q3", "", "为人洁身自保，但不误大事。"},
                                               {"Q4", "", "为人正直，值得信赖。"},
                                               {"Q5", "A1", "为人阴险，不甘为臣子，造反必然，只待时日。"},
                                               {"Q5", "A2", "为人狡诈，不能重用，需安插亲信管制。"},
                                               {"Q5", "A3", "为人狡诈，不能重用。"},
                                               {"Q5", "", "为人狡猾，但不误大事。"}};
    for (auto& j : judgements)
        if (h.QualityID == j.quality && (!*j.ambition || h.AmbitionID == j.ambition)) return j.text;
    return "";
}

static std::string mannerOf(const Hero& h) {
    static constexpr std::pair<const char*, const char*> manners[] = {
        {"P1", "做事鲁莽，立场不坚定，但作战英勇。"},
        {"P2", "做事有条不紊，稳中求进。"},
        {"P3", "做事稳重，但效率不高。"},
        {"P4", "做事谨慎，不求有功，但求无过。"}};
    for (auto& [code, text] : manners)
        if (h.PersonalityID == code) return text;
    return "";
}

void Hero::getNewHeroIntroduction() {
    Introduction += abilityOf(*this) + characterOf(*this) + mannerOf(*this);
}
