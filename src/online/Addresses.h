#pragma once

/// Every path that the game asks for, below the one server address; `serverPage` joins them.

// Lists and texts, as JSON.
inline constexpr const char* URL_VERSION = "home/game/K73546.version.php";
inline constexpr const char* URL_NEWEST_STORY = "home/game/story.json";
inline constexpr const char* URL_STORY_PACKAGE = "home/game/get.story.package.php";
inline constexpr const char* URL_DOWNLOADPACKAGE = "home/game/QMV1s/avatar.packs/avatar.packs.json";
inline constexpr const char* URL_IOS_REGISTER_DESCRIPTION = "home/game/ios.register.description.php";
inline constexpr const char* URL_CHECK_ONLINE = "test.json";

// Pages for the browser.
inline constexpr const char* URL_IOS_USER_ACCEPTION = "home/content.php?id=77";
inline constexpr const char* URL_IOS_PRIVACY_STATEMENT = "home/content.php?id=78";
inline constexpr const char* URL_FANSFORUM = "home/k73546.society.php";
inline constexpr const char* URL_INTERGRAL = "home/k73546.integral.php"; ///< with the passcode
inline constexpr const char* URL_EDITMODE = "home/k73546.game.mod.php";  ///< with `gamecode` and the passcode
inline constexpr const char* URL_EDITSTORY = "home/MorvastGame/custom.scene.new.php"; ///< likewise
inline constexpr const char* URL_REAL_NAME = "home/i.reg.realName.php";               ///< with the passcode

/// The account's requests: each name stands below one of the two folders.
namespace api {
inline constexpr const char* ACCOUNT = "Morvast.Game.Vizuzezi/api/";
inline constexpr const char* DEVICE_REGISTER = "device.register.php";
inline constexpr const char* LOGIN = "login.php";
inline constexpr const char* LOGIN_BY_PHONE = "login.by.profile.php";
inline constexpr const char* VALID_CODE = "phone.validate.send.php";
inline constexpr const char* REGISTER = "register.php";
inline constexpr const char* TOKEN = "token.get.php";
inline constexpr const char* STATUS = "account.status.php";
inline constexpr const char* PASSCODE = "account.passcode.get.php";
inline constexpr const char* ABANDON = "account.abandon.php";
inline constexpr const char* LOG = "log.save.php";
inline constexpr const char* HERO_UPLOAD = "custom.hero.upload.php";
inline constexpr const char* HERO_PRESAVE = "custom.hero.upload.oss.php";
inline constexpr const char* HERO_DOWNLOAD = "custom.hero.download.php";
inline constexpr const char* SAVE_LIST = "progress.list.php";
inline constexpr const char* SAVE_PRESAVE = "progress.oss.presave.php";
inline constexpr const char* SAVE_POSTSAVE = "progress.oss.postsave.php";
inline constexpr const char* SAVE_UPGRADE = "progress.upgrade.php";
inline constexpr const char* NEW_GAME = "new.game.log.php";

inline constexpr const char* PLATFORM = "GamePlatform/api/";
inline constexpr const char* JUVENILES = "juveniles.playable.json";
} // namespace api

/// Ends the text of a signed request, so that the signature of one kind never passes for another. They are
/// marks, no secrets. A value of the same name in the local store replaces one.
struct SignMark {
    const char *name, *value;
};
inline constexpr SignMark SIGN_ACCOUNT_ABANDON{"SIGN_ACCOUNT_ABANDON", "abandon"};
inline constexpr SignMark SIGN_ACCOUNT_PASSCODE{"SIGN_ACCOUNT_PASSCODE", "passcode"};
inline constexpr SignMark SIGN_ACCOUNT_STATUS{"SIGN_ACCOUNT_STATUS", "standing"};
inline constexpr SignMark SIGN_SEND_LOG{"SIGN_SEND_LOG", "logfile"};
inline constexpr SignMark SIGN_UPLOAD_NEWHERO{"SIGN_UPLOAD_NEWHERO", "officers"};
inline constexpr SignMark SIGN_NEWHERO_OSS_UPLOAD{"SIGN_NEWHERO_OSS_UPLOAD", "herostore"};
inline constexpr SignMark SIGN_DOWNLOAD_NEWHERO{"SIGN_DOWNLOAD_NEWHERO", "herofile"};
inline constexpr SignMark SIGN_OSS_SAVE{"SIGN_OSS_SAVE", "savestore"};
inline constexpr SignMark SIGN_GET_SAVE{"SIGN_GET_SAVE", "getsave"};
inline constexpr SignMark SIGN_UPDATE_SAVE{"SIGN_UPDATE_SAVE", "newsave"};
