#pragma once

class Client;

namespace Task {
void addReactions(Client& client);  // to changes of the quests, and to what happens in the world
}
