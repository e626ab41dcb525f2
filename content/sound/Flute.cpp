// A bamboo flute. Filters smooth the steps of pitch and breath between notes. A stronger breath gives a brighter tone.
// Noise from the air resonates in the tube.
#include <array>

#include "content/sound/Instruments.h"

namespace content::sound {

namespace {

constexpr int harmonicCount = 9;
// Level of each harmonic in dB when blown softly, and what full breath adds.
constexpr std::array<double, harmonicCount> softTone = {0, -15, -19, -31, -37, -46, -52, -58, -64};
constexpr std::array<double, harmonicCount> breathTone = {0, 10, 11, 17, 20, 25, 27, 29, 30};

// A value that varies slowly, at random.
class Drift {
public:
    Drift(Dice& dice, double hertz)
        : dice_(dice), soft_(hertz), softer_(hertz), scale_(std::sqrt(2.0 * sampleRate / 32 / (fullTurn * hertz))) {
        soft_.keep = softer_.keep = std::exp(-fullTurn * hertz * 32 / sampleRate);
    }
    double next() { return softer_.pass(soft_.pass(dice_.around(scale_ * 1.7))); }

private:
    Dice& dice_;
    Softener soft_, softer_;
    double scale_;
};

}

void playFlute(const Notes& line, Dice dice, Stereo& out) {
    if (line.empty()) return;
    Softener glide(34), glide2(34), lungs(5.5), lungs2(14), tube(5200), chest(500);
    Samples column(2048);  // the air column, colours the breath noise
    Drift pitchDrift(dice, 2.0), breathDrift(dice, 3.5), rateDrift(dice, 0.6);
    std::array<double, harmonicCount> level{};
    std::array<Drift, 3> shimmer{Drift(dice, 5), Drift(dice, 6), Drift(dice, 7)};
    double phase = 0, wave = 0, hertz = 440, breath = 0, chiff = 1, wobble = 0, puff = 0;
    glide.value = glide2.value = line.front().pitch;

    std::size_t i = 0;
    const std::size_t end = std::min(out.size(), samplesIn(line.back().start + line.back().length + 1.0));
    for (std::size_t n = samplesIn(line.front().start); n < end; ++n) {
        const double now = n / sampleRate;
        while (i + 1 < line.size() && now >= line[i + 1].start - 0.015) {
            const bool rested = line[i + 1].start > line[i].start + line[i].length + 0.05;
            ++i;
            chiff = rested ? 1.0 : 0.35;
            if (rested) glide.value = glide2.value = line[i].pitch;
        }
        const Note& note = line[i];
        const double since = now - note.start, left = note.length - since;
        const bool tied = i + 1 < line.size() && line[i + 1].start < note.start + note.length + 0.05;

        // Between notes that aren't tied, the breath stops for a moment.
        double want = left > (tied ? 0.0 : 0.09) ? 0.35 + 0.65 * (note.force + note.growth * since / note.length) : 0.0;
        want *= 0.86 + 0.14 * std::sin(std::numbers::pi * std::clamp(since / std::max(note.length, 0.7), 0.0, 1.0));
        if (tied && left < 0.035) want *= 0.55;
        const double air = lungs2.pass(lungs.pass(want));

        if (n % 32 == 0) {
            // After a rest, a note starts below its pitch.
            const double scoop = i == 0 || note.start > line[i - 1].start + line[i - 1].length + 0.05
                                     ? -0.4 * std::exp(-since / 0.05)
                                     : 0.0;
            const double slide = note.slideFrom * (1 - smooth(0, 1, (since - 0.04) / 0.14));
            const double depth = (note.shake ? 0.25 : 0.12) * smooth(0, 1, (since - 0.28) / 0.7);
            wobble += fullTurn * (4.9 + 0.35 * rateDrift.next()) * 32 / sampleRate;
            const double vibrato = std::sin(wobble) * depth;
            breath = air * (1 + 0.045 * breathDrift.next() + 0.75 * vibrato);
            hertz = hertzOf(glide2.value + scoop + slide + vibrato + 0.035 * pitchDrift.next() + 0.12 * (breath - 0.6));
            for (int h = 0; h < harmonicCount; ++h) {
                const double change = h > 0 && h < 4 ? 1.3 * shimmer[std::size_t(h - 1)].next() : 0;
                const double fade = smooth(0, 1, (11000 - hertz * (h + 1)) / 4000);
                level[std::size_t(h)] =
                    fade * gainOf(softTone[std::size_t(h)] + breathTone[std::size_t(h)] * breath + change);
            }
            level[1] *= 1 + 1.1 * chiff;  // the octave is louder when a note begins
            puff = chiff;
            chiff *= 0.982;
        }
        glide2.pass(glide.pass(note.pitch));

        phase += hertz / sampleRate;
        phase -= std::floor(phase);
        const double turn = 2 * std::cos(fullTurn * phase);
        double before = 0, sine = std::sin(fullTurn * phase);
        wave = 0;
        for (double strength : level) {
            wave += strength * sine;
            const double after = turn * sine - before;
            before = sine;
            sine = after;
        }
        const double hiss = dice.around(1.0), rustle = hiss - chest.pass(hiss);
        const std::size_t period = std::size_t(sampleRate / hertz);
        const double inside = tube.pass(rustle + 0.82 * column[(n - period) & 2047]);
        column[n & 2047] = float(inside);
        const double sound =
            0.21 * std::pow(breath, 1.5) * wave + inside * (0.013 * breath + 0.075 * puff * std::sqrt(breath));
        out.left[n] += float(sound);
        out.right[n] += float(sound);
    }
}

}
