#pragma once
// Passes the server's map and battle packets to the scene's records, the fights' sounds and the world. The handlers of
// a packet run in the order in which they registered.

#include "core/base/EventDispatcher.h"
#include "core/net/Network.h"

class ScenePacketRouter;
ScenePacketRouter& scenePacketRouter();

class ScenePacketRouter {
public:
    template <Record Packet> void route(void (*handler)(const Packet&)) {
        if (!handlers_.hasListener<Packet>()) network().handle(pass<Packet>);
        handlers_.listen(scope_, handler);
    }

private:
    template <Record Packet> static void pass(const Packet& packet) { scenePacketRouter().handlers_.dispatch(packet); }

    EventDispatcher handlers_;
    Scope scope_;
};
