#pragma once
// For data that the client requests when it enters the game. After a reconnect the old answers stay until the new ones
// arrive. So windows don't flicker, and the player isn't told again what he knows.
//   class AtlasInfo : public KeptOnReconnect<AtlasInfo> {
// Don't use it for data that the server sends without a request: if such data has ended, the server may send nothing.

#include "core/Kept.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"

template <class Info> struct KeptOnReconnect : NewAtLogin {
    void reset() {
        if (!master().login().isReconnecting()) static_cast<Info&>(*this) = Info();
    }
};
