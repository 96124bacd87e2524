#include "Icons.h"
#include "Pictures.h"
#include <filesystem>
#include <memory>

namespace art {

void addIcons(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Icons.cpp"});
    auto icons = std::make_shared<Icons>(content + "/art");
    Table table(content + "/art/icons.tsv");
    auto plain = [&](const std::string& path, const std::string& icon) {
        jobs.picture(path, 128, 128, icons->source(icon),
                     [=](Canvas& c) { icons->draw(c, icon, 4, 4, 120); });
    };
    for (const Row& row : table.rows) {
        std::string set = row.get("set"), name = row.get("name"), icon = row.get("icon");
        if (set == "goods")
            jobs.picture(Story + "images/speciality/" + name + ".png", 230, 230, icons->source(icon),
                         [=](Canvas& c) {
                             card(c, 0, 0, 230, 230);
                             icons->draw(c, icon, 35, 35, 160);
                         });
        else if (set != "treasure") plain("asset/icons/" + name + ".png", icon);
    }

    // Treasures: what a table names, else the first sign of the name that says what the thing is, else its
    // kind.
    std::string treasures = content + "/people/treasures.tsv";
    if (!std::filesystem::exists(treasures)) return;
    for (Table items(treasures); const Row& item : items.rows) {
        std::string name = item.get("Name"), icon = item.get("Icon"), kind = item.get("StyleID");
        size_t last = 0;
        if (!icon.empty() && !icons->has(icon)) icon = icons->has("*" + icon) ? "*" + icon : "";
        if (icon.empty())
            for (const Row& row : table.rows) {
                if (row.get("set") != "treasure") continue;
                std::string sign = row.get("name");
                size_t at = name.rfind(sign);
                if (sign == kind && icon.empty()) icon = row.get("icon");
                else if (at != std::string::npos && at + 1 > last) last = at + 1, icon = row.get("icon");
            }
        if (icon.empty()) icon = "open-treasure-chest";
        jobs.picture(Story + "images/item/" + item.get("ID") + ".jpg", 336, 278, icons->source(icon) + name,
                     [=](Canvas& c) {
                         c.paper(Color(0xe4d7b8), std::uint64_t(name.size()));
                         c.soft({168, 139}, 190, 130, Color(0xf8eed6, 0.9));
                         c.soft({168, 214}, 92, 14, Color(0x2b2620, 0.35));
                         icons->draw(c, icon, 83, 44, 170, Color(0x3a2c22));
                         c.stroke(box(8, 8, 320, 262, 6), 2, Color(0xb8893a), 0);
                         c.seal(name.substr(0, 3), 300, 240, 34);
                     });
    }
}

} // namespace art
