#pragma once

#include "core/utils/Conf.h"

// A map, as a place in the game's world.
struct SceneRow {
    int id = 0;
    std::string name;
    int resid = 0;                          // of its picture and ground: map/<resid>
    std::string music;                      // a sound's id
    RECORD(id, name, resid, music)
};
namespace conf { const Table<SceneRow>& scene(); }
