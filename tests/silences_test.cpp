// The connection is lost, but nobody notices yet. Either the server doesn't receive what the player does in that time,
// or its answers are lost. After the reconnect he reaches the same goal.

#include "config/SystemParamRow.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/feast/Feast.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/task/Task.h"
#include "protocol/ConvoyProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/TaskProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "tests/Pursuing.h"

namespace {

constexpr Vec2 ferry{2590, 1060}, plateau{2000, 1260}, foot{1500, 1360}, market{1800, 1280};

struct Silence {
    const char* what;
    int level, quest;          // `quest`: the main quest at that time; 0: the player has finished all
    void (*begin)(TestHud&);   // starts the player's task, before the connection is lost
    double seconds;            // until the loss is detected
    bool (*isDone)(TestHud&);  // the goal of the task
};

// Both sides must agree: the place that the server knows and the one that the client shows have to
// be less than 60 from the goal.
template <int mapId> bool isAt(TestHud& game, Vec2 place) {
    constexpr float near = 60;
    const server::Spot& known = game.player.where();
    return game.player.data.mapId == mapId && (known.at - place).length() < near &&
           (game.here() - place).length() < near;
}

void walkUpTheMountain(TestHud& game) {
    game.goTo(mountain, foot);
    sceneProxy().playerMoveTo({}, plateau, {.fly = false});
}

void walkToTheMarket(TestHud& game) {
    game.goTo(TestWorld::village, TestWorld::square);
    sceneProxy().playerMoveTo(capital, market, {.fly = false});
}

void walkIntoAnExit(TestHud& game) {
    const SceneExit& exit = conf::scene().at(mountain).exits.front();
    // Starts 400 to the left of the exit, so that the player is still on his way when the
    // connection is lost.
    game.goTo(mountain, Vec2{exit.posx, exit.posy} - Vec2{400, 0});
    sceneProxy().playerMoveTo({}, {exit.posx, exit.posy}, {.fly = false});
}

void flyToTheMarket(TestHud& game) {
    game.player.set(UPDATE_FLY_LEFT_COUNT, 9);
    game.goTo(mountain, foot);
    sceneProxy().playerMoveTo(capital, market, {.fly = true});
}

// The order counts: the convoy is started in the capital, and the second after the message leaves
// time for the answer. Only then is the player set 700 before the ferry, which leaves the last
// part of the way for the silence.
void bringTheLadyToTheFerry(TestHud& game) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.goTo(capital, {2160, 990});
    network().sendMsg(CS_CONVOY_START{});
    game.run(1);
    game.goTo(lake, ferry - Vec2{700, 0});
    Convoy::goToFinishDistination();
}

void goToTheFeast(TestHud& game) {
    game.begin(ACTIVITY_ID::FEAST);
    game.goTo(mountain, foot);
    game.run(1);
    Feast::gotoFeast();
}

bool isAtTheFeast(TestHud& game) {
    return std::ranges::any_of(FeastDefine::Feast_Pos, [&](FeastDefine::PlaceParams place) {
        // place.x and place.y are not coordinates but keys of the system parameters that hold
        // them. Any one of the places will do.
        return isAt<capital>(game, {float(conf::systemParam(place.x)), float(conf::systemParam(place.y))});
    });
}

void goToTheMainQuestsNpc(TestHud& game) {
    const TaskRow& row = conf::task().at(mainQuest());
    const SceneNpc* npc = TaskLogic::getNpcConfig(row.end_npc_scene, row.end_npc);
    // About 500 away from the NPC, so there is a way to go before the quest can be handed in.
    game.goTo(row.end_npc_scene, Vec2{npc->posx, npc->posy} + Vec2{-500, 60});
    TaskLogic::gotoTask(mainQuest());
}

void openMainQuestDialog(TestHud& game) {
    goToTheMainQuestsNpc(game);
    // A failed ASSERT_TRUE leaves only this function. The test then goes on, but counts as failed.
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }));
    game.run(1);
}

// Relies on later main quests having higher numbers.
template <int quest> bool isHandedIn(TestHud&) { return mainQuest() > quest; }

void openSideQuestDialog(TestHud& game) {
    const TaskRow& row = conf::task().at(nightAtTheWell);
    game.goTo(row.start_npc_scene, market);
    Task::gotoNpc(row.start_npc_scene, row.start_npc, row.id);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 30));
}

void handInTheSideQuest(TestHud& game) {
    network().sendMsg(CS_TASK_ACCEPT{nightAtTheWell});
    // The quest must have arrived in taskInfo before the next line reads its goal.
    game.run(0.5);
    // A copy, so the loop doesn't depend on the entry, which may change while the kills are
    // counted.
    const TaskContent goal = *taskInfo().getAccept(nightAtTheWell)->goal();
    for (int i = 0; i < goal.total; ++i) server::did(game.player, {server::Did::kill, goal.target});
    game.run(0.5);
    openSideQuestDialog(game);
}

void gatherTheLastPiece(TestHud& game) {
    const TaskContent goal = *taskInfo().getMainTask()->goal();
    // Begins at 1 and so leaves one piece: with a total of 5, four are reported here, and the
    // player gathers the fifth himself.
    for (int i = 1; i < goal.total; ++i) server::did(game.player, {server::Did::gather, goal.target});
    TaskLogic::gotoTask(mainQuest());
    // Waits until he is gathering, so that the loss comes in the middle of it.
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }, 60));
}

void followMainQuest(TestHud&) { TaskLogic::gotoTask(mainQuest()); }

template <int target> bool hunts(TestHud&) {
    // Until the login data is complete again, the other values may still be those from before the
    // reconnect.
    return network().isLoginDataComplete() && onHook().getIsAutoBattle() && onHook().getTargetMonTid() == target;
}

void fightInADungeon(TestHud& game) {
    game.server.command("dup 3001");
    // The silence may begin only when the player has left the open world and fights by himself.
    ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInOpenWorld() && onHook().getIsAutoBattle(); }, 30));
}

// Some goals lie beyond the task itself. After the last piece of quest 20103 the player must hunt
// 1011, the same prey as in the row for quest 20104, so the next quest has to begin as well.
const Silence silences[] = {
    {"WalksByTheMap", 46, 20035, walkUpTheMountain, 12, [](TestHud& game) { return isAt<mountain>(game, plateau); }},
    {"WalksToAnotherMap", 46, 20035, walkToTheMarket, 25, [](TestHud& game) { return isAt<capital>(game, market); }},
    {"WalksIntoAnExit", 60, 0, walkIntoAnExit, 12, [](TestHud& game) { return game.player.data.mapId != mountain; }},
    {"Flies", 46, 20035, flyToTheMarket, 25, [](TestHud& game) { return isAt<capital>(game, market); }},
    {"BringsALadyToTheFerry", 60, 0, bringTheLadyToTheFerry, 15, [](TestHud&) { return !EscortState::inConvoying(); }},
    {"GoesToTheFeast", 60, 0, goToTheFeast, 15, isAtTheFeast},
    {"HuntsAChosenPrey", 46, 20035, huntBandits, 15, hunts<bandit>},
    {"HuntsForAQuest", 52, 20104, followMainQuest, 25, hunts<1011>},
    {"Digs", 60, 0, digForTreasure, 15,
     [](TestHud& game) { return server::tally(game.player, server::Did::dig).ever == 1; }},
    {"FightsInADungeon", 60, 0, fightInADungeon, 15, hunts<0>},
    {"GathersTheLastPiece", 52, 20103, gatherTheLastPiece, 10, hunts<1011>},
    {"GoesToHandIn", 53, 20108, goToTheMainQuestsNpc, 25, isHandedIn<20108>},
    {"HandsIn", 53, 20108, openMainQuestDialog, 15, isHandedIn<20108>},
    {"HandsInAndIsSentOn", 46, 20035, openMainQuestDialog, 15, hunts<1010>},
    {"AcceptsASideQuest", 60, 0, openSideQuestDialog, 15, hunts<1013>},
    {"HandsInASideQuest", 60, 0, handInTheSideQuest, 15,
     [](TestHud&) { return !taskInfo().getAccept(nightAtTheWell); }},
};

// true: only the server's answers are lost
using Case = std::tuple<Silence, bool>;
struct Silences : testing::TestWithParam<Case> {};
// Gives names such as FliesHeard and FliesUnheard. They must differ from each other and may hold
// only letters, digits and underscores.
std::string nameOf(const testing::TestParamInfo<Case>& test) {
    auto [silence, isHeard] = test.param;
    return std::string(silence.what) + (isHeard ? "Heard" : "Unheard");
}
// Combines each row with both kinds of loss, which makes 32 tests from 16 rows.
INSTANTIATE_TEST_SUITE_P(He, Silences, testing::Combine(testing::ValuesIn(silences), testing::Bool()), nameOf);

}

TEST_P(Silences, DontChangeTheOutcome) {
    auto [silence, isHeard] = GetParam();
    TestHud game(silence.level);
    enterWithQuest(game, silence.quest);
    closeAll(game);
    silence.begin(game);
    // One more second with a good connection, so that the task is under way before the loss.
    game.run(1);
    // The blackout is set to twice the time that passes below, for example 24 for 12 seconds, so
    // it can't end by itself before the reconnect.
    if (isHeard) game.server.switches.silent = true;
    else game.server.switches.blackout = 2 * silence.seconds;
    game.run(silence.seconds);
    // Has to come before the reconnect, which would otherwise meet the same loss.
    game.server.switches = {};
    game.reconnect();
    // The player gets no further input here: within 60 seconds the game itself has to resume the
    // task and reach its goal.
    EXPECT_TRUE(game.until([&] { return silence.isDone(game); }, 60));
}
