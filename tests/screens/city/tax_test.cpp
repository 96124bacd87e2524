#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/court/Favour.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/TaxOrder.h"

using namespace stage;

struct TaxWindow : testing::TestWithParam<int> {
    RunningGame game;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    City& place = *getCity(CityId("C1"));
};
INSTANTIATE_TEST_SUITE_P(Screens, TaxWindow, testing::Values(900, 1200));

TEST_P(TaxWindow, aRateRisesByTenOnceAYear) {
    Driver& player = screen.player;
    story().nGameMonth = 1;
    City* other = nullptr;
    for (City* one : story().getInfluenceCityWithout(place.InfluenceID, place.CityID))
        if (one->isMatchCityLook(2)) other = one;
    ASSERT_TRUE(other);
    place.Tax = 25, other->Tax = 5, place.NormalSoldier = 0;
    place.isModifyTax = other->isModifyTax = 0;
    windows::open("CityTaxModifyWin", place.CityID);
    player.tap("mNewTax");
    player.tap("mKeyboardWin/mConfirm"); // who only looks changes nothing
    EXPECT_TRUE(player.sees("25%"));
    player.tap("mNewTax");
    player.tap("mKey3"); // begins a new number instead of 253
    player.tap("mKey5");
    player.tap("mKeyboardWin/mConfirm");
    const TaxOrder higher{place.CityID, 35, {}};
    EXPECT_GT(higher.yield(true).money, higher.yield(false).money);
    EXPECT_TRUE(player.sees(doNumber(higher.yield(true).money))) << "what the new rate brings";
    EXPECT_TRUE(player.sees("应征服役")) << "why people leave at any rate";
    player.tap("推广城市");
    EXPECT_TRUE(player.sees("处")) << "and how many places get it";
    EXPECT_EQ(player.textFaults(), std::vector<std::string>());
    player.picture(GetParam() == 900 ? "tax-16x9.png" : "tax-4x3.png");
    player.tap("确认");
    EXPECT_TRUE(player.sees("陛下，切记取于民用于民"));
    EXPECT_EQ(place.Tax, 35);
    EXPECT_EQ(other->Tax, 35);
    player.tap("陛下，切记取于民用于民");

    windows::open("CityTaxModifyWin", place.CityID);
    EXPECT_TRUE(player.sees("陛下，本据点税率已设置完毕，不宜再次调整。"));
    EXPECT_THROW(player.tap("mConfirm"), Driver::Stuck);
    place.isModifyTax = 0;
    story().nGameMonth = 2;
    windows::refresh();
    player.wait(0.1);
    EXPECT_TRUE(player.sees("陛下，税率仅允许每年一月或二月调整。"));
}

TEST_P(TaxWindow, namesWhatBringsPeaceWhereNoRateDoes) {
    story().nGameMonth = 1;
    Influence& power = *place.getInfluence();
    place.LookID = look::City2, place.CultureID = culture::Japan, place.dealData();
    power.Leader()->Sex = "男";
    for (auto& [ways, words] : {std::pair(culture::Han, "不收税也难免：可在朝会上命礼部“施恩故土”。"),
                                {culture::Nomad, "不收税也难免，除非驻军三十万。"}}) {
        power.CultureID = ways;
        windows::open("CityTaxModifyWin", place.CityID);
        EXPECT_TRUE(screen.player.sees(words)) << words;
        EXPECT_EQ(screen.player.textFaults(), std::vector<std::string>());
        screen.player.picture(std::string("tax-strangers-") + ways.text() + ".png");
        Window::open().back()->close();
    }
    power.CultureID = culture::Han;
    file(FavourAtHome{Favour{power.InfluenceID, place.CityID}}, 180);
    windows::open("CityTaxModifyWin", place.CityID);
    EXPECT_TRUE(screen.player.sees("施恩期满才得太平。")) << "it isn't ordered twice";
}
