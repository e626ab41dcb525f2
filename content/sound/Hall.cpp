/*
 * Computes reverberation sample by sample. Each side of the input loses its low notes, waits in a
 * short gap and is spread by four all-pass filters, then enters a ring of sixteen delay lines.
 * What leaves the lines is damped and heard, then mixed across all of them and written back. Every
 * delay must be read before it is written, once per sample, or its length changes.
 */
#include "content/sound/Hall.h"

#include <array>

namespace content::sound {

namespace {

constexpr std::size_t echoCount = 16;

// A ring buffer: read() gives what was written line.size() samples ago, and write() moves on. The
// minimum of one sample keeps `at` valid.
struct Echo {
    Samples line;
    std::size_t at = 0;
    explicit Echo(double seconds) : line(std::max<std::size_t>(1, samplesIn(seconds))) {}
    double read() const { return line[at]; }
    void write(double x) {
        line[at] = float(x);
        if (++at == line.size()) at = 0;
    }
};

// An all-pass filter: spreads a click over time, but keeps its tone.
struct Smear {
    Echo echo;
    explicit Smear(double seconds) : echo(seconds) {}
    double pass(double x) {
        // A click of 1 comes out as 0.62 at once, then 0.616 and -0.382 after one and two delays.
        const double late = echo.read(), in = x - 0.62 * late;
        echo.write(in);
        return late + 0.62 * in;
    }
};

// The low-pass filter that lets the echoes' 5 kHz die away in `treble` seconds, while all else takes `ring`.
Softener damperFor(double length, const HallSize& hall) {
    const double extra = std::pow(10.0, -3 * length * (1 / hall.treble - 1 / hall.ring));
    const double w = fullTurn * 5000 / sampleRate;
    double low = 0, high = 0.98;
    for (int step = 0; step < 30; ++step) {
        // Halves the range thirty times, as a larger `keep` passes less at 5 kHz. If `treble` is
        // no shorter than `ring`, `low` stays 0 and nothing is damped.
        const double keep = (low + high) / 2;
        const double passed = (1 - keep) / std::sqrt(1 - 2 * keep * std::cos(w) + keep * keep);
        (passed > extra ? low : high) = keep;
    }
    Softener damper;
    damper.keep = low;
    return damper;
}

// Every echo feeds every other one.
void mingle(std::array<double, echoCount>& x) {
    // Sums and differences over spans 1, 2, 4 and 8 bring each input into each output. This needs
    // a power of two as echoCount.
    for (std::size_t span = 1; span < echoCount; span *= 2)
        for (std::size_t i = 0; i < echoCount; ++i)
            if (!(i & span)) {
                const double a = x[i], b = x[i | span];
                x[i] = a + b;
                x[i | span] = a - b;
            }
}

}

void addHall(const Stereo& send, const HallSize& hall, double amount, Stereo& out) {
    constexpr std::array<double, echoCount> seconds = {0.0199, 0.0227, 0.0251, 0.0283, 0.0317, 0.0353, 0.0389, 0.0431,
                                                       0.0467, 0.0503, 0.0547, 0.0593, 0.0641, 0.0689, 0.0743, 0.0797};
    std::vector<Echo> echoes;
    std::array<double, echoCount> roundGain{};
    std::array<Softener, echoCount> dampers;
    for (std::size_t i = 0; i < echoCount; ++i) {
        const double length = seconds[i] * hall.size;
        echoes.emplace_back(length);
        // A 50 ms echo with a ring of 2 s keeps 0.841 per round; 40 rounds make 0.001, or -60 dB.
        roundGain[i] = std::pow(10.0, -3 * length / hall.ring);
        dampers[i] = damperFor(length, hall);
    }
    std::array<Smear, 4> leftSmears{Smear(0.0047), Smear(0.0083), Smear(0.0127), Smear(0.0191)};
    std::array<Smear, 4> rightSmears{Smear(0.0051), Smear(0.0077), Smear(0.0137), Smear(0.0181)};
    Echo leftGap(0.018 * hall.size), rightGap(0.021 * hall.size);
    Filter leftHighPass, rightHighPass;  // low notes would only rumble
    leftHighPass.high(170, 0.6);
    rightHighPass.high(170, 0.6);

    for (std::size_t n = 0; n < send.size(); ++n) {
        double left = leftGap.read(), right = rightGap.read();
        leftGap.write(leftHighPass.pass(send.left[n]));
        rightGap.write(rightHighPass.pass(send.right[n]));
        for (Smear& smear : leftSmears) left = smear.pass(left);
        for (Smear& smear : rightSmears) right = smear.pass(right);

        std::array<double, echoCount> x;
        for (std::size_t i = 0; i < echoCount; ++i) x[i] = dampers[i].pass(echoes[i].read()) * roundGain[i];
        double wetLeft = 0.4 * left, wetRight = 0.4 * right;
        for (std::size_t i = 0; i < echoCount; i += 4) {
            wetLeft += x[i] - x[i + 2];
            wetRight += x[i + 1] - x[i + 3];
        }
        mingle(x);
        // mingle() makes the energy sixteenfold, so 0.25 (one over the root of echoCount) restores
        // it; only damping and roundGain then shrink the sound.
        for (std::size_t i = 0; i < echoCount; ++i) echoes[i].write(x[i] * 0.25 + (i % 2 ? right : left) * 0.36);
        out.left[n] += float(amount * wetLeft);
        out.right[n] += float(amount * wetRight);
    }
}

}
