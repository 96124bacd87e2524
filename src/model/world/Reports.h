#pragma once
#include "core/Distance.h"
#include "core/Id.h"
#include <optional>
#include <string>
#include <vector>

/// What the rules tell the player. Everything here keeps ids and is tested again when it is shown or
/// answered.

/// Names and numbers as they stand in marked-up news: escaped, a place yellow, a power or an army green, what
/// hurts red.
std::string inYellow(const std::string& text);
std::string inGreen(const std::string& text);
std::string inRed(const std::string& text);
std::string withoutColours(const std::string& markup); ///< the same news without colours

/// What a line of the list at the end of a round is about; ReportKinds.h has a row for each. The smaller its
/// numbers for the order, the sooner the player reads it.
struct NewsKind {
    static constexpr int Folded = 7; ///< from here on he has to unfold what befalls strangers

    int icon = 0;        ///< asset/icons/result-2.png …
    int abroad = Folded; ///< among the news of strangers
    int alarm = 1;       ///< among the player's own losses
    constexpr operator int() const { return icon; }
    bool operator==(const NewsKind&) const = default; ///< several kinds may share a picture
};

/// What may befall several alike, in parts, so that it becomes one line: "唐的官员甲、乙因病去世".
struct Alike {
    std::string words = {};  ///< behind the name; without them a line stands alone
    std::string person = {}; ///< nobody: they are about the line's place
    std::string whose = {};  ///< before his name
    bool isKnown = false;    ///< to the player, who finds him named in any case
    int gain = 0;            ///< behind the words; of several the sum
};

/// One line of the list at the end of a round. A tap leads to its place, else to its point, else to its army.
struct TurnResult {
    NewsKind type;
    std::string content;
    CityId city;
    ArmyId army;                        ///< where a place was taken: who got in first
    InfluenceId influence1, influence2; ///< losing and winning power
    std::optional<MapPoint> point = {}; ///< where it was, if it may be gone by now
    Alike alike = {};
};

/// An army has struck a place of the player, which it cost some men, or has found its end there.
struct Assault {
    CityId place;
    InfluenceId power;
    std::string army;
    int losses = 0;
    bool beaten = false;
};
/// Men whom an army of the player has lost to a blow. It may be no more afterwards, or have another id.
struct Fallen {
    unsigned serial = 0;
    ArmyId army;
    std::string name;
    int men = 0;
};
/// Somebody whom idle officials of a place have won over.
struct WonOver {
    HeroId person;
    CityId place;
};
/// A young officer who has come to an academy of the player.
struct Joined {
    HeroId person;
    CityId place;
};
/// A governor of the player who has marched out with his army.
struct SeatLeft {
    HeroId governor;
    CityId seat;
};
/// One of the player's people has left a cell: he broke out, or the prison is the player's now.
struct Freed {
    HeroId person;
    CityId prison;
};

/// A page with a picture that the player reads. `type` is the number of the picture, which also gives the
/// title.
struct Notice {
    int type = 0;
    std::string content;
    std::string title;   ///< replaces the picture's own
    std::string picture; ///< by name, where there is no number
    /// About one person: his name, and what stands behind it. Such pages of one kind are read as one.
    std::string person = {}, fate = {};
    std::vector<InfluenceId> vassals = {}; ///< who have submitted: no line tells it again
};

/// A dated event of history.
struct EventPage {
    std::string title, image, content;
};
struct CampaignPage : EventPage {};
struct EncounterPage : EventPage {}; ///< two officers meet their hour

struct BanditRaid {
    std::string place; ///< the player's, by name
    friend bool operator==(const BanditRaid&, const BanditRaid&) = default;
};
struct NewRank {
    InfluenceId power;
};
struct NewKingdom {
    InfluenceId power;
    bool crownedHimself = false; ///< else his court begs him to take the throne
};
struct EmperorsHost { ///< a power that has got a fallen emperor: only the round remembers it
    InfluenceId power;
    friend bool operator==(const EmperorsHost&, const EmperorsHost&) = default;
};

/// A question that wants an answer. Each type uses the fields it needs.
struct Request {
    static constexpr int Plain = -1; ///< it only wants to be read
    int type = Plain;                ///< else one of `request` (ReportKinds.h)
    std::string content;
    HeroId hero;
    CityId city, nearcity;
    InfluenceId influence, friendInfluence;
    ItemId item;
    int money = 0, food = 0, friendly = 0;
    std::string path;
    HeroId father;
    CityId target;     ///< of an attack that is asked for
    HeroId prisoner;   ///< for whom somebody pleads,
    int closeness = 0; ///< and how close the two are
};

struct TradeCountryEvent {
    CountryId country;
    std::string event;
};
struct EnvoyArrival {
    HeroId envoy;
    InfluenceId power;
};
struct ChildNaming {
    HeroId child, mother;
};

/// A line of the intelligence window; a click goes to its point.
struct Information {
    std::string content; ///< marked-up
    std::optional<MapPoint> point;
    InfluenceId power, otherPower;
};

/// What the map shows of a day, written down by the rules while they run. The outcome stands already; whoever
/// has no eyes for it loses nothing. An army strikes `otherArmy` or `city`; a place fires at `army`, and uses
/// a skill against `otherArmy` when no `army` is named.
struct Happening {
    enum Kind {
        Appear,
        March,
        Strike,
        CityStrike,
        Fire,
        Skill,
        Loss,
        Speak,
        Enter,
        Vanish,
        Disband,
        CityFalls
    } kind;
    ArmyId army;
    ArmyId otherArmy;
    CityId city;
    std::vector<MapPoint> path; ///< where it went, from the first point to the last
    int amount = 0;             ///< men lost, damage; below 0 men who came back
    std::string text;           ///< what is said; of a skill, how a shot at an officer ended
    // A battle skill
    SkillId skill;
    HeroId hero;            ///< who uses it
    bool spread = false;    ///< to others beside its target: they only feel it
    bool outwitted = false; ///< the target's leader saw through it
};
