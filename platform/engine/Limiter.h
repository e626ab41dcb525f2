#pragma once
// Keeps the sound below the level at which it would clip: turns it down shortly before a loud moment, and then slowly
// up again. All sound is delayed by six milliseconds.

#include <cstddef>
#include <vector>

namespace engine {

class Limiter {
public:
    static constexpr float ceiling = 0.9f;

    explicit Limiter(int channels);
    void process(float* samples, std::size_t count);  // interleaved samples of all channels; any number per call

private:
    void endBlock();

    std::size_t blockSize_, at_ = 0;
    std::vector<float> waiting_;  // two blocks: the next one to be output, and the one that is being filled
    float peak_ = 0;              // the loudest sample of the block that is being filled
    float allowed_ = 1;           // the highest gain at which the previous block stays below the ceiling
    float gain_ = 1, goal_ = 1, step_ = 0;
};

}  // namespace engine
