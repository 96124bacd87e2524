#pragma once
#include "model/world/Reports.h"

/// Pages with a picture, in the order of the pictures (asset/notices/1.jpg …), which also give the titles.
namespace notice {
enum : int {
    Resignation = 1,
    Mutiny,
    Wedding,
    Escape,
    Coalition,
    RetreatFromPlace,
    Massacre,
    Surrender,
    Submission,
    Fief,
    HeavensGift,
    KhanBeheaded,
    SacrificeAtTaishan,
    HexiOpened,
    DragonCityTaken,
    SouthwestOpened,
    CliffRoad,
    SageOfShu,
    JapaneseEnvoys,
    DujiangWeir,
    YellowEmperor,
    FlameEmperor,
    Confucius,
    Ancestors,
    TreasureShips,
    Pottery,
    WallBegun,
    WallBegun2,
    WallBegun3,
    WallBuilt,
    WallBuilt2,
    WallBuilt3,
    WallDestroyed,
    NomadsComeSouth,
    Amnesty,
    CanalBegun,
    CanalBuilt,
    LandSilkRoad,
    SeaSilkRoad,
    QuanzhouPort,
    HongyaKiln,
    CopperMine,
    SulphurMine,
    EastSeaView,
    SeaDyke,
    SkyRoad,
    Changsha,
    Hanzhong,
    Chengdu,
    Xiangyang,
    BronzeTerrace,
    Nanjing,
    Beijing,
    Changan,
    Xuchang,
    Luoyang,
    Upkeep,
    Bandits,
    Craftsmen,
    ForeignGift,
    Seafaring,
    Crafts,
    Religion,
    ForeignWedding,
    SharedScouting,
    CallForHelp,
    CallToSiege,
    HappyMatch,
    FoodGift,
    OrderToAttack,
    TreasureDemand,
    TributeDemand,
    VassalsGifts,
    VassalsTroops,
    WholeCountryComes,
    LastStand,
    EmperorsOrder,
    EmperorFlees,
    EmperorTaken,
    PalaceBuilt,
    Pirates,
    MonkReturns,
    HeavenlyKhagan,
    PrincessWencheng,
    ClanCalls,
    SealEmperor,
    KingProclaimed,
    RainFloods,
    JingRiver,
    HuaiRiver,
    EmperorCrowned,
    Datong,
    HetaoFarms,
    WeiDyke,
    Hengyang,
    Liaodong,
    SaishangFarms,
    Jiangyou,
    Tianshui,
    Taiyuan,
    Taizhou,
    Qingzhou,
    Yizhou,
    HexiBuilt,
    Execution,
    Defection,
    QueenNamed,
    HeirNamed,
    CapitalBuilt,
    SwornBrothers,
    Longxi,
    Lanzhou,
    HexiGuarded,
    StraightRoad,
    Usurpation,
    GreatSiege,
    Harvest,
    Locusts,
    Riot,
    Plague,
    Earthquake,
    Storm,
    Flood,
    GreatPowerFalls,
    StrangeDisease,
    PowerRises,
    WeakSwallowed,
    RealmSplits,
    ReturnToBianliang,
    HomeFavour,
    ForeignFavour,
    FoodWasted,
    GranariesOpened,
    ShotAvoided,
    ShotLight,
    ShotHeavy,
    ShotDeadly,
    CorveeLabour,
    WorkDelayed,
    WorkShortened,
    Farming,
    FriendsComeWithGoods,
    FriendsTeach,
    FriendsBuyAll,
    FriendsSendBuyers,
    MongolsUnited,
    SuppliesAtTaicang,
    SeaGodHonoured,
    VisitToChampa,
    MajaRevolt,
    PiratesDestroyed,
    CommissionerNamed,
    VisitToMalacca,
    VisitToCeylon,
    VisitToCalicut,
    ReturnToTaicang,
};
} // namespace notice

/// Lines of the list at the end of a round, a row each: its icon (content/art/icons.tsv), and its place in
/// the list where that isn't the usual one. Strangers' news begin with a power that has ended, has a new
/// ruler, has split, and end with beaten armies. The player's alarms begin with what befalls the whole realm,
/// as hunger or its ruler's death; after single places and armies that are lost comes who is in danger and
/// who has held out. What it all has cost stands below the places that he has won. What has an icon of its
/// own and no name here, as each disaster, is `{icon}`.
namespace news {
inline constexpr NewsKind Birth{2};
inline constexpr NewsKind Death{.icon = 3, .alarm = 0};
inline constexpr NewsKind RankOfPower{.icon = 4, .abroad = 6};
inline constexpr NewsKind PlaceTaken{.icon = 5, .abroad = 4};
inline constexpr NewsKind Succession{.icon = 6, .abroad = 2};
inline constexpr NewsKind PowerEnds{.icon = 7, .abroad = 1};
inline constexpr NewsKind TreasureFound{9};
inline constexpr NewsKind BondEnds{.icon = 10, .abroad = 5};
inline constexpr NewsKind ArmyBeaten{.icon = 11, .abroad = 8};
inline constexpr NewsKind PlaceRises{12};
inline constexpr NewsKind ArmyDissolved{.icon = 13, .alarm = 0};
inline constexpr NewsKind Money{.icon = 19, .alarm = 7};  ///< where much of it has gone
inline constexpr NewsKind Threat{.icon = 20, .alarm = 2}; ///< a place of the player is marched upon
inline constexpr NewsKind ChildServes{21};
inline constexpr NewsKind ChildGrown{22};
inline constexpr NewsKind Resignation{23};
inline constexpr NewsKind Mutiny{.icon = 24, .abroad = 3};
inline constexpr NewsKind Captives{25}; ///< what became of those whose army or place was lost
inline constexpr NewsKind Rumour{26};
inline constexpr NewsKind Reminder{27};
inline constexpr NewsKind VassalsTribute{36};
inline constexpr NewsKind DecreeEnds{42}; ///< what an order of the court has come to
inline constexpr NewsKind CapitalGrows{44};
inline constexpr NewsKind SoldByLand{47};
inline constexpr NewsKind SoldBySea{48};
inline constexpr NewsKind AidArrives{49};
inline constexpr NewsKind GoodsArrive{50};
inline constexpr NewsKind GoodsFromAbroad{51}; ///< bought or seized
inline constexpr NewsKind NewBond{52}; ///< a friend, a vassal, an overlord, a man who enters his service
inline constexpr NewsKind BattleWon{.icon = 53, .alarm = 3}; ///< as agreed, or before his walls
} // namespace news

/// What is asked of the player after a round.
namespace request {
enum : int {
    Ransom,
    AllyFreesCaptive,
    TreasureForExecution,
    MeetAlly,
    DismissOfficial,
    BanishGovernor,
    LordFreesCaptive,
    LordWantsExecution,
    ReduceGarrison,
    PayTribute,
    AllianceWithGold,
    TheySubmit,
    CampaignWithAid,
    CampaignForPlace,
    SubmitOrFight,
    HandOverVassal,
    SubmitToEmperor,
    MarrySon,
    MarryRuler,
    PleaForPrisoner,
    Alliance,
    TheySurrender,
    ForeignTribute,
};
} // namespace request
