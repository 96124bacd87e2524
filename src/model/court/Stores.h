#pragma once
#include "core/Id.h"
#include <string>

class Speciality;

/// What the stores of a power still hold. A good that is made, bought or seized beyond that is no gain, so no
/// form may promise it.
int roomFor(const std::string& goods, InfluenceId power);
int mostOf(const std::string& goods, InfluenceId power); ///< that all its places can store together

/// How much more of a good is stored every ten days, for so many times ten, if its makers work harder by this
/// share. Where the store would fill up anyway it is less than they make.
double gainedBy(double share, const Speciality& stock, int rounds);
