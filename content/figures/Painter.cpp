#include "content/figures/Painter.h"

namespace content::figures {

namespace {
constexpr int fine = 3;                         // fine pixels along each side of a sprite's pixel
constexpr float tilt = 30 * 3.14159265f / 180;  // how far the eye is raised: a circle on the ground is 2 wide, 1 high
const Vec3 plum{0.141f, 0.071f, 0.122f};
const Vec3 sun = Vec3{-0.50f, 0.62f, 0.60f}.unit();  // right, up, towards the eye
constexpr float farAway = 1e9f;
}

Painter::Painter(const Figure& f) : figure_(f), width_(f.width * fine), height_(f.height * fine) {
    pixels_.assign(std::size_t(width_ * height_), Pixel{farAway, {}, {}, 0, empty});
    end_ = width_, bottom_ = height_;
}

// Fills `seen` with the corners in fine pixels: x right, y down, z away from the eye.
void Painter::look(const Mesh& mesh, Direction direction) {
    float angle = -float(direction) * 45 * 3.14159265f / 180;
    float c = std::cos(angle), s = std::sin(angle), ct = std::cos(tilt), st = std::sin(tilt);
    auto turn = [&](Vec3 v) {
        float x = v.x * c - v.y * s, y = v.x * s + v.y * c;
        return Vec3{x, v.z * ct + y * st, v.z * st - y * ct};
    };
    float size = figure_.scale * fine;
    seen_.resize(mesh.corners.size());
    auto see = [&](const Corner& from) -> Corner {
        Vec3 at =
            (figure_.shadow ? turn({from.at.x, from.at.y, 0}) + Vec3{0.34f, 0.13f, 0} * from.at.z : turn(from.at)) *
            size;
        // Everything is a little darker and cooler towards the ground.
        Vec3 colour = from.colour * mix(Vec3{0.84f, 0.80f, 0.90f}, Vec3{1, 1, 1}, smooth(-10, 55, from.at.z));
        return {{float(width_) / 2 + at.x, float(height_) / 2 + float(figure_.lift * fine) - at.y, -at.z},
                turn(from.normal),
                colour};
    };
    for (std::size_t i = 0; i < seen_.size(); ++i) seen_[i] = see(mesh.corners[i]);
    // A face that looks aside lets its features slide towards the viewer, so that both eyes are seen.
    for (auto& mark : mesh.marks) {
        auto& head = figure_.parts[std::size_t(mark.part->liesOn)].size;
        if (head.y > head.x * 1.2f) continue;  // a muzzle is no face
        Vec3 way = mark.bone.turn.y;
        float aside = std::atan2(way.x * c - way.y * s, -way.x * s - way.y * c) * 180 / 3.14159265f,
              far = std::abs(aside);
        float slide = std::min(far * 0.4f, 20.f) * smooth(125, 95, far);
        Corner corners[markCorners];
        layMark(figure_, mark, aside > 0 ? slide : -slide, corners);
        for (int i = 0; i < markCorners; ++i) seen_[std::size_t(mark.firstCorner + i)] = see(corners[i]);
    }
}

void Painter::triangle(const Corner& a, const Corner& b, const Corner& c, int paint, Kind kind, float lift) {
    float area = (b.at.x - a.at.x) * (c.at.y - a.at.y) - (b.at.y - a.at.y) * (c.at.x - a.at.x);
    if (std::abs(area) < 0.01f) return;
    int x0 = std::max(3, int(std::ceil(std::min({a.at.x, b.at.x, c.at.x}) - 0.5f)));
    int x1 = std::min(width_ - 4, int(std::floor(std::max({a.at.x, b.at.x, c.at.x}) - 0.5f)));
    int y0 = std::max(3, int(std::ceil(std::min({a.at.y, b.at.y, c.at.y}) - 0.5f)));
    int y1 = std::min(height_ - 4, int(std::floor(std::max({a.at.y, b.at.y, c.at.y}) - 0.5f)));
    if (x0 > x1 || y0 > y1) return;
    left_ = std::min(left_, x0), end_ = std::max(end_, x1 + 1), top_ = std::min(top_, y0),
    bottom_ = std::max(bottom_, y1 + 1);
    float inverse = 1 / area;
    float bx = (c.at.y - a.at.y) * inverse, by = -(c.at.x - a.at.x) * inverse;
    float cx = -(b.at.y - a.at.y) * inverse, cy = (b.at.x - a.at.x) * inverse;
    auto& ink = figure_.paints[std::size_t(paint)];
    bool flatFace = ink.rough > 0;
    Vec3 flatNormal;
    if (flatFace) {
        flatNormal = (b.at - a.at).cross(c.at - a.at).unit();
        flatNormal = Vec3{flatNormal.x, -flatNormal.y, -flatNormal.z} * (flatNormal.z > 0 ? -1.f : 1.f);
    }
    // Each row starts and ends where one of the three weights u, v, w falls below 0.
    float ux = -bx - cx, inverseU = 1 / ux, inverseV = 1 / bx, inverseW = 1 / cx;
    for (int y = y0; y <= y1; ++y) {
        float px = float(x0) + 0.5f - a.at.x, py = float(y) + 0.5f - a.at.y;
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
        Pixel* p = &pixels_[std::size_t(y * width_ + x0 + begin)];
        for (int x = begin; x <= stop; ++x, ++p, v += bx, w += cx) {
            float u = 1 - v - w;
            float depth = a.at.z * u + b.at.z * v + c.at.z * w - lift;
            if (depth >= p->depth) continue;
            p->depth = depth;
            p->normal = flatFace ? flatNormal : a.normal * u + b.normal * v + c.normal * w;
            p->colour = a.colour * u + b.colour * v + c.colour * w;
            if (p->normal.z < 0) {
                if (p->normal.z < -0.05f) p->colour = ink.lining;
                p->normal = p->normal * -1;
            }
            p->paint = std::uint8_t(paint), p->kind = kind;
        }
    }
}

// The strength of the inner line at this pixel. Lines run on the farther side of a step in depth or a change of paint.
float Painter::line(const Pixel* p) const {
    if (p->kind != solid) return 0;
    float strong = 0;
    for (int step : {1, -1, width_, -width_, 2, -2, 2 * width_, -2 * width_}) {
        const Pixel& other = p[step];
        if (other.kind != solid && other.kind != marked) continue;
        float behind = p->depth - other.depth;
        bool near = step == 1 || step == -1 || step == width_ || step == -width_;
        if (behind > 3.2f * fine) strong = std::max(strong, near ? 1.f : 0.6f);
        else if (near && other.paint != p->paint && other.kind == solid && behind > 0) strong = std::max(strong, 0.55f);
    }
    return strong;
}

Vec3 Painter::light(const Pixel* p) const {
    auto& ink = figure_.paints[p->paint];
    Vec3 base = p->colour;
    if (ink.glow >= 1) return base;
    Vec3 n = (p->normal).unit({0, 0, 1});
    float lit = mix(n.dot(sun), 1.f, ink.soft * 0.5f);
    // A part that is nearer to the eye, on the side of the light, casts a small shadow.
    if (p->kind == solid) {
        bool hasRowsAbove = p - pixels_.data() > 8 * width_;
        const Pixel& towardsLight = hasRowsAbove ? p[-5 - 7 * width_] : p[-5];
        float above = p->depth - towardsLight.depth;
        if (above > 2.f * fine && above < 30.f * fine) lit -= 0.55f - 0.35f * ink.soft;
    }
    float steps = 0.6f * smooth(-0.12f, 0.22f, lit) + 0.4f * smooth(0.52f, 0.86f, lit);
    float pale = std::max({base.x, base.y, base.z}) * std::min({base.x, base.y, base.z});
    Vec3 dark = base * mix(Vec3{0.62f, 0.51f, 0.69f}, Vec3{0.74f, 0.68f, 0.83f}, pale) + plum * 0.2f;
    Vec3 bright = base * 1.10f + Vec3{0.075f, 0.06f, 0.03f};
    Vec3 colour = steps < 0.6f ? mix(dark, base, steps / 0.6f) : mix(base, bright, (steps - 0.6f) / 0.4f);
    if (ink.shine > 0) {
        float gleam = n.dot((sun + Vec3{0, 0, 1}).unit());
        colour += Vec3{1, 0.96f, 0.86f} * (ink.shine * 0.55f * smooth(0.90f, 0.985f, gleam));
    }
    if (ink.band > 0) {  // the bright ring around a head of hair
        float away = std::abs(n.y - 0.60f + 0.07f * std::sin(n.x * 17)) + std::max(0.f, n.x - 0.2f) * 0.3f;
        colour += (base * 0.9f + Vec3{0.20f, 0.17f, 0.16f}) * (ink.band * smooth(0.16f, 0.05f, away));
    }
    float rim = smooth(0.45f, 0.9f, 1 - n.z) * smooth(0.1f, 0.7f, n.x * 0.8f + n.y * 0.5f);
    colour += (Vec3{0.62f, 0.72f, 0.86f} * 0.5f + base * 0.5f) * (rim * 0.38f);
    return mix(colour, base, ink.glow);
}

Image Painter::paint(const Mesh& mesh, Direction direction, bool onlyFront) {
    for (int y = std::max(0, top_ - 6); y < std::min(height_, bottom_ + 6); ++y)
        for (int x = std::max(0, left_ - 6); x < std::min(width_, end_ + 6); ++x) {
            Pixel& p = pixels_[std::size_t(y * width_ + x)];
            p.depth = farAway, p.kind = empty;
        }
    left_ = width_, top_ = height_, end_ = bottom_ = 0;
    look(mesh, direction);
    for (std::size_t i = 0; i < mesh.pieces.size(); ++i) {
        auto& piece = mesh.pieces[i];
        int last = i + 1 < mesh.pieces.size() ? mesh.pieces[i + 1].firstFace : int(mesh.faces.size());
        if (onlyFront && !piece.front) continue;
        Kind kind = figure_.paints[std::size_t(piece.paint)].mask
                        ? (figure_.paints[std::size_t(piece.paint)].water ? sunk : masked)
                    : piece.mark ? marked
                                 : solid;
        for (int f = piece.firstFace; f < last; ++f) {
            auto& face = mesh.faces[std::size_t(f)];
            auto &a = seen_[std::size_t(face.a)], &b = seen_[std::size_t(face.b)], &c = seen_[std::size_t(face.c)];
            if (piece.mark && a.normal.z + b.normal.z + c.normal.z < 0.3f) continue;
            if (!piece.open && std::max({a.normal.z, b.normal.z, c.normal.z}) < -0.1f) continue;
            // `lift` moves the inner side of a cloth away from the viewer
            bool inside = a.normal.z + b.normal.z + c.normal.z < 0;
            triangle(a, b, c, piece.paint, kind, piece.lift * (inside ? -fine : fine));
        }
    }
    return figure_.shadow ? shade() : shrink();
}

// The figure's shadow: plum, with soft edges.
Image Painter::shade() {
    Image result(figure_.width, figure_.height);
    std::vector<float> shadow(result.pixels.size()), soft(shadow.size());
    for (int y = 0; y < figure_.height; ++y)
        for (int x = 0; x < figure_.width; ++x)
            for (int k = 0; k < fine * fine; ++k)
                if (pixels_[std::size_t((y * fine + k / fine) * width_ + x * fine + k % fine)].kind == solid)
                    shadow[std::size_t(y * figure_.width + x)] += 1.f / (fine * fine);
    for (int step : {1, figure_.width, 1, figure_.width}) {
        for (int i = 2 * figure_.width; i < int(shadow.size()) - 2 * figure_.width; ++i)
            soft[std::size_t(i)] = (shadow[std::size_t(i - 2 * step)] + shadow[std::size_t(i + 2 * step)]) * 0.1f +
                                   (shadow[std::size_t(i - step)] + shadow[std::size_t(i + step)]) * 0.25f +
                                   shadow[std::size_t(i)] * 0.3f;
        shadow = soft;
    }
    for (std::size_t i = 0; i < shadow.size(); ++i) {
        float alpha = 0.36f * shadow[i];
        auto byte = [&](float value) { return std::uint32_t(value * alpha * 255 + 0.5f); };
        result.pixels[i] = byte(1) << 24 | byte(plum.x) << 16 | byte(plum.y) << 8 | byte(plum.z);
    }
    return result;
}

Image Painter::shrink() {
    Image result(figure_.width, figure_.height);
    if (left_ >= end_) return result;
    int x0 = std::max(1, left_ / fine - 1), x1 = std::min(figure_.width - 1, end_ / fine + 2);
    int y0 = std::max(1, top_ / fine - 1), y1 = std::min(figure_.height - 1, bottom_ / fine + 2);
    constexpr int around = 4;  // one more than the outline's width in fine pixels
    // Marks what lies next to the figure, first along the rows, then along the columns.
    wide_.resize(pixels_.size());
    std::fill(wide_.begin() + std::max(0, y0 * fine - around) * width_,
              wide_.begin() + std::min(height_, y1 * fine + around) * width_, 0);
    for (int y = y0 * fine; y < y1 * fine; ++y)
        for (int x = x0 * fine; x < x1 * fine; ++x) {
            auto kind = pixels_[std::size_t(y * width_ + x)].kind;
            if (kind != solid && kind != marked) continue;
            std::uint8_t* w = &wide_[std::size_t(y * width_ + x)];
            for (int i = 1 - around; i < around; ++i)
                w[i] = std::max<std::uint8_t>(w[i], std::uint8_t(around - std::abs(i) / 2));
        }
    auto outlined = [&](int x, int y) {
        for (int i = -around; i <= around; ++i) {
            int row = y + i;
            if (row >= 0 && row < height_ && wide_[std::size_t(row * width_ + x)] > std::abs(i)) return true;
        }
        return false;
    };
    for (int y = y0; y < y1; ++y)
        for (int x = x0; x < x1; ++x) {
            Vec3 sum;
            int covered = 0;
            for (int k = 0; k < fine * fine; ++k) {
                int fx = x * fine + k % fine, fy = y * fine + k / fine;
                const Pixel* p = &pixels_[std::size_t(fy * width_ + fx)];
                if (p->kind == solid || p->kind == marked) {
                    Vec3 colour = light(p);
                    if (float l = line(p))
                        colour = mix(colour, p->colour * Vec3{0.30f, 0.20f, 0.30f} + plum * 0.4f, l * 0.85f);
                    sum += colour, ++covered;
                } else if ((p->kind == empty || p->kind == sunk) && outlined(fx, fy)) sum += plum, ++covered;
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
