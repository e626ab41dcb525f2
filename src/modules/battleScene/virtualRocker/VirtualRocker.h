#pragma once

#include "modules/battleScene/virtualRocker/VirtualRockerUI.h"

// Sees every finger before the scene does, and picks the one that steers the joystick. One that comes down on the stick
// is the stick's at once; one that comes down near it is the world's until it turns out to be a drag. So the scene is
// free for a second finger on a skill.
class VirtualRocker : public HudPiece {
public:
    void build() override;
    void onHide() override;

    bool touch(const TouchRecord& touch);  // true: this finger is the joystick's alone
    static bool checkInStartTouchArea(Vec2 point);
    static bool checkInFullRockerArea(Vec2 point);

private:
    bool began(const TouchRecord& touch);
    bool moved(Vec2 at);
    bool ended();
    bool isUsable() const;

    struct Finger {
        int id;
        Vec2 beginPoint;
        bool isPending;  // it has yet to move
        bool isTaken;
    };
    std::optional<Finger> finger_;
    VirtualRockerUI* stick_ = nullptr;
};
