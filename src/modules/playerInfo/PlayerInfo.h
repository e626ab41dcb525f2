#pragma once
// The player who was looked at last, as the server told of him: kept<PlayerInfo>(). Each answer replaces its own
// part, so until all have come some are still about the one before.

#include "core/managers/UIManager.h"
#include "protocol/OtherPlayerProtocol.h"

#include <optional>

namespace Event {
struct PlayerCheckInfo {};   // character has come
struct MountCheckInfo {};    // line has
struct PlayerMoudleOpen {};  // modules has
struct OtherFigure {
    SC_OTHER_PLAYER_FIGURE data;
};
struct OtherPlayerCard {  // who that is, in a few words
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

// The window about another player. It asks the server for all that it shows.
inline void openShowInfoUI(PlayerId playerId) { uiManager().openUI(Screen::PlayerInfoUI, playerId); }
