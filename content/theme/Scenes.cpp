// Painted views for backgrounds: karst peaks in mist, under a low sun or the moon. The recipe's words choose the light.
// "dim" darkens the view for a window's content in front of it. "dim" and "veiled" leave out the disc of sun or moon.
#include "content/theme/Recipes.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace content::theme {

namespace {

struct Light {
    Color skyTop, skyMid, skyLow, disc, far, near;  // mist takes the colour of the low sky
};

// These are separate questions, not a chain of else: each word gets noted as known to the recipe,
// and if several are given, the last one in this order sets the colours.
Light lightOf(const Spec& s) {
    Light light{rgb(0x2f6aa8), rgb(0x8fc4dc), rgb(0xfbe8c6), rgb(0xfff8e0), rgb(0x93bccb), rgb(0x1d4450)};
    if (s.has("dusk"))
        light = {rgb(0x3c3468), rgb(0xb4708a), rgb(0xffbf7c), rgb(0xffeab8), rgb(0xc08a94), rgb(0x35203f)};
    if (s.has("night"))
        light = {rgb(0x0b1030), rgb(0x2b3f74), rgb(0x6f8fb8), rgb(0xf6f4e4), rgb(0x56709c), rgb(0x10182e)};
    if (s.has("jade"))
        light = {rgb(0x1f6a70), rgb(0x74bca4), rgb(0xecf6cc), rgb(0xfffbe2), rgb(0x8cc6a6), rgb(0x123f3e)};
    if (s.has("fire"))
        light = {rgb(0x2c0e26), rgb(0x9a2c34), rgb(0xff8a40), rgb(0xffdc98), rgb(0xb44a3e), rgb(0x2a0e1c)};
    if (s.has("snow"))
        light = {rgb(0x5f86b8), rgb(0xb2cce4), rgb(0xfaf4ea), rgb(0xffffff), rgb(0xcad9e8), rgb(0x48628a)};
    return light;
}

// Paints a view from back to front onto a canvas that must outlive it. All random details come
// from one generator that starts at the spec's seed, so the same seed repeats the picture, and an
// added or dropped roll() changes whatever is rolled after it.
class Painter {
public:
    Painter(const Spec& s, Canvas& c) : w_(s.width), h_(s.height), c_(c), light_(lightOf(s)), dice_(s.seed) {}

    double roll(double from, double to) { return std::uniform_real_distribution<double>(from, to)(dice_); }

    // Without the disc only its glow shows: half a disc beside a window would look like a smudge.
    void sky(bool moon, bool hasDisc) {
        fillDown(c_, roundRect(0, 0, w_, h_, 0), 0, h_ * 0.75,
                 {{0, light_.skyTop}, {0.5, light_.skyMid}, {1, light_.skyLow}});
        // Rolled even if the disc is left out: the glow needs the position, and the later rolls
        // stay the same with or without a disc.
        const Point at{w_ * roll(0.58, 0.8), h_ * roll(0.16, 0.3)};
        const double r = h_ * (moon ? 0.075 : 0.06);
        fillRadial(c_, roundRect(0, 0, w_, h_, 0), at, h_ * 0.75,
                   {{0, light_.disc.alpha(0.75)},
                    {0.12, light_.disc.alpha(0.4)},
                    {0.45, light_.disc.alpha(0.12)},
                    {1, light_.disc.alpha(0)}});
        if (hasDisc) {
            // The highlight sits to the upper left of the middle. From there the far rim is about
            // 1.42 r away, so a gradient of 1.5 r reaches past it.
            fillRadial(c_, circle(at.x, at.y, r), {at.x - r * 0.3, at.y - r * 0.3}, r * 1.5,
                       {{0, rgb(0xffffff)}, {1, light_.disc}});
        }
        for (int i = 0; i < 7; ++i) cloud(roll(-0.1, 1.1) * w_, h_ * roll(0.08, 0.42), h_ * roll(0.18, 0.42), 0.5);
        // The stars use up rolls, so a night view has other peaks than a day view with the same
        // seed.
        if (!moon) return;
        std::vector<Shape> stars;
        // Multiplying two rolls crowds the stars towards the top: two rolls of 0.5 give 0.1 of the
        // height, and none lies below 0.4.
        for (int i = 0; i < 70; ++i)
            stars.push_back(circle(roll(0, w_), h_ * 0.4 * roll(0, 1) * roll(0, 1), h_ * roll(0.0006, 0.0018)));
        fill(c_, together(stars), rgb(0xfff6dc, 0.7));
    }

    // A streak of mist: flat puffs that thin out to both sides.
    void cloud(double x, double y, double length, double strength) {
        for (int i = 0; i < 9; ++i) {
            const double t = roll(-1, 1), rx = length * roll(0.35, 0.6), ry = length * roll(0.03, 0.07);
            // The context is scaled here, not just the outline, so that the gradient is flattened
            // along with the puff. With placed() it would stay round.
            cairo_save(c_);
            cairo_translate(c_, x + t * length, y + roll(-1, 1) * length * 0.05);
            cairo_scale(c_, rx, ry);
            fillRadial(c_, circle(0, 0, 1), {0, 0}, 1,
                       {{0, light_.skyLow.alpha(strength * 0.45)},
                        {0.5, light_.skyLow.alpha(strength * 0.2)},
                        {1, light_.skyLow.alpha(0)}});
            cairo_restore(c_);
        }
    }

    // Steep peaks that rise out of the mist; `depth` 0 is far, 1 near.
    void ridge(double depth) {
        // Must come first: the body, folds, temple and trees all follow the outline of these
        // peaks.
        const Peaks peaks = peaksAt(depth);
        std::vector<Point> outline;
        // Samples lie 2 units apart and begin beyond the box, so the ends of the ridge stay out of
        // sight. temple() and trees() count in these samples.
        for (double x = -4; x <= w_ + 4; x += 2) outline.push_back({x, peaks.top(x)});
        std::vector<Point> body = outline;
        body.push_back({w_ + 4, h_ + 4});
        body.push_back({-4, h_ + 4});
        // The power lifts the middle depths a little: 0.2 becomes about 0.28, while 0 and 1 stay
        // as they are.
        const Color rock = mix(light_.far, light_.near, std::pow(depth, 0.8));
        fillDown(c_, polygon(body), peaks.foot - peaks.tall * 1.05, peaks.foot + h_ * 0.05,
                 {{0, mix(rock, light_.near, 0.25)}, {0.45, rock}, {1, mix(rock, light_.skyLow, 0.72 - 0.3 * depth)}});
        folds(peaks, depth, rock);
        // Of the depths that scene() uses, only 0.42 lies in this range, so a view has at most one
        // temple.
        if (depth > 0.3 && depth < 0.5) temple(outline, mix(rock, light_.near, 0.8));
        if (depth > 0.4) trees(outline, depth, mix(rock, light_.near, 0.65));
        // Mist comes last, to hide the foot of this ridge before the next one is painted in front.
        // It thins from 0.85 on the farthest ridge to 0.4 on the nearest.
        for (int i = 0; i < 6; ++i)
            cloud(roll(0, 1) * w_, peaks.foot + h_ * roll(-0.03, 0.05), h_ * roll(0.3, 0.6), 0.85 - 0.45 * depth);
    }

    void birds() {
        std::vector<Shape> flock;
        const Point at{w_ * roll(0.2, 0.45), h_ * roll(0.15, 0.3)};
        for (int i = 0; i < 6; ++i) {
            const double x = at.x + h_ * roll(-0.08, 0.08), y = at.y + h_ * roll(-0.04, 0.04),
                         r = h_ * roll(0.007, 0.013);
            // Both wings run from a thin tip to the same point, where they are widest and form the
            // body.
            flock.push_back(brushCurve({{x - r, y - r * 0.5}, {x - r * 0.4, y - r * 0.6}, {x, y}}, 0.5, h_ * 0.0022));
            flock.push_back(brushCurve({{x + r, y - r * 0.7}, {x + r * 0.4, y - r * 0.7}, {x, y}}, 0.5, h_ * 0.0022));
        }
        fill(c_, together(flock), light_.near.alpha(0.7));
    }

private:
    struct Peak {
        double x, height, width, lean;
    };
    struct Peaks {  // of one ridge
        double foot, tall, unit;
        std::vector<Peak> all;
        std::vector<double> waves;  // roughen the outline
        // The outline's y at `x`. The highest peak counts, not the sum, so close neighbours don't
        // pile up. `lean` makes one side steeper without moving the summit: with 0.5, one width
        // away, about 76 % of the height is left on the left side but only 12 % on the right.
        double top(double x) const {
            double y = 0;
            for (const Peak& p : all) {
                const double d = (x - p.x) / p.width, side = d > 0 ? 1 + p.lean : 1 - p.lean;
                y = std::max(y, p.height * std::exp(-std::pow(std::abs(d) * side, 1.9)));
            }
            // Finer waves are weaker: the first of 24 has frequency 9 and full strength, the last
            // has 170 and about a tenth of it. Dividing by `unit` ties them to the view's height,
            // so they look alike at any size.
            for (std::size_t i = 0; i < waves.size(); ++i)
                y += std::sin(x / unit * (9 + 7.0 * double(i)) + waves[i]) * unit * 0.0125 / (1 + 0.42 * double(i));
            return foot - y;
        }
    };

    Peaks peaksAt(double depth) {
        // Nearer ridges stand lower in the picture and rise higher: the foot goes from 0.56 to
        // 0.98 of the height, the peaks' measure from 0.2 to 0.36.
        Peaks peaks{.foot = h_ * (0.56 + 0.42 * depth), .tall = h_ * (0.2 + 0.16 * depth), .unit = h_};
        // Peaks start outside the left edge and go on past the right one, so the ridge doesn't
        // sink towards the borders.
        for (double x = -0.05 * w_; x < w_ * 1.05; x += h_ * roll(0.1, 0.26) * (0.7 + depth)) {
            // The middle stays open for windows and figures.
            const double open = 0.35 + 0.65 * std::min(1.0, std::abs(x / w_ - 0.5) * 2.2);
            peaks.all.push_back(
                {x, peaks.tall * roll(0.35, 1.1) * open, h_ * roll(0.045, 0.1) * (0.8 + depth), roll(-0.5, 0.5)});
        }
        peaks.waves.resize(24);
        for (double& wave : peaks.waves) wave = roll(0, 6.28);
        return peaks;
    }

    // Light from the upper left lies on the left faces, and folds run down the rock.
    void folds(const Peaks& peaks, double depth, Color rock) {
        std::vector<Shape> lit, shaded;
        for (const Peak& p : peaks.all) {
            // Low peaks have no room for folds and are mostly mist.
            if (p.height < h_ * 0.09) continue;
            for (int i = 0; i < 7; ++i) {
                // The fold starts just below the ridge's combined outline, not the peak's own, so
                // it lies on the rock even where a neighbour is higher.
                const double at = roll(-0.7, 0.7), x = p.x + p.width * at, y = peaks.top(x) + h_ * 0.008,
                             length = p.height * roll(0.12, 0.42);
                // Folds spread outwards as they go down: one at 0.5 ends 0.15 of the peak's width
                // further out.
                const Shape stripe = brushCurve(
                    {{x, y}, {x + p.width * at * 0.12, y + length * 0.5}, {x + p.width * at * 0.3, y + length}},
                    h_ * 0.006 * (0.4 + depth), 0.3);
                (x < p.x ? lit : shaded).push_back(stripe);
            }
        }
        // One fill for the whole set, or overlapping stripes would show as stronger spots.
        fill(c_, together(lit), mix(rock, light_.disc, 0.55).alpha(0.28));
        fill(c_, together(shaded), mix(rock, light_.near, 0.8).alpha(0.3));
    }

    // A pagoda on a summit of the ridge.
    void temple(const std::vector<Point>& outline, Color color) {
        // Points into `outline`, which must not change while this is in use.
        const Point* site = nullptr;
        // Starting at 10 or later keeps outline[i - 10] in range, and the limit at the other end
        // does the same for i + 10.
        for (std::size_t i = std::max<std::size_t>(outline.size() / 6, 10); i + 12 < outline.size(); ++i) {
            // y grows downwards, so a summit has the smaller y. It is compared with points 20
            // units away on both sides, which ignores small bumps.
            const bool top = outline[i].y < outline[i - 10].y && outline[i].y < outline[i + 10].y;
            // The first summit found is taken, and later ones replace it with a chance of 0.4.
            // Summits near the middle don't count, since windows and figures stand there.
            if (top && std::abs(outline[i].x / w_ - 0.5) > 0.12 && (!site || roll(0, 1) < 0.4)) site = &outline[i];
        }
        if (!site) return;
        const double u = h_ * 0.009;
        std::vector<Shape> parts = {
            brushCurve({{site->x, site->y - u * 11}, {site->x, site->y - u * 8}}, 0.4, u * 0.35)};
        for (int storey = 0; storey < 4; ++storey) {
            // The lowest storey reaches 1.2 u below the summit, so that it doesn't float on a
            // slope. Each one above is 2.3 u higher and narrower, and its base hides in the roof
            // below; the highest roof ends 8.4 u up, where it overlaps the spire.
            const double y = site->y + u - storey * u * 2.3, half = u * (3 - 0.5 * storey);
            parts.push_back(roundRect(site->x - half * 0.6, y - u * 2, half * 1.2, u * 2.2, 0));
            parts.push_back(polygon({{site->x - half * 1.25, y - u * 1.55},
                                     {site->x - half * 0.8, y - u * 1.75},
                                     {site->x - half * 0.45, y - u * 2.5},
                                     {site->x + half * 0.45, y - u * 2.5},
                                     {site->x + half * 0.8, y - u * 1.75},
                                     {site->x + half * 1.25, y - u * 1.55}}));
        }
        fill(c_, together(parts), color);
    }

    // Pines lean out of the rock: a bent trunk with flat clouds of needles.
    void trees(const std::vector<Point>& outline, double depth, Color color) {
        std::vector<Shape> all;
        // Steps of 6 to 25 samples put possible sites 12 to 50 units apart, and almost half of
        // them stay empty.
        for (std::size_t i = 20; i + 20 < outline.size(); i += std::size_t(roll(6, 26))) {
            if (roll(0, 1) < 0.45) continue;
            const Point foot = outline[i];
            // The square makes distant trees shrink fast: at depth 0.42 they have about 0.18 of
            // the size they have at 1.
            const double size = h_ * roll(0.016, 0.04) * depth * depth, lean = roll(-0.35, 0.35) * size;
            all.push_back(brushCurve({{foot.x, foot.y + size * 0.2},
                                      {foot.x + lean * 0.4, foot.y - size * 0.5},
                                      {foot.x + lean, foot.y - size}},
                                     size * 0.1, size * 0.05));
            for (int k = 0; k < 4; ++k) {
                // The four clouds sit at 0.45, 0.64, 0.83 and 1.02 of the trunk's height, so the
                // last one covers its tip. They shrink from 0.5 to 0.23 of the tree's size.
                const double t = 0.45 + 0.19 * k, r = size * (0.5 - 0.09 * k),
                             x = foot.x + lean * t + roll(-0.25, 0.25) * size, y = foot.y - size * t;
                all.push_back(placed(circle(0, 0, 1), x, y, r, r * 0.3));
            }
        }
        fill(c_, together(all), color);
    }

    double w_, h_;
    Canvas& c_;
    Light light_;
    std::mt19937 dice_;
};

Sprite scene(const Spec& s) {
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    Painter painter(s, c);
    painter.sky(s.has("night"), !s.has("dim") && !s.has("veiled"));
    // Far to near, because each ridge covers the feet of those behind it.
    for (double depth : {0.0, 0.2, 0.42, 0.68, 1.0}) painter.ridge(depth);
    painter.birds();
    const Shape all = roundRect(0, 0, s.width, s.height, 0);
    if (s.has("dim")) {
        fill(c, all, rgb(0x1d1118, 0.7));
        fillRadial(c, all, {s.width * 0.3, 0}, s.width * 0.7, {{0, rgb(0xd98a4a, 0.16)}, {1, rgb(0x8a3a2a, 0)}});
    }
    // Darkens the corners and leaves the middle alone. In a view of 1280 x 720 the plum begins
    // about 546 units from the centre.
    fillRadial(c, all, {s.width / 2, s.height * 0.45}, std::hypot(s.width, s.height) * 0.62,
               {{0, colors::plum.alpha(0)}, {0.6, colors::plum.alpha(0)}, {1, colors::plum.alpha(0.45)}});
    // Has to come last, since it changes finished pixels and later paint would cover the dust.
    speckle(c, 0.02);
    return sprite;
}

struct LedgeColors {
    std::string_view name;
    Color shade, rock, grass, deep, mist;
};
// The first row also serves requests that name neither. The painter keeps a reference to its row,
// so the table has to be a lasting object, not a local one.
constexpr LedgeColors ledges[] = {{"dusk", rgb(0x35203f), rgb(0x8a6470), rgb(0x8f9a5c), rgb(0x4f6350), rgb(0xf0ae7c)},
                                  {"jade", rgb(0x16383c), rgb(0x6f8f8a), rgb(0x7fb070), rgb(0x3d7a5c), rgb(0xcfe6c4)}};

// Paints a spur of rock with a lawn on top. The constructor fixes the lawn's two edges, and the
// rock's face, the lawn and the tufts are all built from them. As in Painter, the order of the
// rolls decides the details.
class LedgePainter {
public:
    LedgePainter(const Spec& s, Canvas& c)
        : w_(s.width), h_(s.height), c_(c), colors_(s.choose(ledges)), dice_(s.seed) {
        // The lawn is seen a little from above; its front edge is where the rock begins.
        for (double x = -10; x <= tip_; x += 6 * u_) {
            // `round` closes the lawn at its tip: it is still 0.98 halfway along, 0.64 at t 0.9
            // and 0 at t 1. The limits keep the part left of the box from widening and the root
            // from going negative.
            const double t = std::max(0.0, x / tip_), round = std::sqrt(std::max(0.0, 1 - std::pow(t, 5)));
            const double wave = std::sin(x / u_ * 0.021) * 5 + std::sin(x / u_ * 0.057 + 1) * 2.5;
            const double middle = (66 + 16 * t + wave * 0.5) * u_;
            // Both edges get a point for the same x on each turn, and paint() relies on that when
            // it picks a place between them by index.
            back_.push_back({x, middle - (46 + wave) * u_ * round});
            front_.push_back({x, middle + (52 - wave) * u_ * round});
        }
    }

    void paint() {
        std::vector<Point> lawn = back_;
        lawn.insert(lawn.end(), front_.rbegin(), front_.rend());
        const Shape body = polygon(face()), top = polygon(lawn);
        // Drawn before the fills, which cover its inner half and leave a border of 2 u_.
        stroke(c_, together({body, top}), 4 * u_, colors_.shade);
        paintRock(body);
        paintLawn(top);
        for (std::size_t i = 1; i < front_.size(); ++i)  // tufts hang over the edge
            tuft(front_[i].x, front_[i].y + 7 * u_, roll(9, 17) * u_,
                 i % 3 ? colors_.deep : mix(colors_.deep, colors_.grass, 0.5));
        for (int i = 0; i < 46; ++i) {
            const std::size_t at = std::size_t(roll(0, double(back_.size())));
            const double y = back_[at].y + (front_[at].y - back_[at].y) * roll(0.05, 0.95);
            tuft(back_[at].x, y, roll(8, 15) * u_, mix(colors_.deep, colors_.grass, roll(0.1, 0.7)));
            if (i % 3 == 0) petals(back_[at].x, y);
        }
    }

private:
    double roll(double from, double to) { return std::uniform_real_distribution<double>(from, to)(dice_); }

    // The right side recedes by about 0.3 of the width on its way down, so the spur overhangs. The
    // outline ends below the box, where its lower edge can't be seen.
    std::vector<Point> face() const {  // of the rock
        std::vector<Point> outline = front_;
        for (double t = 0; t <= 1; t += 0.05)
            outline.push_back(
                {tip_ - (t * 0.3 + 0.025 * std::sin(t * 11) + 0.01 * std::sin(t * 37)) * w_, front_.back().y + t * h_});
        outline.push_back({-10, h_ * 1.4});
        return outline;
    }

    // Columns of rock, each lit on its left side, that sink into mist.
    void paintRock(const Shape& body) {
        const auto& [name, shade, rock, grass, deep, mist] = colors_;
        fillDown(c_, body, 100 * u_, h_, {{0, rock}, {0.6, mix(rock, shade, 0.4)}, {1, mix(rock, shade, 0.6)}});
        // The columns have straight sides and would stick out past the rock's uneven edge without
        // this clip.
        cairo_save(c_);
        cairo_new_path(c_);
        body(c_);
        cairo_clip(c_);
        // paintColumn() moves x on by the width it has drawn, at least 26 u_, so the columns stand
        // side by side and the loop ends.
        for (double x = -20 * u_; x < tip_;) x += paintColumn(x);
        fillDown(c_, body, 150 * u_, h_, {{0, mist.alpha(0)}, {0.6, mist.alpha(0.4)}, {1, mist.alpha(0.8)}});
        cairo_restore(c_);
    }

    double paintColumn(double x) {  // returns its width
        const Color shade = colors_.shade, sun = mix(colors_.rock, rgb(0xffe3b8), 0.5);
        const double wide = roll(26, 78) * u_, lean = roll(-0.16, 0.02), y = 84 * u_, foot = y + roll(90, 190) * u_;
        // Maps a place in the column to the canvas: `across` goes from 0 to 1, `down` is a real y.
        // With lean -0.1, a point 100 units below the top moves 10 to the left, much as the rock
        // recedes.
        auto at = [&](double across, double down) { return Point{x + across * wide + lean * (down - y), down}; };
        fillDown(c_, polygon({at(0, y), at(0.55, y), at(0.4, (y + foot) / 2), at(0.5, foot), at(0, foot)}), y, foot,
                 {{0, sun.alpha(0.55)}, {0.6, sun.alpha(0.25)}, {1, sun.alpha(0)}});
        fillDown(c_, polygon({at(0.8, y), at(1, y), at(1, foot), at(0.7, foot * 0.9)}), y, foot,
                 {{0, shade.alpha(0.5)}, {1, shade.alpha(0)}});
        std::vector<Point> crack;
        // The crack runs down the column's right border, shaken by up to 5 % of its width, and so
        // parts it from the next one.
        for (double t = 0; t <= 1; t += 0.2) crack.push_back(at(1 + roll(-0.05, 0.05), y + t * (foot - y)));
        fill(c_, brushCurve(crack, 3.4 * u_, 0.6 * u_), shade.alpha(0.8));
        if (roll(0, 1) < 0.6) {  // a crack across the column
            const double cut = y + roll(0.3, 0.7) * (foot - y);
            fill(c_, brushCurve({at(0.05, cut), at(0.5, cut + 5 * u_), at(0.95, cut - 3 * u_)}, 1, 2.6 * u_),
                 shade.alpha(0.55));
        }
        return wide;
    }

    void paintLawn(const Shape& top) {
        const Color grass = colors_.grass, deep = colors_.deep;
        fillDown(c_, top, 14 * u_, 128 * u_, {{0, mix(grass, colors::goldWhite, 0.35)}, {0.5, grass}, {1, deep}});
        cairo_save(c_);
        cairo_new_path(c_);
        top(c_);
        cairo_clip(c_);
        for (int i = 0; i < 26; ++i) {  // soft patches of light and shade
            const double x = roll(0, tip_), y = roll(20, 120) * u_, r = roll(30, 110) * u_;
            // placed() flattens the outline only, so the gradient is given in canvas coordinates
            // around x and y.
            fillRadial(c_, placed(circle(0, 0, 1), x, y, r, r * 0.3), {x, y}, r,
                       {{0, (i % 2 ? deep : mix(grass, colors::goldWhite, 0.5)).alpha(0.3)}, {1, grass.alpha(0)}});
        }
        cairo_restore(c_);
    }

    void tuft(double x, double y, double size, Color color) {
        std::vector<Shape> blades;
        for (int i = 0; i < 6; ++i) {
            // Six blades fan out evenly around the middle. At size 10 the outer ones lean 5.5 to
            // each side before the small random shift.
            const double lean = (i - 2.5) * size * 0.22 + roll(-1, 1) * size * 0.08;
            blades.push_back(brushCurve(
                {{x + lean * 0.3, y}, {x + lean * 0.6, y - size * 0.6}, {x + lean * 1.3, y - size * roll(0.8, 1.1)}},
                size * 0.16, 0.2));
        }
        fill(c_, together(blades), color);
    }

    void petals(double x, double y) {
        for (int i = 0; i < 4; ++i) {
            const Shape petal = circle(x + roll(-9, 9) * u_, y - roll(4, 12) * u_, roll(1.6, 2.8) * u_);
            fill(c_, petal, i % 2 ? rgb(0xffc2cc) : rgb(0xfff0dc));
        }
    }

    // u_ is a unit for a ledge 260 high, so that grass and rock keep their proportions at other
    // heights.
    const double w_, h_, u_ = h_ / 260, tip_ = w_ * 0.97;  // tip_: where the rock ends at the right
    Canvas& c_;
    const LedgeColors& colors_;
    std::mt19937 dice_;
    std::vector<Point> back_, front_;  // the lawn's edges
};

// A spur of rock with grass on it, in front of a scene, for a figure to stand on.
Sprite ledge(const Spec& s) {
    Sprite sprite = s.start(0);
    LedgePainter(s, sprite.image).paint();
    return sprite;
}

// A single colour, to darken a whole screen, and for pictures that code tints.
Sprite plain(const Spec& s) {
    Sprite sprite = s.start(0);
    Color color = rgb(0x1a0d18);
    if (s.has("white")) color = rgb(0xffffff);
    if (s.has("gold")) color = colors::goldDeep;
    // "thin" and "faint" change only the opacity, so they combine with a colour: "white thin" is
    // white at 0.62. "clear" comes last and overrides them all.
    if (s.has("thin")) color.a = 0.62;
    if (s.has("faint")) color.a = 0.09;  // every other line of a list on parchment
    if (s.has("clear")) color = rgb(0, 0);
    fill(sprite.image, roundRect(0, 0, s.width, s.height, 0), color);
    return sprite;
}

}

std::span<const Recipe> scenes() {
    // Static, because the caller gets a span that points into this table.
    static constexpr Recipe all[] = {{"scene", scene}, {"ledge", ledge}, {"plain", plain}};
    return all;
}

}
