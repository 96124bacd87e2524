#include "kit/Alerts.h"
#include "model/court/Loans.h"
#include "model/influence/Influence.h"
#include "screens/court/DecreeForm.h"
#include "stage/Theme.h"

using namespace stage;

/// "募集钱粮": what the power owes to its places. Its two buttons lead to a new loan.
class InfluenceLoanWin : public Window {
  public:
    InfluenceLoanWin();
    void refresh() override { part<SortedList>("mList").setRows(running<Loan>(GlobalConstant::InfluenceID)); }

  private:
    void settle(ActionId id);
};
template <> const bool entered<InfluenceLoanWin> = enterWindow<InfluenceLoanWin>();

/// A new loan, of money or of grain.
struct NewLoanWin : DecreeForm<LoanOrder> {
    explicit NewLoanWin(bool food) : DecreeForm(12, LoanOrder::proposal(food)) {
        setText("mPanel", food ? "募集军粮" : "募集金钱");
        place(
            "募集地", &LoanOrder::place, [this] { return order.places(); }, {"可募集", &LoanOrder::most},
            [this] { order.amount = 0; });
        number("数额", food ? "石" : "两", order.amount, [this] { return order.most(); });
        choices("mChoices", order.term, [] {
            std::vector<std::string> names;
            for (int months : LoanOrder::terms()) names.push_back(std::to_string(months) + "个月");
            return names;
        });
        speaker = [this] {
            const City* place = getCity(order.place);
            return place ? place->LeaderID : HeroId();
        };
    }
};
struct InfluenceLoanMoneyWin : NewLoanWin {
    InfluenceLoanMoneyWin() : NewLoanWin(false) {}
};
struct InfluenceLoanFoodWin : NewLoanWin {
    InfluenceLoanFoodWin() : NewLoanWin(true) {}
};
template <> const bool entered<InfluenceLoanMoneyWin> = enterWindow<InfluenceLoanMoneyWin>();
template <> const bool entered<InfluenceLoanFoodWin> = enterWindow<InfluenceLoanFoodWin>();

InfluenceLoanWin::InfluenceLoanWin() : Window("InfluenceLoanWin") {
    auto& list = part<SortedList>("mList");
    auto column = [](const char* caption, double width, auto value) {
        return Column<Action>{caption, width,
                              [value](const Action& loan) { return Cell(value(contentOf<Loan>(loan))); }};
    };
    Column<Action> settling{"操作", 130, [this](const Action& action) {
                                return Cell([this, id = action.ActionID](Box& place) {
                                    auto& button = place.add<Button>("结清", "mark");
                                    const Action* action = getAction(id);
                                    button.setOn(action && contentOf<Loan>(*action).refusal().empty());
                                    button.onClick([this, id] { settle(id); });
                                });
                            }};
    list.setColumns<Action>(
        {column("借入", 110, [](const Loan& l) { return Cell(l.isFood() ? "军粮" : "金钱", l.type); }),
         column("数额", 0, [](const Loan& l) { return l.amount; }),
         column("月还", 0, [](const Loan& l) { return l.payment; }),
         column("余额", 0, [](const Loan& l) { return l.rest; }),
         column("募集地", 140, [](const Loan& l) { return l.placeName; }),
         column("担保人", 130, [](const Loan& l) { return l.guarantor; }),
         column("利率", 100,
                [](const Loan& l) { return Cell(std::to_string(halfUp(l.rate * 100)) + "%", l.rate); }),
         column("逾期", 100, [](const Loan& l) { return Cell(std::to_string(l.overdue) + "月", l.overdue); }),
         column("余期", 100, [](const Loan& l) { return Cell(std::to_string(l.left) + "月", l.left); }),
         settling});
    list.sortBy(0);
    for (auto [button, window] :
         {std::pair{"mLoanMoney", "InfluenceLoanMoneyWin"}, {"mLoanFood", "InfluenceLoanFoodWin"}})
        onClick(button, [this, window] {
            close();
            windows::open(window);
        });
    closeOnBackdrop();
}

void InfluenceLoanWin::settle(ActionId id) {
    const Action* action = getAction(id);
    if (!action) return refresh();
    const Loan loan = contentOf<Loan>(*action);
    const std::string sum = std::to_string(loan.settlement()) + (loan.isFood() ? "石军粮" : "两金钱");
    showConfirm("以" + sum + "结清" + loan.placeName + "的账目？", whileOpen([this, id] {
                    const Outcome outcome = Loan::settle(id);
                    if (!outcome.words.empty()) showAlert(outcome.words);
                    windows::refresh();
                }));
}
