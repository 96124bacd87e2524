#include "kit/Window.h"
#include "model/world/Reports.h"
#include "stage/Picture.h"
#include "stage/Stage.h"

using namespace stage;

/// Something has happened: a picture, a title, a text. A tap beside the panel closes it.
class CityAffairHeroResignWin : public Window {
  public:
    explicit CityAffairHeroResignWin(const Notice& notice);
};

template <>
const bool entered<CityAffairHeroResignWin> = enterWindow<CityAffairHeroResignWin, Notice>({}, [] {
    return &openWindow<CityAffairHeroResignWin>(
        Notice{1, "蝗虫成群飞过，田中禾苗一夜之间所剩无几，百姓请求开仓。"});
});

/// What a numbered picture is called when nobody gives it a title.
static const char* const titles[] = {
    "辞官下野",   "拥兵自立", "娶妻纳妾", "囚犯出逃", "联合讨伐", "弃城撤退", "冷血屠城", "劝降认主",
    "附属归顺",   "赐地封侯", "天赐福泽", "斩首单于", "泰山封禅", "拓通河西", "攻陷龙城", "通西南夷",
    "凌云栈道",   "拜访蜀山", "倭国来朝", "访都江堰", "祭黄帝陵", "祭炎帝陵", "祭祀孔子", "祭祀祖先",
    "重建宝船",   "农耕制陶", "修筑长城", "修筑长城", "修筑长城", "建成长城", "建成长城", "建成长城",
    "长城被毁",   "游牧南侵", "大赦天下", "开凿运河", "建成运河", "陆上丝绸", "海上丝绸", "泉州港",
    "洪崖砖窑",   "安广铜矿", "句町硫矿", "望东海",   "胶东海堤", "建成天路", "扩建长沙", "扩建汉中",
    "锦官成都",   "扩建襄阳", "建铜雀台", "建南京城", "建北京城", "建长安城", "建许昌城", "建洛阳城",
    "基建运营",   "贼寇侵袭", "赠予巧匠", "外族馈赠", "航海交流", "工艺交流", "文化传教", "外族联姻",
    "分享情报",   "驰援请求", "邀请合围", "喜结良缘", "赠送军粮", "指派攻击", "索要宝物", "索要钱粮",
    "赠与物资",   "派兵驰援", "倾国而来", "鱼死网破", "皇帝勒令", "天子出逃", "废帝易主", "修建皇宫",
    "倭寇入侵",   "高僧取经", "拜天可汗", "文成公主", "家族招募", "玉玺称帝", "割据称王", "暴雨水灾",
    "治理荆江",   "治理淮河", "称帝登基", "建大同城", "屯田河套", "渭水河堤", "建衡阳城", "建辽东城",
    "塞上江南",   "兴建江右", "建天水城", "建太原城", "建台州城", "建青州城", "夷洲设治", "兴建河西",
    "处斩极刑",   "叛离投诚", "册封皇后", "册封太子", "兴建国都", "结拜兄弟", "修建陇西", "修建兰州",
    "守卫河西",   "大秦直道", "谋朝篡位", "大举围城", "丰收事件", "蝗虫事件", "暴动事件", "瘟疫事件",
    "地震事件",   "风暴事件", "洪水事件", "大国陨落", "怪病流行", "势力崛起", "兼并弱小", "分裂瓦解",
    "还都汴梁",   "施恩故土", "怀柔远夷", "糟蹋粮食", "开仓赈灾", "躲避狙击", "狙击轻伤", "狙击重伤",
    "狙击弥留",   "徭役劳役", "工程延期", "徭役缩短", "鼓励劝耕", "友邦来朝", "友邦来朝", "友邦来朝",
    "友邦来朝",   "统一蒙古", "太仓补给", "祭祀海神", "出访占城", "麻国平乱", "剿灭海盗", "册封宣慰使",
    "出访满剌加", "出访锡兰", "出访古里", "回航太仓",
};

CityAffairHeroResignWin::CityAffairHeroResignWin(const Notice& notice) : Window("CityAffairHeroResignWin") {
    const bool numbered = notice.picture.empty() && notice.type >= 1 && notice.type <= int(std::size(titles));
    setText("mCityAffairHeroResignWin",
            !notice.title.empty() || !numbered ? notice.title : titles[notice.type - 1]);
    setText("txtContent", notice.content);
    const std::string picture = numbered ? std::to_string(notice.type) : notice.picture;
    setShown("mPhoto", !picture.empty());
    if (!picture.empty()) part<Picture>("mPhoto").load("asset/notices/" + picture + ".jpg");
    DisplayObject::onClick([this] {
        if (panel().hits(Stage::current()->pointer())) return;
        if (Button::clickSound) Button::clickSound();
        close();
    });
}
