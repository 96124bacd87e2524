#include "model/family/WeddingOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/family/Marriage.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <array>

/// What a person is like, as numbers that can be compared. Codes end in their number; an unknown one counts
/// 0.
struct Temper {
    const char* caption;
    std::array<int, 5> values;
    std::string (*code)(const Hero&);
    std::string (*words)(const Hero&);
    int of(const Hero& hero) const {
        const std::string text = code(hero);
        const std::size_t i = text.size() == 2 ? std::size_t(text[1] - '1') : values.size();
        return i < values.size() ? values[i] : 0;
    }
    int gap(const Hero& one, const Hero& other) const { return std::abs(of(one) - of(other)); }
};
static const Temper tempers[] = {{"性格",
                                  {10, 20, 30, 40},
                                  [](const Hero& h) { return h.PersonalityID.text(); },
                                  [](const Hero& h) { return h.getPersonality(); }},
                                 {"志向",
                                  {20, 50, 80, 120, 150},
                                  [](const Hero& h) { return h.AmbitionID.text(); },
                                  [](const Hero& h) { return h.getAmbition(); }},
                                 {"理义",
                                  {10, 20, 30, 40, 50},
                                  [](const Hero& h) { return h.QualityID.text(); },
                                  [](const Hero& h) { return h.getQuality(); }}};

/// What his rank is worth to a bride, from the emperor down.
static constexpr int ranks[] = {800, 300, 250, 200, 150, 120, 80, 40, 30, 20, 10, 0};

WeddingOrder WeddingOrder::proposal(const City& city) { return {city.CityID}; }

std::vector<Hero*> WeddingOrder::brides(const City& city) {
    const Hero* ruler = rulerOf(city);
    if (!ruler) return {};
    return which(story().getCitySingleGirl(city.CityID, ruler->HeroID),
                 [&](const Hero& woman) { return mayWed(*ruler, woman); });
}

double WeddingOrder::score() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    const Hero *ruler = power ? power->Leader() : nullptr, *woman = getHero(bride);
    if (!ruler || !woman) return 0;
    double apart = 0;
    for (auto& temper : tempers) apart += temper.gap(*ruler, *woman) * temper.gap(*ruler, *woman);
    const int level = power->level();
    return power->Famous + ruler->getHeroTotal() + (level >= 1 && level <= 12 ? ranks[level - 1] : 0) -
           apart / 10;
}

int WeddingOrder::missingFame() const { return score() > 0 ? 0 : cutDown(-score()) + 1; }

std::string WeddingOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerTakesNoWife(*place); !why.empty()) return why;
    const auto offered = brides(*place);
    if (offered.empty()) return place->Name + "没有可以迎娶的女子：须年满十八、未婚，也不是陛下的亲族。";
    return std::find(offered.begin(), offered.end(), getHero(bride)) == offered.end() ? "请选择嫁娶对象！"
                                                                                      : "";
}

/// She says what parts them most, and how much more of a name he would need.
void WeddingOrder::refuse(const Hero& ruler, const Hero& woman) {
    const Temper& worst = *std::max_element(std::begin(tempers), std::end(tempers), [&](auto& a, auto& b) {
        return a.gap(ruler, woman) < b.gap(ruler, woman);
    });
    scene.text =
        woman.getFullName() + "：\n“多谢陛下厚意。只是陛下与我" + worst.caption + "相去太远，恐难白首同心。”";
    scene.changes = {{"陛下的" + std::string(worst.caption), worst.words(ruler)},
                     {"她的" + std::string(worst.caption), worst.words(woman)},
                     {"声望尚缺", std::to_string(missingFame())}};
}

std::string WeddingOrder::sacrifice() const {
    const City* place = getCity(city);
    const Hero* woman = getHero(bride);
    if (!place || !woman || woman->InfluenceID != place->InfluenceID || !isServing(woman->IdentityID))
        return "";
    return woman->getFullName() + "入宫后仍任原职，只是不再受封新的官职。";
}

Outcome WeddingOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero &ruler = *rulerOf(*getCity(city)), &woman = *getHero(bride);
    scene = {ruler.HeroID, woman.HeroID};
    if (score() <= 0) {
        refuse(ruler, woman);
        return done();
    }
    wed(ruler, woman);
    ruler.setHeroAction(true), woman.setHeroAction(true);
    const auto wives = which(story().getHeroWife(ruler.HeroID),
                             [](const Hero& wife) { return wife.HealthyID != health::Dead; });
    const bool inTents = ruler.getInfluence()->CultureID == culture::Nomad;
    scene.text =
        ruler.getFullName() + "与" + woman.getFullName() + "结为夫妻。" +
        (inTents ? "王帐前燃起篝火，各部都来讨一碗马奶酒。" : "宫中张灯结彩，满城百姓都来讨一杯喜酒。");
    scene.changes = {{"她的身份", woman.getIdentity()},
                     {"忠诚", std::to_string(woman.Honor)},
                     {"后宫", std::to_string(wives.size()) + "人"}};
    return done();
}
