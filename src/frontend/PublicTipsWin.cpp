#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Random.h"
#include "frontend/OpeningScreen.h"
#include "kit/Alerts.h"
#include "stage/Files.h"

using namespace stage;

/// A word to the player and a hint for the game, until he taps or four seconds have passed. Then the title.
class PublicTipsWin : public OpeningScreen {
  public:
    PublicTipsWin();

  private:
    void goOn();
};

template <> const bool entered<PublicTipsWin> = enterWindow<PublicTipsWin>();

static constexpr const char* hints[] = {
    "先安民，后用兵：粮仓见底的大军，走不到敌人城下。",
    "太守的政务决定一座城能长多快，别让良将守着算盘。",
    "邻居未必是敌人。结好一家，才好专心对付另一家。",
    "在地图上按住拖动可以移动视野，滚动滚轮可以远近缩放。",
    "每年开春可以调整税率。税轻则民聚，民聚则兵足。",
    "俘虏不必急着处置：今日的阶下囚，也许是明日的先锋。",
    "右键或Esc可以关上最上面的窗口。",
    "回车就是窗口里那个红色的按钮；按住不放，消息便一页页翻过去。",
};

PublicTipsWin::PublicTipsWin() : OpeningScreen("PublicTipsWin") {
    setText("txtHint", hints[randomNumber(0, int(std::size(hints)) - 1)]);
    DisplayObject::onClick([this] { goOn(); });
    fade(true, 1, [this] { after(2000, [this] { fade(false, 1, [this] { goOn(); }); }); });
}

void PublicTipsWin::goOn() {
    if (!files::makeFolder(datafolder::path(datafolder::SAVES))) {
        stopTweens();
        alpha = 1;
        return showAlert("获取系统读写权限失败。请检查此文件夹能否写入，再点一下屏幕重试：" +
                         datafolder::path(datafolder::SAVES));
    }
    if (Member* member = GlobalConstant::myMember) member->load();
    windows::open("FrontCover");
    close();
}
