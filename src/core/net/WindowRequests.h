#pragma once
// Windows ask the server when they open. Once a lost connection is back, those that are open ask again: the answer may
// have been lost, and what the server had told is forgotten. So one that was opened meanwhile fills up then, too.
// They also ask again on a new day, which brings new counts and offers.
// They ask what they asked last: a list that the player has filtered stays so.

#include "core/net/Packet.h"
#include "platform/base/Scope.h"

namespace Event {
struct ConnectionIsBack {};  // he is in the game again
struct AnswersAreOld {};     // what windows have been told may no longer hold
}

// Lives while a window opens. What the network is given to send meanwhile is the window's question, for as long as it
// shows. Another one of the same kind later on is asked after it, or in its place if it has an Answer (Packet.h). With an
// Answer it may also be the first of its kind, asked by a tap: then it belongs to the window that has asked last.
class OpeningWindow {
public:
    explicit OpeningWindow(Scope& shown);
    ~OpeningWindow();
    OpeningWindow(const OpeningWindow&) = delete;

    static bool isThere();  // one opens now
    static void noteRequest(const PacketType& type, const std::string& packet);

private:
    Scope* outer_;  // of the window in which this one is a page
};
