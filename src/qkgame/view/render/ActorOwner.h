#pragma once
// A scene object as the parts of its figure see it. The defaults are for a thing that just lies there.

#include "platform/base/Geometry.h"

#include <optional>

class ActorOwner {
public:
    // ---- identity
    virtual bool isMainPlayerType() const { return false; }
    virtual bool isPlayerType() const { return false; }  // players, the main player and robots
    virtual bool isMonsterType() const { return false; }
    virtual bool isBossType() const { return false; }
    virtual bool isNpcType() const { return false; }
    virtual bool isOtherType() const { return false; }  // statues, escorted ladies and drops

    // ---- actions
    virtual bool isIdleState() const { return false; }
    virtual bool isMoveState() const { return false; }
    virtual bool isDiedState() const { return false; }
    virtual bool isJumpClassfyState() const { return false; }  // jumps or flies
    virtual bool isChangeMapFlyState() const { return false; }
    virtual bool getIsSwimState() const { return false; }
    virtual bool getIsRideUp() const { return false; }  // sits on a mount
    virtual bool getRideIsChanging() const { return false; }
    virtual bool getIsChangingFigure() const { return false; }  // is changed into another figure
    // How many seconds the figure's action, and that of its mount, must last; 0: as long as the pictures say.
    virtual float getCurActionTotalTime() const { return 0; }
    virtual float getCurHorseActionTotalTime() const { return 0; }

    // ---- looks
    virtual Rect getLocalBoundingBox() const { return {}; }
    virtual int getWingFigure() const { return 0; }
    // The model of the mount for a standing rider. 0: the usual model. None: this class doesn't say, as for pets.
    virtual std::optional<int> getRideStandModelId() const { return {}; }

    // ---- stuns by buffs
    virtual void doDizzy() {}
    virtual void stopDizzy() {}

protected:
    ~ActorOwner() = default;
};
