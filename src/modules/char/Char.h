#pragma once
// The character window, and the lists of attributes that it and the look at another player show.

#include "core/managers/UIManager.h"

struct OtherPlayerData;  // protocol/OtherPlayerProtocol.h

SCREEN(CharUI, std::string pageName);  // "char", "skill", "dress", "title"

// Without a name: the first page that is open. Nullptr, and the player is told, where it is closed.
Panel* openCharUI(const std::string& pageName = {});

namespace Char {

struct AttRow {
    std::string strType;  // its caption
    std::string value;
};
using AttList = std::vector<AttRow>;

AttList getBaseAttList(const OtherPlayerData& who);
AttList getSpecialAttList(const OtherPlayerData& who);
AttList getOtherAttList(const OtherPlayerData& who);

}
