#pragma once
// For a record of what the client asks for as it enters the game: after a lost connection the old answers hold until
// the new ones are there. So nothing blinks meanwhile, and what is told again is no news.
//     class AtlasInfo : public OutlastsLoss<AtlasInfo> {        // and moduleInfo<AtlasInfo>(), as always
// What the server tells by itself, and may tell no more when it has ended, needs none of that: it is replaced at once.

#include "modules/master/LoginState.h"
#include "modules/master/Master.h"

template <class Info> struct OutlastsLoss {
    void reset() {
        if (!master().login().isReconnecting()) static_cast<Info&>(*this) = Info();
    }
};
