#pragma once

#include "core/utils/Conf.h"
#include "platform/base/Geometry.h"

#include <optional>

// An effect: effect/<id>/<id>.csprite. The content builder makes the files and this table.
struct EffectRow {
    int id = 0;
    int dirtype = 0;               // 1: an animation for each of five directions, one after the other
    int totalFrame = 0;            // in one animation
    float delay = 0.06f;           // seconds that a frame stays
    float scalex = 1, scaley = 1;  // 0 means 1, too
    float offsetX = 0, offsetY = 0;
    std::string ext;                  // the pack with this effect's file
    int replaceId = 0;                // the effect shown until the pack is installed
    std::optional<Rect> boundingbox;  // where it can be tapped, if it is a thing to gather
    std::optional<int> silhouette;    // 1: the replacement has the same shape
    RECORD(id, dirtype, totalFrame, delay, scalex, scaley, offsetX, offsetY, ext, replaceId, boundingbox, silhouette)

    // Frames count from 1.
    int first(int direction) const { return dirtype == 1 ? (direction - 1) * totalFrame + 1 : 1; }
    int last(int direction) const { return dirtype == 1 ? direction * totalFrame : totalFrame; }
};

namespace conf {
const Table<EffectRow>& effect();
}
