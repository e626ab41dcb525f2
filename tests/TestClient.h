#pragma once
// The real client in a test: no window, a clock that the test turns, and the connection in the test's hand. An error
// that the client reports fails the test, unless the test asks for it.
//     TestClient game;
//     game.receive(SC_PLAYER_TITLE_DATA{.worn = {3}});
//     EXPECT_EQ(game.sent<CS_PLAYER_TITLE_USE_CHANGE>(), list(CS_PLAYER_TITLE_USE_CHANGE{3, true}));

#include "core/Client.h"
#include "core/Hand.h"
#include "core/utils/Lang.h"  // a test compares what is read
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

template <class T, class... More> std::vector<T> list(T first, More... more) {
    return {std::move(first), std::move(more)...};
}

const char* contentFolder();  // the sample content's

// The game's first world instead of today's: for all tests where the environment has VELKARO_WORLD=earlier, and for as
// long as one of these lives.
bool& playsEarlierWorld();
template <bool isEarlier> struct InWorld {
    ~InWorld() { playsEarlierWorld() = before; }
    bool before = std::exchange(playsEarlierWorld(), isEarlier);
};
using InEarlierWorld = InWorld<true>;
using InPresentWorld = InWorld<false>;

// What a test asks for the last of, there must be.
struct Said : std::vector<std::string> {
    const std::string& back() const {
        require(!empty(), "nothing was said");
        return vector::back();
    }
};

class TestClient {
    struct Errors {
        Errors();
        ~Errors();
        std::vector<std::string> told;
    } errors_;

    TempFolder folder_;

public:
    Client client;

    // A test's server may be silent for as long as it likes;
    // who wants to see the player wait gives this to the network.
    Call<void(const PacketType&)> addMsgWaitting;

    TestClient();  // as if a player had just entered the game
    virtual ~TestClient() = default;

    virtual void run(double seconds);               // in frames of a thirtieth
    Hand hand{[this] { run(1.0 / 30); }};           // the player's
    std::string text(std::string_view path) const;  // of the label or rich text there, as the hand finds it
    Said said() const;                              // lines in the middle of the screen, oldest first
    bool hasSaid(int text) const;                   // by its number in the table

    template <Record Packet> void receive(const Packet& packet) { client.network.receive(packetBytes(packet)); }

    // All packets of a kind since the last call, oldest first.
    template <Record Packet> std::vector<Packet> sent() {
        std::vector<Packet> packets;
        std::erase_if(sent_, [&](const std::string& bytes) {
            Reader in(bytes);
            PacketId id = 0;
            read(in, id);
            bool wanted = id == packetType<Packet>().id;
            if (wanted) packets.push_back(readPacket<Packet>(in));
            return wanted;
        });
        return packets;
    }

    std::vector<std::string> takeErrors() { return std::exchange(errors_.told, {}); }

protected:
    std::vector<std::string> sent_;

private:
    int beats_ = 0;  // they are answered with the next run, as by a server that has nothing to say
};
