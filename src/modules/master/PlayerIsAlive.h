#pragma once

namespace Event {
struct PlayerIsAlive {
};  // sent each time the server reports that the player has life left: if he lies dead, he revives
}
