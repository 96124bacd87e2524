#include "model/world/Books.h"
#include "OrdersTest.h"
#include "data/codes/People.h"
#include "model/goods/Item.h"
#include "model/hero/Journeys.h"
#include "model/city/YoungOfficers.h"
#include "model/orders/ExileOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RewardOrder.h"
#include "model/orders/SelectionOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/orders/TreasureOrder.h"

static std::array<int, 5> abilities(const Hero& h) {
    return {h.Control, h.Power, h.Intelligence, h.Knowledge, h.ArmyCount};
}

static std::shared_ptr<const Rules> withOffices() {
    auto rules = std::make_shared<Rules>(*sampleRules());
    for (auto [id, type, credit, men] : {std::tuple{"O901", 0, 100, 21000},
                                         {"O905", 0, 900, 26000},
                                         {"O902", 1, 900, 26000},
                                         {"O903", 0, 90000, 40000},
                                         {"O904", 2, 0, 50000}}) {
        OfficeRow office;
        office.ID = OfficeId(id), office.Offical = TextList("太尉"), office.Type = type;
        office.MinCredit = credit, office.ArmyCount = men, office.Income = 500, office.Honor = 4;
        office.Control = 2, office.Intelligence = 3, office.RenDe = 1;
        for (int rank = 1; rank <= 12; ++rank) office.StyleID.add(RankId("S" + std::to_string(rank)));
        rules->tInfluenceOffical.push_back(office);
    }
    return rules;
}
struct People : Orders {
    People() : Orders(withOffices()) {}
};

TEST_F(People, offices) {
    Hero& official = *getHero(man());
    official.Credit = 1000, official.Honor = 80, official.ArmyCount = official.getArmyCount();
    official.RenDe = 0, official.Power = 90;
    const auto before = abilities(official);
    ConfermentOrder order{place.CityID};
    order.choose(official.HeroID);
    EXPECT_EQ(order.office, "O902") << "the greatest that he deserves, no clerk's nor consort's";
    ConfermentOrder tooMuch{place.CityID, official.HeroID, OfficeId("O903")};
    EXPECT_FALSE(tooMuch.carryOut().done);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(official.OfficalID, "O902");
    EXPECT_EQ(official.Control, before[0] + 2);
    EXPECT_EQ(official.RenDe, 1);
    const Hero& rival = *getHero(man());
    for (const OfficeRow* office : ConfermentOrder::deserved(rival)) EXPECT_NE(office->ID, "O902") << "taken";
    order.choose(official.HeroID);
    EXPECT_EQ(order.office, "") << "what is free is less than what he has";
    EXPECT_EQ(order.refusal(), "眼下没有更高的空缺。");

    DeprivationOrder loss{place.CityID, official.HeroID};
    ASSERT_TRUE(loss.carryOut().done);
    EXPECT_EQ(official.OfficalID, "");
    EXPECT_EQ(abilities(official), before);
    EXPECT_EQ(official.RenDe, 0);
    EXPECT_EQ(official.Honor, 70);
    EXPECT_FALSE(loss.carryOut().done);

    CounsellorOrder counsel{place.CityID, power.LeaderID};
    EXPECT_FALSE(counsel.carryOut().done) << "the ruler is no official";
    official.Intelligence = 149;
    counsel = CounsellorOrder::proposal(place);
    EXPECT_EQ(counsel.counsellor, official.HeroID);
    ASSERT_TRUE(counsel.carryOut().done);
    EXPECT_EQ(power.CounsellorID, official.HeroID);
    everythingHolds();
}

TEST_F(People, treasures) {
    auto treasure = [&](const char* id, const char* kind, int control) {
        Item item;
        item.ItemID = ItemId(id), item.Name = id, item.StyleID = ItemStyleId(kind), item.Control = control;
        item.InfluenceID = power.InfluenceID, item.isShow = 1;
        story().changed(story().tItem.add(item.ItemID, std::make_unique<Item>(item)));
        return item.ItemID;
    };
    const ItemId sword = treasure("I901", "S2", 5), axe = treasure("I902", "S2", 8),
                 curse = treasure("I903", "S2", -70);
    Hero &one = *getHero(man()), &other = *getHero(man()), &weak = *getHero(man(60));
    ASSERT_TRUE((TreasureOrder{sword, one.HeroID}).carryOut().done);
    ASSERT_TRUE((TreasureOrder{axe, other.HeroID}).carryOut().done);
    EXPECT_EQ(one.Control, 85);
    EXPECT_EQ(other.Control, 88);
    // Given to the other, who lays down what he had.
    ASSERT_TRUE((TreasureOrder{sword, other.HeroID}).carryOut().done);
    EXPECT_EQ(one.Control, 80);
    EXPECT_EQ(one.BingQi, "");
    EXPECT_EQ(other.Control, 85);
    EXPECT_EQ((TreasureOrder{axe}).owner(), nullptr);
    // Who can't bear it leaves it with its bearer.
    ASSERT_TRUE((TreasureOrder{curse, one.HeroID}).carryOut().done);
    EXPECT_EQ((TreasureOrder{curse, weak.HeroID}).carryOut().words, "此人不能装备I903！");
    EXPECT_EQ(one.BingQi, curse);
    EXPECT_EQ(one.Control, 10);
    // Nor can somebody take over who can't do without what he carries there.
    weak.Control = 3, weak.BingQi = axe;
    EXPECT_EQ((TreasureOrder{sword, weak.HeroID}).carryOut().words, "此人不能卸下I902！");
    EXPECT_EQ(other.BingQi, sword);
    EXPECT_EQ(other.Control, 85);
    weak.BingQi.clear();

    ASSERT_TRUE((TreasureOrder{sword, {}}).carryOut().done);
    EXPECT_EQ(other.Control, 80);
    EXPECT_FALSE((TreasureOrder{sword, {}}).carryOut().done) << "nobody has it";
    EXPECT_FALSE((TreasureOrder{sword, enemy.LeaderID}).carryOut().done);
}

TEST_F(People, rewardsAndBanquets) {
    Hero &here = *getHero(man()), &afield = *getHero(man()), &content = *getHero(man());
    Army& host = army("C1", 500);
    host.LieutenantID = afield.HeroID, host.dealData();
    afield.Position.clear(), afield.dealData();
    power.Money = 100000;
    for (Hero& one : story().tHero) one.Honor = 100;
    here.Honor = 50, afield.Honor = 97;
    const double before = everybodysMoney();

    EXPECT_EQ(RewardOrder::proposal(place).people.front(), here.HeroID);
    RewardOrder reward{place.CityID, {here.HeroID, afield.HeroID}, 2};
    ASSERT_TRUE(reward.carryOut().done) << reward.refusal();
    EXPECT_EQ(here.Honor, 60);
    EXPECT_EQ(afield.Honor, 100);
    EXPECT_EQ(power.Money, 80000);
    EXPECT_GE(afield.getExtraContent(Holding::Money, power.getCapital()->CityID), 10000);
    EXPECT_EQ(everybodysMoney(), before);
    EXPECT_FALSE(reward.carryOut().done) << "they have acted";
    EXPECT_FALSE((RewardOrder{place.CityID, {content.HeroID}}).carryOut().done);

    for (HeroId host : {power.LeaderID, HeroId()}) {
        getHero(power.LeaderID)->Position = host ? place.CityID : second.CityID;
        getHero(power.LeaderID)->dealData();
        here.Honor = 50, here.setHeroAction(false);
        BanquetOrder banquet{place.CityID, {here.HeroID}};
        ASSERT_TRUE(banquet.carryOut().done) << banquet.refusal();
        EXPECT_EQ(here.Honor, host ? 56 : 54);
        EXPECT_GT(here.isAction, 0);
    }
    afield.Honor = 50, afield.setHeroAction(false);
    EXPECT_FALSE((BanquetOrder{place.CityID, {afield.HeroID}}).carryOut().done) << "he isn't here";
    EXPECT_EQ(everybodysMoney(), before);
}

TEST_F(People, oneNewcomerASeason) {
    Hero& examiner = *getHero(man(90));
    place.XueShu = 400, power.Money = SelectionOrder::PRICE;
    const std::size_t people = story().tHero.size();
    const double before = everybodysMoney();
    SelectionOrder order{place.CityID, examiner.HeroID, {}};
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(order.candidates.size(), 3u);
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(everybodysMoney(), before);
    EXPECT_EQ(story().tHero.size(), people) << "nobody is taken yet";
    const Hero* officer = enlist(order.candidates[1]);
    ASSERT_TRUE(officer);
    EXPECT_EQ(story().tHero.size(), people + 1);
    EXPECT_EQ(officer->Position, place.CityID);
    EXPECT_EQ(officer->InfluenceID, power.InfluenceID);
    EXPECT_EQ(SelectionOrder::refusalAt(second), "本季已经选拔过人才。");
    everythingHolds();
}

TEST_F(People, whoRulesAloneExaminesHimself) {
    for (Hero* official : place.getCityOffical())
        if (official->HeroID != power.LeaderID) official->clearOffical2();
    power.Money = SelectionOrder::PRICE;
    auto order = SelectionOrder::proposal(place);
    ASSERT_EQ(order.examiner, power.LeaderID);
    EXPECT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_GT(power.Leader()->isAction, 0);
    power.isSelectGenius = 0, power.Money = SelectionOrder::PRICE;
    EXPECT_FALSE(SelectionOrder::proposal(place).carryOut().done) << "not twice in ten days";
}

TEST_F(People, whoeverCanIsCalled) {
    Hero &there = *getHero(man()), &travelling = *getHero(man()), &lost = *getHero(man()),
         &soldier = *getHero(man());
    there.Position = second.CityID, there.dealData();
    second.setLeader(there.HeroID);
    travelling.moveCity(second.CityID);
    lost.Position.clear(), lost.dealData();
    Army& host = army("C1", 500);
    host.LieutenantID = soldier.HeroID, host.dealData();
    soldier.Position.clear(), soldier.dealData();
    const auto offered = SummonsOrder::offered(place);
    for (Hero* one : {&there, &travelling, &lost}) EXPECT_TRUE(std::ranges::count(offered, one));
    EXPECT_FALSE(std::ranges::count(offered, &soldier));
    SummonsOrder order{place.CityID, {there.HeroID, travelling.HeroID, lost.HeroID}};
    EXPECT_EQ(order.days(lost), 9);
    const int days = order.days();
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(second.LeaderID, "");
    EXPECT_FALSE(order.carryOut().done) << "they are coming";
    for (int day = 0; day <= days; ++day)
        for (Action* one : story().getActionList())
            if (getAction(one->ActionID) == one) one->doAction();
    for (Hero* one : {&there, &travelling, &lost}) EXPECT_EQ(one->Position, place.CityID);
    everythingHolds();
}

TEST_F(People, exile) {
    Hero &culprit = *getHero(man()), &close = *getHero(man()), &child = *getHero(man());
    child.ParentID = power.LeaderID;
    close.Honor = 90, close.addRelation(Relation::brother, culprit.HeroID);
    place.setLeader(culprit.HeroID), power.setCounsellor(culprit.HeroID);
    EXPECT_FALSE((ExileOrder{place.CityID, child.HeroID}).carryOut().done);
    ExileOrder order{place.CityID, culprit.HeroID};
    const City* refuge = order.refuge();
    EXPECT_NE(refuge->InfluenceID, power.InfluenceID);
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(culprit.IdentityID, identity::Free);
    EXPECT_EQ(culprit.InfluenceID, "");
    EXPECT_EQ(place.LeaderID, "");
    EXPECT_EQ(power.CounsellorID, "");
    EXPECT_EQ(close.Honor, 85);
    EXPECT_EQ(contentOf<Journey>(*running<Journey>(culprit.HeroID).front()).to, refuge->CityID);
    everythingHolds();
}
