#include "content/maps/Recipe.h"

namespace content::maps {

Recipe readRecipe(std::vector<Line> lines) {
    Recipe recipe;
    for (Line& line : lines) {
        if (Line start = line; start.word() == "scene") {
            recipe.scenes.push_back(line);
            continue;
        }
        Item item{.line = line, .kind = line.word()};
        while (!line.atEnd()) {
            const std::string word = line.word();
            const std::size_t comma = std::min(word.find(','), word.size());
            double x = 0, y = 0;
            if (!parseNumber(word.substr(0, comma), x)) item.names.push_back(word);
            else if (comma == word.size()) item.numbers.push_back(x);
            else if (parseNumber(word.substr(comma + 1), y)) item.points.push_back({float(x), float(y)});
            else line.fail("\"" + word + "\" is no place");
        }
        if (item.kind == "size") {
            recipe.width = int(item.number(0, 3000)), recipe.height = int(item.number(1, 2000));
            if (std::min(recipe.width, recipe.height) < 300 || std::max(recipe.width, recipe.height) > 8000)
                line.fail("no sensible size");
        } else if (item.kind == "id") recipe.id = int(item.number(0, 0));
        else if (item.kind == "seed") recipe.seed = std::uint32_t(item.number(0, 1));
        else if (item.kind == "land") recipe.land = item.name(0, "meadow");
        else if (item.points.empty()) line.fail("expected a place");
        else recipe.items.push_back(item);
    }
    return recipe;
}

std::vector<Vec2> rounded(const std::vector<Vec2>& p, bool closed) {
    const int n = int(p.size());
    if (n < 3) return p;
    std::vector<Vec2> out;
    auto at = [&](int i) { return closed ? p[std::size_t((i + n) % n)] : p[std::size_t(std::clamp(i, 0, n - 1))]; };
    for (int i = 0; i < (closed ? n : n - 1); ++i) {
        const Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int k = 0; k < 8; ++k) {
            const float t = k / 8.f, t2 = t * t, t3 = t2 * t;
            out.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) *
                          0.5f);
        }
    }
    if (!closed) out.push_back(p.back());
    return out;
}

float distanceTo(const std::vector<Vec2>& line, bool closed, Vec2 p) {
    float best = 1e12f;
    const std::size_t n = line.size();
    for (std::size_t i = 0; i + (closed ? 0 : 1) < n; ++i) {
        const Vec2 a = line[i], d = line[(i + 1) % n] - a, q = p - a;
        const float t = clamp01((q.x * d.x + q.y * d.y) / std::max(1e-4f, d.x * d.x + d.y * d.y));
        const Vec2 r = q - d * t;
        best = std::min(best, r.x * r.x + r.y * r.y);
    }
    return std::sqrt(best);
}

float walkedTo(const std::vector<Vec2>& line, bool closed, Vec2 p) {
    float best = 1e12f, walked = 0, result = 0;
    const std::size_t n = line.size();
    for (std::size_t i = 0; i + (closed ? 0 : 1) < n; ++i) {
        const Vec2 a = line[i], d = line[(i + 1) % n] - a, q = p - a;
        const float t = clamp01((q.x * d.x + q.y * d.y) / std::max(1e-4f, d.x * d.x + d.y * d.y)), length = d.length();
        const float away = (q - d * t).length();
        if (away < best) best = away, result = walked + t * length;
        walked += length;
    }
    return result;
}

bool inside(const std::vector<Vec2>& o, Vec2 p) {
    bool in = false;
    for (std::size_t i = 0, j = o.size() - 1; i < o.size(); j = i++)
        if ((o[i].y > p.y) != (o[j].y > p.y) && p.x < (o[j].x - o[i].x) * (p.y - o[i].y) / (o[j].y - o[i].y) + o[i].x)
            in = !in;
    return in;
}

}
