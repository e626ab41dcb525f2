/*
 * Draws a mesh into a buffer with three times the sprite's resolution and then reduces it to the
 * sprite. paint() empties the buffer and has look() move the corners into fine pixels; each
 * visible triangle then goes through facetOf(), fill() and cover(), which keeps the nearest
 * surface per fine pixel. Light, inner lines and outline are worked out only afterwards, from the
 * finished buffer, while shrink() averages blocks of 3 by 3. A shadow figure takes shade()
 * instead. The buffers are reused by the next call.
 */
#include "content/figures/Painter.h"

namespace content::figures {

namespace {

constexpr int fine = 3;              // fine pixels along each side of a sprite's pixel
constexpr int outline = 4;           // one more than the outline's width in fine pixels
constexpr float tilt = 30 * degree;  // how far the eye is raised: a circle on the ground is 2 wide, 1 high
const Vec3 plum = inkOf(colors::plum);
const Vec3 sun = Vec3{-0.50f, 0.62f, 0.60f}.unit();  // right, up, towards the eye
constexpr float farAway = 1e9f;

}

// The figure is held by reference and the buffers are sized here, so it must outlive the painter
// and keep its canvas size.
Painter::Painter(const Figure& figure)
    : figure_(figure), width_(figure.width * fine), height_(figure.height * fine), painted_{0, 0, width_, height_},
      pixels_(std::size_t(width_ * height_), Pixel{farAway, {}, {}, 0, empty}) {}

// Resets only the box that the last picture touched, as the rest is still empty. Depth must be
// reset along with kind, because light() also reads the depth of empty pixels.
void Painter::clear() {
    for (int y = painted_.top; y < painted_.bottom; ++y) {
        for (int x = painted_.left; x < painted_.right; ++x) {
            Pixel& pixel = pixels_[std::size_t(y * width_ + x)];
            pixel.depth = farAway;
            pixel.kind = empty;
        }
    }
    // An inside-out box: fill() can only grow it with min and max, and shrink() takes it as a sign
    // that nothing was painted.
    painted_ = {width_, height_, 0, 0};
}

// Fills `seen_` with the corners in fine pixels: x right, y down, z away from the eye.
void Painter::look(const Mesh& mesh, Direction direction) {
    // `up` is 0 and leaves the mesh unturned. `right` is 2, so the angle is -90 degrees and the
    // mesh's y axis comes to point right in the picture.
    const float angle = -float(direction) * 45 * degree, cos = std::cos(angle), sin = std::sin(angle);
    const float cosTilt = std::cos(tilt), sinTilt = std::sin(tilt), scale = figure_.scale * fine;
    // Gives x right, y up, z towards the eye. Normals stay in this system, while see() flips y and
    // z of the positions, so code that mixes the two has to convert.
    const auto turn = [&](Vec3 v) {
        const float x = v.x * cos - v.y * sin, y = v.x * sin + v.y * cos;
        return Vec3{x, v.z * cosTilt + y * sinTilt, v.z * sinTilt - y * cosTilt};
    };
    const auto see = [&](const Corner& from) -> Corner {
        Vec3 at = turn(figure_.shadow ? Vec3{from.at.x, from.at.y, 0} : from.at);
        // The corner was laid flat on the ground above; its height now moves it aside instead. A
        // corner 50 high lands 17 to the right and 6.5 up, before scaling.
        if (figure_.shadow) at += Vec3{0.34f, 0.13f, 0} * from.at.z;
        at = at * scale;
        // Everything is a little darker and cooler towards the ground.
        const Vec3 colour = from.colour * mix(Vec3{0.84f, 0.80f, 0.90f}, Vec3{1, 1, 1}, smooth(-10, 55, from.at.z));
        return {{float(width_) / 2 + at.x, float(height_) / 2 + float(figure_.lift * fine) - at.y, -at.z},
                turn(from.normal),
                colour};
    };
    seen_.resize(mesh.corners.size());
    std::ranges::transform(mesh.corners, seen_.begin(), see);
    // A face that looks aside lets its features slide towards the viewer, so that both eyes are seen.
    for (const Mesh::Mark& mark : mesh.marks) {
        const Vec3 head = figure_.parts[std::size_t(mark.part->liesOn)].size;
        if (head.y > head.x * 1.2f) continue;  // a muzzle is no face
        const Vec3 way = mark.bone.turn.y;
        // The angle between the face's forward axis and the viewer: 0 when it looks at the viewer,
        // positive when it looks to the right of the picture.
        const float aside = std::atan2(way.x * cos - way.y * sin, -way.x * sin - way.y * cos) / degree;
        // The slide is 0.4 of the angle, up to 20: a face 30 degrees aside gets 12, one 50 degrees
        // aside gets 20. It fades out between 95 and 125 degrees, when the face turns away.
        const float far = std::abs(aside), slide = std::min(far * 0.4f, 20.f) * smooth(125, 95, far);
        Corner corners[markCorners];
        layMark(figure_, mark, aside > 0 ? slide : -slide, corners);
        // Overwrites what the transform above stored for this mark, so it has to come after it.
        // The mesh stays unchanged for other directions.
        std::transform(corners, corners + markCorners, seen_.begin() + mark.firstCorner, see);
    }
}

Painter::Facet Painter::facetOf(const Mesh::Piece& piece, const Mesh::Face& face) const {
    // The facet refers to these corners in `seen_`, so it must not be kept beyond the next look().
    const Corner &a = seen_[std::size_t(face.a)], &b = seen_[std::size_t(face.b)], &c = seen_[std::size_t(face.c)];
    const Paint& paint = figure_.paints[std::size_t(piece.paint)];
    Facet facet{.a = a, .b = b, .c = c, .paint = std::uint8_t(piece.paint), .kind = kindOf(piece)};
    // `lift` moves the inner side of a cloth away from the viewer
    facet.lift = piece.lift * (facet.facing() < 0 ? -fine : fine);
    facet.lining = paint.inside();
    facet.isFlat = paint.rough > 0;
    if (facet.isFlat) {
        const Vec3 normal = (b.at - a.at).cross(c.at - a.at).unit();
        // The cross product is in fine pixels, with y down and z away; negating both brings it
        // into the system of the corner normals. The factor then turns it towards the eye,
        // whatever the order of the corners.
        facet.flatNormal = Vec3{normal.x, -normal.y, -normal.z} * (normal.z > 0 ? -1.f : 1.f);
    }
    return facet;
}

// `ofA`, `ofB`, `ofC`: the weights of the three corners
void Painter::cover(Pixel& pixel, const Facet& facet, float ofA, float ofB, float ofC) {
    const Corner &a = facet.a, &b = facet.b, &c = facet.c;
    const float depth = a.at.z * ofA + b.at.z * ofB + c.at.z * ofC - facet.lift;
    // At equal depth the surface painted first stays, so the order of the pieces decides there.
    if (depth >= pixel.depth) return;
    pixel = {depth, facet.isFlat ? facet.flatNormal : a.normal * ofA + b.normal * ofB + c.normal * ofC,
             a.colour * ofA + b.colour * ofB + c.colour * ofC, facet.paint, facet.kind};
    if (pixel.normal.z >= 0) return;
    // The small margin keeps the outer colour at the very edge of a rounded shape, where blended
    // normals dip just below 0. The normal is flipped in either case, so that light() lights the
    // side that is seen.
    if (pixel.normal.z < -0.05f) pixel.colour = facet.lining;
    pixel.normal = pixel.normal * -1;
}

// The pixels whose middles may lie in a triangle.
Painter::Box Painter::boxOf(Vec3 a, Vec3 b, Vec3 c) const {
    constexpr int border = outline - 1;  // free, as widen() writes beside the figure
    // Middles lie at .5: a triangle from x = 10.2 to 12.4 gives left 10 and right 12, so pixels 10
    // and 11.
    return {std::max(border, int(std::ceil(std::min({a.x, b.x, c.x}) - 0.5f))),
            std::max(border, int(std::ceil(std::min({a.y, b.y, c.y}) - 0.5f))),
            std::min(width_ - border, int(std::floor(std::max({a.x, b.x, c.x}) - 0.5f)) + 1),
            std::min(height_ - border, int(std::floor(std::max({a.y, b.y, c.y}) - 0.5f)) + 1)};
}

void Painter::fill(const Facet& facet) {
    const Vec3 a = facet.a.at, b = facet.b.at, c = facet.c.at;
    // Twice the area, with a sign that depends on the order of the corners. The weights are
    // divided by it, so they are positive inside for both orders. Slivers are dropped before that
    // division.
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 0.01f) return;
    const auto [left, top, right, bottom] = boxOf(a, b, c);
    if (left >= right || top >= bottom) return;
    // Grows by the whole box, even where the triangle covers no pixel; `painted_` is an outer
    // limit, not an exact one.
    painted_ = {std::min(painted_.left, left), std::min(painted_.top, top), std::max(painted_.right, right),
                std::max(painted_.bottom, bottom)};
    // How much the weights of the corners change from one pixel to the next. Each row starts and ends where one of them
    // falls below 0.
    const float inverse = 1 / area;
    const float bRight = (c.y - a.y) * inverse, bDown = -(c.x - a.x) * inverse;
    const float cRight = -(b.y - a.y) * inverse, cDown = (b.x - a.x) * inverse, aRight = -bRight - cRight;
    // These can be infinite for an edge along the row; limit() uses an inverse only if its step is
    // beyond 1e-6.
    const float aInverse = 1 / aRight, bInverse = 1 / bRight, cInverse = 1 / cRight;
    for (int y = top; y < bottom; ++y) {
        const float x = float(left) + 0.5f - a.x, down = float(y) + 0.5f - a.y;
        float ofB = x * bRight + down * bDown, ofC = x * cRight + down * cDown;
        float first = 0, last = float(right - 1 - left);
        // A rising weight moves the start, a falling one the end: weight -0.5 with step 0.25
        // starts the row at pixel 2. A weight that hardly changes and is negative empties the row,
        // as -1 lies before any start.
        const auto limit = [&](float weight, float step, float inverseStep) {
            if (step > 1e-6f) first = std::max(first, -weight * inverseStep);
            else if (step < -1e-6f) last = std::min(last, -weight * inverseStep);
            else if (weight < 0) last = -1;
        };
        limit(1 - ofB - ofC, aRight, aInverse);
        limit(ofB, bRight, bInverse);
        limit(ofC, cRight, cInverse);
        const int begin = int(std::ceil(first)), end = int(std::floor(last));
        ofB += bRight * float(begin);
        ofC += cRight * float(begin);
        for (int i = begin; i <= end; ++i, ofB += bRight, ofC += cRight)
            cover(pixels_[std::size_t(y * width_ + left + i)], facet, 1 - ofB - ofC, ofB, ofC);
    }
}

// The strength of the inner line at this pixel. Lines run on the farther side of a step in depth or a change of paint.
float Painter::line(const Pixel* pixel) const {
    // The offsets below reach two rows and columns away without a check; the border that boxOf()
    // keeps free makes room for them.
    if (pixel->kind != solid) return 0;
    float strong = 0;
    for (int step : {1, -1, width_, -width_, 2, -2, 2 * width_, -2 * width_}) {
        const Pixel& other = pixel[step];
        if (!isFigure(other)) continue;
        const float behind = pixel->depth - other.depth;
        const bool isNext = step == 1 || step == -1 || step == width_ || step == -width_;
        // A step of more than 9.6 fine pixels in depth gives a full line on the adjacent pixel and
        // a weaker one on the next. A change of paint needs `behind > 0`, so that only one of the
        // two pixels gets the line.
        if (behind > 3.2f * fine) strong = std::max(strong, isNext ? 1.f : 0.6f);
        else if (isNext && other.paint != pixel->paint && other.kind == solid && behind > 0)
            strong = std::max(strong, 0.55f);
    }
    return strong;
}

Vec3 Painter::light(const Pixel* pixel) const {
    const Paint& ink = figure_.paints[pixel->paint];
    const Vec3 base = pixel->colour;
    if (ink.glow >= 1) return base;
    const Vec3 normal = pixel->normal.unit({0, 0, 1});
    // Soft paints are pulled towards full light, at most halfway.
    float lit = mix(normal.dot(sun), 1.f, ink.soft * 0.5f);
    // A part that is nearer to the eye, on the side of the light, casts a small shadow.
    if (pixel->kind == solid) {
        // The pixel looked at lies 5 to the left and 7 rows up, towards `sun`. Near the top that
        // would be before the buffer, so the same row is used.
        const bool hasRowsAbove = pixel - pixels_.data() > 8 * width_;
        const Pixel& towardsLight = hasRowsAbove ? pixel[-5 - 7 * width_] : pixel[-5];
        const float above = pixel->depth - towardsLight.depth;
        // Empty pixels are far away, which makes `above` negative, so they cast nothing. The upper
        // limit, 90 fine pixels, keeps distant parts from casting either.
        if (above > 2.f * fine && above < 30.f * fine) lit -= 0.55f - 0.35f * ink.soft;
    }
    // Makes three flat tones with soft borders: 0 is dark, 0.6 the paint's own colour, 1 bright.
    // Between 0.22 and 0.52 of light the own colour stays unmixed.
    const float steps = 0.6f * smooth(-0.12f, 0.22f, lit) + 0.4f * smooth(0.52f, 0.86f, lit);
    // 1 for white but 0 for pure red, whose smallest channel is 0. Pale colours thus get a lighter
    // shade than strong ones.
    const float pale = std::max({base.x, base.y, base.z}) * std::min({base.x, base.y, base.z});
    const Vec3 dark = base * mix(Vec3{0.62f, 0.51f, 0.69f}, Vec3{0.74f, 0.68f, 0.83f}, pale) + plum * 0.2f;
    const Vec3 bright = base * 1.10f + Vec3{0.075f, 0.06f, 0.03f};
    Vec3 colour = steps < 0.6f ? mix(dark, base, steps / 0.6f) : mix(base, bright, (steps - 0.6f) / 0.4f);
    if (ink.shine > 0) {
        // Measured against the direction halfway between the light and the eye, where a
        // mirror-like surface would show the light.
        const float gleam = normal.dot((sun + Vec3{0, 0, 1}).unit());
        colour += Vec3{1, 0.96f, 0.86f} * (ink.shine * 0.55f * smooth(0.90f, 0.985f, gleam));
    }
    if (ink.band > 0) {  // the bright ring around a head of hair
        // The distance from a wavy ring at normal height 0.60; the added term makes the ring fade
        // on the right, away from the light.
        const float away =
            std::abs(normal.y - 0.60f + 0.07f * std::sin(normal.x * 17)) + std::max(0.f, normal.x - 0.2f) * 0.3f;
        colour += (base * 0.9f + Vec3{0.20f, 0.17f, 0.16f}) * (ink.band * smooth(0.16f, 0.05f, away));
    }
    // A cool edge light on surfaces that are seen nearly edge-on and point right or up, opposite
    // the main light.
    const float rim = smooth(0.45f, 0.9f, 1 - normal.z) * smooth(0.1f, 0.7f, normal.x * 0.8f + normal.y * 0.5f);
    colour += (Vec3{0.62f, 0.72f, 0.86f} * 0.5f + base * 0.5f) * (rim * 0.38f);
    return mix(colour, base, ink.glow);
}

Painter::Kind Painter::kindOf(const Mesh::Piece& piece) const {
    const Paint& paint = figure_.paints[std::size_t(piece.paint)];
    // Masks take part in the depth test but are not drawn, so they cut away what lies behind them.
    // Beside `masked` pixels the cut stays open, while `sunk` ones can receive the outline.
    if (paint.mask) return paint.water ? sunk : masked;
    return piece.mark ? marked : solid;
}

// The calls must keep this order: fill() needs the corners from look() and the emptied depths from
// clear(). With `onlyFront`, the skipped pieces do not hide anything either.
Image Painter::paint(const Mesh& mesh, Direction direction, bool onlyFront) {
    clear();
    look(mesh, direction);
    for (std::size_t i = 0; i < mesh.pieces.size(); ++i) {
        const Mesh::Piece& piece = mesh.pieces[i];
        if (onlyFront && !piece.front) continue;
        // A piece has no end of its own: its faces run up to the next piece's first, so pieces
        // must be in the order of their faces.
        const int end = i + 1 < mesh.pieces.size() ? mesh.pieces[i + 1].firstFace : int(mesh.faces.size());
        for (int k = piece.firstFace; k < end; ++k) {
            const Facet facet = facetOf(piece, mesh.faces[std::size_t(k)]);
            // The sum of three normals is 3 when a mark is seen straight on; below 0.3 it would be
            // a smear on the edge of the head.
            if (piece.mark && facet.facing() < 0.3f) continue;
            if (!piece.open && facet.isBackFace()) continue;
            fill(facet);
        }
    }
    return figure_.shadow ? shade() : shrink();
}

// The figure's shadow: plum, with soft edges.
Image Painter::shade() const {
    const int width = figure_.width;
    Image result(width, figure_.height);
    std::vector<float> shadow(result.pixels.size()), soft(shadow.size());
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            // Each fine pixel adds a ninth, so 4 of 9 give a coverage of 0.44.
            if (pixels_[std::size_t(y * width_ + x)].kind == solid)
                shadow[std::size_t(y / fine * width + x / fine)] += 1.f / (fine * fine);
        }
    }
    // Blurs along rows, then columns, twice. The weights 0.1, 0.25, 0.3, 0.25, 0.1 add up to 1, so
    // the shadow spreads without getting darker.
    for (int step : {1, width, 1, width}) {
        // Two rows at the top and bottom are left out, so that a step of two rows stays inside the
        // vector.
        for (int i = 2 * width; i < int(shadow.size()) - 2 * width; ++i) {
            const auto beside = [&](int away) { return shadow[std::size_t(i - away)] + shadow[std::size_t(i + away)]; };
            soft[std::size_t(i)] = beside(2 * step) * 0.1f + beside(step) * 0.25f + shadow[std::size_t(i)] * 0.3f;
        }
        shadow = soft;
    }
    for (std::size_t i = 0; i < shadow.size(); ++i) {
        const float alpha = 0.36f * shadow[i];
        const auto byte = [&](float value) { return std::uint32_t(value * alpha * 255 + 0.5f); };
        // The colour is multiplied by alpha already; full coverage gives an alpha byte of 92.
        result.pixels[i] = byte(1) << 24 | byte(plum.x) << 16 | byte(plum.y) << 8 | byte(plum.z);
    }
    return result;
}

// Marks what lies beside the figure on the same row, the nearer the higher.
void Painter::widen(const Box& area) {
    wide_.resize(pixels_.size());
    // isOutlined() looks up to `outline` rows beyond the area, so these rows must be cleared too,
    // or marks of the last picture would show.
    std::fill(wide_.begin() + std::max(0, area.top - outline) * width_,
              wide_.begin() + std::min(height_, area.bottom + outline) * width_, 0);
    for (int y = area.top; y < area.bottom; ++y) {
        for (int x = area.left; x < area.right; ++x) {
            if (!isFigure(pixels_[std::size_t(y * width_ + x)])) continue;
            std::uint8_t* here = &wide_[std::size_t(y * width_ + x)];
            // Writes 4 up to one pixel away and 3 at two or three. Since isOutlined() compares
            // this with the distance in rows, the outline reaches 3 rows straight up but only 2 at
            // the sides, which rounds its corners.
            for (int i = 1 - outline; i < outline; ++i)
                here[i] = std::max(here[i], std::uint8_t(outline - std::abs(i) / 2));
        }
    }
}

bool Painter::isOutlined(int x, int y) const {
    for (int i = -outline; i <= outline; ++i) {
        const int row = y + i;
        if (row >= 0 && row < height_ && wide_[std::size_t(row * width_ + x)] > std::abs(i)) return true;
    }
    return false;
}

std::uint32_t Painter::shrunkPixel(int x, int y) const {
    Vec3 sum;
    int covered = 0;
    for (int k = 0; k < fine * fine; ++k) {
        const int fineX = x * fine + k % fine, fineY = y * fine + k / fine;
        const Pixel& pixel = pixels_[std::size_t(fineY * width_ + fineX)];
        Vec3 colour = plum;
        if (isFigure(pixel)) {
            colour = light(&pixel);
            if (const float strong = line(&pixel))
                colour = mix(colour, pixel.colour * Vec3{0.30f, 0.20f, 0.30f} + plum * 0.4f, strong * 0.85f);
        } else if (pixel.kind == masked || !isOutlined(fineX, fineY)) {
            // Adds neither colour nor coverage, so edges become partly transparent.
            continue;
        }
        sum += colour;
        ++covered;
    }
    const auto byte = [](float value) { return byteOf(value / (fine * fine)); };
    const std::uint32_t alpha = byte(float(covered));
    // Light can push a channel above 1, but a colour multiplied by alpha may not exceed alpha,
    // hence the limits.
    return alpha << 24 | std::min(byte(sum.x), alpha) << 16 | std::min(byte(sum.y), alpha) << 8 |
           std::min(byte(sum.z), alpha);
}

Image Painter::shrink() {
    Image result(figure_.width, figure_.height);
    if (painted_.left >= painted_.right) return result;
    // One sprite pixel more on each side for the outline: fine pixels 30 to 45 give sprite pixels
    // 9 to 16. Staying off the canvas edge also keeps widen() from writing past a row.
    const Box area{std::max(1, painted_.left / fine - 1), std::max(1, painted_.top / fine - 1),
                   std::min(figure_.width - 1, painted_.right / fine + 2),
                   std::min(figure_.height - 1, painted_.bottom / fine + 2)};
    widen({area.left * fine, area.top * fine, area.right * fine, area.bottom * fine});
    for (int y = area.top; y < area.bottom; ++y) {
        for (int x = area.left; x < area.right; ++x) result.row(y)[x] = shrunkPixel(x, y);
    }
    return result;
}

}
