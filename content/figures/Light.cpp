/*
 * Paints layers of light onto a Screen by asking, at four points of every pixel, how bright a
 * mathematical pattern is there. shine() works out the layer's own time, then builds a Plane,
 * which leads from the picture back to the pattern's flat coordinates, and a Pattern, which reads
 * the layer's traits for this moment and scatters its pieces. Chance comes from hashed indices, so
 * equal input gives an equal picture. The result is added to Screen::light, which the caller must
 * have sized to width x height.
 */
#include "content/figures/Light.h"

namespace content::figures {

namespace {

constexpr float pi = 3.14159265f;
// In the order of the enum Shape, because findShape() turns a position in this list into a Shape.
constexpr const char* shapeNames[] = {"glow", "ring", "star",   "cut",    "rays",  "beam",  "motes",
                                      "fire", "bolt", "shards", "petals", "frame", "flames"};

// Mixes the bits of both numbers and keeps the lowest 16. Equal arguments give equal results,
// which is how a ray or a petal keeps its place from frame to frame.
float hashed(int a, int b = 0) {  // 0..1
    unsigned h = unsigned(a) * 2654435761u ^ unsigned(b) * 2246822519u;
    h ^= h >> 15, h *= 2246822519u, h ^= h >> 13;
    return float(h & 0xffff) / 65535.f;
}

// Adds three grids of hashed corner values, each about twice as fine and half as strong as the one
// before. The strengths 0.55, 0.275 and 0.1375 add up to 0.9625, so the sum stays below 1.
float cloud(float x, float y) {  // soft noise, 0..1
    float sum = 0, strong = 0.55f;
    for (int i = 0; i < 3; ++i, x = x * 2.03f + 7, y = y * 2.03f + 3, strong *= 0.5f) {
        int cx = int(std::floor(x)), cy = int(std::floor(y));
        float u = smooth(0, 1, x - float(cx)), v = smooth(0, 1, y - float(cy));
        sum += strong *
               mix(mix(hashed(cx, cy), hashed(cx + 1, cy), u), mix(hashed(cx, cy + 1), hashed(cx + 1, cy + 1), u), v);
    }
    return sum;
}

// cloud() that drifts upwards by `far` while the effect runs once. It ends as it began.
float drifting(float x, float y, float share, float far) {
    // At share 0 this is cloud(x, y); at share 1 the second sample has moved to cloud(x, y) too.
    // In between, one fades into the other while both move. A negative `far` drifts the other way.
    return mix(cloud(x, y - share * far), cloud(x, y - (share - 1) * far), share);
}

// Exactly 0 from about 3.46 on, where the curve is down to 0.000006. ring() and frame() use that
// zero to skip their angle calculations.
float bell(float x) { return x * x > 12 ? 0 : std::exp(-x * x); }

// A layer at one moment. x to the right, y forward (or up); angles in degrees, 0 is forward, 90 right.
class Pattern {
public:
    // `t` is the progress of the layer's own life and picks the trait values; `share` is that of
    // the whole effect and drives the drifting, motes, petals and bolts. The traits must be read
    // before the place functions run, which use them. The layer is kept by reference and must
    // outlive the pattern.
    Pattern(const Layer& layer, float t, float share) : layer_(layer), t_(t), share_(share) {
        radius_ = at(Trait::radius, 20), width_ = at(Trait::width, 6), spin_ = at(Trait::spin, 0);
        bool many = layer.shape == Shape::motes || layer.shape == Shape::petals;
        points_ = int(at(Trait::points, layer.shape == Shape::star ? 6 : many ? 12 : 8));
        tall_ = at(Trait::tall, layer.shape == Shape::beam || layer.shape == Shape::bolt ? 120 : many ? 80 : 40);
        marks_ = at(Trait::marks, 0), skip_ = int(at(Trait::skip, 2)), hole_ = at(Trait::hole, 0);
        head_ = at(Trait::angle, 0), trail_ = at(Trait::trail, 120);
        if (layer.shape == Shape::rays) placeRays();
        if (layer.shape == Shape::motes) placeMotes();
        if (layer.shape == Shape::petals) placePetals();
    }

    float operator()(float x, float y) const {
        switch (layer_.shape) {
        case Shape::glow: return bell(std::hypot(x, y) / radius_);
        case Shape::ring: return ring(x, y);
        case Shape::star: return star(x, y);
        case Shape::cut: return cut(x, y);
        case Shape::rays: return rays(x, y);
        case Shape::beam: return beam(x, y);
        case Shape::motes: return motes(x, y);
        case Shape::fire: return fire(x, y);
        case Shape::bolt: return bolt(x, y);
        case Shape::shards: return shards(x, y);
        case Shape::petals: return petals(x, y);
        case Shape::frame: return frame(x, y);
        case Shape::flames: return flames(x, y);
        }
        return 0;
    }

private:
    const Layer& layer_;
    float t_, share_;
    float radius_, width_, spin_, tall_, marks_, hole_, head_, trail_;
    int points_, skip_;

    struct Piece {  // one of many, at this moment: calculated once, not for each pixel
        float x = 0, y = 0, size = 0, wide = 0, sin = 0, cos = 1, power = 1;
    };
    std::vector<Piece> pieces_;

    float at(Trait trait, float otherwise) const { return layer_.at(trait, t_, otherwise); }

    float ring(float x, float y) const {
        float strong = bell((std::hypot(x, y) - radius_) / width_);
        if (marks_ <= 0 || strong == 0) return strong;
        // The sine goes through `marks_` waves in a full circle, so 6 marks give 6 bright arcs. A
        // whole number joins up at the back, where atan2 jumps from 180 to -180.
        return strong * smooth(-0.2f, 0.3f, std::sin((std::atan2(x, y) * 180 / pi + spin_) * marks_ * pi / 180));
    }

    float star(float x, float y) const {  // lines between points of a circle
        float best = 0;
        for (int i = 0; i < points_; ++i) {
            // Each line runs to the point `skip_` places further on: 6 points with skip 2 give two
            // triangles, with skip 1 a hexagon.
            float a = (float(i) * 360 / float(points_) + spin_) * pi / 180,
                  b = a + float(skip_) * 2 * pi / float(points_);
            float ax = std::sin(a) * radius_, ay = std::cos(a) * radius_, dx = std::sin(b) * radius_ - ax,
                  dy = std::cos(b) * radius_ - ay;
            // The nearest place on the line as a share of its length, clamped so that the line
            // ends at its two points.
            float s = std::clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy), 0.f, 1.f);
            best = std::max(best, bell(std::hypot(x - ax - dx * s, y - ay - dy * s) / width_));
        }
        return best;
    }

    float cut(float x, float y) const {  // a blade's trail: sharp outside, fading inside and behind
        float r = std::hypot(x, y), behind = std::atan2(x, y) * 180 / pi - head_, length = std::abs(trail_);
        // Wraps the angle into 0..360; a negative trail then measures it the other way round. With
        // the head at 0 and a trail of -120, a point at -30 degrees becomes 330, then 30, so u is
        // 0.25. With +120 it stays 330 and lies outside.
        behind -= std::floor(behind / 360) * 360;
        if (trail_ < 0) behind = behind > 0 ? 360 - behind : -behind;
        float u = behind / length;
        if (u < 0 || u > 1) return 0;
        // Thin at head and tail, thickest about a third of the way behind the head. Rounding can
        // make the sine slightly negative, and a fractional power of a negative number is not a
        // number, hence the max(). The 0.5 keeps the next division away from 0.
        float thick = width_ * std::pow(std::max(std::sin(pi * std::pow(1 - u, 1.6f)), 0.f), 0.7f) + 0.5f;
        float in = (radius_ - r) / thick;  // 0 at the edge, 1 at the inner border
        if (in < 0) return bell(in * thick / 1.6f) * (1 - u);
        if (in > 1) return 0;
        return (1 - in) * (1 - in * 0.4f) * std::pow(1 - u, 0.6f) * (0.9f + 0.62f * cloud(r * 0.35f, u * 2.5f));
    }

    void placeRays() {
        for (int i = 0; i < points_; ++i) {
            bool even = points_ < 5;  // few are placed evenly, many at random
            float a = ((float(i) + (even ? 0 : 0.7f * hashed(i, 5))) * 360 / float(points_) + spin_) * pi / 180;
            float far = even ? radius_ : radius_ * (0.45f + 0.55f * hashed(i, 9));
            pieces_.push_back({.size = far, .sin = std::sin(a), .cos = std::cos(a)});
        }
    }
    float rays(float x, float y) const {
        float best = 0;
        for (const Piece& ray : pieces_) {
            float along = x * ray.sin + y * ray.cos, aside = x * ray.cos - y * ray.sin;
            // u runs from 0 at the hole to 1 at the tip; `hole_` is a share of the ray's own
            // length. The ray opens within its first sixth, then narrows to a point. The 0.01s
            // keep both divisions away from 0.
            float from = hole_ * ray.size, u = (along - from) / (ray.size - from + 0.01f);
            if (u > 0 && u < 1) best = std::max(best, bell(aside / (width_ * (1 - u) * std::min(1.f, u * 6) + 0.01f)));
        }
        return best;
    }

    float beam(float x, float y) const {  // stands on its plane's x axis
        float up = y / tall_;
        if (up < -0.2f || up > 1) return 0;
        float streaks = 0.55f + 0.8f * drifting(x * 0.22f + 40, up * 3, share_, 6);
        return bell(x / (radius_ * (1 - 0.25f * up))) * std::pow(1 - std::max(up, 0.f), 0.8f) * streaks *
               (y < 0 ? bell(y / 5) : 1);
    }

    void placeMotes() {
        for (int i = 0; i < points_; ++i) {
            // Each mote starts at its own point of life and wraps round, so share 1 looks like
            // share 0. Share 0.75 and a hash of 0.5 give life 0.25: a quarter of the way up, at
            // 0.71 of its full size. The sine shrinks it to nothing at both ends, which hides the
            // jump back to the ground.
            float life = std::fmod(share_ + hashed(i, 1), 1.f),
                  size = width_ * (0.5f + hashed(i, 3)) * std::sin(pi * life);
            // Leaving out the tiny ones also keeps motes() from dividing by 0.
            if (size > 0.1f) pieces_.push_back({(hashed(i, 2) * 2 - 1) * radius_, tall_ * life, size});
        }
    }
    float motes(float x, float y) const {  // small stars with four points that rise
        float sum = 0;
        for (const Piece& mote : pieces_) {
            float dx = std::abs(x - mote.x), dy = std::abs(y - mote.y), size = mote.size;
            if (dx < size * 5 && dy < size * 5)
                sum += bell(std::hypot(dx, dy) / size) + 0.8f * bell(dx / (size * 0.35f)) * bell(dy / (size * 2.2f)) +
                       0.8f * bell(dy / (size * 0.35f)) * bell(dx / (size * 2.2f));
        }
        return sum;
    }

    float fire(float x, float y) const {  // burns towards -y
        float back = std::max(0.f, -y) / tall_, wide = radius_ * (1 - 0.75f * std::min(back, 1.f));
        // Less 0.45, the noise can both add and take away. Its weight grows towards the tail,
        // which therefore breaks up more than the head.
        float licks = drifting(x * 0.13f + 9, y * 0.10f + 20, share_, -5) - 0.45f;
        float off = y > 0 ? std::hypot(x, y) / radius_ : std::abs(x) / std::max(wide, 0.5f);
        return std::max(0.f, (1.25f - off - back * 1.15f) + licks * (1.1f + back * 2)) * 1.1f;
    }

    // lightning that strikes the origin from above, with a new path every few frames
    float bolt(float x, float y) const {
        float up = y / tall_;
        if (up < 0 || up > 1) return 0;
        float best = 0;
        // A whole number, so the path jumps instead of sliding: share 0.39 gives 1, 0.41 gives 2.
        int way = int(share_ * 5);
        for (int i = 0; i < std::min(points_, 4); ++i) {
            auto bend = [&](float v) {
                int k = int(std::floor(v));
                // Straight lines between hashed offsets make the zigzag. Strands are 71 apart,
                // more than the highest index one of them uses, 60, so no two share their offsets.
                return mix(hashed(k + i * 71, way), hashed(k + 1 + i * 71, way), v - float(k)) - 0.5f;
            };
            // The last factor is 0 at the ground, so the strands meet in the origin; from a fifth
            // of the height on they bend fully.
            float middle = (bend(up * 7) * 1.4f + bend(up * 19 + 40) * 0.5f) * radius_ * std::min(1.f, up * 5);
            best =
                std::max(best, bell((x - middle) / (width_ * (i ? 0.45f : 1.f))) * (i ? 0.7f * (1 - up * 0.4f) : 1.f));
        }
        return best;
    }

    float shards(float x, float y) const {  // crystals that stand on the x axis and lean outwards
        float best = 0;
        for (int i = 0; i < points_; ++i) {
            // From -1 at the left to 1 at the right: the first of 8 shards stands at -0.875. It
            // sets the lean, with some chance added, and makes the outer shards shorter.
            float place = (float(i) + 0.5f) / float(points_) * 2 - 1,
                  lean = place * 0.55f + (hashed(i, 4) - 0.5f) * 0.3f;
            float high = tall_ * (0.55f + 0.45f * hashed(i, 6)) * (1 - place * place * 0.5f);
            float dx = x - place * radius_, along = (dx * lean + y) / std::hypot(1.f, lean),
                  aside = (dx - y * lean) / std::hypot(1.f, lean);
            float u = along / high;
            if (u < 0 || u > 1) continue;
            // Widens slowly for three quarters of the height, then runs to a point. Both formulas
            // give about 1 at 0.75, so the outline has no step.
            float wide = width_ * (u < 0.75f ? 0.75f + u * 0.33f : (1 - u) * 4);
            float in = std::abs(aside) / std::max(wide, 0.1f);
            if (in < 1)
                best = std::max(best, (aside < 0 ? 0.8f : 0.5f) + 0.25f * u +
                                          (in > 0.8f || std::abs(aside) < 0.7f ? 0.25f : 0.f));
        }
        return best;
    }

    void placePetals() {
        for (int i = 0; i < points_; ++i) {
            float life = std::fmod(share_ + hashed(i, 1), 1.f), swing = std::sin((life * 2 + hashed(i, 7)) * 2 * pi);
            float size = width_ * (0.7f + 0.6f * hashed(i, 3)), turn = swing * 0.9f + hashed(i, 8) * 6;
            // Turning over is shown by narrowing, which stops at 0.45 because petals() divides by
            // the width.
            float open = 0.45f + 0.55f * std::abs(std::cos((life * 2 + hashed(i, 5)) * 2 * pi));
            // The last value, the power, fades a petal in at the start of its life and out at the
            // end, which hides the jump from the ground back to the top.
            pieces_.push_back({(hashed(i, 2) * 2 - 1) * radius_ + swing * 14, tall_ * (1 - life), size,
                               size * 0.55f * open, std::sin(turn), std::cos(turn),
                               smooth(0, 0.15f, life) * smooth(1, 0.85f, life)});
        }
    }
    float petals(float x, float y) const {  // leaves that sink, swing and turn over
        float sum = 0;
        for (const Piece& leaf : pieces_) {
            float dx = x - leaf.x, dy = y - leaf.y;
            float along = (dx * leaf.cos + dy * leaf.sin) / leaf.size,
                  aside = (dy * leaf.cos - dx * leaf.sin) / leaf.wide;
            float edge = 1 - along * along;  // half as wide as long, pointed at both ends
            if (edge <= 0 || std::abs(aside) > edge) continue;
            sum += (0.5f + 0.5f * smooth(-0.5f, 0.7f, aside) - (std::abs(aside) < 0.12f ? 0.15f : 0)) * leaf.power;
        }
        return sum;
    }

    float flames(float x, float y) const {  // a row of tongues that stand on the x axis
        float side = x / radius_;
        if (std::abs(side) >= 1 || y < -12) return 0;
        // The noise is read along x alone, so it gives one height for this column, lower towards
        // both ends of the row.
        float high = tall_ * (1 - side * side) * (0.25f + 1.1f * drifting(x * 0.07f + 3, 5, share_, 4));
        float up = std::max(y, 0.f) / std::max(high, 1.f);
        if (up >= 1) return 0;
        return std::pow(1 - up, 0.7f) * (0.45f + 0.9f * drifting(x * 0.16f, y * 0.07f, share_, 5)) *
               bell(std::min(y, 0.f) / 5) * smooth(1, 0.7f, std::abs(side));
    }

    float frame(float x, float y) const {  // around a button or a cell; `points` lights run along it
        float round = std::min(12.f, tall_), dx = std::abs(x) - radius_ + round, dy = std::abs(y) - tall_ + round;
        // Distance to a rectangle with rounded corners, negative inside; radius_ and tall_ are
        // half its sides. With 40, 20 and a rounding of 12, the point (45, 0) has dx 17 and dy -8,
        // so it lies 17 + 0 - 12 = 5 outside.
        float away = std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - round;
        float edge = bell(away / (away > 0 ? width_ : width_ * 0.6f));
        if (edge == 0) return 0;
        // Dividing by the half sides puts the corners at 45 degrees whatever the proportions. The
        // fraction left climbs from 0 to 1 for each light, and its cube gives a bright head with a
        // fading tail.
        float way = std::atan2(x / radius_, y / tall_) / (2 * pi) * float(points_) - spin_ / 360 * float(points_);
        way -= std::floor(way);
        return edge * (0.35f + 1.1f * way * way * way);
    }
};

// The layer's plane. find() gives the plane's point at a place of the picture.
struct Plane {
    Vec3 u, v;  // the plane's axes in the picture, where y points down
    float originX = 0, originY = 0, inverse = 1;
    Plane(const Layer& layer, float t, Direction direction, bool turning) {
        float yaw = turning ? float(direction) * 45 : 0, c = std::cos(pi / 6), s = 0.5f;
        bool upright = layer.at(Trait::upright, 0) > 0;
        Turn turn = turned({0, 0, yaw}) * turned({layer.at(Trait::lean, t), layer.at(Trait::roll, t), 0});
        // A view from 30 degrees above: a step forward looks half as long, a step up 0.87 times,
        // and both lead towards negative y in the picture.
        auto seen = [&](Vec3 p) { return Vec3{p.x, -(p.z * c + p.y * s), 0}; };
        Vec3 at = seen(turned({0, 0, yaw}) *
                       Vec3{layer.at(Trait::aside, t), layer.at(Trait::ahead, t), layer.at(Trait::height, t)});
        originX = at.x, originY = at.y;
        u = upright ? Vec3{1, 0, 0} : seen(turn.x), v = upright ? Vec3{0, -1, 0} : seen(turn.y);
        if (upright) {  // `roll` turns an upright pattern about the line of sight
            float roll = layer.at(Trait::roll, t) * pi / 180;
            u = {std::cos(roll), std::sin(roll), 0}, v = {std::sin(roll), -std::cos(roll), 0};
        }
        if (layer.at(Trait::flying, 0) > 0) {  // upright, with its y axis along the visible flight path
            Vec3 way = seen(turned({0, 0, yaw}).y);
            // Replaces the axes chosen above. A path straight away from the viewer looks half as
            // long, which shortens the pattern to 0.875; a sideways one keeps its full length.
            v = way * (1 / way.length()), u = {-v.y, v.x, 0};
            v = v * mix(0.75f, 1.f, way.length());
        }
        // Inverts the matrix with the columns u and v. For an unturned ground plane these are (1,
        // 0) and (0, -0.5), so `inverse` is -2 and find() takes a point 10 pixels above the origin
        // to y = 20.
        inverse = 1 / (u.x * v.y - u.y * v.x);
    }
    void find(float px, float py, float& x, float& y) const {
        px -= originX, py -= originY;
        x = (px * v.y - py * v.x) * inverse, y = (u.x * py - u.y * px) * inverse;
    }
};

}

bool findShape(const std::string& name, Shape& shape) {
    auto found = std::find(std::begin(shapeNames), std::end(shapeNames), name);
    // An unknown name leaves `shape` as it was.
    if (found == std::end(shapeNames)) return false;
    shape = Shape(found - std::begin(shapeNames));
    return true;
}

void shine(const Layer& layer, float share, Direction direction, bool turning, Screen& screen) {
    float begin = layer.at(Trait::from, 0, 0), end = layer.at(Trait::until, 0, 1);
    if (share < begin - 0.001f || share > end + 0.001f) return;
    // With `from` 0.2 and `until` 0.7, share 0.45 gives t 0.5. A layer that doesn't end after it
    // begins keeps its start values instead of dividing by 0.
    float t = end > begin ? (share - begin) / (end - begin) : 0, power = layer.at(Trait::power, t, 1);
    Plane plane(layer, t, direction, turning);
    Pattern pattern(layer, t, share);
    Vec2 middle{float(screen.width) / 2, float(screen.height) / 2};
    for (int row = 0; row < screen.height; ++row)
        for (int column = 0; column < screen.width; ++column) {
            float x, y, sum = 0;
            for (int k = 0; k < 4; ++k) {
                Vec2 fine{float(column) + 0.25f + 0.5f * float(k & 1), float(row) + 0.25f + 0.5f * float(k >> 1)};
                // With a shrink of 2 a pixel looks twice as far from the middle, so the pattern
                // appears at half its size.
                Vec2 seen = (fine - middle) * screen.shrink + middle - screen.foot;
                plane.find(seen.x, seen.y, x, y);
                sum += pattern(x, y);
            }
            // The mean of the four samples is added, not set, so that several layers can shine in
            // one picture.
            screen.light[std::size_t(row * screen.width + column)] += sum * 0.25f * power;
        }
}

}
