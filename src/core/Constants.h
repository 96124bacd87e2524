#pragma once
#include "core/Id.h"
#include <string>

/// Fixed for a run of the program.
inline constexpr const char* VERSION = "1.2.3";
inline constexpr const char* APPNAME = "OrvanePK";
inline constexpr const char* APP_ID = "com.varlow.morvast1s";
inline constexpr const char* APPCODE = "K73581";

inline constexpr const char* OS_IOS = "IOS";
inline constexpr const char* OS_ANDROID = "Android";
inline constexpr const char* OS_WINDOWS = "Windows";
inline constexpr const char* OS_MAC = "MacOS";

inline constexpr int FRAMES_OPERATION = 24, FRAMES_ROUND = 64; ///< a second; the latter while a round runs

inline constexpr int MAIN_WIDTH = 2048, MAIN_HEIGHT = 1536; ///< screens are drawn on this canvas

/// What tells a tap from a drag and from a long press.
inline constexpr int CLICK_TIME = 400, CLICK_TIME_LONG = 500, CLICK_MOVE_POSITION = 20;
inline constexpr int ATTACK_STANDARD_RANGE =
    10000;                               ///< how far an army looks for an enemy or a place to fall back to
inline constexpr int DAY_DISTANCE = 500; ///< map pixels that make one day's travel

inline const InfluenceId GOD_MODE{"GOD"}; ///< the player only watches

inline constexpr const char* DEFAULT_MANAGER_NAME = "事务官";
inline constexpr const char* DEFAULT_MANAGER_ICON =
    R"({"thumb":[{"type":0,"path":"asset/images/waiter.jpg"}]})";
inline constexpr const char* DEFAULT_SHIGUAN_ICON =
    R"({"thumb":[{"type":0,"path":"asset/images/shiguan.jpg"}]})";
inline constexpr const char* DEFAULT_WENGUAN_ICON =
    R"({"thumb":[{"type":0,"path":"asset/images/wenguan.jpg"}]})";
inline constexpr const char* DEFAULT_TEXT_FILTER = "感谢国家感谢党";

inline constexpr const char* ARR_MONTH[12] = {"一月", "二月", "三月", "四月", "五月",   "六月",
                                              "七月", "八月", "九月", "十月", "十一月", "十二月"};
inline constexpr const char* ARR_MONTH_PART[3] = {"上旬", "中旬", "下旬"};

inline constexpr const char* LIBIAN_SIMPLIFIED = "方正隶变_GBK";
inline constexpr const char* LIBIAN_TRADITIONAL = "方正隶变繁体";
inline constexpr const char* HEI_SIMPLIFIED = "方正正中黑简体";

/// Stories that some rules ask for by their code.
inline constexpr const char* PACKAGECODE_20 = "E00016";
