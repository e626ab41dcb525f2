#pragma once

#include "core/utils/Conf.h"

// A song that the main quests win back. NPCs hum it afterwards.
struct SongRow {
    int id = 0;
    int task = 0;  // the quest after whose hand-in it is sung
    std::string title, name;
    std::vector<std::string> verses;
    std::string sound;  // its melody, by the id in the table audio
    float seconds = 0;  // length of the melody
    RECORD(id, task, title, name, verses, sound, seconds)
};

namespace conf {
const Table<SongRow>& song();
}
