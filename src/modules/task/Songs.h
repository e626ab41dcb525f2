#pragma once
// The songs that the main line wins back. Each is written down on a scroll while it is sung;
// from then on the folk of the maps hum it.

namespace Task {

void singSongOf(int taskId);  // whose hand-in ends with one
void startHumming();          // everybody around joins in
void addSongs();

}
