#pragma once
// Windows request their data when they open. The requests are repeated after a reconnect, as answers may be lost, and
// on a new day, which brings new counts and offers.

#include "core/net/Packet.h"
#include "platform/base/Scope.h"

namespace Event {
struct ConnectionIsBack {};  // the player is in the game again
struct AnswersAreStale {};   // open windows have to request their data again
}

// Exists while a window opens. The requests sent meanwhile are repeated as long as the window is open, and so are later
// requests of the same types. Of a type with an Answer (Packet.h), only the latest is repeated: a filtered list stays
// filtered. If such a type is first sent after the opening, it is repeated for the latest window with requests.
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
