#pragma once

class City;
class Hero;

/// Young people who want to serve the power of a place, drawn in the measure of its ruler. A draft stands
/// nowhere until it is enlisted.
Hero drawOfficer(const City& city);
Hero* enlist(const Hero& draft); ///< null where nobody rules
