/*
 * Draws a picture at any size by cutting it into up to three pieces along each axis and drawing
 * the rectangles where they cross. show() sets either a frame or a texture with an optional part;
 * size(), inked() and uv() derive the measures from that. Axis pairs places on the node with
 * places on the texture, and with `sweep` set drawSweep() turns each rectangle into a fan of
 * triangles. Places on the node grow upwards, those on the texture downwards, so the vertical axis
 * takes its texture ends in reverse.
 */
#include "platform/engine/Picture.h"

#include <numbers>

namespace engine {

void Picture::show(Frame frame, Priority priority) {
    // The texture is fetched before the next line moves `frame` away.
    texture_ = frame ? frame.sheet->texture(priority) : nullptr;
    frame_ = std::move(frame);
    part_.reset();
    priority_ = priority;
}

void Picture::show(Ref<Texture> texture, std::optional<Rect> part, Priority priority) {
    // size(), inked() and uv() ask the frame first, so an old one would hide the new texture.
    frame_ = {};
    priority_ = priority;
    texture_ = std::move(texture);
    part_ = part;
}

void Picture::clear() { show(Ref<Texture>()); }

Size Picture::size() const {
    if (frame_) return frame_.size();
    if (part_) return {part_->width, part_->height};
    return texture_ ? Size{float(texture_->width()), float(texture_->height())} : Size{};
}

static Rect clipped(const Rect& part, const Texture& texture) {
    // The texture's size isn't known before it is loaded; until then the part is taken as it is.
    return texture.ready() ? part.intersection({0, 0, float(texture.width()), float(texture.height())}) : part;
}

Rect Picture::inked() const {
    if (frame_) return frame_.inked();
    if (!part_ || !texture_) return {0, 0, size().width, size().height};
    Rect there = clipped(*part_, *texture_);
    // Turns the part from downwards to upwards. If a part with y 80 and height 40 lies on a
    // texture 100 high, only its upper 20 rows exist; the result has y 120 - 100 = 20 and height
    // 20.
    return {there.x - part_->x, part_->maxY() - there.maxY(), there.width, there.height};
}

Rect Picture::uv() const {
    if (frame_) return frame_.uv();
    if (!part_ || !texture_) return {0, 0, 1, 1};
    float width = float(texture_->width()), height = float(texture_->height());
    Rect there = clipped(*part_, *texture_);
    return {there.x / width, there.y / height, there.width / width, there.height / height};
}

namespace {

// Along one axis: `from` and `to` on the picture or the node, and the same two points on the texture.
struct Piece {
    float from, to, uv0, uv1;
};

struct Axis {
    Piece pieces[3];
    int count = 0;

    // Stretches a picture from `whole` to `length`, but only its middle: the `mid` pixels after the first `left`. If
    // `mid` is 0, all is stretched. Only `inked` has visible pixels. `shownFrom` and `shownTo`, 0 to 1, limit
    // what is drawn.
    Axis(float whole, Piece inked, float left, float mid, float length, bool flip, float shownFrom, float shownTo) {
        // What is left after the middle keeps its size at the far end. Whole 30, left 10, mid 3
        // and length 100 give source 0, 10, 13, 30 and target 0, 10, 83, 100: three pixels fill
        // 73.
        float right = std::max(0.0f, whole - left - mid);
        float source[4] = {0, left, whole - right, whole}, target[4] = {0, left, length - right, length};
        if (mid <= 0) {
            source[1] = source[2] = whole;
            target[1] = target[2] = length;
        } else if (left + right > length) {  // if there is no room for the middle, the ends share the length
            // With left 10, right 30 and length 20 both borders fall on 5, so the middle is empty
            // and the loop skips it.
            target[1] = target[2] = length * left / (left + right);
        }
        // Negative on the vertical axis, where uv0 is larger than uv1. draw() has made sure that
        // the inked length isn't zero.
        float perUnit = (inked.uv1 - inked.uv0) / (inked.to - inked.from);
        for (int i = 0; i < 3; ++i) {
            float s0 = std::max(source[i], inked.from), s1 = std::min(source[i + 1], inked.to);
            if (s0 >= s1 || target[i] >= target[i + 1]) continue;
            float stretch = (target[i + 1] - target[i]) / (source[i + 1] - source[i]);
            Piece piece{target[i] + (s0 - source[i]) * stretch, target[i] + (s1 - source[i]) * stretch,
                        inked.uv0 + (s0 - inked.from) * perUnit, inked.uv0 + (s1 - inked.from) * perUnit};
            // Mirrored at the node's middle: with length 100, 0 to 10 becomes 90 to 100. Ends and
            // texture places swap, so that `from` stays the smaller.
            if (flip) piece = {length - piece.to, length - piece.from, piece.uv1, piece.uv0};
            // Cutting follows flipping, so `shown` counts along the node and a bar fills from the
            // same side when its picture is mirrored.
            cut(piece, shownFrom * length, shownTo * length);
            if (piece.from < piece.to) pieces[count++] = piece;
        }
    }

    // A piece wholly outside the limits ends with `from` not below `to`, and the caller drops it.
    static void cut(Piece& piece, float from, float to) {
        float perUnit = (piece.uv1 - piece.uv0) / (piece.to - piece.from);
        if (piece.from < from) {
            piece.uv0 += (from - piece.from) * perUnit;
            piece.from = from;
        }
        if (piece.to > to) {
            piece.uv1 -= (piece.to - to) * perUnit;
            piece.to = to;
        }
    }
};

}  // namespace

void Picture::draw(Renderer& renderer, const Paint& paint, Size size) const {
    if (!texture_ || size.width <= 0 || size.height <= 0) return;
    if (!texture_->ended()) {
        texture_->load(priority_);  // again, in case the queue was cleared
        return;
    }
    Size whole = this->size();
    Rect inside = inked(), uv = this->uv();
    if (inside.empty() || whole.width <= 0 || whole.height <= 0) return;

    // Without slices the middle is 0 and Axis stretches the picture as one piece.
    Slices cuts = slices.value_or(Slices{0, 0, 0, 0});
    Axis across(whole.width, {inside.x, inside.maxX(), uv.x, uv.maxX()}, cuts.left, cuts.midWidth, size.width, flipX,
                shown.x, shown.maxX());
    Axis up(whole.height, {inside.y, inside.maxY(), uv.maxY(), uv.y}, cuts.bottom, cuts.midHeight, size.height, flipY,
            shown.y, shown.maxY());
    for (int row = 0; row < up.count; ++row) {
        for (int column = 0; column < across.count; ++column) {
            const Piece &x = across.pieces[column], &y = up.pieces[row];
            Rect at = Rect::between(x.from, y.from, x.to, y.to), part = Rect::between(x.uv0, y.uv1, x.uv1, y.uv0);
            if (sweep) drawSweep(renderer, paint, at, part, size);
            else renderer.picture(texture_, paint, at, part);
        }
    }
}

// Draws what a clock's hand has passed, as triangles around the centre with a vertex at each corner.
void Picture::drawSweep(Renderer& renderer, const Paint& paint, const Rect& at, const Rect& uv, Size size) const {
    float part = std::clamp(*sweep, 0.0f, 1.0f);
    if (part <= 0) return;
    if (part >= 1) {
        renderer.picture(texture_, paint, at, uv);
        return;
    }
    const float round = 2 * std::numbers::pi_v<float>;
    Vec2 centre{sweepCentre.x * size.width, sweepCentre.y * size.height};
    // The centre is moved into the rectangle, so that edge() measures no negative distance and the
    // fan stays inside.
    centre = {std::clamp(centre.x, at.x, at.maxX()), std::clamp(centre.y, at.y, at.maxY())};
    auto direction = [&](float angle) { return Vec2{std::sin(angle) * (sweepBack ? -1.0f : 1.0f), std::cos(angle)}; };
    auto edge = [&](Vec2 way) {  // where the hand meets the border
        // The nearest border in the hand's direction wins. Parts close to zero are left out, as
        // they would divide by almost nothing.
        float reach = 1e9f;
        if (way.x > 1e-6f) reach = std::min(reach, (at.maxX() - centre.x) / way.x);
        if (way.x < -1e-6f) reach = std::min(reach, (at.x - centre.x) / way.x);
        if (way.y > 1e-6f) reach = std::min(reach, (at.maxY() - centre.y) / way.y);
        if (way.y < -1e-6f) reach = std::min(reach, (at.y - centre.y) / way.y);
        return centre + way * reach;
    };

    // At most the centre, the top, four corners and the hand's end: 7 vertices, which make 5
    // triangles with 15 indices.
    Vertex vertices[7];
    std::uint16_t triangles[15];
    auto vertex = [&](Vec2 p) {
        Vec2 part{(p.x - at.x) / at.width, (at.maxY() - p.y) / at.height};
        return Vertex{p, {uv.x + uv.width * part.x, uv.y + uv.height * part.y}, {}};
    };
    int count = 0;
    vertices[count++] = vertex(centre);
    vertices[count++] = vertex(edge({0, 1}));
    Vec2 ends[4] = {{at.maxX(), at.maxY()}, {at.maxX(), at.y}, {at.x, at.y}, {at.x, at.maxY()}};
    float passed = 0;
    for (int i = 0; i < 4; ++i) {
        // Corners are taken in the order in which the hand passes them, starting at the upper
        // right, or at the upper left if it goes back.
        Vec2 end = ends[sweepBack ? 3 - i : i], way = end - centre;
        float angle = std::atan2(sweepBack ? -way.x : way.x, way.y);
        if (angle < 0) angle += round;
        // Skips corners the hand hasn't reached. In a square with the centre in the middle, part
        // 0.5 keeps those at 45 and 135 degrees, which makes five vertices and three triangles.
        if (angle <= passed || angle >= part * round) continue;
        vertices[count++] = vertex(end);
        passed = angle;
    }
    vertices[count++] = vertex(edge(direction(part * round)));
    int used = 0;
    for (int i = 2; i < count; ++i) {
        for (int corner : {0, i - 1, i}) triangles[used++] = std::uint16_t(corner);
    }
    renderer.triangles(texture_, paint, {vertices, std::size_t(count)}, {triangles, std::size_t(used)});
}

}  // namespace engine
