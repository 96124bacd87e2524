#pragma once
#include "stage/Services.h"
#include <optional>
#include <string>
#include <vector>

/// The player's options, his account and what the service announced: one object for the whole run, kept in
/// the local store. Rules read an option as on when it is above 0.
class Member {
  public:
    Member(); ///< loads the store and becomes `GlobalConstant::myMember`
    struct Defaults {};
    explicit Member(Defaults); ///< every option as it is at first; the store stays as it is
    ~Member();

    // Options
    int MusicBackground = 1, MusicEffect = 1, FullView = 1, AutoEmploy = 1, AutoSave = 1, MakeThief = 1,
        AIEmploy = 1, AIMutiny = 1, AINewHero = 1, MakeChild = 1, GameSmooth = 1, StarEvent = 1,
        PeopleLimit = 0, NomadAttack = 1, JapanThief = 1, PermissionConfirm = 0;
    int DoRunning = 2; ///< a round is shown: 0 not, 1 slowly, 2 normally, 3 fast
    std::string TextFont;
    std::string nVersion = "1.0.0"; ///< of the program that ran last
    std::string nPackage;           ///< chosen portrait package
    int GameDescription = 0;        ///< 1 once the introduction has been read

    // Account
    std::string MemberID, MemberSn, EquipmentSn, MemberToken;
    double nTokenTimer = 0; ///< ms of real time when the token came
    bool isLogin = false;
    int isCheckID = 0, isAdult = 0, isBindWeChat = 0, nAdultOpen = 0;
    std::string MemberSecretCode, MemberInfoCode; ///< keys of game and rule databases; "" opens them plain

    // What the service announced
    std::string NoticeTime, ProductTime, NewNoticeTime, NewProductTime, NoticeContent;
    std::vector<std::string> NoticeDescription;
    std::optional<std::string> RegisterIDDescription; ///< how the real name is checked

    void load();            ///< reads the store again; what it lacks keeps its default
    bool saveShareObject(); ///< false when it isn't on the disk; it counts until the program ends
    void clearShareObject();
    void clearData();     ///< signs out, and every option returns to its default
    bool logoutAccount(); ///< likewise
    void clearGameDescription();
    bool checkNewNotice() const { return newer(NewNoticeTime, NoticeTime); }
    bool checkNewProduct() const { return newer(NewProductTime, ProductTime); }
    void saveNewNoticeTime();
    void saveNewProductTime();
    void refreshAccountState();

    stage::LocalStore store; ///< also holds the window mode and the versions of downloaded folders

  private:
    void resetOptions();
    static bool newer(const std::string& announced, const std::string& seen);
    std::string key(const std::string& text) const;
};

/// What the player reads when a choice of his counts, but couldn't be written.
inline constexpr const char* NOT_KEPT =
    "这个选择已经生效，但没能写进磁盘，下次启动时会恢复原样。请检查磁盘空间和写入权限。";

/// The options of the running program; defaults while there is no account object, as in a game without a
/// screen.
const Member& settings();
