/*
 * Plays offline fighting from both sides: a test client and its server run together, and the tests
 * drive them by taps, packets and commands, then read the windows, the client's report and the
 * server's bag. The gains come about in two ways. The hangup command calls the fight directly
 * while the player is online; leaving, skipping server time and logging in again goes through
 * goAway and comeBack with their rules on death and battles. The waits between steps leave time
 * for packets and for the second before a report is queued.
 */
#include "config/ItemDefine.h"
#include "config/ShopRow.h"
#include "config/TaskRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/guild/Guild.h"
#include "modules/offlineGuaji/OfflineGuajiInfo.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/settings/Settings.h"
#include "modules/welfareHall/WelfareHall.h"
#include "protocol/CampProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/ShopProtocol.h"
#include "tests/TempFolder.h"

namespace {

// info refers to the kept state itself, so it shows each new report without being fetched again.
struct OfflineAutoFight : testing::Test {
    TestHud game;
    Hand& hand = game.hand;
    OfflineGuajiInfo& info = kept<OfflineGuajiInfo>();

    // Skips the rules for real absences, such as the minimum of a minute. Two seconds of running
    // cover the one-second delay before the result is queued.
    void fightOfflineFor(int seconds) {
        game.server.command("hangup " + std::to_string(seconds));
        game.run(2);
    }
    bool isOpen(auto screen) { return uiManager().isUIOpened(screen); }
    // Leaves the boss alive but hurt, with the player's fight against it under way.
    void woundABoss() {
        ActorId boss = game.spawn(1201, {150, 0});
        game.run(1);
        game.tap(boss);
        ASSERT_TRUE(game.until([&] { return game.monster(boss)->data.hp < game.monster(boss)->data.maxHp; }));
    }
};

// Has just the field rest, the first one of HangUp, so that a save with a chosen remainder can be
// written under that record's name.
struct SavedTime {
    std::int64_t rest = 0;
    RECORD(rest)
};

}

TEST_F(OfflineAutoFight, TheGainsAreClaimedAndACardAddsTime) {
    game.run(2);
    // An empty report with time left is dropped without setting firstShow, so the gains below can
    // still open the window.
    EXPECT_FALSE(isOpen(Screen::OfflineGuajiResultUI));
    fightOfflineFor(7200);
    ASSERT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
    // 7200 / 300 = 24 kills, which take two of the eight hours that a new character starts with.
    EXPECT_EQ(game.text("kills"), lang(105021, 24));
    EXPECT_EQ(game.text("restTime"), lang(105019, "06:00:00"));
    std::int64_t stones = server::countItem(game.player, 7170001);
    hand.run("key back; wait 0.3");  // closing the report also claims the awards
    // 24 kills * 5 / 6 = 20 stones.
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 20);
    EXPECT_FALSE(isOpen(Screen::OfflineItemFastUseUI));  // enough time is left

    server::giveItem(game.player, OfflineGuaji::OFFLINE_ITEMTID, 2, BagSource::OTHER);
    fightOfflineFor(7200);
    EXPECT_FALSE(isOpen(Screen::OfflineGuajiResultUI));  // the report opens once per connection
    uiManager().openUI(Screen::OfflineGuajiResultUI);
    hand.run("tap btnGet; wait 0.5");
    // The second fight has left 4 hours, less than the 5 from which no card is offered. The card
    // then brings them to 6.
    ASSERT_TRUE(isOpen(Screen::OfflineItemFastUseUI));
    hand.run("tap OfflineItemFastUseUI/ui/btnUse; wait 0.3");
    EXPECT_EQ(info.restGJTime(), 6 * 3600);
}

TEST_F(OfflineAutoFight, NoCardIsOfferedIfTheShopHasNoneLeftToday) {
    constexpr int rowOfCards = 2271;
    game.player.set(UPDATE_BIND_GOLD, 5000);
    fightOfflineFor(8 * 3600);
    hand.run("tap btnGet; wait 0.5");
    // The count comes from the shop's row, so the test follows a change of the config. Each round
    // buys one card and uses it up in the offer, which must be open again as long as the shop has
    // more.
    for (int bought = 0; bought < conf::shop_data().at(rowOfCards).max_buy; ++bought) {
        ASSERT_TRUE(isOpen(Screen::OfflineItemFastUseUI));
        network().sendMsg(CS_SHOP_BUY{.id = rowOfCards, .count = 1});
        game.run(0.3);
        hand.run("tap OfflineItemFastUseUI/ui/btnUse; wait 0.5");
    }
    EXPECT_FALSE(isOpen(Screen::OfflineItemFastUseUI));
}

TEST_F(OfflineAutoFight, VipLevelsMultiplyTheExperience) {
    auto experienceAt = [&](int vip) {
        game.player.set(UPDATE_VIP, vip);
        // Set anew in each round: the experience claimed in the last one could have raised the
        // level, and an hour's gain depends on it.
        game.player.setLevel(80);
        fightOfflineFor(3600);
        std::int64_t exp = 0;
        for (const HangUpReward& reward : info.report->rewardList)
            exp += reward.itemId == EXP_ITEM_TID ? reward.cnt : 0;
        // Claiming empties the list. Otherwise the next hour would be added to this one and the
        // comparison would fail.
        network().sendMsg(CS_OFFLINE_MONSTER_DRAW{});
        game.run(0.2);
        return exp;
    };
    std::int64_t usual = experienceAt(0);
    // A level takes 20 hours without VIP, so one hour gives 1 / 20 = 0.05 of it.
    EXPECT_NEAR(double(usual) / double(game.player.data.maxExp), 0.05, 0.01);  // an hour gives this part of a level
    // Level 3 still has the single rate, 4 the double and 8 the triple. The four rounds use four
    // of the eight hours, so none is cut short.
    EXPECT_EQ(experienceAt(3), usual);
    EXPECT_EQ(experienceAt(4), 2 * usual);
    EXPECT_EQ(experienceAt(8), 3 * usual);
}

TEST_F(OfflineAutoFight, LittleTimeHasARedDotUntilThePageWasOpened) {
    // Leaves one hour, less than the two that a card adds, so the red dot is due until the page's
    // onShow sets wasPageSeen.
    fightOfflineFor(7 * 3600);
    uiManager().closeUI(Screen::OfflineGuajiResultUI);
    EXPECT_TRUE(welfarePages().hasAward("offlineGuaji"));
    EXPECT_TRUE(welfarePages().hasAward("offlineGuaji"));  // asking doesn't change the answer
    WelfareHall::openWelfareHallUI("offlineGuaji");
    hand.wait(0.3);
    EXPECT_FALSE(welfarePages().hasAward("offlineGuaji"));
    EXPECT_EQ(game.text("page:offlineGuaji/right/restTime"), lang(105016, 1, 0));
    // The bag holds no card, so the page shows btnBuy in place of btnUse.
    hand.run("tap page:offlineGuaji/right/btnBuy; wait 0.3");
    EXPECT_TRUE(uiManager().isUIOpened("ShopUI"));
}

TEST_F(OfflineAutoFight, CardsAreNotWastedAndWithoutTimeNobodyFights) {
    server::giveItem(game.player, OfflineGuaji::OFFLINE_ITEMTID, 3, BagSource::OTHER);
    game.run(0.2);
    OfflineGuaji::useOfflineCard();
    game.run(0.3);
    EXPECT_EQ(info.restGJTime(), 10 * 3600);
    OfflineGuaji::useOfflineCard();
    game.run(0.3);
    // 240 / 300 gives 0 kills, and time is taken for whole kills, so the 12 hours stay untouched
    // and the next card is refused.
    fightOfflineFor(4 * 60);  // too short for a kill
    EXPECT_EQ(info.restGJTime(), 12 * 3600);
    OfflineGuaji::useOfflineCard();
    EXPECT_THAT(game.said(), testing::Contains(lang(OfflineGuaji::textTimeIsFull)));
    // Takes one hour. At 11 hours a card would lose half its time, so the dialog asks, and
    // answering no keeps the third card.
    fightOfflineFor(3600);
    OfflineGuaji::useOfflineCard();
    hand.run("wait 0.3; tap TipsUI/ui/no; wait 0.2");
    EXPECT_EQ(server::countItem(game.player, OfflineGuaji::OFFLINE_ITEMTID), 1);
    // Just the 11 hours left are fought. GJTime still adds up to 12, because the hour before
    // hasn't been claimed.
    fightOfflineFor(20 * 3600);
    EXPECT_EQ(info.restGJTime(), 0);
    EXPECT_EQ(info.report->GJTime, 12 * 3600);
    network().sendMsg(CS_OFFLINE_MONSTER_DRAW{});
    game.run(0.2);
    // With no rewards waiting, the fight starts its counts at 0, and without time left nothing is
    // added to them.
    fightOfflineFor(3600);
    EXPECT_EQ(info.report->GJTime, 0);
    EXPECT_EQ(info.report->GJKill, 0);
}

// Earlier versions saved such remainders.
TEST(OfflineTime, ARestTooShortForAKillIsUsedUp) {
    TempFolder folder;
    std::string file = folder / "players.db";
    // The temporary game creates the player and is gone at the end of this statement, before the
    // file is written to and the second game loads it.
    PlayerId player = TestGame(file).player.id;
    server::Store(file).write(std::int64_t(player), "server::HangUp", server::savedBytes(SavedTime{.rest = 299}));
    TestGame game(file);
    game.run(0.2);
    ASSERT_EQ(kept<OfflineGuajiInfo>().restGJTime(), 299);
    // A minute brings no kill, but fightFor sets any rest below 300 seconds to 0, here 299.
    game.server.command("hangup 60");
    game.run(0.2);
    EXPECT_EQ(kept<OfflineGuajiInfo>().restGJTime(), 0);
}

TEST_F(OfflineAutoFight, AReconnectDoesNotRepeatThatTheTimeIsUsedUp) {
    game.logIn();
    fightOfflineFor(20 * 3600);
    hand.run("key back; wait 0.3");
    // Opening the page sets wasPageSeen, which reset() carries over a reconnect. Without that, the
    // rest of 0 would bring the red dot back.
    WelfareHall::openWelfareHallUI("offlineGuaji");
    hand.wait(0.3);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    // An hour is longer than the ten minutes for which an empty result is held back, so it is
    // isReturn that has to keep the window closed.
    game.server.command("skip 3600");
    game.reconnect();
    game.run(4);
    ASSERT_TRUE(info.report && info.report->restGJTime == 0);
    EXPECT_EQ(info.report->GJKill, 0);  // the awards were claimed before the reconnect
    EXPECT_FALSE(isOpen(Screen::OfflineGuajiResultUI));
    EXPECT_FALSE(welfarePages().hasAward("offlineGuaji"));
}

TEST_F(OfflineAutoFight, GainsAreShownAlsoSoonAfterAnEmptyResult) {
    game.run(2);
    // Acts as if an empty result had been shown this very second. The wait applies to empty
    // reports, and 300 seconds bring one kill with its rewards.
    Settings::setSettings(SETTINGS_OFFLINE_UITIME, gameClock().getServerTime().seconds);
    fightOfflineFor(300);
    EXPECT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
}

TEST_F(OfflineAutoFight, ADeadCharacterFightsOnlyAfterItsRevival) {
    constexpr int secondsPerKill = 300;
    for (bool dies : {false, true}) {
        game.logIn();
        game.run(2);
        if (dies) game.server.command("die");
        game.run(1);
        game.returnToTitle();
        game.run(0.1);
        // 330 seconds hold one kill for the living. For the dead the absence starts 50 seconds
        // later, and the remaining 280 are too short. The first round's gains stay unclaimed, so
        // GJKill still reads 1 after the second.
        game.server.skip(secondsPerKill + 30);
        game.logIn();
        game.run(2);
        ASSERT_TRUE(info.report);
        EXPECT_EQ(info.report->GJKill, 1);  // none is added in the second round
        game.returnToTitle();
        game.run(0.1);
    }
}

TEST_F(OfflineAutoFight, WithoutAConnectionTheResultStaysOpen) {
    game.logIn();
    fightOfflineFor(7200);
    ASSERT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
    // Cleared before the connections are dropped, or the client might be back before the tap.
    game.reachable = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    hand.run("tap btnGet; wait 0.3");
    EXPECT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
    game.reachable = true;
    ASSERT_TRUE(game.until([] { return network().isEnterGame; }));
    // The rewards are kept on the server until a claim reaches it, so the second tap still gets
    // them. The second of waiting lets the new connection's report arrive.
    hand.run("wait 1; tap btnGet; wait 0.5");
    EXPECT_TRUE(info.report->rewardList.empty());
}

TEST_F(OfflineAutoFight, UnclaimedGainsKeepTheirMap) {
    game.logIn();
    fightOfflineFor(7200);
    int where = info.report->GJScene;
    // Both goAway and comeBack leave the map alone while rewards wait, so this move mustn't show
    // in the report.
    game.server.command("go 103");
    game.run(3);
    ASSERT_NE(sceneProxy().getCurMapId(), where);
    game.reconnect();
    game.run(2);
    EXPECT_EQ(info.report->GJScene, where);
}

TEST_F(OfflineAutoFight, NobodyFightsOfflineOnABattlefield) {
    game.logIn();
    int home = game.player.data.mapId;
    game.begin(ACTIVITY_ID::CAMP);
    network().sendMsg(CS_TRI_JOIN{});
    game.run(2);
    ASSERT_NE(game.player.data.mapId, home);
    game.returnToTitle();
    game.run(0.1);
    // 90 seconds are more than the usual minimum of 60, but a player still in a battle needs 900.
    game.server.skip(90);
    game.logIn();
    game.run(2);
    ASSERT_NE(game.player.data.mapId, home);
    ASSERT_TRUE(info.report);
    EXPECT_TRUE(info.report->rewardList.empty());
    game.returnToTitle();
    game.run(0.1);
    // By now the battle is over. goAway left the map at 0 for a player in a battle, so it is
    // chosen on return, when he is home again.
    game.server.skip(7200);
    game.logIn();
    game.run(2);
    ASSERT_TRUE(info.report);
    EXPECT_EQ(info.report->GJScene, home);
}

// The dungeon's time runs out before the reconnect.
TEST_F(OfflineAutoFight, ADisconnectInADungeonIsNoOfflineFight) {
    game.logIn();
    game.player.setLevel(40);
    game.run(1);
    Dup::RequsetJoinDup(DupDefine::EXP_DUP_ID);
    game.run(3);
    ASSERT_TRUE(game.player.currentPlay());
    // Counted in full, 320 seconds would hold one kill. goAway lets the absence begin at the
    // dungeon's end, which leaves too little for one.
    game.reconnect(320);
    game.run(2);
    ASSERT_TRUE(info.report);
    EXPECT_TRUE(info.report->rewardList.empty());
}

TEST_F(OfflineAutoFight, TheResultWaitsForTheEndOfAFight) {
    game.logIn();
    game.goToTheWild();
    woundABoss();
    // The reconnect resets the client's report state in mid-fight, and the fight must still hold
    // the result back.
    game.server.dropAll();
    game.run(0.5);
    ASSERT_TRUE(game.until([] { return network().isEnterGame; }));
    game.server.command("hangup 7200");
    // Much longer than the second before the result is queued, so a window that is still closed is
    // waiting for the fight.
    game.run(5);
    EXPECT_FALSE(isOpen(Screen::OfflineGuajiResultUI));
    game.server.command("slay");
    EXPECT_TRUE(game.until([&] { return isOpen(Screen::OfflineGuajiResultUI); }));
}

// Bots often fight bosses near the player. If the result waited for them, the player's quests would wait, too.
TEST_F(OfflineAutoFight, TheResultDoesNotWaitForABossThatOthersFight) {
    game.goToTheWild();
    ActorId boss = game.spawn(1201, {400, 0}), hunter = game.spawn(1001, {450, 0});
    game.run(0.5);
    server::hurt(*game.monster(boss), *game.monster(hunter), 100);
    game.run(0.5);
    // Makes sure that the client has seen the wound. Without it, the window would open anyway and
    // the test would prove nothing.
    const ActorVo* seen = sceneProxy().getRoleByRoleId(boss);
    ASSERT_TRUE(seen && seen->getHp() < seen->getMaxHp());
    fightOfflineFor(7200);
    EXPECT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
}

// The boss is still wounded, and still the player's target.
TEST_F(OfflineAutoFight, TheResultDoesNotWaitForABossThatHasKilledThePlayer) {
    game.goToTheWild();
    woundABoss();
    game.server.command("die");
    game.run(1);
    // The player must be alive again, away from the boss, before the report comes.
    network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME});
    game.run(1);
    fightOfflineFor(7200);
    EXPECT_TRUE(isOpen(Screen::OfflineGuajiResultUI));
}

TEST_F(OfflineAutoFight, OfflineFightsMoveFromAMapWithoutMonstersToOneOfThePlayersLevel) {
    constexpr int palaceGate = 7105;
    game.logIn();
    game.server.command("go " + std::to_string(palaceGate));
    game.run(3);
    ASSERT_EQ(game.player.data.mapId, palaceGate);
    game.returnToTitle();
    game.run(0.1);
    // The map was chosen on leaving: this one has no monster points, so huntingMapOf took the
    // first spot for the level.
    game.server.skip(7200);
    game.logIn();
    game.run(2);
    ASSERT_TRUE(info.report);
    EXPECT_EQ(info.report->GJScene, conf::autoFightSpots(game.player.data.level).front()->mapid);
}

TEST_F(OfflineAutoFight, CharactersFightOfflineFromTheirGuildsHome) {
    game.logIn();
    game.server.command("guild join");
    game.run(1);
    GuildInterface::enterGuildHome();
    ASSERT_TRUE(game.until([this] { return game.player.currentPlay() != nullptr; }));
    game.returnToTitle();
    game.run(1);
    // A guild's home counts as a play, so 900 seconds are needed. Even if goAway puts the start
    // off by its maximum of 900, 6300 remain.
    game.server.skip(7200);
    game.logIn();
    game.run(2);
    ASSERT_TRUE(info.report);
    EXPECT_FALSE(info.report->rewardList.empty());
    EXPECT_EQ(info.report->GJScene, conf::autoFightSpots(game.player.data.level).front()->mapid);
}
