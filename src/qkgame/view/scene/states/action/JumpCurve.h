#pragma once
// The height of a jumping figure at each moment. It rises quickly and falls slowly. A jump that starts in the air has a
// shorter curve, and falls on below its starting height.

class JumpCurve {
public:
    JumpCurve() = default;
    JumpCurve(double jumpTime, float startHeight, bool secondJump);

    float heightAt(double seconds) const;
    bool comesDown() const { return weight_ < 0; }  // false: from a high start, the curve may stay in the air

private:
    double startHeight_ = 0;
    double curveTime_ = 1;  // milliseconds
    double weight_ = 0;     // pixels per millisecond squared
};
