#include "content/maps/Built.h"

namespace content::maps {

void lantern(Solid& s, Vec3 top, float size) {
    s.box(top + Vec3{-1.5f, -1.5f, -12}, top + Vec3{1.5f, 1.5f, 0}, Stuff::timber, darkWood);
    s.column(top + Vec3{0, 0, -18}, size * 0.55f, 5, Stuff::gold, cream);
    s.column(top + Vec3{0, 0, -18 - size * 0.5f}, size, size * 0.5f, Stuff::glow, rgb(0xf0603c), size * 0.6f);
    s.column(top + Vec3{0, 0, -18 - size}, size * 0.6f, size * 0.5f, Stuff::glow, rgb(0xd8452f), size);
    s.column(top + Vec3{0, 0, -24 - size}, size * 0.5f, 5, Stuff::gold, cream);
}

namespace {

void stall(Solid& s, Colour cloth) {
    for (float x : {-70.f, 70.f})
        for (float y : {-38.f, 38.f})
            s.box({x - 4, y - 4, 0}, {x + 4, y + 4, y > 0 ? 112.f : 140.f}, Stuff::timber, darkWood);
    s.box({-72, 4, 0}, {72, 44, 56}, Stuff::planks, rgb(0xa87650));
    const Colour wares[] = {rgb(0xe8803c), rgb(0xd0402f), rgb(0x8fbf62), rgb(0xf1cf86)};
    for (int i = 0; i < 16; ++i)
        s.column({-60 + (i / 2) * 17.f, 14 + 17.f * (i & 1), 56}, 8, 9, Stuff::none, wares[(i / 4) % 4], 4);
    for (int i = 0; i < 8; ++i) {  // a striped awning that sags between its poles, with a wavy edge
        const float a = -88 + i * 22.f;
        const Colour c = i & 1 ? cream : cloth;
        const auto at = [&](float u, float v) {
            return Vec3{a + u * 22, -52 + 118 * v, 172 - 46 * v - 13 * std::sin(v * 3.14159f)};
        };
        s.sheet(2, 8, [&](float u, float v) { return Solid::Corner{at(u, v), u * 22, v * 120}; }, Stuff::cloth, c);
        s.sheet(6, 1, [&](float u, float v) {
            return Solid::Corner{at(u, 1) + Vec3{0, v * 2, -v * (10 + 11 * std::sin(u * 3.14159f))}, u * 22, v * 20};
        }, Stuff::cloth, shaded(c, 0.93f));
    }
}

void banner(Solid& s, Colour cloth) {
    s.box({-14, -14, 0}, {14, 14, 12}, Stuff::stone, greyStone);
    s.box({-4, -4, 0}, {4, 4, 262}, Stuff::timber, darkWood);
    s.column({0, 0, 262}, 7, 14, Stuff::gold, cream, 1);
    s.box({-8, -3, 238}, {66, 3, 244}, Stuff::timber, darkWood);
    const auto hang = [](float x, float z) { return Vec3{x, 5 + 6 * std::sin(z / 28 + x / 40), z}; };
    const auto strip = [&](float x0, float x1, float z0, float z1, float front, Stuff stuff, Colour c) {
        s.sheet(5, 12, [&](float u, float v) {
            return Solid::Corner{hang(x0 + (x1 - x0) * u, z0 + (z1 - z0) * v) + Vec3{0, front, 0}, (x1 - x0) * u,
                                 (z0 - z1) * v};
        }, stuff, c);
    };
    strip(8, 60, 238, 84, 0, Stuff::cloth, shaded(cloth, 0.8f));
    strip(13, 55, 232, 92, 1, Stuff::cloth, cloth);
    // A golden sun above three bars.
    s.sheet(20, 1, [&](float u, float v) {
        return Solid::Corner{hang(34 + 13 * v * std::cos(u * 6.2832f), 196 + 13 * v * std::sin(u * 6.2832f)) +
                             Vec3{0, 2, 0}};
    }, Stuff::gold, cream);
    for (float k : {0.f, 1.f, 2.f}) strip(18 + k * 3, 50 - k * 3, 166 - k * 18, 158 - k * 18, 2, Stuff::gold, cream);
}

void throne(Solid& s) {
    const Colour dais = rgb(0x9d8f9a);
    float z = 0;
    for (int i = 0; i < 3; ++i, z += 22) {  // steps with a golden lip and a carpet down the middle
        const float x = 270 - i * 46.f, y = 160 - i * 38.f;
        s.box({-x, -130, z}, {x, y, z + 16}, Stuff::marble, dais);
        s.box({-x - 3, -130, z + 16}, {x + 3, y + 3, z + 22}, Stuff::marble, shaded(dais, 1.08f));
        s.quad({-x, y + 4, z + 15}, {x, y + 4, z + 15}, {x, y + 4, z + 11}, {-x, y + 4, z + 11}, Stuff::gold, cream);
        s.box({-74, y - 44, z + 20}, {74, y + 6, z + 23}, Stuff::cloth, rgb(0x98302e));
        s.quad({-74, y + 7, z + 23}, {74, y + 7, z + 23}, {74, y + 7, z}, {-74, y + 7, z}, Stuff::cloth, rgb(0x86282a));
    }
    const auto disc = [&](float r, float y, float wave, Stuff stuff, Colour c) {
        s.sheet(56, 1, [&](float u, float v) {
            const float a = u * 6.2832f, reach = (r + wave * std::fabs(std::cos(a * 7))) * v;
            return Solid::Corner{{reach * std::cos(a), y, z + 235 + reach * std::sin(a)}, u * 680, v * r};
        }, stuff, c);
    };
    disc(140, -62, 34, Stuff::gold, cream);  // a rayed sun behind the seat
    disc(126, -60, 0, Stuff::lacquer, rgb(0x8c2430));
    disc(92, -58, 0, Stuff::fret, rgb(0xc98f42));
    s.box({-84, -56, z}, {84, -36, z + 230}, Stuff::fret, rgb(0xd9a04a));
    s.box({-66, -37, z + 70}, {66, -32, z + 212}, Stuff::cloth, rgb(0x7c2529));
    s.box({-88, -54, z}, {88, 40, z + 62}, Stuff::fret, rgb(0xc98f42));
    s.box({-66, -36, z + 62}, {66, 38, z + 76}, Stuff::cloth, rgb(0x8c2a2c));
    for (float e : {-1.f, 1.f}) {
        s.box({e * 86 - 13, -54, z}, {e * 86 + 13, 46, z + 118}, Stuff::fret, rgb(0xd9a04a));
        s.column({e * 86, 34, z + 118}, 14, 26, Stuff::gold, cream, 5);
        s.column({e * 86, -46, z + 230}, 14, 34, Stuff::gold, cream, 3);
    }
}

void shard(Solid& s, Vec3 foot, Vec3 tip, float radius, Colour colour) {
    const Vec3 axis = (tip - foot).unit(), side = axis.cross({0, 1, 0.2f}).unit(), other = axis.cross(side);
    const auto ring = [&](int i, float up, float r) {
        const float a = -i * 1.0472f;
        return foot + (tip - foot) * up + side * (std::cos(a) * r) + other * (std::sin(a) * r);
    };
    for (int i = 0; i < 6; ++i) {
        const Vec3 a = ring(i, 0, radius * 0.8f), b = ring(i + 1, 0, radius * 0.8f), c = ring(i, 0.72f, radius),
                   d = ring(i + 1, 0.72f, radius);
        const Vec3 out = (c + d) * 0.5f - (foot + (tip - foot) * 0.72f);
        const float light = clamp01(0.45f + 0.6f * out.unit().dot(towardsSun));
        ++s.part;
        const Colour face = mix(shaded(colour, 0.42f), mix(colour, rgb(0xffffff), 0.45f), light);
        // Both windings: whichever faces the eye is drawn.
        s.triangle({c}, {d}, {b}, Stuff::glow, face), s.triangle({c}, {b}, {a}, Stuff::glow, face);
        s.triangle({d}, {c}, {b}, Stuff::glow, face), s.triangle({b}, {c}, {a}, Stuff::glow, face);
        ++s.part;
        const Colour top = mix(face, rgb(0xffffff), 0.3f);
        s.triangle({tip}, {d}, {c}, Stuff::glow, top), s.triangle({tip}, {c}, {d}, Stuff::glow, top);
    }
}

void well(Solid& s) {
    s.column({0, 0, 0}, 48, 46, Stuff::stone, greyStone, 44);
    s.column({0, 0, 46}, 34, 1, Stuff::none, rgb(0x2a3a4a));
    for (float e : {-1.f, 1.f}) s.box({e * 46 - 5, -5, 0}, {e * 46 + 5, 5, 130}, Stuff::timber, darkWood);
    s.box({-52, -4, 112}, {52, 4, 120}, Stuff::timber, darkWood);
    for (float e : {-1.f, 1.f}) {
        const Vec3 a{-66, 0, 160}, b{66, 0, 160}, c{66, e * 44, 124}, d{-66, e * 44, 124};
        s.quad(e > 0 ? a : b, e > 0 ? b : a, e > 0 ? c : d, e > 0 ? d : c, Stuff::tiles, rgb(0xa98a5c));
    }
    s.column({0, 0, 72}, 11, 20, Stuff::planks, rgb(0xa87650), 13);
}

}

bool buildProp(const Item& item, Solid& s, Vec2& half) {
    const std::string& k = item.kind;
    if (k == "stall") stall(s, item.name(0, "") == "blue" ? rgb(0x3f88bd) : rgb(0xcc4231)), half = {80, 46};
    else if (k == "banner") banner(s, item.name(0, "") == "blue" ? rgb(0x35719f) : rgb(0xb93a2e)), half = {14, 14};
    else if (k == "throne") throne(s), half = {270, 140};
    else if (k == "well") well(s), half = {50, 50};
    else if (k == "lantern") {
        s.box({-16, -16, 0}, {16, 16, 14}, Stuff::stone, greyStone);
        s.box({-5, -5, 14}, {5, 5, 184}, Stuff::timber, vermilion);
        s.box({-18, -4, 164}, {48, 4, 172}, Stuff::timber, vermilion);
        s.column({0, 0, 184}, 8, 12, Stuff::gold, cream, 2);
        lantern(s, {36, 0, 164}, 19);
        half = {14, 14};
    } else if (k == "column") {
        const float h = item.number(1, 420);
        s.box({-50, -50, 0}, {50, 50, 16}, Stuff::stone, shaded(greyStone, 0.8f));
        s.column({0, 0, 16}, 44, 20, Stuff::carved, rgb(0xb98a4c), 36);
        s.column({0, 0, 36}, 31, h - 36, Stuff::lacquer, vermilion);
        s.column({0, 0, h}, 33, 20, Stuff::carved, rgb(0xd9a04a), 44);
        s.column({0, 0, h + 20}, 46, 12, Stuff::lacquer, vermilion, 44);
        s.column({0, 0, h + 32}, 40, 12, Stuff::gold, cream, 30);  // a golden dome with a bud
        s.column({0, 0, h + 44}, 30, 10, Stuff::gold, cream, 12);
        s.column({0, 0, h + 54}, 12, 26, Stuff::gold, cream, 2);
        half = {46, 46};
    } else if (k == "brazier") {
        s.column({0, 0, 0}, 28, 12, Stuff::stone, shaded(greyStone, 0.7f), 22);
        s.column({0, 0, 12}, 9, 52, Stuff::gold, cream, 11);
        s.column({0, 0, 64}, 14, 26, Stuff::carved, rgb(0xd9a04a), 36);
        half = {24, 24};
    } else if (k == "crystal") {
        const float size = item.number(1, 80);
        const Colour c = item.name(0, "jade") == "plum" ? rgb(0xb060d8) : rgb(0x3fc2a4);
        Dice dice(std::uint32_t(item.points[0].x * 7 + item.points[0].y));
        for (int i = 0; i < 7; ++i) {
            const float a = i * 0.9f + dice.between(-0.3f, 0.3f), lean = i ? dice.between(0.3f, 0.6f) : 0.08f,
                        l = size * (i ? dice.between(0.5f, 1.1f) : 1.6f);
            const Vec3 foot{std::cos(a) * size * 0.3f, std::sin(a) * size * 0.3f, 0};
            shard(s, foot, foot + Vec3{std::cos(a) * lean * l, std::sin(a) * lean * l, l},
                  size * dice.between(0.14f, 0.2f), c);
        }
        half = {size * 0.5f, size * 0.5f};
    } else if (k == "jars") {
        const Colour clay[] = {rgb(0x9a5a3c), rgb(0x5f6f7d), rgb(0xb98a52)};
        for (int i = 0; i < 3; ++i) {
            const Vec3 p{-26 + i * 27.f, i == 1 ? 18.f : -4.f, 0};
            const float r = i == 1 ? 12 : 16;
            s.column(p, r * 0.7f, r * 1.1f, Stuff::none, clay[i], r);
            s.column(p + Vec3{0, 0, r * 1.1f}, r, r * 0.9f, Stuff::none, clay[i], r * 0.55f);
            s.column(p + Vec3{0, 0, r * 2}, r * 0.62f, 5, Stuff::cloth, i == 1 ? rgb(0xc23a2c) : shaded(clay[i], 1.2f));
        }
        half = {40, 20};
    } else if (k == "crates") {
        for (auto [x, y, z, r] :
             {std::array{-25.f, 4.f, 0.f, 21.f}, {23.f, -6.f, 0.f, 19.f}, {-8.f, -2.f, 43.f, 16.f}}) {
            const float top = z + r * 1.9f, rim = r + 2;
            s.box({x - r, y - r, z}, {x + r, y + r, top - 3}, Stuff::planks, rgb(0x94663f));
            for (float at : {z + 1, top - 7})  // a frame at the foot, a lid
                s.box({x - rim, y - rim, at}, {x + rim, y + rim, at + 7}, Stuff::timber, rgb(0xb08250), Stuff::planks);
        }
        s.turn(0.45f);
        half = {52, 34};
    } else if (k == "fence") {
        const Vec2 d = item.points.at(1) - item.points[0];
        const float length = Vec2{d.x, d.y / groundScale}.length();
        const int posts = std::max(2, int(length / 46));
        for (int i = 0; i <= posts; ++i)
            s.column({-length / 2 + length * i / posts, 0, 0}, 5, 56 + 6.f * (i & 1), Stuff::timber, rgb(0xa9915a));
        for (float z : {18.f, 40.f}) s.box({-length / 2, -2, z}, {length / 2, 4, z + 6}, Stuff::timber, rgb(0xbfa468));
        half = {length / 2, 8};
    } else return false;
    return true;
}

}
