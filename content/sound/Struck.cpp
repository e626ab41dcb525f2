/*
 * Makes the sounds of bells and drums from a table of materials. strike() adds one blow to a mono
 * buffer: a fading sine for each partial, then a short burst of noise for the stick. playBells()
 * and playDrums() collect their blows in such a buffer and mix it into the stereo output. The dice
 * are handed on by reference within a player, so the order of strikes and draws shapes the result.
 */
#include "content/sound/Struck.h"

#include "content/shared/Words.h"
#include "content/sound/Instruments.h"

namespace content::sound {

namespace {

// The many partials of bronze discs, the higher the fainter.
std::vector<Partial> crowd(int count, double top, double slope, std::uint32_t seed) {
    // A fixed seed gives the material the same partials on each run.
    Dice dice = diceOf(seed);
    std::vector<Partial> partials{{1, 1, 1}};
    for (int i = 1; i < count; ++i) {
        // Spreads the ratios unevenly from 1 towards top, a little denser at the low end. For the
        // gong (34 partials, top 15), i = 17 lands near 1 + 14 * 0.467 = 7.5 before the dice shift
        // it.
        const double ratio = 1 + (top - 1) * std::pow((i + dice.around(0.4)) / count, 1.1);
        // Higher partials are fainter and die sooner: ratio 4 rings for 0.47 of the material's
        // time. A small slope, as in the cymbal, keeps the high ones nearly as loud as the low.
        partials.push_back({ratio, std::pow(ratio, -slope) * (0.35 + dice.upTo(0.65)), std::pow(ratio, -0.55)});
    }
    return partials;
}

// The ratios come from physics: a drum skin has those of a round membrane loaded by air, a stone has those of a
// bar. Hand bells have a partial tuned to the ratio 3.
const std::vector<Material> known = {
    {.name = "skin",
     .ring = 0.95,
     .knock = 0.45,
     .knockHertz = 800,
     .bend = 1.6,
     .bendTime = 0.045,
     .partials = {{1, 1, 1},
                  {1.52, 0.65, 0.62},
                  {1.99, 0.5, 0.5},
                  {2.44, 0.36, 0.4},
                  {2.9, 0.28, 0.32},
                  {3.4, 0.2, 0.25},
                  {4.1, 0.15, 0.2},
                  {5.2, 0.1, 0.16}}},
    {.name = "edge",
     .ring = 0.42,
     .knock = 0.55,
     .knockHertz = 1900,
     .bend = 0.5,
     .bendTime = 0.03,
     .partials = {{1, 0.35, 0.5},
                  {1.52, 0.5, 0.5},
                  {2.44, 0.5, 0.42},
                  {3.1, 0.45, 0.36},
                  {4.2, 0.4, 0.3},
                  {5.3, 0.3, 0.25},
                  {6.9, 0.2, 0.2}}},
    {.name = "wood",
     .ring = 0.13,
     .knock = 0.25,
     .knockHertz = 2200,
     .bend = 0.2,
     .bendTime = 0.01,
     .partials = {{1, 1, 1}, {1.62, 0.35, 0.7}, {2.71, 0.3, 0.5}, {4.3, 0.12, 0.35}}},
    {.name = "stone",
     .ring = 0.9,
     .knock = 0.08,
     .knockHertz = 3000,
     .partials = {{1, 1, 1}, {2.756, 0.4, 0.45}, {5.404, 0.16, 0.2}}},
    {.name = "bell",
     .ring = 3.2,
     .knock = 0.03,
     .knockHertz = 4200,
     .partials = {{0.5, 0.1, 1.2},
                  {1, 1, 1},
                  {1.002, 0.45, 0.95},
                  {2, 0.16, 0.6},
                  {3, 0.3, 0.42},
                  {4.17, 0.1, 0.25},
                  {5.43, 0.09, 0.16},
                  {6.8, 0.04, 0.1}}},
    {.name = "coin",
     .ring = 0.5,
     .knock = 0.05,
     .knockHertz = 5000,
     .partials =
         {{1, 1, 1}, {1.004, 0.5, 0.9}, {1.73, 0.5, 0.8}, {2.33, 0.45, 0.6}, {3.05, 0.22, 0.45}, {3.9, 0.12, 0.3}}},
    {.name = "blade",
     .ring = 0.8,
     .knock = 0.25,
     .knockHertz = 3200,
     .bend = 0.12,
     .bendTime = 0.03,
     .partials = {{1, 0.8, 1},
                  {1.47, 0.7, 0.9},
                  {2.09, 0.8, 0.8},
                  {2.56, 0.6, 0.75},
                  {3.39, 0.5, 0.6},
                  {4.08, 0.35, 0.5},
                  {5.2, 0.25, 0.4}}},
    {.name = "glass",
     .ring = 0.7,
     .knock = 0.06,
     .knockHertz = 5200,
     .partials = {{1, 1, 1}, {2.32, 0.5, 0.7}, {4.25, 0.25, 0.45}, {6.63, 0.1, 0.3}}},
    {.name = "bubble", .ring = 0.09, .bend = -7, .bendTime = 0.05, .partials = {{1, 1, 1}}},
    {.name = "gong",
     .ring = 2.2,
     .knock = 0.12,
     .knockHertz = 1500,
     .bend = -1.1,
     .bendTime = 0.16,
     .bloom = 0.14,
     .partials = crowd(34, 15, 0.75, 5)},
    {.name = "cymbal", .ring = 0.9, .knock = 0.5, .knockHertz = 4200, .bloom = 0.012, .partials = crowd(56, 9, 0.1, 9)},
};
}

// The table is filled while the program starts, so initializers of static data in other files must
// not rely on it.
std::span<const Material> materials() { return known; }

void strike(const Material& material, double at, double hertz, double force, double ring, Dice& dice, Samples& out) {
    const std::size_t from = samplesIn(at);
    const double loud = std::pow(force, 1.3);
    for (const Partial& partial : material.partials) {
        // Each blow detunes its partials slightly, so repeated strokes are not exact copies.
        const double f = hertz * partial.ratio * (1 + dice.around(0.002));
        // At full force this is 1. At force 0.5 a partial of ratio 4 keeps only 4^-0.65, about
        // 0.41, while the fundamental stays whole.
        const double dull = std::pow(partial.ratio, -1.3 * (1 - force));
        const double decay = material.ring * ring * partial.ring;
        // The last factor fades partials out between 7000 and 12000 Hz, well before half the
        // sample rate.
        double level = 0.3 * loud * partial.level * dull * (1 + dice.around(0.15)) * smooth(0, 1, (12000 - f) / 5000);
        // Inaudible partials are skipped before the draw for their phase, so changing this limit
        // also changes the random numbers that follow.
        if (level < 1e-5) continue;
        // The factor per sample that brings the level down to a thousandth, or by 60 dB, after
        // `decay` seconds.
        const double fall = std::pow(10.0, -3 / (decay * sampleRate));
        double phase = dice.upTo(0.1), bend = 1;
        // At 1.3 times the decay the level is down by 78 dB, so stopping there is not heard. A
        // blow beyond the end of the buffer gets length 0.
        const std::size_t length = std::min(samplesIn(decay * 1.3), out.size() > from ? out.size() - from : 0);
        // The stick touches for about a quarter of a period. In bronze, high partials begin later.
        const double rise =
            double(samplesIn(0.0008 + 0.25 / f + material.bloom * smooth(0, 1, (partial.ratio - 1) / 8)));
        for (std::size_t n = 0; n < length; ++n) {
            // Skin at full force starts 1.6 semitones high and is still about 0.6 high after 0.045
            // s. Renewed every 32 samples to save work.
            if (n % 32 == 0)
                bend = std::exp2(material.bend * force * std::exp(-(n / sampleRate) / material.bendTime) / 12);
            // Phase is counted in turns and summed up step by step, so a changing pitch causes no
            // jump in the wave.
            phase += f * bend / sampleRate;
            level *= fall;
            const double start = n < rise ? smooth(0, 1, double(n) / rise) : 1;
            out[from + n] += float(level * start * std::sin(fullTurn * phase));
        }
    }
    Filter colour;
    // Harder blows have a brighter knock: for skin the centre is 640 Hz at force 0.5 and 800 Hz at
    // force 1.
    colour.band(material.knockHertz * (0.6 + 0.4 * force), 0.8);
    double level = material.knock * loud * 0.5;
    const double fall = std::pow(10.0, -3 / (0.05 * sampleRate));
    // The noise falls by 60 dB in 0.05 s and is cut at 0.06 s; its first 30 samples fade in to
    // avoid a click.
    for (std::size_t n = from; n < std::min(out.size(), from + samplesIn(0.06)); ++n, level *= fall)
        out[n] += float(level * smooth(0, 1, (n - from) / 30.0) * colour.pass(dice.around(1.0)));
}

void playBells(const Notes& line, Dice dice, Stereo& out) {
    // The result is used without a check, so the table must keep an entry named "bell".
    const Material& bell = *findIn(materials(), "bell", &Material::name);
    Samples sound(out.size());
    for (const Note& note : line) {
        const double hertz = hertzOf(note.pitch);
        // Low bells ring longer: 250 Hz doubles the decay, 1000 Hz leaves it as it is, 4000 Hz
        // halves it.
        strike(bell, note.start, hertz, note.force, std::pow(1000 / hertz, 0.5), dice, sound);
    }
    for (std::size_t n = 0; n < out.size(); ++n) {
        out.left[n] += 2 * sound[n];
        out.right[n] += 2 * sound[n];
    }
}

void playDrums(const Notes& line, Dice dice, Stereo& out) {
    struct Stroke {
        char sign;
        const char* material;
        double hertz, force, ring, side;
    };
    // `sign` is matched with the stroke of a note, and the drum's own hertz replaces the note's
    // pitch. `side` runs from 0 on the left to 1 on the right. The material names must exist in
    // the table above.
    constexpr Stroke strokes[] = {
        {'D', "skin", 78, 1.0, 1.3, 0.5},   {'d', "skin", 122, 0.8, 0.8, 0.45}, {'t', "edge", 210, 0.6, 0.8, 0.6},
        {'k', "wood", 820, 0.6, 1.0, 0.7},  {'K', "wood", 610, 0.7, 1.1, 0.7},  {'c', "cymbal", 1150, 0.35, 0.8, 0.3},
        {'g', "gong", 420, 0.5, 1.0, 0.35}, {'G', "gong", 98, 0.9, 2.6, 0.5},
    };
    // Going drum by drum lets each one gather all its blows in a mono buffer and be placed between
    // the sides once. It also means that reordering the list changes which random numbers a drum
    // gets.
    for (const Stroke& stroke : strokes) {
        Samples sound(out.size());
        bool used = false;
        for (const Note& note : line) {
            // A note whose stroke matches no sign in the list stays silent.
            if (note.stroke != stroke.sign) continue;
            strike(*findIn(materials(), stroke.material, &Material::name), note.start,
                   stroke.hertz * (1 + dice.around(0.012)), note.force * stroke.force, stroke.ring, dice, sound);
            used = true;
        }
        if (!used) continue;
        // Cosine and sine keep the power equal at any place; a side of 0.5 gives about 0.71 to
        // both.
        const float left = float(std::cos(stroke.side * fullTurn / 4)),
                    right = float(std::sin(stroke.side * fullTurn / 4));
        for (std::size_t n = 0; n < out.size(); ++n) {
            out.left[n] += 3.5f * left * sound[n];
            out.right[n] += 3.5f * right * sound[n];
        }
    }
}

}
