#include "Icons.h"
#include "Pictures.h"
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
        else plain("asset/icons/" + name + ".png", icon);
    }
}

} // namespace art
