/*
 * Plays a table of dungeon kinds from entry to payment and checks that awards are paid once and
 * shown once, also when the connection drops around the victory. The parameterized tests run for
 * each row of the table, and other tests look a row up by its dungeon id to get the level and
 * preparation. Payment is judged by the server's tallies, read before and after a step, and not by
 * what a screen shows.
 */
#include "modules/dup/DupTeam.h"
#include "modules/dup/TestDup.h"
#include "modules/item/Award.h"
#include "modules/onHook/OnHook.h"
#include "server/Deeds.h"

using namespace server;

namespace {

struct Kind {
    const char* name;
    int dupId, level;
    // The default does nothing, so a test can call it for each kind without checking for null.
    void (*prepare)(TestDup&) = [](TestDup&) {};
    bool showsResult = true;
    bool paysOnClaim = true;  // false: it has paid before its result shows
    int waves = 0;            // if set, the player leaves after this number of waves
};

void becomeVip(TestDup& game) { game.player.set(UPDATE_VIP, 1); }

void joinGuild(TestDup& game) { game.player.data.guildId = GuildId(77); }

void marry(TestDup& game) {
    // Takes the first free bot of the other sex, because the dungeon gives each sex its own
    // monsters. If there is none, the player stays unmarried and would be refused at the entry.
    for (Player* bot : freeBots(game.player)) {
        if (bot->data.sex == game.player.data.sex) continue;
        game.player.data.mateRoleId = bot->id;
        return;
    }
}

void joinTeam(TestDup& game) {
    Dup::RequsetMutilPlayerDupTeamListInfo(6001);
    // Leaves time for the answer to the list request before a team is chosen from it.
    game.run(0.2);
    Dup::quickJoinTeam(6001);
    Dup::SendMutilPlayerDupReadyState(true);
    game.run(0.2);
}

const Kind kinds[] = {
    {.name = "AutoFightLesson", .dupId = 100, .level = 9, .showsResult = false},
    {.name = "RageLesson", .dupId = 10101, .level = 21, .showsResult = false},
    {"Story", 3001, 40},
    {"Vip", 4001, 45, becomeVip},
    {"Team", 6001, 50, joinTeam},
    {"Couple", 6100, 35, marry},
    {"Advance", 8100, 18},
    {"Tower", 10001, 32},
    {.name = "Experience", .dupId = 5000, .level = 28, .paysOnClaim = false, .waves = 3},
    {.name = "Guild", .dupId = 5100, .level = 30, .prepare = joinGuild, .paysOnClaim = false, .waves = 2},
};

class DupKinds : public testing::TestWithParam<Kind> {};

}

TEST(Dup, AMateOnAnEscortCannotBeTakenAlong) {
    TestDup game(35);
    marry(game);
    Player& mate = *game.server.find(game.player.data.mateRoleId);
    // A convoy level other than 0 is enough for refuseMarry to answer mateBusy, although marry()
    // has picked a free bot.
    mate.set(UPDATE_CONVOY_LEVEL, 1);
    Dup::RequsetJoinDup(6100, true);
    game.run(0.2);
    EXPECT_TRUE(game.hasSaid(132409));
    EXPECT_FALSE(mate.currentPlay());
}

TEST_P(DupKinds, IsWonByAutoFightAndPaysOnce) {
    const Kind& kind = GetParam();
    TestDup game(kind.level);
    kind.prepare(game);
    game.enter(kind.dupId);
    Play* run = game.player.currentPlay();
    if (kind.waves > 0) {
        ASSERT_TRUE(game.until([&] { return tally(game.player, Did::wave, kind.dupId).best >= kind.waves; }, 180));
        // These kinds go on wave after wave, so the player has to end the run. Both reports are
        // sent, whichever of the two kinds is being played.
        network().sendMsg(CS_DUP_EXP_REPORT{});
        network().sendMsg(CS_GUILD_EXP_REPORT{});
    }
    ASSERT_TRUE(game.until([&] { return run->isOver(); }, 180));
    EXPECT_EQ(tally(game.player, Did::passDup, kind.dupId).ever, 1);

    if (kind.showsResult) {
        ASSERT_TRUE(game.untilOpen(Screen::DupSuccessUI, 25));  // a card is picked automatically
        // The buttons come only after the last cell and another half second. With ten cells that
        // is about 2.3 seconds after the title has unfolded.
        game.run(3);
        std::int64_t gains = times(game.player, Did::gain).ever;
        // The result shows just one of these groups, so one button is tapped. Each of them claims
        // and then leaves.
        for (const char* button : {"continueGroup/left", "getGroup/right", "exitGroup/exit"}) {
            std::string path = std::string("DupSuccessUI/") + button;
            if (game.hand.find(path).isShown()) game.hand.tap(path);
        }
        game.run(0.2);
        // Works both ways: the tap must raise the tally for a kind that pays on the claim, and
        // must leave it alone for one that has paid before.
        EXPECT_EQ(times(game.player, Did::gain).ever > gains, kind.paysOnClaim);
    }
    std::int64_t gains = times(game.player, Did::gain).ever;
    // Asks for the award directly. Where a button has claimed it already this is a repeat, and it
    // must not pay again.
    network().sendMsg(CS_DUP_GET_RESULT_AWARD{kind.dupId, 1});
    ASSERT_TRUE(game.untilOutside());
    EXPECT_EQ(times(game.player, Did::gain).ever, gains);
    if (kind.prepare == marry) EXPECT_FALSE(game.isOpen(Screen::DupUI));  // this dungeon has no page in that window
}

TEST_P(DupKinds, GoesOnAfterALostConnection) {
    const Kind& kind = GetParam();
    TestDup game(kind.level);
    game.logIn();
    kind.prepare(game);
    game.enter(kind.dupId);
    game.reconnect();

    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 5));
    EXPECT_EQ(Dup::getDupId(), kind.dupId);
    // Which of the trace windows is open depends on the kind, so one of the three is enough.
    EXPECT_TRUE(game.isOpen(Screen::DupTraceUI) || game.isOpen(Screen::DupMultPlyerTraceUI) ||
                game.isOpen(Screen::GuildDupTraceUI));
    EXPECT_TRUE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));
}

// At the disconnect, the advance dungeon is still showing its cards.
TEST(Dup, AwardsAreShownAfterADisconnectAtTheVictory) {
    for (int dupId : {3001, 8100, 10001}) {
        TestDup game;
        game.logIn();
        game.enter(dupId);
        game.killAll();
        // The connection goes before the player has had time to see the result, so the awards are
        // still to be shown outside.
        game.run(1);
        game.server.dropAll();
        ASSERT_TRUE(game.untilOutside());
        EXPECT_TRUE(game.untilOpen(Screen::ShowAwardUI)) << dupId;
        EXPECT_FALSE(uiManager().isUIOpened("DupAdvanceCardUI"));
    }
}

TEST(Dup, ASweepsClosedResultDoesNotHideTheAwardsAfterADisconnect) {
    TestDup game;
    game.logIn();
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    game.hand.tap("DupUI/page:DupStoryUI/sweep");
    // Once this group shows, the sweep's result has been passed to Dup::awaitClaim. It is then
    // closed without a tap, and that must not make the later run's result count as seen.
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    game.server.command("go 103");  // closes the result
    ASSERT_TRUE(game.until([&] { return !game.isOpen(Screen::DupSuccessUI); }));
    game.run(3);
    game.enter(8100);
    game.killAll();
    game.run(1);
    game.server.dropAll();
    ASSERT_TRUE(game.untilOutside());
    EXPECT_TRUE(game.untilOpen(Screen::ShowAwardUI));
}

TEST(Dup, AwardsAreNotShownAgainIfTheResultWasSeen) {
    TestDup game;
    game.logIn();
    game.enter(3001);
    // Read before the win, so that the last check proves that the award was paid although no
    // button was tapped.
    std::int64_t gains = times(game.player, Did::gain).ever;
    game.killAll();
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    game.server.dropAll();
    ASSERT_TRUE(game.untilOutside());
    // Has to wait the full five seconds, because only then is it certain that no window came late.
    EXPECT_FALSE(game.until([&] { return game.isOpen(Screen::ShowAwardUI); }, 5));
    EXPECT_GT(times(game.player, Did::gain).ever, gains);
}

// If the screen with the cards stayed open without a connection, it would choose a card itself, and the result would
// show behind it.
TEST(Dup, AwardsAreShownOnceAfterALongDisconnect) {
    for (int dupId : {3001, 8100, 10001}) {
        TestDup game;
        game.logIn();
        game.enter(dupId);
        game.killAll();
        game.run(1);
        // Must come before the drop, or the client could connect again at once.
        game.reachable = false;
        game.server.dropAll();
        EXPECT_FALSE(game.untilOpen(Screen::DupSuccessUI, 25)) << dupId;
        game.reachable = true;
        ASSERT_TRUE(game.untilOutside());
        EXPECT_TRUE(game.untilOpen(Screen::ShowAwardUI)) << dupId;
    }
}

// How many of an item the dungeon's first award gives. `hour`: 12 is noon of the first day, 36 of the second.
static std::int64_t gainOf(int dupId, int itemTId, int hour) {
    // The result of the search is used unchecked, so the id must be in the table.
    const Kind& kind = *std::ranges::find(kinds, dupId, &Kind::dupId);
    constexpr int hourOfStart = 10;
    TestDup game(kind.level);
    // Ends a minute after the full hour: for 12 it skips 2 * 3600 + 60 = 7260 seconds, for 36 it
    // skips 93660.
    game.server.skip((hour - hourOfStart) * 3600 + 60);
    game.run(0.2);
    kind.prepare(game);
    game.enter(dupId);
    game.killAll();
    // Settles the award on the server, so no result screen or claim is needed.
    payOwedAwards(game.player);
    return tally(game.player, Did::gain, itemTId).ever;
}

TEST(Dup, AwardsAnnouncedAsDoubleAreDouble) {
    constexpr int gold = 1030001, mountPiece = 11010001, noon = 12, firstEvening = 20, secondDay = 24;
    // Each line compares an hour with doubled awards to a plain one. For the first it is noon of
    // the first day against noon of the second, hour 12 against 36.
    EXPECT_EQ(gainOf(3001, gold, noon), 2 * gainOf(3001, gold, secondDay + noon));
    EXPECT_EQ(gainOf(6001, gold, firstEvening), 2 * gainOf(6001, gold, noon));
    EXPECT_EQ(gainOf(8100, mountPiece, secondDay + noon), 2 * gainOf(8100, mountPiece, noon));
}

TEST(Dup, AWinAfterMidnightCostsNothingOfTheNewDay) {
    for (int dupId : {3001, 4001, 5000, 6100, 10001}) {
        const Kind& kind = *std::ranges::find(kinds, dupId, &Kind::dupId);
        TestDup game(kind.level);
        // Stops 20 seconds before midnight, whatever the hour at which the server started.
        game.server.skip(game.server.dayStart() + secondsOfDay - 20 - game.server.now());
        game.run(0.2);
        kind.prepare(game);
        game.enter(dupId);
        // Carries the run about ten seconds into the new day. The loop then repeats killAll, since
        // its ten rounds may not be enough for a dungeon with many waves.
        game.server.skip(30);
        while (!game.player.currentPlay()->isOver()) game.killAll();
        game.player.ask(CS_DUP_EXIT{});
        ASSERT_TRUE(game.untilOutside());
        // This entry is the real check: the couples' dungeon, with one free attempt a day, would
        // refuse it if the win had been charged to the new day.
        game.enter(dupId);
    }
}

// The kind's name becomes part of the test's name, so it must be unique and consist of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Dup, DupKinds, testing::ValuesIn(kinds), [](const auto& one) { return one.param.name; });
