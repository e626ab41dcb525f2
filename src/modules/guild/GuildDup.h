#pragma once
// What the guild's dungeon asks of the guild's window.

namespace GuildInterface {

// Least answer: there is no such window yet.
inline void closeGuildUI() {}
inline void openGuildUIOnDup() {}  // the player has come back from the dungeon

}
