#pragma once

#include "core/utils/Conf.h"
#include "platform/base/Geometry.h"

#include <optional>

// An action's file holds `frames` frames for each of five directions, one direction after the other.
struct FrameAction {
    std::string name;  // "stand", "move", "jump_1", ...: the keys of MODEL_RES_ACTION_NAME
    int frames = 0;
    float delay = 0.1f;  // seconds that a frame stays
    int fileNum = 0;     // 0: one file
    RECORD(name, frames, delay, fileNum)

    // `direction` is 1 to 5. Frames count from 1.
    int first(int direction) const { return (direction - 1) * frames + 1; }
    int last(int direction) const { return direction * frames; }
};

// A figure: the files below model/<id>. The content builder makes this table with them.
struct FrameRow {
    int id = 0;
    int scale = 100;                 // percent; 0 means 100, too
    std::string ext;                 // the pack with its files
    int replaceId = 0;               // the figure that is shown until the pack is installed
    float offsetX = 0, offsetY = 0;  // the middle of the pictures, relative to the feet
    float hurtEffectOffsetY = 0;
    std::optional<Rect> boundingbox;  // the area where it can be touched; none: the area of its pictures
    std::vector<FrameAction> frame;
    RECORD(id, scale, ext, replaceId, offsetX, offsetY, hurtEffectOffsetY, boundingbox, frame)

    const FrameAction* action(std::string_view name) const { return findIn(frame, name, &FrameAction::name); }
};

namespace conf {
const Table<FrameRow>& frame();
}
