#include "model/court/ForeignGoods.h"
#include "model/goods/Speciality.h"
#include "screens/court/DecreeForm.h"

/// What both forms ask: whose goods, and which.
template <class Order> struct ForeignGoodsForm : DecreeForm<Order> {
    explicit ForeignGoodsForm(int number) : DecreeForm<Order>(number) {}
    void goods(const char* caption) {
        this->choice(
            caption,
            [this] {
                const Speciality* goods = getSpeciality(this->order.goods);
                const City* place = goods ? getCity(goods->CityID) : nullptr;
                return place ? place->Name + " · " + goods->Name : std::string();
            },
            [this] {
                chooseGoods(this->order.offered(), this->order.goods,
                            {"我方可容",
                             [trial = this->order](const Speciality& goods) {
                                 Order other = trial;
                                 other.goods = goods.SpecialityID;
                                 return Cell(other.room());
                             }},
                            this->whileOpen([this](SpecialityId id) { this->take(this->order.goods, id); }));
            });
    }
};

/// "物资采购": who goes, what he buys, and how much.
struct InfluencePurchaseResourceWin : ForeignGoodsForm<AcquisitionOrder> {
    InfluencePurchaseResourceWin() : ForeignGoodsForm(36) {
        official("智谋 学识 商才", {"单价", &AcquisitionOrder::price});
        goods("目标物资");
        number("采购数量", "份", order.count, [this] { return order.most(); });
    }
};
template <> const bool entered<InfluencePurchaseResourceWin> = enterWindow<InfluencePurchaseResourceWin>();

/// "掠夺资源": whose governor leads the men, what they take, and how many they are.
struct InfluenceRobResourceWin : ForeignGoodsForm<PlunderOrder> {
    InfluenceRobResourceWin() : ForeignGoodsForm(35) {
        place(
            "出发城市", &PlunderOrder::place, [this] { return order.places(); },
            {"至多派出", &PlunderOrder::most}, [this] { order.soldiers = 0; });
        goods("目标资源");
        number("带兵人数", "人", order.soldiers, [this] { return order.most(); });
        speaker = [this] { return order.plunder().hero; };
    }
};
template <> const bool entered<InfluenceRobResourceWin> = enterWindow<InfluenceRobResourceWin>();
