#pragma once

class Client;

namespace Task {
void addReactions(Client& client);  // to changes of the quests, and to events in the world
}
