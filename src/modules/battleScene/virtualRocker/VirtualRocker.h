#pragma once

#include "modules/battleScene/virtualRocker/VirtualRockerUI.h"

// Gets all touches before the scene, and finds the one that steers the joystick. A touch on the stick belongs to it at
// once. A touch near it goes to the scene, until it turns out to be a drag. Other fingers can use skills meanwhile.
class VirtualRocker : public HudPiece {
public:
    void build() override;
    void onHide() override;

    bool touch(const TouchRecord& touch);  // true: the scene must not get this touch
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
        bool isPending;  // began near the stick, and hasn't moved yet
        bool isTaken;    // steers the stick
    };
    std::optional<Finger> finger_;
    VirtualRockerUI* stick_ = nullptr;
};
