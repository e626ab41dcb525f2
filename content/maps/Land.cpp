/*
 * Turns the items of a recipe into fields of distances and paints the bare ground and the shadows
 * from them. The constructor fills the fields, grounds first and then the terraces that cut into
 * finished chasms. groundColour() and strokeAngle() read them to choose colour and direction for
 * the strokes of paintGround(). castShadow() gathers shade in a field of its own, which
 * paintShadows() softens and lays on the picture, so shadows have to be cast before it runs.
 */
#include "content/maps/Land.h"

namespace content::maps {

namespace {

// Draws a shape into a field, keeping the larger value; `measure` gives the distance at a point.
template <class Measure> void spread(Field& field, const std::vector<Vec2>& points, float reach, Measure measure) {
    // There must be at least one point. Because the larger value wins, shapes that overlap join
    // into one, in whatever order they come.
    Vec2 low = points[0], high = points[0];
    for (Vec2 p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    // The box is cut to the field; a shape far outside leaves an empty range. Points from x = 500
    // to 600 with a reach of 120 give cells 95 to 181.
    const int left = std::max(0, int((low.x - reach) / Field::step));
    const int right = std::min(field.width - 1, int((high.x + reach) / Field::step) + 1);
    const int top = std::max(0, int((low.y - reach) / Field::step));
    const int bottom = std::min(field.height - 1, int((high.y + reach) / Field::step) + 1);
    for (int j = top; j <= bottom; ++j) {
        for (int i = left; i <= right; ++i) {
            float& value = field.cell(i, j);
            value = std::max(value, measure(Vec2{float(i * Field::step), float(j * Field::step)}));
        }
    }
}

void spreadLine(Field& field, const std::vector<Vec2>& line, float width) {
    // At this reach the value has dropped to -120, with which the fields start, so the rim of the
    // box leaves no step. A width of 100 gives 50 on the line, 0 at its edge and -120 at 170
    // pixels.
    const float reach = width / 2 + 120;
    // Piece by piece, because a long line has a large bounding box.
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const std::vector<Vec2> piece{line[i], line[i + 1]};
        spread(field, piece, reach, [&](Vec2 p) { return width / 2 - distanceTo(piece, false, p); });
    }
}

void spreadArea(Field& field, const std::vector<Vec2>& outline) {
    spread(field, outline, 120,
           [&](Vec2 p) { return distanceTo(outline, true, p) * (inside(outline, p) ? 1.f : -1.f); });
}

std::vector<Vec2> oval(Vec2 centre, float rx, float ry) {
    std::vector<Vec2> outline;
    for (int i = 0; i < 40; ++i) {
        const float angle = i * fullTurn / 40;
        outline.push_back({centre.x + rx * std::cos(angle), centre.y + ry * std::sin(angle)});
    }
    return outline;
}

// A single point is an oval's centre; the numbers are its radii.
std::vector<Vec2> areaOf(const Item& item, bool isSoft) {
    if (item.points.size() == 1) return oval(item.points[0], item.number(0, 200), item.number(1, 120));
    return isSoft ? rounded(item.points, true) : item.points;
}
std::vector<Vec2> lineOf(const Item& item) { return rounded(item.points, false); }

void addRiver(Land& land, const Item& item) {
    // isLand() asks `water` alone, so a river has to be there too; `river` leaves out the ponds.
    for (Field* field : {&land.water, &land.river}) spreadLine(*field, lineOf(item), item.number(0, 160));
}

void addSquare(Land& land, const Item& item) {
    land.floors.push_back(areaOf(item, false));
    spreadArea(land.paving, land.floors.back());
}

struct Ground {
    std::string_view name;
    void (*add)(Land&, const Item&);
};
// Lambdas without captures turn into plain function pointers. A clearing shares the field of the
// paths, and a road that of the squares, but a road leaves no outline in `floors`.
constexpr Ground grounds[] = {
    {"path", [](Land& land, const Item& item) { spreadLine(land.path, lineOf(item), item.number(0, 100)); }},
    {"clearing", [](Land& land, const Item& item) { spreadArea(land.path, areaOf(item, true)); }},
    {"river", addRiver},
    {"pond", [](Land& land, const Item& item) { spreadArea(land.water, areaOf(item, true)); }},
    {"square", addSquare},
    {"road", [](Land& land, const Item& item) { spreadLine(land.paving, lineOf(item), item.number(0, 120)); }},
    {"chasm", [](Land& land, const Item& item) { spreadArea(land.chasm, areaOf(item, true)); }},
};

// A paved island in a chasm.
void addTerrace(Land& land, const Item& item) {
    spreadArea(land.paving, item.points);
    land.floors.push_back(item.points);
    // Cuts the paving out of the chasms. 50 pixels inside a chasm and 10 inside the terrace give
    // min(50, -10) = -10, solid ground; 20 pixels off the terrace gives 20, the distance to its
    // edge. Roads and squares are cut out as well, not just the new terrace.
    for (int j = 0; j < land.chasm.height; ++j) {
        for (int i = 0; i < land.chasm.width; ++i)
            land.chasm.cell(i, j) = std::min(land.chasm.cell(i, j), -land.paving.cell(i, j));
    }
}

}

// A value of -120 means far from everything. `path` is made first, and the other distance fields
// copy it while it is still empty.
Land::Land(const Recipe& recipe)
    : recipe(recipe), colours(paletteOf(recipe)), path(recipe.width, recipe.height, -120), water(path), river(path),
      paving(path), chasm(path), shadow(recipe.width, recipe.height, 0) {
    for (const Item& item : recipe.items) {
        if (const Ground* ground = findIn(grounds, item.kind, &Ground::name)) ground->add(*this, item);
    }
    // Needs a pass of its own: spread() keeps the larger value, so a chasm added after a terrace
    // would swallow it again.
    for (const Item& item : recipe.items) {
        if (item.kind == "terrace") addTerrace(*this, item);
    }
}

Ink Land::groundColour(float x, float y) const {
    const std::uint32_t seed = recipe.seed;
    // Large clear shapes: warm glades in cool land, their borders a few strokes wide.
    const float big = clouds(x / 620, y / 400, seed), medium = clouds(x / 240, y / 150, seed + 9);
    Ink colour = mix(colours.deep, colours.middle, smooth(0.34f, 0.50f, big * 0.8f + medium * 0.2f));
    colour = mix(colour, colours.sunny, smooth(0.52f, 0.70f, big * 0.7f + medium * 0.3f));
    colour = mix(colour, colours.cool, 0.75f * smooth(0.44f, 0.28f, big * 0.55f + medium * 0.45f));
    // Shifts the edges by up to 17 + 6 = 23 pixels either way, so that paths and shores look
    // ragged.
    const float wobble =
        (noise(x / 46, y / 34, seed + 20) - 0.5f) * 34 + (noise(x / 15, y / 11, seed + 21) - 0.5f) * 12;
    const float trodden = path.at(x, y) + wobble;
    colour = mix(colour, colours.pathEdge, 0.7f * smooth(-26, 2, trodden));
    colour = mix(colour, colours.path, smooth(-4, 30, trodden) * (0.82f + 0.18f * medium));
    return mix(colour, colours.shore, 0.8f * smooth(-46, -8, water.at(x, y) + wobble * 0.7f));
}

// Along paths and shores the brush follows them.
float Land::strokeAngle(Vec2 at, Dice& dice) const {
    float angle = (noise(at.x / 300, at.y / 220, recipe.seed + 30) - 0.5f) * 1.6f + dice.between(-0.25f, 0.25f);
    for (const Field* field : {&path, &water}) {
        // Further than 70 pixels from an edge, the field has no say. Water comes second, so it
        // wins where both are near.
        if (std::fabs(field->at(at.x, at.y)) >= 70) continue;
        // The stroke runs at right angles to the slope of the field. At an upright edge with
        // values rising to the right, `across` is 18 and `up` is 0, so atan2 gives a quarter turn:
        // along the edge.
        const float across = field->at(at.x + 9, at.y) - field->at(at.x - 9, at.y);
        const float up = field->at(at.x, at.y - 9) - field->at(at.x, at.y + 9);
        angle = std::atan2(across, up) + dice.between(-0.16f, 0.16f);
    }
    return angle;
}

// A guide first, then strokes that take their colour from it, large to small.
void Land::paintGround(Raster& canvas) const {
    Raster guide(path.width, path.height);
    for (int j = 0; j < guide.height; ++j) {
        for (int i = 0; i < guide.width; ++i)
            guide.at(i, j) = groundColour(float(i * Field::step), float(j * Field::step));
    }
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) canvas.at(x, y) = guide.at(x / Field::step, y / Field::step);
    }

    struct Layer {
        float dx, dy, length, width, strength, jitter;
    };
    Dice dice(recipe.seed + 1);
    const auto paintStroke = [&](const Layer& layer, Vec2 at) {
        const float light = 1 + dice.between(-layer.jitter, layer.jitter);
        // A stroke can be centred outside the canvas, so its place is clamped to the guide. Red
        // and blue also vary apart from green, which shifts the hue a little.
        const Ink colour =
            guide.at(std::clamp(int(at.x) / Field::step, 0, guide.width - 1),
                     std::clamp(int(at.y) / Field::step, 0, guide.height - 1)) *
            Ink{light * (1 + dice.between(-0.02f, 0.02f)), light, light * (1 + dice.between(-0.03f, 0.03f)), 1};
        const float angle = strokeAngle(at, dice), length = layer.length * dice.between(0.7f, 1.2f);
        bristle(canvas, at, length, layer.width, angle, colour, layer.strength, dice.below(8));
    };
    for (const Layer& layer : {Layer{52, 30, 190, 56, 0.8f, 0.035f}, Layer{24, 13, 84, 20, 0.75f, 0.035f},
                               Layer{15, 9, 34, 8, 0.55f, 0.05f}}) {
        for (float y = 0; y < canvas.height + layer.dy; y += layer.dy) {
            // A shift of up to one whole spacing hides the grid. Inside braces x is thrown before
            // y, which keeps the order of the dice fixed.
            for (float x = 0; x < canvas.width + layer.dx; x += layer.dx)
                paintStroke(layer, {x + dice.between(-layer.dx, layer.dx), y + dice.between(-layer.dy, layer.dy)});
        }
    }
}

void Land::castShadow(Vec2 at, float rx, float ry, float strength) {
    constexpr int step = Field::step;
    const int left = std::max(0, int((at.x - rx) / step)), top = std::max(0, int((at.y - ry) / step));
    const int right = std::min(shadow.width - 1, int((at.x + rx) / step) + 1);
    const int bottom = std::min(shadow.height - 1, int((at.y + ry) / step) + 1);
    for (int j = top; j <= bottom; ++j) {
        for (int i = left; i <= right; ++i) {
            // d is a squared distance, so full strength holds up to 0.55, about 74% of the radius.
            // Where shadows overlap, the darker one counts instead of their sum.
            const float u = (i * step - at.x) / rx, v = (j * step - at.y) / ry, d = u * u + v * v;
            if (d < 1) shadow.cell(i, j) = std::max(shadow.cell(i, j), strength * smooth(1, 0.55f, d));
        }
    }
}

void Land::blurShadows() {
    // Reads from a copy, or cells already blurred would leak into their neighbours.
    const Field sharp = shadow;
    const int width = shadow.width;
    for (int j = 1; j + 1 < shadow.height; ++j) {
        for (int i = 1; i + 1 < width; ++i) {
            const float* p = &sharp.values[std::size_t(j) * width + i];
            const float beside = p[-1] + p[1] + p[-width] + p[width];
            // The weights add up to 16, so even shade keeps its value. A lone cell of 0.8 becomes
            // 0.2, with 0.1 beside it and 0.05 at the corners.
            shadow.cell(i, j) =
                (p[0] * 4 + beside * 2 + p[-width - 1] + p[-width + 1] + p[width - 1] + p[width + 1]) / 16;
        }
    }
}

// Changes the shadow field itself, so a second call would blur it further.
void Land::paintShadows(Raster& canvas) {
    // Two small blurs take the steps out of the edges.
    for (int pass = 0; pass < 2; ++pass) blurShadows();
    // Shade turns towards plum instead of black.
    const Ink shade = colours.isCave ? Ink{0.66f, 0.62f, 0.74f, 1} : Ink{0.50f, 0.47f, 0.66f, 1};
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            const float ground = smooth(6, -6, chasm.at(float(x), float(y)));  // mist takes no shadow
            const float dark = shadow.at(float(x), float(y)) * ground;
            if (dark > 0.004f) canvas.at(x, y) *= mix(Ink{1, 1, 1, 1}, shade, dark);
        }
    }
}

}
