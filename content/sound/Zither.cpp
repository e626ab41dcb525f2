// Plucked zither. Each string is a delay line that feeds itself (a travelling wave), in two planes: one drives the
// sound board hard and dies soon, the other sings on. Vibrato presses the string, so it only raises the pitch.
#include <map>

#include "content/sound/Instruments.h"

namespace content::sound {

namespace {

constexpr int maxPeriod = 4096;  // longest period that fits, a power of two

// The wave on one string in one plane.
class TravellingWave {
public:
    TravellingWave(double hertz, double ringLow, double ringHigh) : buffer_(maxPeriod) {
        // Choose the loss per round trip so that the fundamental falls by 60 dB in `ringLow` seconds, and 5 kHz in
        // `ringHigh` seconds.
        const double atFundamental = std::pow(10.0, -3 / (hertz * ringLow)),
                     atHigh = std::pow(10.0, -3 / (hertz * ringHigh));
        double low = 0, high = 0.95;
        for (int i = 0; i < 40; ++i) {
            keep_ = (low + high) / 2;
            (strength(5000) / strength(hertz) > atHigh / atFundamental ? low : high) = keep_;
        }
        gain_ = std::min(atFundamental / strength(hertz), 0.99998);
        const double w = fullTurn * hertz / sampleRate;
        filterDelay_ = std::atan2(keep_ * std::sin(w), 1 - keep_ * std::cos(w)) / w;
    }
    double step(double period, double push, double sustain) {
        const double back = period - filterDelay_;
        const int whole = int(back);
        const double f = back - whole;
        const auto at = [&](int i) { return double(buffer_[std::size_t(head_ - whole - i) & (maxPeriod - 1)]); };
        const double a = at(-1), b = at(0), c = at(1), d = at(2);  // cubic interpolation between samples
        const double read = -f * (f - 1) * (f - 2) / 6 * a + (f + 1) * (f - 1) * (f - 2) / 2 * b -
                            (f + 1) * f * (f - 2) / 2 * c + (f + 1) * f * (f - 1) / 6 * d;
        soft_ = read + keep_ * (soft_ - read);
        buffer_[std::size_t(head_++) & (maxPeriod - 1)] = float(soft_ * gain_ * sustain + push);
        return soft_;
    }

private:
    double strength(double hertz) const {
        const double w = fullTurn * hertz / sampleRate;
        return (1 - keep_) / std::sqrt(1 - 2 * keep_ * std::cos(w) + keep_ * keep_);
    }
    Samples buffer_;
    int head_ = maxPeriod;
    double keep_ = 0, gain_ = 1, filterDelay_ = 0, soft_ = 0;
};

struct Pluck {
    std::size_t at;
    double force;
    const Note* note;
};

double bendOf(const Note& note, double since, double wobble) {
    double bend = 0.05 * note.force * std::exp(-since / 0.12);  // a hard pluck stretches the string
    if (note.slideFrom != 0) bend += note.slideFrom * (1 - smooth(0, 1, (since - 0.05) / 0.16));
    if (note.shake)
        bend += 0.38 * smooth(0, 1, (since - 0.12) / 0.5) * (0.5 - 0.5 * std::cos(fullTurn * wobble * since));
    return bend;
}

// The sound of the hand: the tick of the nail, and the push that makes the wooden box thump.
void addTouch(const Pluck& pluck, double strength, Dice& dice, Samples& out) {
    Filter nail;
    nail.band(3600 + dice.around(500), 1.1);
    const std::size_t push = samplesIn(0.006), length = std::min(samplesIn(0.012), out.size() - pluck.at);
    for (std::size_t n = 0; n < length; ++n) {
        const double tick = 0.9 * std::exp(-double(n) / samplesIn(0.0018)) * nail.pass(dice.around(1.0));
        const double thump = n < push ? 0.35 * std::sin(fullTurn * double(n) / double(push)) : 0.0;
        out[pluck.at + n] += float(strength * (tick + thump));
    }
}

// The plectrum's push on the string, sample by sample. A plucked string starts with a sharp corner, which a soft
// pluck rounds off. `notch`: how long the corner takes to the string's end and back.
std::vector<double> pushesOf(const Pluck& pluck, double hertz, double strength, std::size_t notch, Dice& dice) {
    Softener corner(1700 + 6500 * pluck.force * pluck.force), round(1.6 * hertz + 950), rasp(3500);
    std::vector<double> pushes(notch + samplesIn(0.012));
    for (std::size_t n = 0; n < pushes.size(); ++n) {
        const double scrape = n < samplesIn(0.004) ? rasp.pass(dice.around(0.12)) : 0;
        pushes[n] = corner.pass(round.pass((n == 0 ? 14.0 : 0.0) + scrape)) * strength;
    }
    for (std::size_t n = pushes.size(); n-- > notch;) pushes[n] -= pushes[n - notch];
    return pushes;
}

void ringString(double pitch, const std::vector<Pluck>& plucks, Dice& dice, Samples& out) {
    const double detune = dice.around(0.025), hertz = hertzOf(pitch + detune);
    const double ring = std::clamp(5.0 * std::pow(294 / hertz, 0.75), 1.0, 9.0);
    TravellingWave singing(hertz, ring, 0.55), driving(hertz * 1.0004, ring * 0.3, 0.3);
    const double place = 0.11 + dice.upTo(0.03);  // where along the string it is plucked

    for (std::size_t i = 0; i < plucks.size(); ++i) {
        const Pluck& pluck = plucks[i];
        const std::size_t next = i + 1 < plucks.size() ? plucks[i + 1].at : out.size();
        // Players damp low strings after a while, so that chords don't blur.
        const double muted = pitch < 62 ? pluck.note->length + 0.8 : ring;
        const std::size_t end = std::min({next, out.size(), pluck.at + samplesIn(std::min(ring * 1.1, muted + 2))});
        const double period = sampleRate / hertz;
        const std::size_t notch = std::size_t(period * (place + dice.around(0.01)));
        const double strength = std::pow(pluck.force, 1.4) * (1 + dice.around(0.08)) * std::sqrt(period / 150);
        const double wobble = 5.0 + dice.around(0.3);
        if (pluck.at < out.size()) addTouch(pluck, pluck.note->roll ? strength / 2 : strength, dice, out);
        const std::vector<double> pushes = pushesOf(pluck, hertz, strength, notch, dice);
        const std::size_t driven = samplesIn(ring * 0.4);  // by then the driving plane is silent
        const double damped = std::exp(-period / (0.008 * sampleRate)), rested = std::exp(-period / (0.3 * sampleRate));
        double sustain = 1, bend = 0;
        for (std::size_t n = pluck.at; n < end; ++n) {
            const std::size_t since = n - pluck.at;
            if (since % 16 == 0) bend = std::exp2(-bendOf(*pluck.note, since / sampleRate, wobble) / 12);
            // The plectrum comes to rest on the string just before the next pluck.
            const bool held = next < out.size() && n + samplesIn(0.008) > next;
            sustain += ((held ? damped : since > samplesIn(muted) ? rested : 1.0) - sustain) * 0.01;
            const double push = since < pushes.size() ? pushes[since] : 0;
            double sound = 0.55 * singing.step(period * bend, push, sustain);
            if (since < driven) sound += 0.75 * driving.step(period * bend, push, sustain);
            out[n] += float(sound);
        }
    }
}

// Delays each frequency differently, like a sound board with many modes. Without it the string buzzes.
struct AllPass {
    Samples line;
    std::size_t at = 0;
    explicit AllPass(double seconds) : line(samplesIn(seconds)) {}
    double pass(double x) {
        const double late = line[at], in = x - 0.55 * late;
        line[at] = float(in);
        if (++at == line.size()) at = 0;
        return late + 0.55 * in;
    }
};

// The wooden box under the strings adds a few broad resonances.
void addBody(Samples& sound) {
    constexpr double modes[][3] = {{108, 9, 0.5},  {196, 12, 0.7},  {287, 14, 0.55}, {415, 14, 0.5},
                                   {590, 12, 0.4}, {870, 10, 0.35}, {1320, 8, 0.3},  {2100, 5, 0.25}};
    std::vector<Filter> box(std::size(modes));
    for (std::size_t i = 0; i < box.size(); ++i) box[i].band(modes[i][0], modes[i][1]);
    AllPass boards[] = {AllPass(0.00031), AllPass(0.00073), AllPass(0.00127), AllPass(0.00211)};
    Filter rumble, air;
    rumble.high(55);
    air.low(7500);
    for (float& sample : sound) {
        const double x = rumble.pass(sample);
        double y = x;
        for (AllPass& board : boards) y = board.pass(y);
        y *= 0.7;
        for (std::size_t i = 0; i < box.size(); ++i) y += modes[i][2] * box[i].pass(x);
        sample = float(air.pass(y));
    }
}

}

void playZither(const Notes& line, Dice dice, Stereo& out) {
    std::map<int, std::vector<Pluck>> strings;
    for (const Note& note : line) {
        auto& plucks = strings[int(std::lround(note.pitch))];
        if (!note.roll) {
            plucks.push_back({samplesIn(note.start), note.force, &note});
            continue;
        }
        // A rolled note: the thumb goes to and fro, and the sound swells a little.
        const double gap = 0.082;
        const int strokes = std::max(2, int(note.length / gap));
        for (int i = 0; i < strokes; ++i) {
            const double swell =
                0.52 + 0.25 * std::sin(std::numbers::pi * i / strokes) + (i == 0 ? 0.15 : 0) - (i % 2 ? 0.07 : 0);
            plucks.push_back(
                {samplesIn(note.start + i * note.length / strokes + dice.around(0.004)), note.force * swell, &note});
        }
    }
    Samples low(out.size()), high(out.size());  // low strings lie to the left, high ones to the right
    for (auto& [pitch, plucks] : strings) {
        std::sort(plucks.begin(), plucks.end(), [](const Pluck& a, const Pluck& b) { return a.at < b.at; });
        ringString(pitch, plucks, dice, pitch < 64 ? low : high);
    }
    addBody(low);
    addBody(high);
    for (std::size_t n = 0; n < out.size(); ++n) {
        out.left[n] += 0.8f * low[n] + 0.6f * high[n];
        out.right[n] += 0.6f * low[n] + 0.8f * high[n];
    }
}

}
