#pragma once
// Hanging parts: robes, sleeves, sashes, hair. They are simulated, so they need no keyframes.

#include "content/figures/Figure.h"

namespace content::figures {

struct Cloth {
    const Part* part = nullptr;
    int columns = 0, rows = 0;
    bool closed = false;
    std::vector<Vec3> points, before, rest;  // row by row, the first row is fixed
    const Vec3& at(int row, int column) const { return points[std::size_t(row * columns + column)]; }
};

// Calls `draw(pose, cloths, frame)` for every frame of the action.
template <class Draw>
void play(const Figure&, const Action&, Draw draw);

std::vector<Cloth> hangCloths(const Figure&, const Action&, const Pose&);
void moveCloths(const Figure&, std::vector<Cloth>&, const Action&, const Pose&);

// A part with `only ride` shows in ride_stand and ride_move, one with `only !dead` in all actions but dead.
inline bool isFor(const std::string& only, const Action& action) {
    return only.starts_with('!') ? !action.name.starts_with(only.substr(1)) : action.name.starts_with(only);
}

template <class Draw>
void play(const Figure& figure, const Action& action, Draw draw) {
    constexpr int steps = 5, calming = 40;  // simulation steps in one frame, and before the first one
    Pose pose = poseAt(figure, action, 0);
    std::vector<Cloth> cloths = hangCloths(figure, action, pose);
    for (int i = 0; i < calming; ++i) moveCloths(figure, cloths, action, pose);
    const int warmUp = action.loop ? std::max(1, 12 / action.frames) * action.frames : 0;
    for (int frame = -warmUp; frame < action.frames; ++frame) {
        for (int step = 0; step < steps; ++step) {
            const float now = float(frame + warmUp) + float(step) / steps;
            pose = poseAt(figure, action, std::fmod(now, float(action.frames)));
            if (frame > -warmUp || step > 0) moveCloths(figure, cloths, action, pose);
            if (step == 0 && frame >= 0) draw(pose, cloths, frame);
        }
    }
}

}
