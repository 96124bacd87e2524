/*
 * Queues the portraits: persons, speakers, and the layers of portraits made in play. Each table
 * row but those of the plain grounds is first turned into Looks, and the drawing lambda keeps its
 * own copy, so it does not lean on the loop that made it. Pictures at other ages start from the
 * same Looks and pass them through atAge. An age that a speaker or hero row lacks is drawn from
 * Chance seeded with the path, not with the row's place in the table.
 */
#include "Face.h"
#include "Pictures.h"
#include <algorithm>
#include <filesystem>
#include <map>

namespace art {

// std::stoi throws on text without a leading number and on numbers too large for int; both end in
// the fallback. Trailing text is ignored, so "12a" gives 12.
static int number(const std::string& text, int otherwise) {
    try {
        return text.empty() ? otherwise : std::stoi(text);
    } catch (const std::exception&) {
        return otherwise;
    }
}

static void portrait(Jobs& jobs, const std::string& path, const Looks& looks, const std::string& words) {
    jobs.picture(path, 500, 500, words, [looks](Canvas& c) { drawPortrait(c, looks); });
}

void addPortraits(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Face.cpp", "Hair.cpp", "Headgear.cpp", "Dress.cpp", "Looks.cpp"});
    std::vector<std::filesystem::path>
        ages; // a file for each, named after the year in which its people look as drawn
    for (auto& file : std::filesystem::directory_iterator(content + "/people/persons"))
        ages.push_back(file.path());
    std::sort(ages.begin(), ages.end());
    for (auto& people : ages) {
        // No fallback here: a file whose name does not begin with a number throws and ends the run
        // of addPortraits.
        const int FirstYear = std::stoi(people.stem().string());
        for (Table table(people.string()); const Row& row : table.rows) {
            std::string id = row.get("ID"), culture = row.get("CultureID");
            bool woman = row.get("Sex") == "女",
                 soldier = number(row.get("Control"), 0) > 70 || number(row.get("Power"), 0) > 70;
            int born = number(row.get("Born"), 160), died = number(row.get("Died"), 999);
            // Age in the first year, or at death if that came earlier. Born 170 with a first year
            // of 184 gives age 14, and grown becomes 30.
            int age = std::min(FirstYear, died) - born, grown = age > 20 ? age : 30;
            std::string words = row.get("face"), picture = Story + "images/role/" + id;
            std::string key = words + "|" + culture + std::to_string(grown) + (woman ? "w" : "m") +
                              (soldier ? "s" : "") + id;
            // The first character is cut off before the number is read. substr(1) throws on an
            // empty string, hence the test.
            Looks looks = looksFrom(words, woman, culture.empty() ? 1 : number(culture.substr(1), 1), grown,
                                    soldier, id);
            if (age <= 20) looks = atAge(looks, grown); // his own picture is that of the man he becomes
            portrait(jobs, picture + ".jpg", looks, key);
            // Who lives through the story is drawn again for each age he can reach, numbered as the steps of
            // a life.
            int until = std::min(number(row.get("Until"), died), born + 90);
            for (auto [step, years] : {std::pair{1, 9}, {2, 17}, {4, 34}, {5, 46}, {6, 56}, {7, 68}}) {
                // The steps cover ages 0-10, 11-20, 21-40, 41-50, 51-60 and 61-200; there is no
                // step 3.
                int from = step == 4 ? 21 : step == 1 ? 0 : step * 10 - 9, to = step == 7 ? 200 : step * 10;
                // Left out are steps that are over before the first year, begin after his last, or
                // are covered by the main picture. Born 150, first year 184, until 215: steps 1
                // and 2 are past, 4 holds his age of 34, and 5, 6 and 7 are drawn.
                if (born + to < FirstYear || born + from > until || (grown >= from && grown <= to)) continue;
                jobs.picture(picture + "-" + std::to_string(step) + ".jpg", 400, 400, key,
                             [looks, years = years](Canvas& c) {
                                 c.at(0, 0, 0.8, [&] { drawPortrait(c, atAge(looks, years)); });
                             });
            }
        }
    }
    for (Table table(content + "/faces/speakers.tsv"); const Row& row : table.rows)
        for (std::string path : numbered(row.get("path"))) {
            if (!path.ends_with(".jpg")) path += ".jpg";
            std::string culture = row.get("culture"), words = row.get("face"), sex = row.get("sex"),
                        age = row.get("age");
            int years = number(age, 22 + Chance(path).below(30));
            portrait(jobs, path,
                     looksFrom(words, sex == "女", number(culture.substr(1), 1), years, false, path),
                     words + "|" + culture + age + sex + path);
        }
    // The parts of portraits made in play: the ground, then the dress, then the head.
    for (Table table(content + "/faces/hero_icon.tsv"); const Row& row : table.rows)
        for (const std::string& path : numbered(row.get("ThumbPath"))) {
            std::string layer = row.get("PhotoPath");
            if (layer == "L1") {
                // atoi stops at the dot, so "a-12.jpg" gives 12. The variable hides the function
                // number() inside this block.
                int number = std::atoi(path.substr(path.rfind('-') + 1).c_str());
                jobs.picture(path, 500, 500, path, [number](Canvas& c) { drawGround(c, number); });
                continue;
            }
            bool soldier = row.get("Type") == "T1";
            int age = soldier ? 20 + Chance(path).below(26) : 20 + Chance(path).below(22);
            Looks looks = looksFrom("", row.get("Sex") == "女", number(row.get("CultureID").substr(1), 1),
                                    age, soldier, path);
            static const std::map<int, std::string> skins = {{2, "tanned"}, {4, "dark"},   {5, "tanned"},
                                                             {7, "pale"},   {8, "tanned"}, {9, "tanned"},
                                                             {10, "pale"}};
            auto skin = skins.find(looks.culture); // one for a people, so that any head fits any neck
            looks.skin = skin == skins.end() ? "" : skin->second;
            // Takes the Looks as an argument so that the grown and the aged pictures share it. Any
            // layer that is neither L1 nor L3 becomes a dress.
            auto draw = [head = layer == "L3"](Canvas& c, const Looks& l) {
                head ? drawHead(c, l) : drawDress(c, l);
            };
            jobs.picture(path, 500, 500, path, [=](Canvas& c) { draw(c, looks); });
            // Also as a child, grey, and as a youth if the man has a beard. One dress serves from youth on.
            for (auto [step, years] : {std::pair{1, 9}, {2, 17}, {6, 60}}) {
                // A dress gets step 1 alone; a head gets steps 1 and 6, and step 2 only with a
                // beard.
                if (layer == "L2" ? step > 1 : step == 2 && looks.beard == "no-beard") continue;
                std::string aged = path;
                aged.insert(path.rfind('.'), "-" + std::to_string(step));
                jobs.picture(aged, 400, 400, path + std::to_string(years), [=, years = years](Canvas& c) {
                    c.at(0, 0, 0.8, [&] { draw(c, atAge(looks, years)); });
                });
            }
        }
}

} // namespace art
