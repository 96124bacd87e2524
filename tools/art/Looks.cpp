#include "Face.h"
#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

namespace art {

using Words = std::vector<std::string>;

static const std::map<std::string, Words> vocabulary = {
    {"office", {"emperor",    "king",    "warlord",      "general", "officer",   "minister",  "official",
                "strategist", "scholar", "hermit",       "taoist",  "monk",      "physician", "merchant",
                "commoner",   "bandit",  "turban-rebel", "eunuch",  "chieftain", "sailor",    "swordsman",
                "empress",    "consort", "lady",         "maid",    "heroine",   "dancer",    "nun"}},
    {"age", {"child", "young", "grown", "elder", "old"}},
    {"temper", {"calm", "stern", "fierce", "proud", "sly", "gentle", "merry", "sad", "weary", "bold"}},
    {"build", {"thin", "slim", "stout", "fat", "broad", "handsome"}},
    {"shape", {"long-face", "round-face", "square-face", "narrow-face"}},
    {"skin", {"pale", "tanned", "dark", "red-face"}},
    {"beard",
     {"no-beard", "moustache", "goatee", "three-beard", "full-beard", "long-beard", "flowing-beard",
      "tiger-beard", "curly-beard"}},
    {"hair", {"black-hair", "brown-hair", "red-hair", "yellow-hair", "grey-hair", "white-hair"}},
    {"brows", {"thin-brows", "thick-brows", "sword-brows", "silkworm-brows", "long-brows", "willow-brows"}},
    {"eyes", {"phoenix-eyes", "round-eyes", "narrow-eyes", "big-eyes", "sleepy-eyes"}},
    {"headgear",
     {"bead-crown",  "gold-crown",   "minister-cap",  "gauze-cap",     "soft-cap",        "kerchief",
      "scholar-cap", "taoist-crown", "helmet",        "plumed-helmet", "pheasant-plumes", "headband",
      "topknot",     "hair-crown",   "yellow-turban", "fur-hat",       "turban",          "straw-hat",
      "hood",        "felt-hat",     "feathers",      "bald",          "loose-hair",      "phoenix-crown",
      "high-bun",    "twin-buns",    "cloud-bun",     "flower-bun",    "long-hair"}},
    {"dress", {"robe", "round-collar", "armour", "fur-cloak", "cloak", "plain-dress", "bare-shoulder"}},
    {"color",
     {"red-robe", "crimson-robe", "green-robe", "jade-robe", "blue-robe", "night-robe", "purple-robe",
      "white-robe", "silver-robe", "black-robe", "brown-robe", "ochre-robe", "gold-robe", "pink-robe"}},
    {"marks", {"scar", "mole", "pocked", "paint", "wrinkles", "patch"}},
    {"hand", {"fan", "round-fan", "scroll", "sword", "spear", "bow", "cup", "flute", "staff", "tablet"}},
};

/// What each office wears: headgear, dress and colours to choose from.
struct Outfit {
    Words headgear, dress, color;
};
static const std::map<std::string, Outfit> outfits = {
    {"emperor", {{"bead-crown"}, {"robe"}, {"black-robe", "gold-robe"}}},
    {"king", {{"gold-crown"}, {"robe"}, {"crimson-robe", "purple-robe", "gold-robe"}}},
    {"warlord",
     {{"gold-crown", "plumed-helmet", "minister-cap"},
      {"armour", "cloak"},
      {"crimson-robe", "night-robe", "green-robe", "purple-robe", "brown-robe"}}},
    {"general",
     {{"plumed-helmet", "helmet", "hair-crown", "plumed-helmet", "headband"},
      {"armour", "armour", "cloak"},
      {"red-robe", "blue-robe", "green-robe", "night-robe", "brown-robe", "purple-robe", "jade-robe",
       "silver-robe"}}},
    {"officer",
     {{"helmet", "headband", "topknot", "hair-crown", "helmet", "gauze-cap"},
      {"armour"},
      {"brown-robe", "blue-robe", "green-robe", "red-robe", "ochre-robe", "night-robe", "jade-robe"}}},
    {"minister",
     {{"minister-cap", "gauze-cap"},
      {"robe"},
      {"crimson-robe", "night-robe", "purple-robe", "jade-robe", "black-robe", "brown-robe"}}},
    {"official",
     {{"minister-cap", "gauze-cap", "scholar-cap", "hair-crown", "kerchief", "minister-cap"},
      {"robe"},
      {"jade-robe", "blue-robe", "brown-robe", "green-robe", "ochre-robe", "night-robe", "crimson-robe",
       "silver-robe"}}},
    {"strategist",
     {{"kerchief", "scholar-cap"},
      {"robe"},
      {"white-robe", "silver-robe", "jade-robe", "blue-robe", "green-robe"}}},
    {"scholar",
     {{"scholar-cap", "kerchief", "hair-crown", "topknot"},
      {"robe"},
      {"white-robe", "blue-robe", "ochre-robe", "silver-robe", "green-robe", "brown-robe"}}},
    {"hermit",
     {{"straw-hat", "kerchief", "topknot"}, {"plain-dress"}, {"ochre-robe", "white-robe", "brown-robe"}}},
    {"taoist", {{"taoist-crown"}, {"robe"}, {"night-robe", "ochre-robe", "silver-robe", "jade-robe"}}},
    {"monk", {{"bald"}, {"bare-shoulder"}, {"ochre-robe", "brown-robe", "crimson-robe"}}},
    {"physician", {{"kerchief", "topknot"}, {"plain-dress"}, {"green-robe", "white-robe", "brown-robe"}}},
    {"merchant", {{"scholar-cap", "hood"}, {"robe"}, {"ochre-robe", "purple-robe", "green-robe"}}},
    {"commoner",
     {{"topknot", "headband", "hood"},
      {"plain-dress"},
      {"brown-robe", "ochre-robe", "blue-robe", "silver-robe"}}},
    {"bandit",
     {{"headband", "loose-hair", "topknot"},
      {"plain-dress", "armour"},
      {"brown-robe", "black-robe", "ochre-robe"}}},
    {"turban-rebel", {{"yellow-turban"}, {"plain-dress", "armour"}, {"ochre-robe", "brown-robe"}}},
    {"eunuch", {{"gauze-cap"}, {"robe"}, {"night-robe", "purple-robe", "green-robe"}}},
    {"chieftain", {{"feathers"}, {"fur-cloak"}, {"brown-robe", "ochre-robe", "crimson-robe"}}},
    {"sailor", {{"headband", "straw-hat"}, {"plain-dress"}, {"blue-robe", "night-robe", "ochre-robe"}}},
    {"swordsman",
     {{"topknot", "straw-hat", "headband"}, {"cloak"}, {"black-robe", "night-robe", "brown-robe"}}},
    {"empress", {{"phoenix-crown"}, {"robe"}, {"crimson-robe", "gold-robe"}}},
    {"consort",
     {{"cloud-bun", "phoenix-crown", "flower-bun"},
      {"robe"},
      {"pink-robe", "purple-robe", "jade-robe", "red-robe"}}},
    {"lady",
     {{"high-bun", "cloud-bun", "flower-bun", "long-hair"},
      {"robe"},
      {"pink-robe", "jade-robe", "blue-robe", "purple-robe", "green-robe", "ochre-robe", "white-robe",
       "crimson-robe"}}},
    {"maid", {{"twin-buns", "long-hair"}, {"plain-dress"}, {"green-robe", "pink-robe", "blue-robe"}}},
    {"heroine",
     {{"high-bun", "long-hair", "twin-buns", "headband"},
      {"armour", "cloak"},
      {"red-robe", "blue-robe", "jade-robe", "purple-robe", "silver-robe"}}},
    {"dancer", {{"cloud-bun", "flower-bun"}, {"robe"}, {"pink-robe", "red-robe", "purple-robe"}}},
    {"nun", {{"hood"}, {"plain-dress"}, {"silver-robe", "night-robe"}}},
};

/// How other peoples dress where the words don't say: men in arms, other men, women; and what hair they have.
struct Custom {
    Outfit soldier, man, woman;
    Words hair, skin;
};
static const Words allColors = {"red-robe",    "green-robe", "blue-robe",    "brown-robe", "ochre-robe",
                                "purple-robe", "jade-robe",  "crimson-robe", "night-robe"};
static const std::map<int, Custom> customs = {
    {2,
     {{{"fur-hat", "fur-hat", "helmet", "loose-hair"},
       {"fur-cloak"},
       {"brown-robe", "blue-robe", "red-robe", "ochre-robe"}},
      {{"fur-hat", "felt-hat"}, {"fur-cloak"}, {"ochre-robe", "green-robe", "brown-robe", "purple-robe"}},
      {{"fur-hat", "long-hair", "felt-hat"}, {"fur-cloak"}, {"red-robe", "blue-robe", "green-robe"}},
      {"black-hair", "black-hair", "brown-hair"},
      {"tanned", "tanned", ""}}},
    {3,
     {{{"plumed-helmet", "topknot", "headband"},
       {"armour"},
       {"red-robe", "night-robe", "black-robe", "jade-robe"}},
      {{"gauze-cap", "topknot"}, {"robe"}, {"white-robe", "purple-robe", "night-robe", "green-robe"}},
      {{"long-hair"}, {"robe"}, {"pink-robe", "white-robe", "red-robe", "purple-robe"}},
      {"black-hair"},
      {"", "pale"}}},
    {4,
     {{{"turban", "helmet"}, {"armour"}, {"white-robe", "ochre-robe", "red-robe"}},
      {{"turban"}, {"bare-shoulder", "robe"}, {"white-robe", "ochre-robe", "crimson-robe", "green-robe"}},
      {{"long-hair", "hood"}, {"bare-shoulder"}, {"red-robe", "purple-robe", "gold-robe"}},
      {"black-hair"},
      {"dark"}}},
    {5,
     {{{"turban", "helmet", "felt-hat"},
       {"armour", "cloak"},
       {"blue-robe", "green-robe", "ochre-robe", "purple-robe"}},
      {{"turban", "felt-hat"},
       {"robe"},
       {"white-robe", "green-robe", "ochre-robe", "blue-robe", "purple-robe"}},
      {{"hood", "long-hair", "felt-hat"}, {"robe"}, {"red-robe", "blue-robe", "purple-robe", "green-robe"}},
      {"brown-hair", "black-hair", "black-hair"},
      {"tanned", "", "tanned"}}},
    {6,
     {{{"fur-hat", "helmet", "fur-hat"}, {"fur-cloak", "armour"}, {"night-robe", "blue-robe", "brown-robe"}},
      {{"fur-hat"}, {"fur-cloak", "robe"}, {"blue-robe", "night-robe", "green-robe"}},
      {{"flower-bun", "fur-hat"}, {"fur-cloak"}, {"red-robe", "jade-robe", "blue-robe"}},
      {"black-hair"},
      {"", "tanned"}}},
    {7,
     {{{"helmet", "loose-hair", "plumed-helmet"},
       {"armour", "cloak"},
       {"red-robe", "blue-robe", "silver-robe", "black-robe"}},
      {{"loose-hair", "felt-hat", "hood"}, {"cloak", "plain-dress"}, allColors},
      {{"hood", "long-hair"}, {"robe"}, {"blue-robe", "red-robe", "green-robe"}},
      {"brown-hair", "yellow-hair", "red-hair", "black-hair"},
      {"pale"}}},
    {8,
     {{{"turban", "felt-hat", "fur-hat", "loose-hair"},
       {"fur-cloak", "armour"},
       {"crimson-robe", "brown-robe", "ochre-robe"}},
      {{"felt-hat", "turban"}, {"fur-cloak", "bare-shoulder"}, {"crimson-robe", "ochre-robe", "purple-robe"}},
      {{"long-hair", "fur-hat"}, {"fur-cloak"}, {"crimson-robe", "jade-robe", "blue-robe"}},
      {"black-hair"},
      {"tanned"}}},
    {9,
     {{{"feathers", "headband", "turban"},
       {"bare-shoulder", "armour"},
       {"red-robe", "green-robe", "ochre-robe"}},
      {{"turban", "headband", "gold-crown"},
       {"bare-shoulder"},
       {"gold-robe", "green-robe", "white-robe", "purple-robe"}},
      {{"flower-bun", "long-hair"}, {"bare-shoulder"}, {"green-robe", "red-robe", "gold-robe"}},
      {"black-hair"},
      {"dark", "tanned"}}},
    {10,
     {{{"helmet", "fur-hat", "loose-hair"}, {"fur-cloak", "armour"}, {"red-robe", "blue-robe", "brown-robe"}},
      {{"fur-hat", "loose-hair", "felt-hat"}, {"fur-cloak", "cloak"}, allColors},
      {{"hood", "long-hair"}, {"cloak"}, {"red-robe", "white-robe", "blue-robe"}},
      {"yellow-hair", "brown-hair", "red-hair"},
      {"pale"}}},
};

/// Children of the Han wear two tufts; elsewhere their hair hangs.
static std::string childsHair(const Looks& l) {
    return l.culture == 1 ? "twin-buns" : l.woman ? "long-hair" : "loose-hair";
}

Looks looksFrom(const std::string& words, bool woman, int culture, int age, bool soldier,
                const std::string& seed) {
    Looks l;
    l.woman = woman;
    l.culture = culture;
    l.seed = seed;
    std::map<std::string, std::string> said;
    std::istringstream in(words);
    for (std::string word; in >> word;) {
        bool known = false;
        for (const auto& [kind, list] : vocabulary)
            for (const std::string& entry : list)
                if (entry == word) {
                    known = true;
                    if (kind == "marks") l.marks.insert(word);
                    else said[kind] = word;
                }
        if (!known) throw std::runtime_error("face of " + seed + ": unknown word \"" + word + "\"");
    }
    static const std::map<std::string, int> ages = {
        {"child", 9}, {"young", 20}, {"grown", 36}, {"elder", 52}, {"old", 68}};
    l.age = said.contains("age") ? ages.at(said["age"]) : std::max(age, 4);

    Chance chance(seed + "/looks");
    auto choose = [&](const std::string& kind, const Words& otherwise) {
        const std::string& drawn =
            chance.of(otherwise); // always drawn, so that one word more changes nothing else
        return said.contains(kind) ? said[kind] : drawn;
    };
    const Custom* custom = customs.contains(culture) ? &customs.at(culture) : nullptr;
    l.office = choose("office", woman     ? (soldier ? Words{"heroine"} : Words{"lady"})
                                : soldier ? (l.age > 30 ? Words{"general", "officer"} : Words{"officer"})
                                          : Words{"official", "official", "scholar", "minister"});
    const Outfit& outfit = custom && !said.contains("office") ? (woman     ? custom->woman
                                                                 : soldier ? custom->soldier
                                                                           : custom->man)
                                                              : outfits.at(l.office);
    l.headgear = choose("headgear", outfit.headgear);
    l.dress = choose("dress", outfit.dress);
    l.color = choose("color", outfit.color);
    if (l.headgear == "headband" && woman && !said.contains("headgear")) l.headgear = "high-bun";
    if (l.age < 15 && !said.contains("headgear")) l.headgear = childsHair(l);

    l.temper = choose("temper",
                      woman     ? Words{"calm", "gentle", "merry", "proud", "sad", "gentle"}
                      : soldier ? Words{"stern", "fierce", "proud", "bold", "calm", "weary", "merry"}
                                : Words{"calm", "gentle", "sly", "stern", "proud", "merry", "weary", "sad"});
    l.build = choose("build", woman     ? Words{"slim", "slim", "handsome", "thin"}
                              : soldier ? Words{"broad", "stout", "slim", "broad", "handsome", "broad"}
                                        : Words{"slim", "thin", "stout", "handsome", "slim", "fat"});
    l.shape = choose("shape", woman ? Words{"narrow-face", "round-face", "long-face"}
                                    : Words{"long-face", "round-face", "square-face", "narrow-face"});
    l.skin = choose("skin", custom              ? custom->skin
                            : soldier && !woman ? Words{"", "tanned", "tanned", ""}
                                                : Words{"", "", "pale"});
    l.hair = choose("hair", l.age >= 66                      ? Words{"white-hair"}
                            : l.age >= 54                    ? Words{"grey-hair", "grey-hair", "white-hair"}
                            : l.age >= 46 && chance.one(0.4) ? Words{"grey-hair"}
                            : custom                         ? custom->hair
                                                             : Words{"black-hair"});
    l.beard = choose(
        "beard",
        woman || l.age < 20 || l.office == "eunuch" ? Words{"no-beard"}
        : l.age < 28                                ? Words{"no-beard", "no-beard", "moustache"}
        : l.age < 42 ? (soldier ? Words{"moustache", "goatee", "full-beard", "three-beard", "tiger-beard",
                                        "no-beard", "curly-beard"}
                                : Words{"moustache", "goatee", "three-beard", "goatee", "no-beard"})
                     : (soldier ? Words{"full-beard", "long-beard", "three-beard", "tiger-beard", "goatee",
                                        "curly-beard"}
                                : Words{"three-beard", "long-beard", "goatee", "full-beard", "three-beard"}));
    l.brows = choose("brows", woman        ? Words{"willow-brows", "thin-brows"}
                              : l.age > 62 ? Words{"long-brows", "thin-brows"}
                              : soldier ? Words{"thick-brows", "sword-brows", "silkworm-brows", "thick-brows"}
                                        : Words{"thin-brows", "sword-brows", "thick-brows", "willow-brows"});
    l.eyes = choose("eyes", woman     ? Words{"big-eyes", "phoenix-eyes", "big-eyes"}
                            : soldier ? Words{"round-eyes", "phoenix-eyes", "narrow-eyes", "big-eyes"}
                                      : Words{"narrow-eyes", "phoenix-eyes", "big-eyes", "sleepy-eyes"});
    // Some hold what they live by, so that even at small size no two officials are alike.
    static const Words armed = {"general",      "officer",   "warlord",  "bandit",
                                "turban-rebel", "swordsman", "chieftain"};
    Words tools = l.age < 18 || custom ? Words{""}
                  : woman              ? Words{"", "", "", "", "round-fan", "flute"}
                  : std::find(armed.begin(), armed.end(), l.office) != armed.end()
                      ? Words{"", "", "", "", "spear", "sword", "sword", "bow"}
                      : Words{"", "", "", "", "tablet", "tablet", "scroll", "tablet", "cup"};
    l.hand = choose("hand", tools);
    if (l.age >= 52) l.marks.insert("wrinkles");
    return l;
}

Looks atAge(Looks l, int age) {
    static const Words growth = {"no-beard", "moustache", "goatee", "three-beard", "long-beard"};
    auto decade = [](int years) {
        return years <= 20 ? 0 : years <= 40 ? 1 : years <= 50 ? 2 : years <= 60 ? 3 : 4;
    };
    int steps = decade(age) - decade(l.age);
    int longest = l.beard == "long-beard" || Chance(l.seed + "/old").one(0.5) ? 4 : 3;
    bool grey = l.hair == "grey-hair" || l.hair == "white-hair";
    if (decade(age) >= 3) l.hair = decade(age) == 3 && l.hair != "white-hair" ? "grey-hair" : "white-hair";
    else if (grey && (age <= 20 || l.age >= 46)) // who is white before his time stays so
        l.hair = l.culture == 7 || l.culture == 10 ? "brown-hair" : "black-hair";
    if (age <= 20) l.beard = "no-beard";
    else if (auto now = std::find(growth.begin(), growth.end(), l.beard);
             now != growth.end() && !l.woman && l.office != "eunuch" && l.office != "monk")
        l.beard = growth[size_t(std::clamp(int(now - growth.begin()) + steps, 0, longest))];
    if (age <= 10) {
        l.headgear = childsHair(l);
        l.dress = "plain-dress";
        l.hand.clear();
        l.brows = "thin-brows";
        l.build = l.build == "fat" || l.build == "stout" ? "stout" : "slim";
        if (l.temper == "fierce" || l.temper == "bold") l.temper = "merry";
        else if (l.temper == "weary") l.temper = "sad";
        else if (l.temper != "merry" && l.temper != "sad") l.temper = "calm";
    }
    for (const char* mark : {"wrinkles", "scar", "patch"})
        if (age <= 20) l.marks.erase(mark);
    if (age < 52) l.marks.erase("wrinkles");
    else l.marks.insert("wrinkles");
    l.age = age;
    return l;
}

} // namespace art
