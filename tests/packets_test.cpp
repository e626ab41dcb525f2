// Sweeps over every packet there is, without a line for any of them.

#include "tests/TestGame.h"

#include <random>

static std::string randomBytes(std::mt19937& random) {
    std::string bytes;
    for (int i = 0; i < 400; ++i) bytes += char(random() % 4 ? random() % 9 : random());     // mostly small numbers
    return bytes;
}

TEST(Packets, EachHandlerTakesWhateverTheServerMaySend) {
    TestGame game;
    std::mt19937 random(1);
    for (const PacketType& type : network().handled()) {
        SCOPED_TRACE(type.name);
        std::vector<std::string> packets{network().packetFrom(type, std::string(400, '\0'))};
        for (int i = 0; i < 20; ++i) packets.push_back(network().packetFrom(type, randomBytes(random)));
        for (const std::string& packet : packets) {
            if (!packet.empty() && !(type.kind & LOCAL)) network().receive(packet);
        }
        game.run(0.05);
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << error;
    }
}

TEST(Packets, BrokenOnesEndNothingOfTheClient) {
    TestGame game;
    std::mt19937 random(2);
    std::string whole = packetBytes(SC_PLAYER_DATA{game.player.data});
    testing::internal::CaptureStderr();
    std::vector<std::string> packets;
    for (std::size_t length = 0; length < whole.size(); length += 7) packets.push_back(whole.substr(0, length));
    for (int i = 0; i < 2000; ++i) packets.push_back(randomBytes(random).substr(0, random() % 40));
    for (const std::string& packet : packets) game.client.network.receive(packet);
    std::string lines = testing::internal::GetCapturedStderr();
    EXPECT_LE(std::size_t(std::ranges::count(lines, '\n')), packets.size());
    game.takeErrors();
    game.run(0.1);
}

// A player who sends nonsense loses his connection; the others notice nothing.
TEST(Packets, BrokenOnesEndOnlyTheirSenderOnTheServer) {
    TestGame game;
    std::mt19937 random(3);
    for (std::string broken : {std::string("\xff\xff"), packetBytes(CS_ACCOUNT_SELECT_PLAYER{}) + "x", std::string()}) {
        auto [mine, theirs] = zr::memoryTransport();
        game.server.accept(std::move(theirs));
        mine->send(broken);
        game.server.pass(0.1);
        EXPECT_EQ(mine->state(), zr::Transport::State::Closed);
    }
    testing::internal::CaptureStderr();
    for (int i = 0; i < 2000; ++i) {
        auto [mine, theirs] = zr::memoryTransport();
        game.server.accept(std::move(theirs));
        mine->send(randomBytes(random).substr(0, random() % 40));
        game.server.pass(0.001);
    }
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(game.server.online(), list(&game.player));
}

struct Everything {
    int whole = 0;
    bool truth = false;
    double fraction = 0;
    std::string text;
    std::optional<PlayerId> id;
    std::map<int, std::vector<std::string>> lists;
    std::array<float, 3> floats{};
    std::vector<AttrUpdate> records;
    RECORD(whole, truth, fraction, text, id, lists, floats, records)
};

// Whatever can be read is written and read again as the same; the rest is an error, never more.
TEST(Codec, ReadsNonsenseAsAnErrorOrAsWhatItIs) {
    std::mt19937 random(4);
    int whole = 0;
    for (int round = 0; round < 5000; ++round) {
        Everything first, second;
        try {
            std::string bytes = randomBytes(random);
            Reader in(bytes);
            read(in, first);
        } catch (const Error&) {
            continue;
        }
        Writer out;
        write(out, first);
        Reader again(out.bytes);
        read(again, second);
        Writer same;
        write(same, second);                            // by bytes: some fractions are no numbers
        EXPECT_EQ(out.bytes, same.bytes);
        ++whole;
    }
    EXPECT_GT(whole, 10);
}
