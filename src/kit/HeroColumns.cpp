#include "kit/HeroColumns.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Portrait.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Theme.h"
#include <set>
#include <unordered_map>

using namespace stage;

static int grade(int sum) { return sum <= 30 ? 0 : std::min((sum - 1) / 30, 6); }

static std::function<Cell(const Hero&)> valueOf(const std::string& caption) {
    static const std::unordered_map<std::string, int Hero::*> figures = {
        {"学识", &Hero::Knowledge}, {"智谋", &Hero::Intelligence}, {"统帅", &Hero::Control},
        {"武艺", &Hero::Power},     {"带兵", &Hero::ArmyCount},    {"忠诚", &Hero::Honor},
        {"功勋", &Hero::Credit},    {"神农", &Hero::ShenNong},     {"神工", &Hero::ShenGong},
        {"探索", &Hero::TanSuo},    {"毁墙", &Hero::HuiQiang},     {"突击", &Hero::TuJi},
        {"攻心", &Hero::GongXin},   {"激励", &Hero::JiLi},         {"医术", &Hero::YiShu},
        {"仁德", &Hero::RenDe},     {"商才", &Hero::ShangCai},     {"说客", &Hero::ShuiKe},
        {"神速", &Hero::ShenSu},    {"天机", &Hero::TianJi},       {"军心", &Hero::JunXin},
        {"扰乱", &Hero::RaoLuan},   {"伏兵", &Hero::FuBing}};
    static const std::unordered_map<std::string, Cell (*)(const Hero&)> words = {
        {"能力", [](const Hero& h) -> Cell { return h.getHeroTotal(); }},
        {"运力", [](const Hero& h) -> Cell { return h.getHero2ArmyWeight(); }},
        {"年龄", [](const Hero& h) -> Cell { return h.getHeroAge(); }},
        {"孩子", [](const Hero& h) -> Cell { return int(h.getHeroChildren_Mother().size()); }},
        {"性别", [](const Hero& h) -> Cell { return h.Sex; }},
        {"身份", [](const Hero& h) { return Cell(h.getIdentity()).sortedBy(h.IdentityID.text()); }},
        {"官职", [](const Hero& h) { return Cell(h.getOffical()).sortedBy(h.OfficalID.text()); }},
        {"职务或官爵", [](const Hero& h) -> Cell { return h.getMeetingOfficalName(); }},
        {"所在",
         [](const Hero& h) {
             const City* place = h.getPosition();
             return Cell(place ? place->Name : "在途").sortedBy(h.Position.text());
         }},
        {"性格", [](const Hero& h) { return Cell(h.getPersonality()).sortedBy(h.PersonalityID.text()); }},
        {"志向", [](const Hero& h) { return Cell(h.getAmbition()).sortedBy(h.AmbitionID.text()); }},
        {"理义", [](const Hero& h) { return Cell(h.getQuality()).sortedBy(h.QualityID.text()); }},
        {"文韬",
         [](const Hero& h) { return Cell(h.getChildIntelligence(), grade(h.Intelligence + h.Knowledge)); }},
        {"武略", [](const Hero& h) { return Cell(h.getChildPower(), grade(h.Control + h.Power)); }},
        {"政权", [](const Hero& h) {
             const Influence* power = getInfluence(h.InfluenceID);
             return Cell(power ? power->InfluenceName : "在野").sortedBy(h.InfluenceID.text());
         }}};
    // Who is good at something is seen at a glance: abilities from 80 on, and every skill that he has.
    static const std::set<std::string> abilities = {"学识", "智谋", "统帅", "武艺"},
                                       others = {"带兵", "忠诚", "功勋"};
    if (auto found = figures.find(caption); found != figures.end())
        return [field = found->second, good = abilities.contains(caption) ? 80
                                              : others.contains(caption)  ? 0
                                                                          : 1](const Hero& hero) {
            Cell cell(hero.*field);
            if (good) cell.color = hero.*field >= good ? "jade" : good == 1 ? "faint" : "";
            return cell;
        };
    if (auto found = words.find(caption); found != words.end()) return found->second;
    stopProgram("lists of officers know no column " + caption);
}

Column<Hero> heroColumn(const std::string& caption, double width) {
    static const std::set<std::string> words = {"性别", "身份", "官职", "职务或官爵", "所在", "性格",
                                                "志向", "理义", "文韬", "武略",       "政权"};
    return {caption, width, valueOf(caption), nullptr, !words.contains(caption)};
}

Column<Hero> heroNameColumn(std::function<void(Hero&)> open) {
    auto cell = [linked = bool(open)](const Hero& hero) {
        // The face comes with the name; sorting goes by the given name.
        return Cell([id = hero.HeroID, name = hero.getFullName(), linked](Box& place) {
                   place.gap = Theme::current().size("gap");
                   auto& face = place.add<Portrait>();
                   face.fixedWidth = face.fixedHeight = 68;
                   face.close = true;
                   face.show(getHero(id));
                   place.add<Placed<TextField>>(name, Theme::current().text(linked ? "link" : "text"))
                       .multiline = false;
               })
            .sortedBy(hero.Name);
    };
    return {"姓名", 0, cell, std::move(open)};
}

std::vector<Column<Hero>> heroColumns(const std::string& figures, std::function<void(Hero&)> openProfile) {
    std::vector<Column<Hero>> all{heroNameColumn(std::move(openProfile))};
    for (const std::string& caption : split(figures.empty() ? "学识 神农 神工" : figures, ' '))
        all.push_back(heroColumn(caption, caption == "官职"   ? 240 // "典农中郎将"
                                          : caption == "所在" ? 180 // "浚遒粘土矿"
                                                              : 150));
    return all;
}
