#include "core/Distance.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/ExileOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RewardOrder.h"
#include "model/orders/TransferOrder.h"

using namespace stage;

namespace {

/// What happens to people who are chosen from a list: several windows with one layout.
template <class Order> struct PeopleForm : FormOf<Order> {
    using People = std::vector<HeroId>;
    /// `chosen` is the member of the order that holds one person, or several.
    template <class Chosen>
    PeopleForm(CityId city, const char* title, const char* confirm, const std::string& figures,
               Chosen Order::*chosen)
        : FormOf<Order>("PeopleOrderWin", city) {
        this->setText("mPanel", title), this->setText("mConfirm", confirm);
        this->setShown("mCost", false), this->setShown("mEffect", false);
        list().setColumns(heroColumns(figures));
        list().sortBy(1);
        if (figures.starts_with("忠诚")) list().sortBy(1); // the least loyal first
        auto offered = [city] { return Order::offered(*getCity(city)); };
        if constexpr (std::is_same_v<Chosen, People>) this->officers("mList", this->order.*chosen, offered);
        else this->officer("mList", this->order.*chosen, offered);
    }
    SortedList& list() { return this->template part<SortedList>("mList"); }
};

} // namespace

/// "任命军师": who advises the ruler, and speaks for all who have nobody to speak for them.
struct CityHRCounsellorWin : PeopleForm<CounsellorOrder> {
    explicit CityHRCounsellorWin(CityId city)
        : PeopleForm(city, "任命军师", "任命", "智谋 学识 功勋 忠诚 所在", &CounsellorOrder::counsellor) {}
    std::string advice() const override {
        const Hero* now = getCity(city)->getInfluence()->Counsellor();
        return (now ? "现任军师" + now->getFullName() + "，智谋" + std::to_string(now->Intelligence) + "。"
                    : "尚无军师。") +
               "军师智谋越高，官员办事时越容易有意外收获。";
    }
};

/// "传召人才": officials from elsewhere come here.
struct CityHRCallHeroWin : PeopleForm<SummonsOrder> {
    explicit CityHRCallHeroWin(CityId city)
        : PeopleForm(city, "传召人才", "传召", "能力 统帅 武艺 智谋 学识 所在", &SummonsOrder::officers) {
        std::vector<Column<Hero>> columns{heroNameColumn()};
        for (const char* figure : {"能力", "统帅", "武艺", "智谋", "学识"})
            columns.push_back(heroColumn(figure, 120));
        columns.push_back(heroColumn("所在", 180));
        columns.push_back({"抵达", 130, [city](const Hero& hero) {
                               const int days = SummonsOrder{city, {}}.days(hero);
                               const City *from = hero.getPosition(), *to = getCity(city);
                               const double way =
                                   from && to ? getLineDistance(from->nX - to->nX, from->nY - to->nY) : 0;
                               return Cell(std::to_string(days) + "日", days + way / 1e6);
                           }});
        list().setColumns(columns);
        list().sortBy(int(columns.size()) - 1); // the nearest first, of whom one is proposed
        list().empty = "别处没有可以传召的官员。";
    }
    std::string advice() const override {
        std::string text =
            std::to_string(order.officers.size()) + "人将在" + std::to_string(order.days()) + "日内到齐。";
        for (HeroId id : order.officers)
            if (getHero(id)->isCityLeader()) text += getHero(id)->getFullName() + "将卸任太守。";
        return text;
    }
};

/// "举办宴会": a feast for the officials here whose loyalty isn't full.
struct CityHRPartyWin : PeopleForm<BanquetOrder> {
    explicit CityHRPartyWin(CityId city)
        : PeopleForm(city, "举办宴会", "开宴", "忠诚 功勋 能力 官职", &BanquetOrder::people) {
        list().empty = "此地没有未行动而忠诚不足的官员。";
        setShown("mCost", true), setShown("mEffect", true);
        part<ValueField>("mEffect").setCaption("各增忠诚");
    }
    void show() override {
        setText("mCost", doNumber(order.cost(), 2, "两"));
        setText("mEffect", "+" + std::to_string(order.loyalty()));
    }
    std::string advice() const override {
        return order.loyalty() > 4 ? "陛下亲临，宾主尽欢。赴宴的官员本旬不能再行动。"
                                   : "陛下若在此地亲自主持，众人更加感念。赴宴的官员本旬不能再行动。";
    }
};

/// "剥夺官爵": somebody loses his office.
struct CityHRRemoveConfermentWin : PeopleForm<DeprivationOrder> {
    explicit CityHRRemoveConfermentWin(CityId city)
        : PeopleForm(city, "剥夺官爵", "剥夺", "忠诚 功勋 能力 官职 所在", &DeprivationOrder::official) {
        list().empty = "我方还没有人受封官爵。";
    }
    std::string advice() const override {
        const Hero& hero = *getHero(order.official);
        return hero.getFullName() + "将失去" + hero.getOffical() + "之位与随之而来的俸禄、兵权，忠诚再减" +
               std::to_string(DeprivationOrder::OFFENCE) + "。" +
               heirAfterAppointing(*hero.getInfluence(), hero, {});
    }
};

/// "革职流放": somebody is driven out of the realm.
struct CityHRFireWin : PeopleForm<ExileOrder> {
    explicit CityHRFireWin(CityId city)
        : PeopleForm(city, "革职流放", "流放", "忠诚 功勋 能力 官职", &ExileOrder::official) {
        list().empty = "此地没有可以革职的官员。";
    }
    std::string advice() const override {
        std::string text = "随身的宝物收归内府，人往" + order.refuge()->Name + "而去，从此不再为我所用。";
        if (const auto friends = order.friends(); !friends.empty())
            text += friends.front()->getFullName() + "等" + std::to_string(friends.size()) +
                    "人与其交厚，将心生不满。";
        return text + heirWithout(*getCity(city)->getInfluence(),
                                  [this](const Hero& one) { return one.HeroID == order.official; });
    }
    std::string question() override {
        return "陛下，真要将" + getHero(order.official)->getFullName() + "革职流放吗？";
    }
};

template <>
const bool entered<CityHRCounsellorWin> = enterWindow<CityHRCounsellorWin, CityId>({"任命军师"}) &&
                                          enterWindow<CityHRCallHeroWin, CityId>({"传召人才"}) &&
                                          enterWindow<CityHRPartyWin, CityId>({"举办宴会",
                                                                               RewardOrder::refusalAt}) &&
                                          enterWindow<CityHRRemoveConfermentWin, CityId>({"剥夺官爵"}) &&
                                          enterWindow<CityHRFireWin, CityId>({"革职流放"});
