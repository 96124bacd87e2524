#pragma once
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <stdexcept>

/// Begins a story as the ruler of this power, who plays it until `closeGame`.
inline void openStory(const char* power, const std::string& code = "E00008") {
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        throw std::runtime_error(code + ": " + error); // nothing can be tested then
    GlobalConstant::InfluenceID = InfluenceId(power);
    story().setInfluenceID(GlobalConstant::InfluenceID);
}
