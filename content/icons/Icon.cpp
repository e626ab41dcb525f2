#include "content/icons/Icon.h"
#include "content/icons/Description.h"
#include "content/shared/Random.h"
#include "content/shared/Words.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <cmath>

namespace content::icons {

namespace {

// Makes a colour a little warmer or cooler, so that icons with the same description differ.
Paint tinted(Paint paint, float warmth) {
    for (Shade& c : paint.ramp) c = {c.r * (1 + warmth), c.g, c.b * (1 - warmth)};
    for (Shade& c : paint.ramp) c = {std::min(c.r, 1.f), std::min(c.g, 1.f), std::min(c.b, 1.f)};
    return paint;
}

void drawCopies(Painter& p, const Phrase& phrase) {
    struct Copy {
        float x, y, scale;
    };
    static constexpr Copy one[] = {{0, 0, 1}}, pair[] = {{-13, -9, 0.7f}, {12, 9, 0.74f}},
                          trio[] = {{0, -17, 0.58f}, {-19, 13, 0.6f}, {17, 15, 0.62f}};
    const bool two = p.says("pair"), three = p.says("trio");
    for (const Copy& copy : three ? std::span<const Copy>(trio)
                            : two ? std::span<const Copy>(pair)
                                  : std::span<const Copy>(one)) {
        p.push();
        p.move(copy.x, copy.y);
        p.scale(copy.scale, copy.scale);
        phrase.shape->draw(p);
        p.pop();
    }
}

void addSparks(Painter& p, float x, float y, float width, float height) {
    p.spark(x + width * p.vary(0.2f, 0.36f), y - height * p.vary(0.26f, 0.4f), 8);
    p.spark(x - width * p.vary(0.3f, 0.42f), y + height * p.vary(0.1f, 0.3f), 6);
    p.spark(x + width * p.vary(0.2f, 0.4f), y + height * p.vary(0.25f, 0.4f), 4.5f);
}

void refuseUnknownWords(const Painter& p, const Phrase& phrase) {
    if (const std::string word = p.unknownWord(); !word.empty())
        fail("'" + std::string(phrase.shape->name) + "' knows no '" + word + "'");
}

// Lays a phrase's picture onto the icon, its own point x, y at `place`. Only `shadow` of the thing's shadow is seen, on
// painted places: a background, or the phrase before.
void lay(cairo_t* target, cairo_surface_t* picture, int pixels, const Painter::Place& place, float x, float y,
         double shadow) {
    const float unit = float(pixels) / 96;
    cairo_save(target);
    cairo_scale(target, unit, unit);
    cairo_translate(target, 48 + place.x, 48 + place.y);
    cairo_scale(target, place.scale, place.scale);
    cairo_translate(target, -x, -y);
    cairo_scale(target, 1 / unit, 1 / unit);
    cairo_set_operator(target, CAIRO_OPERATOR_ATOP);
    cairo_set_source_rgba(target, plum.r, plum.g, plum.b, shadow);
    cairo_mask_surface(target, picture, -pixels / 2. + 2.5 * unit, -pixels / 2. + 4 * unit);
    cairo_set_operator(target, CAIRO_OPERATOR_OVER);
    cairo_set_source_surface(target, picture, -pixels / 2., -pixels / 2.);
    cairo_paint(target);
    cairo_restore(target);
}

// Draws a phrase into a picture of its own, and that onto the icon. Shapes other than skills are centred and scaled to
// fill the icon, so they needn't have an exact size. Returns the phrase's main colour.
Paint drawPhrase(cairo_t* target, const Phrase& phrase, int pixels, unsigned seed, float fill) {
    Painter p(pixels, seed, phrase.words);
    std::vector<Paint> paints = phrase.paints;
    for (Paint& paint : paints) paint = tinted(paint, p.vary(-0.05f, 0.05f));
    p.setColors(std::move(paints));
    const bool fitted = !isSkill(phrase.shape), glow = p.says("glow"), spark = p.says("spark") || glow;

    p.at({}, [&] {
        if (p.says("flip")) p.flip();
        if (fitted) p.scale(0.78f, 0.78f);  // room for shapes that are larger than usual
        const float girth = p.vary(0.95f, 1.05f);
        if (fitted) p.scale(girth, 1 / girth);
        drawCopies(p, phrase);
    });

    const Box box = p.painted();
    const float unit = float(pixels) / 96;
    const float width = float(box.x1 - box.x0) / unit, height = float(box.y1 - box.y0) / unit;
    const float x = float(box.x0 + box.x1) / unit / 2 - 48, y = float(box.y0 + box.y1) / unit / 2 - 48;
    if (spark) addSparks(p, x, y, width, height);
    // Bulky things would look larger than slender ones of the same height.
    Painter::Place place{.scale = fill};
    if (fitted) place.scale *= p.bulk * std::min(88 / std::max(width, height), 74 / std::sqrt(p.coverage()));
    // The light ends at the icon's edge, unless the words below shrink or shift it.
    if (const float halo = glow ? 1 : p.halo; halo > 0) p.glow(x, y, 48 / place.scale, p.a, halo);
    if (p.says("small")) place.scale *= 0.62f;
    if (p.says("left")) place.x -= 15;
    if (p.says("right")) place.x += 15;
    if (p.says("high")) place.y -= 15;
    if (p.says("low")) place.y += 15;
    refuseUnknownWords(p, phrase);
    lay(target, p.finished(), pixels, place, fitted ? x : 0, fitted ? y : 0, fitted ? 0.5 : 0);
    return p.a;
}

void drawGround(cairo_t* target, const Phrase& ground, int pixels, unsigned seed) {
    Painter p(pixels, seed, ground.words);
    p.setColors(ground.paints);
    ground.shape->draw(p);
    refuseUnknownWords(p, ground);
    cairo_set_operator(target, CAIRO_OPERATOR_DEST_OVER);
    cairo_set_source_surface(target, p.finished(), 0, 0);
    cairo_paint(target);
}

// Icons are drawn at twice their size, for smooth edges.
Canvas halved(const Canvas& large, int size) {
    Canvas small(size, size);
    cairo_surface_flush(large.surface());
    const int stride = cairo_image_surface_get_stride(large.surface()),
              smallStride = cairo_image_surface_get_stride(small.surface());
    const unsigned char* from = cairo_image_surface_get_data(large.surface());
    unsigned char* to = cairo_image_surface_get_data(small.surface());
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const unsigned char* p = from + 2 * y * stride + 8 * x;
            unsigned char* q = to + y * smallStride + 4 * x;
            for (int k = 0; k < 4; ++k)
                q[k] = std::uint8_t((p[k] + p[k + 4] + p[k + stride] + p[k + stride + 4] + 2) / 4);
            q[3] = std::max({q[0], q[1], q[2], q[3]});  // premultiplied colours mustn't exceed their alpha
        }
    cairo_surface_mark_dirty(small.surface());
    return small;
}

}

Canvas drawIcon(std::string_view name, std::string_view line, int size) {
    Description icon = readDescription(line);
    // A skill without a background gets a scene in the colour of its light.
    const bool needsScene = !icon.ground && isSkill(icon.phrases[0].shape);
    const bool framed = icon.ground && icon.ground->shape->name != "scene";

    const int pixels = size * 2;
    const Canvas large(pixels, pixels);
    unsigned seed = seedOf(name, seedOf(line));
    if (icon.ground) drawGround(large, *icon.ground, pixels, seed);
    for (const Phrase& phrase : icon.phrases) {
        // The round ring of skills hides the corners, so shapes added to the skill's own are smaller.
        const float room = framed ? 0.8f : needsScene && !isSkill(phrase.shape) ? 0.86f : 1;
        const Paint main = drawPhrase(large, phrase, pixels, seed++, room);
        if (needsScene && !icon.ground) icon.ground = Phrase{findIn(backgrounds(), "scene", &Shape::name), {main}, {}};
    }
    if (needsScene) drawGround(large, *icon.ground, pixels, seed);
    return halved(large, size);
}

}
