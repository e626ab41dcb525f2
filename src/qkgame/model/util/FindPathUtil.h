#pragma once
// Ways on the current map: findPathUtil().areaFindPath(from, to). The scene model gives it each map that is entered.

#include "core/Kept.h"
#include "core/utils/FindPath.h"

inline FindPath& findPathUtil() { return kept<FindPath>(); }
