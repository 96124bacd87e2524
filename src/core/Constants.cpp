#include "core/Constants.h"

const RoundSpeed& roundSpeed(int doRunning) {
    static constexpr RoundSpeed speeds[] = {
        {20, 50, 48, 0.2}, {100, 200, 36, 0.5}, {50, 100, 48, 0.35}, {20, 50, 48, 0.2}};
    return speeds[doRunning < 0 || doRunning > 3 ? 1 : doRunning];
}
