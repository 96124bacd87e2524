#include "screens/army/InfluenceAddArmyWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/Portrait.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Loans.h"
#include "model/hero/Hero.h"
#include <cmath>

using namespace stage;

template <> const bool entered<InfluenceAddArmyWin> = enterWindow<InfluenceAddArmyWin, CityId>();

struct Post {
    HeroId ArmyOrder::*officer;
    const char *card, *title, *nobody;
};
static const Post posts[] = {{&ArmyOrder::leader, "mLeader", "选择主帅", "点此选择"},
                             {&ArmyOrder::lieutenant, "mLieutenant", "选择副将", "可以不设"},
                             {&ArmyOrder::counsellor, "mCounsellor", "选择参谋", "可以不设"}};
static std::string numbered(const char* name, int slot) { return name + std::to_string(slot + 1); }

InfluenceAddArmyWin::InfluenceAddArmyWin(CityId city) : FormOf("InfluenceAddArmyWin", city) {
    speaker = [this] { return order.leader; };
    for (auto& post : posts) {
        part(post.card).buttonMode = true;
        onClick(post.card, [this, &post] { chooseOfficer(post.officer, post.title); });
    }
    for (int slot = 0; slot < 5; ++slot) {
        onClick(numbered("mTroop", slot), [this, slot] { chooseTroops(slot); });
        amount(numbered("mMen", slot), order.men[slot], [this, slot] {
            return order.troops[slot] ? order.most() - order.total() + order.men[slot] : 0;
        });
    }
    auto& total = part<Amount>("mTotal");
    total.range = [this] { return NumberRange{0, order.most()}; };
    total.changed = [this, &total] { order.share(total.value()), refresh(); };
    onClick("mFormation", [this] { chooseFormation(); });
    onClick("mBoat", [this] { chooseBoat(); });
    onClick("mName", [this] {
        askText({.title = "部队名称", .text = order.draft().Name, .most = 8},
                whileOpen([this](const std::string& text) { order.name = text, refresh(); }));
    });
}

InfluenceAddArmyWin::InfluenceAddArmyWin(const Army& army) : InfluenceAddArmyWin(army.Position) {
    order = ArmyOrder::of(army);
    setText("mPanel", "整编部队");
    setText("mConfirm", "整编");
}

void InfluenceAddArmyWin::fillUp() {
    if (const Army* army = getArmy(order.regrouped)) order = ArmyOrder::filledUp(*army), refresh();
}
void InfluenceAddArmyWin::leaveRams() { order.leaveRams(), refresh(); }

void InfluenceAddArmyWin::chooseOfficer(HeroId ArmyOrder::*post, const std::string& title) {
    auto free = order.officers();
    std::erase_if(free, [&](const Hero* hero) {
        for (auto& other : posts)
            if (other.officer != post && order.*other.officer == hero->HeroID) return true;
        return false;
    });
    auto& window = chooseFrom<Hero>(
        title,
        {heroNameColumn(), heroColumn("带兵"), heroColumn("统帅"), heroColumn("武艺"), heroColumn("智谋")},
        free, {getHero(order.*post)}, 1, whileOpen([this, post](std::vector<Hero*> chosen) {
            order.*post = chosen.empty() ? HeroId() : chosen.front()->HeroID;
            if (order.total() > order.most()) order.share(order.most());
            refresh();
        }));
    if (post != &ArmyOrder::leader) window.offerNone();
}

/// A single digit has a blank of its width before it, so that what is compared stands in columns.
static std::string figure(double value) {
    const std::string text = std::to_string(int(value));
    return (text.size() < 2 ? "\u2007" : "") + text;
}

void InfluenceAddArmyWin::chooseTroops(int slot) {
    std::vector<Option> options{{"不设", "此队空缺"}};
    std::vector<ArmyStyleId> styles{{}};
    int chosen = 0;
    for (ArmyStyleId id : order.troopsToChoose()) {
        auto* row = story().getArmyStyle(id);
        if (!row) continue;
        if (id == order.troops[slot]) chosen = int(styles.size());
        styles.push_back(id);
        const int most = order.mostOf(id); // who can't be raised here
        options.push_back(
            {row->Style, "野战" + figure(row->Attack) + "　水战" + figure(row->NavyAttack) + "　攻城" +
                             figure(row->CityAttack) + "　防御" + figure(row->toughness()) +
                             (most < order.garrison() ? "　军中现有" + doNumber(most, 2, "人") : "")});
    }
    chooseOne("选择兵种", options, chosen, whileOpen([this, slot, styles](int index) {
                  if (index < 0 || styles[std::size_t(index)] == order.troops[slot]) return;
                  const int men = order.total();
                  order.troops[slot] = styles[std::size_t(index)];
                  order.share(men);
                  refresh();
              }));
}

void InfluenceAddArmyWin::chooseFormation() {
    std::vector<Option> options;
    std::vector<FormationId> ids;
    int chosen = -1;
    for (auto* row : story().getArmyFormationList()) {
        if (row->ID == order.formation) chosen = int(ids.size());
        ids.push_back(row->ID);
        options.push_back({row->Name, "野战" + figure(row->Attack) + "　攻城" + figure(row->CityAttack) +
                                          "　防御" + figure(row->Defense) + "　行军" + figure(row->Speed)});
    }
    chooseOne("选择阵型", options, chosen, whileOpen([this, ids](int index) {
                  if (index >= 0) order.formation = ids[std::size_t(index)], refresh();
              }));
}

static bool isBuiltAnywhere(BoatId boat) {
    for (const City& place : story().tCity)
        if (place.isBoatStyle(boat)) return true;
    return false;
}

void InfluenceAddArmyWin::chooseBoat() {
    std::vector<Option> options;
    std::vector<BoatId> ids;
    int chosen = -1;
    for (auto* row : story().getArmyBoatStyle()) {
        const Army* before = getArmy(order.regrouped);
        const bool has = before && before->BoatStyle == row->ID, offered = order.isBoatToHave(row->ID);
        if (!offered && !isBuiltAnywhere(row->ID)) continue;
        if (row->ID == order.boat) chosen = int(ids.size());
        ids.push_back(row->ID);
        options.push_back({row->Boat,
                           "攻击" + figure(row->Attack) + "　防御" + figure(row->Defense) + "　航速" +
                               figure(row->Speed) + "　" +
                               (!offered     ? "此地不能建造"
                                : has        ? "军中现有"
                                : row->Price ? std::to_string(row->Price) + "两"
                                             : "无须花费"),
                           offered});
    }
    chooseOne("选择用船", options, chosen, whileOpen([this, ids](int index) {
                  if (index >= 0) order.boat = ids[std::size_t(index)], refresh();
              }));
}

void InfluenceAddArmyWin::show() {
    for (auto& post : posts) {
        const Hero* hero = getHero(order.*post.officer);
        const std::string card = post.card;
        part<Portrait>(card + "Head").show(hero);
        setText(card + "Name", hero ? hero->getFullName() : post.nobody);
        setText(card + "Note", hero ? "统帅" + std::to_string(hero->Control) + "　武艺" +
                                          std::to_string(hero->Power) + "　智谋" +
                                          std::to_string(hero->Intelligence)
                                    : "");
    }
    Army army = order.draft();
    for (int slot = 0; slot < 5; ++slot) {
        setText(numbered("mTroop", slot),
                order.troops[slot] ? army.getArmyStyleName(order.troops[slot]) : "不设");
    }
    part<Amount>("mTotal").set(order.total());
    setText("mFormation", army.getArmyFormationName());
    setText("mBoat", army.getArmyBoatName());
    setText("mName", army.Name.empty() ? "未命名" : army.Name);
    army.isOut = 1; // as it will be in the field
    setText("mAttack", std::to_string(army.getArmyLandAttack()));
    setText("mNavyAttack", std::to_string(army.getArmyNavyAttack()));
    setText("mCityAttack", std::to_string(army.getArmyCityAttack()));
    setText("mDefense", doNumber(std::round(army.getLandDefense())));
    setText("mMorale", std::to_string(army.Morale));
    setText("mSpeed", std::to_string(int(army.getArmySpeed(false, false)) / 10));
    setText("mFood", doNumber(army.useFoodPerTurn(), 2, "石"));
}

std::string InfluenceAddArmyWin::advice() const {
    const City& place = *getCity(order.city);
    const ArmyOrder::Cost cost = order.cost();
    std::string text = "花费" + doNumber(cost.money, 2, "两") + "，城中留守" +
                       doNumber(order.garrison() - order.total(), 2, "人") + "。";
    std::string bought;
    for (auto& [goods, amount] : cost.bought)
        bought += (bought.empty() ? "" : "、") + goods + std::to_string(amount);
    if (!bought.empty()) text += "库中不足的" + bought + "已计入购价。";
    if (const int more = order.most() - order.total(); order.regrouped && more >= 1000)
        text += "点“兵力”至多还可添" + doNumber(more, 2, "人") + "。";
    for (HeroId officer : {order.leader, order.lieutenant, order.counsellor})
        if (officer && officer == place.LeaderID)
            text += getHero(officer)->getFullName() +
                    (Loan::bindsGovernor(place).empty() ? "将卸任太守。" : "为此地借款担保，出征仍任太守。");
    if (order.leader && !order.lieutenant && !order.counsellor)
        text += "没有副将和参谋，主帅一旦离任，部队便会解散。";
    return text;
}

void InfluenceAddArmyWin::answer(const std::string& words) {
    finish(words, [then = formed, id = order.raised] {
        if (then) then(id);
    });
}
