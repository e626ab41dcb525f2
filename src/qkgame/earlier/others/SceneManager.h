#pragma once
// Entering the earlier world, and changes of map in it. control/SceneRecords.h updates the records from each packet
// first.

class Client;

namespace earlier::SceneManager {

void init(Client& client);  // instead of SceneController::init()
void routeMoves();          // handlers of packets about moves, revivals and what monsters say

}
