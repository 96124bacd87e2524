#include "data/SaveHeader.h"
#include "core/Constants.h"
#include "core/Member.h"
#include "data/GameFile.h"

SaveHeader SaveHeader::read(const std::string& path) {
    SaveHeader header;
    auto file = Database::open(path, settings().MemberSecretCode, header.unreadable);
    if (!file) return header;
    bool found = false;
    bool whole = gamefile::load<ConfigRow>(*file, [&](ConfigRow& row) {
        if (!found) header.config = row;
        found = true;
    });
    if (!whole || !found) {
        header.unreadable = file->lastError.empty() ? "没有存档信息。" : file->lastError;
        return header;
    }
    if (header.unreadable = saveformat::refusal(header.config); !header.unreadable.empty()) return header;
    if (header.config.Version.empty()) header.config.Version = VERSION;
    header.nGameRounds = header.config.GameRound;
    header.setGameTime();
    for (const char* table : {"influence", "map"}) // a view of that name might never end
        if (!file->hasTable(table)) {
            header.unreadable = "文件已损坏。";
            return header;
        }
    auto power = file->query("select InfluenceName from influence where ID = @ID",
                             {{"@ID", header.config.InfluenceID}});
    if (!power.empty()) header.InfluenceName = power[0]["InfluenceName"].text();
    header.tiles = file->getRecordNum("map", "*");
    return header;
}
