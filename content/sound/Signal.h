/*
 * Shared ground for making sound: sample buffers, conversions from seconds, pitch and decibels,
 * seeded dice and two small filters. The filters remember past samples, so each signal needs its
 * own filter and must pass through it in order.
 */
#pragma once

#include "content/shared/Numbers.h"
#include "content/shared/Random.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

namespace content::sound {

constexpr double sampleRate = 44100.0;
constexpr double fullTurn = 2.0 * std::numbers::pi;

using Samples = std::vector<float>;

struct Stereo {
    Samples left, right;
    explicit Stereo(std::size_t length = 0) : left(length), right(length) {}
    // The left side speaks for both, so the two must keep the same length.
    std::size_t size() const { return left.size(); }
};

// Rounds to the nearest sample, and times below 0 become 0: 0.01 s gives 441.
inline std::size_t samplesIn(double seconds) { return std::size_t(std::max(0.0, seconds) * sampleRate + 0.5); }
// Pitch counts semitones, with 69 at 440 Hz; 81, an octave higher, gives 880.
inline double hertzOf(double pitch) { return 440.0 * std::exp2((pitch - 69.0) / 12.0); }
inline double gainOf(double decibel) { return std::pow(10.0, decibel / 20.0); }
inline Dice diceOf(std::uint32_t seed) {
    // Four draws are thrown away first; changing that number changes every sound made with these
    // dice.
    Dice dice(seed, 0x9e3779b9u);
    for (int i = 0; i < 4; ++i) dice.next();
    return dice;
}

// One-pole low pass; `x - pass(x)` is the matching high pass.
struct Softener {
    double keep = 0, value = 0;
    explicit Softener(double hertz = sampleRate / 2) { tune(hertz); }
    // Leaves `value` alone, so a filter can be retuned in the middle of a sound without a jump.
    void tune(double hertz) { keep = std::exp(-fullTurn * std::min(hertz, sampleRate * 0.49) / sampleRate); }
    // Moves `1 - keep` of the way towards x: with keep 0.9, a step from 0 to 1 first gives 0.1.
    double pass(double x) { return value = x + keep * (value - x); }
};

// Second-order filter (the usual cookbook forms).
struct Filter {
    // Until set, b0 = 1 and the zeros let the signal through unchanged.
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0, s1 = 0, s2 = 0;
    double pass(double x) {
        const double y = b0 * x + s1;
        // Has to come before s2 is renewed, since it needs the s2 of the previous sample.
        s1 = b1 * x - a1 * y + s2;
        s2 = b2 * x - a2 * y;
        return y;
    }
    void set(double n0, double n1, double n2, double d0, double d1, double d2) {
        b0 = n0 / d0;
        b1 = n1 / d0;
        b2 = n2 / d0;
        a1 = d1 / d0;
        a2 = d2 / d0;
    }
    void band(double hertz, double q) {
        const double w = fullTurn * std::min(hertz, sampleRate * 0.45) / sampleRate, k = std::sin(w) / (2 * q);
        set(k, 0, -k, 1 + k, -2 * std::cos(w), 1 - k);
    }
    void low(double hertz, double q = 0.7071) {
        const double w = fullTurn * std::min(hertz, sampleRate * 0.45) / sampleRate, k = std::sin(w) / (2 * q),
                     c = std::cos(w);
        set((1 - c) / 2, 1 - c, (1 - c) / 2, 1 + k, -2 * c, 1 - k);
    }
    void high(double hertz, double q = 0.7071) {
        // The frequency is taken as it is here and must stay below half the sample rate.
        const double w = fullTurn * hertz / sampleRate, k = std::sin(w) / (2 * q), c = std::cos(w);
        set((1 + c) / 2, -1 - c, (1 + c) / 2, 1 + k, -2 * c, 1 - k);
    }
};

}
