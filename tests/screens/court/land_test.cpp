#include "CourtScreen.h"
#include "data/codes/Powers.h"
#include "model/court/Lease.h"
#include "model/court/Tillage.h"

using namespace stage;

struct Fields : CourtScreen {};
INSTANTIATE_TEST_SUITE_P(Screens, Fields, testing::Values(900, 1200));

TEST_P(Fields, stateLandIsLetTilledAndGivenBack) {
    power->FoodPrice = 9;
    holdCourt();
    order("田亩制度", "官田出租");
    player.tap("实惠");
    look("lease");
    player.tap("mConfirm");
    hear("陛下，已实际出租官田");
    order("田亩制度", "官田出租");
    hear("请先撤销当前出租政策");

    order("田亩制度", "官田雇耕");
    player.tap("mAmount");
    for (const char* key : {"1", "0", "0"}) player.tap(key);
    player.wait(0.1);
    look("tillage-keys");
    player.tap("mConfirm"); // of the keypad
    player.wait(0.1);
    look("tillage");
    player.tap("mConfirm");
    hear("陛下，已雇耕官田100亩");

    order("田亩制度", "官田出售");
    player.tap("mPlace");
    look("sale-places");
    goBack();
    player.tap("mHero");
    look("sale-officials");
    goBack(), goBack();

    order("田亩制度", "实施细则");
    look("contracts");
    for (const char* answer : {"陛下，已撤销约定，并按照约定赔偿了粮食", "陛下，已成功撤销任务。"}) {
        player.tap("撤销");
        look("contracts-ask");
        player.tap("确定");
        hear(answer);
    }
    EXPECT_TRUE(running<Lease>().empty() && running<Tillage>().empty());
    EXPECT_TRUE(player.sees("眼下没有租约"));
    goBack();

    order("田亩制度", "强征私田");
    look("seizure");
    goBack();
    order("田亩制度", "颁布制度");
    look("system");
    player.tap("均田制");
    look("system-equal");
    EXPECT_TRUE(player.sees("必须先回收所有私田"));
}
