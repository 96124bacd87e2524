#include "screens/city/PlaceWindow.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/court/Loans.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesCity.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/Portrait.h"
#include "kit/SortedList.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Season.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/orders/CoinOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/works/GreatWorks.h"
#include "screens/city/PlaceAdvice.h"
#include "screens/city/PlaceOrders.h"
#include "screens/city/PlacePicture.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include <cmath>
#include <nlohmann/json.hpp>

using namespace stage;

/// Whether its power borrows coins from a place or lends it some: what is owed decides, else who has too
/// many.
enum class Debt { None, Borrows, Lends };
static Debt debtOf(const City& here) {
    if (!here.getInfluence()) return Debt::None;
    if (here.getExtraContent(City::debit_coin) > 0) return Debt::Borrows;
    if (here.getExtraContent(City::credit_coin) > 0) return Debt::Lends;
    return coinsToSpare(here) > 0 ? Debt::Borrows : coinsLacking(here) > 0 ? Debt::Lends : Debt::None;
}

PlaceWindow::PlaceWindow(CityId id) : Window("PlaceWindow"), city(id) {
    closeOnBackdrop();
    part<Box>("mView").add<PlacePicture>().name = "mPicture";
    part("mLeader").onClick([this] {
        if (!knowsAll) dismissGovernor();
    });
    onClick("mAppoint", [this] { windows::open("CityHRLeaderWin", city); });
    onClick("mDetails", [this] { windows::open("CityDetailsWin", city); });
    onClick("mGoodsDetail", [this] { windows::open("CityAffairSpecialityDetailWin", city); });
    onClick("mCivillian", [this] { windows::open("InfluenceCivilianInformationWin", city); });
    onClick("mData", [this] { windows::open("CityDataWin", city); });
    onClick("mDebt", [this] {
        if (const City* here = place())
            windows::open(debtOf(*here) == Debt::Borrows ? "InfluenceDebit2CoinWin"
                                                         : "InfluenceCredit2CoinWin",
                          here->InfluenceID, city);
    });
    onClick("mWork", [this] {
        if (const City* here = place())
            if (const GreatWork* work = workOf(*here)) showAlert(aboutWork(*work, *here));
    });
    onClick("mConscription", [this] {
        if (City* here = getCity(city); here && here->isOfPlayer()) {
            here->isAutoNormalSoldier = here->isAutoNormalSoldier <= 0;
            here->dealData();
        }
        refresh();
    });
    setShown("mLast", false), setShown("mNext", false);
    part<SortedList>("mMarket").setColumns<CityStore::Goods>(
        {{"商品", 0, [](const CityStore::Goods& g) { return g.name; }},
         {"库存", 180, [](const CityStore::Goods& g) { return g.count; }, nullptr, true},
         {"消耗", 180,
          [this](const CityStore::Goods& g) {
              const City* here = place();
              return here && g.sell > 0 ? cutDown(here->useStoreUseValue() / g.sell) : 0;
          },
          nullptr, true},
         {"行情", 160, [this](const CityStore::Goods& g) {
              const City* here = place();
              return here ? here->useStoreInfo(g.name) : "";
          }}});
    part<SortedList>("mMarket").sortBy(1);

    const City* here = place();
    const bool market = here && here->isMatchCityLook(PlaceKind::Market);
    setShown("mHelp", !market), setShown("mMarketHelp", market);
    if (market) part<Tabs>("mTabs").choose(2); // it is there for its goods
}

const City* PlaceWindow::place() const { return getCity(city); }

std::string PlaceWindow::notOurs() const {
    const City* here = place();
    return here && here->isOfPlayer() ? "" : "此地不归我方管辖。";
}

// Orders

Button& PlaceWindow::addOrder(const std::string& caption, std::function<void()> action,
                              std::function<std::string()> refusal) {
    Box& row = part<Box>("mOrders");
    auto& button = row.add<Button>(caption);
    row.columns = row.childCount() > 8 ? (row.childCount() + 1) / 2 : row.childCount();
    button.onClick(std::move(action));
    orders.push_back({button, std::move(refusal)});
    return button;
}

void PlaceWindow::addOrder(const std::string& caption) {
    addOrder(
        caption,
        [this, caption] {
            if (const City* here = place()) placeOrder(caption, *here).action();
        },
        [this, caption] { return placeOrder(caption, *place()).refusal; });
}

void PlaceWindow::addMenu(const std::string& caption, std::function<std::string()> refusal) {
    int index = part<Box>("mOrders").childCount();
    addOrder(
        caption,
        [this, caption, index] {
            if (const City* here = place()) openMenu(*orders[index].button, placeMenu(caption, *here));
        },
        std::move(refusal));
}

// What is shown

void PlaceWindow::refresh() {
    const City* here = place();
    if (!here) return close();
    const Influence* owner = here->getInfluence();
    std::string kind =
        here->isMatchCityLook(PlaceKind::AnyCity) ? here->getLevelName() : here->getCityLookName();
    setText("mPanel", here->Name + (kind.empty() ? "" : " · " + kind));
    part<Panel>("mPanel").setSeal(owner ? owner->FlagName : "");
    part<PlacePicture>("mPicture").show(*here);
    showGovernor(*here);
    showState(*here);
    showGoods(*here);
    showGrowth(*here);
    showAdvice(*here);
    for (auto& order : orders) {
        std::string refusal = order.refusal ? order.refusal() : "";
        if (order.button) order.button->setOn(refusal.empty(), refusal);
    }
}

/// Where nobody governs, the place itself is shown.
static std::string lookOf(const City& here) {
    std::string picture = ReplaceAll(here.getCityIcon(), ".movie", ".png");
    return picture.empty() ? "" : encodeJSON({{"thumb", {{{"type", 0}, {"path", picture}}}}});
}

void PlaceWindow::showGovernor(const City& here) {
    const Hero* governor = here.Leader();
    const Influence* owner = here.getInfluence();
    bool ours = here.isOfPlayer();
    if (governor) part<Portrait>("mLeader").show(governor);
    else part<Portrait>("mLeader").show(lookOf(here));
    const Hero* coming = ours ? GovernorOrder::onHisWay(here) : nullptr;
    setText("txtLeader", governor ? "太守 " + governor->getFullName()
                         : coming ? coming->getFullName() + "正来赴任"
                         : owner  ? "太守空缺"
                                  : "无主之地");
    std::string note = owner ? owner->InfluenceName : "没有势力占据此地。";
    if (owner && !(governor && governor->isInfluenceLeader()))
        note += "治下"; // many powers bear a man's name
    if (governor) {
        note +=
            " · 统帅" + std::to_string(governor->Control) + " · 学识" + std::to_string(governor->Knowledge);
        if (ours) note += " · 忠诚" + std::to_string(governor->Honor);
    }
    if (std::string plan = here.getCityDevelopmentName(); ours && governor && !plan.empty())
        note += "\n方针：" + plan;
    if (here.isMatchCityLook(PlaceKind::ScenicPlace) && !here.Introduction.empty() && !knowsAll)
        note += "\n" + here.Introduction; // people come for what is told of it; the full record has it below
    if (here.isMatchCityLook(PlaceKind::Market))
        note += "\n互市只能购买特产，购入后将存放于互市里，以供调用。互市一旦被占领，存放特产将被夺走。";
    setText("txtLeaderNote", note);
    setShown("mAppoint", ours && !knowsAll && windows::exists("CityHRLeaderWin"));
    setText("mAppoint", governor ? "更换太守" : "任命太守");
    const GreatWork* work = knowsAll ? nullptr : workOf(here);
    setShown("mWork", work);
    if (work) setText("mWork", work->button), allow("mWork", notOurs());
    setShown("mDetails", !knowsAll);
    setShown("mCivillian", !knowsAll && !here.isMatchCityLook(PlaceKind::StateWork));
    // Cities always call up their men; other places as their owner wants it.
    setShown("mConscription", ours && !knowsAll && !here.isMatchCityLook(PlaceKind::AnyCity) &&
                                  here.isMatchCityLook(PlaceKind::SettledPlace));
    part<Button>("mConscription").setChosen(here.isAutoNormalSoldier > 0);

    Box& titles = part<Box>("mTitles");
    titles.clear();
    for (const std::string& number : split(here.DefaultSpecialArmyIcon, ','))
        titles.add<Plate>(City::getCityTitleName(std::atoi(number.c_str())));
    titles.visible = titles.childCount() > 0;
}

void PlaceWindow::dismissGovernor() {
    const City* here = place();
    const Hero* governor = here && here->isOfPlayer() ? here->Leader() : nullptr;
    if (!governor) return;
    if (std::string why = Loan::bindsGovernor(*here); !why.empty()) return showAlert(why);
    const bool himself = governor->isInfluenceLeader();
    showConfirm(himself ? "陛下不再亲自治理" + here->Name + "？" : "本将尚能坚守，望陛下三思！",
                whileOpen([this] {
                    if (City* here = getCity(city); here && here->isOfPlayer()) here->removeLeader();
                    refresh();
                }),
                nullptr, himself ? nullptr : governor);
}

namespace {

/// Values of development, with a bar that turns red where the place suffers.
std::vector<Figure> development(const City& city, int from, int to) {
    std::vector<Figure> all;
    for (int i = from; i < to; ++i) {
        auto& one = City::DEVELOPMENT[i];
        int value = city.*one.value;
        all.push_back({one.name, std::to_string(value), "", from == 0 || value >= 300, double(value),
                       City::MAX_PROPERTY});
    }
    return all;
}

std::string signedNumber(double value) {
    return (value > 0 ? "+" : value < 0 ? "-" : "") + doNumber(std::abs(value));
}

std::string besides(const char* what, std::size_t count) {
    return count ? std::string(", ") + what + std::to_string(count) : "";
}

} // namespace

void PlaceWindow::showState(const City& here) {
    bool known = knowsAll || here.isOfOurHouse();
    const int room = known ? 2 : 0; // for the change beside the number of people: bars are equally long
    auto secret = [known](const std::string& text) { return known ? text : "***"; };
    double growth = known ? growthOf(here) : 0;
    bool trades = here.isMatchCityLook(PlaceKind::PortOrPass);
    const auto guests = here.getCityArmyList();
    const auto armies =
        std::ranges::count_if(guests, [](const Army* army) { return army->kind() != Army::Caravan; });
    City& priced = *getCity(city); // asking for the price of food may set it
    showFigures(part<Box>("mBasics"),
                {{"人口", doNumber(here.People), growth ? signedNumber(growth) : "", growth >= 0},
                 {"每月税赋", secret(doNumber(trades ? here.getBusinessValue() : here.getCityPerTax()))},
                 {"兵役", doNumber(here.NormalSoldier)},
                 {"每熟征粮", secret(doNumber(here.getCityPerFood()))},
                 {"驻军", doNumber(here.getArmyCount()) + besides("军", std::size_t(armies))},
                 {"每季征兵", secret(doNumber(calledUpFrom(here)))},
                 {"伤兵", doNumber(here.HurtSoldier)},
                 {"税率", secret(std::to_string(here.Tax) + "%")},
                 {"在野", std::to_string(here.getCityNoOffical().size()) +
                              besides("俘", here.getCityPrisoner().size())},
                 {"粮价", secret(std::to_string(priced.getFoodPrice()) + "石每两")}},
                2, room);
    showFigures(part<Box>("mGovernment"), development(here, 12, 20), 2, room);
    showFigures(part<Box>("mCulture"), development(here, 0, 12));

    // A tap says what they are good for.
    Box& troops = part<Box>("mTroops");
    troops.clear();
    auto addStyle = [&](ArmyStyleId id, const char* mark) {
        if (auto* style = story().getArmyStyle(id))
            troops.add<Button>(mark + style->Style, "choice").onClick([id] {
                windows::open("ArmyStyleDescriptionWin", id);
            });
    };
    addStyle(here.SpecialArmy, "★");
    for (ArmyStyleId id : here.ArmyStyle) addStyle(id, "");
    // Pale boats can't be built here, but can be read about.
    Box& boats = part<Box>("mBoats");
    boats.clear();
    for (auto [code, name] : {std::pair("B2", "楼船"), {"B3", "战船"}, {"B4", "炮舰"}, {"B5", "大帆船"}}) {
        BoatId id(code);
        auto& mark = boats.add<Button>(name, "choice");
        mark.alpha = std::ranges::find(here.BoatStyle, id) != here.BoatStyle.end() ? 1 : 0.5;
        mark.onClick(
            [id, culture = here.CultureID] { windows::open("ArmyBoatDescriptionWin", id, culture); });
    }

    const CityEventRow* event = story().getCityEvent(here.EventID);
    auto officials = here.getCityOffical();
    if (knowsAll) {
        const Influence* owner = here.getInfluence();
        double harvest = here.getCityPerFoodWithoutTax() * (1 - here.Tax / 100.0);
        showFigures(part<Box>("mPower"),
                    {{"势力", owner ? owner->InfluenceName : ""},
                     {"在任", std::to_string(officials.size())},
                     {"所属", here.getCityArea()},
                     {"规模", here.getLevelName()},
                     {"农业总产值", doNumber(cutDown(harvest / std::max(1, int(priced.getFoodPrice()))))},
                     {"工商业利润", doNumber(cutDown(here.getFund4BusinessTeam()))},
                     {"事件", event ? event->Event : ""}});
        return;
    }
    auto idle =
        std::count_if(officials.begin(), officials.end(), [](const Hero* h) { return h->isAction <= 0; });
    char rise[32];
    std::snprintf(rise, sizeof rise, "%.2f%%", here.People > 0 ? 400.0 * bornIn(here) / here.People : 0.0);
    showFigures(part<Box>("mPower"),
                {{"人口起伏", secret(rise)},
                 {"土地质量", secret(doNumber(here.getExtraContent(City::earth)) + ", " +
                                     std::to_string(here.getCityRipe()) + "熟")},
                 {"耕种面积", secret(doNumber(std::max(0, here.Area - here.NormalSoldier)))},
                 {"生产能力", secret(doNumber(std::max(0.0, here.getCityProduceValue())))},
                 {"在任人数", known ? std::to_string(idle) + "/" + std::to_string(officials.size()) : "*/*"},
                 {"事件", secret(event ? event->Event : "")},
                 {"城市等级", secret(here.getLevelName())},
                 {"所属区域", secret(here.getCityArea())}});
}

void PlaceWindow::showGoods(const City& here) {
    Box& cards = part<Box>("mGoods");
    cards.clear();
    auto goods = here.getCitySpeciality();
    if (knowsAll)
        std::stable_sort(goods.begin(), goods.end(), [](auto* a, auto* b) { return a->Count > b->Count; });
    const bool market = here.isMatchCityLook(PlaceKind::Market); // it lives on its goods, and sells no others
    setShown("mMarketHead", !market), setShown("mMarket", !market);
    if (const std::size_t most = market ? 12 : 4; goods.size() > most) goods.resize(most);
    for (const Speciality* one : goods) {
        Box& card = cards.add<Box>();
        card.buttonMode = true;
        card.onClick([power = here.InfluenceID, name = one->Name] {
            if (Button::clickSound) Button::clickSound();
            windows::open("SpecialityMapWin", power, name);
        });
        card.flow = Flow::Row;
        card.setSkin("card");
        card.gap = 14, card.valign = Place::Middle;
        card.padLeft = card.padRight = 14, card.padTop = card.padBottom = 8;
        auto& icon = card.add<Placed<Picture>>();
        if (std::string path = one->getSpecialityIcon(); !path.empty()) icon.load(path);
        icon.fixedWidth = icon.fixedHeight = 64;
        icon.size = {64, 64};
        Box& words = card.add<Box>();
        words.flow = Flow::Column;
        words.grow = 1;
        words.add<Placed<TextField>>(one->Name + "  " + doNumber(one->Count), Theme::current().text("text"));
        std::string note = "价 " + std::to_string(one->Buy) + "/" + std::to_string(one->Sell);
        if (!market)
            note += one->isDugOut() ? "  矿脉已尽" : "  每旬 +" + std::to_string(one->getSpecialityAdd());
        words.add<Placed<TextField>>(note, Theme::current().text("note"));
    }
    if (goods.empty())
        cards.add<Placed<TextField>>("工业尚低，此地还没有特产。", Theme::current().text("note"));
    part<SortedList>("mMarket").setRows(here.Store.goods);

    double value = 0;
    for (const Speciality* one : here.getCitySpeciality()) value += double(one->Buy) * one->Count;
    std::string coins;
    for (auto& [caption, amount] : {std::pair("商品价值", value),
                                    {"仓储价值", here.getCityStoreValue()},
                                    {"钱币存量", here.getExtraContent(City::money)},
                                    {"本城负债", here.getExtraContent(City::credit_coin)},
                                    {"本城放债", here.getExtraContent(City::debit_coin)}})
        if (amount >= 1)
            coins += std::string(coins.empty() ? "" : "　") + caption + " " + doNumber(std::floor(amount));
    setText("txtCoins", coins);
    const Debt debt = debtOf(here);
    setShown("mDebt", debt != Debt::None && here.isOfPlayer() && !knowsAll);
    setText("mDebt", debt == Debt::Borrows ? "问本城借款" : "贷款给本城");
}

/// What the player's own cities still need to rise.
void PlaceWindow::showGrowth(const City& here) {
    bool shown = !knowsAll && here.isOfPlayer() && here.isMatchCityLook(PlaceKind::AnyCity);
    setShown("mGrowthHead", shown), setShown("mGrowth", shown);
    if (!shown) return;
    // Whoever has never had a list rises once without goods: a look must not take that away.
    if (here.ExtraContent.text().empty()) getCity(city)->setNextNeed();
    std::vector<Figure> figures{
        {"繁荣值 / 所需值", doNumber(here.ExtraContent.boom.value_or(0)) + " / " +
                                doNumber(here.ExtraContent.nextboom.value_or(0))},
        {"本城全年粮产", doNumber(here.getCityPerFoodWithoutTax() * here.getCityRipe())},
        {"本城商队利润", doNumber(here.getFund4BusinessTeam())}};
    auto need = here.risesByGoods() ? *here.ExtraContent.need : std::vector<CityExtra::Need>();
    std::erase_if(need, [](auto& goods) { return goods.count < 1; });
    std::stable_sort(need.begin(), need.end(), [](auto& a, auto& b) { return a.count > b.count; });
    if (need.size() > 4) need.resize(4);
    for (auto& goods : need) figures.push_back({goods.name, "还需 " + doNumber(goods.count)});
    if (!here.ExtraContent.need) figures.push_back({"升级所需", "首次只看治理"});
    showFigures(part<Box>("mGrowth"), figures);
}

/// The most urgent matter in words, with a red button; what else could be done now as buttons beside it.
void PlaceWindow::showAdvice(const City& here) {
    std::vector<PlaceAdvice> all = adviceFor(here);
    setText("txtAdvice", all[0].text);
    Box& buttons = part<Box>("mAdvice");
    buttons.clear();
    if (all.size() > 3) all.resize(3);
    for (auto advice = all.rbegin(); advice != all.rend(); ++advice)
        if (advice->action) {
            auto& button = buttons.add<Button>(advice->button, &*advice == &all[0] ? "primary" : "");
            button.onClick(advice->action);
        }
}
