#include "CourtScreen.h"
#include "data/codes/People.h"
#include "model/court/ConfiscationOrder.h"
#include "model/court/Execution.h"
#include "model/court/Proposal.h"
#include "model/court/Supervision.h"
#include "model/round/Round.h"
#include "screens/round/ReportQueue.h"
#include <algorithm>

using namespace stage;

struct Justice : CourtScreen {};
INSTANTIATE_TEST_SUITE_P(Screens, Justice, testing::Values(900, 1200));

TEST_P(Justice, whoAccusesFalselyIsJailedByANo) {
    holdCourt();
    Meeting& court = *Meeting::held();
    const auto present = court.free();
    auto nextWith = [&](int seed) { // everybody may speak again
        for (Hero* one : present) one->isAction = 0;
        court.isSilent = false;
        setRandomSeed(unsigned(seed));
    };
    int seed = 1;
    for (std::optional<Proposal> plea; !plea || plea->type != 20; ++seed) {
        ASSERT_LT(seed, 2000);
        nextWith(seed);
        plea = Proposal::next();
    }
    nextWith(seed - 1);
    player.tap("卿家启奏");
    EXPECT_TRUE(player.sees("驳回而查明是诬告，则将"));
    look("false-charge");
    const auto before = court.present().size();
    player.back();
    player.wait(0.2);
    ASSERT_EQ(court.present().size(), before) << "Esc jails nobody";
    player.tap("驳回");
    hear("真正的污吏是你！");
    EXPECT_EQ(court.present().size(), before - 1);
}

/// Ends the meeting, lets days pass and comes back to the next one.
TEST_P(Justice, aThiefIsWatchedRobbedJailedAndPutToDeath) {
    holdCourt();
    order("刑部长史", "查没家产");
    EXPECT_TRUE(player.sees("请先在吏部下令“地方监察”。"));
    look("seize-nobody");
    goBack();

    Hero* censor = nullptr; // loyal, and versed in both arts
    for (Hero* hero : Meeting::held()->free())
        if (!hero->isCityLeader() && hero != power->Leader()) censor = hero;
    ASSERT_TRUE(censor);
    censor->QualityID = quality::Loyal, censor->TanSuo = censor->GongXin = 1;
    order("吏部长史", "地方监察");
    look("supervise");
    player.tap("一月");
    player.tap("mConfirm");
    hear("臣，必完成任务。");
    ASSERT_EQ(running<Supervision>().size(), 1u);

    const auto watched = ConfiscationOrder::targets();
    ASSERT_GE(watched.size(), 1u);
    Hero& thief = *watched.back();
    thief.AmbitionID = ambition::Throne, thief.QualityID = quality::Treacherous, thief.Honor = 1;
    thief.addExtraContent(Holding::Money, seat->CityID, 900000);
    thief.dealData();
    order("刑部长史", "查没家产");
    look("seize");
    const int treasury = power->Money;
    player.tap("mConfirm");
    hear("臣，已查没" + thief.getFullName());
    EXPECT_GT(power->Money, treasury);
    EXPECT_EQ(thief.getAllProperty2Influence(power->InfluenceID), 0);

    const auto officials = power->getOffical();
    Hero& friendly = **std::ranges::find_if(officials, [&](const Hero* hero) {
        return hero != &thief && !hero->isInfluenceLeader() &&
               hero->HeroID != ExecutionOrder::proposal().official;
    });
    friendly.removeArmyLeader(), friendly.removeCityLeader();
    friendly.addRelation(Relation::brother, thief.HeroID),
        thief.addRelation(Relation::brother, friendly.HeroID);
    thief.setSlave();
    order("刑部长史", "处斩官员");
    look("execute");
    player.tap("mPlace");
    player.tap(thief.getFullName());
    player.tap("mConfirm");
    player.wait(0.2);
    player.tap("mConfirm");
    hear("臣，必完成任务。");
    ASSERT_EQ(running<Execution>(thief.HeroID).size(), 1u);
    player.tap("朝会结束");

    // His friend pleads ten days before, and isn't heard.
    Action& sentence = *running<Execution>(thief.HeroID).front();
    sentence.Days = 12, sentence.saveAction();
    sentence.doAction(), sentence.doAction();
    GlobalConstant::myActionStatus = false;
    showTurnResult();
    player.wait(0.6);
    EXPECT_TRUE(player.sees("陛下，请饶" + thief.getFullName() + "一命"));
    look("plea");
    player.wait(1); // a question that comes by itself hears nothing at first
    player.tap("取消");
    player.wait(0.3);
    EXPECT_FALSE(player.sees("陛下，请饶"));
    while (!Window::open().empty()) Window::open().back()->close();
    ASSERT_EQ(running<Execution>(thief.HeroID).size(), 1u);
    for (int day = 0; day < 10; ++day) running<Execution>(thief.HeroID).front()->doAction();
    EXPECT_EQ(thief.HealthyID, health::Dead);
    showTurnResult();
    player.wait(0.3);
    EXPECT_TRUE(player.sees("处斩极刑"));
    look("executed");
}
