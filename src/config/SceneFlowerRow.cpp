/*
 * Defines conf::scene_flower(), which links maps to their drifting effects.
 */
#include "config/SceneFlowerRow.h"

#include "core/utils/TableLoader.h"

TABLE(scene_flower, SceneFlowerRow)
