/*
 * Measures loudness and evens out finished sounds. Both measurements start from the filtered
 * energy of short blocks: one averages over the whole sound and skips quiet parts, the other seeks
 * the strongest stretch. The remaining functions change the sound in place, by a plain factor, by
 * a gain that dips around peaks, or by folding the end onto the start.
 */
#include "content/sound/Mastering.h"

namespace content::sound {

namespace {

// The energy of each block, after the standard's filter that imitates the ear.
std::vector<double> weighedBlocks(const Stereo& sound, std::size_t block) {
    // Rounded up, so a last, partial block counts too; it is still divided by the full length, as
    // if silence followed.
    std::vector<double> energy((sound.size() + block - 1) / block);
    for (const Samples* side : {&sound.left, &sound.right}) {
        Filter head, floor;  // coefficients for 44.1 kHz
        head.set(1.530841230, -2.650979995, 1.169079079, 1, -1.663655113, 0.712595428);
        floor.set(1, -2, 1, 1, -1.989169673, 0.989199035);
        for (std::size_t n = 0; n < side->size(); ++n) {
            const double x = floor.pass(head.pass((*side)[n]));
            energy[n / block] += x * x / double(block);
        }
    }
    return energy;
}

// The lower bound keeps silence finite, at -120.691 dB.
double decibel(double energy) { return -0.691 + 10 * std::log10(std::max(energy, 1e-12)); }

}

double loudnessOf(const Stereo& sound) {
    const std::vector<double> blocks = weighedBlocks(sound, samplesIn(0.1));
    std::vector<double> windows;  // 400 ms each, overlapping
    // Windows start every 100 ms. A sound of fewer than four blocks has none and is reported as
    // silence.
    for (std::size_t i = 0; i + 4 <= blocks.size(); ++i)
        windows.push_back((blocks[i] + blocks[i + 1] + blocks[i + 2] + blocks[i + 3]) / 4);
    double gate = -70, mean = 0;
    for (int pass = 0; pass < 2; ++pass) {  // first leaves out silence, then also quiet passages
        double sum = 0;
        int count = 0;
        for (double window : windows)
            if (decibel(window) > gate) {
                sum += window;
                ++count;
            }
        mean = count ? sum / count : 0;
        gate = decibel(mean) - 10;
    }
    return decibel(mean);
}

double loudestMoment(const Stereo& sound, double window) {
    const std::vector<double> blocks = weighedBlocks(sound, samplesIn(0.01));
    const std::size_t span = std::size_t(window / 0.01);
    double sum = 0, max = 0;
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        sum += blocks[i] - (i >= span ? blocks[i - span] : 0.0);
        // Divides by the full span even near the start, so 50 ms of sound in a 200 ms window
        // measures 6 dB less than a steady one. `window` must be at least 0.01, or `span` is 0.
        max = std::max(max, sum / double(span));
    }
    return decibel(max);
}

// `gain` is a factor, not dB: 0.5 lowers the sound by 6 dB.
void amplify(Stereo& sound, double gain) {
    for (Samples* side : {&sound.left, &sound.right})
        for (float& x : *side) x = float(x * gain);
}

void limitPeaks(Stereo& sound, double ceiling, bool loops) {
    constexpr std::size_t block = 64;
    constexpr int reach = 6;  // blocks of look-ahead
    const int count = int((sound.size() + block - 1) / block);
    const auto wrapped = [&](int i) {
        return std::size_t(loops ? (i % count + count) % count : std::clamp(i, 0, count - 1));
    };
    std::vector<double> need(std::size_t(count), 1.0), held(need), gain(need);
    for (std::size_t n = 0; n < sound.size(); ++n) {
        const double peak = std::max(std::abs(sound.left[n]), std::abs(sound.right[n]));
        if (peak > ceiling) need[n / block] = std::min(need[n / block], ceiling / peak);
    }
    // The minimum reaches one block further than the average below, because each sample blends the
    // gains of its own block and the next. Both averages then hold only values that already
    // respect this block's peak, so no blend exceeds its `need`.
    for (int i = 0; i < count; ++i)
        for (int k = -reach - 1; k <= reach + 1; ++k)
            held[std::size_t(i)] = std::min(held[std::size_t(i)], need[wrapped(i + k)]);
    for (int i = 0; i < count; ++i) {
        double sum = 0;
        for (int k = -reach; k <= reach; ++k) sum += held[wrapped(i + k)];
        gain[std::size_t(i)] = sum / (2 * reach + 1);
    }
    for (std::size_t n = 0; n < sound.size(); ++n) {
        const int i = int(n / block);
        const double part = double(n % block) / block;
        const double g = gain[std::size_t(i)] * (1 - part) + gain[wrapped(i + 1)] * part;
        sound.left[n] = float(sound.left[n] * g);
        sound.right[n] = float(sound.right[n] * g);
    }
}

void foldTail(Stereo& sound, double seconds) {
    const std::size_t length = samplesIn(seconds), fade = samplesIn(0.5);
    for (Samples* side : {&sound.left, &sound.right}) {
        for (std::size_t n = length; n < side->size(); ++n) {
            // Falls from 1 to 0 over the last half second, so that a tail still ringing there
            // doesn't break off.
            const double rest = double(side->size() - n) / double(fade);
            (*side)[n - length] += float((*side)[n] * smooth(0, 1, rest));
        }
        side->resize(length);
    }
}

}
