#include "content/maps/Land.h"
#include <map>

namespace content::maps {

const Palette& paletteOf(const std::string& land) {
    static const std::map<std::string, Palette> palettes{
        {"meadow",
         {rgb(0xbfc06c), rgb(0x94ab5d), rgb(0x70935a), rgb(0x527d60), rgb(0xe2c894), rgb(0xa98d5c), rgb(0xd9cfb8),
          rgb(0xa89c8e), rgb(0x6f6a58), rgb(0x86c2ac), rgb(0x2f7488), rgb(0xb59a68), rgb(0x7fa3a0), rgb(0xd5e6dc),
          rgb(0xc9c0ae), rgb(0x5a5263), rgb(0x8aa657), 1.f}},
        {"mountain",
         {rgb(0xc2bd7c), rgb(0x98a568), rgb(0x73905f), rgb(0x557a66), rgb(0xd8c69c), rgb(0x9a8a66), rgb(0xcfcabb),
          rgb(0x9a968f), rgb(0x666656), rgb(0x8cc7bd), rgb(0x34788c), rgb(0xa7977a), rgb(0x6d98a4), rgb(0xdbe9e6),
          rgb(0xcfc6b4), rgb(0x565067), rgb(0x8ba25c), 0.8f}},
        {"autumn",
         {rgb(0xe0c070), rgb(0xc4a85c), rgb(0x9c9455), rgb(0x74805a), rgb(0xecd2a2), rgb(0xb08650), rgb(0xdfd0b4),
          rgb(0xae9a86), rgb(0x75654f), rgb(0x9cc4a8), rgb(0x3c7484), rgb(0xb89460), rgb(0xc79a88), rgb(0xf2dcc6),
          rgb(0xd4c2a8), rgb(0x62505c), rgb(0xb0a050), 1.f}},
        {"snow",
         {rgb(0xf2f0e8), rgb(0xdae2e4), rgb(0xbccbd6), rgb(0x9db2c6), rgb(0xc8baa2), rgb(0x8f8a86), rgb(0xc6c8ca),
          rgb(0x8f949e), rgb(0x5c6068), rgb(0xa8d6dc), rgb(0x3f7c9c), rgb(0xa9adb0), rgb(0x7f9cb8), rgb(0xe2ebf2),
          rgb(0xc6c6c8), rgb(0x4f5068), rgb(0xe8eef2), 0.15f}},
        {"waste",
         {rgb(0xd2b87e), rgb(0xb9a06c), rgb(0x9a8c62), rgb(0x7c7a60), rgb(0xdcc08e), rgb(0x977850), rgb(0xcdbfa6),
          rgb(0x9c8e7e), rgb(0x665a4c), rgb(0x92b0a0), rgb(0x3e6874), rgb(0xa78c62), rgb(0xa8948a), rgb(0xe6d8c4),
          rgb(0xc6b8a2), rgb(0x584c58), rgb(0x9a9458), 0.45f}},
        {"cavern",
         {rgb(0x6d5a6b), rgb(0x56475e), rgb(0x453a53), rgb(0x362f49), rgb(0x7d6871), rgb(0x4a3b4e), rgb(0x97898f),
          rgb(0x625868), rgb(0x2a2033), rgb(0x3fa3a5), rgb(0x153f5c), rgb(0x5a4a58), rgb(0x33284a), rgb(0x120d1e),
          rgb(0x8b7a8a), rgb(0x2b2138), rgb(0x4c6a72), 0.f}},
    };
    const auto found = palettes.find(land);
    return found == palettes.end() ? palettes.at("meadow") : found->second;
}

namespace {

// Draws a shape into a field, keeping the larger value; `measure` gives the distance at a point.
template <class Measure> void spread(Field& field, const std::vector<Vec2>& points, float reach, Measure measure) {
    Vec2 low = points[0], high = points[0];
    for (Vec2 p : points)
        low = {std::min(low.x, p.x), std::min(low.y, p.y)}, high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    const int i0 = std::max(0, int((low.x - reach) / Field::step)),
              i1 = std::min(field.width - 1, int((high.x + reach) / Field::step) + 1);
    const int j0 = std::max(0, int((low.y - reach) / Field::step)),
              j1 = std::min(field.height - 1, int((high.y + reach) / Field::step) + 1);
    for (int j = j0; j <= j1; ++j)
        for (int i = i0; i <= i1; ++i) {
            float& value = field.cell(i, j);
            value = std::max(value, measure(Vec2{float(i * Field::step), float(j * Field::step)}));
        }
}

void spreadLine(Field& field, const std::vector<Vec2>& line, float width) {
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
    std::vector<Vec2> out;
    for (int i = 0; i < 40; ++i)
        out.push_back({centre.x + rx * std::cos(i * 0.15708f), centre.y + ry * std::sin(i * 0.15708f)});
    return out;
}

}

Land::Land(const Recipe& r)
    : recipe(r), colours(paletteOf(r.land)), path(r.width, r.height, -120), water(path), river(path), paving(path),
      chasm(path), shadow(r.width, r.height, 0) {
    for (const Item& item : r.items) {
        if (item.points.empty()) continue;
        // A single point is an oval's centre; numbers are its radii.
        const bool isOval = item.points.size() == 1;
        const auto area = [&](bool soft) {
            return isOval ? oval(item.points[0], item.number(0, 200), item.number(1, 120))
                   : soft ? rounded(item.points, true)
                          : item.points;
        };
        if (item.kind == "path") spreadLine(path, rounded(item.points, false), item.number(0, 100));
        else if (item.kind == "clearing") spreadArea(path, area(true));
        else if (item.kind == "river")
            for (Field* field : {&water, &river}) spreadLine(*field, rounded(item.points, false), item.number(0, 160));
        else if (item.kind == "pond") spreadArea(water, area(true));
        else if (item.kind == "square") floors.push_back(area(false)), spreadArea(paving, floors.back());
        else if (item.kind == "road") spreadLine(paving, rounded(item.points, false), item.number(0, 120));
        else if (item.kind == "chasm") spreadArea(chasm, area(true));
    }
    // Terraces are paved islands in a chasm.
    for (const Item& item : r.items)
        if (item.kind == "terrace") {
            spreadArea(paving, item.points), floors.push_back(item.points);
            for (int j = 0; j < chasm.height; ++j)
                for (int i = 0; i < chasm.width; ++i) chasm.cell(i, j) = std::min(chasm.cell(i, j), -paving.cell(i, j));
        }
}

Colour Land::groundColour(float x, float y) const {
    const std::uint32_t seed = recipe.seed;
    // Large clear shapes: warm glades in cool land, their borders a few strokes wide.
    const float big = clouds(x / 620, y / 400, seed), medium = clouds(x / 240, y / 150, seed + 9);
    Colour c = mix(colours.deep, colours.middle, smooth(0.34f, 0.50f, big * 0.8f + medium * 0.2f));
    c = mix(c, colours.sunny, smooth(0.52f, 0.70f, big * 0.7f + medium * 0.3f));
    c = mix(c, colours.cool, 0.75f * smooth(0.44f, 0.28f, big * 0.55f + medium * 0.45f));
    const float wobble =
        (noise(x / 46, y / 34, seed + 20) - 0.5f) * 34 + (noise(x / 15, y / 11, seed + 21) - 0.5f) * 12;
    const float trodden = path.at(x, y) + wobble;
    c = mix(c, colours.pathEdge, 0.7f * smooth(-26, 2, trodden));
    c = mix(c, colours.path, smooth(-4, 30, trodden) * (0.82f + 0.18f * medium));
    c = mix(c, colours.shore, 0.8f * smooth(-46, -8, water.at(x, y) + wobble * 0.7f));
    return c;
}

void Land::paintGround(Canvas& c) const {
    // A guide first, then strokes that take their colour from it, large to small.
    Canvas guide(path.width, path.height);
    for (int j = 0; j < guide.height; ++j)
        for (int i = 0; i < guide.width; ++i)
            guide.at(i, j) = groundColour(float(i * Field::step), float(j * Field::step));
    const auto look = [&](float x, float y) {
        return guide.at(std::clamp(int(x) / Field::step, 0, guide.width - 1),
                        std::clamp(int(y) / Field::step, 0, guide.height - 1));
    };
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) c.at(x, y) = guide.at(x / Field::step, y / Field::step);

    struct Layer {
        float dx, dy, length, width, strength, jitter;
    };
    Dice dice(recipe.seed + 1);
    for (const Layer& l : {Layer{52, 30, 190, 56, 0.8f, 0.035f}, Layer{24, 13, 84, 20, 0.75f, 0.035f},
                           Layer{15, 9, 34, 8, 0.55f, 0.05f}})
        for (float y = 0; y < c.height + l.dy; y += l.dy)
            for (float x = 0; x < c.width + l.dx; x += l.dx) {
                const Vec2 at{x + dice.between(-l.dx, l.dx), y + dice.between(-l.dy, l.dy)};
                const float light = 1 + dice.between(-l.jitter, l.jitter);
                const Colour colour = look(at.x, at.y) * Colour{light * (1 + dice.between(-0.02f, 0.02f)), light,
                                                                light * (1 + dice.between(-0.03f, 0.03f)), 1};
                float turn =
                    (noise(at.x / 300, at.y / 220, recipe.seed + 30) - 0.5f) * 1.6f + dice.between(-0.25f, 0.25f);
                for (const Field* f : {&path, &water})  // along paths and shores the brush follows them
                    if (std::fabs(f->at(at.x, at.y)) < 70)
                        turn = std::atan2(f->at(at.x + 9, at.y) - f->at(at.x - 9, at.y),
                                          f->at(at.x, at.y - 9) - f->at(at.x, at.y + 9)) +
                               dice.between(-0.16f, 0.16f);
                bristle(c, at, l.length * dice.between(0.7f, 1.2f), l.width, turn, colour, l.strength, dice.below(8));
            }
}

void Land::castShadow(Vec2 at, float rx, float ry, float strength) {
    const int s = Field::step;
    for (int j = std::max(0, int((at.y - ry) / s)); j <= std::min(shadow.height - 1, int((at.y + ry) / s) + 1); ++j)
        for (int i = std::max(0, int((at.x - rx) / s)); i <= std::min(shadow.width - 1, int((at.x + rx) / s) + 1);
             ++i) {
            const float u = (i * s - at.x) / rx, v = (j * s - at.y) / ry, d = u * u + v * v;
            if (d < 1) shadow.cell(i, j) = std::max(shadow.cell(i, j), strength * smooth(1, 0.55f, d));
        }
}

void Land::paintShadows(Canvas& c) {
    // Two small blurs take the steps out of the edges.
    for (int pass = 0; pass < 2; ++pass) {
        Field soft = shadow;
        for (int j = 1; j + 1 < shadow.height; ++j)
            for (int i = 1; i + 1 < shadow.width; ++i) {
                const float* p = &shadow.values[std::size_t(j) * shadow.width + i];
                const int w = shadow.width;
                soft.cell(i, j) =
                    (p[0] * 4 + (p[-1] + p[1] + p[-w] + p[w]) * 2 + p[-w - 1] + p[-w + 1] + p[w - 1] + p[w + 1]) / 16;
            }
        shadow = soft;
    }
    // Shade turns towards plum instead of black.
    const Colour shade =
        colours.grass > 0 ? Colour{0.50f, 0.47f, 0.66f, 1} : Colour{0.66f, 0.62f, 0.74f, 1};  // caves have no sun
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            const float ground = smooth(6, -6, chasm.at(float(x), float(y)));  // mist takes no shadow
            const float s = shadow.at(float(x), float(y)) * ground;
            if (s > 0.004f) c.at(x, y) *= mix(Colour{1, 1, 1, 1}, shade, s);
        }
}

}
