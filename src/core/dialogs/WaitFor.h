#pragma once
// "Please wait" until a certain packet comes:
//     network().sendMsg(CS_ARENA_FIGHT{id});
//     waitFor<SC_ARENA_RESULT>({.timeout = 20});

#include "core/dialogs/WaittingUI.h"
#include "core/net/Packet.h"

template <class Packet> void waitFor(Waiting waiting = {}) {
    waiting.isForPacket = true;
    waitting().add(std::to_string(packetType<Packet>().id), std::move(waiting));
}
