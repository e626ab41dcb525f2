/*
 * Builds single props out of simple shapes: each Built function fills a Solid with boxes, columns,
 * sheets and quads around the middle of its foot and returns it with its half extents and, for
 * some, a glow. The item supplies what may differ, such as a cloth's colour, a height or a length.
 * Here z points up and larger y is nearer the front. A column's last number is the radius at its
 * top, so rounded shapes are stacks of tapering columns, and each piece must start where the one
 * below it ends.
 */
#include "content/maps/Built.h"

#include <array>

namespace content::maps {

namespace {

const Ink plankBrown = rgb(0xa87650), darkGold = rgb(0xd9a04a);

}

// `top` is the point it hangs from, and everything is measured downwards from there, 24 + size in
// all. The glowing body is two tapered halves that meet at their widest: for size 19 they join
// 27.5 below `top`.
void hangLantern(Solid& solid, Vec3 top, float size) {
    solid.box(top + Vec3{-1.5f, -1.5f, -12}, top + Vec3{1.5f, 1.5f, 0}, Stuff::timber, darkWood);
    solid.column(top + Vec3{0, 0, -18}, size * 0.55f, 5, Stuff::gold, cream);
    solid.column(top + Vec3{0, 0, -18 - size * 0.5f}, size, size * 0.5f, Stuff::glow, rgb(0xf0603c), size * 0.6f);
    solid.column(top + Vec3{0, 0, -18 - size}, size * 0.6f, size * 0.5f, Stuff::glow, rgb(0xd8452f), size);
    solid.column(top + Vec3{0, 0, -24 - size}, size * 0.5f, 5, Stuff::gold, cream);
}

Built lantern(const Item&) {
    // The glow has its own place, apart from the solid. Whoever moves the lantern along its arm
    // must move the glow as well.
    Built built{.half = {14, 14}, .glow = Stage::Glow{{36, -100}, 150, rgb(0xff9a50)}};
    built.solid.box({-16, -16, 0}, {16, 16, 14}, Stuff::stone, greyStone);
    built.solid.box({-5, -5, 14}, {5, 5, 184}, Stuff::timber, vermilion);
    built.solid.box({-18, -4, 164}, {48, 4, 172}, Stuff::timber, vermilion);
    built.solid.column({0, 0, 184}, 8, 12, Stuff::gold, cream, 2);
    hangLantern(built.solid, {36, 0, 164}, 19);
    return built;
}

// ---- cloth

namespace {

const Tint awnings[] = {{"red", rgb(0xcc4231)}, {"blue", inkOf(colors::azure)}};
const Tint bannerCloths[] = {{"red", rgb(0xb93a2e)}, {"blue", rgb(0x35719f)}};

// One strip of an awning that sags between its poles, with a wavy edge.
void awningStrip(Solid& solid, float left, Ink cloth) {
    // A point of the cloth, with u across the strip and v from the back to the front. It falls
    // from 172 to 126 and sags by up to 13 between: the middle is at 136 instead of 149.
    const auto at = [&](float u, float v) {
        return Vec3{left + u * 22, -52 + 118 * v, 172 - 46 * v - 13 * std::sin(v * pi)};
    };
    solid.sheet(2, 8, [&](float u, float v) { return Solid::Corner{at(u, v), u * 22, v * 120}; }, Stuff::cloth, cloth);
    // The hem starts on the cloth's front edge, so no gap can open. It hangs down 10 at the seams
    // and 21 in the middle of a strip, which makes the row of scallops.
    solid.sheet(6, 1, [&](float u, float v) {
        return Solid::Corner{at(u, 1) + Vec3{0, v * 2, -v * (10 + 11 * std::sin(u * pi))}, u * 22, v * 20};
    }, Stuff::cloth, shaded(cloth, 0.93f));
}

}

Built stall(const Item& item) {
    const Ink cloth = item.word(awnings, "red").colour;
    Built built{.half = {80, 46}};
    Solid& solid = built.solid;
    for (float x : {-70.f, 70.f}) {
        // The front poles are shorter, as the awning slopes down towards the front.
        for (float y : {-38.f, 38.f})
            solid.box({x - 4, y - 4, 0}, {x + 4, y + 4, y > 0 ? 112.f : 140.f}, Stuff::timber, darkWood);
    }
    solid.box({-72, 4, 0}, {72, 44, 56}, Stuff::planks, plankBrown);
    const Ink wares[] = {rgb(0xe8803c), inkOf(colors::red), rgb(0x8fbf62), inkOf(colors::goldLit)};
    // Two rows of eight on the counter, whose top is at 56. The divisions drop the remainder on
    // purpose: item 5 is in column 2 and the front row, at (-26, 31), and takes the second colour,
    // as groups of four share one.
    for (int i = 0; i < 16; ++i)
        solid.column({-60 + (i / 2) * 17.f, 14 + 17.f * (i & 1), 56}, 8, 9, Stuff::none, wares[(i / 4) % 4], 4);
    // Eight strips of 22 cover -88 to 88 without a gap; a new strip width has to change here and
    // in awningStrip().
    for (int i = 0; i < 8; ++i) awningStrip(solid, -88 + i * 22.f, i & 1 ? cream : cloth);
    return built;
}

Built banner(const Item& item) {
    const Ink cloth = item.word(bannerCloths, "red").colour;
    Built built{.half = {14, 14}};
    Solid& solid = built.solid;
    solid.box({-14, -14, 0}, {14, 14, 12}, Stuff::stone, greyStone);
    solid.box({-4, -4, 0}, {4, 4, 262}, Stuff::timber, darkWood);
    solid.column({0, 0, 262}, 7, 14, Stuff::gold, cream, 1);
    solid.box({-8, -3, 238}, {66, 3, 244}, Stuff::timber, darkWood);
    // The ripple of the cloth, as a depth between -1 and 11. Border, field, sun and bars take
    // their places from it, so they wave together and keep their distance from each other.
    const auto hang = [](float x, float z) { return Vec3{x, 5 + 6 * std::sin(z / 28 + x / 40), z}; };
    // `front` lifts a layer off the one behind it; two layers at the same depth would fight over
    // which is seen.
    const auto strip = [&](float left, float right, float top, float bottom, float front, Stuff stuff, Ink colour) {
        solid.sheet(5, 12, [&](float u, float v) {
            return Solid::Corner{hang(left + (right - left) * u, top + (bottom - top) * v) + Vec3{0, front, 0},
                                 (right - left) * u, (top - bottom) * v};
        }, stuff, colour);
    };
    strip(8, 60, 238, 84, 0, Stuff::cloth, shaded(cloth, 0.8f));
    // Left and right are swapped, which turns the sheet's corners round so that it faces the other
    // way.
    strip(60, 8, 238, 84, -1, Stuff::cloth, shaded(cloth, 0.8f));  // its back
    strip(13, 55, 232, 92, 1, Stuff::cloth, cloth);
    // A golden sun above three bars.
    solid.sheet(20, 1, [&](float u, float v) {
        return Solid::Corner{hang(34 + 13 * v * std::cos(u * fullTurn), 196 + 13 * v * std::sin(u * fullTurn)) +
                             Vec3{0, 2, 0}};
    }, Stuff::gold, cream);
    // Each bar is 18 lower and 6 shorter than the last, from 18..50 down to 24..44.
    for (float i : {0.f, 1.f, 2.f}) strip(18 + i * 3, 50 - i * 3, 166 - i * 18, 158 - i * 18, 2, Stuff::gold, cream);
    return built;
}

// ---- halls and caves

namespace {

// Steps with a golden lip and a carpet down the middle. Returns their height.
float dais(Solid& solid) {
    const Ink stone = rgb(0x9d8f9a);
    float z = 0;
    for (int i = 0; i < 3; ++i, z += 22) {
        // Each step is 46 narrower on both sides and 38 shorter in front, which leaves the treads:
        // 270 by 160, then 224 by 122, then 178 by 84.
        const float x = 270 - i * 46.f, y = 160 - i * 38.f;
        solid.box({-x, -130, z}, {x, y, z + 16}, Stuff::marble, stone);
        solid.box({-x - 3, -130, z + 16}, {x + 3, y + 3, z + 22}, Stuff::marble, shaded(stone, 1.08f));
        // The slab above juts out by 3, so the lip is at 4 to stay in front of it.
        solid.quad({-x, y + 4, z + 15}, {x, y + 4, z + 15}, {x, y + 4, z + 11}, {-x, y + 4, z + 11}, Stuff::gold,
                   cream);
        // The carpet rises 1 above the tread and reaches 44 back, 6 further than the tread is
        // deep, so its end is hidden under the next step.
        solid.box({-74, y - 44, z + 20}, {74, y + 6, z + 23}, Stuff::cloth, rgb(0x98302e));
        // This piece hangs down the step's face at 7, in front of the golden lip, which would
        // otherwise cut across the carpet.
        solid.quad({-74, y + 7, z + 23}, {74, y + 7, z + 23}, {74, y + 7, z}, {-74, y + 7, z}, Stuff::cloth,
                   rgb(0x86282a));
    }
    // The loop has raised z after the last step too, so this is the top of the stairs, 66.
    return z;
}

}

Built throne(const Item&) {
    Built built{.half = {270, 140}};
    Solid& solid = built.solid;
    const float z = dais(solid);
    // A disc standing upright, centred 235 above the dais. `wave` pulls the edge out into 14 rays;
    // 56 slices give four to a ray, so each point falls on a corner. Another slice count could
    // blunt them.
    const auto disc = [&](float radius, float y, float wave, Stuff stuff, Ink colour) {
        solid.sheet(56, 1, [&](float u, float v) {
            const float angle = u * fullTurn, reach = (radius + wave * std::fabs(std::cos(angle * 7))) * v;
            return Solid::Corner{{reach * std::cos(angle), y, z + 235 + reach * std::sin(angle)}, u * 680, v * radius};
        }, stuff, colour);
    };
    // The three discs get smaller and stand 2 further forward each time, so every one shows as a
    // ring around the next.
    disc(140, -62, 34, Stuff::gold, cream);  // a rayed sun behind the seat
    disc(126, -60, 0, Stuff::lacquer, rgb(0x8c2430));
    disc(92, -58, 0, Stuff::fret, rgb(0xc98f42));
    solid.box({-84, -56, z}, {84, -36, z + 230}, Stuff::fret, darkGold);
    // The cushion starts inside the back and stands out 4 in front of it, so no gap shows between
    // them.
    solid.box({-66, -37, z + 70}, {66, -32, z + 212}, Stuff::cloth, rgb(0x7c2529));
    solid.box({-88, -54, z}, {88, 40, z + 62}, Stuff::fret, rgb(0xc98f42));
    solid.box({-66, -36, z + 62}, {66, 38, z + 76}, Stuff::cloth, rgb(0x8c2a2c));
    for (float side : {-1.f, 1.f}) {
        solid.box({side * 86 - 13, -54, z}, {side * 86 + 13, 46, z + 118}, Stuff::fret, darkGold);
        // The knobs stand on the arms, whose top is z + 118, and on the back, whose top is z +
        // 230; these heights have to change together.
        solid.column({side * 86, 34, z + 118}, 14, 26, Stuff::gold, cream, 5);
        solid.column({side * 86, -46, z + 230}, 14, 34, Stuff::gold, cream, 3);
    }
    return built;
}

Built column(const Item& item) {
    // The height is that of the shaft's top. Capital and dome come on top of it, so 420 makes a
    // column of 500. It must be more than 36, where the shaft begins.
    const float height = item.number(1, 420);
    Built built{.half = {46, 46}, .behind = Behind::veiled};
    Solid& solid = built.solid;
    solid.box({-50, -50, 0}, {50, 50, 16}, Stuff::stone, shaded(greyStone, 0.8f));
    solid.column({0, 0, 16}, 44, 20, Stuff::carved, rgb(0xb98a4c), 36);
    solid.column({0, 0, 36}, 31, height - 36, Stuff::lacquer, vermilion);
    solid.column({0, 0, height}, 33, 20, Stuff::carved, darkGold, 44);
    solid.column({0, 0, height + 20}, 46, 12, Stuff::lacquer, vermilion, 44);
    solid.column({0, 0, height + 32}, 40, 12, Stuff::gold, cream, 30);  // a golden dome with a bud
    solid.column({0, 0, height + 44}, 30, 10, Stuff::gold, cream, 12);
    solid.column({0, 0, height + 54}, 12, 26, Stuff::gold, cream, 2);
    return built;
}

Built brazier(const Item& item) {
    // The item's number sets how far the light reaches, not the size of the bowl.
    Built built{.half = {24, 24}, .glow = Stage::Glow{{0, -40}, item.number(1, 520), rgb(0xffa85a)}, .burns = true};
    built.solid.column({0, 0, 0}, 28, 12, Stuff::stone, shaded(greyStone, 0.7f), 22);
    built.solid.column({0, 0, 12}, 9, 52, Stuff::gold, cream, 11);
    built.solid.column({0, 0, 64}, 14, 26, Stuff::carved, darkGold, 36);
    return built;
}

namespace {

const Tint crystals[] = {{"jade", rgb(0x3fc2a4)}, {"plum", rgb(0xb060d8)}};

// A six-sided needle, drawn from both sides: whichever faces the eye is seen.
void shard(Solid& solid, Vec3 foot, Vec3 tip, float radius, Ink colour) {
    // Two directions across the needle, for laying out its rim. The helper vector is tilted off
    // the axes; a needle along it, or one whose tip is its foot, would have no usable cross
    // product.
    const Vec3 axis = (tip - foot).unit(), side = axis.cross({0, 1, 0.2f}).unit(), other = axis.cross(side);
    const auto rim = [&](int i, float up, float reach) {
        const float angle = -i * fullTurn / 6;
        return foot + (tip - foot) * up + side * (std::cos(angle) * reach) + other * (std::sin(angle) * reach);
    };
    const auto face = [&](Vec3 a, Vec3 b, Vec3 c, Ink light) {
        solid.triangle({a}, {b}, {c}, Stuff::glow, light);
        solid.triangle({b}, {a}, {c}, Stuff::glow, light);
    };
    // Six sides widen from 0.8 of the radius at the foot to the full radius at 0.72 of the length,
    // then close to the tip. Corner 6 comes round to corner 0, so the ring needs no special case.
    for (int i = 0; i < 6; ++i) {
        const Vec3 a = rim(i, 0, radius * 0.8f), b = rim(i + 1, 0, radius * 0.8f);
        const Vec3 c = rim(i, 0.72f, radius), d = rim(i + 1, 0.72f, radius);
        // Points from the needle's axis to the middle of this side's upper edge, and stands in for
        // the side's normal when it is lit.
        const Vec3 out = (c + d) * 0.5f - (foot + (tip - foot) * 0.72f);
        // A side turned to the sun reaches 1.05 and one turned away -0.15, hence the clamp before
        // mixing.
        const float lit = clamp01(0.45f + 0.6f * out.unit().dot(towardsSun));
        const Ink light = mix(shaded(colour, 0.42f), mix(colour, rgb(0xffffff), 0.45f), lit);
        ++solid.part;
        // The four-cornered side is split along c to b, and both halves get the same light so that
        // the split doesn't show.
        face(c, d, b, light);
        face(c, b, a, light);
        ++solid.part;
        solid.triangle({tip}, {d}, {c}, Stuff::glow, mix(light, rgb(0xffffff), 0.3f));
        solid.triangle({tip}, {c}, {d}, Stuff::glow, mix(light, rgb(0xffffff), 0.3f));
    }
}

}

Built crystal(const Item& item) {
    const float size = item.number(1, 80);
    const Ink colour = item.word(crystals, "jade").colour;
    // The stone's colour and the glow's come from two separate tables, so a new kind of crystal
    // needs an entry in both to match.
    Built built{.half = {size * 0.5f, size * 0.5f},
                .glow = Stage::Glow{{0, -30}, size * 4.5f, item.word(lights, "jade").colour}};
    // The seed is the item's place, so a crystal keeps its shape as long as it isn't moved. The
    // item needs at least one point.
    Dice dice(std::uint32_t(item.points[0].x * 7 + item.points[0].y));
    for (int i = 0; i < 7; ++i) {
        const bool isMiddle = i == 0;
        // Steps of 0.9 bring seven needles once round. The first is the tallest and almost
        // upright, the others are shorter and lean outwards.
        const float angle = i * 0.9f + dice.between(-0.3f, 0.3f), lean = isMiddle ? 0.08f : dice.between(0.3f, 0.6f);
        const float length = size * (isMiddle ? 1.6f : dice.between(0.5f, 1.1f));
        const Vec3 foot{std::cos(angle) * size * 0.3f, std::sin(angle) * size * 0.3f, 0};
        // The lean is a share of the length: 60 long with a lean of 0.5 puts the tip 60 up and 30
        // further out.
        const Vec3 tip = foot + Vec3{std::cos(angle) * lean * length, std::sin(angle) * lean * length, length};
        shard(built.solid, foot, tip, size * dice.between(0.14f, 0.2f), colour);
    }
    return built;
}

// ---- villages

Built well(const Item&) {
    Built built{.half = {50, 50}};
    Solid& solid = built.solid;
    solid.column({0, 0, 0}, 48, 46, Stuff::stone, greyStone, 44);
    // A thin dark disc on top of the ring stands for the opening; there is no real hole.
    solid.column({0, 0, 46}, 34, 1, Stuff::none, rgb(0x2a3a4a));
    for (float side : {-1.f, 1.f}) solid.box({side * 46 - 5, -5, 0}, {side * 46 + 5, 5, 130}, Stuff::timber, darkWood);
    solid.box({-52, -4, 112}, {52, 4, 120}, Stuff::timber, darkWood);
    // The back slope runs through its corners from the other end than the front one, so that each
    // faces outwards.
    solid.quad({66, 0, 160}, {-66, 0, 160}, {-66, -44, 124}, {66, -44, 124}, Stuff::tiles, rgb(0xa98a5c));
    solid.quad({-66, 0, 160}, {66, 0, 160}, {66, 44, 124}, {-66, 44, 124}, Stuff::tiles, rgb(0xa98a5c));
    solid.column({0, 0, 72}, 11, 20, Stuff::planks, plankBrown, 13);
    return built;
}

Built jars(const Item&) {
    struct Jar {
        Vec3 foot;
        float radius;
        Ink clay, cover;
    };
    const Ink brown = rgb(0x9a5a3c), grey = rgb(0x5f6f7d), yellow = rgb(0xb98a52);
    Built built{.half = {40, 20}};
    for (const Jar& jar : {Jar{{-26, -4, 0}, 16, brown, shaded(brown, 1.2f)}, Jar{{1, 18, 0}, 12, grey, rgb(0xc23a2c)},
                           Jar{{28, -4, 0}, 16, yellow, shaded(yellow, 1.2f)}}) {
        const float radius = jar.radius;
        // The belly widens up to 1.1 of the radius and the shoulder narrows up to 2. For a radius
        // of 16 they meet at 17.6, and the cover lies at 32, a little wider than the mouth.
        built.solid.column(jar.foot, radius * 0.7f, radius * 1.1f, Stuff::none, jar.clay, radius);
        built.solid.column(jar.foot + Vec3{0, 0, radius * 1.1f}, radius, radius * 0.9f, Stuff::none, jar.clay,
                           radius * 0.55f);
        built.solid.column(jar.foot + Vec3{0, 0, radius * 2}, radius * 0.62f, 5, Stuff::cloth, jar.cover);
    }
    return built;
}

Built crates(const Item&) {
    Built built{.half = {52, 34}};
    // x, y, z and half the width of each crate. The first entry names the type, which the others
    // then follow; the third crate starts at 43, above the other two, whose tops are at 39.9 and
    // 36.1.
    for (auto [x, y, z, half] :
         {std::array{-25.f, 4.f, 0.f, 21.f}, {23.f, -6.f, 0.f, 19.f}, {-8.f, -2.f, 43.f, 16.f}}) {
        const float top = z + half * 1.9f, rim = half + 2;
        // The body ends 3 below the top, inside the lid, so their upper faces don't coincide.
        built.solid.box({x - half, y - half, z}, {x + half, y + half, top - 3}, Stuff::planks, rgb(0x94663f));
        for (float at : {z + 1, top - 7})  // a frame at the foot, a lid
            built.solid.box({x - rim, y - rim, at}, {x + rim, y + rim, at + 7}, Stuff::timber, rgb(0xb08250),
                            Stuff::planks);
    }
    // Turning comes last, once all the crates are in the solid, so the stack turns as one; 0.45 is
    // about 26 degrees.
    built.solid.turn(0.45f);
    return built;
}

Built fence(const Item& item) {
    const float length = spanOf(item), half = length / 2;
    // This counts gaps, and the loop sets one post more: a length of 230 has 5 gaps and 6 posts.
    // Short fences still get 2 gaps, which also keeps the division below from being by zero.
    const int posts = std::max(2, int(length / 46));
    Built built{.half = {half, 8}};
    for (int i = 0; i <= posts; ++i)
        built.solid.column({-half + length * i / posts, 0, 0}, 5, 56 + 6.f * (i & 1), Stuff::timber, rgb(0xa9915a));
    for (float z : {18.f, 40.f}) built.solid.box({-half, -2, z}, {half, 4, z + 6}, Stuff::timber, rgb(0xbfa468));
    return built;
}

}
