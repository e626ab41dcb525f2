/*
 * Tests the client's connection at three levels: over real TCP on this machine, in the reader that
 * cuts a stream into packets, and over a pair of ends in memory. The client's callbacks write to
 * one log, so a single comparison covers the events and their order. The TCP tests wait in real
 * time, while those in memory pass made-up seconds to pass() and need no waiting.
 */
#include "platform/zr/CNetWork.h"
#include "platform/zr/PacketFrames.h"
#include "platform/zr/Tcp.h"
#include "tests/RealTime.h"

#include <gtest/gtest.h>

#include <random>

using namespace zr;

namespace {

struct Connection : CNetWork {
    std::string log;

    Connection() {
        heartBeat = "beat";
        onConnect = [this](int result) { log += "connect " + std::to_string(result) + "; "; };
        onDisconnect = [this](int reason) { log += "lost " + std::to_string(reason) + "; "; };
        // Ten characters are enough to recognise a packet and keep the largest one from flooding
        // the log.
        onPacket = [this](std::string_view packet) { log += std::string(packet.substr(0, 10)) + "; "; };
    }

    // Waits in real time, because TCP packets pass through the operating system.
    template <class Done> void until(Done done) {
        if (!untilReally([this] { pass(0.001); }, done)) FAIL() << log;
    }
};

struct InMemory : Connection {
    std::vector<std::unique_ptr<Transport>> servers;

    InMemory() {
        open = [this](const std::string&, int) {
            auto [mine, theirs] = memoryTransport();
            servers.push_back(std::move(theirs));
            // A name from a structured binding isn't moved by a plain return, and a unique_ptr
            // can't be copied.
            return std::move(mine);
        };
    }
    // Takes all packets that have arrived, so each call counts only the beats since the call
    // before.
    int beats() {
        int count = 0;
        for (std::string packet; servers.back()->receive(packet);) count += packet == heartBeat;
        return count;
    }
};

}

TEST(Tcp, CarriesPacketsOfAllSizesUntilTheServerCloses) {
    TcpListener listener;
    Connection client;
    std::unique_ptr<Transport> server;
    client.connect("127.0.0.1", listener.port());
    // Once a connection is accepted, the left side is true and accept() isn't called again.
    client.until([&] { return server || (server = listener.accept()); });
    client.until([&] { return client.log == "connect 0; "; });
    client.send("hello");
    std::string heard;
    client.until([&] { return server->state() == Transport::State::Open && server->receive(heard); });
    EXPECT_EQ(heard, "hello");
    server->send("");
    server->send(std::string(maxPacketSize, 'x'));
    client.until([&] {
        // The largest packet may not fit into the system's buffer at once; each call sends more of
        // it.
        server->state();
        // "connect 0; " has 11 characters and the empty packet adds 2, so only the large packet
        // takes the log past 20.
        return client.log.size() > 20;
    });
    server->send("last");
    // Closes right after sending: the client must still get "last" before it learns of the loss.
    server = nullptr;
    client.until([&] { return client.log.ends_with("lost 100; "); });
    EXPECT_EQ(client.log, "connect 0; ; xxxxxxxxxx; last; lost 100; ");
}

TEST(Tcp, UnreachableAndInvalidAddressesAreRefused) {
    int port = TcpListener().port();  // the listener is gone, so its port is free again
    for (const char* host : {"127.0.0.1", "no such host"}) {
        Connection client;
        client.connect(host, port);
        client.until([&] { return client.log == "connect 101; "; });
    }
}

TEST(Frames, InvalidDataEndsTheStreamAndTakesNoMemory) {
    // A fixed seed gives the same bytes in every run, so a failure can be repeated.
    std::mt19937 random(7);
    for (int round = 0; round < 2000; ++round) {
        FrameReader frames;
        std::string bytes;
        for (unsigned i = random() % 2000; i > 0; --i) bytes += char(random());
        frames.add(bytes);
        try {
            for (std::string packet; frames.next(packet);) EXPECT_LE(packet.size(), bytes.size());
        } catch (const Error&) {}
    }
    FrameReader frames;
    frames.add("\xff\xff\xff\x7f");
    std::string packet;
    // Only four bytes have come, yet next() throws instead of waiting for more.
    EXPECT_THROW(frames.next(packet), Error);
}

TEST(HeartBeat, OnlyABeatWithoutAnswerEndsTheConnection) {
    InMemory client;
    client.connect("", 0);
    for (int i = 0; i < 12; ++i) {
        client.pass(1);
        client.servers.back()->send("pong");
    }
    EXPECT_EQ(client.beats(), 2);

    client.setHeartInterval(10000);  // as when the client is in the background
    // Twice 3600 s stays below the interval of 10000 s, so no beat falls due, and silence alone
    // ends nothing.
    client.pass(3600);
    client.pass(3600);
    EXPECT_TRUE(client.log.ends_with("pong; ")) << client.log;

    client.setHeartInterval(5);
    client.pass(0.01);
    // The beat is overdue and goes out at once. Being the only one, it also shows that none was
    // sent during the long interval.
    EXPECT_EQ(client.beats(), 1);
    // The beat stays unanswered from here: after 29 s the connection still stands, after 31 s it
    // is lost.
    client.pass(29);
    EXPECT_TRUE(client.log.ends_with("pong; ")) << client.log;
    client.pass(2);
    EXPECT_TRUE(client.log.ends_with("pong; lost 101; ")) << client.log;
}

TEST(Connection, NoPacketOfAnOlderConnectionArrives) {
    InMemory client;
    client.connect("", 0);
    client.pass(0.1);
    client.servers[0]->send("first");
    client.servers[0]->send("late");
    client.onPacket = [&](std::string_view packet) {
        client.log += std::string(packet) + "; ";
        // Reconnects from inside the callback while "late" is already waiting in the old
        // connection, which must not deliver it.
        if (packet == "first") client.connect("", 0);
    };
    client.pass(0.1);
    // The end of the replaced connection must not be reported as a loss of the new one.
    client.servers[0] = nullptr;
    client.pass(0.1);
    client.servers[1]->send("new");
    client.pass(0.1);
    // A disconnect by the client itself isn't logged as a loss.
    client.disconnect();
    client.pass(0.1);
    EXPECT_EQ(client.log, "connect 0; first; connect 0; new; ");
}
