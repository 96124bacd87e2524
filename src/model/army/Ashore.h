#pragma once
class Army;
class City;

/// On water men strike badly and are easily hit. So whoever besieges a place first goes on to dry ground from
/// where he reaches its walls, if his way leads there or it lies beside. True while there is some to go to;
/// his way leads there then.
bool goesAshore(Army& army, const City& place);
