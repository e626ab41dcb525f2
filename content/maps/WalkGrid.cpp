#include "content/maps/WalkGrid.h"

namespace content::maps {

void WalkGrid::mark(const std::vector<Vec2>& outline, float reach, std::uint8_t added, std::uint8_t removed) {
    for (int j = 0; j < rows; ++j)
        for (int i = 0; i < columns; ++i) {
            const Vec2 centre{(i + 0.5f) * cell, (j + 0.5f) * cell};
            if (inside(outline, centre) || distanceTo(outline, true, centre) < reach)
                at(i, j) = std::uint8_t((at(i, j) & ~removed) | added);
        }
}

// Even a wall thinner than a cell blocks the way.
void WalkGrid::block(const std::vector<Vec2>& outline) { mark(outline, cell * 0.4f, groundBlocked, 0); }

void WalkGrid::blockOval(Vec2 c, float rx, float ry) {
    const float half = cell * 0.4f;
    for (int j = std::max(0, int((c.y - ry - half) / cell)); j < rows && j * cell < c.y + ry + half; ++j)
        for (int i = std::max(0, int((c.x - rx - half) / cell)); i < columns && i * cell < c.x + rx + half; ++i) {
            const float u = ((i + 0.5f) * cell - c.x) / (rx + half), v = ((j + 0.5f) * cell - c.y) / (ry + half);
            if (u * u + v * v < 1) at(i, j) |= groundBlocked;
        }
}

// The cells that can be reached by walking, swimming and jumping.
std::vector<char> WalkGrid::reached(const Recipe& recipe) const {
    std::vector<char> found(marks.size(), 0);
    std::vector<int> open;
    const auto visit = [&](int i, int j) {
        if (!walkable(i, j) || found[std::size_t(j * columns + i)]) return;
        found[std::size_t(j * columns + i)] = 1, open.push_back(j * columns + i);
    };
    const auto visitPoint = [&](Vec2 p) { visit(int(p.x) / cell, int(p.y) / cell); };
    for (const Item& item : recipe.items)
        if (item.kind == "entry") visitPoint(item.points[0]);
    while (!open.empty()) {
        for (; !open.empty();) {
            const int i = open.back() % columns, j = open.back() / columns;
            open.pop_back();
            visit(i + 1, j), visit(i - 1, j), visit(i, j + 1), visit(i, j - 1);
        }
        for (const Item& item : recipe.items) {
            if (item.kind != "jump" || item.points.size() < 2) continue;
            const auto isFound = [&](Vec2 p) {
                return walkable(p) && found[std::size_t(int(p.y) / cell * columns + int(p.x) / cell)];
            };
            if (isFound(item.points[0]) || isFound(item.points[1]))
                visitPoint(item.points[0]), visitPoint(item.points[1]);
        }
    }
    return found;
}

void WalkGrid::finish(const Land& land) {
    constexpr float figureHeight = 120, halfFigure = 40;  // nearer to an edge, a figure would be out of sight
    for (int j = 0; j < rows; ++j)
        for (int i = 0; i < columns; ++i) {
            const float x = (i + 0.5f) * cell, y = (j + 0.5f) * cell;
            // A figure right above the ridge of a roof would seem to balance on it.
            const bool isBehind = isCovered(i, j) || isCovered(i, j + 1);
            // If there are bridges, the river can't be crossed beside them.
            const float river = land.river.at(x, y);
            const bool needsBridge = !bridges_.empty() && river > 0 && river >= land.water.at(x, y);
            const bool isAtEdge = y < figureHeight || x < halfFigure || x > float(land.recipe.width) - halfFigure;
            if (isAtEdge || land.chasm.at(x, y) > -14 || isBehind || needsBridge) at(i, j) = groundBlocked;
            else if (land.water.at(x, y) > 30) at(i, j) |= groundSwim;
            else if (land.water.at(x, y) > -6) at(i, j) |= groundShoal;
        }
    for (const auto& floor : bridges_) mark(floor, 0, 0, groundBlocked | groundSwim | groundShoal);

    const std::vector<char> known = reached(land.recipe);
    for (const Item& item : land.recipe.items) {
        if (item.kind != "entry" && item.kind != "exit" && item.kind != "jump" && item.kind != "relive" &&
            item.kind != "npc" && item.kind != "spot" && item.kind != "ways" && item.kind != "monsters")
            continue;
        for (const Vec2 p : item.points) {
            if (walkable(p) && known[std::size_t(int(p.y) / cell * columns + int(p.x) / cell)]) continue;
            Vec2 nearest{-1e6f, 0};
            for (int k = 0; k < int(known.size()); ++k) {
                const Vec2 free{(k % columns + 0.5f) * cell, (k / columns + 0.5f) * cell};
                if (known[std::size_t(k)] && (free - p).length() < (nearest - p).length()) nearest = free;
            }
            item.line.fail("nobody can walk to " + std::to_string(int(p.x)) + "," + std::to_string(int(p.y)) +
                           "; the nearest free place is " + std::to_string(int(nearest.x)) + "," +
                           std::to_string(int(nearest.y)));
        }
    }
    for (int k = 0; k < int(marks.size()); ++k) {
        if (!known[std::size_t(k)]) marks[std::size_t(k)] = groundBlocked;
        if (marks[std::size_t(k)] & groundBlocked) {
            marks[std::size_t(k)] = groundBlocked;
            continue;
        }
        if (veiled[std::size_t(k)] > cell * cell * 0.5f) marks[std::size_t(k)] |= groundHidden;
        const Vec2 centre{(k % columns + 0.5f) * cell, (k / columns + 0.5f) * cell};
        for (const Item& item : land.recipe.items) {
            if (item.kind != "safe") continue;
            const Vec2 d = centre - item.points[0];
            const float u = d.x / item.number(0, 300), v = d.y / item.number(1, 200);
            if (item.points.size() > 2 ? inside(item.points, centre) : u * u + v * v < 1)
                marks[std::size_t(k)] |= groundSafe;
        }
    }
}

MapRecord WalkGrid::record(const Recipe& recipe) const {
    MapRecord map{.width = recipe.width,
                  .height = recipe.height,
                  .cellWidth = cell,
                  .cellHeight = cell,
                  .columns = columns,
                  .rows = rows};
    for (int j = rows - 1; j >= 0; --j)
        map.ground.append(marks.begin() + long(j) * columns, marks.begin() + long(j + 1) * columns);
    const auto nameOf = [](const Item& item) {  // the thing's id in the tables, or a word
        return item.numbers.empty() ? item.name(0, "") : std::to_string(int(item.numbers[0]));
    };
    const auto up = [&](Vec2 p) { return Vec2{p.x, float(recipe.height) - p.y}; };
    Dice dice(recipe.seed + 500);
    for (const Item& item : recipe.items) {
        const Vec2 p = item.points[0];
        if (item.kind == "jump" && item.points.size() > 1) map.jumps.push_back({up(p), up(item.points[1])});
        if (item.kind == "entry" || item.kind == "relive" || item.kind == "exit" || item.kind == "npc" ||
            item.kind == "spot")
            map.places.push_back({item.kind, nameOf(item), up(p)});
        if (item.kind != "monsters" && item.kind != "gather") continue;
        // Each on a free cell, a few steps from the next. Monsters keep away from the lower edge, where the main
        // screen's chat and signs would cover a fight.
        const float lowest = float(recipe.height) - (item.kind == "monsters" ? 200.0f : 0.0f);
        std::vector<Vec2> placed;
        const float rx = item.number(2, 300), ry = item.number(3, 200), apart = item.number(4, 110);
        const int count = int(item.number(1, 5));
        for (int tries = 0; tries < 400 && int(placed.size()) < count; ++tries) {
            const float a = dice.between(0, 6.2832f), r = std::sqrt(dice.unit());
            const Vec2 at = p + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r};
            bool good =
                walkable(at) && marks[std::size_t(int(at.y) / cell * columns + int(at.x) / cell)] == 0 && at.y < lowest;
            for (Vec2 other : placed) good = good && (other - at).length() > apart;
            if (!good) continue;
            placed.push_back(at);
            // In the cell's middle: after y is flipped, a point on a border would lie in the next cell.
            const Vec2 middle = up({(std::floor(at.x / cell) + 0.5f) * cell, (std::floor(at.y / cell) + 0.5f) * cell});
            map.places.push_back({item.kind == "gather" ? "gather" : "monster", nameOf(item), middle});
        }
        if (int(placed.size()) < count) {
            item.line.fail("only " + std::to_string(placed.size()) + " of " + std::to_string(count) +
                           " find room here: they stand on open ground, in sight and outside safe places");
        }
    }
    return map;
}

}
