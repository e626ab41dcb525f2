/*
 * Tests the status displays of the battle screen against a simulated game: player bars, clock,
 * experience, target, buffs, attack mode, collecting and the signs of automatic behaviour. Most
 * tests change something on the server or in the world, let game time run, and then read the nodes
 * by their paths. DrainingHp and the texts of buffs are checked directly, without the screen. The
 * waiting times matter, since many displays follow a change only after a timer or an animation.
 */
#include "core/ui/Progress.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/status/BuffUI.h"
#include "modules/battleScene/status/DrainingHp.h"
#include "modules/boss/world/BossServer.h"
#include "modules/guild/Guild.h"
#include "modules/master/BuffBook.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/base/Json.h"
#include "protocol/MapProtocol.h"
#include "protocol/NoticeProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Play.h"

static const std::string head = "topleft/char/", bar = "topmid/target/";

TEST(Status, ThePortraitFollowsThePlayerAndIgnoresInvalidValues) {
    TestHud game;
    std::int64_t max = master().attributes().maxHp;
    game.player.set(UPDATE_HP, max / 2);
    game.player.set(UPDATE_GOLD, 5000);
    // The main bar jumps to 50% as soon as the change is noticed, and until() stops there. The
    // pale bar loses 100% per second, so it has hardly moved yet.
    ASSERT_TRUE(game.until([&] { return game.node<Progress>(head + "hp").getPercent() < 60; }, 1));
    EXPECT_GT(game.node<Progress>(head + "tempBar").getPercent(), 70);  // the pale bar is still longer
    game.run(2);
    EXPECT_FALSE(game.shows(head + "tempBar"));
    EXPECT_EQ(game.read(head + "gold/goldlabel"), "5000");

    game.server.switches.silent = true;
    // Both maximums are divisors for a bar. With 0, the bars must show an empty state instead of a
    // meaningless number.
    game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_AVATER, 4711}, {UPDATE_MAX_HP, 0}, {UPDATE_MAX_EXP, 0}}});
    game.receive(SC_PLAYER_BUFF_DATA{{{.buffId = 4711}}});
    game.run(2);
    EXPECT_EQ(game.read("bottomexp/exp/lblExp"), "0.00%");
    EXPECT_EQ(game.node<Progress>(head + "hp").getPercent(), 0);
    // A buff with such an id must still have a button that opens the list.
    game.press(head + "buff1");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::BuffUI));
}

TEST(Status, TheClockShowsTheServersTime) {
    TestHud game;  // at ten o'clock
    sdkInfo().setDeviceInfo(parseJson(R"({"isShowOtherInfo": 1})"));
    // Fifteen hours after ten o'clock is one o'clock on the next day, so the clock has to pass
    // midnight and keep its leading zero.
    game.server.skip(15 * 3600);
    game.run(1.5);
    EXPECT_EQ(game.read("bottomleft/info/time"), "01:00");
}

TEST(Status, TheExperienceBarRunsThroughANewLevel) {
    TestHud game(10);
    std::int64_t toNextLevel = game.player.data.maxExp - game.player.data.exp;
    // 1320 is 20% of level 11, which therefore needs 6600.
    game.player.gainExp(toNextLevel + 1320, 0);  // a fifth of level 11
    double highest = 0;
    // The condition is never true, so this runs for the whole 3 seconds and notes the highest
    // percentage on the way. A bar that jumped straight to 20% would fail the check below.
    game.until([&] {
        highest = std::max(highest, game.node<Progress>("bottomexp/exp/exp").getPercent());
        return false;
    }, 3);
    EXPECT_GT(highest, 80);
    EXPECT_EQ(game.read("bottomexp/exp/lblExp"), "20.00%");
    EXPECT_EQ(game.read(head + "levellabel"), "11");
}

TEST(Status, ABossesLifeDrainsLayerByLayer) {
    // Each of the three layers holds 1000. A life of 2500 is thus half of layer 3, and 1500 half
    // of layer 2. The cases run in this order on one object, so 2800 is a gain after 1500.
    struct {
        double hp;
        int layer;
        double percent;
    } cases[] = {{3000, 3, 100}, {2500, 3, 50}, {1500, 2, 50}, {2800, 3, 80}, {0, 0, 0}};
    DrainingHp life;
    for (auto [hp, layer, percent] : cases) {
        // Six ticks are enough for the life to arrive, but not for the ghost behind it to catch up
        // after a loss.
        for (int tick = 0; tick < 6; ++tick) life.tick(hp, 3000, 3);
        EXPECT_EQ(life.layer(), layer);
        EXPECT_NEAR(life.percent(), percent, 0.01);
        // The ghost is longer only after a loss. 3000 is the start and 2800 a gain, so there it
        // must not stick out.
        EXPECT_EQ(life.ghostPercent() > life.percent(), hp != 3000 && hp != 2800) << hp;
    }
    // A maximum of 0 with no layers must give an empty bar and no division by zero.
    life.tick(10, 0, 0);
    EXPECT_EQ(life.percent(), 0);
    // Layers above the fifth reuse earlier looks: 6 looks like 3, and 8 like 5.
    EXPECT_EQ(list(DrainingHp::lookOf(5), DrainingHp::lookOf(6), DrainingHp::lookOf(8)), list(5, 3, 5));
}

TEST(Status, HealingRightAfterAHitIsShownInFull) {
    TestHud game;
    PlayerVo& hero = game.hero();
    hero.setHp(hero.getMaxHp() - 100);
    // The gain is announced before it is recorded, so the loss of 100 is shown first and the next
    // look finds 40 more. Without that, only a loss of 60 would be seen, and no number would
    // appear.
    hero.setHp(hero.getMaxHp() - 60);
    game.run(0.25);
    std::string gains;
    // The texts of all labels are joined, so a second number would also make the comparison fail.
    game.node("overlay").eachChild([&](DisplayObject& child) {
        if (auto* label = dynamic_cast<Label*>(&child)) gains += label->getString();
    });
    EXPECT_EQ(gains, "+ 40");
}

TEST(Status, TheTargetsBarAppearsAndDisappearsWithTheTarget) {
    TestHud game(20);
    ActorId boss = game.spawn(1201, {-200, 0});
    game.press("bottomright/skill/tab");
    EXPECT_EQ(game.read(bar + "namelabel"), "镇山石魔[21级]");
    EXPECT_TRUE(game.shows(bar + "targethead") && game.shows(bar + "immune"));
    BattleUIInterface::updateShield(200, 50);
    EXPECT_EQ(game.read(bar + "shield/txtdef"), "50/200");

    // The hare comes after a boss with portrait and shield, so this also checks that nothing of
    // the previous target stays visible.
    ActorId hare = game.spawn(1001, {130, 130});
    game.tap(hare);  // the tap goes through the main screen to the world
    EXPECT_EQ(game.read(bar + "namelabel"), "灵草野兔[3级]");
    EXPECT_TRUE(game.shows(bar + "targethp"));
    EXPECT_FALSE(game.shows(bar + "targethead") || game.shows(bar + "shield"));
    ASSERT_TRUE(game.until([&] { return !game.isThere(hare); }));
    // When the hare is gone, the boss may become the target again. Either no bar or the boss's bar
    // is right.
    EXPECT_TRUE(!game.shows("topmid/target") ||
                BattleUIInterface::getTargetRole() == sceneProxy().getRoleByRoleId(boss));
}

TEST(Status, TheTargetsBarShowsNeitherADistantMonsterNorTheLastOneDuringGathering) {
    constexpr int herb = 1101;
    TestHud game(60);
    game.goTo(102, {1350, 1180});
    // The boss is 900 to the left, too far for the bar, although it is the target.
    ActorId boss = game.spawn(1202, {-900, 0});
    sceneProxy().setPlayerTargetId(boss);
    game.run(0.3);
    EXPECT_FALSE(game.shows("topmid/target"));
    // Walking 400 towards the boss leaves about 500, and the bar must then appear for the same
    // target, without a new choice.
    sceneProxy().playerMoveTo({}, game.here() - Vec2{400, 0}, {.fly = false});
    EXPECT_TRUE(game.until([&] { return game.shows("topmid/target"); }, 5));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), boss);
    sceneProxy().setPlayerTargetId(game.spawn(herb, {60, 0}));
    // No time runs between the new target and this check, so the bar must disappear at once.
    EXPECT_FALSE(game.shows("topmid/target"));
}

TEST(Status, ABuffShowsItsValuesAndTime) {
    TestHud game;
    std::int64_t now = gameClock().getServerTime().seconds;
    // The third number tells how the value is written: 1250 with 2 becomes 12.5%, and 60 with 1
    // stays 60. The text names the level first, though it is second in the list.
    BuffData bonus{.buffId = 4035, .valueList = {{UPDATE_WORLD_LV_EXTRA_EXP, 1250, 2}, {UPDATE_LEVEL, 60, 1}}};
    EXPECT_EQ(getBuffDesc(bonus), "世界等级已达 60 级，打怪经验提升 12.5%");
    // A buff that ended five seconds ago shows 0 seconds, not a negative time. The space before
    // that 0 keeps the search from matching the end of a number such as 10. Between days and
    // seconds, units of zero are written too.
    const std::pair<int, const char*> times[] = {{90, "1分30秒"}, {-5, " 0秒"}, {3 * 86400 + 7200, "3天2小时0分0秒"}};
    for (auto [seconds, words] : times) {
        EXPECT_NE(getBuffDesc({.buffId = 1101, .activeTime = now + seconds}).find(words), std::string::npos) << words;
    }

    // Only one of the two buffs gets a button, so 10000 must be left out. The other one ends after
    // 2 seconds, and the run below goes a little beyond that.
    master().buffs().initBuffList({{.buffId = 10000}, {.buffId = 31000, .activeTime = now + 2}});
    EXPECT_TRUE(game.shows(head + "buff1") && !game.shows(head + "buff2"));
    game.run(3.1);
    EXPECT_FALSE(game.shows(head + "buff1"));
}

TEST(Status, SomeMapsSetTheAttackMode) {
    TestHud game;
    game.server.switches.silent = true;
    struct {
        int from, to;
        std::vector<CS_PLAYER_CHANGE_PK_MODE> sent;
    } cases[] = {{0, 101, {}},
                 {103, 111, {{PK_MODE_UNION}}},
                 {111, 103, {{PK_MODE_PEACE}}},
                 {7105, 7101, {{PK_MODE_GUILD}}},
                 {7101, 7105, {{PK_MODE_PEACE}}}};
    for (auto& [from, to, sent] : cases) {
        // Only the event is sent, with the old map first; the player doesn't really travel.
        eventBus().dispatch(Event::MapChangeEnd{from, to});
        EXPECT_EQ(game.sent<CS_PLAYER_CHANGE_PK_MODE>(), sent) << to;
    }
}

TEST(Status, EvenAShortCollectBarEndsOnce) {
    TestHud game;
    Scope listening;
    int finished = 0;
    eventBus().listen<Event::CollectBarFinish>(listening, [&](auto&) { ++finished; });
    // A bar with a duration of 0 must still report its end, and only once.
    eventBus().dispatch(Event::MainUIShowCollectBar{0, "采集中"});
    game.run(0.2);
    EXPECT_TRUE(finished == 1 && !game.shows("overlay/collect"));

    eventBus().dispatch(Event::MainUIShowCollectBar{2, "采集中"});
    game.run(1);
    EXPECT_NEAR(game.node<Progress>("overlay/collect/collect").getPercent(), 50, 3);
    // Hiding the bar halfway is not a finish. The 2 seconds that follow would reveal an end that
    // is reported too late.
    eventBus().dispatch(Event::MainUIHideCollectBar{});
    game.run(2);
    EXPECT_EQ(finished, 1);
}

TEST(Status, AutoFightIsNotShownWhileThePlayerIsOnHisWay) {
    TestHud game(60);
    sceneProxy().playerMoveTo(103, {2160, 990}, {.fly = false});
    game.run(1);
    game.press("bottomright/skill/hook");
    game.run(0.5);
    // If he had arrived already, the missing sign would prove nothing. 34205 is the effect id of
    // the sign for auto-fight.
    ASSERT_TRUE(sceneProxy().playerIsAutoFindPath());
    EXPECT_FALSE(game.node("overlay").getChild("behaviorEffect34205"));
}

TEST(Status, WaitingForAMonsterIsNotShownAsFighting) {
    constexpr int palaceGuard = 1610301;
    auto saysThatHeFights = [](const TestHud& game) {
        return game.node("overlay").getChild("behaviorEffect34205") != nullptr;
    };
    TestHud game(60);
    game.goToTheWild();
    game.press("bottomright/skill/hook");
    game.run(1);
    // The sign must be seen once in the wild, or its absence on the later maps would have no
    // meaning.
    ASSERT_TRUE(saysThatHeFights(game));
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until(MapTypeUtil::isInGuildHome));
    game.run(4);
    // Auto-fight is still on, so the sign is missing because of the map and not because the fight
    // has been switched off.
    EXPECT_TRUE(onHook().getIsAutoBattle());
    EXPECT_FALSE(saysThatHeFights(game));

    game.goToTheWild();
    game.begin(ACTIVITY_ID::CROSS_SERVER_BOSS_2);
    game.run(1);
    server::enterLair(game.player, conf::kuafu_boss_config().at(palaceGuard));
    ASSERT_TRUE(game.until(MapTypeUtil::isInCrossBoss));
    game.run(4);
    game.server.command("slay");
    game.run(4);
    EXPECT_TRUE(onHook().getIsAutoBattle());
    EXPECT_FALSE(saysThatHeFights(game));
    game.server.command("boss 1610301");
    EXPECT_TRUE(game.until([&] { return game.player.currentPlay()->livingMonsters().size() == 1; }));
    server::Monster& boss = *game.player.currentPlay()->livingMonsters().front();
    // A wound from the player shows that he fights the new monster by himself: the hidden sign
    // doesn't stop auto-fight.
    EXPECT_TRUE(game.until([&] { return boss.hurtBy.of(game.player) > 0; }));
}
