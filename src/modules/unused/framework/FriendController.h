#pragma once
// An older friend module, which nothing starts: see modules/friend.

#include "core/base/EventDispatcher.h"
#include "modules/friend/EventHandler.h"
#include "modules/friend/FriendInterface.h"

// The older module's lists. Unlike in FriendInfo, a black-listed player stays a friend, and a friend request doesn't
// mark the chat button.
struct FriendModel : FriendInfo {
    void updateBlackList(const Entries& entries) { FriendInfo::updateBlackList(entries, endsFriendship); }
    void addApply(const FriendVo& asker) { FriendInfo::addApply(asker, marksChat); }

private:
    static constexpr bool endsFriendship = false, marksChat = false;
};

// Opens the friend window through PanelManager. The answers to its requests go to friendInfo(), not to `model`.
class FriendController : public FriendHandlers {
public:
    FriendModel model;

    void gameStartCallback();
    void addGlobalEventsListener();
    void removeGlobalEventsListener() { listening_.end(); }
    void onPanelOpenHandler(const Event::OpenFriendPanel& request);

    static void onSCBlackDel(const SC_BLACK_DEL& gone) { friendInfo().delBlack(gone.id); }

private:
    Scope listening_;
};
