#include "model/city/Ambition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

int ambitionOf(const Influence* power) {
    Hero* ruler = power ? power->Leader() : nullptr;
    if (!ruler) return 0;
    const std::string& code = ruler->AmbitionID.text();
    return code.size() == 2 && code[0] == 'A' && code[1] >= '1' && code[1] <= '5' ? code[1] - '0' : 0;
}
