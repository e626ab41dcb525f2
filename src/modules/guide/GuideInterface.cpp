/*
 * Runs the steps of the guide and decides how long the main quest waits for them. A step with a
 * widget becomes an arrow or a dark mask whose touch runs the step's callBack; without a widget
 * the callBack runs at once, and an unknown step releases the quest. The waiting is a flag in
 * guideInfo(): endGuide() clears it, and continueRunTask() then sends MainQuestGoesOn. For an
 * arrow on a main button, a delayed call repeats itself until the button is replaced or forgotten,
 * the flag is cleared, or the player is at rest.
 */
#include "modules/guide/GuideInterface.h"

#include "config/DupRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideStepConfig.h"
#include "modules/guide/ui/GuideSkillUI.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "qkgame/WorldNeeds.h"

bool GuideInfo::isDuringNewGuide() const { return worldNeeds().isMainChapter(); }

void guide::showStep(int guideId, int stepIdx, Control& node, const GuideOptions& options) {
    // A screen may offer several steps in a row, because those that aren't due fall through here
    // without effect.
    GuidePosition due{guideId, GuideStepConfig::storedStepBefore(guideId, stepIdx)};
    if (guideInfo().getCurGuideStep() == due) GuideInterface::doGuide(&node, guideId, stepIdx, options);
}

namespace GuideInterface {

static void showStep(Control& view, const GuideStep& step, GuideOptions options) {
    constexpr Vec2 aroundWidget{10, 10};
    std::string text = step.guideStr ? lang(step.guideStr) : "";
    if (step.blackGuide) return showHighLightRectGuide(view, aroundWidget, step.arrowDir, text, step.callBack);
    // options is a copy, so the countdown replaces the caller's waitTime for this arrow alone.
    if (step.countdown > 0 && guideInfo().isDuringNewGuide()) options.waitTime = float(step.countdown);
    createGuideArrow(view, text, step.arrowDir, step.callBack, options);
}

void doGuide(Control* view, int guideId, int stepIdx, const GuideOptions& options) {
    // Number 0 stands for no guide in the table, so it releases the quest without the warning
    // below.
    if (guideId == 0) return continueRunTask();
    const GuideStep* step = GuideStepConfig::getGuideStepCfg(guideId, stepIdx);
    if (!step) {
        warnOnce("guide " + std::to_string(guideId) + " has no step " + std::to_string(stepIdx));
        return continueRunTask();
    }
    if (view) showStep(*view, *step, options);
    else step->callBack();
}

struct AwaitedTouch {  // kept after a lost connection, as its arrow stays
    WeakRef<Control> mainButton;
};

// Also checks after a touch, because the button may not have opened its window.
static void goOnWhenIdle(WeakRef<Control> mainButton) {
    // A later awaitTouch() for another button replaces the kept one, and stopAwaitingTouch()
    // clears it; the older chain of calls then ends here.
    bool isAwaited = mainButton && mainButton.get() == kept<AwaitedTouch>().mainButton.get();
    if (!isAwaited || !guideInfo().isGuide()) return;
    bool isIdle = mainScene().checkTouchIdNil() && mainScene().secondsAtRest() >= secondsToReact;
    if (uiManager().foreground() == Foreground::world && isIdle) return continueRunTask();
    mainScene().delayCall([mainButton] { goOnWhenIdle(mainButton); }, 1);
}

void awaitTouch(Control& mainButton) {
    if (!getGuideArrow(&mainButton)) return;
    // The delayed call holds a weak reference, since the button can be destroyed before the time
    // is over.
    WeakRef<Control> button = kept<AwaitedTouch>().mainButton = &mainButton;
    mainScene().delayCall([button] { goOnWhenIdle(button); }, secondsToReact);
}

static void endGuide() {
    guideInfo().setGuide(false);
    if (getGuideLog(GUIDE_NEW_FUNCTION) != 0) setGuideLog(GUIDE_NEW_FUNCTION, 0);
}

// The step counts as taken, so the quest's next screen can show the following step.
void stopAwaitingTouch() {
    // The button is forgotten before its step runs, so a pending goOnWhenIdle() has nothing left
    // to wait for.
    WeakRef<Control> button = std::exchange(kept<AwaitedTouch>().mainButton, {});
    if (!button) return;
    endGuide();
    takeGuideStep(*button.get());
}

void continueRunTask() {
    endGuide();
    eventBus().dispatch(Event::MainQuestGoesOn{});
}

void giveUp() {
    // The step is reset first, so whoever hears MainQuestGoesOn no longer finds the old guide.
    guideInfo().setCurGuideStep();
    continueRunTask();
}

void showSkillGainUI(int skillId) {
    uiManager().closeSilently(Screen::GuideSkillUI);
    uiManager().openUI(Screen::GuideSkillUI, skillId);
}

bool isSkillGainHoldingTask() {
    auto* screen = uiManager().opened<GuideSkillUI>();
    return screen && !screen->isContinueRunTask();
}

void playXinfaGuide() {
    guideInfo().setCurGuideStep(GUIDE_ID::XINFA_SKILL_GET_GUIDE, 1);
    doGuide(nullptr, GUIDE_ID::XINFA_SKILL_GET_GUIDE);
}

static bool isInDungeonOf(DupType kind) {
    std::optional<int> dupId = Dup::getDupIdByMapId(master().getCurMapId());
    return dupId && Dup::getDupType(*dupId) == kind;
}

void checkDupOnHookGuide() {
    if (!isInDungeonOf(DupType::SKILL3)) return;
    // The arrow's countdown presses the auto-fight button, and that press has to start auto-fight,
    // not stop it.
    if (onHook().getIsAutoBattle()) onHook().stopOnHook();
    eventBus().dispatch(Event::MainUIGuideMsg{GUIDE_ID::ONHOOK_GUIDE});
}

void checkXinFaSkillGuide() {
    if (isInDungeonOf(DupType::XP)) eventBus().dispatch(Event::MainUIGuideMsg{GUIDE_ID::XINFA_SKILL_GUIDE});
}

}
