#pragma once
// Windows request their data when they open. The requests are repeated after a reconnect, as answers may be lost, and
// on a new day, which brings new counts and offers.

#include "core/net/Packet.h"
#include "platform/base/Scope.h"

namespace Event {
struct ConnectionIsBack {};  // the player is in the game again
struct AnswersAreStale {};   // open windows have to request their data again
}

// Exists while a window opens. The window's requests are recorded, and repeated as long as it is open. A later request
// of the same type is recorded, too; if the type has an Answer (Packet.h), only the latest is kept, so that a filtered
// list stays filtered. If a tap is the first to send a type with an Answer, the request is recorded for the window that
// has recorded another one last.
class OpeningWindow {
public:
    explicit OpeningWindow(Scope& shown);
    ~OpeningWindow();
    OpeningWindow(const OpeningWindow&) = delete;

    static bool isCurrent();
    static void noteRequest(const PacketType& type, const std::string& packet);

private:
    Scope* outer_;  // the window that was opening already, or null
};
