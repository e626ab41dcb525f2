#pragma once
// What other features may ask of the player's friends, and hear of them.

#include "core/Kept.h"
#include "modules/friend/FriendInfo.h"

namespace Event {
struct FriendListInit {};
struct BlackListInit {};
struct FriendAdd {
    PlayerId data;
};
struct FriendDataChange {
    PlayerId data;
};
struct FriendRemove {
    PlayerId data;
};
struct FriendApplyAdd {
    const FriendVo& data;
};
struct FriendApplyRemove {
    PlayerId data;
};
struct BlackAdd {
    PlayerId data;
};
struct BlackDataChange {
    PlayerId data;
};
struct BlackRemove {
    PlayerId data;
};
}

namespace FriendInterface {
inline void addRecentChat(PlayerId) {}  // Least answer: only friends are remembered, and he has none.
}

namespace FriendUtil {
inline bool isInBlackList(PlayerId id) { return moduleInfo<FriendInfo>().isInBlack(id); }
}
