#include "frontend/StoryPowerWin.h"
#include "core/Text.h"
#include "model/army/Army.h"
#include "data/Lookup.h"
#include "frontend/EnterGame.h"
#include "frontend/Neighbours.h"
#include "kit/Portrait.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"

using namespace stage;

StoryPowerWin::StoryPowerWin(InfluenceId id, bool isExtra) : Window("StoryPowerWin") {
    Influence* power = getInfluence(id);
    if (!power) return;
    Neighbours around(*power);
    Hero* ruler = power->Leader();
    const City* seat = seatOf(*power);
    setText("mPanel", power->InfluenceName);
    part<Panel>("mPanel").setSeal(power->FlagName);
    part<Portrait>("mLeader").show(ruler);
    setText("txtLeader", ruler ? ruler->getFullName() : "");
    setText("txtRank",
            power->getInfluenceStyle() + (ruler ? " · " + std::to_string(ruler->getHeroAge()) + "岁" : ""));
    setText("txtIntroduction", ruler ? ruler->Introduction : "");
    setText("txtSeat", seat ? seat->Name : "无");
    setText("txtCities", std::to_string(power->getAllCityCount()));
    setText("txtPeople", doNumber(power->getPeopleCount()));
    setText("txtFamous", std::to_string(power->Famous));
    setText("txtArmy", doNumber(power->getArmyCount()));
    setText("txtHeroes", std::to_string(power->getOffical().size()));
    setText("txtMoney", doNumber(power->Money));
    setText("txtFood", doNumber(power->Food));
    setText("txtHardness", around.hardnessText());
    std::string names;
    for (auto* other : around.powers) names += (names.empty() ? "" : "、") + other->InfluenceName;
    setText("txtNeighbours", names.empty() ? "四邻无人" : names);
    onClick("mConfirm", [id, isExtra] { enterNewGame(id, isExtra); });
}
