/*
 * Defines the accessor to the effects' frames, timing and placement.
 */
#include "config/EffectRow.h"

#include "core/utils/TableLoader.h"

TABLE(effect, EffectRow)
