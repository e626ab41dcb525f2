#pragma once
// Many pictures on few sheets: empty borders are cut off, equal pictures share a place, and the outermost pixels are
// repeated once, so that a scaled picture has no seams.

#include "content/shared/Image.h"
#include "platform/formats/Pictures.h"

namespace content {

struct Picture {
    std::string name;
    Image image;
};

struct Sheet {
    SheetRecord record;  // the caller sets its `image`, the path
    Image image;
};

// `scale`: pixels per design unit. `largest`: the longest side of a sheet in pixels.
std::vector<Sheet> makeSheets(const std::vector<Picture>& pictures, float scale, int largest = 2048);

// The bytes of a .csprite file: all pictures on one sheet, whose image `encode` writes. Fails if they need more than
// one.
std::string packedSprite(const std::vector<Picture>& pictures, float scale = 1,
                         std::string (*encode)(const Image&) = png);
}
