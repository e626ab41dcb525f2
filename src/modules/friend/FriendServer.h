#pragma once
// Who is whose friend on the stand-in. Friendship and intimacy are the same from both sides.

#include "server/Game.h"

namespace server {

inline bool isOnline(const Player& player) { return player.session || player.isBot(); }

std::vector<Player*> friendsOf(Player&);
bool areFriends(Player&, const Player& other);
bool hasBlackListed(Player&, const Player& other);
std::int64_t intimacyOf(Player&, const Player& other);  // 0 between those who aren't friends

void makeFriends(Player&, Player& other);  // without asking either
void addIntimacy(Player&, Player& other, std::int64_t more);
void tellFriendsAbout(Player&);  // what their lists show of him has changed

}
