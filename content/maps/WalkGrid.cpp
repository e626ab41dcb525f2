/*
 * Works out which cells of a map can be walked on and writes them into its record. Things block
 * cells while they are added, and painting them fills the counts of hidden pixels. finish then
 * joins both with the land's water and chasms, floods the grid from the entries, and closes what
 * the flood didn't reach. record comes last, because it copies the marks and picks random places
 * by them.
 */
#include "content/maps/WalkGrid.h"

namespace content::maps {

static bool isOneOf(const std::string& kind, std::initializer_list<std::string_view> kinds) {
    return contains(kinds, kind);
}

void WalkGrid::mark(const std::vector<Vec2>& outline, float reach, std::uint8_t added, std::uint8_t removed) {
    // Tests the cell's centre alone, so `reach` decides how far outside the outline a centre may
    // lie: block passes 12, bridges pass 0. Bits in `removed` are cleared before those in `added`
    // are set.
    for (int k = 0; k < int(marks.size()); ++k) {
        const Vec2 centre = middleOf(k);
        if (inside(outline, centre) || distanceTo(outline, true, centre) < reach)
            marks[std::size_t(k)] = std::uint8_t((marks[std::size_t(k)] & ~removed) | added);
    }
}

// Even a wall thinner than a cell blocks the way.
void WalkGrid::block(const std::vector<Vec2>& outline) { mark(outline, cell * 0.4f, groundBlocked, 0); }

void WalkGrid::blockOval(Vec2 centre, float rx, float ry) {
    // Widened by 12 pixels, so that a slim trunk or pole can still catch a centre: a radius of 5
    // blocks centres up to 17 away.
    const float wide = rx + cell * 0.4f, high = ry + cell * 0.4f;
    // Only the cells around the oval are visited. The clamp to 0 here and the loops' limits keep
    // an oval that hangs over the map's edge inside the grid.
    const int left = std::max(0, int((centre.x - wide) / cell)), top = std::max(0, int((centre.y - high) / cell));
    for (int j = top; j < rows && j * cell < centre.y + high; ++j) {
        for (int i = left; i < columns && i * cell < centre.x + wide; ++i) {
            const float u = ((i + 0.5f) * cell - centre.x) / wide, v = ((j + 0.5f) * cell - centre.y) / high;
            if (u * u + v * v < 1) at(i, j) |= groundBlocked;
        }
    }
}

// The cells that can be reached by walking, swimming and jumping.
std::vector<char> WalkGrid::reached(const Recipe& recipe) const {
    std::vector<char> found(marks.size(), 0);
    std::vector<int> open;
    const auto visit = [&](int i, int j) {
        const int cell = j * columns + i;
        // walkable also checks the bounds, so it must come before `found` is indexed.
        if (!walkable(i, j) || found[std::size_t(cell)]) return;
        // Marked when pushed, not when popped, so no cell enters the list twice.
        found[std::size_t(cell)] = 1;
        open.push_back(cell);
    };
    const auto visitPoint = [&](Vec2 p) { visit(int(p.x) / cell, int(p.y) / cell); };
    const auto isFound = [&](Vec2 p) { return walkable(p) && found[numberOf(p)]; };
    for (const Item& item : recipe.items) {
        if (item.kind == "entry") visitPoint(item.points[0]);
    }
    // A jump may open ground that leads to another jump, so flooding and jumping alternate until a
    // pass over the jumps adds nothing. The order of jumps in the recipe therefore doesn't matter.
    while (!open.empty()) {
        while (!open.empty()) {
            const int i = open.back() % columns, j = open.back() / columns;
            open.pop_back();
            visit(i + 1, j);
            visit(i - 1, j);
            visit(i, j + 1);
            visit(i, j - 1);
        }
        for (const Item& item : recipe.items) {
            // Either end will do: jumps work in both directions.
            if (item.kind != "jump" || (!isFound(item.points[0]) && !isFound(item.points[1]))) continue;
            visitPoint(item.points[0]);
            visitPoint(item.points[1]);
        }
    }
    return found;
}

// Water, chasms, the map's edges, and what things hide.
void WalkGrid::markGround(const Land& land) {
    constexpr float figureHeight = 120, halfFigure = 40;  // nearer to an edge, a figure would be out of sight
    for (int j = 0; j < rows; ++j) {
        for (int i = 0; i < columns; ++i) {
            const float x = (i + 0.5f) * cell, y = (j + 0.5f) * cell;
            // A figure right above the ridge of a roof would seem to balance on it.
            const bool isBehind = isCovered(i, j) || isCovered(i, j + 1);
            // If there are bridges, the river can't be crossed beside them.
            const float river = land.river.at(x, y), water = land.water.at(x, y);
            // Only where the river's value is at least that of the water as a whole. Where other
            // water lies deeper, such as a pond beside it, swimming stays possible.
            const bool needsBridge = !bridges_.empty() && river > 0 && river >= water;
            // Compares cell centres: 15, 45, 75 and 105 lie above 120, so the top four rows are
            // closed, but only the first column on the left, as 45 is past 40.
            const bool isAtEdge = y < figureHeight || x < halfFigure || x > float(land.recipe.width) - halfFigure;
            // Plain assignment drops the cell's other marks, while the water marks are added to
            // what is there, so a cell that a thing has blocked stays blocked in water too.
            if (isAtEdge || land.chasm.at(x, y) > -14 || isBehind || needsBridge) at(i, j) = groundBlocked;
            else if (water > 30) at(i, j) |= groundSwim;
            else if (water > -6) at(i, j) |= groundShoal;
        }
    }
    // Last, because a bridge lifts whatever was set before it: river, chasm, even the block from a
    // thing that hides the cell. Cells count if their centre lies within the floor.
    for (const auto& floor : bridges_) mark(floor, 0, 0, groundBlocked | groundSwim | groundShoal);
}

void WalkGrid::expectReached(Vec2 p, const Line& line, const std::vector<char>& known) const {
    if (walkable(p) && known[numberOf(p)]) return;
    // Starts far off the map, so that the first known cell is nearer.
    Vec2 nearest{-1e6f, 0};
    for (int k = 0; k < int(known.size()); ++k) {
        const Vec2 free = middleOf(k);
        if (known[std::size_t(k)] && (free - p).length() < (nearest - p).length()) nearest = free;
    }
    const auto textOf = [](Vec2 at) { return std::to_string(int(at.x)) + "," + std::to_string(int(at.y)); };
    line.fail("nobody can walk to " + textOf(p) + "; the nearest free place is " + textOf(nearest));
}

static bool isSafe(const Recipe& recipe, Vec2 p) {
    return std::ranges::any_of(recipe.items, [&](const Item& item) {
        if (item.kind != "safe") return false;
        // Three or more points are an outline. With fewer, the place is an oval around the first
        // point, with radii 300 and 200 unless the item gives its own.
        if (item.points.size() > 2) return inside(item.points, p);
        const Vec2 way = p - item.points[0];
        const float u = way.x / item.number(0, 300), v = way.y / item.number(1, 200);
        return u * u + v * v < 1;
    });
}

void WalkGrid::finish(const Land& land) {
    markGround(land);
    // Needs the blocks and bridges from markGround, as the flood runs over walkable cells only.
    const std::vector<char> known = reached(land.recipe);
    for (const Item& item : land.recipe.items) {
        if (!isOneOf(item.kind, {"entry", "exit", "jump", "relive", "npc", "spot", "ways", "monsters"})) continue;
        // Checks every point, so both ends of a jump must be reachable, and fails with the item's
        // own line.
        for (Vec2 p : item.points) expectReached(p, item.line, known);
    }
    for (int k = 0; k < int(marks.size()); ++k) {
        std::uint8_t& mark = marks[std::size_t(k)];
        if (!known[std::size_t(k)] || (mark & groundBlocked)) {
            // Assigned, so unreachable water loses its swim and shoal marks as well.
            mark = groundBlocked;
            continue;
        }
        // More than 450 of the cell's 900 pixels. Overlaps count twice, so two veiled things that
        // each hide the same 250 pixels are enough.
        if (veiled[std::size_t(k)] > cell * cell * 0.5f) mark |= groundHidden;
        if (isSafe(land.recipe, middleOf(k))) mark |= groundSafe;
    }
}

// Free cells at random, a few steps from each other.
std::vector<Vec2> WalkGrid::placesFor(const Item& item, float lowest, Dice& dice) const {
    // The numbers start at 1 here, because number 0 is the thing's id, which record reads.
    const int count = int(item.number(1, 5));
    const float rx = item.number(2, 300), ry = item.number(3, 200), apart = item.number(4, 110);
    std::vector<Vec2> taken;
    for (int tries = 0; tries < 400 && int(taken.size()) < count; ++tries) {
        const Vec2 at = item.points[0] + inOval(dice, rx, ry);
        // A mark of 0 rules out swimming, shoals, hidden and safe cells, not just blocked ones, so
        // finish must have run. walkable comes first, as it keeps numberOf within the grid.
        const bool isFree = walkable(at) && marks[numberOf(at)] == 0 && at.y < lowest;
        if (isFree && std::ranges::all_of(taken, [&](Vec2 other) { return (other - at).length() > apart; }))
            taken.push_back(at);
    }
    // Too few places is an error here, whereas scattered plants may simply turn out fewer.
    if (int(taken.size()) < count) {
        item.line.fail("only " + std::to_string(taken.size()) + " of " + std::to_string(count) +
                       " find room here: they stand on open ground, in sight and outside safe places");
    }
    return taken;
}

MapRecord WalkGrid::record(const Recipe& recipe) const {
    MapRecord map{.width = recipe.width,
                  .height = recipe.height,
                  .cellWidth = cell,
                  .cellHeight = cell,
                  .columns = columns,
                  .rows = rows};
    // From the last row to the first, so the record starts with the map's lower edge. `up` flips
    // points to match: on a map 900 high, y 100 becomes 800.
    for (int j = rows - 1; j >= 0; --j)
        map.ground.append(marks.begin() + long(j) * columns, marks.begin() + long(j + 1) * columns);
    const auto nameOf = [](const Item& item) {  // the thing's id in the tables, or a word
        return item.numbers.empty() ? item.name(0, "") : std::to_string(int(item.numbers[0]));
    };
    const auto up = [&](Vec2 p) { return Vec2{p.x, float(recipe.height) - p.y}; };
    // Shared by all monsters and things to gather, so changing one such item can move the places
    // of those after it.
    Dice dice(recipe.seed + 500);
    for (const Item& item : recipe.items) {
        if (item.kind == "jump") map.jumps.push_back({up(item.points[0]), up(item.points[1])});
        if (isOneOf(item.kind, {"entry", "relive", "exit", "npc", "spot"}))
            map.places.push_back({item.kind, nameOf(item), up(item.points[0])});
        if (!isOneOf(item.kind, {"monsters", "gather"})) continue;
        const bool isMonster = item.kind == "monsters";
        // Monsters keep away from the lower edge, where the main screen's chat and signs would cover a fight.
        const float lowest = float(recipe.height) - (isMonster ? 200.0f : 0.0f);
        for (Vec2 at : placesFor(item, lowest, dice)) {
            // In the cell's middle: after y is flipped, a point on a border would lie in the next cell.
            map.places.push_back({isMonster ? "monster" : "gather", nameOf(item), up(middleOf(int(numberOf(at))))});
        }
    }
    return map;
}

}
