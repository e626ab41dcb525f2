#include "platform/engine/DrawNode.h"

#include "platform/base/Errors.h"

#include <numbers>

namespace engine {

void DrawNode::drawPolygon(std::span<const Vec2> corners, Color color) {
    std::size_t first = vertices_.size();
    require(first + corners.size() <= 65536, "too much for one draw node");
    for (Vec2 corner : corners) vertices_.push_back({corner, {}, color});
    for (std::size_t i = 2; i < corners.size(); ++i) {
        for (std::size_t corner : {first, first + i - 1, first + i}) corners_.push_back(std::uint16_t(corner));
    }
}

void DrawNode::drawLine(Vec2 from, Vec2 to, float width, Color color) {
    Vec2 way = to - from;
    float length = way.length();
    if (length == 0) return;
    Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
    drawPolygon(std::array{from - side, to - side, to + side, from + side}, color);
}

void DrawNode::drawRect(const Rect& box, float width, Color color) {
    auto bar = [&](float x0, float y0, float x1, float y1) {
        drawPolygon(std::array<Vec2, 4>{{{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}}, color);
    };
    bar(box.x, box.y, box.maxX(), box.y + width);
    bar(box.x, box.maxY() - width, box.maxX(), box.maxY());
    bar(box.x, box.y + width, box.x + width, box.maxY() - width);
    bar(box.maxX() - width, box.y + width, box.maxX(), box.maxY() - width);
}

void DrawNode::drawDot(Vec2 centre, float radius, Color color) {
    std::array<Vec2, 32> circle;
    for (std::size_t i = 0; i < circle.size(); ++i) {
        float angle = float(i) * 2 * std::numbers::pi_v<float> / float(circle.size());
        circle[i] = centre + Vec2{std::cos(angle), std::sin(angle)} * radius;
    }
    drawPolygon(circle, color);
}

void DrawNode::reset() {
    vertices_.clear();
    corners_.clear();
}

} // namespace engine
