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

namespace content::maps {

namespace {

constexpr int portal = 33002, jumpSign = 33003;  // effects
constexpr float besideTheSign = 100;
constexpr float besideAWay = 170;         // distance from an exit to the arrival beside it
constexpr float secondsBetweenWords = 8;  // for NPCs with a voice

struct Scene {
    SceneRow row;
    const Recipe* recipe;
};

int wholeAt(const Item& item, std::size_t i, const char* what) {
    if (i >= item.numbers.size()) item.line.fail(std::string("expected ") + what);
    return int(item.numbers[i]);
}

Vec2 flippedY(const Recipe& recipe, Vec2 p) { return {p.x, float(recipe.height) - p.y}; }

SceneRow readScene(Line line) {  // scene 101 青岚谷 maptype 1 music 106
    SceneRow row;
    line.word();
    row.id = line.whole("the map's number"), row.name = line.word("its name");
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

void addPlace(SceneRow& row, const Item& item, const Recipe& recipe) {
    const Vec2 at = flippedY(recipe, item.points[0]);
    const auto next = [](const auto& list) { return int(list.size()) + 1; };
    if (item.kind == "npc") {
        SceneNpc npc{.id = wholeAt(item, 0, "the number of somebody"),
                     .posx = at.x,
                     .posy = at.y,
                     .radius = 5,
                     .vradius = 3,
                     .typeeffid = wholeAt(item, 1, "the effect that is the figure"),
                     .npctitle = item.name(0, "")};
        if (item.points.size() > 1) {
            npc.talkx = item.points[1].x;
            npc.talky = flippedY(recipe, item.points[1]).y;
        }
        for (std::size_t i = 1; i < item.names.size(); ++i) {
            const int value = wholeAt(item, i + 1, "a number");
            if (item.names[i] == "vradius") npc.vradius = value;
            else if (item.names[i] == "dialogid") npc.dialogid = value;
            else if (item.names[i] == "audio") npc.talkaudios = {value};
            else item.line.fail("nobody has \"" + item.names[i] + "\"");
        }
        if (!npc.talkaudios.empty()) npc.cd = secondsBetweenWords;
        row.npc.push_back(std::move(npc));
    } else if (item.kind == "exit") {
        row.exits.push_back({.id = next(row.exits),
                             .posx = at.x,
                             .posy = at.y,
                             .radius = 2,
                             .cid = portal,
                             .title = item.name(0, ""),
                             .sid = wholeAt(item, 0, "the map it leads to")});
    } else if (item.kind == "jump" && item.points.size() > 1) {
        const Vec2 to = flippedY(recipe, item.points[1]);
        // The player lands behind the other sign. On it, he would jump back at once.
        const auto add = [&](Vec2 from, Vec2 sign) {
            const Vec2 land = sign + (sign - from) * (besideTheSign / (sign - from).length());
            row.jump.push_back({.id = next(row.jump),
                                .posx = from.x,
                                .posy = from.y,
                                .tx = land.x,
                                .ty = land.y,
                                .radius = 2,
                                .cid = jumpSign});
        };
        add(at, to);
        add(to, at);
    } else if (item.kind == "monsters") {
        row.monsterpoint.push_back({next(row.monsterpoint), at.x, at.y, wholeAt(item, 0, "a monster's number")});
    } else if (item.kind == "effect") {
        row.effect.push_back({next(row.effect), at.x, at.y, wholeAt(item, 0, "an effect"), int(item.number(1, 2))});
    } else if (item.kind == "relive") {
        row.relivepoint.push_back({int(item.number(0, float(next(row.relivepoint)))), at.x, at.y});
    } else if (item.kind == "entry" && row.safeposx == 0) {
        row.safeposx = at.x, row.safeposy = at.y;
    }
}

void addWays(SceneRow& row, const Item& item, const Recipe& recipe) {
    if (wholeAt(item, 0, "the map whose ways these are") != row.id) return;
    if (item.numbers.size() != item.points.size() + 1) item.line.fail("expected a place for each way");
    for (std::size_t i = 0; i < item.points.size(); ++i) {
        Vec2 at = flippedY(recipe, item.points[i]);
        row.exits.push_back({.id = int(row.exits.size()) + 1,
                             .posx = at.x,
                             .posy = at.y,
                             .radius = 2,
                             .cid = portal,
                             .sid = wholeAt(item, i + 1, "the map it leads to")});
    }
}

// For exits without a title: players arrive beside the exit that leads back, on its inner side.
Vec2 arrivalFrom(int mapId, const Scene& there) {
    for (const SceneExit& back : there.row.exits) {
        if (back.sid != mapId) continue;
        Vec2 at{back.posx, back.posy}, inwards = Vec2{there.recipe->width / 2.f, there.recipe->height / 2.f} - at;
        return at + inwards * (besideAWay / inwards.length());
    }
    return {there.row.safeposx, there.row.safeposy};
}

// Sets where players arrive on the other map, and missing titles.
void joinExits(std::vector<Scene>& scenes) {
    for (Scene& scene : scenes)
        for (SceneExit& exit : scene.row.exits) {
            const auto there = std::find_if(scenes.begin(), scenes.end(),
                                            [&](const Scene& other) { return other.row.id == exit.sid; });
            if (there == scenes.end())
                fail("map " + std::to_string(scene.row.id) + " has an exit to map " + std::to_string(exit.sid) +
                     ", which there is not");
            exit.tx = there->row.safeposx, exit.ty = there->row.safeposy;
            if (exit.title.empty()) {
                exit.title = there->row.name;
                Vec2 arrival = arrivalFrom(scene.row.id, *there);
                exit.tx = arrival.x, exit.ty = arrival.y;
            }
            for (const Item& item : there->recipe->items)
                if (item.kind == "exit" && int(item.number(0, 0)) == scene.row.id && item.points.size() > 1) {
                    const Vec2 arrival = flippedY(*there->recipe, item.points[1]);
                    exit.tx = arrival.x, exit.ty = arrival.y;
                }
        }
}

void makeSceneTable(Work& work, const std::vector<std::string>& files) {
    std::vector<Recipe> recipes;
    for (const std::string& file : files) recipes.push_back(readRecipe(work.lines(file)));
    std::vector<Scene> scenes;
    for (const Recipe& recipe : recipes) {
        bool first = true;
        for (const Line& line : recipe.scenes) {
            SceneRow row = readScene(line);
            row.resid = recipe.id;
            for (const Scene& known : scenes)
                if (known.row.id == row.id) line.fail("map " + std::to_string(row.id) + " again");
            for (const Item& item : recipe.items)
                if (item.kind == "ways") addWays(row, item, recipe);
                else if (first || item.kind == "entry" || item.kind == "relive") addPlace(row, item, recipe);
            first = false;
            scenes.push_back({std::move(row), &recipe});
        }
    }
    joinExits(scenes);
    std::sort(scenes.begin(), scenes.end(), [](const Scene& a, const Scene& b) { return a.row.id < b.row.id; });
    std::vector<SceneRow> rows;
    for (Scene& scene : scenes) rows.push_back(std::move(scene.row));
    work.write("config/scene.table", packed(tableOf(rows)));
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
