/*
 * Turns the line that describes an icon into phrases of shape, paints and variant words, and
 * prints the vocabulary for such lines. The first word of a phrase must be a shape; later words
 * are paints if a paint has that name, else variants. Variants aren't checked here, since only
 * drawing a shape shows which ones it knows.
 */
#include "content/icons/Description.h"
#include "content/icons/Icon.h"
#include "content/shared/Words.h"

#include <array>
#include <cstdio>
#include <sstream>

namespace content::icons {

namespace {

auto everything() {
    return std::array{weapons(), clothes(), nature(), animals(), harness(), goods(),
                      wares(),   stones(),  tools(),  signs(),   skills(),  faces()};
}

const Shape* findShape(std::string_view word) {
    // The groups are searched in this order, so the first one wins if two share a name.
    for (auto group : everything())
        if (const Shape* shape = findIn(group, word, &Shape::name)) return shape;
    return nullptr;
}

}

bool isSkill(const Shape* shape) { return contains(skills(), shape->name, &Shape::name); }

Description readDescription(std::string_view line) {
    Description result;
    // Points to the phrase being filled. Adding a phrase can move the vector's elements, so "+"
    // must set it anew.
    Phrase* current = &result.phrases[0];
    std::istringstream text{std::string(line)};
    for (std::string word; text >> word;) {
        if (word == "+") current = &result.phrases.emplace_back();
        else if (word == "on") current = &result.ground.emplace();
        else if (!current->shape) {
            // Right after "on" only backgrounds are searched, elsewhere only the other shapes.
            current->shape = result.ground && current == &*result.ground ? findIn(backgrounds(), word, &Shape::name)
                                                                         : findShape(word);
            if (!current->shape) fail("no shape is called '" + word + "'");
        } else if (const Paint* paint = findPaint(word)) current->paints.push_back(*paint);
        else current->words.push_back(word);
    }
    // Catches an empty line and a "+" with nothing after it.
    for (const Phrase& phrase : result.phrases)
        if (!phrase.shape) fail("a shape is missing");
    if (result.ground && !result.ground->shape) fail("after 'on' a ground is missing");
    return result;
}

void listVocabulary() {
    auto list = [](std::span<const Shape> group) {
        for (const Shape& s : group) {
            // A small trial drawing makes the shape ask for its variants, which the painter
            // records.
            Painter trial(16, 0, {});
            s.draw(trial);
            std::printf("%-11.*s", int(s.name.size()), s.name.data());
            for (std::string_view variant : trial.variants()) std::printf(" %.*s", int(variant.size()), variant.data());
            std::puts("");
        }
    };
    for (auto group : everything()) list(group);
    std::puts("\nAfter 'on':");
    list(backgrounds());
    std::puts("\nWith any: pair trio flip small left right high low spark glow\n\nColours:");
    listPaints();
}

}
