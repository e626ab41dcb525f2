#pragma once
// What the content package holds of pictures. Names are those that layouts and code use: "qk.img.money01".

#include "platform/base/Geometry.h"

#include <string>
#include <vector>

// A picture on a sheet. Places on the sheet are in its pixels, from its upper left corner; all else in design units.
struct FrameRecord {
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;    // what is left of the picture after its empty border was cut off
    Vec2 offset;                                // from the whole picture's lower-left corner to what is left
    Size size;                                  // of the whole picture
    RECORD(name, x, y, width, height, offset, size)
};

struct SheetRecord {
    std::string image;                          // path in the package
    int width = 0, height = 0;                  // of the image, in pixels
    float scale = 1;                            // pixels in a unit
    std::vector<FrameRecord> frames;
    RECORD(image, width, height, scale, frames)
};

// ui/pictures.index: all sheets of the interface, so that every size is known before any image is there.
struct PictureIndex {
    std::vector<SheetRecord> sheets;
    RECORD(sheets)
};

// <name>.csprite: frames and their image in one file, for map tiles, models and effects.
struct PackedSprite {
    SheetRecord sheet;                          // its `image` stays empty
    std::string image;                          // a PNG or JPEG file's bytes
    RECORD(sheet, image)
};
