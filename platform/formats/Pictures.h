#pragma once
// Pictures in the content package. Names are those that layouts and code use: "qk.img.money01".

#include "platform/base/Geometry.h"

#include <string>
#include <vector>

// A picture on a sheet. Places on the sheet are in its pixels, from its upper left corner; all else in design units.
struct FrameRecord {
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;  // the picture without its empty border, on the sheet
    Vec2 offset;  // from the whole picture's lower-left corner to the part without the border
    Size size;    // of the whole picture
    RECORD(name, x, y, width, height, offset, size)
};

struct SheetRecord {
    std::string image;          // path in the package
    int width = 0, height = 0;  // of the image, in pixels
    float scale = 1;            // pixels per design unit
    std::vector<FrameRecord> frames;
    RECORD(image, width, height, scale, frames)
};

// ui/pictures.index: all sheets of the interface, so that every size is known before any image is there.
struct PictureIndex {
    std::vector<SheetRecord> sheets;
    RECORD(sheets)
};

// <name>.csprite: frames and their image in one file, for map tiles, models and effects. Paths.h has the names.
// Frames count from 1 and are named after their file: 300501001.png, 300501002.png. If there are five directions, their
// frames follow in the order up, right-up, right, right-down, down, equally many for each.
// The whole pictures of a figure, its clothes, mount and weapons fit on each other if their middles are aligned.
// offsetY (tables frame, effect) is the middle's height above the feet.
struct PackedSprite {
    SheetRecord sheet;  // `image` in it stays empty
    std::string image;  // a PNG or JPEG file's bytes
    RECORD(sheet, image)
};
