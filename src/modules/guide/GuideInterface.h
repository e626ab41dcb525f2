#pragma once
// The guide of new players. All that it remembers is the present step; what each step shows and does stands in
// GuideStepConfig.cpp. A screen that hosts a step shows it when it opens, and on Event::UIGuideMsg:
//     if (moduleInfo<GuideInfo>().checkInGuide(GUIDE_ID::FORGE_GUIDE, 1)) doGuide(btnForge.get(), FORGE_GUIDE, 2);

#include "core/managers/UIDefine.h"
#include "modules/guide/Guide.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideOverlays.h"

namespace Event {
// Asks the main screen for the guide that starts at one of its own buttons.
struct MainUIGuideMsg {
    int guideId;
};
// This guide introduces a window: its feature opens it, or else resumes the main quest line by GuideInterface::giveUp().
struct GuideWantsWindow {
    int guideId;
};
// Nothing of the guide holds the main quest up any more. `atOnce`: it is pursued, whatever else speaks against it.
struct MainQuestGoesOn {
    bool atOnce = false;
};
}

SCREEN(CampJoinUI);  // where he chooses his faction, at the end of CAMP_JOIN

namespace GuideInterface {

// ---- steps
// Shows a step at a widget, whose touch takes the step; without a widget it is taken at once.
void doGuide(Control* view, int guideId, int stepIdx = 1, const GuideOptions& options = {});
void continueRunTask();  // lets the main quest line go on
void giveUp();           // the present guide has nothing to show, and the main quest line goes on

// Who closes the window that a guide introduces goes on with the story, however far he has followed the guide. The
// window's feature says so.
void introduces(int guideId, const char* window);
template <class A> void introduces(int guideId, ScreenName<A> window) { introduces(guideId, window.name); }

// The main quest line waits for a touch at this main button. Who only watches isn't held up for ever: after so many
// seconds in the world without any touch the line goes on. Once the quest is pursued, by that or by the player's own way,
// or something else has sent him elsewhere, the arrow has no use.
constexpr float secondsToHeed = 15;
void awaitTouch(Control& mainButton);
void stopAwaitingTouch();

// ---- new skills
void showSkillGainUI(int skillId);
void noteNewSkill(int skillId);   // as he learns it: the game may end before it has been presented
void offerNewSkill(int skillId);  // in his next fight the player is asked to press it once
bool isSkillGainHoldingTask();    // it is being presented, and the main quest has to wait
void playXinfaGuide();

// ---- dungeons that teach something
void checkDupOnHookGuide();
void checkXinFaSkillGuide();
constexpr bool isGuideInDup(int mapIdA, int mapIdB = 0) {  // one of the maps is theirs
    auto isGuided = [](int map) { return map == 2050 || map == 2054 || map == 2055; };
    return isGuided(mapIdA) || isGuided(mapIdB);
}

// ---- what was shown already; it is kept with the player's settings
int getGuideLog(GuideLogKey key);  // 0: nothing is noted
void setGuideLog(GuideLogKey key, int value);

}

SCREEN(GuideSkillUI, int skillId);
SCREEN(GuideRideUI);
