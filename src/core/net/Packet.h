#pragma once
// A packet is a record whose name starts with CS_ (to the server) or SC_ (to the client). Its number on the wire
// comes from its name, so nobody has to hand numbers out; the start-up check finds two that meet.
// Some are special and say so:  static constexpr PacketKind packetKind = BEFORE_ENTER | FREQUENT;

#include "platform/base/Codec.h"
#include "platform/base/Types.h"

using PacketId = std::uint32_t;

constexpr PacketId packetId(std::string_view name) {
    PacketId id = 2166136261u;
    for (char letter : name) id = (id ^ PacketId(letter)) * 16777619u;
    return id & 0x0fffffff;
}

using PacketKind = int;
constexpr PacketKind BEFORE_ENTER = 1;  // may be sent before the player has entered the game
constexpr PacketKind FREQUENT = 2;      // not printed in debug builds
constexpr PacketKind LOCAL = 4;         // made by the connection itself, never taken from the wire

struct PacketType {
    PacketId id = 0;
    std::string_view name;
    PacketKind kind = 0;
};

template <Record Packet> constexpr PacketType packetType() {
    constexpr std::string_view name = typeName<Packet>();
    static_assert(name.starts_with("CS_") || name.starts_with("SC_"));
    if constexpr (requires { Packet::packetKind; }) return {packetId(name), name, Packet::packetKind};
    else return {packetId(name), name, 0};
}

template <Record Packet> std::string packetBytes(const Packet& packet) {
    Writer out;
    write(out, packetType<Packet>().id);
    write(out, packet);
    return std::move(out.bytes);
}

// The fields, after the number. A packet longer than its fields is as broken as one too short.
template <Record Packet> Packet readPacket(Reader& in) {
    Packet packet;
    read(in, packet);
    require(in.rest.empty(), "longer than its fields");
    return packet;
}
