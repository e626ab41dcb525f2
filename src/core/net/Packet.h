#pragma once
// A packet is a record whose name starts with CS_ (to the server) or SC_ (to the client). Its number is computed from
// its name.
// Special packets name their kind:  static constexpr PacketKind packetKind = ONCE;
// `Answer` is for requests of which only the latest counts, as with a filtered list. Answers to older ones are dropped:
//     using Answer = struct SC_SALE_ITEMLIST;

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
constexpr PacketKind FREQUENT = 2;      // sent often: not printed, and a lost one isn't reported
constexpr PacketKind LOCAL = 4;         // made by the connection itself, never taken from the wire
constexpr PacketKind ONCE = 8;          // isn't sent again while it is under way: see Network::sendMsg

// Costs gold or items, or can't be undone. It is ONCE, too, and is only sent if the player asks for it
// (core/base/UserAction.h). A packet that is free in some cases says when:  bool isFree() const { return ...; }
constexpr PacketKind SPENDS = 16 | ONCE;

// Holds what the player has typed or decided, and his tap clears the field or closes the window. If the packet is lost
// with the connection, it is sent again after the reconnect.
constexpr PacketKind KEPT = 64;

constexpr PacketKind REFUSES = 32;  // from the server: it refuses a request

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

// Like packetType(), but a packet that is free doesn't spend.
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

// Reads the fields, which follow the number.
template <Record Packet> Packet readPacket(Reader& in) {
    Packet packet;
    read(in, packet);
    require(in.rest.empty(), "longer than its fields");
    return packet;
}
