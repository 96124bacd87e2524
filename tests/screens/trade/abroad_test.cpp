#include "data/PlaceKinds.h"
#include "data/codes/Places.h"
#include "kit/Alerts.h"
#include "kit/SortedList.h"
#include "model/goods/Speciality.h"
#include "model/round/Round.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeCountry.h"
#include "screens/army/StoryTest.h"

using namespace stage;

/// 曹操 holds an office on each road and trades with the world, through the windows.
struct FarTrade : StoryTest {
    void SetUp() override {
        play("C1");
        power().Money = power().Food = 50'000'000;
        land = office(look::LandTradeOffice), sea = office(look::SeaTradeOffice);
    }
    CityId office(LookId look) {
        for (City* place : power().getCityList())
            if (place->isMatchCityLook(PlaceKind::Village) && place != &seat()) {
                place->LookID = look, place->LeaderID.clear(), place->dealData();
                return place->CityID;
            }
        return {};
    }
    static TradeCountry& named(const char* name) {
        for (TradeCountry* country : story().getTradeCountryList())
            if (country->Name == name) return *country;
        throw std::runtime_error(name);
    }
    void read() { // what is said, yes to what is asked
        for (int i = 0; i < 9; ++i) {
            player.wait(0.3);
            if (findWindow<ConfirmWin>()) player.tap("mConfirmWin/mConfirm");
            else if (AlertWin* alert = findWindow<AlertWin>()) alert->close();
            else return;
        }
    }
    void leave() {
        Window::open().back()->back();
        player.wait(0.3);
    }
    void appoint(CityId place, const char* window) {
        windows::open(window, place);
        look(std::string(window) + "-first");
        player.tap("任命");
        look("head");
        player.tap("mConfirm");
        read();
        leave();
        for (int i = 0; i < 9 && !getCity(place)->Leader(); ++i) Round().finish();
        ASSERT_TRUE(getCity(place)->Leader());
    }
    void enter(const char* window, CityId place, const char* country) {
        closeAll();
        windows::open(window, place);
        player.wait(0.3);
        player.tap(named(country).CountryID.text());
        player.wait(0.3);
    }
    void order(const char* button, const std::string& picture) {
        player.tap(button);
        look(picture);
        player.tap("mConfirm");
        read();
        look(picture + "-after");
    }
    CityId land, sea;
};
INSTANTIATE_TEST_SUITE_P(Screens, FarTrade, testing::Values(900, 1200));

TEST_P(FarTrade, fromTheFirstHeadToTheYearsOfTrade) {
    ASSERT_TRUE(land && sea);
    appoint(land, "LandTradeAffairWin"), appoint(sea, "WaterTradeAffairWin");

    // What the panel proposes leads to a caravan without a word read.
    closeAll();
    windows::open("WaterTradeAffairWin", sea);
    look("hub-sea");
    player.tap("mNext");
    look("country-closed");
    order("开通商路", "relations");
    EXPECT_EQ(named("林邑").isFriendly, 1);
    leave();
    player.tap("mNext");
    look("export");
    player.tap("mConfirm");
    read();
    EXPECT_FALSE(named("林邑").exports(TradeWay::Sea).empty());

    enter("LandTradeAffairWin", land, "大宛");
    order("开通商路", "relations-land");
    // Ordered by land, but there and back the road by sea is faster.
    enter("LandTradeAffairWin", land, "林邑");
    player.tap("商品买入");
    player.tap("槟榔");
    player.tap("mKey9"), player.tap("mKey9");
    player.tap("mKeyboardWin/mConfirm");
    look("import");
    player.tap("mConfirm");
    read();
    EXPECT_EQ(named("林邑").sold()->at(2).ordered, 99);
    for (Hero* hero : getCity(land)->getCityOffical()) hero->setHeroAction(false);
    player.tap("援助赠予");
    player.tap("mMoney");
    for (int i = 0; i < 6; ++i) player.tap("mKey9");
    player.tap("mKeyboardWin/mConfirm");
    look("aid");
    player.tap("mConfirm");
    const int before = named("林邑").Friendly;
    read();
    EXPECT_GT(named("林邑").Friendly, before);
    look("country-open");

    for (int round = 0; round < 8; ++round) Round().finish();
    EXPECT_GE(getCity(sea)->getCitySpecialityByName("槟榔")->Count, 99);
    closeAll();
    windows::open("WaterTradeAffairWin", sea);
    look("hub-trading");
    player.tap("外贸管理");
    look("countries");
    player.tap("林邑");
    look("country-trading");
    player.tap("贸易统计");
    look("statistics");
    EXPECT_TRUE(player.sees("贸易顺差"));
}
