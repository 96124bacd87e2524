#include "model/diplomacy/Petition.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/diplomacy/Agreements.h"
#include "model/influence/Dealings.h"
#include "model/influence/Granary.h"
#include "model/diplomacy/Matters.h"
#include "model/goods/Item.h"
#include "model/hero/Journeys.h"
#include "model/influence/Codes.h"
#include "model/influence/Shelter.h"
#include <cmath>

Hall::Hall(const Petition& p)
    : petition(p), envoy(*getHero(p.envoy)), we(*envoy.getInfluence()), they(*getInfluence(p.host)),
      ruler(*they.Leader()), court(*getCity(p.court)) {}

City* Hall::home() const { return shelterFor(we, Guest::Official, court.nX, court.nY); }
/// As a rule he has never left his place in the books.
void Hall::sendHome() const {
    if (const City* there = isNowhere(envoy) ? home() : nullptr) envoy.moveCity(there->CityID);
}

bool Petition::stands() const {
    const Hero* hero = getHero(envoy);
    const Influence* power = getInfluence(host);
    return hero && hero->getInfluence() && power && power->isShow > 0 && power->Leader() && getCity(court);
}

// "借粮借饷"

namespace {
/// What he asks for, until the end of the year.
struct Need {
    int days = Influence::getLastDays2Year();
    bool money; ///< else food
    explicit Need(const Influence& we) : money(we.Food > double(we.UseFoodPerDay) * days) {}
};
/// Nobody lends what can't come back: all his debts together stay below half of what he earns in a year.
double creditOf(const Influence& we, const Need& need) {
    const Debts debts = debtsOf(we);
    double income = 0;
    for (const Influence* one : houseOf(we))
        income += need.money ? 12 * one->getInfluenceAddMoney() : forecastOf(*one).income;
    return income / 2 - (need.money ? debts.money : debts.food);
}
} // namespace

static Verdict judgeLoan(const Hall& hall) {
    const Need need(hall.we);
    const double share =
        (need.money ? 0.03 + 0.05 * randomReal() : 0.08 + 0.04 * randomReal()) * hall.friendly() / 100;
    // His own people have to eat until he gets it back.
    const double spare = need.money ? hall.they.Money : forecastOf(hall.they).spare();
    const int lent = cut(std::min(spare * share, creditOf(hall.we, need)));
    if (lent <= 0) return {"吾尚未解决自身问题，恐不能助汝。"};
    const bool allied = wouldBind(hall.we, hall.they, 36);
    return {std::string(need.money ? "来人，赏金。" : "来人，赐粮。") + (allied ? "（触发同盟一年）" : ""),
            {},
            [=, petition = hall.petition] {
                const Hall hall(petition);
                ally(hall.we, hall.they, 36);
                const int paid =
                    need.money ? pay(hall.they, hall.we, lent) : payFood(hall.they, hall.we, lent);
                const int owed = cut(paid * (1 + LoanOfState::interest * need.days));
                LoanOfState loan{hall.we.InfluenceID, hall.they.InfluenceID, {}, {}};
                (need.money ? loan.money : loan.food) = owed;
                file(loan, need.days);
                const std::string unit = need.money ? "两" : "石";
                return report("陛下，" + hall.they.InfluenceName +
                              (need.money ? "已借出金钱" : "已借出军饷") + doNumber(paid) + unit + "，预计" +
                              std::to_string(need.days) + "天后归还" + doNumber(owed) + unit + "。");
            }};
}
static std::string refuseLoan(const Hall& hall) {
    const Influence &we = hall.we, &they = hall.they;
    if (we.isEnemyWithInfluence(they.InfluenceID))
        return "陛下，我方与" + they.InfluenceName + "为敌对关系，此举不妥。";
    for (const Action* loan : running<LoanOfState>(we.InfluenceID))
        if (contentOf<LoanOfState>(*loan).lender == they.InfluenceID)
            return "我方已经跟" + they.InfluenceName + "有借款借饷记录。";
    if (const Influence* waiting = debtsOf(we).waiting)
        return "我方拖欠" + waiting->InfluenceName + "的借款尚未还清，无人肯再借。";
    return creditOf(we, Need(we)) >= 1 ? "" : "我方欠款已达岁入的一半，无人肯再借。";
}

// "劝晋称帝"

static const ItemId seal{"I104"};

static Verdict judgeThrone(const Hall& hall) {
    const Influence& they = hall.they;
    const int worth = cut(byCode(hall.ruler.AmbitionID.text(), {300, 100, 0, -500, -1000}) +
                          getMathSQRT(they.getArmyCount()) + std::cbrt(they.getPeopleCount()) +
                          50.0 * they.getCityCount(PlaceKind::AnyCity) +
                          5.0 * double(they.getOffical().size()) + they.Famous);
    if (worth <= 1200) return {"吾何德何能，请回。"};
    Prices prices = pricesOfFollowing(hall.we, they);
    prices.insert(prices.begin(), {Price::Treasure, {getItem(seal)->Name}});
    return {"哈哈，吾实在是天命所归，人心所向。", prices,
            [petition = hall.petition, prices] {
                const Hall hall(petition);
                Item& treasure = *getItem(seal);
                hand(treasure, hall.they);
                crown(hall.they, 1);
                hall.ruler.addItem(treasure);
                hall.we.setAttached(hall.they);
                return report("陛下，" + hall.ruler.getFullName() + "已称帝。我方" + listed(prices) + "。");
            },
            "此事体大，容吾三思。"};
}
static std::string refuseThrone(const Hall& hall) {
    const Influence &we = hall.we, &they = hall.they;
    if (they.StyleID == rank::Emperor) return "陛下，对方早已称帝，不能重复操作。";
    const Item* treasure = getItem(seal);
    if (!treasure || treasure->InfluenceID != we.InfluenceID || treasure->DiscoverType != 0)
        return "陛下，我方尚未拥有“玉玺”，不能触发。";
    return story().isSetItem2Hero(seal).empty() ? ""
                                                : "陛下，“玉玺”已被我方人物装备，如需触发，请先卸下此物品。";
}

// All six

std::string Petition::refusal(Matter matter) const {
    if (!stands()) return "此事已无从谈起。";
    const Hall hall(*this);
    const bool leavesLord = matter == Parting && hall.they.isCorpsByForInfluence(hall.we.InfluenceID);
    if (matter >= Battle && !leavesLord && story().isOneHouse(hall.we.InfluenceID, hall.they.InfluenceID))
        return hall.they.InfluenceName + "与我方本是一家，不必多此一举。";
    if (matter == Throne && story().headOf(host) != host)
        return hall.they.InfluenceName + "只是一支军团，不能称帝。";
    static constexpr std::string (*reasons[])(const Hall&) = {refuseCaptives, refuseLoan,    refuseTroops,
                                                              refuseBattle,   refuseParting, refuseThrone};
    return reasons[matter](hall);
}

std::vector<std::string> Petition::matters() const {
    std::vector<std::string> open;
    for (int matter = Captives; matter <= Throne; ++matter)
        if (refusal(Matter(matter)).empty()) open.push_back(captions[matter]);
    return open;
}
void Petition::takeLeave() const {
    if (stands()) Hall(*this).sendHome();
}

std::string Petition::words(Matter matter) const {
    const Hall hall(*this);
    const std::string lord = hall.ruler.FamilyName;
    if (matter == Throne) {
        const Hero* ours = hall.we.Leader();
        return !ours ? ""
                     : lord + "公带甲百万、拓土千里、威震华夏、" +
                           (hall.we.CultureID == culture::Han ? "胡虏怯之" : "四邻畏之") +
                           "。今纲纪尽丧、天下无主，吾主" + ours->getFullName() + "欲献传国玉玺敢奏，奉" +
                           lord + "公称尊，袭承周、汉以来之一系，领袖亿兆生灵。";
    }
    static constexpr const char* pleas[] = {"，恳请释放我方所有被俘将领。", "",
                                            "，恳请给予我方兵力上的支援。", "，汝等敢应战乎？",
                                            "，吾王欲与之解除盟约？"};
    static constexpr const char* hisOwn = "，吾欲与汝解除盟约。";
    const char* plea = matter == Parting && envoy == hall.we.LeaderID ? hisOwn
                       : matter != Loan                               ? pleas[matter]
                       : Need(hall.we).money ? "，恳请借出金钱给予我方，我方必永结友好。"
                                             : "，恳请借出粮饷给予我方，我方必永结友好。";
    const std::string title = hall.they.getInfluenceStyle();
    return (lord == title ? "大" : lord) + title + plea; // a king may be called 王
}

Verdict Petition::verdict(Matter matter) const {
    static constexpr Verdict (*judges[])(const Hall&) = {judgeCaptives, judgeLoan,    judgeTroops,
                                                         judgeBattle,   judgeParting, judgeThrone};
    return judges[matter](Hall(*this));
}
