#include "core/dialogs/Offline.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"

bool saysOffline() {
    constexpr int textReconnecting = 68028;
    if (network().isEnterGame) return false;
    say(textReconnecting);
    return true;
}
