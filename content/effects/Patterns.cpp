/*
 * Gives the brightness of a layer's shape at a point of its plane. The constructor takes the
 * layer's traits at time t and, for shapes made of scattered pieces, places these once in pieces_;
 * operator() then calls the shape's own function for each sample. Random looks come from hashed(),
 * which depends on nothing but its arguments, so a piece keeps its look from frame to frame while
 * share_ or spin_ moves it.
 */
#include "content/effects/Patterns.h"

namespace content::effects {

using figures::degree;
using figures::fullTurn;
using figures::mix;
using figures::pi;

namespace {

// Unsigned arithmetic wraps around, so negative cells and large products are fine. Callers pass a
// different `b` for each property of a piece, which keeps, say, its size independent of its place.
float hashed(int a, int b = 0) {  // 0..1
    std::uint32_t hash = std::uint32_t(a) * 2654435761u ^ std::uint32_t(b) * 2246822519u;
    hash ^= hash >> 15;
    hash *= 2246822519u;
    hash ^= hash >> 13;
    return float(hash & 0xffff) / 65535.f;
}

float softNoise(float x, float y) {
    // floor() rather than a plain cast, which would round towards 0 and put -0.5 into the same
    // cell as 0.5.
    const int i = int(std::floor(x)), j = int(std::floor(y));
    const float u = smooth(0, 1, x - float(i)), v = smooth(0, 1, y - float(j));
    return mix(mix(hashed(i, j), hashed(i + 1, j), u), mix(hashed(i, j + 1), hashed(i + 1, j + 1), u), v);
}

float cloud(float x, float y) {  // soft noise in three sizes, 0..1
    // The three strengths are 0.55, 0.275 and 0.1375, together 0.9625, so the sum stays below 1.
    float sum = 0, strong = 0.55f;
    for (int i = 0; i < 3; ++i) {
        sum += strong * softNoise(x, y);
        x = x * 2.03f + 7;
        y = y * 2.03f + 3;
        strong *= 0.5f;
    }
    return sum;
}

// cloud() that drifts upwards by `far` while the effect runs once. It ends as it began.
float drifting(float x, float y, float share, float far) {
    // At share 0 only the first cloud counts, at share 1 only the second, and both are then
    // cloud(x, y). In between each moves by the same amount, so the blend hides the jump back.
    return mix(cloud(x, y - share * far), cloud(x, y - (share - 1) * far), share);
}

// Beyond about 3.46 the result is exactly 0 instead of a tiny rest, which lets ring() and frame()
// stop early.
float bell(float x) { return x * x > 12 ? 0 : std::exp(-x * x); }

}

// The numbers are the points and the height to use when a layer gives none. A last entry names the
// function that places the pieces.
const Shape shapes[] = {{"glow", &Pattern::glow},
                        {"ring", &Pattern::ring},
                        {"star", &Pattern::star, 6},
                        {"cut", &Pattern::cut},
                        {"rays", &Pattern::rays, 8, 40, &Pattern::placeRays},
                        {"beam", &Pattern::beam, 8, 120},
                        {"motes", &Pattern::motes, 12, 80, &Pattern::placeMotes},
                        {"fire", &Pattern::fire},
                        {"bolt", &Pattern::bolt, 8, 120},
                        {"shards", &Pattern::shards},
                        {"petals", &Pattern::petals, 12, 80, &Pattern::placePetals},
                        {"frame", &Pattern::frame},
                        {"flames", &Pattern::flames}};

// `points` and `skip` lose their fraction: points 4>8 at t 0.3 is 5.2 and gives 5. tall_ and
// points_ take their defaults from shape_, which must therefore be set before them.
Pattern::Pattern(const Layer& layer, float t, float share)
    : shape_(*layer.shape), share_(share), radius_(layer.radius.at(t, 20)), width_(layer.width.at(t, 6)),
      spin_(layer.spin.at(t)), tall_(layer.tall.at(t, shape_.tall)), marks_(layer.marks.at(t)), hole_(layer.hole.at(t)),
      head_(layer.angle.at(t)), trail_(layer.trail.at(t, 120)), points_(int(layer.points.at(t, float(shape_.points)))),
      skip_(int(layer.skip.at(t, 2))) {
    // Comes last, since the placing functions read the members set above.
    if (shape_.place) (this->*shape_.place)();
}

float Pattern::operator()(float x, float y) const { return (this->*shape_.light)(x, y); }

// At the radius the light has fallen to 0.37; it ends only at about 3.5 times the radius.
float Pattern::glow(float x, float y) const { return bell(std::hypot(x, y) / radius_); }

float Pattern::ring(float x, float y) const {
    const float strong = bell((std::hypot(x, y) - radius_) / width_);
    if (marks_ <= 0 || strong == 0) return strong;
    // The sine has one bright arc for each mark around the circle. `marks` has to be whole, or a
    // seam shows at -y, where atan2() jumps from 180 to -180 degrees.
    return strong * smooth(-0.2f, 0.3f, std::sin((std::atan2(x, y) / degree + spin_) * marks_ * degree));
}

// Lines between points of a circle.
float Pattern::star(float x, float y) const {
    // Six points with skip 2 give two triangles, five give a star drawn in one line. The strongest
    // line counts, not the sum, so crossings are no brighter. skip must not be a multiple of
    // points, since the lines would then have no length.
    float best = 0;
    for (int i = 0; i < points_; ++i) {
        const float from = (float(i) * 360 / float(points_) + spin_) * degree;
        const float to = from + float(skip_) * fullTurn / float(points_);
        const float ax = std::sin(from) * radius_, ay = std::cos(from) * radius_;
        const float dx = std::sin(to) * radius_ - ax, dy = std::cos(to) * radius_ - ay;
        // The nearest place on the line, from 0 at its start to 1 at its end; the clamp keeps the
        // light from running on past the points.
        const float along = std::clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy), 0.f, 1.f);
        best = std::max(best, bell(std::hypot(x - ax - dx * along, y - ay - dy * along) / width_));
    }
    return best;
}

// A blade's trail: sharp outside, fading inside and behind.
float Pattern::cut(float x, float y) const {
    const float away = std::hypot(x, y);
    float behind = std::atan2(x, y) / degree - head_;
    // Brings the angle into 0 to 360, measured from the head. A negative trail lies on the other
    // side: with the head at 90 and trail -120, a point at 60 gives 330, then 30, so u is 0.25.
    behind -= std::floor(behind / 360) * 360;
    if (trail_ < 0) behind = behind > 0 ? 360 - behind : -behind;
    const float u = behind / std::abs(trail_);
    if (u < 0 || u > 1) return 0;
    // Thin at both ends and thickest at about u 0.35. The max() matters because the sine of a
    // rounded pi can fall just below 0, for which pow() has no result; the 0.5 keeps the division
    // below from a 0.
    const float thick = width_ * std::pow(std::max(std::sin(pi * std::pow(1 - u, 1.6f)), 0.f), 0.7f) + 0.5f;
    const float in = (radius_ - away) / thick;  // 0 at the edge, 1 at the inner border
    // Outside the edge, in * thick is the distance to it, so the glow there is equally narrow
    // along the whole trail.
    if (in < 0) return bell(in * thick / 1.6f) * (1 - u);
    if (in > 1) return 0;
    return (1 - in) * (1 - in * 0.4f) * std::pow(1 - u, 0.6f) * (0.9f + 0.62f * cloud(away * 0.35f, u * 2.5f));
}

void Pattern::placeRays() {
    // For example, 8 rays stand 45 degrees apart. Spin 70 makes `turned` 1.56, so ray 0 is 0.56 of
    // the way from place 1 to place 2 and mixes their looks in that share.
    const bool isEven = points_ < 5;  // few are placed evenly, many at random
    // On its way to the next ray's place, a ray takes on that one's look: a loop that turns by one place has no jerk.
    const float step = 360 / float(points_), turned = spin_ / step;
    const int whole = int(std::floor(turned));
    const auto lot = [&](int ray, int kind) {
        // The second modulo is for negative spin, where % gives a negative rest.
        const auto own = [&](int i) { return hashed((i % points_ + points_) % points_, kind); };
        return mix(own(ray + whole), own(ray + whole + 1), turned - float(whole));
    };
    for (int i = 0; i < points_; ++i) {
        const float angle = ((float(i) + (isEven ? 0 : 0.7f * lot(i, 5))) * step + spin_) * degree;
        pieces_.push_back({.size = isEven ? radius_ : radius_ * (0.45f + 0.55f * lot(i, 9)),
                           .sin = std::sin(angle),
                           .cos = std::cos(angle)});
    }
}
float Pattern::rays(float x, float y) const {
    float best = 0;
    for (const Piece& ray : pieces_) {
        // Turns the point into the ray's own axes: its distance along the ray and its distance to
        // the side.
        const float along = x * ray.sin + y * ray.cos, aside = x * ray.cos - y * ray.sin;
        // 0 where the hole ends, 1 at the tip. The 0.01 avoids a division by 0 when the hole takes
        // up the whole ray.
        const float from = hole_ * ray.size, u = (along - from) / (ray.size - from + 0.01f);
        // The width grows over the first sixth and then shrinks to a point at the tip.
        if (u > 0 && u < 1) best = std::max(best, bell(aside / (width_ * (1 - u) * std::min(1.f, u * 6) + 0.01f)));
    }
    return best;
}

// Stands on its plane's x axis.
float Pattern::beam(float x, float y) const {
    const float up = y / tall_;
    // Lets a little light through below the x axis, where bell(y / 5) fades it out, so that the
    // foot has no hard edge.
    if (up < -0.2f || up > 1) return 0;
    const float streaks = 0.55f + 0.8f * drifting(x * 0.22f + 40, up * 3, share_, 6);
    return bell(x / (radius_ * (1 - 0.25f * up))) * std::pow(1 - std::max(up, 0.f), 0.8f) * streaks *
           (y < 0 ? bell(y / 5) : 1);
}

void Pattern::placeMotes() {
    for (int i = 0; i < points_; ++i) {
        // Each mote starts at its own moment, and share 1 finds it where share 0 had it, so a loop
        // closes.
        const float life = std::fmod(share_ + hashed(i, 1), 1.f);
        // The size is 0 at both ends of a life, which hides the jump from the top back to the
        // bottom.
        const float size = width_ * (0.5f + hashed(i, 3)) * std::sin(pi * life);
        // Leaving out the tiniest also keeps motes() from dividing by a size of 0.
        if (size > 0.1f) pieces_.push_back({(hashed(i, 2) * 2 - 1) * radius_, tall_ * life, size});
    }
}
// Small stars with four points that rise.
float Pattern::motes(float x, float y) const {
    float sum = 0;
    for (const Piece& mote : pieces_) {
        const float dx = std::abs(x - mote.x), dy = std::abs(y - mote.y), size = mote.size;
        // A shortcut: at 5 sizes the longer arms are down to about 0.005, and the rest is 0.
        if (dx >= size * 5 || dy >= size * 5) continue;
        const float upright = 0.8f * bell(dx / (size * 0.35f)) * bell(dy / (size * 2.2f));
        const float level = 0.8f * bell(dy / (size * 0.35f)) * bell(dx / (size * 2.2f));
        sum += bell(std::hypot(dx, dy) / size) + upright + level;
    }
    return sum;
}

// Burns towards -y.
float Pattern::fire(float x, float y) const {
    const float back = std::max(0.f, -y) / tall_, wide = radius_ * (1 - 0.75f * std::min(back, 1.f));
    // The negative way moves the noise towards -y, with the flame. Taking off 0.45 lets it eat
    // into the flame as well as add to it.
    const float licks = drifting(x * 0.13f + 9, y * 0.10f + 20, share_, -5) - 0.45f;
    const float off = y > 0 ? std::hypot(x, y) / radius_ : std::abs(x) / std::max(wide, 0.5f);
    // The noise counts more with distance, from 1.1 at the root to 3.1 at `tall_`, so the root
    // stays whole and the tip breaks up.
    return std::max(0.f, (1.25f - off - back * 1.15f) + licks * (1.1f + back * 2)) * 1.1f;
}

// Lightning that strikes the origin from above, with a new path every few frames.
float Pattern::bolt(float x, float y) const {
    const float up = y / tall_;
    if (up < 0 || up > 1) return 0;
    float best = 0;
    // Changes with each fifth of the effect: in a loop of 10 frames, a path lasts two frames.
    const int way = int(share_ * 5);
    for (int i = 0; i < std::min(points_, 4); ++i) {
        // Goes straight from one random value to the next, which makes the kinks. A strand uses
        // the numbers 0 to 8 for large bends and 40 to 60 for small ones, so steps of 71 keep the
        // strands apart.
        const auto bend = [&](float v) {
            const int k = int(std::floor(v));
            return mix(hashed(k + i * 71, way), hashed(k + 1 + i * 71, way), v - float(k)) - 0.5f;
        };
        // The last factor pulls the strands together over the lowest fifth, so that they all end
        // in the origin.
        const float middle = (bend(up * 7) * 1.4f + bend(up * 19 + 40) * 0.5f) * radius_ * std::min(1.f, up * 5);
        const float thick = i ? 0.45f : 1.f, bright = i ? 0.7f * (1 - up * 0.4f) : 1.f;
        best = std::max(best, bell((x - middle) / (width_ * thick)) * bright);
    }
    return best;
}

// Crystals that stand on the x axis and lean outwards.
float Pattern::shards(float x, float y) const {
    float best = 0;
    for (int i = 0; i < points_; ++i) {
        // From -1 to 1 without reaching either: four shards stand at -0.75, -0.25, 0.25 and 0.75.
        const float place = (float(i) + 0.5f) / float(points_) * 2 - 1;
        const float lean = place * 0.55f + (hashed(i, 4) - 0.5f) * 0.3f, stretch = std::hypot(1.f, lean);
        const float height = tall_ * (0.55f + 0.45f * hashed(i, 6)) * (1 - place * place * 0.5f);
        const float dx = x - place * radius_, along = (dx * lean + y) / stretch, aside = (dx - y * lean) / stretch;
        const float u = along / height;
        if (u < 0 || u > 1) continue;
        // Widens up to three quarters of the height, where both formulas give about width_, then
        // narrows to a point.
        const float wide = width_ * (u < 0.75f ? 0.75f + u * 0.33f : (1 - u) * 4);
        const float in = std::abs(aside) / std::max(wide, 0.1f);
        if (in >= 1) continue;
        // The rim and the ridge in the middle are lit, and the left side is brighter than the
        // right, which makes the crystal look cut.
        const bool isEdge = in > 0.8f || std::abs(aside) < 0.7f;
        best = std::max(best, (aside < 0 ? 0.8f : 0.5f) + 0.25f * u + (isEdge ? 0.25f : 0.f));
    }
    return best;
}

void Pattern::placePetals() {
    for (int i = 0; i < points_; ++i) {
        // As in placeMotes(), a life that wraps around closes the loop; here power hides the jump,
        // being 0 at both ends.
        const float life = std::fmod(share_ + hashed(i, 1), 1.f);
        const float swing = std::sin((life * 2 + hashed(i, 7)) * fullTurn), turn = swing * 0.9f + hashed(i, 8) * 6;
        const float size = width_ * (0.7f + 0.6f * hashed(i, 3));
        // Stays between 0.45 and 1: the leaf narrows as if turning over, but its width, by which
        // petals() divides, doesn't reach 0.
        const float open = 0.45f + 0.55f * std::abs(std::cos((life * 2 + hashed(i, 5)) * fullTurn));
        pieces_.push_back({.x = (hashed(i, 2) * 2 - 1) * radius_ + swing * 14,
                           .y = tall_ * (1 - life),
                           .size = size,
                           .wide = size * 0.55f * open,
                           .sin = std::sin(turn),
                           .cos = std::cos(turn),
                           .power = smooth(0, 0.15f, life) * smooth(1, 0.85f, life)});
    }
}
// Leaves that sink, swing and turn over.
float Pattern::petals(float x, float y) const {
    float sum = 0;
    for (const Piece& leaf : pieces_) {
        const float dx = x - leaf.x, dy = y - leaf.y;
        const float along = (dx * leaf.cos + dy * leaf.sin) / leaf.size;
        const float aside = (dy * leaf.cos - dx * leaf.sin) / leaf.wide;
        const float edge = 1 - along * along;  // half as wide as long, pointed at both ends
        if (edge <= 0 || std::abs(aside) > edge) continue;
        // One half is lighter than the other, with a darker vein along the middle.
        sum += (0.5f + 0.5f * smooth(-0.5f, 0.7f, aside) - (std::abs(aside) < 0.12f ? 0.15f : 0)) * leaf.power;
    }
    return sum;
}

// A row of tongues that stand on the x axis.
float Pattern::flames(float x, float y) const {
    const float side = x / radius_;
    if (std::abs(side) >= 1 || y < -12) return 0;
    // The noise here doesn't depend on y, so each x has a single height at a time. That height
    // sinks to 0 at both ends of the row.
    const float height = tall_ * (1 - side * side) * (0.25f + 1.1f * drifting(x * 0.07f + 3, 5, share_, 4));
    const float up = std::max(y, 0.f) / std::max(height, 1.f);
    if (up >= 1) return 0;
    return std::pow(1 - up, 0.7f) * (0.45f + 0.9f * drifting(x * 0.16f, y * 0.07f, share_, 5)) *
           bell(std::min(y, 0.f) / 5) * smooth(1, 0.7f, std::abs(side));
}

// Around a button or a cell; `points` lights run along it.
float Pattern::frame(float x, float y) const {
    const float corner = std::min(12.f, tall_);
    const float dx = std::abs(x) - radius_ + corner, dy = std::abs(y) - tall_ + corner;
    // The distance to a rectangle with round corners, radius_ and tall_ being half its sides: 0 on
    // the edge, negative inside. A point 3 to the right of the right side gives 3.
    const float away = std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - corner;
    const float edge = bell(away / (away > 0 ? width_ : width_ * 0.6f));
    if (edge == 0) return 0;
    // Counts in lights, so after floor() each one runs from 0 to 1; the cube makes a bright head
    // with a long tail. Spinning by 360 / points_ moves each light to the next one's place.
    float way = std::atan2(x / radius_, y / tall_) / fullTurn * float(points_) - spin_ / 360 * float(points_);
    way -= std::floor(way);
    return edge * (0.35f + 1.1f * way * way * way);
}

}
