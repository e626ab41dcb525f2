/*
 * Plays quests against a server that runs together with the client, and checks what the player
 * sees, what the client's models hold and what the server has booked. A test builds a game around
 * a character, usually with a level that determines the current main quest, then acts through
 * taps, client calls or protocol messages. After that it lets game time pass with run or until,
 * because neither side knows of the other's news before messages have travelled. Client state is
 * read through shared accessors such as taskInfo(), uiManager() and onHook(), server state through
 * game.player and the server functions. Many tests first close the windows that are open after the
 * start, since an open window holds the main quest back.
 */
#include "config/AwardRow.h"
#include "config/DupRow.h"
#include "config/FirstChargeRow.h"
#include "config/ItemRow.h"
#include "config/SevenDaysRow.h"
#include "config/SongRow.h"
#include "config/WelfareRow.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/atlas/Atlas.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/equip/Equip.h"
#include "modules/equip/EquipServer.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/GuildServer.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/mount/MountLogic.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "modules/task/TaskLogic.h"
#include "modules/title/TitleServer.h"
#include "platform/engine/Files.h"
#include "protocol/ArenaProtocol.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/EquipProtocol.h"
#include "server/Deeds.h"
#include "server/Place.h"

#include <random>

using namespace TaskDefine;

// Reads the client's view, which follows the server's by a moment. Zero stands for no main quest
// at all, and it is what remains once the last one of the story is done.
static int mainQuest() { return taskInfo().getMainTaskId().value_or(0); }

// Lets the server finish main quests one by one until the client reports the wanted one. The loop
// ends on equality, so the wanted quest must be the current one or lie ahead in the chain. The
// short run in each round is needed because mainQuest() changes only when the news has reached the
// client.
static void skipTo(TestWorld& game, int taskId) {
    while (mainQuest() != taskId) {
        game.server.command("task");
        game.run(0.1);
    }
}

// Books the kills directly at the server, one by one and without a fight, so a test can finish a
// hunting goal at a chosen moment. The run at the end lets the client's quest data catch up before
// the caller reads it.
static void reportKills(TestGame& game, int monsterRow, int count) {
    for (int i = 0; i < count; ++i) server::did(game.player, {server::Did::kill, monsterRow});
    game.run(0.1);
}

// Nothing is tapped until the chapter's banner is there, so the client alone must walk, fight,
// talk and hand quests in. If it gets stuck, the failure prints the quest at which it stopped.
TEST(MainLine, TheFirstChapterIsFinishedWithoutATouch) {
    TestHud game(1);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskChapterUI); }, 600)) << mainQuest();
    EXPECT_EQ(server::wornItems(game.player).size(), 8u);
    EXPECT_EQ(game.player.data.level, 13);

    // The next presentation waits until the chapter's banner has closed.
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened("FunctionNoticeFinishUI"));
    // This tap dismisses the banner. The presentation that was held back must then follow within
    // two seconds.
    game.hand.tap("640,600");
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("FunctionNoticeFinishUI"); }, 2));
}

TEST(MainLine, OneTapGathersEverythingForAQuest) {
    TestHud game(7);
    game.press("lefttask/task/chapter/bg");
    // The limit is one second shorter than the idle time after which the main quest goes on by
    // itself. Success within it can therefore be credited to the tap.
    EXPECT_TRUE(game.until([] { return mainQuest() == 20008; }, FREE_AUTO_TASK_TIME - 1));
}

// A skill stops the walk to the quest's goal and counts as the player's own action. Nothing is
// tapped afterwards, so the walk can resume only through the idle timer, for which two spare
// seconds are allowed.
TEST(MainLine, ContinuesAfterAnAttackHasEndedAWalk) {
    TestHud game(6);
    game.press("lefttask/task/chapter/bg");
    ASSERT_TRUE(game.until([] { return sceneProxy().playerIsAutoFindPath(); }, 2));
    game.press("bottomright/skill/skill1");
    game.run(1);
    ASSERT_FALSE(sceneProxy().playerIsAutoFindPath());
    EXPECT_TRUE(game.until([] { return sceneProxy().playerIsAutoFindPath(); }, FREE_AUTO_TASK_TIME + 2));
}

TEST(MainLine, WhatWasGatheredIsBroughtToTheNpc) {
    TestHud game(31);
    game.press("lefttask/task/chapter/bg");
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 90));
}

// The title and the card are different controls, so the tap must lead on from either. The limit
// below the idle time excludes an automatic start, and the empty list of messages shows that the
// tap wasn't answered with a refusal.
TEST(MainLine, ATapOnTheQuestsNameIsATapOnItsCard) {
    TestHud game(7);
    game.press("lefttask/task/taskTitle");
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }, FREE_AUTO_TASK_TIME - 1));
    EXPECT_THAT(game.said(), testing::IsEmpty());
}

TEST(MainLine, AnotherTapOnTheQuestDoesNotInterruptGathering) {
    TestHud game(7);
    game.press("lefttask/task/chapter/bg");
    // The three waits follow the player from the first herb over the walk between them to the
    // second one. The next tap then falls into the middle of gathering, where a restart of the
    // quest would interrupt it.
    for (bool gathers : {true, false, true}) {  // the second herb is some steps away
        ASSERT_TRUE(game.until([&] { return sceneProxy().getPlayerIsCollecting() == gathers; }));
    }
    game.press("lefttask/task/chapter/bg");
    game.run(0.3);
    EXPECT_TRUE(sceneProxy().getPlayerIsCollecting());
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(6003))));
}

// The sword disappears from the stone when the player gets it. That mustn't count as an interruption.
TEST(MainLine, TheOldSwordIsDrawnWithoutAMessageOfAnInterruption) {
    // Declared before the game, so it exists when the world is built and is destroyed only after
    // the world is gone.
    InEarlierWorld setting;
    TestHud game(2);
    ASSERT_EQ(mainQuest(), 20002);
    game.press("lefttask/task/chapter/bg");
    ASSERT_TRUE(game.until([] { return mainQuest() == 20003; }));
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(6003))));
}

TEST(MainLine, TheOldSwordStaysInItsStoneIfSomethingElseIsGathered) {
    constexpr int oldSword = 30101, herb = 1101;
    TestHud game(2);
    ASSERT_EQ(mainQuest(), 20002);
    ActorId gathered = game.spawn(herb, {60, 0});
    ASSERT_TRUE(sceneModel().getMonsterByConfigId(oldSword));
    game.tap(gathered);
    // The herb's disappearance shows that gathering has finished, not merely begun. Only then does
    // it mean something that the sword is still in its place.
    ASSERT_TRUE(game.until([&] { return !game.isThere(gathered); }));
    EXPECT_TRUE(sceneModel().getMonsterByConfigId(oldSword));
}

// This character has a weapon already, so the quest doesn't put the sword in his hand.
TEST(MainLine, ContinuesFromTheOldSwordToTheFirstFight) {
    TestHud game(2);
    ASSERT_EQ(mainQuest(), 20002);
    game.press("lefttask/task/chapter/bg");
    ASSERT_TRUE(game.until([] { return mainQuest() == 20003; }));
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
}

// The request to continue comes while a window is open, and it must neither start the quest at
// once nor get lost. After three seconds nothing is being done, and once the window closes the
// quest's conversation opens without another request.
TEST(MainLine, WaitsWhileThePlayerReadsAWindow) {
    TestHud game(26);
    uiManager().openUI(Screen::MountUI, "");
    game.run(0.5);
    GuideInterface::continueRunTask();
    game.run(3);
    EXPECT_FALSE(taskInfo().getDoingTaskId());
    uiManager().closeUI(Screen::MountUI);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
}

// With an idle limit of T seconds, the window stays open for T + 5. If that time counted, the
// quest would go on as soon as the window closes. Instead nothing may happen for another T - 2
// seconds, and then the quest must start within the next 5, so by T + 3 at the latest.
TEST(MainLine, TimeInAWindowDoesNotCountAsIdle) {
    TestHud game(26);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    // The tap makes the player act on his own, which stops the automatic quest and starts the idle
    // timer.
    game.tapGround(game.here() + Vec2{60, 0});
    auto isLedOn = [] { return taskInfo().getDoingTaskId().has_value(); };
    uiManager().openUI(Screen::MountUI, "");
    game.run(FREE_AUTO_TASK_TIME + 5);
    uiManager().closeUI(Screen::MountUI);
    EXPECT_FALSE(game.until(isLedOn, FREE_AUTO_TASK_TIME - 2));
    EXPECT_TRUE(game.until(isLedOn, 5));
}

TEST(MainLine, NpcsWaitForAWindowToClose) {
    TestHud game(26);
    auto isAskedToRead = [] { return uiManager().isUIOpened(Screen::TaskSubmitUI); };
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    // The player is put on the map of the quest's last NPC, so the rest of the way is short. After
    // 0.3 seconds he is still walking, and the 20 seconds with a window open are meant to cover
    // his arrival.
    const TaskRow& quest = conf::task().at(mainQuest());
    game.goTo(quest.end_npc_scene, game.here());
    game.press("lefttask/task/chapter/bg");
    game.run(0.3);
    ASSERT_FALSE(isAskedToRead());
    uiManager().openUI(Screen::MountUI, "");
    game.run(20);
    EXPECT_FALSE(isAskedToRead());
    uiManager().closeUI(Screen::MountUI);
    game.run(0.5);
    // The conversation doesn't pop up in the very moment the window closes. It may come after half
    // a second and must come within the five seconds that follow.
    EXPECT_FALSE(isAskedToRead());
    EXPECT_TRUE(game.until(isAskedToRead, 5));
}

TEST(MainLine, AnNpcWhoIsReachedTwiceSpeaksOnce) {
    auto speaks = [] { return uiManager().isUIOpened(Screen::TaskSubmitUI); };
    // The first disturbance: the quest is asked to continue while its conversation is already
    // open, and then the player hands it in with the button.
    auto presentationEnds = [](TestHud& game) {
        GuideInterface::continueRunTask();
        game.run(1);
        game.hand.tap("TaskSubmitUI/panel/task/submit");
    };
    // The second disturbance: the NPC is clicked again during the conversation, and the server
    // finishes the quest by itself.
    auto arrivesAgain = [](TestHud& game) {
        eventBus().dispatch(Event::NPCClicked{conf::task().at(mainQuest()).end_npc});
        game.run(1);
        game.server.command("task");  // the answer comes before the window has closed
    };
    // The unary plus turns each lambda into a plain function pointer. Without it the two lambdas
    // would have different types, and the braced list could not be iterated over.
    for (void (*meanwhile)(TestHud&) : {+presentationEnds, +arrivesAgain}) {
        TestHud game(13);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        game.press("lefttask/task/chapter/bg");
        ASSERT_TRUE(game.until(speaks, 60));
        meanwhile(game);
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::FuncOpenUI); }, 5));
        EXPECT_FALSE(game.until(speaks, 8)) << "he would cover the arrow to the forge";
    }
}

// Some quests lead to a page of a window instead of a place. Closing that page is the player's
// decision, so none of the usual occasions to continue may open it again: a request, a change of
// map, or idle time. An arrow at the quest card tells him how to go on, and a tap on the card
// opens the page once more.
TEST(MainLine, APageOfTheQuestIsNotOpenedAgainAfterThePlayerClosedIt) {
    auto tapQuest = [](TestHud& game) { game.press("lefttask/task/chapter/bg"); };
    auto followArrow = [](TestHud&) { EquipInterface::openEquipUI("EquipStrengthUI"); };
    struct {
        int level;
        void (*goThere)(TestHud&);
    } const cases[] = {{28, tapQuest}, {30, tapQuest}, {14, followArrow}};  // the pages: dungeons, guilds, forge
    for (auto [level, goThere] : cases) {
        TestHud game(level);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        goThere(game);
        ASSERT_TRUE(game.until([] { return uiManager().isInAWindow(); }, 5)) << mainQuest();
        game.run(1);
        game.hand.run("key back");
        GuideInterface::continueRunTask();
        game.run(3);
        EXPECT_FALSE(uiManager().isInAWindow()) << mainQuest() << uiManager().getTopUIName();
        // Picks whichever of the two maps the player isn't on, so that the map really changes:
        // from 103 he goes to 102, from anywhere else to 103.
        game.goTo(master().getCurMapId() == 103 ? 102 : 103, {1500, 1360});
        // Adds a second panel in the place of the quest list, as an activity would do. The
        // reminder has to bring the quest list to the front, or the player wouldn't see the arrow.
        hud().addLeftPanel<CornerPanel>("OfAnActivity", "gallery/GalleryCornerUISkin");
        BattleUIInterface::addUIToLayLeftMid("OfAnActivity");
        int reminders = 0;
        // Declared after the counter, so it is destroyed before the counter to which its listener
        // writes.
        Scope scope;
        eventBus().listen<Event::TriggleMainTaskGuide>(scope, [&](const auto&) { ++reminders; });
        // The wait is expected to run out, so it lasts for the full two idle periods. In that time
        // the quest may remind the player at most three times, and no window may open.
        EXPECT_FALSE(game.until([] { return uiManager().isInAWindow(); }, 2 * FREE_AUTO_TASK_TIME)) << mainQuest();
        EXPECT_LE(reminders, 3);
        auto& whereItPoints = static_cast<Control&>(game.hand.find("lefttask/task/guideArrowNode"));
        EXPECT_TRUE(GuideInterface::getGuideArrow(&whereItPoints) && whereItPoints.isShown()) << "he sees how to go on";
        const std::string turnButton = "layLeftMid/OfAnActivity/changeBtn";
        // The player switches from the quest list to the activity's panel. For two more idle
        // periods the reminder must respect this and not switch back.
        game.press(turnButton);
        game.run(2 * FREE_AUTO_TASK_TIME);
        EXPECT_FALSE(game.shows("lefttask")) << "he has turned back to the activity";
        game.press(turnButton);
        game.run(0.5);
        tapQuest(game);
        EXPECT_TRUE(game.until([] { return uiManager().isInAWindow(); }, 5)) << mainQuest();
        // find throws when there is no such control, so the exception shows that the arrow went
        // away once the player followed the quest.
        EXPECT_THROW(game.hand.find("lefttask/task/guideArrowNode"), std::exception);
    }
}

TEST(MainLine, WaitsWhileTheDungeonsCardsAreOpen) {
    TestHud game(26);
    game.goTo(102, {1500, 1360});
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    uiManager().openUI("DupAdvanceCardUI", {});
    // Allows the quest to go on by itself, and the next call asks for it at once. The open cards
    // must hold it back for three seconds, and closing them must be enough to let it start.
    taskInfo().setAutoNext(true);
    TaskLogic::checkAutoNext();
    game.run(3);
    EXPECT_TRUE(uiManager().isUIOpened("DupAdvanceCardUI"));
    EXPECT_FALSE(taskInfo().getDoingTaskId());
    uiManager().closeUI("DupAdvanceCardUI");
    EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); }, 5));
}

// The quest asks for a stronger piece in a certain place of the equipment, and its goal holds that
// place as the target. The arrow must point at this piece's button until the goal is reached, even
// when the forge would prefer another piece.
TEST(MainLine, PointsAtTheForgeUntilThePieceIsStrongEnough) {
    TestHud game(14);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    const int position = taskInfo().getMainTask()->goal()->target;
    // Looks the piece up afresh on each call. The variable below is a copy and would stay at the
    // strength that was written into it.
    auto strength = [&] { return server::unitAt(game.player, BagType::EQUIP, position)->strength; };
    BagUnit weapon = *server::unitAt(game.player, BagType::EQUIP, position);
    // Starting from zero makes the expected strength equal to the number of presses: 1 after the
    // first round, 2 after the second.
    weapon.strength = 0;
    server::setUnit(game.player, BagType::EQUIP, weapon);
    for (int hit = 1; hit <= 2; ++hit) {  // after the first one, the forge would select a cheaper piece
        game.press("lefttask/task/chapter/bg");
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened("EquipUI"); }, 5));
        game.run(1);
        const std::string button = "EquipUI/page:EquipStrengthUI/bottom/info/btnStrength";
        EXPECT_TRUE(GuideInterface::getGuideArrow(&static_cast<Control&>(game.hand.find(button))));
        game.hand.tap(button);
        game.run(1);
        EXPECT_EQ(strength(), hit);
        game.hand.run("key back");
        game.run(1);
    }
}

TEST(MainLine, ContinuesFromItsPageAfterAReconnect) {
    // The same quest is tried in two states. If its goal was reached before the connection broke,
    // the conversation that ends it must open afterwards. If not, the forge must stay closed,
    // because the player has closed it.
    for (bool isDone : {true, false}) {
        TestWorld game(14);
        game.logIn();
        game.run(3);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        EquipInterface::openEquipUI("EquipStrengthUI");
        game.run(1);
        const TaskContent goal = *taskInfo().getMainTask()->goal();
        std::int64_t weapon = server::unitAt(game.player, BagType::EQUIP, goal.target)->itemId;
        // Sends one request for each step that the goal counts. In the unfinished case the
        // condition fails at once, so nothing is sent and the piece keeps its strength.
        for (int hit = 0; isDone && hit < goal.total; ++hit) {
            network().sendMsg(CS_PLAYER_EQUIP_STRENGTH{weapon});
            game.run(1);
        }
        ASSERT_EQ(taskInfo().getMainTask()->isFinish, isDone);
        game.reconnect();
        game.run(3);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        game.run(5);
        EXPECT_EQ(uiManager().isUIOpened(Screen::TaskSubmitUI), isDone);
        EXPECT_FALSE(uiManager().isUIOpened("EquipUI"));
    }
}

// The idle limit T passes while the player is walking. He starts at T - 2 and is checked 4 seconds
// later, at T + 2, when the quest would have taken over if walking counted as idleness. It may go
// on only after the walk.
TEST(MainLine, DoesNotInterruptThePlayersOwnWalk) {
    TestHud game(26);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    game.tapGround(game.here() + Vec2{60, 0});  // from now on, the main quest waits until the player is idle
    game.run(FREE_AUTO_TASK_TIME - 2);
    taskInfo().setAutoNext(true);
    int here = master().getCurMapId();
    const SceneNpc& someone = conf::scene().at(here).npc.front();
    sceneProxy().playerMoveTo(here, {someone.posx, someone.posy});
    game.run(4);
    EXPECT_FALSE(taskInfo().getDoingTaskId());
    EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); }, FREE_AUTO_TASK_TIME + 20));
}

// An automatic hunt is sent to a spot without monsters, 200 units to the right of the player. When
// it finds nothing there, it must end in a way that lets the main quest go on instead of leaving
// the player standing.
TEST(MainLine, ContinuesAfterAutoFightFoundNoEnemy) {
    TestHud game(26);
    game.goTo(102, {1500, 1360});
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    uiManager().openUI(Screen::TaskChapterUI, 2);
    taskInfo().setAutoNext(true);
    onHook().pushMonsterPoint(1, {1, {1700, 1360}});
    UserAction::ByItself byItself;
    onHook().startOnHook(0, {{ObjectType::Monster, 1}});  // there are no such monsters
    game.run(3);
    // He began at 1500, so a position beyond 1550 shows that the hunt has really set out. The open
    // banner holds the main quest back until it is closed below.
    EXPECT_GT(game.here().x, 1550);
    EXPECT_FALSE(taskInfo().getDoingTaskId());
    uiManager().closeUI(Screen::TaskChapterUI);
    EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); }, 5));
}

// This quest normally goes on after its sword has been presented. With a better weapon in hand the
// sword isn't put on and no presentation comes, so the client must not wait for one.
TEST(MainLine, DoesNotWaitForASwordThatIsNotPresented) {
    TestHud game(11);
    server::wearItem(game.player, 9011002, 0,
                     BagSource::OTHER);  // better than the reforged sword, which is therefore never put on
    game.server.command("task");
    game.run(0.2);
    ASSERT_EQ(mainQuest(), CHAPTER1_LAST_TASK_ID);
    EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); }, 15));
}

// At this level the player has made the ring with a blueprint.
TEST(MainLine, GivesNoRingThatThePlayerHasForgedMeanwhile) {
    constexpr int violetRing = 9088002, lastQuestOfChapter4 = 20035;
    TestHud game(44);
    while (mainQuest() <= lastQuestOfChapter4) {
        game.server.command("task");
        // Eight seconds for each quest leave time for its award to be put on and presented before
        // the next quest arrives.
        game.run(8);
    }
    EXPECT_EQ(server::unitAt(game.player, BagType::EQUIP, 8)->itemTId, violetRing);
    // The ring is worn, but none lies in the bag. A second one from the story would show up in
    // this count.
    EXPECT_EQ(server::countItem(game.player, violetRing), 0);
}

// One player gets the first recharge's sword at the start, the other one once quests have unlocked stepping up.
TEST(MainLine, PiecesFromQuestsAndGiftsAreAlwaysBetterThanTheWornOnes) {
    constexpr int stepUpIsOpen = 20101;
    for (bool paysEarly : {true, false}) {
        TestHud game(12);
        // Compares the quality of an offered piece with the one worn in the same place. Equal
        // quality fails as well, and anything that isn't a piece of equipment is passed over. Some
        // piece must be worn in that place already.
        auto expectFiner = [&](int itemTId) {
            const ItemRow& item = conf::item_data().at(itemTId);
            if (item.type != EQUIP_ROLE) return;
            int worn = server::unitAt(game.player, BagType::EQUIP, item.subtype)->itemTId;
            EXPECT_GT(item.defaultcolor, conf::item_data().at(worn).defaultcolor) << item.name << paysEarly;
        };
        int sword = conf::first_pay_data().at(1).award.front().item_id;
        if (paysEarly) server::exchangeWorn(game.player, sword);
        while (mainQuest() < stepUpIsOpen) {
            // The awards are compared before the command grants them. Afterwards the new piece
            // could be worn itself, and it would be compared with its own quality.
            for (const Award& award : conf::task().at(mainQuest()).award) expectFiner(award.itemTId);
            game.server.command("task");
            game.run(0.1);
        }
        // Raises each worn place by up to two steps. This makes the comparison harder for
        // everything below: the sword bought late, the gifts of the first days in both of their
        // tables, and the pieces that can be exchanged.
        for (int pos = 1; pos <= BagDefine::WORN_PLACES; ++pos) {
            for (int step = 1; step <= 2; ++step) game.player.ask(CS_EQUIP_STEP{pos});
        }
        if (!paysEarly) expectFiner(sword);
        for (const auto* days : {&conf::seven_days(), &conf::seven_days_hefu()}) {
            for (const SevenDaysRow& day : days->rows()) {
                for (const Award& award : conf::awardsOf(day.award)) expectFiner(award.itemTId);
            }
        }
        for (const ItemExchangeRow& row : conf::item_exchange_cfg().rows()) expectFiner(row.target()->item_id);
    }
}

TEST(MainLine, ContinuesAfterAChangeOfMap) {
    TestHud game(44);
    const TaskRow& quest = conf::task().at(mainQuest());
    // The test rests on the quest tables: at this level the main quest must be finished and wait
    // for an NPC. If the tables change, it stops here and names the quest.
    ASSERT_TRUE(quest.hasEndNpc() && taskInfo().getMainTask()->isFinish) << quest.id;
    game.goTo(TestWorld::village, TestWorld::square);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    taskInfo().setAutoNext(true);
    game.goTo(quest.end_npc_scene, {1737, 1020});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
    game.hand.run("key back; wait 0.3");  // closing the window in any way hands the quest in
    EXPECT_NE(mainQuest(), quest.id);
}

// The presentation opens 0.2 seconds after the quest has set out and interrupts it. Nobody taps
// anything afterwards, so the quest must resume by itself.
TEST(MainLine, ContinuesAfterAPresentation) {
    TestHud game(26);
    GuideInterface::continueRunTask();
    game.run(0.2);
    FuncNotice::openFunctionNoticeFinishUI({.showId = 5});
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 20));
}

// Tries both ways to start a hunt of one's own, the button for any monster and the call that picks
// a hunting ground. The hunt must survive two idle periods, and the quest may take over only after
// the hunt was stopped and the idle time has passed.
TEST(MainLine, DoesNotInterruptThePlayersOwnHunt) {
    for (bool attacksAnyMonster : {false, true}) {
        TestHud game(26);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        if (attacksAnyMonster) game.hand.tap("bottomright/skill/hook");
        else ASSERT_TRUE(TaskLogic::gotoMonsterOnHook());
        ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 30));
        game.run(2 * FREE_AUTO_TASK_TIME);
        EXPECT_TRUE(onHook().getIsAutoBattle());
        EXPECT_FALSE(taskInfo().getDoingTaskId());
        onHook().stopOnHook();
        EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); }, FREE_AUTO_TASK_TIME + 10));
    }
}

TEST(MainLine, DoesNotInterruptAHuntThatBringsASkill) {
    TestHud game(20);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    game.goToTheWild();
    game.hand.tap("BattleUI/bottomright/skill/hook");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }));
    // Grants a full level's worth of experience, as if from a kill. The new level brings a skill,
    // whose introduction opens during the hunt and must not end it or start the main quest.
    game.player.gainExp(game.player.data.maxExp, BattleDefine::ExpSourceType::killMonster);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuideSkillUI); }));
    game.run(10);
    EXPECT_TRUE(onHook().getIsAutoBattle());
    EXPECT_EQ(master().getCurMapId(), TestWorld::village) << "his quest would lead him away";
}

TEST(MainLine, ContinuesAfterAQuestsHuntWhileThePlayerIsAway) {
    TestHud game(42);  // the quest asks for any monsters of the marsh
    ASSERT_TRUE(taskInfo().getMainTask()->asksFor(EVENT_KILL_LEVEL));
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    // Replaces the check for the player's absence by one that says he is away. The quest that was
    // started must still hunt, finish and walk to its NPC without any input.
    uiManager().isAway = [] { return true; };
    TaskLogic::gotoTask(mainQuest());
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 200)) << mainQuest();
}

// The kills that the quest needs are booked while the player is fighting a boss. The end of the
// quest's hunt then coincides with another fight, and the quest must still be handed in
// afterwards.
TEST(MainLine, ContinuesAfterABossMetDuringAQuestsHunt) {
    constexpr int beast = 22401, bandit = 1008;
    TestHud game(42);
    game.server.command("beast");
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    TaskLogic::gotoTask(mainQuest());
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
    const auto& actors = game.player.where().place->actors();
    auto* met = findIf(actors, [](server::Actor* one) { return one->monster() && one->monster()->row.id == beast; });
    ASSERT_TRUE(met);
    game.goTo(master().getCurMapId(), met->where().at + Vec2{60, 0});
    // The server has put the player next to the boss, but the client can target it only after it
    // has learned of it.
    ASSERT_TRUE(game.until([] { return sceneProxy().getRoleIdByTemplateId(beast) != ActorId::None; }));
    sceneProxy().setPlayerTargetId(sceneProxy().getRoleIdByTemplateId(beast));
    game.run(2);
    reportKills(game, bandit, 12);
    constexpr double untilItIsDead = 90;  // auto-fight defeats the boss first
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, untilItIsDead + 30));
}

TEST(MainLine, ContinuesAfterAHuntThatHasFinishedTheQuest) {
    constexpr int wolf = 1004;
    TestHud game(9);
    skipTo(game, 20010);
    // Keeps the main quest from starting its own hunt. The player has to begin one with the
    // button, and that hunt then happens to finish the quest.
    taskInfo().setAutoNext(false);
    ASSERT_TRUE(game.until([] { return uiManager().foreground() == Foreground::world; }, 30));
    const auto& dens = conf::scene().at(TestWorld::village).monsterpoint;
    // Searches the village's spawn points by their monster. The result is used directly, so the
    // map's table must hold a den of this monster.
    const ScenePoint& den = *std::ranges::find(dens, wolf, &ScenePoint::monster);
    game.goTo(TestWorld::village, {den.posx, den.posy});
    game.hand.tap("BattleUI/bottomright/skill/hook");
    game.run(10);
    ASSERT_TRUE(onHook().getIsAutoBattle());
    // Zero means that the hunt isn't bound to one kind of monster, which tells the player's own
    // hunt from one that the quest has started.
    ASSERT_EQ(onHook().getTargetMonTid(), 0);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 90));
}

TEST(MainLine, AWindowOpenedOnTheWayStaysOpenOnTheNextMap) {
    // asHeComes: the player has arrived, but the client doesn't know it yet
    enum class CutOff { never, onHisWay, asHeComes };
    // A walk to another map closes the windows that were open when it began, but a window opened
    // on the way belongs to the player and must survive the arrival. The two other cases break the
    // connection at a moment when the client could forget this difference.
    for (CutOff when : {CutOff::never, CutOff::onHisWay, CutOff::asHeComes}) {
        TestHud game(46);
        game.logIn();
        game.run(1);
        game.goTo(TestWorld::village, TestWorld::square);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        uiManager().openUI("FriendUI", {});
        sceneProxy().playerMoveTo(102, {1500, 1360}, {.fly = true});
        uiManager().openUI("BagUI", {});
        if (when == CutOff::onHisWay) game.server.dropAll();
        game.server.switches.slow = 0.3;
        // Reads the server's own record of the map. With the slowed server, the player is already
        // there while the client still waits for the news, and the last case cuts the connection
        // in that gap.
        ASSERT_TRUE(game.until([&] { return game.player.data.mapId == 102; }, 60));
        if (when == CutOff::asHeComes) game.server.dropAll();
        auto isThere = [] { return master().getCurMapId() == 102 && !sceneProxy().playerIsChangeMapIng(); };
        ASSERT_TRUE(game.until(isThere, 60));
        EXPECT_TRUE(uiManager().isUIOpened("BagUI"));
        EXPECT_FALSE(uiManager().isUIOpened("FriendUI"));  // it was open when the walk began
    }
}

TEST(MainLine, InADungeonAHuntElsewhereIsRefused) {
    TestHud game(40);
    game.server.command("dup 3001");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    // The call reports success although the player stays where he is. The refusal reaches him as a
    // message, and the dungeon's own auto-fight goes on undisturbed.
    EXPECT_TRUE(TaskLogic::gotoMonsterOnHook());
    EXPECT_EQ(game.said(), list(lang(803)));
    constexpr int capital = 103, matchmaker = 8053;
    sceneProxy().talkNpc(capital, matchmaker, true);
    EXPECT_EQ(game.said(), list(lang(803)));
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

// The hall is a special map too, but unlike in a dungeon, the way to an NPC elsewhere isn't
// refused here: the player leaves and arrives in the capital.
TEST(MainLine, AnNpcCanBeVisitedFromTheHallOfTheCrossServerBosses) {
    constexpr int hall = 7105, capital = 103, matchmaker = 8053;
    TestHud game(60);
    game.server.command("go " + std::to_string(hall));
    ASSERT_TRUE(game.untilOn(hall));
    game.run(2);
    sceneProxy().talkNpc(capital, matchmaker, true);
    EXPECT_TRUE(game.untilOn(capital, 30));
}

TEST(MainLine, APresentationDoesNotEndThePlayersOwnWalk) {
    TestHud game(26);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    Vec2 goal = game.here() + Vec2{-600, 0};
    bool isThere = false;
    // The callback tells arrival from a mere stop. A walk ended by the presentation would leave
    // the flag false, and the second wait would fail.
    sceneProxy().playerMoveTo({}, goal, {.fly = false, .onArrive = [&] { isThere = true; }});
    game.run(0.3);
    FuncNotice::openFunctionNoticeFinishUI({.showId = 5});
    game.run(1);
    EXPECT_FALSE(isThere);
    EXPECT_TRUE(game.until([&] { return isThere; }, 20));
    EXPECT_FALSE(taskInfo().getDoingTaskId());
}

TEST(MainLine, DoesNotInterruptAWalkAfterADuel) {
    TestHud game(36);
    // Without the rank and without flights left, the player has to go on foot. His way to the
    // quest is then long enough to be interrupted by the duel.
    game.player.set(UPDATE_VIP, 0);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    game.run(0.5);
    TaskLogic::gotoTask(mainQuest());
    game.run(0.6);
    Arena::openArenaUI();
    game.run(0.5);
    game.hand.tap("ArenaWindowUI/page:page/rival2/challeng");
    ASSERT_TRUE(game.untilOn(ArenaDefine::ARENA_MAP_ID, 5));
    network().sendMsg(CS_ARENA_LEAVE{});
    ASSERT_TRUE(game.untilOn(101, 5));
    game.run(2);
    MiniMapInterface::openMinimapUI();
    // After the duel the player chooses another map as his goal. The quest that was under way
    // before the duel must not come back and replace this walk.
    game.hand.run("wait 0.5; tap MiniMapUI/cur; wait 0.5; tap MiniMapUI/worldmap/mapList/map102");
    uiManager().closeWindows();
    game.run(2);
    EXPECT_FALSE(taskInfo().getDoingTaskId());
}

TEST(MainLine, PresentsANewPieceOnceAndThenTheNewFunction) {
    constexpr int ringBlueprint = 7350008;
    auto isPresented = [] { return uiManager().isUIOpened(Screen::FunctionNoticeFinishUI); };
    auto isAnnounced = [] { return uiManager().isUIOpened(Screen::FuncOpenUI); };
    TestHud game(44);
    server::reforgeWorn(game.player, 9044002);  // a bracer from the story
    game.server.command("task");                // opens the step-up function, and gives a blueprint for the worn ring
    ASSERT_TRUE(game.until(isPresented));
    // These two seconds show that the new function waits for the piece's presentation instead of
    // opening over it. The later check shows the reverse, that the presentation is gone when the
    // function is announced.
    game.run(2);
    EXPECT_FALSE(isAnnounced());
    ASSERT_TRUE(game.until(isAnnounced, 20));
    EXPECT_FALSE(isPresented());
    EXPECT_EQ(server::countItem(game.player, ringBlueprint), 0);
}

// The last quest of the story gives a title and a song. The chapter's banner is held back while
// the song's node is on the effect layer, so the two are never on the screen together here.
TEST(MainLine, EndsWithASongAndThenTheBanner) {
    constexpr int titleOfTheSinger = 4;
    TestHud game(58);
    ASSERT_EQ(mainQuest(), 20110);
    game.server.command("task");
    game.run(2);
    EXPECT_TRUE(server::ownsTitle(game.player, titleOfTheSinger));
    EXPECT_TRUE(mainScene().uiEffectLayer().getChild("song"));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TaskChapterUI));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskChapterUI); }, 20));
    EXPECT_FALSE(mainScene().uiEffectLayer().getChild("song"));
}

TEST(MainLine, TheBannerAfterASongIsntShownToTheNextCharacter) {
    for (double secondsOnTitle : {0, 12}) {  // the song ends after the next login, or before
        TestHud game(58);
        game.server.command("task");
        game.run(2);
        ASSERT_TRUE(mainScene().uiEffectLayer().getChild("song"));
        game.returnToTitle();
        game.run(secondsOnTitle);
        // The banner that was waiting for the song belongs to the character who won it. It must be
        // dropped when he leaves for the title screen, whether or not the song is still running at
        // the next login.
        game.logIn();
        EXPECT_FALSE(game.until([] { return uiManager().isUIOpened(Screen::TaskChapterUI); })) << secondsOnTitle;
    }
}

// Searches all levels below the given node, depth first, and stops at the first match. The node's
// own name isn't compared, and a node without children gives false.
static bool holdsNamed(const engine::Node& node, std::string_view name) {
    return std::ranges::any_of(node.nodes(), [name](const Ref<engine::Node>& child) {
        return child->getName() == name || holdsNamed(*child, name);
    });
}

TEST(MainLine, AWonSongIsWrittenDownAndThenHummed) {
    TestHud game(9);
    game.server.command("task");
    game.run(0.5);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::SongUI));
    EXPECT_FALSE(GuideInterface::isSomebodySpeaking());  // the next quest's speech waits
    // This tap comes too soon after the song's window has opened and must be ignored. The ordinary
    // tap that follows has to close the window, and only then may the speech begin.
    game.hand.rush("640,60", 1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::SongUI)) << "the tap was meant for what lay there before";
    game.hand.tap("640,60");
    game.run(1.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::SongUI));
    EXPECT_TRUE(GuideInterface::isSomebodySpeaking());
    EXPECT_TRUE(game.until([] { return holdsNamed(mainScene(), "speech"); }, 15));
}

TEST(MainLine, MelodiesLastAsLongAsTheirSongs) {
    TestClient client;
    for (const SongRow& song : conf::song().rows()) {
        if (song.sound.empty()) continue;
        const std::string ogg = files().read(AudioEngineManager::getAudioFileUrl(song.sound).url);
        std::int64_t samples = 0;  // the last page has their number
        // An Ogg page carries a 64-bit sample position 6 bytes after its "OggS" mark, and the last
        // page's position is the length of the whole stream. Copying the bytes avoids a read from
        // an unaligned address. At 44100 samples a second, 441000 samples make 10 seconds, enough
        // for a song whose row says 10.
        std::memcpy(&samples, ogg.data() + ogg.rfind("OggS") + 6, sizeof samples);
        EXPECT_GE(float(samples) / 44100, song.seconds) << song.name;
    }
}

TEST(MainLine, ASpeechHiddenByAWindowEndsWithItsQuest) {
    TestHud game(4);
    skipTo(game, 20005);
    ASSERT_TRUE(game.until([] { return GuideInterface::isSomebodySpeaking(); }, 3));
    uiManager().openUI(Screen::MountUI, "");
    game.run(5);
    ASSERT_TRUE(GuideInterface::isSomebodySpeaking());  // the speech would continue after the window closes
    // The quest ends while its speech is hidden behind the window. The speech must end with it, or
    // closing the window would continue words that belong to a quest already done.
    skipTo(game, 20006);
    uiManager().closeUI(Screen::MountUI);
    game.run(1);
    EXPECT_FALSE(GuideInterface::isSomebodySpeaking());
}

// Both quests wait for an event that comes only once.
TEST(MainLine, ContinuesAfterADisconnectWhileItWaitsForTheSword) {
    for (int waiting : {COLLECT_BSJ_TASKID + 1, CHAPTER1_LAST_TASK_ID}) {
        // The starting level puts the character shortly before the quest in question, so that only
        // a few quests have to be skipped.
        TestWorld game(waiting == CHAPTER1_LAST_TASK_ID ? 11 : 1);
        game.logIn();
        game.run(0.5);
        skipTo(game, waiting);
        // Breaks the connection as soon as the quest has begun, when the event it waits for may be
        // lost. The client must find out after the reconnect that it needn't wait any longer.
        game.server.dropAll();
        EXPECT_TRUE(game.until([&] { return mainQuest() > waiting; }, 60)) << waiting;
        EXPECT_NE(game.player.data.armsFigure, 0);
    }
}

// A logged-in character who stands on a known spot with no window open and no quest leading him
// on. The order matters: the three seconds let everything that follows the login appear, and only
// then are the windows closed. Afterwards he moves only if a test makes him.
struct IdleWorld : TestWorld {
    IdleWorld() : TestWorld(44) {
        logIn();
        goTo(102, {1500, 1360});
        run(3);
        taskInfo().setAutoNext(false);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    }
};

TEST(MainLine, AReconnectContinuesWhatThePlayerWasDoing) {
    struct {
        const char* name;
        std::function<void()> begin;
        bool isForTheStory;
    } cases[] = {{"rest", [] {}, false}, {"story", [] { taskInfo().setAutoNext(true); }, true}};
    for (auto& [name, begin, isForTheStory] : cases) {
        SCOPED_TRACE(name);
        IdleWorld game;
        begin();
        game.reconnect();
        game.run(5);
        // The quest counts as resumed if it is being done, or if it has already opened something
        // in front of the world.
        bool isLedOn = taskInfo().getDoingTaskId() || uiManager().foreground() != Foreground::world;
        EXPECT_EQ(isLedOn, isForTheStory);
    }
}

// The quest had opened the dungeon page and the player closed it. The client must remember this
// across the reconnect, where it receives its quests anew, and not take the page for one that
// still has to be shown.
TEST(MainLine, AReconnectDoesNotReopenAClosedPage) {
    TestWorld game(28);
    game.logIn();
    game.run(3);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    taskInfo().setAutoNext(true);
    TaskLogic::checkAutoNext();
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened("DupUI"); }));
    uiManager().closeUI("DupUI");
    uiManager().openUI(Screen::MountUI, "");
    game.reconnect();
    game.run(3);
    uiManager().closeUI(Screen::MountUI);
    EXPECT_FALSE(game.until([] { return uiManager().isInAWindow(); }, 5));
}

TEST(MainLine, AnnouncesANewFunctionBeforeItsWindowOpensDespiteADisconnect) {
    auto isOpen = [](const char* screen) { return [screen] { return uiManager().isUIOpened(screen); }; };
    TestHud game(48);
    game.logIn();
    game.run(3);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    uiManager().openUI(Screen::MountUI, "");
    taskInfo().setAutoNext(true);
    game.server.command("task");  // opens the team dungeons, to which the next quest leads
    game.run(1);
    game.server.dropAll();
    // The server has cut the connection, but the client needs a moment to notice. The window is
    // closed only then, so the announcement has to come while the client is offline or
    // reconnecting.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    uiManager().closeUI(Screen::MountUI);
    ASSERT_TRUE(game.until(isOpen("FuncOpenUI"), 10));
    EXPECT_FALSE(uiManager().isInAWindow());
    EXPECT_TRUE(game.until(isOpen("DupMultiPlayerUI"), 10));
}

TEST(MainLine, ATeamDungeonIsSelectedEvenIfThePlayerMayEnterAHarderOne) {
    constexpr int quest = 20102, asked = 6001, harder = 6002;
    TestHud game(48);
    game.server.command("task");
    game.player.setLevel(60);
    game.run(3);
    for (bool hasLookedAround : {false, true}) {
        SCOPED_TRACE(hasLookedAround);
        uiManager().closeWindows();
        // Leaves the window on the harder dungeon, as if the player had just looked at it. The
        // quest must replace this choice, and the last request for teams shows which dungeon is
        // selected.
        if (hasLookedAround) Dup::ShowDupByType(DupType::MATCH, conf::duplicate().at(harder).enter_lev);
        ASSERT_TRUE(taskInfo().getAccept(quest));
        TaskLogic::gotoTask(quest);
        game.run(1);
        EXPECT_EQ(game.sent<CS_MUTIL_DUP_ALL_TEAM>().back().dupId, asked);
    }
}

TEST(MainLine, AWalkReachesItsGoalDespiteADisconnect) {
    using enum StateConsts::States;
    // the player's state at the disconnect; Attack and Dizzy delay the walk
    for (StateConsts::States state : {Move, Attack, Dizzy, Fly}) {
        SCOPED_TRACE(int(state));
        IdleWorld game;
        game.player.set(UPDATE_VIP, 10);  // allows long flights
        if (state == Fly) game.goTo(102, {2400, 1180});
        if (state == Attack) sceneProxy().useSkill(1);
        // Both goals are far enough away for the connection to break on the way. The flight from
        // (2400, 1180) to (612, 555) covers about 1890 units, and the walk from (1500, 1360) to
        // (2400, 1180) about 920.
        Vec2 goal = state == Fly ? Vec2{612, 555} : Vec2{2400, 1180};
        sceneProxy().playerMoveTo(102, goal, {.fly = state == Fly});
        // An attack is checked at once, while the skill still delays the walk. A flight gets only
        // 0.3 seconds, and the others walk for one second first.
        if (state != Attack) game.run(state == Fly ? 0.3 : 1);
        if (state == Dizzy) game.server.command("buff 1303");
        if (state == Dizzy) game.run(0.1);
        EXPECT_EQ(sceneProxy().getPlayerState(), state);
        MiniMapInterface::openMinimapUI();  // the map stays open during the walk
        game.server.dropAll();
        ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
        // More than 300 units must be left at the break. Otherwise the player could have arrived
        // without resuming anything.
        EXPECT_GT((game.here() - goal).length(), 300);
        EXPECT_TRUE(game.until([&] { return network().isEnterGame && (game.here() - goal).length() < 50; }, 30));
    }
}

TEST(MainLine, AWalkReachesItsGoalDespiteADisconnectAtAnExit) {
    constexpr int capital = 103;
    const Vec2 goal{1800, 1280};
    IdleWorld game;
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    game.run(0.3);
    sceneProxy().playerMoveTo(capital, goal, {.fly = false});
    ASSERT_TRUE(game.untilOn(capital, 60));
    // One second on the new map lets the second part of the walk begin. The client must still know
    // the goal after the change of map and the broken connection.
    game.run(1);
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    EXPECT_GT((game.here() - goal).length(), 300);
    EXPECT_TRUE(game.until([&] { return network().isEnterGame && (game.here() - goal).length() < 50; }, 40));
}

TEST(MainLine, AWalkThatBeginsWithoutAConnectionReachesItsGoal) {
    for (Vec2 goal : {Vec2{1500, 1260}, Vec2{2400, 1180}}) {  // the first goal is reached before the reconnect
        IdleWorld game;
        game.server.dropAll();
        ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
        sceneProxy().playerMoveTo(102, goal, {.fly = false});
        EXPECT_TRUE(game.until([] { return network().isEnterGame; }, 30));
        // Compares the server's position of the player, not the client's. Without a connection the
        // client can walk ahead alone, and the server has to learn of it afterwards. The first
        // goal is only 100 units away, the second about 920.
        EXPECT_TRUE(game.until([&] { return (game.player.where().at - goal).length() < 50; }, 30));
    }
}

// --gtest_random_seed=N chooses other moments for the disconnects
TEST(MainLine, TheFirstChapterIsFinishedDespiteRandomDisconnects) {
    constexpr int breaks = 25;
    // The same seed gives the same sequence of disconnects, so a failure can be repeated by
    // passing the seed again.
    std::mt19937 moments(GTEST_FLAG_GET(random_seed));
    auto isFinished = [] { return mainQuest() > CHAPTER1_LAST_TASK_ID; };
    TestWorld game(1);
    game.logIn();

    std::string brokenAt;
    Scope scope;
    eventBus().listen<Event::Disconnect>(scope, [&](const auto&) { brokenAt += " " + std::to_string(mainQuest()); });
    for (int i = 0; i < breaks; ++i) {
        // Yields 1 to 20.9 seconds in steps of a tenth. A draw that leaves 57 after the division
        // by 200 gives 1 + 5.7 = 6.7 seconds until the next break.
        double seconds = 1 + double(moments() % 200) / 10;
        if (game.until(isFinished, seconds)) break;
        game.server.dropAll();
    }
    // Makes sure that the client noticed at least one break. Without this, a run that finished
    // early would pass without having tested anything.
    ASSERT_NE(brokenAt, "");
    SCOPED_TRACE("the connection broke at" + brokenAt);
    ASSERT_TRUE(game.until(isFinished, 400)) << "stuck at " << mainQuest();

    for (int taskId = FIRST_TASK_ID; taskId <= CHAPTER1_LAST_TASK_ID; ++taskId) {
        // Each quest of the chapter must be booked exactly once. A lost quest would give 0, and
        // one handed in again after a reconnect would give 2.
        EXPECT_EQ(server::tally(game.player, server::Did::task, taskId).ever, 1) << taskId;
    }
    EXPECT_EQ(server::wornItems(game.player).size(), 8u);
    EXPECT_EQ(master().attributes().level, game.player.data.level);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(MOUNT_HORSE));

    auto isAtNextQuest = [] { return mainQuest() > CHAPTER1_LAST_TASK_ID + 1; };
    EXPECT_TRUE(game.until(isAtNextQuest, 120));
}

TEST(MainLine, AQuestIsPaidOnceAndOnlyWhenItIsFinished) {
    TestGame game(3);
    std::int64_t before = game.player.data.bindGold;
    // Two kills count for the quest, while the five of another monster must not. The messages that
    // follow name the previous quest, which was paid before, so neither the progress nor the gold
    // may change.
    reportKills(game, 1001, 2);
    reportKills(game, 1002, 5);
    network().sendMsg(CS_TASK_SUBMIT{20003});
    network().sendMsg(CS_TASK_GET_AWARD{20003});
    game.run(0.1);
    EXPECT_EQ(taskInfo().getMainTask()->goal()->num, 2);
    EXPECT_EQ(game.player.data.bindGold, before);

    reportKills(game, 1001, taskInfo().getMainTask()->goal()->total - 2);
    // Handing the quest in twice must pay once. The second message arrives when the next quest is
    // already current.
    for (int twice = 0; twice < 2; ++twice) network().sendMsg(CS_TASK_SUBMIT{20004});
    game.run(0.1);
    EXPECT_EQ(mainQuest(), 20005);
    EXPECT_EQ(game.player.data.bindGold, before + 60 + 80);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(WELFAREHALL));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(MOUNT_HORSE));
}

TEST(MainLine, EveryQuestHasItsNpcsAndEveryMainQuestAText) {
    TestGame game(1);
    for (const TaskRow& row : conf::task().rows()) {
        if (row.start_npc) EXPECT_TRUE(TaskLogic::getNpcConfig(row.start_npc_scene, row.start_npc)) << row.id;
        if (row.hasEndNpc()) EXPECT_TRUE(TaskLogic::getNpcConfig(row.end_npc_scene, row.end_npc)) << row.id;
        // The main quests are walked through in the order of the table. A row that isn't the
        // current quest is skipped, so a row in the wrong place would leave the story unfinished,
        // and the check for zero at the end would fail.
        if (row.type != TaskType::TYPE_MAIN || mainQuest() != row.id) continue;
        EXPECT_NE(TaskLogic::getContent(row.id).text, "") << row.id;
        // The character must have reached the level of each main quest by playing the earlier
        // ones. Above 56 the demand stays at 56, so a quest of level 60 may come to a character of
        // level 56.
        EXPECT_GE(game.player.data.level, std::min(row.level, 56)) << row.id;
        game.server.command("task");
        game.run(0.1);
    }
    EXPECT_EQ(mainQuest(), 0);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(TIANGANG));
}

TEST(Quests, OneWithoutARowIsIgnored) {
    TestHud game;
    // The server names two quests that have no row in the client's table, 777 on offer and 778 in
    // progress. Both must be left out, and the rest is sorted: the main quest comes first although
    // it was sent last.
    game.receive(SC_TASK_INFO{{{777}, {30002}}, {{.taskId = 778}, {.taskId = DAILY_TASK_ID}, {.taskId = 20104}}});
    game.receive(SC_TASK_SUBMIT{Refused::no, 778});
    EXPECT_EQ(TaskLogic::getList(), list(20104, 30002, DAILY_TASK_ID));
}

TEST(Quests, AnNpcWithTwoQuestsOffersBothAndContinuesTheMainOne) {
    constexpr int swordsmith = 8022;
    TestHud game(26);
    // Raises the level but keeps the main quest of level 26. The NPC then has a finished quest to
    // take and a new one to offer at the same time, and the finished one decides his status.
    game.player.setLevel(48);
    game.goTo(103, {2400, 1300});
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    EXPECT_EQ(Task::getNpcStatus(swordsmith), NPC_STATUS_FINISH);

    game.press("lefttask/task/chapter/bg");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
    EXPECT_EQ(game.text("TaskSubmitUI/panel/options/btnTask1/lblTaskDes"), "名匠赠剑(已完成)");
    EXPECT_EQ(game.text("TaskSubmitUI/panel/options/btnTask2/lblTaskDes"), "好马配好鞍(新)");
    // The conversation hands the main quest in by itself about six seconds after it opens: nothing
    // has happened after 5.5 seconds, and it is done after 6.5. The branch quest isn't accepted
    // along with it.
    game.run(5.5);
    EXPECT_EQ(mainQuest(), 20022);
    game.run(1);
    EXPECT_EQ(mainQuest(), 20023);
    EXPECT_EQ(Task::getNpcStatus(swordsmith), NPC_STATUS_NIL);
    EXPECT_TRUE(taskInfo().getTrigger(30002));
}

TEST(Quests, AnNpcOffersTheQuestForWhichThePlayerCame) {
    constexpr int higherFloor = 30003, nightAtTheWell = 30004;
    TestHud game(58);
    game.goTo(103, {1900, 1830});
    ASSERT_TRUE(taskInfo().getTrigger(higherFloor) && taskInfo().getTrigger(nightAtTheWell));
    uiManager().openUI("EquipUI", {});  // setting out must close it: NPCs wait while a window is open
    Task::openTaskUI(nightAtTheWell);
    game.run(0.5);
    game.hand.tap("page:page/mid/bottom/btnRight");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
    // Waits past the moment at which the conversation acts by itself. It must accept the quest for
    // which the player set out, although the same NPC also offers the other one.
    game.run(6.5);
    EXPECT_TRUE(taskInfo().getAccept(nightAtTheWell));
    EXPECT_FALSE(taskInfo().getAccept(higherFloor));
}

TEST(Quests, AnNpcTakesAFinishedOneBeforeItOffersANewOne) {
    constexpr int higherFloor = 30003, nightAtTheWell = 30004;
    TestHud game(58);
    game.goTo(103, {1900, 1830});
    network().sendMsg(CS_TASK_ACCEPT{nightAtTheWell});
    game.run(0.5);
    const TaskRow& row = conf::task().at(nightAtTheWell);
    reportKills(game, row.goal_target, row.goal_total);
    // The new quest is listed first on purpose. The conversation must still choose the finished
    // one, so that after its countdown neither quest is in progress: one has been handed in, the
    // other not yet accepted.
    uiManager().openUI(Screen::TaskSubmitUI, {higherFloor, nightAtTheWell});
    game.run(6.5);
    EXPECT_FALSE(taskInfo().getAccept(nightAtTheWell) || taskInfo().getAccept(higherFloor));
}

TEST(Quests, TheButtonInAConversationSaysWhatItDoes) {
    constexpr int nightAtTheWell = 30004;
    TestHud game(58);
    game.goTo(103, {1900, 1830});
    const TaskRow& row = conf::task().at(nightAtTheWell);
    // Takes the quest through its three states in turn: on offer, accepted, and finished by enough
    // kills. Each step builds on the one before, so their order can't be changed.
    const Call<void()> steps[] = {[] {}, [] { network().sendMsg(CS_TASK_ACCEPT{nightAtTheWell}); },
                                  [&] { reportKills(game, row.goal_target, row.goal_total); }};
    std::vector<std::string> captions;
    for (const Call<void()>& step : steps) {
        step();
        game.run(0.5);
        uiManager().openUI(Screen::TaskSubmitUI, {nightAtTheWell});
        game.run(0.5);
        captions.push_back(game.text("TaskSubmitUI/panel/task/submit/btnTxt"));
        // Closing a conversation in the ordinary way carries out its action. That would change the
        // quest's state before the next step does.
        uiManager().closeSilently(Screen::TaskSubmitUI);
    }
    EXPECT_EQ(captions, (std::vector<std::string>{"接取任务", "前往", "提交任务"}));
}

TEST(Quests, TheListStaysWhereThePlayerHasScrolledIt) {
    TestHud game(50);
    game.logIn();
    game.run(3);
    auto& list = dynamic_cast<ListView&>(game.hand.find("BattleUI/lefttask/task/list"));
    game.hand.drag("90,340", "90,420");
    game.run(2);
    ASSERT_FALSE(list.isTop());
    // A new level refreshes the list of quests, and the reconnect below sends all of them again.
    // Neither may throw the list back to its top.
    game.player.setLevel(51);
    game.run(3);
    EXPECT_FALSE(list.isTop());
    game.reconnect();
    game.run(4);
    EXPECT_FALSE(list.isTop());
}

// The main quest moves on while the player is choosing another one, and its presentation opens
// after his choice. The presentation may delay the chosen quest but not replace it.
TEST(Quests, AChosenOneComesBeforeTheMainQuest) {
    constexpr int shortOfOre = 30001;
    TestHud game(52);  // the next main quest presents new wings
    Task::openTaskUI(shortOfOre);
    game.run(0.5);
    game.server.command("task");
    game.run(1);
    game.hand.tap("page:page/mid/bottom/btnRight");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::FunctionNoticeFinishUI); }));
    EXPECT_TRUE(game.until([] { return taskInfo().getAccept(shortOfOre) != nullptr; }, 60));
}

TEST(Quests, AnOfferWaitsForTheReconnect) {
    constexpr int nightAtTheWell = 30004;
    TestHud game(58);
    game.logIn();
    game.goTo(103, {1900, 1830});
    game.run(3);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    Task::openTaskUI(nightAtTheWell);
    game.run(0.5);
    game.hand.tap("page:page/mid/bottom/btnRight");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
    // Keeps the client from reconnecting at once. Ten seconds are longer than the conversation's
    // countdown, so its acceptance falls due without a connection. The window must stay open and
    // accept the quest once the server can be reached again.
    game.reachable = false;
    game.server.dropAll();
    game.run(10);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::TaskSubmitUI));
    game.reachable = true;
    EXPECT_TRUE(game.until([&] { return taskInfo().getAccept(nightAtTheWell) != nullptr; }, 30));
}

TEST(Quests, ABranchQuestThatEndsWithoutAnNpcPaysInTheWindow) {
    TestHud game(90);  // wears a robe as strong as the quest asks for
    std::int64_t gems = server::countItem(game.player, 8010001);
    // The goal is already met when the quest is accepted. No NPC ends it, so the same button in
    // the window then pays the award directly.
    network().sendMsg(CS_TASK_ACCEPT{30002});
    game.run(0.1);
    Task::openTaskUI(30002);
    game.run(0.5);
    game.hand.tap("page:page/mid/bottom/btnRight");
    game.run(0.2);
    EXPECT_TRUE(uiManager().isUIOpened("ShowAwardUI"));
    EXPECT_EQ(server::countItem(game.player, 8010001), gems + 2);
    EXPECT_FALSE(taskInfo().getAccept(30002) || taskInfo().getTrigger(30002));
}

TEST(DailyQuests, CyclesAreHuntedOrFinishedForGoldAndThenComesTheBounty) {
    TestHud game(50);
    // The award window of the previous press is closed first, so that the tap reaches the quest
    // window. The half second lets that window open and load its page before a button is looked
    // up.
    auto pressInWindow = [&](const char* button) {
        uiManager().closeUI("ShowAwardUI");
        Task::openTaskUI(DAILY_TASK_ID);
        game.run(0.5);
        game.hand.tap(std::string("page:page/mid/bottom/") + button);
        game.run(0.3);
    };
    auto daily = [] { return TaskLogic::getDailyTypeTaskDataByTaskType(TaskType::TYPE_DAILY); };
    pressInWindow("btnRight");
    reportKills(game, 1010, 12);
    // A cycle takes 5 kills, so 12 kills complete two cycles and leave 2 kills in the third, which
    // the title shows as 3/5.
    EXPECT_EQ(TaskLogic::getName(DAILY_TASK_ID), "每日历练（3/5）");
    EXPECT_FALSE(TaskLogic::isDailyOpen(TaskType::TYPE_BOUNTIY));

    std::int64_t stones = server::countItem(game.player, 7170001), gold = game.player.data.gold;
    pressInWindow("btnRight");
    // Each cycle is worth 2 stones. The two finished ones give 4 now, and the three bought below
    // give 6 more, which makes 10 for all five.
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 4);
    EXPECT_EQ(daily().awardCycle, 2);

    pressInWindow("btnLeft");
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.3);
    // The three remaining cycles cost 10 gold each. Paying finishes them, but their award still
    // has to be claimed with the next press.
    EXPECT_EQ(game.player.data.gold, gold - 30);
    EXPECT_TRUE(Task::hasGetDailyAward());
    pressInWindow("btnRight");
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 10);
    EXPECT_TRUE(daily().isShowDone && taskInfo().getTrigger(BOUNTIY_TASK_ID));
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    Task::openTaskUI(BOUNTIY_TASK_ID);
    game.run(0.5);
    EXPECT_EQ(uiManager().getTopUIName(), Screen::DailyTaskWindowUI.name);

    // A new day offers the daily quest again and withdraws the bounty, which has to be earned anew
    // by finishing that day's cycles.
    game.server.command("skip 86400");
    game.run(1.5);
    EXPECT_TRUE(taskInfo().getTrigger(DAILY_TASK_ID));
    EXPECT_FALSE(taskInfo().getTrigger(BOUNTIY_TASK_ID));
}

TEST(DailyQuests, YesterdaysBountyIsClaimedBeforeTodaysQuestIsShown) {
    TestHud game(60);
    game.player.set(UPDATE_GOLD, 1000);
    // The order of these messages matters: the daily quest must be accepted, finished for gold and
    // claimed before the server lets the player accept the bounty.
    network().sendMsg(CS_TASK_ACCEPT{DAILY_TASK_ID});
    network().sendMsg(CS_TASK_ALL_FINISH{DAILY_TASK_ID});
    network().sendMsg(CS_TASK_GET_AWARD{DAILY_TASK_ID});
    network().sendMsg(CS_TASK_ACCEPT{BOUNTIY_TASK_ID});
    game.run(0.5);
    game.server.command("skip 86400");  // a new day finishes the bounty
    game.run(1.5);

    uiManager().closeUI("ShowAwardUI");
    Task::openTaskUI(BOUNTIY_TASK_ID);
    game.run(1);
    EXPECT_EQ(game.text("page:page/tbList/inner/item1/lblTitle"), "悬赏任务");
    game.hand.tap("DailyTaskWindowUI/page:page/tbList/inner/item1/btnSubmit");
    game.run(0.5);
    EXPECT_FALSE(taskInfo().getAccept(BOUNTIY_TASK_ID));
}

TEST(DailyQuests, TheirCardsStayWhenTheLevelRises) {
    TestHud game(60);
    uiManager().openUI(Screen::DailyTaskWindowUI);
    game.run(1.5);
    game.player.setLevel(61);
    // Looks at the card in each of 30 frames. If the list were built anew, its cards would fade in
    // again, and a single look after a second could miss that.
    for (int frame = 0; frame < 30; ++frame) {
        game.run(1.0 / 30);
        ASSERT_EQ(game.hand.find("DailyTaskWindowUI/page:page/tbList/inner/item3").getOpacity(), 255) << frame;
    }
}

TEST(MainLine, TheQuestWindowGoesOnWithTheNextMainQuest) {
    TestHud game(48);
    skipTo(game, 20101);
    const TaskContent goal = *taskInfo().getMainTask()->goal();
    Task::openTaskUI(mainQuest());
    game.run(0.5);
    // Books only the kills that are still missing, since the quest may have some progress already.
    reportKills(game, goal.target, int(goal.total - goal.num));
    game.run(0.5);
    ASSERT_EQ(mainQuest(), 20102);
    EXPECT_EQ(game.text("page:page/mid/lblName"), conf::task().at(20102).name);
}

TEST(DailyQuests, AnItemsTipLeadsToItsQuests) {
    constexpr int ticket = 1030001, card = 7200001;
    TestHud game(60);
    // Each case names an item, the way of gaining it and the quest that must be shown. The way is
    // looked up by its name and used directly, so the item's row must offer it.
    for (auto [itemTId, way, title] :
         {std::tuple(ticket, "日常任务", "每日历练"), std::tuple(card, "帮派任务", "帮派任务")}) {
        const ItemRow& item = conf::item_data().at(itemTId);
        std::vector<GainWay> ways = Item::gainWaysOf(item);
        gainWays().goFrom(&item, std::ranges::find(ways, way, &GainWay::name)->number);
        game.run(0.5);
        EXPECT_EQ(game.text("page:page/mid/lblName"), title);
    }
}

TEST(DailyQuests, TheStorysTitleLeadsANewPlayerToTheMainQuest) {
    TestHud game(30);
    const ItemRow& item = conf::item_data().at(25518004);
    uiManager().openUI("BagUI", {});
    // Takes the first way that the item's tip offers. It must lead somewhere instead of answering
    // with a message, and setting out closes the bag.
    gainWays().goFrom(&item, Item::gainWaysOf(item).at(0).number);
    game.run(0.5);
    EXPECT_TRUE(game.said().empty());
    EXPECT_FALSE(uiManager().isUIOpened("BagUI"));
}

TEST(DailyQuests, SettingOutClosesTheActivityHall) {
    TestHud game(50);
    uiManager().openUI("PlayHallUI", {});
    Task::openTaskUI(DAILY_TASK_ID);
    for (int press = 1; press <= 2; ++press) {  // the first press accepts the quest, the second one starts it
        game.run(0.5);
        EXPECT_TRUE(uiManager().isUIOpened("PlayHallUI"));
        game.hand.tap("TaskWindowUI/page:page/mid/bottom/btnRight");
    }
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened("PlayHallUI"));
}

TEST(DailyQuests, ContinueAfterADungeonUnlessThePlayerHasLeftThem) {
    for (bool turnsAway : {false, true}) {
        TestHud game(60);
        network().sendMsg(CS_TASK_ACCEPT{DAILY_TASK_ID});
        game.run(0.5);
        TaskLogic::gotoTask(DAILY_TASK_ID);
        ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
        // The player travels to another map on his own while the daily quest is hunting, which
        // means that he has left the quest. Leaving the dungeon later must not take it up again.
        if (turnsAway) {
            game.press("topright/radarmap/mapcontent");
            game.hand.tap("MiniMapUI/cur");
            game.hand.tap("MiniMapUI/worldmap/mapList/map102");
            ASSERT_TRUE(game.untilOn(102, 60));
        }
        game.server.command("dup 3001");
        game.run(5);
        // The kills are booked inside the dungeon. The next cycle begins there, but it must not
        // try to lead the player out, which would be answered with a message.
        reportKills(game, taskInfo().getAccept(DAILY_TASK_ID)->goal()->target, 5);  // the next cycle begins
        EXPECT_TRUE(game.said().empty());
        game.hand.tap("DupTraceUI/exit");
        game.hand.tap("TipsUI/ui/yes");
        ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened("DupTraceUI"); }, 20));
        game.run(2);
        uiManager().closeWindows();  // the dungeon's lobby
        game.run(3);
        EXPECT_EQ(taskInfo().getDoingTaskId().has_value(), !turnsAway);
        EXPECT_EQ(onHook().getIsAutoBattle() || sceneProxy().playerIsAutoFindPath(), !turnsAway);
    }
}

TEST(DailyQuests, YesterdaysQuestIsPaidInFullAndThenTodaysIsOffered) {
    TestGame game(50);
    // Moves the clock to 23 hours after the start of the day. The quest finishes by itself after
    // two hours or at the next day's start, whichever comes first, and here the new day is only
    // one hour away.
    game.server.skip(game.server.dayStart() + 23 * 3600 - game.server.now());
    network().sendMsg(CS_TASK_ACCEPT{DAILY_TASK_ID});
    game.run(0.1);
    EXPECT_EQ(taskInfo().getAccept(DAILY_TASK_ID)->autoTime, game.server.dayStart(1));
    reportKills(game, 1010, 5);
    // An hour and a half later it is half an hour into the new day. Only one cycle was played, yet
    // the quest is now finished as a whole.
    game.server.command("skip 5400");
    game.run(1.5);
    DailyTaskState leftOver = TaskLogic::getDailyTypeTaskDataByTaskType(TaskType::TYPE_DAILY);
    EXPECT_TRUE(leftOver.isShowSubmit && !leftOver.isShowFinish);
    EXPECT_EQ(leftOver.content, "昨日的奖励还没领取");
    EXPECT_EQ(Task::getDailyCycleAll().done, 0);

    std::int64_t stones = server::countItem(game.player, 7170001);
    for (int twice = 0; twice < 2; ++twice) network().sendMsg(CS_TASK_GET_AWARD{DAILY_TASK_ID});
    game.run(0.1);
    // All five cycles are paid with 2 stones each, though one was played, and the second request
    // adds nothing.
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 10);
    EXPECT_TRUE(taskInfo().getTrigger(DAILY_TASK_ID));
}

TEST(DailyQuests, TheGuildsQuestIsOfferedToMembersOnly) {
    TestHud game(60);
    auto isOffered = [&game] {
        // Gives the client time to hear from the server before it is asked. Each check below
        // follows a change made on the server.
        game.run(0.5);
        return taskInfo().getTrigger(GUILD_TASK_ID) != nullptr;
    };
    EXPECT_TRUE(isOffered());
    server::leaveGuild(game.player);
    EXPECT_FALSE(isOffered());
    game.server.command("guild join");
    EXPECT_TRUE(isOffered());
}

TEST(DailyQuests, TwoHoursOrANightOfflineFinishTheQuest) {
    for (bool isNewDay : {false, true}) {
        TestHud game(50);
        game.logIn();
        network().sendMsg(CS_TASK_ACCEPT{DAILY_TASK_ID});
        game.run(0.5);
        game.returnToTitle();
        game.run(1);
        game.server.skip(isNewDay ? 86400 : 2 * 3600);
        game.logIn();
        game.run(1);
        DailyTaskState finished = TaskLogic::getDailyTypeTaskDataByTaskType(TaskType::TYPE_DAILY);
        EXPECT_TRUE(finished.isShowSubmit);
        EXPECT_EQ(finished.finishCycle, finished.total);
        network().sendMsg(CS_TASK_GET_AWARD{DAILY_TASK_ID});
        game.run(0.5);
        // After two hours it is still the same day, and the quest is used up once its award is
        // claimed. After a night, today's quest is offered as soon as yesterday's is paid.
        EXPECT_EQ(taskInfo().getTrigger(DAILY_TASK_ID) != nullptr, isNewDay);
    }
}

// The player hunts for a card, and the same monster happens to be the goal of the main quest. The
// main quest is finished along the way, but the next one must not take over: 20 seconds later he
// still hunts the same monster.
TEST(MainLine, DoesNotInterruptAHuntForACardThatFinishesTheQuest) {
    constexpr int bandit = 1008;
    TestHud game(36);
    ASSERT_EQ(taskInfo().getMainTask()->goal()->target, bandit);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    int quest = mainQuest();
    uiManager().openUI(Screen::AtlasWindowUI);  // the first missing card is the bandit's
    game.run(2);
    game.hand.tap("AtlasWindowUI/page:atlas/info/btnSynthesize");
    ASSERT_TRUE(game.until([&] { return mainQuest() != quest; }, 120));
    game.run(20);
    EXPECT_EQ(onHook().getTargetMonTid(), bandit);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}
