#pragma once
#include "core/Id.h"
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A value that the database keeps as a long text: read when somebody first looks, written anew only after a
/// change. A text that nobody has changed is saved exactly as it was.
template <class T> class Kept {
  public:
    Kept() = default;
    explicit Kept(std::string_view text) : asRead(std::make_shared<const std::string>(text)) {}
    const T& look() const {
        if (!value) value.emplace(asRead ? std::string_view(*asRead) : "");
        return *value;
    }
    T& edit() {
        look();
        changed = true;
        return *value;
    }
    const std::string& text() const { return *shared(); }
    /// What a save takes along: the text itself, which a later change leaves as it is.
    const std::shared_ptr<const std::string>& shared() const {
        if (changed || !asRead)
            asRead = std::make_shared<const std::string>(changed ? value->text() : ""), changed = false;
        return asRead;
    }

  private:
    mutable std::shared_ptr<const std::string> asRead;
    mutable std::optional<T> value;
    mutable bool changed = false;
};

/// A person's life, as the biography window tells it.
struct HeroHistory {
    struct Event {
        int round = 0;
        std::string content;
        std::string terminal_influence; ///< name of the power that fell by his hand
    };
    struct Service {
        int round = 0;
        std::string thumb; ///< portrait layers of the ruler at that time, a JSON list as `layers` makes it
        std::string name;
    };
    struct Post {
        int round = 0;
        std::string influence, offical;
    };
    struct SkillUse {
        SkillId skill;
        int count = 0, kill = 0;
    };
    struct Conquest {
        LookId look;
        int count = 0;
    };
    std::vector<Event> history;
    std::vector<Service> influence;
    std::vector<Post> offical;
    std::vector<Conquest> city;
    std::vector<SkillUse> skill;
    int battle_days = 0, retreat_count = 0, be_annihiation = 0, annihiation_city = 0, annihiation_army = 0;
    std::string others; ///< unknown members, as a JSON object

    HeroHistory() = default;
    explicit HeroHistory(std::string_view json);
    static std::string layers(std::string_view json); ///< an empty list for what is none
    std::string text() const;
};

/// One place in one year.
struct CityYear {
    std::string year; ///< as it is shown
    InfluenceId influence_id;
    std::string influence_name;
    HeroId leader_id;
    std::string leader_name, leader_icon;
    LevelId level;
    std::string title; ///< names of the place's titles
    int area = 0, people = 0, tax = 0, normal_soldier = 0;
    int nonggeng = 0, xumu = 0, gongyi = 0, junshi = 0, wuqi = 0, yishu = 0, jianzhu = 0, xueshu = 0,
        zongjiao = 0, kaihua = 0, hanghai = 0, yixue = 0, minzhong = 0, nongye = 0, gongye = 0, shangye = 0,
        chengfang = 0, zhian = 0, minsheng = 0, shengyu = 0;
    double foodprice = 0, boom = 0, production = 0, fund = 0, tax_value = 0, food_value = 0;
    double build_money = 0, use_speciality = 0; ///< sums that grow through the year

    CityYear() = default;
    explicit CityYear(std::string_view json);
    std::string text() const;
};

/// A place's years. Each is a text of its own, so that a save writes only the present one anew, however old
/// the game is.
struct CityYears {
    std::map<int, Kept<CityYear>> years; ///< by game year; negative before year 1
    std::string unread;                  ///< a text that could not be read, kept as it was
    const CityYear* of(int year) const;  ///< null when nothing is written of it

    CityYears() = default;
    explicit CityYears(std::string_view json);
    std::string text() const;
};

/// What a story opens with, and what the player has marked on the map.
struct StoryOpening {
    std::optional<int> ai_level; ///< 3 where a story says nothing
    IdList<CityKind> markedCities;
    IdList<ArmyKind> markedArmies;
    IdList<HeroKind> markedHeroes;
    std::map<std::string, int> used; ///< highest number given to an id of each list, so that none comes twice
    std::string others;

    StoryOpening() = default;
    explicit StoryOpening(std::string_view json);
    std::string text() const;
};
