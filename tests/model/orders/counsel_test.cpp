#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/HandOver.h"
#include "model/city/YoungOfficers.h"
#include "model/court/Capital.h"
#include "model/court/Execution.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/influence/Mutiny.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Counsel.h"
#include "model/orders/Envoys.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/SelectionOrder.h"
#include "model/orders/SoldierOrder.h"
#include "model/orders/TaxOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/round/Round.h"
#include "model/world/Books.h"
#include "model/world/Game.h"
#include "model/world/Raids.h"
#include "model/world/Reports.h"
#include "model/works/GreatWorks.h"
#include "model/world/Stories.h"
#include "model/world/World.h"
#include <cmath>
#include <gtest/gtest.h>

/// What places are advised in the stories themselves.
struct Advice : testing::Test {
    void open(const char* code, const char* power) {
        openStory(power, code);
        setRandomSeed(1);
    }
    void TearDown() override { closeGame(); }
    static void makePeace() {
        const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
        for (const Influence* enemy : story().getInfluenceList_Enemy(we.InfluenceID))
            story().updateInfluenceLeague(we.getLeagueInfo(enemy->InfluenceID), 0);
    }
    /// Nobody rules there any more, so that armies near it have a goal without a new war.
    static void abandon(const char* name) {
        City& place = *story().getCityByName(name).at(0);
        place.InfluenceID.clear(), place.dealData();
    }
    /// What a place is advised in that matter; nothing: `None`.
    static Counsel advised(const City& place, Matter matter) {
        const auto all = counselFor(place);
        const auto found = std::ranges::find(all, matter, &Counsel::matter);
        return found == all.end() ? Counsel() : *found;
    }
    static bool isAdvised(const City& place, Matter matter) {
        return advised(place, matter).matter == matter;
    }
    static bool obey(const Counsel& counsel);
};

static bool give(auto order) { return order.carryOut().done; }
static bool march(ArmyId army, CityId to) {
    MarchOrder order = MarchOrder::proposal(*getArmy(army));
    order.city = to, order.enemy = {};
    return give(order);
}
/// He does what he is advised, as it is proposed; false where there is nothing to do, or it can't be done.
bool Advice::obey(const Counsel& counsel) {
    const City& at = *getCity(counsel.from);
    switch (counsel.matter) {
    case Matter::Recruit: return give(RecruitOrder::proposal(at));
    case Matter::Summon: return give(SummonsOrder::proposal(at));
    case Matter::Transfer: return give(TransferOrder::proposal(at));
    case Matter::Appoint:
    case Matter::SetPlan: return give(GovernorOrder::proposal(at));
    case Matter::Confer: return give(ConfermentOrder::proposal(at));
    case Matter::Raise: return give(ArmyOrder::proposal(at));
    case Matter::FillUp: return give(ArmyOrder::filledUp(*getArmy(counsel.army)));
    case Matter::Quarter: return march(counsel.army, counsel.to);
    case Matter::Sally: return give(MarchOrder::proposal(*getArmy(counsel.army)));
    case Matter::Select: {
        SelectionOrder search = SelectionOrder::proposal(at);
        return search.carryOut().done && enlist(search.candidates.front());
    }
    case Matter::Rescue: {
        ArmyOrder raised = ArmyOrder::proposal(at);
        if (counsel.who == Rescue::Convoy) return give(SoldierOrder::proposal(at, *getCity(counsel.to)));
        if (counsel.who == Rescue::Raised && !raised.carryOut().done) return false;
        return march(counsel.army ? counsel.army : raised.raised, counsel.to);
    }
    case Matter::None: return false;
    default: ADD_FAILURE() << "nobody here knows how: " << counsel.words; return false;
    }
}

/// What is advised can be done there, and isn't advised again when it has been.
TEST_F(Advice, aPlaceIsAdvisedWhatItCanDo) {
    open("E00008", "C10");
    int recruiting = 0;
    for (const char* who : {"C1", "C10", "C16"}) {
        GlobalConstant::InfluenceID = InfluenceId(who);
        for (City* place : story().getInfluenceCity(InfluenceId(who))) {
            place->ArmyCount /= 4;
            for (const Counsel& counsel : counselFor(*place)) {
                EXPECT_TRUE(place->getArmyCount() >= SoldierOrder::wantedIn(*place) * 0.9 ||
                            counsel.words.find("一切安好") == std::string::npos)
                    << place->Name;
                const ArmyOrder army = ArmyOrder::proposal(*place);
                EXPECT_EQ(counsel.matter == Matter::Recruit ? RecruitOrder::proposal(*place).refusal()
                          : counsel.matter == Matter::Raise ? army.refusal()
                                                            : "",
                          "")
                    << place->Name << ": " << counsel.words;
                if (counsel.words.ends_with("足以编成一支部队出征。")) {
                    EXPECT_GE(getHero(army.leader)->Control, 60) << place->Name;
                }
                recruiting += counsel.matter == Matter::Recruit;
            }
        }
    }
    EXPECT_GT(recruiting, 0);

    GlobalConstant::InfluenceID = InfluenceId("C10");
    City& left = *story().getCityByName("丹阳").at(0);
    left.removeLeader();
    EXPECT_TRUE(isAdvised(left, Matter::Appoint));
    GovernorOrder appointment = GovernorOrder::proposal(left);
    for (const Hero* other : GovernorOrder::candidates(left))
        if (other->Position != left.CityID) appointment.governor = other->HeroID;
    ASSERT_TRUE(appointment.carryOut().done);
    EXPECT_FALSE(isAdvised(left, Matter::Appoint)) << "he is on his way";
}

TEST_F(Advice, missingGrainIsAWholeNumber) {
    open("E00008", "C19");
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.getCapital()->ArmyCount += 33; // a man eats a hundredth a day
    power.Food -= int(forecastOf(power).least) + 5000, power.isFoodShort = true;
    const std::string text = counselFor(*power.getCapital()).front().words;
    ASSERT_NE(text.find("还缺"), std::string::npos) << text;
    EXPECT_EQ(text.find('.'), std::string::npos) << text;
}
/// He read that his officials had no time.
TEST_F(Advice, whoCannotPayForGrainReadsIt) {
    open("E00008", "C19");
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.Money = 0, power.Food -= int(forecastOf(power).least) + 5000, power.isFoodShort = true;
    remember("discharge", 10); // some have just gone home
    const auto text = [&] { return counselFor(*power.getCapital()).front().words; };
    EXPECT_NE(text().find("买不起粮"), std::string::npos) << text();
    for (Hero* one : story().getOfficalList(power.InfluenceID)) one->setHeroAction(true);
    EXPECT_TRUE(std::ranges::any_of(counselFor(*power.getCapital()), [](const Counsel& one) {
        return one.words.find("官员本旬都已行动，下一旬再买") != std::string::npos;
    }));
}

/// Each winter all seventeen panels of 张鲁 said nothing but that more grain could be bought in ten days.
TEST_F(Advice, whoHasBoughtGrainGoesOnWithTheRest) {
    open("E00008", "C19");
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.Food -= int(forecastOf(power).least) + 50000, power.isFoodShort = true;
    const City& seat = *power.getCapital();
    EXPECT_EQ(counselFor(seat).front().matter, Matter::BuyFood);
    power.isFoodBusiness = 1;
    EXPECT_NE(counselFor(seat).front().matter, Matter::None);
    EXPECT_TRUE(std::ranges::any_of(counselFor(seat), [](const Counsel& one) {
        return one.words.ends_with("下一旬再买。");
    })) << "it isn't forgotten";

    // What all markets together can't feed goes home.
    power.isFoodBusiness = 0, power.Money = 100'000'000, power.Food -= 10'000'000;
    power.getCapital()->ArmyCount += 1'000'000;
    Counsel advice = counselFor(seat).front();
    EXPECT_EQ(advice.matter, Matter::BuyFood);
    EXPECT_TRUE(advice.words.ends_with("还须让闲兵归田。")) << advice.words;
    power.isFoodBusiness = 1, advice = counselFor(seat).front();
    EXPECT_EQ(advice.matter, Matter::Discharge) << advice.words;
}

/// Who has just left another lord is seldom loyal; a city with all its men was lost without a word before.
TEST_F(Advice, whoMightTakeAPlaceIsCalledToTheSeat) {
    open("E00008", "C19");
    const City& town = *story().getCityByName("彭城").at(0);
    const Heroes all = story().getOfficalList(town.InfluenceID);
    Hero& rebel = **std::ranges::find(all, "陈到", &Hero::getFullName);
    rebel.Position = town.CityID, rebel.Power = 120, rebel.dealData();
    EXPECT_TRUE(mutineersIn(town).empty());
    rebel.clearOffical(), rebel.Income = 0, rebel.Honor = 2, rebel.AmbitionID = ambition::Throne;
    rebel.Friendly = getHero(getInfluence(town.InfluenceID)->LeaderID)->Friendly > 500 ? 0 : 999;
    rebel.dealData();
    EXPECT_EQ(mutineersIn(town), Heroes{&rebel});
    tellOfMutineers(*getInfluence(town.InfluenceID));
    EXPECT_EQ(GlobalConstant::world->reports<TurnResult>().back().content, "陈到忠诚不足，恐怕会据彭城自立");
    const Counsel advice = counselFor(town).front();
    EXPECT_NE(advice.words.find("陈到忠诚不足，恐怕会据彭城自立"), std::string::npos) << advice.words;
    EXPECT_TRUE(obey(advice));
    EXPECT_TRUE(mutineersIn(town).empty()) << "he is on his way";

    endAll<Journey>(rebel.HeroID), rebel.Position = getInfluence(town.InfluenceID)->Leader()->Position;
    rebel.Control = 50;                                              // the men there don't need him
    for (Action* post : running<Remembered>()) post->deleteAction(); // two months later
    for (Hero* other : all) other->setHeroAction(other != &rebel);
    for (const int loyalty : {2, 100}) {
        rebel.Honor = loyalty;
        EXPECT_EQ(std::ranges::count(SummonsOrder::proposal(town).officers, rebel.HeroID), loyalty == 100)
            << "nobody calls him back";
    }
}

/// A newcomer goes to live in a town, and the governor whom he has just hired takes his capital.
TEST_F(Advice, whoMightTakeTheSeatFollowsHisRuler) {
    open("E00008", "C19");
    const Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    const City &seat = *power.getCapital(), &camp = *story().getCityByName("吕县").at(0);
    Hero &ruler = *power.Leader(), &rebel = *seat.getCityOffical().back();
    rebel.clearOffical(), rebel.Sex = "男", rebel.Power = 300, rebel.Income = 0, rebel.Honor = 2;
    rebel.AmbitionID = ambition::Throne, rebel.Friendly = ruler.Friendly > 500 ? 0 : 999;
    rebel.dealData();
    ASSERT_TRUE(mutineersIn(seat).empty()) << "under his ruler's eyes";
    for (const bool arrived : {false, true}) { // the ruler
        if (arrived) endAll<Journey>(ruler.HeroID), ruler.Position = camp.CityID, ruler.dealData();
        else ruler.moveCity(camp.CityID);
        ASSERT_EQ(mutineersIn(seat), Heroes{&rebel});
        EXPECT_EQ(counselFor(seat).front().matter, Matter::Transfer) << counselFor(seat).front().words;
        EXPECT_EQ(TransferOrder::proposal(seat).to, camp.CityID);
    }
}

/// Somebody willing waited for months in a pass that had no men left to call.
TEST_F(Advice, aWarningDoesNotHideWhatCanBeDone) {
    open("E00008", "C50");
    City& pass = *story().getCityByName("潼关").at(0);
    pass.ArmyCount = 500, pass.NormalSoldier = 0;
    const Counsel advice = counselFor(pass).front();
    EXPECT_EQ(advice.matter, Matter::Employ) << advice.words;
    EXPECT_TRUE(advice.words.find("守军只有500人") < advice.words.find("招揽")) << advice.words;
    for (const Hero* one : pass.getCityNoOffical()) file(Execution{one->HeroID, pass.LeaderID}, 20);
    EXPECT_NE(counselFor(pass).front().matter, Matter::Employ) << "whom he has condemned";
    for (Action* sentence : running<Execution>()) sentence->deleteAction();
    ASSERT_TRUE(isAdvised(pass, Matter::Employ));

    const Hero* head = nullptr;
    for (const Influence* other : story().getInfluenceList_Other(pass.InfluenceID))
        for (Hero* one : other->getOffical())
            if (one->getHeroFamilyLeader() == one && one->callsKin()) head = one;
    ASSERT_TRUE(head);
    for (const auto& people : {pass.getCityNoOffical(), pass.getCityPrisoner()})
        for (Hero* one : people) one->FamilyID = head->FamilyID;
    EXPECT_FALSE(isAdvised(pass, Matter::Employ)) << "the form proposes nobody whose clan calls him away";
}

/// A market took the only general of its neighbour.
TEST_F(Advice, whoIsMissedLeastIsCalledAway) {
    open("E00008", "C19");
    const City& town = *story().getCityByName("盱眙").at(0);
    auto called = [&] { return getHero(SummonsOrder::proposal(town).officers.at(0)); };
    Hero* first = called();
    first->Intelligence += 300;
    EXPECT_NE(called(), first);
    EXPECT_EQ(called()->Position, first->Position) << "as near as he";
}

/// 下邳 is quiet, and a town beside it is about to be stormed.
TEST_F(Advice, helpIsAdvisedAndArrivesBeforeThePlaceFalls) {
    open("E00008", "C19");
    const City& seat = *story().getCityByName("下邳").at(0);
    const auto [town, camp] = Border(seat);
    town->ArmyCount = 700, town->ChengFang = 100;
    attack(*camp, *town, 20000);

    const auto all = counselFor(seat);
    ASSERT_EQ(all.front().matter, Matter::Rescue) << all.front().words;
    EXPECT_NE(all.front().words.find("恐怕守不过"), std::string::npos) << all.front().words;
    EXPECT_NE(counselFor(*town).front().matter, Matter::None) << "the town asks for it, too";

    // 射阳 sent two thirds of its men to a neighbour who held out anyway, and fell.
    const Cities beside = seat.getNearCity2Influence(seat.InfluenceID);
    City& border = *beside.at(beside.front() == town);
    const InfluenceId owner = std::exchange(border.InfluenceID, camp->InfluenceID);
    const int men = std::exchange(border.ArmyCount, 200000);
    story().updateInfluenceLeague(seat.getInfluence()->getLeagueInfo(camp->InfluenceID), -1);
    town->People = seat.People + 1; // else nobody here would go
    const auto best = [&] { return Rescue::proposal(*town, Threat::to(*town)); };
    EXPECT_TRUE(Rescue::proposal(seat, *town, Threat::to(*town))->baresHome()) << border.Name << " waits";
    ASSERT_NE(best()->from, seat.CityID);
    EXPECT_FALSE(isAdvised(seat, Matter::Rescue)) << "others go first";
    border.InfluenceID = owner, border.ArmyCount = men;
    town->ArmyCount = 2600; // with the help they hold the walls
    EXPECT_FALSE(Rescue::proposal(seat, *town, Threat::to(*town))->baresHome());
    EXPECT_TRUE(obey(counselFor(seat).front()));
    EXPECT_FALSE(isAdvised(seat, Matter::Rescue)) << "it is on its way";
    for (int round = 0; round < 2; ++round) Round().finish();
    EXPECT_EQ(town->InfluenceID, seat.InfluenceID);
    EXPECT_FALSE(town->getCityFightArmyList().empty());
}

/// Obeying panels, he sent two thirds of them to an ironworks, and the city fell.
TEST_F(Advice, anAttackedPlaceKeepsItsMen) {
    open("E00008", "C19");
    City& seat = *story().getCityByName("下邳").at(0);
    seat.ArmyCount = 20000;
    const ArmyId first = raiseAt(seat, 8000).ArmyID;
    Army& enemy = attack(*Border(seat).theirs, seat, 12000);
    const int men = seat.getArmyCount();
    for (int orders = 0; orders < 5; ++orders) obey(counselFor(seat).front());
    EXPECT_GE(seat.getArmyCount(), men);
    EXPECT_FALSE(MarchOrder::proposal(*getArmy(first)).city) << "he isn't told where else it could go";

    enemy.ArmyCount = {}, enemy.ArmyCount[0] = 2000;
    enemy.ArmyX = seat.nX + 300, enemy.ArmyY = seat.nY, enemy.dealData();
    seat.ArmyCount = 20000;
    Army& second = raiseAt(seat, 5000); // there are two now
    for (Army* ours : {getArmy(first), &second}) ours->ArmyCount = {}, ours->ArmyCount[0] = 4000;
    Hero& attacker = *getHero(enemy.LeaderID);
    const int skill = std::exchange(attacker.Control, 150);
    enemy.ArmyCount[0] = 4000, enemy.Experience = Army::MAX_EXPERIENCE;
    EXPECT_FALSE(isAdvised(seat, Matter::Sally)) << "as many men under a far better general";
    attacker.Control = skill, enemy.ArmyCount[0] = 2000, enemy.Experience = 0;
    const Counsel sally = counselFor(seat).front();
    ASSERT_EQ(sally.matter, Matter::Sally) << sally.words;
    EXPECT_TRUE(obey(sally));
    EXPECT_FALSE(isAdvised(seat, Matter::Sally)) << "one is enough against so few";
}

/// 长社 sent its men to a town far away, and 许昌, next door, took it; others marched against a neighbour
/// with whom there was peace.
TEST_F(Advice, aBorderPlaceIsNotStripped) {
    open("E00008", "C1");
    auto place = [](const char* name) -> City& { return *story().getCityByName(name).at(0); };
    City &border = place("长社"), &town = place("巨野泽"), &city = place("泰山郡");
    town.ArmyCount = 0, town.People = 300000, town.LookID = look::Town;
    EXPECT_EQ(SoldierOrder::proposal(border, town).soldiers, 0) << "its neighbour would come";
    EXPECT_GT(SoldierOrder::proposal(place("陈留"), town).soldiers, 0);
    EXPECT_NE(counselFor(town).front().from, border.CityID);

    border.ArmyCount = 2000;
    const Counsel open = counselFor(border).front();
    EXPECT_NE(open.words.find("许昌的敌军就在近旁"), std::string::npos) << open.words;
    EXPECT_EQ(open.matter, Matter::Recruit);

    makePeace(); // else his enemies come first
    ArmyOrder order = ArmyOrder::proposal(city);
    ASSERT_TRUE(order.carryOut().done);
    ASSERT_TRUE(MarchOrder::proposal(*getArmy(order.raised)).breaksPeace()) << "it is all that he could take";
    const auto all = counselFor(city);
    EXPECT_NE(all.front().matter, Matter::March) << all.front().words;
    EXPECT_TRUE(std::ranges::count(all, Matter::March, &Counsel::matter)) << "the ruler may";
}

/// 邢州 had 70,000 men and only its governor, and nobody spoke of an army.
TEST_F(Advice, menWithoutAGeneralCallOne) {
    open("E00008", "C1");
    makePeace(), abandon("临朐铁官");
    City &city = *story().getCityByName("任城").at(0), &seat = *story().getCityByName("陈留").at(0);
    for (Hero* officer : city.getArmyOtherHero()) officer->Position = seat.CityID, officer->dealData();
    city.ArmyCount = 60000;
    Hero& ruler = *getInfluence(city.InfluenceID)->Leader();
    ruler.Position = city.CityID, ruler.dealData();
    EXPECT_FALSE(ArmyOrder::hasGeneral(city)) << "he is needed at court";
    ruler.Position = seat.CityID, ruler.dealData();
    const Cities prey = MarchOrder::targets(ArmyOrder::proposal(city).draft());
    for (City* near : prey) near->ArmyCount += 1000000;
    EXPECT_FALSE(isAdvised(city, Matter::Summon)) << "he would find nothing to take";
    for (City* near : prey) near->ArmyCount -= 1000000;
    EXPECT_TRUE(obey(advised(city, Matter::Summon)));
    EXPECT_FALSE(isAdvised(city, Matter::Summon)) << "he is on his way";
    for (int rounds = 0; rounds < 6 && city.getArmyOtherHero().empty(); ++rounds) Round().finish();
    EXPECT_TRUE(ArmyOrder::hasGeneral(city));
}

/// 西城 had 71,000 men, and 张卫, who could have led them, governed it for years.
TEST_F(Advice, theGovernorLeadsWhereNobodyElseCan) {
    open("E00008", "C1");
    makePeace(), abandon("临朐铁官");
    City& city = *story().getCityByName("任城").at(0);
    const HeroId governor = city.LeaderID;
    for (Hero* one : officialsOf(city.InfluenceID))
        one->Control = one->HeroID == governor ? 70 : 40, one->dealData();
    city.ArmyCount = 60000;
    ASSERT_FALSE(city.getArmyOtherHero().empty()) << "scholars, who don't lead them in his place";
    ASSERT_TRUE(obey(advised(city, Matter::Raise)));
    EXPECT_EQ(city.getCityFightArmyList().at(0)->LeaderID, governor);
    EXPECT_TRUE(obey(advised(city, Matter::Appoint))) << "one of them governs";
}

/// 孙策 spent sixty of seventy-two rounds in the field: nobody else in his city could lead its men.
TEST_F(Advice, nobodySendsTheRulerToWar) {
    open("E00008", "C1");
    makePeace(), abandon("临朐铁官");
    City &seat = *story().getCityByName("任城").at(0), &elsewhere = *story().getCityByName("陈留").at(0);
    Hero& ruler = *seat.getInfluence()->Leader();
    for (Hero* one : officialsOf(seat.InfluenceID))
        one->Control = 40, one->Position = elsewhere.CityID, one->dealData();
    ruler.Position = seat.CityID, ruler.dealData(), seat.setLeader(ruler.HeroID);
    seat.ArmyCount = 60000;
    ASSERT_EQ(ArmyOrder::proposal(seat).leader, ruler.HeroID) << "he may go, and is asked by nobody";
    EXPECT_FALSE(isAdvised(seat, Matter::Raise));
    EXPECT_FALSE(isAdvised(seat, Matter::Confer)) << "nobody leads men who could use a title";

    ArmyOrder own = ArmyOrder::proposal(seat);
    ASSERT_TRUE(own.carryOut().done) << "he goes all the same";
    ASSERT_TRUE(MarchOrder::proposal(*getArmy(own.raised)).isDue());
    EXPECT_EQ(advised(seat, Matter::March).words, "") << "where to, he says himself";
    getArmy(own.raised)->LeaderID = officialsOf(seat.InfluenceID).back()->HeroID;
    EXPECT_NE(advised(seat, Matter::March).words, "");
}

/// 房陵 feared for its walls, and 37,000 men stood idle in 西城, from where nobody could bring them.
TEST_F(Advice, menWhomNobodyLeadsAreFetched) {
    open("E00008", "C7");
    City &weak = *story().getCityByName("上庸").at(0), &full = *story().getCityByName("西城").at(0);
    const CityId seat = getInfluence(weak.InfluenceID)->Leader()->Position;
    for (City* place : story().getInfluenceCity(weak.InfluenceID)) place->ArmyCount = 0;
    full.ArmyCount = 40000, weak.ArmyCount = 100, weak.NormalSoldier = 0;
    EXPECT_EQ(advised(weak, Matter::SendMen).from, full.CityID);
    for (Hero* one : full.getCityOffical()) leaveSeats(*one), one->Position = seat, one->dealData();
    const Counsel call = advised(weak, Matter::Summon);
    EXPECT_EQ(call.from, full.CityID) << call.words;
    ASSERT_TRUE(obey(call));
    EXPECT_FALSE(isAdvised(weak, Matter::Summon)) << "he is on his way";
}

/// Special troops have been forged there, and all officials are elsewhere.
static void forgeWithoutLeader(City& city, const City& seat) {
    Army draft = city.makeArmyToFight();
    draft.ArmyID = ArmyId("X1"), draft.Name = "新军";
    draft.ArmyStyle[0] = ArmyStyleId("S19"), draft.ArmyCount = ArmySlots<int>("6000,0,0,0,0");
    story().addArmy(draft)->waitForLeader();
    city.ArmyCount = 500;
    for (Hero* one : city.getArmyOtherHero()) one->Position = seat.CityID, one->dealData();
}

TEST_F(Advice, specialTroopsGetALeader) {
    open("E00008", "C1");
    GlobalConstant::world->setAILevel(1); // nobody attacks him meanwhile
    City &city = *story().getCityByName("任城").at(0), &seat = *story().getCityByName("陈留").at(0);
    forgeWithoutLeader(city, seat);
    const auto army = [&] { return city.getCityFightArmyList().at(0); };

    EXPECT_TRUE(obey(advised(city, Matter::Summon)));
    EXPECT_FALSE(isAdvised(city, Matter::Summon)) << "he is on his way";
    EXPECT_EQ(counselFor(city).front().words.find("一切安好"), std::string::npos);
    for (int rounds = 0; rounds < 6 && city.getArmyOtherHero().empty(); ++rounds) Round().finish();
    city.ArmyCount = 60000;
    auto& money = city.getInfluence()->Money;
    const auto all = std::exchange(money, 0);
    EXPECT_EQ(ArmyOrder::filledUp(*army()).refusal(), "") << "who can't pay for more men has these";
    money = all;
    EXPECT_TRUE(obey(advised(city, Matter::FillUp)));
    EXPECT_EQ(army()->ArmyCount[0], 6000) << "nobody like them can be found here";
    EXPECT_TRUE(army()->Leader());
    EXPECT_GT(army()->getArmyCount(), 5000);
}

/// 长安 raised a fourth army of men who had just been sent there, and nothing was left for it to take. 鄄城
/// raised one for a war that nobody had begun: ten days later it was advised to leave for another city.
TEST_F(Advice, armiesAreRaisedForAGoal) {
    open("E00008", "C1");
    const City& city = *story().getCityByName("陈留").at(0);
    auto raises = [&] { return isAdvised(city, Matter::Raise); };
    const Cities goals = MarchOrder::targets(ArmyOrder::proposal(city).draft());
    const InfluenceId enemy = story().getInfluenceList_Enemy(city.InfluenceID).at(0)->InfluenceID;
    for (City* near : goals) near->InfluenceID = enemy, near->ArmyCount = 100, near->dealData();
    EXPECT_TRUE(raises());
    auto hold = [&](int men) {
        for (City* place : story().getAllCity())
            if (!place->isOfPlayer()) place->ArmyCount = men;
    };
    hold(1000000);
    EXPECT_FALSE(raises());
    hold(100);
    EXPECT_TRUE(raises());
    makePeace();
    EXPECT_FALSE(raises());
}

/// A town of 17,500 men sent all but 2,700 of them to its salt works, which nobody marches on; and officials
/// were called to kilns to recruit some. 张鲁 kept 110,000 men at home for years against 刘璋, who never
/// stirs.
TEST_F(Advice, menAreKeptWhereSomebodyMarches) {
    open("E00008", "C51");
    City& enemy = *story().getCityByName("北海").at(0);
    enemy.ArmyCount = 60000;
    int settled = 0, mines = 0;
    for (City* near : Cities(enemy.getNearCity())) {
        handOver(*near, GlobalConstant::InfluenceID);
        const bool isSettled = near->isMatchCityLook(PlaceKind::SettledPlace);
        ++(isSettled ? settled : mines);
        EXPECT_EQ(menToHold(*near) > 0, isSettled) << near->Name;
        near->People = 90000;
        EXPECT_EQ(SoldierOrder::wantedIn(*near) > 0, isSettled) << near->Name;
    }
    EXPECT_TRUE(settled && mines);
    enemy.getInfluence()->Leader()->AmbitionID = ambition::None;
    for (const City* near : enemy.getNearCity()) EXPECT_EQ(menToHold(*near), 0) << near->Name;
}

/// Obeying panels, a governor took half his men to a village 38 days away, and another left his city for two
/// months to bring 1,000.
TEST_F(Advice, noGovernorIsSentAwayForMonths) {
    open("E00016", "C15");
    auto helpFor = [](const char* name, int share) {
        City& town = *story().getCityByName(name).at(0);
        town.InfluenceID = GlobalConstant::InfluenceID, town.NormalSoldier = 0;
        town.ArmyCount = SoldierOrder::wantedIn(town) * share / 100, town.dealData();
        return counselFor(town).front();
    };
    const Counsel near = helpFor("当涂", 20), far = helpFor("将乐", 20);
    EXPECT_EQ(near.matter, Matter::SendMen) << near.words;
    EXPECT_EQ(far.matter, Matter::None) << far.words;
}

/// He marched to a village's help, and no court was held that month.
TEST_F(Advice, theRulerIsNoRescuer) {
    open("E00016", "C15");
    const Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    City& seat = *power.Leader()->getPosition();
    City &town = *story().getCityByName("泾县").at(0), &camp = *story().getCityByName("歙州").at(0);
    town.InfluenceID = power.InfluenceID, town.ArmyCount = 1000, town.dealData();
    attack(camp, town, 20000);
    const Threat threat = Threat::to(town);
    EXPECT_TRUE(Rescue::proposal(seat, town, threat));
    for (Hero* official : seat.getArmyOtherHero())
        if (!official->isInfluenceLeader()) official->Position = CityId("C1"), official->dealData();
    ASSERT_EQ(ArmyOrder::proposal(seat).leader, power.LeaderID);
    EXPECT_FALSE(Rescue::proposal(seat, town, threat));
}

TEST_F(Advice, newOfficialsAreFoundForACityWithoutGovernor) {
    open("E00016", "C15");
    const City& city = *story().getCityByName("寿州").at(0);
    ASSERT_EQ(counselFor(city).front().matter, Matter::Appoint);
    for (Hero* official : story().getOfficalList(city.InfluenceID))
        if (!official->isCityLeader()) official->Position.clear(), official->dealData(); // on his way
    const Counsel search = counselFor(city).front();
    EXPECT_EQ(search.words, "此地没有太守，不会自行发展。眼下没有闲员可派，不如选拔新人。");
    EXPECT_TRUE(obey(search));
    EXPECT_EQ(counselFor(city).front().matter, Matter::Appoint) << "he who was found";
    for (Hero* official : story().getOfficalList(city.InfluenceID))
        if (!official->isCityLeader()) official->Position.clear(), official->dealData();
    EXPECT_EQ(counselFor(city).front().words, "此地没有太守，不会自行发展。眼下没有闲员可派。")
        << "once a season";
}

/// 射阳 called a general for its men; the next day he led 1,900 of them to the seat, and it called another.
TEST_F(Advice, aCalledGeneralStaysWithHisMen) {
    open("E00008", "C1");
    City &from = *story().getCityByName("任城").at(0), &to = *story().getCityByName("陈留").at(0);
    Heroes people = from.getArmyOtherHero();
    ASSERT_GE(people.size(), 2u);
    from.ArmyCount = 60000, to.ArmyCount = 3000;
    for (Hero* one : people) one->Control = 40, one->setHeroAction(false);
    Hero& general = **std::ranges::find_if(people, [&](auto* one) { return one->HeroID != from.LeaderID; });
    general.Control = 80, general.ArmyCount += 10000;
    const SoldierOrder order = SoldierOrder::proposal(from, to);
    EXPECT_GT(order.soldiers, 0);
    EXPECT_EQ(order.refusal(), "");
    EXPECT_NE(order.officer, general.HeroID);
    Hero& ruler = *from.getInfluence()->Leader();
    ruler.Position = from.CityID, ruler.dealData();
    EXPECT_NE(SoldierOrder::proposal(from, to).officer, general.HeroID) << "a ruler won't lead them";
}

/// 固始 had 54,000 men beside 54,300 of the enemy, and 300 were sent for, 37 days away.
TEST_F(Advice, nobodySendsForAHandful) {
    open("E00008", "C1");
    City& border = *story().getCityByName("长社").at(0);
    City& enemy = *story().getCityByName("许昌").at(0);
    border.NormalSoldier = 0, border.ArmyCount = 50000;
    for (auto [lacking, isSent] : {std::pair(300, false), {15000, true}}) {
        enemy.ArmyCount = 10000 + (border.getArmyCount() + lacking) * 3 / 2;
        story().getCityByName("陈留").at(0)->ArmyCount = 90000;
        EXPECT_EQ(isAdvised(border, Matter::SendMen), isSent) << counselFor(border).front().words;
    }
}

/// Works that wait for 100,000 conscripts lost all that had gathered to the red button beside them.
TEST_F(Advice, aCapitalKeepsItsConscripts) {
    open("E00008", "C1");
    makePeace();
    City& seat = *story().getCityByName("陈留").at(0);
    seat.NormalSoldier = 9000, seat.ArmyCount = 2000;
    auto calls = [&] { return isAdvised(seat, Matter::Recruit); };
    EXPECT_EQ(calls(), 1);
    ASSERT_TRUE(file(CapitalWorks{seat.InfluenceID, seat.CityID}, 360));
    EXPECT_EQ(calls(), 0);
    seat.NormalSoldier = 150000;
    EXPECT_EQ(calls(), 1) << "there are more than it takes";
    seat.NormalSoldier = 9000;
    seat.EventID = state::War;
    EXPECT_EQ(calls(), 1) << "it is attacked";

    seat.EventID = state::Normal, seat.DevelopmentID = plan::War;
    const Counsel plan = advised(seat, Matter::SetPlan);
    EXPECT_NE(plan.words.find("工程"), std::string::npos) << "its governor would call them every ten days";
    EXPECT_TRUE(obey(plan));
    EXPECT_NE(seat.DevelopmentID, plan::War);
    EXPECT_FALSE(isAdvised(seat, Matter::SetPlan));
}

/// Nor were the men safe for whom a dyke waits in all its places together.
TEST_F(Advice, aDykeKeepsItsConscripts) {
    open("E00008", "C1");
    makePeace();
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    const GreatWork& dyke = *greatWork(ActionStyleId("R67")); // 150,000 men
    const IdList<CityKind> places(dyke.places);
    for (CityId id : places) {
        handOver(*getCity(id), power.InfluenceID);
        getCity(id)->NormalSoldier = 150000 / places.size();
    }
    City& city = *getCity(*places.begin());
    city.ArmyCount = 2000, power.Money = 900000;
    for (Hero* officer : power.Leader()->getPosition()->getArmyOtherHero())
        officer->Position = city.CityID, officer->dealData();
    EXPECT_TRUE(isAdvised(city, Matter::Recruit));
    power.setEvents(dyke.begun);
    EXPECT_FALSE(isAdvised(city, Matter::Recruit)) << counselFor(city).front().words;
    city.NormalSoldier += 50000;
    EXPECT_TRUE(isAdvised(city, Matter::Recruit)) << "there are more than it takes";
}

/// The form opened with the rate that held already, and the year's only chance went for nothing.
TEST_F(Advice, taxesAreSetWhereAnotherRateIsBetter) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    auto asks = [&] { return isAdvised(seat, Matter::SetTaxes); };
    seat.Tax = TaxOrder::proposal(seat).rate;
    EXPECT_EQ(asks(), 0);
    seat.Tax -= 5;
    EXPECT_EQ(asks(), 1);
}

/// 周泰 was called to lead an army; the next panel took him away to recruit, and one more made him governor.
TEST_F(Advice, whoWasJustCalledIsLeftInPeace) {
    open("E00008", "C1");
    const City &town = *story().getCityByName("任城").at(0),
               &village = *story().getCityByName("巨野泽").at(0);
    const SummonsOrder order = SummonsOrder::proposal(town);
    Hero& called = *getHero(order.officers.at(0));
    const CityId home = called.Position;
    for (const bool isSent : {false, true}) {
        called.Position = home, called.setHeroAction(false), called.dealData();
        ASSERT_TRUE(isSent ? give(TransferOrder{home, town.CityID, {called.HeroID}}) : give(order));
        endAll<Journey>(called.HeroID), called.Position = town.CityID, called.dealData();
        for (Hero* one : story().getOfficalList(town.InfluenceID)) one->setHeroAction(one != &called);
        EXPECT_NE(SummonsOrder::proposal(village).officers.at(0), called.HeroID) << isSent;
        for (Action* post : runningOf(styleOf<Remembered>(), "post " + called.HeroID.text()))
            post->deleteAction();
        EXPECT_EQ(SummonsOrder::proposal(village).officers.at(0), called.HeroID) << "two months later";
    }
    for (const Hero* one : story().getOfficalList(town.InfluenceID)) letSettle(*one);
    EXPECT_TRUE(SummonsOrder::proposal(village).officers.empty()) << "nor when all others were called, too";
}

/// Somebody was sent to a city without a governor, and when he was there another one was proposed, from afar.
TEST_F(Advice, whoWasSentToGovernIsAppointed) {
    open("E00008", "C1");
    City &city = *story().getCityByName("任城").at(0), &seat = *story().getCityByName("陈留").at(0);
    city.removeLeader(), city.ArmyCount = 1000;
    for (Hero* one : city.getCityOffical()) one->Position = seat.CityID, one->dealData();
    const GovernorOrder office = GovernorOrder::proposal(city);
    ASSERT_TRUE(give(office));
    EXPECT_TRUE(TransferOrder::proposal(seat).officers.empty()) << "its governor is on his way";
    ASSERT_TRUE(give(SummonsOrder{seat.CityID, {office.governor}})) << "but he is called elsewhere";
    const TransferOrder order = TransferOrder::proposal(seat);
    ASSERT_EQ(order.to, city.CityID);
    Hero& sent = *getHero(order.officers.at(0));
    ASSERT_TRUE(order.carryOut().done);
    endAll<Journey>(sent.HeroID), sent.Position = city.CityID, sent.dealData();
    seat.removeLeader();
    EXPECT_TRUE(TransferOrder::proposal(city).officers.empty()) << "nobody sends him on";
    EXPECT_EQ(GovernorOrder::proposal(city).governor, sent.HeroID);
    sent.Control = 80, city.ArmyCount = 60000;
    EXPECT_NE(GovernorOrder::proposal(city).governor, sent.HeroID) << "its men have nobody else";
}

/// 38,200 men were on their way to 谯, and its panel asked for another army all the same.
TEST_F(Advice, nobodyFollowsAnArmyThatIsEnough) {
    open("E00008", "C1");
    const City& from = *story().getCityByName("陈留").at(0);
    City& to = *story().getCityByName("谯").at(0);
    EXPECT_EQ(counselFor(to).front().matter, Matter::Attack);
    ASSERT_TRUE(give(ArmyOrder::proposal(from)));
    ASSERT_TRUE(march(from.getCityFightArmyList().at(0)->ArmyID, to.CityID));
    EXPECT_EQ(counselFor(to).front().matter, Matter::None);
    to.ArmyCount = 90000;
    EXPECT_NE(counselFor(to).front().words.find("正赶来攻打。"), std::string::npos);
    EXPECT_EQ(counselFor(to).front().words.find("已经足够"), std::string::npos);
}

/// Officials were called to markets to buy goods, and stood there idle: nothing was missing.
TEST_F(Advice, whoeverIsCalledToAMarketHasSomethingToBuy) {
    open("E00008", "C1");
    makePeace();
    City &market = *story().getCityByName("白马互市").at(0), &seat = *story().getCityByName("陈留").at(0);
    ASSERT_TRUE(market.getCityOffical().empty());
    EXPECT_FALSE(isAdvised(market, Matter::Summon));
    seat.ExtraContent.need = {{market.getCitySpeciality().at(0)->Name, 9000}};
    EXPECT_TRUE(isAdvised(market, Matter::Summon));
    for (Hero* one : story().getOfficalList(market.InfluenceID)) letSettle(*one); // nobody can be spared
    for (const Counsel& one : counselFor(market)) EXPECT_EQ(one.words.find("传召"), std::string::npos);
}

/// 夏侯惇 marched for seven days, past the walls of 小沛, to a pit that 夏侯渊 took on his way to 谯.
TEST_F(Advice, nobodyIsSentForWhatOthersTakeInPassing) {
    open("E00008", "C1");
    const CityId pit = story().getCityByName("芒砀铁坑").at(0)->CityID;
    const City &near = *story().getCityByName("陈留").at(0), &far = *story().getCityByName("濮阳").at(0);
    const Army& second = *far.getCityFightArmyList().at(0);
    ASSERT_TRUE(give(ArmyOrder::filledUp(second)));
    EXPECT_EQ(MarchOrder::proposal(second).city, pit);
    ASSERT_TRUE(give(ArmyOrder::proposal(near)));
    ASSERT_TRUE(march(near.getCityFightArmyList().at(0)->ArmyID, story().getCityByName("谯").at(0)->CityID));
    EXPECT_NE(MarchOrder::proposal(second).city, pit);
}

/// A town sent two thirds of its men against a village, and its other neighbour took it.
TEST_F(Advice, whoMustHoldHisWallsSendsNoArmy) {
    open("E00008", "C1");
    City &border = *story().getCityByName("长社").at(0), &enemy = *story().getCityByName("许昌").at(0);
    for (City* place : story().getInfluenceCity(border.InfluenceID)) {
        for (Hero* officer : place->getArmyOtherHero())
            officer->Position = border.CityID, officer->dealData();
        for (Army* army : Armies(place->getCityArmyList())) army->removeArmy();
        place->ArmyCount = place == &border ? 60000 : 1000;
    }
    enemy.ArmyCount = 2000;
    EXPECT_EQ(counselFor(enemy).front().matter, Matter::Attack);
    EXPECT_EQ(counselFor(enemy).front().from, border.CityID);
    enemy.ArmyCount = 80000;
    const Counsel advice = counselFor(enemy).front();
    EXPECT_EQ(advice.matter, Matter::None);
    EXPECT_NE(advice.words.find("长社须防备许昌的敌军"), std::string::npos) << advice.words;

    // Where nobody could lead it, the way on is named.
    Hero& ruler = *border.getInfluence()->Leader();
    City& seat = *story().getCityByName("陈留").at(0);
    for (Hero* officer : border.getArmyOtherHero()) officer->Position = seat.CityID, officer->dealData();
    for (const City* home : {&border, &seat}) {
        ruler.Position = home->CityID, ruler.dealData();
        const std::string words = counselFor(enemy).front().words;
        EXPECT_TRUE(words.ends_with(home == &border ? "长社只有陛下能领兵，须先调去一位将领。"
                                                    : "长社没有能领兵出征的将领，须先调去一位。"))
            << words;
    }
    seat.getArmyOtherHero().front()->moveCity(border.CityID);
    EXPECT_TRUE(counselFor(enemy).front().words.ends_with("派去的官员正在路上。"));
}

/// The nearest army was sent, though it could never have taken the place, while a strong one stood behind it.
TEST_F(Advice, whoSurelyTakesAPlaceIsSentThere) {
    open("E00008", "C1");
    City &near = *story().getCityByName("长社").at(0), &seat = *story().getCityByName("陈留").at(0),
         &enemy = *story().getCityByName("许昌").at(0);
    for (City* place : story().getInfluenceCity(near.InfluenceID)) {
        for (Army* army : Armies(place->getCityArmyList())) army->removeArmy();
        place->ArmyCount = place == &near || place == &seat ? 90000 : 100;
    }
    auto raise = [&](City& from, int men) {
        Heroes free = seat.getArmyOtherHero();
        std::ranges::sort(free, std::ranges::greater{}, &Hero::Control);
        Hero* general = free.front();
        general->Position = from.CityID, general->dealData();
        return raiseFromGarrison(from, {general}, men, City::siege);
    };
    ASSERT_TRUE(raise(near, 300));
    enemy.ArmyCount = 3000;
    EXPECT_EQ(counselFor(enemy).front().from, near.CityID);
    EXPECT_NE(counselFor(enemy).front().words.find("把握"), std::string::npos);
    const InfluenceId owner = std::exchange(enemy.InfluenceID, InfluenceId());
    EXPECT_EQ(counselFor(enemy).front().words, "此地无主，派兵前往即可占领。");
    enemy.InfluenceID = owner;
    ASSERT_TRUE(raise(seat, 30000));
    EXPECT_EQ(counselFor(enemy).front().from, seat.CityID);
    EXPECT_EQ(counselFor(enemy).front().words.find("把握"), std::string::npos);
}

/// 陈留 saw nothing to do with 127,000 conscripts and 30 million in the treasury, at war with 16 powers.
TEST_F(Advice, moneyIsSpentWhileThereIsWar) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    Influence& power = *seat.getInfluence();
    power.Money = 30'000'000, seat.ArmyCount = 60000, seat.NormalSoldier = 90000;
    EXPECT_LT(forecastOf(power).days, Granary::endless);
    for (Matter matter : {Matter::Recruit, Matter::Confer, Matter::Ally})
        EXPECT_TRUE(isAdvised(seat, matter)) << int(matter);
    EXPECT_TRUE(ConfermentOrder::proposal(seat).carryOut().done);
    EXPECT_FALSE(isAdvised(seat, Matter::Confer)); // dozens deserve one: the next ten days are early enough
    makePeace();
    EXPECT_FALSE(isAdvised(seat, Matter::Recruit));
    EXPECT_FALSE(isAdvised(seat, Matter::Ally));
}

/// 袁术's generals stood in mines with the 4,000 men whom their sieges had left them, while 60,000 waited at
/// his seat for somebody to lead them.
TEST_F(Advice, aWornArmyFetchesMen) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    Influence& power = *seat.getInfluence();
    const Cities mines = power.getCityList(PlaceKind::Mine);
    City& mine = **std::ranges::min_element(
        mines, {}, [&](const City* one) { return std::hypot(one->nX - seat.nX, one->nY - seat.nY); });
    makePeace();
    for (City& place : story().tCity) place.ArmyCount = place.isOfPlayer() ? 0 : 200000;
    seat.ArmyCount = 100000;
    const ArmyId id = raiseAt(seat, 3000).ArmyID;
    getArmy(id)->setArmyInside(mine.CityID);
    EXPECT_EQ(MarchOrder::quartersFor(*getArmy(id)), &seat);
    Army& rival = raiseAt(seat, 3000);
    seat.ArmyCount = 100000;
    EXPECT_EQ(MarchOrder::quartersFor(*getArmy(id)), &seat) << "there are enough for both";
    const int enough = SoldierOrder::spareIn(seat);
    seat.ArmyCount -= enough - ArmyOrder::of(*getArmy(id)).draft().getMaxArmyCount();
    EXPECT_FALSE(MarchOrder::quartersFor(*getArmy(id))) << "whoever is there already wants them";
    rival.removeArmy();
    EXPECT_EQ(MarchOrder::quartersFor(*getArmy(id)), &seat);
    EXPECT_TRUE(obey(advised(mine, Matter::Quarter)));
    EXPECT_EQ(getArmy(id)->TargetCity, seat.CityID);

    getArmy(id)->setArmyInside(seat.CityID), mine.ArmyCount = 100000;
    EXPECT_FALSE(MarchOrder::quartersFor(*getArmy(id))) << "here are enough";
    EXPECT_TRUE(obey(advised(seat, Matter::FillUp)));
    EXPECT_GE(getArmy(id)->getArmyCount(), 6000);
    EXPECT_FALSE(isAdvised(seat, Matter::FillUp));
}

/// 孙策's best generals waited on an island with 77,000 men, while towns at his border fell.
TEST_F(Advice, whoStandsFarBehindGoesToTheBorder) {
    open("E00008", "C1");
    makePeace();
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    City& rear = *story().getCityByName("陈留").at(0);
    City* front = nullptr;
    Influence* enemy = nullptr;
    for (City* place : power.getCityList(PlaceKind::SettledPlace))
        for (City* near : place->getNearCity())
            if (!front && near->getInfluence() && near->InfluenceID != power.InfluenceID &&
                near->isMatchCityLook(PlaceKind::AnyCity) && !place->NearCity.has(rear.CityID) &&
                place != &rear)
                front = place, enemy = near->getInfluence();
    ASSERT_TRUE(front);
    power.setInfluenceEnemy(enemy->InfluenceID);
    for (City& place : story().tCity)
        place.ArmyCount = !place.isOfPlayer() ? 100000 : &place == front ? 1000 : 90000;
    ASSERT_FALSE(menToHold(rear));
    Army* army = raiseFromGarrison(rear, groupOfficers(rear.getArmyOtherHero(), 80, false).front(), 20000,
                                   City::siege);
    ASSERT_TRUE(army);
    const ArmyId id = army->ArmyID;
    const Counsel advice = advised(rear, Matter::Quarter);
    EXPECT_EQ(advice.to, front->CityID) << advice.words;
    EXPECT_NE(advice.words.find("守军单薄"), std::string::npos) << advice.words;
    EXPECT_TRUE(obey(advice));

    getArmy(id)->setArmyInside(front->CityID);
    EXPECT_FALSE(isAdvised(*front, Matter::Quarter)) << "he is needed there";
}

/// 高定 stood still for ten years among empty towns: his only officer is no general, and nobody spoke of
/// finding others.
TEST_F(Advice, smallRealmsGrow) {
    open("E00008", "C40");
    City& seat = *story().getCityByName("朱提").at(0);
    Influence& power = *seat.getInfluence();
    EXPECT_FALSE(isAdvised(seat, Matter::Select)) << "not for his last money";
    power.Money = 900'000;
    const std::size_t officials = officialsOf(power.InfluenceID).size();
    EXPECT_TRUE(obey(advised(seat, Matter::Select)));
    EXPECT_EQ(officialsOf(power.InfluenceID).size(), officials + 1);
    EXPECT_FALSE(isAdvised(seat, Matter::Select)) << "once a season";

    const Cities empty = MarchOrder::targets(ArmyOrder::proposal(seat).draft());
    for (Hero* official : officialsOf(power.InfluenceID))
        official->Control = 24, official->setHeroAction(false);
    EXPECT_FALSE(ArmyOrder::hasGeneral(seat)) << "two thirds of the men would leave the only city";
    const int men = std::exchange(seat.ArmyCount, 90000);
    EXPECT_TRUE(ArmyOrder::hasGeneral(seat)) << "the power has no better one";
    Hero& general = *officialsOf(power.InfluenceID).back();
    general.Control = 80, general.Position = story().getCityByName("平夷").at(0)->CityID, general.dealData();
    EXPECT_FALSE(ArmyOrder::hasGeneral(seat));
    seat.ArmyCount = men;
    EXPECT_TRUE(isAdvised(seat, Matter::Raise)) << "nobody rules there";
    for (City* place : empty)
        if (!place->InfluenceID) place->InfluenceID = InfluenceId("C1"), place->dealData();
    EXPECT_FALSE(isAdvised(seat, Matter::Raise));
}

/// Seven cities asked for the same order each ten days, and the answer was always yes.
TEST_F(Advice, whoCallsMenEveryTenDaysLeavesItToTheGovernor) {
    open("E00008", "C1");
    City& seat = *story().getCityByName("陈留").at(0);
    seat.getInfluence()->Money = 30'000'000, seat.ArmyCount = 60000;
    for (int round = 0; round < 3; ++round) {
        seat.NormalSoldier = 90000;
        EXPECT_TRUE(isAdvised(seat, Matter::Recruit)) << round;
        EXPECT_FALSE(isAdvised(seat, Matter::SetPlan)) << round;
        ASSERT_TRUE(RecruitOrder::proposal(seat).carryOut().done);
        Round().finish();
    }
    seat.NormalSoldier = 90000;
    EXPECT_TRUE(obey(advised(seat, Matter::SetPlan)));
    EXPECT_EQ(seat.DevelopmentID, plan::War);
    EXPECT_FALSE(isAdvised(seat, Matter::Recruit)) << "he sees to it";
    makePeace();
    EXPECT_FALSE(isAdvised(seat, Matter::SetPlan)) << "men are left to call";
    seat.NormalSoldier = 0;
    EXPECT_TRUE(isAdvised(seat, Matter::SetPlan));
    EXPECT_EQ(GovernorOrder::proposal(seat).plan, plan::Everything);
}

/// "一切安好" beside a billion taels, and nobody spoke of what they could build.
TEST_F(Advice, aCalmCityTellsOfItsGreatWork) {
    open("E00008", "C5");
    City& city = *story().getCityByName("襄阳").at(0);
    Influence& power = *city.getInfluence();
    for (Hero* one : story().getOfficalList(power.InfluenceID)) one->setHeroAction(true);
    makePeace();
    city.NormalSoldier = 0, city.isModifyTax = 1, city.ExtraContent.need.emplace();
    city.ArmyCount = SoldierOrder::wantedIn(city) - 1;
    city.LevelID = level::Five, power.Money = 30'000'000;
    remember("office", 10); // somebody has just got one
    EXPECT_TRUE(counselFor(city).front().words.ends_with("执行本回合。")) << counselFor(city).front().words;
    for (Speciality* store : story().getCitySpecialityByName(power.InfluenceID, "青砖")) store->Count = 50000;
    const auto text = [&] { return counselFor(city).front().words; };
    EXPECT_NE(text().find("此地可以修建襄阳"), std::string::npos) << text();
    power.Money = 9'000'000;
    EXPECT_EQ(text().find("此地可以修建襄阳"), std::string::npos) << "more than half of it";
}
