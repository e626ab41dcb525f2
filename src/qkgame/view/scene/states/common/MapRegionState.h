#pragma once
// The kind of ground that an actor stands on. Actors are half transparent behind scenery, swim in deep water, and stand
// on their mount in the sky.

#include "core/base/Motion.h"
#include "core/base/StateMachine.h"
#include "qkgame/define/StateConsts.h"

#include <optional>

class ActorSo;
class PlayerSo;

class MapRegionState : public EventDispatcher {
public:
    struct EnterTransparent {};
    struct LeaveTransparent {};
    struct EnterSwim {};
    struct LeaveSwim {};
    struct SafeRegion {};  // a player has entered or left a safe area, or appears outside of one

    explicit MapRegionState(ActorSo& owner) : owner_(owner) {}
    void init();
    void update();
    void onCreateRo();

    // These answer for the cell on which the actor stands. Off the map only isWalkable() is true.
    bool isWalkable() const { return cell_.walkable; }
    bool isInTranslucence() const { return cell_.translucent; }
    bool isInSafe() const { return cell_.safe; }
    bool isInSwim() const { return cell_.swim; }
    bool isInSky() const { return cell_.sky; }
    bool isInHighSky() const { return cell_.highSky; }
    bool isInShoal() const { return cell_.shoal; }

    bool isPlayerJumpUseShowSwim(std::optional<Vec2> landing = {}) const;  // the jump begins or ends in deep water
    bool canChangeMountState(StateConsts::RideState to) const;

    void onChangeState();
    void onJumpStartHandler(const StateEvent::JumpStart& jump);
    void onJumpCompleteHandler();
    void onChangeMountState(const StateEvent::StateChanged& mount);
    void onChangeMountStateComp(const StateEvent::StateChangeComplete& mount);

private:
    struct Cell {
        bool walkable = true;
        bool translucent = false, safe = false, swim = false, sky = false, highSky = false, shoal = false;
    };
    static Cell cellAt(Vec2 point);

    void reportTranslucence();
    void reportSafety();

    void updateSwimming(bool force);
    bool shouldSwim() const;
    void createSwimBody();
    void showPlayerSwimming(bool swims);
    bool mountFor(const Cell& cell, Motion how);

    ActorSo& owner_;
    PlayerSo* player_ = nullptr;  // the owner, if he is a player
    Cell cell_;
    Vec2 lastReadAt_;
    bool swimsAsMonster_ = false;  // a monster that swims in deep water; flying ones never do
    bool inTranslucence_ = false;
    std::optional<bool> inSafe_, inShowSwim_;  // none: not known yet
    bool changesMountInJump_ = false;
};
