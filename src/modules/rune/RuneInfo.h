#pragma once

#include "modules/rune/Rune.h"

#include <bitset>

struct RuneInfo {  // kept<RuneInfo>()
    RuneInfo();

    std::array<RuneSlot, RUNE_SLOTS> runeData;
    std::bitset<RUNE_SLOTS + 1> isRed;  // [slot]: the bag has a better rune
    Scope checkTimer;

    void setSlot(const RuneSlot& slot);  // ignores unknown positions
    void findBetterRunes();

    struct Candidate {
        BagUnit unit;
        std::int64_t score = 0;
        int minlv = 0;
        bool isUsable = false;
        friend std::int64_t idOf(const Candidate& rune) { return rune.unit.itemId; }
    };
    // The runes in the bag for a slot. Usable ones come first, sorted by score.
    static std::vector<Candidate> getItemDataListByPos(int pos);
    static std::int64_t wornScore(int pos);
};
