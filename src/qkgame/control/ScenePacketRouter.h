#pragma once
// Passes the server's map and battle packets to the world. Each world that is switched on registers its handlers. If
// two run side by side, both get each packet, in the order in which they registered.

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
