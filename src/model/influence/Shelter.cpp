#include "model/influence/Shelter.h"
#include "core/Distance.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

City* shelterFor(const Influence& power, Guest guest, int x, int y, CityId lost) {
    const bool wantsCity = guest == Guest::Ruler || guest == Guest::Emperor || guest == Guest::Goods;
    for (int kind : {int(PlaceKind::AnyCity), int(PlaceKind::SettledPlace), 0}) {
        if (kind == PlaceKind::AnyCity && !wantsCity) continue;
        City* nearest = nullptr;
        double least = 0;
        for (City* place : power.getCityList(kind)) {
            const double distance = getLineDistance(place->nX - x, place->nY - y);
            if (place->CityID != lost && (!nearest || distance < least)) nearest = place, least = distance;
        }
        if (nearest) return nearest;
    }
    return nullptr;
}
City* shelterFor(const Influence& power, Guest guest, const City& lost) {
    return shelterFor(power, guest, lost.nX, lost.nY, lost.CityID);
}
City* shelterFor(const Influence& power, Guest guest, const City* lost) {
    if (lost) return shelterFor(power, guest, *lost);
    const City* seat = power.getCapital();
    return seat ? shelterFor(power, guest, seat->nX, seat->nY) : shelterFor(power, guest, 0, 0);
}
City* shelterFor(const Hero& person, const City* lost) {
    const Influence* power = person.getInfluence();
    const Guest guest = person.isInfluenceLeader() ? Guest::Ruler : Guest::Official;
    return power ? shelterFor(*power, guest, lost) : nullptr;
}

/// The lord of a corps; null for everybody else.
static Influence* lordOf(const Influence& corps) {
    const InfluenceId head = story().headOf(corps.InfluenceID);
    return head == corps.InfluenceID ? nullptr : getInfluence(head);
}
/// His own places, those of his corps, or those of his lord.
City* shelterInHouse(Influence* old, int x, int y, Guest guest, CityId lost) {
    if (!old) return nullptr;
    City* refuge = shelterFor(*old, guest, x, y, lost);
    if (!refuge && old->recallCorps()) refuge = shelterFor(*old, guest, x, y, lost);
    if (refuge) return refuge;
    const Influence* lord = lordOf(*old);
    return lord ? shelterFor(*lord, guest, x, y, lost) : nullptr;
}
City* shelterInHouse(Influence* old, const City& lost, Guest guest) {
    return shelterInHouse(old, lost.nX, lost.nY, guest, lost.CityID);
}

std::string flightOf(const Influence& old, const City& court) {
    const Influence* lord = court.InfluenceID == old.InfluenceID ? nullptr : court.getInfluence();
    return lord ? "失地归于" + lord->InfluenceName + "麾下" : "逃往" + court.Name;
}

std::string moveEmperor(const Influence& host, const City& lost) {
    std::string text;
    const City* court = shelterFor(host, Guest::Emperor, lost);
    for (Hero* emperor : story().getPastKing2())
        if (court && emperor->Position == lost.CityID) {
            emperor->Position = court->CityID;
            emperor->dealData();
            text += "天子" + emperor->getFullName() + "移驾" + court->Name + "。";
        }
    return text;
}
