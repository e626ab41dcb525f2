#pragma once
// Auto-fight as features steer it, in whichever world:
//     onHook().startOnHook(0, {{ObjectType::Monster, 1001}});      now, and only hares
// Event::OnHookStart and OnHookEnd tell of it; Event::OnHookSettingChange makes it read the settings again.

#include "qkgame/SceneEvents.h"
#include "qkgame/model/OnHookModel.h"

class OnHook {
public:
    virtual ~OnHook() = default;

    // With a delay of 0 the first step is taken at once. Called while it runs, it only changes what it is after.
    // Without `setFlag` it runs, but doesn't count as running: who gathers doesn't fight.
    virtual void startOnHook(std::optional<double> delay = {}, HookTargets targets = {HookTarget{}},
                             bool setFlag = true) = 0;
    virtual void startHookByCondition() = 0;  // after whatever this map is about
    // For what begins a map's fight as it shows. Who has stopped auto-fight there himself has still stopped it when that
    // shows once more, after a lost connection.
    virtual void beginFightOfMap(std::optional<double> delay = {}) = 0;
    virtual void stopOnHook() = 0;  // for good. A way and the end of a play do that by themselves
    virtual void pause() = 0;       // while something is shown to him; he goes on afterwards

    virtual bool getIsAutoBattle() const = 0;
    virtual int getTargetMonTid() const = 0;  // the monsters that it is limited to; 0: all
    virtual const HookTargets& getTargets() const = 0;
    virtual bool canHuntHere(const HookTargets& targets) const = 0;  // does any of them live on this map?

    void leaveToPlayer(int skillId) {  // 0: it uses all that the settings allow
        onHookModel().leftToPlayer = skillId;
        onHookModel().settingUpdate();
    }
    bool getAutoRelive() const { return onHookModel().autoRelive; }
    void setAutoStart(bool starts) { onHookModel().autoStart = starts; }

    // Where it goes when nobody is left to fight; until the map changes.
    void pushMonsterPoint(int hangId, AutoFightSpot point) { onHookModel().pushMonsterPoint(hangId, point); }
    void removeMonsterPoint(int hangId) { onHookModel().removeMonsterPoint(hangId); }
};

OnHook& onHook();
