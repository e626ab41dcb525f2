#pragma once
// The text that describes a map. Each line is a thing: its kind, then words, numbers and points `x,y`.

#include "content/maps/Brush.h"
#include "content/shared/Words.h"

namespace content::maps {

struct Item {
    Line line;  // for error messages
    std::string kind;
    std::vector<std::string> names;
    std::vector<double> numbers;  // some are text ids, which a float would round
    std::vector<Vec2> points;

    float number(std::size_t i, float otherwise) const { return i < numbers.size() ? float(numbers[i]) : otherwise; }
    std::string name(std::size_t i, const std::string& otherwise) const {
        return i < names.size() ? names[i] : otherwise;
    }
    // The row of a table for the item's first word, or for `otherwise` if it has none. An unknown word fails.
    template <class Table> const auto& word(const Table& words, std::string_view otherwise) const {
        return wordOf(line, words, names.empty() ? otherwise : std::string_view(names[0]));
    }
    void expectWords(std::size_t most) const;  // fails if there are more
};

// A word for a colour.
struct Tint {
    std::string_view name;
    Ink colour;
};

struct Recipe {
    int id = 0;
    int width = 3000, height = 2000;
    std::uint32_t seed = 1;
    Item land{.line = {"", 0, 0, ""}, .kind = "land"};
    std::vector<Item> items;
    std::vector<Line> scenes;  // the game's maps that share this painted ground
};

Recipe readRecipe(std::vector<Line> lines);

// Rounds the corners of a line drawn by hand with few points.
std::vector<Vec2> rounded(const std::vector<Vec2>& points, bool closed);
float distanceTo(const std::vector<Vec2>& line, bool closed, Vec2 p);
float walkedTo(const std::vector<Vec2>& line, bool closed, Vec2 p);  // how far along the line the nearest point lies
bool inside(const std::vector<Vec2>& outline, Vec2 p);

}
