#pragma once
// Each list is complete. The last of the worn titles is shown.

#include "core/net/Packet.h"

struct OwnedTitle {
    int titleId = 0;
    std::int64_t endTime = 0;  // when it expires; 0: never
    RECORD(titleId, endTime)
};
struct TitlePower {
    int titleId = 0;
    std::int64_t power = 0;
    RECORD(titleId, power)
};

struct CS_PLAYER_TITLE_DATA {
    RECORD()
};
struct SC_PLAYER_TITLE_DATA {
    std::vector<int> worn;
    std::vector<OwnedTitle> owned;
    RECORD(worn, owned)
};
struct SC_PLAYER_TITLE_DATA_DEL {
    std::vector<int> worn;
    std::vector<OwnedTitle> owned;
    RECORD(worn, owned)
};
struct SC_UPDATE_TITLE_ACTIVATION_TIME {  // a title is new, or expires later
    std::vector<OwnedTitle> owned;
    RECORD(owned)
};

struct CS_PLAYER_TITLE_POWER_DATA {
    RECORD()
};
struct SC_PLAYER_TITLE_POWER_DATA {
    std::vector<TitlePower> list;
    RECORD(list)
};

struct CS_PLAYER_TITLE_USE_CHANGE {
    int titleId = 0;
    bool wear = false;
    RECORD(titleId, wear)
};
struct SC_SELECT_TITLE_ID {  // the player has put a title on or off
    std::vector<int> worn;
    RECORD(worn)
};
struct SC_PLAYER_UPDATE_ATTR_TITLE {  // the server has put on a title; the client presents it if it is new
    std::vector<int> worn;
    RECORD(worn)
};
