#pragma once
// What a role is drawn from: models that all play the same action, the mount behind and before its rider. The rider and
// what he wears are lifted by his mount and by jumps; the mount and the shadows stay on the ground.

#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/ModelAnimationRo.h"

namespace earlier {

class Figure {
public:
    enum Part { shadow, horseBack, horseStand, wing, swimBody, body, weapon, horseFront, partCount };

    explicit Figure(engine::Node& role);

    // 0 takes the part away. A new one takes up what the others are doing. Whether anything has changed.
    bool wear(Part part, int model);
    ModelRo* get(Part part) const { return parts_[part].get(); }
    engine::Node& layerOf(Part part) const;
    engine::Node& rider() const { return *rider_; }    // its node rises with him
    engine::Node& ground() const { return *ground_; }  // under him
    void setFeet(Vec2 toMiddle);                       // how far the middle of his pictures lies from his feet

    // ---- what decides who shows. Each holds from the next play() on.
    BattleDefine::RideState ride = BattleDefine::ROLE_RIDE_STATE_DOWN;
    bool swims = false, dashes = false;
    bool isChanged = false;   // into somebody else, who casts no shadow of his shape
    bool horseMoves = false;  // whatever its rider does
    bool wingMasked = false;
    BattleDefine::ModelAction hop{};  // what the rider does instead of all else, while he gets on or off
    std::optional<BattleDefine::RideState> mountStays;  // shows as for that state meanwhile
    float hitTime = 0;                                  // seconds that a hit lasts; 0: as it was drawn

    void play(BattleDefine::ModelAction action, BattleDefine::Direction direction, bool loop, Call<void()> onEnd = {});
    void replay();                                                    // after one of these has changed
    BattleDefine::ModelAction action() const { return now_.action; }  // 0: none yet
    bool isLooping() const { return now_.loop; }
    AnimationRo* seenBody() const;                                    // the one that shows; null: neither
    bool isDrawn(Part part, BattleDefine::ModelAction action) const;  // that part has pictures for it

    void lift(float height);  // of the rider over the ground
    float height() const { return height_; }
    void shiftAside(float distance);                   // while he flies in from there
    void leaveMount(bool leaves);                      // out of sight while he flies from map to map
    void appearMount(float seconds);                   // from half seen
    void fadeMount(float seconds);                     // to that
    void fadeMountInAir(float rising, float falling);  // gone at the top of a leap
    void mask(bool rider, bool mount);                 // hidden, and at rest
    bool isRiderMasked() const { return riderMasked_; }
    bool isMountMasked() const { return mountMasked_; }

private:
    struct Play {
        BattleDefine::ModelAction action{};
        BattleDefine::Direction direction = BattleDefine::DIRECTION_DOWN;
        bool loop = true;
    };
    bool isUnderWater() const { return swims && !dashes && ride != BattleDefine::ROLE_RIDE_STATE_STAND; }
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
