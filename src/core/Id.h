#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The one place where the text of an id is kept; an id is a pointer to it.
const std::string* internId(std::string_view text);

/// Ids are short texts such as "C12" that several lists use side by side: a power, a place and a culture can
/// all be called "C1". Each list has its own type, so a mix-up does not compile. Comparing and hashing cost a
/// pointer.
template <class Kind> class Id {
  public:
    Id() = default;
    explicit Id(std::string_view text) : entry(text.empty() ? nullptr : internId(text)) {}
    const std::string& text() const {
        static const std::string none;
        return entry ? *entry : none;
    }
    bool empty() const { return !entry; }
    explicit operator bool() const { return entry; }
    void clear() { entry = nullptr; }
    friend bool operator==(Id a, Id b) { return a.entry == b.entry; }
    friend bool operator==(Id a, std::string_view code) { return a.text() == code; }
    const void* key() const { return entry; }

  private:
    const std::string* entry = nullptr;
};

template <class Kind> struct std::hash<Id<Kind>> {
    std::size_t operator()(Id<Kind> id) const { return reinterpret_cast<std::uintptr_t>(id.key()) >> 4; }
};

/// A list of ids that the database keeps as a comma list. Empty items stand for nothing and are left out.
template <class Kind> class IdList {
  public:
    using value_type = Id<Kind>;
    IdList() = default;
    explicit IdList(std::string_view commaList) {
        while (!commaList.empty()) {
            auto comma = commaList.find(',');
            if (comma != 0) items.emplace_back(commaList.substr(0, comma));
            commaList = comma == std::string_view::npos ? std::string_view() : commaList.substr(comma + 1);
        }
    }
    std::string text() const {
        std::string joined;
        for (auto id : items) (joined += joined.empty() ? "" : ",") += id.text();
        return joined;
    }
    bool has(Id<Kind> id) const {
        for (auto item : items)
            if (item == id) return true;
        return false;
    }
    bool has(std::string_view code) const { return has(Id<Kind>(code)); }
    bool add(Id<Kind> id) { ///< once; false when it was there
        if (id.empty() || has(id)) return false;
        items.push_back(id);
        return true;
    }
    bool remove(Id<Kind> id) { return std::erase(items, id) > 0; }
    void clear() { items.clear(); }
    bool empty() const { return items.empty(); }
    int size() const { return int(items.size()); }
    Id<Kind> operator[](int i) const { return items[i]; }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    friend bool operator==(const IdList&, const IdList&) = default;

  private:
    std::vector<Id<Kind>> items;
};

// The lists of the game. The comment gives the letter of their codes.
using HeroId = Id<struct HeroKind>;               // H, N, T
using CityId = Id<struct CityKind>;               // C, CN
using InfluenceId = Id<struct InfluenceKind>;     // C: a power
using ArmyId = Id<struct ArmyKind>;               // A
using ActionId = Id<struct ActionKind>;           // R and a digest
using ItemId = Id<struct ItemKind>;               // I
using SpecialityId = Id<struct SpecialityKind>;   // S: goods held by a place
using CountryId = Id<struct CountryKind>;         // a foreign trading country
using CultureId = Id<struct CultureKind>;         // C1 to C10
using AreaId = Id<struct AreaKind>;               // A: a region
using LookId = Id<struct LookKind>;               // L1 to L66: what a place is
using LevelId = Id<struct LevelKind>;             // L1 to L10: how far it has come
using CityEventId = Id<struct CityEventKind>;     // E1 to E14: a place's state
using BuildingId = Id<struct BuildingKind>;       // B
using DevelopmentId = Id<struct DevelopmentKind>; // D1 to D5
using TechnologyId = Id<struct TechnologyKind>;   // T1 to T108
using ArmyStyleId = Id<struct ArmyStyleKind>;     // S: a kind of troops
using BoatId = Id<struct BoatKind>;               // B1 to B8
using FormationId = Id<struct FormationKind>;     // F
using ArmyTypeId = Id<struct ArmyTypeKind>;       // T1 to T13
using ArmyStatusId = Id<struct ArmyStatusKind>;   // S1 to S3
using SkillId = Id<struct SkillKind>;             // S1 to S60: a battle skill
using RankId = Id<struct RankKind>;               // S1 (emperor) to S12
using PowerEventId = Id<struct PowerEventKind>;   // E and U: a power's markers and its farm-land system
using OfficeId = Id<struct OfficeKind>;           // O
using HeroStatusId = Id<struct HeroStatusKind>;   // S1 to S6: condition
using IdentityId = Id<struct IdentityKind>;       // I1 to I7
using HealthId = Id<struct HealthKind>;           // H1 child, H2 adult, H3 dead
using FamilyId = Id<struct FamilyKind>;
using PersonalityId = Id<struct PersonalityKind>; // P1 to P4
using AmbitionId = Id<struct AmbitionKind>;       // A1 to A5
using GiftId = Id<struct GiftKind>;               // G1 to G5
using QualityId = Id<struct QualityKind>;         // Q1 to Q5
using SoloId = Id<struct SoloKind>;               // duel profile
using ItemStyleId = Id<struct ItemStyleKind>;     // S1 to S5
using ActionStyleId = Id<struct ActionStyleKind>; // R1 to R149
