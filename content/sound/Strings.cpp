// Low bowed strings: five musicians on each note, none quite alike.
#include <array>

#include "content/sound/Instruments.h"

namespace content::sound {

namespace {

constexpr std::size_t tableSize = 2048;

// One period of a bowed string's sound: a saw tooth, softened by the wooden body.
Samples bowedWave(double hertz) {
    // The extra entry repeats the first, so that interpolation after entry 2047 needs no wrap.
    Samples table(tableSize + 1);
    // Harmonics stop below 7000 Hz, far under half the sample rate, so none folds back as a false
    // tone: 440 Hz gets 15 of them, 110 Hz all 60.
    for (int h = 1; h * hertz < 7000 && h <= 60; ++h) {
        const double f = h * hertz;
        // Two resonances, at 240 and 520 Hz, measured in octaves. A harmonic at 240 Hz is raised
        // about 1.9 times, while an octave away that bump has almost vanished.
        const double bumps = 1 + 0.9 * std::exp(-std::pow(std::log2(f / 240) * 2.2, 2)) +
                             0.7 * std::exp(-std::pow(std::log2(f / 520) * 2.5, 2));
        // 1 / h is the saw tooth; the last factor halves the level at 1500 Hz and cuts faster
        // above.
        const double level = bumps / h / (1 + std::pow(f / 1500, 2));
        for (std::size_t i = 0; i <= tableSize; ++i)
            table[i] += float(level * std::sin(fullTurn * h * double(i) / tableSize));
    }
    return table;
}

Samples bowLoudness(const Note& note, double release) {
    // Strong notes speak sooner: 1 s at force 0.5 gives 0.3 * 0.95 = 0.285 s.
    const double rise = std::min(0.45, note.length * 0.3) * (1.25 - 0.6 * note.force);
    Softener arm(1.1 / rise), wrist(1.6 / rise);
    Samples loud(samplesIn(note.length + release * 2.5));
    // Short notes are let go early, which sets them apart: one of 0.2 s is released after 0.144 s.
    // The buffer runs on past this for the fade.
    const std::size_t end = samplesIn(note.length * (note.length < 0.3 ? 0.72 : 1));
    for (std::size_t n = 0; n < loud.size(); ++n) {
        // Only the speed of the two filters changes here, so loudness falls from wherever it
        // stands, without a click.
        if (n == end) {
            arm.tune(1.0 / release);
            wrist.tune(2.0 / release);
        }
        const double part = double(n) / double(end), swell = 0.85 + 0.15 * std::sin(std::numbers::pi * part);
        loud[n] = float(wrist.pass(arm.pass(n < end ? (note.force + note.growth * part) * swell : 0.0)));
    }
    return loud;
}

}

// Adds to what `out` already holds, and cuts tails at its end. All notes draw from the same dice
// in turn, so one more draw anywhere alters everything after it.
void playStrings(const Notes& line, Dice dice, Stereo& out) {
    constexpr int players = 5;
    for (const Note& note : line) {
        const Samples table = bowedWave(hertzOf(note.pitch)),
                      loud = bowLoudness(note, std::clamp(note.length * 0.35, 0.07, 0.4));
        // The bow's noise, loudest at the start of a note.
        Softener rosin(2600), dark(900), bite(6);
        for (std::size_t n = 0, from = samplesIn(note.start); n < loud.size() && from + n < out.size(); ++n) {
            // `fresh` is how far loudness runs ahead of its own slow average, so it is above 0 as
            // the note swells and 0 as it fades.
            const double hiss = rosin.pass(dice.around(1.0)), fresh = std::max(0.0, loud[n] - bite.pass(loud[n]));
            const double noise = (hiss - dark.pass(hiss)) * (0.012 * loud[n] + 0.07 * fresh);
            out.left[from + n] += float(noise);
            out.right[from + n] += float(noise);
        }
        for (int player = 0; player < players; ++player) {
            double phase = dice.upTo(tableSize), wobble = dice.upTo(fullTurn), step = 0;
            const double rate = 5.1 + dice.around(0.6), detune = dice.around(0.04);
            // Spreads the players from 0.12 to 0.88, with the middle one at 0.5.
            const double side = 0.5 + 0.38 * (player / (players - 1.0) * 2 - 1);
            const double share = player == players / 2 ? 0.19 : 0.09;  // the player in the middle leads
            // The squares of cosine and sine add up to 1, so a player has the same power at any
            // place.
            const float left = float(share * std::cos(side * fullTurn / 4)),
                        right = float(share * std::sin(side * fullTurn / 4));
            const std::size_t from = samplesIn(note.start + dice.upTo(std::min(0.05, note.length * 0.06)));
            // The inner min keeps the unsigned difference from wrapping when a late start falls
            // beyond the end; the length is then 0.
            const std::size_t length = std::min(loud.size(), out.size() - std::min(out.size(), from));
            for (std::size_t n = 0; n < length; ++n) {
                // Pitch is renewed every 32 samples to spare the costly functions. Sample 0 is
                // included, so the initial step of 0 is never used.
                if (n % 32 == 0) {
                    wobble += fullTurn * rate * 32 / sampleRate;
                    // Vibrato begins 0.3 s into the note and is full at 1.1 s.
                    const double vibrato = 0.13 * smooth(0, 1, (n / sampleRate - 0.3) / 0.8) * std::sin(wobble);
                    // Table entries per sample: 220 Hz moves on by about 10.2.
                    step = hertzOf(note.pitch + detune + vibrato) / sampleRate * tableSize;
                }
                phase += step;
                if (phase >= tableSize) phase -= tableSize;
                const int at = int(phase);
                const float part = float(phase - at),
                            wave = loud[n] * (table[std::size_t(at)] * (1 - part) + table[std::size_t(at) + 1] * part);
                out.left[from + n] += wave * left;
                out.right[from + n] += wave * right;
            }
        }
    }
}

}
