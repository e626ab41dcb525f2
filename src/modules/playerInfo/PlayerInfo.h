#pragma once
// The player inspected last. Until all responses have arrived, some parts are still about the previous player.

#include "core/managers/UIManager.h"
#include "protocol/OtherPlayerProtocol.h"

#include <optional>

namespace Event {
// These three say that new data are in PlayerInfo: in `character`, `line` and `modules`.
struct PlayerCheckInfo {};
struct MountCheckInfo {};
struct PlayerMoudleOpen {};
struct OtherFigure {
    SC_OTHER_PLAYER_FIGURE data;
};
struct OtherPlayerCard {  // the player's name, level and the like, for the chat
    PlayerCard data;
};
}

struct PlayerInfo {
    OtherPlayerData character;
    OtherModuleData line;
    std::optional<SC_OTHER_MODULE> modules;

    void SaveCharData(const OtherPlayerData& data) { character = data; }
    void SaveMountData(const OtherModuleData& data) { line = data; }
    void initPlayerModuleOpen(const SC_OTHER_MODULE& open) { modules = open; }
};

SCREEN(PlayerInfoUI, PlayerId playerId);

inline void openShowInfoUI(PlayerId playerId) { uiManager().openUI(Screen::PlayerInfoUI, playerId); }
