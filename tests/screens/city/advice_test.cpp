#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/KitTest.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/research/ResearchOrder.h"
#include "model/round/Round.h"
#include "model/world/Raids.h"
#include "model/world/ReportKinds.h"
#include "model/world/Stories.h"
#include "model/world/World.h"
#include "screens/city/Advised.h"
#include "screens/city/PlaceOrders.h"

/// Panels advise; here somebody listens.
struct Advice : testing::Test {
    void open(const char* code, const char* power) {
        openStory(power, code);
        setRandomSeed(1);
    }
    void TearDown() override { closeGame(); }
    Screen screen;
    Advised adviser{screen.player};
};

TEST_F(Advice, everyButtonOpensWhatCanBeConfirmed) {
    for (auto [code, power] : {std::pair("E00008", "C1"), {"E00016", "C22"}}) {
        open(code, power);
        for (int round = 0; round < 12; ++round, Round().finish()) {
            const bool busy = round % 3 == 2; // all officials have acted
            for (Hero* hero : busy ? story().getOfficalList(InfluenceId(power)) : Heroes())
                hero->setHeroAction(true);
            for (const City* place : story().getInfluenceCity(InfluenceId(power)))
                for (const PlaceAdvice& advice : adviceFor(*place))
                    if (advice.action) {
                        const std::string what =
                            place->Name + ": " + advice.text + " [" + advice.button + "]";
                        EXPECT_EQ(adviser.follow(advice, false), "") << what;
                        if (windows::offered(advice.button, windows::Places::Ours)) {
                            EXPECT_EQ(placeOrder(advice.button, *place).refusal, "") << what;
                        }
                    }
        }
        closeGame();
    }
    EXPECT_GT(adviser.opened, 200);
}

/// The panel named one technology, and its button showed all 108.
TEST_F(Advice, whatIsToBeResearchedIsOpened) {
    open("E00008", "C1");
    getInfluence(GlobalConstant::InfluenceID)->Money = 30'000'000;
    int learnt = 0;
    for (const City* place : story().getInfluenceCity(GlobalConstant::InfluenceID))
        for (const PlaceAdvice& advice : adviceFor(*place))
            if (advice.button == "研发科技") {
                const TechnologyId named = ResearchOrder::proposal(*place).technology;
                const auto name = ReplaceAll(story().getCityTechnology(named)->Name, " ", "");
                EXPECT_NE(advice.text.find(name), std::string::npos) << advice.text;
                EXPECT_EQ(adviser.follow(advice, true), "");
                EXPECT_TRUE(place->TechnologyID.has(named)) << place->Name;
                ++learnt;
            }
    EXPECT_GT(learnt, 0);
}

/// 下邳 is quiet, and a town beside it is about to be stormed: an army is raised, then it marches.
TEST_F(Advice, bothPanelsSendHelp) {
    for (const bool fromTown : {false, true}) {
        open("E00008", "C19");
        const City& seat = *story().getCityByName("下邳").at(0);
        const auto [town, camp] = Border(seat);
        town->ArmyCount = 3000, town->NormalSoldier = 0;
        attack(*camp, *town, 20000);
        for (const NewsKind& kind : {news::Threat, NewsKind{news::Threat.icon}}) { // or a title of its walls
            windows::open("ActionTurnResultListWin",
                          std::vector{TurnResult{.type = kind, .content = town->Name, .city = town->CityID}});
            screen.player.wait(0.1);
            EXPECT_EQ(screen.player.sees("驰援"), kind.alarm == news::Threat.alarm);
            Window::open().back()->close(), screen.player.wait(0.1);
        }
        auto advised = [&] { return adviceFor(fromTown ? *town : seat).front(); };
        const std::string button = fromTown ? "从下邳驰援" : "驰援" + town->Name;
        for (int forms = 0; forms < 2; ++forms) {
            ASSERT_EQ(advised().button, button) << advised().text;
            EXPECT_EQ(adviser.follow(advised(), true), "");
        }
        EXPECT_NE(advised().button, button) << "it is on its way";
        closeGame();
    }
}
