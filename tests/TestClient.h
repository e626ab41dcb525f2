#pragma once
// The real client in a test: without a window, with a clock and a connection that the test controls. An error that the
// client reports fails the test, unless the test takes it with takeErrors().

#include "core/Client.h"
#include "core/Hand.h"
#include "core/utils/Lang.h"  // for tests, which compare texts on the screen with lang()
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

template <class T, class... More> std::vector<T> list(T first, More... more) {
    return {std::move(first), std::move(more)...};
}

const char* contentFolder();

// Whether new clients start in the game's earlier world instead of the present one. The environment's
// VELKARO_WORLD=earlier chooses it for all tests, an InEarlierWorld object for as long as it exists.
bool& useEarlierWorld();
template <bool isEarlier> struct InWorld {
    ~InWorld() { useEarlierWorld() = before; }
    bool before = std::exchange(useEarlierWorld(), isEarlier);
};
using InEarlierWorld = InWorld<true>;
using InNewerWorld = InWorld<false>;

// back() of an empty list fails the test instead of crashing it.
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

    // The network's original callback for "please wait". As a test's server may be silent for long, only tests of
    // "please wait" put it back.
    Call<void(const PacketType&)> addMsgWaitting;

    TestClient();  // starts as if a player had just entered the game
    virtual ~TestClient() = default;

    virtual void run(double seconds);  // runs frames of 1/30 s
    // Tests share the tables that they read. Call this before a test reads others.
    void readTablesAnew() { client.tables.shelf = std::make_shared<Tables::Shelf>(); }

    Hand hand{[this] { run(1.0 / 30); }};  // the player's simulated finger
    // text of the label or rich text at this path (core/Hand.h)
    std::string text(std::string_view path) const;
    [[nodiscard]] Said said() const;  // the messages in the middle of the screen, the oldest first
    bool hasSaid(int text) const;     // `text`: a number of the text table

    template <Record Packet> void receive(const Packet& packet) { client.network.receive(packetBytes(packet)); }

    // All packets of this type since the last call, the oldest first.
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
    int beats_ = 0;  // heartbeats that the next run() answers
};

// For tests that change a row of a table. It is restored when their client ends, as other tests read the same row.
struct EditedRows {
    std::vector<std::function<void()>> restore;
    ~EditedRows() {
        for (; !restore.empty(); restore.pop_back()) restore.back()();
    }
};
template <class Row> Row& editRow(const Row& row) {
    auto& edited = const_cast<Row&>(row);
    kept<EditedRows>().restore.push_back([&edited, before = row] { edited = before; });
    return edited;
}
