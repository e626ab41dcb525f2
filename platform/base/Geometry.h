/*
 * Provides small value types for points, sizes, boxes, colours and affine maps, with most of the
 * arithmetic usable at compile time. Operations return new values, apart from += and -= on Vec2.
 * Transform acts on Vec2 points and, through their corners, on Rect boxes. The types with RECORD
 * can be stored field by field; Transform has none.
 */
#pragma once
// y grows upwards; a box is given by its lower-left corner.

#include "platform/base/Record.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

struct Vec2 {
    float x = 0, y = 0;
    RECORD(x, y)

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;
    RECORD(width, height)
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    RECORD(x, y, width, height)

    constexpr float minX() const { return x; }
    constexpr float minY() const { return y; }
    constexpr float maxX() const { return x + width; }
    constexpr float maxY() const { return y + height; }
    constexpr Vec2 centre() const { return {x + width / 2, y + height / 2}; }
    // All four edges count as inside, so a point on the border of two adjoining boxes is in both.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
    constexpr bool empty() const { return width <= 0 || height <= 0; }

    // Expects the lower-left corner first; swapped corners give a negative size, which empty()
    // reports as empty.
    static constexpr Rect between(float x0, float y0, float x1, float y1) { return {x0, y0, x1 - x0, y1 - y0}; }
    // An empty box still counts with its position: {0, 0, 0, 0} and {10, 10, 5, 5} give {0, 0, 15,
    // 15}. So start a union with a real box.
    constexpr Rect unite(const Rect& o) const {
        return between(std::min(x, o.x), std::min(y, o.y), std::max(maxX(), o.maxX()), std::max(maxY(), o.maxY()));
    }
    constexpr Rect intersection(const Rect& o) const {  // may be empty
        // For boxes that lie apart the size stops at 0: {0, 0, 10, 10} and {20, 0, 5, 5} give {20,
        // 0, 0, 5}.
        float x0 = std::max(x, o.x), y0 = std::max(y, o.y);
        return {x0, y0, std::max(0.0f, std::min(maxX(), o.maxX()) - x0),
                std::max(0.0f, std::min(maxY(), o.maxY()) - y0)};
    }
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    RECORD(r, g, b, a)

    constexpr Color operator*(Color o) const {  // white leaves the other colour unchanged
        // Channels are fractions of 255, and adding 127 rounds to the nearest: 128 * 128 gives 64.
        auto mix = [](int x, int y) { return std::uint8_t((x * y + 127) / 255); };
        return {mix(r, o.r), mix(g, o.g), mix(b, o.b), mix(a, o.a)};
    }

    // Color is incomplete inside its own body, so the constants are only declared here and get
    // their values below.
    static const Color BLACK, WHITE, GREEN, BLUE, YELLOW, RED, PURPLE, ORANGE, GRAY;
    static Color parseStr(std::string_view text);        // reads the first "#ff8000" or "255,128,0" in the text
    static std::string parseC3bToColorStr(Color color);  // "#ff8000"
};
inline constexpr Color Color::BLACK{0, 0, 0};
inline constexpr Color Color::WHITE{255, 255, 255};
inline constexpr Color Color::GREEN{63, 255, 126};
inline constexpr Color Color::BLUE{30, 255, 231};
inline constexpr Color Color::YELLOW{255, 255, 0};
inline constexpr Color Color::RED{255, 30, 30};
inline constexpr Color Color::PURPLE{220, 61, 255};
inline constexpr Color Color::ORANGE{255, 206, 56};
inline constexpr Color Color::GRAY{150, 150, 150};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The order matters: with a move by 10 and a scaling by 2, move * scale takes x = 1 to 12, but
    // scale * move takes it to 22.
    constexpr Transform operator*(const Transform& o) const {  // first o, then this
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    constexpr Transform inverse() const {  // if there is none: moves all points to (0, 0)
        float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        // Undoes the matrix and then the shift: for x' = 2x + 10 and y' = 2y, det is 4 and the new
        // tx is -20 / 4 = -5, so 12 goes back to 1.
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    constexpr Rect box(const Rect& r) const {  // the bounding box of the transformed rectangle
        // A rotation can make any corner the outermost, so all four are needed: a quarter turn to
        // the left takes {0, 0, 4, 2} to {-2, 0, 2, 4}.
        Vec2 p[] = {(*this)({r.x, r.y}), (*this)({r.maxX(), r.y}), (*this)({r.x, r.maxY()}),
                    (*this)({r.maxX(), r.maxY()})};
        float x0 = p[0].x, y0 = p[0].y, x1 = x0, y1 = y0;
        for (Vec2 q : p) {
            x0 = std::min(x0, q.x);
            y0 = std::min(y0, q.y);
            x1 = std::max(x1, q.x);
            y1 = std::max(y1, q.y);
        }
        return Rect::between(x0, y0, x1, y1);
    }
    static constexpr Transform move(Vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
};
