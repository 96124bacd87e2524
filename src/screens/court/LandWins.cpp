#include "core/Text.h"
#include "kit/Alerts.h"
#include "model/court/FieldSale.h"
#include "model/court/FieldSeizure.h"
#include "model/court/Lease.h"
#include "model/court/Tillage.h"
#include "model/influence/Announce.h"
#include "screens/court/DecreeForm.h"
#include "screens/round/ReportQueue.h"

using namespace stage;

/// Which land a place has, and what its people could pay for it.
static void chooseLand(const std::vector<City*>& offered, CityId chosen, const Achieved<City>& achieved,
                       std::function<void(CityId)> then) {
    const Column<City> price{"每亩单价", 150, [](const City& city) { return city.getFieldPrice(); }};
    auto held = [](const char* caption, City::Extra kind) {
        return Column<City>{caption, 160,
                            [kind](const City& city) {
                                const double value = city.getExtraContent(kind);
                                return Cell(doNumber(value), value);
                            },
                            nullptr, true};
    };
    choosePlace(offered, chosen, achieved, std::move(then),
                {{"官田", 160, [](const City& city) { return city.getOfficalField(); }},
                 held("私田", City::private_fields),
                 price,
                 held("民间存银", City::money)});
}
template <class Table> static std::vector<std::string> namesOf(const Table& table) {
    std::vector<std::string> names;
    for (auto& row : table) names.push_back(row.name);
    return names;
}

/// What the forms of the state's land share: an official, one of the places, how many mu.
template <class Order> struct LandForm : DecreeForm<Order> {
    LandForm(int number, const std::string& layout, const char* limit, const char* achieved)
        : DecreeForm<Order>(number, Order::proposal(), layout) {
        auto anew = [this] { order.land = 0; };
        this->official("智谋 学识 攻心 商才", {achieved, &Order::most}, anew);
        this->choice(
            "选择城市",
            [this] {
                const City* city = getCity(order.place);
                return city ? city->Name : std::string();
            },
            [this, achieved, anew] {
                chooseLand(Order::places(), order.place,
                           {achieved,
                            [trial = order](const City& city) mutable {
                                trial.place = city.CityID;
                                return Cell(trial.most());
                            }},
                           this->whileOpen([this, anew](CityId id) { this->take(order.place, id, anew); }));
            });
        this->number(limit, "亩", order.land, [this] { return order.most(); });
        this->template part<Amount>("mAmount").refusal = [this]() -> std::string {
            if (!getCity(order.place)) return "请选择城市。";
            return getHero(order.official) ? "" : "请选择执行人物。";
        };
    }
    using DecreeForm<Order>::order;
};

/// "官田出售"
struct InfluenceOfficalField2SellWin : LandForm<FieldSale> {
    InfluenceOfficalField2SellWin() : LandForm(18, "DecreeForm", "出售面积", "可售亩数") {
        choices("mChoices", order.everywhere, [] {
            return std::vector<std::string>{"只在此地", "推广到各地"};
        });
    }
};
template <> const bool entered<InfluenceOfficalField2SellWin> = enterWindow<InfluenceOfficalField2SellWin>();

/// "官田雇耕"
struct InfluenceOfficalField2EmployWin : LandForm<TillageOrder> {
    InfluenceOfficalField2EmployWin()
        : LandForm(20, "InfluenceOfficalField2EmployWin", "雇耕面积", "可雇耕亩数") {
        auto anew = [this] { order.land = 0; };
        choices(
            "mWages", order.wage, [] { return namesOf(TillageOrder::wages); }, anew);
        choices(
            "mTerms", order.term, [] { return namesOf(TillageOrder::terms); }, anew);
    }
};
template <>
const bool entered<InfluenceOfficalField2EmployWin> = enterWindow<InfluenceOfficalField2EmployWin>();

/// "官田出租"
struct InfluenceOfficalField2HireWin : DecreeForm<LeaseOrder> {
    InfluenceOfficalField2HireWin()
        : DecreeForm(19, LeaseOrder::proposal(), "InfluenceOfficalField2HireWin") {
        speaker = nullptr;
        choices("mShares", order.share, [] { return namesOf(LeaseOrder::shares); });
        choices("mRents", order.rent, [] { return namesOf(LeaseOrder::rents); });
        choices("mTerms", order.term, [] { return namesOf(LeaseOrder::terms); });
    }
};
template <> const bool entered<InfluenceOfficalField2HireWin> = enterWindow<InfluenceOfficalField2HireWin>();

/// "强征私田": how each place would answer.
struct InfluencePrivateField2RobWin : DecreeForm<FieldSeizure> {
    InfluencePrivateField2RobWin() : DecreeForm(21, FieldSeizure::proposal(), "DecreeListForm") {
        official("能力 官职 忠诚");
        across = 4;
        choices("mChoices", order.level, [] { return namesOf(FieldSeizure::levels); });
        using Verdict = FieldSeizure::Verdict;
        auto& list = part<SortedList>("mList");
        auto right = [](double value, const char* unit) {
            Cell cell(doNumber(value, 2, unit), value);
            cell.right = true;
            return cell;
        };
        list.setColumns<Verdict>(
            {{"据点", 0,
              [](const Verdict& verdict) {
                  const City* city = getCity(verdict.place);
                  return Cell(city ? city->Name : "");
              }},
             {"私田", 200, [right](const Verdict& verdict) { return right(verdict.land, "亩"); }, nullptr,
              true},
             {"补偿", 260, [right](const Verdict& verdict) { return right(verdict.compensation, "两"); },
              nullptr, true},
             {"料将", 300, [](const Verdict& verdict) {
                  Cell cell(verdict.words(), -verdict.answer);
                  cell.color = verdict.answer < FieldSeizure::Refuses  ? "seal"
                               : verdict.answer >= FieldSeizure::Obeys ? "jade"
                                                                       : "";
                  return cell;
              }}});
        list.sortBy(3);
    }
    void show() override {
        DecreeForm::show();
        part<SortedList>("mList").setRows(order.verdicts());
    }
    std::string question() override {
        for (auto& verdict : order.verdicts())
            if (verdict.answer == FieldSeizure::Rebels) return order.advice() + "仍要强征？";
        return "";
    }
    void answer(const std::string& words) override {
        if (order.notice.empty()) return DecreeForm::answer(words);
        notify(notice::Mutiny, order.notice);
        finish("", showTurnResult); // with what was lost there
    }
};
template <> const bool entered<InfluencePrivateField2RobWin> = enterWindow<InfluencePrivateField2RobWin>();
