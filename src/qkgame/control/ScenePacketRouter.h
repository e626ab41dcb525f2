#pragma once
// The way of the server's map and battle packets into the world. Each world that is switched on says which handler
// takes which packet; where two run side by side, both get each one, in the order in which they asked.

#include "core/base/EventDispatcher.h"
#include "core/net/Network.h"

class ScenePacketRouter;
ScenePacketRouter& scenePacketRouter();

class ScenePacketRouter {
public:
    template <Record Packet> void route(void (*handler)(const Packet&)) {
        if (!worlds_.hasListener<Packet>()) network().handle(pass<Packet>);
        worlds_.listen(scope_, handler);
    }

private:
    template <Record Packet> static void pass(const Packet& packet) { scenePacketRouter().worlds_.dispatch(packet); }

    EventDispatcher worlds_;
    Scope scope_;
};
