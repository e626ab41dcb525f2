/*
 * Checks which functions the client takes for open and which buttons the main screen shows for
 * them. The TestClient cases hand the server's messages to the client themselves, often through
 * openOnly(), while the TestGame cases start at a given level with a player. State is kept in
 * FuncOpenInfo and funcConditions(), so a test sets up its conditions before it sends the list and
 * reads the rows afterwards.
 */
#include "core/ui/Badges.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/funcOpen/Gate.h"
#include "protocol/FuncOpenProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

using Btn = FUNCBTNDEFINE;

// Resets the kept info before the list arrives, so that a second call within one test starts from
// exactly these functions.
static void openOnly(TestClient& game, std::vector<int> functions) {
    kept<FuncOpenInfo>().reset();
    game.receive(SC_FUNCTION_OPEN_LIST{functions});
}

TEST(FuncOpen, AFunctionNeedsTheServerAndItsActivity) {
    TestClient game;
    bool lotteryRuns = false;
    funcConditions().openWhile(DAILYLOTTERY, [&] { return lotteryRuns; });
    openOnly(game, {ROLE, DAILYLOTTERY});
    Scope scope;
    std::vector<int> changedFunctions;
    eventBus().listen<Event::NotifyNewFuncOpen>(
        scope, [&](const Event::NotifyNewFuncOpen& change) { changedFunctions.push_back(change.functionId); });

    EXPECT_FALSE(Gate().func(MOUNT_HORSE).checkOrSay());
    EXPECT_EQ(game.said(), list<std::string>("6 级主线任务开启"));
    // MOUNT_HORSE is sent twice, yet the event must come once: a function that is already open is
    // no change.
    for (int function : {MOUNT_HORSE, MOUNT_HORSE, EQUIP_STRENGTH, STRONGER}) game.receive(SC_OPEN_FUNCTION{function});
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(MOUNT_HORSE));
    // EQUIP_STRENGTH waits for its pop-up, and STRONGER has no button.
    EXPECT_EQ(changedFunctions, list<int>(MOUNT_HORSE));

    // The server has opened DAILYLOTTERY, but its condition returns false, and both are needed.
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(DAILYLOTTERY));
    // lotteryRuns stays false, so it is the notification that opens DAILYLOTTERY here. RUNE gets
    // the same notification and stays closed.
    for (auto function : {DAILYLOTTERY, CONVOYTITLE, RUNE}) FuncOpen::notifyFuncStateChange(function, true);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(DAILYLOTTERY));
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(CONVOYTITLE));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(RUNE));  // the server hasn't opened it
}

TEST(FuncOpen, AClosedFunctionSaysWhatOpensIt) {
    TestGame game(50);
    BossHallInterface::openBossHallUI(CROSS_BOSS);
    EXPECT_EQ(game.said(), list<std::string>("55 级主线任务开启"));
}

TEST(FuncOpen, ButtonsStandInTheirRows) {
    TestClient game;
    // Ten functions give six buttons. GUILD is among them but is closed by the block_id message
    // below, and 7777 gives no button and must do no harm to the others.
    openOnly(game, {MALL, SWORD_POOL, ROLE, DUP, PAY, RES_DOWNLOAD, WELFARE_POWER_GIVE_OUT, GUILD, WELFAREHALL, 7777});
    config().IsExt = false;
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\":[" + std::to_string(ENTRY_GUILD) + "]}"});
    FuncRows rows{{{Btn::SHOP, Btn::ROLE}, {Btn::COPY}, {Btn::WELFARE}, {Btn::PAY}, {Btn::POOL}}};
    EXPECT_EQ(kept<FuncOpenInfo>().getMainUIOpenFuncList(), rows);
}

TEST(FuncOpen, TheActivityRowFolds) {
    TestClient game;
    FuncOpenInfo& info = kept<FuncOpenInfo>();
    std::int64_t now = gameClock().getServerTime().seconds;
    game.receive(SC_SYS_DATE{now, now});  // the server's first day
    for (SYSFUNCDEFINE occasional :
         {OPERATE_ACTIVITY, SEVENDAYLOGIN, FIRSTCHARGEGIFT, DAILYLOTTERY, PYRAMID, TURNPLATE, OPENACTIVITY}) {
        funcConditions().openWhile(occasional, [] { return true; });
    }
    openOnly(game, {OPERATE_ACTIVITY, WELFAREHALL, SEVENDAYLOGIN, FIRSTCHARGEGIFT, DAILYLOTTERY, CONVOY, CONVOYTITLE,
                    PYRAMID, TURNPLATE, OPENACTIVITY});
    // CONVOY and CONVOYTITLE together give one button. CLASSIFY has no function in the list above;
    // it appears because the row is too long.
    EXPECT_EQ(info.getMainUIOpenFuncList()[ROW_ACTIVITY],
              list(Btn::PYRAMID, Btn::TURNPLATE, Btn::OPERATEACTIVITY, Btn::CONVOYTITLE, Btn::WELFARE,
                   Btn::DAILYLOTTERY, Btn::CLASSIFY, Btn::SEVENDAYLOGIN, Btn::FESTIVALACTIVITY, Btn::OPENSERVER,
                   Btn::FIRSTCHARGEGIFT));
    // The folded buttons are the four to the left of CLASSIFY, listed from it outwards:
    // DAILYLOTTERY stands next to it and comes first.
    EXPECT_EQ(info.overflow(), list(Btn::DAILYLOTTERY, Btn::WELFARE, Btn::CONVOYTITLE, Btn::OPERATEACTIVITY));
    EXPECT_EQ(FuncOpenDefine::checkInClassify(Btn::PYRAMID), 2);
    EXPECT_FALSE(FuncOpenDefine::checkInClassify(Btn::CLASSIFY));

    // With five buttons nothing folds: CLASSIFY is absent, and PYRAMID moves from the far left to
    // a place between WELFARE and SEVENDAYLOGIN.
    openOnly(game, {OPERATE_ACTIVITY, WELFAREHALL, SEVENDAYLOGIN, FIRSTCHARGEGIFT, PYRAMID});
    EXPECT_EQ(info.getMainUIOpenFuncList()[ROW_ACTIVITY],
              list(Btn::OPERATEACTIVITY, Btn::WELFARE, Btn::PYRAMID, Btn::SEVENDAYLOGIN, Btn::FIRSTCHARGEGIFT));
}

TEST(FuncOpen, ANewPlayerGetsFunctionsOneByOne) {
    TestGame game(5);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(WELFAREHALL));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(MOUNT_HORSE));
    // Opens the rows whose open_task is 20006 and sends a message for each; the short run lets the
    // client receive them. MOUNT_FABAO stays closed.
    server::openFunctionsOfTask(game.player, 20006);
    game.run(0.1);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(MOUNT_HORSE));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(MOUNT_FABAO));
}

TEST(FuncOpen, ANewGrowthLineIsPresentedAfterTheCurrentPresentation) {
    TestGame game(60);
    uiManager().openUI("MountUpResultUI", {});
    FuncNotice::onFuncOpenNotify(MOUNT_PETWEAPON);
    // A second is enough for the notice to open, as the end of the test shows, so its absence here
    // means that it waits for MountUpResultUI.
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened("FunctionNoticeFinishUI"));
    uiManager().closeUI("MountUpResultUI");
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened("FunctionNoticeFinishUI"));
}
