#include "platform/engine/Limiter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

static constexpr int framesPerBlock = 128;  // 3 ms
static constexpr float recovery = 1.01f;    // growth of the gain per block: it doubles in 0.2 s

Limiter::Limiter(int channels) : blockSize_(std::size_t(framesPerBlock * channels)), waiting_(2 * blockSize_) {}

void Limiter::process(float* samples, std::size_t count) {
    for (float* sample = samples; sample != samples + count; ++sample) {
        peak_ = std::max(peak_, std::abs(*sample));
        *sample = std::exchange(waiting_[at_], *sample) * gain_;
        gain_ += step_;
        if (++at_ % blockSize_ == 0) endBlock();
    }
}

// While the next block is output, the gain moves evenly to a value that keeps that block and the one after it within
// the ceiling.
void Limiter::endBlock() {
    at_ %= waiting_.size();
    float allowed = peak_ > ceiling ? ceiling / peak_ : 1;
    gain_ = goal_;
    goal_ = std::min({gain_ * recovery, std::exchange(allowed_, allowed), allowed});
    step_ = (goal_ - gain_) / float(blockSize_);
    peak_ = 0;
}

}  // namespace engine
