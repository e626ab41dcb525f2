/*
 * Defines the accessors of the four tables behind the advice on growing stronger.
 */
#include "config/StrongRow.h"

#include "core/utils/TableLoader.h"

TABLE(stronger, StrongTabRow)
TABLE(stronger_fight, StrongFightRow)
TABLE(stronger_zl, StrongModelRow)
TABLE(fight_compare, FightCompareRow)
