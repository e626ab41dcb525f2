/*
 * Keeps the set of entries that the server has closed and answers Master::isClosedEntry from it. A
 * packet replaces the set as a whole, and Event::ClosedEntryUpdate follows only when the content
 * differs.
 */
#include "modules/master/ClosedEntry.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/master/Master.h"
#include "platform/base/Json.h"
#include "protocol/SystemProtocol.h"

#include <set>

struct ClosedEntryList {
    std::set<int> entries;
};

static std::set<int>& closedEntryList() { return kept<ClosedEntryList>().entries; }

bool Master::isClosedEntry(ClosedEntry entry) { return closedEntryList().contains(entry); }

static void onSCClosedEntry(const SC_CLOSED_ENTRY& packet) {
    std::string parseError;
    const Value list = parseJson(packet.closedEntry, &parseError)["block_id"];
    if (!list.isList()) return;  // keeps the last valid list
    // Collected apart from the kept set, so a packet that fails halfway changes nothing.
    std::set<int> closed;
    for (const Value& entry : list.list()) {
        // One entry that is no number rejects the whole packet: [3, "x"] doesn't close 3 either.
        if (!entry.isNumber()) return;
        closed.insert(int(entry.whole()));
    }
    if (closed == closedEntryList()) return;  // each new connection sends them again
    closedEntryList() = std::move(closed);
    eventBus().dispatch(Event::ClosedEntryUpdate{});
}

static const Feature closedEntry("closedEntry", [](Client& client) { client.on(onSCClosedEntry); });
