#include "model/court/Mourning.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/influence/Influence.h"
#include "model/world/AskAbove.h"

template <> const bool runs<Mourning> = enterKind<Mourning>();

bool Mourning::onDay(Action&) { return getInfluence(power) && GlobalConstant::isPlayer(power); }
std::string Mourning::line() const {
    return GlobalConstant::isPlayer(power) ? "举国哀悼皇后，特产减至" + doNumber(share * 10) + "成。" : "";
}
void mournEmpress(const Influence& power, double share) { file(Mourning{power.InfluenceID, share}, 90); }
