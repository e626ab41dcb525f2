#pragma once
// How the player's escorts stand: moduleInfo<ConvoyInfo>()

#include "config/CompanionRow.h"
#include "config/ConvoyRow.h"
#include "modules/convoy/Convoy.h"
#include "modules/convoy/ConvoyDefine.h"
#include "modules/master/OutlastsLoss.h"
#include "protocol/ConvoyProtocol.h"

namespace Event {
struct ConvoyNews {};  // how many are left, or who waits
}

struct ConvoyInfo : OutlastsLoss<ConvoyInfo> {
    int leftTimes = 0;        // today
    int curConvoyLevel = 0;   // the colour of the lady who waits; 0: it isn't known yet
    int convoyBestTimes = 0;  // towards the title
    int preConvoyTimes = 0, preRobTimes = 0, preProtectTimes = 0;
    std::int64_t curConvoyEndTime = 0;

    void initData(const SC_CONVOY_PANEL& told);
    void setPreData(const SC_CONVOY_STATE& told);
    int guardAwardsLeft() const;
    std::int64_t secondsLeft() const;

    static const ConvoyAwardRow* getRewardConfig();     // for his own level; nullptr: he is too low
    static const BeautyRow* getRandConfig(int colour);  // nullptr: there is none
    static std::string getLevelColorStr(int colour);
};

ConvoyInfo& convoyInfo();

// ---- the ways, and what the main screen shows of them
namespace Convoy {

bool isInOpenTime2();
bool isShowRedDot();
bool hasOneLeftOrSay();        // today
void invite();                 // opens the invitation as soon as the server has told how his escorts stand
void goToAcceptDistination();  // where a convoy begins: the window opens there
void goToFinishDistination();  // where his convoy ends: she is handed over there
void openUI();

// ---- as a guard, he keeps up with the owner until he goes his own way, or the escort ends
void followOwner(PlayerId owner);
void followOwner();  // the same one again
void stopFollowing();

}

SCREEN(ConvoyResultUI, SC_CONVOY_RESULT);
