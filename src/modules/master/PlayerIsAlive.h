#pragma once

namespace Event {
// Sent each time the server reports that the player has life left. A dead player then revives.
struct PlayerIsAlive {};
}
