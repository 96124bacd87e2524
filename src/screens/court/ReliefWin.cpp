#include "model/court/Relief.h"
#include "screens/court/DecreeForm.h"

/// "镇压暴乱", "治理蝗灾" and "抗击瘟疫": who fights it, and where.
struct ReliefWin : DecreeForm<ReliefOrder> {
    explicit ReliefWin(int number) : DecreeForm(number, ReliefOrder::proposal(number)) {
        official("统帅 武艺 智谋 学识", {"持续天数", &ReliefOrder::days});
        place(order.placeCaption(), &ReliefOrder::place, [this] { return order.places(); },
              {"受灾人口", &ReliefOrder::suffering});
    }
};
template <> const bool entered<ReliefWin> = enterDecrees<ReliefWin>({14, 15, 16});
