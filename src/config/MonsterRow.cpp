/*
 * Provides the table shared by monsters, NPCs and things to gather.
 */
#include "config/MonsterRow.h"

#include "core/utils/TableLoader.h"

TABLE(monster, MonsterRow)
