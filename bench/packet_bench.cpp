// Measures how fast received bytes become packets and reach their handler.

#include "core/Client.h"
#include "platform/zr/PacketFrames.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>

static std::int64_t handled = 0;

struct SC_BENCH_MOVE {  // most packets are this small
    PlayerId playerId{};
    int x = 0, y = 0;
    RECORD(playerId, x, y)
};

// Puts the framed packets one after another into a single block, as if they had all arrived in one
// read.
static std::string stream(const std::string& packet, int count) {
    std::string bytes;
    for (int i = 0; i < count; ++i) zr::writeFrame(bytes, packet);
    return bytes;
}

// Each iteration splits the block into frames, decodes each packet and calls the handler. Building
// the client and the bytes stays outside the timed loop.
template <class Packet> static void decodeAndDispatch(benchmark::State& state, const Packet& packet) {
    TempFolder folder;
    Client client({.content = folder.path, .userFolder = folder.path, .clockByHand = true});
    client.on<Packet>([](const Packet&) { ++handled; });
    std::string bytes = stream(packetBytes(packet), 1000);
    for (auto _ : state) {
        // A fresh reader for each iteration starts without leftover bytes, so its construction and
        // the copying of the block are measured too.
        zr::FrameReader frames;
        frames.add(bytes);
        for (std::string next; frames.next(next);) client.network.receive(next);
    }
    // Must match the number of packets put into the stream above.
    state.SetItemsProcessed(state.iterations() * 1000);
}

static void smallPackets(benchmark::State& state) {
    decodeAndDispatch(state, SC_BENCH_MOVE{PlayerId(123456789), 1200, 800});
}
BENCHMARK(smallPackets);

struct SC_BENCH_PLAYER {
    PlayerData data;
    RECORD(data)
};
// A player with default values: it measures the many fields of the record rather than long lists
// or texts.
static void wholePlayers(benchmark::State& state) { decodeAndDispatch(state, SC_BENCH_PLAYER{}); }
BENCHMARK(wholePlayers);
