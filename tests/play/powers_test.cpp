#include "core/DataFolder.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "frontend/OwnPower.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "play/Program.h"
#include "sql/Database.h"

using namespace stage;
using G = GlobalConstant;

/// The player has made four officers, and chooses among the powers of the first story.
struct OwnPowers : testing::TestWithParam<std::pair<int, int>> {
    Program program{GetParam().first, GetParam().second, GetParam().first == 1600 ? "wide-" : "high-"};
    Driver& player = program.player;
    void SetUp() override {
        program.toTitle();
        std::string error;
        auto file = Database::open(datafolder::path(datafolder::HERO_LIST), "", error, Database::Write);
        ASSERT_TRUE(file) << error;
        int number = 0;
        for (const char* name : {"创", "立", "建", "兴"}) {
            const std::string id = std::to_string(++number), age = number == 1 ? "99" : "30";
            file->executeSql(
                "insert into hero (ID, FamilyName, Name, BirthRound, SoloID, Control, Power, "
                "Intelligence, Knowledge, ArmyCount, TuJi, Credit, BingQi, ParentID, InfluenceID) "
                "values ('N" +
                id + "', '自', '" + name + "', " + age + ", '0', 8" + std::to_string(9 - number) +
                ", 80, 80, 80, 10000, 1, 9000, 'I1', 'H1', 'C1')");
        }
        player.tap("新的征途");
        player.tap("基础剧本");
        player.tap("群雄逐鹿");
        player.wait(0.5);
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, OwnPowers, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

TEST_P(OwnPowers, beginWithOwnOfficersAtAFreePlace) {
    const Hero* eldest = getHero(HeroId("TN1"));
    ASSERT_TRUE(eldest);
    EXPECT_EQ(eldest->getHeroAge(), 99);
    EXPECT_GE(eldest->DeathRound, story().nGameRounds + 5 * 36);
    EXPECT_TRUE(eldest->TuJi && !eldest->SoloID);
    EXPECT_FALSE(eldest->Credit || eldest->BingQi || eldest->ParentID || eldest->InfluenceID)
        << "only what the editor sets";

    getHero(HeroId("TN1"))->CultureID = culture::Nomad;
    program.look("powers");
    player.tap("新增");
    player.wait(0.3);
    program.look("found");
    player.tap("mFollowers");
    for (const char* name : {"自立", "自建"}) player.tap(name);
    player.tap("确认");
    player.tap("mPlace");
    program.look("found-place");
    player.tap("谯");
    player.tap("确认");
    player.tap("0x3f7d4e");
    player.wait(0.2);
    program.look("found-chosen");
    const auto means = OwnPowerOrder::means();
    player.tap("mConfirm");
    player.wait(0.3);
    player.tap("我等已在谯立足");
    player.wait(0.3);
    const Influence* power = getHero(HeroId("TN1"))->getInfluence();
    ASSERT_TRUE(power);
    EXPECT_EQ(power->InfluenceName, "自创");
    EXPECT_EQ(power->Color, "0x3f7d4e");
    EXPECT_EQ(power->getOffical().size(), 3u);
    for (const Hero* follower : power->getOffical()) EXPECT_GE(follower->Honor, Hero::LOYAL);
    EXPECT_EQ(power->Money, means.money);
    EXPECT_GE(power->getArmyCount(), means.garrison);
    EXPECT_EQ(power->getCityList().front()->CultureID, culture::Nomad) << "he lives among his own people";
    EXPECT_EQ(getHero(HeroId("TN4"))->IdentityID, identity::Free);

    player.back();
    player.tap("取消"); // what he has founded would be lost
    program.look("founded");
    player.tap("自创");
    player.wait(0.3);
    program.look("own-power");
    player.tap("踏上征途");
    ASSERT_TRUE(player.waitFor("GameDescription"));
    const InfluenceId id = G::InfluenceID;
    EXPECT_EQ(getInfluence(id)->LeaderID, HeroId("TN1"));
    while (player.sees("mNext")) player.tap("mNext"), player.wait(0.2);
    ASSERT_TRUE(player.waitFor("StoryOpenningWin"));
    program.look("own-opening", "StoryOpenningWin");
    player.tap("开始治理");
    player.wait(1);
    for (int round = 1; round <= 3; ++round) {
        program.unfoldMenu();
        player.tap("执行");
        player.tap("确定");
        ASSERT_TRUE(player.waitFor("继续", 60));
        EXPECT_EQ(player.sees("出现了一位贤良" + getHero(HeroId("TN4"))->getFullName()), round == 1)
            << "where the others are whom he has made";
        if (round == 1) program.look("own-results", "EndActionWin");
        player.tap("继续");
        for (int i = 0; i < 20 && !Window::open().empty(); ++i)
            player.sees("mRefuse") ? player.tap("mRefuse") : void(goBack()), player.wait(1);
    }
    EXPECT_EQ(story().nGameMonth, 1);
    EXPECT_EQ(getInfluence(id)->getCapital()->Name, "谯");
}

TEST_P(OwnPowers, andThoseOfTheStoryAreEditedForOneGame) {
    const int money = getInfluence(InfluenceId("C2"))->Money;
    player.tap("编辑剧情");
    player.wait(0.3);
    program.look("edit");
    player.tap("袁绍");
    player.tap("mMoney");
    for (const char* digit : {"清零", "1", "2"}) player.tap(digit);
    player.tap("确认");
    player.tap("mSelectable");
    player.tap("0x5b4a8a");
    player.wait(0.2);
    program.look("edited");
    const Influence* power = getInfluence(InfluenceId("C2"));
    EXPECT_EQ(power->Money, 12);
    EXPECT_EQ(power->Color, "0x5b4a8a");
    player.tap("返回");
    player.wait(0.2);
    const auto offered = dynamic_cast<SortedList&>(*player.find("NewGameWin/mList")).shown<Influence>();
    EXPECT_FALSE(std::ranges::count(offered, power)) << "nobody can choose him now";
    player.tap("编辑剧情");
    player.tap("还原");
    player.tap("确定");
    player.wait(0.5);
    EXPECT_EQ(getInfluence(InfluenceId("C2"))->Money, money);
    EXPECT_TRUE(getHero(HeroId("TN1"))) << "own officers are there again";
    player.tap("返回");
    player.tap("取消"); // nothing has changed: nobody asks
    player.wait(0.3);
    EXPECT_FALSE(player.find("NewGameWin"));
}
