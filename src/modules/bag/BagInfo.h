#pragma once

#include "protocol/BagProtocol.h"

// The server's containers, as it last told them. They are empty after each connect until it does.
struct BagInfo {
    struct Container {
        int capacity = 0;
        std::map<int, BagUnit> units;  // by position
    };
    std::map<BagType, Container> containers;

    void initBag(const SC_BAG_INIT&);
    void updateBag(const SC_BAG_UPDATE&);
    const std::map<int, BagUnit>& units(BagType type) { return containers[type].units; }
};
