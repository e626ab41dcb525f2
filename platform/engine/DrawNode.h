#pragma once
// For debugging and simple marks. Keeps what was drawn until reset().

#include "platform/engine/Renderer.h"

namespace engine {

class DrawNode : public Node {
public:
    void drawLine(Vec2 from, Vec2 to, float width, Color);
    void drawRect(const Rect&, float width, Color);  // the outline, which lies inside the rectangle
    void drawDot(Vec2 centre, float radius, Color);
    void drawPolygon(std::span<const Vec2> vertices, Color);  // filled; it must be convex
    void reset();

protected:
    void draw(Renderer& to, const Paint& paint) override { to.triangles(nullptr, paint, vertices_, indices_); }

private:
    void drawSoft(std::span<const Vec2> vertices, Color);

    std::vector<Vertex> vertices_;
    std::vector<std::uint16_t> indices_;
};

}  // namespace engine
