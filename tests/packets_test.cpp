/*
 * Feeds the client and the server with packets that are random, cut short or out of place, and
 * expects both to go on without errors. Types for the client come from the handlers that its
 * network knows, those for the server from the declared names with CS_. The generators and random
 * sources start from fixed numbers, so a failure can be repeated. Errors are taken after each
 * packet type or screen, which ties them to their cause. Where stderr is captured, the capture has
 * to end before the next begins, because GoogleTest allows only one at a time.
 */
#include "config/DupRow.h"
#include "config/ItemRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "config/TaskRow.h"
#include "core/StartCheck.h"
#include "core/managers/UIManager.h"
#include "tests/PacketGenerator.h"
#include "tests/TestWorld.h"

// Leaves out the types marked LOCAL. Sorting fixes the order, and with it which random values each
// type gets.
static std::vector<std::string_view> fromServer() {
    std::vector<std::string_view> names;
    for (const PacketType& type : network().handled()) {
        if (!(type.kind & LOCAL)) names.push_back(type.name);
    }
    std::ranges::sort(names);
    return names;
}

TEST(Packets, EachClientHandlerTakesAnyValues) {
    TestGame game;
    PacketGenerator generator(1), empty(1);
    // Makes packets whose numbers are all 0 and whose lists are empty, the barest that a handler
    // can get.
    empty.numbers = {0};
    empty.unexpectedEvery = empty.longest = 0;
    for (std::string_view name : fromServer()) {
        SCOPED_TRACE(name);
        network().receive(empty.packet(name));
        for (int i = 0; i < 20; ++i) network().receive(generator.packet(name));
        game.run(0.05);
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << error;
    }
}

static std::string randomBytes(std::mt19937& random) {
    std::string bytes;
    for (int i = 0; i < 400; ++i) bytes += char(random() % 4 ? random() % 9 : random());  // mostly small numbers
    return bytes;
}

TEST(Packets, BrokenOnesDontStopTheClient) {
    TestGame game;
    std::mt19937 random(2);
    std::string whole = packetBytes(SC_PLAYER_DATA{game.player.data});
    testing::internal::CaptureStderr();
    std::vector<std::string> packets;
    // Cuts a valid packet after 0, 7, 14 and so on bytes. The whole one isn't among them, so each
    // of these is incomplete.
    for (std::size_t length = 0; length < whole.size(); length += 7) packets.push_back(whole.substr(0, length));
    for (int i = 0; i < 2000; ++i) packets.push_back(randomBytes(random).substr(0, random() % 40));
    for (const std::string& packet : packets) game.client.network.receive(packet);
    std::string lines = testing::internal::GetCapturedStderr();
    // One line per packet at most, so that a flood of broken ones can't fill the log.
    EXPECT_LE(std::size_t(std::ranges::count(lines, '\n')), packets.size());
    EXPECT_NE(lines.find("SC_PLAYER_DATA is dropped: "), lines.npos);
    game.run(0.1);
}

TEST(Packets, BrokenOnesOnlyDisconnectTheirSender) {
    TestGame game;
    std::mt19937 random(3);
    // Two stray bytes, a valid packet with one byte too many, and an empty one. Each gets a
    // connection of its own, which the server must close.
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
    // Of all these connections none has become a player, and the one who was there is still
    // online.
    EXPECT_EQ(game.server.online(), list(&game.player));
}

TEST(Packets, EachServerHandlerTakesAnyValues) {
    TestGame game;
    PacketGenerator generator(4);
    auto enter = [&] {
        auto [mine, theirs] = zr::memoryTransport();
        game.server.enter(game.server.accept(std::move(theirs)), game.player);
        // A plain return would try to copy, since a structured binding isn't moved by itself.
        return std::move(mine);
    };
    auto mine = enter();
    testing::internal::CaptureStderr();
    for (std::string_view name : declaredPackets()) {
        if (!name.starts_with("CS_")) continue;
        for (int round = 0; round < 5; ++round) {
            // A packet may have ended the connection. Without a new one, the rest would reach
            // nobody.
            if (mine->state() != zr::Transport::State::Open) mine = enter();
            mine->send(generator.packet(name));
            game.server.pass(0.001);
            for (std::string answer; mine->receive(answer);) {}
        }
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << name << ": " << error;
    }
    testing::internal::GetCapturedStderr();
}

static void receiveOneOfEach(TestGame& game, PacketGenerator& generator,
                             const std::function<void()>& beforeEach = [] {}) {
    for (std::string_view name : fromServer()) {
        beforeEach();
        network().receive(generator.packet(name));
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << name << ": " << error;
    }
}

TEST(NonsensePackets, HarmNoOpenScreen) {
    TestGame game;
    PacketGenerator generator(5);
    testing::internal::CaptureStderr();
    for (const std::string& name : uiManager().names()) {
        SCOPED_TRACE(name);
        int openings = 0;
        receiveOneOfEach(game, generator, [&] {
            // Opens the screen again if a packet has closed it, but no more than three times per
            // screen. The player's right data are sent first, so that it opens with sound values
            // and meets the nonsense while open.
            if (uiManager().isUIOpened(name) || ++openings > 3) return;
            game.receive(SC_PLAYER_DATA{game.player.data});
            uiManager().openUI(name, {});
        });
        game.run(0.1);
        uiManager().releaseAllUI();
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << error;
    }
    testing::internal::GetCapturedStderr();
}

TEST(NonsensePackets, HarmNoFight) {
    TestWorld game(30);
    testing::internal::CaptureStderr();
    for (int hares = 0; hares < 5; ++hares) game.spawn(1001, {100, 30.0f * float(hares)});
    PacketGenerator generator(6);
    receiveOneOfEach(game, generator, [&] {
        // Keeps a fight going, so that each packet arrives in the middle of it.
        sceneProxy().useSkill(1);
        game.run(0.03);
    });
    testing::internal::GetCapturedStderr();
}

// Ids that exist in the tables. With them, nonsense gets past the lookup of a row and further into
// the code than random numbers would.
static std::vector<std::int64_t> knownIds() {
    std::vector<std::int64_t> ids;
    auto add = [&](const auto& table) {
        for (const auto& row : table.rows()) ids.push_back(row.id);
    };
    add(conf::item_data());
    add(conf::monster());
    add(conf::task());
    add(conf::scene());
    add(conf::duplicate());
    add(conf::skill());
    return ids;
}

TEST(NonsensePackets, HarmNoScreenThatOpensAfterThem) {
    testing::internal::CaptureStderr();
    for (unsigned seed : {1, 2, 3}) {
        TestGame game;
        PacketGenerator generator(seed);
        generator.numbers = knownIds();
        generator.unexpectedEvery = 2;
        // All the nonsense comes before the first screen opens, so the screens meet only what the
        // client has kept of it.
        receiveOneOfEach(game, generator);
        game.run(0.2);
        for (const std::string& name : uiManager().names()) {
            uiManager().openUI(name, {});
            game.run(0.1);
            uiManager().releaseAllUI();
            for (const std::string& error : game.takeErrors()) ADD_FAILURE() << seed << ", " << name << ": " << error;
        }
    }
    testing::internal::GetCapturedStderr();
}
