/*
 * Defines conf::song(), the table of songs with their verses and melodies.
 */
#include "config/SongRow.h"

#include "core/utils/TableLoader.h"

TABLE(song, SongRow)
