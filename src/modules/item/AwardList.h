#pragma once
// Lists of awards, for client and server.

#include "protocol/Award.h"

struct BagUnit;

BagUnit toUnit(const Award& award);  // without container and position

Awards mergeSame(const Awards& awards);         // keeps the order of the first ones
Awards doubled(Awards awards, bool on = true);  // while rewards are double; titles never are
