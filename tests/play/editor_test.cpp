#include "core/DataFolder.h"
#include "editor/OfficerFile.h"
#include "editor/OfficerRules.h"
#include "core/Member.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "play/Program.h"
#include "server/Service.h"
#include "stage/Services.h"
#include <cstdlib>
#include <filesystem>
#include <set>

using namespace stage;

namespace {

struct Editor : testing::Test {
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "/";
    ~Editor() { setenv("HOME", home.c_str(), 1); }
    Program program{1600, 900, "editor-"};
    Driver& player = program.player;
    std::string error;

    void enter(const std::string& box, const std::string& text) {
        player.tap(box);
        player.tap("txtContent");
        player.type(text);
        player.tap("确定");
    }
    void confirm() {
        player.tap("NewHeroInfoWin/mConfirm");
        player.wait(0.3);
    }
    /// What he still has to enter, as the window tells him; a tap closes the words.
    void isMissing(const std::string& what) {
        confirm();
        ASSERT_TRUE(player.find("AlertWin")) << what;
        EXPECT_TRUE(player.sees(what));
        player.back();
        player.wait(0.3);
    }
    std::vector<Hero> officers() { return OfficerFile::getNewHeroList(error); }
};

/// From the title: one with a face of the gallery, one with a picture from a file, a copy; one is changed,
/// found and deleted.
TEST_F(Editor, makesOfficers) {
    // A wide picture, half red and half clear, on another disk than the player's own folder.
    const std::string home = program.home / "player", disk = program.home / "U盘";
    auto picture = std::make_shared<Image>(400, 200, 0xffc02020);
    for (int x = 200; x < 400; ++x)
        for (int y = 0; y < 200; ++y) picture->setPixel(x, y, 0);
    files::makeFolder(home + "/照片"), files::makeFolder(disk);
    ASSERT_TRUE(picture->savePng(disk + "/我.png"));
    ASSERT_TRUE(files::writeText(home + "/照片/坏.jpg", "no picture"));
    ASSERT_TRUE(files::writeText(home + "/照片/大.jpg", std::string(2 * 1024 * 1024 + 1, 'x')));
    setenv("HOME", home.c_str(), 1), unsetenv("XDG_PICTURES_DIR"), unsetenv("XDG_CONFIG_HOME");

    program.toTitle();
    const std::string roles = "story/Roziz_IzaVav/images/role/";
    for (const char* face : {"H2.jpg", "H2-5.jpg", "H32.jpg"})
        files::copy(files::programFile(roles + face),
                    datafolder::path(datafolder::PACKAGE_IMAGES) + "P1/" + roles + face);
    player.tap("功能设置");
    player.tap("新建武将");
    program.look("list-empty", "NewHeroListWin");
    player.tap("添加");
    program.look("new", "NewHeroInfoWin");
    isMissing("请输入姓！");
    enter("mFamilyName", "沈");
    isMissing("请输入名！");
    player.tap("random_lastname");
    isMissing("请选择武将头像！");
    player.tap("mSelectIcon");
    program.look("source", "NewHeroIconStyleWin");
    player.tap("头像图库");
    player.tap("mSex/mNext");
    player.tap("mSex/mNext");
    player.wait(0.5);
    program.look("gallery", "NewHeroIconWin");
    player.tap("头像包"); // one of a woman, one of a man, who is there also as he was older
    player.wait(0.3);
    EXPECT_TRUE(player.find("card0"));
    EXPECT_FALSE(player.find("card1"));
    player.tap("mSex/mNext");
    player.wait(0.3);
    EXPECT_TRUE(player.find("card0"));
    EXPECT_FALSE(player.find("card1"));
    player.tap("剧本人物");
    player.tap("mSex/mNext");
    player.wait(0.3);
    player.tap("card2");
    isMissing("请选择武将年龄！");
    player.tap("mAge/mNext");
    player.tap("mAge/mNext");
    isMissing("请选择武将性别！");
    player.tap("mSex/mSelect");
    player.tap("女");
    player.tap("确认");
    isMissing("请选择武将所属文化圈！");
    player.tap("mCulture/mLast"); // from none to the first
    player.tap("mCulture/mLast"); // and round to the last
    EXPECT_TRUE(player.sees("斯拉夫"));
    isMissing("请选择武将相性！");
    player.tap("mFriendly/mSelect");
    player.tap("mKey7");
    player.tap("KeyboardWin/mConfirm");
    player.tap("mType9");
    player.tap("mTanSuo");
    player.tap("mGetSolo");
    player.tap("上页"); // the last one
    player.wait(0.5);
    program.look("figures", "GetHeroSoloWin");
    player.tap("三椎冲车");
    program.look("figure", "GetHeroSoloDetailsWin");
    player.tap("获取");
    player.wait(0.3);
    program.look("whole", "NewHeroInfoWin");
    confirm();
    ASSERT_FALSE(player.find("NewHeroInfoWin"));
    ASSERT_EQ(officers().size(), 1u) << error;
    const Hero first = officers()[0];
    EXPECT_EQ(first.HeroID, HeroId("N1"));
    EXPECT_EQ(first.FamilyName, "沈");
    EXPECT_FALSE(first.Name.empty());
    EXPECT_EQ(first.Sex, "女");
    EXPECT_EQ(first.CultureID, CultureId("C10"));
    EXPECT_EQ(std::pair(first.BirthRound, first.Friendly), std::pair(16, 7));
    EXPECT_EQ(first.SoloID, SoloId("H169"));
    EXPECT_EQ(std::pair(first.TanSuo, first.TianJi), std::pair(1, 0));
    EXPECT_GE(first.getHeroTotal(), 120);
    EXPECT_LT(first.getHeroTotal(), 200);
    EXPECT_TRUE(first.PersonalityID && first.AmbitionID && first.GiftID && first.QualityID);

    // A copy has no name yet; a picture of his own replaces her face.
    player.tap("复制");
    isMissing("请输入姓！");
    enter("mFamilyName", "陆");
    enter("mFirstName", "远一二三四五");
    player.tap("mSelectIcon");
    player.tap("本地图库");
    player.wait(0.3);
    player.tap("照片");
    player.wait(0.3);
    program.look("files", "PictureFileWin");
    player.tap("大.jpg");
    EXPECT_TRUE(player.sees("图片大小过大，请选择少于2MB的图片！"));
    player.back();
    player.tap("坏.jpg");
    EXPECT_TRUE(player.sees("图片加载出错！"));
    player.back();
    isMissing("请选择武将头像！");
    player.tap("mSelectIcon");
    player.tap("本地图库"); // where he was last
    player.tap("上一级"), player.tap("上一级");
    player.tap("U盘");
    player.wait(0.3);
    player.tap("我.png");
    player.wait(0.3);
    player.tap("mSelectIcon");
    player.tap("本地图库");
    EXPECT_TRUE(player.sees("我.png")) << "again where he was last";
    player.back(), player.back();
    player.wait(0.3);
    program.look("own", "NewHeroInfoWin");
    player.tap("一键全满");
    confirm();
    ASSERT_EQ(officers().size(), 2u) << error;
    const Hero second = officers()[1];
    EXPECT_EQ(second.getFullName(), "陆远一二三四") << "five letters";
    EXPECT_EQ(second.getHeroTotal(), 480);
    EXPECT_EQ(second.SoloID, first.SoloID);
    const std::string faces = datafolder::path(datafolder::OWN_PORTRAITS);
    ASSERT_EQ(files::list(faces).size(), 1u);
    EXPECT_NE(second.ThumbPath.find(files::list(faces)[0]), std::string::npos);
    ImagePtr face = Image::load(faces + files::list(faces)[0]);
    ASSERT_TRUE(face);
    EXPECT_EQ(std::pair(face->width(), face->height()), std::pair(250, 250));
    auto red = [&](int x, int y) { return int(face->pixel(x, y) >> 16 & 255); };
    EXPECT_GT(red(60, 125), 150);
    EXPECT_LT(red(190, 125), 40) << "what was clear is black";
    EXPECT_LT(red(60, 30), 40) << "and so is what the picture doesn't fill";

    // Leaving asks; what can't be written is said, and the form stays as it is.
    player.wait(0.5);
    program.look("list", "NewHeroListWin");
    player.tap("搜索");
    player.tap("txtContent"), player.type("陆");
    player.tap("确定");
    player.wait(0.3);
    EXPECT_FALSE(player.sees("沈"));
    player.tap("编辑");
    enter("mName3", "海客");
    player.back();
    EXPECT_TRUE(player.sees("此操作将撤销所有改动，是否继续？"));
    player.tap("mRefuse");
    const std::string data = GlobalConstant::myDatabasePath;
    GlobalConstant::myDatabasePath = "/proc/none/";
    confirm();
    EXPECT_TRUE(player.find("AlertWin"));
    player.back();
    GlobalConstant::myDatabasePath = data;
    EXPECT_TRUE(player.sees("海客"));
    confirm();
    ASSERT_FALSE(player.find("NewHeroInfoWin"));
    EXPECT_EQ(officers()[1].Name3, "海客");
    EXPECT_EQ(officers()[1].ThumbPath, second.ThumbPath);
    EXPECT_TRUE(player.sees(first.getFullName())) << "all are shown again";

    player.tap("card0/mDelete");
    player.tap("ConfirmWin/mConfirm");
    player.wait(0.3);
    ASSERT_EQ(officers().size(), 1u);
    player.tap("重置");
    player.tap("ConfirmWin/mConfirm");
    player.tap("最近备份");
    player.tap("确认");
    EXPECT_TRUE(player.sees("启动武将数据库失败。")) << "nothing was ever kept";
    player.back();
    EXPECT_EQ(officers().size(), 1u);
    player.tap("重置");
    player.tap("ConfirmWin/mConfirm");
    player.tap("完全清空");
    player.tap("确认");
    EXPECT_TRUE(player.sees("重置成功。"));
    EXPECT_TRUE(officers().empty());
    player.back();

    // A file that is no officer file is said at once, before anybody has filled in the form for nothing.
    const std::string file = datafolder::path(datafolder::HERO_LIST);
    ASSERT_TRUE(files::writeText(file, "no officers"));
    windows::refresh();
    player.wait(0.3);
    program.look("list-broken", "NewHeroListWin");
    EXPECT_THROW(player.tap("添加"), Driver::Stuck);
    player.back();
    files::remove(file);
    player.tap("新建武将");
    EXPECT_TRUE(player.sees("选择重置来源")) << "a missing one is made anew";
    player.tap("完全清空");
    player.tap("确认");
    EXPECT_TRUE(files::exists(file));
    EXPECT_FALSE(player.find("AlertWin"));
}

/// Of whichever age: many peoples have few names that are known.
TEST_F(Editor, hasNamesForEveryPeople) {
    program.toTitle();
    const auto rules = officerRules();
    for (auto [culture, men, women] : {std::tuple("C2", 55, 19),
                                       {"C3", 56, 60},
                                       {"C4", 52, 22},
                                       {"C5", 85, 34},
                                       {"C6", 33, 14},
                                       {"C7", 52, 32},
                                       {"C8", 26, 14}})
        for (auto [sex, most] : {std::pair("男", men), std::pair("女", women)}) {
            std::set<std::string> names;
            for (int draw = 0; draw < 1000; ++draw)
                names.insert(rules->getHeroLastName_Random(sex, CultureId(culture)));
            EXPECT_GE(int(names.size()), most) << culture << " " << sex;
        }
}

/// The account keeps the officers of an earlier program; they come back whole or not at all.
TEST_F(Editor, comeBackFromTheAccount) {
    TempFolder far;
    Service service{{.folder = far / "", .print = [](const std::string&) {}}};
    files::setUserFolder(program.home.path);
    program.toTitle();
    ASSERT_TRUE(setServerAddress(service.address()));
    auto settle = [&] {
        ASSERT_TRUE(player.waitUntil([] { return !http::underway(); }, 20));
        player.wait(0.5);
        GlobalConstant::infoContainer->clear();
    };
    account::getEquipmentSn({}), settle();
    account::getMemberRegister("a@b.cn", "secret", "", "", {}), settle();
    ASSERT_TRUE(settings().isLogin);
    const std::string file = datafolder::path(datafolder::HERO_LIST);
    auto keepAs = [&](const std::string& version) { // what was there becomes the older one
        account::uploadNewHeroData(file, {}), settle();
        service.book["accounts"][settings().MemberSn]["officers"] = version;
    };
    Hero officer;
    officer.FamilyName = "沈", officer.Name = "旧";
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    keepAs("0.9");
    officer.Name = "新";
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    keepAs("0.9");

    windows::open("NewHeroListWin");
    player.wait(0.3);
    EXPECT_TRUE(player.sees("沈新"));
    auto bringBack = [&] {
        player.tap("旧版");
        player.tap("ConfirmWin/mConfirm");
        ASSERT_TRUE(player.waitUntil([] { return !http::underway(); }, 20));
        player.wait(0.5);
        EXPECT_EQ(GlobalConstant::infoContainer->childCount(), 1) << "he reads once how it ended";
    };
    bringBack();
    settle();
    EXPECT_FALSE(player.sees("沈新"));
    EXPECT_TRUE(player.sees("沈旧"));
    player.tap("重置");
    player.tap("ConfirmWin/mConfirm");
    program.look("backups", "CommonSelectWin");
    player.tap("最近备份");
    player.tap("确认");
    settle();
    EXPECT_TRUE(player.sees("沈新")) << "whom they replaced can be had back";

    // What can't be read here replaces nothing there, and is replaced by it.
    ASSERT_TRUE(files::writeText(file, "no officers"));
    windows::refresh();
    player.wait(0.3);
    EXPECT_THROW(player.tap("上传"), Driver::Stuck);
    player.tap("下载");
    player.tap("ConfirmWin/mConfirm");
    settle();
    EXPECT_TRUE(player.sees("沈新"));

    ASSERT_TRUE(files::writeText(file, "no officers"));
    keepAs("0.9"), keepAs("0.9"); // now both are broken
    ASSERT_EQ(OfficerFile::replace(files::programFile(datafolder::HERO_LIST)), "");
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    bringBack();
    EXPECT_TRUE(player.sees("下载失败"));
    settle();
    EXPECT_TRUE(player.sees("沈新"));
    EXPECT_EQ(files::list(datafolder::path("edit")).size(), 5u) << "nothing is left behind";
}

} // namespace
