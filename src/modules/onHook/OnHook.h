#pragma once
// How features use auto-fight:
//     onHook().startOnHook(0, {{ObjectType::Monster, 1001}});      now, and only hares
// Event::OnHookStart and OnHookEnd report its state. After Event::OnHookSettingChange, auto-fight reads the settings.

#include "qkgame/SceneEvents.h"
#include "qkgame/model/OnHookModel.h"

class OnHook {
public:
    virtual ~OnHook() = default;

    // Starts after `delay` seconds, by default after a moment. If auto-fight is running, only the targets
    // change. Without `setFlag`, it doesn't count as running, as when the player gathers plants.
    // A selected target is attacked first, unless it is far away, or the player only gathers and it is something else.
    virtual void startOnHook(std::optional<double> delay = {}, HookTargets targets = {HookTarget{}},
                             bool setFlag = true) = 0;
    virtual void startHookByCondition() = 0;  // attacks the targets that this kind of map has
    // For a panel that starts auto-fight when it opens. After a reconnect the panel opens again, and then auto-fight
    // stays off if the player has stopped it.
    virtual void startUnlessStopped(std::optional<double> delay = {}) = 0;
    // Stops auto-fight until somebody starts it again. A walk and the end of a dungeon stop it themselves.
    virtual void stopOnHook() = 0;
    virtual void pause() = 0;  // call it while something is shown to the player; auto-fight continues afterwards

    virtual bool getIsAutoBattle() const = 0;
    virtual int getTargetMonTid() const = 0;  // row of the monsters or things that it looks for now; 0: all
    virtual const HookTargets& getTargets() const = 0;
    virtual bool canHuntHere(const HookTargets& targets) const = 0;  // whether any of these targets is on this map

    // The skill that auto-fight doesn't use; 0: it uses all that the settings allow. With `now`, it doesn't use others
    // that share the skill's cooldown either, so that the player can press it at any time.
    void leaveToPlayer(int skillId, bool now = false) {
        onHookModel().skillForPlayer = skillId;
        onHookModel().isPlayersTurn = now;
        onHookModel().settingUpdate();
    }
    bool getAutoRelive() const { return onHookModel().autoRelive; }
    // The player stays near the post, and returns there after a respawn, until the targets change.
    void guard(AutoFightPost post) { onHookModel().post = post; }
    void setAutoStart(bool starts) { onHookModel().autoStart = starts; }  // for the earlier world

    // Where the player goes if no enemy is left. Kept until the map changes.
    void pushMonsterPoint(int hangId, AutoFightSpot point) { onHookModel().pushMonsterPoint(hangId, point); }
    void removeMonsterPoint(int hangId) { onHookModel().removeMonsterPoint(hangId); }
};

OnHook& onHook();
