#include "qkgame/view/scene/states/action/JumpCurve.h"

#include "qkgame/define/StateConsts.h"

// For a start above any normal jump. In all others the curve's middle would be too low, and another weight is computed.
static constexpr double firstJumpWeight = 0.0007, secondJumpWeight = 0.0008;
static constexpr double highestPeak = 130;
static constexpr double riseShare = 0.3;      // the part of the curve's time in which the figure rises
static constexpr double maxShortening = 0.3;  // a jump that starts in the air is shorter by up to this part

JumpCurve::JumpCurve(double jumpTime, float startHeight, bool secondJump) : startHeight_(startHeight) {
    double peak = secondJump ? StateConsts::JumpHeight2 : StateConsts::JumpHeight;
    double shortening = maxShortening * jumpTime * std::min(startHeight / peak, 1.0);
    curveTime_ = (jumpTime - shortening) * 1000;

    double timeSquared = curveTime_ * curveTime_;
    weight_ = secondJump ? secondJumpWeight : firstJumpWeight;
    double midHeight = startHeight - weight_ * timeSquared / 4;
    if (midHeight < peak) weight_ = -2 * (2 * peak - startHeight) / timeSquared;
    else if (midHeight > highestPeak) weight_ = -2 * (2 * highestPeak - startHeight) / timeSquared;
}

float JumpCurve::heightAt(double seconds) const {
    // The first half of the parabola is passed during the rise.
    double time = seconds * 1000, riseTime = riseShare * curveTime_;
    double along = time < riseTime ? time / (2 * riseShare) : curveTime_ / 2 + (time - riseTime) / (2 - 2 * riseShare);
    return float(startHeight_ + weight_ * (along - curveTime_) * along);
}
