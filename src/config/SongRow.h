#pragma once

#include "core/utils/Conf.h"

// A song that the player wins back with main quests.
struct SongRow {
    int id = 0;
    int task = 0;             // NPCs hum it after this quest was handed in
    std::string title, name;  // such as 第一支歌, 青岚谣
    std::vector<std::string> verses;
    std::string sound;  // the melody's id in the table audio
    float seconds = 0;
    RECORD(id, task, title, name, verses, sound, seconds)
};

namespace conf {
const Table<SongRow>& song();
}
