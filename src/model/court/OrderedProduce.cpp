#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/Focus.h"
#include "model/court/Mourning.h"
#include "model/court/Overseers.h"
#include "model/goods/Speciality.h"
#include "model/world/AskAbove.h"

/// Grants, mourning, overseers, and a focus on single goods.
double orderedProduce(const City& city, const Speciality& goods) {
    double share = 1;
    for (const Action* order : running<Boost>(city.CityID)) share *= 1 + contentOf<Boost>(*order).share;
    if (!city.isOfPlayer()) return share;
    if (auto mourning = current<Mourning>(city.InfluenceID)) share *= mourning->share;
    if (auto overseer = overseerOf(city); overseer && goods.Count >= City::MAX_SPECIALITY)
        share *= overseer->more();
    for (const Action* order : running<Focus>(city.InfluenceID))
        share *= 1 + contentOf<Focus>(*order).of(goods.Name);
    return share;
}
