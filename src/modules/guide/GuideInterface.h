#pragma once
// The guide of new players. A screen that hosts a step shows it when it opens, and on Event::UIGuideMsg:
//     if (moduleInfo<GuideInfo>().checkInGuide(GUIDE_ID::FORGE_GUIDE, 1)) doGuide(btnForge.get(), FORGE_GUIDE, 2);

#include "modules/guide/Guide.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/GuideInfo.h"

namespace Event {
// Asks the main screen for the guide that starts at one of its own buttons.
struct MainUIGuideMsg {
    int guideId;
};
}

// How the arrow of a step comes.
struct GuideOptions {
    bool isShowAni = false;  // it flies in from the last one
    Vec2 offsetData = {};
    float waitTime = 0;
};

namespace GuideInterface {

// Lets the main quest line go on.
inline void continueRunTask() { moduleInfo<GuideInfo>().setGuide(false); }  // Least answer: there are no quests.

// Shows a step at a widget, whose touch takes the step; without a widget it is taken at once.
// Least answer: no guide has steps yet, so each is over as it starts.
inline void doGuide(Control* /*view*/, int /*guideId*/, int /*stepIdx*/ = 1, const GuideOptions& = {}) {
    continueRunTask();
}

// Least answer: no guide presents a skill, none runs in a dungeon, and no hint has been shown.
inline bool checkNewGuideSkillId(int /*skillId*/) { return false; }
inline void checkXinFaSkillGuide() {}
inline bool getGuideLog(GuideLogKey) { return false; }
inline void setGuideLog(GuideLogKey, int /*value*/) {}

// Whether one of the maps is that of a guided dungeon.
constexpr bool isGuideInDup(int mapIdA, int mapIdB = 0) {
    auto isGuided = [](int map) { return map == 2050 || map == 2054 || map == 2055; };
    return isGuided(mapIdA) || isGuided(mapIdB);
}

}
