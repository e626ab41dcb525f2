#pragma once

#include "core/utils/Conf.h"

// Petals or leaves that drift over a map.
struct SceneFlowerRow {
    int id = 0;  // the map's id in the table scene
    int effect = 0;
    RECORD(id, effect)
};

namespace conf {
const Table<SceneFlowerRow>& scene_flower();
}
