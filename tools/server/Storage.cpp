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

/// The whole file has arrived and lies on the disk.
Answer keep(const std::string& path, const Call& call) {
    if (std::to_string(call.body.size()) != call["size"]) return refuse("文件没有传完，请重新上传。");
    return write(path, call.body) ? Json{{"result", true}} : refuse("服务器的磁盘写不进去。");
}

/// Whoever has no account may send one too.
Answer keepLog(Service& service, const Call& call) {
    const std::vector<std::string> values{"token", "account", "device"};
    if (call["account"].empty() ? !isSigned(service, call, SIGN_SEND_LOG, values)
                                : !signedBy(service, call, SIGN_SEND_LOG, values))
        return notSigned(service, call);
    return keep(call["account"].empty() ? service.file("error.log")
                                        : fileOf(service, call["account"], "error.log"),
                call);
}

/// Those of another version of the program stay beside the new ones.
void makeRoomForOfficers(Service& service, Json& account, const std::string& guid,
                         const std::string& version) {
    if (account.value("officers", version) != version)
        files::move(fileOf(service, guid, "hero.sqlite"), fileOf(service, guid, "hero-origin.sqlite"));
    account["officers"] = version;
}

Answer keepOfficers(Service& service, const Call& call) {
    Json* account = signedBy(service, call, SIGN_UPLOAD_NEWHERO, {"token", "account", "version"});
    if (!account) return notSigned(service, call);
    makeRoomForOfficers(service, *account, call["account"], call["version"]);
    return keep(fileOf(service, call["account"], "hero.sqlite"), call);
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

/// Answers a place for the upload, and the mark that must stand in its headers.
Json placeForUpload(Service& service, const std::string& file, const Call& call) {
    const std::string mark = service::random(4);
    const std::string place = openPlace(
        service,
        {{"kind", "in"}, {"file", file}, {"size", call["size"]}, {"md5", call["md5"]}, {"mark", mark}});
    return {{"result", true},
            {"full_url", place},
            {"http_headers", Json::array({{{"name", "X-Storage-Mark"}, {"value", mark}}})}};
}

Answer takeFile(Service& service, const Call& call) {
    const Json* place = placeOf(service, call, "in");
    auto mark = call.headers.find("x-storage-mark");
    if (!place || mark == call.headers.end() || mark->second != (*place)["mark"])
        return refuse("上传的地址已经过期，请重新上传。");
    const std::string digest = (*place)["md5"];
    if (std::to_string(call.body.size()) != (*place)["size"] ||
        (!digest.empty() && digest != stage::md5(call.body)))
        return refuse("文件没有传完，请重新上传。");
    if (!write((*place)["file"], call.body)) return refuse("服务器的磁盘写不进去。");
    return {200, "text/plain", ""}; // a storage has no more to say
}

Answer giveFile(Service& service, const Call& call) {
    const Json* place = placeOf(service, call, "out");
    return sendFile(place ? (*place)["file"].get<std::string>() : "");
}

Answer prepareOfficers(Service& service, const Call& call) {
    Json* account =
        signedBy(service, call, SIGN_NEWHERO_OSS_UPLOAD, {"token", "account", "version", "size", "md5"});
    if (!account) return notSigned(service, call);
    makeRoomForOfficers(service, *account, call["account"], call["version"]);
    return placeForUpload(service, fileOf(service, call["account"], "hero.sqlite"), call);
}

// Saves: a slot changes only when the whole file has come.

bool isSlot(const std::string& slot) { return slot.size() == 1 && slot[0] >= '1' && slot[0] <= '6'; }

Answer prepareSave(Service& service, const Call& call) {
    Json* account = signedBy(service, call, SIGN_OSS_SAVE, {"token", "account", "device", "slot"});
    if (!account) return notSigned(service, call);
    if (!isSlot(call["slot"])) return refuse("没有这个存档位。");
    const std::string file = fileOf(service, call["account"], "coming-" + call["slot"]);
    files::remove(file);
    service.session["coming"][call["account"] + call["slot"]] = {
        {"version", call["version"]}, {"extra", call["extra"]}, {"size", std::stoll("0" + call["size"])}};
    return placeForUpload(service, file, call);
}

Answer finishSave(Service& service, const Call& call) {
    Json& coming = service.session["coming"];
    const std::string key = call["account"] + call["slot"];
    if (!isSlot(call["slot"]) || !coming.contains(key) ||
        !files::move(fileOf(service, call["account"], "coming-" + call["slot"]),
                     fileOf(service, call["account"], "save-" + call["slot"])))
        return refuse("存档没有传完，请重新上传。");
    Json save = coming[key];
    char time[32];
    const std::time_t moment = std::time(nullptr);
    std::tm local{};
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", localtime_r(&moment, &local));
    save["time"] = time;
    service.book["accounts"][call["account"]]["saves"][call["slot"]] = save;
    coming.erase(key);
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

const bool entered = service::enter({{"PUT", inApi(api::LOG), keepLog},
                                     {"PUT", inApi(api::HERO_UPLOAD), keepOfficers},
                                     {"GET", inApi(api::HERO_DOWNLOAD), giveOfficers},
                                     {"POST", inApi(api::HERO_PRESAVE), prepareOfficers},
                                     {"PUT", "storage/", takeFile},
                                     {"GET", "storage/", giveFile},
                                     {"POST", inApi(api::SAVE_PRESAVE), prepareSave},
                                     {"POST", inApi(api::SAVE_POSTSAVE), finishSave},
                                     {"POST", inApi(api::SAVE_LIST), listSaves},
                                     {"POST", inApi(api::SAVE_UPGRADE), upgradeSave}});

} // namespace
