/*
 * Defines the accessor for the game master panel's ready-made commands.
 */
#include "config/GmCommandRow.h"

#include "core/utils/TableLoader.h"

TABLE(gm_command, GmCommandRow)
