#pragma once
// What client and server do with lists of awards.

#include "protocol/Award.h"

struct BagUnit;

BagUnit toUnit(const Award& award);  // as one that lies in no container

Awards mergeSame(const Awards& awards);         // each where it stood first
Awards doubled(Awards awards, bool on = true);  // while rewards are double; titles never are
