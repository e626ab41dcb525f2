/*
 * Draws a glyph when it is first needed and keeps it on a shared page, so that later texts only
 * look up its spot. New glyphs go onto shelves, horizontal strips of a page; when no page has
 * room, freshPage adds one or replaces the one unused for longest. That choice and the release of
 * dropped textures depend on nextFrame being called once per frame.
 */
#include "platform/engine/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Everything that distinguishes two glyphs, rounded to steps that can't be seen.
static std::uint64_t keyOf(unsigned glyph, const GlyphLook& look) {
    // The fields below take 36 bits, which leaves 28 for the glyph. A size of 20 is stored as 160,
    // and a value beyond its field's range becomes the largest one.
    std::uint64_t key = glyph;
    auto add = [&](float value, float steps, int bits) {
        key = key << bits | std::min(std::uint64_t(std::lround(value * steps)), (std::uint64_t(1) << bits) - 1);
    };
    add(look.size, 8, 12);
    add(look.heavier, 16, 8);
    add(look.outline, 8, 8);
    add(look.blur, 1, 6);
    add(look.shift, 4, 2);
    return key;
}

GlyphAtlas::Spot GlyphAtlas::find(const TrueType& font, unsigned glyph, const GlyphLook& look) {
    const std::uint64_t key = keyOf(glyph, look);
    if (auto* known = findIn(spots_, key)) return *known;

    GlyphImage image = font.draw(glyph, look);
    Spot spot{.width = image.width, .height = image.height, .left = image.left, .top = image.top};
    if (!image.cover.empty() && place(spot)) {
        Pixels pixels{.width = image.width, .height = image.height, .channels = 2};
        pixels.bytes.resize(image.cover.size() * 2);
        for (std::size_t i = 0; i < image.cover.size(); ++i)
            pixels.bytes[2 * i] = pixels.bytes[2 * i + 1] = image.cover[i];
        textures_.update(*pages_[spot.page].texture, spot.x, spot.y, pixels);
    }
    // A glyph that got no page is stored as well, so that it isn't drawn again at each lookup.
    return spots_[key] = spot;
}

const Ref<Texture>& GlyphAtlas::use(int page) {
    pages_[page].lastUse = frame_;
    return pages_[page].texture;
}

void GlyphAtlas::nextFrame() {
    ++frame_;
    givenUp_.clear();
}

bool GlyphAtlas::placeOnPage(Page& page, Spot& spot) {
    const int height = spot.height + 1, width = spot.width + 1;  // a gap, since textures are smoothed
    auto take = [&](Shelf& shelf) {
        spot.x = shelf.used;
        spot.y = shelf.y;
        shelf.used += width;
        return true;
    };
    for (Shelf& shelf : page.shelves) {
        // Much lower glyphs would waste the shelf's height: a shelf of 24 takes heights from 15 to
        // 24, gap included.
        if (height <= shelf.height && height > shelf.height * 3 / 4 - 4 && shelf.used + width <= GlyphAtlas::width)
            return take(shelf);
    }
    // Rounded up to a multiple of 4: 21 gives 24.
    const int shelfHeight = (height + 3) / 4 * 4;
    if (page.bottom + shelfHeight > GlyphAtlas::height || width > GlyphAtlas::width) return false;
    page.shelves.push_back({page.bottom, shelfHeight, 0});
    page.bottom += shelfHeight;
    return take(page.shelves.back());
}

bool GlyphAtlas::place(Spot& spot) {
    // With the gap of 1, the largest glyph let through just fills an empty page, so the attempt on
    // a fresh page below succeeds.
    if (spot.width >= width || spot.height >= height) return false;
    for (std::size_t i = pages_.size(); i-- > 0;) {  // the last one usually has most room
        if (!placeOnPage(pages_[i], spot)) continue;
        spot.page = int(i);
        return true;
    }
    return placeOnPage(freshPage(spot.page), spot);
}

GlyphAtlas::Page& GlyphAtlas::freshPage(int& number) {
    // Keeps pages that were begun a moment ago. Otherwise the next frames would draw the same glyphs again and again.
    constexpr long moment = 120;
    auto oldest = std::min_element(pages_.begin(), pages_.end(), [](const Page& a, const Page& b) {
        return std::pair(a.lastUse, a.begun) < std::pair(b.lastUse, b.begun);
    });
    // The count is tested first, since there is no oldest page to read while the list is empty. At
    // frame 500, a page begun at 380 may be replaced, but one begun at 381 may not.
    if (pages_.size() < usualPages || oldest->begun > frame_ - moment) {
        pages_.emplace_back();
        // Adding a page may move the others in memory, so the iterator is taken anew.
        oldest = pages_.end() - 1;
    } else {
        ++droppedPages;
        number = int(oldest - pages_.begin());
        std::erase_if(spots_, [&](const auto& known) { return known.second.page == number; });
        givenUp_.push_back(oldest->texture);
    }
    number = int(oldest - pages_.begin());
    Pixels empty{.width = width, .height = height, .channels = 2};
    empty.bytes.resize(std::size_t(width) * height * 2);
    *oldest = Page{.texture = textures_.fromPixels(std::move(empty)), .begun = frame_, .lastUse = frame_};
    return *oldest;
}

}  // namespace engine
