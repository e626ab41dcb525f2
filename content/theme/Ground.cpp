// Marks on the ground of the world: shadows, the ring under the selected actor, the light around the player.
#include "content/theme/Recipes.h"

namespace content::theme {

namespace {

Sprite shadow(const Spec& s) {
    Sprite sprite = s.start(0);
    cairo_save(sprite.image);
    cairo_translate(sprite.image, s.width / 2, s.height / 2);
    cairo_scale(sprite.image, s.width / 2, s.height / 2);
    fillRadial(sprite.image, circle(0, 0, 1), {0, 0}, 1,
               {{0, colors::plum.alpha(0.46)},
                {0.45, colors::plum.alpha(0.36)},
                {0.8, colors::plum.alpha(0.1)},
                {1, colors::plum.alpha(0)}});
    cairo_restore(sprite.image);
    return sprite;
}

constexpr struct {
    std::string_view name;
    Color edge, middle, lit;
} ringColors[] = {{"jade", colors::jadeDeep, colors::jade, colors::jadeLit},
                  {"red", colors::redDeep, colors::red, colors::redLit},  // for enemies
                  {"azure", colors::azureDeep, colors::azure, colors::azureLit},
                  {"gold", colors::goldDeep, colors::gold, colors::goldLit}};

// A ring with four points that face inwards.
Sprite ring(const Spec& s) {
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    const auto& [name, edge, middle, lit] = s.choose(ringColors);
    cairo_save(c);
    cairo_translate(c, s.width / 2, s.height / 2);
    cairo_scale(c, s.width / 2, s.height / 2);  // a circle, seen from an angle
    fillRadial(c, circle(0, 0, 0.98), {0, 0}, 0.98,
               {{0, middle.alpha(0)}, {0.55, middle.alpha(0.05)}, {0.86, middle.alpha(0.34)}, {1, middle.alpha(0)}});
    stroke(c, circle(0, 0, 0.84), 0.085, edge.alpha(0.75));
    stroke(c, circle(0, 0, 0.84), 0.04, lit);
    stroke(c, circle(0, 0, 0.7), 0.018, lit.alpha(0.8));
    for (int i = 0; i < 4; ++i) {
        cairo_rotate(c, 1.5707963);
        const Shape point = polygon({{0.98, 0}, {0.8, -0.11}, {0.56, 0}, {0.8, 0.11}});
        fill(c, point, lit);
        stroke(c, point, 0.03, edge);
    }
    cairo_restore(c);
    return sprite;
}

// The upper left quarter of a light that brightens what lies under it.
Sprite torchlight(const Spec& s) {
    Sprite sprite = s.start(0);
    fill(sprite.image, roundRect(0, 0, s.width, s.height, 0), rgb(0));
    cairo_save(sprite.image);
    cairo_scale(sprite.image, s.width, s.height);
    fillRadial(sprite.image, circle(1, 1, 1), {1, 1}, 1,
               {{0, rgb(0x2c261c)}, {0.35, rgb(0x1e1a14)}, {0.75, rgb(0x080706)}, {1, rgb(0)}});
    cairo_restore(sprite.image);
    return sprite;
}

}

std::span<const Recipe> ground() {
    static constexpr Recipe all[] = {{"shadow", shadow}, {"ring", ring}, {"torchlight", torchlight}};
    return all;
}

}
