/*
 * Provides the table of texts that the player reads.
 */
#include "config/LanguageRow.h"

#include "core/utils/TableLoader.h"

TABLE(language, LanguageRow)
