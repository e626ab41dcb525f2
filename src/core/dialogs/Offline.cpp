/*
 * Refuses with a wait text and returns true while isEnterGame is false.
 */
#include "core/dialogs/Offline.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"

bool sayIfOffline() {
    constexpr int textWait = 68030;
    if (network().isEnterGame) return false;
    refuse(textWait);
    return true;
}
