#pragma once

#include "core/utils/Conf.h"

// One of the songs that the main line wins back: two verses, for as long as its people hum it.
struct SongRow {
    int id = 0;
    int task = 0;  // at whose hand-in it is sung
    std::string title, name;
    std::vector<std::string> verses;
    std::string sound;  // its melody, by the id in the table audio
    float seconds = 0;  // that the melody takes
    RECORD(id, task, title, name, verses, sound, seconds)
};

namespace conf {
const Table<SongRow>& song();
}
