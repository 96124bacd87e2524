#pragma once
#include <functional>
#include <string>
#include <vector>

/// Fetches content into the data folder. A file is the old one or the new one, whole; an archive writes only
/// below its folder, and nothing of it arrives unless all of it can.
struct DownloadEnds {
    std::function<void()> onOk = nullptr, onFail = nullptr; ///< exactly one of them follows
    bool isNeed = true;      ///< the player sees how far it is, and how it ended
    bool isLookedAt = false; ///< who asked looks at the file first, and says himself that all is well
    std::function<bool()> retry = nullptr;           ///< as that of a `NetRequest`
    std::function<void(int index)> onItem = nullptr; ///< of a list: this archive is unpacked
};
/// One file, kept in `folder` under `name`, or with `isEncode` an archive that is unpacked there.
void DownloadFile(const std::string& address, const std::string& folder, const std::string& name,
                  DownloadEnds ends = {}, bool isEncode = false);
/// Archives, one after the other, all into the same folder; the first that fails ends it.
void DownloadFile2(const std::vector<std::string>& addresses, const std::string& folder,
                   DownloadEnds ends = {});
