/*
 * Lets the player fill in one officer and writes him to the officer file. The constructor binds
 * each group of controls once: the binders hang handlers on them and add closures to `shows` that
 * write the present value of `officer` into them. A handler changes `officer` and then calls
 * refresh(), which runs those closures, so what is on the screen follows `officer`. Saving passes
 * through checkCondition(), then the portrait, then OfficerFile, and the form closes only when all
 * three succeed.
 */
#include "editor/NewHeroInfoWin.h"
#include "core/DataFolder.h"
#include "core/Random.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "editor/NewHeroIconStyleWin.h"
#include "editor/GetHeroSoloWin.h"
#include "editor/OfficerFile.h"
#include "editor/OfficerRules.h"
#include "editor/OfficerSteppers.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/Entry.h"
#include "kit/Portrait.h"
#include "model/hero/SpecialSkills.h"
#include "stage/Files.h"
#include "stage/Picture.h"
#include <algorithm>

using namespace stage;

template <> const bool entered<NewHeroInfoWin> = enterWindow<NewHeroInfoWin>();

// The alert in bindPerson() has the 15 written out in its text, and the 990 there goes with
// `mostFriendly`; a change here has to reach both.
static constexpr int youngest = 15, oldest = 99, mostFriendly = 999, mostAbility = 120;

/// A kind of talent: between which sums the four abilities lie, and which share of what is left each takes in
/// turn. Knowledge has the rest.
struct Talent {
    const char* name;
    int from, to;
    double control, power, intelligence;
};
// The position of a row counts: the first is type 1 and the button "mType1". A row put in between
// renumbers those behind it.
static constexpr Talent talents[] = {
    {"将军型", 280, 310, 0.3, 0.4, 0.5},   {"武将型", 270, 300, 0.25, 0.45, 0.5},
    {"军师型", 220, 250, 0.1, 0.1, 0.5},   {"治国型", 220, 250, 0.1, 0.1, 0.45},
    {"工匠型", 210, 240, 0.1, 0.1, 0.45},  {"丞相型", 270, 310, 0.28, 0.1, 0.5},
    {"文官型", 180, 250, 0.15, 0.2, 0.4},  {"武官型", 220, 260, 0.3, 0.45, 0.3},
    {"庸才型", 120, 200, 0.25, 0.33, 0.33}};

// The four abilities add up to the sum drawn first, because each share is cut from what is left
// and Knowledge takes the remainder. With the first row and randomReal() at 0.5 the sum is 280 +
// 15 = 295; Control is 88.5 + 4.5 = 93, Power int(80.8 + 4.5) = 85 of the remaining 202,
// Intelligence 63 of 117, and Knowledge 54.
static void drawAbilities(HeroFields& hero, const Talent& talent) {
    int left = talent.from + int(randomReal() * (talent.to - talent.from));
    auto take = [&left](double share) {
        const int part = int(left * share + randomReal() * 9);
        left -= part;
        return part;
    };
    hero.Control = take(talent.control);
    hero.Power = take(talent.power);
    hero.Intelligence = take(talent.intelligence);
    hero.Knowledge = left;
}

// Puts -1 or an empty text where checkCondition() looks for something not chosen yet, so that a
// default of Hero can't pass for the player's choice.
Hero NewHeroInfoWin::newOfficer() {
    Hero officer;
    officer.BirthRound = officer.Friendly = -1;
    officer.Sex.clear(), officer.CultureID.clear();
    return officer;
}

NewHeroInfoWin::NewHeroInfoWin() : NewHeroInfoWin(newOfficer()) {}

NewHeroInfoWin::NewHeroInfoWin(const Hero& known, std::function<void()> saved)
    : Window("NewHeroInfoWin"), rules(officerRules()), officer(known), saved(std::move(saved)) {
    // The closures made here keep references to fields of `officer` and to the controls, so
    // `officer` may be changed in place but must live as long as they do.
    bindNames(), bindPerson(), bindAbilities(), bindTraits(), bindSkills();
    // Lots are drawn only for somebody with neither id nor personality. An officer from the file
    // has an id, and a copy brings his personality along, so both keep their abilities and `type`
    // stays 0.
    if (!officer.PersonalityID && !officer.HeroID) getHeroPersonality(), setHeroType(1);
    onClick("mSelectIcon", [this] {
        openWindow<NewHeroIconStyleWin>(officer.Sex, officer.CultureID,
                                        whileOpen([this](const PortraitChoice& face) { setHeroIcon(face); }));
    });
    onClick("mLeave", [this] { back(); });
    onClick("mConfirm", [this] { saveNewHero(); });
}

// Only leaving asks this. saveNewHero() calls close() directly and so passes the question by.
void NewHeroInfoWin::back() {
    showConfirm("此操作将撤销所有改动，是否继续？", whileOpen([this] { close(); }));
}

void NewHeroInfoWin::refresh() {
    // The closures come first, then the parts that depend on several fields at once: the portrait,
    // the player's own picture and the advice, which names the first thing checkCondition()
    // misses.
    for (auto& show : shows) show();
    showOfficer(part<Portrait>("mIcon"), officer);
    part<Picture>("mPicture").setImage(picture);
    const std::string missing = checkCondition();
    setText("txtAdvice", missing.empty() ? "可以保存了。新的征途开始时，此人会以在野之身登场。" : missing);
}

// What the boxes show and what a tap on them does

void NewHeroInfoWin::typed(const char* box, const char* title, std::string HeroFields::*text) {
    auto& shown = part<Stepper>(box);
    // The closures copy the pointers `box` and `title`, not their texts, so callers must pass
    // literals or something else that lasts as long as the window.
    shown.choose = [=, this] {
        askText({.title = title, .text = officer.*text, .most = 5},
                whileOpen([=, this](const std::string& entered) { officer.*text = entered, refresh(); }));
    };
    shows.push_back([=, this, &shown] { shown.set(officer.*text); });
}

// `rows` is held by reference in both closures. The tables belong to `rules`, which the window
// keeps for this reason too; a temporary vector would be gone by the first tap.
template <class Row, class Id>
void NewHeroInfoWin::listed(const char* box, const char* title, const std::vector<Row>& rows,
                            std::string Row::*name, Id HeroFields::*chosen) {
    auto& shown = part<Stepper>(box);
    shown.choose = [=, this, &rows] {
        std::vector<Option> options;
        for (const Row& row : rows) options.emplace_back(row.*name);
        chooseOne(title, options, -1, whileOpen([=, this, &rows](int choice) {
                      // The options were added in the order of the rows, so the choice is also the
                      // index of the row. A negative one means that nothing was taken, and the old
                      // id stays.
                      if (choice >= 0) officer.*chosen = rows[std::size_t(choice)].ID, refresh();
                  }));
    };
    shows.push_back([=, this, &shown, &rows] {
        auto row = std::ranges::find(rows, officer.*chosen, &Row::ID);
        // An id that the table doesn't hold, such as one not chosen yet, shows as an empty box.
        shown.set(row == rows.end() ? "" : (*row).*name);
    });
}

void NewHeroInfoWin::bindNames() {
    typed("mFamilyName", "请输入姓氏", &Hero::FamilyName);
    typed("mFirstName", "请输入名字", &Hero::Name);
    typed("mName2", "请输入字号", &Hero::Name2);
    typed("mName3", "请输入称号", &Hero::Name3);
    onClick("random_lastname", [this] {
        const std::string& sex = officer.Sex;
        // Fills `Name`, not `FamilyName`, whatever the button is called. The family name goes
        // along into this draw but not into the one below, which replaces the result.
        officer.Name = rules->getHeroLastName_Random(sex, officer.CultureID, officer.FamilyName);
        // Of the southern seas and the Slavs few names are known: theirs would soon repeat.
        const bool few = officer.CultureID == "C9" || officer.CultureID == "C10";
        if (few || officer.Name.empty()) officer.Name = rules->getHeroLastName_Random(sex, culture::Han);
        refresh();
    });
    onClick("random_name2", [this] { // others have none
        officer.Name2 = officer.CultureID == culture::Han ? rules->getHeroName2_Random(culture::Han) : "";
        refresh();
    });
    onClick("mIntroduction", [this] {
        askText({.title = "请输入人物简介", .text = officer.Introduction, .lines = true},
                whileOpen([this](const std::string& text) { officer.Introduction = text, refresh(); }));
    });
    shows.push_back([this] { setText("txtIntroduction", officer.Introduction); });
}

void NewHeroInfoWin::bindPerson() {
    auto& age = part<Stepper>("mAge");
    // In this form `BirthRound` holds an age in years; showOfficer() turns it into a round for the
    // portrait.
    int& years = officer.BirthRound;
    age.step = [this, &years](int by) {
        // With no age chosen, a step in either direction begins at 15. From then on it stays
        // within 15 and 99.
        years = years < youngest ? youngest : std::clamp(years + by, youngest, oldest);
        refresh();
    };
    age.choose = [this, &years] {
        // The entry is allowed to begin at 0, and what is too low is raised afterwards: 12 becomes
        // 15, and the alert tells why the box shows another number than the one typed.
        askNumber({0, oldest, years < youngest ? 0 : years}, whileOpen([this, &years](int number) {
                      years = std::max(number, youngest);
                      refresh();
                      if (number < youngest) showAlert("年龄不能低于15岁。");
                  }));
    };
    shows.push_back([&age, &years] { age.set(years < youngest ? "" : std::to_string(years)); });

    auto changed = [this] { refresh(); };
    shows.push_back(bindSex(part<Stepper>("mSex"), officer.Sex, changed));
    shows.push_back(bindCulture(part<Stepper>("mCulture"), rules, officer.CultureID, changed));

    auto& friendly = part<Stepper>("mFriendly");
    int& affinity = officer.Friendly;
    friendly.step = [this, &affinity](int by) {
        // The first step turns -1 into 0, which is a valid choice; checkCondition() objects to
        // negative values only.
        affinity = affinity < 0 ? 0 : std::clamp(affinity + 10 * by, 0, mostFriendly);
        // Keeps steps on the tens: with `by` at 1, 990 becomes 1000, is cut to 999 and put back to
        // 990. The number 999 can still be typed in.
        if (by > 0 && affinity == mostFriendly) affinity = 990;
        refresh();
    };
    friendly.choose = [this, &affinity] {
        askNumber({0, mostFriendly, affinity},
                  whileOpen([this, &affinity](int number) { affinity = number, refresh(); }));
    };
    shows.push_back([&friendly, &affinity] { friendly.set(affinity < 0 ? "" : std::to_string(affinity)); });
}

void NewHeroInfoWin::bindAbilities() {
    auto& types = part<Box>("mTypes");
    for (int i = 1; i <= int(std::size(talents)); ++i) {
        Button& button = types.add<Button>(talents[i - 1].name, "mark");
        button.name = "mType" + std::to_string(i);
        // setHeroType() doesn't refresh by itself, so that the constructor can use it too.
        button.onClick([this, i] { setHeroType(i), refresh(); });
        // The mark tells which type was drawn last. It stays when single abilities are changed by
        // hand afterwards.
        shows.push_back([this, i, &button] { button.setChosen(type == i); });
    }
    const char* boxes[] = {"mControl", "mPower", "mIntelligence", "mKnowledge"};
    for (std::size_t i = 0; i < std::size(boxes); ++i) {
        auto& shown = part<Stepper>(boxes[i]);
        int& ability = officer.*abilities[i];
        shown.choose = [this, &ability] {
            askNumber({1, mostAbility, ability},
                      whileOpen([this, &ability](int number) { ability = number, refresh(); }));
        };
        shows.push_back([&shown, &ability] { shown.set(std::to_string(ability)); });
    }
    shows.push_back([this] { setText("mTotal", std::to_string(officer.getHeroTotal())); });
    onClick("mFull", [this] {
        for (auto ability : abilities) officer.*ability = mostAbility;
        // Raises a missing skill to 1 and leaves a higher level as it is.
        for (auto skill : specialSkills) officer.*skill = std::max(officer.*skill, 1);
        refresh();
    });
}

// `chosen` must be from 1 to the number of talents, as it picks the row `chosen` - 1. All special
// skills are wiped with the old abilities.
void NewHeroInfoWin::setHeroType(int chosen) {
    type = chosen;
    for (auto skill : specialSkills) officer.*skill = 0;
    drawAbilities(officer, talents[type - 1]);
}

void NewHeroInfoWin::bindTraits() {
    const Rules& all = rules->rules();
    listed("mPersonality", "选择性格", all.tHeroPersonality, &HeroPersonalityRow::Personality,
           &Hero::PersonalityID);
    listed("mAmbition", "选择志向", all.tHeroAmbition, &HeroAmbitionRow::Ambition, &Hero::AmbitionID);
    listed("mGift", "选择天赋", all.tHeroGift, &HeroGiftRow::Gift, &Hero::GiftID);
    listed("mQuality", "选择理义", all.tHeroQuality, &HeroQualityRow::Quality, &Hero::QualityID);
    onClick("mRefresh", [this] { getHeroPersonality(), refresh(); });

    auto name = [this] {
        // A figure that the rules don't know gives an empty name; the box is then blank and a tap
        // on it opens nothing.
        auto* figure = rules->getHeroSolo(officer.SoloID);
        return figure ? figure->Name : "";
    };
    auto& solo = part<Stepper>("mSolo");
    solo.choose = [this, name] {
        if (officer.SoloID && !name().empty()) openWindow<GetHeroSoloDetailsWin>(officer.SoloID);
    };
    shows.push_back([name, &solo] { solo.set(name()); });
    onClick("mGetSolo", [this] {
        openWindow<GetHeroSoloWin>(whileOpen([this](SoloId figure) { officer.SoloID = figure, refresh(); }));
    });
}

// Draws the four traits independently of each other and leaves abilities and skills alone. The
// caller refreshes.
void NewHeroInfoWin::getHeroPersonality() {
    officer.PersonalityID = rules->getHeroPersonality_Random();
    officer.AmbitionID = rules->getHeroAmbition_Random();
    officer.GiftID = rules->getHeroGift_Random();
    officer.QualityID = rules->getHeroQuality_Random();
}

void NewHeroInfoWin::bindSkills() {
#define COLUMN(skill) #skill,
    // The field names are turned into texts, which serve to look up each skill and to name its
    // button. Column i has to be the same skill as `specialSkills[i]`, or a button would switch
    // another one.
    static constexpr const char* columns[] = {SPECIAL_SKILLS(COLUMN)};
#undef COLUMN
    for (std::size_t i = 0; i < std::size(columns); ++i) {
        auto* skill = rules->getHeroSkill(columns[i]);
        Button& button = part<Box>("mSkills").add<Button>(skill ? skill->Skill : columns[i], "mark");
        button.name = std::string("m") + columns[i];
        int& level = officer.*specialSkills[i];
        // Any level above 0 counts as set, so a tap on level 3 gives 0 and the next one 1, not 3.
        button.onClick([this, &level] { level = level > 0 ? 0 : 1, refresh(); });
        shows.push_back([&button, &level] { button.setChosen(level > 0); });
    }
}

// The portrait, and keeping it all

void NewHeroInfoWin::setHeroIcon(const PortraitChoice& face) {
    // Both are set each time, so a face from the gallery drops a picture chosen before, and the
    // other way round. When neither came, the choice failed.
    picture = face.picture;
    officer.ThumbPath = face.description;
    refresh();
    if (!picture && officer.ThumbPath.empty()) showAlert("图片加载出错！");
}

std::string NewHeroInfoWin::checkCondition() const {
    // The first gap wins, so the player is led through them one at a time. A picture of his own is
    // enough as a portrait here, although its file is written only on saving.
    return officer.FamilyName.empty()                ? "请输入姓！"
           : officer.Name.empty()                    ? "请输入名！"
           : !picture && !hasFace(officer.ThumbPath) ? "请选择武将头像！"
           : officer.BirthRound < 0                  ? "请选择武将年龄！"
           : officer.Sex.empty()                     ? "请选择武将性别！"
           : !rules->getCulture(officer.CultureID)   ? "请选择武将所属文化圈！"
           : officer.Friendly < 0                    ? "请选择武将相性！"
                                                     : "";
}

void NewHeroInfoWin::saveNewHero() {
    if (std::string missing = checkCondition(); !missing.empty()) return showAlert(missing);
    // Works on a copy: if anything below fails, `officer` is unchanged and the form stays open for
    // another try.
    Hero kept = officer;
    kept.HealthyID = health::Adult, kept.StatusID = condition::Well;
    kept.ArmyCount = 10000, kept.isShow = 1;
    std::string portrait;
    if (picture) {
        // The picture has to be on the disk before the officer, because his ThumbPath names its
        // file.
        portrait = keepPicture(*picture);
        if (portrait.empty()) return showAlert("头像无法保存，请检查磁盘空间和写入权限。");
        kept.ThumbPath = ownPortrait(portrait);
    } else if (!keepFace(kept.ThumbPath)) return showAlert("头像无法保存，请检查磁盘空间和写入权限。");
    // The id decides: with one the officer replaces his former self, without one he is added and
    // gets a new id.
    const std::string why = kept.HeroID ? OfficerFile::editNewHero(kept) : OfficerFile::addNewHero(kept);
    if (!why.empty()) {
        // Takes back the picture written just now, which no officer would refer to. `portrait` is
        // empty when the face came from elsewhere, and then nothing is deleted.
        if (!portrait.empty()) files::remove(datafolder::path(datafolder::PACKAGES + portrait));
        return showAlert("武将没有保存：" + why);
    }
    if (saved) saved();
    close();
}
