#pragma once
// The way into the earlier world, and in it from map to map. The records have taken each packet before
// (control/SceneRecords.h).

class Client;

namespace earlier::SceneManager {

void init(Client& client);  // once, at the start, in place of SceneController's
void routeMoves();          // part of that

}
