#pragma once
// A packet is a record whose name starts with CS_ (to the server) or SC_ (to the client). Its number on the wire
// comes from its name, so nobody has to hand numbers out; the start-up check finds two that meet.

#include "platform/base/Errors.h"
#include "platform/base/Types.h"
#include "platform/base/Codec.h"

#include <functional>
#include <map>

using PacketId = std::uint32_t;

constexpr PacketId packetId(std::string_view name) {
    PacketId id = 2166136261u;
    for (char letter : name) id = (id ^ PacketId(letter)) * 16777619u;
    return id & 0x0fffffff;
}

class Network {
public:
    std::function<void(std::string bytes)> transport;       // the connection, or what a test puts in its place

    template <Record Packet> void sendMsg(const Packet& packet) {
        Writer out;
        write(out, packetId(typeName<Packet>()));
        write(out, packet);
        transport(std::move(out.bytes));
    }

    template <Record Packet> void handle(void (*handler)(const Packet&)) {
        addHandler(typeName<Packet>(), [handler](Reader& in) {
            Packet packet;
            read(in, packet);
            require(in.rest.empty(), "longer than its fields");
            handler(packet);
        });
    }

    void receive(std::string_view bytes);                   // a broken packet ends nothing but itself

private:
    struct Handler { std::string_view name; std::function<void(Reader&)> run; };
    void addHandler(std::string_view name, std::function<void(Reader&)> run);

    std::map<PacketId, Handler> handlers_;
};

Network& network();
