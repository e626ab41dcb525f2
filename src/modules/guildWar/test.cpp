/*
 * Plays wars through the client's screens and packets, and reaches into the server's objects for
 * what a client can't do or see. A test begins the activity, usually joins a room, and then waits
 * for a state with until(), whose condition may also act at each poll, for instance to heal the
 * player or slay enemies. That keeps chance in the fights from deciding tests about something
 * else.
 */
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guild/GuildServer.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/guildWar/GuildWarInterface.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "protocol/GuildProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "server/Play.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using namespace GuildWarDefine;

TEST(GuildWar, AWarFromTheLobbyToTheRankings) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    GuildWarInterface::openEnterUI();
    game.run(1);
    const std::string lobby = "GuildWarMainWindowUI/page:page/";
    game.hand.tap(lobby + "btnRoom");
    game.run(0.5);
    game.hand.tap(lobby + "rooms/roomList/inner/item2/btnJoin");
    game.run(3);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildWarBattleUI));
    // The second entry of the list was tapped, and the lobby remembers positions from 1.
    EXPECT_EQ(guildWarInfo().panel_info.lastRoomIndex, 2);
    EXPECT_EQ(master().attributes().pkMode, PK_MODE_GUILD);
    EXPECT_EQ(master().attributes().camp, CAMP_ATTACK);
    EXPECT_TRUE(uiManager().isUIOpened("BattleFieldRulesUI") && !uiManager().isInAWindow());

    // Up to 30 rounds of half a second, until the boss has fallen and has an owner. A player who
    // died in between is revived first, so that he can go on.
    for (int i = 0; i < 30 && guildWarInfo().boss_info.guildName.empty(); ++i) {
        if (game.player.isDead()) game.server.command("relive");
        game.server.command("slay 2");
        game.run(0.5);
    }
    EXPECT_EQ(guildWarInfo().boss_info.guildName, master().attributes().guildName);
    EXPECT_EQ(master().attributes().camp, CAMP_DEFENSE);
    // The server puts the tier here. It starts at 1, so a higher value means that at least one
    // award has been paid.
    EXPECT_GT(guildWarInfo().my_info.reward, 1);

    const DisplayObject& banner = game.hand.find("GuildWarBattleUI/remind");
    // The banner for the real change must come and go first. Otherwise the check after the
    // repeated packet would see that one.
    ASSERT_TRUE(game.until([&] { return banner.isVisible(); }));
    ASSERT_TRUE(game.until([&] { return !banner.isVisible(); }));
    game.receive(SC_GUILD_WAR_INFO{guildWarInfo().boss_info});  // as after a lost connection
    EXPECT_FALSE(banner.isVisible()) << "it is for a boss that has changed hands";

    const std::string panel = "GuildWarBattleUI/panel/";
    game.hand.tap(panel + "whole/btnBuff");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::GuildWarBossUI));
    game.hand.tap("GuildWarBossUI/close");
    game.run(0.5);
    game.hand.tap(panel + "tabRank");
    game.hand.tap(panel + "rank/btnMore");
    game.run(0.5);
    EXPECT_EQ(game.text("GuildWarRankUI/myRank/txtName"), master().attributes().guildName);
    game.hand.tap("GuildWarRankUI/close");

    // The activity ends within this time, which closes the battle, brings the result and takes the
    // attack mode back to peace.
    game.run(300);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildWarResultUI));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildWarBattleUI));
    EXPECT_EQ(master().attributes().pkMode, PK_MODE_PEACE);
    game.hand.tap("GuildWarResultUI/btns/btnConfirm");
    game.run(0.5);
    GuildWarInterface::openGuildWarRankUI(RANK_OF_LAST_WAR);
    game.run(0.5);
    // One ranking was just requested and comes from the saved last war, the other was sent while
    // the war went on. They must agree.
    EXPECT_EQ(guildWarInfo().top10.rank, guildWarInfo().boss_rank.rank);
    EXPECT_EQ(guildWarInfo().top10.score, guildWarInfo().boss_rank.score);
}

// There is always something to gather at the ends of the field, but the boss must be defended.
TEST(GuildWar, AutoFightDefendsTheGuildsBoss) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    network().sendMsg(CS_GUILD_WAR_JOIN{1});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
    // Each poll revives the player if needed and slays again, until his guild owns the boss and
    // his camp changes.
    auto holdsTheBoss = [&] {
        if (game.player.isDead()) game.server.command("relive");
        game.server.command("slay 2");
        return master().attributes().camp == CAMP_DEFENSE;
    };
    ASSERT_TRUE(game.until(holdsTheBoss, 60));
    GuildWarInterface::gotoBoss();
    // The cast gives nullptr unless the target is a player, so this waits until he defends the
    // boss against somebody.
    auto fightsAPlayer = [] { return dynamic_cast<PlayerVo*>(sceneProxy().getPlayerTarget()); };
    EXPECT_TRUE(game.until(fightsAPlayer));
    Vec2 boss{float(guildWarInfo().boss_info.masterX), float(guildWarInfo().boss_info.masterY)};
    auto leavesBoss = [&] {
        // He must not die here: he would relive at his guild's side of the field, which could look
        // like leaving the boss.
        server::heal(game.player, game.player.data.maxHp);
        return (*sceneProxy().getPlayerPosition() - boss).length() > 700;
    };
    // An expected false makes until() wait the full 30 seconds, so he must stay near for all that
    // time.
    EXPECT_FALSE(game.until(leavesBoss, 30)) << "for supplies, or after somebody else";

    std::vector<server::Monster*> bosses = game.player.currentPlay()->livingMonsters(BOSS_ID);
    ASSERT_EQ(bosses.size(), 1u);
    server::Spot away = bosses[0]->where();
    // The boss is sent 1100 away, and more than 1000 is enough below, so it needn't stop exactly
    // there.
    away.at.x -= 1100;
    bosses[0]->sendTo(away);
    auto hasWalkedAway = [&] {
        game.server.command("slay");  // without enemies it goes where it is sent
        return (boss - bosses[0]->where().at).length() > 1000;
    };
    ASSERT_TRUE(game.until(hasWalkedAway, 30));
    auto isBesideBoss = [&] {
        server::heal(game.player, game.player.data.maxHp);
        // The boss is now over 1000 from its post. Whoever is within 500 of it must himself be
        // more than 500 from that post, so standing still can't pass.
        return (game.here() - bosses[0]->where().at).length() < 500;
    };
    EXPECT_TRUE(game.until(isBesideBoss, 10)) << "he goes with it";
}

// The player's own walk must move the place that auto-fight keeps to. He first fights at the boss,
// then walks to a resource point by himself, and must still be fighting there instead of
// returning.
TEST(GuildWar, AutoFightStaysWhereThePlayerGoes) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    network().sendMsg(CS_GUILD_WAR_JOIN{1});
    auto isAt = [&](Vec2 place) {
        server::heal(game.player, game.player.data.maxHp);
        return (game.here() - place).length() < 400;
    };
    auto fightsAtTheBoss = [&] {
        const GuildWarHolder& boss = guildWarInfo().boss_info;
        return isAt({float(boss.masterX), float(boss.masterY)}) && onHook().getIsAutoBattle();
    };
    ASSERT_TRUE(game.until(fightsAtTheBoss, 60)) << "the war begins with the way there";
    sceneProxy().playerMoveTo({}, RES_POINTS[0], {.fly = false});
    // It isn't enough to come near: he must also have stopped, or the checks below would run
    // during the walk.
    ASSERT_TRUE(game.until([&] { return isAt(RES_POINTS[0]) && sceneProxy().getPlayerIsWait(); }, 60));
    EXPECT_TRUE(onHook().getIsAutoBattle());
    EXPECT_FALSE(game.until(fightsAtTheBoss, 20));
}

TEST(GuildWar, OneHitKillsNobody) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    network().sendMsg(CS_GUILD_WAR_JOIN{1});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
    std::vector<server::Player*> fighters = game.player.currentPlay()->players();
    server::Player& other = **std::ranges::find_if(fighters, &server::Player::isBot);
    // Unweakened, this blow would exceed his full health. Between players damageDivisor alone
    // takes it down to about a fifth, so he survives.
    server::hurt(game.player, other, game.player.data.maxHp + 1);
    EXPECT_FALSE(game.player.isDead());
}

TEST(GuildWar, BotsThatCountAsOfflineDontFight) {
    TestHud game(90);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    // The request goes straight to the server, whose fighters can be read at once without waiting
    // for the client.
    game.player.ask(CS_GUILD_WAR_JOIN{1});
    std::vector<server::Player*> fighters = game.player.currentPlay()->players();
    // With an empty list the next check would pass without proving anything.
    EXPECT_GT(fighters.size(), 5u);
    EXPECT_TRUE(std::ranges::none_of(fighters, [](server::Player* one) { return server::isAwayBot(*one); }));
}

TEST(GuildWar, TheAttackModeIsRestoredAfterAReloginDuringTheWar) {
    TestHud game(60);
    // The war sets guild mode in both rounds. Starting from peace shows that the earlier mode
    // comes back; starting from guild mode shows that leaving doesn't simply set peace.
    for (int mode : {PK_MODE_PEACE, PK_MODE_GUILD}) {
        game.player.set(UPDATE_PK_MODE, mode);
        game.begin(ACTIVITY_ID::GUILD_WAR);
        game.run(0.5);
        network().sendMsg(CS_GUILD_WAR_JOIN{1});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        game.run(0.5);
        // The new login happens in the middle of the war, so the mode to restore must outlast the
        // client's session.
        game.logIn();
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        EXPECT_EQ(master().attributes().pkMode, PK_MODE_GUILD);
        network().sendMsg(CS_GUILD_WAR_LEAVE{});
        ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        game.run(1);
        EXPECT_EQ(game.player.data.pkMode, mode);
    }
}

TEST(GuildWar, PlayersWithoutAGuildAttackAFreeBoss) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    game.run(0.5);
    network().sendMsg(CS_GUILD_WAR_JOIN{1});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
    // He quits after joining, because the server lets nobody join without a guild.
    network().sendMsg(CS_GUILD_QUIT{});
    ASSERT_TRUE(game.until([] { return master().attributes().guildName.empty(); }));
    // Now the boss's owner and the player's guild both have an empty name. Comparing the names
    // alone would make him a defender.
    game.receive(SC_GUILD_WAR_INFO{});
    EXPECT_TRUE(GuildWarInterface::isAttack());

    GuildWarInterface::gotoResArea();
    auto hasGathered = [&] {
        server::heal(game.player, game.player.data.maxHp);
        return guildWarInfo().my_info.score > 0;
    };
    EXPECT_TRUE(game.until(hasGathered, 60));
    EXPECT_EQ(guildWarInfo().boss_buff[0].resCount, 0) << "players without a guild don't share a bonus";
}

TEST(GuildWar, AfterARestartAwardsArentPaidTwice) {
    TempFolder folder;
    std::int64_t before = 0;
    int tier = 1;
    {
        // The inner block ends this game before the next one opens the same file, as in a restart
        // of the server.
        TestHud game(60, folder / "players.db");
        game.begin(ACTIVITY_ID::GUILD_WAR);
        game.run(0.5);
        network().sendMsg(CS_GUILD_WAR_JOIN{1});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        auto hasScored = [&] {
            if (game.player.isDead()) game.server.command("relive");
            game.server.command("slay");
            // A place in the ranking shows that his guild has points, so there is something that
            // could be paid twice.
            return guildWarInfo().boss_rank.rank > 0;
        };
        ASSERT_TRUE(game.until(hasScored, 20));
        game.run(21);  // fights are saved every fifteen seconds
        before = game.player.data.bindGold;
        tier = guildWarInfo().my_info.reward;
        ASSERT_GT(tier, 1);
    }
    TestHud game(60, folder / "players.db");
    game.run(2);
    // Neither the restart nor the login pays anything or shows a result for the interrupted war.
    EXPECT_EQ(game.player.data.bindGold, before);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildWarResultUI));
    game.begin(ACTIVITY_ID::GUILD_WAR);
    // The tier belongs to the player and not to a room, so he finds the same one in both. If it
    // began at 1 again, the thresholds already passed would be paid once more.
    for (int visit : {1, 2}) {
        SCOPED_TRACE(visit);
        game.run(0.5);
        network().sendMsg(CS_GUILD_WAR_JOIN{visit});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        game.run(0.5);
        EXPECT_EQ(guildWarInfo().my_info.reward, tier);
        network().sendMsg(CS_GUILD_WAR_LEAVE{});
        ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
    }
    EXPECT_EQ(game.player.data.bindGold, before);
}

TEST(GuildWar, TheGuildsPlaceIsPaidOncePerOpening) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_WAR);
    // Both rounds fall into the same opening of the activity. The first battle is ended early, so
    // the second join begins a new one in the same room, where the place must bring nothing.
    for (bool isPaid : {true, false}) {
        game.run(0.5);
        network().sendMsg(CS_GUILD_WAR_JOIN{1});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarBattleUI); }));
        game.run(1);
        auto hasScored = [&] {
            if (game.player.isDead()) game.server.command("relive");
            game.server.command("slay");
            // Without a place there is no award anyway, and the second round would pass for the
            // wrong reason.
            return guildWarInfo().boss_rank.rank > 0;
        };
        ASSERT_TRUE(game.until(hasScored, 20));
        // This is read just before the end, so that awards for points earned during the fight
        // don't count as pay for the place.
        std::int64_t before = game.player.data.bindGold;
        game.player.currentPlay()->end();
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildWarResultUI); }));
        EXPECT_EQ(game.player.data.bindGold > before, isPaid);
        // If the window stayed open, the second round would find it at once instead of waiting for
        // its own result.
        uiManager().closeUI(Screen::GuildWarResultUI);
    }
}

TEST(GuildWar, IsAnnouncedOnlyToGuildMembers) {
    for (bool hasGuild : {true, false}) {
        SCOPED_TRACE(hasGuild);
        TestHud game(60);
        // He leaves before the activity begins, since the announcement comes with its beginning.
        if (!hasGuild) server::leaveGuild(game.player);
        game.run(0.5);
        game.begin(ACTIVITY_ID::GUILD_WAR);
        game.run(3);
        EXPECT_EQ(uiManager().isUIOpened(Screen::ActivityOpenUI), hasGuild);
        EXPECT_EQ(playHallInfo().getRunningActivity(false).has_value(), hasGuild);
    }
}
