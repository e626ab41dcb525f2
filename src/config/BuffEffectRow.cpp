/*
 * Defines the table of what buffs do to their target.
 */
#include "config/BuffEffectRow.h"

#include "core/utils/TableLoader.h"

TABLE(buff_effect, BuffEffectRow)
