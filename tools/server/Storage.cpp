#include "server/Accounts.h"
#include "core/Constants.h"
#include "stage/Files.h"
#include "stage/Services.h"

using namespace service;
namespace files = stage::files;

// What players upload. Each account has a folder, named by its serial, which the service made up itself.

namespace {

std::string fileOf(Service& service, const std::string& account, const std::string& name) {
    return service.file("accounts/" + account + "/" + name);
}

bool write(const std::string& path, const std::string& bytes) {
    return files::write(path, bytes.data(), bytes.size(), true);
}

/// Answers why not, or "": the whole file has arrived and lies on the disk.
std::string keep(const std::string& path, const std::string& bytes, const std::string& size) {
    if (std::to_string(bytes.size()) != size) return "文件没有传完，请重新上传。";
    return write(path, bytes) ? "" : "服务器的磁盘写不进去。";
}
Answer answerTo(const std::string& problem) {
    return problem.empty() ? Json{{"result", true}} : refuse(problem);
}

/// Whoever has no account may send one too.
Answer keepLog(Service& service, const Call& call) {
    const std::vector<std::string> values{"token", "account", "device"};
    if (call["account"].empty() ? !isSigned(service, call, SIGN_SEND_LOG, values)
                                : !signedBy(service, call, SIGN_SEND_LOG, values))
        return notSigned(service, call);
    return answerTo(keep(call["account"].empty() ? service.file("error.log")
                                                 : fileOf(service, call["account"], "error.log"),
                         call.body, call["size"]));
}

/// Those of another version of the program stay beside the new ones, and lie in their place until these have
/// come.
std::string keepOfficers(Service& service, const std::string& guid, const std::string& version,
                         const std::string& bytes, const std::string& size) {
    const std::string here = fileOf(service, guid, "hero.sqlite"),
                      coming = fileOf(service, guid, "hero-coming.sqlite");
    if (std::string problem = keep(coming, bytes, size); !problem.empty()) return problem;
    Json& account = service.book["accounts"][guid];
    if (account.value("officers", version) != version)
        files::move(here, fileOf(service, guid, "hero-origin.sqlite"));
    account["officers"] = version;
    return files::move(coming, here) ? "" : "服务器的磁盘写不进去。";
}

Answer takeOfficers(Service& service, const Call& call) {
    if (!signedBy(service, call, SIGN_UPLOAD_NEWHERO, {"token", "account", "version"}))
        return notSigned(service, call);
    return answerTo(keepOfficers(service, call["account"], call["version"], call.body, call["size"]));
}

Answer giveOfficers(Service& service, const Call& call) {
    if (!signedBy(service, call, SIGN_DOWNLOAD_NEWHERO, {"token", "account", "version"}))
        return {403, "application/json", notSigned(service, call).dump()};
    return sendFile(
        fileOf(service, call["account"], call["origin"] == "1" ? "hero-origin.sqlite" : "hero.sqlite"));
}

/// A place that takes or gives one file, for whoever knows its name.
std::string openPlace(Service& service, const Json& content) {
    const std::string name = service::random();
    service.session["places"][name] = content;
    service.session["places"][name]["until"] = now() + 600;
    return service.address() + "storage/" + name;
}
Json* placeOf(Service& service, const Call& call, const char* kind) {
    Json& all = service.session["places"];
    const std::string name = call.path.substr(call.path.rfind('/') + 1);
    const bool good = all.contains(name) && all[name]["kind"] == kind && all[name]["until"] > now();
    return good ? &all[name] : nullptr;
}

/// Answers a place for the upload, and the mark that must stand in its headers. `content` says what comes.
Json placeForUpload(Service& service, Json content, const Call& call) {
    const std::string mark = service::random(4);
    content.update({{"kind", "in"}, {"size", call["size"]}, {"md5", call["md5"]}, {"mark", mark}});
    const std::string place = openPlace(service, content);
    return {{"result", true},
            {"full_url", place},
            {"http_headers", Json::array({{{"name", "X-Storage-Mark"}, {"value", mark}}})}};
}

Answer takeFile(Service& service, const Call& call) {
    const Json* place = placeOf(service, call, "in");
    auto mark = call.headers.find("x-storage-mark");
    if (!place || mark == call.headers.end() || mark->second != (*place)["mark"])
        return refuse("上传的地址已经过期，请重新上传。");
    const std::string digest = (*place)["md5"], size = (*place)["size"];
    if (!digest.empty() && digest != stage::md5(call.body)) return refuse("文件没有传完，请重新上传。");
    const std::string problem =
        place->contains("officers")
            ? keepOfficers(service, (*place)["account"], (*place)["officers"], call.body, size)
            : keep((*place)["file"], call.body, size);
    if (!problem.empty()) return refuse(problem);
    return {200, "text/plain", ""}; // a storage has no more to say
}

Answer giveFile(Service& service, const Call& call) {
    const Json* place = placeOf(service, call, "out");
    return sendFile(place ? (*place)["file"].get<std::string>() : "");
}

Answer prepareOfficers(Service& service, const Call& call) {
    if (!signedBy(service, call, SIGN_NEWHERO_OSS_UPLOAD, {"token", "account", "version", "size", "md5"}))
        return notSigned(service, call);
    return placeForUpload(service, {{"account", call["account"]}, {"officers", call["version"]}}, call);
}

// Saves: a slot changes only when the whole file has come, and only from what the player saw in it.

bool isSlot(const std::string& slot) { return slot.size() == 1 && slot[0] >= '1' && slot[0] <= '6'; }

/// `replaces` is the time of the save that the player knows there, "" for none. Another may have come from
/// elsewhere since. A program that doesn't send it has its way.
bool isAsExpected(const Json& account, const std::string& slot, const Json& upload) {
    if (!upload.contains("replaces")) return true;
    const Json saves = account.value("saves", Json::object());
    return upload["replaces"] == (saves.contains(slot) ? saves[slot].value("time", "") : "");
}
const Json other = {{"result", true}, {"other", true}};

std::string comingSave(Service& service, const std::string& account, const std::string& upload) {
    return fileOf(service, account, "coming-" + upload);
}

/// Uploads that nobody has finished.
void forgetComing(Service& service, const std::string& account) {
    Json& coming = service.session["coming"];
    for (auto& file : files::list(fileOf(service, account, "")))
        if (file.starts_with("coming-")) {
            const std::string upload = file.substr(7);
            if (coming.contains(upload) && coming[upload]["until"] > now()) continue;
            coming.erase(upload);
            files::remove(comingSave(service, account, upload));
        }
}

Answer prepareSave(Service& service, const Call& call) {
    Json* account = signedBy(service, call, SIGN_OSS_SAVE, {"token", "account", "device", "slot"});
    if (!account) return notSigned(service, call);
    if (!isSlot(call["slot"])) return refuse("没有这个存档位。");
    const long long size = std::atoll(call["size"].c_str());
    if (size > LARGEST_FILE)
        return refuse("这个存档超过" + std::to_string(LARGEST_FILE >> 20) + " MB，服务器收不下。");
    Json upload = {{"account", call["account"]},
                   {"slot", call["slot"]},
                   {"until", now() + 3600},
                   {"save", {{"version", call["version"]}, {"extra", call["extra"]}, {"size", size}}}};
    if (call.fields.contains("replaces")) upload["replaces"] = call["replaces"];
    if (!isAsExpected(*account, call["slot"], upload)) return other;
    forgetComing(service, call["account"]);
    const std::string name = service::random();
    service.session["coming"][name] = upload;
    Json reply = placeForUpload(service, {{"file", comingSave(service, call["account"], name)}}, call);
    reply["upload"] = name;
    return reply;
}

Answer finishSave(Service& service, const Call& call) {
    Json& coming = service.session["coming"];
    const std::string name = call["upload"];
    const Json upload = coming.contains(name) ? coming[name] : Json::object();
    Json& accounts = service.book["accounts"];
    const std::string guid = call["account"], slot = call["slot"];
    if (upload.value("account", "") != guid || upload.value("slot", "") != slot || !accounts.contains(guid))
        return refuse("存档没有传完，请重新上传。");
    Json& account = accounts[guid];
    const std::string file = comingSave(service, guid, name);
    coming.erase(name);
    if (!isAsExpected(account, slot, upload)) {
        files::remove(file);
        return other;
    }
    if (!files::move(file, fileOf(service, guid, "save-" + slot)))
        return refuse("存档没有传完，请重新上传。");
    Json save = upload["save"];
    char time[32];
    const std::time_t moment = std::time(nullptr);
    std::tm local{};
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", localtime_r(&moment, &local));
    save["time"] = time;
    account["saves"][slot] = save;
    return Json{{"result", true}};
}

Answer listSaves(Service& service, const Call& call) {
    const Json* account = signedBy(service, call, SIGN_GET_SAVE, {"token", "account"});
    if (!account) return notSigned(service, call);
    Json saves = Json::array();
    if (call["origin"] != "1" && account->contains("saves"))
        for (auto& [slot, save] : (*account)["saves"].items()) {
            Json one = save;
            one["slot"] = std::stoi(slot);
            one["url"] = openPlace(
                service, {{"kind", "out"}, {"file", fileOf(service, call["account"], "save-" + slot)}});
            saves.push_back(one);
        }
    return Json{{"result", true}, {"saves", saves}};
}

/// The format hasn't changed since the first version, so that the mark is all that there is to renew.
Answer upgradeSave(Service& service, const Call& call) {
    Json* account = signedBy(service, call, SIGN_UPDATE_SAVE, {"token", "account", "slot"});
    if (!account) return notSigned(service, call);
    if (!account->contains("saves") || !(*account)["saves"].contains(call["slot"]))
        return refuse("这个存档位是空的。");
    (*account)["saves"][call["slot"]]["version"] = call["version"];
    return Json{{"result", true}};
}

const bool storageEntered = service::enter({{"PUT", inApi(api::LOG), keepLog},
                                            {"PUT", inApi(api::HERO_UPLOAD), takeOfficers},
                                            {"GET", inApi(api::HERO_DOWNLOAD), giveOfficers},
                                            {"POST", inApi(api::HERO_PRESAVE), prepareOfficers},
                                            {"PUT", "storage/", takeFile},
                                            {"GET", "storage/", giveFile},
                                            {"POST", inApi(api::SAVE_PRESAVE), prepareSave},
                                            {"POST", inApi(api::SAVE_POSTSAVE), finishSave},
                                            {"POST", inApi(api::SAVE_LIST), listSaves},
                                            {"POST", inApi(api::SAVE_UPGRADE), upgradeSave}});

} // namespace
