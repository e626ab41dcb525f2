/*
 * Turns simple shapes into triangles, which pile up in one vertex list and one index list until
 * reset() empties both. Filled polygons are the base: an outline is four of them, while lines and
 * dots pass through drawSoft(), which adds a fading seam. Indices have 16 bits, so a polygon that
 * would bring the node above 65536 vertices is refused before any of it is added.
 */
#include "platform/engine/DrawNode.h"

#include "platform/base/Errors.h"

#include <numbers>

namespace engine {

void DrawNode::drawPolygon(std::span<const Vec2> vertices, Color color) {
    std::size_t first = vertices_.size();
    require(first + vertices.size() <= 65536, "too much for one draw node");
    for (Vec2 corner : vertices) vertices_.push_back({corner, {}, color});
    // A fan around the first corner: four corners give the triangles 0 1 2 and 0 2 3. Fewer than
    // three corners give none.
    for (std::size_t i = 2; i < vertices.size(); ++i) {
        for (std::size_t corner : {first, first + i - 1, first + i}) indices_.push_back(std::uint16_t(corner));
    }
}

// Adds a fading seam, up to one unit wide, so that slanted edges look smooth. `vertices` must be anticlockwise.
void DrawNode::drawSoft(std::span<const Vec2> vertices, Color color) {
    std::size_t first = vertices_.size(), count = vertices.size();
    require(first + 2 * count <= 65536, "too much for one draw node");
    drawPolygon(vertices, color);
    // The edge's direction turned clockwise, which points out of an anticlockwise shape: (1, 0)
    // gives (0, -1). The lower bound prevents a division by zero if two neighbouring corners are
    // equal.
    auto outwards = [&](std::size_t edge) {
        Vec2 way = vertices[(edge + 1) % count] - vertices[edge % count];
        return Vec2{way.y, -way.x} / std::max(way.length(), 0.001f);
    };
    // Each corner gets a transparent twin, moved by the mean of its two edges' normals. `i + count
    // - 1` is the edge before corner i, without going below zero at i = 0.
    for (std::size_t i = 0; i < count; ++i) {
        vertices_.push_back(
            {vertices[i] + (outwards(i + count - 1) + outwards(i)) / 2, {}, {color.r, color.g, color.b, 0}});
        std::size_t own = first + i, next = first + (i + 1) % count;
        for (std::size_t corner : {own, next, own + count, next, next + count, own + count}) {
            indices_.push_back(std::uint16_t(corner));
        }
    }
}

void DrawNode::drawLine(Vec2 from, Vec2 to, float width, Color color) {
    Vec2 way = to - from;
    float length = way.length();
    if (length == 0) return;
    // Half the width, at a right angle to the line. From (0, 0) to (10, 0) with width 2 it is (0,
    // 1), and the corners start at (0, -1) and run anticlockwise, as drawSoft() needs.
    Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
    drawSoft(std::array{from - side, to - side, to + side, from + side}, color);
}

void DrawNode::drawRect(const Rect& box, float width, Color color) {
    auto bar = [&](float x0, float y0, float x1, float y1) {
        drawPolygon(std::array<Vec2, 4>{{{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}}, color);
    };
    bar(box.x, box.y, box.maxX(), box.y + width);
    bar(box.x, box.maxY() - width, box.maxX(), box.maxY());
    // The upright bars leave out the corners, or a translucent colour would be drawn twice there.
    bar(box.x, box.y + width, box.x + width, box.maxY() - width);
    bar(box.maxX() - width, box.y + width, box.maxX(), box.maxY() - width);
}

void DrawNode::drawDot(Vec2 centre, float radius, Color color) {
    std::array<Vec2, 32> circle;
    for (std::size_t i = 0; i < circle.size(); ++i) {
        float angle = float(i) * 2 * std::numbers::pi_v<float> / float(circle.size());
        circle[i] = centre + Vec2{std::cos(angle), std::sin(angle)} * radius;
    }
    drawSoft(circle, color);
}

void DrawNode::reset() {
    vertices_.clear();
    indices_.clear();
}

}  // namespace engine
