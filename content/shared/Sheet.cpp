/*
 * Cuts pictures down to their visible part and packs them onto as few sheets as its simple search
 * finds. Each picture becomes an item, and one that looks like an earlier item only refers to it.
 * The others go tallest first into a layout; what has no room there is tried again on the next
 * sheet, until nothing is left. The frames are written last, in the order of the pictures, because
 * a twin needs the final place of its original.
 */
#include "content/shared/Sheet.h"

#include "platform/base/Errors.h"
#include "platform/base/PackageFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace content {

namespace {

constexpr int edge = 1;  // pixels around each picture; they repeat its outermost ones
// Tried widths: from a quarter to four times the width of a square sheet, each a tenth wider than the last.
constexpr double farFromSquare = 4, nextWidth = 1.1;

struct Rect {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
};

// The part that isn't empty, and one more pixel on each side, if the image has it: soft edges must be able to fade out.
Rect inked(const Image& image) {
    // These starting values lose against the first visible pixel; `right` stays -1 if there is
    // none.
    int left = image.width, right = -1, top = image.height, bottom = -1;
    for (int y = 0; y < image.height; ++y) {
        const std::uint32_t* row = image.row(y);
        auto isInk = [](std::uint32_t pixel) { return pixel >> 24 != 0; };
        const std::uint32_t* first = std::find_if(row, row + image.width, isInk);
        if (first == row + image.width) continue;
        top = std::min(top, y);
        bottom = y;
        left = std::min(left, int(first - row));
        // Goes inwards from the right, but only as far as the rightmost visible pixel of the
        // earlier rows.
        for (int x = image.width - 1; x > right; --x)
            if (isInk(row[x])) right = x;
    }
    // A picture without visible pixels keeps one, so that it has a box and a frame like the
    // others.
    if (right < 0) return {0, 0, 1, 1};
    left = std::max(0, left - 1);
    top = std::max(0, top - 1);
    right = std::min(image.width - 1, right + 1);
    bottom = std::min(image.height - 1, bottom + 1);
    return {left, top, right - left + 1, bottom - top + 1};
}

// Places each box as low as possible above the earlier ones.
class Skyline {
public:
    Skyline(int width, int height) : height_(height), ground_(std::size_t(width), 0) {}

    bool place(Rect& box) {
        // Higher than any ground, so the first position tried is accepted. A box wider than the
        // sheet never enters the loop and is refused below.
        int best = height_ + 1;
        for (int x = 0; x + box.width <= int(ground_.size());) {
            auto start = ground_.begin() + x;
            auto highest = std::max_element(start, start + box.width);
            // Only a lower ground wins, so of equal positions the leftmost is kept.
            if (*highest < best) {
                best = *highest;
                box.x = x;
            }
            // Within a stretch of equal level, a step to the right can only add higher ground,
            // never lower the maximum. So trying the first column of each stretch is enough.
            int level = ground_[std::size_t(x)];  // continues where the level changes
            while (x < int(ground_.size()) && ground_[std::size_t(x)] == level) ++x;
        }
        // A refused box leaves the ground as it was, and a smaller one may still fit.
        if (best + box.height > height_) return false;
        box.y = best;
        std::fill_n(ground_.begin() + box.x, box.width, best + box.height);
        used = std::max(used, best + box.height);
        return true;
    }
    int used = 0;

private:
    int height_;
    // For each column, the first row that is still free. Gaps below a box count as used and are
    // not filled later.
    std::vector<int> ground_;
};

struct Layout {
    std::vector<Rect> boxes;
    std::vector<int> placed, unplaced;  // indices of boxes; the sheet has no room for the unplaced ones
    int width = 0, height = 0;
    double area() const { return double(width) * height; }
};

// Keeps the order and indices of the boxes. One that doesn't fit is noted, and the later ones are
// still tried. The width is the one really used, which may be less than the `width` allowed.
Layout layOut(std::vector<Rect> boxes, int width, int largest) {
    Skyline skyline(width, largest);
    Layout result{.boxes = std::move(boxes)};
    for (int i = 0; i < int(result.boxes.size()); ++i) {
        Rect& box = result.boxes[std::size_t(i)];
        bool fits = skyline.place(box);
        (fits ? result.placed : result.unplaced).push_back(i);
        if (fits) result.width = std::max(result.width, box.x + box.width);
    }
    result.height = skyline.used;
    return result;
}

// The smallest sheet that holds all boxes; for a few wide ones it isn't a square. If not all fit, it is as wide as
// allowed, and the others are `unplaced`.
Layout smallestLayout(const std::vector<Rect>& boxes, int largest) {
    int widest = 0;
    double area = 0;
    for (const Rect& box : boxes) {
        widest = std::max(widest, box.width);
        area += double(box.width) * box.height;
    }
    // For boxes with a total area of 10000 and the widest 30, `side` is 100, and the widths tried
    // run from 30 up to at most 400. The clamp needs `widest` <= `largest`, which `itemsOf`
    // ensures by failing on larger pictures.
    double side = std::sqrt(area), last = std::clamp<double>(side * farFromSquare, widest, largest);
    // The widest sheet is the fallback. If it leaves boxes out, the first layout that holds all
    // replaces it, whatever its area; after that only a smaller area wins.
    Layout best = layOut(boxes, largest, largest);
    for (double width = std::max<double>(widest, side / farFromSquare); width <= last; width *= nextWidth) {
        Layout layout = layOut(boxes, int(width), largest);
        if (layout.unplaced.empty() && (!best.unplaced.empty() || layout.area() < best.area()))
            best = std::move(layout);
    }
    return best;
}

struct Item {
    const Picture* picture;
    Rect cut, box;  // `cut`: in the picture. `box`: on the sheet, with the edge
    int twin = -1;  // an earlier item that looks the same
};

void copyWithEdges(const Item& item, Image& sheet) {
    const Rect &cut = item.cut, &box = item.box;
    for (int y = 0; y < box.height; ++y) {
        // The clamp repeats the first and last row: a cut 3 pixels high has a box of 5, whose rows
        // come from 0, 0, 1, 2, 2.
        const std::uint32_t* from = item.picture->image.row(cut.y + std::clamp(y - edge, 0, cut.height - 1)) + cut.x;
        std::uint32_t* to = sheet.row(box.y + y) + box.x;
        to[0] = from[0];
        std::memcpy(to + edge, from, std::size_t(cut.width) * sizeof *from);
        to[box.width - 1] = from[cut.width - 1];
    }
}

std::uint64_t hashOf(const Image& image, const Rect& cut) {
    // The size goes in first, because the same pixels in another shape are another picture.
    std::uint64_t hash = std::uint64_t(cut.width) << 32 | std::uint64_t(cut.height);
    for (int y = 0; y < cut.height; ++y) {
        const std::uint32_t* row = image.row(cut.y + y) + cut.x;
        for (int x = 0; x < cut.width; ++x) {
            hash = (hash ^ row[x]) * 1099511628211u;
            hash ^= hash >> 29;
        }
    }
    return hash;
}

// Equal hashes only suggest a twin; this comparison of the pixels decides. It looks at the cut
// parts alone, so twins may differ in their full size and in where the cut lies.
bool looksSame(const Item& a, const Item& b) {
    if (a.cut.width != b.cut.width || a.cut.height != b.cut.height) return false;
    for (int y = 0; y < a.cut.height; ++y) {
        const std::uint32_t *left = a.picture->image.row(a.cut.y + y) + a.cut.x,
                            *right = b.picture->image.row(b.cut.y + y) + b.cut.x;
        if (!std::equal(left, left + a.cut.width, right)) return false;
    }
    return true;
}

// `box` is that of the original if the item is a twin, while cut, name and size are the item's
// own. The vertical offset counts from the bottom: with an image 60 high and a cut of 40 rows from
// row 5, at scale 2, it is (60 - 5 - 40) / 2 = 7.5.
FrameRecord frameOf(const Item& item, const Rect& box, float scale) {
    const Image& image = item.picture->image;
    return {.name = item.picture->name,
            .x = box.x + edge,
            .y = box.y + edge,
            .width = item.cut.width,
            .height = item.cut.height,
            .offset = {float(item.cut.x) / scale, float(image.height - item.cut.y - item.cut.height) / scale},
            .size = {float(image.width) / scale, float(image.height) / scale}};
}

std::vector<Item> itemsOf(const std::vector<Picture>& pictures, int largest) {
    std::vector<Item> items;
    std::unordered_map<std::uint64_t, int> itemByHash;
    for (const Picture& picture : pictures) {
        // Items point into `pictures`, which must stay unchanged as long as they are used.
        Item item{.picture = &picture, .cut = inked(picture.image)};
        item.box = {0, 0, item.cut.width + 2 * edge, item.cut.height + 2 * edge};
        if (item.box.width > largest || item.box.height > largest) fail(picture.name + " is larger than a sheet");
        // The map keeps the first item of each hash. That one is never a twin itself, so `twin`
        // leads to a placed item in one step. A different picture with the same hash is simply
        // placed on its own.
        auto [known, isNew] = itemByHash.try_emplace(hashOf(picture.image, item.cut), int(items.size()));
        if (!isNew && looksSame(items[std::size_t(known->second)], item)) item.twin = known->second;
        items.push_back(item);
    }
    return items;
}

}

std::vector<Sheet> makeSheets(const std::vector<Picture>& pictures, float scale, int largest) {
    std::vector<Item> items = itemsOf(pictures, largest);
    std::vector<int> open;  // items to be placed, the tallest first
    for (int i = 0; i < int(items.size()); ++i)
        if (items[std::size_t(i)].twin < 0) open.push_back(i);
    // Tall boxes first leave fewer gaps above low ones. The stable sort keeps the given order
    // among equal heights, so the same input gives the same sheets.
    std::stable_sort(open.begin(), open.end(),
                     [&](int a, int b) { return items[std::size_t(a)].box.height > items[std::size_t(b)].box.height; });

    std::vector<Sheet> sheets;
    std::vector<int> sheetOf(items.size());
    // Ends because each box fits on an empty sheet of the largest size, so every round places at
    // least the first one.
    while (!open.empty()) {
        std::vector<Rect> boxes;
        for (int i : open) boxes.push_back(items[std::size_t(i)].box);
        Layout layout = smallestLayout(boxes, largest);
        Sheet sheet{.record = {.width = layout.width, .height = layout.height, .scale = scale},
                    .image = Image(layout.width, layout.height)};
        for (int i : layout.placed) {
            // The layout counts within `open`, and `open` holds the index of the item: two steps
            // are needed.
            Item& item = items[std::size_t(open[std::size_t(i)])];
            item.box = layout.boxes[std::size_t(i)];
            copyWithEdges(item, sheet.image);
            sheetOf[std::size_t(open[std::size_t(i)])] = int(sheets.size());
        }
        sheets.push_back(std::move(sheet));
        std::vector<int> left;
        for (int i : layout.unplaced) left.push_back(open[std::size_t(i)]);
        open = std::move(left);
    }
    for (std::size_t i = 0; i < items.size(); ++i) {
        std::size_t place = items[i].twin < 0 ? i : std::size_t(items[i].twin);
        sheets[std::size_t(sheetOf[place])].record.frames.push_back(frameOf(items[i], items[place].box, scale));
    }
    return sheets;
}

std::string packedSprite(const std::vector<Picture>& pictures, float scale, std::string (*encode)(const Image&)) {
    std::vector<Sheet> sheets = makeSheets(pictures, scale, 4096);
    // An empty list makes no sheet and fails here as well.
    if (sheets.size() != 1) fail("the pictures don't fit on one sheet");
    return packed(PackedSprite{.sheet = std::move(sheets[0].record), .image = encode(sheets[0].image)});
}

}
