#pragma once

#include "core/net/Packet.h"

struct AtlasAttribute {
    int type = 0;  // an AttrKey
    std::int64_t value = 0;
    RECORD(type, value)
};

struct AtlasCard {
    int id = 0;            // the card's item
    int level = 0;         // 0: not activated yet
    std::int64_t num = 0;  // copies that count towards the next level
    std::vector<AtlasAttribute> curPro, nextPro;
    std::int64_t curPower = 0, nextPower = 0;
    RECORD(id, level, num, curPro, nextPro, curPower, nextPower)
};

struct AtlasCount {
    int id = 0;
    std::int64_t num = 0;
    RECORD(id, num)
};

struct CS_ATLAS_DATA {
    RECORD()
};
struct SC_ATLAS_DATA {
    std::vector<AtlasCard> cardList;
    RECORD(cardList)
};
struct SC_ATLAS_UPDATENUM {
    std::vector<AtlasCount> numList;
    RECORD(numList)
};

// Activates a card, or raises it by a level. After a success, SC_ATLAS_DATA and SC_ATLAS_ATTRI follow.
struct CS_ATLAS_UPGRADE {
    static constexpr PacketKind packetKind = SPENDS;
    int cardId = 0;
    RECORD(cardId)
};
struct SC_ATLAS_ATTRI {
    std::vector<AtlasAttribute> attrList;  // the sum of all cards
    std::int64_t power = 0;
    RECORD(attrList, power)
};
