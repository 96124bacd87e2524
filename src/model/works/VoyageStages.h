#pragma once
#include <span>

/// The way of the treasure fleet, as a table that needs no game: `tools/art` draws its chart from it.
struct VoyageStage {
    const char* port; ///< where the stage ends
    const char* way;  ///< to that port: longitude,latitude
    int days;
    struct Price { ///< paid before the fleet sets out on it
        int money, food;
        const char* goods; ///< "丝绸 800,瓷器 600"
    } price;
    struct News { ///< told when it is over
        const char *picture, *title, *text;
    } news;
    struct Yield { ///< what it brings home: to the power, and to one of its places
        int money, food;
        const char* city;
        int coins;
        const char* goods;
    } yield;
};
std::span<const VoyageStage> voyageStages();
