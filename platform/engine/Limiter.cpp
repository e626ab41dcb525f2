#include "platform/engine/Limiter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

static constexpr int framesPerBlock = 128;  // 3 ms
static constexpr float recovery = 1.01f;    // what the gain may rise by in a block: to the double in 0.2 s

Limiter::Limiter(int channels) : blockSize_(std::size_t(framesPerBlock * channels)), waiting_(2 * blockSize_) {}

void Limiter::pass(float* samples, std::size_t count) {
    for (float* sample = samples; sample != samples + count; ++sample) {
        peak_ = std::max(peak_, std::abs(*sample));
        *sample = std::exchange(waiting_[at_], *sample) * gain_;
        gain_ += step_;
        if (++at_ % blockSize_ == 0) endBlock();
    }
}

// The gain moves evenly through the block that goes out next, to where neither that one nor the one behind it passes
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
