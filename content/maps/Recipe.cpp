/*
 * Turns the text of a map into a Recipe and answers geometric questions about lines of points.
 * readRecipe sorts each line: scenes are kept unread, kinds named in `settings` change the recipe
 * itself, and the rest become items, which must have a point. eachPiece walks a line piece by
 * piece for distanceTo and walkedTo, while rounded and inside work on the points directly.
 */
#include "content/maps/Recipe.h"

namespace content::maps {

namespace {

Item readItem(Line line) {
    Item item{.line = line};
    item.kind = line.word();
    while (!line.atEnd()) {
        const std::string word = line.word();
        // The part before the comma decides: `3,4` is a point, `12` a number and `oak` a name, but
        // `3,x` fails.
        const std::size_t comma = std::min(word.find(','), word.size());
        double x = 0, y = 0;
        if (!parseNumber(word.substr(0, comma), x)) item.names.push_back(word);
        else if (comma == word.size()) item.numbers.push_back(x);
        else if (parseNumber(word.substr(comma + 1), y)) item.points.push_back({float(x), float(y)});
        else line.fail("\"" + word + "\" is no place");
    }
    return item;
}

void setSize(Recipe& recipe, const Item& item) {
    recipe.width = int(item.number(0, 3000));
    recipe.height = int(item.number(1, 2000));
    // The shorter side must be at least 300 and the longer at most 8000, so 300 by 8000 still
    // passes.
    if (std::min(recipe.width, recipe.height) < 300 || std::max(recipe.width, recipe.height) > 8000)
        item.line.fail("no sensible size");
}

struct Setting {  // a line about the whole map
    std::string_view name;
    std::size_t words;
    void (*set)(Recipe&, const Item&);
};
constexpr Setting settings[] = {
    {"size", 0, setSize},
    {"id", 0, [](Recipe& recipe, const Item& item) { recipe.id = int(item.number(0, 0)); }},
    {"seed", 0, [](Recipe& recipe, const Item& item) { recipe.seed = std::uint32_t(item.number(0, 1)); }},
    {"land", 1, [](Recipe& recipe, const Item& item) { recipe.land = item; }},
};

}

void Item::expectWords(std::size_t most) const {
    if (names.size() > most) line.fail("unknown word \"" + names[most] + "\"");
}

Recipe readRecipe(std::vector<Line> lines) {
    Recipe recipe;
    for (Line& line : lines) {
        // Reads the word from a copy, so that `line` still holds its kind when it is kept or read
        // as an item.
        if (Line start = line; start.word() == "scene") {
            recipe.scenes.push_back(line);
            continue;
        }
        const Item item = readItem(line);
        if (const Setting* setting = findIn(settings, item.kind, &Setting::name)) {
            item.expectWords(setting->words);
            setting->set(recipe, item);
        } else {
            if (item.points.empty()) line.fail("expected a place");
            recipe.items.push_back(item);
        }
    }
    return recipe;
}

std::vector<Vec2> rounded(const std::vector<Vec2>& points, bool closed) {
    constexpr int steps = 8;  // between two points
    const int count = int(points.size());
    if (count < 3) return points;
    std::vector<Vec2> line;
    const auto at = [&](int i) {
        return points[std::size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    for (int i = 0; i < (closed ? count : count - 1); ++i) {
        // The step stops short of 1 because the next piece begins there. Four points give 32 when
        // closed, or 25 when open, with the last one added below.
        for (int step = 0; step < steps; ++step)
            line.push_back(curve(at(i - 1), at(i), at(i + 1), at(i + 2), float(step) / steps));
    }
    if (!closed) line.push_back(points.back());
    return line;
}

namespace {

// Visits each piece of the line: the way from its nearest point to `p`, where that point lies on it (0..1), and the
// piece.
template <class Visit> void eachPiece(const std::vector<Vec2>& line, bool closed, Vec2 p, Visit visit) {
    const std::size_t count = line.size();
    for (std::size_t i = 0; i + (closed ? 0 : 1) < count; ++i) {
        const Vec2 way = line[(i + 1) % count] - line[i], from = p - line[i];
        const float squared = way.x * way.x + way.y * way.y;
        // The floor keeps two equal points from dividing by zero. From (0, 0) to (10, 0), the
        // point (4, 3) gets the share 0.4 and is (0, 3) away.
        const float share = clamp01((from.x * way.x + from.y * way.y) / std::max(1e-4f, squared));
        visit(from - way * share, share, way);
    }
}

}

float distanceTo(const std::vector<Vec2>& line, bool closed, Vec2 p) {
    // An open line of fewer than two points has no pieces, so the result stays at 1e6.
    float best = 1e12f;
    eachPiece(line, closed, p,
              [&](Vec2 away, float, Vec2) { best = std::min(best, away.x * away.x + away.y * away.y); });
    return std::sqrt(best);
}

float walkedTo(const std::vector<Vec2>& line, bool closed, Vec2 p) {
    float best = 1e12f, walked = 0, result = 0;
    eachPiece(line, closed, p, [&](Vec2 away, float share, Vec2 way) {
        const float distance = away.length(), length = way.length();
        // On a tie the earlier piece stays. For (0, 0), (10, 0), (10, 10) and the point (12, 4),
        // the second piece wins at share 0.4, which gives 10 + 4 = 14.
        if (distance < best) {
            best = distance;
            result = walked + share * length;
        }
        walked += length;
    });
    return result;
}

bool inside(const std::vector<Vec2>& outline, Vec2 p) {
    bool isInside = false;
    // Starting from the last point includes the closing side. The outline must not be empty.
    Vec2 a = outline.back();
    for (Vec2 b : outline) {
        // An odd number of edges to the right
        if ((b.y > p.y) != (a.y > p.y) && p.x < (a.x - b.x) * (p.y - b.y) / (a.y - b.y) + b.x) isInside = !isInside;
        a = b;
    }
    return isInside;
}

}
