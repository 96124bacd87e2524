#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "core/WindowTable.h"
#include "editor/OfficerFile.h"
#include "frontend/GameData.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "stage/Files.h"
#include "stage/TempFolder.h"

namespace files = stage::files;
using G = GlobalConstant;

/// Somebody who has the program but nothing in his data folder yet.
struct OldConfiguration : testing::Test {
    TempFolder home;
    Screen screen;
    Member member;
    std::string said; ///< while he waited
    const std::string file = (G::myDatabasePath = home.path, datafolder::path(datafolder::CONFIG));

    OldConfiguration() {
        G::myOS = OS_MAC;
        Waiting::show = [this](const std::string& text) { said += text.substr(0, text.find('\n')) + "."; };
    }
    ~OldConfiguration() override {
        Waiting::show = nullptr;
        G::myDatabasePath.clear();
    }
    bool reads(const std::string& words) {
        screen.player.wait(0.5);
        const bool there = screen.player.sees(words);
        G::infoContainer->clear();
        return there;
    }
    bool seesTitle() {
        screen.player.wait(0.5);
        const bool there = screen.player.find("FrontCover");
        G::openningContainer->clear();
        return there;
    }
    std::string waited() { return std::exchange(said, ""); }
    static std::size_t officers() {
        std::string error;
        const std::size_t count = OfficerFile::getNewHeroList(error).size();
        EXPECT_EQ(error, "");
        return count;
    }
};

TEST_F(OldConfiguration, isMadeOnceAndAgainForANewVersion) {
    GameData first(GameData::Create);
    ASSERT_TRUE(first.config);
    EXPECT_EQ(first.config->Version, VERSION);
    EXPECT_TRUE(first.config->updateTextFont("楷体")) << "it has its row of settings";
    EXPECT_EQ(waited(), "数据正在初始化..");
    EXPECT_TRUE(seesTitle());

    Hero officer;
    officer.FamilyName = "沈";
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    first.config->setNewSave("旧档", "汉", "a.sqlite", "now");
    member.load();
    member.MakeChild = 0, member.saveShareObject();
    GameData second(GameData::Create);
    EXPECT_EQ(second.config->getSaveGameList().size(), 1u) << "the same version leaves it alone";
    EXPECT_EQ(waited(), "");
    EXPECT_TRUE(seesTitle());
    EXPECT_EQ(member.MakeChild, 0);

    member.nVersion = "1.2.2", member.MemberID = "7", member.GameDescription = 1, member.saveShareObject();
    GameData upgraded(GameData::Create);
    EXPECT_EQ(upgraded.config->getSaveGameList().size(), 0u);
    EXPECT_EQ(waited(), "数据正在初始化..");
    EXPECT_TRUE(seesTitle());
    member.load();
    EXPECT_EQ(member.nVersion, VERSION) << "kept for the next start";
    EXPECT_EQ(std::pair(member.MemberID, member.GameDescription), std::pair(std::string(), 0));
    EXPECT_EQ(member.MakeChild, 1);
    EXPECT_EQ(officers(), 1u);

    files::remove(file);
    EXPECT_TRUE(GameData(GameData::Create).config);
    EXPECT_EQ(waited(), ".") << "a file that is missing comes back without a word";
}

TEST_F(OldConfiguration, aResetLeavesOfficersAndSavesAlone) {
    Hero officer;
    officer.FamilyName = "沈";
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    const std::string save = datafolder::path(datafolder::SAVES) + "a.sqlite";
    files::writeText(save, "a save");
    GameData reset(GameData::Reset);
    EXPECT_TRUE(reset.config);
    EXPECT_EQ(waited(), "数据正在重置..");
    EXPECT_TRUE(reads("重置数据成功！"));
    EXPECT_FALSE(seesTitle());
    EXPECT_EQ(officers(), 1u);
    EXPECT_EQ(files::readText(save), "a save");

    EXPECT_FALSE(GameData(3).config);
    EXPECT_EQ(officers(), 1u);
    EXPECT_FALSE(GameData(GameData::Officers).config);
    EXPECT_EQ(officers(), 0u);
    EXPECT_EQ(waited(), "");
    EXPECT_FALSE(seesTitle());
}

/// A file stands where the data folder would be made; or only where the database goes.
TEST_F(OldConfiguration, tellsWhereItCantWrite) {
    struct Case {
        const char *inTheWay, *system;
        int mode;
        const char* words;
    };
    for (auto& c : {Case{"QMRV1s", OS_MAC, GameData::Create, "数据初始失败，请到检查应用的写入权限。"},
                    Case{"QMRV1s", OS_ANDROID, GameData::Reset,
                         "重置初始失败，请到应用管理-Orvane-权限管理-打开存储写入权限。"},
                    Case{"QMRV1s", OS_MAC, GameData::Officers, ""},
                    Case{"QMRV1s/edit", OS_ANDROID, GameData::Officers,
                         "数据初始失败，请到应用管理-Orvane-权限管理-打开存储写入权限。"},
                    Case{"QMRV1s/edit", OS_MAC, GameData::Reset, "重置初始失败，请到检查应用的写入权限。"}}) {
        files::remove(home / datafolder::NAME);
        files::writeText(home / c.inTheWay, "");
        G::myOS = c.system;
        EXPECT_FALSE(GameData(c.mode).config);
        EXPECT_EQ(G::infoContainer->childCount(), *c.words ? 1 : 0) << c.inTheWay << c.mode;
        EXPECT_TRUE(!*c.words || reads(c.words)) << c.inTheWay << c.mode;
        EXPECT_FALSE(seesTitle());
    }
}

TEST(Title, tellsOnceThatTheOptionsWereDamaged) {
    TempFolder home;
    files::writeText(home / "QMRV1s.json", "{\"gameinfo\":");
    Screen screen(1280, 960, stage::Stage::Output::Offscreen);
    Member member;
    for (bool first : {true, false}) {
        windows::open("FrontCover");
        screen.player.wait(1);
        EXPECT_EQ(screen.player.sees("保存设置的文件已经损坏"), first);
        EXPECT_EQ(screen.player.sees(home / "QMRV1s.json.broken"), first);
        if (first) {
            EXPECT_EQ(screen.player.textFaults("AlertWin"), std::vector<std::string>());
            screen.player.picture("title-damaged.png");
        }
        G::infoContainer->clear(), G::openningContainer->clear();
    }
}
