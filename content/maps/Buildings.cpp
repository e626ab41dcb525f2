#include "content/maps/Built.h"

namespace content::maps {

namespace {

Colour tileColour(const std::string& name) {
    if (name == "jade") return rgb(0x4f9d84);
    if (name == "gold") return rgb(0xd9a04a);
    if (name == "red") return rgb(0xb35a46);
    if (name == "plum") return rgb(0x7d6486);
    return rgb(0x6d8794);
}

// A roof. Each corner of the eaves has its own point of the ridge. Slopes sag like cloth, and corners curve up.
void roof(Solid& s, const std::vector<Vec3>& eaves, const std::vector<Vec3>& ridge, float lift, Colour tiles) {
    const int n = int(eaves.size());
    const auto corner = [&](int i, float v) {
        const Vec3 e = eaves[std::size_t(i % n)], r = ridge[std::size_t(i % n)];
        Vec3 p = r + (e - r) * v;
        p.z = e.z + (r.z - e.z) * std::pow(1 - v, 1.55f);
        return p;
    };
    for (int i = 0; i < n; ++i) {
        const Vec3 along = (eaves[std::size_t((i + 1) % n)] - eaves[std::size_t(i)]), dir = along.unit();
        const float slope = (eaves[std::size_t(i)] - ridge[std::size_t(i)]).length();
        const auto at = [&](float u, float v) {
            Vec3 p = corner(i, v) + (corner(i + 1, v) - corner(i, v)) * u;
            p.z += lift * std::pow(std::fabs(u * 2 - 1), 3.5f) * v * v;
            return Solid::Corner{p, (p - eaves[std::size_t(i)]).dot(dir) + 400, v * slope};
        };
        s.sheet(18, 10, at, Stuff::tiles, tiles);
        // The edge of the eaves: a row of round tile ends.
        s.sheet(18, 1, [&](float u, float v) {
            Solid::Corner k = at(u, 1);
            k.at.z -= v * 13, k.v = v * 13;
            return Solid::Corner{k.at, k.u, k.v + 6};
        }, Stuff::carved, shaded(tiles, 1.1f));
        // Hip ridges run down to the corners and end in an upward curl.
        for (int k = 0; k < 10; ++k) {
            Vec3 a = at(0, k / 10.f).at, b = at(0, (k + 1) / 10.f).at;
            if (k == 9) b = b + (b - a) * 0.5f + Vec3{0, 0, lift * 0.3f};
            if ((b - a).length() < 1) continue;
            const float heavy = std::clamp(slope / 160, 0.4f, 1.f);  // small roofs carry small ridges
            const Vec3 side = (b - a).cross({0, 0, 1}).unit() * (7 * heavy), up{0, 0, 13 * heavy};
            const Vec3 tip = k == 9 ? Vec3{0, 0, 3} : up;
            const Vec3 root{0, 0, k == 9 ? 0 : -16 * heavy};  // reaches below the sloping tiles, so that no gap shows
            const std::uint16_t own = s.part;
            s.quad(a + side + up, b + side + tip, b + side + root, a + side + root, Stuff::timber, shaded(tiles, 0.9f));
            s.part = std::uint16_t(own + 1);
            s.quad(b - side + tip, a - side + up, a - side + root, b - side + root, Stuff::timber, shaded(tiles, 0.9f));
            s.part = std::uint16_t(own + 2);
            s.quad(a - side + up, b - side + tip, b + side + tip, a + side + up, Stuff::timber, shaded(tiles, 1.25f));
            s.part = own;
        }
        s.part = std::uint16_t(s.part + 4);
    }
}

void topRidge(Solid& s, float half, float z, Colour tiles) {
    const int steps = 14;
    for (int i = 0; i < steps; ++i) {
        const auto height = [&](int k) { return z + 20 * std::pow(std::fabs(k * 2.f / steps - 1), 3.f); };
        const float x0 = -half + 2 * half * i / steps, x1 = -half + 2 * half * (i + 1) / steps, a = height(i),
                    b = height(i + 1);
        const std::uint16_t own = s.part;
        s.quad({x0, 9, a + 22}, {x1, 9, b + 22}, {x1, 9, b - 8}, {x0, 9, a - 8}, Stuff::carved, tiles);
        s.part = own;
        s.quad({x0, -9, a + 22}, {x1, -9, b + 22}, {x1, 9, b + 22}, {x0, 9, a + 22}, Stuff::timber,
               shaded(tiles, 1.3f));
        s.part = own;
    }
    s.part = std::uint16_t(s.part + 3);
    // Each end is a fish that bites the ridge and throws its tail up and inwards.
    for (float side : {-1.f, 1.f}) {
        const auto at = [&](float across, float deep, float v) {
            const float t = 1 - v, r = 16 * (1 - 0.8f * t * t);
            return Solid::Corner{
                {side * (half + 2 + 19 * std::sin(t * 3.6f)) + across * r, deep * (2 + r * 0.6f), z + 4 + 74 * t},
                across * 20,
                v * 70};
        };
        const Colour glaze = shaded(tiles, 1.15f);
        s.sheet(2, 12, [&](float u, float v) { return at(u * 2 - 1, 1, v); }, Stuff::none, glaze);
        s.sheet(1, 12, [&](float u, float v) { return at(-1, u * 2 - 1, v); }, Stuff::none, glaze);
        s.sheet(1, 12, [&](float u, float v) { return at(1, 1 - u * 2, v); }, Stuff::none, shaded(glaze, 0.9f));
    }
}

void gate(Solid& s, float width, Colour tiles) {
    const float x = width / 2, high = 235;
    for (float e : {-1.f, 1.f}) {
        s.box({e * x - 26, -26, 0}, {e * x + 26, 26, 34}, Stuff::stone, greyStone);
        s.column({e * x, 0, 34}, 15, high + 36 - 34, Stuff::timber, vermilion);
    }
    s.box({-x - 44, -8, high - 50}, {x + 44, 8, high - 26}, Stuff::carved, rgb(0x2f8f86));
    s.box({-x - 30, -8, high}, {x + 30, 8, high + 26}, Stuff::carved, rgb(0x2f8f86));
    s.box({-52, -4, high - 30}, {52, 12, high + 14}, Stuff::gold, cream);
    s.quad({-46, 13, high + 9}, {46, 13, high + 9}, {46, 13, high - 25}, {-46, 13, high - 25}, Stuff::timber,
           rgb(0x3a2231));
    for (int i = -1; i <= 1; ++i)  // three golden signs on the board
        s.quad({i * 28.f - 8, 14, high + 2}, {i * 28.f + 8, 14, high + 2}, {i * 28.f + 8, 14, high - 18},
               {i * 28.f - 8, 14, high - 18}, Stuff::fret, rgb(0xe2ac50));
    const auto cap = [&](float from, float to, float z) {
        roof(s, {{from, 44, z}, {to, 44, z}, {to, -44, z}, {from, -44, z}},
             {{from + 26, 0, z + 52}, {to - 26, 0, z + 52}, {to - 26, 0, z + 52}, {from + 26, 0, z + 52}}, 16, tiles);
    };
    cap(-x - 66, -x * 0.5f, high + 26), cap(x * 0.5f, x + 66, high + 26);
    s.box({-x * 0.55f, -9, high + 26}, {x * 0.55f, 9, high + 66}, Stuff::carved, vermilion);
    cap(-x * 0.75f, x * 0.75f, high + 64);
}

void house(Solid& s, float w, float d, Colour tiles, bool grand) {
    const float x = w / 2, y = d / 2, base = grand ? 40 : 22, wall = base + (grand ? 238 : 206), over = 52,
                rise = d * 0.42f + 34;
    s.box({-x - 28, -y - 28, 0}, {x + 28, y + 28, base}, Stuff::stone, greyStone);
    for (int i = 0; i < 3; ++i)
        s.box({-62, y + 28, 0}, {62, y + 28 + 18.f * (3 - i), base * (i + 1) / 3.5f}, Stuff::stone,
              shaded(greyStone, 1.08f));
    s.box({-x, -y, base}, {x, y, wall}, Stuff::plaster, cream);
    const int bays = w > 420 ? 5 : 3;
    const float bay = w / bays;
    for (int side = 0; side < 2; ++side)  // posts on the front and the gable ends
        for (int i = 0; i <= bays; ++i) {
            const float px = -x + bay * i;
            if (side == 0)
                s.box({px - 8, y - 4, base}, {px + 8, y + 8, wall}, Stuff::timber, grand ? vermilion : darkWood);
            else if (i < 3)
                for (float e : {-1.f, 1.f}) {
                    const float py = -y + d * i / 2;
                    s.box({e * x - 7, py - 7, base}, {e * x + 7, py + 7, wall}, Stuff::timber,
                          grand ? vermilion : darkWood);
                }
        }
    // Painted beams under the eaves.
    const Colour paint = grand ? rgb(0x2f8f86) : rgb(0x4f8a7c);
    s.box({-x - 6, y - 2, wall - 44}, {x + 6, y + 10, wall - 22}, Stuff::carved, paint);
    for (float e : {-1.f, 1.f}) s.box({e * x - 8, -y, wall - 44}, {e * x + 8, y, wall - 22}, Stuff::carved, paint);
    for (int i = 0; i < bays; ++i) {
        const float c = -x + bay * (i + 0.5f), half = bay / 2 - 16;
        const bool door = i == bays / 2;
        const float low = door ? base + 2 : base + 52;
        s.box({c - half, y, low}, {c + half, y + 5, wall - 46}, Stuff::timber, shaded(darkWood, 0.8f));
        if (door)
            for (float e : {-1.f, 1.f}) {
                const float m = c + e * half / 2, q = half / 2 - 4;
                s.quad({m - q, y + 6, wall - 52}, {m + q, y + 6, wall - 52}, {m + q, y + 6, base + 62},
                       {m - q, y + 6, base + 62}, Stuff::lattice, vermilion);
                s.quad({m - q, y + 6, base + 56}, {m + q, y + 6, base + 56}, {m + q, y + 6, base + 8},
                       {m - q, y + 6, base + 8}, Stuff::timber, vermilion);
            }
        else
            s.quad({c - half + 6, y + 6, wall - 52}, {c + half - 6, y + 6, wall - 52}, {c + half - 6, y + 6, low + 6},
                   {c - half + 6, y + 6, low + 6}, Stuff::lattice, darkWood);
    }
    for (float e : {-1.f, 1.f}) {  // a window in each gable end
        const float px = e * (x + 3);
        const Vec3 a{px, e * 34, wall - 62}, b{px, e * -34, wall - 62}, down{0, 0, -76};
        s.box({px - 2, -42, wall - 146}, {px + 2, 42, wall - 54}, Stuff::timber, shaded(darkWood, 0.8f));
        const Vec3 out{e * 3, 0, 0};
        s.quad(a + out, b + out, b + out + down, a + out + down, Stuff::lattice, darkWood);
    }
    const float ridge = grand ? x * 0.74f : x * 0.86f, ex = x + over, ey = y + over;
    roof(s, {{-ex, ey, wall - 14}, {ex, ey, wall - 14}, {ex, -ey, wall - 14}, {-ex, -ey, wall - 14}},
         {{-ridge, 0, wall + rise}, {ridge, 0, wall + rise}, {ridge, 0, wall + rise}, {-ridge, 0, wall + rise}},
         grand ? 46 : 30, tiles);
    topRidge(s, ridge, wall + rise, shaded(tiles, 0.95f));
    for (float e : {-1.f, 1.f}) lantern(s, {e * bay * 0.72f, y + 44, wall - 34}, 17);
    s.box({-44, y + 12, wall - 44}, {44, y + 18, wall - 12}, Stuff::gold, cream);
    s.quad({-39, y + 19, wall - 17}, {39, y + 19, wall - 17}, {39, y + 19, wall - 39}, {-39, y + 19, wall - 39},
           Stuff::timber, rgb(0x3a2231));
}

void pavilion(Solid& s, float size, Colour tiles) {
    const int n = 6;
    const auto ring = [&](float r, float z) {
        std::vector<Vec3> out;
        for (int i = 0; i < n; ++i) out.push_back({std::cos(-i * 1.0472f) * r, std::sin(-i * 1.0472f) * r, z});
        return out;
    };
    const float r = size / 2, base = 26, high = 205;
    for (int step = 0; step < 2; ++step) {
        const auto top = ring(r * (1.16f - 0.13f * step), base * (step + 1) / 2),
                   low = ring(r * (1.16f - 0.13f * step), 0);
        for (int i = 0; i < n; ++i) {
            const int k = (i + 1) % n;
            s.quad(top[std::size_t(k)], top[std::size_t(i)], low[std::size_t(i)], low[std::size_t(k)], Stuff::stone,
                   greyStone);
        }
        ++s.part;
        for (int i = 0; i < n; ++i) {
            const Vec3 a = top[std::size_t(i)], b = top[std::size_t((i + 1) % n)], m{0, 0, a.z};
            s.triangle({m, 0, 0}, {b, b.x, b.y}, {a, a.x, a.y}, Stuff::stone, shaded(greyStone, 1.05f));
        }
    }
    const auto feet = ring(r * 0.86f, base), eaves = ring(r * 1.42f, high), beams = ring(r * 0.9f, high - 6);
    for (int i = 0; i < n; ++i) {
        const Vec3 a = feet[std::size_t(i)], b = feet[std::size_t((i + 1) % n)], up{0, 0, 1};
        s.column(a, 9, high - base, Stuff::timber, vermilion);
        const Vec3 c = beams[std::size_t(i)], d = beams[std::size_t((i + 1) % n)];
        s.quad(d + up * 4, c + up * 4, c - up * 24, d - up * 24, Stuff::carved, rgb(0x3f8f86));
        s.quad(c + up * 4, d + up * 4, d - up * 24, c - up * 24, Stuff::carved, rgb(0x3f8f86));
        if (i == 4) continue;  // the entrance
        s.quad(b + up * 48, a + up * 48, a + up * 40, b + up * 40, Stuff::timber, vermilion);
        s.quad(a + up * 48, b + up * 48, b + up * 40, a + up * 40, Stuff::timber, vermilion);
        s.quad(b + up * 36, a + up * 36, a + up * 8, b + up * 8, Stuff::carved, shaded(vermilion, 0.9f));
        s.quad(a + up * 36, b + up * 36, b + up * 8, a + up * 8, Stuff::carved, shaded(vermilion, 0.9f));
    }
    s.column({0, 0, base}, 26, 34, Stuff::stone, shaded(greyStone, 1.05f));
    roof(s, eaves, std::vector<Vec3>(std::size_t(n), Vec3{0, 0, high + r * 1.0f}), 34, tiles);
    s.column({0, 0, high + r * 0.96f}, 13, 20, Stuff::gold, cream, 9);
    s.column({0, 0, high + r * 0.96f + 20}, 9, 16, Stuff::gold, cream, 15);
    s.column({0, 0, high + r * 0.96f + 36}, 15, 22, Stuff::gold, cream, 2);
}

void bridge(Solid& s, float length, float width, bool stone) {
    const float half = length / 2, y = width / 2;
    const Stuff stuff = stone ? Stuff::stone : Stuff::planks;
    const Colour colour = stone ? shaded(greyStone, 1.05f) : rgb(0xb98658), rail = stone ? greyStone : vermilion;
    const auto top = [&](float t) { return bridgeHeight(length, t); };
    const auto strip = [&](float ya, float yb, float za, float zb, Stuff what, Colour c) {
        s.sheet(24, 1, [&](float u, float v) {
            return Solid::Corner{{-half + u * length, ya + (yb - ya) * v, top(u) + za + (zb - za) * v},
                                 u * length,
                                 v * (std::fabs(yb - ya) + std::fabs(zb - za))};
        }, what, c);
    };
    strip(-y, y, 0, 0, stuff, colour);
    strip(y, y, 0, -26, stone ? Stuff::stone : Stuff::timber, shaded(colour, 0.75f));
    for (float e : {-1.f, 1.f}) {
        const float r = e * (y - 4);
        strip(r + 5, r + 5, 46, 36, Stuff::timber, rail);
        strip(r - 5, r + 5, 46, 46, Stuff::timber, shaded(rail, 1.15f));
        strip(r + 3, r + 3, 26, 20, Stuff::timber, rail);
        for (int i = 0; i <= int(length / 70); ++i) {
            const float t = float(i) / int(length / 70), px = -half + t * length, z = top(t);
            s.box({px - 6, r - 6, z - 4}, {px + 6, r + 6, z + 58}, Stuff::timber, rail);
            s.box({px - 7, r - 7, z + 58}, {px + 7, r + 7, z + 66}, Stuff::gold, cream);
        }
    }
}

}

float bridgeHeight(float length, float t) {
    return std::min(60.f, length * 0.12f) * (1 - (2 * t - 1) * (2 * t - 1)) + 4;
}

bool buildBuilding(const Item& item, Solid& s, Vec2& half) {
    const Colour tiles = tileColour(item.name(0, "slate"));
    if (item.kind == "house" || item.kind == "hall") {
        const float w = item.number(1, 380), d = item.number(2, 240);
        house(s, w, d, tiles, item.kind == "hall");
        half = {w / 2 + 30, d / 2 + 30};
    } else if (item.kind == "pavilion") {
        const float size = item.number(1, 230);
        pavilion(s, size, tiles);
        half = {size / 2, size / 2};
    } else if (item.kind == "gate") {
        gate(s, item.number(1, 260), tiles);
        half = {item.number(1, 260) / 2, 20};
    } else if (item.kind == "bridge" || item.kind == "wall") {
        const Vec2 d = item.points.at(1) - item.points[0];
        const float length = Vec2{d.x, d.y / groundScale}.length(),
                    width = item.number(0, item.kind == "wall" ? 26 : 130);
        half = {length / 2, width / 2};
        if (item.kind == "bridge") {
            bridge(s, length, width, item.name(0, "wood") == "stone");
            return true;
        }
        const float h = item.number(1, 110);
        s.box({-half.x, -half.y, 0}, {half.x, half.y, h}, Stuff::plaster, cream);
        s.box({-half.x, -half.y - 2, 0}, {half.x, half.y + 2, 24}, Stuff::stone, greyStone);
        roof(s, {{-half.x, width, h}, {half.x, width, h}, {half.x, -width, h}, {-half.x, -width, h}},
             {{-half.x, 0, h + 26}, {half.x, 0, h + 26}, {half.x, 0, h + 26}, {-half.x, 0, h + 26}}, 0, tiles);
    } else return false;
    return true;
}

}
