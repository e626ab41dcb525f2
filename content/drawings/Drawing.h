#pragma once
// The large figures of windows: pieces, drawn with curves, that sway on bones. docs/drawings.md describes the language.
// x goes to the right of the figure's axis, y down.

#include "content/builder/Kind.h"
#include "content/shared/Image.h"
#include "content/shared/Palette.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace content::drawings {

struct Paint {
    Color top, bottom;           // the colours at the top and the bottom of each shape
    std::optional<Color> shade;  // multiplies the colour on the side away from the light
};

using Outline = std::vector<Vec2>;  // closed, in steps too small to be seen

struct Stroke {  // a filled outline
    enum Kind { shape, flat, on, glow } kind = shape;
    Paint paint;
    Outline outline;
};

struct Bone {
    std::string name;
    int parent = -1;
    Vec2 at;
    float sway = 0, bob = 0, lag = 0;  // degrees, units, fraction of a swing
    bool blinks = false;
};

struct Piece {
    int bone = 0;
    std::vector<Stroke> strokes;
};

struct Still {  // a part of the drawing as a picture file
    std::string file;
    Rect part;
    float scale = 1;
    bool round = false;
};

struct Drawing {
    std::string skeleton;  // path of the skeleton's files without their endings; "": only stills
    float size = 1;        // screen units for one unit of the drawing
    std::vector<Bone> bones;
    std::vector<Piece> pieces;  // back-most first
    std::vector<Still> stills;
};

Drawing readDrawing(Work&, const std::string& file);

Rect boundsOf(const Piece&);                  // with room for its lines
Image paintPiece(const Piece&, float scale);  // within those bounds; scale: pixels per unit
// `time`: seconds into the movement; negative: not moved
Image paintStill(const Drawing&, const Still&, float time = -1);

constexpr double swingSeconds = 2.4;
double swingOf(const Bone&, double seconds);  // -1 to 1

}
