#pragma once

#include "config/CompanionRow.h"
#include "config/ConvoyRow.h"
#include "modules/convoy/Convoy.h"
#include "modules/convoy/ConvoyDefine.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/ConvoyProtocol.h"

namespace Event {
struct ConvoyNews {};  // the remaining escorts, or the offered lady, have changed
}

struct ConvoyInfo : KeptOnReconnect<ConvoyInfo> {
    int leftTimes = 0;                                             // escorts left today
    int curConvoyLevel = 0;                                        // the colour of the offered lady; 0: not known yet
    int convoyBestTimes = 0;                                       // escorts that count towards the title
    int preConvoyTimes = 0, preRobTimes = 0, preProtectTimes = 0;  // today so far
    std::int64_t curConvoyEndTime = 0;

    void initData(const SC_CONVOY_PANEL& packet);
    void setPreData(const SC_CONVOY_STATE& packet);
    int guardAwardsLeft() const;
    std::int64_t secondsLeft() const;

    static const ConvoyAwardRow* getRewardConfig();     // for the player's level; nullptr: it is too low
    static const BeautyRow* getRandConfig(int colour);  // the lady of this colour, or null
    static std::string getLevelColorStr(int colour);
};

ConvoyInfo& convoyInfo();

namespace Convoy {

bool isInOpenTime2();  // it is one of the day's two periods of double experience
bool isShowRedDot();
bool hasOneLeftOrSay();
void invite();                 // opens ConvoyEnterPromptUI once the server has sent its data
void goToAcceptDistination();  // goes to where an escort begins, and opens the window there
void goToFinishDistination();  // walks to where the player's escort ends, and hands the lady over
void openUI();

// ---- a guard follows the lady's owner until the guard walks elsewhere or the escort ends
void followOwner(PlayerId owner);
void followOwner();  // the same owner again
void stopFollowing();
void endGuarding();  // also ends the guard's walk to the owner, which would go on after the result closes

}

SCREEN(ConvoyResultUI, SC_CONVOY_RESULT);
