#pragma once

#include "core/net/Packet.h"

constexpr int maxBoughtAtOnce = 9999;

struct CS_SHOP_BUY {
    static constexpr PacketKind packetKind = SPENDS;
    int id = 0;  // a row of shop_data
    int count = 0;
    RECORD(id, count)
};
struct SC_SHOP_BUY {
    int id = 0;
    int total = 0;  // bought since the limit's last reset
    RECORD(id, total)
};

struct ShopBuyCount {
    int id = 0, count = 0;
    RECORD(id, count)
};
struct SC_SHOP_BUY_INFO {  // sent without a request
    std::int64_t lastTime = 0;
    std::vector<ShopBuyCount> list;
    RECORD(lastTime, list)
};

struct CS_SHOP_DISCOUNT {
    RECORD()
};
struct ShopDiscount {
    int id = 0;
    std::int64_t discountprice = 0;  // price per piece
    std::int64_t startTime = 0, endTime = 0;
    RECORD(id, discountprice, startTime, endTime)
};
struct SC_SHOP_DISCOUNT {
    std::vector<ShopDiscount> list;
    RECORD(list)
};

struct SC_SHOP_BUY_LOG {  // for the phone platform's statistics
    int itemTId = 0;
    int count = 0;
    std::int64_t gold = 0, bindGold = 0, leftGold = 0, leftBindGold = 0;
    RECORD(itemTId, count, gold, bindGold, leftGold, leftBindGold)
};
