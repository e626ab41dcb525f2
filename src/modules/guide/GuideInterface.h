#pragma once
// The guide for new players. GuideInfo has the current step; GuideStepConfig.cpp defines what each step shows and
// does. Guide.h explains how a screen shows its step.

#include "core/managers/UIDefine.h"
#include "modules/guide/Guide.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideOverlays.h"

namespace Event {
// Asks the main screen to start a guide at one of its buttons.
struct MainUIGuideMsg {
    int guideId;
};
// This guide introduces a window. The window's feature opens it, or continues the main quest line with
// GuideInterface::giveUp().
struct GuideWantsWindow {
    int guideId;
};
// The main quest no longer waits for the guide. atOnce: it doesn't wait for pop-ups either.
struct MainQuestGoesOn {
    bool atOnce = false;
};
}

SCREEN(CampJoinUI);  // choice of a faction; guide CAMP_JOIN opens it

namespace GuideInterface {

// ---- steps
// Shows a step at a widget; a touch on the widget takes the step. Without a widget, the step is taken at once.
void doGuide(Control* view, int guideId, int stepIdx = 1, const GuideOptions& options = {});
void continueRunTask();  // lets the main quest line continue
void giveUp();           // the current guide has nothing to show: the main quest line continues

// The window that a guide introduces. When the player closes it, the main quest line continues, even if the guide isn't
// finished.
void addIntroducedWindow(int guideId, const char* window);
template <class A> void addIntroducedWindow(int guideId, ScreenName<A> window) {
    addIntroducedWindow(guideId, window.name);
}

// If this main button has an arrow, the main quest waits until the player touches it. After some seconds without a
// touch in the world, the quest continues.
constexpr float secondsToReact = 15;
void awaitTouch(Control& mainButton);
void stopAwaitingTouch();  // the quest has continued in another way: removes the arrow

// ---- new skills
void showSkillGainUI(int skillId);
// Leaves the skill to the player until he has tried it: auto-fight doesn't use it, also after the next login.
void noteNewSkill(int skillId);
void offerNewSkill(int skillId);  // asks the player to press the skill once, in his next fight
bool isSkillGainHoldingTask();    // a skill is being presented, and the main quest waits
void playXinfaGuide();            // presents the rage skill

// ---- dungeons with a lesson
void checkDupOnHookGuide();
void checkXinFaSkillGuide();
constexpr bool isGuideInDup(int mapIdA, int mapIdB = 0) {  // a gourd carries the player there
    auto isGuided = [](int map) { return map == 2050 || map == 2054 || map == 2055; };
    return isGuided(mapIdA) || isGuided(mapIdB);
}

// ---- saved: hints already shown, news still to show
int getGuideLog(GuideLogKey key);  // 0: not set
void setGuideLog(GuideLogKey key, int value);

}

SCREEN(GuideSkillUI, int skillId);
SCREEN(GuideRideUI);
