#include "content/figures/Painter.h"

namespace content::figures {

namespace {
constexpr int fine = 3;                         // fine pixels along each side of a sprite's pixel
constexpr float tilt = 30 * 3.14159265f / 180;  // how far the eye is raised: a circle on the ground is 2 wide, 1 high
const Vec plum{.141f, .071f, .122f};
const Vec sun = unit({-.50f, .62f, .60f});  // right, up, towards the eye
constexpr float farAway = 1e9f;
}

Painter::Painter(const Figure& f) : figure(f), width(f.width * fine), height(f.height * fine) {
    pixels.assign(size_t(width * height), Pixel{farAway, {}, {}, 0, empty});
    end = width, bottom = height;
}

// Fills `seen` with the corners in fine pixels: x right, y down, z away from the eye.
void Painter::look(const Mesh& mesh, Direction direction) {
    float angle = -float(direction) * 45 * 3.14159265f / 180;
    float c = std::cos(angle), s = std::sin(angle), ct = std::cos(tilt), st = std::sin(tilt);
    auto turn = [&](Vec v) {
        float x = v.x * c - v.y * s, y = v.x * s + v.y * c;
        return Vec{x, v.z * ct + y * st, v.z * st - y * ct};
    };
    float size = figure.scale * fine;
    seen.resize(mesh.corners.size());
    auto see = [&](const Corner& from) -> Corner {
        Vec at =
            (figure.shadow ? turn({from.at.x, from.at.y, 0}) + Vec{.34f, .13f, 0} * from.at.z : turn(from.at)) * size;
        // Everything is a little darker and cooler towards the ground.
        Vec colour = from.colour * mix(Vec{.84f, .80f, .90f}, Vec{1, 1, 1}, smooth(-10, 55, from.at.z));
        return {{float(width) / 2 + at.x, float(height) / 2 + float(figure.lift * fine) - at.y, -at.z},
                turn(from.normal),
                colour};
    };
    for (size_t i = 0; i < seen.size(); i++) seen[i] = see(mesh.corners[i]);
    // A face that looks aside lets its features slide towards the viewer, so that both eyes are seen.
    for (auto& mark : mesh.marks) {
        auto& head = figure.parts[size_t(mark.part->liesOn)].size;
        if (head.y > head.x * 1.2f) continue;  // a muzzle is no face
        Vec way = mark.bone.turn.y;
        float aside = std::atan2(way.x * c - way.y * s, -way.x * s - way.y * c) * 180 / 3.14159265f,
              far = std::abs(aside);
        float slide = std::min(far * .4f, 20.f) * smooth(125, 95, far);
        Corner corners[markCorners];
        layMark(figure, mark, aside > 0 ? slide : -slide, corners);
        for (int i = 0; i < markCorners; i++) seen[size_t(mark.firstCorner + i)] = see(corners[i]);
    }
}

void Painter::triangle(const Corner& a, const Corner& b, const Corner& c, int paint, Kind kind, float lift) {
    float area = (b.at.x - a.at.x) * (c.at.y - a.at.y) - (b.at.y - a.at.y) * (c.at.x - a.at.x);
    if (std::abs(area) < .01f) return;
    int x0 = std::max(3, int(std::ceil(std::min({a.at.x, b.at.x, c.at.x}) - .5f)));
    int x1 = std::min(width - 4, int(std::floor(std::max({a.at.x, b.at.x, c.at.x}) - .5f)));
    int y0 = std::max(3, int(std::ceil(std::min({a.at.y, b.at.y, c.at.y}) - .5f)));
    int y1 = std::min(height - 4, int(std::floor(std::max({a.at.y, b.at.y, c.at.y}) - .5f)));
    if (x0 > x1 || y0 > y1) return;
    left = std::min(left, x0), end = std::max(end, x1 + 1), top = std::min(top, y0), bottom = std::max(bottom, y1 + 1);
    float inverse = 1 / area;
    float bx = (c.at.y - a.at.y) * inverse, by = -(c.at.x - a.at.x) * inverse;
    float cx = -(b.at.y - a.at.y) * inverse, cy = (b.at.x - a.at.x) * inverse;
    auto& ink = figure.paints[size_t(paint)];
    bool flatFace = ink.rough > 0;
    Vec flatNormal;
    if (flatFace) {
        flatNormal = unit(cross(b.at - a.at, c.at - a.at));
        flatNormal = Vec{flatNormal.x, -flatNormal.y, -flatNormal.z} * (flatNormal.z > 0 ? -1.f : 1.f);
    }
    // Each row starts and ends where one of the three weights u, v, w falls below 0.
    float ux = -bx - cx, inverseU = 1 / ux, inverseV = 1 / bx, inverseW = 1 / cx;
    for (int y = y0; y <= y1; y++) {
        float px = float(x0) + .5f - a.at.x, py = float(y) + .5f - a.at.y;
        float v = px * bx + py * by, w = px * cx + py * cy;
        float first = 0, last = float(x1 - x0);
        auto limit = [&](float weight, float step, float inverse) {
            if (step > 1e-6f) first = std::max(first, -weight * inverse);
            else if (step < -1e-6f) last = std::min(last, -weight * inverse);
            else if (weight < 0) last = -1;
        };
        limit(1 - v - w, ux, inverseU), limit(v, bx, inverseV), limit(w, cx, inverseW);
        int begin = int(std::ceil(first)), stop = int(std::floor(last));
        v += bx * float(begin), w += cx * float(begin);
        Pixel* p = &pixels[size_t(y * width + x0 + begin)];
        for (int x = begin; x <= stop; x++, p++, v += bx, w += cx) {
            float u = 1 - v - w;
            float depth = a.at.z * u + b.at.z * v + c.at.z * w - lift;
            if (depth >= p->depth) continue;
            p->depth = depth;
            p->normal = flatFace ? flatNormal : a.normal * u + b.normal * v + c.normal * w;
            p->colour = a.colour * u + b.colour * v + c.colour * w;
            if (p->normal.z < 0) {
                if (p->normal.z < -.05f) p->colour = ink.lining;
                p->normal = p->normal * -1;
            }
            p->paint = uint8_t(paint), p->kind = kind;
        }
    }
}

// The strength of the inner line at this pixel. Lines run on the farther side of a step in depth or a change of paint.
float Painter::line(const Pixel* p) const {
    if (p->kind != solid) return 0;
    float strong = 0;
    for (int step : {1, -1, width, -width, 2, -2, 2 * width, -2 * width}) {
        const Pixel& other = p[step];
        if (other.kind != solid && other.kind != marked) continue;
        float behind = p->depth - other.depth;
        bool near = step == 1 || step == -1 || step == width || step == -width;
        if (behind > 3.2f * fine) strong = std::max(strong, near ? 1.f : .6f);
        else if (near && other.paint != p->paint && other.kind == solid && behind > 0) strong = std::max(strong, .55f);
    }
    return strong;
}

Vec Painter::light(const Pixel* p) const {
    auto& ink = figure.paints[p->paint];
    Vec base = p->colour;
    if (ink.glow >= 1) return base;
    Vec n = unit(p->normal, {0, 0, 1});
    float lit = mix(dot(n, sun), 1.f, ink.soft * .5f);
    // A part that is nearer to the eye, on the side of the light, casts a small shadow.
    if (p->kind == solid) {
        bool hasRowsAbove = p - pixels.data() > 8 * width;
        const Pixel& towardsLight = hasRowsAbove ? p[-5 - 7 * width] : p[-5];
        float above = p->depth - towardsLight.depth;
        if (above > 2.f * fine && above < 30.f * fine) lit -= .55f - .35f * ink.soft;
    }
    float steps = .6f * smooth(-.12f, .22f, lit) + .4f * smooth(.52f, .86f, lit);
    float pale = std::max({base.x, base.y, base.z}) * std::min({base.x, base.y, base.z});
    Vec dark = base * mix(Vec{.62f, .51f, .69f}, Vec{.74f, .68f, .83f}, pale) + plum * .2f;
    Vec bright = base * 1.10f + Vec{.075f, .06f, .03f};
    Vec colour = steps < .6f ? mix(dark, base, steps / .6f) : mix(base, bright, (steps - .6f) / .4f);
    if (ink.shine > 0) {
        float gleam = dot(n, unit(sun + Vec{0, 0, 1}));
        colour += Vec{1, .96f, .86f} * (ink.shine * .55f * smooth(.90f, .985f, gleam));
    }
    if (ink.band > 0) {  // the bright ring around a head of hair
        float away = std::abs(n.y - .60f + .07f * std::sin(n.x * 17)) + std::max(0.f, n.x - .2f) * .3f;
        colour += (base * .9f + Vec{.20f, .17f, .16f}) * (ink.band * smooth(.16f, .05f, away));
    }
    float rim = smooth(.45f, .9f, 1 - n.z) * smooth(.1f, .7f, n.x * .8f + n.y * .5f);
    colour += (Vec{.62f, .72f, .86f} * .5f + base * .5f) * (rim * .38f);
    return mix(colour, base, ink.glow);
}

Image Painter::paint(const Mesh& mesh, Direction direction, bool onlyFront) {
    for (int y = std::max(0, top - 6); y < std::min(height, bottom + 6); y++)
        for (int x = std::max(0, left - 6); x < std::min(width, end + 6); x++) {
            Pixel& p = pixels[size_t(y * width + x)];
            p.depth = farAway, p.kind = empty;
        }
    left = width, top = height, end = bottom = 0;
    look(mesh, direction);
    for (size_t i = 0; i < mesh.pieces.size(); i++) {
        auto& piece = mesh.pieces[i];
        int last = i + 1 < mesh.pieces.size() ? mesh.pieces[i + 1].firstFace : int(mesh.faces.size());
        if (onlyFront && !piece.front) continue;
        Kind kind = figure.paints[size_t(piece.paint)].mask ? (figure.paints[size_t(piece.paint)].water ? sunk : masked)
                    : piece.mark                            ? marked
                                                            : solid;
        for (int f = piece.firstFace; f < last; f++) {
            auto& face = mesh.faces[size_t(f)];
            auto &a = seen[size_t(face.a)], &b = seen[size_t(face.b)], &c = seen[size_t(face.c)];
            if (piece.mark && a.normal.z + b.normal.z + c.normal.z < .3f) continue;
            if (!piece.open && std::max({a.normal.z, b.normal.z, c.normal.z}) < -.1f) continue;
            // `lift` moves the inner side of a cloth away from the viewer
            bool inside = a.normal.z + b.normal.z + c.normal.z < 0;
            triangle(a, b, c, piece.paint, kind, piece.lift * (inside ? -fine : fine));
        }
    }
    return figure.shadow ? shade() : shrink();
}

// The figure's shadow: plum, with soft edges.
Image Painter::shade() {
    Image result(figure.width, figure.height);
    std::vector<float> shadow(result.pixels.size()), soft(shadow.size());
    for (int y = 0; y < figure.height; y++)
        for (int x = 0; x < figure.width; x++)
            for (int k = 0; k < fine * fine; k++)
                if (pixels[size_t((y * fine + k / fine) * width + x * fine + k % fine)].kind == solid)
                    shadow[size_t(y * figure.width + x)] += 1.f / (fine * fine);
    for (int step : {1, figure.width, 1, figure.width}) {
        for (int i = 2 * figure.width; i < int(shadow.size()) - 2 * figure.width; i++)
            soft[size_t(i)] = (shadow[size_t(i - 2 * step)] + shadow[size_t(i + 2 * step)]) * .1f +
                              (shadow[size_t(i - step)] + shadow[size_t(i + step)]) * .25f + shadow[size_t(i)] * .3f;
        shadow = soft;
    }
    for (size_t i = 0; i < shadow.size(); i++) {
        float alpha = .36f * shadow[i];
        auto byte = [&](float value) { return std::uint32_t(value * alpha * 255 + .5f); };
        result.pixels[i] = byte(1) << 24 | byte(plum.x) << 16 | byte(plum.y) << 8 | byte(plum.z);
    }
    return result;
}

Image Painter::shrink() {
    Image result(figure.width, figure.height);
    if (left >= end) return result;
    int x0 = std::max(1, left / fine - 1), x1 = std::min(figure.width - 1, end / fine + 2);
    int y0 = std::max(1, top / fine - 1), y1 = std::min(figure.height - 1, bottom / fine + 2);
    constexpr int around = 4;  // one more than the outline's width in fine pixels
    // Marks what lies next to the figure, first along the rows, then along the columns.
    wide.resize(pixels.size());
    std::fill(wide.begin() + std::max(0, y0 * fine - around) * width,
              wide.begin() + std::min(height, y1 * fine + around) * width, 0);
    for (int y = y0 * fine; y < y1 * fine; y++)
        for (int x = x0 * fine; x < x1 * fine; x++) {
            auto kind = pixels[size_t(y * width + x)].kind;
            if (kind != solid && kind != marked) continue;
            uint8_t* w = &wide[size_t(y * width + x)];
            for (int i = 1 - around; i < around; i++) w[i] = std::max<uint8_t>(w[i], uint8_t(around - std::abs(i) / 2));
        }
    auto outlined = [&](int x, int y) {
        for (int i = -around; i <= around; i++) {
            int row = y + i;
            if (row >= 0 && row < height && wide[size_t(row * width + x)] > std::abs(i)) return true;
        }
        return false;
    };
    for (int y = y0; y < y1; y++)
        for (int x = x0; x < x1; x++) {
            Vec sum;
            int covered = 0;
            for (int k = 0; k < fine * fine; k++) {
                int fx = x * fine + k % fine, fy = y * fine + k / fine;
                const Pixel* p = &pixels[size_t(fy * width + fx)];
                if (p->kind == solid || p->kind == marked) {
                    Vec colour = light(p);
                    if (float l = line(p))
                        colour = mix(colour, p->colour * Vec{.30f, .20f, .30f} + plum * .4f, l * .85f);
                    sum += colour, covered++;
                } else if ((p->kind == empty || p->kind == sunk) && outlined(fx, fy)) sum += plum, covered++;
            }
            if (!covered) continue;
            auto byte = [](float value) { return std::uint32_t(std::clamp(value * 255 / (fine * fine), 0.f, 255.f)); };
            std::uint32_t alpha = byte(float(covered));
            result.row(y)[x] = alpha << 24 | std::min(byte(sum.x), alpha) << 16 | std::min(byte(sum.y), alpha) << 8 |
                               std::min(byte(sum.z), alpha);
        }
    return result;
}

}
