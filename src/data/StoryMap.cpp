#include "data/StoryInfo.h"
#include <sstream>

/// What a great work, a flood or a lost wall does to the tiles of the map. Tile 12 becomes "12.a": its number
/// and the work's own ending. What several works have changed carries several endings, in the order in which
/// they came.
struct TileChange {
    const char* ending;
    const char* tiles;       ///< parted by blanks
    const char* others = ""; ///< those that don't follow the rule, as "before>after"
};
static constexpr TileChange changes[] = {
    {"a", // 1 Monan wall
     "28 d48 d29 d29.04 d49 d68 d68.01 d69 9 10 10.00 12 27 d6 d7.04 d7.06 d7 d8 11 d28",
     // the town that it has founded stays when the wall is lost
     "28.jundu>28.a 9.datong>9.a.datong d69.datong>d69.a.datong d68.datong>d68.a.datong"},
    {"a", // 2 Guanzhong wall
     "2 3 4"},
    {"a", // 3 Liangzhou wall
     "x57 x58 x59 x60 x61 x71 x72 x72.06 x73 x74 x77 x78 x78.06",
     // what was built along it stays when the wall is lost
     "x72.hexi>x72.a.hexi x72.06.hexi>x72.06.a.hexi x73.hexi>x73.a.hexi x74.hexi>x74.a.hexi "
     "x77.hexi>x77.a.hexi x78.hexi>x78.a.hexi x59.add>x59.a.add x60.add>x60.a.add x61.add>x61.a.add "
     "x77.hexi.add>x77.a.hexi.add x78.hexi.add>x78.a.hexi.add"},
    {"yunhe", // 4 grand canal
     "90 140 156 142.e07 142 90.luoyang 29 44 45 59 60 75 76 91 92.00 92 93.00 93 108.00 108 "
     "109.00 109 124 125 141 157.01 157.03 157 158 173 174 61 43"},
    {"si", // 5 land silk road
     "x71", "x71.a>x71.si"},
    {"guangzhou", // 6 sea silk road
     "231 232 231.e07 215 216"},
    {"quanzhou", // 7 Quanzhou port
     "220.03 204.03 221 205"},
    {"zhuan", // 8 Hongya brick kiln
     "202"},
    {"tong", // 9 Anguang copper mine
     "212"},
    {"liu", // 10 Juding sulphur mine
     "178 194"},
    {"mingzhou", // 11 Wangdonghai harbour
     "174.yunhe 190 173.yunhe 189"},
    {"jiaozhou", // 12 Jiaodong sea dyke
     "93.00.yunhe 93.yunhe 109.yunhe 110 94 94.00"},
    {"zang", // 13 sky road
     "x214 x214.01 x215 x182 x181 x197 x198 x199 x151 x150 x149 x165 x166 x167 x168"},
    {"changsha", // 14 Changsha
     "167 166 182 183 182.00 182.hengyang 183.hengyang 182.hengshan 183.hengshan"},
    {"hanzhong", // 15 Hanzhong
     "67 67.04 66 82 83"},
    {"chengdu", // 16 Chengdu
     "97 98 97.00"},
    {"xiangyang", // 17 Xiangyang
     "101 102 117 118"},
    {"yecheng", // 18 Tongque terrace
     "58"},
    {"nanjing", // 19 Nanjing
     "171.zhi 171 172 188"},
    {"beijing", // 20 Beijing
     "29.yunhe 30 31 45.yunhe 46 47 30.n02 31.n02"},
    {"changan", // 21 Chang'an
     "70 71 86 87"},
    {"xuchang", // 22 Xuchang
     "88 89 89.luoyang 88.luoyang"},
    {"luoyang", // 23 Luoyang
     "73 74 89 89.xuchang 90 90.yunhe"},
    {"zai", // 24 Yangtze flood
     "134 135 136 137 137.e07 150 151 152 153 168 169 170 184 185 186"},
    {"zhi", // 25 Yangtze control
     "134 135 136 137.e07 137 150 151 152 153 154.01 154 155 168 169 170 171.nanjing 171 184 185 "
     "186 187",
     "134.zai>134.zhi 135.zai>135.zhi 136.zai>136.zhi 137.e07.zai>137.e07.zhi 137.zai>137.zhi "
     "150.zai>150.zhi 151.zai>151.zhi 152.zai>152.zhi 153.zai>153.zhi 168.zai>168.zhi "
     "169.zai>169.zhi 170.zai>170.zhi 184.zai>184.zhi 185.zai>185.zhi 186.zai>186.zhi"},
    {"zai", // 26 Huai flood
     "105 106 107 121 122 123"},
    {"zhi", // 27 Huai control
     "105 106 107 121 122 123",
     "105.zai>105.zhi 106.zai>106.zhi 107.zai>107.zhi 121.zai>121.zhi 122.zai>122.zhi "
     "123.zai>123.zhi"},
    {"datong", // 28 Datong
     "9.a 9 8 7 d69.a d69 d68.a d68 d67"},
    {"hetao", // 29 Hetao farms
     "d4.01 d4 d5 d24.01 d25.01 d26.01 d24 d25 d26"},
    {"linjin", // 30 Wei dykes
     "53 54 55 53.04 54.03"},
    {"hengshan", // 31 Hengyang
     "182 183 198 199 182.changsha 183.changsha"},
    {"liaodong", // 32 Liaodong
     "31.n02.beijing 31.beijing 32 47.beijing 48 63 64"},
    {"saishang", // 33 Saishang farms
     "d42 d43"},
    {"jiangxi", // 34 Jiangyou
     "201 202.zhuan 217 218"},
    {"tianshui", // 35 Tianshui
     "50 51 66.hanzhong 67.hanzhong 67.04.hanzhong"},
    {"taiyuan", // 36 Taiyuan
     "24 25"},
    {"taizhou", // 37 Taizhou
     "189.mingzhou"},
    {"qingzhou", // 38 Qingzhou
     "78 79"},
    {"yizhou", // 39 Yizhou island
     "191 191.03 192 206 207"},
    {"hexi", // 40 Hexi corridor
     "x72.a x73.a x74.a x72 x73 x74 x75 x76 x77.a x78.a x77 x78 x88.06 x88 x89 x90 x91 x92 x93 x94 x72.06.a"},
    {"cang", // 41 granary Zhongyang
     "23 23.01"},
    {"cang", // 42 granary Pingliang
     "35", "35.zhidao>35.cang.zhidao"},
    {"cang", // 43 granary Xin'an
     "72"},
    {"cang", // 44 granary Xinye
     "103"},
    {"cang", // 45 granary Shandu
     "85"},
    {"cang", // 46 granary Anfeng
     "138"},
    {"lintao", // 47 Longxi
     "33 34 49 50.tianshui"},
    {"lanzhou", // 48 Lanzhou
     "x125 x124 x109 x108"},
    {"add", // 49 guard of Hexi
     "x59.a x60.a x61.a x59 x60 x61 x75.hexi x76.hexi x77.a.hexi x77.hexi x78.hexi x94.hexi x95 x78.a.hexi "
     "x79",
     "x78.a>x78.a.hexi.add x78.06.a>x78.a.hexi.add"},
    {"zhidao", // 50 Qin straight road
     "4.a 5.03 5.n03 5 19 20 21 35 35.cang 36 37 53.linjin 53.04.linjin d45 d46 d65 d66 36.e07",
     "d45.01>d45.zhidao d46.01>d46.zhidao d65.01>d65.zhidao"},
};

/// The sky road ends at two tiles that look different before year 600.
static std::string earlySkyRoad(const std::string& after) {
    return after == "x167.zang" || after == "x168.zang" ? after + ".Ac600" : after;
}

void StoryInfo::setNewMapPath(int kind, bool done) {
    if (tMap.empty()) return;
    std::vector<std::pair<std::string, std::string>> names;
    if (kind >= 1 && kind <= int(std::size(changes))) {
        const TileChange& change = changes[kind - 1];
        std::istringstream tiles(change.tiles), others(change.others);
        for (std::string tile; tiles >> tile;) names.emplace_back(tile, tile + "." + change.ending);
        for (std::string pair; others >> pair;)
            names.emplace_back(pair.substr(0, pair.find('>')), pair.substr(pair.find('>') + 1));
        if (kind == 13 && nGameYear <= 600)
            for (auto& [before, after] : names) after = earlySkyRoad(after);
    }
    for (MapTileRow& row : tMap) {
        auto slash = row.MapPath.rfind('/');
        if (slash == std::string::npos) continue;
        const std::string folder = row.MapPath.substr(0, slash + 1), file = row.MapPath.substr(slash + 1);
        for (auto& [before, after] : names)
            if (file == (done ? before : after) + ".jpg")
                row.MapPath = folder + (done ? after : before) + ".jpg";
    }
    ++nMapChanges;
}
