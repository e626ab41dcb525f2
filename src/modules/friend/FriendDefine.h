/*
 * Limits, tab numbers and a text id that the friend code shares.
 */
#pragma once

namespace FriendDefine {

constexpr int MAX_FRIEND_NUM = 200, MAX_BLACK_NUM = 200;  // the server enforces them

enum TabBar : int { FRIEND = 1, APPLY, RECENT, BLACK };

constexpr int textIsOnBlackList = 12852;

}
