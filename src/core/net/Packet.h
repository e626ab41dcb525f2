#pragma once
// A packet is a record whose name starts with CS_ (to the server) or SC_ (to the client). Its number on the wire
// comes from its name, so nobody has to hand numbers out; the start-up check finds two that meet.
// Some are special and say so:  static constexpr PacketKind packetKind = ONCE;
// A question about one of several things, whose answer doesn't tell which one, names that answer. Who has asked for
// another one meanwhile gets the last one's alone:  using Answer = struct SC_SALE_ITEMLIST;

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
constexpr PacketKind ONCE = 8;          // claims, uses up, enters, joins or starts: see Network::sendMsg

// Costs gold or things, or can't be taken back. It is ONCE, too, and goes out only where the player asks for it
// (core/base/UserAction.h). One that costs nothing at times says when:  bool isFree() const { return ...; }
constexpr PacketKind SPENDS = 16 | ONCE;

// What he has typed or decided, where a window closes or a field empties with his tap: if the connection is lost before the
// server has heard it, it is sent again, once, when he is back.
constexpr PacketKind KEPT = 64;

constexpr PacketKind REFUSES = 32;  // from the server: what was asked for isn't done

struct PacketType {
    PacketId id = 0;
    std::string_view name;
    PacketKind kind = 0;
    PacketId answer = 0;

    bool spends() const { return (kind & SPENDS) == SPENDS; }
};

template <Record Packet> constexpr PacketType packetType() {
    constexpr std::string_view name = typeName<Packet>();
    static_assert(name.starts_with("CS_") || name.starts_with("SC_"));
    PacketType type{packetId(name), name};
    if constexpr (requires { Packet::packetKind; }) type.kind = Packet::packetKind;
    if constexpr (requires { typename Packet::Answer; }) type.answer = packetType<typename Packet::Answer>().id;
    return type;
}

// Of a packet with these fields.
template <Record Packet> constexpr PacketType typeOf(const Packet& packet) {
    PacketType type = packetType<Packet>();
    if constexpr (requires { packet.isFree(); }) {
        if (packet.isFree()) type.kind &= ~SPENDS | ONCE;
    }
    return type;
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
