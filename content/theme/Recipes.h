#pragma once
// Recipes that paint the interface. Each is a function in one of this folder's files and a line in the table at that
// file's end; the files *.pictures name the recipe of each picture.

#include "content/paint/Fill.h"
#include "content/paint/Lettering.h"

#include <set>
#include <span>
#include <string_view>

namespace content::theme {

struct Insets {
    double left = 0, top = 0, right = 0, bottom = 0;
};

// A painted piece. Layouts use its box; shadows and ornaments may reach beyond that.
struct Sprite {
    Canvas image;
    double bleed = 0;  // how far the picture reaches beyond the box on each side
    Insets slice;      // borders that aren't stretched, measured from the box's edges; all 0: scaled as a whole
};

// The request for a picture: its box, and words that choose the variant. A word that the recipe never reads is an
// error.
class Spec {
public:
    Spec(double width, double height, double scale, std::vector<std::string> words = {})
        : width(width), height(height), scale(scale), words_(std::move(words)) {}

    double width, height, scale;  // scale: pixels in a unit
    unsigned seed = 1;            // for random details

    bool has(std::string_view word) const;
    void acceptDefault(std::string_view word) const { has(word); }  // the word is allowed, but changes nothing
    // The row of a table that the words name, or else its first one. Rows begin with `name`.
    template <class Row, std::size_t count> const Row& choose(const Row (&variants)[count]) const {
        const Row* chosen = variants;
        for (const Row& variant : variants)
            if (has(variant.name)) chosen = &variant;
        return *chosen;
    }
    std::string text() const;  // the first word, for recipes that write it
    std::string unknownWord() const;
    Sprite start(double bleed, Insets slice = {}) const;  // an empty sprite whose origin is the box's corner

private:
    std::vector<std::string> words_;
    mutable std::set<std::string, std::less<>> asked_;
};

struct Recipe {
    std::string_view name;
    Sprite (*paint)(const Spec&);
};
std::span<const Recipe> frames();
std::span<const Recipe> controls();
std::span<const Recipe> display();
std::span<const Recipe> lettering();
std::span<const Recipe> glyphs();
std::span<const Recipe> marks();
std::span<const Recipe> ground();
std::span<const Recipe> scenes();
std::span<const Recipe> offers();
std::span<const Recipe> celebrations();

// The errors are worded for authors of .pictures files.
Sprite paint(std::string_view recipe, const Spec& spec);

Sprite inCircle(const Sprite& sprite);  // cut to a circle with a plum-coloured edge

Color qualityColor(const Spec& spec);  // the colour of the quality that `spec` names; white if it names none

}
