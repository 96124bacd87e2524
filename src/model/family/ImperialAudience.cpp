#include "model/family/ImperialAudience.h"
#include "core/Constants.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/diplomacy/Counterparts.h"
#include "model/family/Household.h"
#include "model/family/Marriage.h"
#include "model/influence/Influence.h"
#include "model/works/WorkActions.h"

static constexpr std::size_t ATTENDANTS = 12;

static Hero* emperorAt(const City& city) {
    const Influence* power = city.getInfluence();
    if (!power) return nullptr;
    for (Hero* one : story().getPastKing(power->CultureID))
        if (one->Position == city.CityID) return one;
    return nullptr;
}

std::string ImperialAudience::refusalAt(const City& city) {
    if (std::string away = notAtCourt(city); !away.empty()) return away;
    const Influence& power = *city.getInfluence();
    if (power.CultureID != culture::Han || !emperorAt(city)) return "天子不在本城。";
    if (power.StyleID == rank::Emperor) return "陛下已是天子，不必觐见旁人。";
    return story().getCityHeroNoAction(city.InfluenceID, city.CityID).size() < ATTENDANTS
               ? "本城未行动人员不足12人，不能进行觐见天子。"
               : "";
}
std::vector<Hero*> ImperialAudience::attendants() const {
    return we() ? story().getCityHeroNoAction(we()->InfluenceID, city) : std::vector<Hero*>();
}
void ImperialAudience::attend() const {
    for (Hero* official : attendants()) official->setHeroAction(true);
}

Influence* ImperialAudience::we() const {
    const City* court = getCity(city);
    return court ? court->getInfluence() : nullptr;
}
Hero* ImperialAudience::ruler() const { return we() ? we()->Leader() : nullptr; }
Hero* ImperialAudience::emperor() const {
    const City* court = getCity(city);
    return court ? emperorAt(*court) : nullptr;
}
int ImperialAudience::aversion() const {
    return ruler() && emperor() ? emperor()->getFriendlyDValue(ruler()) : 0;
}

Army* ImperialAudience::escort() const {
    for (Army* army : story().getCityFightArmyList(city)) {
        const bool troops = std::any_of(army->ArmyStyle.begin(), army->ArmyStyle.end(),
                                        [](ArmyStyleId style) { return bool(style); });
        if (army->kind() == Army::Field && ruler() && army->LeaderID == ruler()->HeroID && troops &&
            army->getArmyCount() < 80000)
            return army;
    }
    return nullptr;
}

int ImperialAudience::expedition() const { return std::clamp(we()->Money, 0, 300000); }

// What he may ask for

static std::string tooFar(int aversion, int limit) {
    return aversion < limit ? "" : "君臣厌恶度须低于" + std::to_string(limit) + "。";
}
std::string ImperialAudience::refusal(Favour favour) const {
    static constexpr int limits[] = {501, 501, 100, 200, 200, 200, 501, 300, 300, 501, 501};
    if (!ruler() || !emperor()) return favour == Greeting ? "" : "天子不在本城。";
    if (std::string far = tooFar(aversion(), limits[favour]); !far.empty()) return far;
    auto none = [](const auto& list, const char* why) { return list.empty() ? why : ""; };
    switch (favour) {
    case Greeting:
    case Depose: return "";
    case RepairPalace: return running<Palace>().empty() ? "" : "皇宫正在修缮之中。";
    case DeclareWar: return none(powers(favour), "没有可以讨伐的诸侯。");
    case GiveTitle: return none(powers(favour), "没有可以晋封的诸侯。");
    case LendTroops:
        if (getCity(city)->NormalSoldier <= 100000) return "本城兵役须超过十万。";
        return escort() ? "" : "陛下须亲率一支不足八万人的部队驻扎本城。";
    case Arrest: return none(people(favour), "天下没有可以捉拿的庶民。");
    case Marry:
        if (emperor()->getHeroAge() < 18) return "天子年未十八，尚不能成婚。";
        return none(people(favour), "陛下没有年满十八而未嫁的女儿。");
    case Honour: return none(people(favour), "没有需要褒奖的官员。");
    case Move: return none(places(favour), "我方没有别的都城可以迁往。");
    case Restore:
        if (!story().getCityFightArmyList(city).empty()) return "本城驻有部队，须先调离。";
        return none(places(favour), "除本城外，陛下没有可以退居的据点。");
    }
    return "";
}

std::vector<Influence*> ImperialAudience::powers(Favour favour) const {
    if (!we()) return {};
    const auto kind = favour == DeclareWar ? Counterparts::SameCulture : Counterparts::Promotable;
    return which(counterparts(kind, *we()), [](const Influence& one) { return one.Leader(); });
}
std::vector<Hero*> ImperialAudience::people(Favour favour) const {
    if (!ruler() || !emperor()) return {};
    if (favour == Arrest) return story().getSimpleHero();
    if (favour == Marry)
        return which(story().getInfluenceLittlePrincess(ruler()->HeroID),
                     [this](const Hero& daughter) { return mayWed(*emperor(), daughter); });
    return which(story().getOfficalListWithoutLeader(we()->InfluenceID),
                 [](const Hero& official) { return official.getHeroTotal() < 300; });
}
std::vector<City*> ImperialAudience::places(Favour favour) const {
    if (!we()) return {};
    const auto all = favour == Move ? story().getKingCityList(we()->InfluenceID) : we()->getCityList();
    return which(all, [this](const City& one) { return one.CityID != city; });
}

// What is said

static std::string nameOf(const Hero* hero) { return hero ? hero->getFullName() : ""; }

std::string ImperialAudience::plea(Favour favour) const {
    if (!ruler() || !emperor()) return "";
    const Influence* other = getInfluence(power);
    const std::string subject = "臣" + we()->getInfluenceStyle() + nameOf(ruler()),
                      theirs = other ? nameOf(other->Leader()) : "", whom = nameOf(getHero(person));
    switch (favour) {
    case Greeting: return subject + "，率百官叩拜皇上，祝吾皇龙体康健，国泰民安。";
    case RepairPalace: return subject + "，愿为吾皇修缮皇宫，增筑楼台，望陛下应许。";
    case DeclareWar:
        return theirs + "奢靡无度，治下百姓流离失所，十室九空。" + subject +
               "，恳请吾皇下旨讨伐，发檄文于天下。";
    case GiveTitle:
        return theirs + "勤政爱民，治下官库满盈，百业兴旺。" + subject + "，恳请吾皇下旨册封" + theirs +
               "为" + (other ? other->getNextLevelName() : "") + "。";
    case LendTroops:
        return "陛下，当今天下盗贼四起，诸侯割据。" + subject +
               "，恳请吾皇御驾亲征，发兵讨贼。（从本城兵役征十万人，用库金" +
               doNumber(expedition(), 2, "两") + "）";
    case Arrest:
        return "陛下，逆贼" + whom + "密谋造反，" + subject + "，恳请吾皇下旨将其捉拿归案，押到京城候审。";
    case Marry:
        return "陛下，臣的女儿" + whom +
               "知书达理，姿妍貌美，正值婚嫁之年。吾皇若不嫌弃，恳请纳入后宫，指日封后。";
    case Honour: return "陛下，" + whom + "忠君报国，军功卓著，臣恳请吾皇予以褒奖，树立榜样。";
    case Move:
        return "陛下，" + getCity(city)->Name + "地处险要，四战之地，臣恳请吾皇迁都" +
               (getCity(place) ? getCity(place)->Name : "") + "，做长久安定之所。";
    case Restore:
        return "陛下，臣以为吾皇已有独理朝政，统领兵马的能力。恳请陛下收回辅政之位，让臣回到自己的州府继续效"
               "力"
               "朝廷。";
    case Depose: return "当今朝廷衰微，离心离德，理当罢黜！来人啊，把姓" + emperor()->FamilyName + "的拿下！";
    }
    return "";
}

ImperialAudience::Mood ImperialAudience::moodOf(int roll) {
    return roll > 60   ? Praise
           : roll > 45 ? WantsPower
           : roll > 25 ? Formal
           : roll > 15 ? Humble
           : roll > 5  ? Ill
                       : Rebuked;
}

ImperialAudience::Reply ImperialAudience::reply(Favour favour) const {
    if (!ruler()) return {};
    const Influence* other = getInfluence(power);
    const std::string family = ruler()->FamilyName, title = we()->getInfluenceStyle(),
                      vassal = "臣" + family + title, minister = family + "卿家",
                      agreed = "就按" + minister + "的意思办吧。", whom = nameOf(getHero(person)),
                      theirs = other ? nameOf(other->Leader()) : "";
    switch (favour) {
    case Greeting: break;
    case RepairPalace: return {vassal + "此举甚合朕意，唯愿" + minister + "量力而行，万不能加重百姓负担。"};
    case DeclareWar: return {theirs + "无道，朕早有听闻，" + agreed};
    case GiveTitle: return {theirs + "德才兼备，忠于朝廷，" + agreed};
    case LendTroops:
        return {"天下大乱，朕早有听闻，然朕毫无统兵之才，御敌之术。容朕拟一道御旨给" + minister +
                "，代朕出征吧。"};
    case Arrest: return {whom + "有谋反之心，朕早有听闻，" + agreed};
    case Marry: return {family + title + "的女儿天生丽质，婉如清扬，知音识曲，京城闻名。" + agreed};
    case Honour: return {whom + "的功绩，朕早有听闻。" + agreed};
    case Move: return {"既然" + minister + "早有安排，就卿家的意思办吧。"};
    case Restore:
        return {minister + "高风亮节，朕感激不尽。赏" + minister + "十万金，百万粮，世世代代永保朝廷安宁。"};
    case Depose:
        return {"我为鱼肉，人为刀俎，与其寄人篱下，不如一刀痛快！朕以帝皇之躯自裁！尔等落得千古骂名！"};
    }
    const Mood mood = moodOf(cut(randomReal() * 100));
    switch (mood) {
    case Praise: return {vassal + "为朕的江山社稷劳心劳累，实乃国之股肱。", mood};
    case WantsPower:
        return {vassal + "为朕的江山社稷日理万机，朕却落得清闲，望请" + title + "早日还政于朕。", mood};
    case Formal: return {vassal + "今日率百官入朝，朕诚惶诚恐不知所措。有事启奏，无事退朝吧。", mood};
    case Humble: return {vassal + "一心匡扶朝廷，朕能力才智见绌未能相助，望请" + title + "再接再厉。", mood};
    case Ill:
        return {"皇上龙体不适，需卧床疗养，让" + family + title + "白跑一趟了。", mood, "史官",
                DEFAULT_SHIGUAN_ICON};
    case Rebuked:
        return {"乱臣贼子！挟持天子！假借天威！独揽朝政！祸国殃民！吾皇宁死不做傀儡！", mood, "文官",
                DEFAULT_WENGUAN_ICON};
    }
    return {};
}
