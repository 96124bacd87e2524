#include "online/DownloadFile.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "online/NetData.h"
#include "stage/Services.h"
#include <memory>

using namespace stage;

static http::Request wishFor(const std::string& address, const std::string& file, const std::string& before,
                             bool show) {
    http::Request wish;
    wish.address = address;
    wish.headers = {{"User-Agent", std::string(APP_ID) + " " + VERSION}};
    if (std::string server = serverAddress(); !server.empty()) wish.headers.push_back({"Referer", server});
    wish.toFile = file;
    wish.maxBytes = zip::Limits().bytes;
    wish.patience = netPatience.transfer;
    if (show)
        wish.progress = [before](std::uint64_t got, std::uint64_t all) {
            Waiting::say(before + std::to_string(all ? got * 100 / all : 0) + "%");
        };
    return wish;
}

/// The address isn't logged: it can hold what signs the player in.
static bool hasArrived(const http::Reply& reply) {
    if (!reply.ok()) Log("A download failed: " + reply.error);
    return reply.ok();
}

static void sayProgress(std::size_t unpacked, std::size_t all) {
    Waiting::say(!all        ? "正在构建文件集合..."
                 : !unpacked ? "正在准备保存文件..."
                             : "保存中，已完成" + std::to_string(unpacked * 100 / all) + "%");
}

/// An empty or half-written archive is a failed download; so is one with something that only the player
/// writes.
static void unpack(const std::string& archive, const std::string& folder, bool show,
                   std::function<void(bool good)> then) {
    auto end = [=](const std::string& error) {
        if (!error.empty()) Log("An archive can't be unpacked: " + error);
        files::remove(archive);
        then(error.empty());
    };
    if (files::size(archive) == 0) return end("it is empty");
    zip::unpackLater(archive, folder, end, {.closed = datafolder::ownOfPlayer()},
                     show ? sayProgress : nullptr);
}

/// For an archive on its way; each has its own, as several may be.
static std::string temporary() {
    static int count = 0;
    return datafolder::path("download-" + std::to_string(++count) + ".zip");
}

void DownloadFile(const std::string& address, const std::string& folder, const std::string& name,
                  DownloadEnds ends, bool isEncode) {
    if (address.empty()) return;
    std::string target = isEncode ? temporary() : files::safeBelow(folder, name).value_or("");
    auto end = [ends, isEncode](bool good, bool isMissing = false) {
        if (ends.isNeed) {
            Waiting::end();
            if (!good || !ends.isLookedAt)
                showAlert(isMissing  ? "没有下载：服务器上没有这个文件。"
                          : !good    ? "下载失败！"
                          : isEncode ? "下载并解压成功！"
                                     : "下载成功！");
        }
        if (auto& then = good ? ends.onOk : ends.onFail) then();
    };
    if (target.empty()) return end(false);
    if (ends.isNeed) Waiting::say("数据加载中");
    http::send(wishFor(address, target, "下载中...已完成", ends.isNeed), [=](http::Reply reply) {
        const bool arrived = hasArrived(reply);
        if (reply.status == 403 && ends.retry) {
            if (ends.isNeed) Waiting::end();
            if (ends.retry()) return;
        }
        if (!arrived || !isEncode) return end(arrived, reply.status == 404);
        if (ends.isNeed) Waiting::say("下载完成，等候解压...");
        unpack(target, folder, ends.isNeed, end);
    });
}

namespace {

struct List {
    std::vector<std::string> addresses;
    std::string folder;
    DownloadEnds ends;
};

void end(const List& list, bool good) {
    Waiting::end();
    auto& then = good ? list.ends.onOk : list.ends.onFail;
    if (list.ends.isNeed) showAlert(good ? "处理完成！" : "初始化失败！", then);
    else if (then) then();
}

void fetch(std::shared_ptr<const List> list, std::size_t i) {
    if (i == list->addresses.size()) return end(*list, true);
    std::string archive = temporary();
    std::string place = std::to_string(i + 1) + "/" + std::to_string(list->addresses.size());
    auto wish = wishFor(list->addresses[i], archive, "下载中..." + place + "，已完成", true);
    http::send(std::move(wish), [=](http::Reply reply) {
        if (!hasArrived(reply)) return end(*list, false);
        Waiting::say("下载完成，等候解压...");
        unpack(archive, list->folder, true, [=](bool good) {
            if (!good) return end(*list, false);
            if (list->ends.onItem) list->ends.onItem(int(i));
            fetch(list, i + 1);
        });
    });
}

} // namespace

void DownloadFile2(const std::vector<std::string>& addresses, const std::string& folder, DownloadEnds ends) {
    if (!addresses.empty()) fetch(std::make_shared<List>(List{addresses, folder, std::move(ends)}), 0);
}
