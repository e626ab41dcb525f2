#pragma once
// What the parts of a figure ask of the scene object that they draw. The answers given here are those of a thing that
// just lies about; each kind of scene object answers what it knows better.

#include "platform/base/Geometry.h"

#include <optional>

class ActorOwner {
public:
    // ---- who he is
    virtual bool isMainPlayerType() const { return false; }
    virtual bool isPlayerType() const { return false; }  // players, the main player and robots
    virtual bool isMonsterType() const { return false; }
    virtual bool isBossType() const { return false; }
    virtual bool isNpcType() const { return false; }
    virtual bool isOtherType() const { return false; }  // statues, escort beauties and drops

    // ---- what he does
    virtual bool isIdleState() const { return false; }
    virtual bool isMoveState() const { return false; }
    virtual bool isDiedState() const { return false; }
    virtual bool isJumpClassfyState() const { return false; }  // jumps or flies
    virtual bool isChangeMapFlyState() const { return false; }
    virtual bool getIsSwimState() const { return false; }
    virtual bool getIsRideUp() const { return false; }  // sits on his mount
    virtual bool getRideIsChanging() const { return false; }
    virtual bool getIsChangingFigure() const { return false; }
    // Seconds that his action, and that of his mount, shall last; 0: as long as it was drawn.
    virtual float getCurActionTotalTime() const { return 0; }
    virtual float getCurHorseActionTotalTime() const { return 0; }

    // ---- how he looks
    virtual Rect getLocalBoundingBox() const { return {}; }
    virtual int getWingFigure() const { return 0; }
    // 0: he stands on the very mount that he also sits on. None: he isn't one who has mounts.
    virtual std::optional<int> getRideStandModelId() const { return {}; }

    // ---- what his buffs do to him
    virtual void doDizzy() {}
    virtual void stopDizzy() {}

protected:
    ~ActorOwner() = default;
};
