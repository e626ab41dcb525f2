#include "content/maps/Solid.h"

namespace content::maps {

void Solid::triangle(Corner a, Corner b, Corner c, Stuff stuff, Colour colour) {
    const Vec3 n = (b.at - a.at).cross(c.at - a.at);
    if (n.length() > 1e-4f) faces.push_back({a, b, c, n.unit(), stuff, part, colour});
}

void Solid::quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Stuff stuff, Colour colour) {
    const float w = (b - a).length(), h = (d - a).length();
    ++part;
    triangle({a, 0, 0}, {b, w, 0}, {c, w, h}, stuff, colour);
    triangle({a, 0, 0}, {c, w, h}, {d, 0, h}, stuff, colour);
}

void Solid::box(Vec3 l, Vec3 h, Stuff stuff, Colour colour, Stuff top) {
    quad({l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}, {l.x, h.y, l.z}, stuff, colour);
    quad({h.x, l.y, h.z}, {l.x, l.y, h.z}, {l.x, l.y, l.z}, {h.x, l.y, l.z}, stuff, colour);
    quad({l.x, l.y, h.z}, {l.x, h.y, h.z}, {l.x, h.y, l.z}, {l.x, l.y, l.z}, stuff, colour);
    quad({h.x, h.y, h.z}, {h.x, l.y, h.z}, {h.x, l.y, l.z}, {h.x, h.y, l.z}, stuff, colour);
    quad({l.x, l.y, h.z}, {h.x, l.y, h.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, top == Stuff::none ? stuff : top, colour);
}

void Solid::sheet(int nu, int nv, const std::function<Corner(float, float)>& shape, Stuff stuff, Colour colour) {
    ++part;
    for (int j = 0; j < nv; ++j)
        for (int i = 0; i < nu; ++i) {
            const float u0 = float(i) / nu, u1 = float(i + 1) / nu, v0 = float(j) / nv, v1 = float(j + 1) / nv;
            const Corner a = shape(u0, v0), b = shape(u1, v0), c = shape(u1, v1), d = shape(u0, v1);
            triangle(a, b, c, stuff, colour);
            triangle(a, c, d, stuff, colour);
        }
}

void Solid::column(Vec3 foot, float radius, float height, Stuff stuff, Colour colour, float topRadius) {
    if (topRadius < 0) topRadius = radius;
    const int sides = radius > 24 ? 30 : 14;
    sheet(sides, 1, [&](float u, float v) {
        const float a = -u * 6.2832f, r = topRadius + (radius - topRadius) * v;
        return Corner{foot + Vec3{std::cos(a) * r, std::sin(a) * r, height * (1 - v)}, u * 6.2832f * radius,
                      v * height};
    }, stuff, colour);
    sheet(sides, 1, [&](float u, float v) {
        const float a = -u * 6.2832f;
        return Corner{foot + Vec3{std::cos(a) * topRadius * v, std::sin(a) * topRadius * v, height}, 0, v};
    }, stuff, colour);
}

void Solid::turn(float angle) {
    const float cs = std::cos(angle), sn = std::sin(angle);
    const auto spin = [&](Vec3& p) { p = {p.x * cs - p.y * sn, p.x * sn + p.y * cs, p.z}; };
    for (Face& f : faces) spin(f.a.at), spin(f.b.at), spin(f.c.at), spin(f.normal);
}

void Solid::bounds(Vec2& low, Vec2& high) const {
    low = {1e9f, 1e9f}, high = {-1e9f, -1e9f};
    for (const Face& f : faces)
        for (const Corner* k : {&f.a, &f.b, &f.c}) {
            const Vec2 p = toScreen(k->at);
            low = {std::min(low.x, p.x), std::min(low.y, p.y)}, high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
    low = low - Vec2{6, 6}, high = high + Vec2{6, 6};
}

namespace {

// Visits each pixel of a triangle, with the weights of the corners.
template <class Visit> void fill(Vec2 a, Vec2 b, Vec2 c, int width, int height, Visit visit) {
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::fabs(area) < 1e-5f) return;
    const int x0 = std::max(0, int(std::min({a.x, b.x, c.x}))),
              x1 = std::min(width - 1, int(std::max({a.x, b.x, c.x})) + 1);
    const int y0 = std::max(0, int(std::min({a.y, b.y, c.y}))),
              y1 = std::min(height - 1, int(std::max({a.y, b.y, c.y})) + 1);
    const float k = 1 / area;
    for (int y = y0; y <= y1; ++y)
        for (int x = x0; x <= x1; ++x) {
            const float px = x + 0.5f, py = y + 0.5f;
            const float wb = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) * k;
            const float wc = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) * k;
            const float wa = 1 - wb - wc;
            if (wa >= -1e-4f && wb >= -1e-4f && wc >= -1e-4f) visit(x, y, wa, wb, wc);
        }
}

struct Sample {
    float depth = -1e9f, u = 0, v = 0;
    const Solid::Face* face = nullptr;
};

// A shadow map: the depths as seen from the sun.
struct SunView {
    static constexpr float scale = 0.5f;
    Vec3 right = Vec3{0, 0, 1}.cross(towardsSun).unit(), up = towardsSun.cross(right);
    int size = 0;
    std::vector<float> depth;
    explicit SunView(const std::vector<Solid::Face>& faces) {
        float reach = 1;
        for (const auto& f : faces) reach = std::max(reach, f.a.at.length());
        size = int(reach * 2 * scale) + 8;
        depth.assign(std::size_t(size) * size, -1e9f);
        for (const auto& f : faces) {
            const Vec3 d{f.a.at.dot(towardsSun), f.b.at.dot(towardsSun), f.c.at.dot(towardsSun)};
            fill(place(f.a.at), place(f.b.at), place(f.c.at), size, size, [&](int x, int y, float a, float b, float c) {
                float& v = depth[std::size_t(y) * size + x];
                v = std::max(v, d.x * a + d.y * b + d.z * c);
            });
        }
    }
    Vec2 place(Vec3 p) const { return {p.dot(right) * scale + size / 2.f, p.dot(up) * scale + size / 2.f}; }
    float lit(Vec3 p) const {
        const Vec2 q = place(p);
        const float d = p.dot(towardsSun) + 7;
        float sum = 0;
        for (int j = -1; j <= 1; ++j)
            for (int i = -1; i <= 1; ++i) {
                const int x = int(q.x + i * 0.9f), y = int(q.y + j * 0.9f);
                sum += x < 0 || y < 0 || x >= size || y >= size || depth[std::size_t(y) * size + x] < d;
            }
        return sum / 9;
    }
};

}

void Solid::castShadow(Land& land, Vec2 foot) const {
    const int s = Field::step;
    const auto drop = [&](Vec3 p) {
        const float t = p.z / towardsSun.z * 0.62f;  // shortened: long shadows would clutter the paths
        return Vec2{(foot.x + p.x - towardsSun.x * t) / s,
                    (foot.y + (p.y + towardsSun.y * t * 0.25f) * groundScale) / s};
    };
    for (const Face& f : faces)
        fill(drop(f.a.at), drop(f.b.at), drop(f.c.at), land.shadow.width, land.shadow.height,
             [&](int x, int y, float, float, float) {
            float& v = land.shadow.cell(x, y);
            v = std::max(v, 0.82f);
        });
}

void Solid::paint(Canvas& canvas, Vec2 foot) const {
    // Twice as fine as the picture, so that edges come out smooth.
    const int w = canvas.width * 2, h = canvas.height * 2;
    std::vector<Sample> samples(std::size_t(w) * h);
    for (const Face& f : faces) {
        // Back faces are hidden, except under upswept roofs.
        if (f.normal.dot(towardsEye) <= 0 && f.stuff != Stuff::tiles) continue;
        const auto place = [&](Vec3 p) { return (toScreen(p) + foot) * 2; };
        const Vec3 d{f.a.at.dot(towardsEye), f.b.at.dot(towardsEye), f.c.at.dot(towardsEye)};
        fill(place(f.a.at), place(f.b.at), place(f.c.at), w, h, [&](int x, int y, float a, float b, float c) {
            Sample& s = samples[std::size_t(y) * w + x];
            const float depth = d.x * a + d.y * b + d.z * c;
            if (depth > s.depth) s = {depth, f.a.u * a + f.b.u * b + f.c.u * c, f.a.v * a + f.b.v * b + f.c.v * c, &f};
        });
    }
    const SunView sun(faces);
    const auto colourOf = [&](int x, int y) -> Colour {
        const Sample& s = samples[std::size_t(y) * w + x];
        const auto look = [&](int i, int j) -> const Sample* {
            return i < 0 || j < 0 || i >= w || j >= h ? nullptr : &samples[std::size_t(j) * w + i];
        };
        if (!s.face) {  // outside: a plum outline, lighter than that of figures
            for (int r = 1; r <= 3; ++r)
                for (auto [i, j] : {std::pair{r, 0},
                                    {-r, 0},
                                    {0, r},
                                    {0, -r},
                                    {r - 1, r - 1},
                                    {1 - r, r - 1},
                                    {r - 1, 1 - r},
                                    {1 - r, 1 - r}})
                    if (const Sample* o = look(x + i, y + j); o && o->face) return plum * 0.78f;
            return Colour{};
        }
        const Face& f = *s.face;
        Colour colour = materialColour(f.stuff, f.colour, s.u, s.v);
        if (f.normal.dot(towardsEye) <= 0) colour = mix(shaded(f.colour, 0.35f), plum, 0.4f);
        if (f.stuff != Stuff::glow) {
            const float sx = (x + 0.5f) / 2 - foot.x, sy = (y + 0.5f) / 2 - foot.y;
            const Vec3 p = Vec3{sx, sy * groundScale, -sy * heightScale} + towardsEye * s.depth;
            const float facing = f.normal.dot(towardsSun);
            const float light = smooth(-0.15f, 0.75f, facing) * (0.45f + 0.55f * sun.lit(p + f.normal * 4));
            const Colour shadeTint{0.57f, 0.50f, 0.66f, 1}, sunTint{1.10f, 1.04f, 0.94f, 1};
            colour *= mix(shadeTint, sunTint, light);
            if (f.stuff == Stuff::lacquer || f.stuff == Stuff::gold || f.stuff == Stuff::fret) {  // polish
                const float shine = std::max(0.f, f.normal.dot((towardsEye + towardsSun).unit()));
                colour = mix(colour, rgb(0xfff0c2), 0.5f * std::pow(shine, 14.f));
            }
            // Broad uneven washes over every face.
            colour =
                shaded(colour, 0.95f + 0.10f * noise(x / 34.f, y / 20.f, 77) + 0.05f * noise(x / 9.f, y / 30.f, 78));
            colour = mix(colour, plum, 0.22f * smooth(36, 0, p.z));
        } else {  // lamps and crystals are brightest where they face the eye
            const float facing = f.normal.dot(towardsEye);
            colour = mix(shaded(colour, 0.80f), mix(colour, rgb(0xffe9b0), 0.42f), smooth(0.35f, 0.95f, facing));
        }
        float ink = 0;
        for (auto [i, j] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            if (const Sample* o = look(x + i, y + j); o && o->face && o->face->part != f.part)
                ink = std::max(ink, std::fabs(o->depth - s.depth) > 6 ? 0.66f : 0.36f);
        return mix(colour, plum, ink);
    };
    for (int y = 0; y < canvas.height; ++y)
        for (int x = 0; x < canvas.width; ++x) {
            const Colour c = (colourOf(x * 2, y * 2) + colourOf(x * 2 + 1, y * 2) + colourOf(x * 2, y * 2 + 1) +
                              colourOf(x * 2 + 1, y * 2 + 1)) *
                             0.25f;
            Colour& p = canvas.at(x, y);
            p = p * (1 - c[3]) + c;
        }
}

Colour materialColour(Stuff stuff, Colour c, float u, float v) {
    const auto cell = [](float value, float size) { return int(std::floor(value / size)); };
    const auto within = [](float value, float size) { return value / size - std::floor(value / size); };
    switch (stuff) {
    case Stuff::tiles: {
        // Half-round tiles run down the slope, each row lapping over the next.
        const float across = within(u, 17), down = within(v, 21);
        const float own = speck(cell(u, 17), cell(v, 21), 3), patch = clouds(u / 90, v / 70, 4);
        const float round = across < 0.62f ? std::sin(across / 0.62f * 3.14159f) : 0;
        float tone = across < 0.62f ? 0.74f + 0.42f * round * (1.15f - across) : 0.50f;
        tone *= 0.88f + 0.16f * own + 0.26f * (patch - 0.5f);
        tone *= 1 - 0.34f * smooth(0.80f, 1, down) + 0.12f * smooth(0.25f, 0, down);
        return mix(shaded(c, tone), rgb(0xfff0d0), 0.22f * smooth(0.9f, 1, round) * (across < 0.36f ? 1 : 0.5f));
    }
    case Stuff::plaster: {
        const float stain = clouds(u / 70, v / 50, 11);
        return mix(shaded(c, 0.93f + 0.12f * stain), rgb(0xa58a74), 0.4f * smooth(0.55f, 0.8f, stain));
    }
    case Stuff::timber: return shaded(c, 0.86f + 0.26f * noise(u / 5, v / 60, 13));
    case Stuff::planks: {
        const float gap = within(u, 24) * 24;
        return shaded(c, (0.82f + 0.3f * speck(cell(u, 24), 0, 15) + 0.14f * noise(u / 4, v / 50, 16)) *
                             (gap < 2.2f ? 0.45f : 1));
    }
    case Stuff::stone: {
        const int row = cell(v, 22);
        const float shift = u + (row & 1) * 24, gap = std::min(within(shift, 48) * 48, within(v, 22) * 22);
        return shaded(c, (0.86f + 0.2f * speck(cell(shift, 48), row, 17) + 0.12f * (noise(u / 12, v / 7, 18) - 0.5f)) *
                             (gap < 2      ? 0.66f
                              : gap < 4.5f ? 1.07f
                                           : 1));
    }
    case Stuff::lattice: {
        // Paper panes with a warm room behind.
        const float a = within(u, 15) * 15, b = within(v, 15) * 15;
        if (a < 3.2f || b < 3.2f) return shaded(c, 0.9f);
        return mix(rgb(0xf2d9a0), rgb(0xd79a5c), clamp01(0.15f + 0.7f * noise(u / 40, v / 40, 19)));
    }
    case Stuff::cloth: return shaded(c, 0.86f + 0.24f * std::sin(u / 9 + 0.6f * std::sin(v / 30)) * 0.5f + 0.08f);
    case Stuff::gold: return mix(rgb(0xcf9a45), rgb(0xfff0c2), 0.6f * smooth(0.45f, 0.8f, noise(u / 9, v / 9, 21)));
    case Stuff::carved: {
        const float a = within(u, 26) - 0.5f, b = within(v, 26) - 0.5f, r = std::sqrt(a * a + b * b);
        return shaded(c, r > 0.38f ? 0.95f : r > 0.27f ? 1.18f : 0.78f);
    }
    case Stuff::marble: {
        const float vein = std::fabs(clouds(u / 110 + v / 160, v / 60, 31) - 0.5f),
                    fine = std::fabs(clouds(u / 50, v / 90, 35) - 0.47f);
        const float edge = std::min({within(u, 138) * 138, within(v, 400) * 400 + 3});
        return shaded(c, (0.90f + 0.2f * noise(u / 80, v / 40, 33)) *
                             (1 - 0.22f * smooth(0.03f, 0, vein) - 0.1f * smooth(0.02f, 0, fine)) *
                             (edge < 1.6f ? 0.72f : 1));
    }
    case Stuff::fret: {
        // A meander: nested squares, each open on one side, gold on a darker ground.
        const float a = within(u, 30) - 0.5f, b = within(v, 30) - 0.5f, r = std::max(std::fabs(a), std::fabs(b));
        const bool open = a > 0.1f && a < 0.24f && b < 0;
        const bool raised =
            r < 0.09f || (r > 0.2f && r < 0.31f && !open) || r > 0.43f || (open && r < 0.43f && b < -0.2f && a < 0.17f);
        return raised ? shaded(mix(c, rgb(0xffe6a0), 0.25f), a + b < 0 ? 1.12f : 1)
                      : mix(shaded(c, 0.5f), rgb(0x701b1b), 0.35f);
    }
    case Stuff::lacquer: {
        // Bands of golden clouds.
        const float turn = within(v, 210) * 210;
        if (turn > 46) return shaded(c, 0.92f + 0.16f * noise(u / 6, v / 90, 23));
        if (turn < 4 || turn > 42) return rgb(0xe2ac50);
        const float wave = turn - 23 + 9 * std::sin(u / 7.3f), curl = std::fabs(std::sin(u / 7.3f + wave * 0.16f));
        return mix(rgb(0x7c2a22), rgb(0xffd678), smooth(0.35f, 0.6f, curl) * smooth(20, 13, std::fabs(wave)));
    }
    case Stuff::glow:
    case Stuff::none: break;
    }
    return c;
}

}
