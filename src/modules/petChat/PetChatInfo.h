#pragma once

#include "core/Kept.h"
#include "modules/petChat/PetChatDefine.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct PetChatEntry {
    PetChatEvent event;
    std::string text;
};

// The pet's next lines: kept<PetChatInfo>()
struct PetChatInfo : NewAtLogin {
    std::vector<PetChatEntry> chatQueue;  // the most urgent first

    // When a line was last added, of any event and of each: seconds of the server's clock.
    std::int64_t globalCD = 0;
    std::map<PetChatEvent, std::int64_t> eventCD;

    void clearQueue() { chatQueue.clear(); }
    void clearQueue(PetChatEvent event) {
        std::erase_if(chatQueue, [event](const PetChatEntry& entry) { return entry.event == event; });
    }
};
