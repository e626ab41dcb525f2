/*
 * Defines the accessor for the stones of the exploration's board.
 */
#include "config/ExplorationRow.h"

#include "core/utils/TableLoader.h"

TABLE(exploration_data, ExplorationRow)
