/*
 * Describes how armies and actions lie in the database, as the tables "army" and "round_action".
 * Each `tableOf` builds its description on the first call, keeps it in a local static and hands
 * out the same reference from then on. A `column` entry ties a database name to a member and
 * brings the two functions that read and write it through a `void*`. Those functions cast straight
 * to the class that declares the member, so whoever passes a record must pass the address of that
 * part of it.
 */
#include "data/Columns.h"
#include "model/army/ArmyFields.h"
#include "model/action/ActionFields.h"

// Named only to choose the specialisation; no record is touched here, so the incomplete types are
// enough.
class Army;
class Action;

// Each string is the name in the database, independent of the member's own: a member can be
// renamed freely, but another string means another column, which existing files lack. Column types
// follow the members: integral ones become Integer, a double Real and the rest Text.
template <> const TableInfo& tableOf<Army>() {
    // `{}` for ID is a null value and so no declared default, while "" declares an empty text. The
    // defaults of ArmyStyle and ArmyCount have the same five places: four commas part five empty
    // entries, just as they part five zeros.
    static const TableInfo table{"army",
                                 "ID",
                                 "order by ID asc",
                                 {column<&ArmyFields::ArmyID>("ID", {}, true),
                                  column<&ArmyFields::Name>("Name", "", true),
                                  column<&ArmyFields::LeaderID>("LeaderID", "", true),
                                  column<&ArmyFields::LieutenantID>("LieutenantID", "", true),
                                  column<&ArmyFields::CounsellorID>("CounsellorID", "", true),
                                  column<&ArmyFields::ArmyStyle>("ArmyStyle", ",,,,", true),
                                  column<&ArmyFields::BoatStyle>("BoatStyle", "0", true),
                                  column<&ArmyFields::ArmyCount>("ArmyCount", "0,0,0,0,0", true),
                                  column<&ArmyFields::HurtSoldier>("HurtSoldier", "0,0,0,0,0", true),
                                  column<&ArmyFields::InfluenceID>("InfluenceID", "", true),
                                  column<&ArmyFields::Position>("Position", "", true),
                                  column<&ArmyFields::ArmyX>("ArmyX", 0),
                                  column<&ArmyFields::ArmyY>("ArmyY", 0),
                                  column<&ArmyFields::isOut>("isOut", 0),
                                  column<&ArmyFields::Experience>("Experience", 0),
                                  column<&ArmyFields::Kills>("Kills", 0),
                                  column<&ArmyFields::Deaths>("Deaths", 0),
                                  column<&ArmyFields::Annihilation>("Annihilation", 0),
                                  column<&ArmyFields::AnnihiationCity>("AnnihiationCity", 0),
                                  column<&ArmyFields::Captive>("Captive", 0),
                                  column<&ArmyFields::Morale>("Morale", 0),
                                  column<&ArmyFields::FormationID>("FormationID", "", true),
                                  column<&ArmyFields::EnemyClosed>("EnemyClosed", 0),
                                  column<&ArmyFields::BeBeated>("BeBeated", 0),
                                  column<&ArmyFields::FollowEnemy>("FollowEnemy", 0),
                                  column<&ArmyFields::TaskCompleted>("TaskCompleted", 0),
                                  column<&ArmyFields::FriendAttacked>("FriendAttacked", 0),
                                  column<&ArmyFields::MovePath>("MovePath", "", true),
                                  column<&ArmyFields::RetreatCity>("RetreatCity", "", true),
                                  column<&ArmyFields::StartDays>("StartDays", 0),
                                  column<&ArmyFields::ArmyType>("ArmyType", "", true),
                                  column<&ArmyFields::FromCity>("FromCity", "", true),
                                  column<&ArmyFields::TargetCity>("TargetCity", "", true),
                                  column<&ArmyFields::AttackCity>("AttackCity", "", true),
                                  column<&ArmyFields::AttackArmy>("AttackArmy", "", true),
                                  column<&ArmyFields::isRetreat>("isRetreat", 0),
                                  column<&ArmyFields::AddRound>("AddRound", 0),
                                  column<&ArmyFields::Status>("Status", "", true),
                                  column<&ArmyFields::Intro>("Intro", "", true),
                                  column<&ArmyFields::Business>("Business", "", true),
                                  column<&ArmyFields::CultureID>("CultureID", "C1", true)}};
    return table;
}

// `numbered` stays false here as for the armies, so the database isn't asked to number the rows.
template <> const TableInfo& tableOf<Action>() {
    // The default "0" of ID can serve one row at most, since ID is the primary key. Days and
    // InfluenceID may be null, the other columns may not.
    static const TableInfo table{
        "round_action",
        "ID",
        "order by ID asc",
        {column<&ActionFields::ActionID>("ID", "0", true), column<&ActionFields::Style>("Style", "", true),
         column<&ActionFields::ObjectID>("ObjectID", "", true), column<&ActionFields::Days>("Days", 0),
         column<&ActionFields::Target>("Target", "", true),
         column<&ActionFields::InfluenceID>("InfluenceID", "")}};
    return table;
}
