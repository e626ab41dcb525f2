// Makes config/scene.table, the list of maps and what stands on them, from the texts that describe the maps' pictures.
// If several maps use one picture, only the first gets its NPCs, exits, monsters, jumps and effects.
//
//     scene ID NAME [column value ...]         a map that uses this picture
//     npc ID EFFECT NAME [vradius n] [dialogid n] [audio n] at [talk]
//     exit MAP NAME at [arrival]               arrival: where players from MAP appear
//     monsters MONSTER count rx ry [apart] at  apart: the minimum distance between two, usually 110
//     gather THING count rx ry [apart] at
//     jump a b        relive [ID] at        entry at        effect ID [layer] at
//     ways ID MAP MAP ... at at ...            exits that only map ID has
// `at`, `talk` and `arrival`: x,y. Only WalkGrid.cpp reads `gather` lines, and the numbers from `count` to `apart`.
#include "config/SceneRow.h"
#include "content/builder/Kind.h"
#include "content/maps/Recipe.h"
#include "core/utils/CellText.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

namespace content::maps {

namespace {

constexpr int portal = 33002, jumpSign = 33003;  // effects
constexpr float besideTheSign = 100;
constexpr float besideAWay = 170;         // distance from an exit to the arrival beside it
constexpr float secondsBetweenWords = 8;  // for NPCs with a voice

struct Scene {
    SceneRow row;
    const Recipe* recipe;
    std::vector<Line> exitLines;  // of row.exits, one each
};

int wholeAt(const Item& item, std::size_t i, const char* what) {
    if (i >= item.numbers.size()) item.line.fail(std::string("expected ") + what);
    return int(item.numbers[i]);
}

Vec2 flippedY(const Recipe& recipe, Vec2 p) { return {p.x, float(recipe.height) - p.y}; }

SceneRow readScene(Line line) {  // scene 101 青岚谷 maptype 1 music 106
    SceneRow row;
    line.word();
    row.id = line.whole("the map's number");
    row.name = line.word("its name");
    while (!line.atEnd()) {
        std::string column = line.word(), value = line.word("a value");
        bool found = false;
        eachField(row, [&]<class Field>(std::string_view name, Field& field) {
            if (name != column) return;
            found = true;
            double number = 0;
            if constexpr (std::is_same_v<Field, std::string>) field = value;
            else if constexpr (std::is_arithmetic_v<Field> || isOptional<Field>) {
                if (!parseNumber(value, number)) line.fail("\"" + value + "\" is no number");
                field = int(number);
            } else line.fail(column + " has lines of its own");
        });
        if (!found) line.fail("maps have no column " + column);
    }
    return row;
}

// ---- what stands on a map

struct NpcOption {
    std::string_view name;
    void (*set)(SceneNpc&, int value);
};
constexpr NpcOption npcOptions[] = {{"vradius", [](SceneNpc& npc, int value) { npc.vradius = value; }},
                                    {"dialogid", [](SceneNpc& npc, int value) { npc.dialogid = value; }},
                                    {"audio", [](SceneNpc& npc, int value) { npc.talkaudios = {value}; }}};

void addNpc(SceneRow& row, const Item& item, const Recipe& recipe) {
    const Vec2 at = flippedY(recipe, item.points[0]);
    SceneNpc npc{.id = wholeAt(item, 0, "the number of somebody"),
                 .posx = at.x,
                 .posy = at.y,
                 .radius = 5,
                 .vradius = 3,
                 .typeeffid = wholeAt(item, 1, "the effect that is the figure"),
                 .npctitle = item.name(0, "")};
    if (item.points.size() > 1) {
        const Vec2 talk = flippedY(recipe, item.points[1]);
        npc.talkx = talk.x;
        npc.talky = talk.y;
    }
    for (std::size_t i = 1; i < item.names.size(); ++i)
        wordOf(item.line, npcOptions, item.names[i]).set(npc, wholeAt(item, i + 1, "a number"));
    if (!npc.talkaudios.empty()) npc.cd = secondsBetweenWords;
    row.npc.push_back(std::move(npc));
}

int nextId(const auto& list) { return int(list.size()) + 1; }

void addWayTo(SceneRow& row, Vec2 at, int mapId, std::string title) {
    row.exits.push_back({.id = nextId(row.exits),
                         .posx = at.x,
                         .posy = at.y,
                         .radius = 2,
                         .cid = portal,
                         .title = std::move(title),
                         .sid = mapId});
}

void addExit(SceneRow& row, const Item& item, const Recipe& recipe) {
    addWayTo(row, flippedY(recipe, item.points[0]), wholeAt(item, 0, "the map it leads to"), item.name(0, ""));
}

void addWays(SceneRow& row, const Item& item, const Recipe& recipe) {
    if (wholeAt(item, 0, "the map whose ways these are") != row.id) return;
    if (item.numbers.size() != item.points.size() + 1) item.line.fail("expected a place for each way");
    for (std::size_t i = 0; i < item.points.size(); ++i)
        addWayTo(row, flippedY(recipe, item.points[i]), wholeAt(item, i + 1, "the map it leads to"), "");
}

// The player lands behind the other sign. On it, he would jump back at once.
void addJumpFrom(SceneRow& row, Vec2 from, Vec2 sign) {
    const Vec2 land = sign + (sign - from) * (besideTheSign / (sign - from).length());
    row.jump.push_back({.id = nextId(row.jump),
                        .posx = from.x,
                        .posy = from.y,
                        .tx = land.x,
                        .ty = land.y,
                        .radius = 2,
                        .cid = jumpSign});
}

void addJump(SceneRow& row, const Item& item, const Recipe& recipe) {
    if (item.points.size() < 2) item.line.fail("expected 2 places");
    const Vec2 one = flippedY(recipe, item.points[0]), other = flippedY(recipe, item.points[1]);
    if ((other - one).length() == 0) item.line.fail("a jump leads to another place");
    addJumpFrom(row, one, other);
    addJumpFrom(row, other, one);
}

void addMonsters(SceneRow& row, const Item& item, const Recipe& recipe) {
    const Vec2 at = flippedY(recipe, item.points[0]);
    row.monsterpoint.push_back({nextId(row.monsterpoint), at.x, at.y, wholeAt(item, 0, "a monster's number")});
}

void addEffect(SceneRow& row, const Item& item, const Recipe& recipe) {
    const Vec2 at = flippedY(recipe, item.points[0]);
    row.effect.push_back({nextId(row.effect), at.x, at.y, wholeAt(item, 0, "an effect"), int(item.number(1, 2))});
}

void addRelivePoint(SceneRow& row, const Item& item, const Recipe& recipe) {
    const Vec2 at = flippedY(recipe, item.points[0]);
    row.relivepoint.push_back({int(item.number(0, float(nextId(row.relivepoint)))), at.x, at.y});
}

void setEntry(SceneRow& row, const Item& item, const Recipe& recipe) {
    if (row.safeposx != 0) return;  // the first one counts
    const Vec2 at = flippedY(recipe, item.points[0]);
    row.safeposx = at.x;
    row.safeposy = at.y;
}

struct Place {
    std::string_view name;
    void (*add)(SceneRow&, const Item&, const Recipe&);
    bool isOnEach = false;  // on all maps that use the picture, not only on the first one
};
constexpr Place places[] = {
    {"npc", addNpc},           {"exit", addExit},     {"ways", addWays, true},          {"jump", addJump},
    {"monsters", addMonsters}, {"effect", addEffect}, {"relive", addRelivePoint, true}, {"entry", setEntry, true}};

// ---- the table

// For exits without a title: players arrive beside the exit that leads back, on its inner side.
Vec2 arrivalFrom(int mapId, const Scene& there) {
    for (const SceneExit& back : there.row.exits) {
        if (back.sid != mapId) continue;
        Vec2 at{back.posx, back.posy}, inwards = Vec2{there.recipe->width / 2.f, there.recipe->height / 2.f} - at;
        return at + inwards * (besideAWay / inwards.length());
    }
    return {there.row.safeposx, there.row.safeposy};
}

// Sets where players arrive on the other map, and a missing title.
void joinExit(SceneExit& exit, const Line& line, int mapId, const std::vector<Scene>& scenes) {
    auto* there = findIf(scenes, [&](const Scene& other) { return other.row.id == exit.sid; });
    if (!there) line.fail("there is no map " + std::to_string(exit.sid));
    Vec2 arrival{there->row.safeposx, there->row.safeposy};
    if (exit.title.empty()) {
        exit.title = there->row.name;
        arrival = arrivalFrom(mapId, *there);
    }
    for (const Item& item : there->recipe->items) {
        if (item.kind == "exit" && int(item.number(0, 0)) == mapId && item.points.size() > 1)
            arrival = flippedY(*there->recipe, item.points[1]);
    }
    exit.tx = arrival.x;
    exit.ty = arrival.y;
}

std::vector<Scene> scenesOf(const std::vector<Recipe>& recipes) {
    std::vector<Scene> scenes;
    for (const Recipe& recipe : recipes) {
        bool isFirst = true;
        for (const Line& line : recipe.scenes) {
            SceneRow row = readScene(line);
            std::vector<Line> exitLines;
            row.resid = recipe.id;
            if (std::ranges::any_of(scenes, [&](const Scene& known) { return known.row.id == row.id; }))
                line.fail("map " + std::to_string(row.id) + " again");
            for (const Item& item : recipe.items) {
                const Place* place = findIn(places, item.kind, &Place::name);
                if (place && (isFirst || place->isOnEach)) place->add(row, item, recipe);
                exitLines.resize(row.exits.size(), item.line);
            }
            isFirst = false;
            scenes.push_back({std::move(row), &recipe, std::move(exitLines)});
        }
    }
    return scenes;
}

void makeSceneTable(Work& work, const std::vector<std::string>& files) {
    std::vector<Recipe> recipes;
    for (const std::string& file : files) recipes.push_back(readRecipe(work.lines(file)));
    std::vector<Scene> scenes = scenesOf(recipes);
    for (Scene& scene : scenes) {
        for (std::size_t i = 0; i < scene.row.exits.size(); ++i)
            joinExit(scene.row.exits[i], scene.exitLines[i], scene.row.id, scenes);
    }
    std::ranges::sort(scenes, {}, [](const Scene& scene) { return scene.row.id; });
    std::vector<SceneRow> rows;
    for (Scene& scene : scenes) rows.push_back(std::move(scene.row));
    work.write(paths::table("scene"), packed(tableOf(rows)));
}

AddKind scenes{{.name = "scenes", .plan = [](Project& project) {
    std::vector<std::string> files = project.files(".map");
    std::string names;
    for (const std::string& file : files) names += file + "\n";
    return std::vector<Job>{
        {.name = "scene", .settings = names, .work = [files](Work& work) { makeSceneTable(work, files); }}};
}}};

}

}
