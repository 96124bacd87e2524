#include "model/trade/TradeEnvoys.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/trade/TradeCountry.h"
#include <algorithm>

static constexpr int grain = 3000000;

static int stockOf(const Influence& power, const char* goods) {
    return story().getCitySpecialityCountByName(power.InfluenceID, {goods})[goods];
}

/// What a country in need asks for, and how it thinks of the answer.
struct Plea {
    const char *event, *wish, *trouble;
    bool (*able)(const Influence&);
    void (*give)(Influence&);
    int thanks, grudge;
};
static const Plea pleas[] = {
    {fortune::Famine, "三百万石军粮", "国粮荒", [](const Influence& p) { return p.Food > 10000000; },
     [](Influence& p) { p.setFood(-grain); }, 120, 60},
    {fortune::Unrest, "我国出产的强弩一万把", "国内乱",
     [](const Influence& p) { return stockOf(p, "钢弩") > 10000; },
     [](Influence& p) { p.useSpecialitybyName("钢弩", 10000); }, 200, 40},
    {fortune::Plague, "我国出产的全部药材", "国内瘟疫",
     [](const Influence& p) { return stockOf(p, "药材") > 0; },
     [](Influence& p) { p.useSpecialitybyName("药材", stockOf(p, "药材")); }, 100, 20},
    {fortune::Decline, "库金一千万", "国库亏空", [](const Influence& p) { return p.Money > 30000000; },
     [](Influence& p) { p.setMoney(-10000000); }, 50, 20}};

namespace {
/// Who meets; null where somebody has gone.
struct Meeting {
    const TradeCountryEvent& visit;
    TradeCountry* country = getTradeCountry(visit.country);
    Influence* we = getInfluence(GlobalConstant::InfluenceID);
    const Plea* plea = nullptr;
    explicit Meeting(const TradeCountryEvent& event) : visit(event) {
        for (auto& one : pleas)
            if (visit.event == one.event) plea = &one;
    }
    bool stands() const { return country && we && we->isShow > 0; }
    bool friendly() const { return country->isFriendly > 0; }
    bool princess() const { return visit.event == fortune::Normal || visit.event == fortune::Harvest; }
    bool threat() const { return visit.event == fortune::War || visit.event == fortune::Expansion; }
    bool mayWed() const { ///< a princess is for a grown man
        const Hero* ruler = we->Leader();
        return ruler && ruler->Sex == "男" && ruler->getHeroAge() >= 18;
    }
    bool canFeed() const { return we->Food >= grain; }
    City* office() const { return we->getTradeLandCity() ? we->getTradeLandCity() : we->getTradeWaterCity(); }
};
} // namespace

/// Where raiders strike: on the road of each office of ours, the two gates as far as they are ours. They are
/// as many as the soldiers there, so an empty gate is spared.
static std::vector<Cities> frontiersOf(const Influence& we) {
    std::vector<Cities> roads;
    auto add = [&](const City* office, const char* first, const char* second) {
        Cities gates;
        for (City* gate : {getCity(CityId(first)), getCity(CityId(second))})
            if (office && gate && gate->isOfOurHouse() && gate->getArmyCount() > 1) gates.push_back(gate);
        if (!gates.empty()) roads.push_back(gates);
    };
    add(we.getTradeLandCity(), "C732", "C731");
    add(we.getTradeWaterCity(), "C158", "C91");
    return roads;
}

static Audience threaten(const Meeting& m) {
    const std::string& name = m.country->Name;
    if (m.country->Friendly >= 50) return {};
    const bool war = m.visit.event == fortune::Expansion;
    if ((war || !m.friendly()) && frontiersOf(*m.we).empty()) return {};
    if (war && !m.friendly()) return {"陛下，" + name + "不宣而战 ，攻打我国边境", false};
    const std::string wants =
        "陛下，" + std::string(m.friendly() ? "友邦" : "") + name + "的使者到访 ，索要三百万石军粮，";
    const bool trade = m.friendly() && !war; // what he can still take away
    if (m.canFeed()) return {wants + (trade ? "否则与我国中断贸易。" : "否则派兵攻打我国边境。"), true};
    return {wants + "但我国目前粮食不足以满足对方，" +
                (trade ? "因此两国贸易被迫中断。"
                 : war ? "因此派兵攻打我国边境。"
                       : "因此对方已派兵攻打我国边境。"),
            false};
}

std::string threatOf(const TradeCountry& country) {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    const bool raids = we && !frontiersOf(*we).empty();
    if (country.Friendly >= 50) return "";
    if (country.isFriendly <= 0)
        return raids ? "友好不足50，逢战乱会来索粮，不给则犯边；逢扩张不宣而战。" : "";
    return raids ? "友好不足50，逢战乱或扩张会来索粮，不给则断交，扩张时还会犯边。"
                 : "友好不足50，逢战乱会来索粮，不给则断交。";
}

Audience receiveEnvoy(const TradeCountryEvent& visit) {
    const Meeting m(visit);
    if (!m.stands()) return {};
    const std::string& name = m.country->Name;
    if (m.threat()) return threaten(m);
    if (m.princess()) {
        if (!m.friendly() || !m.office() || !m.mayWed()) return {};
        return {"陛下，" + name + "的使者到访 ，欲将该国公主许配给陛下，请问陛下是否应许呢？", true};
    }
    if (!m.plea || !m.plea->able(*m.we)) return {};
    const std::string wish = std::string("求索") + m.plea->wish + "，以解其" + m.plea->trouble;
    if (m.friendly())
        return {"陛下，友邦" + name + "的使者到访 ，" + wish + "，" + name + "国民感激不尽。", true};
    return {"陛下，" + name + "的使者到访 ，以通商为条件，" + wish + "。", true};
}

std::string acceptEnvoy(const TradeCountryEvent& visit) {
    const Meeting m(visit);
    if (!m.stands() || !receiveEnvoy(visit).asks) return "";
    const std::string& name = m.country->Name;
    if (m.threat()) return m.we->setFood(-grain), "陛下，已向" + name + "支付了300万石粮食。";
    if (m.princess()) {
        City& place = *m.office();
        m.country->getWifeByTradeCountry(place);
        m.country->Friendly += 10;
        m.country->dealData();
        notify(notice::ForeignWedding, "友邦" + name + "的友好度+10，公主已经抵达" + place.Name + "。");
        return "";
    }
    m.plea->give(*m.we);
    const bool known = m.friendly();
    if (known) m.country->Friendly += m.plea->thanks;
    else m.country->isFriendly = 1;
    m.country->dealData();
    return known ? "友邦" + name + "的友好度+" + std::to_string(m.plea->thanks) + "。"
                 : name + "与我国已建立贸易关系。";
}

static Cities sendRaiders(const Meeting& m, bool breaksOff) {
    const auto roads = frontiersOf(*m.we);
    if (roads.empty()) return {};
    if (breaksOff && m.friendly()) m.country->brokenFriendly();
    const Cities gates = *randomOf(roads);
    for (City* gate : gates) gate->setTradeThiefToCity(m.country->CultureID, m.country->Name);
    return gates;
}

std::string refuseEnvoy(const TradeCountryEvent& visit) {
    const Meeting m(visit);
    if (!m.stands()) return "";
    const std::string& name = m.country->Name;
    const std::string broken = "因拒绝" + name + "的要求，对方中断两国的贸易关系。";
    if (visit.event == fortune::War && m.friendly()) return m.country->brokenFriendly(), broken;
    if (m.threat()) {
        const bool war = visit.event == fortune::Expansion, known = m.friendly();
        auto places = sendRaiders(m, war);
        if (places.empty()) return "";
        if (!war) std::ranges::reverse(places);
        std::string names;
        for (const City* place : places) names += (names.empty() ? "" : "和") + place->Name;
        return (war && known ? broken + "并发兵攻打" : name + "已发兵攻打") + names + "。";
    }
    if (!m.plea || !m.friendly()) return "";
    const int lost = std::min(std::max(0, m.country->Friendly), m.plea->grudge);
    m.country->Friendly -= lost;
    m.country->dealData();
    return lost > 0 ? "友邦" + name + "的友好度-" + std::to_string(lost) + "。"
                    : "友邦" + name + "大失所望。";
}
