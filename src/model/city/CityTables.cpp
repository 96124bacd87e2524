#include "model/city/City.h"
#include <algorithm>
#include <unordered_map>

/// What lies behind the walls and along the canal, the goods that are food, and the labourers of great works.

const IdList<CityKind> City::MONANCHANGCHENG_NOMAD_CITY(
    "C69,C68,C313,C64,C1220,C66,C285,C63,C65,C73,C61,C62,C70,C71,C374,C373,C375,C376");
const IdList<CityKind> City::GUANZHONGCHANGCHENG_NOMAD_CITY("C999,C42,C89,C36,C37,C41");
const IdList<CityKind> City::LIANGZHOUCHANGCHENG_NOMAD_CITY("C600,C601,C602,C603,C604");
const IdList<CityKind> City::DAYUNHE_FOOD_TO_CITY(
    "C5,C2,C4,C23,C273,C177,C104,C507,C503,C504,C505,C106,C105,C108,C993,C508,C193,C175,C174,C512,"
    "C513,C204,C176,C418,C94,C206,C417,C25,C10,C93,C509");

const std::vector<std::string> City::CITYSPECIALITY_BUSINESS_FOOD{
    "羊肉", "牛肉",   "猪肉", "鸡肉", "海鱼", "鱼肉", "鳙鱼", "湟鱼",   "河鱼", "河虾", "兔肉",
    "海蟹", "糖果",   "谷芽", "豆丝", "豆蔻", "食盐", "贡盐", "乳酪",   "人参", "山楂", "山竹",
    "曲酒", "松露",   "枸杞", "柠檬", "核桃", "桂圆", "梅子", "椰油",   "榴莲", "槟榔", "沙枣",
    "沙蛤", "油脂",   "油菜", "海盐", "海带", "海参", "清酒", "湖盐",   "灵芝", "熊胆", "瑶柱",
    "番桃", "石斛",   "石榴", "砂糖", "紫苏", "罗望", "肉桂", "胡桃",   "胡椒", "腌肉", "腰果",
    "芒果", "苦丁",   "茯苓", "荔枝", "莲雾", "菠萝", "葡萄", "葡萄酒", "雪松", "雪莲", "香茶",
    "香蕉", "马奶",   "鱼干", "鱼油", "鹿茸", "黄皮", "黄酒", "黍子",   "稻米", "小麦", "谷子",
    "岩盐", "哈密瓜", "香梨", "大枣", "泥鳅", "鲫鱼", "鲤鱼", "鲶鱼"};

const std::vector<std::pair<PowerEventId, int>> City::DATA_FARMER{
    {PowerEventId("E14"), 600000}, {PowerEventId("E15"), 80000},  {PowerEventId("E16"), 180000},
    {PowerEventId("E17"), 20000},  {PowerEventId("E18"), 2000},   {PowerEventId("E19"), 8000},
    {PowerEventId("E20"), 400000}, {PowerEventId("E21"), 50000},  {PowerEventId("E22"), 50000},
    {PowerEventId("E23"), 5000},   {PowerEventId("E24"), 20000},  {PowerEventId("E25"), 3000},
    {PowerEventId("E26"), 10000},  {PowerEventId("E27"), 1000},   {PowerEventId("E28"), 300},
    {PowerEventId("E34"), 8000},   {PowerEventId("E35"), 800},    {PowerEventId("E36"), 8000},
    {PowerEventId("E37"), 1000},   {PowerEventId("E38"), 60000},  {PowerEventId("E39"), 3000},
    {PowerEventId("E40"), 16000},  {PowerEventId("E41"), 3600},   {PowerEventId("E42"), 24000},
    {PowerEventId("E43"), 5600},   {PowerEventId("E44"), 36000},  {PowerEventId("E45"), 7200},
    {PowerEventId("E46"), 18000},  {PowerEventId("E47"), 2400},   {PowerEventId("E48"), 16000},
    {PowerEventId("E49"), 4000},   {PowerEventId("E50"), 48000},  {PowerEventId("E51"), 9600},
    {PowerEventId("E52"), 48000},  {PowerEventId("E53"), 12000},  {PowerEventId("E54"), 56000},
    {PowerEventId("E55"), 18000},  {PowerEventId("E56"), 36000},  {PowerEventId("E57"), 12000},
    {PowerEventId("E58"), 48000},  {PowerEventId("E59"), 18000},  {PowerEventId("E63"), 180000},
    {PowerEventId("E64"), 48000},  {PowerEventId("E65"), 120000}, {PowerEventId("E66"), 36000},
    {PowerEventId("E67"), 18000},  {PowerEventId("E68"), 4800},   {PowerEventId("E69"), 36000},
    {PowerEventId("E70"), 320},    {PowerEventId("E71"), 18000},  {PowerEventId("E72"), 7200},
    {PowerEventId("E73"), 12000},  {PowerEventId("E74"), 6000},   {PowerEventId("E75"), 12000},
    {PowerEventId("E76"), 8000},   {PowerEventId("E77"), 64000},  {PowerEventId("E78"), 18000},
    {PowerEventId("E79"), 36000},  {PowerEventId("E80"), 12000},  {PowerEventId("E81"), 12000},
    {PowerEventId("E82"), 3200},   {PowerEventId("E83"), 36000},  {PowerEventId("E84"), 9600},
    {PowerEventId("E85"), 8000},   {PowerEventId("E86"), 4800},   {PowerEventId("E87"), 18000},
    {PowerEventId("E88"), 480},    {PowerEventId("E89"), 32000},  {PowerEventId("E90"), 12000},
    {PowerEventId("E91"), 96000},  {PowerEventId("E92"), 24000},  {PowerEventId("E93"), 12000},
    {PowerEventId("E94"), 2400},   {PowerEventId("E95"), 36000},  {PowerEventId("E96"), 12000},
    {PowerEventId("E97"), 24000},  {PowerEventId("E98"), 9600},   {PowerEventId("E99"), 160000},
    {PowerEventId("E100"), 24000}};

int City::getDataFarmer(PowerEventId event) {
    static const std::unordered_map<PowerEventId, int> table(DATA_FARMER.begin(), DATA_FARMER.end());
    auto found = table.find(event);
    return found == table.end() ? 0 : found->second;
}

bool City::isFood(const std::string& goods) {
    static const std::vector<std::string> sorted = [] {
        auto names = CITYSPECIALITY_BUSINESS_FOOD;
        std::sort(names.begin(), names.end());
        return names;
    }();
    return std::binary_search(sorted.begin(), sorted.end(), goods);
}
