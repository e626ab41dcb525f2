#pragma once
// The songs that the player wins back in the main line. Each is written on a scroll while it is sung. After that the
// NPCs of the maps hum it.

namespace Task {

void singSongOf(int taskId);  // the song with which this quest ends, if there is one
void startHumming();          // all NPCs nearby hum for a while
void addSongs();

}
