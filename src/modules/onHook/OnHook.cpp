/*
 * Connects the OnHook interface, which features call, to the static functions of OnHookController.
 * Calls pass straight through, so the rules and the state of auto-fight are found there or in
 * onHookModel(), not here.
 */
#include "modules/onHook/OnHook.h"

#include "qkgame/control/OnHookController.h"

namespace {

// Auto-fight in the worlds of qkgame/.
class SceneOnHook final : public OnHook {
    void startOnHook(std::optional<double> delay, HookTargets targets, bool setFlag) override {
        // The targets arrive by value, so they can be moved on without touching the caller's list.
        OnHookController::startOnHook(delay, std::move(targets), setFlag);
    }
    void startHookByCondition() override { OnHookController::startHookByCondition(); }
    void startUnlessStopped(std::optional<double> delay) override { OnHookController::startUnlessStopped(delay); }
    void stopOnHook() override { OnHookController::stopOnHook(); }
    void pause() override { OnHookController::pause(); }

    bool getIsAutoBattle() const override { return OnHookController::getIsAutoBattle(); }
    int getTargetMonTid() const override { return OnHookController::getTargetMonTid(); }
    const HookTargets& getTargets() const override { return OnHookController::getTargetTypeList(); }
    bool canHuntHere(const HookTargets& targets) const override { return OnHookController::canHuntHere(targets); }
};

}

OnHook& onHook() {
    static SceneOnHook instance;  // it has no state
    return instance;
}
