/*
 * Defines conf::scene(), whose rows hold each map's settings together with its NPCs, exits and
 * jumps.
 */
#include "config/SceneRow.h"

#include "core/utils/TableLoader.h"

TABLE(scene, SceneRow)
