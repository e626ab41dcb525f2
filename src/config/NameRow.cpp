/*
 * Provides the parts of random names, and the sensitive words.
 */
#include "config/NameRow.h"

#include "core/utils/TableLoader.h"

TABLE(RandomName, NameRow)
TABLE(SensitiveWord, SensitiveRow)
