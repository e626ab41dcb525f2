#pragma once
// What one can do with another player, in a menu where his name or head was tapped.
//     showPlayerMenyUI({.at = touch.p, .playerId = id, .playerName = name, .btnList = {PlayerMenu::CheckInfo}});
// The feature that a deed belongs to tells what it does:
//     playerMenuAction(PlayerMenu::AddFriend, [](const PlayerMenuData& player) { ... });
// Those of features that aren't there say so when tapped.

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

enum class PlayerMenu {
    CheckInfo,
    PrivateChat,
    AddFriend,
    BlackName,
    PresentFlower,
    CopyName,
    InviteGuild,
    GuildPosition,
    GuildKickOut,
    FriendDel,
    Demise
};

struct PlayerMenuData {
    Vec2 at;  // in the window
    PlayerId playerId{};
    std::string playerName;
    std::vector<PlayerMenu> btnList;  // in this order
    int playerLv = 0;                 // 0: not known, and neither is his guild
    std::string guildName = {};
    std::string headIcon = {};  // a picture's file or frame
};
SCREEN(PlayerMenuUI, PlayerMenuData);

void showPlayerMenyUI(PlayerMenuData player);
void whoPlays(Call<PlayerId()> id);  // with himself he does nothing that takes two
PlayerId getCurPlayerId();           // whose menu is open; None: no menu
// The menu leaves a deed out for those of whom `isDone` is true, as nothing is left of it to do.
void playerMenuAction(PlayerMenu deed, Call<void(const PlayerMenuData&)> run, Call<bool(PlayerId)> isDone = {});
bool isPlayerDeedDone(PlayerMenu deed, PlayerId player);
void doPlayerDeed(PlayerMenu deed, const PlayerMenuData& player);  // as a tap in the menu does
