/*
 * Gives other modules access to the friends: events that tell of changes, and short functions that
 * pass each call on to the one FriendInfo behind friendInfo(). Most events carry only a player's
 * id, so a listener looks up the current entry itself.
 */
#pragma once

#include "core/Kept.h"
#include "core/managers/UIDefine.h"
#include "modules/friend/FriendDefine.h"
#include "modules/friend/FriendInfo.h"

namespace Event {

struct OpenFriendPanel {
    int tabIndex = FriendDefine::FRIEND;
};

struct FriendListInit {};
struct FriendAdd {
    PlayerId data;
};
struct FriendDataChange {
    PlayerId data;
};
struct FriendRemove {
    PlayerId data;
};

// Refers to the asker's data without copying it. That data may be a temporary, so a listener that
// needs it after the dispatch has to copy it.
struct FriendApplyAdd {
    const FriendVo& data;
};
struct FriendApplyRemove {
    PlayerId data;
};
struct FriendNewIcon {  // flag: the main screen shows that there are friend requests
    bool flag;
};

struct BlackListInit {};
struct BlackAdd {
    PlayerId data;
};
struct BlackDataChange {
    PlayerId data;
};
struct BlackRemove {
    PlayerId data;
};

struct FriendRecentRemove {
    PlayerId data;
};

}

inline FriendInfo& friendInfo() { return kept<FriendInfo>(); }

namespace FriendInterface {

inline void addFriend(PlayerId id) { friendInfo().reqAddFriend(id); }
inline void addBlack(PlayerId id) { friendInfo().reqAddBlack(id); }
inline void addRecentChat(PlayerId id) { friendInfo().addRecentChat(id); }

// Sorts the list on each call, after which a pointer from getFriendById may point to a different
// player.
inline const std::vector<FriendVo>& getFriendList() { return friendInfo().getFriendList(); }
inline const FriendVo* getFriendById(PlayerId id) { return friendInfo().getFriend(id); }

}

namespace FriendUtil {
inline bool isInBlackList(PlayerId id) { return friendInfo().isInBlack(id); }
}

SCREEN(FriendUI, int tabIndex);
