#pragma once
// Windows request their data when they open. They repeat that after a reconnect, because the answer may have been lost
// and the client's data is new. They also do so on a new day, which brings new counts and offers. They repeat the last
// request, so a list that the player has filtered stays filtered.

#include "core/net/Packet.h"
#include "platform/base/Scope.h"

namespace Event {
struct ConnectionIsBack {};  // the player is in the game again
struct AnswersAreStale {};   // open windows have to request their data again
}

// Exists while a window opens: requests are recorded as the window's, and are repeated as long as it is open. A later
// request of the same type is added, or replaces the earlier one if the type has an Answer (Packet.h). A type with
// an Answer that is first requested after a tap belongs to the open window that opened last.
class OpeningWindow {
public:
    explicit OpeningWindow(Scope& shown);
    ~OpeningWindow();
    OpeningWindow(const OpeningWindow&) = delete;

    static bool isCurrent();  // a window is opening now
    static void noteRequest(const PacketType& type, const std::string& packet);

private:
    Scope* outer_;  // the window that was opening already, or null
};
