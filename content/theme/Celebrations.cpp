// Backgrounds for celebrations.
#include "content/theme/Recipes.h"
#include "content/theme/Shine.h"

#include <algorithm>
#include <random>

namespace content::theme {

using namespace colors;

namespace {

// A bank of clouds as on old silk: round heads over each other, each with a golden curl.
void clouds(Canvas& c, std::mt19937& dice, double width, double y, double size, Color lit, Color deep, double gold) {
    // Draws advance the caller's generator, so an added or removed draw changes everything rolled
    // after it, later banks included.
    auto roll = [&](double from, double to) { return std::uniform_real_distribution<double>(from, to)(dice); };
    struct Head {
        double x, y, r;
    };
    std::vector<Head> heads;
    // Starts left of the edge and runs past the right one, so that no gap shows at the sides. The
    // braces below evaluate from left to right, which fixes the order of the two rolls.
    for (double x = -size * 0.4; x < width + size; x += size * roll(0.85, 1.25)) {
        heads.push_back({x, y + size * roll(-0.25, 0.3), size * roll(0.55, 0.95)});
    }
    // Lower heads are painted later and hide the feet of the higher ones.
    std::ranges::sort(heads, {}, &Head::y);
    for (const Head& head : heads) {
        const Shape body = [=](cairo_t* p) {  // a head with a wide foot that the next ones cover
            cairo_new_sub_path(p);
            cairo_arc(p, head.x, head.y, head.r, pi, 2 * pi);
            // The foot has to end below the picture: the first bank in glory has heads no higher
            // than 0.76 h and a size of 0.16 h, so its feet reach at least 1.24 h.
            cairo_line_to(p, head.x + head.r * 1.2, head.y + size * 3);
            cairo_line_to(p, head.x - head.r * 1.2, head.y + size * 3);
            cairo_close_path(p);
        };
        dropShadow(c, body, 0, -2, size * 0.12, rgb(0x12060f, 0.35));
        fillDown(c, body, head.y - head.r, head.y + head.r * 1.3, {{0, lit}, {0.5, mix(lit, deep, 0.55)}, {1, deep}});
        const double box = head.r * 2;
        strokeGold(c, body, 1.5, {head.x - head.r, head.y - head.r, box, box}, gold);
        const double turn = head.x < width / 2 ? 1.6 : -1.6;
        fill(c, curl(head.x, head.y - head.r * 0.1, head.r * 0.6, -pi / 2, turn, head.r * 0.075, head.r * 0.03),
             rgb(0xf6cf7c, gold * 0.8));
    }
}

// glory binds these fields by position, so swapping two colours here would compile and change the
// picture.
constexpr struct {
    std::string_view name;
    Color deep, warm, lit;
} halls[] = {{"red", rgb(0x2a0a14), rgb(0x8e1f22), rgb(0xf08a3c)},
             {"violet", rgb(0x150d2c), rgb(0x4d2a86), rgb(0xc583ff)},
             {"jade", rgb(0x08201f), rgb(0x1d6a5c), jadeLit},
             {"azure", rgb(0x0c1634), rgb(0x29579a), rgb(0x9ad4ff)}};

// A background for celebrations: sunbeams in a hall of red lacquer, over clouds. "twin": beams from two places,
// "aside": from the left.
Sprite glory(const Spec& s) {
    const double w = s.width, h = s.height;
    const auto& [name, deep, warm, lit] = s.choose(halls);
    std::mt19937 dice(s.seed);
    auto roll = [&](double from, double to) { return std::uniform_real_distribution<double>(from, to)(dice); };
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    const Shape all = roundRect(0, 0, w, h, 0);
    fillDown(c, all, 0, h, {{0, mix(deep, plum, 0.4)}, {0.55, mix(warm, deep, 0.45)}, {1, deep}});
    // "twin" wins if "aside" is given too.
    const std::vector<double> suns = s.has("twin") ? std::vector{0.25, 0.75} : std::vector{s.has("aside") ? 0.25 : 0.5};
    // At 1600 by 900 the reach is max(640, 675) = 675; from a width of about 1.9 heights on, the
    // width decides.
    const double y = h * 0.42, reach = std::max(w * 0.4, h * 0.75);
    for (double sun : suns) {
        const double x = w * sun;
        fillRadial(c, all, {x, y}, reach, {{0, lit.alpha(0.8)}, {0.3, warm.alpha(0.75)}, {1, warm.alpha(0)}});
        sunbeams(c, {x, y},
                 {.pairs = 11, .turn = 0.07, .narrow = 0.035, .wide = 0.07, .length = reach * 1.4, .fades = reach},
                 {{0, rgb(0xffe9b8, 0.3)}, {0.5, rgb(0xffd890, 0.15)}, {1, rgb(0xffd890, 0)}});
    }
    const double size = h * 0.16;
    // Painted from back to front: each bank is lower, smaller, brighter and more golden than the
    // one before.
    clouds(c, dice, w, h * 0.8, size, mix(warm, lit, 0.25), mix(warm, deep, 0.7), 0.35);
    clouds(c, dice, w, h * 0.9, size * 0.85, mix(warm, lit, 0.4), mix(warm, deep, 0.55), 0.6);
    clouds(c, dice, w, h * 1.0, size * 0.7, mix(warm, lit, 0.6), mix(warm, deep, 0.35), 0.9);
    // One glint per 40 units of width: 1600 give 40, less than 40 give none.
    for (int i = 0; i < int(w / 40); ++i) {
        const double r = h * roll(0.006, 0.02);
        glint(c, w * roll(0.02, 0.98), h * roll(0.04, 0.7), r);
    }
    // Comes after the beams and glints, so it darkens them as well in the upper quarter.
    fillDown(c, all, 0, h * 0.25, {{0, rgb(0x12060f, 0.55)}, {1, rgb(0x12060f, 0)}});
    speckle(c, 0.02);
    return sprite;
}

}

std::span<const Recipe> celebrations() {
    static constexpr Recipe all[] = {{"glory", glory}};
    return all;
}

}
