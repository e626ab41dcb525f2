/*
 * Paints a silhouette either as a solid, lit thing or as a source of light. solid() has raise()
 * turn the distance from the edge into heights, then shades each covered pixel by the slope
 * between its neighbours. light() uses the same distance for its core and a blurred copy of the
 * mask for its bloom. Both overwrite the buffers depth_, height_ and spare_, so one Sculptor can
 * do only one call at a time. Boxes are in pixels and must lie within the Sculptor's size.
 */
#include "content/icons/Relief.h"

#include "content/shared/Numbers.h"

#include <algorithm>
#include <cmath>

namespace content::icons {

namespace {

// Very nearly of length 1. As y grows downwards, the light comes from the upper left and from the
// front.
constexpr float lightX = -0.52f, lightY = -0.62f, lightZ = 0.587f;
constexpr float halfwayLength = 1.78f;  // of (lightX, lightY, lightZ + 1), halfway between the light and the viewer

// Moves a tone towards the nearest of six steps.
float stepped(float tone) {
    const float t = tone * 6, base = std::floor(t);
    // Keeps 0.4 of the original tone, so the steps stay visible without becoming hard bands.
    return std::lerp(t, base + smooth(0.2f, 0.8f, t - base), 0.6f) / 6;
}

// Soft round blotches, which solid() stretches along the direction of the brush.
class Grain {
public:
    // The state starts from a fixed number, so the grain is the same in every run. The upper 24
    // bits fit a float exactly and give values from -0.5 to just below 0.5.
    Grain() {
        unsigned state = 12345;
        for (float& v : raw_) v = float((state = state * 1664525u + 1013904223u) >> 8) / (1 << 24) - 0.5f;
    }
    float at(float x, float y) const {
        const int ix = int(std::floor(x)), iy = int(std::floor(y));
        const float fx = smooth(0, 1, x - float(ix)), fy = smooth(0, 1, y - float(iy));
        // The table repeats every 64 cells, and the mask works for negative cells too: -1 becomes
        // 63.
        auto v = [&](int a, int b) { return raw_[(b & 63) * 64 + (a & 63)]; };
        return std::lerp(std::lerp(v(ix, iy), v(ix + 1, iy), fx), std::lerp(v(ix, iy + 1), v(ix + 1, iy + 1), fx), fy);
    }

private:
    float raw_[64 * 64];
};
const Grain grain;

void over(std::uint8_t* pixel, Shade c, float alpha, Onto onto) {
    // An empty pixel gets alpha 0 and stays as it is.
    if (onto == Onto::paintedPlaces) alpha *= float(pixel[3]) / 255;
    const float keep = 1 - alpha, ink[4] = {c.b, c.g, c.r, 1};
    // Mixes premultiplied values; the 0.5 rounds instead of cutting off. A channel of 100 under
    // full ink at alpha 0.5 becomes 178.
    for (int i = 0; i < 4; ++i)
        pixel[i] = static_cast<std::uint8_t>(std::min(255.f, float(pixel[i]) * keep + ink[i] * alpha * 255 + 0.5f));
}

// Distance transform of one row or column (lower envelope of parabolas).
void envelope(const float* in, float* out, int n, int step, int* seat, float* border) {
    int k = 0;
    seat[0] = 0;
    border[0] = -1e9f;
    border[1] = 1e9f;
    for (int q = 1; q < n; ++q) {
        // Where the parabolas of q and v cross; q is the lower one to the right of it. With equal
        // values at 0 and 4 that is 2.
        auto meet = [&](int v) {
            return (in[q * step] + float(q * q) - in[v * step] - float(v * v)) / float(2 * (q - v));
        };
        float s = meet(seat[k]);
        while (k > 0 && s <= border[k]) s = meet(seat[--k]);
        seat[++k] = q;
        border[k] = s;
        border[k + 1] = 1e9f;
    }
    for (int q = 0, i = 0; q < n; ++q) {
        while (border[i + 1] < float(q)) ++i;
        const float d = float(q - seat[i]);
        out[q * step] = d * d + in[seat[i] * step];
    }
}

}

void Sculptor::measureDepth(const Pixels& mask, Box b) {
    std::vector<int> seat(size_ + 2);
    std::vector<float> border(size_ + 2);
    // Inside starts far away, outside at 0. Only outside pixels within the box count as edge, so
    // the box needs a margin around the silhouette.
    for (int y = b.y0; y < b.y1; ++y)
        for (int x = b.x0; x < b.x1; ++x) depth_[y * size_ + x] = mask.data[y * mask.stride + x] > 127 ? 1e6f : 0;
    for (int y = b.y0; y < b.y1; ++y)
        envelope(&depth_[y * size_ + b.x0], &spare_[y * size_ + b.x0], b.x1 - b.x0, 1, seat.data(), border.data());
    for (int x = b.x0; x < b.x1; ++x)
        envelope(&spare_[b.y0 * size_ + x], &depth_[b.y0 * size_ + x], b.y1 - b.y0, size_, seat.data(), border.data());
    // The root comes last because the two passes add squared distances.
    for (int y = b.y0; y < b.y1; ++y)
        for (int x = b.x0; x < b.x1; ++x) depth_[y * size_ + x] = std::sqrt(depth_[y * size_ + x]);
}

// A running mean over 2 * radius + 1 pixels, rows first and then columns, whose cost does not grow
// with the radius. Beyond the box its outermost values are repeated.
void Sculptor::blur(std::vector<float>& field, Box b, int radius) {
    const float share = 1 / float(2 * radius + 1);
    auto pass = [&](const float* in, float* out, int n, int step) {
        // Stands for the `radius` places before the first pixel.
        float sum = in[0] * float(radius);
        for (int i = 0; i < radius; ++i) sum += in[std::min(i, n - 1) * step];
        for (int i = 0; i < n; ++i) {
            sum += in[std::min(i + radius, n - 1) * step];
            out[i * step] = sum * share;
            sum -= in[std::max(i - radius, 0) * step];
        }
    };
    for (int y = b.y0; y < b.y1; ++y) pass(&field[y * size_ + b.x0], &spare_[y * size_ + b.x0], b.x1 - b.x0, 1);
    for (int x = b.x0; x < b.x1; ++x) pass(&spare_[b.y0 * size_ + x], &field[b.y0 * size_ + x], b.y1 - b.y0, size_);
}

// Heights over the silhouette, from the distance to its edge.
void Sculptor::raise(const Pixels& mask, Box b, Relief relief, float unit) {
    measureDepth(mask, b);
    // From here on in pixels. It must be above 0, or pixels outside would divide 0 by 0 and the
    // blur would spread the result.
    const float width = relief.width * unit;
    for (int y = b.y0; y < b.y1; ++y)
        for (int x = b.x0; x < b.x1; ++x) {
            const float t = std::min(depth_[y * size_ + x] / width, 1.f);
            // A dome follows a quarter circle and levels off at full width, a facet rises evenly.
            // With a width of 18 pixels and height 1, a pixel 9 deep gets about 12.5 or 7.65.
            height_[y * size_ + x] =
                relief.height * width * (relief.facets ? t * 0.85f : std::sqrt(t * (2 - t)) * 0.8f);
        }
    blur(height_, b, 1);
    // Facets go without the second blur, which would round off their ridges.
    if (!relief.facets) blur(height_, b, std::max(1, int(std::min(width * 0.16f, 4.f))));
}

void Sculptor::solid(const Pixels& mask, const Pixels& target, Box b, const Paint& paint, Relief relief, float unit,
                     unsigned seed, Onto onto) {
    raise(mask, b, relief, unit);
    const Finish finish = paint.finish;
    const float middleX = float(b.x0 + b.x1) / 2, middleY = float(b.y0 + b.y1) / 2;
    const float reach = float(std::max(b.x1 - b.x0, b.y1 - b.y0));
    // Moves each seed to another place in the grain: 130 gives 8 and 2.
    const float shiftX = float(seed % 61), shiftY = float(seed / 61 % 59);
    const float contrast = finish == Finish::Metal ? 0.95f : finish == Finish::Gem ? 0.8f : 0.72f;
    const float shine = finish == Finish::Soft    ? 0.12f
                        : finish == Finish::Wood  ? 0.1f
                        : finish == Finish::Metal ? 0.75f
                                                  : 0.85f;
    const Shade bounce = mix(paint.ramp[3], hex(0xb89cff), 0.45f);

    // Leaves out the picture's outermost pixels, because the slopes read a neighbour on every
    // side.
    for (int y = std::max(b.y0, 1); y < std::min(b.y1, size_ - 1); ++y)
        for (int x = std::max(b.x0, 1); x < std::min(b.x1, size_ - 1); ++x) {
            const int cover = mask.data[y * mask.stride + x];
            if (!cover) continue;
            const int i = y * size_ + x;
            // Positive where the surface falls to the right or downwards, so (slopeX, slopeY, 1) *
            // up is the unit normal. Heights outside the box are left over from earlier calls,
            // another reason for its margin.
            const float slopeX = (height_[i - 1] - height_[i + 1]) / 2,
                        slopeY = (height_[i - size_] - height_[i + size_]) / 2;
            const float up = 1 / std::sqrt(1 + slopeX * slopeX + slopeY * slopeY);
            const float lit = (slopeX * lightX + slopeY * lightY + lightZ) * up;
            const float px = float(x), py = float(y);
            const float along = ((middleX - px) * 0.42f + (middleY - py) * 0.62f) / reach;  // + towards the light
            // Grain is placed in icon units, so its pattern keeps its size relative to the icon at
            // any resolution.
            const float ux = px / unit, uy = py / unit;

            // Level ground has `lit` equal to lightZ and so starts at 0.52; slopes move it up or
            // down, and `along` brightens the whole side towards the light.
            float tone = 0.52f + (lit - lightZ) * contrast + along * 0.38f;
            // The lower factor on ux + uy stretches the blotches from upper left to lower right;
            // for wood the ratio is 11 to 1, which makes fibres.
            tone += grain.at((ux + uy) * 0.09f + shiftX, (ux - uy) * 0.22f + shiftY) *
                    (finish == Finish::Metal ? 0.09f : 0.13f);
            if (finish == Finish::Wood)
                tone += grain.at((ux + uy) * 0.05f + shiftX, (ux - uy) * 0.55f + shiftY) * 0.26f;
            if (finish == Finish::Metal) tone += 0.07f * std::sin((ux * 0.5f + uy) * 0.22f + shiftX);
            // Light that entered a stone leaves it on the far side.
            if (finish == Finish::Gem || finish == Finish::Gloss)
                tone += smooth(0.05f, 0.5f, -along) * 0.42f * smooth(0, 5 * unit, depth_[i]);
            Shade colour = paint.at(stepped(std::clamp(tone, 0.04f, 0.93f)));

            const float away = -(slopeX * lightX + slopeY * lightY) * up;
            // A narrow band just inside the edge on the side turned away from the light. Its
            // limits are in units, so it grows with the picture.
            const float rim = smooth(0.25f, 0.6f, away) * smooth(0.4f * unit, 1.2f * unit, depth_[i]) *
                              (1 - smooth(1.6f * unit, 3.2f * unit, depth_[i]));
            colour = mix(colour, bounce, rim * 0.42f);

            const float halfX = lightX / halfwayLength, halfY = lightY / halfwayLength;
            const float halfZ = (lightZ + 1) / halfwayLength;
            // How closely the normal matches the halfway direction. Level ground reaches only
            // 1.587 / 1.78 = 0.89, and the last factor below also holds the glint back where the
            // surface hardly tilts.
            const float glint = std::max(0.f, (slopeX * halfX + slopeY * halfY + halfZ) * up);
            colour = mix(colour, paint.ramp[4], smooth(0.955f, 0.995f, glint) * shine * smooth(0.1f, 0.4f, 1 - up));
            over(target.data + y * target.stride + x * 4, colour, float(cover) / 255, onto);
        }
}

void Sculptor::light(const Pixels& mask, const Pixels& target, Box b, const Paint& paint, float core, float bloom,
                     float unit) {
    measureDepth(mask, b);
    for (int y = b.y0; y < b.y1; ++y)
        for (int x = b.x0; x < b.x1; ++x) height_[y * size_ + x] = float(mask.data[y * mask.stride + x]) / 255;
    // Two blurs of half the bloom together reach about its full width and fade out softly: bloom 8
    // at 2 pixels per unit gives radius 8 twice, so 16 pixels. The box must leave room for that.
    const int radius = std::max(1, int(bloom * unit / 2));
    blur(height_, b, radius);
    blur(height_, b, radius);
    for (int y = b.y0; y < b.y1; ++y)
        for (int x = b.x0; x < b.x1; ++x) {
            const int i = y * size_ + x;
            std::uint8_t* pixel = target.data + y * target.stride + x * 4;
            const float halo = std::min(1.f, height_[i] * 1.1f), cover = float(mask.data[y * mask.stride + x]) / 255;
            // The halo mostly brightens what is behind it.
            const Shade c = paint.at(0.42f + 0.2f * halo);
            // The last value is for alpha: a full halo adds only 0.55 * 0.85 = 0.47 opacity to an
            // empty pixel.
            const float add[4] = {c.b, c.g, c.r, 0.55f};
            for (int k = 0; k < 4; ++k) {
                const float old = float(pixel[k]) / 255, more = add[k] * halo * 0.85f;
                // Brightens without passing 1: 0.5 and 0.5 give 0.75.
                pixel[k] = std::uint8_t(byteOf(old + more - old * more));
            }
            // Comes after the halo, which would otherwise tint the core. The tone rises from 0.5
            // at the edge towards 1 at `core` units inside.
            if (cover > 0)
                over(pixel, paint.at(0.5f + 0.5f * smooth(0, core * unit, depth_[i])), cover, Onto::anything);
        }
}

}
