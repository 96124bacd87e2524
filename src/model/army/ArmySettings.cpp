#include "core/Json.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "model/army/Bound.h"
#include "model/city/City.h"
#include <nlohmann/json.hpp>

/// What an army was told beside its orders: how it travels, whether it returns, where it was bound.

/// They stand as JSON text in `Intro`.
static Json settingsOf(const Army& army) {
    Json settings = decodeJSON(army.Intro);
    if (!settings.is_object()) settings = {{"fund", 0}, {"mode", 0}, {"armycount", 0}, {"quick_mode", 0}};
    return settings;
}
static int read(const Army& army, const char* member, int otherwise = 0) {
    if (army.Intro.empty()) return 0; // as every army is raised
    return jsonInt(settingsOf(army), member, otherwise);
}
static void write(Army& army, const char* member, const Json& value) {
    Json settings = settingsOf(army);
    settings[member] = value;
    army.Intro = encodeJSON(settings);
    army.dealData();
}
int Army::getBusinessMode() const { return kind() == Caravan ? read(*this, "mode", -1) : -1; }
int Army::getBusinessQuickMode() const { return kind() == Caravan ? read(*this, "quick_mode") : 0; }
int Army::getBusinessFund() const { return kind() == Caravan ? read(*this, "fund") : 0; }
int Army::getBusinessArmyCount() const { return kind() == Caravan ? read(*this, "armycount") : 0; }
int Army::getArmyReturnMode() const { return read(*this, "mode"); }
/// Asked for each day of a march, also on paper: most were never told so, and then nothing is parsed.
bool Army::marchesByPost() const {
    return isOut && kind() == Field && Intro.find("\"post\"") != std::string::npos && read(*this, "post") > 0;
}
void Army::setMarchByPost(bool on) {
    if (on != (read(*this, "post") > 0)) write(*this, "post", on);
}
void Army::setBusinessMode(int mode) {
    if (kind() == Caravan) write(*this, "mode", mode);
}
/// Nothing in the game calls it.
void Army::setBusinessQuickMode(int mode) {
    if (kind() == Caravan) write(*this, "quick_mode", mode);
}
void Army::resetBusinessFund() {
    if (kind() == Caravan) write(*this, "fund", 0);
}
void Army::addBusinessFund(int amount) {
    if (kind() == Caravan) write(*this, "fund", sum(getBusinessFund(), amount));
}
/// Nothing in the game calls it.
void Army::addBusinessArmyCount(int men) {
    if (kind() == Caravan) write(*this, "armycount", men);
}
void Army::setArmyReturnMode(int mode) {
    if (getArmyReturnMode() != mode) write(*this, "mode", mode);
}
Bound boundFor(const Army& army) {
    if (army.Intro.empty()) return {};
    const Json settings = settingsOf(army);
    return {CityId(jsonText(settings, "bound")), jsonText(settings, "errand")};
}
void setBoundFor(Army& army, const Bound& bound) {
    if (boundFor(army) == bound) return;
    write(army, "bound", bound.place.text());
    write(army, "errand", bound.errand);
}
template <class Id> static Id readId(const Army& army, const char* member) {
    return army.Intro.empty() ? Id() : Id(jsonText(settingsOf(army), member));
}
template <class Id> static void writeId(Army& army, const char* member, Id id) {
    if (readId<Id>(army, member) != id) write(army, member, id.text());
}
FormationId usualFormation(const Army& army) { return readId<FormationId>(army, "formation"); }
void setUsualFormation(Army& army, FormationId formation) { writeId(army, "formation", formation); }
InfluenceId foeOf(const Army& army) { return readId<InfluenceId>(army, "foe"); }
void setFoe(Army& army, InfluenceId foe) { writeId(army, "foe", foe); }
