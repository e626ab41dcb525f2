/*
 * Plays the dungeon windows, the tower, the guild's dungeon and the suggestion card against a test
 * server, then compares what the screen shows with what the player really owns. Controls are
 * addressed by path, and game time has to pass between a tap and its check, so steps are separated
 * by run() or by waiting for a window. Some tests also send packets directly, to ask for things
 * the windows wouldn't offer. Tests of the card move timers or the server's clock by hand instead
 * of waiting.
 */
#include "config/DupRow.h"
#include "config/EquipRow.h"
#include "config/TitleRow.h"
#include "core/ui/ListView.h"
#include "core/ui/PopUps.h"
#include "core/ui/ScrollNumLabel.h"
#include "modules/dup/TestDup.h"
#include "modules/dupPages/DupPagesScreens.h"
#include "modules/dupPages/push/PushRules.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/EscortState.h"
#include "modules/mount/MountServer.h"
#include "modules/onHook/OnHook.h"
#include "protocol/EquipProtocol.h"
#include "server/Deeds.h"
#include "server/Fight.h"

using namespace server;

namespace {

constexpr int mountTrial = 8100, reins = 7122001, strengthStone = 7170001, firstFloor = 10001;
// These prefixes end in a slash, so that a test appends just the name of the control inside the
// page.
const std::string advancePage = "DupUI/page:DupAdvanceUI/", expPage = "DupUI/page:DupExpUI/";
const std::string towerPage = "DupUI/page:DupStressUI/", levels = "DupAdvanceLevelUI/";

// Adds the steps that the tests below share. An ASSERT inside one of these helpers leaves only the
// helper, so the calling test still goes on after such a failure.
struct PagesGame : TestDup {
    using TestDup::TestDup;

    // Changes the level on the server's player and lets the game run on, so that windows have
    // redrawn before the next step looks at them.
    void setLevel(int level) {
        player.setLevel(level);
        run(0.7);
    }
    void show(DupType kind) {
        Dup::ShowDupByType(kind);
        run(0.7);
    }
    // Waits until the dungeon has really been entered, then a little longer, because commands such
    // as "slay" need the fight to be there.
    void tapAndEnter(const std::string& path) {
        hand.tap(path);
        ASSERT_TRUE(untilInside());
        run(0.5);
    }
    // Gives the game time after each command, so that waves end one by one. A count of 0 does
    // nothing, which the test about dying relies on.
    void slayWaves(int count) {
        for (int i = 0; i < count; ++i) {
            server.command("slay");
            run(0.2);
        }
    }
    // The button is tapped twice without a run() between, so exact award counts checked afterwards
    // also hold for a double tap.
    void claimAndLeave(const std::string& button = "DupSuccessUI/exitGroup/exit") {
        ASSERT_TRUE(untilShown(button));
        hand.tap(button);
        hand.tap(button);
        ASSERT_TRUE(untilOutside());
        run(0.7);
    }
    bool shows(const std::string& path) { return hand.find(path).isShown(); }
    std::int64_t count(int itemTId) { return countItem(player, itemTId); }
};

}

TEST(DupPages, TheCardOfAnAdvanceDungeonShowsThePaidAward) {
    PagesGame game(Game::testPlayerLevel);
    game.setLevel(18);
    game.show(DupType::ADVANCE);
    // At level 18 the second dungeon only answers with a text that names 20; the first one opens
    // its levels.
    game.hand.tap(advancePage + "svConnent/item2");
    EXPECT_EQ(game.said().back(), lang(71024, 20));
    game.hand.tap(advancePage + "svConnent/item1");
    game.run(0.7);
    EXPECT_FALSE(game.shows(advancePage + "bg"));
    game.hand.tap(levels + "top/btnColse");
    // Looking at the levels is enough to remove the mark from the card; nothing has been fought
    // yet.
    EXPECT_FALSE(game.shows(advancePage + "svConnent/item1/sprNew"));
    game.hand.tap(advancePage + "svConnent/item1");
    game.run(0.7);
    game.tapAndEnter(levels + "bottom/btnFight");

    // The fight is won with half of the health left, and the check of starLevel below expects 2
    // for it.
    game.player.set(UPDATE_HP, game.player.data.maxHp / 2);
    game.killAll();
    ASSERT_TRUE(game.untilOpen(Screen::DupAdvanceCardUI));
    // Counted after the fight but before the card is drawn, so the difference at the end holds the
    // claimed awards only.
    std::int64_t before = game.count(reins);
    const std::string card = "DupAdvanceCardUI/cards/dupAdvanceCardName2";
    game.hand.tap(card + "/lblTip");  // no card can be picked yet
    ASSERT_TRUE(game.untilShown("DupAdvanceCardUI/rtDes"));
    game.hand.tap(card);
    game.run(0.5);
    // What the card shows must be the last award in the server's result, not merely some item: the
    // player is paid from the result.
    Award drawn = static_cast<ItemGrid&>(game.hand.find(card + "/icon")).shown();
    EXPECT_TRUE(game.shows(card + "/icon"));
    EXPECT_EQ(drawn.itemTId, dupInfo().advanceResultInfo.award.back().awardItem.at(0).itemTId);

    game.claimAndLeave("DupSuccessUI/getGroup/right");
    // The fixed award is 10. If the card shows 3 more of the same item, the bag must grow by 13;
    // with another item on it, by 10.
    EXPECT_EQ(game.count(reins), before + 10 + (drawn.itemTId == reins ? drawn.cnt : 0));
    EXPECT_EQ(tally(game.player, Did::passDup, mountTrial).ever, 1);
    EXPECT_EQ(dupInfo().advanceDupInfo.front().starLevel, 2);
    // Still full after a victory, because a first win costs no attempt.
    EXPECT_EQ(game.text(advancePage + "times/lblTime"), "3/3");
}

TEST(DupPages, ACardUnlocksWhenTheLevelRises) {
    PagesGame game(18);
    uiManager().openUI(Screen::DupAdvanceLevelUI, DupType::ADVANCEzhanji);
    game.run(0.7);
    // Dragging from 780 to 500 moves the list to the left and brings the second card to the front.
    game.hand.drag("780,330", "500,330");
    game.run(0.7);
    const std::string lock = levels + "tbList/item2/lock", fight = levels + "bottom/btnFight";
    EXPECT_TRUE(game.shows(lock) && !game.shows(fight));
    // The window stays open while the level rises, so lock and button must follow the change
    // without being built anew.
    game.setLevel(60);
    game.run(0.7);
    EXPECT_TRUE(!game.shows(lock) && game.shows(fight));
}

TEST(DupPages, AdvanceAttemptsRunOutAndOneIsBought) {
    PagesGame game(60);
    uiManager().openUI(Screen::DupAdvanceUI);
    game.run(0.3);
    // Three sweeps use up the three attempts. The result is closed each time, so that the next tap
    // reaches the list again.
    for (int i = 0; i < 3; ++i) {
        game.hand.tap("DupAdvanceUI/itemList/inner/item1/wipe");
        ASSERT_TRUE(game.untilOpen(Screen::DupSuccessUI));
        uiManager().closeUI(Screen::DupSuccessUI);
        game.run(0.2);
    }
    EXPECT_EQ(dupInfo().advanceTimes, 0);
    uiManager().closeUI(Screen::DupAdvanceUI);

    uiManager().openUI(Screen::DupAdvanceLevelUI, DupType::ADVANCEzhanji);
    game.run(0.7);
    EXPECT_TRUE(game.shows(levels + "bottom/lblFirstTip"));  // the first win costs no attempt
    // Dragging the other way returns to a card that shows the number of attempts instead of the
    // tip about the first win.
    game.hand.drag("500,330", "780,330");
    game.run(0.7);
    EXPECT_EQ(game.text(levels + "bottom/times/lblTimes"), "0/3");
    std::int64_t gold = game.player.data.gold;
    // Without attempts the button leads to a purchase. After both confirmations the gold is 20
    // lower and the count goes from 0 to 1, but no dungeon has been entered; that would need
    // another tap.
    game.hand.tap(levels + "bottom/btnFight");
    game.hand.tap("TipsUI/ui/confirm");
    game.run(0.5);
    game.confirm();
    game.run(0.3);
    EXPECT_EQ(game.text(levels + "bottom/times/lblTimes"), "1/3");
    EXPECT_EQ(game.player.data.gold, gold - 20);
    EXPECT_FALSE(game.player.currentPlay());
}

TEST(DupPages, ExperienceWavesPayAtOnceAndTheirGiftOnce) {
    PagesGame game(Game::testPlayerLevel);
    game.setLevel(28);
    game.show(DupType::EXP);
    game.hand.tap(expPage + "dupList/page/item2");
    EXPECT_TRUE(game.hasSaid(10316));
    // Taken before the dungeon is entered, since waves pay during the fight and not when the
    // player leaves.
    std::int64_t exp = game.player.data.exp, stones = game.count(strengthStone), earned = 0;
    game.tapAndEnter(expPage + "dupList/page/item1");
    game.slayWaves(5);
    game.hand.tap("DupTraceUI/exit");
    game.confirm();
    game.claimAndLeave();
    // Adds up the awards of waves 1 to 5. The player's experience must have grown by exactly this
    // sum, although he left through the exit.
    for (int wave = 1; wave <= 5; ++wave) earned += Dup::getAwardExpByWave(wave);
    EXPECT_EQ(game.player.data.exp, exp + earned);
    EXPECT_EQ(tally(game.player, Did::wave, 5000).best, 5);
    // Five waves are passed, so the page names the sixth as the next.
    EXPECT_EQ(game.text(expPage + "currentMission"), lang(105171, 6));
    EXPECT_TRUE(game.shows(expPage + "dupList/page/item1/passed"));

    game.hand.tap(expPage + "awardList/inner/item1/tbg");
    // These requests go past the page: one repeats the claim for wave 5, the other asks for wave
    // 10, which hasn't been reached. The stones may still rise by 5 only.
    network().sendMsg(CS_DUP_EXP_GET_AWARD{5000, 5});
    network().sendMsg(CS_DUP_EXP_GET_AWARD{5000, 10});
    ASSERT_TRUE(game.untilOpen(Screen::ShowAwardUI));
    game.run(0.3);
    game.hand.tap("ShowAwardUI/btnOk");
    EXPECT_EQ(game.count(strengthStone), stones + 5);

    game.hand.tap(expPage + "awardList/inner/item5/tbg");
    game.run(0.3);
    // The tip has to appear at the tapped gift, here the fifth, with a tolerance of one unit.
    EXPECT_NEAR(game.hand.place("DupRewardTipsUI/goods").x, game.hand.place(expPage + "awardList/inner/item5/tbg").x,
                1);
    uiManager().closeUI(Screen::DupRewardTipsUI);
    game.run(0.3);

    // A short drag must settle on a whole page: the third card ends up where the second one was.
    // It must not count as a tap either, so no fight has begun.
    float middle = game.hand.place(expPage + "dupList/page/item2").x;
    game.hand.drag(expPage + "dupList/page/item2", "300,440");
    game.run(0.5);
    EXPECT_NEAR(game.hand.place(expPage + "dupList/page/item3").x, middle, 1);
    EXPECT_FALSE(game.player.currentPlay());

    EXPECT_FALSE(game.shows(expPage + "sweep"));
    // The window is closed and opened again after the change, so that the page is shown afresh
    // with VIP 5.
    game.player.set(UPDATE_VIP, 5);
    uiManager().closeUI(Screen::DupUI);
    game.run(0.7);
    game.show(DupType::EXP);
    game.hand.tap(expPage + "sweep");
    game.confirm();
    game.run(0.3);
    // The sweep takes the page from wave 6 back to wave 1.
    EXPECT_EQ(game.text(expPage + "currentMission"), lang(105171, 1));
}

TEST(DupPages, TheExitAlsoCountsTheWavesBeforeANewLoginAndDuringALostConnection) {
    constexpr int expDungeon = 5000, waves = 4;
    // Runs once with a new login and once with a lost connection; the flag is printed with a
    // failure to tell them apart.
    for (bool isLost : {false, true}) {
        PagesGame game(Game::testPlayerLevel);
        game.setLevel(28);
        game.logIn();
        game.enter(expDungeon);
        game.slayWaves(waves - 2);
        onHook().stopOnHook();
        game.run(2);
        // Waves are beaten as 2, 1 and 1, which makes 4. With isLost, the third falls while the
        // server is silent, so the client can learn of it only after reconnecting. The other run
        // logs in again after three waves, whose pay must come back too.
        game.server.switches.silent = isLost;
        game.slayWaves(1);
        game.server.switches.silent = false;
        isLost ? game.reconnect() : game.logIn();
        game.run(1);
        game.slayWaves(1);
        game.hand.tap("DupTraceUI/exit");  // shows at once what the counter hasn't shown yet
        game.run(2);
        std::int64_t earned = 0;
        for (int wave = 1; wave <= waves; ++wave) earned += Dup::getAwardExpByWave(wave);
        auto& total = dynamic_cast<ScrollNumLabel&>(game.hand.find("DupTraceUI/tracePanel/expadd/scrollNum"));
        EXPECT_EQ(total.inView(), std::to_string(earned)) << isLost;
    }
}

TEST(DupPages, TheTowerIsClimbedRankedAndSweptTheNextDay) {
    PagesGame game(Game::testPlayerLevel);
    game.setLevel(32);
    std::int64_t stones = game.count(strengthStone);
    game.show(DupType::STRESS);
    game.hand.tap(towerPage + "page/item1/item2/fight");
    EXPECT_TRUE(game.hasSaid(10316));
    game.tapAndEnter(towerPage + "page/item1/item1/fight");
    // Copied before the fight, because the awards are checked only after four floors, when the
    // tower's state has moved on.
    DupAwards promised = dupInfo().getStressAwardInfo(firstFloor);
    for (int floor = 1; floor <= 4; ++floor) {
        // Floor 1 is dungeon 10001 and floor 4 is 10004. Waiting for the result to close as well
        // keeps the next kill from hitting the floor just won.
        ASSERT_TRUE(game.until(
            [&] { return Dup::getDupId() == firstFloor + floor - 1 && !game.isOpen(Screen::DupSuccessUI); }));
        game.run(3);
        if (floor == 4) {
            auto& gold = dynamic_cast<ScrollNumLabel&>(game.hand.find("DupTraceUI/tracePanel/expadd/scrollNum"));
            // Fewer than three characters means at most 99, so a larger sum carried over from the
            // floor before would show.
            EXPECT_LT(gold.inView().size(), 3u) << "the gold of the third floor must not count on the fourth";
        }
        game.killAll();
        if (floor == 4) break;  // the fifth floor needs a higher level
        ASSERT_TRUE(game.untilShown("DupSuccessUI/continueGroup"));
        game.hand.tap("DupSuccessUI/continueGroup/right");
    }
    game.claimAndLeave();
    // Experience goes to the player and not into the bag, so it can't be counted as an item.
    for (const DupAward& award : promised)
        EXPECT_TRUE(award.itemTId == EXP_ITEM_TID || game.count(award.itemTId) > 0) << award.itemTId;
    stones += 3 * 3 + 3;  // from the first victories, and from drops
    EXPECT_EQ(game.count(strengthStone), stones);
    EXPECT_EQ(tally(game.player, Did::passDup, firstFloor).ever, 1);
    // Four floors complete the first chapter, so the page has moved to the second. The left arrow
    // leads back to the first, where it disappears itself.
    game.hand.tap(towerPage + "rewardLeft");
    game.run(0.5);
    EXPECT_TRUE(game.shows(towerPage + "page/item1/item4/passed"));
    EXPECT_FALSE(game.shows(towerPage + "rewardLeft"));
    // The answer refreshes the page, but the chapter reached is the same as before, so the page
    // must not jump.
    network().sendMsg(CS_DUP_STRESS_CHAPTER{});  // as after a lost connection
    game.run(0.5);
    EXPECT_FALSE(game.shows(towerPage + "rewardLeft"));  // the player is still looking at that chapter

    game.hand.tap(towerPage + "rank");
    game.run(0.3);
    EXPECT_EQ(game.text("DupStressRankUI/myRank/rankNum"), "4");
    EXPECT_NE(game.text("DupStressRankUI/myRank/txtRank"), lang(12480));
    game.hand.tap("DupStressRankUI/close");

    // There is nothing to sweep on the day of the climb. 86400 seconds later a new day has begun
    // and the same button works.
    game.hand.tap(towerPage + "sweep");
    EXPECT_TRUE(game.hasSaid(10348));
    game.server.command("skip 86400");
    game.run(1.5);
    game.hand.tap(towerPage + "sweep");
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    game.hand.tap("DupSuccessUI/exitGroup/exit");
    game.run(1);
    // The sweep adds the 3 stones from drops but not the 9 from first victories, and the next
    // floor to fight is still the fifth.
    EXPECT_EQ(game.count(strengthStone), stones + 3);
    EXPECT_EQ(dupInfo().stressDupIfo.getFightDupId(), firstFloor + 4);
}

TEST(DupPages, TheTowerGoesOnAfterALostConnectionAtItsResult) {
    PagesGame game(60);
    game.logIn();
    game.enter(firstFloor);
    game.killAll();
    ASSERT_TRUE(game.untilShown("DupSuccessUI/continueGroup"));
    // Nobody taps the button that continues: after the reconnect the game has to arrive at floor
    // 10002 by itself.
    game.reconnect(5);
    EXPECT_TRUE(game.until([] { return Dup::getDupId() == firstFloor + 1; }, 20));
}

TEST(DupPages, TheTableOfTheTowersTitlesHasTheirPower) {
    TestClient game;
    int titles = 0;
    for (const TitleRow& title : conf::title().rows()) {
        // Titles without a row in the tower's table are skipped. For the others, the power written
        // in the table must equal the one computed from the title's attributes.
        const PressureShowRow* promised = conf::pressure_show().find(title.firstItem());
        if (!promised) continue;
        ++titles;
        EXPECT_EQ(promised->zhanli, fightPowerOf(toAttributes(title.attribute))) << title.name;
    }
    // Without this check the test would also pass if the loop had found no title at all.
    EXPECT_GT(titles, 0);
}

TEST(DupPages, ManyAwardsOfASweepFitIntoTheirRow) {
    PagesGame game(60);
    game.show(DupType::STRESS);
    game.hand.tap(towerPage + "sweep");
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    auto& row = dynamic_cast<ListView&>(game.hand.find("DupSuccessUI/smallItemList"));
    // The row must hold more than seven awards, or the comparison of widths would prove little.
    EXPECT_GT(row.getItems().size(), 7u);
    EXPECT_LE(row.inner().getContentSize().width, row.getContentSize().width);
}

TEST(DupPages, AGuildMemberCheersFightsClaimsGiftsAndSweeps) {
    PagesGame game(51);  // at this level, the player has passed several waves already
    // The bot with the highest level later joins the player's guild. Before that, a player without
    // a guild is refused entry.
    Player* best = std::ranges::max(game.server.bots(), {}, [](Player* one) { return one->data.level; });
    game.player.data.guildId = GuildId::None;
    Dup::RequsetJoinDup(5100);
    game.run(0.3);
    EXPECT_TRUE(game.hasSaid(132063));
    game.player.data.guildId = best->data.guildId = GuildId(77);

    uiManager().openUI(Screen::GuildDupUI);
    game.run(0.3);
    game.hand.tap("GuildDupUI/passInfo/cheer");
    // The second cheer is refused, and the count stays at 1.
    game.hand.tap("GuildDupUI/passInfo/cheer");
    EXPECT_TRUE(game.hasSaid(65036));
    EXPECT_EQ(game.text("GuildDupUI/passInfo/cheerNumInfo"), lang(65040, 1));
    game.tapAndEnter("GuildDupUI/guildDupList/page/item1/fight");
    game.slayWaves(5);
    EXPECT_EQ(game.text("GuildDupTraceUI/passcondition/buffText"), lang(65007, 2));
    // Accepts 0 or 1 kills, since the fight goes on while the test reads the text.
    EXPECT_THAT(game.text("GuildDupTraceUI/passcondition/passConditionText"),
                testing::MatchesRegex("击败闯山贼.[01]/5."));
    game.hand.tap("GuildDupTraceUI/passcondition/exit");
    game.confirm();
    game.claimAndLeave();

    std::int64_t stones = game.count(strengthStone);
    uiManager().openUI(Screen::GuildDupUI);
    game.run(0.3);
    game.hand.tap("GuildDupUI/getAwardOneKey");
    // Asks once more for the gift of wave 5 after everything was claimed with one button; the
    // stones may rise by 2 only.
    network().sendMsg(CS_GUILD_EXP_GET_AWARD{5100, 5});
    game.run(0.3);
    EXPECT_EQ(game.count(strengthStone), stones + 2);
    const std::string shownStone = "ItemAwardUI/root/reward/inner/award1/grid";
    EXPECT_EQ(static_cast<ItemGrid&>(game.hand.find(shownStone)).shown().strength, 0);  // stones show no "+3"
    uiManager().closeUI(Screen::ItemAwardUI);
    game.hand.tap("GuildDupUI/awardList/inner/item1");
    EXPECT_EQ(game.text("GuildDupAwardTips/root4/awardtext2"), lang(65029, 2, 3));
    game.hand.tap("GuildDupAwardTips/root4/confirm");
    game.hand.tap("GuildDupUI/sweep");
    ASSERT_TRUE(game.untilOpen(Screen::DupSuccessUI));
    // Wave 8 comes next, so the sweep went on beyond the five waves just fought.
    EXPECT_EQ(dupInfo().guildDupInfo.nextWave, 8);
}

TEST(DupPages, UnclaimedGiftsOfTheGuildsDungeonAreMailed) {
    constexpr int textMail = 50121004;
    PagesGame game(51);
    game.player.data.guildId = GuildId(77);
    network().sendMsg(CS_GUILD_EXP_SWEEP{});
    game.run(0.5);
    for (int day = 0; day < 2; ++day) {
        game.server.command("skip 86400");
        game.run(1);
        // ElementsAre with a single value demands exactly one such award, on the first day and
        // again on the second.
        EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(conf::dup_guild_award().at(1).award));
    }
}

TEST(DupPages, APushLeadsToTheSweepAndPausesForAMinute) {
    PagesGame game(60);
    Dup::dupPush();
    EXPECT_FALSE(game.isOpen(Screen::DupPushUI));  // the player has only just logged in
    // 61 seconds is just over the minute for which the card pauses.
    timers().pass(61);
    Dup::dupPush();
    game.run(0.1);
    EXPECT_EQ(game.text("DupPushUI/bg/titletxt"), lang(100176));
    EXPECT_EQ(DupPush::checkDupSweepState().front().dupType, DupType::STRESS);
    game.hand.tap("DupPushUI/bg/btnGoto");
    game.run(0.3);
    EXPECT_TRUE(game.shows(towerPage + "sweep"));
    uiManager().closeUI(Screen::DupUI);
    // Following the card has started the pause again, so this attempt falls into it; the next one
    // comes 61 seconds later.
    Dup::dupPush();
    EXPECT_FALSE(game.isOpen(Screen::DupPushUI));

    timers().pass(61);
    Dup::dupPush();
    EXPECT_TRUE(game.isOpen(Screen::DupPushUI));
    // Entering a dungeon has to take down a card that is still open.
    game.enter(firstFloor);
    game.run(1);
    EXPECT_FALSE(game.isOpen(Screen::DupPushUI));
}

TEST(DupPages, APushPausesForHalfAnHourIfIgnoredAndForTheDayIfClosed) {
    PagesGame game(60);
    // Lets time pass, asks for a suggestion and tells whether the card is open. It doesn't close
    // the card, so one left from an earlier call would also count.
    auto comes = [&](double seconds) {
        timers().pass(seconds);
        Dup::dupPush();
        game.run(0.1);
        return game.isOpen(Screen::DupPushUI);
    };
    uiManager().openUI(Screen::DupUI, "");
    // These 61 seconds also use up the pause after the login, so the calls with 0 below depend
    // only on the obstacle they set up.
    EXPECT_FALSE(comes(61));  // the dungeon window is open
    uiManager().closeUI(Screen::DupUI);
    kept<EscortState>().isConvoying = true;
    EXPECT_FALSE(comes(0));
    kept<EscortState>().isConvoying = false;
    // exchange() puts a fight in progress into the callback and returns the old one, which is put
    // back before the next check.
    auto fight = std::exchange(popUps().fight, [] { return Fight::battle; });
    EXPECT_FALSE(comes(0));                  // during a boss fight
    uiManager().closeUI(Screen::DupPushUI);  // as the way into a dungeon does
    popUps().fight = std::move(fight);
    EXPECT_TRUE(comes(0));
    // Leaves the card alone until it counts as ignored. 100 seconds later the half hour still
    // runs; with 1800 more, 1900 have passed and the card returns.
    game.run(21);
    EXPECT_FALSE(comes(100));
    EXPECT_TRUE(comes(1800));
    game.hand.tap("DupPushUI/bg/btnClose");
    EXPECT_FALSE(comes(100));
    // The pause after closing ends with the server's day, so the clock is moved here and not the
    // timers.
    gameClock().serverTimeOffset += 86400;
    EXPECT_TRUE(comes(0));
}

TEST(DupPages, RunesToSmeltAreSuggestedOnlyUntilTheFurnaceIsFullyGrown) {
    PagesGame game(60);
    giveItems(game.player, {{.itemTId = 32519002, .cnt = 25}}, BagSource::OTHER);
    game.run(0.2);
    EXPECT_FALSE(DupPush::getMeltingState().empty());
    // Reports the last row of the smelting table as reached. The 25 runes are still in the bag,
    // yet nothing may be suggested any more.
    game.player.send(SC_MELTING_INFO{.step = int(conf::smelt().rows().back().id)});
    game.run(0.2);
    EXPECT_TRUE(DupPush::getMeltingState().empty());
}

TEST(DupPages, ADungeonIsNewOnlyOnce) {
    PagesGame game(52);
    timers().pass(61);
    // Closes the old card and waits out the minute first, so that a card seen afterwards comes
    // from the new level. dupPush() isn't called: the rise itself must bring it.
    auto isTold = [&](int level) {
        uiManager().closeUI(Screen::DupPushUI);
        timers().pass(61);
        game.player.setLevel(level);
        game.run(0.3);
        return game.isOpen(Screen::DupPushUI) && game.text("DupPushUI/bg/titletxt") == lang(100178);
    };
    EXPECT_TRUE(isTold(53));
    EXPECT_FALSE(isTold(54));
}

TEST(DupPages, ADungeonThatOpensDuringAnEscortIsSuggestedOnTheNextMap) {
    PagesGame game(52);
    game.run(62);
    uiManager().closeUI(Screen::DupPushUI);
    timers().pass(61);
    // The level rises while the escort blocks the card. Ending the escort doesn't bring it up
    // either; the change of map does.
    kept<EscortState>().isConvoying = true;
    game.setLevel(53);
    kept<EscortState>().isConvoying = false;
    EXPECT_FALSE(game.isOpen(Screen::DupPushUI));
    game.server.command("go 103");
    ASSERT_TRUE(game.untilOpen(Screen::DupPushUI));
    EXPECT_EQ(game.text("DupPushUI/bg/titletxt"), lang(100178));
}

TEST(DupPages, ANewDungeonIsSuggestedBeforeRunesToSmelt) {
    PagesGame game(52);
    game.run(62);
    uiManager().closeUI(Screen::DupPushUI);
    timers().pass(61);
    giveItems(game.player, {{.itemTId = 32519002, .cnt = 25}}, BagSource::OTHER);
    game.setLevel(53);
    ASSERT_FALSE(DupPush::getMeltingState().empty());
    // The new dungeon comes first. Once it is followed, the runes come without waiting, since
    // smelting may be suggested even within the minute.
    for (int title : {100178, 100983}) {
        ASSERT_TRUE(game.isOpen(Screen::DupPushUI));
        EXPECT_EQ(game.text("DupPushUI/bg/titletxt"), lang(title));
        game.hand.tap("DupPushUI/bg/btnGoto");
        uiManager().closeWindows();
        game.run(0.3);
    }
}

TEST(DupPages, WithoutAttemptsNoPassedDungeonIsSuggested) {
    PagesGame game(52);
    // Sends the player's list back with the same stars for each dungeon and no sweep, then tells
    // whether one is suggested. Three stars without attempts give none; two stars with one attempt
    // left do.
    auto isSent = [&](int stars, int attemptsLeft) {
        SC_DUP_ADVANCE_INFO packet{.list = dupInfo().advanceDupInfo, .times = attemptsLeft};
        for (AdvanceDup& dup : packet.list) std::tie(dup.starLevel, dup.sweep) = std::tuple(stars, 0);
        game.player.send(packet);
        game.run(0.2);
        return !DupPush::getNewDupByLvlUp().empty();
    };
    EXPECT_FALSE(isSent(3, 0));
    EXPECT_TRUE(isSent(2, 1));
    EXPECT_TRUE(isSent(0, 0));  // the first win is free
}

TEST(DupPages, ANewDungeonIsSuggestedAfterAnAccountOfAHigherLevel) {
    PagesGame game(60);
    game.returnToTitle();
    // If the client kept level 60 from the first account, the rise from 52 to 53 would open
    // nothing new.
    game.player.setLevel(52);  // the level of the next account's character
    game.logIn();
    game.run(62);
    uiManager().closeUI(Screen::DupPushUI);
    timers().pass(61);
    game.setLevel(53);
    ASSERT_TRUE(game.isOpen(Screen::DupPushUI));
    EXPECT_EQ(game.text("DupPushUI/bg/titletxt"), lang(100178));
}

TEST(DupPages, DyingInTheWavesIsADefeatOnlyBeforeTheFirstIsPassed) {
    // With 0 waves passed, death ends in the failure window; with 1, in the success window, whose
    // award can still be claimed.
    for (int waves : {0, 1}) {
        PagesGame game;
        enterDup(game.player, 5000);
        game.player.currentPlay()->fighting = false;
        ASSERT_TRUE(game.untilInside());
        game.slayWaves(waves);
        game.server.command("die");
        game.run(1);
        EXPECT_EQ(game.isOpen(Screen::DupFailUI), waves == 0);
        EXPECT_EQ(game.isOpen(Screen::DupSuccessUI), waves == 1);
        if (waves == 1) game.claimAndLeave();
    }
}

TEST(DupPages, AReconnectLeadsBackToTheGuildsWave) {
    PagesGame game;
    game.logIn();
    game.player.data.guildId = GuildId(77);
    game.enter(5100);
    game.player.currentPlay()->fighting = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    // Closed by hand, so that finding it open later proves that the reconnect opened it.
    uiManager().closeUI(Screen::GuildDupTraceUI);
    ASSERT_TRUE(game.untilOpen(Screen::GuildDupTraceUI, 20));
    game.run(1);
    EXPECT_EQ(Dup::getDupId(), 5100);
    EXPECT_NE(game.text("GuildDupTraceUI/passcondition/waveNum"), "");
    // Sets the start of the wave 5 seconds ahead. The countdown may already have lost some time
    // when it is read, so it is checked against an upper limit.
    game.player.send(SC_GUILDEXP_TRACE{.ts = {gameClock().getServerTime().seconds + 5}, .wave = 1});
    ASSERT_TRUE(game.untilOpen(Screen::DupCDUI));
    EXPECT_LE(std::stoi(game.text("DupCDUI/sec/second")), 5);
}
