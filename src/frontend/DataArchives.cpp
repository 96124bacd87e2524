#include "frontend/DataArchives.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Member.h"
#include "data/StoryCatalogue.h"
#include "online/DownloadFile.h"
#include "stage/Files.h"
#include <nlohmann/json.hpp>

using namespace stage;

std::string copyEditFiles(bool newStories) {
    for (const char* name : {datafolder::STORY_LIST, datafolder::HERO_LIST, datafolder::PACKAGE_LIST,
                             datafolder::HERO_ICON_LIST}) {
        std::string source = files::programFile(name), target = datafolder::path(name);
        bool there = files::exists(target), newer = newStories && name == std::string(datafolder::STORY_LIST);
        if (!files::exists(source) || (there && !newer) ||
            (there ? StoryCatalogue(target).renew(source) : files::copy(source, target)))
            continue;
        Log("Could not write " + target);
        if (!there) return target;
    }
    return "";
}

static Json unpackedVersions() {
    const Member& member = settings();
    Json versions = decodeJSON(member.store.get("files").value_or(""));
    return versions.is_object() ? versions : Json::object();
}

std::vector<DataArchive> listedArchives() {
    std::vector<DataArchive> all;
    Json list = decodeJSON(files::readText(files::programFile("asset/version_files.txt")).value_or(""));
    if (!list.is_object() || !list.contains("zip") || !list["zip"].is_object()) return all;
    for (auto& [folder, entry] : list["zip"].items())
        all.push_back({jsonText(entry, "url"), folder, jsonText(entry, "ver")});
    return all;
}

std::vector<DataArchive> dueArchives() {
    std::vector<DataArchive> due = listedArchives();
    Json versions = unpackedVersions();
    std::erase_if(due, [&](const DataArchive& archive) {
        return files::exists(files::contentFile(archive.name)) &&
               jsonText(versions, archive.name.c_str()) == archive.ver;
    });
    return due;
}

void downloadArchives(const std::vector<DataArchive>& archives, std::function<void()> done,
                      std::function<void()> failed) {
    std::vector<std::string> addresses;
    for (auto& archive : archives) addresses.push_back(archive.url);
    DownloadFile2(addresses, datafolder::path(),
                  {.onOk = std::move(done), .onFail = std::move(failed), .onItem = [archives](int i) {
                       Json versions = unpackedVersions();
                       versions[archives[std::size_t(i)].name] = archives[std::size_t(i)].ver;
                       if (Member* member = GlobalConstant::myMember)
                           member->store.set("files", encodeJSON(versions));
                   }});
}
