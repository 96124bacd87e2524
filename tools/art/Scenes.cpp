#include "Icons.h"
#include "Pictures.h"
#include "Scene.h"
#include <algorithm>
#include <memory>
#include <sstream>
#include <stdexcept>

// Notices and event pages, put together from the words of content/art/scenes.tsv.
namespace art {

namespace {

bool isPerson(const std::string& kind) {
    static const std::set<std::string> people = {
        "ruler",    "emperor",   "minister",  "official", "general",   "soldier", "scholar",
        "peasant",  "woman",     "bride",     "queen",    "nomad",     "envoy",   "monk",
        "merchant", "prisoner",  "child",     "bandit",   "elder",     "priest",  "foreigner",
        "sailor",   "sick",      "physician", "eunuch",   "craftsman", "drummer", "mourner",
        "worker",   "carpenter", "porter",    "archer",   "spy"};
    return people.contains(kind);
}

std::vector<Thing> read(const std::string& text) {
    static const std::map<std::string, Pose> poses = {
        {"bow", Pose::Bow}, {"kneel", Pose::Kneel}, {"raise", Pose::Raise}, {"point", Pose::Point}};
    std::vector<Thing> things;
    std::istringstream in(text);
    for (std::string word; in >> word;) {
        Thing t{word, "", 480, PageFoot, 1, false, Pose::Stand};
        if (word.ends_with("<")) {
            t.left = true;
            t.kind.pop_back();
        }
        if (size_t at = t.kind.find('@'); at != std::string::npos) {
            std::sscanf(t.kind.c_str() + at, "@%lf,%lf,%lf", &t.x, &t.y, &t.size);
            t.kind.resize(at);
        }
        if (size_t colon = t.kind.find(':'); colon != std::string::npos) {
            t.sign = t.kind.substr(colon + 1);
            t.kind.resize(colon);
        }
        if (auto pose = poses.find(t.sign); pose != poses.end()) t.pose = pose->second;
        things.push_back(t);
    }
    return things;
}

void page(Canvas& c, const std::string& ground, const std::string& things, const std::string& title,
          const Icons& icons) {
    std::istringstream in(ground);
    std::set<std::string> words;
    bool drawn = false, indoors = false;
    for (std::string word; in >> word;) {
        indoors |= word == "study" || word == "hall" || word == "court" || word == "map-room";
        auto found = grounds().find(word);
        if (found != grounds().end()) {
            found->second(c);
            drawn = true;
        } else words.insert(word);
    }
    if (!drawn) throw std::runtime_error("no ground in \"" + ground + "\"");
    hour(c, words, indoors);
    for (const Thing& t : read(things)) {
        if (isPerson(t.kind)) {
            actor(c, t.x, t.y, 2.15 * t.size, t.kind, t.pose, t.left);
        } else if (auto painter = art::things().find(t.kind); painter != art::things().end()) {
            if (t.kind != "sun" && t.kind != "star" && t.kind != "arrow" && t.kind != "edict" &&
                t.kind != "curtain" && t.kind != "mist" && t.kind != "locusts")
                c.soft({t.x, t.y}, 110 * std::min(t.size, 1.3), 13, Color(0x2b2620, 0.28));
            c.at(t.x, t.y, t.size, [&] { painter->second(c, t); });
        } else { // an icon, held up in a light of its own
            double size = 130 * t.size;
            c.soft({t.x, t.y - (t.y == PageFoot ? size * 0.5 : 0)}, size, size, Color(0xf6ecd0, 0.9));
            icons.draw(c, icons.has(t.kind) ? t.kind : "*" + t.kind, t.x - size / 2,
                       t.y - (t.y == PageFoot ? size : size / 2), size);
        }
    }
    weather(c, words);
    // the edge runs out into the paper
    for (int i = 0; i < 12; ++i) {
        Line frame = box(i * 1.5, i * 1.5, PageWide - i * 3, PageHigh - i * 3, 3);
        c.stroke(joined(frame, {frame.front()}), 2, Color(0xefe6d0, 0.85 - i * 0.07), 0);
    }
    c.seal(title.substr(0, title.size() >= 12 ? 12 : 6), 908, 488, 62);
}

} // namespace

void addScenes(Jobs& jobs, const std::string& content) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Grounds.cpp", "Things.cpp", "Scenes.cpp"});
    auto icons = std::make_shared<Icons>(content + "/art");
    for (Table table(content + "/art/scenes.tsv"); const Row& row : table.rows) {
        std::string name = row.get("name"), title = row.get("title"), ground = row.get("ground"),
                    things = row.get("things");
        bool notice = std::isdigit(name[0]) || name.starts_with("Ex");
        jobs.picture((notice ? "asset/notices/" : Story + "images/events/") + name + ".jpg", 960, 540,
                     title + ground + things, [=](Canvas& c) { page(c, ground, things, title, *icons); });
    }
}

} // namespace art