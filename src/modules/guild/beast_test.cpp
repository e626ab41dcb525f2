/*
 * Plays the guild beast from both ends: taps and packets go in on the client's side, and the
 * results are read from windows, from the client's guildInfo() and from the player's data on the
 * server. Time passes only through run(), until() and the server's skip(), so a test must let some
 * pass before it reads an answer. Calls succeed only after begin() has started the activity. The
 * player of level 60 may call the normal beast in these games, while the one of level 35 is a
 * plain member.
 */
#include "core/ui/Helpers.h"
#include "modules/bag/BagFixture.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/GuildServer.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Play.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

static const std::string beastPage = "GuildFrameUI/page:guildBoss/", beastFight = "GuildBossFightUI/pan/guildstation/";

// The half second gives the server time to answer, so that beast() holds current data when the
// test goes on.
static void openBeast(TestGame& game) {
    GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss);
    game.run(0.5);
}

// The client's copy of the panel, which is as old as the latest packet. Changes on the server show
// here only after more time has run.
static const GuildBossPanel& beast() { return guildInfo().boss.panel; }

TEST(GuildBeast, GrowsWhenFed) {
    TestHud game(35);
    server::giveItem(game.player, GuildDefine::GUILD_FEED_ID, 8, BagSource::OTHER);
    openBeast(game);
    ASSERT_EQ(beast().curBossTid, 352);
    std::int64_t donate = game.player.data.guildDonate;
    // The count of pills ends the loop even if the beast never grows. One of the eight is left
    // afterwards, so growing from 352 to 353 takes seven.
    for (int pills = 0; beast().curBossTid == 352 && pills < 8; ++pills) {
        game.hand.tap(beastPage + "tips/feed/feedBoss");
        game.run(0.3);
    }
    EXPECT_EQ(beast().curBossTid, 353);
    EXPECT_EQ(game.text(beastPage + "tips/feed/bossExpProgress/lblCurName"), "踏云玉麟");
    EXPECT_EQ(server::countItem(game.player, GuildDefine::GUILD_FEED_ID), 1);
    EXPECT_GT(game.player.data.guildDonate, donate);
    // Without a pill the next tap must lead to a message instead of a meal.
    server::takeItem(game.player, GuildDefine::GUILD_FEED_ID, 1);
    game.run(0.1);
    game.hand.tap(beastPage + "tips/feed/feedBoss");
    EXPECT_THAT(game.said(), Contains(HasSubstr(lang(15866))));
}

TEST(GuildBeast, IsCalledAndFoughtAndPays) {
    ItemGame game(60);
    openBeast(game);
    game.hand.tap(beastPage + "tips/feed/callNormal");
    EXPECT_THAT(game.said(), Contains(lang(100625)));  // not in the beast's hours
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    game.run(1);
    game.hand.tap(beastPage + "tips/feed/callNormal");
    game.run(0.2);
    game.hand.tap("TipsUI2/yes");
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildFrameUI));
    onHook().startOnHook();
    game.run(1);
    // Shows the function buttons on purpose, so that the later check proves that entering the home
    // switches back to the skills.
    BattleUIInterface::switchButton(HudCorner::functions, Motion::none);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    game.run(3);
    EXPECT_TRUE(BattleUIInterface::isSwitchSkill()) << "the function buttons would cover the skills";
    ASSERT_TRUE(game.until([&] { return !guildInfo().boss.damageRank.empty(); }, 60));
    // More than one entry, the player's among them, shows that guild mates have come to fight too.
    EXPECT_TRUE(game.until([] {
        auto& all = guildInfo().boss.damageRank;
        return all.size() > 1 && contains(all, master().attributes().playerId, &GuildBossDamage::playerId);
    }, 60));
    game.run(1);
    EXPECT_EQ(game.text(beastFight + "rank/lblBossname"), "裂风白虎");
    EXPECT_FALSE(game.shows("lefttask/task"));

    std::int64_t bindGold = game.player.data.bindGold;
    game.server.command("slay");
    game.run(1);
    EXPECT_EQ(game.player.data.bindGold, bindGold + 150);
    EXPECT_THAT(game.itemsIn("ItemAwardUI2"), testing::IsSupersetOf({BINDGOLD_CARD_TID, EXP_ITEM_TID}));
    EXPECT_EQ(game.text(beastFight + "normal/rtBossInfo"), lang(100624));
    // Sent directly, past the client's own checks, so it is the server that must refuse. The beast
    // is dead by now, but its call still counts for today.
    network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::normal});
    game.run(0.5);
    EXPECT_FALSE(beast().bossNotEmpty);  // the beast can be called once a day

    game.run(6);  // until the messages have disappeared
    game.hand.tap("GuildBossFightUI/btnClose");
    ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInGuildHome(); }));
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildBossFightUI));
    EXPECT_TRUE(game.shows("lefttask/task"));
}

// The task list stays hidden in the home, so its absence at the end shows that the player is still
// there after the reconnection, with the guild window open.
TEST(GuildBeast, WindowsStayOpenAfterALostConnection) {
    TestHud game(60);
    game.logIn();
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    game.run(3);
    openBeast(game);
    game.reconnect();
    game.run(5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::GuildFrameUI));
    EXPECT_FALSE(game.shows("lefttask/task"));
}

// The button for returning must revive the player in the guild's home. The second after the
// revival leaves time for a wrong change of map to show.
TEST(GuildBeast, KilledPlayersRespawnInTheGuildsHome) {
    TestHud game(60);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    game.run(1);
    game.server.command("die");
    game.run(1);
    EXPECT_NE(game.text("BattleDeadUI/auto").find("回营复活"), std::string::npos);
    game.hand.tap("BattleDeadUI/home");
    ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }));
    game.run(1);
    EXPECT_TRUE(MapTypeUtil::isInGuildHome());
}

TEST(GuildBeast, IsAnnouncedAfterTheServersAnswer) {
    constexpr int textComes = 100626;
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    openBeast(game);
    game.hand.tap(beastPage + "tips/feed/callNormal");
    game.run(0.2);
    // Delays the server's answers. Half a second after the tap the message must still be missing,
    // which proves that it waits for the answer and not for the tap.
    game.server.switches.slow = 1;
    game.hand.tap("TipsUI2/yes");
    game.run(0.5);
    EXPECT_THAT(game.said(), testing::Not(Contains(lang(textComes))));
    game.run(3);
    EXPECT_THAT(game.said(), Contains(lang(textComes)));
}

TEST(GuildBeast, APlainMemberAsksTheMaster) {
    TestHud game(35);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    openBeast(game);
    // A plain member's own call is refused by the server. The tap that follows sends a request to
    // the leaders instead, and a leading bot answers it after three seconds, so the run of five is
    // long enough.
    network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::normal});
    game.run(0.3);
    EXPECT_FALSE(beast().bossNotEmpty);
    game.hand.tap(beastPage + "tips/feed/callNormal");
    game.run(0.2);
    game.hand.tap("TipsUI2/yes");
    game.run(5);
    EXPECT_TRUE(beast().bossNotEmpty && beast().curBossState);
}

TEST(GuildBeast, ARefusedCallersMessageIsntShownForAnothersCall) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    openBeast(game);
    game.hand.tap(beastPage + "tips/feed/callNormal");
    game.run(0.2);
    // Changed between the question and the confirmation, so the client still offers a call that
    // the server then refuses. If `called` stayed set, the next call by somebody else would show
    // this player's message.
    game.player.data.guildPosition = GUILD_POSITION_NORMAL;  // the master has just changed it
    game.hand.tap("TipsUI2/yes");
    game.run(0.3);
    ASSERT_FALSE(beast().bossNotEmpty);
    EXPECT_FALSE(guildInfo().boss.called);
}

TEST(GuildBeast, TheSuperBeastIsPaidOnceAndRewardsItsCaller) {
    TestHud game(35);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    openBeast(game);
    game.hand.tap(beastPage + "next");
    game.server.skip(135 * 60);  // the beast leaves in five minutes
    game.run(0.5);
    game.hand.tap(beastPage + "tips/supperSummon/callSuperBoss");
    game.run(0.2);
    EXPECT_THAT(game.text("TipsUI2/rttipcontent"), testing::HasSubstr("分钟它就会离去"));
    game.hand.tap("TipsUI2/yes");
    // The first request has marked the super beast as called, so this one is refused before
    // payment. Gold falls from 2888 to 2688; paying twice would leave 2488.
    network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::super});  // a second tap, before the server's answer
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ItemAwardUI));
    game.run(1);
    EXPECT_EQ(game.player.data.gold, 2888 - 200);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ItemAwardUI));
    EXPECT_EQ(beast().preCallName, game.player.data.playerName);
}

// In the home the award must appear in ItemAwardUI2, whereas the test before, which calls from
// outside, expects ItemAwardUI.
TEST(GuildBeast, TheCallersAwardIsShownDuringTheFight) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    openBeast(game);
    game.hand.tap(beastPage + "next");
    game.hand.tap(beastPage + "tips/supperSummon/callSuperBoss");
    game.run(0.2);
    game.hand.tap("TipsUI2/yes");
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ItemAwardUI2));
}

TEST(GuildBeast, WaitsInAnEmptyHomeAndLeavesAfterItsHours) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    game.run(0.5);
    network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::normal});
    game.run(0.5);
    // Collects the beast's greatest life on both visits. The player comes first with level 60 and
    // then with 90, and a single value in the set proves that the level of the first visit was
    // kept.
    std::set<std::int64_t> life;  // the same for players of each level
    for (bool isFirst : {true, false}) {
        game.player.setLevel(isFirst ? 60 : 90);
        network().sendMsg(CS_GUILD_ENTERMAP{});
        ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome)) << isFirst;
        ASSERT_TRUE(game.until([] { return SceneProxyInterface::getRoleIdByTemplateId(352) != ActorId::None; }));
        life.insert(game.player.currentPlay()->livingMonsters().front()->data.maxHp);
        // The second visit doesn't leave, because the farewell message and the removal from the
        // guild are tested from inside the home.
        if (!isFirst) break;
        network().sendMsg(CS_GUILD_LEAVEMAP{});
        ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInGuildHome(); }));
    }
    EXPECT_EQ(life.size(), 1u);
    game.server.command("activity end");
    EXPECT_TRUE(game.until([&] { return !game.said().empty() && game.said().back().starts_with("时辰已过"); }, 3));
    game.run(2);
    EXPECT_FALSE(beast().bossNotEmpty);
    EXPECT_EQ(SceneProxyInterface::getRoleIdByTemplateId(352), ActorId::None);

    server::leaveGuild(game.player);  // players who are removed from the guild must leave its home
    EXPECT_TRUE(game.until([] { return !MapTypeUtil::isInGuildHome(); }));
}

TEST(GuildBeast, APlayerWhoHasLeftTheGameStaysUntilItsHoursAreOver) {
    TestHud game(60);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    // Eleven minutes without a tap. The player must still be there during the activity, and be
    // sent out within a minute of its end.
    game.run(660);
    EXPECT_TRUE(MapTypeUtil::isInGuildHome());
    game.server.command("activity end");
    EXPECT_TRUE(game.until([] { return !MapTypeUtil::isInGuildHome(); }, 60));
}

TEST(GuildBeast, IdlePlayersBeginNoFightWhileItIsAway) {
    constexpr double secondsUntilIdle = 620;
    TestHud game(60);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    // No beast has been called, so there is nothing to fight, and being idle for more than ten
    // minutes must not start the automatic battle.
    game.run(secondsUntilIdle);
    EXPECT_FALSE(onHook().getIsAutoBattle());
}

TEST(GuildBeast, KeepsItsDamageAndPaysFightersEvenIfItSurvives) {
    constexpr int textMail = 50132033, whole = 10000;
    // Both games below use the same players.db. The first stands in a block of its own, so that it
    // has ended before the second opens the file, as when a server restarts.
    TempFolder folder;
    auto totalDamage = [] {
        int sum = 0;
        for (const GuildBossDamage& one : guildInfo().boss.damageRank) sum += one.damagePercent;
        return sum;
    };
    {
        TestHud game(60, folder / "players.db");
        game.begin(ACTIVITY_ID::GUILD_BOSS);
        game.run(0.5);
        network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::normal});
        GuildInterface::enterGuildHome();
        ASSERT_TRUE(game.until([&] { return totalDamage() > whole / 20; }, 60));
        int before = totalDamage();
        auto life = [&game] { return game.player.currentPlay()->livingMonsters().front()->data; };
        // Takes two fifths of the life, and the heal then restores it. Both must survive the
        // closing of the home: the ranking may not shrink, and the life must be above three
        // quarters, which the damage alone wouldn't allow.
        server::hurt(*game.player.currentPlay()->livingMonsters().front(), game.player, life().maxHp * 2 / 5);
        // beasts heal when they have no enemy left
        server::heal(*game.player.currentPlay()->livingMonsters().front(), life().maxHp);
        network().sendMsg(CS_GUILD_LEAVEMAP{});
        ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInGuildHome(); }));
        // Emptied by hand, so that a ranking seen after the return must come from the server.
        guildInfo().boss.damageRank.clear();
        GuildInterface::enterGuildHome();
        ASSERT_TRUE(game.until([&] { return totalDamage() > 0; }));
        EXPECT_GE(totalDamage(), before);
        EXPECT_GT(life().hp, life().maxHp * 3 / 4);
    }
    TestHud game(60, folder / "players.db");
    game.run(1);
    EXPECT_TRUE(game.mailed(textMail).empty());
    // A day later the beast's hours are over. The player isn't in the home, so the award comes by
    // mail, and exactly once.
    game.server.skip(secondsOfDay);
    game.run(1);
    EXPECT_THAT(game.mailed(textMail), testing::SizeIs(1));
}

TEST(GuildBeast, PaysOnceIfItIsHitAsItsHoursEnd) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    game.run(0.5);
    network().sendMsg(CS_GUILD_BOSSSUMMON{GuildBossKind::normal});
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until([] { return !guildInfo().boss.damageRank.empty(); }, 60));
    server::Monster& target = *game.player.currentPlay()->livingMonsters().front();
    server::hurt(target, game.player, 1);
    game.run(1.5);  // the server saves the damage each second
    std::int64_t bindGold = game.player.data.bindGold;
    game.server.command("activity end");
    // Strikes with the beast's whole life before the home's next tick removes it. The server must
    // set this damage to 0, or the victory would be paid on top of the 150 for the fight.
    server::hurt(target, game.player, target.data.maxHp);
    game.run(1.5);
    EXPECT_EQ(game.player.data.bindGold, bindGold + 150);
    EXPECT_FALSE(beast().bossNotEmpty);
}

TEST(GuildBeast, IsOfferedFromGuildLevelTwo) {
    TestHud game(60);
    for (int level : {1, 2}) {
        server::guildOf(game.player)->level = level;
        // Logs in anew, because the level was changed directly in the server's data.
        game.logIn();
        game.run(1);
        EXPECT_EQ(activities().wantsNotice(ACTIVITY_ID::GUILD_BOSS), level == 2);
    }
}

TEST(GuildBeast, NewMembersAreWarnedBeforePayingForTheSuperBeast) {
    constexpr int textWait = 18098;
    TestHud game(60);
    // Leaving sets the time from which the wait for the home is counted, and joining again makes
    // the player a member who can't enter yet.
    server::leaveGuild(game.player);
    game.server.command("guild join");
    game.begin(ACTIVITY_ID::GUILD_BOSS);
    game.run(0.5);
    EXPECT_FALSE(activities().wantsNotice(ACTIVITY_ID::GUILD_BOSS));
    openBeast(game);
    game.hand.tap(beastPage + "next");
    game.hand.tap(beastPage + "tips/supperSummon/callSuperBoss");
    game.run(0.2);
    // Only the words before the first space are compared, so the test doesn't depend on the
    // waiting time that is shown.
    std::string wait = lang(textWait, "");
    EXPECT_THAT(game.text("TipsUI2/rttipcontent"), HasSubstr(wait.substr(0, wait.find(' '))));
}
