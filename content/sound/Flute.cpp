// A bamboo flute. Filters smooth the steps of pitch and breath between notes. A stronger breath gives a brighter tone.
// Noise from the air resonates in the tube.
#include <array>

#include "content/sound/Instruments.h"

namespace content::sound {

namespace {

constexpr int harmonicCount = 9;
// Level of each harmonic in dB when blown softly, and what full breath adds.
constexpr std::array<double, harmonicCount> softTone = {0, -15, -19, -31, -37, -46, -52, -58, -64};
// Scaled by the breath: the octave, at -15 dB when soft, reaches -10 dB at half breath and -5 dB
// at full, while the fundamental keeps its level.
constexpr std::array<double, harmonicCount> breathTone = {0, 10, 11, 17, 20, 25, 27, 29, 30};

// A value that varies slowly, at random.
class Drift {
public:
    // next() is called once per 32 samples, so `keep` is worked out anew for that slower rate. A
    // lower `hertz` smooths the noise more and so shrinks it, which `scale_` makes up for.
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

class Flute {
public:
    Flute(const Notes& line, Dice& dice) : line_(line), dice_(dice) {
        glide_.value = glide2_.value = line.front().pitch;
    }
    // Needs consecutive samples, because the filters, the phase and the column of air carry on
    // from the last call. Until the first multiple of 32 arrives, breath_ is 0 and the result is
    // silence.
    double play(std::size_t sample) {
        const double now = sample / sampleRate;
        moveOn(now);
        const double since = now - line_[i_].start, air = lungs2_.pass(lungs_.pass(breathAt(since)));
        if (sample % 32 == 0) shapeTone(since, air);
        glide2_.pass(glide_.pass(line_[i_].pitch));
        const double wave = waveNow();
        const double inside = rustle(sample);
        return 0.21 * std::pow(breath_, 1.5) * wave + inside * (0.013 * breath_ + 0.075 * puff_ * std::sqrt(breath_));
    }

private:
    bool isTiedToNext() const {
        return i_ + 1 < line_.size() && line_[i_ + 1].start < line_[i_].start + line_[i_].length + 0.05;
    }
    bool followsRest() const { return i_ == 0 || line_[i_].start > line_[i_ - 1].start + line_[i_ - 1].length + 0.05; }

    void moveOn(double now) {
        // The next note takes over 15 ms early, so `since` can be slightly negative. Notes must be
        // sorted by start; of several that start together, only the last is heard.
        while (i_ + 1 < line_.size() && now >= line_[i_ + 1].start - 0.015) {
            ++i_;
            chiff_ = followsRest() ? 1.0 : 0.35;
            if (followsRest()) glide_.value = glide2_.value = line_[i_].pitch;
        }
    }

    // Between notes that aren't tied, the breath stops for a moment.
    double breathAt(double since) const {
        const Note& note = line_[i_];
        const double left = note.length - since;
        const bool tied = isTiedToNext();
        // Force 0.5 without growth asks for 0.35 + 0.65 * 0.5 = 0.675. An untied note loses its
        // breath 90 ms before its end.
        double want = left > (tied ? 0.0 : 0.09) ? 0.35 + 0.65 * (note.force + note.growth * since / note.length) : 0.0;
        want *= 0.86 + 0.14 * std::sin(std::numbers::pi * std::clamp(since / std::max(note.length, 0.7), 0.0, 1.0));
        // A short dip separates tied notes. If the next one starts right at this one's end, the
        // dip lasts 20 ms, as moveOn() goes on 15 ms before that.
        if (tied && left < 0.035) want *= 0.55;
        return want;
    }

    // Pitch and harmonics for the next 32 samples.
    void shapeTone(double since, double air) {
        const Note& note = line_[i_];
        const double scoop = followsRest() ? -0.4 * std::exp(-since / 0.05) : 0.0;  // starts below its pitch
        // With slideFrom -2, the note stays two semitones low for 40 ms and arrives at 180 ms.
        const double slide = note.slideFrom * (1 - smooth(0, 1, (since - 0.04) / 0.14));
        const double depth = (note.shake ? 0.25 : 0.12) * smooth(0, 1, (since - 0.28) / 0.7);
        wobble_ += fullTurn * (4.9 + 0.35 * rateDrift_.next()) * 32 / sampleRate;
        const double vibrato = std::sin(wobble_) * depth;
        breath_ = air * (1 + 0.045 * breathDrift_.next() + 0.75 * vibrato);
        // Needs the new breath_: blowing harder also sharpens the note, by 0.048 semitones at
        // breath 1.
        hertz_ = hertzOf(glide2_.value + scoop + slide + vibrato + 0.035 * pitchDrift_.next() + 0.12 * (breath_ - 0.6));
        for (int h = 0; h < harmonicCount; ++h) {
            const double change = h > 0 && h < 4 ? 1.3 * shimmer_[std::size_t(h - 1)].next() : 0;
            // Harmonics fade out between 7 and 11 kHz, which keeps high notes from aliasing: the
            // ninth of 880 Hz, at 7920 Hz, has (11000 - 7920) / 4000 = 0.77 of the way left.
            const double fade = smooth(0, 1, (11000 - hertz_ * (h + 1)) / 4000);
            level_[std::size_t(h)] =
                fade * gainOf(softTone[std::size_t(h)] + breathTone[std::size_t(h)] * breath_ + change);
        }
        level_[1] *= 1 + 1.1 * chiff_;  // the octave is louder when a note begins
        puff_ = chiff_;
        chiff_ *= 0.982;
    }

    double waveNow() {
        phase_ += hertz_ / sampleRate;
        phase_ -= std::floor(phase_);
        // sin((k+1)x) = 2 cos(x) sin(kx) - sin((k-1)x), so one sine and one cosine yield all the
        // harmonics.
        const double turn = 2 * std::cos(fullTurn * phase_);
        double before = 0, sine = std::sin(fullTurn * phase_), wave = 0;
        for (double strength : level_) {
            wave += strength * sine;
            const double after = turn * sine - before;
            before = sine;
            sine = after;
        }
        return wave;
    }

    // The breath's noise, coloured by the column of air in the tube.
    double rustle(std::size_t sample) {
        const double hiss = dice_.around(1.0), bright = hiss - chest_.pass(hiss);
        const std::size_t period = std::size_t(sampleRate / hertz_);
        // Feeds back what sounded one period ago, 100 samples at 44.1 kHz and 440 Hz. The mask
        // also holds when `sample - period` wraps below zero, but the period must stay under 2048.
        // A factor of 1 or more could let the noise build up.
        const double inside = tube_.pass(bright + 0.82 * column_[(sample - period) & 2047]);
        column_[sample & 2047] = float(inside);
        return inside;
    }

    const Notes& line_;
    Dice& dice_;
    std::size_t i_ = 0;  // the note that sounds now
    Softener glide_{34}, glide2_{34}, lungs_{5.5}, lungs2_{14}, tube_{5200}, chest_{500};
    Samples column_ = Samples(2048);
    // These draw from dice_, so they must be declared after it: members are initialised in that
    // order.
    Drift pitchDrift_{dice_, 2.0}, breathDrift_{dice_, 3.5}, rateDrift_{dice_, 0.6};
    std::array<Drift, 3> shimmer_{Drift(dice_, 5), Drift(dice_, 6), Drift(dice_, 7)};
    std::array<double, harmonicCount> level_{};
    double phase_ = 0, hertz_ = 440, breath_ = 0, wobble_ = 0;
    double chiff_ = 1, puff_ = 0;  // the noise of a note's beginning
};

}

void playFlute(const Notes& line, Dice dice, Stereo& out) {
    if (line.empty()) return;
    Flute flute(line, dice);
    // One more second lets the breath and the noise in the tube die away.
    const std::size_t end = std::min(out.size(), samplesIn(line.back().start + line.back().length + 1.0));
    for (std::size_t n = samplesIn(line.front().start); n < end; ++n) {
        const double sound = flute.play(n);
        out.left[n] += float(sound);
        out.right[n] += float(sound);
    }
}

}
