/*
 * Defines the table that maps sound ids to their files.
 */
#include "config/AudioRow.h"

#include "core/utils/TableLoader.h"

TABLE(audio, AudioRow)
