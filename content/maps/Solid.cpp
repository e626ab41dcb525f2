/*
 * Builds bodies from coloured triangles and draws them with light, shadow and ink lines. The
 * building methods all end in triangle, which appends to `faces`; `part` numbers the surfaces, so
 * that lines run between them but not across one. bounds, castShadow and paint read that list, so
 * building and turning come first. paint makes a View, which keeps the nearest face for each
 * sample and asks a SunView, made from the same faces, what the sun reaches. fill is the shared
 * loop over a triangle's pixels for the picture, the sun's view and the shadow on the land.
 */
#include "content/maps/Solid.h"

namespace content::maps {

// Corners go clockwise as seen from outside, which makes the normal point outwards; hiding and
// lighting depend on that. Triangles without area are dropped, so callers may let corners
// coincide, as column does at the middle of its top.
void Solid::triangle(Corner a, Corner b, Corner c, Stuff stuff, Ink colour) {
    const Vec3 normal = (b.at - a.at).cross(c.at - a.at);
    if (normal.length() > 1e-4f) faces.push_back({a, b, c, normal.unit(), stuff, part, colour});
}

// u and v are lengths, not shares, so a pattern keeps its scale on large and small faces. Both
// triangles get the same part, or a line could run along the diagonal.
void Solid::quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Stuff stuff, Ink colour) {
    const float width = (b - a).length(), height = (d - a).length();
    ++part;
    triangle({a, 0, 0}, {b, width, 0}, {c, width, height}, stuff, colour);
    triangle({a, 0, 0}, {c, width, height}, {d, 0, height}, stuff, colour);
}

// No underside is built. Stuff::none for `top` means the same stuff as the sides.
void Solid::box(Vec3 low, Vec3 high, Stuff stuff, Ink colour, Stuff top) {
    const auto [left, back, bottom] = low;
    const auto [right, front, up] = high;
    quad({left, front, up}, {right, front, up}, {right, front, bottom}, {left, front, bottom}, stuff, colour);
    quad({right, back, up}, {left, back, up}, {left, back, bottom}, {right, back, bottom}, stuff, colour);
    quad({left, back, up}, {left, front, up}, {left, front, bottom}, {left, back, bottom}, stuff, colour);
    quad({right, front, up}, {right, back, up}, {right, back, bottom}, {right, front, bottom}, stuff, colour);
    quad({left, back, up}, {right, back, up}, {right, front, up}, {left, front, up}, top == Stuff::none ? stuff : top,
         colour);
}

// Lays a grid over a shape given by u and v from 0 to 1. Neighbouring cells ask for the same u and
// v at shared corners, so no cracks open, and the whole grid is one part, so no lines show between
// cells.
void Solid::sheet(int columns, int rows, const std::function<Corner(float, float)>& shape, Stuff stuff, Ink colour) {
    ++part;
    for (int j = 0; j < rows; ++j) {
        for (int i = 0; i < columns; ++i) {
            const float left = float(i) / columns, right = float(i + 1) / columns;
            const float top = float(j) / rows, bottom = float(j + 1) / rows;
            const Corner a = shape(left, top), b = shape(right, top);
            const Corner c = shape(right, bottom), d = shape(left, bottom);
            triangle(a, b, c, stuff, colour);
            triangle(a, c, d, stuff, colour);
        }
    }
}

// A negative topRadius makes a straight column and 0 a cone, whose top then has no area and adds
// no faces.
void Solid::column(Vec3 foot, float radius, float height, Stuff stuff, Ink colour, float topRadius) {
    if (topRadius < 0) topRadius = radius;
    const int sides = radius > 24 ? 30 : 14;
    sheet(sides, 1, [&](float u, float v) {
        // The minus makes the corners run clockwise from outside; with a plus the normals would
        // point inwards.
        const float angle = -u * fullTurn, reach = topRadius + (radius - topRadius) * v;
        return Corner{foot + Vec3{std::cos(angle) * reach, std::sin(angle) * reach, height * (1 - v)},
                      u * fullTurn * radius, v * height};
    }, stuff, colour);
    sheet(sides, 1, [&](float u, float v) {
        const float angle = -u * fullTurn;
        return Corner{foot + Vec3{std::cos(angle) * topRadius * v, std::sin(angle) * topRadius * v, height}, 0, v};
    }, stuff, colour);
}

// Turns about the upright axis through the solid's origin. Normals are stored, so they must turn
// too. Faces added afterwards are not turned.
void Solid::turn(float angle) {
    const float cos = std::cos(angle), sin = std::sin(angle);
    for (Face& face : faces) {
        for (Vec3* p : {&face.a.at, &face.b.at, &face.c.at, &face.normal})
            *p = {p->x * cos - p->y * sin, p->x * sin + p->y * cos, p->z};
    }
}

void Solid::bounds(Vec2& low, Vec2& high) const {
    // Leaves room for the outline, which View draws up to 3 samples, or 1.5 pixels, outside the
    // faces.
    constexpr float margin = 6;
    low = {1e9f, 1e9f};
    high = {-1e9f, -1e9f};
    for (const Face& face : faces) {
        for (const Corner* corner : {&face.a, &face.b, &face.c}) {
            const Vec2 p = toScreen(corner->at);
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
    }
    low = low - Vec2{margin, margin};
    high = high + Vec2{margin, margin};
}

namespace {

// Visits each pixel of a triangle, with the weights of the corners.
template <class Visit> void fill(Vec2 a, Vec2 b, Vec2 c, int width, int height, Visit visit) {
    // Twice the area, with a sign. The weights are divided by it, so they are positive inside for
    // either direction of the corners.
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::fabs(area) < 1e-5f) return;
    const int left = std::max(0, int(std::min({a.x, b.x, c.x})));
    const int right = std::min(width - 1, int(std::max({a.x, b.x, c.x})) + 1);
    const int top = std::max(0, int(std::min({a.y, b.y, c.y})));
    const int bottom = std::min(height - 1, int(std::max({a.y, b.y, c.y})) + 1);
    const float inverse = 1 / area;
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) {
            // Measured at the middle of the pixel: for (0, 0), (4, 0), (0, 4) the first pixel gets
            // 0.5 * 4 / 16 = 0.125 for b and for c, which leaves 0.75 for a.
            const float px = x + 0.5f, py = y + 0.5f;
            const float ofB = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) * inverse;
            const float ofC = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) * inverse;
            const float ofA = 1 - ofB - ofC;
            // The small allowance lets both neighbours visit a pixel on their shared edge, so that
            // rounding leaves no hole.
            if (ofA >= -1e-4f && ofB >= -1e-4f && ofC >= -1e-4f) visit(x, y, ofA, ofB, ofC);
        }
    }
}

// A shadow map: the depths as seen from the sun.
class SunView {
public:
    explicit SunView(const std::vector<Solid::Face>& faces) {
        float reach = 1;
        for (const Solid::Face& face : faces) reach = std::max(reach, face.a.at.length());
        size_ = int(reach * 2 * scale) + 8;
        depth_.assign(std::size_t(size_) * size_, -1e9f);
        for (const Solid::Face& face : faces) {
            const Vec3 a = face.a.at, b = face.b.at, c = face.c.at;
            const Vec3 depth{a.dot(towardsSun), b.dot(towardsSun), c.dot(towardsSun)};
            fill(place(a), place(b), place(c), size_, size_, [&](int x, int y, float ofA, float ofB, float ofC) {
                float& nearest = depth_[std::size_t(y) * size_ + x];
                nearest = std::max(nearest, depth.x * ofA + depth.y * ofB + depth.z * ofC);
            });
        }
    }

    float lit(Vec3 p) const {  // 0..1; softer at the edge of a shadow
        const Vec2 middle = place(p);
        // Only something at least 7 nearer to the sun puts this point in shadow, or the coarse
        // cells would make surfaces shade themselves.
        const float depth = p.dot(towardsSun) + 7;
        float sum = 0;
        for (int j = -1; j <= 1; ++j) {
            for (int i = -1; i <= 1; ++i) {
                const int x = int(middle.x + i * 0.9f), y = int(middle.y + j * 0.9f);
                const bool isOutside = x < 0 || y < 0 || x >= size_ || y >= size_;
                // Cells outside the map count as lit. If 3 of the 9 cells are covered, the result
                // is 6 / 9, about 0.67.
                sum += isOutside || depth_[std::size_t(y) * size_ + x] < depth;
            }
        }
        return sum / 9;
    }

private:
    static constexpr float scale = 0.5f;

    Vec2 place(Vec3 p) const { return {p.dot(right_) * scale + size_ / 2.f, p.dot(up_) * scale + size_ / 2.f}; }

    const Vec3 right_ = Vec3{0, 0, 1}.cross(towardsSun).unit(), up_ = towardsSun.cross(right_);
    int size_ = 0;
    std::vector<float> depth_;
};

// A solid as the eye sees it, twice as fine as the picture, so that edges come out smooth.
class View {
public:
    View(const std::vector<Solid::Face>& faces, int width, int height, Vec2 foot)
        : width_(width * 2), height_(height * 2), foot_(foot), samples_(std::size_t(width_) * height_), sun_(faces) {
        const auto place = [&](Vec3 p) { return (toScreen(p) + foot) * 2; };
        for (const Solid::Face& face : faces) {
            // Back faces are hidden, except under upswept roofs.
            if (face.normal.dot(towardsEye) <= 0 && face.stuff != Stuff::tiles) continue;
            const Solid::Corner &a = face.a, &b = face.b, &c = face.c;
            const Vec3 depths{a.at.dot(towardsEye), b.at.dot(towardsEye), c.at.dot(towardsEye)};
            fill(place(a.at), place(b.at), place(c.at), width_, height_,
                 [&](int x, int y, float ofA, float ofB, float ofC) {
                Sample& sample = samples_[std::size_t(y) * width_ + x];
                const float depth = depths.x * ofA + depths.y * ofB + depths.z * ofC;
                // The greatest depth is nearest to the eye; at equal depths the earlier face
                // stays. Samples point into `faces`, so that list must not change while the View
                // is in use.
                if (depth > sample.depth)
                    sample = {depth, a.u * ofA + b.u * ofB + c.u * ofC, a.v * ofA + b.v * ofB + c.v * ofC, &face};
            });
        }
    }

    // Averages four samples. Empty ones count as zeros, so colour and opacity shrink together, and
    // paint can add the result without multiplying by the opacity again.
    Ink pixel(int x, int y) const {
        return (colourAt(x * 2, y * 2) + colourAt(x * 2 + 1, y * 2) + colourAt(x * 2, y * 2 + 1) +
                colourAt(x * 2 + 1, y * 2 + 1)) *
               0.25f;
    }

private:
    struct Sample {
        float depth = -1e9f, u = 0, v = 0;
        const Solid::Face* face = nullptr;  // nullptr: nothing is here
    };

    const Sample* find(int x, int y) const {  // nullptr: outside, or nothing is there
        if (x < 0 || y < 0 || x >= width_ || y >= height_) return nullptr;
        const Sample& sample = samples_[std::size_t(y) * width_ + x];
        return sample.face ? &sample : nullptr;
    }

    Ink colourAt(int x, int y) const {
        const Sample* sample = find(x, y);
        if (!sample) return isBeside(x, y) ? plum * 0.78f : Ink{};  // an outline, lighter than that of figures
        const Solid::Face& face = *sample->face;
        Ink colour = materialColour(face.stuff, face.colour, sample->u, sample->v);
        // Only tiles get here with a back face: the underside of a roof, which shows no pattern.
        if (face.normal.dot(towardsEye) <= 0) colour = mix(shaded(face.colour, 0.35f), plum, 0.4f);
        colour = face.stuff == Stuff::glow ? glowing(colour, face) : lit(colour, *sample, x, y);
        return mix(colour, plum, inkAt(*sample, x, y));
    }

    bool isBeside(int x, int y) const {
        // Diagonal steps are one shorter, which rounds the outline. At r = 1 they ask for the
        // sample itself, which colourAt has already found empty.
        for (int r = 1; r <= 3; ++r) {
            for (auto [i, j] : {std::pair{r, 0},
                                {-r, 0},
                                {0, r},
                                {0, -r},
                                {r - 1, r - 1},
                                {1 - r, r - 1},
                                {r - 1, 1 - r},
                                {1 - r, 1 - r}})
                if (find(x + i, y + j)) return true;
        }
        return false;
    }

    // Lamps and crystals are brightest where they face the eye.
    static Ink glowing(Ink colour, const Solid::Face& face) {
        const float facing = face.normal.dot(towardsEye);
        return mix(shaded(colour, 0.80f), mix(colour, rgb(0xffe9b0), 0.42f), smooth(0.35f, 0.95f, facing));
    }

    Ink lit(Ink colour, const Sample& sample, int x, int y) const {
        const Solid::Face& face = *sample.face;
        const float across = (x + 0.5f) / 2 - foot_.x, down = (y + 0.5f) / 2 - foot_.y;
        const Vec3 at = Vec3{across, down * groundScale, -down * heightScale} + towardsEye * sample.depth;
        const float facing = face.normal.dot(towardsSun);
        // Full shadow leaves 0.45 of the light. The point is lifted 4 off its face to keep the
        // face from shading itself.
        const float light = smooth(-0.15f, 0.75f, facing) * (0.45f + 0.55f * sun_.lit(at + face.normal * 4));
        colour *= mix(Ink{0.57f, 0.50f, 0.66f, 1}, Ink{1.10f, 1.04f, 0.94f, 1}, light);
        if (face.stuff == Stuff::lacquer || face.stuff == Stuff::gold || face.stuff == Stuff::fret) {  // polish
            const float shine = std::max(0.f, face.normal.dot((towardsEye + towardsSun).unit()));
            colour = mix(colour, inkOf(colors::goldWhite), 0.5f * std::pow(shine, 14.f));
        }
        // Broad uneven washes over every face.
        colour = shaded(colour, 0.95f + 0.10f * noise(x / 34.f, y / 20.f, 77) + 0.05f * noise(x / 9.f, y / 30.f, 78));
        return mix(colour, plum, 0.22f * smooth(36, 0, at.z));
    }

    // Between two parts runs a line, a stronger one if one part is in front of the other.
    float inkAt(const Sample& sample, int x, int y) const {
        float ink = 0;
        // Samples on both sides of a border take ink, so a line is two samples, or one pixel,
        // wide. Empty neighbours are passed over, as colourAt draws the outline there.
        for (auto [i, j] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const Sample* other = find(x + i, y + j);
            if (other && other->face->part != sample.face->part)
                ink = std::max(ink, std::fabs(other->depth - sample.depth) > 6 ? 0.66f : 0.36f);
        }
        return ink;
    }

    // Keep this order: samples_ is sized from width_ and height_, which must be set before it.
    const int width_, height_;
    const Vec2 foot_;
    std::vector<Sample> samples_;
    const SunView sun_;
};

}

void Solid::castShadow(Land& land, Vec2 foot) const {
    constexpr int step = Field::step;
    // A corner at height 0 stays under itself, and a higher one moves in proportion to its height.
    // Dividing by `step` turns pixels into cells of the field.
    const auto drop = [&](Vec3 p) {
        const float away = p.z / towardsSun.z * 0.62f;  // shortened: long shadows would clutter the paths
        return Vec2{(foot.x + p.x - towardsSun.x * away) / step,
                    (foot.y + (p.y + towardsSun.y * away * 0.25f) * groundScale) / step};
    };
    for (const Face& face : faces) {
        fill(drop(face.a.at), drop(face.b.at), drop(face.c.at), land.shadow.width, land.shadow.height,
             [&](int x, int y, float, float, float) {
            float& shadow = land.shadow.cell(x, y);
            // Takes the greater value, not a sum, so that overlapping faces do not darken the
            // ground twice.
            shadow = std::max(shadow, 0.82f);
        });
    }
}

void Solid::paint(Raster& canvas, Vec2 foot) const {
    const View view(faces, canvas.width, canvas.height, foot);
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            const Ink colour = view.pixel(x, y);
            Ink& pixel = canvas.at(x, y);
            // `colour` already contains its opacity: at 0.25 the pixel keeps 0.75 of itself and
            // the colour is added as it is.
            pixel = pixel * (1 - colour[3]) + colour;
        }
    }
}

}
