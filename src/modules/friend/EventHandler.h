/*
 * Declares static functions that each take one kind of server packet, so they can be registered
 * without an object. They keep no state of their own; what arrives goes to the shared lists or
 * into a message for the player.
 */
#pragma once
// The handlers of the friends' packets, also for the unused FriendController.

#include "protocol/FriendProtocol.h"

struct FriendHandlers {
    static void onSCFriendList(const SC_FRIEND_LIST&);
    static void onSCFriendUpdate(const SC_FRIEND_UPDATE&);
    static void onSCFriendDel(const SC_FRIEND_DEL&);
    static void onSCFriendAddRequest(const SC_FRIEND_ADD_REQUEST&);
    static void onSCFriendOnOff(const SC_FRIEND_ON_OFF&);
    static void onSCFriendQinmiUpdate(const SC_FRIEND_QINMI_UPDATE&);
    static void onSCFriendResponese(const SC_FRIEND_RESPONESE&);
    static void onSCBlackList(const SC_BLACK_LIST&);
    static void onSCBlackUpdate(const SC_BLACK_UPDATE&);
    static void onSCBlackDel(const SC_BLACK_DEL&);
};
