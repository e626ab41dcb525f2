// Pictures for offers: heaps of gold that grow with the price, ribbons, seals and backgrounds.
#include "content/icons/Icon.h"
#include "content/shared/Source.h"
#include "content/theme/Recipes.h"
#include "content/theme/Shine.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

namespace content::theme {

using namespace colors;

namespace {

// A thing that is painted once, and laid down many times.
class Stamp {
public:
    // pixels_ must be declared before picture_, which is drawn with it. Rounding up makes the
    // picture slightly too fine, and lay() scales it back: size 30.2 at scale 2 gives 61 pixels,
    // each drawn 30.2 / 61 wide.
    Stamp(std::string_view name, std::string_view description, double size, double scale)
        : pixels_(int(std::ceil(size * scale))), size_(size), picture_(icons::drawIcon(name, description, pixels_)) {}

    // Its shadow falls on what lies there already.
    void lay(cairo_t* c, double x, double y, double angle, double flat, double grow = 1) const {
        // Leaves the state saved, so each call needs a cairo_restore after the painting. Cairo
        // applies the last transformation first: the thing turns in its own plane and is then
        // flattened, as a coin on the ground is.
        auto place = [&](double dx, double dy) {
            cairo_save(c);
            cairo_translate(c, x + dx, y + dy);
            cairo_scale(c, grow, grow * flat);
            cairo_rotate(c, angle);
            cairo_scale(c, size_ / pixels_, size_ / pixels_);
        };
        place(size_ * 0.03, size_ * 0.09);
        // ATOP paints only where something is already, so in the empty group of Heap::paint the
        // first thing casts no shadow into the air. The restore below brings the usual operator
        // back for the picture itself.
        cairo_set_operator(c, CAIRO_OPERATOR_ATOP);
        cairo_set_source_rgba(c, plum.r, plum.g, plum.b, 0.5);
        // Only the picture's opacity is used here, as a stencil for the plum.
        cairo_mask_surface(c, picture_.surface(), -pixels_ / 2.0, -pixels_ / 2.0);
        cairo_restore(c);
        place(0, 0);
        cairo_set_source_surface(c, picture_.surface(), -pixels_ / 2.0, -pixels_ / 2.0);
        cairo_paint(c);
        cairo_restore(c);
    }

private:
    int pixels_;
    double size_;
    Canvas picture_;
};

// Warm light behind a heap, and its shadow on the ground.
void glowBehind(cairo_t* c, double w, double h, double rows) {
    cairo_save(c);
    cairo_translate(c, w / 2, h * 0.6);
    cairo_scale(c, w / 2, h * 0.6);
    // More rows give a stronger glow: 0.31 for one row, 0.79 for nine.
    const double strength = 0.25 + 0.06 * rows;
    fillRadial(c, circle(0, 0, 1), {0, 0}, 1,
               {{0, rgb(0xffd070, strength)}, {0.45, rgb(0xff9c3a, strength * 0.45)}, {1, rgb(0xff8020, 0)}});
    cairo_restore(c);
    // The shadow widens with the heap, from 0.195 w to each side for one row to 0.475 w for nine,
    // which is still inside the box.
    fillRadial(c, placed(circle(0, 0, 1), w / 2, h * 0.92, w * (0.16 + 0.035 * rows), h * 0.07), {w / 2, h * 0.92},
               w * 0.45, {{0, rgb(0x1a0a10, 0.75)}, {1, rgb(0x1a0a10, 0)}});
}

// A heap of some rows of ingots and coins.
class Heap {
public:
    // The seed fixes the sequence of dice_, from which all rolls draw in turn. One more or one
    // fewer roll therefore changes everything that is rolled after it. The canvas is only referred
    // to and must outlive the heap.
    Heap(const Spec& s, Canvas& c, double rows)
        : w_(s.width), h_(s.height), rows_(rows), scale_(s.scale), c_(c), dice_(s.seed) {}

    // Paints from back to front. Chest, rows and stray coins are collected in a group, so that the
    // warm light touches only them and not the glow behind. Gems come after that light and keep
    // their own colours, and the glints lie on top.
    void paint(bool hasChest, bool hasGems) {
        glowBehind(c_, w_, h_, rows_);
        cairo_push_group(c_);
        if (hasChest) Stamp("h", "chest open vermilion", h_ * 0.86, scale_).lay(c_, w_ / 2, h_ * 0.4, 0, 1);
        // Whole-number division: the rows hold 1, 2, 4, 5, 7 pieces and so on from the top. A
        // chest adds one to each, and the rows cover its lower part.
        for (int row = 0; row < int(rows_); ++row) layRow(row, 1 + row * 3 / 2 + (hasChest ? 1 : 0));
        layStrayCoins();
        layInWarmLight(cairo_pop_group(c_));
        if (hasGems) layGems();
        // Five rows get at most 2 + 2 = 4 glints, fewer if fewer ingots were picked. lit_ is
        // filled from the top row down, so the upper rows glitter first.
        for (std::size_t i = 0; i < lit_.size() && i < 2 + std::size_t(rows_) / 2; ++i)
            glint(c_, lit_[i].x, lit_[i].y, size_ * roll(0.13, 0.24));
    }

private:
    double roll(double from, double to) { return std::uniform_real_distribution<double>(from, to)(dice_); }

    void layRow(int row, int count) {
        // spread is the distance from the middle to the outermost piece, limited so that wide rows
        // stay within the box.
        const double y = top_ + step_ * row, spread = std::min(size_ * 0.29 * (count - 1), w_ * 0.5 - size_ * 0.55);
        for (int i = 0; i < count; ++i) {
            // side runs from -1 to 1, for four pieces -1, -1/3, 1/3, 1. A single piece stands in
            // the middle, and its own case avoids a division by zero. The square in droop lets
            // both ends of a row hang lower, by up to 0.6 of a step.
            const double side = count == 1 ? 0 : 2.0 * i / (count - 1) - 1;
            const double x = w_ / 2 + side * spread + roll(-0.06, 0.06) * size_, droop = side * side * step_ * 0.6;
            // The top row is all ingots. Below it every third piece is a coin, and adding the row
            // shifts the coins so that they don't form columns.
            const bool isIngot = (row + i) % 3 != 2 || row == 0;
            if (isIngot) ingots_[std::size_t(i) % 2].lay(c_, x, y + droop, side * 0.2 + roll(-0.12, 0.12), 1);
            else coins_[std::size_t(i) % 2].lay(c_, x, y + droop, roll(0, 6), roll(0.55, 0.95));
            // About a third of the ingots may glitter, at a spot above their middle. For a coin
            // the test stops before the roll, so no number is drawn.
            if (isIngot && roll(0, 1) < 0.35) lit_.push_back({x + size_ * roll(-0.3, 0.2), y + droop - size_ * 0.2});
        }
    }

    void layStrayCoins() {  // they have rolled away
        for (int i = 0; i < int(rows_) + 2; ++i) {
            // Sides alternate, and a taller heap sends its coins farther: 0.8 of size_ before the
            // roll for one row, 2 for five. The limit below keeps 0.35 of size_ to the edge, more
            // than the 0.28 that is half of the largest coin.
            const double side = i % 2 ? 1 : -1, far = size_ * (0.5 + 0.3 * rows_) * roll(0.75, 1.15);
            coins_[std::size_t(i) % 2].lay(c_, w_ / 2 + side * std::min(far, w_ * 0.5 - size_ * 0.35),
                                           h_ * roll(0.84, 0.92), roll(0, 6), 0.5, 0.85);
        }
    }

    // Takes over the group's pattern and destroys it at the end. It serves twice: as the picture
    // itself, then as the mask that confines the tint to the heap. The operator must go back to
    // OVER, because gems and glints are painted next.
    void layInWarmLight(cairo_pattern_t* gold) {
        cairo_set_source(c_, gold);
        cairo_paint(c_);
        cairo_set_operator(c_, CAIRO_OPERATOR_OVERLAY);
        cairo_set_source_rgba(c_, 1, 0.86, 0.4, 0.42);
        cairo_mask(c_, gold);
        cairo_set_operator(c_, CAIRO_OPERATOR_OVER);
        cairo_pattern_destroy(gold);
    }

    void layGems() {
        const std::array stones{Stamp("e", "gem diamond jade", size_ * 0.56, scale_),
                                Stamp("f", "gem round vermilion", size_ * 0.5, scale_),
                                Stamp("g", "gem drop azure", size_ * 0.5, scale_)};
        for (int i = 0; i < int(rows_) + 1; ++i) {
            // down goes from the top of the heap to its foot and stays below 1: for five rows, six
            // gems from 0.1 to 0.93. The sideways range grows with it, as the heap does.
            const double down = (i + 0.6) / (rows_ + 1), side = (i % 2 ? 1 : -1) * down * roll(0.25, 0.8);
            stones[std::size_t(i) % 3].lay(c_, w_ / 2 + side * size_ * 0.4 * rows_, top_ + step_ * rows_ * down,
                                           roll(-0.5, 0.5), 1);
        }
    }

    const double w_, h_, rows_, scale_;
    // Members are initialised in the order of their declaration, so these must follow h_ and rows_
    // and precede the stamps that use them. More rows make smaller pieces: 0.618 h for one row,
    // 0.282 h for nine.
    const double size_ = h_ * (0.66 - 0.042 * rows_), step_ = size_ * 0.26;  // of an ingot; from row to row
    // Counted back from the foot, so that for any whole number of rows the last one lies at the
    // same place relative to the ground, and the heap grows upwards.
    const double top_ = h_ * 0.93 - size_ * 0.3 - step_ * (rows_ - 1);
    // Two kinds each, used by turns along a row, so that repeats are harder to notice. They are
    // drawn once for each heap.
    const std::array<Stamp, 2> ingots_{Stamp("a", "ingot plain", size_, scale_),
                                       Stamp("b", "ingot marked", size_, scale_)};
    const std::array<Stamp, 2> coins_{Stamp("c", "coin single", size_ * 0.66, scale_),
                                      Stamp("d", "coin single amber", size_ * 0.62, scale_)};
    Canvas& c_;
    std::mt19937 dice_;
    std::vector<Point> lit_;  // where the gold glitters
};

// "5 chest gems": five rows, with an open chest behind them and gems on them.
Sprite hoard(const Spec& s) {
    double rows = 0;
    if (!parseNumber(s.text(), rows)) fail("expected the number of rows first, not '" + s.text() + "'");
    Sprite sprite = s.start(0);
    // Numbers outside the range are not refused: 0 becomes 1 and 20 becomes 9. Heap needs the
    // upper limit, since its pieces would shrink to nothing before sixteen rows.
    Heap(s, sprite.image, std::clamp(rows, 1.0, 9.0)).paint(s.has("chest"), s.has("gems"));
    return sprite;
}

struct Shades {
    Color lit, body, deep;
};
// The first match wins, in the order gold, jade, violet; red is what remains. The values fill
// Shades by position, from light to dark.
Shades shadesOf(const Spec& s) {
    s.acceptDefault("red");
    if (s.has("gold")) return {rgb(0xffe9a0), rgb(0xe8a032), rgb(0x9a5212)};
    if (s.has("jade")) return {rgb(0x9cf0c4), rgb(0x2a9a74), rgb(0x0f4a40)};
    if (s.has("violet")) return {rgb(0xe0b0ff), rgb(0x8a48c8), rgb(0x42206a)};
    return {rgb(0xff9a78), rgb(0xd8382c), rgb(0x7c1620)};
}

// Silk across the upper left corner of a card, its ends folded behind the edge.
Sprite cornerRibbon(const Spec& s) {
    const std::string words = s.text();
    const double w = s.width, broad = w * 0.34, fold = w * 0.07;
    const Shades silk = shadesOf(s);
    Sprite sprite = s.start(fold + 3);
    Canvas& c = sprite.image;
    // The folded ends come first, so that the band covers their inner parts. The second is the
    // first with x and y exchanged.
    for (const Shape& end : {polygon({{w - fold, -fold}, {w, 0}, {w - fold, fold}, {w - fold * 2.6, 0}}),
                             polygon({{-fold, w - fold}, {0, w}, {fold, w - fold}, {0, w - fold * 2.6}})}) {
        stroke(c, end, 2.5, plum);
        fill(c, end, mix(silk.deep, plum, 0.45));
    }
    // The band runs at 45 degrees, so its width measured along the card's edge is broad times the
    // square root of 2, about 1.42.
    const Shape band = polygon(
        {{w - broad * 1.42 - fold, -fold}, {w - fold, -fold}, {-fold, w - fold}, {-fold, w - broad * 1.42 - fold}});
    dropShadow(c, band, 1.5, 3, 4, rgb(0x12060f, 0.65));
    stroke(c, band, 3.4, plum);
    cairo_save(c);
    // Sets the path for the clip. The strips below are far longer than the band and would
    // otherwise run past its ends.
    band(c);
    cairo_clip(c);
    // The point on the band's centre line where x equals y. With w = 100, broad is 34, fold is 7
    // and middle is 30.9.
    const double half = broad / 2, middle = (w - broad * 0.71) / 2 - fold;
    cairo_translate(c, middle, middle);
    // From here x runs along the silk, up to the right, and y across it. Gradient, gold lines and
    // words can then be laid out as if the band were level.
    cairo_rotate(c, -pi / 4);
    fillDown(c, roundRect(-w, -half, w * 2, broad, 0), -half, half,
             {{0, silk.lit}, {0.18, mix(silk.lit, silk.body, 0.7)}, {0.6, silk.body}, {1, silk.deep}});
    for (double side : {-1.0, 1.0})
        strokeGold(c, roundRect(-w, side * (half - 3.2) - 0.6, w * 2, 1.2, 0), 1, {-w, -half, w * 2, broad});
    fillRadial(c, circle(-w * 0.1, -half, w * 0.4), {-w * 0.1, -half}, w * 0.4,
               {{0, rgb(0xffffff, 0.35)}, {1, rgb(0xffffff, 0)}});
    const double size = fittingSize(c, words, w * 0.78, broad * 0.7);
    text(c, 0, 0, words,
         {.size = size,
          .color = rgb(0xfffaec),
          .align = Align::centre,
          .outlineWidth = 3,
          .outline = mix(silk.deep, plum, 0.5),
          .heavier = size * 0.05});
    cairo_restore(c);
    return sprite;
}

// A seal with rays, a little askew, for what nobody should overlook.
Sprite burst(const Spec& s) {
    const std::string words = s.text();
    const double m = s.width / 2, r = m - 2;
    const Shades wax = shadesOf(s);
    Sprite sprite = s.start(5);
    Canvas& c = sprite.image;
    std::vector<Point> rim;
    for (int i = 0; i < 32; ++i) {
        // Thirty-two points, alternately at 0.84 r and r, make sixteen rays. The disc of 0.76 r
        // stays inside the notches between them.
        const double a = i * pi / 16, d = r * (i % 2 ? 1.0 : 0.84);
        rim.push_back({m + std::cos(a) * d, m + std::sin(a) * d});
    }
    const Shape star = polygon(rim);
    dropShadow(c, star, 1, 3, 4, rgb(0x12060f, 0.7));
    stroke(c, star, 4, plum);
    fillGold(c, star, {0, 0, s.width, s.width});
    const Shape disc = circle(m, m, r * 0.76);
    stroke(c, disc, 2.2, wax.deep);
    fillRadial(c, disc, {m - r * 0.3, m - r * 0.45}, r * 1.4, {{0, wax.lit}, {0.4, wax.body}, {1, wax.deep}});
    strokeGold(c, circle(m, m, r * 0.68), 1, {0, 0, s.width, s.width}, 0.8);
    // The turn is not undone, so whatever should stand upright has to be painted before this.
    cairo_translate(c, m, m);
    cairo_rotate(c, -0.16);
    const double size = fittingSize(c, words, r * 1.22, r * 0.9);
    text(c, 0, 0, words,
         {.size = size,
          .color = rgb(0xfffbe6),
          .align = Align::centre,
          .outlineWidth = 3,
          .outline = mix(wax.deep, plum, 0.5),
          .heavier = size * 0.07});
    return sprite;
}

// The background of an offer: light from its middle, gold around it, a plate for the price below. "royal" is for the
// best offers.
Sprite treasureCard(const Spec& s) {
    // The plate keeps its height of 40 however tall the card is.
    const double w = s.width, h = s.height, plate = 40;
    const bool royal = s.has("royal");
    // "royal" changes only colours and the weight of the gold; the layout is the same for both
    // cards.
    const Color deep = royal ? rgb(0x3a0f1c) : rgb(0x21151a), warm = royal ? rgb(0xa83428) : rgb(0x6e4227),
                lit = royal ? rgb(0xffa860) : rgb(0xd8934a);
    Sprite sprite = s.start(5);
    Canvas& c = sprite.image;
    const Shape body = notchedRect(2, 2, w - 4, h - 4, 9);
    dropShadow(c, body, 0, 3, 5, rgb(0x0c0508, 0.65));
    stroke(c, body, 4.4, plum);
    fill(c, body, deep);
    cairo_save(c);
    // The light, the beams and the plate are painted larger than the card or up to its box, and
    // this clip trims them to the notched outline.
    body(c);
    cairo_clip(c);
    const double x = w / 2, y = h * 0.5;
    fillRadial(c, roundRect(0, 0, w, h, 0), {x, y}, w * 0.56,
               {{0, lit.alpha(0.85)}, {0.35, warm.alpha(0.85)}, {1, deep.alpha(0)}});
    sunbeams(c, {x, y}, {.pairs = 9, .turn = 0.1, .narrow = 0.05, .wide = 0.085, .length = w, .fades = w * 0.52},
             {{0, rgb(0xffe0a0, 0.3)}, {0.55, rgb(0xffc878, 0.13)}, {1, rgb(0xffc878, 0)}});
    fillDown(c, roundRect(0, 0, w, h * 0.3, 0), 0, h * 0.3, {{0, rgb(0x120910, 0.75)}, {1, rgb(0x120910, 0)}});
    fillDown(c, roundRect(0, h - plate - 3, w, plate + 3, 0), h - plate, h,
             {{0, royal ? rgb(0x7c1c1c) : rgb(0x3c2420)}, {1, royal ? rgb(0x4a0f16) : rgb(0x23151a)}});
    // Starts 4 outside the card and ends 4 beyond it, so that the clip hides its short ends and
    // only a level line remains.
    strokeGold(c, roundRect(-4, h - plate - 3.5, w + 8, 0.8, 0), 1.2, {0, h - plate - 6, w, 6}, 0.9);
    cairo_restore(c);
    // Painted after the clip is lifted, which would cut off the outer half of the stroke.
    strokeGold(c, body, royal ? 2.4 : 1.7, {0, 0, w, h});
    strokeGold(c, notchedRect(7, 7, w - 14, h - 14, 8), 0.7, {0, 0, w, h}, royal ? 0.6 : 0.35);
    return sprite;
}

// Silk that hangs from an upper edge, with a swallow's tail.
Sprite pennant(const Spec& s) {
    const double w = s.width, h = s.height, tail = w * 0.13;
    const Shades silk = shadesOf(s);
    Sprite sprite = s.start(5);
    Canvas& c = sprite.image;
    // The cut in the lower edge is w * 0.13 deep: 13 for a width of 100.
    const Shape body = polygon({{2, 0}, {w - 2, 0}, {w - 2, h - 2}, {w / 2, h - 2 - tail}, {2, h - 2}});
    dropShadow(c, body, 1, 3, 4, rgb(0x12060f, 0.65));
    stroke(c, body, 3.6, plum);
    fillDown(c, body, 0, h, {{0, silk.deep}, {0.14, silk.body}, {0.5, mix(silk.lit, silk.body, 0.75)}, {1, silk.deep}});
    for (double fold : {0.24, 0.72})
        fillRadial(c, placed(circle(0, 0, 1), w * fold, h * 0.45, w * 0.11, h * 0.42), {w * fold, h * 0.45}, w * 0.11,
                   {{0, rgb(0xffffff, 0.16)}, {1, rgb(0xffffff, 0)}});
    strokeGold(c, polygon({{5.5, -4}, {w - 5.5, -4}, {w - 5.5, h - 8}, {w / 2, h - 7 - tail}, {5.5, h - 8}}), 1.2,
               {0, 0, w, h});
    return sprite;
}

// A golden edge for a picture; its middle is open. Over another picture, use "square": other edges have dark corners.
Sprite goldenEdge(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(3, {16, 16, 16, 16});
    Canvas& c = sprite.image;
    // With this rule, an area inside two outlines counts as outside. The fill below then colours
    // only what lies between the outer rectangle and the line, that is the corners, and the middle
    // stays open.
    cairo_set_fill_rule(c, CAIRO_FILL_RULE_EVEN_ODD);
    const bool square = s.has("square");
    const Shape line = square ? roundRect(2, 2, w - 4, h - 4, 4) : notchedRect(2, 2, w - 4, h - 4, 9);
    if (!square) fill(c, together({roundRect(-1, -1, w + 2, h + 2, 0), line}), rgb(0x2a1a1c));
    stroke(c, line, 4.4, plum);
    strokeGold(c, line, 1.8, {0, 0, w, h});
    strokeGold(c, notchedRect(7, 7, w - 14, h - 14, 8), 0.7, {0, 0, w, h}, 0.5);
    return sprite;
}

}

std::span<const Recipe> offers() {
    // Static, because the caller gets a span into this array and not a copy.
    static constexpr Recipe all[] = {{"hoard", hoard},     {"corner-ribbon", cornerRibbon},
                                     {"burst", burst},     {"treasure-card", treasureCard},
                                     {"pennant", pennant}, {"golden-edge", goldenEdge}};
    return all;
}

}
