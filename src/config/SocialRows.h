#pragma once

#include "config/AwardRow.h"

struct FlowerRow {
    int id = 0;               // the flower's number, from 1
    int friend_intimacy = 0;  // for one flower
    RECORD(id, friend_intimacy)
};

struct WeddingCost {
    enum Kind : int { gold = 1, bindGold } kind = gold;
    std::int64_t amount = 0;
    RECORD(kind, amount)
};

struct WeddingRow {
    int id = 0;  // the wedding's type, 1 to 3
    WeddingCost cost;
    std::string title_show;  // a picture: ui/icon/title/<title_show>.png
    Awards boy_award, girl_award;
    RECORD(id, cost, title_show, boy_award, girl_award)
};

struct PetLine {
    std::string talk;
    RECORD(talk)
};

struct PetTalkRow {
    int id = 0;
    int type = 0;            // the PetChatEvent
    int map_id = 0;          // 0: on every map
    int priority_level = 0;  // lines with a higher priority come first
    std::vector<PetLine> attrib;
    RECORD(id, type, map_id, priority_level, attrib)
};

namespace conf {
const Table<FlowerRow>& flowers();
const Table<WeddingRow>& marry_config();
const Table<PetTalkRow>& pet_talk_data();
}
