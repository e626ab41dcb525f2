#pragma once
// Lists of awards, for client and server.

#include "protocol/Award.h"

struct BagUnit;

BagUnit toUnit(const Award& award);  // without container and position

Awards mergeSame(const Awards& awards);         // adds up awards of the same item, at the place of the first one
Awards doubled(Awards awards, bool on = true);  // doubles all awards but titles; `on` false: changes nothing
