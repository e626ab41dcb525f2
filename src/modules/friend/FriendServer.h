#pragma once
// Friendship and intimacy are always mutual.

#include "server/Game.h"

namespace server {

bool isOnline(const Player&);  // for bots: unless they sleep, or count as away in their guild
std::vector<Player*> onlineBots(Game&);

std::vector<Player*> friendsOf(Player&);
bool areFriends(Player&, const Player& other);
bool hasBlackListed(Player&, const Player& other);
std::int64_t intimacyOf(Player&, const Player& other);  // 0 if they aren't friends

void makeFriends(Player&, Player& other);
void addIntimacy(Player&, Player& other, std::int64_t more);
void tellFriendsAbout(Player&);  // sends the player's current data to his friends

}
