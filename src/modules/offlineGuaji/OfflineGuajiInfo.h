#pragma once

#include "core/Kept.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/offlineGuaji/OfflineGuaji.h"
#include "protocol/OfflineGuajiProtocol.h"

namespace Event {
struct OfflineGuajiResult {};
// The experience for the time offline has arrived, or the player has seen the page about auto-fight.
struct OfflineExpRefresh {};
}

constexpr std::int64_t enoughSeconds = 5 * 3600;  // if less time for offline fighting is left, a card is offered

struct OfflineGuajiInfo : NewAtLogin {  // reset by each connection
    std::optional<SC_OFFLINE_MONSTER_INFO> report;
    bool firstShow = false;  // the report has been shown
    bool wasPageSeen = false;
    bool isReturn = false;  // after a lost connection: an empty report isn't shown

    void reset() {
        bool isReconnecting = master().login().isReconnecting();
        *this = {.wasPageSeen = isReconnecting && wasPageSeen, .isReturn = isReconnecting};
    }

    std::int64_t restGJTime() const { return report ? report->restGJTime : 0; }
    // Whether the page about auto-fight has a red dot.
    bool checkOfflineGuaji() const { return report && !wasPageSeen && report->restGJTime < secondsOfCard; }
    bool checkGotOfflineTimeFull() const { return restGJTime() > maxOfflineSeconds - secondsOfCard; }
};

inline OfflineGuajiInfo& offlineFight() { return kept<OfflineGuajiInfo>(); }

// The experience for the time offline. Kept when the connection is lost, as the player can still claim it.
struct OfflineExpInfo : SC_OFFLINE_EXP_INFO {};

bool checkOfflineCardUsable();  // there is a card in the bag
bool canGetMoreTime();          // with a card from the bag, or one that the shop still sells today
void openOfflineCardShop();
void useOfflineCardOfBag();
