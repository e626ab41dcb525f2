/*
 * Makes the finished picture and the record of a map from its recipe. paintMap() sets up the land,
 * the walking grid and the stage, lets addThings() work on the stage, and then paints from the
 * ground upwards. Light and haze come last, pixel by pixel over the whole picture: lamps and haze
 * are first worked out on coarse fields, then caves and open land are each lit in their own way.
 */
#include "content/maps/Painting.h"

#include "content/maps/Things.h"

namespace content::maps {

namespace {

// Calls `set` for each cell of a field, with its place on the map.
template <class Set> void fill(Field& field, Set set) {
    for (int j = 0; j < field.height; ++j) {
        for (int i = 0; i < field.width; ++i) set(field.cell(i, j), float(i * Field::step), float(j * Field::step));
    }
}

// The light of lamps, fires and crystals.
class Glow {
public:
    Glow(const Raster& canvas, const std::vector<Stage::Glow>& glows) {
        for (int k = 0; k < 3; ++k) {
            parts_[k] = Field(canvas.width, canvas.height, 0);
            for (const Stage::Glow& glow : glows) {
                fill(parts_[k], [&](float& value, float x, float y) {
                    // Stretching y flattens the pool of light: a radius of 135 reaches 135 pixels
                    // sideways but 100 up and down.
                    const Vec2 way{x - glow.at.x, (y - glow.at.y) * 1.35f};
                    const float near = std::max(0.f, 1 - way.length() / glow.radius);
                    // The square makes light fall off quickly: halfway out, a quarter is left.
                    // Lamps add up here without a limit.
                    if (near > 0) value += glow.colour[k] * near * near;
                });
            }
        }
    }
    // The fourth value is 0, so adding light leaves a pixel's own fourth value as it is.
    Ink at(float x, float y) const { return {parts_[0].at(x, y), parts_[1].at(x, y), parts_[2].at(x, y), 0}; }

private:
    Field parts_[3];  // red, green, blue
};

Field hazeOf(const Recipe& recipe) {
    Field haze(recipe.width, recipe.height, 0);
    for (const Item& item : recipe.items) {
        if (item.kind != "haze") continue;
        const float dense = item.number(0, 40) / 100, rx = item.number(1, 500), ry = item.number(2, 250);
        fill(haze, [&](float& value, float x, float y) {
            const float u = (x - item.points[0].x) / rx, v = (y - item.points[0].y) / ry;
            // Full in the middle and gone at the rim of the oval. Clouds then thin it to as little
            // as 35%, and overlapping hazes keep the denser value.
            const float here = dense * smooth(1, 0.1f, u * u + v * v);
            if (here > 0)
                value = std::max(value, here * (0.35f + 0.65f * smooth(0.3f, 0.65f, clouds(x / 420, y / 110, 700))));
        });
    }
    return haze;
}

// Light replaces the blue of the dark instead of adding to it.
Ink litInCave(Ink colour, Ink light) {
    // A light of 1 becomes 0.69 and one of 4 becomes 1.43; however strong, it stays below 1 /
    // 0.45, about 2.2.
    light /= Ink{1, 1, 1, 1} + light * 0.45f;  // keeps places between many fires from turning white
    const float lit = std::min(1.f, std::max({light[0], light[1], light[2]}));
    const float left = 1 - 0.65f * lit;
    return colour * (Ink{0.42f, 0.43f, 0.66f, 1} * Ink{left, left, left, 1} + light * 1.9f) + light * 0.04f;
}

// Open land gets warmer at the upper left, and cooler at the lower right. `across` and `down`: 0..1
Ink litBySun(Ink colour, Ink light, float across, float down, float cloud) {
    // Runs from 0 in the upper left corner through 0.5 in the middle to 1 in the lower right.
    const float cool = clamp01(0.5f + (across - 0.5f) * 0.5f + (down - 0.5f) * 0.5f);
    colour = colour * mix(Ink{1.08f, 1.03f, 0.92f, 1}, Ink{0.96f, 0.97f, 1.01f, 1}, cool) *
                 mix(Ink{1, 1, 1, 1}, Ink{0.88f, 0.90f, 0.97f, 1}, cloud) +
             light * 0.16f;
    // The land has no very dark colours, so that figures stand out.
    const float grey = colour[0] * 0.3f + colour[1] * 0.6f + colour[2] * 0.1f;
    // A share of 1.2 goes past the colour, away from grey: with a grey of 0.5, a channel of 0.6
    // becomes 0.62. The pale tint then lifts the darkest places.
    return mix(mix(Ink{grey, grey, grey, 1}, colour, 1.2f), rgb(0xfff0d8), 0.075f);
}

void addLightAndHaze(Raster& canvas, const Stage& stage) {
    const Recipe& recipe = stage.land.recipe;
    const Palette& colours = stage.land.colours;
    const Glow glow(canvas, stage.glows);
    const Field haze = hazeOf(recipe);
    const Ink hazeColour = colours.isCave ? rgb(0x4a3f7a) : mix(colours.mistFar, rgb(0xfff2d8), 0.45f);
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            Ink& pixel = canvas.at(x, y);
            // Haze goes on before the light, so lamps light it up too.
            pixel = mix(pixel, hazeColour, haze.at(float(x), float(y)));
            const Ink light = glow.at(float(x), float(y));
            if (colours.isCave) {
                pixel = litInCave(pixel, light);
            } else {
                const float cloud = smooth(0.52f, 0.66f, clouds(x / 980.f, y / 620.f, recipe.seed + 600));
                pixel = litBySun(pixel, light, x / float(canvas.width), y / float(canvas.height), cloud);
            }
        }
    }
}

}

PaintedMap paintMap(const Recipe& recipe) {
    Land land(recipe);
    WalkGrid grid(recipe.width, recipe.height);
    Stage stage{land, grid, {}, {}};
    // Has to come before the painting, since the lamps are read from the stage at the end.
    addThings(stage, recipe);
    Raster picture(recipe.width, recipe.height);
    land.paintGround(picture);
    land.paintPaving(picture);
    land.paintGrowth(picture);
    land.paintWater(picture);
    land.paintChasms(picture);
    // Shadows fall on the finished ground, before the things are painted, so they don't darken the
    // things themselves.
    land.paintShadows(picture);
    stage.paint(picture);
    addLightAndHaze(picture, stage);
    grid.finish(land);
    return {std::move(picture), grid.record(recipe)};
}

}
