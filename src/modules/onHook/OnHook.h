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
    virtual void stopOnHook() = 0;
    virtual void enforceOnHookOnce() = 0;  // a step, now

    virtual bool getIsAutoBattle() const = 0;
    virtual const HookTargets& getTargetTypeList() const = 0;
    virtual int getTargetMonTid() const = 0;  // the monsters that it is limited to; 0: all

    const std::vector<int>& getAutoSkillList() const { return onHookModel().autoSkillList; }
    void setAutoSKillList(std::vector<int> skills) { onHookModel().autoSkillList = std::move(skills); }
    void setAutoUseXpSkill(bool uses) { onHookModel().autoUseXpSkill = uses; }
    bool getAutoRelive() const { return onHookModel().autoRelive; }
    void setAutoRelive(bool relives) { onHookModel().autoRelive = relives; }
    bool getAutoStart() const { return onHookModel().autoStart; }
    void setAutoStart(bool starts) { onHookModel().autoStart = starts; }
    int getAutoStartTime() const { return onHookModel().autoStartTime; }

    // Where it goes when nobody is left to fight; until the map changes.
    void pushMonsterPoint(int hangId, HangPoint point) { onHookModel().pushMonsterPoint(hangId, point); }
    void removeMonsterPoint(int hangId) { onHookModel().removeMonsterPoint(hangId); }
};

OnHook& onHook();
