#pragma once
// What real money buys, as the web service lists it; the game server passes the list on.

#include "core/net/Packet.h"

constexpr int maxMoney = 10000;  // that buys gold at a time

struct CS_RECHARGE_GOODS_LIST {
    std::string channel;  // the platform's; each sells other things
    RECORD(channel)
};
struct SC_RECHARGE_GOODS_LIST {
    std::string goodsList;                  // a JSON array
    std::vector<std::string> firstPayList;  // what the player has bought once already
    RECORD(goodsList, firstPayList)
};
// The list has changed: ask again.
struct SC_RECHARGE_GOODS_DIRTY {
    RECORD()
};
