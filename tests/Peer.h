#pragma once
// The player's end of a connection to the stand-in, without a client: for tests that send and receive single packets.

#include "protocol/SystemProtocol.h"
#include "server/Game.h"

#include <deque>

struct Peer {
    explicit Peer(server::Game& game) : game(game) {
        auto [mine, theirs] = zr::memoryTransport();
        transport = std::move(mine);
        session = &game.accept(std::move(theirs));
    }

    template <class Packet> void send(const Packet& packet) { transport->send(packetBytes(packet)); }
    template <class Answer, class Ask> std::optional<Answer> ask(const Ask& packet) {
        send(packet);
        return next<Answer>();
    }
    // The next packet of a type, if it comes within this many seconds; earlier packets are skipped.
    template <class Packet> std::optional<Packet> next(double seconds = 0.1) {
        for (; seconds > 0; seconds -= 0.1) {
            game.pass(0.1);
            for (std::string bytes; transport->receive(bytes);) {
                Reader in(bytes);
                PacketId id = 0;
                read(in, id);
                auto delivery = packetType<SC_SYS_DELIVERY>().id;
                if (id == delivery && packetType<Packet>().id != delivery) {
                    bytes = readPacket<SC_SYS_DELIVERY>(in).packet;
                    in = Reader(bytes);
                    read(in, id);
                }
                if (id == packetType<Packet>().id) return readPacket<Packet>(in);
            }
        }
        return {};
    }
    AccountId login(const char* account) {
        auto answer = ask<SC_ACCOUNT_LOGIN>(CS_ACCOUNT_LOGIN{.account = account});
        return answer && answer->result == 0 ? answer->accountId : AccountId::None;
    }

    server::Game& game;
    server::Session* session;
    std::unique_ptr<zr::Transport> transport;
};
