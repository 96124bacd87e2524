#include "kit/HeroFilter.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

static HeroMark skill(const char* key, const char* label, int Hero::*level) {
    return {key, label, [level](const Hero& hero) { return hero.*level > 0; }};
}

/// Codes of one kind, from 1 on, with the names that the form gives them.
template <class Code>
static std::vector<HeroMark> codes(Code HeroFields::*field, char letter, std::vector<const char*> labels) {
    std::vector<HeroMark> all;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        std::string key = letter + std::to_string(i + 1);
        all.push_back(
            {key, labels[i], [field, code = Code(key)](const Hero& hero) { return hero.*field == code; }});
    }
    return all;
}

static HeroMark ofCulture(const char* key, const char* label, const char* first, const char* second = "") {
    return {key, label, [first, second](const Hero& hero) {
                return hero.CultureID == CultureId(first) || (*second && hero.CultureID == CultureId(second));
            }};
}

/// A prisoner, by whose he is and in whose place he sits.
static HeroMark prisoner(const char* key, const char* label, bool own, bool inOwnPlace) {
    return {key, label, [own, inOwnPlace](const Hero& hero) {
                const City* place = getCity(hero.Position);
                return hero.IdentityID == identity::Captive && place &&
                       GlobalConstant::isPlayer(hero.InfluenceID) == own &&
                       GlobalConstant::isPlayer(place->InfluenceID) == inOwnPlace;
            }};
}

static HeroMark troops(const char* key, const char* label, int above, int upTo) {
    return {key, label,
            [above, upTo](const Hero& hero) { return hero.ArmyCount > above && hero.ArmyCount <= upTo; }};
}

const std::vector<HeroMarkGroup>& heroMarks() {
    static const std::vector<HeroMarkGroup> groups = {
        {"技能",
         true,
         {skill("ChongFeng", "冲锋", &Hero::ChongFeng), skill("TuJi", "突击", &Hero::TuJi),
          skill("FeiShe", "飞射", &Hero::FeiShe),       skill("KuangNu", "狂弩", &Hero::KuangNu),
          skill("TianHuo", "天火", &Hero::TianHuo),     skill("MieJue", "灭绝", &Hero::MieJue),
          skill("ZhenShi", "震矢", &Hero::ZhenShi),     skill("HuiTian", "毁天", &Hero::HuiTian),
          skill("HuiQiang", "毁墙", &Hero::HuiQiang),   skill("FuYan", "伏焰", &Hero::FuYan),
          skill("JuShi", "炬石", &Hero::JuShi),         skill("ShenSu", "神速", &Hero::ShenSu),
          skill("FengRen", "锋刃", &Hero::FengRen),     skill("BenShou", "奔兽", &Hero::BenShou),
          skill("YuSui", "玉碎", &Hero::YuSui),         skill("CheMie", "车灭", &Hero::CheMie),
          skill("FuBing", "伏兵", &Hero::FuBing),       skill("TouXi", "偷袭", &Hero::TouXi),
          skill("FenLiang", "焚粮", &Hero::FenLiang),   skill("XianJing", "陷阱", &Hero::XianJing),
          skill("ShangCai", "商才", &Hero::ShangCai),   skill("ShuiKe", "说客", &Hero::ShuiKe),
          skill("RenDe", "仁德", &Hero::RenDe),         skill("ShenNong", "神农", &Hero::ShenNong),
          skill("RaoLuan", "扰乱", &Hero::RaoLuan),     skill("GongXin", "攻心", &Hero::GongXin),
          skill("YiShu", "医术", &Hero::YiShu),         skill("JiLi", "激励", &Hero::JiLi),
          skill("JunXin", "军心", &Hero::JunXin),       skill("TianJi", "天机", &Hero::TianJi),
          skill("ShenGong", "神工", &Hero::ShenGong),   skill("TanSuo", "探索", &Hero::TanSuo)}},
        {"性格", false, codes(&Hero::PersonalityID, 'P', {"匹夫之勇", "雷厉风行", "临危不乱", "谨小慎微"})},
        {"天赋", false, codes(&Hero::GiftID, 'G', {"麒麟儿", "年少得志", "一般", "大器晚成", "老当益壮"})},
        {"志向", false,
         codes(&Hero::AmbitionID, 'A', {"称王称霸", "一人之下", "出人头地", "得过且过", "仙居云鹤"})},
        {"理义", false,
         codes(&Hero::QualityID, 'Q', {"忠肝义胆", "看风使舵", "不立危墙", "理直气壮", "阴险狡诈"})},
        {"带兵",
         false,
         {troops("ArmyCount1", "两万", -1, 20000), troops("ArmyCount2", "三万", 20000, 30000),
          troops("ArmyCount3", "四万", 30000, 40000), troops("ArmyCount4", "五万", 40000, 50000),
          troops("ArmyCount5", "六万", 50000, 60000), troops("ArmyCount6", "更多", 60000, 2000000000)}},
        {"文化",
         false,
         {ofCulture("Culture1", "汉族", "C1"), ofCulture("Culture2", "游牧", "C2"),
          ofCulture("Culture3", "日本", "C3"), ofCulture("Culture4", "印度", "C4"),
          ofCulture("Culture5", "伊斯兰", "C5"), ofCulture("Culture6", "欧洲", "C7", "C10"),
          ofCulture("Culture7", "南洋", "C9"), ofCulture("Culture8", "其他", "C6", "C8")}},
        {"性别",
         false,
         {{"Sex1", "男", [](const Hero& hero) { return hero.Sex == "男"; }},
          {"Sex2", "女", [](const Hero& hero) { return hero.Sex == "女"; }}}},
        {"身份",
         false,
         {{"Identity1", "妃嫔", [](const Hero& hero) { return hero.IdentityID == identity::Consort; }},
          {"Identity2", "官职", [](const Hero& hero) { return !hero.OfficalID.empty(); }},
          {"Identity3", "平民", [](const Hero& hero) { return hero.IdentityID == identity::Free; }},
          prisoner("Identity4", "被俘", true, false),
          prisoner("Identity5", "收监", true, true),
          prisoner("Identity6", "俘虏", false, true)}}};
    return groups;
}

bool fitsHeroFilter(const Hero& hero, const HeroFilter& filter) {
    for (auto& group : heroMarks()) {
        int chosen = 0, fitting = 0;
        for (auto& mark : group.marks)
            if (filter.contains(mark.key)) ++chosen, fitting += mark.fits(hero);
        if (chosen > 0 && fitting < (group.several ? chosen : 1)) return false;
    }
    return true;
}

std::vector<Hero*> getHeroFilter(const std::vector<Hero*>& officers, const HeroFilter& filter) {
    std::vector<Hero*> all;
    for (Hero* hero : officers)
        if (hero && fitsHeroFilter(*hero, filter)) all.push_back(hero);
    return all;
}
