/*
 * Gives out the shared viewer, and treats a map without a scene row as normal.
 */
#include "qkgame/view/render/Viewer.h"

#include "config/SceneRow.h"
#include "core/Kept.h"

Viewer& viewer() { return kept<Viewer>(); }

BattleDefine::MapType Viewer::mapType() const {
    const SceneRow* scene = conf::scene().find(mapId());
    return scene ? BattleDefine::MapType(scene->maptype) : BattleDefine::MAP_TYPE_NORMAL;
}
