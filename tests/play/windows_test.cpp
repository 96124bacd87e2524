#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Powers.h"
#include "frontend/DataArchives.h"
#include "core/Random.h"
#include "kit/Window.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/trade/TradeCountry.h"
#include "play/Program.h"
#include "stage/Files.h"
#include "stage/Services.h"

using namespace stage;
using G = GlobalConstant;

namespace {

/// Something for each type that constructors of windows take; a second parameter of the same type gets the
/// next.
class Samples {
  public:
    explicit Samples(windows::Places places);
    /// Null where a type has none.
    std::vector<const void*> forTypes(const windows::Types& types) const {
        std::map<std::type_index, std::size_t> used;
        std::vector<const void*> all;
        for (auto& type : types) {
            auto found = byType.find(type);
            all.push_back(found == byType.end() ? nullptr : found->second(used[type]++));
        }
        return all;
    }

  private:
    template <class T> void add(std::vector<T> values) {
        byType.emplace(typeid(T), [values = std::make_shared<std::vector<T>>(std::move(values))](
                                      std::size_t n) { return &(*values)[n % values->size()]; });
    }
    template <class Records, class Fields, class Id> void addIds(const Records& records, Id Fields::*id) {
        std::vector<Id> ids;
        for (auto* record : records) ids.push_back(record->*id);
        add<std::vector<Id>>({ids});
        add(ids.empty() ? std::vector{Id("X1")} : ids); // one that has vanished
    }
    std::map<std::type_index, std::function<const void*(std::size_t)>> byType;
};

Samples::Samples(windows::Places places) {
    const Influence& power = *getInfluence(G::InfluenceID);
    Hero* ruler = power.Leader();
    City* seat = ruler->getPosition();
    std::vector<City*> cities;
    if (places != windows::Places::Foreign) cities.push_back(seat);
    std::vector<Influence*> powers{getInfluence(power.InfluenceID)};
    for (Influence* other : story().getInfluenceList())
        if (other->InfluenceID != power.InfluenceID) powers.push_back(other);
    for (Influence* one : powers)
        for (City* city : one->getCityList())
            if (city != seat && (one != powers[0] || !cities.empty())) cities.push_back(city);
    std::vector<Hero*> heroes{ruler};
    for (Hero* hero : seat->getCityOffical())
        if (hero != ruler) heroes.push_back(hero);
    addIds(cities, &City::CityID);
    addIds(powers, &Influence::InfluenceID);
    addIds(heroes, &Hero::HeroID);
    addIds(story().getInfluenceArmyList(power.InfluenceID), &Army::ArmyID);
    addIds(seat->getCitySpeciality(), &Speciality::SpecialityID);
    std::vector<Item*> items;
    for (Item& item : story().tItem) items.push_back(&item);
    addIds(items, &Item::ItemID);
    addIds(story().getTradeCountryList(), &TradeCountry::CountryID);
    add<BuildingId>({BuildingId("B1")});
    add<TechnologyId>({TechnologyId("T1"), TechnologyId("T2")});
    add<ArmyStyleId>({ArmyStyleId("S1"), ArmyStyleId("S2")});
    add<BoatId>({BoatId("B2")});
    add<CultureId>({CultureId("C1")});
    add<int>({1});
    add<std::string>({"建安", "二〇〇"});
}

/// A full realm: 曹操's after three years, played once and kept as a saved game.
std::string greatRealm() {
    static TempFolder folder;
    static const std::string path = [] {
        files::setUserFolder(folder.before); // each test has its own
        std::string error;
        setRandomSeed(1);
        EXPECT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        G::InfluenceID = InfluenceId("C1");
        story().setInfluenceID(G::InfluenceID);
        for (int round = 0; round < 108; ++round) Round().finish();
        EXPECT_TRUE(story().saveNow(folder / "great.sqlite", error)) << error;
        return folder / "great.sqlite";
    }();
    return path;
}

struct EveryWindow : testing::TestWithParam<std::string> {
    static std::vector<std::string> names() {
        std::vector<std::string> all;
        for (auto& [name, entry] : windows::entries()) all.push_back(name);
        return all;
    }
    void SetUp() override {
        platform::setPageOpener([](const std::string&) { return true; }); // no browser
    }
    void TearDown() override { platform::setPageOpener(nullptr); }
    /// A great realm, or one of one place and one man. Its ruler holds court, for the windows of the meeting.
    void play(bool rich) {
        if (!rich) playGame(sampleGame({1, 1, 0, 1}), InfluenceId("C1"));
        else {
            std::string error;
            const std::string path = greatRealm();
            ASSERT_TRUE(openGame(path, error)) << error;
        }
        Influence& power = *getInfluence(G::InfluenceID);
        power.CultureID = culture::Han;
        const City& seat = *power.Leader()->getPosition();
        std::vector<HeroId> attendees;
        for (const Hero* hero : Meeting::invited(seat))
            if (int(attendees.size()) < Meeting::quota(seat)) attendees.push_back(hero->HeroID);
        ASSERT_EQ(Meeting::begin(seat.CityID, attendees).words, "");
    }
};
INSTANTIATE_TEST_SUITE_P(Windows, EveryWindow, testing::ValuesIn(EveryWindow::names()),
                         [](auto& info) { return info.param; });

/// Opened with samples, at 16:9 and 4:3, in a rich and in an empty realm.
TEST_P(EveryWindow, isWhole) {
    const std::string& name = GetParam();
    const windows::Entry& entry = windows::entries().at(name);
    const auto output = std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None;
    for (int height : {900, 1200})
        for (bool rich : {true, false}) {
            Program program(1600, height, "", output);
            Driver& player = program.player;
            copyEditFiles(true);
            play(rich);
            auto before = story().moment();
            DisplayObject* window = nullptr;
            if (entry.sample) window = entry.sample(), before = story().moment();
            else {
                const Samples samples(entry.places);
                auto arguments = samples.forTypes(entry.takes);
                for (std::size_t i = 0; i < arguments.size(); ++i)
                    ASSERT_TRUE(arguments[i]) << "nobody knows a sample for parameter " << i + 1 << " of "
                                              << name << ": its file has to open one, see enterWindow";
                window = entry.opener(arguments.data());
            }
            ASSERT_TRUE(window);
            Ref<DisplayObject> open(*window);
            windows::refresh();
            player.wait(0.8);
            EXPECT_TRUE(open || !rich) << "it closes at once";
            const std::string shown = name + (rich ? "" : "-empty") + (height == 900 ? "-16x9" : "-4x3");
            EXPECT_EQ(player.textFaults(G::myGameMap ? "mMainTool" : ""), std::vector<std::string>())
                << shown;
            player.picture(shown + ".png");
            EXPECT_EQ(story().moment().records, before.records) << "to look is no order: " << name;

            if (rich && height == 900 && player.sees("?")) {
                player.tap("?");
                EXPECT_FALSE(player.sees("这一页还没有写好。")) << "help of " << name;
                player.back();
            }

            // What the player chose for his own place can't be ordered once it has fallen.
            if (rich && entry.places == windows::Places::Ours && player.find("mConfirm") &&
                std::ranges::count(entry.takes, std::type_index(typeid(CityId)))) {
                City& seat = *getInfluence(G::InfluenceID)->Leader()->getPosition();
                seat.InfluenceID = InfluenceId("C16");
                seat.dealData();
                windows::refresh();
                player.wait(0.1);
                if (player.find("mConfirm")) {
                    EXPECT_THROW(player.tap("mConfirm"), Driver::Stuck) << name;
                }
            }
            // The back key closes it, unless it wants an answer.
            if (auto* own = dynamic_cast<Window*>(open.get());
                own && own->parent() == Window::layer() && !own->mustBeAnswered()) {
                for (int i = 0; i < 3 && open; ++i) player.back(), player.wait(0.1); // words may lie above it
                EXPECT_FALSE(open) << name << " stays open";
            }
            if (open) open->remove();
            player.wait(0.1);
        }
}

} // namespace
