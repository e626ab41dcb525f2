#pragma once
// The height of a jumping figure at each moment. It rises quickly and falls slowly. If it starts in the air, it lands
// sooner. If it then passes the height of its start, it goes on falling.

class JumpCurve {
public:
    JumpCurve() = default;
    JumpCurve(double jumpTime, float startHeight, bool secondJump);

    float heightAt(double seconds) const;
    bool comesDown() const { return weight_ < 0; }  // false if the jump starts above its usual peak

private:
    double startHeight_ = 0;
    double curveTime_ = 1;  // milliseconds
    double weight_ = 0;     // pixels per millisecond squared
};
