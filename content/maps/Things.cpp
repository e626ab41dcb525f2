/*
 * Turns the items of a recipe into things on the stage. addThings finds each item's kind in one
 * table, checks its words and places, and calls the function in that row, which reads the item's
 * numbers, with a fallback for each, and hands them to the functions for plants, rocks and
 * buildings. Kinds with nothing to stand up go to onGround, yet need their row to be accepted. A
 * single Dice runs through all items in order, so the numbers that one item draws shape the items
 * after it. Scattered growth also looks at the grid, and so sees only what earlier items have
 * blocked.
 */
#include "content/maps/Things.h"

#include "content/maps/Built.h"
#include "content/maps/Plants.h"

namespace content::maps {

namespace {

// Whether a plant or rock may stand here: on free ground, beside the paths.
bool isFree(const Stage& stage, Vec2 at) {
    const WalkGrid& grid = stage.grid;
    const int i = int(at.x) / WalkGrid::cell, j = int(at.y) / WalkGrid::cell;
    // Cells at the map's rim lack a neighbour, and walkable is false outside the grid. Without
    // this exception nothing could grow along the border.
    const bool isAtEdge = i < 1 || j < 1 || i + 1 >= grid.columns || j + 1 >= grid.rows;
    if (!isAtEdge &&
        !(grid.walkable(i - 1, j) && grid.walkable(i + 1, j) && grid.walkable(i, j - 1) && grid.walkable(i, j + 1)))
        return false;
    // These fields are negative outside their shapes, so a plant keeps about 30 from paths and
    // paving, 24 from water and 10 from a chasm.
    const Land& land = stage.land;
    return land.water.at(at.x, at.y) < -24 && land.chasm.at(at.x, at.y) < -10 && land.path.at(at.x, at.y) < -30 &&
           land.paving.at(at.x, at.y) < -30;
}

// Calls `add` for free places at random in an oval. The item's numbers: how many, two radii, how far apart.
template <class Add> void scatter(const Stage& stage, const Item& item, Dice& dice, Add add) {
    const int count = int(item.number(0, 8));
    const float rx = item.number(1, 300), ry = item.number(2, 200), apart = item.number(3, 110);
    std::vector<Vec2> taken;
    // The limit ends the search in a crowded oval. The item then gets fewer things than it asked
    // for, without an error.
    for (int tries = 0; tries < 600 && int(taken.size()) < count; ++tries) {
        const Vec2 at = item.points[0] + inOval(dice, rx, ry);
        // Gaps in y count 1.7 times, as the ground is seen at a slant: with 110 apart, neighbours
        // in a row need 110 pixels, but one right below another needs only about 65.
        const bool isClear = std::ranges::all_of(
            taken, [&](Vec2 other) { return Vec2{other.x - at.x, (other.y - at.y) * 1.7f}.length() > apart; });
        if (!isClear || !isFree(stage, at)) continue;
        taken.push_back(at);
        add(at);
    }
}

// ---- growth and rock

void addOneTree(Stage& stage, const Item& item, Dice& dice) {
    // Stands exactly where the map says; unlike a grove's trees, it isn't tested with isFree.
    addTree(stage, item.word(treeKinds, "leafy"), item.points[0], item.number(0, 320), dice.next());
}

void addGrove(Stage& stage, const Item& item, Dice& dice) {
    const TreeKind& kind = item.word(treeKinds, "leafy");
    scatter(stage, item, dice, [&](Vec2 at) {
        // Number 4, since scatter reads 0 to 3. The fallback of 330 gives trees from about 271 to
        // 389 high.
        const float height = item.number(4, 330) * dice.between(0.82f, 1.18f);
        addTree(stage, kind, at, height, dice.next());
    });
}

void addBamboos(Stage& stage, const Item& item, Dice& dice) {
    scatter(stage, item, dice, [&](Vec2 at) {
        // Drawn in its own statement: C++ leaves the order of a call's arguments open, so drawing
        // height and seed inside one call could swap them between compilers.
        const float height = dice.between(290, 400);
        addBamboo(stage, at, height, dice.next());
    });
}

void addBushes(Stage& stage, const Item& item, Dice& dice) {
    scatter(stage, item, dice, [&](Vec2 at) {
        const float size = dice.between(26, 44);
        addBush(stage, at, size, dice.next());
    });
}

void addRocks(Stage& stage, const Item& item, Dice& dice) {
    scatter(stage, item, dice, [&](Vec2 at) {
        const float size = dice.between(24, 60);
        addRock(stage, at, size, dice.next());
    });
}

void addOneRock(Stage& stage, const Item& item, Dice& dice) {
    addRock(stage, item.points[0], item.number(0, 60), dice.next(), item.number(1, 1));
}

void addPond(Stage& stage, const Item& item, Dice& dice) {
    // Drawn before the test, so a pond uses one number whether or not it has an outline. With
    // fewer than three points it gets no stones.
    const std::uint32_t seed = dice.next();
    if (item.points.size() > 2) addShore(stage, rounded(item.points, true), seed);
}

// Has the same name as the function it calls, and hides it from plain lookup inside this unnamed
// namespace. The call still finds the outer one through the namespace of its Stage argument. The
// same holds for the waterfall, the spire and the lotus.
void addCliff(Stage& stage, const Item& item, Dice& dice) {
    addCliff(stage, rounded(item.points, false), item.number(0, 220), dice.next());
}

void addChasm(Stage& stage, const Item& item, Dice& dice) {
    addChasmWalls(stage, rounded(item.points, true), item.number(0, 330), dice.next());
}

void addWaterfall(Stage& stage, const Item& item, Dice& dice) {
    addWaterfall(stage, item.points[0], item.number(0, 90), item.number(1, 300), dice.next());
}

void addSpire(Stage& stage, const Item& item, Dice& dice) {
    addSpire(stage, item.points[0], item.number(0, 300), dice.next());
}

void addLotus(Stage& stage, const Item& item, Dice& dice) {
    addLotus(stage, item.points[0], item.number(0, 100), item.number(1, 50), dice.next());
}

void addLight(Stage& stage, const Item& item, Dice&) {
    stage.glows.push_back({item.points[0], item.number(0, 300), item.word(lights, "flame").colour});
}

// The builder is a template argument, not a parameter, so that each add<...> is a plain function
// whose address fits Thing::add.
template <Built (*build)(const Item&)> void add(Stage& stage, const Item& item, Dice& dice) {
    addBuilt(stage, item, build(item), dice.next());
}

// For what Land paints, and for places that only the game sees. It takes a random number like all others, so that a
// thing can become another one without changing those after it.
void onGround(Stage&, const Item&, Dice& dice) { dice.next(); }

// ---- the words of a map's text

constexpr std::size_t anyNumber = 99;

// One row of the table below. A row that names only a kind and a function allows no words and
// needs one place.
struct Thing {
    std::string_view name;
    void (*add)(Stage&, const Item&, Dice&);
    std::size_t words = 0;   // how many may follow, such as a colour
    std::size_t points = 1;  // how many it needs
};

// A kind without a row is refused, even if only Land or WalkGrid reads it, as with "river" or
// "jump". The least number of places must cover each point that the row's function, or a later
// reader, takes without a check.
const Thing things[] = {
    {"path", onGround},
    {"clearing", onGround},
    {"river", onGround},
    {"pond", addPond},
    {"chasm", addChasm},
    {"square", onGround},
    {"road", onGround},
    {"terrace", addTerrace, 0, 3},
    {"medallion", onGround, 1},
    {"carpet", onGround, 0, 2},

    {"cliff", addCliff},
    {"rock", addOneRock},
    {"rocks", addRocks},
    {"spire", addSpire},
    {"waterfall", addWaterfall},

    {"tree", addOneTree, 1},
    {"grove", addGrove, 1},
    {"bamboo", addBamboos},
    {"bushes", addBushes},
    {"flowers", onGround},
    {"lotus", addLotus},

    {"house", add<house>, 1},
    {"hall", add<hall>, 1},
    {"pavilion", add<pavilion>, 1},
    {"gate", add<gate>, 1},
    {"wall", add<wall>, 1, 2},
    {"bridge", addBridge, 1, 2},
    {"fence", add<fence>, 0, 2},

    {"stall", add<stall>, 1},
    {"banner", add<banner>, 1},
    {"throne", add<throne>},
    {"well", add<well>},
    {"lantern", add<lantern>},
    {"column", add<column>},
    {"brazier", add<brazier>},
    {"crystal", add<crystal>, 1},
    {"jars", add<jars>},
    {"crates", add<crates>},

    {"light", addLight, 1},
    {"haze", onGround},

    {"safe", onGround},
    {"entry", onGround},
    {"relive", onGround},
    {"exit", onGround, 1},
    {"ways", onGround},
    {"jump", onGround, 0, 2},
    {"npc", onGround, anyNumber},
    {"monsters", onGround},
    {"gather", onGround},
    {"effect", onGround},
    {"spot", onGround, 1},
    {"view", onGround, 1},
    {"glimpse", onGround, 1},
};

}

void addThings(Stage& stage, const Recipe& recipe) {
    // The offset gives things their own run of random numbers, apart from those for growth and for
    // the grid's places.
    Dice dice(recipe.seed + 300);
    for (const Item& item : recipe.items) {
        const Thing* thing = findIn(things, item.kind, &Thing::name);
        // Relies on fail not returning, as `thing` is used right after.
        if (!thing) item.line.fail("there is no \"" + item.kind + "\" on maps");
        item.expectWords(thing->words);
        // Has to come before the call: the functions above take points[0] without looking at the
        // size.
        if (item.points.size() < thing->points) item.line.fail("expected " + std::to_string(thing->points) + " places");
        thing->add(stage, item, dice);
    }
}

}
