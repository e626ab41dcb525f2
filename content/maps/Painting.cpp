#include "content/maps/Painting.h"

#include "content/maps/Stage.h"

namespace content::maps {

namespace {

// Words for what doesn't stand on the ground.
const char* flatWords =
    " path clearing river pond square road carpet medallion flowers haze safe entry relive exit jump npc monsters "
    "gather effect spot view glimpse ways ";

void populate(Stage& stage, const Recipe& recipe) {
    Dice dice(recipe.seed + 300);
    const auto scatter = [&](const Item& item, auto place) {
        const float rx = item.number(1, 300), ry = item.number(2, 200);
        std::vector<Vec2> placed;
        for (int tries = 0; tries < 600 && int(placed.size()) < int(item.number(0, 8)); ++tries) {
            const float a = dice.between(0, 6.2832f), r = std::sqrt(dice.unit());
            const Vec2 at = item.points[0] + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r};
            const int i = int(at.x) / WalkGrid::cell, j = int(at.y) / WalkGrid::cell;
            bool good = i < 1 || j < 1 || i + 1 >= stage.grid.columns || j + 1 >= stage.grid.rows ||
                        (stage.grid.walkable(i - 1, j) && stage.grid.walkable(i + 1, j) &&
                         stage.grid.walkable(i, j - 1) && stage.grid.walkable(i, j + 1));
            good = good && stage.land.water.at(at.x, at.y) < -24 && stage.land.chasm.at(at.x, at.y) < -10 &&
                   stage.land.path.at(at.x, at.y) < -30 && stage.land.paving.at(at.x, at.y) < -30;
            for (Vec2 other : placed)
                good = good && Vec2{other.x - at.x, (other.y - at.y) * 1.7f}.length() > item.number(3, 110);
            if (good) placed.push_back(at), place(at);
        }
    };
    for (const Item& item : recipe.items) {
        const std::string& k = item.kind;
        const Vec2 at = item.points[0];
        if (k == "tree") addTree(stage, item.name(0, "leafy"), at, item.number(0, 320), dice.next());
        else if (k == "grove")
            scatter(item, [&](Vec2 p) {
                addTree(stage, item.name(0, "leafy"), p, item.number(4, 330) * dice.between(0.82f, 1.18f), dice.next());
            });
        else if (k == "bamboo")
            scatter(item, [&](Vec2 p) { addBamboo(stage, p, dice.between(290, 400), dice.next()); });
        else if (k == "bushes") scatter(item, [&](Vec2 p) { addBush(stage, p, dice.between(26, 44), dice.next()); });
        else if (k == "rocks") scatter(item, [&](Vec2 p) { addRock(stage, p, dice.between(24, 60), dice.next()); });
        else if (k == "rock") addRock(stage, at, item.number(0, 60), dice.next(), item.number(1, 1));
        else if (k == "cliff")
            addCliff(stage, rounded(item.points, false), item.number(0, 220), dice.next(), item.name(0, "") == "mist");
        else if (k == "chasm") addChasmWalls(stage, rounded(item.points, true), item.number(0, 330), dice.next());
        else if (k == "pond" && item.points.size() > 2) addShore(stage, rounded(item.points, true), dice.next());
        else if (k == "waterfall") addWaterfall(stage, at, item.number(0, 90), item.number(1, 300), dice.next());
        else if (k == "spire") addSpire(stage, at, item.number(0, 300), dice.next());
        else if (k == "lotus") addLotus(stage, at, item.number(0, 100), item.number(1, 50), dice.next());
        else if (k == "terrace") addTerrace(stage, item.points, item.number(0, 200));
        else if (k == "light")
            stage.glows.push_back({at, item.number(0, 300),
                                   item.name(0, "") == "jade"   ? rgb(0x35d0a8)
                                   : item.name(0, "") == "plum" ? rgb(0xa050e0)
                                                                : rgb(0xff9a50)});
        else if (!addBuilding(stage, item, dice.next()) &&
                 std::string(flatWords).find(" " + k + " ") == std::string::npos)
            item.line.fail("there is no \"" + k + "\" on maps");
    }
}

// Open land gets warmer at the upper left, and cooler at the lower right. Caves are dark, except near their lights.
void addLightAndHaze(Canvas& c, const Stage& stage) {
    const bool dark = stage.land.recipe.land == "cavern";
    Field glow[3];
    for (Field& f : glow) f = Field(c.width, c.height, 0);
    for (const auto& g : stage.glows)
        for (int j = 0; j < glow[0].height; ++j)
            for (int i = 0; i < glow[0].width; ++i) {
                const Vec2 d{i * Field::step - g.at.x, (j * Field::step - g.at.y) * 1.35f};
                const float s = std::max(0.f, 1 - d.length() / g.radius);
                if (s > 0)
                    for (int k = 0; k < 3; ++k) glow[k].cell(i, j) += g.colour[k] * s * s;
            }
    Field haze(c.width, c.height, 0);
    for (const Item& item : stage.land.recipe.items)
        if (item.kind == "haze")
            for (int j = 0; j < haze.height; ++j)
                for (int i = 0; i < haze.width; ++i) {
                    const float x = float(i * Field::step), y = float(j * Field::step);
                    const float u = (x - item.points[0].x) / item.number(1, 500),
                                v = (y - item.points[0].y) / item.number(2, 250);
                    const float here = item.number(0, 40) / 100 * smooth(1, 0.1f, u * u + v * v);
                    if (here > 0)
                        haze.cell(i, j) =
                            std::max(haze.cell(i, j),
                                     here * (0.35f + 0.65f * smooth(0.3f, 0.65f, clouds(x / 420, y / 110, 700))));
                }
    const Colour hazeColour = dark ? rgb(0x4a3f7a) : mix(stage.land.colours.mistFar, rgb(0xfff2d8), 0.45f);
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            Colour& p = c.at(x, y);
            p = mix(p, hazeColour, haze.at(float(x), float(y)));
            Colour light{glow[0].at(float(x), float(y)), glow[1].at(float(x), float(y)), glow[2].at(float(x), float(y)),
                         0};
            if (dark) {  // light replaces the blue of the dark instead of adding to it
                light /= Colour{1, 1, 1, 1} + light * 0.45f;  // keeps places between many fires from turning white
                const float lit = std::min(1.f, std::max({light[0], light[1], light[2]}));
                p = p * (Colour{0.42f, 0.43f, 0.66f, 1} * Colour{1 - 0.65f * lit, 1 - 0.65f * lit, 1 - 0.65f * lit, 1} +
                         light * 1.9f) +
                    light * 0.04f;
            } else {
                const float t =
                    clamp01(0.5f + (x / float(c.width) - 0.5f) * 0.5f + (y / float(c.height) - 0.5f) * 0.5f);
                // Shadows of clouds on the open land.
                const float cloud = smooth(0.52f, 0.66f, clouds(x / 980.f, y / 620.f, stage.land.recipe.seed + 600));
                p = p * mix(Colour{1.08f, 1.03f, 0.92f, 1}, Colour{0.96f, 0.97f, 1.01f, 1}, t) *
                        mix(Colour{1, 1, 1, 1}, Colour{0.88f, 0.90f, 0.97f, 1}, cloud) +
                    light * 0.16f;
                // The land has no very dark colours, so that figures stand out.
                const float grey = p[0] * 0.3f + p[1] * 0.6f + p[2] * 0.1f;
                p = mix(mix(Colour{grey, grey, grey, 1}, p, 1.2f), rgb(0xfff0d8), 0.075f);
            }
        }
}

}

PaintedMap paintMap(const Recipe& recipe) {
    Land land(recipe);
    WalkGrid grid(recipe.width, recipe.height);
    Stage stage{land, grid, {}, {}};
    populate(stage, recipe);
    Canvas picture(recipe.width, recipe.height);
    land.paintGround(picture);
    land.paintPaving(picture);
    land.paintGrowth(picture);
    land.paintWater(picture);
    land.paintChasms(picture);
    land.paintShadows(picture);
    stage.paint(picture);
    addLightAndHaze(picture, stage);
    grid.finish(land);
    return {std::move(picture), grid.record(recipe)};
}

}
