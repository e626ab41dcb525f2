#pragma once
// What the server has told of the time offline: moduleInfo<OfflineGuajiInfo>()

#include "core/Kept.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/offlineGuaji/OfflineGuaji.h"
#include "protocol/OfflineGuajiProtocol.h"

namespace Event {
struct OfflineGuajiResult {};
struct OfflineExpRefresh {};  // experience for the time offline has come, or the player has looked at his hang-up time
}

constexpr std::int64_t enoughSeconds = 5 * 3600;  // of hang-up time: below that a card is offered

struct OfflineGuajiInfo {  // made anew with each connection
    std::optional<SC_OFFLINE_MONSTER_INFO> report;
    bool firstShow = false;  // its result has opened by itself
    bool hasShow = false;    // the player has seen the page
    bool isReturn = false;   // after a lost connection, which is no time to tell him what he knows

    void reset() {
        bool isReconnecting = master().login().isReconnecting();
        *this = {.hasShow = isReconnecting && hasShow, .isReturn = isReconnecting};
    }

    std::int64_t restGJTime() const { return report ? report->restGJTime : 0; }
    bool checkOfflineGuaji() const { return report && !hasShow && report->restGJTime < secondsOfCard; }  // a red dot
    bool checkGotOfflineTimeFull() const { return restGJTime() > maxSeconds - secondsOfCard; }
};

inline OfflineGuajiInfo& hangUp() { return moduleInfo<OfflineGuajiInfo>(); }

// He may take it after a new connection, too.
struct OfflineExpInfo : SC_OFFLINE_EXP_INFO {};

bool checkOfflineCardUsable();  // there is one in the bag
bool canGetMoreTime();          // with a card of his own, or one that the shop still sells him today
void buyOfflineCard();
void useOfflineCardOfBag();
