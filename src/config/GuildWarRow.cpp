/*
 * Defines the accessor for the guild war's awards by score.
 */
#include "config/GuildWarRow.h"

#include "core/utils/TableLoader.h"

TABLE(gang_hegemony_award, HegemonyAwardRow)
