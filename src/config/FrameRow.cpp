/*
 * Defines the accessor for the figures' frame counts, delays and offsets.
 */
#include "config/FrameRow.h"

#include "core/utils/TableLoader.h"

TABLE(frame, FrameRow)
