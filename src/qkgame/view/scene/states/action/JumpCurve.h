#pragma once
// How high a jumper is at each moment. He rises quickly and falls slowly, and who starts in the air is down again
// sooner. Back at the height of his start he goes on falling.

class JumpCurve {
public:
    JumpCurve() = default;
    JumpCurve(double jumpTime, float startHeight, bool secondJump);

    float heightAt(double seconds) const;
    bool comesDown() const { return weight_ < 0; }  // not so for who starts above the top of his jump

private:
    double startHeight_ = 0;
    double curveTime_ = 1;  // milliseconds
    double weight_ = 0;     // pixels by milliseconds squared
};
