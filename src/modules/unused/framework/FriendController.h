#pragma once
// The scene framework's own friend module. Nothing in the game starts it: players use the feature in the folder above.

#include "core/base/EventDispatcher.h"
#include "modules/friend/EventHandler.h"
#include "modules/friend/FriendInterface.h"

// Lists of its own, with the feature's requests and events. Here a black-listed player stays a friend, and a request
// leaves the chat button alone.
struct FriendModel : FriendInfo {
    void updateBlackList(const Entries& entries) { FriendInfo::updateBlackList(entries, false); }
    void addApply(const FriendVo& asker) { FriendInfo::addApply(asker, false); }
};

// Opens its friend window through PanelManager. Its requests are the model's, and test the model's black list; its
// packet handlers and its window work on the feature's record.
class FriendController : public FriendHandlers {
public:
    FriendModel model;

    void gameStartCallback();
    void addGlobalEventsListener();
    void removeGlobalEventsListener() { listening_.end(); }
    void onPanelOpenHandler(const Event::OpenFriendPanel& wish);

    static void onSCBlackDel(const SC_BLACK_DEL& gone) { friendInfo().delBlack(gone.id); }  // a friendship stays

private:
    Scope listening_;
};
