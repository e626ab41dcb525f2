/*
 * Runs a HUD in TestHud and checks the limits of its side parts: quest list, function preview,
 * chat, message icons, radar and activity banner. A test changes data or sends an event or
 * message, lets time pass with run(), and then reads nodes by their layout paths. The waits
 * matter, because several results appear or vanish only after a delay.
 */
#include "core/ui/Button.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/ChatInterface.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/playHall/PlayHall.h"
#include "modules/task/Task.h"
#include "modules/task/trace/TaskRows.h"
#include "modules/task/trace/TaskTraceManager.h"
#include "protocol/TaskProtocol.h"

// Stores the quest before announcing it, since the event carries just the id. Reaching the total
// marks it finished, so 3 of 3 is a finished quest and 2 of 3 is not.
static void accept(int taskId, TaskGoal goalKind, int done, int total) {
    TaskContent goal{.contentType = goalKind, .num = done, .total = total};
    taskInfo().setAccept({.taskId = taskId, .isFinish = done >= total, .contentList = {goal}});
    eventBus().dispatch(Event::TaskTraceUpdate{taskId});
}

static TraceRow& rowOfQuest(int taskId) { return rowOf<TraceRow>(*hudPiece<TaskTraceManager>()->getTaskItem(taskId)); }

TEST(Edges, TheFirstChaptersShowACardAndLaterQuestsAList) {
    constexpr TaskGoal reachLevel = EVENT_LEVEL, kill = EVENT_KILL;
    TestHud game;
    accept(20003, kill, 1, 3);
    EXPECT_EQ(game.read("lefttask/task/chapter/pgtxt"), numberText(conf::chapter().at(20003).percent / 100.0) + "%");
    EXPECT_EQ(game.read("lefttask/task/taskTitle/lblTitle"), conf::task().at(20003).name);

    accept(20109, reachLevel, 56, 58);
    accept(30001, kill, 2, 3);
    // Quest 30001 stands at 2 of 3 here, so its gift must stay hidden until the third kill below.
    EXPECT_FALSE(game.shows("lefttask/task/chapter") || rowOfQuest(30001).gift->isVisible());
    EXPECT_TRUE(rowOfQuest(20109).pool->isShown() && rowOfQuest(20109).grid->isShown());
    accept(30001, kill, 3, 3);
    EXPECT_TRUE(rowOfQuest(30001).gift->isShown());
    EXPECT_EQ(rowOfQuest(30001).lblSign->getString(), "支线");
}

TEST(Edges, TheArrowAtTheMainQuestEndsWhenTheQuestStartsOrItsRowMoves) {
    TestHud game(50);
    game.run(1);
    auto isThere = [&] { return game.node("lefttask/task").getChild("guideArrowNode") != nullptr; };
    ASSERT_TRUE(isThere());
    // Pressing the row starts the quest, which must take the arrow away at once, without another
    // frame.
    game.press("lefttask/task/list/inner/item1");
    EXPECT_FALSE(isThere());

    game.player.setLevel(51);
    uiManager().closeWindows();
    game.run(0.3);
    ASSERT_TRUE(isThere());
    // Four more quests lengthen the list, so that the jump to the last one moves the main quest's
    // row.
    for (int quest : {30001, 30002, 30003, 30004}) accept(quest, EVENT_KILL, 1, 3);
    eventBus().dispatch(Event::TaskTraceJumpItem{30004});
    game.run(0.5);
    EXPECT_FALSE(isThere());

    game.player.setLevel(52);
    game.run(5);
    EXPECT_TRUE(isThere());
    game.run(7);
    EXPECT_FALSE(isThere()) << "it lies over a fight";
}

TEST(Edges, AnAcceptedQuestIsVisibleAmongOfferedOnes) {
    TestHud game(62);
    game.run(1);
    constexpr int quest = TaskDefine::DAILY_TASK_ID;
    // The daily quest has a row before it is accepted, but a hidden one. Accepting must reveal it,
    // while an offer remains as the last row.
    ASSERT_FALSE(rowOfQuest(quest).node->isVisible());
    network().sendMsg(CS_TASK_ACCEPT{quest});
    game.run(0.6);
    EXPECT_TRUE(rowOfQuest(quest).node->isVisible());
    const Ref<DisplayObject>& offer = game.node<ListView>("lefttask/task/list").getItems().back();
    EXPECT_THAT(rowOf<TraceRow>(*offer).namelabel->getString(), testing::HasSubstr("掉落统计"));
}

TEST(Edges, TheNextFunctionIsPreviewedAndSlidesWithTheQuests) {
    TestHud game(5);
    auto preview = [&](int function) {
        kept<FuncNoticeInfo>().functionId = function;
        eventBus().dispatch(Event::FuncNoticeUpdate{});
        game.run(0.1);
    };
    preview(MOUNT_HORSE);
    EXPECT_EQ(game.read("leftnotice/funcnotice/preshow/btntxt"), "6 级开启");
    game.press("lefttask/task/taskzoomshow");
    game.run(1);
    // A right edge below 0 means that the notice has slid wholly out of the window.
    EXPECT_LT(game.node("leftnotice/funcnotice").getBoundingBox().maxX(), 0);
    game.press("lefttask/taskzoomhide");
    game.run(1);
    EXPECT_EQ(game.node("leftnotice/funcnotice").getPositionX(), 0);
    EXPECT_TRUE(game.shows("lefttask/task") && game.shows("leftnotice/funcnotice"));
    BattleUIInterface::hideTask();
    uiManager().openUI("WorldBossDamageRankUI", {});  // this panel needs the whole left edge
    game.run(0.2);
    EXPECT_FALSE(game.shows("leftnotice/funcnotice"));
    uiManager().closeUI("WorldBossDamageRankUI");
    preview(0);
    EXPECT_FALSE(game.shows("leftnotice"));
}

TEST(Edges, OfManyChatMessagesTheLastSixAreShownTwoPerSecond) {
    TestHud game;
    auto newest = [&] { return game.read("bottommid/chat/chatcontent/chatitem1/txtchatcontent"); };
    // Message 9 isn't meant for the main screen, so eight count and the last six are 3 to 8. At
    // one per half second, message 3 shows at 0.5 s and message 8 at 3.0 s, just before the second
    // check at 3.1 s.
    for (int i = 1; i <= 9; ++i) {
        Markup words("第" + std::to_string(i));
        eventBus().dispatch(
            Event::NewChannelMessage{{.content = words, .sender = {.name = "<b>"}, .isShowMainUI = i != 9}});
    }
    game.run(0.5);
    EXPECT_NE(newest().find("第3"), std::string::npos);
    game.run(2.6);
    EXPECT_NE(newest().find("第8"), std::string::npos);
    EXPECT_EQ(newest().find("<b"), std::string::npos);
    EXPECT_TRUE(game.shows("bottommid/chat/chatcontent/chatitem3"));
}

TEST(Edges, MessageIconsHaveAnOrderAndDisappearByTheirRules) {
    TestHud game;
    int mails = 0;
    hud().addMessageIcon(MessageIcon::newmail, [&] { ++mails; });
    // newinvite is shown first, yet newmail must stand left of it: the order of the kinds counts,
    // not the order of arrival.
    for (MessageIcon icon : {MessageIcon::newinvite, MessageIcon::newmail}) hud().showMessageIcon(icon, true);
    EXPECT_EQ(game.node("bottommid/chat/newmail").getPositionX(), 221.5f);
    EXPECT_EQ(game.node("bottommid/chat/newinvite").getPositionX(), 266.5f);
    game.press("bottommid/chat/newmail");
    EXPECT_TRUE(mails == 1 && !game.shows("bottommid/chat/newmail"));

    game.run(30);
    hud().showMessageIcon(MessageIcon::newinvite, true);  // the minute until the icon disappears starts again
    game.run(59);
    EXPECT_TRUE(game.shows("bottommid/chat/newinvite"));
    // This is 61 seconds after the second showing and 91 after the first.
    game.run(2);
    EXPECT_FALSE(game.shows("bottommid/chat/newinvite"));
}

TEST(Edges, TheRadarFollowsThePlayerToAnotherMap) {
    TestHud game;
    game.goTo(102, {1350, 900});  // the middle of 2700 x 1800
    game.run(1);
    Vec2 flag = game.node<DisplayObject>("topright/radarmap/mapcontent/mapcont/myposflag").getPosition();
    // The 2700 wide map is drawn 140 wide. Its middle falls at x = 70 and y = 135 - 900 * 140 /
    // 2700 = 88.33, and here() corrects for a player who isn't exactly there.
    constexpr float scale = 140 / 2700.0f;
    EXPECT_LT((flag - (Vec2{70, 135 - 900 * scale} + (game.here() - Vec2{1350, 900}) * scale)).length(), 0.1);
    EXPECT_EQ(game.read("topright/radarmap/mapnamebg/mapnamelabel"), "翠屏山");
}

TEST(Edges, TheBannerCountsByTheServersClock) {
    TestHud game;
    game.server.switches.silent = true;
    game.receive(SC_ACTIVITY_DATA{{{ACTIVITY_ID::HEAVENBOX, ACTIVITY_STATE_OPEN, 600}}});
    EXPECT_EQ(game.read("topright/timetable/preshow/time"), "剩余 10:00");
    EXPECT_TRUE(game.shows("topright/timetable/preshow/imgInRunning"));

    // 600 - 500 - 1 leaves 99 seconds, which reads 01:39. A banner that counted its own frames
    // would still be near 10:00.
    gameClock().serverTimeOffset += 500;  // as if no frames had run for that time
    game.run(1);
    EXPECT_EQ(game.read("topright/timetable/preshow/time"), "剩余 01:39");
}
