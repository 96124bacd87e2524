#pragma once
#include "core/Id.h"

/// What a place is stands in its look. Rules ask for kinds of place; a look belongs to several.
/// A kind may also be given by its number.
struct PlaceKind {
    enum : int {
        SettledPlace = 1, ///< a place with people: growth, levels, recruiting
        AnyCity = 2,      ///< cities, the old capital's look L7 among them
        RegularCity = 3,  ///< may become the capital
        ScenicOrMine = 4,
        OtherSettledPlace = 5, ///< settled, but neither city nor market
        TownLook = 6,          ///< L9
        VillageLook = 7,       ///< L10
        PortLook = 8,          ///< L8
        PassLook = 9,          ///< L11
        Mine = 10,
        TrainingLook = 11,  ///< L12
        ScenicLook = 12,    ///< L13
        CaravanPlace = 13,  ///< computer-run caravans go there
        PortOrPass = 14,    ///< lives on its trade instead of taxes
        BusinessPlace = 15, ///< profits from facilities near it
        PassScenicTraining = 16,
        NoFlagCity = 17, ///< L7
        TownOrVillage = 18,
        SiegeSchool = 19,     ///< L20
        TroopSchool = 20,     ///< L21
        FoodFacility = 21,    ///< L22
        RecruitFacility = 22, ///< L23
        FacilityL24 = 23,
        SettlerFacilityL25 = 24,
        Academy = 25,       ///< L26
        AncestralSite = 26, ///< L27: its fall lowers the power's rank
        SettlerFacilityL28 = 27,
        ImperialSite = 28, ///< L29: its fall ends an emperor's claim
        SettlerFacilityL30 = 29,
        NavalSchool = 30, ///< L31
        Village = 31,
        Town = 32,
        TrainingGround = 33,
        ScenicPlace = 34,
        Facility = 35, ///< destroyed when taken, not annexed
        Market = 36,
        VillageWork = 37,
        TerritorialPlace = 38, ///< its area counts as the power's
        CityL35 = 39,
        LandTradePlace = 40,
        SeaTradePlace = 41,
        TownL38 = 42,
        SmallFacility = 43,
        StateWork = 44, ///< its goods belong to the state
        BoatCity = 45,
        OtherPlace = 46,
        SecondFormulaPlace = 47, ///< produces by the second formula
        TaxedFoodPlace = 48,     ///< its food grows with its tax
        RecordedPlace = 49,      ///< a change of owner enters the history
        Pass = 50,
        Port = 51,
        PassL42 = 52,
        PortL39 = 53,
        Station = 54,
        PlaceL41 = 55,
        SmallPlace = 56,
        HanCity = 57,     ///< may be converted by the culture order R143
        ForeignCity = 58, ///< may be converted by the culture order R144
        NewWork = 59,     ///< L43 to L51
        CityL17 = 60
    };
};

bool isMatchCityLook(LookId look, int kind); ///< false for an unknown look or kind

/// The room a place takes on the map, from its position to the south-east, and the point in it where ways end
/// and from where battles and fog are measured.
struct PlaceShape {
    int width, height;
    double x, y;
};
const PlaceShape& shapeOf(LookId look);
