// What the server answers already, while no feature of the client asks for it yet. Whoever adds a handler for one of
// these takes its name out here; the start-up check reminds of it.

#include "core/Client.h"
#include "core/Feature.h"

static const Feature toCome("packetsToCome", [](Client& client) {
    for (const char* packet : {"SC_FUNCTION_NOTICE", "SC_TASK_INFO"}) {
        client.network.ignore(packet);
    }
});
