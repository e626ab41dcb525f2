/*
 * Fetches through kept() the table that features fill and worlds read.
 */
#include "qkgame/WorldNeeds.h"

#include "core/Kept.h"

WorldNeeds& worldNeeds() { return kept<WorldNeeds>(); }
