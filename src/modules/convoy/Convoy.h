#pragma once
// The escort of a cart.

#include "core/ui/Helpers.h"
#include "modules/convoy/ConvoyCall.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Event {
struct ConvoyStart {};
struct ConvoyEnd {};
}

namespace Convoy {

// Least answer: there are no carts yet.
inline bool inConvoying() { return false; }  // the player escorts his own
inline bool inGuarding() { return false; }   // or guards another's
inline bool inConvoyOrGuard() { return inConvoying() || inGuarding(); }
inline int getAwardMultiple() { return 1; }
inline void openConvoy() { say(LANG_FUNC_NOT_OPEN); }

// Least answer: and so nobody can be helped, whether of one's guild or, with the second, a friend.
inline void protectConvoyAck(const ConvoyCall&) { say(LANG_FUNC_NOT_OPEN); }
inline void protectConvoyAck2(const ConvoyCall&) { say(LANG_FUNC_NOT_OPEN); }

inline std::string getConvoyName(int level) {
    constexpr int textOfLowestCart = 44037;
    return level >= 1 && level <= 4 ? lang(textOfLowestCart + level - 1) : "";
}

}
