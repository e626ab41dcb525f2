/*
 * Moves a lively server through nights and days and checks its bots: that a sleeper answers only
 * in the morning, that guilds have an officer awake at each hour, and that levels rise together
 * with equipment. LivelyGame turns the bots' life on; the tests then jump in time and run the
 * server shortly, so that it can react.
 */
#include "modules/chat/ChatInfo.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildServer.h"
#include "protocol/ChatProtocol.h"
#include "protocol/FriendProtocol.h"
#include "protocol/GuildProtocol.h"
#include "server/Fight.h"
#include "tests/TestWorld.h"

struct LivelyGame : TestWorld {
    explicit LivelyGame(int level = server::Game::testPlayerLevel) : TestWorld(level) { server.lively = true; }
    void waitUntil(int hour) {
        // Goes forward only: from 22:00 to 3:00 it skips (10800 - 79200 + 86400) % 86400 = 18000
        // seconds, five hours. At exactly the wanted second it skips nothing.
        server.skip((hour * 3600 - server.secondOfDay() + secondsOfDay) % secondsOfDay);
        run(1);
    }
};

TEST(Bots, WhoSleepsAnswersInTheMorning) {
    LivelyGame game(35);
    game.waitUntil(3);
    server::Player& master = *game.server.find(server::guildOf(game.player)->master().id);
    ASSERT_FALSE(server::isOnline(master));
    EXPECT_FALSE(master.where().place);
    EXPECT_GT(server::onlineBots(game.server).size(), 9u) << "somebody is there at night, too";

    network().sendMsg(CS_GUILD_IMPEACH{});
    network().sendMsg(CS_CHAT_PRIVATE{master.id, {"在吗"}});
    network().sendMsg(CS_FRIEND_ADD_REQUEST{master.id});
    auto hasAnswered = [&] {
        const PrivateChatVo* chat = kept<ChatInfo>().findPrivateChat(master.id);
        return chat && chat->messages.size() > 1 && server::areFriends(game.player, master);
    };
    // At night the wait must fail, so all its 200 are used up; the same condition has to come true
    // after nine.
    EXPECT_FALSE(game.until(hasAnswered, 200));
    EXPECT_EQ(server::guildOf(game.player)->impeachment.senderId, PlayerId::None);

    game.waitUntil(9);
    EXPECT_TRUE(game.until(hasAnswered, 600));
}

TEST(Bots, EachGuildHasAnOfficerAwakeWhoAcceptsNewcomers) {
    LivelyGame game(30);
    for (int hour = 0; hour < 24; ++hour) {
        game.waitUntil(hour);
        for (const server::Guild* guild : server::guildsByRank(game.server)) {
            auto accepts = [](server::Player* one) { return server::isGuildOfficer(*one) && server::isOnline(*one); };
            EXPECT_TRUE(std::ranges::any_of(server::membersOf(game.server, *guild), accepts))
                << guild->name << " at " << hour;
        }
    }
}

TEST(Bots, GrowWithTheDays) {
    LivelyGame game;
    game.run(1);
    server::Player& bot = *game.server.find("江上客");
    std::int64_t level = bot.data.level;
    for (int day = 0; day < 10; ++day) {
        game.server.skip(secondsOfDay);
        game.run(1);
    }
    EXPECT_GT(bot.data.level, level + 2);
    // Compares with the new level, so a bot who rose but kept his old things would fall below 0.9.
    double ratio = double(bot.data.fight) / double(server::expectedFight(int(bot.data.level)));
    EXPECT_TRUE(ratio > 0.9 && ratio < 2) << "he wears what is usual at his new level: " << ratio;
}
