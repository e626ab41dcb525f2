/*
 * Defines the accessor through which other code reads the buff rows.
 */
#include "config/BuffRow.h"

#include "core/utils/TableLoader.h"

TABLE(buff_data, BuffRow)
