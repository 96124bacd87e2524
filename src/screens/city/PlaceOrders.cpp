#include "screens/city/PlaceOrders.h"
/// The orders behind the buttons of a place. The windows say themselves under which caption they stand here.
struct PlaceMenu {
    const char* button;
    windows::Captions orders;
};
static const PlaceMenu placeMenus[] = {
    {"城市治理", "任命太守 调整税率 开垦农田 兴修水利 培练百工 修筑工事 巡查街道 修桥筑路 "
                 "赠医施药 商贾贸易"},
    {"人事任命", "本城人物 任命军师 选拔人才 录用人才 派遣人才 传召人才 赏赐奖励 举办宴会 "
                 "封官加爵 剥夺官爵 革职流放"},
    {"外交贸易", "同盟联盟 赠予交好 联姻和亲 派遣使者 联合作战 威胁劝降 称臣纳贡 赐地封侯 "
                 "商队管理 买入军粮 卖出军粮 周边据点"},
    {"探索研习", "组派探索 城内探索 研发科技 能力修练 祈福祭天"},
    {"城外建筑", "建造设施 建造城市 建造港口 建造关口 组织移民"},
    {"军事战略", "管理部队 管理军团 派兵出战 招募兵员 输送兵力 假传指令 扰乱敌军 救援增兵 "
                 "激励军心 解甲归田 处斩俘虏 弃城屠城"},
    {"急行转运", "人员急调 部队急行 兵源输送 兵役输送"},
    {"宫廷内务", "娶妻纳妾 传唤妃子 拜访会友 觐见天子 朝堂议政 结缘赐婚 教导子女 子女出仕 "
                 "大赦天下 退位让贤 割据称王"}};

MenuEntry placeOrder(const std::string& caption, const City& city) {
    if (caption == "祈福祭天") return {caption, nullptr, "功能即将开放，敬请关注！"};
    if (caption == "教导子女") return {caption, nullptr, "子女自有师傅教养，学成后可以出仕。"};
    MenuEntry order = MenuEntry::offered(caption, &city);
    if (caption == "觐见天子" && order.refusal.empty()) order.text += "（百官同往）"; // nobody has time left
    return order;
}

std::vector<MenuEntry> placeMenu(const std::string& button, const City& city) {
    std::vector<MenuEntry> all;
    for (auto& menu : placeMenus)
        if (button == menu.button)
            for (auto& caption : menu.orders) all.push_back(placeOrder(caption, city));
    return all;
}
