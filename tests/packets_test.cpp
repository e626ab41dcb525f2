// Sweeps over every packet there is, without a line for any of them.

#include "config/DupRow.h"
#include "config/ItemRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "config/TaskRow.h"
#include "core/StartCheck.h"
#include "core/managers/UIManager.h"
#include "tests/TestWorld.h"

#include <random>

static std::string randomBytes(std::mt19937& random) {
    std::string bytes;
    for (int i = 0; i < 400; ++i) bytes += char(random() % 4 ? random() % 9 : random());  // mostly small numbers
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
    EXPECT_NE(lines.find("SC_PLAYER_DATA is dropped: "), lines.npos);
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

// Fields have no marks between them, so of all beginnings of some random bytes one is mostly a whole packet.
TEST(Packets, EachAnswerTakesWhateverAPlayerMaySend) {
    TestGame game;
    std::mt19937 random(4);
    auto enter = [&] {
        auto [mine, theirs] = zr::memoryTransport();
        game.server.enter(game.server.accept(std::move(theirs)), game.player);
        return std::move(mine);
    };
    auto mine = enter();
    testing::internal::CaptureStderr();
    for (std::string_view name : declaredPackets()) {
        if (!name.starts_with("CS_")) continue;
        for (int round = 0; round < 5; ++round) {
            std::string fields = randomBytes(random);
            Writer packet;
            write(packet, packetId(name));
            for (std::size_t at = 0; at < 80 && !game.server.answers(packet.bytes); ++at) packet.bytes += fields[at];
            if (mine->state() != zr::Transport::State::Open) mine = enter();
            mine->send(packet.bytes);
            game.server.pass(0.001);
            for (std::string answer; mine->receive(answer);) {}
        }
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << name << ": " << error;
    }
    testing::internal::GetCapturedStderr();
}

// One packet of each kind, by its name.
using Nonsense = std::map<std::string, std::string>;
static Nonsense oneOfEach(unsigned seed) {
    std::mt19937 random(seed);
    Nonsense packets;
    for (const PacketType& type : network().handled()) {
        std::string packet = network().packetFrom(type, randomBytes(random));
        if (!packet.empty() && !(type.kind & LOCAL)) packets[std::string(type.name)] = packet;
    }
    return packets;
}

static void receiveAll(TestGame& game, const Nonsense& packets, const std::function<void()>& beforeEach) {
    for (const auto& [name, packet] : packets) {
        beforeEach();
        network().receive(packet);
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << name << ": " << error;
    }
}

TEST(NonsensePackets, HarmNoOpenScreen) {
    TestGame game;
    Nonsense packets = oneOfEach(5);
    testing::internal::CaptureStderr();
    for (const std::string& name : uiManager().names()) {
        SCOPED_TRACE(name);
        int openings = 0;
        receiveAll(game, packets, [&] {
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
    for (int wolves = 0; wolves < 5; ++wolves) game.spawn(1001, {100, 30.0f * float(wolves)});
    receiveAll(game, oneOfEach(6), [&] {
        sceneProxy().useSkill(1);
        game.run(0.03);
    });
    testing::internal::GetCapturedStderr();
}

// ---- packets whose fields hold what their types allow, and what handlers don't expect

namespace {

class Mischief final : public Inventor {
public:
    explicit Mischief(unsigned seed) : random_(seed) {
        auto add = [this](const auto& table) {
            for (const auto& row : table.rows()) ids_.push_back(row.id);
        };
        add(conf::item_data());
        add(conf::monster());
        add(conf::task());
        add(conf::scene());
        add(conf::duplicate());
        add(conf::skill());
    }

private:
    std::int64_t whole(std::int64_t least, std::int64_t most) override {
        const std::int64_t odd[] = {0, 1, -1, 2, 3, 100, 1 << 20, least, most, most - 1};
        std::int64_t value = random_() % 2 ? ids_[random_() % ids_.size()] : odd[random_() % std::size(odd)];
        return std::clamp(value, least, most);
    }
    double real() override {
        const double odd[] = {0, 1, -1, 0.5, 1e30, -1e30, std::numeric_limits<double>::quiet_NaN()};
        return odd[random_() % std::size(odd)];
    }
    std::string text() override {
        static const std::string odd[] = {
            "",        "青莲",     "s1.李白", "<font color='#zz'><br/></b>", "&07{pos;101;1;1}{1}{9}", "{\"a\": [1,",
            "1,2;3,4", "\xe4\xb8", "../../x", std::string(100000, 'W')};
        return odd[random_() % std::size(odd)];
    }
    std::size_t length() override { return random_() % 4; }

    std::mt19937 random_;
    std::vector<std::int64_t> ids_;
};

// One of each kind, in the order of their names.
void receiveMischief(TestGame& game, Mischief& mischief) {
    std::vector<PacketType> types = network().handled();
    std::ranges::sort(types, {}, &PacketType::name);
    for (const PacketType& type : types) {
        if (type.kind & LOCAL) continue;
        network().receive(network().packetFrom(type, mischief));
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << type.name << ": " << error;
    }
}

}

TEST(NonsensePackets, HarmNoScreenThatOpensAfterThem) {
    testing::internal::CaptureStderr();
    for (unsigned seed : {1, 2, 3}) {
        TestGame game;
        Mischief mischief(seed);
        receiveMischief(game, mischief);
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
