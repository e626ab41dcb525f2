#pragma once
// Goods for real money, from the web service's list, which the game server forwards.

#include "core/net/Packet.h"

constexpr int maxMoney = 10000;  // yuan: the maximum for one purchase of gold

struct CS_RECHARGE_GOODS_LIST {
    std::string channel;
    RECORD(channel)
};
struct SC_RECHARGE_GOODS_LIST {
    std::string goodsList;                  // a JSON array
    std::vector<std::string> firstPayList;  // goods bought before
    RECORD(goodsList, firstPayList)
};
// The list has changed: the client must request it again.
struct SC_RECHARGE_GOODS_DIRTY {
    RECORD()
};
