/*
 * Checks the recharge offer from both ends. Some tests let client and server work together and
 * drive them with taps, server commands and skipped days; others hand the client
 * SC_CHARGE_AWARD_INFO messages of their own and look at what it shows or answers. After a command
 * or a skipped day, the game has to run for a moment before the client's state can be compared.
 */
#include "config/FirstChargeRow.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Bag.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/mount/MountServer.h"
#include "modules/recharge/Recharge.h"
#include "protocol/SystemProtocol.h"

#include <gmock/gmock.h>

using Icon = FirstChargeIconPhase;

static const FirstChargeInfo& info() { return kept<FirstChargeInfo>(); }
static const ChargeAward& best() { return conf::first_pay_data().at(1).award.front(); }
static std::int64_t materialsInBag() { return Bag::getCntByItemTId(7170001); }  // each gift has some

TEST(FirstCharge, TheFirstRechargeBringsAGiftAndEachLaterDayTwo) {
    TestGame game;
    game.player.setLevel(45);
    game.run(0.1);
    FirstCharge::openFirstChargeUI();
    game.hand.wait(0.5);
    game.hand.tap("NewFirstChargeUI/middle/btnCharge");
    game.hand.wait(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::RechargeUI));
    game.server.command("recharge 60");
    game.run(0.5);
    uiManager().closeUI(Screen::RechargeUI);
    game.hand.wait(0.5);
    EXPECT_TRUE(FirstCharge::isRedDot());

    std::int64_t before = materialsInBag();
    game.hand.tap("NewFirstChargeUI/middle/btnGet");
    // 300 gold would be enough for the second daily gift, but the first gift was claimed today, so
    // `since` equals `day` and isDaily() is false. The request brings nothing, and the 50
    // materials are the first gift's alone.
    game.server.command("recharge 300");  // the daily gifts only start tomorrow
    network().sendMsg(CS_GET_CHARGE_AWARD{FIRST_CHARGE_SELECT_PAGE_REPEATED});
    game.run(0.5);
    EXPECT_EQ(Bag::getItemByPos(BagType::EQUIP, 1)->itemTId, best().item_id);  // the gift's sword is equipped at once
    EXPECT_EQ(materialsInBag() - before, 50);
    EXPECT_EQ(FirstCharge::firstChargeIconPhase(), FIRST_CHARGE_ICON_OVER);
    uiManager().closeUI(Screen::NewFirstChargeUI);
    FirstCharge::openFirstChargeUI();
    EXPECT_THAT(game.said(), testing::Contains(lang(71409)));

    game.server.skip(24 * 3600);
    // The new day has set the paid sum back to 0, so yesterday's 300 don't count. These 60 just
    // reach the first daily gift and leave the second unearned.
    game.server.command("recharge 60");
    game.run(0.5);
    EXPECT_EQ(FirstCharge::firstChargeIconPhase(), FIRST_CHARGE_ICON_DAY);
    before = materialsInBag();
    FirstCharge::openFirstChargeUI();
    game.hand.wait(0.5);
    // Once the claim is answered, the button belongs to the other page and means a recharge. The
    // hurried taps that still arrive must not be taken for that.
    game.hand.run("rush FirstChargeUI/btnGetReward 5; wait 0.5");
    EXPECT_GT(materialsInBag(), before);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::RechargeUI));
    // the window has turned to the other page, whose gift needs another recharge
    game.hand.tap("FirstChargeUI/btnGetReward");
    game.hand.wait(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::RechargeUI));
}

// The window remembers a claim and forgets it when the player turns the page. Both runs get the
// same messages, GET and then GOT, so only the tap on the other page's button makes the
// difference; the bag icon in the main scene is the trace of the flight.
TEST(FirstCharge, AClaimedGiftFliesToTheBagOnlyFromItsOwnPage) {
    for (bool turnsThePage : {false, true}) {
        TestHud game;
        auto receive = [&game](FirstChargeState first) {
            game.receive(SC_CHARGE_AWARD_INFO{
                .phase = FIRST_CHARGE_PHASE_DAY, .first_status = first, .acc_status = FIRST_CHARGE_STATE_GOT});
        };
        receive(FIRST_CHARGE_STATE_GET);
        FirstCharge::openFirstChargeUI();
        game.hand.wait(0.5);
        game.server.switches.slow = 60;  // the test answers instead
        game.hand.tap("FirstChargeUI/btnGetReward");
        if (turnsThePage) game.hand.tap("FirstChargeUI/pages/btnRepeatedCharge");
        receive(FIRST_CHARGE_STATE_GOT);
        EXPECT_EQ(mainScene().getChild("_bagIcon") != nullptr, !turnsThePage);
    }
}

// Functions open with the story, so they may still be closed at a high level.
TEST(FirstCharge, BeforeItOpensItIsNotReportedAsOver) {
    TestHud game(10);
    game.player.setLevel(30);
    game.run(0.5);
    ASSERT_FALSE(FuncOpen::checkSysFuncOpen(FIRSTCHARGEGIFT));
    // The server hasn't opened the function either, so the refusal gives the opening condition;
    // 71409 is for an offer that was open before.
    FirstCharge::openFirstChargeUI();
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(71409))));
}

TEST(FirstCharge, TheGiftBesideTheIconOpensIt) {
    TestHud game;
    game.run(1);
    game.hand.tap("BattleUI/topright/activity/firstrechargereward/firstChargeShow");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::NewFirstChargeUI));
}

TEST(FirstCharge, TheStoryOffersItAfterTheNextDungeon) {
    TestHud game(20);
    game.server.command("task");  // the next quest leads to a dungeon
    auto isOffered = [] { return uiManager().isUIOpened(Screen::NewFirstChargeUI); };
    EXPECT_TRUE(game.until([] { return Dup::CheckInDupScene(); }, 10));
    EXPECT_FALSE(isOffered());
    // The condition also acts: each check sends the command before it looks, so the fight goes on
    // until the window opens or the time is up.
    EXPECT_TRUE(game.until([&] {
        game.server.command("slay");
        return isOffered();
    }, 60));
    game.run(10);
    EXPECT_TRUE(isOffered());
    game.run(25);
    EXPECT_FALSE(isOffered());  // the window has closed by itself, and isn't offered again
}

TEST(FirstCharge, UnclaimedGiftsAreMailed) {
    constexpr int textMail = 50128001;
    TestGame game;
    game.server.command("recharge 60");
    // The page in this claim doesn't matter: as long as the first gift isn't taken, the server
    // answers a claim for either page with it, provided that something was recharged.
    network().sendMsg(CS_GET_CHARGE_AWARD{FIRST_CHARGE_SELECT_PAGE_REPEATED});
    game.run(0.2);
    game.server.skip(24 * 3600);
    game.run(0.2);
    game.server.command("recharge 60");
    game.run(0.2);
    // The first day's 60 gold earned no daily gift, as the first gift was claimed on that same
    // day. The second day's 60 did, but that day isn't over yet.
    EXPECT_EQ(game.mailed(textMail).size(), 0u);
    game.server.skip(24 * 3600);
    game.run(0.2);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
    EXPECT_EQ(info().state->first_status, FIRST_CHARGE_STATE_NO);
    game.server.skip(24 * 3600);
    game.run(0.2);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
}

TEST(FirstCharge, TheDailyGiftsAreForAGrowthLineThatIsntFinished) {
    TestGame game;
    for (MountType line : {lineOfDay[1], lineOfDay[2]})
        server::lineOf(game.player, line).step = MountDefine::kindOf(line).lastStep();
    // The lines of days 2 and 3 are finished, so chooseDay() walks past them: the server's day 2
    // tries 2 and 3 and gives 4, day 3 gives 4 as well, and days 4 and 5 give themselves.
    for (int day : {4, 4, 4, 5}) {  // the second day of the week is next
        game.server.skip(24 * 3600);
        game.run(0.2);
        EXPECT_EQ(info().state->day, day);
    }
}

TEST(FirstCharge, OtherFeaturesSeeItsState) {
    TestClient game;
    constexpr FirstChargeState no = FIRST_CHARGE_STATE_NO, get = FIRST_CHARGE_STATE_GET, got = FIRST_CHARGE_STATE_GOT;
    EXPECT_EQ(FirstCharge::firstChargeIconPhase(), FIRST_CHARGE_ICON_OVER);
    EXPECT_TRUE(FirstCharge::isFirstChargeAllGot() && FirstCharge::checkInvestShow() && !FirstCharge::isRedDot());
    // Some rows are combinations that tellGifts() doesn't send, such as got and get in the first
    // phase, where it gives both statuses one value. They show which status a query reads: there
    // the quest row is gone, but the red dot stays.
    struct {
        FirstChargePhase phase;
        FirstChargeState first, second;
        Icon icon;
        bool dot, allGot, task, invest;
    } cases[] = {
        {FIRST_CHARGE_PHASE_FIRST, no, no, FIRST_CHARGE_ICON_FIRST, false, false, true, false},
        {FIRST_CHARGE_PHASE_FIRST, get, no, FIRST_CHARGE_ICON_FIRST, true, false, true, false},
        {FIRST_CHARGE_PHASE_FIRST, got, get, FIRST_CHARGE_ICON_FIRST, true, false, false, true},
        {FIRST_CHARGE_PHASE_FIRST, got, got, FIRST_CHARGE_ICON_OVER, false, true, false, true},
        {FIRST_CHARGE_PHASE_DAY, no, got, FIRST_CHARGE_ICON_DAY, false, true, false, true},
        {FIRST_CHARGE_PHASE_DAY, got, got, FIRST_CHARGE_ICON_OVER, false, true, false, true},
    };
    for (const auto& c : cases) {
        game.receive(SC_CHARGE_AWARD_INFO{.phase = c.phase, .first_status = c.first, .acc_status = c.second});
        std::string shown = std::to_string(c.phase) + std::to_string(c.first) + std::to_string(c.second);
        EXPECT_EQ(FirstCharge::firstChargeIconPhase(), c.icon) << shown;
        EXPECT_EQ(FirstCharge::isRedDot(), c.dot) << shown;
        EXPECT_EQ(FirstCharge::isFirstChargeAllGot(), c.allGot) << shown;
        EXPECT_EQ(FirstCharge::isOfferedAmongTasks(), c.task) << shown;
        EXPECT_EQ(FirstCharge::checkInvestShow(), c.invest) << shown;
        EXPECT_EQ(FuncOpen::checkSysFuncOpen(FIRSTCHARGEGIFT), c.icon != FIRST_CHARGE_ICON_OVER) << shown;
    }
    // The messages above leave `day` out, so this is the message's default, a valid day of the
    // week.
    EXPECT_EQ(info().state->day, 1);
}

TEST(FirstCharge, ClosedByTheServerItSaysSoAndCloses) {
    TestGame game;
    FirstCharge::openFirstChargeUI();
    game.hand.wait(0.3);
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + std::to_string(ENTRY_FIRST_CHARGE) + "]}"});
    game.hand.wait(0.3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::NewFirstChargeUI));
    EXPECT_THAT(game.said(), testing::Contains(lang(70549)));
}

TEST(FirstCharge, ADaysGiftDependsOnTheServersDayAndThePlayersLevel) {
    TestClient game;
    EXPECT_EQ(conf::dayPayOf(7, 90)->id, DayPayRow::ofOpeningWeek);
    // Level 40 still belongs to the first row and 41 to the second, so a row's level limit
    // includes itself. Above the last limit there is no row, and callers have to handle null.
    EXPECT_EQ(conf::dayPayOf(8, 40)->id, 1);
    EXPECT_EQ(conf::dayPayOf(8, 41)->id, 2);
    EXPECT_EQ(conf::dayPayOf(8, 1000), nullptr);
    EXPECT_TRUE(conf::dayPayOf(1, 1)->pay10(8).empty());
}
