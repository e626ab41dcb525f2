/*
 * Reduces an image to at most 256 colours and writes it as a PNG with a palette. Pixels are first
 * gathered into buckets of nearly equal colour, so the later steps work on buckets instead of
 * pixels. Median cuts then give a first palette, two rounds of averaging refine it, and each pixel
 * takes the index of the tone nearest to its bucket. Colours stay multiplied by alpha until the
 * palette is written.
 */
#include "content/shared/IndexedPng.h"

#include "content/shared/PngWriter.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content {

namespace {

// Alpha, then red, green and blue multiplied by it: two tones that look alike are close to each other.
using Tone = std::array<float, 4>;

// Holds sums instead of averages, so that buckets can be merged without losing their weights.
// `average` divides by `count`, which must not be 0.
struct Bucket {  // pixels of nearly the same colour
    Tone sum{};
    float count = 0;
    int nearest = 0;
    Tone average() const { return {sum[0] / count, sum[1] / count, sum[2] / count, sum[3] / count}; }
    void add(const Bucket& other) {
        for (int i = 0; i < 4; ++i) sum[i] += other.sum[i];
        count += other.count;
    }
};

// Channel 0 is alpha, then red, green and blue, the order of Tone.
int channel(std::uint32_t pixel, int i) { return int(pixel >> (24 - 8 * i) & 255); }
// 4 bits of alpha, 5 of each colour.
std::uint32_t keyOf(std::uint32_t pixel) {
    // The 19 bits match the 1 << 19 places in indexedPng. Opaque red, 0xffff0000, gives 15 << 15 |
    // 31 << 10 = 523264.
    return pixel >> 28 << 15 | (pixel >> 19 & 31) << 10 | (pixel >> 11 & 31) << 5 | (pixel >> 3 & 31);
}

struct Box {  // some of the buckets
    std::size_t from, to;
    int axis;  // of the colour in which they differ most
    float spread;
};

// Measures how far the bucket averages lie apart on each axis, weighted by pixels. Two buckets of
// one pixel each with values 0 and 10 give (100 - 100 / 2) / sqrt(2), about 35. A box of a single
// bucket keeps the spread -1, so it is never split.
Box boxOf(const std::vector<Bucket>& buckets, std::size_t from, std::size_t to) {
    Tone sum{}, squares{};
    float count = 0;
    for (std::size_t i = from; i < to; ++i) {
        Tone average = buckets[i].average();
        for (int k = 0; k < 4; ++k) {
            sum[k] += buckets[i].sum[k];
            squares[k] += buckets[i].sum[k] * average[k];
        }
        count += buckets[i].count;
    }
    Box box{from, to, 0, -1};
    for (int k = 0; k < 4 && to - from > 1; ++k) {
        // Large areas count less than their size, so that small details keep their own colours.
        float spread = (squares[k] - sum[k] * sum[k] / count) / std::sqrt(count);
        if (spread > box.spread) {
            box.axis = k;
            box.spread = spread;
        }
    }
    return box;
}

// Splits the most varied box at its median until there are `max`. Returns the average colour of each.
std::vector<Tone> cutMedians(std::vector<Bucket> buckets, std::size_t max) {
    std::vector<Box> boxes{boxOf(buckets, 0, buckets.size())};
    while (boxes.size() < max) {
        auto widest = std::ranges::max_element(boxes, {}, &Box::spread);
        // No box has different colours left, so the palette may stay smaller than `max`.
        if (widest->spread <= 0) break;
        Box box = *widest;
        // Compares averages by cross-multiplying, which avoids the divisions.
        std::sort(
            buckets.begin() + long(box.from), buckets.begin() + long(box.to),
            [&](const Bucket& a, const Bucket& b) { return a.sum[box.axis] * b.count < b.sum[box.axis] * a.count; });
        float total = 0, half = 0;
        for (std::size_t i = box.from; i < box.to; ++i) total += buckets[i].count;
        // Moves on until half of the pixels lie before `middle`, with at least one bucket left on
        // each side. Counts of 5, 1, 1 and 1 split after the first bucket, since 5 is over 8 / 2.
        std::size_t middle = box.from;
        while (middle + 1 < box.to && half < total / 2) half += buckets[middle++].count;
        *widest = boxOf(buckets, box.from, middle);
        // Must follow the write through `widest`, as growing the vector can invalidate that
        // iterator.
        boxes.push_back(boxOf(buckets, middle, box.to));
    }
    std::vector<Tone> tones;
    for (const Box& box : boxes) {
        Bucket all;
        for (std::size_t i = box.from; i < box.to; ++i) all.add(buckets[i]);
        tones.push_back(all.average());
    }
    return tones;
}

// Uses the squared distance over all four channels; at equal distance the earlier tone wins.
void findNearest(std::vector<Bucket>& buckets, const std::vector<Tone>& tones) {
    for (Bucket& bucket : buckets) {
        Tone average = bucket.average();
        float best = 1e12f;
        for (std::size_t i = 0; i < tones.size(); ++i) {
            float away = 0;
            for (int k = 0; k < 4; ++k) away += (average[k] - tones[i][k]) * (average[k] - tones[i][k]);
            if (away < best) {
                best = away;
                bucket.nearest = int(i);
            }
        }
    }
}

std::string writeIndexed(int width, int height, const std::vector<std::uint8_t>& indices,
                         const std::vector<Tone>& tones) {
    std::vector<png_color> colors;
    std::vector<png_byte> alphas;
    for (const Tone& tone : tones) {
        // Divides alpha out again, rounding: alpha 128 and red 64 give 127.5 + 0.5 = 128. A tone
        // with alpha below 1 becomes black, which also avoids dividing by 0.
        auto straight = [&](int i) {
            return png_byte(tone[0] < 1 ? 0 : std::min(255.f, tone[i] * 255 / tone[0] + 0.5f));
        };
        colors.push_back({straight(1), straight(2), straight(3)});
        alphas.push_back(png_byte(std::min(255.f, tone[0] + 0.5f)));  // a rounded float sum may give over 255
    }
    PngWriter file(width, height, {.colors = PNG_COLOR_TYPE_PALETTE, .compression = 6, .filters = PNG_FILTER_NONE});
    file.setPalette(colors, alphas);
    return file.bytes([&](int y) { return indices.data() + std::size_t(y) * std::size_t(width); });
}

}

std::string indexedPng(const Image& image) {
    require(image.width > 0 && image.height > 0, "a picture without pixels");
    std::vector<int> places(1 << 19, -1);
    std::vector<Bucket> buckets;
    for (std::uint32_t pixel : image.pixels) {
        int& place = places[keyOf(pixel)];
        if (place < 0) {
            place = int(buckets.size());
            buckets.emplace_back();
        }
        Bucket& bucket = buckets[std::size_t(place)];
        for (int i = 0; i < 4; ++i) bucket.sum[i] += float(channel(pixel, i));
        ++bucket.count;
    }
    // Key 0 holds pixels with alpha below 16 and each colour below 8. The count stays, so the
    // average is exactly zero.
    if (places[0] >= 0) buckets[std::size_t(places[0])].sum = {};  // nearly transparent dark pixels become transparent
    std::vector<Tone> tones = cutMedians(buckets, 256);
    for (int round = 0; round < 2; ++round) {  // moves each colour to the average of those that it replaces
        findNearest(buckets, tones);
        // A tone that no bucket chose has count 0 and keeps its colour.
        std::vector<Bucket> sums(tones.size());
        for (const Bucket& bucket : buckets) sums[std::size_t(bucket.nearest)].add(bucket);
        for (std::size_t i = 0; i < tones.size(); ++i)
            if (sums[i].count > 0) tones[i] = sums[i].average();
    }
    // The last round moved the tones, so the choice is made anew to fit the palette that is
    // written. With at most 256 tones, an index fits into a byte.
    findNearest(buckets, tones);
    std::vector<std::uint8_t> indices;
    indices.reserve(image.pixels.size());
    for (std::uint32_t pixel : image.pixels)
        indices.push_back(std::uint8_t(buckets[std::size_t(places[keyOf(pixel)])].nearest));
    return writeIndexed(image.width, image.height, indices, tones);
}

}
