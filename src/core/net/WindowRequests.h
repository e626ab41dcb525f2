#pragma once
// Windows request their data when they open. They repeat that after a reconnect, as the answer may have been lost and
// the client's data is new, and on a new day, which brings new counts and offers. They repeat the last request: a list
// that the player has filtered stays so.

#include "core/net/Packet.h"
#include "platform/base/Scope.h"

namespace Event {
struct ConnectionIsBack {};  // the player is in the game again
struct AnswersAreStale {};   // open windows have to request their data again
}

// While this lives, a window opens: requests are recorded as the window's, and are repeated as long as it shows. A
// later request of the same type is added, or replaces the earlier one if the type has an Answer (Packet.h). The first
// request of a type with an Answer may also follow from a tap: then it belongs to the window that opened last.
class OpeningWindow {
public:
    explicit OpeningWindow(Scope& shown);
    ~OpeningWindow();
    OpeningWindow(const OpeningWindow&) = delete;

    static bool isCurrent();  // one opens now
    static void noteRequest(const PacketType& type, const std::string& packet);

private:
    Scope* outer_;  // of the window that has this one as a page
};
