#pragma once
// Keeps what is heard below the level at which it would clip. Around a loud moment everything is turned down, beginning
// a little before it, and comes back slowly. All else passes as it is, six milliseconds late.

#include <cstddef>
#include <vector>

namespace engine {

class Limiter {
public:
    static constexpr float ceiling = 0.9f;

    explicit Limiter(int channels);
    void pass(float* samples, std::size_t count);  // of all channels in turn; any number at a time

private:
    void endBlock();

    std::size_t blockSize_, at_ = 0;
    std::vector<float> waiting_;  // two blocks: the one that goes out next, and the one that comes in behind it
    float peak_ = 0;              // of the one that comes in
    float allowed_ = 1;           // the gain with which the one before it doesn't pass the ceiling
    float gain_ = 1, goal_ = 1, step_ = 0;
};

}  // namespace engine
