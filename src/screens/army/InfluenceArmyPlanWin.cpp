#include "screens/army/InfluenceArmyPlanWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/Menu.h"
#include "model/army/Haven.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/orders/ArmyCommand.h"
#include "model/orders/Rescue.h"
#include "screens/army/InfluenceAddArmyWin.h"
#include <unordered_map>

using namespace stage;

template <> const bool entered<InfluenceArmyPlanWin> = enterWindow<InfluenceArmyPlanWin, ArmyId>();

void startMarch(ArmyId army, CityId target) {
    if (const Army* marcher = getArmy(army); marcher && marcher->awaitsLeader()) { // first who leads it
        openWindow<InfluenceAddArmyWin>(*marcher).formed = [target](ArmyId id) { startMarch(id, target); };
        return;
    }
    GameMap* map = GlobalConstant::myGameMap;
    if (!map || target) {
        auto& plan = openWindow<InfluenceArmyPlanWin>(army);
        if (target) plan.setDestination({.city = target});
        return;
    }
    map->pickDestination(
        {.army = army, .nearby = [army] { openWindow<InfluenceArmyPlanWin>(army).chooseNear(); }},
        [army](const GameMap::Destination* there) {
            if (there) openWindow<InfluenceArmyPlanWin>(army).setDestination(*there);
        });
}

static const char* const reactionNames[] = {"主帅定夺", "必定", "绝不"};
static std::string switchButton(std::size_t i) { return "mSwitch" + std::to_string(i + 1); }

InfluenceArmyPlanWin::InfluenceArmyPlanWin(ArmyId army) : FormOf("InfluenceArmyPlanWin") {
    if (const Army* marcher = getArmy(army)) order = MarchOrder::proposal(*marcher);
    proposed = order.city || order.enemy;
    onClick("mMap", [this] {
        if (GameMap* map = GlobalConstant::myGameMap)
            map->pickDestination({.army = order.army, .nearby = whileOpen([this] { chooseNear(); })},
                                 whileOpen([this](const GameMap::Destination* there) {
                                     if (there) setDestination(*there);
                                 }));
    });
    onClick("mNear", [this] { chooseNear(); });
    onClick("mRegroup", [this] {
        if (const Army* marcher = getArmy(order.army)) openWindow<InfluenceAddArmyWin>(*marcher);
    });
    if (const Army* marcher = getArmy(army))
        place("mRetreat", order.retreat,
              {.city = marcher->isOut ? marcher->FromCity : marcher->Position,
               .source = CityWish::All,
               .title = "退守何处"});
    onClick("mThen", [this] {
        auto choose = [this](int work, bool comesHome) {
            return [this, work, comesHome] {
                order.work = work, order.comesHome = comesHome;
                refresh();
            };
        };
        std::vector<MenuEntry> entries{{order.city ? "待命" : "旬末返回", choose(0, false), ""}};
        if (order.city) entries.push_back({"休整后返回", choose(0, true), ""});
        else
            for (auto what : ArmyCommand::works())
                entries.push_back({ArmyCommand::name(what), choose(what + 1, false), order.workRefusal()});
        openMenu(part("mThen"), entries);
    });
    onClick("mFormation", [this] { order.asItStands = !order.asItStands, refresh(); });
    for (std::size_t i = 0; i < order.reactions.size(); ++i) {
        auto& caption = part<TextField>(switchButton(i) + "Name");
        caption.setText(MarchOrder::switches[i].name);
        onClick(switchButton(i), [this, i] {
            order.reactions[i] = MarchOrder::Reaction((order.reactions[i] + 1) % 3);
            refresh();
        });
    }
}

void InfluenceArmyPlanWin::setDestination(const GameMap::Destination& there) {
    order.city = there.city;
    order.enemy = there.city ? ArmyId() : there.otherArmy;
    order.spot.reset();
    if (!there.city && !there.otherArmy) order.spot = {there.point.x, there.point.y};
    order.work = 0, order.comesHome = false;
    refresh();
}

/// The places around, with what the player wants to know before he sends anybody there.
void InfluenceArmyPlanWin::chooseNear() {
    const Army* marcher = getArmy(order.army);
    if (!marcher) return;
    struct Sight {
        int days, siege;
        bool sure, barred;
        std::string words;
    };
    auto seen = std::make_shared<std::unordered_map<CityId, Sight>>();
    std::vector<City*> places;
    for (City* place : MarchOrder::targets(*marcher)) {
        MarchOrder trial = order;
        trial.enemy.clear(), trial.spot.reset(), trial.city = place->CityID;
        const MarchOrder::Way way = trial.way();
        if (!way.days) continue;
        const MarchOrder::Siege siege = trial.siege(way);
        const City* barrier = getCity(way.barrier);
        (*seen)[place->CityID] = {way.days, siege.days, siege.isSure(), barrier != nullptr,
                                  barrier       ? barrier->Name + "拦路"
                                  : siege.early ? "友军先至"
                                  : siege.close ? "胜负难料"
                                  : siege.days  ? siege.refuses ? "恐不肯强攻"
                                                                : "约" + std::to_string(siege.days) + "日"
                                  : siege.tires ? "路远兵疲"
                                                : "兵力不足"};
        places.push_back(place);
    }
    chooseFrom<City>("邻近据点",
                     {{"据点", 0, [](const City& c) { return Cell(c.Name); }},
                      {"势力", 190,
                       [](const City& c) {
                           const Influence* power = c.getInfluence();
                           return Cell(power ? power->InfluenceName : "无主");
                       }},
                      {"守军", 160, [](const City& c) { return Cell(c.getArmyCount()); }, nullptr, true},
                      {"路程", 160,
                       [seen](const City& c) {
                           const Sight& sight = (*seen)[c.CityID];
                           if (sight.barred) return Cell("－", 1000); // the way ends before it
                           return Cell(std::to_string(sight.days) + "日", sight.days);
                       }},
                      {"攻城", 200,
                       [seen](const City& c) {
                           const Sight& sight = (*seen)[c.CityID];
                           Cell cell(sight.words, sight.siege ? sight.siege : 1000);
                           cell.color = sight.sure ? "jade" : "seal";
                           return cell;
                       }}},
                     places, {getCity(order.city)}, 1, whileOpen([this](std::vector<City*> chosen) {
                         order.city = chosen.empty() ? CityId() : chosen.front()->CityID;
                         if (order.city) order.enemy.clear(), order.spot.reset();
                         refresh();
                     }))
        .list()
        .sortBy(2); // the weakest on top
}

/// Who is needed at home.
static std::string siegeLeft(const Army& army) {
    const City* seat = army.isOut ? nullptr : getCity(army.Position);
    const int staying = seat ? seat->getArmyCount() - army.getArmyCount() : 0;
    if (!seat || staying >= Threat::to(*seat).men) return "";
    return "敌军正攻打" + seat->Name + "，大军一走只剩" + doNumber(staying, 2, "人") + "。";
}
/// Who may come as soon as he is gone.
static std::string openDoor(const Army& army) {
    const City* seat = army.isOut ? nullptr : getCity(army.Position);
    if (!seat || !(seat->isMatchCityLook(PlaceKind::SettledPlace) || seat->isMatchCityLook(PlaceKind::Mine)))
        return "";
    const int staying = seat->getArmyCount() - army.getArmyCount();
    const City* enemy = lurkingBeside(*seat, staying);
    if (!enemy && staying >= 500) return "";
    return (enemy ? enemy->Name + "的敌军就在近旁，" : "") + "大军一走，" + seat->Name + "只剩" +
           doNumber(staying, 2, "人") + "守城，可先整编，留下一些。";
}

static std::string leftBehind(const Army& army) {
    const std::string siege = siegeLeft(army);
    return siege.empty() ? openDoor(army) : siege;
}
/// Why no goal is proposed.
static std::string goalless(const Army& army) {
    if (const std::string siege = siegeLeft(army); !siege.empty()) return siege;
    const std::string open = openDoor(army);
    return "眼下没有可取之处：或太远，或难攻难守，或会招来强敌、再添战事。" +
           (open.empty() ? "可进驻别处，等候时机。" : open);
}

void InfluenceArmyPlanWin::show() {
    const Army* marcher = getArmy(order.army);
    if (!marcher) return close();
    way = order.way(), siege = order.siege(way), left = leftBehind(*marcher);
    setText("mPanel", marcher->Name + " · 出征计划");
    const City* place = getCity(order.city);
    const Army* enemy = getArmy(order.enemy);
    const Influence* owner = getInfluence(order.opponent());
    const bool attacks = enemy || (place && place->InfluenceID != marcher->InfluenceID);
    setText("txtTarget", place        ? (attacks ? "攻打" : "进驻") + place->Name
                         : enemy      ? "追击" + enemy->Name
                         : order.spot ? "开赴指定地点"
                                      : "尚未选择目的地");
    const bool open = !place && !enemy && !order.spot;
    setText("txtOwner", open       ? (proposed ? left : goalless(*marcher))
                        : !attacks ? ""
                        : owner ? owner->InfluenceName + (order.breaksPeace() ? "（尚未交战）" : "（敌对）")
                                : "（无主）");
    setText("mMen", doNumber(marcher->getArmyCount(), 2, "人"));
    part<ValueField>("mDefenders").setCaption(enemy ? "敌军" : "守军");
    setText("mDefenders",
            attacks ? doNumber(place ? siege.defenders : enemy->getArmyCount(), 2, "人") : "－");
    auto& days = part<ValueField>("mDays");
    days.setCaption(attacks ? "接敌" : "路程"); // the way may go on: walls are stormed from afar
    days.set(way.days ? std::to_string(way.days) + "日" : "－");
    setText("mFood", way.days ? doNumber(way.food, 2, "石") : "－");
    const bool settles = order.spot || (place && !attacks); // whoever attacks has enough to do
    setShown("txtThen", settles), setShown("mThen", settles);
    setText("mThen", order.comesHome ? "休整后返回"
                     : order.work    ? ArmyCommand::name(ArmyCommand::What(order.work - 1))
                     : order.spot    ? "旬末返回"
                                     : "待命");
    MarchOrder storming = order;
    storming.asItStands = false;
    const bool regroups = storming.formation() != marcher->FormationID;
    setShown("txtFormation", regroups), setShown("mFormation", regroups);
    if (auto* row = story().getArmyFormation(order.formation())) setText("mFormation", row->Name);
    part<Button>("mFormation").setChosen(!order.asItStands);
    if (!refugeOf(*marcher)) setText("mRetreat", "无处可退");
    setShown("mRegroup", !left.empty());
    setOn("mMap", GlobalConstant::myGameMap, "地图未打开。");
    for (std::size_t i = 0; i < order.reactions.size(); ++i) {
        setText(switchButton(i), reactionNames[order.reactions[i]]);
        part<Button>(switchButton(i)).setChosen(order.reactions[i] != MarchOrder::Leader);
    }
}

/// Who is struck on the way although there is no war with him yet, be it that a treaty has run out by then.
static std::string provocation(const MarchOrder& order, const MarchOrder::Way& way) {
    std::string text, enemies, whenever = "出兵即与";
    if (const City* struck = way.provoked.empty() ? nullptr : getCity(way.provoked.front())) {
        const Influence& owner = *struck->getInfluence();
        if (const LeagueRow* bond = owner.stance(getArmy(order.army)->InfluenceID);
            bond && bond->isLeague > 0) {
            text =
                "与" + owner.InfluenceName + "的盟约" + std::to_string(roundsLeft(*bond) * 10) + "天后期满，";
            whenever = "届时即与";
        }
        text += "途中会攻击" + owner.InfluenceName + "的" + struck->Name + "，";
    }
    for (const Influence* one : order.newEnemies(way))
        enemies += (enemies.empty() ? "" : "、") + one->InfluenceName;
    if (enemies.empty()) return text;
    std::vector<std::string> fought;
    for (const Influence* enemy : story().getInfluenceList_Enemy(getArmy(order.army)->InfluenceID))
        fought.push_back(enemy->InfluenceName);
    return text + whenever + enemies + "开战" +
           (fought.empty() ? "。" : "，我方已与" + someOf(fought, "家") + "交战。");
}

/// What the way brings and costs an army of so many men.
static std::string gainsAndLosses(const MarchOrder::Way& way, int men) {
    const bool falls = way.lost >= men;
    std::string text, lost = falls             ? "全军恐将覆没于途中。"
                             : way.lost >= 100 ? "约折损" + doNumber(way.lost, 2, "人") + "。"
                                               : "";
    std::vector<std::string> prizes;
    for (CityId id : way.prizes) prizes.push_back(getCity(id)->Name);
    const bool taken = std::ranges::count(way.prizes, way.worst);
    if (!prizes.empty())
        text += "途中可顺势攻取" + someOf(prizes, "处") + (taken && !lost.empty() ? "，" + lost : "。");
    if (const City* danger = getCity(way.worst);
        danger && !taken && way.worst != way.barrier && !lost.empty())
        text += "途经" + danger->Name + "，恐受其守军攻击，" + lost;
    else if (falls && !taken) text += lost;
    if (falls) return text;
    if (way.confused) text += "我军中计混乱，还需" + std::to_string(way.confused + 1) + "日方能前行。";
    if (way.delayed) text += "敌方多谋，恐中计耽误约" + std::to_string(way.delayed) + "日。";
    if (way.money >= 10000) text += "渡海约费" + doNumber(way.money, 2, "两") + "。";
    if (way.sails > 2 && way.tired > 0 && !way.camps)
        text +=
            "水路约" + std::to_string(way.sails) + "日，抵达时士气约降" + std::to_string(way.tired) + "。";
    return text;
}

static std::string namesOf(const std::vector<ArmyId>& armies) {
    std::string names;
    for (ArmyId id : armies) names += (names.empty() ? "" : "、") + getArmy(id)->Name;
    return names;
}

static std::string seatsLost(const Army& army) {
    std::string text;
    for (const Hero* officer : army.isOut ? std::vector<Hero*>() : army.officers())
        for (const City* seat : seatsToLeave(*officer))
            text += officer->getFullName() + "将卸任" + seat->Name + "太守。";
    return text;
}

/// Whom a tower or a fort strikes from its first day on.
static std::string besideTheWork(const MarchOrder& order, const MarchOrder::Way& way) {
    const City* struck = getCity(order.besieged(way));
    if (!struck) return "";
    const MarchOrder::Siege siege = order.siegeOf(struck->CityID, way);
    return "动工之日起便会攻打近旁的" + struck->Name + "：守军" + doNumber(siege.defenders, 2, "人") + "，" +
           (siege.close  ? "胜负难料。"
            : siege.days ? "约" + std::to_string(siege.days) + "日可破。"
                         : "恐难攻破，反会伤亡惨重。");
}

/// Whom an army fights that stays on open ground, and what spares it that.
static std::string besideTheSpot(const MarchOrder& order, const MarchOrder::Way& way) {
    const bool camps = order.spot && !order.work && order.workRefusal().empty();
    const City* struck = getCity(way.beside);
    const int lost = way.stay.lost, men = getArmy(order.army)->getArmyCount() - way.lost;
    if (!struck || !(lost || way.stay.wins)) return camps ? "扎营方可久驻。" : "";
    return "此后会攻打近旁的" + struck->Name + "：守军" + doNumber(struck->getArmyCount(), 2, "人") + "，" +
           (way.stay.wins ? "旬内可破" : "旬内难破") +
           (lost >= men * 0.9 ? "，全军恐将覆没"
            : lost            ? "，约再折损" + doNumber(lost, 2, "人")
                              : "") +
           (camps ? "，扎营可免。" : "。");
}

/// Whom he could take along, so that the place surely falls.
static std::string withHelp(const MarchOrder& order, CityId place, const MarchOrder::Way& way) {
    const MarchOrder::Companion help = order.companion(place, way);
    const City* seat = help.army ? getCity(help.army->Position) : nullptr;
    return !seat ? ""
                 : "若与" + seat->Name + "的" + help.army->Name + "同往，约" + std::to_string(help.days) +
                       "日可破城。";
}

/// His leader may turn round, or let go once the walls fire at him. That is as well where the place won't
/// fall and nobody can `help`.
static std::string faintness(const MarchOrder& order, const MarchOrder::Siege& siege,
                             const std::string& help) {
    return !siege.refuses || (!siege.days && help.empty()) ? ""
           : order.reactions[1] == MarchOrder::Never ? "但此军受攻绝不还击，一经交战便会撤围。"
                                                     : "此军主帅谨慎，恐不肯强攻，可令其“受攻还击”。";
}

/// What he will meet, in the order in which he meets it. Nothing is promised beyond what stops him.
std::string InfluenceArmyPlanWin::advice() const {
    const City *place = getCity(order.city), *barrier = getCity(way.barrier);
    auto days = [](int count) { return "约" + std::to_string(count) + "日"; };
    const int men = getArmy(order.army)->getArmyCount();
    std::string text =
        left + seatsLost(*getArmy(order.army)) + provocation(order, way) + gainsAndLosses(way, men);
    if (way.lost >= men) return text;
    if (way.camps)
        return text + "路途太远，" + days(way.camps) +
               (way.dissolves ? "后士气耗尽，全军将会离散，宜先移驻近处。" : "后将士疲惫，只能就地扎营。");
    if (barrier) {
        const MarchOrder::Siege gate = order.siegeOf(way.barrier, way);
        const std::string help = gate.isSure() || gate.sallies ? "" : withHelp(order, way.barrier, way);
        return text + barrier->Name + "扼守去路，须先攻取：守军" + doNumber(gate.defenders, 2, "人") + "，" +
               (gate.close  ? "胜负难料，最好多派一军同往。"
                : gate.days ? days(gate.days) + "可破，此后再作打算。"
                            : "兵力不足，难以通过。") +
               help + faintness(order, gate, help);
    }
    if (!place || place->InfluenceID == getArmy(order.army)->InfluenceID)
        return text + days(way.days) + "抵达。" + besideTheSpot(order, way) + besideTheWork(order, way);
    if (const City* beside = getCity(way.beside); beside && beside->getArmyCount() * 2 > men)
        text += beside->Name + "近在一旁，围城时还会受其攻击。";
    if (const auto rivals = order.rivals(); !rivals.empty()) {
        const Army& first = *getArmy(rivals.front());
        text += withOwner(first.InfluenceID, first.Name) + "也在攻打此地，我方先得，便会与之开战。";
    }
    if (const Army* enemy = getArmy(siege.waiting))
        text += withOwner(enemy->InfluenceID, enemy->Name) + doNumber(enemy->getArmyCount(), 2, "人") +
                "就在沿途，恐来邀击。";
    if (const City* enemy = getCity(siege.lurking))
        text += enemy->Name + "驻有敌军" + doNumber(enemy->getArmyCount(), 2, "人") + "，恐来邀击。";
    if (siege.afloat) text += "只能在水上攻城，伤亡倍增。";
    if (siege.early) return text + namesOf(siege.apart) + "先到，料已将其攻破。";
    if (!siege.isSure() && !siege.apart.empty())
        text += namesOf(siege.apart) + "也奉命攻打此地，但先后到达，难以合攻。";
    if (!siege.isSure() && !siege.faint.empty()) text += namesOf(siege.faint) + "恐不肯强攻，未计在内。";
    if (siege.coming) text += "另有敌军" + doNumber(siege.coming, 2, "人") + "正赶往城中。";
    if (siege.called) text += "换季时城中还将征兵约" + doNumber(siege.called, 2, "人") + "。";
    if (!siege.friends.empty()) text += "会同" + namesOf(siege.friends) + "，";
    const std::string sally = "城中兵多，恐出城各个击破，";
    text += siege.close ? "兵临城下后，顺利时" + days(siege.days) + "可破城，但" +
                              (siege.sallies ? sally + "宜合为一军。" : "胜负难料，最好多派一军同往。")
            : siege.days      ? "兵临城下后，" + days(siege.days) + "可破城。"
            : siege.dissolves ? "恐未及破城，士气已尽，全军将会离散，宜先移驻近处。"
            : siege.tires     ? "恐未及破城，将士已疲，只能扎营休整，宜先移驻近处。"
                          : "以现有兵力恐难破城，" + (siege.sallies ? sally + "不如先取弱敌，或合为一军。"
                                                                    : "不如先取弱敌，或多派一军同往。");
    const std::string help =
        siege.isSure() || siege.sallies || siege.tires ? "" : withHelp(order, order.city, way);
    text += help + faintness(order, siege, help);
    if (place->isMatchCityLook(PlaceKind::Facility)) text += "此地一经攻破即被摧毁。";
    if (siege.relief && (!siege.days || siege.days > 3)) text += "久攻不下，敌必来援。";
    return text;
}

Outcome InfluenceArmyPlanWin::carryOut() {
    const Outcome outcome = order.carryOut();
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
    return outcome;
}
