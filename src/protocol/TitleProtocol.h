#pragma once
// The player's titles. Each list is sent whole; of those that he wears, the last shows.

#include "core/net/Packet.h"

struct OwnedTitle {
    int titleId = 0;
    std::int64_t endTime = 0;  // 0: for good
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
struct SC_PLAYER_TITLE_DATA_DEL {  // one has ended: what is left
    std::vector<int> worn;
    std::vector<OwnedTitle> owned;
    RECORD(worn, owned)
};
struct SC_UPDATE_TITLE_ACTIVATION_TIME {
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
struct SC_SELECT_TITLE_ID {  // by his own choice
    std::vector<int> worn;
    RECORD(worn)
};
struct SC_PLAYER_UPDATE_ATTR_TITLE {  // by the server's: a new one is celebrated
    std::vector<int> worn;
    RECORD(worn)
};
