#pragma once
// A menu of actions on another player, shown when his name or head is tapped.
//     showPlayerMenyUI({.at = touch.p, .playerId = id, .playerName = name, .btnList = {PlayerMenu::CheckInfo}});
// The feature that an action belongs to defines it:
//     addPlayerMenuAction(PlayerMenu::AddFriend, [](const PlayerMenuData& player) { ... });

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
    Demise  // makes the other player the guild's leader
};

struct PlayerMenuData {
    Vec2 at;  // in the window
    PlayerId playerId{};
    std::string playerName;
    std::vector<PlayerMenu> btnList;
    int playerLv = 0;  // 0: level and guild aren't known
    std::string guildName = {};
    std::string headIcon = {};  // a picture's file or frame
};
SCREEN(PlayerMenuUI, PlayerMenuData);

void showPlayerMenyUI(PlayerMenuData player);
void setOwnPlayerId(Call<PlayerId()> id);  // the player has no actions such as "add friend" on himself
PlayerId getCurPlayerId();                 // whose menu is open; None: no menu is open
// The menu omits the action for players of whom `isDone` is true, such as "add friend" for a friend.
void addPlayerMenuAction(PlayerMenu action, Call<void(const PlayerMenuData&)> run, Call<bool(PlayerId)> isDone = {});
bool isPlayerActionDone(PlayerMenu action, PlayerId player);
void runPlayerAction(PlayerMenu action, const PlayerMenuData& player);  // the same as a tap in the menu
