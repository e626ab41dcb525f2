/*
 * Reads a recording one stretch at a time, separates its left and right samples, and prints a row
 * for each stretch with its loudness, its peak and the number of samples at or beyond full scale.
 */
#include "content/builder/Commands.h"
#include "content/sound/Mastering.h"

#include <cstdio>
#include <fstream>

namespace content {

void measureRecording(const std::string& file, double seconds) {
    using namespace sound;
    if (samplesIn(seconds) == 0) fail("a stretch needs some seconds");
    std::ifstream in(file, std::ios::binary);
    if (!in) fail(file + " can't be read");
    std::printf("   from  loudest 0.4 s    peak  clipped\n");
    for (int stretch = 0; in; ++stretch) {
        std::vector<float> samples(samplesIn(seconds) * 2);
        in.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(float)));
        // The last stretch may be shorter: 80 bytes read are 10 pairs of samples.
        Stereo heard(std::size_t(in.gcount()) / (2 * sizeof(float)));
        float peak = 0;
        int clipped = 0;
        for (std::size_t i = 0; i < heard.size() * 2; ++i) {
            (i % 2 ? heard.right : heard.left)[i / 2] = samples[i];
            peak = std::max(peak, std::abs(samples[i]));
            clipped += std::abs(samples[i]) >= 1;
        }
        // A recording that ends exactly with a stretch causes one more read, which gets nothing.
        if (heard.size() == 0) break;
        std::printf("%5.0f s   %6.1f LUFS   %5.2f  %7d\n", stretch * seconds, loudestMoment(heard, 0.4), peak, clipped);
    }
}

}
