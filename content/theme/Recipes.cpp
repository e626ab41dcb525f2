/*
 * Finds a recipe by name, lets it paint, and rejects words that it didn't ask about. Questions put
 * to a Spec are noted in asked_, even for words that weren't given, and paint() compares that set
 * with the request once the recipe is done. The check makes sense only in this order.
 */
#include "content/theme/Recipes.h"

#include "content/shared/Words.h"

#include <algorithm>

namespace content::theme {

bool Spec::has(std::string_view word) const {
    asked_.emplace(word);
    return contains(words_, word);
}

std::string Spec::text() const {
    if (words_.empty()) fail("a text to write is missing");
    asked_.insert(words_[0]);
    return words_[0];
}

std::string Spec::unknownWord() const {
    for (const std::string& word : words_)
        if (!asked_.contains(word)) return word;
    return "";
}

Sprite Spec::start(double bleed, Insets slice) const {
    Sprite sprite{Canvas(width + bleed * 2, height + bleed * 2, scale), bleed, slice};
    // Recipes draw from 0 to width; negative coordinates reach into the bleed. A box of 100 with
    // bleed 8 makes a canvas of 116.
    cairo_translate(sprite.image, bleed, bleed);
    return sprite;
}

Sprite paint(std::string_view name, const Spec& spec) {
    for (std::span<const Recipe> group : {frames(), controls(), display(), lettering(), glyphs(), marks(), ground(),
                                          scenes(), offers(), celebrations()}) {
        const Recipe* recipe = findIn(group, name, &Recipe::name);
        if (!recipe) continue;
        Sprite sprite = recipe->paint(spec);
        if (std::string word = spec.unknownWord(); !word.empty())
            fail("'" + std::string(name) + "' knows no '" + word + "'");
        return sprite;
    }
    fail("no recipe is called '" + std::string(name) + "'");
}

Sprite inCircle(const Sprite& from) {
    const double size = std::min(from.image.width(), from.image.height()), x = from.image.width() / 2,
                 y = from.image.height() / 2;
    Sprite sprite{Canvas(from.image.width(), from.image.height(), from.image.scale()), from.bleed};
    // 0.8 is half the stroke's width, so the edge just touches the picture's shorter sides instead
    // of being cut off.
    const Shape edge = circle(x, y, size / 2 - 0.8);
    cairo_save(sprite.image);
    edge(sprite.image);
    cairo_clip(sprite.image);
    cairo_set_source_surface(sprite.image, from.image.surface(), 0, 0);
    cairo_paint(sprite.image);
    cairo_restore(sprite.image);
    stroke(sprite.image, edge, 1.6, colors::plum);
    return sprite;
}

Color qualityColor(const Spec& spec) { return spec.choose(qualities).color; }

}
