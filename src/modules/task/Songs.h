#pragma once
// The songs that the player wins back in the main quests. Afterwards, NPCs hum them.

namespace Task {

void singSongOf(int taskId);  // the song with which this quest ends, if there is one
void startChorus();           // for a while, NPCs nearby hum often
void startHummingTimer();

}
