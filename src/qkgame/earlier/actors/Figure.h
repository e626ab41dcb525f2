#pragma once
// The models that make up a role. The mount is drawn behind and in front of its rider, and only walks or stands. Mount
// and jumps lift the rider with clothes and weapon; the mount and the shadows stay on the ground.

#include "platform/base/Loop.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/ModelAnimationRo.h"

namespace earlier {

class Figure {
public:
    enum Part { shadow, horseBack, horseStand, wing, swimBody, body, weapon, horseFront, partCount };

    explicit Figure(engine::Node& role);

    // Model 0 removes the part. A new part joins the current action. Returns whether anything has changed.
    bool wear(Part part, int model);
    ModelRo* get(Part part) const { return parts_[part].get(); }
    engine::Node& layerOf(Part part) const;
    engine::Node& rider() const { return *rider_; }    // rises with the mount and in jumps
    engine::Node& ground() const { return *ground_; }  // stays on the ground
    void setFeet(Vec2 toMiddle);                       // offset from the feet to the middle of the pictures

    // ---- what decides which parts show. Changes apply from the next play() on.
    BattleDefine::RideState ride = BattleDefine::ROLE_RIDE_STATE_DOWN;
    bool swims = false, dashes = false;
    bool isTransformed = false;  // into another figure; the shadow is round
    bool horseMoves = false;     // the mount plays its walk, whatever its rider does
    bool wingMasked = false;
    BattleDefine::ModelAction hop{};  // the rider's action during mounting or dismounting; replaces all others
    std::optional<BattleDefine::RideState> rideOfFadingMount;  // set while the old mount fades: how the figure rode it
    float attackSeconds = 0;                                   // 0: an attack lasts as long as its pictures say

    void play(BattleDefine::ModelAction action, BattleDefine::Direction direction, Loop loop, Call<void()> onEnd = {});
    void replay();                                                    // applies changes of these members at once
    BattleDefine::ModelAction action() const { return now_.action; }  // 0: none yet
    bool isLooping() const { return now_.loop == Loop::yes; }
    AnimationRo* seenBody() const;
    bool hasPictures(Part part, BattleDefine::ModelAction action) const;

    void lift(float height);  // raises the rider above the ground
    float height() const { return height_; }
    void shiftAside(float distance);                   // moves the rider sideways, for flying in from that side
    void leaveMount(bool leaves);                      // hides the mount during a flight to another map
    void appearMount(float seconds);                   // from slightly transparent
    void fadeMount(float seconds);                     // to slightly transparent
    void fadeMountInAir(float rising, float falling);  // the mount is nearly invisible at the top of a jump
    void mask(bool rider, bool mount);                 // hides and stops the rider or the mount
    void maskAll(bool masked) { mask(masked, masked); }
    bool isRiderMasked() const { return riderMasked_; }
    bool isMountMasked() const { return mountMasked_; }

private:
    struct Play {
        BattleDefine::ModelAction action{};
        BattleDefine::Direction direction = BattleDefine::DIRECTION_DOWN;
        Loop loop = Loop::yes;
    };
    bool usesSwimBody() const { return swims && !dashes && ride != BattleDefine::ROLE_RIDE_STATE_STAND; }
    bool shows(Part part) const;
    void playPart(Part part, Call<void()> onEnd);
    void playMount(Part part);
    void placeWing(ModelRo& wing);
    void keepInStep();

    std::array<Ref<ModelRo>, partCount> parts_;
    std::array<int, partCount> models_{};
    Ref<engine::Node> ground_, back_, rider_, front_;
    Ref<BaseRo> roundShadow_;
    Vec2 toMiddle_;
    Play now_;
    float height_ = 0, aside_ = 0;
    bool riderMasked_ = false, mountMasked_ = false, hasLeftMount_ = false;
};

}
