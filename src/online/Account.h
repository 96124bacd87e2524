#pragma once
#include "core/Json.h"
#include "online/Addresses.h"
#include <functional>
#include <string>
#include <vector>

/// The player's account on the server: its requests, one at a time. A new one takes the place of the one
/// under way, and nothing follows on that any more; downloads run beside it. Whoever needs a signature gets a
/// token first by itself. What went wrong stands on the screen before `onFail` is called, but for requests
/// that are marked silent.
namespace account {

struct Ends {
    std::function<void(const Json& reply)> onOk = nullptr;
    std::function<void()> onFail = nullptr;
};

/// Who the player is.
void getEquipmentSn(Ends ends); ///< makes this device known
void getMemberLogin(const std::string& account, const std::string& password, Ends ends);
void getMemberLogin2Phone(const std::string& phone, const std::string& code, Ends ends);
void getMemberValidCode2Login(const std::string& phone, Ends ends); ///< a code by SMS
void getMemberValidCode2Register(const std::string& phone, Ends ends);
void getMemberRegister(const std::string& email, const std::string& password, const std::string& phone,
                       const std::string& code, Ends ends);
void getToken(Ends ends);                ///< silent; one younger than eight minutes serves again
void getAccountStatus(Ends ends);        ///< may ask for the real name
void checkAccount(Ends ends);            ///< silent: does the server still know the account?
void getAccountPasscode(Ends ends);      ///< the reply's `passcode` opens the account's pages
void getMemberAccountAbandon(Ends ends); ///< the account ceases to be
void checkNetNormal(Ends ends);          ///< silent: does the server answer at all?

/// What he sends and fetches. `path` names a file; one that isn't there is told, and nothing follows.
void sendLog(Ends ends);
void uploadNewHeroData(const std::string& path, Ends ends);
void sendNewHeroRecord(const std::string& path, Ends ends); ///< to a storage that the service names
void downloadNewHeroData(const std::string& folder, const std::string& name, bool asOrigin, Ends ends);
/// `replaces` is the `time` of the save that the player has seen in the slot, "" for none. When another lies
/// there the reply says `other`, and nothing has changed.
void sendGameSave(int slot, const std::string& replaces, const std::string& path, const std::string& extra,
                  const std::string& version, Ends ends);
void getGameSaveList(bool asOrigin, Ends ends); ///< the reply's `saves`
void updateGameSave(int slot, Ends ends);       ///< to this version of the program
void downloadGameSave(const std::string& url, const std::string& folder, const std::string& name, Ends ends);

/// What the service wants to know.
void sendNewGameLog(const std::string& storyName, const std::string& powerName); ///< silent
void getJuvenilesPlayable(Ends ends); ///< silent; the reply's `is_playable`

} // namespace account
