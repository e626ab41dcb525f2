// The fuzz target for the code that reads packets from unknown senders, with real packets that are changed at random.
// It runs for a second; VELKARO_FUZZ_SECONDS=600 ./test --sanitize 'Fuzz*' runs it longer, with another seed.

#include "platform/zr/PacketFrames.h"
#include "protocol/BagProtocol.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

#include <gtest/gtest.h>

#include <chrono>
#include <random>

struct SC_EVERYTHING {
    int whole = 0;
    bool truth = false;
    double fraction = 0;
    std::optional<PlayerId> id;
    std::map<int, std::vector<std::string>> lists;
    std::array<float, 3> floats{};
    std::vector<SC_EVERYTHING> inner;
    RECORD(whole, truth, fraction, id, lists, floats, inner)
};

namespace {

// A packet that can be read must stay the same when it is written and read again. Compares bytes, as some fractions are
// NaN.
template <class Packet> bool readsAs(std::string_view bytes) {
    auto again = [](std::string_view packet) {
        Reader in(packet);
        in.number();
        return packetBytes(readPacket<Packet>(in));
    };
    std::string written;
    try {
        written = again(bytes);
    } catch (const Error&) {
        return false;
    }
    EXPECT_EQ(again(written), written);
    EXPECT_LE(written.size(), bytes.size() + sizeof(PacketId));
    return true;
}

// Any exception except an Error is a fault. Returns how many reads succeeded.
int fuzzCodec(std::string_view stream, std::size_t piece) {
    int valid = 0;
    zr::FrameReader frames;
    for (std::size_t at = 0; at < stream.size(); at += piece) {
        frames.add(stream.substr(at, piece));
        for (std::string packet;;) {
            try {
                if (!frames.next(packet)) break;
            } catch (const Error&) {
                return valid;
            }
            valid += readsAs<SC_EVERYTHING>(packet) + readsAs<SC_PLAYER_DATA>(packet) + readsAs<SC_BAG_UPDATE>(packet) +
                     readsAs<CS_ACCOUNT_LOGIN>(packet);
        }
    }
    return valid;
}

void spoil(std::string& bytes, std::mt19937& random) {
    std::size_t at = random() % (bytes.size() + 1);
    switch (random() % 6) {
    case 0: bytes.resize(at); break;
    case 1: bytes.erase(at, random() % 4); break;
    case 2: bytes.insert(at, random() % 12, char(random() % 2 ? 0xff : random())); break;
    case 3: bytes.insert(at, bytes.substr(random() % (bytes.size() + 1), random() % 64)); break;
    default:
        if (at < bytes.size()) bytes[at] ^= char(1 << random() % 8);
    }
}

}

TEST(Fuzz, TheCodecRejectsNonsenseOrReadsItExactly) {
    SC_EVERYTHING all{.whole = -7,
                      .truth = true,
                      .fraction = 0.5,
                      .id = PlayerId(1),
                      .lists = {{3, {"剑", ""}}},
                      .floats = {1, 2, 3},
                      .inner = {{}, {}}};
    const std::string seeds[] = {packetBytes(all),
                                 packetBytes(SC_PLAYER_DATA{{.playerName = "李白", .gold = 1'000'000'000'000}}),
                                 packetBytes(SC_BAG_UPDATE{.units = {{}, {}}, .removed = {1, -1}}),
                                 packetBytes(CS_ACCOUNT_LOGIN{.account = "a", .token = std::string("t")})};
    const char* longer = std::getenv("VELKARO_FUZZ_SECONDS");
    unsigned seed = longer ? std::random_device()() : 1;
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(longer ? std::atoi(longer) : 1);

    int rounds = 0, valid = 0;
    for (; !HasFailure() && (rounds < 200 || std::chrono::steady_clock::now() < end); ++rounds) {
        std::string packet = seeds[random() % std::size(seeds)], stream;
        for (unsigned times = 1 + random() % 3; times > 0; --times) spoil(packet, random);
        zr::writeFrame(stream, packet);
        if (random() % 4 == 0) spoil(stream, random);
        valid += fuzzCodec(stream, 1 + random() % 100);
    }
    EXPECT_GT(valid, 0);
    EXPECT_LT(valid, rounds);
}
